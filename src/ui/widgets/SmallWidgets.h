#pragma once
// Small things that screens place in their layouts.
#include "ObjectPool.h"
#include "Tweeners.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/graphics/Sprites.h"
#include "engine/scene/text/Text.h"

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

// Floats around its place.
class Hoverer : public Component {
  DECLARE_COMPONENT(Hoverer, Component)
  FIELD(range, Vec2);
  FIELD(cycleTime, float) = 1;
  FIELD(endTime, float) = 0;                 // 0: without end
  RECORD_END
public:
  std::function<void()> OnFinish;
  void StartHover();

private:
  Task<> HoverAsync();
  std::optional<Vec2> defaultPos;
};

// How many are new; nothing at 0.
class NotifyIcon : public Component {
  DECLARE_COMPONENT(NotifyIcon, Component)
  FIELD(countTransform, Ref<Object>);
  FIELD(countText, Ref<Text>);
  FIELD(layoutElement, Ref<LayoutElement>);
  FIELD(paddingWidth, float) = 0;
  RECORD_END
public:
  void Draw(int count);

private:
  Task<> FitAsync();
};

// An image that gets its picture from a downloaded file.
class ImageReplacer : public Component {
  DECLARE_COMPONENT(ImageReplacer, Component)
  FIELD(fileName, std::string);
  FIELD(border, Edges);
  RECORD_END
public:
  Task<> ReplaceAsync();
  static Task<> ReplaceAllAsync(Ref<Component> component);     // below it
};

// An idol as a little one; higher numbers go round among them.
std::string LittleIdolPicture(size_t characterId, std::string_view pose);

// Puts a painted picture, where the world has it, in place of a plain sign.
class PaintedSign : public Component {
  DECLARE_COMPONENT(PaintedSign, Component)
  FIELD(picture, std::string);
  FIELD(instead, OptionalRef<Graphic>);
  FIELD(together, OptionalRef<Object>);         // appears with it
  RECORD_END
public:
  void SetPicture(std::string name);
  void OnStart() override { Forget(ShowAsync()); }

private:
  Task<> ShowAsync();
  bool isShown = false;
};

// Takes touches without being seen.
class RaycastDetector : public Graphic {
  DECLARE_COMPONENT(RaycastDetector, Graphic)
  RECORD_END
public:
  void Draw(DrawBuffer&, const Placement&, float) override {}
};

// Lets touches through to what lies beneath.
class GraphicIgnoreRaycast : public Component, public IHitFilter {
  DECLARE_COMPONENT(GraphicIgnoreRaycast, Component)
  RECORD_END
public:
  bool LetsThrough(Vec2) const override { return false; }
};
