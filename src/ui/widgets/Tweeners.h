#pragma once
// Motions that are set up in the layout and played by code:
//
//   <TweenerPosition StartValue="0,-120" durationSec="0.3" easeType="OutBack"/>      from below to where it stands
//   <TweenerAlpha endValue="1" durationSec="0.2" PlayOnEnable="true"/>
//
//   co_await panel->PlayAnimation();
//
// Start and end are what the element has in the layout, unless they are given.
#include "foundation/Basics.h"
#include "engine/anim/Tween.h"
#include "engine/scene/ui/EventList.h"

class TweenerBase : public Component {
  ABSTRACT_COMPONENT(TweenerBase, Component)
public:
  FIELD(PlayOnEnable, bool) = false;                          // each time
protected:
  FIELD(disableOnFinishObjects, std::vector<Ref<Object>>);
  FIELD(disableOnFinishBehaviours, std::vector<Ref<Component>>);
  FIELD(delaySec, float) = 0;
  FIELD(durationSec, float) = 0;                              // of one pass
  FIELD(easeType, Ease) = Ease::Linear;                       // Unset: easeCurve
  FIELD(easeCurve, AnimationCurve);
  FIELD(isLoop, bool) = false;
  FIELD(loopNum, int) = -1;                                   // -1: without end
  FIELD(loopType, LoopKind) = LoopKind::Restart;
  FIELD(ignoreTimeScale, bool) = true;
  FIELD(isEveryDelay, bool) = false;                          // the delay comes before every loop
  FIELD(useStartValue, bool) = true;                          // otherwise it starts from where it is
  FIELD(toggleOnFinish, bool) = false;                        // the next play runs the other way
  RECORD_END
public:
  EventList<> OnStart, OnFinish, OnStepFinish;                // the last one after each loop, with Yoyo after each there and back
  float DurationSec() const { return durationSec; }
  void SetDurationSec(float seconds) { durationSec = seconds; }
  float DelaySec() const { return delaySec; }
  void SetDelaySec(float seconds) { delaySec = seconds; }

  Tween PlayAnimation();
  virtual bool IsPlaying() const { return Running().IsPlaying(); }
  virtual void CompleteAnimation();                           // at its end at once
  virtual void PauseAnimation() { Running().Pause(); }
  virtual void UnpauseAnimation() { Running().Play(); }
  virtual void KillAnimation();                               // where it is; OnFinish is not called
  virtual void ResetValue() = 0;                              // the start value, now
  virtual void Skip() = 0;                                    // the end value, now; OnFinish is not called

  void OnAdded() override { setInitialValues(); }
  void OnEnable() override {
    if (PlayOnEnable) PlayAnimation();
  }
  void OnDestroy() override { KillAnimation(); }

protected:
  virtual void setInitialValues() {}
  virtual void playAnimation() = 0;                           // makes the tween
  virtual void tweenerSetting();
  virtual void toggleValues() = 0;
  virtual void onFinish();
  virtual void onStepFinish();
  virtual Tween& Running() { return loopDelaySequence ? loopDelaySequence : tweener; }
  Tween Running() const { return const_cast<TweenerBase*>(this)->Running(); }
  void SetEaseOf(Tween& tween) const;
  Tween tweener, loopDelaySequence;

private:
  int loopYoyoCount = 0;
};

// One value of the element, by its type and how it is read and written.
template<class T> class TweenerOf : public TweenerBase {
public:
  void ResetValue() override { Apply(Start()); }
  void Skip() override {
    KillAnimation();
    Apply(End());
  }

protected:
  virtual T& Start() = 0;
  virtual T& End() = 0;
  virtual T Current() const = 0;
  virtual void Apply(const T& value) = 0;
  virtual Tween Make(const T& end) = 0;
  void setInitialValues() override { Start() = End() = Current(); }
  void playAnimation() override {
    if (useStartValue) Apply(Start());
    tweener = Make(End());
  }
  void toggleValues() override { std::swap(Start(), End()); }
};

