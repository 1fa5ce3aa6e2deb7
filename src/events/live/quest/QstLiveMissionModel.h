#pragma once
// All missions of one event, and what the popup asks of them: what is new, what is complete now, what is still locked.
#include "QstLiveMissions.h"
#include "storage/Session.h"

namespace SessionKey {
inline const Session::Key<ovo::Event::QstLive::MissionCategory> QstliveCategory{"QstliveCategory"};   // seen last
}

namespace ovo::Event::QstLive {

class QstLiveMissionModel {
public:
  QstLiveMissionModel(const NetworkModel::ResQstliveList& reply, MissionEvent event);
  void UpdateModel(const NetworkModel::ResQstliveList& reply);
  void UpdateRandomModel(const NetworkModel::ResQstliveShuffle& reply) {
    RandomMissionInfo = {};
    RandomMissionInfo.UpdateInfoData(reply, Event);
  }
  void UpdateDifficultyStateList();

  MissionEvent Event;
  QstLiveMainMissionInfo MainMissionInfo, MasterMissionInfo;
  QstLiveChallengeMissionInfo ChallengeMissionInfo;
  QstLiveRandomMissionInfo RandomMissionInfo;
  bool RandomNewlyReleased = false, MasterNewlyReleased = false;

  // The difficulty matters to main missions only; those for masters have one.
  const MissionList& GetMissions(MissionCategory category, MissionDifficulty difficulty) const;
  bool CheckAnyMissionAchievedNow(MissionCategory category, MissionDifficulty difficulty) const;
  bool CheckAnyMissionAchievedNow() const;      // wherever the popup would show it
  bool CheckMissionCompletedNow(MissionCategory category, MissionDifficulty difficulty) const;
  // After it has been shown: the next mission comes, or this one stays achieved.
  void UpdateMissionAchievedStatus(MissionCategory category, MissionDifficulty difficulty);
  void ResetRandomMission();                    // complete: the next set begins
};

class QstLiveMissionPopupModel {
public:
  explicit QstLiveMissionPopupModel(QstLiveMissionModel missions);
  QstLiveMissionModel MissionModel;
  MissionDifficulty MainCurrentDifficulty;      // that the player works on; none after the last one
  MissionCategory CurrentCategory;
  bool IsUpdateEventPoint = false;
  bool IsLockedRandom, IsLockedMaster;
};

}
