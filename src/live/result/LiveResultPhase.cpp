/*
 * Plays the parts of a result screen in and out and lets a tap cut that short. The steps in
 * ResultParts run until their token is cancelled and then set their end state themselves. A view
 * collects the frame tweens below it in InitializeAnimation, which must come before they can be
 * played. The presenter base owns the cancel source that a show runs on and renews it when the
 * screen is hidden.
 */
#include "LiveResultPhase.h"
#include "engine/core/Saturated.h"
#include "engine/anim/Ease.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/RichTextExtension.h"
#include "ui/widgets/AnimationUtility.h"

namespace ResultParts {

Task<> PlayInAsync(Ref<FrameTween> tween, CancelToken token) {
  tween->Host().SetActive(true);
  try {
    if (!token.IsCanceled()) co_await tween->StartTweenAsync(token);
  } catch (const Canceled&) {}
  // Reached after a full run and after a cancel alike, so the part stands at its end either way.
  tween->SkipTween();
}

Task<> CountUpAsync(Ref<Text> text, int64_t from, int64_t to, CancelToken token, int frames) {
  // Counts by time passed, not by drawn frames, so a slow device takes as long as a fast one. From
  // 0 to 12 over 20 frames, 5 passed frames show 12 * 5 / 20 = 3. The exact target is set after
  // the loop.
  for (float passed = 0; passed < static_cast<float>(frames) && !token.IsCanceled(); passed += Time::Delta() * framesPerSecond) {
    RichTextExtension::SetText(*text,
      from + static_cast<int64_t>(static_cast<double>(SubSat(to, from)) * static_cast<double>(passed / static_cast<float>(frames))),
      {.hasComma = true});
    co_await NextFrame();
  }
  RichTextExtension::SetText(*text, to, {.hasComma = true});
}

Task<> WaitAsync(float seconds, CancelToken token) {
  for (float left = seconds; left > 0 && !token.IsCanceled(); left -= Time::Delta()) co_await NextFrame();
}

Task<> SweepAsync(std::function<void(float)> show, float seconds, CancelToken token) {
  try {
    if (!token.IsCanceled()) co_await ovo::Component::Animation::AnimationUtility::PlayEase(EasingType::OutCubic, show, seconds, token);
  } catch (const Canceled&) {}
  show(1);
}

}

// ---- a view

static bool Has(const std::vector<FrameTween*>& list, const Ref<FrameTween>& tween) {
  return std::ranges::find(list, tween.Get()) != list.end();
}

void LiveResultViewBase::InitializeAnimation() {
  tweens.clear();
  for (auto* tween : GetAllBelow<FrameTween>()) {
    tween->Initialize();
    tweens.push_back(tween);
  }
}

Task<> LiveResultViewBase::playAllShowTweensAsync(CancelToken token) {
  std::vector<Task<>> playing;
  for (auto& tween : tweens) playing.push_back(ResultParts::PlayInAsync(tween, token));
  co_await WhenAll(std::move(playing));
}

Task<> LiveResultViewBase::playAllHideTweensAsync(CancelToken token, std::vector<FrameTween*> ignoreTweens) {
  std::vector<Task<>> playing;
  for (auto& tween : tweens)
    if (tween && !Has(ignoreTweens, tween)) playing.push_back(tween->StartReverseTweenAsync(token));
  co_await WhenAll(std::move(playing));
}

void LiveResultViewBase::skipAllTweens(const std::vector<FrameTween*>& ignoreTweens) {
  // Walks a copy, so the loop stays valid even if activating an object changes `tweens`.
  for (auto& tween : std::vector(tweens))
    if (tween && !Has(ignoreTweens, tween)) {
      tween->Host().SetActive(true);
      tween->SkipTween();
    }
}

Task<> LiveResultViewBase::HideAsync(std::vector<FrameTween*> ignoreTweens) {
  auto shown = tweens;
  // Noted before the parts move out, so that just those that were visible are reset afterwards.
  std::erase_if(shown, [](auto& tween) { return !tween || !tween->Host().IsActive(); });
  CancelSource hurry;
  co_await TaskExtensions::ToCanForceCompleteByTap(playAllHideTweensAsync(hurry, std::move(ignoreTweens)), hurry);
  for (auto& tween : shown)                      // there again when the player comes back
    if (tween) tween->Initialize();
  Host().SetActive(false);
}

// ---- a presenter

Task<> LiveResultPhasePresenterBase::InitializeAsync(LiveResultModel& newModel) {
  model = &newModel;
  if (auto view = View()) view->InitializeAnimation();
  return {};
}

Task<> ResultPhaseBase::SkipAnimationAsync() {
  source.Cancel();
  return SetLastDisplayAsync();
}
Task<> ResultPhaseBase::SetLastDisplayAsync() { return {}; }

Task<> ResultPhaseBase::HideAsync() {
  if (auto view = View()) {
    co_await view->HideAsync();
    view->InitializeAnimation();
  }
  // Without this the next show would start with a cancelled token and jump to its end.
  source.Renew();
}

void ResultPhaseBase::SetActiveView(bool isActive) {
  if (auto view = View()) view->Host().SetActive(isActive);
}

Task<> ResultPhaseBase::SkipShowAsync() {
  // Cancelled before ShowAsync starts: the show still runs through its code, but its steps take no
  // time.
  source.Cancel();
  co_await ShowAsync();
  co_await SetLastDisplayAsync();
}

void LiveResultPhasePresenterBase::OnClickBackButton() {
  auto id = model->PrevTransitionId(model->CurrentViewTransitionId.Value());
  // Both flags are set before SkipView, because that changes the current screen and the scene
  // reads IsSkip while switching. A screen gone back to plays its show again.
  model->IsBack = true;
  model->IsSkip = false;
  model->SkipView(id);
}

DEFINE_COMPONENT(LiveResultViewBase)
