#pragma once
// Bars beyond the plain Skin/Gauge.
//
//   <use template="Bars/Gauge" name="Points"/>               what there is, and behind it what there will be
//   points->Initialize(0.3f);  points->UpdateProgress(0.8f, false);
//
//   <use template="Skin/Gauge" name="Level"><FillAmountGauge/></use>            runs to its new value
//   level->SetValue(0.8f);
#include "AnimationUtility.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"

namespace ovo::Component {

class Gauge : public Engine::Component {
  DECLARE_COMPONENT(Gauge, Engine::Component)
  FIELD(beforeBar, Ref<Object>);
  FIELD(afterBar, Ref<Object>);
  RECORD_END
public:
  void Initialize(float newProgress);
  // What is new blinks. A gauge that runs over begins anew: then only that is seen.
  void UpdateProgress(float newProgress, bool isGaugeOverFlow);
  void SetColor(Color bar);

private:
  void BlinkGrowth(bool isBlinking);
  float progress = 0;
};

}

class FillAmountGauge : public Component {
  DECLARE_COMPONENT(FillAmountGauge, Component)
  FIELD(duration, float) = 0.4f;
  FIELD(ease, Ease) = Ease::OutCubic;
  RECORD_END
public:
  void SetMaxValue(float maxValue) { Get<Slider>()->SetRange(0, maxValue); }
  void SetValue(float value);                   // once it runs there, asking again changes nothing
  void SetValueImmediate(float value);
  void Complete() {
    if (run.IsPlaying()) SetValueImmediate(target);
  }
  void OnDisable() override { Complete(); }

private:
  float target = 0;
  Tween run;
};
