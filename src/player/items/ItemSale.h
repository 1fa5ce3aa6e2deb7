/*
 * Declares the sale of an item as one awaitable call and the two popups it runs through. The
 * confirmation popup previews a sale while the stepper moves and yields the chosen count. The
 * result popup then compares the player's state with the amount held before. Both share
 * BeforeAfterNumber for their pairs of numbers.
 */
#pragma once
// Selling some pieces of an item.
#include "ItemScene.h"
#include "foundation/text/RichTextExtension.h"
#include "player/ItemService.h"
#include "player/Stepper.h"
#include "ui/popups/PopupBase.h"

namespace ItemSellPopupUseCase {
// False covers both a player who chose nothing and a request that failed, so a caller has nothing
// to reload then.
Task<bool> ShowAsync(std::shared_ptr<const ovo::Item::ItemModel> item);        // true: sold, and the player has seen what it brought
}

namespace Popup {

// Something owned, before and after.
class BeforeAfterNumber : public Component {
  DECLARE_COMPONENT(BeforeAfterNumber, Component)
  FIELD(icon, OptionalRef<RawImage>);
  FIELD(before, Ref<Text>);
  FIELD(after, Ref<Text>);
  RECORD_END
public:
  void ShowIcon(std::string fileName);
  void Render(int64_t from, int64_t to, RichTextExtension::NumberOptions options = {});
};

class ItemSellConfirmPopup : public ValuePopupBase<ItemSellConfirmPopup, int64_t> {
  DECLARE_COMPONENT(ItemSellConfirmPopup, ValuePopupBase<ItemSellConfirmPopup, int64_t>)
  FIELD(itemName, Ref<Text>);
  FIELD(itemDescription, Ref<Text>);
  FIELD(icon, Ref<ItemIcon>);
  FIELD(itemNum, Ref<BeforeAfterNumber>);
  FIELD(rewardNum, Ref<BeforeAfterNumber>);
  FIELD(stepper, Ref<ovo::Component::Stepper>);
  FIELD(yesButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const ovo::Item::ItemModel& item);               // its value: how many are sold; 0: none

private:
  void Render(int64_t count);
  // Points at the item's master row, not at a copy; Render reads the description from it at each
  // change of the count.
  const ItemMaster* master = nullptr;
  RewardData reward;                            // of one
  int64_t owned = 0;
};

class ItemSellResultPopup : public PopupBase<ItemSellResultPopup> {
  DECLARE_COMPONENT(ItemSellResultPopup, PopupBase<ItemSellResultPopup>)
  FIELD(itemName, Ref<Text>);
  FIELD(icon, Ref<ItemIcon>);
  FIELD(itemNum, Ref<BeforeAfterNumber>);
  FIELD(rewardNum, Ref<BeforeAfterNumber>);
  RECORD_END
public:
  // The reward's amount after the sale is read from the player's state, so call this only once the
  // sale has gone through.
  void SetData(const ItemMaster& item, const RewardData& reward, int64_t count, int64_t heldBefore);
};

}
