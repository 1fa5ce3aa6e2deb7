#include "BackgroundSettingPopup.h"
#include "engine/anim/Tween.h"
#include "foundation/ButtonExtension.h"

using ButtonExtension::OnClickAsObservableWithTapSE;

void BackgroundSettingPopup::Initialize(Look initial, std::function<Task<bool>(Look)> newKeep) {
  stored = initial;
  keep = std::move(newKeep);
  for (size_t i = 0; i < bgColorButtons.size(); ++i)
    OnClickAsObservableWithTapSE(*bgColorButtons[i]).Subscribe(*this, [this, i] {
      Select(static_cast<BackgroundColorType>(i));
      OnChanged.Publish(Chosen());
    });
  for (auto* slider : {bgSlider.Get(), laneSlider.Get()}) slider->onValueChanged.Add([this](float) { OnChanged.Publish(Chosen()); });
  OnClickAsObservableWithTapSE(*bgResetButton).Subscribe(*this, [this] { bgSlider->Set(LiveStageOption::DefaultBGAlpha); });
  OnClickAsObservableWithTapSE(*laneResetButton).Subscribe(*this, [this] { laneSlider->Set(LiveStageOption::DefaultLaneAlpha); });
  OnClickAsObservableWithTapSE(*okButton).Subscribe(*this, [this] { Forget(KeepAsync()); });
  ButtonExtension::OnClickAsObservableWithCancelSE(*cancelButton).Subscribe(*this, [this] {
    Apply(stored);
    settingEnd = true;
  });
  Apply(stored);
}

void BackgroundSettingPopup::Select(BackgroundColorType chosen) {
  color = chosen;
  for (size_t i = 0; i < bgColorButtons.size(); ++i) bgColorButtons[i]->SetInteractable(i != static_cast<size_t>(chosen));
}
void BackgroundSettingPopup::Apply(Look look) {
  Select(look.color);
  bgSlider->SetSilently(look.bgAlpha);
  laneSlider->SetSilently(look.laneAlpha);
  OnChanged.Publish(look);
}

Task<> BackgroundSettingPopup::KeepAsync() {
  if (std::exchange(isKeeping, true)) co_return;
  stored = Chosen();
  bool isKept = co_await keep(stored);
  isKeeping = false;
  if (isKept) settingEnd = true;
}

Task<> BackgroundSettingPopup::ShowAsync() {
  settingEnd = false;
  Host().SetActive(true);
  window->SetScale({1, 0, 1});
  co_await Tween::Scale(*window, 1, 0.2f).SetEase(Ease::OutBack).SetUnscaled();
  co_await WaitUntil([this] { return settingEnd; });
  co_await Tween::Scale(*window, {1, 0, 1}, 0.15f).SetUnscaled();
  Host().SetActive(false);
}

DEFINE_COMPONENT(BackgroundSettingPopup)
