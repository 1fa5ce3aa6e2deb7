#pragma once
#include "foundation/Scene.h"
#include "presents/MissionMaster.h"

// The tab with which the missions open, and one that stands first there: a mission's id, or the id of an honour to be earned.
struct MissionLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(MissionLoadParameter, ISceneLoadParameter)
  FIELD(PickupCategory, int32_t) = static_cast<int32_t>(MissionCategory::None);
  FIELD(PickupKey, std::optional<int32_t>);
  RECORD_END
  MissionLoadParameter() = default;
  explicit MissionLoadParameter(MissionCategory category, std::optional<int32_t> key = {})
    : PickupCategory(static_cast<int32_t>(category)), PickupKey(key) {}
};
