/*
 * Shows groups of rewards in a popup, one scroll list for each, and returns when it has been
 * closed. ShowAndWaitHideAsync waits for InitializeAsync to fill the lists before it shows the
 * popup, so they are not seen half built.
 */
#include "LiveRewardPopup.h"
#include "cards/CharacterMaster.h"
#include "player/RewardIcon.h"
#include "ui/popups/PopupCreator.h"
#include "ui/sorting/SortModel.h"

namespace LiveRewards {

struct LiveRewardListData : IListData {
  explicit LiveRewardListData(const NetworkModel::RewardItem& reward) : RewardData(reward) {}
  ::RewardData RewardData;
  // Cards in the order of their idols.
  std::pair<RewardType, int64_t> Order() const {
    auto card = RewardData.CardMaster();
    auto idol = card ? card->CharacterMaster() : nullptr;
    // Pairs compare the type first. Within a type, a card with an idol goes by EpisodeSortId and
    // the rest by their own id.
    return {RewardData.Type, idol ? idol->EpisodeSortId : RewardData.Id};
  }
};

class LiveRewardNode : public ScrollListNodeBase {
  COMPONENT(LiveRewardNode, ScrollListNodeBase)
  FIELD(icon, Ref<RewardIconWithAmount>);
  RECORD_END
public:
  void UpdateData() override {
    if (auto item = Data<LiveRewardListData>()) icon->SetData(item->RewardData, true);
  }
};

}

Task<> LiveRewardPopup::ShowAndWaitHideAsync(Rewards rewards) {
  if (rewards.empty()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<LiveRewardPopup>();
  co_await popup->InitializeAsync(std::move(rewards));
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> LiveRewardPopup::InitializeAsync(Rewards rewards) {
  InputBlock block;
  // Groups belong to lists by index. With 2 groups and 3 lists the third list is made empty;
  // groups beyond the last list are dropped. Without this, rewards[i] could run past the end.
  rewards.resize(lists.size());
  for (size_t i = 0; i < lists.size(); ++i) {
    // One list a frame spreads the work, while the block above lives until the last one is made.
    co_await NextFrame();
    std::vector<std::shared_ptr<LiveRewards::LiveRewardListData>> items;
    for (auto& reward : rewards[i]) items.push_back(std::make_shared<LiveRewards::LiveRewardListData>(reward));
    SortByKey(items, true, [](auto& item) { return item->Order(); });
    lists[i]->MakeList(std::move(items));
  }
}

DEFINE_COMPONENT(LiveRewardPopup)
