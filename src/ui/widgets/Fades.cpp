/*
 * Changes opacity over time. BlinkFade, AdditiveBlinkerBase and UIFader each keep one tween and
 * reuse, keep or kill it before another would write the same alpha. MaterialAlphaSynchronizer
 * polls a canvas group instead, and CanvasRendererExtension steps the opacity in a coroutine that
 * runs on the config's Target.
 */
#include "Fades.h"
#include "engine/draw/Material.h"
#include "foundation/TaskExtensions.h"
#include "foundation/Utility.h"

namespace ovo::Component::Animation {

void BlinkFade::Build() {
  // OnStart, Play and Restart all come through here, in whatever order; only the first builds.
  if (sequence) return;
  using Engine::Tween;
  sequence = Tween::Sequence()
               .SetTarget(*targetImage)
               .Append(Tween::Alpha(*targetImage, fadeInEndAlpha, fadeTime))
               .Wait(fadeInWaitTime)
               .Append(Tween::Alpha(*targetImage, 0, fadeTime))
               .Wait(fadeOutWaitTime)
               .SetLoops(loopCount);
  // The first fade in then starts from nothing. With the default times one round takes about 2.67
  // seconds.
  targetImage->SetAlpha(0);
}
void BlinkFade::Play() {
  targetImage->Host().SetActive(true);
  Build();
  sequence.Play();
}
void BlinkFade::Stop() {
  targetImage->Host().SetActive(false);
  sequence.Pause();
}
void BlinkFade::Restart() {
  targetImage->Host().SetActive(true);
  Build();
  sequence.Restart();
}

}

void AdditiveBlinkerBase::SetSprite(SpriteRef sprite) {
  baseImage->SetSprite(sprite);
  blinkImage->SetSprite(std::move(sprite));
}

void AdditiveBlinkerBase::ResetColor() {
  // Keeps the tint of the image and drops only its alpha, which onUpdateBlink then supplies.
  defaultBlinkColor = blinkImage->GetColor().WithAlpha(0);
  blinkImage->SetColor(defaultBlinkColor);
}

void AdditiveBlinkerBase::StartBlink(float blinkTo, float duration) {
  if (!baseImage || !blinkImage) {
    LogError("画像がセットされていません");
    return;
  }
  ResetColor();
  // A blink that is already running keeps its own strength and duration.
  if (!baseImage->Host().IsActive() || blink.IsPlaying()) return;
  // The duration is one way: by default 1 second up to 0.25 and 1 second back.
  blink = Tween::Value(
    0, blinkTo, duration, [this](float value) { onUpdateBlink(value); }, this)
            .SetLoops(-1, LoopKind::Yoyo)
            .SetEase(Ease::InOutCubic);
}

void AdditiveBlinkerBase::StopBlink() {
  blink.Kill();
  if (blinkImage) ResetColor();
}

void UIFader::StartFade() {
  auto graphic = Get<Graphic>();
  bool out = Type == FadeType::FadeOut;
  // Otherwise the earlier tween would go on writing the same alpha.
  fade.Kill();
  fade = Tween::Value(
    out ? MaxFadeAlpha : MinFadeAlpha, out ? MinFadeAlpha : MaxFadeAlpha, Time, [graphic](float value) { graphic->SetAlpha(value); },
    graphic);
  // A ping-pong has no end, so OnComplete is left to the other types.
  if (Type == FadeType::PingPong) fade.SetLoops(-1, LoopKind::Yoyo);
  else fade.OnComplete([this] { OnComplete.Invoke(); });
}

void MaterialAlphaSynchronizer::OnStart() {
  if (!canvasGroup || !material) return;
  alpha = canvasGroup->Alpha();
  defaultColor = material->GetColor("_Color");
}
void MaterialAlphaSynchronizer::OnUpdate() {
  // The material is written only when the group's alpha has moved since the last look.
  if (!canvasGroup || !material || Orrery::Common::Utility::IsFloatEqual(canvasGroup->Alpha(), alpha)) return;
  alpha = canvasGroup->Alpha();
  material->SetColor("_Color", defaultColor.WithAlpha(alpha));
}
void MaterialAlphaSynchronizer::OnDestroy() {
  // The material can outlive this component, so it gets back the colour read in OnStart.
  if (canvasGroup.WasSet() && material && material->GetColor("_Color") != defaultColor) material->SetColor("_Color", defaultColor);
}

static Task<> Fade(Ref<Graphic> renderer, CanvasRendererFadeConfig config, bool canFadeSkip) {
  bool skipped = false;
  for (float t = 0; t < config.Duration; t += Time::Delta()) {
    // The first step ignores taps, so the tap that started the fade cannot skip it as well.
    if (canFadeSkip && t > 0 && TaskExtensions::WasTapped()) {
      skipped = true;
      break;
    }
    renderer->SetOpacity(Lerp(config.From, config.To, t / config.Duration));
    co_await FrameWait(Phase::Routines, {});
  }
  // The loop stops short of To, and a skip even earlier. A duration of 0 comes straight here
  // without the division.
  renderer->SetOpacity(config.To);
  if (config.OnFinish) config.OnFinish();
  if (config.OnFinishWithBoolArg) config.OnFinishWithBoolArg(skipped);
}
void CanvasRendererExtension::FadeAlpha(Graphic& renderer, CanvasRendererFadeConfig config, bool canFadeSkip) {
  // Taken out first, because config is moved away in the next statement.
  auto target = config.Target;
  target->StartRoutine(Fade(&renderer, std::move(config), canFadeSkip));
}
void CanvasRendererExtension::FadeAlphaEach(
  const std::vector<Ref<Graphic>>& renderers, const CanvasRendererFadeConfig& config, bool isCallbackOnce) {
  auto silent = config;
  if (isCallbackOnce) {
    silent.OnFinish = {};
    silent.OnFinishWithBoolArg = {};
  }
  // Compared by address, so equal entries are not mistaken for the last. An empty list calls
  // nothing back.
  for (auto& renderer : renderers) FadeAlpha(*renderer, &renderer == &renderers.back() ? config : silent);
}

DEFINE_COMPONENT(ovo::Component::Animation::BlinkFade)
DEFINE_COMPONENT(AdditiveBlinkerBase)
DEFINE_COMPONENT(UIFader)
DEFINE_COMPONENT(MaterialAlphaSynchronizer)
