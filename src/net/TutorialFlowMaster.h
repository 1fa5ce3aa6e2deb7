#pragma once
// Which scene a step of the tutorial has, and which step follows.
#include "storage/MasterBase.h"

struct TutorialFlowMaster : MasterBase<TutorialFlowMaster> {
  RECORD(TutorialFlowMaster, Engine::NoBase)
  FIELD(TutorialId, int32_t) = 0;
  FIELD(SceneName, std::string);                // empty: none of its own, the next one's comes
  FIELD(NextTutorialId, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &TutorialFlowMaster::TutorialId;
};
