#pragma once
// The missions. Their progress and rewards come from the server.
#include "engine/core/Enumeration.h"
#include "storage/MasterBase.h"

// The numbers travel in replies and name the pictures of the tabs.
ENUMERATION(MissionCategory, int32_t, None = -1, Limited = 0, Daily = 1, Weekly = 2, Normal = 3, EventDaily = 4, Honor = 5, CoopLive = 6,
  Raid = 92, Beginner = 999)

struct MissionMaster : MasterBase<MissionMaster> {
  RECORD(MissionMaster, Engine::NoBase)
  FIELD(Category, int32_t) = 0;
  FIELD(MissionId, int32_t) = 0;                // within the category
  FIELD(MissionType, int32_t) = 0;              // what is counted, see the server's Missions.cpp
  FIELD(MissionParam1, int32_t) = 0;
  FIELD(MissionParam2, int32_t) = 0;
  FIELD(RotationType, int32_t) = 0;
  FIELD(EventType, int32_t) = 0;
  FIELD(ConditionParam1, int32_t) = 0;
  FIELD(ConditionParam2, int32_t) = 0;
  FIELD(Description, std::string);
  FIELD(TargetNum, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  FIELD(TargetScene, std::string);              // where it is done
  FIELD(AdvScript, std::string);
  FIELD(StartTime, int32_t) = 0;
  FIELD(EndTime, int32_t) = 0;
  RECORD_END

  static const MissionMaster* GetByPK(MissionCategory category, int64_t missionId) {
    for (auto row : AllBy<&MissionMaster::MissionId>(missionId))
      if (row->Category == static_cast<int32_t>(category)) return row;
    return nullptr;
  }
};
