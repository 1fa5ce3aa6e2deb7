#pragma once
// What a reward is, and that some have been received.
//
//   co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(rewards, "プレゼント", "受け取りました！");
#include "HonorIcon.h"
#include "RewardIcon.h"
#include "foundation/text/MessageID.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/HyphenationJpn.h"

namespace RewardDetailPopupUseCase {
// The popup that fits the reward. Cards, ornaments and dresses have their own, once their folders have told where.
Engine::Task<> ShowAsync(RewardData reward);
}

// Ends when the popup stands.
namespace ItemDetailPopupUseCase {
Engine::Task<> ShowAsync(RewardData reward);
Engine::Task<> ShowAsync(std::string iconFileName, std::string bonusName);       // what the level of an idol makes stronger
}

class ItemDetailPopup : public PopupBase<ItemDetailPopup> {
  DECLARE_COMPONENT(ItemDetailPopup, PopupBase<ItemDetailPopup>)
  FIELD(popupTitle, Engine::Ref<Engine::Text>);
  FIELD(icon, Engine::Ref<ItemIcon>);           // square
  FIELD(wideImage, Engine::Ref<ItemIcon>);      // of backgrounds
  FIELD(honorIcon, Engine::Ref<HonorIcon>);
  FIELD(itemName, Engine::Ref<Engine::Text>);
  FIELD(itemComment, Engine::Ref<HyphenationJpnForRichText>);
  FIELD(itemCounter, Engine::Ref<Engine::Object>);
  FIELD(playerItemNum, Engine::Ref<Engine::Text>);
  FIELD(expiration, Engine::Ref<Engine::Object>);              // of items
  FIELD(itemExpiration, Engine::Ref<Engine::Text>);            // empty while nothing is known of it
  RECORD_END
public:
  Engine::Task<> InitializeAsync(RewardData reward);
  Engine::Task<> InitializeAsync(std::string iconFileName, std::string bonusName);

private:
  Engine::Task<> ShowExpirationAsync(int32_t itemId);
};

class AcquiredRewardsPopup : public PopupBase<AcquiredRewardsPopup> {
  DECLARE_COMPONENT(AcquiredRewardsPopup, PopupBase<AcquiredRewardsPopup>)
  FIELD(titleText, Engine::Ref<Engine::Text>);
  FIELD(attentionText, Engine::Ref<Engine::Text>);
  FIELD(rewardList, Engine::Ref<Popup::RewardItemList>);
  FIELD(giftList, Engine::OptionalRef<Popup::RewardItemList>);  // in its place for a few
  FIELD(okButton, Engine::Ref<Engine::Button>);
  FIELD(shareButton, Engine::Ref<Engine::Button>);
  RECORD_END
public:
  // Without `onShare` there is no share button.
  void Initialize(const std::vector<RewardData>& rewards, std::string title, std::string attention, std::function<void()> onShare = {});
  static Engine::Task<> ShowAndWaitHideAsync(
    std::vector<RewardData> rewards, std::string title, std::string attention, std::function<void()> onShare = {});
};

// The usual words. Nothing is shown when there are no rewards.
namespace AchieveRewardPopupPresenter {
Engine::Task<> ShowAchieveRewardPopup(std::vector<RewardData> rewards);
}
