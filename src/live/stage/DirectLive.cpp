/*
 * Starts a song on the live stage with a made-up unit, alone or in a co-op room. A chart is looked
 * up first; then the play status is recorded and filled, and only after that is the stage scene
 * loaded. LiveStageManager::direct holds two callbacks for the stage: one shows the result, the
 * other prepares the same chart again and reopens the scene. The co-op path joins a room before
 * preparing, and sends the result to the server to get the ranking.
 */
#include "DirectLive.h"
#include "LiveStageManager.h"
#include "foundation/SceneManager.h"
#include "net/ApiClient.h"
#include "net/messages/CoopLive.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

constexpr int32_t tension = 600, usualAtk = 20'000;
constexpr size_t places = 9;

// The evaluation counts are indexed from the best, 0 for PERFECT, to the worst, 4 for MISS.
std::string Summary(const Live::Play& play) {
  auto& root = play.RootModel;
  auto& counts = root.ComboModel.Evaluations();
  return fmt::format("スコア {}（{}）\nコンボ {} / {}\nPERFECT {}　GREAT {}　GOOD {}　BAD {}　MISS {}", root.ScoreModel.CurrentScore(), NameOf(root.ScoreModel.CurrentRank()),
                     root.ComboModel.MaxCombo(), root.ComboModel.TotalCombo(), counts[0], counts[1], counts[2], counts[3], counts[4]);
}

Task<> ShowResultAsync(const LiveStagePlayStatus& status, const Live::Play& play) { return DevuPopupCreator::OkPopupAsync(Summary(play), status.Chart->Name()); }

// Nine cards whose skills differ, as strong as the song wants it for the highest rank.
void Prepare(int64_t chartId, LiveSituation situation = LiveSituation::Normal) {
  auto status = LiveStagePlayStatus::Record(chartId, {}, 0, LivePlayMode::Normal, ConsumeResourceType::None, situation);
  std::vector<const CardMaster*> unit;
  // Takes the first cards in master order that have a live skill and whose character is not in the
  // unit yet. With too few such cards the unit stays smaller than nine, even empty, hence the
  // check before a leader is set.
  for (auto& card : CardMaster::Load()) {
    if (unit.size() == places) break;
    if (std::ranges::none_of(unit, [&](auto* other) { return other->CharacterId == card.CharacterId; }) && card.LiveSkillMemberMaster()) unit.push_back(&card);
  }
  status->PointName = "ポイント";
  if (!unit.empty()) status->LeaderCardId = unit[0]->CardId;
  std::vector<std::pair<int32_t, int32_t>> surfaces;                         // each shows herself
  for (auto card : unit) surfaces.emplace_back(card->CardId, card->CardId);
  status->SetCardModel({unit, surfaces});
  status->LineUpUnit();
  // This comes before the mode is read from the chart in the next line.
  status->Chart->CheckLiveBackgroundMode();
  status->Mode = status->Chart->LiveBackgroundMode();
  status->Tension = tension;
  int32_t border = status->Chart->GetScoreRankBorder(ScoreRank::S);
  // Zero, a negative number and the largest int32 all count as no border; the usual attack is used
  // then.
  bool hasBorder = border > 0 && border < std::numeric_limits<int32_t>::max();
  status->Atk = hasBorder ? static_cast<int32_t>(static_cast<float>(border) / LiveStageConfig::ScoreMagnification) : usualAtk;
}

std::optional<int64_t> FindChart(int32_t musicId, int32_t difficulty, ChartCategory category) {
  auto rows = LiveMusicDifficultyMaster::AllBy<&LiveMusicDifficultyMaster::MusicId>(musicId);
  if (rows.empty()) return std::nullopt;
  // A missing difficulty becomes the highest one, not the nearest: with rows 1 to 4, both 0 and 9
  // give 4.
  if (!LiveMusicDifficultyMaster::GetByPK(musicId, difficulty)) difficulty = std::ranges::max(rows, {}, [](auto* row) { return row->Difficulty; })->Difficulty;
  return ChartUtility::CreateChartId(musicId, static_cast<Difficulty>(difficulty), category);
}

void Open() { SceneManager::Instance().LoadScene(Scene::LiveStage, {}, false, true, false); }

// ---- with others

using namespace NetworkModel;
using Orrery::Network::ApiClient;
using Orrery::Network::StringParam;

Task<bool> EnterRoomAsync(int64_t chartId) {
  auto room = (co_await ApiClient::Instance().MakeRequest<ResCoopLiveJoin>({StringParam("cpConsumeRate", 1)})->ConnectAsync()).model;
  if (!room) co_return false;
  auto members = (co_await ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveMember>(10)->ConnectAsync()).model;
  if (!members) co_return false;
  Session::Set(SessionKey::CoopLiveMemberCount, static_cast<int32_t>(room->maxMemberNum));
  // Places not taken by a member are counted as ghosts: a room for 5 with 3 members gives 2. Both
  // counts are set before the scene is loaded.
  Session::Set(SessionKey::CoopLiveGhostCount, static_cast<int32_t>(room->maxMemberNum - std::ssize(members->memberList)));
  Prepare(chartId, LiveSituation::CoopLive);
  Open();
  co_return true;
}

Task<> ShowRoomAsync(const LiveStagePlayStatus& status, const Live::Play& play) {
  // Title and request are made before the first wait ends, so nothing after it reads status or
  // play, which are only references.
  auto title = status.Chart->Name();
  auto result = (co_await ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveFinish>(10, LiveStageNetworkManager::CreateResultParam(status.PlayId, play, false))->ConnectAsync()).model;
  std::string text;
  // The place is the position in the server's list, so equal scores still get different places.
  // Without a result the popup appears with an empty text.
  if (result) for (int place = 1; auto& member : result->memberList) text += fmt::format("{}位　{}　{}\n", place++, member.relationType == 4 ? "★あなた★" : member.userName, member.score);
  co_await DevuPopupCreator::OkPopupAsync(text, title);
}

}

bool DirectLive::Start(int32_t musicId, int32_t difficulty) {
  auto chartId = FindChart(musicId, difficulty, ChartCategory::Normal);
  if (!chartId) return false;
  LiveStageManager::direct = {ShowResultAsync, [chartId] {
    Prepare(*chartId);
    Open();
  }};
  // The first start runs the same callback as a later return, so both prepare the play alike.
  LiveStageManager::direct.back();
  return true;
}

Task<bool> DirectLive::StartCoopAsync(int32_t musicId, int32_t difficulty) {
  auto chartId = FindChart(musicId, difficulty, ChartCategory::CoopLive);
  if (!chartId) co_return false;
  // The callback has nobody to wait for it, so the task is let go; the first entry below is
  // awaited, and its outcome is returned.
  LiveStageManager::direct = {ShowRoomAsync, [chartId] { Forget(EnterRoomAsync(*chartId)); }};
  co_return co_await EnterRoomAsync(*chartId);
}
