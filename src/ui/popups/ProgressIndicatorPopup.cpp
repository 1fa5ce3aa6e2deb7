/*
 * Shows the progress of a long task and lets the player cancel it. The popup hands texts and a
 * wrapped cancel function to its manager, which fills the controls; a tap on cancel comes back
 * through that wrapper to cancelAsync.
 */
#include "ProgressIndicatorPopup.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"

void ProgressIndicatorPopupManager::Initialize(
  MessageID title, MessageID description, std::function<void()> onCancel, bool isActiveCancelButton) {
  // Set before the UpdateProgress(0) at the end, which would otherwise return without resetting
  // the gauge.
  isShowing = true;
  titleText->SetText(MessageManager::GetMessage(title));
  descriptionText->SetText(MessageManager::GetMessage(description));
  OnCancel = std::move(onCancel);
  cancelButton->Host().SetActive(isActiveCancelButton);
  if (isActiveCancelButton)
    cancelButton->Clicked().Subscribe(*this, [this] {
      if (OnCancel) OnCancel();
    });
  UpdateProgress(0);
}

void ProgressIndicatorPopupManager::UpdateProgress(float progressRate) {
  if (!isShowing) return;
  // A rate of 0.5 is shown as 50.00.
  progressRateText->SetText(Format("{0:0.00}", progressRate * 100));
  slider->Set(progressRate);
  gaugeObject->SetActive(progressRate > 0);
}

void ProgressIndicatorPopup::Initialize(MessageID title, MessageID description, std::function<void()> onCancel, bool isActiveCancelButton) {
  manager->Initialize(title, description, [this, onCancel] { Forget(cancelAsync(onCancel)); }, isActiveCancelButton);
}

Task<> ProgressIndicatorPopup::cancelAsync(std::function<void()> onCancel) {
  // The caller's function runs first, and the cache is cleared only once the popup has been
  // hidden.
  if (onCancel) onCancel();
  co_await HideAsync();
  Hooks::clearResourceCache();
}

DEFINE_COMPONENT(ProgressIndicatorPopupManager)
DEFINE_COMPONENT(ProgressIndicatorPopup)
