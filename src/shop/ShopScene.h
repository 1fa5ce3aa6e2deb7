/*
 * Declares the product cells, the tabs and the scene that holds them. An abstract cell keeps the
 * references both kinds of product need, and two derived cells add their own and refresh
 * themselves through UpdateData. The scene has one grid for each kind and owns the shop's model in
 * top. Its Show methods are given at most an index, so what they show has to be in the members
 * before they are called.
 */
#pragma once
// The item shops: a banner for each, tabs, and shelves of things to buy.
#include "ResourceOwnNumPresenter.h"
#include "ShopActions.h"
#include "foundation/SceneBase.h"
#include "ui/lists/GridScrollList.h"
#include "ui/widgets/BackgroundChanger.h"

namespace ovo::Shop {

struct ShopTabData : IFlexibleSizeListData {
  std::string Name;
  bool IsNew = false;
};

class ShopTabNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(ShopTabNode, ScrollListNodeBase)
  FIELD(label, Ref<Text>);
  FIELD(button, Ref<Button>);
  FIELD(selectedFrame, Ref<Object>);
  FIELD(newObj, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

// What all products show: price, what is left, until when.
class ShopProductNode : public ScrollListNodeBase {
  ABSTRACT_COMPONENT(ShopProductNode, ScrollListNodeBase)
protected:
  FIELD(nameText, Ref<Text>);
  FIELD(remainStockObj, Ref<Object>);
  FIELD(remainNumText, Ref<Text>);
  FIELD(timeObj, Ref<Object>);                  // until when, or when there is more of it
  FIELD(timeText, Ref<Text>);
  FIELD(newObj, Ref<Object>);
  FIELD(paidCoinLabelObj, Ref<Object>);
  FIELD(resourceIcon, Ref<RawImage>);
  FIELD(priceText, Ref<Text>);
  FIELD(purchaseButton, Ref<Button>);
  FIELD(invalidPanel, Ref<Object>);             // over what is sold out
  RECORD_END
public:
  // Both derived cells override this again, so a change here reaches them only as far as their
  // overrides call it.
  void UpdateData() override;
};

class ShopNormalProductNode : public ShopProductNode {
  DECLARE_COMPONENT(ShopNormalProductNode, ShopProductNode)
  FIELD(itemIcon, Ref<RewardIcon>);
  FIELD(itemAmountObj, Ref<Object>);
  FIELD(itemAmountText, Ref<Text>);
  FIELD(ownNumText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

// Held, or tapped when it is sold out, it shows what is in it.
class ShopPackProductNode : public ShopProductNode {
  DECLARE_COMPONENT(ShopPackProductNode, ShopProductNode)
  FIELD(productImage, Ref<RawImage>);
  FIELD(infoButton, Ref<Button>);
  // The base knows invalidPanel as a plain Object, so a tap on a sold-out pack needs a Button
  // reference of its own.
  FIELD(invalidPanelButton, Ref<Button>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
};

class ShopScene : public SceneBase {
  DECLARE_COMPONENT(ShopScene, SceneBase)
  FIELD(background, Ref<CommonBackgroundView>);
  FIELD(bannerCarousel, Ref<BannerCarousel>);
  FIELD(resource, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(tabList, Ref<ovo::ScrollList>);
  FIELD(normalList, Ref<GridScrollList>);
  FIELD(packList, Ref<GridScrollList>);
  FIELD(emptyText, Ref<Object>);                // no shop is open
  FIELD(bottomPanel, Ref<Object>);
  FIELD(shuffleButton, Ref<Button>);
  FIELD(shuffleIcon, Ref<RawImage>);
  FIELD(shufflePriceText, Ref<Text>);
  FIELD(shuffleScheduleText, Ref<Text>);
  FIELD(closeButton, Ref<Button>);
  FIELD(remainLimitText, Ref<Text>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupShop; }

private:
  // A coroutine copies neither what response refers to nor what parameter points to: the caller
  // must keep both alive until the task has ended.
  Task<> ApplyAsync(
    const NetworkModel::IShopResponse& response, const ShopLoadParameter* parameter, std::optional<int64_t> tabId, int listIndex = 0);
  void ShowShop(int listIndex = 0);
  void ShowTab(int listIndex = 0);
  void ShowTabs();
  void ShowResource();
  void ShowBottomPanel();
  Task<> PreparePicturesAsync();
  Task<> BuyAsync(ShopProductModelRef product, int listIndex);
  Task<bool> OfferCoinsAsync(RewardData price, int64_t amount);
  Task<> ShuffleAsync();
  Task<> CloseAsync();
  Task<> ReloadAsync();

  // Null until a model is put in. Putting in another destroys the former one, and with it whatever
  // raw pointers lead to.
  std::unique_ptr<ShopTopModel> top;
  OwnResourcesRef own;
  // Kept in the scene, so that a task started by one method can be awaited in another.
  Task<> preparing;
};

}
