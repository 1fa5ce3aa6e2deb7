/*
 * Carries the answer of a race from the request through the battle to the result screens, which
 * read the race's own parts from Result.
 */
#pragma once
// A battle of the race, with what its answer tells besides.
#include "battle/BattleLoadParameters.h"
#include "net/messages/DamageRace.h"

struct DmgraceBattleLoadParameter : BattleLoadParameter {
  LOAD_PARAMETER(DmgraceBattleLoadParameter, BattleLoadParameter)
  RECORD_END
  DmgraceBattleLoadParameter() = default;
  // The base is initialised before the member, so it gets its copy of the pointer before the move
  // empties it.
  DmgraceBattleLoadParameter(std::shared_ptr<NetworkModel::ResDmgraceResult> result, std::string bgImageName)
    : BattleLoadParameter(result, BattleStageType::DmgraceBattle, 0, 0, std::move(bgImageName), 0), Result(std::move(result)) {}
  std::shared_ptr<const NetworkModel::ResDmgraceResult> Result;
};
