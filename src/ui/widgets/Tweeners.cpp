/*
 * Plays single tweens and colour fades under shared rules for easing, delay, loops and what
 * follows the end. PlayAnimation kills the last run, tells OnStart, has playAnimation build the
 * tween, then lets tweenerSetting apply the settings and hook onFinish; the settings need a tween
 * that exists. The colour tweeners build a sequence instead, with a joined tween for each part
 * that can change, found on the host and, if asked, its active children. Shaking stands apart as a
 * task that runs on a target until that is gone or the token is cancelled.
 */
#include "Tweeners.h"
#include "engine/anim/SpriteAnimation.h"
#include "engine/scene/graphics/Sprites.h"

// ---- one tween

Tween TweenerBase::PlayAnimation() {
  KillAnimation();
  OnStart.Invoke();
  playAnimation();
  tweenerSetting();
  return Running();
}

void TweenerBase::SetEaseOf(Tween& tween) const {
  // Without a named ease the curve is used.
  if (easeType == Ease::Unset) tween.SetEase(easeCurve);
  else tween.SetEase(easeType);
}

void TweenerBase::tweenerSetting() {
  SetEaseOf(tweener);
  tweener.SetDelay(delaySec).SetUnscaled(ignoreTimeScale);
  // The delay of a tween inside a sequence is part of each loop.
  if (isLoop && isEveryDelay) loopDelaySequence = Tween::Sequence().SetTarget(Host()).Append(tweener).SetUnscaled(ignoreTimeScale);
  auto& running = Running();
  if (isLoop) running.SetLoops(loopNum, loopType).OnStep([this] { onStepFinish(); });
  running.OnComplete([this] { onFinish(); });
}

void TweenerBase::onFinish() {
  // The handles are emptied before the handlers run, so a handler can play the tweener again
  // without its new tween being lost.
  tweener = loopDelaySequence = {};
  OnFinish.Invoke();
  if (toggleOnFinish) toggleValues();
  for (auto& object : disableOnFinishObjects)
    if (object) object->SetActive(false);
  for (auto& component : disableOnFinishBehaviours)
    if (component) component->SetEnabled(false);
}

void TweenerBase::onStepFinish() {
  if (loopType == LoopKind::Yoyo) {
    // Going there and coming back are two steps, reported as one: the second and fourth step
    // invoke OnStepFinish, the first and third do not.
    if (++loopYoyoCount < 2) return;
    loopYoyoCount = 0;
  }
  OnStepFinish.Invoke();
}

void TweenerBase::CompleteAnimation() {
  // Completing can run onFinish, which empties the members, so it is done on a copy of the handle.
  Tween(Running()).Complete();
  tweener = loopDelaySequence = {};
}

void TweenerBase::KillAnimation() {
  loopDelaySequence.Kill();
  tweener.Kill();
  tweener = loopDelaySequence = {};
  // A run killed half-way must not leave an odd count for the next one.
  loopYoyoCount = 0;
}

// ---- colours

void TweenerColorBase::Each(const std::function<void(Object&)>& action) {
  action(Host());
  if (!isIncludeChildren) return;
  auto visit = [&](auto& self, Object& object) -> void {
    // The list is copied, so the action may change the children during the walk. An inactive child
    // is skipped with everything below it, while the host itself is visited in either case.
    for (auto child : std::vector(object.Children()))
      if (child->IsActive()) {
        action(*child);
        self(self, *child);
      }
  };
  visit(visit, Host());
}

void TweenerColorBase::playAnimation() {
  // Once built, the sequence is restarted as it is, so end values or durations changed since then
  // are not taken up.
  replaying = isReplaySameAnimation && sequence;
  if (replaying) {
    sequence.Restart();
    return;
  }
  sequence = Tween::Sequence().SetTarget(Host());
  // The parts' tweens are joined, so they run side by side.
  Each([this](Object& object) { setTweeners(object); });
}

void TweenerColorBase::tweenerSetting() {
  if (replaying) return;                                      // it has them
  sequence.SetDelay(delaySec).SetUnscaled(ignoreTimeScale);
  if (isLoop) sequence.SetLoops(loopNum, loopType).OnStep([this] { onStepFinish(); });
  sequence.OnComplete([this] { onFinish(); });
}

void TweenerColorBase::onFinish() {
  // The sequence is kept for the next restart if it is to be replayed.
  if (!isReplaySameAnimation) sequence = {};
  TweenerBase::onFinish();
}

void TweenerColorBase::KillAnimation() {
  TweenerBase::KillAnimation();
  // playAnimation restarts this sequence, so it is kept for as long as the host exists.
  if (isReplaySameAnimation && !Host().IsDestroyed()) return;
  sequence.Kill();
  sequence = {};
}

void TweenerColorBase::Skip() {
  // Killed first, or the sequence would write over the values that skip sets.
  sequence.Kill();
  sequence = {};
  Each([this](Object& object) { skip(object); });
}

