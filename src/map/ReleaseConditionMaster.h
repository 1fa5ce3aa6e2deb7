#pragma once
// What the player must have done before something opens: an episode, a song, a stage, a layer of the story.
#include "engine/core/Enumeration.h"
#include "storage/MasterBase.h"

ENUMERATION(ReleaseType, int32_t, None = 0, Scenario = 2, Music = 3, LegendBoss = 4, Function = 5, ScenarioLayer = 6)
ENUMERATION(ConditionType, int32_t, None = 0, Map = 1, Scenario = 2, Item = 3, IntimateMax = 4, Eplive = 6, AuraLv = 7, LegendBoss = 10,
  Music = 11, Debug = 999)

// Conditions of one group must all be met, and any group will do. What has no row is not locked by anything told here.
struct ReleaseConditionMaster : MasterBase<ReleaseConditionMaster> {
  RECORD(ReleaseConditionMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(ReleaseType, ::ReleaseType) = ::ReleaseType::None;
  FIELD(ReleaseId, int32_t) = 0;
  FIELD(GroupId, uint64_t) = 0;
  FIELD(ConditionType, ::ConditionType) = ::ConditionType::None;
  FIELD(ConditionId, int32_t) = 0;
  FIELD(ConditionNum, int32_t) = 0;
  RECORD_END

  static constexpr int32_t BattleStageReleaseId = 1;             // of a function
  static const ReleaseConditionMaster* GetByPK(::ReleaseType type, int32_t id) {
    return Find([=](auto& row) { return row.ReleaseType == type && row.ReleaseId == id; });
  }
  static std::vector<const ReleaseConditionMaster*> GetByReleaseTypeAndReleaseId(::ReleaseType type, int32_t id) {
    std::vector<const ReleaseConditionMaster*> rows;
    for (auto row : AllBy<&ReleaseConditionMaster::ReleaseId>(id))
      if (row->ReleaseType == type) rows.push_back(row);
    return rows;
  }
};
