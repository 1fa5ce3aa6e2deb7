/*
 * Groups tweeners so that they can be started, reset and awaited as one. TweenersAnimator hands
 * each entry of its list to the TweenerTimingPlayer functions; its Initialize must run before
 * playing if the configured delay and duration are to reach the tweeners. TweenFadeBase pairs an
 * alpha tween with a second one that its subclasses supply through Moving, SetMove and ShowEnd,
 * and treats the two as one motion. TweenHoverer owns a looping tween between two positions, and
 * its subclass changes where these lie and which kind of position is moved.
 */
#pragma once
// Ready-made animations made of tweeners: groups with a timing each, fading in and out, floating.
#include "Tweeners.h"

namespace ovo::Component::Animation::Tweener {

// Initialize writes the two times to the tweener; the two flags decide when its object is switched
// on or off.
struct TweenerTimingConfig {
  RECORD(TweenerTimingConfig, NoBase)
  FIELD(delaySec, float) = 0;
  FIELD(durationSec, float) = 0;
  // Used when Initialize gets no isActive of its own. False hides the object until it is played.
  FIELD(isActiveAtInitialization, bool) = false;
  // Switches the object on just before playing. When false, its active state is left as it is.
  FIELD(isForceActiveAtPlayAnimation, bool) = true;
  RECORD_END
};
struct TweenerAndTimingConfig {
  RECORD(TweenerAndTimingConfig, NoBase)
  FIELD(tweener, OptionalRef<TweenerBase>);
  FIELD(timingConfig, TweenerTimingConfig);
  RECORD_END
};

namespace TweenerTimingPlayer {
// An entry without a tweener is passed over here.
void Initialize(const TweenerAndTimingConfig& config, std::optional<bool> isActive = {});
inline void SetActive(const TweenerAndTimingConfig& config, bool isActive) { config.tweener->Host().SetActive(isActive); }
void PlayAnimation(const TweenerAndTimingConfig& config);
// Stops the tween where it is, without going to its end.
inline void StopAnimation(const TweenerAndTimingConfig& config) { config.tweener->KillAnimation(); }
inline void Reset(const TweenerAndTimingConfig& config) { config.tweener->ResetValue(); }
void SetFinishCallBack(const TweenerAndTimingConfig& config, std::function<void()> onFinish);      // in place of all others
}

// The entries start in the same call, so an order among them comes from their delaySec alone:
// delays of 0 and 0.5 make the second follow half a second later.
class TweenersAnimator : public Engine::Component {
  DECLARE_COMPONENT(TweenersAnimator, Component)
  FIELD(totalAnimationSec, float) = 0;
  // Played in list order, without waiting for one another.
  FIELD(tweenerConfigs, std::vector<TweenerAndTimingConfig>);
  RECORD_END
public:
  void Initialize() {
    for (auto& config : tweenerConfigs) TweenerTimingPlayer::Initialize(config);
  }
  void PlayAnimation() {
    for (auto& config : tweenerConfigs) TweenerTimingPlayer::PlayAnimation(config);
  }
  void ResetAnimation() {
    for (auto& config : tweenerConfigs) TweenerTimingPlayer::Reset(config);
  }
  // The total must therefore cover the longest delay plus duration: with 0.5 and 1, at least 1.5.
  // Cancelling ends the wait and does not stop the tweeners.
  Task<> PlayAnimationAsync(CancelToken token = {});          // for the total time, whatever the tweeners take
};

}