class TweenerPosition : public TweenerOf<Vec3> {
  DECLARE_COMPONENT(TweenerPosition, TweenerBase)
public:
  FIELD(isAnchoredPosition, bool) = true;                     // from its anchors; otherwise from the parent's pivot
  FIELD(StartValue, Vec3);
  FIELD(EndValue, Vec3);
  RECORD_END
  void SetPosition(Vec3 position) { Apply(position); }

protected:
  Vec3& Start() override { return StartValue; }
  Vec3& End() override { return EndValue; }
  Vec3 Current() const override {
    auto at = Host().AnchoredPosition();
    return {at.x, at.y, 0};
  }
  void Apply(const Vec3& value) override {
    if (isAnchoredPosition) Host().SetAnchoredPosition(Vec2(value));
    else Host().SetLocalPosition(value);
  }
  Tween Make(const Vec3& end) override {
    return isAnchoredPosition ? Tween::Anchored(Host(), end, durationSec) : Tween::Position(Host(), end, durationSec);
  }
};

class TweenerRotation : public TweenerOf<Vec3> {
  DECLARE_COMPONENT(TweenerRotation, TweenerBase)
  FIELD(startValue, Vec3);
  FIELD(endValue, Vec3);
  FIELD(rotateMode, RotateMode) = RotateMode::FastBeyond360;
  RECORD_END
protected:
  Vec3& Start() override { return startValue; }
  Vec3& End() override { return endValue; }
  Vec3 Current() const override { return Host().Rotation(); }
  void Apply(const Vec3& value) override { Host().SetRotation(value); }
  Tween Make(const Vec3& end) override { return Tween::Rotation(Host(), end, durationSec, rotateMode); }
};

class TweenerScale : public TweenerOf<float> {
  DECLARE_COMPONENT(TweenerScale, TweenerBase)
  FIELD(startValue, float) = 1;
  FIELD(endValue, float) = 1;
  RECORD_END
public:
  void SetScale(float scale) { Apply(scale); }
  void SetTweenParameter(float startScale, float endScale) {
    startValue = startScale;
    endValue = endScale;
  }

protected:
  float& Start() override { return startValue; }
  float& End() override { return endValue; }
  float Current() const override { return Host().Scale().x; }
  void Apply(const float& value) override { Host().SetScale(value); }
  Tween Make(const float& end) override { return Tween::Scale(Host(), end, durationSec); }
};

class TweenerScaleVector3 : public TweenerOf<Vec3> {
  DECLARE_COMPONENT(TweenerScaleVector3, TweenerBase)
  FIELD(startValue, Vec3) = { 1, 1, 1 };
  FIELD(endValue, Vec3) = { 1, 1, 1 };
  RECORD_END
public:
  void SetScale(Vec3 scale) { Apply(scale); }
  void SetTweenParameter(Vec3 startScale, Vec3 endScale) {
    startValue = startScale;
    endValue = endScale;
  }

protected:
  Vec3& Start() override { return startValue; }
  Vec3& End() override { return endValue; }
  Vec3 Current() const override { return Host().Scale(); }
  void Apply(const Vec3& value) override { Host().SetScale(value); }
  Tween Make(const Vec3& end) override { return Tween::Scale(Host(), end, durationSec); }
};

class TweenerScaleY : public TweenerOf<float> {
  DECLARE_COMPONENT(TweenerScaleY, TweenerBase)
  FIELD(startValue, float) = 1;
  FIELD(endValue, float) = 1;
  RECORD_END
public:
  void SetScaleY(float scaleY) { Apply(scaleY); }
  void SetTweenParameter(float startScale, float endScale) {
    startValue = startScale;
    endValue = endScale;
  }

protected:
  float& Start() override { return startValue; }
  float& End() override { return endValue; }
  float Current() const override { return Host().Scale().y; }
  void Apply(const float& value) override {
    auto scale = Host().Scale();
    Host().SetScale(Vec3{scale.x, value, scale.z});
  }
  Tween Make(const float& end) override {
    return Tween::Property(&Host(), [this] { return Current(); }, [this](float value) { Apply(value); }, end, durationSec);
  }
};

class TweenerSize : public TweenerOf<Vec2> {
  DECLARE_COMPONENT(TweenerSize, TweenerBase)
  FIELD(startValue, Vec2);
  FIELD(endValue, Vec2);
  RECORD_END
public:
  Vec2 StartSize() const { return startValue; }
  Vec2 EndSize() const { return endValue; }
  void SetTweenParameter(Vec2 startSize, Vec2 endSize) {
    startValue = startSize;
    endValue = endSize;
  }

protected:
  Vec2& Start() override { return startValue; }
  Vec2& End() override { return endValue; }
  Vec2 Current() const override { return Host().SizeDelta(); }
  void Apply(const Vec2& value) override { Host().SetSizeDelta(value); }
  Tween Make(const Vec2& end) override { return Tween::Size(Host(), end, durationSec); }
};

