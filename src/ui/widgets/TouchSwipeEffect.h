#pragma once
#include "ObjectPool.h"
#include "Tweeners.h"
#include "engine/scene/graphics/Sprites.h"

// One effect: its two motions.
class TouchEffectAnimation : public Component {
  DECLARE_COMPONENT(TouchEffectAnimation, Component)
  FIELD(alpha, Ref<TweenerBase>);
  FIELD(scale, Ref<TweenerBase>);
  RECORD_END
public:
  std::function<void()> OnFinish;
  void OnCreate() override {
    alpha->OnFinish.Add(
      [this] {
        if (OnFinish) OnFinish();
      },
      this);
  }
  void OnEnable() override {
    alpha->PlayAnimation();
    scale->PlayAnimation();
  }
};

// Where a finger goes down a small effect plays, and a trail follows it. Hidden while a live is played.
class TouchSwipeEffect : public Component {
  DECLARE_COMPONENT(TouchSwipeEffect, Component)
  FIELD(touchEffectBase, Ref<TouchEffectAnimation>);
  FIELD(swipeEffect, Ref<Object>);
  FIELD(trailRenderer, Ref<TrailRenderer>);
  RECORD_END
public:
  static constexpr size_t MaxCount = 10;
  static TouchSwipeEffect* Instance() { return instance.Get(); }
  void Show();                               // only the first finger counts meanwhile
  void Hide();
  // While there is one, nothing of it is seen: for pictures of the screen.
  struct Hidden {
    Hidden() {
      if (effect) effect->Hide();
    }
    ~Hidden() {
      if (effect) effect->Show();
    }
    Hidden(const Hidden&) = delete;
    Ref<TouchSwipeEffect> effect = Instance();
  };
  void OnCreate() override;
  void OnUpdate() override;

private:
  static inline Ref<TouchSwipeEffect> instance;
  ObjectPool<TouchEffectAnimation> effects;
};
