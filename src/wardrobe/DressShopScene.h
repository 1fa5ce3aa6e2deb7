#pragma once
// Sells dresses for costume tickets, one at a time or in sets. An idol tries on what the player looks at.
#include "DressShopList.h"
#include "FittingRoom.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/lists/GridScrollList.h"
#include "ui/sorting/ComboBox.h"
#include "ui/widgets/TabListSceneBase.h"

namespace DressShop {

// What both kinds of entries have. Their list hears of a tap, and by OnUpdateData of the wish to buy.
class DressShopNodeBase : public ScrollListNodeBase {
  ABSTRACT_COMPONENT(DressShopNodeBase, ScrollListNodeBase)
protected:
  FIELD(attention, Ref<Text>);                  // how many more can be bought
  FIELD(priceText, Ref<Text>);
  FIELD(priceIcon, Ref<RawImage>);
  FIELD(buyButton, Ref<Button>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

protected:
  virtual MessageID AttentionText() const = 0;
};

class DressShopNode : public DressShopNodeBase {
  DECLARE_COMPONENT(DressShopNode, DressShopNodeBase)
  FIELD(dressImage, Ref<RawImage>);
  FIELD(until, Ref<Object>);                    // of what is sold for a time
  FIELD(endTime, Ref<Text>);
  FIELD(nameText, Ref<LoopRichText>);
  FIELD(ownNum, Ref<Text>);
  FIELD(maxNum, Ref<Text>);
  FIELD(tryFitMark, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;

protected:
  MessageID AttentionText() const override { return MessageID::DressShopAttention; }
};

class DressSetNode : public DressShopNodeBase {
  DECLARE_COMPONENT(DressSetNode, DressShopNodeBase)
  FIELD(banner, Ref<RawImage>);
  FIELD(nameText, Ref<Text>);
  FIELD(detailButton, Ref<Button>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

protected:
  MessageID AttentionText() const override { return MessageID::DressSetAttention; }
};

class DressSetDetailPopup : public PopupBase<DressSetDetailPopup> {
  DECLARE_COMPONENT(DressSetDetailPopup, PopupBase<DressSetDetailPopup>)
  FIELD(nameText, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(dresses, Ref<GridScrollList>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(const ShopDressMaster& set);

private:
  void Initialize(const ShopDressMaster& set);
};

class DressShopScene : public TabListSceneBase {
  DECLARE_COMPONENT(DressShopScene, TabListSceneBase)
  FIELD(dressList, Ref<GridScrollList>);
  FIELD(setList, Ref<GridScrollList>);
  FIELD(fitting, Ref<Object>);                  // the room and what belongs to it
  FIELD(room, Ref<FittingRoom>);
  FIELD(idolButton, Ref<Button>);               // who tries them on
  FIELD(order, Ref<ComboBox>);
  FIELD(resource, Ref<ovo::Component::ResourceOwnNumPresenter>);
  RECORD_END
public:
  void Activate(TabListMenuNode& node) override;

protected:
  Task<> LoadAsync() override;
  bool hasCover() const override { return true; }

private:
  void SetUpOrder();
  void SetUpLists();
  void ShowTickets();
  void ShowTab();
  void ShowDresses();
  void TryFit(DressShopListDataRef entry);
  int64_t WearerOf(const LiveDressMaster& dress) const;
  Task<> ChooseIdolAsync();
  Task<> BuyAsync(DressShopListDataRef entry);
  Task<bool> ConfirmSetAsync(DressShopListDataRef set);

  std::vector<DressShopListDataRef> allData, shown;
  DressShopCategory category = DressShopCategory::Set;
  DressShopListDataRef tryFitData;
  int64_t idol = 0;
};

}
