/*
 * Shows the price on the fight button and switches it between open, locked and beaten.
 */
#include "BattlePreparation.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"

void PreBossBattleButtonView::SetCost(int64_t cp) { RichTextExtension::SetText(*cpText, cp); }

void PreBossBattleButtonView::ChangeButton(int64_t level, bool isCleared, bool isLocked) {
  Host().SetActive(!isCleared);
  lockObject->SetActive(isLocked);
  button->SetInteractable(!isCleared && !isLocked);
  // The condition names the level below: a locked level 4 asks for level 3. The text is set even
  // when unlocked, where lockObject is switched off.
  lockedText->SetText(MessageManager::GetMessage(
    MessageID::LegendBossUnlockCondition, MessageManager::GetMessage(MessageID::LiveStageLockShortageLevel, level - 1)));
}

DEFINE_COMPONENT(PreBossBattleButtonView)
