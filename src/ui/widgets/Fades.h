#pragma once
// Small effects of opacity.
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/Basics.h"

namespace ovo::Component::Animation {

// Appears, stays, goes and rests, without end.
class BlinkFade : public Engine::Component {
  DECLARE_COMPONENT(BlinkFade, Component)
  FIELD(targetImage, Ref<Graphic>);
  FIELD(fadeTime, float) = 0.66667f;
  FIELD(fadeInWaitTime, float) = 0;
  FIELD(fadeOutWaitTime, float) = 1.33334f;
  FIELD(fadeInEndAlpha, float) = 0.66667f;
  FIELD(loopCount, int) = -1;
  RECORD_END
public:
  void Play();
  void Stop();                               // hidden; Play takes up where it was
  void Pause() { sequence.Pause(); }
  void Restart();
  void OnStart() override { Build(); }
  void OnDestroy() override { sequence.Kill(); }

private:
  void Build();
  Engine::Tween sequence;
};

}

// Light that comes and goes over a picture.
class AdditiveBlinkerBase : public Component {
  DECLARE_COMPONENT(AdditiveBlinkerBase, Component)
protected:
  FIELD(baseImage, OptionalRef<Image>);
  FIELD(blinkImage, OptionalRef<Image>);
  RECORD_END
public:
  static constexpr float AdditiveAlpha = 0.25f, Duration = 1;
  void SetSprite(SpriteRef sprite);
  void StartBlink(float blinkTo = AdditiveAlpha, float duration = Duration);
  void StopBlink();
  void onUpdateBlink(float value) { blinkImage->SetColor(defaultBlinkColor.WithAlpha(value)); }

private:
  void ResetColor();
  Color defaultBlinkColor;
  Tween blink;
};

ENUMERATION(FadeType, int32_t, FadeIn = 0, FadeOut = 1, PingPong = 2, None = 3)

// Fades the graphic of its object.
class UIFader : public Component {
  DECLARE_COMPONENT(UIFader, Component)
public:
  FIELD(MaxFadeAlpha, float) = 1;
  FIELD(MinFadeAlpha, float) = 0;
  FIELD(Time, float) = 0.8333333f;
  FIELD(Type, FadeType) = FadeType::FadeIn;
  FIELD(PlayOnAwake, bool) = true;
  RECORD_END
  EventList<> OnComplete;
  void StartFade();
  void OnCreate() override {
    if (PlayOnAwake) StartFade();
  }

private:
  Tween fade;
};

// A material follows the opacity of a canvas group that does not reach it.
class MaterialAlphaSynchronizer : public Component {
  DECLARE_COMPONENT(MaterialAlphaSynchronizer, Component)
  FIELD(canvasGroup, OptionalRef<CanvasGroup>);
  FIELD(material, MaterialRef);
  RECORD_END
public:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  float alpha = 0;
  Color defaultColor;
};

struct CanvasRendererFadeConfig {
  CanvasRendererFadeConfig(float from, float to, float duration, Component& target, std::function<void()> callback = {},
    std::function<void(bool)> onFinishWithBoolArg = {})
    : From(std::clamp(from, 0.f, 1.f)),
      To(std::clamp(to, 0.f, 1.f)),
      Duration(duration),
      Target(&target),
      OnFinish(std::move(callback)),
      OnFinishWithBoolArg(std::move(onFinishWithBoolArg)) {}
  float From, To, Duration;
  Ref<Component> Target;                     // runs the fade
  std::function<void()> OnFinish;
  std::function<void(bool skipped)> OnFinishWithBoolArg;
};

namespace CanvasRendererExtension {
void FadeAlpha(Graphic& renderer, CanvasRendererFadeConfig config, bool canFadeSkip = false);
// All together. With `isCallbackOnce` only the last one tells that it has finished.
void FadeAlphaEach(const std::vector<Ref<Graphic>>& renderers, const CanvasRendererFadeConfig& config, bool isCallbackOnce = true);
}
