/*
 * Measures how far the player's taps lie from a beat and hands the average to the option item.
 * SetData starts the music and shows the dialog, Tap collects the latest values while OnUpdate
 * moves the lights and the ring by the music's time, and DecideAsync stores the result once the
 * player has confirmed it.
 */
#include "CalibrationInfoPopup.h"
#include "device/options/Hooks.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "ui/popups/DevuPopupCreator.h"

// 12 is shown as +1.2, -5 as -0.5 and 0 as 0.0.
static std::string Shown(int32_t tenths) {
  return FormatNumber(static_cast<double>(tenths) / 10, CalibrationInfoPopup::CalibrationValueFormat);
}

void CalibrationInfoPopup::SetData(Ref<OptionItemPlusMinusCalibrationValue> parts) {
  calibrationParts = parts;
  auto& sound = SoundManager::Instance();
  tapSounds = sound.LoadCueSheet(std::string(TapSeCueName));
  for (auto* button : {&close, &cancel}) (*button)->Clicked().Subscribe(*this, [this] { Hide(); });
  ok->Clicked().Subscribe(*this, [this] { Forget(DecideAsync(this)); });
  ok->SetInteractable(false);
  tapArea->OnDown.Add([this] { Tap(); });
  // Zero before the music starts, so that the earlier setting doesn't enter the measurement.
  sound.SetUserLatency(0);
  App::SetTargetFrameRate(60);
  sound.PlayBGM(std::string(Music));
  Show();
}

void CalibrationInfoPopup::Tap() {
  auto value = taps.Tap(SoundManager::Instance().Time());
  if (!value) return;
  SoundManager::Instance().PlayLiveTapSE("TapPerfect");
  ok->SetInteractable(true);
  // Once every field is filled, the oldest value makes room, so the average covers only the latest
  // taps.
  if (measured.size() == values.size()) measured.erase(measured.begin());
  measured.push_back(*value);
  for (size_t i = 0; i < measured.size(); ++i) values[i]->SetText(Shown(measured[i]));
}

// Four lights run with the beat; the ring meets the circle when it is time.
void CalibrationInfoPopup::OnUpdate() {
  // At 120 beats a minute, 3.25 seconds are beat 6.5, or 2.5 in a loop of four: light 2 is halfway
  // through with alpha 0.7, the others stay at 0.2.
  float beat = SoundManager::Instance().Time() * Bpm / 60, inLoop = std::fmod(beat, static_cast<float>(beats.size()));
  for (size_t i = 0; i < beats.size(); ++i) {
    float since = inLoop - static_cast<float>(i);
    beats[i]->SetAlpha(since >= 0 && since < 1 ? 1 - 0.6f * since : 0.2f);
  }
  // Beats left until the target; adding the loop length keeps the remainder from being negative.
  // With the target at beat 3 and the loop at 2.5, 0.5 is left: scale 1.2, alpha 0.95.
  float left = std::fmod(2 * CalibrationTaps::JustTime - inLoop + static_cast<float>(beats.size()), static_cast<float>(beats.size()));
  ring->Host().SetScale(1 + 0.4f * std::min(left, 2.f));
  ring->SetAlpha(std::clamp(1.2f - 0.5f * left, 0.f, 1.f));
}

Task<> CalibrationInfoPopup::DecideAsync(Ref<CalibrationInfoPopup> self) {
  SoundManager::Instance().StopBGM();
  auto result = CalibrationTaps::Average(self->measured);
  co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::CalibrationSuccess, Shown(result.GetValueForSave())));
  // The popup may be destroyed during the wait, hence the Ref parameter and this test before it is
  // used again.
  if (!self) co_return;
  if (self->calibrationParts) self->calibrationParts->SetValue(result.GetValueForSave());
  self->Hide();
}

void CalibrationInfoPopup::OnDestroy() {
  FlatPopup<CalibrationInfoPopup>::OnDestroy();
  App::SetTargetFrameRate(30);
}

static void OpenCalibration(OptionItemPlusMinusCalibrationValue& item, std::function<void()> onClose) {
  CalibrationInfoPopup::CreateInstanceFromTemplateRootComponent([item = Ref(&item), onClose = std::move(onClose)](auto& popup) {
    popup.OnClose.Add(onClose);
    popup.SetData(item);
  });
}
AT_START { Hooks::openCalibration = OpenCalibration; }

DEFINE_COMPONENT(CalibrationTapArea)
DEFINE_COMPONENT(CalibrationInfoPopup)
