/*
 * Turns the server's replies about missions into the lists the popup draws, and answers what is
 * achieved, open or rewarded. Each reply is first made into fresh entries, which Renew then moves
 * into the list objects already in use, so whoever holds one of these sees the new content. Main
 * missions are kept by difficulty, and the state of a difficulty follows from its missions; that
 * state decides whether the next difficulty is open. Challenges are sorted as the reply orders
 * them. The changing set shares its renewal by genre with the main ones.
 */
#include "QstLiveMissions.h"

namespace ovo::Event::QstLive {

using namespace NetworkModel;
using enum MissionAchievedState;

// ---- names

template<class Value> static std::string_view Pick(const std::array<std::string_view, 4>& names, Value value) {
  // Numbers start at 1 here: 4 takes names[3], while 0 and 5 give an empty name. A negative value
  // becomes a huge size_t and is turned away by the same upper check.
  auto number = static_cast<size_t>(value);
  return number >= 1 && number <= names.size() ? names[number - 1] : std::string_view();
}
std::string_view GetName(MissionDifficulty difficulty) { return Pick({"初級", "中級", "上級", "超級"}, difficulty); }
std::string_view GetName(MissionGenre genre) { return Pick({"スコア", "テンション", "コンボ", "判定"}, genre); }

MissionDifficulty MissionDifficultyExtension::GetPrev(MissionDifficulty difficulty) {
  // Stops at None, so Easy and None both give None.
  return static_cast<MissionDifficulty>(std::max(static_cast<int>(difficulty) - 1, 0));
}
MissionDifficulty MissionDifficultyExtension::GetNext(MissionDifficulty difficulty) {
  // VeryHard gives None as Hard does, since neither is below Hard; None gives Easy.
  return difficulty < MissionDifficulty::Hard ? static_cast<MissionDifficulty>(static_cast<int>(difficulty) + 1) : MissionDifficulty::None;
}
ClearMessageType MissionDifficultyExtension::GetClearMessageType(MissionDifficulty difficulty) {
  switch (difficulty) {
    case MissionDifficulty::Normal: return ClearMessageType::QstliveMissionClearNormal;
    case MissionDifficulty::Hard: return ClearMessageType::QstliveMissionClearHard;
    // Easy, VeryHard and None all end up with the message for Easy.
    default: return ClearMessageType::QstliveMissionClearEasy;
  }
}

// ---- one mission

static RewardData RewardOf(const std::optional<RewardItem>& reward) { return reward ? RewardData(*reward) : RewardData(); }

// A genre outside 0 to 4 is pulled to the nearest end, so 7 becomes 4. This keeps Genre fit to be
// used as an index into a table of five.
QstMissionData::QstMissionData(const ResQstliveMission& mission, std::string id)
  : MissionIdStr(std::move(id)),
    Genre(static_cast<MissionGenre>(std::clamp<int64_t>(mission.genreId, 0, 4))),
    RewardData(RewardOf(mission.reward)),
    CurrentStep(mission.step),
    MaxStep(mission.maxStep),
    Details(mission.details) {}

void QstLiveMissionListData::UpdateNextMission() {
  if (!NextMissionData) return;
  // The exchange empties NextMissionData, so a second call returns early and does not reset State
  // again.
  CurrentMissionData = std::exchange(NextMissionData, {});
  State = NotAchieved;
}

using Missions = Engine::OrderedMap<std::string, ResQstliveMission>;

// An id that the reply does not list gives nullopt, so a place can lack a current or a next
// mission.
static std::optional<QstMissionData> FindMission(const Missions& missions, const std::string& id) {
  auto found = missions.find(id);
  return found == missions.end() ? std::nullopt : std::optional<QstMissionData>(std::in_place, found->second, id);
}

static QstLiveMissionListData MakeData(const MissionEvent& event, MissionCategory category) {
  QstLiveMissionListData data;
  data.Category = category;
  data.EventId = event.EventId;
  data.IsOpenEvent = event.IsOpen;
  return data;
}

// Those on the screen stay the same ones, with what the server says of them now.
static void Renew(MissionList& list, std::vector<QstLiveMissionListData> news) {
  // Growing the list adds null pointers, which the loop fills with new objects; places that exist
  // are assigned in place and keep their pointer. Replacing the pointers instead would leave their
  // holders with old data.
  list.resize(news.size());
  for (size_t i = 0; i < news.size(); ++i)
    if (list[i]) *list[i] = std::move(news[i]);
    else list[i] = std::make_shared<QstLiveMissionListData>(std::move(news[i]));
}

using Statuses = Engine::OrderedMap<int64_t, ResQstliveMissionStatus>;

static std::vector<QstLiveMissionListData> ListOf(
  const Statuses& statuses, const Missions& missions, MissionCategory category, const MissionEvent& event) {
  std::vector<QstLiveMissionListData> list;
  // One entry for each status, in the order of the map. The renewal by genre walks the same map
  // beside this list and relies on that.
  for (auto& [genre, status] : statuses) {
    auto& data = list.emplace_back(MakeData(event, category));
    data.CurrentMissionData = FindMission(missions, status.currentId);
    data.NextMissionData = FindMission(missions, status.nextId);
    // A status outside 0 to 2 is held to that range before the cast, so 5 becomes AchievedNow.
    data.State = static_cast<MissionAchievedState>(std::clamp<int64_t>(status.status, 0, 2));
  }
  return list;
}

// By genre. An answer that names only some of them says nothing of the others.
static void Renew(MissionList& list, const Statuses& statuses, std::vector<QstLiveMissionListData> news) {
  // As many entries as places, or more, replace the list by position; the first reply comes this
  // way too, as the list is still empty. With fewer, each goes to the place of its genre: in a
  // list of four, a lone status of genre 3 overwrites index 2 and leaves the other three alone.
  if (news.size() >= list.size()) return Renew(list, std::move(news));
  auto next = news.begin();
  for (auto& [genre, status] : statuses) {
    auto& data = *next++;
    if (genre >= 1 && genre <= std::ssize(list)) *list[static_cast<size_t>(genre) - 1] = std::move(data);
    else Engine::LogWarning("there is no place for a mission of genre {}", genre);
  }
}

int32_t CountAchieved(const MissionList& missions) {
  // AchievedNow does not count, so a mission enters the number only once its state is Achieved.
  return static_cast<int32_t>(std::ranges::count_if(missions, [](auto& mission) { return mission->IsAchieved(); }));
}
static bool AllAchieved(const MissionList& missions) { return CountAchieved(missions) == std::ssize(missions); }
// Achieved and AchievedNow both pass, so this also holds wherever AllAchieved does. Callers have
// to ask AllAchieved first to tell the two apart.
static bool AllAchievedByNow(const MissionList& missions) {
  return std::ranges::none_of(missions, [](auto& mission) { return mission->State == NotAchieved; });
}

// ---- main missions

void QstLiveMainMissionInfoModel::Update(const ResQstliveMainMissionStatus& status, const Missions& missions, const MissionEvent& event) {
  auto list = ListOf(status.statuses, missions, MissionCategory::Main, event);
  // Noted before the placeholder goes in and the list is moved away; afterwards it could no longer
  // be told.
  bool isEmpty = list.empty();
  // A difficulty without missions still gets one place, with no mission in it and NotAchieved as
  // its state.
  if (isEmpty) list.push_back(MakeData(event, MissionCategory::Main));
  Renew(LevelMissionDataList, status.statuses, std::move(list));
  Reward = RewardOf(status.reward);
  AchievedCount = static_cast<int32_t>(status.achievedCount);
  MissionCount = static_cast<int32_t>(status.missionCount);
  // Judged on the renewed list and not on the reply, so places that a partial reply left alone
  // count too. Three Achieved and one AchievedNow give AchievedNow.
  AchievedState = isEmpty                    ? NotAchieved
    : AllAchieved(LevelMissionDataList)      ? Achieved
    : AllAchievedByNow(LevelMissionDataList) ? AchievedNow
                                             : NotAchieved;
}

void QstLiveMainMissionInfoModel::UpdateAchievedState() {
  // A place with neither mission, such as the one Update adds for an empty reply, holds the whole
  // difficulty at NotAchieved.
  auto isEmpty = [](auto& mission) { return !mission->CurrentMissionData && !mission->NextMissionData; };
  if (std::ranges::any_of(LevelMissionDataList, isEmpty)) AchievedState = NotAchieved;
  else if (AllAchieved(LevelMissionDataList)) AchievedState = Achieved;
  else if (AllAchievedByNow(LevelMissionDataList)) AchievedState = AchievedNow;
}

// A difficulty of which the reply tells no missions stays as it was.
void QstLiveMainMissionInfo::UpdateInfo(const std::optional<ResQstliveMainMissionInfo>& reply, const MissionEvent& event) {
  if (!reply) return;
  for (auto& [number, status] : reply->statuses) {
    auto difficulty = static_cast<MissionDifficulty>(number);
    // Numbers that the enumeration does not name are passed over before the table is touched, so
    // they get no entry.
    if (Engine::NameOf(difficulty).empty()) continue;
    // Only a difficulty that is already in the table is left alone. A new one goes on to Update
    // even when empty, and so becomes known to Find.
    if (status.statuses.empty() && Find(difficulty)) continue;
    LevelMissionDataTable[difficulty].Update(status, reply->missions, event);
  }
}
void QstLiveMainMissionInfo::UpdateStateList() {
  for (auto& [difficulty, model] : LevelMissionDataTable) model.UpdateAchievedState();
}

const QstLiveMainMissionInfoModel* QstLiveMainMissionInfo::Find(MissionDifficulty difficulty) const {
  auto found = LevelMissionDataTable.find(difficulty);
  return found == LevelMissionDataTable.end() ? nullptr : &found->second;
}
const MissionList& QstLiveMainMissionInfo::Missions(MissionDifficulty difficulty) const {
  // A static list, because the function returns a reference and needs something that outlives the
  // call.
  static const MissionList none;
  auto model = Find(difficulty);
  return model ? model->LevelMissionDataList : none;
}

bool QstLiveMainMissionInfo::IsOpened(MissionDifficulty difficulty) const {
  if (!Find(difficulty)) return false;
  // These two wait for no other difficulty; being in the table is enough.
  if (difficulty == MissionDifficulty::Easy || difficulty == MissionDifficulty::VeryHard) return true;
  auto before = Find(MissionDifficultyExtension::GetPrev(difficulty));
  // AchievedNow is not enough: with Easy at AchievedNow, Normal stays closed until Easy turns
  // Achieved.
  return before && before->AchievedState == Achieved;
}
MissionDifficulty QstLiveMainMissionInfo::GetMainMissionCurrentDifficulty() const {
  // Goes through the whole table without stopping at a closed difficulty, so VeryHard wins
  // wherever it exists. The result is None when nothing is open.
  auto highest = MissionDifficulty::None;
  for (auto& [difficulty, model] : LevelMissionDataTable)
    if (IsOpened(difficulty)) highest = std::max(highest, difficulty);
  return highest;
}

// ---- challenges

void QstLiveChallengeMissionInfo::UpdateInfoData(const ResQstliveChallengeMissionInfo& reply, const MissionEvent& event) {
  // The sort below uses the index of an id in reply.order. With three ids there, a mission that is
  // missing from it gets 3 and lands behind them; several such keep the order of the map, since
  // the sort is stable.
  std::vector<QstLiveMissionListData> list;
  auto has = [](auto& ids, const std::string& id) { return std::ranges::find(ids, id) != ids.end(); };
  for (auto& [id, mission] : reply.missions) {
    auto& data = list.emplace_back(MakeData(event, MissionCategory::Challenge));
    // Filled for every entry, which the sort relies on when it reads the id without a check.
    data.CurrentMissionData.emplace(mission, id);
    // The newly achieved ids are asked first, so an id in both lists becomes AchievedNow.
    data.State = has(reply.newlyAchievedIds, id) ? AchievedNow : has(reply.achievedIds, id) ? Achieved : NotAchieved;
  }
  // What has no place of its own comes last.
  std::ranges::stable_sort(
    list, {}, [&](auto& data) { return std::ranges::find(reply.order, data.CurrentMissionData->MissionIdStr) - reply.order.begin(); });
  Renew(MissionDataList, std::move(list));
  // The reply brings the rewards as a whole; without clearing, a second update would list them
  // twice.
  Rewards.clear();
  for (auto& reward : reply.rewards) Rewards.emplace_back(reward);
  InitialRating = reply.initialRating;
}

// ---- those that change

template<class Reply> void QstLiveRandomMissionInfo::UpdateInfoData(const Reply& reply, const MissionEvent& event) {
  Renew(MissionDataList, reply.statuses, ListOf(reply.statuses, reply.missions, MissionCategory::Random, event));
  Reward = RewardOf(reply.reward);
  CompleteCount = static_cast<int32_t>(reply.completeCount);
  CostForShuffle = static_cast<int32_t>(reply.costForShuffle);
}
// The template's body is in this .cpp, so each reply type used elsewhere needs its own line here,
// or linking fails.
template void QstLiveRandomMissionInfo::UpdateInfoData(const ResQstliveRandomMissionInfo&, const MissionEvent&);
template void QstLiveRandomMissionInfo::UpdateInfoData(const ResQstliveShuffle&, const MissionEvent&);

// The target must have a current mission, as it is read without a check. One outside a chain
// counts as step 0.
QstLiveMissionSkipModel::QstLiveMissionSkipModel(const QstLiveMissionListData& target, bool isAllSkip)
  : EventId(target.EventId),
    Genre(target.CurrentMissionData->Genre),
    CurrentStep(target.CurrentMissionData->CurrentStep.value_or(0)),
    MissionIdStr(target.CurrentMissionData->MissionIdStr),
    IsAllSkip(isAllSkip),
    Category(target.Category) {}

std::vector<RewardData> QstLiveMissionSkipModel::RewardsIn(const ResQstliveMainMissionInfo& reply, MissionDifficulty difficulty) const {
  // Tells whether an id is the current or next mission of another difficulty. The reply keeps the
  // missions of all difficulties in one map, and genre and step alone would let those in.
  auto isOfAnother = [&](const std::string& id) {
    for (auto& [number, level] : reply.statuses)
      for (auto& [genre, status] : level.statuses)
        if (number != static_cast<int64_t>(difficulty) && (status.currentId == id || status.nextId == id)) return true;
    return false;
  };
  // From CurrentStep 2, and steps 1 to 4 of this genre in the reply, the rewards of 2, 3 and 4 are
  // taken. Missions without a step or a reward are left out.
  std::vector<RewardData> rewards;
  for (auto& [id, mission] : reply.missions)
    if (mission.genreId == static_cast<int64_t>(Genre) && mission.step && *mission.step >= CurrentStep && mission.reward &&
      !isOfAnother(id))
      rewards.emplace_back(*mission.reward);
  return rewards;
}

}
