/*
 * Works out from the reply of the event's top and the scenario table which episodes are locked,
 * new or read, and whose turn it is. Make builds new entries at each call and their flags are a
 * snapshot, so whoever marks an episode as read has to change the entry too.
 */
#include "EpliveEpisodeData.h"
#include "foundation/Utility.h"
#include "story/data/ScenarioRepository.h"

int64_t EpliveEpisodes::TotalPoint(const NetworkModel::ResEpliveTop& top) {
  return top.rankingInfo && top.rankingInfo->eventPoint ? top.rankingInfo->eventPoint->totalPoint : 0;
}
bool EpliveEpisodes::IsOpening(const NetworkModel::ResEpliveTop& top) {
  return top.eventInfo && top.eventInfo->endTime >= Orrery::Common::Utility::GetUnixTime();
}

static bool HasRead(const NetworkModel::ResEpliveTop& top, int32_t scenarioId) {
  return top.userEventStatus && std::ranges::count(top.userEventStatus->readScenarioIds, scenarioId);
}

// What has been opened in an earlier round stays open.
static bool IsOpened(int32_t scenarioId) {
  auto known = ovo::ScenarioRepository::Instance().GetByScenarioId(scenarioId);
  return known && known->IsOpening;
}

// Whoever has won nothing finds all others closed when the event is over.
EpliveEpisodeListData::EpliveEpisodeListData(const EpliveScenarioMaster& row, const NetworkModel::ResEpliveTop& top)
  : Master(&row), Scenario(::ScenarioMaster::GetByPK(row.ScenarioId)) {
  auto total = EpliveEpisodes::TotalPoint(top);
  // With a border of 0 and no points, 0 < 0 would leave the episode open, so the first clause
  // closes it once the event is over. A border of 300 is locked at 299 points and open at 300.
  IsLock = !IsOpened(row.ScenarioId) && ((total == 0 && !EpliveEpisodes::IsOpening(top)) || total < row.Border);
  IsNew = !IsLock && !HasRead(top, row.ScenarioId);
}

std::vector<std::shared_ptr<EpliveEpisodeListData>> EpliveEpisodes::Make(const NetworkModel::ResEpliveTop& top) {
  std::vector<std::shared_ptr<EpliveEpisodeListData>> list;
  for (auto& row : EpliveScenarioMaster::Load())
    if (row.ScenarioId > 0) list.push_back(std::make_shared<EpliveEpisodeListData>(row, top));
  return list;
}

const EpliveScenarioMaster* EpliveEpisodes::Current(const NetworkModel::ResEpliveTop& top) {
  auto& rows = EpliveScenarioMaster::Load();
  const EpliveScenarioMaster* current = nullptr;
  // Locks are ignored and rows without an episode take part, unlike in Make. Of two equal borders
  // the earlier row wins.
  for (auto& row : rows)
    if (!HasRead(top, row.ScenarioId) && (!current || row.Border < current->Border)) current = &row;
  return current || rows.empty() ? current : &rows.back();
}
