#pragma once
// All ornaments of the player, in an order that she chooses: to put one on, to look at them, to sell some.
#include "OrnamentRequests.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/sorting/ComboBox.h"

// These numbers are stored.
ENUMERATION(OrnamentOrder, int32_t, GetDateDesc = 0, RarityDesc = 1, RarityAsc = 2, AtkDesc = 68, AtkAsc = 69, HpDesc = 70, HpAsc = 71)

struct OrnamentListData : IListData {
  explicit OrnamentListData(Ornament::View ornament, bool isThere) : Data(std::move(ornament)), IsThere(isThere) {}
  Ornament::View Data;
  bool IsThere;                                  // in the slot that is to be filled
  bool CanSelectForSelling() const { return Data->CharacterId < 1; }
};

class OrnamentSelectListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(OrnamentSelectListNode, ScrollListNodeBase)
  FIELD(image, Ref<RawImage>);
  FIELD(owner, Ref<Object>);
  FIELD(ownerFace, Ref<RawImage>);
  FIELD(selectionMark, Ref<Object>);
  FIELD(lockImage, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;

private:
  int64_t shown = 0, shownOwner = 0;
};

class OrnamentSelectPopup : public PopupBase<OrnamentSelectPopup> {
  DECLARE_COMPONENT(OrnamentSelectPopup, PopupBase<OrnamentSelectPopup>)
  FIELD(list, Ref<GridScrollList>);
  FIELD(order, Ref<ComboBox>);
  FIELD(detachAllButton, Ref<Button>);
  FIELD(sellModeButton, Ref<Button>);            // selected while ornaments are chosen to be sold
  FIELD(sellModeText, Ref<Text>);
  FIELD(sellButtons, Ref<Object>);               // of that mode
  FIELD(checkAllButton, Ref<Button>);
  FIELD(uncheckAllButton, Ref<Button>);
  FIELD(sellButton, Ref<Button>);
  FIELD(count, Ref<Text>);
  RECORD_END
public:
  // For a slot. True: somebody wears others now; the same for the popup that only lists them.
  static Task<bool> ChooseAsync(int64_t characterId, int64_t slot);
  static Task<bool> BrowseAsync() { return ChooseAsync(0, -1); }
  static inline Subject<> OnDetachedAll;         // while the popup is still open
  void OnCreate() override;
  bool IsSellMode() const { return isSellMode; }

private:
  using Items = std::vector<std::shared_ptr<OrnamentListData>>;
  void Fill(int64_t characterId, int64_t slot);
  void MakeList();                               // sorted anew
  void Render();
  void SelectAll(bool isSelected);
  Task<> TapAsync(std::shared_ptr<OrnamentListData> item);
  Task<> SellAsync();
  Task<> DetachAllAsync();
  Items items;
  int64_t characterId = 0, slot = -1;            // to be filled
  bool isSellMode = false;
  std::shared_ptr<bool> hasChanged;              // outlives the popup
};

namespace Ornament {
void Sort(std::vector<std::shared_ptr<OrnamentListData>>& items, OrnamentOrder order);
}