// ---- everything that draws the element, and on request all active ones below it

class TweenerColorBase : public TweenerBase {
  ABSTRACT_COMPONENT(TweenerColorBase, TweenerBase)
protected:
  FIELD(isIncludeChildren, bool) = false;
  FIELD(isReplaySameAnimation, bool) = false;                 // the parts are looked up for the first play alone
  RECORD_END
public:
  void KillAnimation() override;
  void CompleteAnimation() override { Tween(sequence).Complete(); }
  void ResetValue() override {
    Each([this](Object& object) { reset(object); });
  }
  void Skip() override;

protected:
  virtual void setTweeners(Object& object) = 0;               // joins its tweens to the sequence
  virtual void skip(Object& object) = 0;
  virtual void reset(Object& object) = 0;
  void playAnimation() override;
  void tweenerSetting() override;
  void onFinish() override;
  Tween& Running() override { return sequence; }
  Tween sequence;

private:
  void Each(const std::function<void(Object&)>& action);
  bool replaying = false;
};

// Opacity: of the canvas group, else of the graphic, else of renderers and outlines.
class TweenerAlpha : public TweenerColorBase {
  DECLARE_COMPONENT(TweenerAlpha, TweenerColorBase)
  FIELD(startValue, float) = 0;
  FIELD(endValue, float) = 0;
  RECORD_END
public:
  void SetParameter(float start, float end) {
    startValue = start;
    endValue = end;
    SetAlpha(start);
  }
  void SetAlpha(float alpha) { Apply(Host(), alpha); }        // at once, of this element alone

protected:
  void setTweeners(Object& object) override;
  void skip(Object& object) override { Apply(object, endValue); }
  void reset(Object& object) override { Apply(object, startValue); }
  void toggleValues() override { std::swap(startValue, endValue); }

private:
  static void Apply(Object& object, float alpha);
};

// The two others run evenly whatever their ease says.
class TweenerAlphaWithEase : public TweenerAlpha {
  DECLARE_COMPONENT(TweenerAlphaWithEase, TweenerAlpha)
  RECORD_END
protected:
  void tweenerSetting() override {
    SetEaseOf(sequence);
    TweenerAlpha::tweenerSetting();
  }
};

class TweenerColor : public TweenerColorBase {
  DECLARE_COMPONENT(TweenerColor, TweenerColorBase)
  FIELD(startValue, Color);
  FIELD(endValue, Color);
  RECORD_END
public:
  void SetTweenParameter(Color startColor, Color endColor) {
    startValue = startColor;
    endValue = endColor;
  }

protected:
  void setTweeners(Object& object) override;
  void skip(Object& object) override { Apply(object, endValue); }
  void reset(Object& object) override {
    if (useStartValue) Apply(object, startValue);
  }
  void toggleValues() override { std::swap(startValue, endValue); }

private:
  static void Apply(Object& object, Color color);
};

// ---- a shake every few seconds, to be noticed

struct TweenerShakeAnimationModel {
  TweenerShakeAnimationModel(float shakeAngle, int shakeCount, float duration, float interval, float delaySecond)
    : TweenDuration(duration / static_cast<float>(4 * shakeCount)),
      ShakeTweenAngle(0, 0, shakeAngle),
      ShakeBackTweenAngle(0, 0, -2 * shakeAngle),
      ShakeCount(shakeCount),
      IntervalSecond(interval),
      DelaySecond(delaySecond) {}
  float TweenDuration;                                        // of one turn
  Vec3 ShakeTweenAngle, ShakeBackTweenAngle;
  int ShakeCount;
  float IntervalSecond, DelaySecond;
};
namespace TweenerShakeAnimationModelPreset {
inline const TweenerShakeAnimationModel BalloonShakeAnimationModel{5, 2, 0.5f, 2.5f, 1};
}
namespace ovo::Component::Animation::Tweener::TweenerShakeAnimator {
// Until it is cancelled or the target goes.
void PlayAnimationAsync(Object& target, const TweenerShakeAnimationModel& model, CancelToken token = {});
}
