/*
 * Carries the userUnitId of the unit to edit into the scene, which takes the player's first unit
 * when no parameter comes.
 */
#pragma once
#include "foundation/Scene.h"

// Whose dancers are dressed.
struct LiveStageUnitEditLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(LiveStageUnitEditLoadParameter, ISceneLoadParameter)
  FIELD(UserUnitId, int64_t) = 0;
  RECORD_END
  LiveStageUnitEditLoadParameter() = default;
  explicit LiveStageUnitEditLoadParameter(int64_t userUnitId) : UserUnitId(userUnitId) {}
};
