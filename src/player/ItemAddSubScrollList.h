#pragma once
// What a purchase brings or a production takes: each item with how many the player has before and afterwards.
//
//   <use template="List/ItemAddSub" name="Items" anchor="stretch"/>
//   items->MakeList(rewards, AddSubMode::Add, 1);     items->UpdateMultiplier(5);
#include "RewardIcon.h"
#include "ui/lists/GridScrollList.h"

namespace ovo::Component {

enum class AddSubMode { Add = 0, Sub = 1 };

struct ItemAddSubScrollListData : IListData {
  RewardData ItemData;
  int64_t BeforeOwnNum = 0, multiplier = 1;
  int sign = 1;
  int64_t unit = 1;                             // what one of them counts, where it is places that are counted
  int64_t room = std::numeric_limits<int64_t>::max();            // so many more the player may have
  bool IsFull() const { return ItemData.Num * multiplier * sign * unit > room; }
  int64_t DiffOwnNum() const { return IsFull() ? room : ItemData.Num * multiplier * sign * unit; }
  int64_t AfterOwnNum() const { return BeforeOwnNum + DiffOwnNum(); }
  bool IsPlus() const { return DiffOwnNum() >= 0; }
};

class ItemAddSubScrollListView : public Engine::Component {
  DECLARE_COMPONENT(ItemAddSubScrollListView, Engine::Component)
  FIELD(itemIcon, Ref<RewardIcon>);
  FIELD(itemNameAndAmountText, Ref<Text>);
  FIELD(ownNumBefore, Ref<Text>);
  FIELD(ownNumAfter, Ref<Text>);
  FIELD(ownNumDiff, Ref<Text>);
  FIELD(ownNumDiffAddColor, Color);
  FIELD(ownNumDiffSubColor, Color);
  RECORD_END
public:
  void SetData(const ItemAddSubScrollListData& data);

private:
  RewardData shown;
};

class ItemAddSubScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(ItemAddSubScrollListNode, ScrollListNodeBase)
  FIELD(view, Ref<ItemAddSubScrollListView>);
  RECORD_END
public:
  void UpdateData() override {
    if (auto item = Data<ItemAddSubScrollListData>()) view->SetData(*item);
  }
};

class ItemAddSubScrollList : public GridScrollList {
  DECLARE_COMPONENT(ItemAddSubScrollList, GridScrollList)
  RECORD_END
public:
  void MakeList(const std::vector<RewardData>& itemList, AddSubMode addSubMode, int64_t multiplier);
  void ShowRoom();                              // what is too much is not counted
  void UpdateMultiplier(int64_t multiplier);
};

}
