#pragma once
// What lives have to give, a list for each kind:
//
//   co_await LiveRewardPopup::ShowAndWaitHideAsync(reply.rewards);
#include "net/messages/Reward.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"

class LiveRewardPopup : public PopupBase<LiveRewardPopup> {
  DECLARE_COMPONENT(LiveRewardPopup, PopupBase<LiveRewardPopup>)
  FIELD(lists, std::vector<Ref<GridScrollList>>);
  RECORD_END
public:
  using Rewards = std::vector<std::vector<NetworkModel::RewardItem>>;
  static Task<> ShowAndWaitHideAsync(Rewards rewards);         // nothing to show: no popup

private:
  Task<> InitializeAsync(Rewards rewards);
};
