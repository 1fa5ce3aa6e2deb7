#pragma once
// Draws that are paid with tickets: which of them, and how many.
#include "GachaModel.h"
#include "player/OwnResources.h"
#include "player/RewardIcon.h"
#include "player/Stepper.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Gacha {

struct GachaTicketListData : IListData {
  explicit GachaTicketListData(GachaProductModel product) : Product(std::move(product)) {}
  GachaProductModel Product;
  int64_t ExecuteNum = 1;                       // chosen last
  int64_t OwnNum() const { return Product.ResourceOwnNum; }
  // That the player can pay for, and that one order takes.
  int64_t MaxUsableNum() const { return std::min(Product.DrawableCount, Product.AvailableOrderAmount); }
};

class GachaTicketListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(GachaTicketListNode, ScrollListNodeBase)
  FIELD(selectedMark, Ref<Object>);
  FIELD(icon, Ref<RewardIcon>);
  FIELD(ownText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

// The tickets that the player has for a gacha. It stays open until she closes it, or a draw leads away.
class GachaTicketPopup : public PopupBase<GachaTicketPopup> {
  DECLARE_COMPONENT(GachaTicketPopup, PopupBase<GachaTicketPopup>)
  FIELD(description, Ref<Text>);
  FIELD(list, Ref<GridScrollList>);
  FIELD(detail, Ref<Object>);                   // of the picked one
  FIELD(currentIcon, Ref<RewardIcon>);
  FIELD(itemName, Ref<Text>);
  FIELD(maxUsableNum, Ref<Text>);
  FIELD(useNum, Ref<Text>);
  FIELD(beforeNum, Ref<Text>);
  FIELD(afterNum, Ref<Text>);
  FIELD(plusButton, Ref<Button>);
  FIELD(minusButton, Ref<Button>);
  FIELD(maxButton, Ref<Button>);
  FIELD(decideButton, Ref<Button>);
  FIELD(decideButtonText, Ref<Text>);
  RECORD_END
public:
  struct Decision {
    GachaProductModel Product;
    int32_t ExecuteNum;
  };
  void Initialize(const ovo::Component::OwnResourcesModel& own, const std::vector<GachaProductModel>& ticketProducts);
  Stream<Decision> OnDecided() { return onDecided; }
  void OnDestroy() override { onDecided.Complete(); }

private:
  using Ticket = std::shared_ptr<GachaTicketListData>;
  void Hold(Button& button, int step);
  void Select(int index);
  void Render();
  void Change(int step);
  std::vector<Ticket> tickets;
  Ticket currentSelect;
  Subject<Decision> onDecided;
};

// The same ticket once more: how many this time. Its value; 0: none.
class TicketGachaConfirmPopup : public ValuePopupBase<TicketGachaConfirmPopup, int32_t> {
  DECLARE_COMPONENT(TicketGachaConfirmPopup, ValuePopupBase<TicketGachaConfirmPopup, int32_t>)
  FIELD(gachaNameText, Ref<Text>);
  FIELD(gachaDrawCountText, Ref<Text>);
  FIELD(autoSellOptionText, Ref<Text>);
  FIELD(cautionText, Ref<Text>);
  FIELD(ticketIcon, Ref<RewardIcon>);
  FIELD(ticketNameText, Ref<Text>);
  FIELD(maxConsumableNumText, Ref<Text>);
  FIELD(consumeNumStepper, Ref<ovo::Component::Stepper>);
  FIELD(beforeNumText, Ref<Text>);
  FIELD(afterNumText, Ref<Text>);
  FIELD(yesButton, Ref<Button>);
  RECORD_END
public:
  static Task<int32_t> AskAsync(GachaProductModel product, int32_t defaultConsumeNum);

private:
  void Initialize(GachaProductModel givenProduct, int32_t defaultConsumeNum);
  void Render(int64_t count);
  std::optional<GachaProductModel> product;
};

}
