#include "HomeAnimations.h"

Task<> HomeUiInAnimation::PlayAnimationAndWaitAsync() {
  for (auto entrance : GetAllBelow<Entrance>()) entrance->PlayEntry();
  co_await NextFrame();
  co_await WaitUntil([last = liveStagePosition] { return !last || !Tween::IsRunning(*last); });
}

Task<> HomeUiMoveAnimation::PlayAsync(bool showUiWhenFinished) {
  InputBlock block;
  showUiButtonObject->SetActive(false);
  for (auto& panel : panels) panel->PlayAnimation();
  co_await WaitUntil([this] { return std::ranges::none_of(panels, [](auto& panel) { return panel->IsPlaying(); }); });
  showUiButtonObject->SetActive(!showUiWhenFinished);
}

DEFINE_COMPONENT(HomeUiInAnimation)
DEFINE_COMPONENT(HomeUiMoveAnimation)