template<class Action> static void EachRenderer(Object& object, Action action) {
  // Each component is handled as the first kind it matches, so an object with several renderers
  // has them all changed.
  for (auto component : object.Components()) {
    if (auto sprite = dynamic_cast<SpriteRenderer*>(component)) action(*sprite);
    else if (auto mesh = dynamic_cast<MeshRenderer*>(component)) action(*mesh);
    else if (auto animation = dynamic_cast<SpriteAnimation*>(component)) action(*animation);
  }
}
template<class Action> static void EachFading(Object& object, Action action) {
  // The first match wins: an object with both a CanvasGroup and a Graphic fades by the group
  // alone, which already covers what is drawn below it. Renderers and outlines are looked for if
  // it has neither.
  if (auto group = object.Get<CanvasGroup>()) return action(*group);
  if (auto graphic = object.Get<Graphic>()) return action(*graphic);
  EachRenderer(object, action);
  for (auto component : object.Components())
    if (auto outline = dynamic_cast<Outline*>(component)) action(*outline);
}

template<class T> static void SetAlphaOf(T& part, float alpha) {
  // Chosen at compile time by what the part offers. The second way reads the colour back, so red,
  // green and blue stay as they are.
  if constexpr (requires { part.SetAlpha(alpha); }) part.SetAlpha(alpha);
  else if constexpr (requires { part.SetColor(part.GetColor()); }) part.SetColor(part.GetColor().WithAlpha(alpha));
  else part.color.a = alpha;
}
template<class T> static void SetColorOf(T& part, Color color) {
  if constexpr (requires { part.SetColor(color); }) part.SetColor(color);
  else part.color = color;
}

void TweenerAlpha::Apply(Object& object, float alpha) {
  EachFading(object, [=](auto& part) { SetAlphaOf(part, alpha); });
}
void TweenerAlpha::setTweeners(Object& object) {
  // Without a start value the fade begins from the alpha each part has now.
  if (useStartValue) Apply(object, startValue);
  EachFading(object, [this](auto& part) { sequence.Join(Tween::Alpha(part, endValue, durationSec)); });
}

void TweenerColor::Apply(Object& object, Color color) {
  EachRenderer(object, [=](auto& part) { SetColorOf(part, color); });
  // Unlike the alpha, a colour goes to the renderers and the Graphic alike; a CanvasGroup is left
  // out.
  if (auto graphic = object.Get<Graphic>()) graphic->SetColor(color);
}
void TweenerColor::setTweeners(Object& object) {
  if (useStartValue) Apply(object, startValue);
  EachRenderer(object, [this](auto& part) { sequence.Join(Tween::Color(part, endValue, durationSec)); });
  if (auto graphic = object.Get<Graphic>()) sequence.Join(Tween::Color(*graphic, endValue, durationSec));
}

// ---- shaking

static Task<> Shake(Ref<Object> target, TweenerShakeAnimationModel model, CancelToken token) {
  co_await Delay(model.DelaySecond, token);
  auto turn = [&](Vec3 angles) { return Tween::Rotation(*target, angles, model.TweenDuration, RotateMode::LocalAxisAdd); };
  // The turns add up: with angles of 10 and -20 the target goes to 10, to -10 and back to 0. It
  // ends where it began when the back angle is minus twice the first.
  auto once = Tween::Sequence()
                .Append(turn(model.ShakeTweenAngle))
                .Append(turn(model.ShakeBackTweenAngle))
                .Append(turn(model.ShakeTweenAngle))
                .SetLoops(model.ShakeCount);
  // One round is the shakes and then the pause. A TweenDuration of 0.1, a ShakeCount of 2 and an
  // interval of 1 make 3 × 0.1 × 2 + 1 = 1.6 seconds.
  auto all = Tween::Sequence().SetTarget(*target).Append(once).Wait(model.IntervalSecond).SetLoops(-1);
  // Kills the endless sequence however the coroutine is left, also when a cancelled wait throws.
  struct End {
    Tween tween;
    ~End() { tween.Kill(); }
  } end{all};
  co_await WaitUntil([target] { return !target; }, token);
}

void ovo::Component::Animation::Tweener::TweenerShakeAnimator::PlayAnimationAsync(
  Object& target, const TweenerShakeAnimationModel& model, CancelToken token) {
  // The caller gets no task back, so the shaking is ended through the token or by the target going
  // away.
  Forget(Shake(&target, model, std::move(token)));
}

DEFINE_COMPONENT(TweenerPosition)
DEFINE_COMPONENT(TweenerRotation)
DEFINE_COMPONENT(TweenerScale)
DEFINE_COMPONENT(TweenerScaleVector3)
DEFINE_COMPONENT(TweenerScaleY)
DEFINE_COMPONENT(TweenerSize)
DEFINE_COMPONENT(TweenerAlpha)
DEFINE_COMPONENT(TweenerAlphaWithEase)
DEFINE_COMPONENT(TweenerColor)
