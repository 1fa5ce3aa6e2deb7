/*
 * Carries out the timing of grouped tweeners, the fades and the endless hovering. A fade sets the
 * ends of its motion for the direction, switches touches, starts the motion and the alpha
 * together, then waits until neither is playing. Hovering keeps one tween, which is killed and
 * built anew on each play.
 */
#include "TweenAnimators.h"

namespace ovo::Component::Animation {

namespace Tweener {

void TweenerTimingPlayer::Initialize(const TweenerAndTimingConfig& config, std::optional<bool> isActive) {
  if (!config.tweener) return;
  config.tweener->SetDelaySec(config.timingConfig.delaySec);
  config.tweener->SetDurationSec(config.timingConfig.durationSec);
  // A given isActive wins over the configured one.
  SetActive(config, isActive.value_or(config.timingConfig.isActiveAtInitialization));
}

void TweenerTimingPlayer::PlayAnimation(const TweenerAndTimingConfig& config) {
  if (config.timingConfig.isForceActiveAtPlayAnimation) SetActive(config, true);
  config.tweener->PlayAnimation();
}

void TweenerTimingPlayer::SetFinishCallBack(const TweenerAndTimingConfig& config, std::function<void()> onFinish) {
  config.tweener->OnFinish.Clear();
  config.tweener->OnFinish.Add(std::move(onFinish));
}

Task<> TweenersAnimator::PlayAnimationAsync(CancelToken token) {
  PlayAnimation();
  // The total is cut down to whole milliseconds: 1.2345 seconds become 1.234.
  co_await Delay(std::floor(totalAnimationSec * 1000) / 1000, token);
}

}

void TweenFadeBase::OnCreate() {
  for (TweenerBase* tweener : {static_cast<TweenerBase*>(alphaTween.Get()), &Moving()}) {
    // A value of -1 leaves the tweener's own setting alone, so motion and alpha may then differ in
    // length.
    if (durationSec != DefaultSec) tweener->SetDurationSec(durationSec);
    if (delaySec != DefaultSec) tweener->SetDelaySec(delaySec);
  }
}

void TweenFadeBase::Prepare(bool isReverse) {
  // Both directions share one tweener, so its ends must be set for this direction before it is
  // reset or played.
  SetMove(isReverse);
  Moving().ResetValue();
  alphaTween->SetParameter(isReverse ? 1 : 0, isReverse ? 0 : 1);
}

void TweenFadeBase::SetTouchable(bool isShown) {
  if (auto group = alphaTween->Host().Get<Engine::CanvasGroup>()) group->blocksRaycasts = isShown;
}

Task<bool> TweenFadeBase::Play(bool isReverse, CancelToken token) {
  // A fade still running is brought to its end first, so the new one does not start from a
  // half-way state.
  if (IsPlaying()) CompleteAnimation();
  Prepare(isReverse);
  // Touches change at the start of the fade: they work while it appears and are already off while
  // it fades away.
  SetTouchable(!isReverse);
  Moving().PlayAnimation();
  alphaTween->PlayAnimation();
  try {
    co_await WaitUntil([this] { return !IsPlaying(); }, token);
  } catch (const Canceled&) { co_return true; }
  // True means the wait was cancelled; the tweens are not stopped here.
  co_return false;
}

void TweenFadeBase::SkipAnimation(bool isReverse) {
  // A running fade jumps to its own end, and isReverse is not looked at.
  if (IsPlaying()) return CompleteAnimation();
  alphaTween->SetAlpha(isReverse ? 0 : 1);
  SetTouchable(!isReverse);
  ShowEnd(isReverse);
}

void TweenFadeBase::CompleteAnimation() {
  Moving().CompleteAnimation();
  alphaTween->CompleteAnimation();
}

void TweenFadeBase::KillAnimation() {
  if (!IsPlaying()) return;
  Moving().KillAnimation();
  alphaTween->KillAnimation();
}

Engine::Tween TweenHoverer::PlayAnimation() {
  tween.Kill();
  Place(isReverse ? endPosition : startPosition);
  // Each loop is one way, so with a cycleTime of 1 the full trip there and back takes 2 seconds.
  return tween = Move(isReverse ? startPosition : endPosition)
                   .SetDelay(delaySec)
                   .SetUnscaled()
                   .SetLoops(-1, LoopKind::Yoyo)
                   .SetEase(Ease::InOutSine);
}

}

DEFINE_COMPONENT(ovo::Component::Animation::Tweener::TweenersAnimator)
DEFINE_COMPONENT(ovo::Component::Animation::TweenFadeAnimator)
DEFINE_COMPONENT(ovo::Component::Animation::TweenFadeScale)
DEFINE_COMPONENT(ovo::Component::Animation::TweenHoverer)
DEFINE_COMPONENT(ovo::Component::Animation::TweenHovererLegacy)
