#pragma once
// What happens to the whole picture: effects that run once, and filters that lie over it. All but the shake are downloaded, each a
// layout of its own, and kept once they have been seen.
#include "ComponentBase.h"
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "ui/widgets/Easing.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Adv {

class EffectBase : public Engine::Component {
  DECLARE_COMPONENT(EffectBase, Component)
protected:
  FIELD(effectAnimation, OptionalRef<ClipPlayer>);
  FIELD(isBlocking, bool) = false;               // the page waits for its end
  RECORD_END
public:
  virtual Task<> PlayAsync();
};

// The screen trembles, to the left and upwards.
class Shake : public EffectBase {
  DECLARE_COMPONENT(Shake, EffectBase)
  FIELD(screen, Ref<Object>);
  FIELD(screenBackground, Ref<Object>);          // seen behind it meanwhile; hidden at first
  RECORD_END
public:
  static constexpr int FrameCount = 20;
  static constexpr float MaxShake = 20;
  Task<> PlayAsync() override;                   // and the story goes on meanwhile
  void End();                                    // with the page

private:
  Task<> ShakeAsync();
  Task<> shaking;
};

// A picture whose shader has a height: falling when somebody faints, rising when she wakes.
class AdvHeightEffect : public EffectBase {
  ABSTRACT_COMPONENT(AdvHeightEffect, EffectBase)
protected:
  FIELD(image, Ref<Image>);
  FIELD(shader, std::string);
  FIELD(heightEasingType, EasingType) = EasingType::InOutSine;
  FIELD(heightEasingDuration, float) = 1;
  FIELD(maxHeight, float) = 1;
  RECORD_END
  static constexpr const char* HeightPropertyName = "_Height";
  Task<> MoveAsync(float from, float to);
};
class AdvEffectSwoon : public AdvHeightEffect {
  DECLARE_COMPONENT(AdvEffectSwoon, AdvHeightEffect)
  RECORD_END
public:
  Task<> PlayAsync() override { return MoveAsync(maxHeight, 0); }
};
class AdvEffectWaking : public AdvHeightEffect {
  DECLARE_COMPONENT(AdvEffectWaking, AdvHeightEffect)
  RECORD_END
public:
  Task<> PlayAsync() override { return MoveAsync(0, maxHeight); }
};

class AdvSlideEffect : public EffectBase {
  DECLARE_COMPONENT(AdvSlideEffect, EffectBase)
  FIELD(tweenerPosition, Ref<TweenerPosition>);
  RECORD_END
public:
  Task<> PlayAsync() override;
};

class Effect : public ComponentBase {
  DECLARE_COMPONENT(Effect, ComponentBase)
  FIELD(shakeEffect, Ref<Shake>);
  RECORD_END
public:
  void OnCreate() override { appearedEffects.push_back(shakeEffect); }
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  Task<> PlayAsync(const AdvPageJsonModel& page);

private:
  Ref<EffectBase> Find(std::string_view name) const;
  std::vector<Ref<EffectBase>> appearedEffects;
};

class Filter : public ComponentBase {
  DECLARE_COMPONENT(Filter, ComponentBase)
  RECORD_END
public:
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  void Play(const AdvPageJsonModel& page, AdvOption& option) override;
};

}
