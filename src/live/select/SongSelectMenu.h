#pragma once
// The film about playing, replays, and what songs give: beside the gauges, folded to a handle if the player likes.
#include "LiveRewardPopup.h"
#include "live/log/LiveLogMenu.h"
#include "ui/widgets/Tweeners.h"

class SongSelectMenu : public Component {
  DECLARE_COMPONENT(SongSelectMenu, Component)
  FIELD(size, Ref<TweenerSize>);                // opens, then folds, in turn
  FIELD(toggleButton, Ref<Button>);             // selected while it is open
  FIELD(tutorialMovieButton, Ref<Button>);
  FIELD(liveLogButton, Ref<Button>);
  FIELD(rewardButton, Ref<Button>);
  FIELD(liveLog, Ref<LiveLogMenu>);
  RECORD_END
public:
  void Initialize(const LiveRewardPopup::Rewards& rewards);
  Task<> EnterAsync();                          // as the player left it

private:
  void Toggle();
  void Turn(bool opens);
};
