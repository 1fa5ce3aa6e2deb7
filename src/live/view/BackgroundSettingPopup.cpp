/*
 * Lets the player try a background colour and two opacities, publishing each change so that
 * listeners can show it at once. Initialize wires the controls and publishes the starting look;
 * ShowAsync then opens the window and waits until settingEnd is set, by cancel or by a successful
 * KeepAsync.
 */
#include "BackgroundSettingPopup.h"
#include "engine/anim/Tween.h"
#include "foundation/AndroidBackButton.h"

void BackgroundSettingPopup::Initialize(Look initial, std::function<Task<bool>(Look)> newKeep) {
  stored = initial;
  keep = std::move(newKeep);
  trialNote->SetActive(!keep);
  // The position of a button in the list is its BackgroundColorType, so the two orders must match.
  for (size_t i = 0; i < bgColorButtons.size(); ++i)
    bgColorButtons[i]->Clicked().Subscribe(*this, [this, i] {
      Select(static_cast<BackgroundColorType>(i));
      OnChanged.Publish(Chosen());
    });
  for (auto* slider : {bgSlider.Get(), laneSlider.Get()}) slider->onValueChanged.Add([this](float) { OnChanged.Publish(Chosen()); });
  bgResetButton->Clicked().Subscribe(*this, [this] { bgSlider->Set(LiveStageOption::DefaultBGAlpha); });
  laneResetButton->Clicked().Subscribe(*this, [this] { laneSlider->Set(LiveStageOption::DefaultLaneAlpha); });
  okButton->Clicked().Subscribe(*this, [this] { Forget(KeepAsync()); });
  cancelButton->Clicked().Subscribe(*this, [this] {
    Apply(stored);
    settingEnd = true;
  });
  Apply(stored);
}

void BackgroundSettingPopup::Select(BackgroundColorType chosen) {
  color = chosen;
  // The chosen colour's button is the one that can't be pressed.
  for (size_t i = 0; i < bgColorButtons.size(); ++i) bgColorButtons[i]->SetInteractable(i != static_cast<size_t>(chosen));
}
void BackgroundSettingPopup::Apply(Look look) {
  Select(look.color);
  // Set silently, the sliders don't publish a half-applied look; listeners get one complete look
  // at the end.
  bgSlider->SetSilently(look.bgAlpha);
  laneSlider->SetSilently(look.laneAlpha);
  OnChanged.Publish(look);
}

Task<> BackgroundSettingPopup::KeepAsync() {
  // A second press of OK while the first is still being stored ends here.
  if (std::exchange(isKeeping, true)) co_return;
  stored = Chosen();
  // Without keep nothing is awaited and the window closes at once.
  bool isKept = !keep || co_await keep(stored);
  isKeeping = false;
  if (isKept) settingEnd = true;
}

Task<> BackgroundSettingPopup::ShowAsync() {
  settingEnd = false;
  Host().SetActive(true);
  window->SetScale({1, 0, 1});
  // Unscaled time lets the window move even while game time stands still.
  co_await Tween::Scale(*window, 1, 0.2f).SetEase(Ease::OutBack).SetUnscaled();
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*cancelButton);
  co_await WaitUntil([this] { return settingEnd; });
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*cancelButton);
  co_await Tween::Scale(*window, {1, 0, 1}, 0.15f).SetUnscaled();
  Host().SetActive(false);
}

DEFINE_COMPONENT(BackgroundSettingPopup)
