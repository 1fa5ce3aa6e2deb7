#pragma once
// The player taps along with a beat; how late the taps are becomes the calibration.
//
//   auto popup = co_await CalibrationInfoPopup::CreateInstanceFromTemplateRootComponentAsync();
//   popup->SetData(item);
#include "device/options/OptionItems.h"
#include "device/sound/SoundManager.h"
#include "ui/popups/BasePopUp.h"

class CalibrationTapArea : public Component, public IPointerDown {
  DECLARE_COMPONENT(CalibrationTapArea, Component)
  RECORD_END
public:
  EventList<> OnDown;
  void OnPointerDown(const PointerEvent&) override { OnDown.Invoke(); }
};

class CalibrationInfoPopup : public FlatPopup<CalibrationInfoPopup> {
  DECLARE_COMPONENT(CalibrationInfoPopup, FlatPopup<CalibrationInfoPopup>)
  FIELD(tapArea, Ref<CalibrationTapArea>);
  FIELD(values, std::vector<Ref<Text>>);         // "-" until there is one; the newest is the last
  FIELD(beats, std::vector<Ref<Graphic>>);       // of a loop; one of them is to be hit
  FIELD(ring, Ref<CanvasGroup>);                 // closes around the beat
  FIELD(ok, Ref<Button>);
  FIELD(cancel, Ref<Button>);
  FIELD(close, Ref<Button>);
  RECORD_END
public:
  static constexpr std::string_view TapSeCueName = "LiveSE00", Music = "CalibrationBGM2", CalibrationValueFormat = "+0.0;-0.0;0.0";
  static constexpr int32_t Bpm = 120;
  void SetData(Ref<OptionItemPlusMinusCalibrationValue> calibrationParts);      // shows the dialog
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void Tap();
  static Task<> DecideAsync(Ref<CalibrationInfoPopup> self);
  CalibrationTaps taps;
  SoundManager::Sheet tapSounds;
  std::vector<int32_t> measured;                 // tenths, the oldest first
  Ref<OptionItemPlusMinusCalibrationValue> calibrationParts;
};
