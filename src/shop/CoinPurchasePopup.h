#pragma once
// The coin store: packs, boxes and passes for real money. It loads itself anew after each purchase.
//
//   auto store = co_await CoinPurchasePopup::OpenAsync([this](const CoinResourceModel& coin) { Render(coin); });
//   if (store) co_await store->WaitHidePopupAsync();
#include "PurchaseProcessor.h"
#include "engine/scene/text/Text.h"
#include "player/OwnResources.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"

namespace Popup {

ENUMERATION(CoinProductCategory, int32_t, Coin = 1, Box = 2, Pass = 3)

// The premium coin held: all of it, and its two parts.
class CoinView : public Component {
  DECLARE_COMPONENT(CoinView, Component)
  FIELD(sumText, Ref<Text>);
  FIELD(paidText, Ref<Text>);
  FIELD(freeText, Ref<Text>);
  RECORD_END
public:
  void Render(const CoinResourceModel& coin);
};

class CoinPurchasePopup : public PopupBase<CoinPurchasePopup> {
  DECLARE_COMPONENT(CoinPurchasePopup, PopupBase<CoinPurchasePopup>)
  FIELD(tabs, std::vector<Ref<Toggle>>);                       // in the order of CoinProductCategory, as the lists
  FIELD(productLists, std::vector<Ref<ovo::ScrollList>>);
  FIELD(ownCoin, Ref<CoinView>);
  FIELD(tokushoButton, Ref<Button>);
  FIELD(restoreButton, Ref<Button>);
  FIELD(restoreMark, Ref<Object>);              // something paid waits to be finished
  RECORD_END
public:
  using Listener = std::function<void(const CoinResourceModel& coin)>;
  // None when it cannot be opened: the player has been told. `onUpdate` hears of what is bought.
  static Task<Ref<CoinPurchasePopup>> OpenAsync(Listener onUpdate = {});
  Task<bool> InitializeAsync();
  Stream<CoinResourceModel> OnUpdateCoinNum() { return onUpdateCoinNum; }
  void OnStart() override;
  void OnDestroy() override { onUpdateCoinNum.Complete(); }

private:
  static Task<> BuyAsync(Ref<CoinPurchasePopup> popup, CoinProductCategory category, std::string productId);
  static Task<> RestoreAsync(Ref<CoinPurchasePopup> popup);
  template<class Sale> void Fill(CoinProductCategory category, const std::vector<Sale>& sales);
  Task<> ShowTabAsync(CoinProductCategory category, NetworkModel::CoinBannersNetworkModel banners);
  void ShowRestoreMark();
  void Choose(size_t index);

  Subject<CoinResourceModel> onUpdateCoinNum;
  OvoSystem::IAP::StoreListenerRef store;       // none: it did not start
  Subscription restorable;
  std::string policiesUrl;
};

// ---- what is sold

struct IBillingProductListData : IFlexibleSizeListData {
  std::string IAPProductId;
};
template<class Sale> struct BillingProduct : IBillingProductListData {
  explicit BillingProduct(const Sale& sale) : sale(sale) { IAPProductId = sale.productId; }
  Sale sale;
};

class BillingProductNode : public ScrollListNodeBase {
  ABSTRACT_COMPONENT(BillingProductNode, ScrollListNodeBase)
protected:
  FIELD(priceText, Ref<Text>);
  FIELD(purchaseButton, Ref<Button>);
  FIELD(infoButton, OptionalRef<Button>);
  RECORD_END
  void onCreate() override;
  virtual std::string Url() const { return {}; }
  void ShowPrice(int64_t price);
};

class BillingProductListCoinNode : public BillingProductNode {
  DECLARE_COMPONENT(BillingProductListCoinNode, BillingProductNode)
  FIELD(heaps, std::vector<Ref<Object>>);       // one of them is seen: the more coins, the later
  FIELD(productNameText, Ref<LoopRichText>);
  FIELD(productDescriptionText, Ref<LoopRichText>);
  FIELD(descriptionNormalColor, Color);
  FIELD(descriptionSaleColor, Color);
  FIELD(endTimeParentObj, Ref<Object>);
  FIELD(endTimeText, Ref<Text>);
  FIELD(remainStockParentObj, Ref<Object>);
  FIELD(remainStockText, Ref<Text>);
  FIELD(saleObj, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class BillingProductListBoxNode : public BillingProductNode {
  DECLARE_COMPONENT(BillingProductListBoxNode, BillingProductNode)
  FIELD(productNameText, Ref<Text>);
  FIELD(productImage, Ref<RawImage>);
  FIELD(remainStockParentObj, Ref<Object>);
  FIELD(remainStockText, Ref<Text>);
  FIELD(endTimeParentObj, Ref<Object>);
  FIELD(endTimeText, Ref<Text>);
  FIELD(boxReceivedViewParentObj, Ref<Object>);
  FIELD(receivedDaysDescriptionText, Ref<Text>);
  FIELD(remainingDaysDescriptionText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
protected:
  std::string Url() const override;
};

class BillingProductListPassNode : public BillingProductNode {
  DECLARE_COMPONENT(BillingProductListPassNode, BillingProductNode)
  FIELD(productNameText, Ref<Text>);
  FIELD(productImage, Ref<RawImage>);
  FIELD(footerRoot, Ref<Object>);
  FIELD(attentionText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
protected:
  std::string Url() const override;
};

}
