/*
 * Sets the panels of the home screen moving and lets a coroutine wait for them by asking again and
 * again whether they still run.
 */
#include "HomeAnimations.h"
#include "foundation/AndroidBackButton.h"

Task<> HomeUiInAnimation::PlayAnimationAndWaitAsync() {
  for (auto entrance : GetAllBelow<Entrance>()) entrance->PlayEntry();
  // The entrance gets a frame to start its tween; asked at once, it might not be running yet and
  // the wait would end too early.
  co_await NextFrame();
  co_await WaitUntil([last = liveStagePosition] { return !last || !Tween::IsRunning(*last); });
}

Task<> HomeUiMoveAnimation::PlayAsync(bool showUiWhenFinished) {
  // Lives until the coroutine ends, so input is blocked for the whole movement.
  InputBlock block;
  showUiButtonObject->SetActive(false);
  auto& showButton = *showUiButtonObject->Get<Button>();
  // The back button is tied to the show button only while that button is to be seen, so it is
  // untied here and tied again at the end if the panels stay away.
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(showButton);
  for (auto& panel : panels) panel->PlayAnimation();
  co_await WaitUntil([this] { return std::ranges::none_of(panels, [](auto& panel) { return panel->IsPlaying(); }); });
  showUiButtonObject->SetActive(!showUiWhenFinished);
  if (!showUiWhenFinished) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(showButton);
}

DEFINE_COMPONENT(HomeUiInAnimation)
DEFINE_COMPONENT(HomeUiMoveAnimation)
