#pragma once
// How the panels of the home screen come in, and make room for the idol.
#include "foundation/InputBlocker.h"
#include "ui/skin/Entrance.h"
#include "ui/widgets/Tweeners.h"

// Every panel has its own entrance; the last one to arrive is the live button.
class HomeUiInAnimation : public Component {
  DECLARE_COMPONENT(HomeUiInAnimation, Component)
  FIELD(liveStagePosition, Ref<Entrance>);
  RECORD_END
public:
  Task<> PlayAnimationAndWaitAsync();
};

class HomeUiMoveAnimation : public Component {
  DECLARE_COMPONENT(HomeUiMoveAnimation, Component)
  FIELD(panels, std::vector<Ref<TweenerPosition>>);      // each turns round after it was played
  FIELD(showUiButtonObject, Ref<Object>);
  RECORD_END
public:
  void PlayAnimation(bool showUiWhenFinished) { Forget(PlayAsync(showUiWhenFinished)); }

private:
  Task<> PlayAsync(bool showUiWhenFinished);
};
