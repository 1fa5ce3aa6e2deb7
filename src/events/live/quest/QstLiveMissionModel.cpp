#include "QstLiveMissionModel.h"

namespace ovo::Event::QstLive {

QstLiveMissionModel::QstLiveMissionModel(const NetworkModel::ResQstliveList& reply, MissionEvent event) : Event(event) {
  UpdateModel(reply);
}

void QstLiveMissionModel::UpdateModel(const NetworkModel::ResQstliveList& reply) {
  MainMissionInfo.UpdateInfo(reply.main, Event);
  if (reply.challenge) ChallengeMissionInfo.UpdateInfoData(*reply.challenge, Event);
  if (reply.random) RandomMissionInfo.UpdateInfoData(*reply.random, Event);
  MasterMissionInfo.UpdateInfo(reply.master, Event);
  RandomNewlyReleased = reply.randomNewlyReleased;
  MasterNewlyReleased = reply.masterNewlyReleased;
  UpdateDifficultyStateList();
}
void QstLiveMissionModel::UpdateDifficultyStateList() {
  MainMissionInfo.UpdateStateList();
  MasterMissionInfo.UpdateStateList();
}

const MissionList& QstLiveMissionModel::GetMissions(MissionCategory category, MissionDifficulty difficulty) const {
  static const MissionList none;
  switch (category) {
    case MissionCategory::Main: return MainMissionInfo.Missions(difficulty);
    case MissionCategory::Challenge: return ChallengeMissionInfo.MissionDataList;
    case MissionCategory::Random: return RandomMissionInfo.MissionDataList;
    case MissionCategory::Master: return MasterMissionInfo.Missions(MissionDifficulty::VeryHard);
    case MissionCategory::None: break;
  }
  return none;
}

bool QstLiveMissionModel::CheckAnyMissionAchievedNow(MissionCategory category, MissionDifficulty difficulty) const {
  return std::ranges::any_of(
    GetMissions(category, difficulty), [](auto& mission) { return mission->IsAchievedNow() && mission->CurrentMissionData; });
}
bool QstLiveMissionModel::CheckAnyMissionAchievedNow() const {
  return std::ranges::any_of(EnumOf<MissionCategory>().Items(), [this](auto& item) {
    return CheckAnyMissionAchievedNow(static_cast<MissionCategory>(item.value), MainMissionInfo.GetMainMissionCurrentDifficulty());
  });
}
bool QstLiveMissionModel::CheckMissionCompletedNow(MissionCategory category, MissionDifficulty difficulty) const {
  auto& missions = GetMissions(category, difficulty);
  return !missions.empty() && std::ranges::all_of(missions, [=](auto& mission) {
    return mission->State != MissionAchievedState::NotAchieved && (category == MissionCategory::Random || !mission->NextMissionData);
  });
}

void QstLiveMissionModel::UpdateMissionAchievedStatus(MissionCategory category, MissionDifficulty difficulty) {
  for (auto& mission : GetMissions(category, difficulty)) {
    if (!mission->IsAchievedNow()) continue;
    mission->State = MissionAchievedState::Achieved;
    if (category != MissionCategory::Random) mission->UpdateNextMission();     // those come all at once
  }
}
void QstLiveMissionModel::ResetRandomMission() {
  for (auto& mission : RandomMissionInfo.MissionDataList) mission->UpdateNextMission();
  ++RandomMissionInfo.CompleteCount;
}

// ---- the popup

// The one seen last, unless another event has taken its place since.
static MissionCategory StoredCategory(const QstLiveMainMissionInfo& main) {
  auto stored = Session::GetValue(SessionKey::QstliveCategory, MissionCategory::Main);
  bool isNormalOpen = main.IsOpened(MissionDifficulty::Normal), isHardOpen = main.IsOpened(MissionDifficulty::Hard);
  if (stored == MissionCategory::Master && !(isNormalOpen && isHardOpen)) return MissionCategory::Main;
  if (stored == MissionCategory::Random && !isNormalOpen) return MissionCategory::Main;
  return stored;
}

QstLiveMissionPopupModel::QstLiveMissionPopupModel(QstLiveMissionModel missions)
  : MissionModel(std::move(missions)),
    MainCurrentDifficulty(MissionModel.MainMissionInfo.GetMainMissionCurrentDifficulty()),
    CurrentCategory(StoredCategory(MissionModel.MainMissionInfo)),
    IsLockedRandom(!MissionModel.MainMissionInfo.IsOpened(MissionDifficulty::Hard)) {
  auto hard = MissionModel.MainMissionInfo.Find(MissionDifficulty::Hard);
  IsLockedMaster = !hard || hard->AchievedState != MissionAchievedState::Achieved;
}

}
