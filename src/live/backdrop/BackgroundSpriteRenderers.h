#pragma once
// What dims or lightens the background below the lane, and how much of the lane is seen.
#include "LiveStageMode.h"
#include "live/view/BackgroundSettingPopup.h"
#include "live/view/LaneView.h"

class BackgroundSpriteRenderers : public Component {
  DECLARE_COMPONENT(BackgroundSpriteRenderers, Component)
  FIELD(background, Ref<LightPlate>);
  FIELD(lane, Ref<LaneView>);
  RECORD_END
public:
  // The dancers' stage has no plate: its light is its own matter.
  void Initialize(LiveBackgroundMode mode) {
    if (mode == LiveBackgroundMode::SD) background->Host().Destroy();
  }
  void ChangeBGColor(BackgroundColorType newType) {
    float shade = newType == BackgroundColorType::Black ? 0 : 1;
    if (background) background->color = {shade, shade, shade, background->color.a};
  }
  void SetBgAlpha(float alpha) {
    if (background) background->color.a = alpha;
  }
  void SetLaneAlpha(float alpha) { lane->laneAlpha = alpha; }
};
