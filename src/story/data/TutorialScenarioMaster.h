/*
 * Defines records, looked up by Id, that each carry a File string, and gives names to four of the
 * story numbers.
 */
#pragma once
// The stories that lead through the first minutes.
#include "storage/MasterBase.h"

ENUMERATION(TutorialScenarioId, int32_t, TypeSelect = 1, LiveResultReward = 12, LiveResultMap = 13, TutorialEnd = 15)

struct TutorialScenarioMaster : MasterBase<TutorialScenarioMaster> {
  RECORD(TutorialScenarioMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(File, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &TutorialScenarioMaster::Id;
};
