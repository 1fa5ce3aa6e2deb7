/*
 * Drives two kinds of bar. Gauge shows a present and a coming value as two bars filled by their
 * anchors, and blinks the rear one when they differ. FillAmountGauge runs its Slider to a new
 * value, with target holding where it is heading.
 */
#include "Gauge.h"

namespace ovo::Component {

static void Fill(Object& bar, float progress) { bar.SetAnchors({0, 0}, {std::clamp(progress, 0.f, 1.f), 1}); }

void Gauge::BlinkGrowth(bool isBlinking) {
  auto& bar = *afterBar->Get<Graphic>();
  Tween::KillAll(bar);
  bar.SetAlpha(1);
  if (isBlinking) Tween::Alpha(bar, 0.3f, 0.5f).SetEase(Ease::InOutSine).SetLoops(-1, LoopKind::Yoyo);
}

void Gauge::Initialize(float newProgress) {
  progress = newProgress;
  BlinkGrowth(false);
  beforeBar->SetActive(true);
  Fill(*beforeBar, progress);
  Fill(*afterBar, progress);
}

void Gauge::UpdateProgress(float newProgress, bool isGaugeOverFlow) {
  beforeBar->SetActive(!isGaugeOverFlow);
  Fill(*afterBar, newProgress);
  // progress stays what Initialize was given: after Initialize(0.3f) a call with 0.8 blinks, and a
  // later one with 0.3 stops it.
  BlinkGrowth(isGaugeOverFlow || newProgress != progress);
}

void Gauge::SetColor(Color bar) {
  auto& before = *beforeBar->Get<Panel>();
  before.SetColor(bar);
  if (before.endColor) before.SetEndColor(bar);
  afterBar->Get<Graphic>()->SetColor(Lerp(bar, Color{1, 1, 1, 1}, 0.45f));
}

}

void FillAmountGauge::SetValue(float value) {
  if (!IsActive()) return SetValueImmediate(value);
  if (std::exchange(target, value) == value) return;
  auto& bar = *Get<Slider>();
  run.Kill();
  // Starting from the value shown now lets a new target take over midway without a jump.
  run = Tween::Value(bar.Value(), value, duration, [&bar](float now) { bar.Set(now); }, this).SetEase(ease);
}

void FillAmountGauge::SetValueImmediate(float value) {
  run.Kill();
  target = value;
  Get<Slider>()->Set(value);
}

DEFINE_COMPONENT(ovo::Component::Gauge)
DEFINE_COMPONENT(FillAmountGauge)
