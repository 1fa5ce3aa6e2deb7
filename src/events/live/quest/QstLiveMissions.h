#pragma once
// The missions of the quest lives as the server tells them: main ones by difficulty, challenges, a set that changes, and
// those for masters. What was achieved since the player last looked stays AchievedNow until the popup has shown it.
#include "engine/core/Enumeration.h"
#include "net/messages/QuestLive.h"
#include "player/RewardData.h"
#include "ui/lists/ListData.h"
#include "ui/widgets/ClearMessage.h"

namespace ovo::Event::QstLive {

ENUMERATION(MissionCategory, int32_t, None = 0, Main = 1, Challenge = 2, Random = 3, Master = 4)
ENUMERATION(MissionDifficulty, int32_t, None = 0, Easy = 1, Normal = 2, Hard = 3, VeryHard = 4)
ENUMERATION(MissionAchievedState, int32_t, NotAchieved = 0, Achieved = 1, AchievedNow = 2)
ENUMERATION(MissionGenre, int32_t, None = 0, Score = 1, Tension = 2, Combo = 3, Judge = 4)

// Empty for None.
std::string_view GetName(MissionDifficulty difficulty);
std::string_view GetName(MissionGenre genre);

namespace MissionDifficultyExtension {
MissionDifficulty GetPrev(MissionDifficulty difficulty);
MissionDifficulty GetNext(MissionDifficulty difficulty);       // of the main missions: none after Hard
ClearMessageType GetClearMessageType(MissionDifficulty difficulty);
}

struct QstMissionData {
  QstMissionData(const NetworkModel::ResQstliveMission& mission, std::string id);
  std::string MissionIdStr;
  MissionGenre Genre;
  ::RewardData RewardData;
  std::optional<int32_t> CurrentStep, MaxStep;         // its place in a chain
  std::vector<NetworkModel::ResQstliveMissionDetail> Details;
  bool IsLastStep() const { return !CurrentStep || CurrentStep == MaxStep; }
  int32_t StepsLeft() const { return CurrentStep && MaxStep ? *MaxStep - *CurrentStep + 1 : 1; }
};

// One place in a list: a mission, and the one that takes its place.
struct QstLiveMissionListData : IFlexibleSizeListData {
  MissionCategory Category = MissionCategory::None;    // that of a master's is Main
  std::optional<QstMissionData> CurrentMissionData, NextMissionData;
  MissionAchievedState State = MissionAchievedState::NotAchieved;
  int64_t EventId = 0;
  bool IsOpenEvent = false;

  bool IsAchieved() const { return State == MissionAchievedState::Achieved; }
  bool IsAchievedNow() const { return State == MissionAchievedState::AchievedNow; }
  bool IsAllAchieved() const { return IsAchieved() && CurrentMissionData && CurrentMissionData->IsLastStep(); }
  void UpdateNextMission();                     // stays as it is when there is none
};
using MissionList = std::vector<std::shared_ptr<QstLiveMissionListData>>;

// What all missions of an event have in common.
struct MissionEvent {
  int64_t EventId = 0;
  bool IsOpen = false;
};

class QstLiveMainMissionInfoModel {
public:
  void Update(const NetworkModel::ResQstliveMainMissionStatus& status,
    const Engine::OrderedMap<std::string, NetworkModel::ResQstliveMission>& missions, const MissionEvent& event);
  void UpdateAchievedState();                   // after its missions have moved on
  MissionList LevelMissionDataList;
  RewardData Reward;
  int32_t AchievedCount = 0, MissionCount = 0;
  MissionAchievedState AchievedState = MissionAchievedState::NotAchieved;
};

// Main missions, or those for masters.
class QstLiveMainMissionInfo {
public:
  Engine::OrderedMap<MissionDifficulty, QstLiveMainMissionInfoModel> LevelMissionDataTable;
  void UpdateInfo(const std::optional<NetworkModel::ResQstliveMainMissionInfo>& reply, const MissionEvent& event);
  void UpdateStateList();
  bool IsOpened(MissionDifficulty difficulty) const;
  MissionDifficulty GetMainMissionCurrentDifficulty() const;   // the highest that is open
  const QstLiveMainMissionInfoModel* Find(MissionDifficulty difficulty) const;
  const MissionList& Missions(MissionDifficulty difficulty) const;             // empty for one that there is not
};

struct QstLiveChallengeMissionInfo {
  void UpdateInfoData(const NetworkModel::ResQstliveChallengeMissionInfo& reply, const MissionEvent& event);
  MissionList MissionDataList;
  std::vector<RewardData> Rewards;
  int64_t InitialRating = 0;
};

struct QstLiveRandomMissionInfo {
  // Also from the answer to a shuffle.
  template<class Reply> void UpdateInfoData(const Reply& reply, const MissionEvent& event);
  MissionList MissionDataList;
  RewardData Reward;
  int32_t CompleteCount = 0, CostForShuffle = 0;
};

int32_t CountAchieved(const MissionList& missions);

struct QstLiveMissionSkipModel {
  QstLiveMissionSkipModel(const QstLiveMissionListData& target, bool isAllSkip);
  // Of all steps that were skipped, in the answer to it.
  std::vector<RewardData> RewardsIn(const NetworkModel::ResQstliveMainMissionInfo& reply, MissionDifficulty difficulty) const;
  int64_t EventId;
  MissionGenre Genre;
  int32_t CurrentStep;
  std::string MissionIdStr;
  bool IsAllSkip;
  MissionCategory Category;
};

}
