/*
 * Refreshes the state of the battles before the lock is set up, and leaves the lock alone when the
 * refresh fails.
 */
#include "BattleStageLockedButton.h"
#include "Hooks.h"

Task<bool> BattleStageLockedButton::InitializeAsync() {
  if (!co_await Hooks::refreshBattleStage()) co_return false;
  co_await lockedButton->InitializeAsync(
    SaveKey::ShowedBattleOpen, [] { return Hooks::isBattleStageOpen(); }, [] { Hooks::explainBattleStage(); },
    ClearMessageType::BattleOpen);
  co_return true;
}

DEFINE_COMPONENT(BattleStageLockedButton)
