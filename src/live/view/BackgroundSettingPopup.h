#pragma once
// While the live stands still: how dark or bright the stage behind the lane is, and how solid the lane. The live behind
// shows every change at once.
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "live/stage/LiveStageOption.h"

ENUMERATION(BackgroundColorType, int32_t, White = 0, Black = 1)

class BackgroundSettingPopup : public Component {
  DECLARE_COMPONENT(BackgroundSettingPopup, Component)
  FIELD(window, Ref<Object>);
  FIELD(bgColorButtons, std::vector<Ref<Button>>);         // by BackgroundColorType
  FIELD(bgSlider, Ref<Slider>);
  FIELD(bgResetButton, Ref<Button>);
  FIELD(laneSlider, Ref<Slider>);
  FIELD(laneResetButton, Ref<Button>);
  FIELD(okButton, Ref<Button>);
  FIELD(cancelButton, Ref<Button>);
  FIELD(trialNote, Ref<Object>);                           // says that nothing is stored
  RECORD_END
public:
  struct Look {
    BackgroundColorType color;
    float bgAlpha, laneAlpha;
  };
  // `keep` stores what was chosen; false: that failed, and the window stays open. Without it the choice is for this live only.
  void Initialize(Look initial, std::function<Task<bool>(Look chosen)> keep);
  Task<> ShowAsync();
  Subject<Look> OnChanged;

private:
  void Select(BackgroundColorType color);
  void Apply(Look look);
  Task<> KeepAsync();
  Look Chosen() const { return {color, bgSlider->Value(), laneSlider->Value()}; }
  std::function<Task<bool>(Look)> keep;
  Look stored{};
  BackgroundColorType color{};
  bool settingEnd = true, isKeeping = false;
};