namespace ovo::Component::Animation {

// In: from the start to the end, appearing. Reverse: back, fading away.
class TweenFadeBase : public Engine::Component {
  ABSTRACT_COMPONENT(TweenFadeBase, Component)
protected:
  FIELD(alphaTween, Ref<TweenerAlpha>);
  // Together with durationSec it is handed to both tweeners once, in OnCreate, so a later change
  // has no effect on them.
  FIELD(delaySec, float) = DefaultSec;
  FIELD(durationSec, float) = DefaultSec;
  RECORD_END
public:
  static constexpr float DefaultSec = -1;                     // as set on the tweeners
  // True when it was cancelled before the end; the motion goes on then.
  Task<bool> PlayFadeAsync(CancelToken token = {}) { return Play(false, std::move(token)); }
  Task<bool> PlayReverseFadeAsync(CancelToken token = {}) { return Play(true, std::move(token)); }
  // Shows the end of the given direction without playing; a fade under way is completed instead.
  void SkipAnimation(bool isReverse = false);
  void CompleteAnimation();
  void ResetAnimation() {
    // The tweens are killed first so that they cannot write over the values being reset. What is
    // left is the state before a fade in, with touches off.
    KillAnimation();
    Prepare(false);
    SetTouchable(false);
  }
  void KillAnimation();
  // Either tween is enough, so the fade lasts as long as the slower of the two.
  bool IsPlaying() const { return alphaTween->IsPlaying() || Moving().IsPlaying(); }
  void OnCreate() override;

protected:
  // The tween that runs beside the alpha, such as a position or a scale.
  virtual TweenerBase& Moving() const = 0;
  virtual void SetMove(bool isReverse) = 0;                   // its two ends
  // Puts the moving value straight at the end of the direction, for SkipAnimation. It must agree
  // with the end that SetMove gives.
  virtual void ShowEnd(bool isReverse) = 0;

private:
  void Prepare(bool isReverse);
  void SetTouchable(bool isShown);                            // what has faded away lies over other buttons
  Task<bool> Play(bool isReverse, CancelToken token);
};

// Fades while moving between two positions.
class TweenFadeAnimator : public TweenFadeBase {
  DECLARE_COMPONENT(TweenFadeAnimator, TweenFadeBase)
  FIELD(positionTween, Ref<TweenerPosition>);
  FIELD(startPosition, Vec3);
  FIELD(endPosition, Vec3);
  RECORD_END
protected:
  TweenerBase& Moving() const override { return *positionTween; }
  void SetMove(bool isReverse) override {
    // Reverse swaps the ends: from (0, 0) to (0, 50) going in becomes (0, 50) to (0, 0) going out.
    positionTween->StartValue = isReverse ? endPosition : startPosition;
    positionTween->EndValue = isReverse ? startPosition : endPosition;
  }
  void ShowEnd(bool isReverse) override { positionTween->SetPosition(isReverse ? startPosition : endPosition); }
};

// Fades while scaling; by default it grows from 0 to 1 and shrinks back in reverse.
class TweenFadeScale : public TweenFadeBase {
  DECLARE_COMPONENT(TweenFadeScale, TweenFadeBase)
  FIELD(scaleTween, Ref<TweenerScale>);
  FIELD(startScale, float) = 0;
  FIELD(endScale, float) = 1;
  RECORD_END
protected:
  TweenerBase& Moving() const override { return *scaleTween; }
  void SetMove(bool isReverse) override {
    if (isReverse) scaleTween->SetTweenParameter(endScale, startScale);
    else scaleTween->SetTweenParameter(startScale, endScale);
  }
  void ShowEnd(bool isReverse) override { scaleTween->SetScale(isReverse ? startScale : endScale); }
};

ENUMERATION(MoveAxis, int32_t, X = 0, Y = 1)

// Floats there and back without end.
class TweenHoverer : public Engine::Component {
  DECLARE_COMPONENT(TweenHoverer, Component)
protected:
  FIELD(playOnEnable, bool) = true;
  // Starts at endPosition and moves to startPosition first; the path is the same.
  FIELD(isReverse, bool) = false;
  FIELD(moveAxis, MoveAxis) = MoveAxis::Y;
  FIELD(startPosition, Vec3);                                 // anchored; where it stands unless it is given
  FIELD(distance, float) = 6;
  FIELD(cycleTime, float) = 1;                                // one way
  FIELD(delaySec, float) = 0;
  RECORD_END
public:
  Engine::Tween PlayAnimation();
  void OnAdded() override { startPosition = Vec3(Vec2(Host().AnchoredPosition())); }
  // Worked out once, so later changes to distance or moveAxis do not move it. An anchored y of 10
  // and a distance of 6 give a way from 10 to 16.
  void OnCreate() override { endPosition = startPosition + Along(distance); }
  void OnEnable() override {
    if (playOnEnable) PlayAnimation();
  }
  // The tween loops without end, so it has to be stopped along with its object.
  void OnDestroy() override { tween.Kill(); }

protected:
  Vec3 Along(float length) const { return moveAxis == MoveAxis::X ? Vec3(length, 0) : Vec3(0, length); }
  // Place and Move must use the same kind of position, so a subclass overrides them as a pair.
  virtual void Place(Vec3 position) { Host().SetAnchoredPosition(Vec2(position)); }
  virtual Engine::Tween Move(Vec3 to) { return Engine::Tween::Anchored(Host(), to, cycleTime); }
  Vec3 endPosition;
  Engine::Tween tween;
};

// Around its place.
class TweenHovererLegacy : public TweenHoverer {
  DECLARE_COMPONENT(TweenHovererLegacy, TweenHoverer)
  RECORD_END
public:
  void OnCreate() override {
    // The ends are taken from the local position at creation, and a given startPosition is
    // overwritten. A local y of 10 and a distance of 6 give a way from 7 to 13.
    auto centerPosition = Host().LocalPosition();
    startPosition = centerPosition + Along(-distance / 2);
    endPosition = centerPosition + Along(distance / 2);
  }

protected:
  void Place(Vec3 position) override { Host().SetLocalPosition(position); }
  Engine::Tween Move(Vec3 to) override { return Engine::Tween::Position(Host(), to, cycleTime); }
};

}
