/*
 * Brings objects into place by position, scale and opacity. FrameTween counts the game's frames:
 * MoveAsync waits out the delay, goes between an offset start and the resting place recorded in
 * OnCreate, and ends in Finish, which tells the listeners. The counter play lets a newer run or a
 * skip retire an older coroutine. TweenAnimationResultPart drives the FrameTweens below it as a
 * group. The Tween in ovo::tween works apart from these and slides in from a side of the canvas by
 * seconds.
 */
#include "FrameTween.h"
#include "engine/anim/Ease.h"
#include "foundation/ScreenUtility.h"

// How many of the game's frames have passed: never more than one at a time, so that a hitch skips nothing.
static float FramesPassed() { return std::min(Time::UnscaledDelta() * framesPerSecond, 1.f); }
// Absorbs rounding, so that a sum such as 0.9995 counts as a whole frame.
constexpr float almost = 1e-3f;

void FrameTween::OnCreate() {
  initStartPos = startPosition;
  initStartFrame = startFrame;
  endPosition = Host().LocalPosition();
  endScale = Vec2(Host().Scale());
  isAwaked = true;
  if (!isInitialized) Initialize();
}

void FrameTween::Initialize() {
  Host().SetActive(true);
  Fade(FindRenderers(), 0);
  isReverse = false;
  isInitialized = true;
  // Before OnCreate the authored start values are not saved yet, so there is nothing to put back.
  if (!isAwaked) return;
  startPosition = initStartPos;
  startFrame = initStartFrame;
}

FrameTween::Renderers FrameTween::FindRenderers() const {
  Renderers found;
  auto visit = [&](auto& self, Object& object) -> void {
    for (auto component : object.Components())
      if (auto graphic = dynamic_cast<Graphic*>(component)) found.push_back(graphic);
    // A child with its own FrameTween is left out with all below it, since it sets their opacity
    // itself.
    for (auto child : object.Children())
      if (!child->Get<FrameTween>()) self(self, *child);
  };
  visit(visit, Host());
  return found;
}

void FrameTween::Fade(const Renderers& renderers, float opacity) {
  for (auto& renderer : renderers)
    if (renderer) renderer->SetOpacity(opacity);
}

void FrameTween::Place(Vec2 position, Vec2 scale) {
  Host().SetLocalPosition(Vec3(position));
  Host().SetScale(Vec3(scale, Host().Scale().z));
}

Task<> FrameTween::StartTweenAsync(CancelToken token) {
  if (!Host().IsActive()) return {};
  // The authored start is an offset: rest (100, 0) and offset (0, -50) start at (100, -50).
  startPosition = initStartPos + endPosition;
  Host().SetLocalPosition(Vec3(startPosition));
  isFinished = false;
  return MoveAsync(std::move(token));
}

Task<> FrameTween::StartReverseTweenAsync(CancelToken token) {
  if (!Host().IsActive() || ignoreReverse) return {};
  // A toggle: called again while hiding, it turns the motion back to showing.
  isReverse = !isReverse;
  return MoveAsync(std::move(token));
}

Task<> FrameTween::ReplayTweenAsync(CancelToken token) {
  if (!Host().IsActive()) return {};
  startPosition = initStartPos;
  // The delay uses startFrame up, so a replay has to restore it.
  startFrame = initStartFrame;
  return StartTweenAsync(std::move(token));
}

Task<> FrameTween::MoveAsync(CancelToken token) {
  // Whoever raises play after this makes the run return at its next frame, without Finish and its
  // events.
  int own = ++play;
  token.ThrowIfCanceled();
  auto renderers = FindRenderers();
  Fade(renderers, 0);
  for (float passed = 0; startFrame > 0;) {
    co_await NextFrame(token);
    if (own != play) co_return;
    passed += FramesPassed();
    if (passed > 1 - almost) {
      passed -= 1;
      --startFrame;
    }
  }
  float end = static_cast<float>(durationFrame);
  // Starts at 1, not 0: a duration of 10 shows 0.1 first and reaches 1 in ten steps at full rate.
  for (float frame = 1; durationFrame > 0;) {
    float part = std::min(frame / end, 1.f);
    float eased = EasingTypeExtension::Calculate(isReverse ? EasingTypeExtension::GetReverse(easing) : easing, part);
    // Mirrored curve and inversion together retrace the way in: InQuad at part 0.25 gives 1 -
    // 0.4375 = 0.5625, which is InQuad at 0.75.
    if (isReverse) eased = 1 - eased;
    // Curves that overshoot are cut for position and scale; the opacity gets the raw value.
    float inside = std::clamp(eased, 0.f, 1.f);
    Place(Lerp(startPosition, endPosition, inside), Lerp(startScale, endScale, inside));
    Fade(renderers, eased);
    co_await NextFrame(token);
    if (own != play) co_return;
    // Checked after the wait, so the final state stands for a frame before Finish.
    if (part == 1) break;
    frame += FramesPassed();
    // Snaps to the end so that part becomes exactly 1, which the check above needs.
    if (frame > end - almost) frame = end;
  }
  Finish();
}

