/*
 * Shows the price of a gift and settles what the yes button does. The model works out the balance
 * before and after; the popup shows it and asks again at each tap. The result becomes true only if
 * the player has enough; otherwise she is led to the shop or to the coin purchase.
 */
#include "PurchaseGiftPopup.h"
#include "device/pages/WebView.h"
#include "foundation/text/Format.h"
#include "player/Player.h"
#include "shop/CoinPurchasePopup.h"
#include "shop/MoveToShop.h"

namespace ovo {

PurchaseGiftPopupModel::PurchaseGiftPopupModel(const NetworkModel::GiftInfoNetworkModel& gift, Component::OwnResourcesRef ownResources)
  : GiftItemData(RewardType::Item, gift.itemId, 1),
    GiftItemIconName(Format("item_{0:D4}_bd.png", gift.itemId)),
    GiftCount(Format("<color=#005DFF>{0}</color> / {1}", gift.current, gift.max)),
    ConfirmMessage(gift.confirmMessage),
    Description(gift.description),
    Url(gift.url),
    ownResourcesModel(std::move(ownResources)) {
  if (gift.price) Price = {gift.price->type, gift.price->id, gift.price->amount.value_or(0)};
  // Comes last, because the balance needs both Price and the holdings. The button is dead only if
  // she is short and the price is neither in coins nor in the shop's lineup.
  IsTappableYesButton = ResourceChangeModel().IsEnough || RewardTypeExtension::IsZenithCoin(Price.Type) ||
    Player::Instance().ShopLineup.IsLineup(Price.Type, Price.Id);
}

DevuValueChangeModel PurchaseGiftPopupModel::ResourceChangeModel() const {
  // With 500 owned and a price of 300 this gives 500 and 200; with 100 owned, 100 and -200.
  auto before = ownResourcesModel->GetResourceNum(Price.Type, Price.Id, true);
  auto resource = ownResourcesModel->GetResource(Price.Type, Price.Id);
  return {before, before - Price.Num, resource ? resource->IconName() : ""};
}

void PurchaseGiftPopup::Initialize(PurchaseGiftPopupModelRef given) {
  model = std::move(given);
  giftItemIcon->SetData(model->GiftItemData);
  giftCountText->SetText(model->GiftCount);
  confirmMessageText->SetText(model->ConfirmMessage);
  purchaseDescriptionText->SetText(model->Description);
  ShowPrice();
  yesButton->SetInteractable(model->IsTappableYesButton);
  yesButton->Clicked().Subscribe(*this, [this] { Decide(); });
  giftRewardListButton->Clicked().Subscribe(*this, [this] { WebViewOpener::Open(model->Url, ""); });
}

void PurchaseGiftPopup::Decide() {
  auto& price = model->Price;
  // Worked out anew at each tap, so after coins were bought in this popup the next tap can go
  // through.
  if (model->ResourceChangeModel().IsEnough) return setResultValue(true);
  if (!RewardTypeExtension::IsZenithCoin(price.Type))
    return Forget(MoveToShopUseCase::LoadSceneAsync(price.Type, price.Id, MessageID::ShopLeadWithItemName));
  // The purchase may outlast this popup, so the callback holds a Ref and does nothing once the
  // popup is gone.
  Forget(::Popup::CoinPurchasePopup::OpenAsync([popup = Ref<PurchaseGiftPopup>(this)](auto& coin) {
    if (!popup) return;
    popup->model->UpdateOwnZenithCoin(coin);
    popup->ShowPrice();
  }));
}

DEFINE_COMPONENT(PurchaseGiftPopup)

}
