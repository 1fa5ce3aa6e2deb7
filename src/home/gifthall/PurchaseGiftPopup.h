#pragma once
// What a gift costs. Whoever is short of it is led to where there is more. Its value: whether it is to be given.
#include "net/messages/Present.h"
#include "player/OwnResources.h"
#include "player/RewardIcon.h"
#include "ui/popups/DevuBlocks.h"
#include "ui/popups/PopupBase.h"

namespace ovo {

class PurchaseGiftPopupModel {
public:
  PurchaseGiftPopupModel(const NetworkModel::GiftInfoNetworkModel& gift, Component::OwnResourcesRef ownResources);
  RewardData GiftItemData, Price;
  std::string GiftItemIconName, GiftCount, ConfirmMessage, Description, Url;
  bool IsTappableYesButton;                      // she can pay, or get what is missing
  DevuValueChangeModel ResourceChangeModel() const;
  void UpdateOwnZenithCoin(const CoinResourceModel& coin) { ownResourcesModel->UpdateCoinResource(coin); }

private:
  Component::OwnResourcesRef ownResourcesModel;
};
using PurchaseGiftPopupModelRef = std::shared_ptr<PurchaseGiftPopupModel>;

class PurchaseGiftPopup : public ValuePopupBase<PurchaseGiftPopup, bool> {
  DECLARE_COMPONENT(PurchaseGiftPopup, ValuePopupBase<PurchaseGiftPopup, bool>)
  FIELD(giftItemIcon, Ref<RewardIcon>);
  FIELD(giftCountText, Ref<Text>);
  FIELD(confirmMessageText, Ref<Text>);
  FIELD(valueChangeView, Ref<ovo::Component::DevuPopup::DevuValueChangeView>);
  FIELD(purchaseDescriptionText, Ref<Text>);
  FIELD(giftRewardListButton, Ref<Button>);
  FIELD(yesButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(PurchaseGiftPopupModelRef model);

private:
  void Decide();
  void ShowPrice() { Forget(valueChangeView->RenderAsync(model->ResourceChangeModel())); }
  PurchaseGiftPopupModelRef model;
};

}