void FrameTween::Finish() {
  if (isReverse) {
    OnHideFinish.Invoke();
    isFinished = isReverse = false;
    // The flag lets OnShowFinish through once per start, even if a skip follows the normal end.
    Host().SetActive(false);
  } else if (!std::exchange(isFinished, true)) OnShowFinish.Invoke();
}

void FrameTween::SkipTween() {
  if (!Host().IsActive()) return;
  // Retires the running coroutine, which would otherwise move the object again.
  ++play;
  startFrame = 0;
  Place(endPosition, endScale);
  Fade(FindRenderers(), isReverse ? 0 : 1);
  Finish();
}

void TweenAnimationResultPart::Show() {
  Host().SetActive(true);
  tweens.clear();
  for (auto tween : GetAllBelow<FrameTween>()) tweens.push_back(tween);
  // Goes over a copy, so the loop holds even if a started tween leads to a change of the list.
  for (auto& tween : std::vector(tweens)) tween->StartTween();
}
void TweenAnimationResultPart::Hide() {
  for (auto& tween : std::vector(tweens))
    if (tween) tween->StartReverseTween();
}
void TweenAnimationResultPart::SkipAnimation() {
  for (auto tween : GetAllBelow<FrameTween>()) tween->SkipTween();
}

namespace ovo::tween {

void Tween::Hide() {
  endPosition = Host().LocalPosition();
  Host().SetLocalPosition(Vec3(FarAway));
}

void Tween::StartTween() {
  // After Hide the place is already known; reading it now would give FarAway.
  if (!endPosition) endPosition = Host().LocalPosition();
  startPosition = *endPosition;
  Vec2 canvas = ScreenUtility::GetCanvasSize();
  // Only one axis is replaced: Left with a canvas 1000 wide and rate 0.5 starts at x = -500 and
  // keeps y.
  switch (direction) {
    case Direction::Left: startPosition.x = -canvas.x * rate; break;
    case Direction::Right: startPosition.x = canvas.x * rate; break;
    case Direction::Top: startPosition.y = canvas.y * rate; break;
    case Direction::Bottom: startPosition.y = -canvas.y * rate; break;
  }
  Host().SetLocalPosition(Vec3(startPosition));
  // A slide still under way would otherwise write the position too.
  StopRoutines();
  StartRoutine(SlideAsync());
}

Task<> Tween::SlideAsync() {
  for (float t = 0; t < AnimationTime; t += Time::Delta()) {
    float rest = 1 - t / AnimationTime;
    // Fast at first, then slowing: at half the time 1 - 0.25 = 0.75 of the way is done.
    Host().SetLocalPosition(Vec3(Lerp(startPosition, *endPosition, std::clamp(1 - rest * rest, 0.f, 1.f))));
    co_await FrameWait(Phase::Routines, {});
  }
  // The last step of the loop falls short of the end, so the exact place is set before anyone is
  // told.
  Host().SetLocalPosition(Vec3(*endPosition));
  DidFinish = true;
  OnFinish.Invoke();
}

void ComponentExtensionForTween::StartChildTween(const Engine::Component& component) {
  for (auto tween : component.GetAllBelow<Tween>()) tween->StartTween();
}
void ComponentExtensionForTween::HideChildTween(const Engine::Component& component) {
  for (auto tween : component.GetAllBelow<Tween>()) tween->Hide();
}

}

DEFINE_COMPONENT(FrameTween)
DEFINE_COMPONENT(TweenAnimationResultPart)
DEFINE_COMPONENT(ovo::tween::Tween)
