/*
 * Fills a list with items and shows for each the count before, the count after and the signed
 * difference. MakeList builds the entries, ShowRoom adds limits to them and UpdateMultiplier
 * changes only their factor, so MakeList has to come first. The results are not stored: the entry
 * works them out from its fields whenever a view is filled.
 */
#include "ItemAddSubScrollList.h"
#include "ItemMaster.h"
#include "Player.h"
#include "foundation/text/Format.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"

namespace ovo::Component {

void ItemAddSubScrollListView::SetData(const ItemAddSubScrollListData& data) {
  itemNameAndAmountText->SetText(data.unit > 1 ? "所属アイドル上限数" : Format("{0}×{1}", data.ItemData.Name(), data.ItemData.Num));
  RichTextExtension::SetText(*ownNumBefore, data.BeforeOwnNum);
  RichTextExtension::SetText(*ownNumAfter, data.AfterOwnNum());
  ownNumAfter->SetColor(data.IsFull() ? ownNumDiffSubColor : ownNumBefore->GetColor());
  ownNumDiff->SetText("(" + NumberExtension::ToSignString(data.DiffOwnNum(), true) + ")");
  ownNumDiff->SetColor(data.IsPlus() ? ownNumDiffAddColor : ownNumDiffSubColor);
  if (shown == data.ItemData) return;          // another multiplier does not load the picture again
  shown = data.ItemData;
  itemIcon->SetData(shown);
}

void ItemAddSubScrollList::MakeList(const std::vector<RewardData>& itemList, AddSubMode addSubMode, int64_t multiplier) {
  std::vector<std::shared_ptr<ItemAddSubScrollListData>> items;
  for (auto& reward : itemList) {
    auto item = std::make_shared<ItemAddSubScrollListData>();
    item->ItemData = reward;
    item->BeforeOwnNum = reward.GetCurrentNum();
    item->multiplier = multiplier;
    item->sign = addSubMode == AddSubMode::Sub ? -1 : 1;
    items.push_back(std::move(item));
  }
  GridScrollList::MakeList(std::move(items), 0);
}

void ItemAddSubScrollList::ShowRoom() {
  for (int i = 0; i < listData.Count(); ++i) {
    auto& item = static_cast<ItemAddSubScrollListData&>(listData[i]);
    auto most = item.ItemData.GetMaxNum();
    // With a negative maximum the entry keeps its default room, the largest int64_t, and so has no
    // limit.
    if (most < 0) continue;
    // With a maximum of 99 and 95 owned the room is 4, so gaining 5 shows +4 and counts as full.
    // Owning more than the maximum gives 0, not a negative room.
    item.room = std::max<int64_t>(most - item.BeforeOwnNum, 0);
    auto master = item.ItemData.ItemMaster();
    if (!master || master->IsConsumeItem()) continue;
    item.unit = master->Effect;
    item.room *= master->Effect;
    // From here the entry counts places, not items, so this must follow the room, which needs the
    // number of items. With an Effect of 5, a maximum of 10 and 8 owned, the room is 2 * 5 = 10
    // places, and one item shows +5.
    item.BeforeOwnNum = Player::Instance().UserStatus.maxCardNum;
  }
  UpdateAllNode();
}

void ItemAddSubScrollList::UpdateMultiplier(int64_t multiplier) {
  for (int i = 0; i < listData.Count(); ++i) static_cast<ItemAddSubScrollListData&>(listData[i]).multiplier = multiplier;
  UpdateAllNode();
}

}

DEFINE_COMPONENT(ovo::Component::ItemAddSubScrollListView)
DEFINE_COMPONENT(ovo::Component::ItemAddSubScrollListNode)
DEFINE_COMPONENT(ovo::Component::ItemAddSubScrollList)
