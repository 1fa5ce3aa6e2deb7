#pragma once
// The missions of every song of a co-op event, and how far the player has come with them.
#include "CoopliveMissionMaster.h"
#include "engine/core/OrderedMap.h"
#include "live/stage/MusicMasters.h"

namespace ovo::Event::Coop {

struct MeteorsMissionModel {
  MeteorsMissionModel(const CoopliveMissionMaster& master, bool isAchieved)
    : MissionId(master.CoopliveMissionId),
      MissionRank(master.Rank),
      MissionDescription(master.GetDescription()),
      MissionPoint(master.Point),
      IsAchieved(isAchieved) {}
  int32_t MissionId, MissionRank;
  std::string MissionDescription;
  int32_t MissionPoint;
  bool IsAchieved;
};

struct MeteorsMissionMusicModel {
  MeteorsMissionMusicModel() = default;
  MeteorsMissionMusicModel(const LiveMusicMaster& music, const std::vector<const CoopliveMissionMaster*>& missions,
    const std::vector<int32_t>& achievedMeteorsMissionIds);
  int32_t MusicId = 0;
  std::string MusicName, MusicJacketImageName;
  std::vector<MeteorsMissionModel> MissionModelList;
  int32_t TotalMissionCount = 0, AchievedMissionCount = 0;
  int32_t TotalMissionPoint = 0;                // of those achieved
  int32_t MissionBorderRank = 0;                // that they reach
  bool IsComplete = false;
};

struct CoopliveMissionModel {
  explicit CoopliveMissionModel(const std::vector<int32_t>& achievedMeteorsMissionIds);
  // In the order of the table. Songs that this device does not know are left out.
  Engine::OrderedMap<int32_t, MeteorsMissionMusicModel> MissionMusicModelDictionary;
};

}
