/*
 * Declares the shop actions as free coroutines and the popups they wait on. The scene calls an
 * action, which creates its popup, fills it with SetData and reads the result from
 * ShowAndWaitHidePopupAsync: a number for a purchase, yes or no for a shuffle or a closing. Own
 * resources are passed by shared reference where coins bought on the way must be written back.
 */
#pragma once
// What the player does in the item shop. Each asks, sends one request and says that it is done; its answer brings all shops anew,
// none when nothing has happened.
#include "ShopModels.h"
#include "player/ItemAddSubScrollList.h"
#include "player/OwnResources.h"
#include "player/Stepper.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/SpecialTexts.h"

namespace ovo::Shop {

using ovo::Component::OwnResourcesModel;
using ovo::Component::OwnResourcesRef;
// Empty after a cancel as well as after an error, so a caller can't tell the two apart and just
// leaves the screen as it is.
template<class T> using ShopAnswer = std::optional<T>;

namespace BuyShopItemUseCase {
// Empty when the product has no items or the popup ends with an amount of 0.
Task<std::optional<int64_t>> SelectAmountAsync(ShopProductModelRef product, OwnResourcesRef own);
// Needs a product with at least one item and an amount above 0, as SelectAmountAsync returns them.
// It doesn't check for enough coins; that is up to the caller.
Task<ShopAnswer<NetworkModel::ResShopPurchase>> CheckAndBuyAsync(ShopProductModelRef product, int64_t amount);
}
namespace ShuffleShopLineupUseCase {
Task<ShopAnswer<NetworkModel::ResShopShuffle>> ConfirmAndShuffleAsync(int64_t tabId, RewardData price, OwnResourcesRef own);
}
namespace CloseShopUseCase {
// endTime is only shown in the popup; the request carries the shop alone.
Task<ShopAnswer<NetworkModel::ResShopClose>> ConfirmAndCloseAsync(int64_t shopId, std::optional<int64_t> endTime);
}

// ---- popups

// Its value: how many; 0: none.
class ShopBuyConfirmPopup : public ValuePopupBase<ShopBuyConfirmPopup, int64_t> {
  DECLARE_COMPONENT(ShopBuyConfirmPopup, ValuePopupBase<ShopBuyConfirmPopup, int64_t>)
  FIELD(productNameText, Ref<Text>);
  FIELD(buyItemList, Ref<ovo::Component::ItemAddSubScrollList>);
  FIELD(stepper, Ref<ovo::Component::Stepper>);
  FIELD(totalIconImage, Ref<RawImage>);
  FIELD(totalNumText, Ref<Text>);
  FIELD(ownIconImage, Ref<RawImage>);
  FIELD(beforeOwnNumText, Ref<Text>);
  FIELD(afterOwnNumText, Ref<Text>);
  FIELD(afterwards, std::vector<Ref<Object>>);  // what would be left
  FIELD(lackOfResourceText, Ref<Text>);         // or of room
  FIELD(buyButton, Ref<Button>);
  FIELD(buyButtonText, Ref<Text>);
  RECORD_END
public:
  // Call it once, before the popup is shown: it also subscribes to the stepper and the button.
  void SetData(ShopProductModelRef product, const OwnResourcesModel& ownResources);

private:
  // Redraws what depends on the amount; needs product and own to be set.
  void Render(int64_t amount);
  ShopProductModelRef product;
  // Taken once in SetData; later changes to the own resources don't reach an open popup.
  int64_t own = 0;
};

class ShopBuyCompletePopup : public PopupBase<ShopBuyCompletePopup> {
  DECLARE_COMPONENT(ShopBuyCompletePopup, PopupBase<ShopBuyCompletePopup>)
  FIELD(icon, Ref<RewardIcon>);
  FIELD(nameText, Ref<Text>);
  FIELD(text, Ref<Text>);
  RECORD_END
public:
  void SetData(const ShopProductModel& product, int64_t amount, bool isPresentBox);
};

class ShopShuffleConfirmPopup : public BooleanPopupBase<ShopShuffleConfirmPopup> {
  DECLARE_COMPONENT(ShopShuffleConfirmPopup, BooleanPopupBase<ShopShuffleConfirmPopup>)
  FIELD(confirmText, Ref<Text>);
  FIELD(ownResourceIcon, Ref<RawImage>);
  FIELD(beforeOwnNumText, Ref<Text>);
  FIELD(afterOwnNumText, Ref<Text>);
  FIELD(cautionText, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  static constexpr std::string_view ResourceNumTextColorCode = "#0000ff";
  void SetData(const RewardData& price, const OwnResourcesModel& ownResources);
};

class ShopCloseConfirmPopup : public BooleanPopupBase<ShopCloseConfirmPopup> {
  DECLARE_COMPONENT(ShopCloseConfirmPopup, BooleanPopupBase<ShopCloseConfirmPopup>)
  FIELD(countDownTimer, Ref<ovo::Component::CountDownTimer>);
  RECORD_END
public:
  void SetData(std::optional<int64_t> endTime);
};

// What is in a pack.
class ShopPackProductInfoPopup : public PopupBase<ShopPackProductInfoPopup> {
  DECLARE_COMPONENT(ShopPackProductInfoPopup, PopupBase<ShopPackProductInfoPopup>)
  FIELD(window, Ref<Object>);                    // as high as it is without the list
  FIELD(productName, Ref<Text>);
  FIELD(packItemList, Ref<Popup::RewardItemList>);
  RECORD_END
public:
  static Task<> ShowAsync(ShopProductModelRef product);
};

}
