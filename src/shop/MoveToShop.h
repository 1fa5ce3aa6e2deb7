#pragma once
// The ways into the item shop from other screens.
#include "foundation/text/MessageID.h"
#include "net/messages/LiveResult.h"
#include "player/Types.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/SpecialTexts.h"

namespace MoveToShopUseCase {
// Where the reward is sold. Asks first, unless the question is None; false when the player would rather stay.
Task<bool> LoadSceneAsync(RewardType rewardType, int64_t rewardId, MessageID question);
void LoadScene(int32_t shopId, int32_t shopTabId);
}

// On a button that leads to where an item is sold, and asks first. While no shop has it, the button is away.
class ItemShopButton : public Component {
  DECLARE_COMPONENT(ItemShopButton, Component)
  RECORD_END
public:
  void SetItem(ItemID newItem);
  void OnStart() override;

private:
  ItemID item{};
};

namespace ovo::Shop {

// A shop that has opened for a short time. Its value: whether to go there.
class AppearLimitedShopPopup : public ValuePopupBase<AppearLimitedShopPopup, bool> {
  DECLARE_COMPONENT(AppearLimitedShopPopup, ValuePopupBase<AppearLimitedShopPopup, bool>)
  FIELD(countDownTimer, Ref<ovo::Component::CountDownTimer>);
  FIELD(remainAppearanceText, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const NetworkModel::LimitedShopNetworkModel& shop);

private:
  Task<> CloseInTimeAsync(int64_t endTime);
};

}
