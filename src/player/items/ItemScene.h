/*
 * Describes the item screen: its load parameter, the model of one item, the cell that draws it and
 * the scene that holds them. The scene keeps all models in one list and hands the cells a filtered
 * one. A model joins the item's master row with the number owned and, if there is one, its sale
 * row, so a cell needs no other source.
 */
#pragma once
// The item box: what the player has, by kinds, what each is good for, and what selling it brings.
#include "player/ItemMaster.h"
#include "player/RewardIcon.h"
#include "presents/RewardSellMaster.h"
#include "ui/lists/GridScrollList.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/TabListSceneBase.h"

struct ItemLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(ItemLoadParameter, ISceneLoadParameter)
  FIELD(Category, ItemCategory) = ItemCategory::None;
  RECORD_END
  ItemLoadParameter() = default;
  explicit ItemLoadParameter(ItemCategory category) : Category(category) {}
};

namespace ovo::Item {

// Consecutive from 1 in the order of the tabs; ItemScene::LoadAsync turns a value into a row index
// by subtracting 1.
ENUMERATION(ItemMenuCategory, int32_t, All = 1, ProduceItem = 2, Ticket = 3, Other = 4, Sell = 5)

struct ItemModel : IListData {
  explicit ItemModel(const ItemMaster& master);
  const ItemMaster& Master;
  int64_t Num;
  const RewardSellMaster* Sale;                 // what selling one brings; none: nobody buys it
  // Set by ItemScene::Show for the tab being shown; it may be true only where Sale is not null.
  bool ShowsPrice = false;
  bool HasItem() const { return Num > 0; }
  bool CanSell() const { return Sale && Num != 0; }
  bool IsIn(ItemMenuCategory menu) const;
};

class ItemView : public ScrollListNodeBase {
  DECLARE_COMPONENT(ItemView, ScrollListNodeBase)
  FIELD(itemName, Ref<LoopRichText>);
  FIELD(icon, Ref<ItemIcon>);
  FIELD(ownNum, Ref<Text>);
  FIELD(grayMask, Ref<Object>);
  FIELD(pricePlate, Ref<Object>);               // while items are sold
  FIELD(priceIcon, Ref<RawImage>);
  FIELD(priceText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class ItemScene : public TabListSceneBase {
  DECLARE_COMPONENT(ItemScene, TabListSceneBase)
  FIELD(list, Ref<GridScrollList>);
  FIELD(title, Ref<Text>);
  FIELD(theme, Ref<Theme>);
  FIELD(saleColor, Color);
  FIELD(saleSign, Ref<Object>);
  RECORD_END
public:
  void Activate(TabListMenuNode& node) override;

protected:
  Task<> LoadAsync() override;

private:
  void SetItems(const std::vector<NetworkModel::UserItem>& items);
  void Show(ItemMenuCategory menu);
  Task<> TapAsync(int index);
  // shown holds the same models as items, filtered for the current tab. Tap indexes refer to
  // shown.
  std::vector<std::shared_ptr<ItemModel>> items, shown;
  ItemMenuCategory current = ItemMenuCategory::All;
  Color browsingColor;
};

}
