#pragma once
// What the unit editor is opened for.
#include "foundation/Scene.h"
#include "net/messages/Unit.h"
#include <functional>

// A unit for a battle or a live is taken there as soon as it is saved.
ENUMERATION(UnitEditType, int32_t, Normal = 0, Battle = 1, Live = 2)

struct UnitEditLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(UnitEditLoadParameter, ISceneLoadParameter)
  FIELD(EditType, UnitEditType) = UnitEditType::Normal;
  FIELD(JackTeamId, int64_t) = -1;              // the media-jack team that it will fight for; -1: none
  RECORD_END
  UnitEditLoadParameter() = default;
  explicit UnitEditLoadParameter(UnitEditType editType, int64_t jackTeamId = -1) : EditType(editType), JackTeamId(jackTeamId) {}

  int64_t FirstUnitId = 0;                      // 0: the one that is chosen for the live, else the battle unit
  int64_t FirstSelectedUnitId() const;
  // That of the present scene, or what holds without one.
  static std::shared_ptr<UnitEditLoadParameter> Current();
};
