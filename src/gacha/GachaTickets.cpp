/*
 * Two popups for draws that are paid with tickets. GachaTicketPopup lists the tickets, keeps a
 * count for each and publishes a decision without closing itself; Select changes the ticket,
 * Render fills the detail and Change alone sets the count and the buttons that depend on it.
 * TicketGachaConfirmPopup asks for the count of one given ticket and closes with it as its value,
 * redrawing whenever the stepper moves.
 */
#include "GachaTickets.h"
#include "AutoSell.h"
#include "foundation/ButtonExtension.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Gacha {

using MessageManager::GetMessage;
using NumberExtension::ToCommaString;

static std::string MaxUsableText(int64_t num) { return Format("最大使用可能数: {0}", num); }

// ---- choosing a ticket

void GachaTicketListNode::UpdateData() {
  auto ticket = Data<GachaTicketListData>();
  auto& resource = ticket->Product.Resource.RewardData;
  icon->SetData({resource.Type, resource.Id, ticket->OwnNum()});
  ownText->SetText(ToCommaString(ticket->OwnNum()));
  selectedMark->SetActive(ticket->IsSelected);
}

void GachaTicketPopup::Initialize(const ovo::Component::OwnResourcesModel& own, const std::vector<GachaProductModel>& ticketProducts) {
  // Tickets for which own has no entry are left out. Those that remain may still be too few for a
  // draw, which is why the message below depends on MaxUsableNum and not on the list being empty.
  for (auto& product : ticketProducts)
    if (own.GetResource(product.Resource.RewardData.Type, product.Resource.RewardData.Id))
      tickets.push_back(std::make_shared<GachaTicketListData>(product));
  bool canDraw = std::ranges::any_of(tickets, [](auto& ticket) { return ticket->MaxUsableNum() > 0; });
  description->SetText(GetMessage(canDraw ? MessageID::GachaTicketSelect : MessageID::GachaTicketNotOwn));
  list->MakeList(tickets);
  list->AddNodeTapEvent([this](int index) { Select(index); });
  Hold(*plusButton, 1);
  Hold(*minusButton, -1);
  // A step as large as the maximum is enough, as Change clamps it: from 3 with a maximum of 10, 13
  // becomes 10.
  maxButton->Clicked().Subscribe(*this, [this] { Change(static_cast<int>(currentSelect->MaxUsableNum())); });
  decideButton->Clicked().Subscribe(
    *this, [this] { onDecided.Publish({currentSelect->Product, static_cast<int32_t>(currentSelect->ExecuteNum)}); });
  Render();
}

// A tap counts once. Held for half a second, it counts thirty times a second.
void GachaTicketPopup::Hold(Button& button, int step) {
  button.Clicked().Subscribe(*this, [=, this] { Change(step); });
  ButtonExtension::OnLongTapRepeatAsObservable(button, 500, 33).Subscribe(*this, [=, this] { Change(step); });
}

void GachaTicketPopup::Select(int index) {
  // The old choice is needed for the comparison: a second tap on the same ticket clears it. The
  // count lives in the ticket, so it is still there when the player comes back to it.
  auto before = std::exchange(currentSelect, tickets[index]);
  if (before == currentSelect) currentSelect = nullptr;                // tapped once more
  for (auto& ticket : tickets) ticket->IsSelected = ticket == currentSelect;
  // Comes after the marks are set, because the nodes read IsSelected in UpdateData.
  list->UpdateAllNode();
  Render();
}

void GachaTicketPopup::Render() {
  detail->SetActive(currentSelect != nullptr);
  decideButtonText->SetText("");
  decideButton->Host().SetActive(currentSelect != nullptr);
  if (!currentSelect) return;
  auto& resource = currentSelect->Product.Resource.RewardData;
  currentIcon->SetData(resource);
  itemName->SetText(resource.Name());
  maxUsableNum->SetText(MaxUsableText(currentSelect->Product.AvailableOrderAmount));
  beforeNum->SetText(ToCommaString(currentSelect->OwnNum()));
  // A step of 0 keeps the count but clamps it and fills in all that depends on it.
  Change(0);
}

void GachaTicketPopup::Change(int step) {
  if (!currentSelect) return;
  auto& product = currentSelect->Product;
  // With 5 usable the count runs from 1 to 5. With 0 usable both bounds are 0, so the count drops
  // to 0 and the decide button is disabled.
  auto most = currentSelect->MaxUsableNum(), least = std::min<int64_t>(most, 1);
  auto count = currentSelect->ExecuteNum = std::clamp<int64_t>(currentSelect->ExecuteNum + step, least, most);
  useNum->SetText(ToCommaString(count));
  // Of 25 tickets at 10 for each order, a count of 2 leaves 5.
  afterNum->SetText(ToCommaString(currentSelect->OwnNum() - count * product.Resource.RewardData.Num));
  // Shows draws and not orders: 2 orders of 10 draws each read as 20.
  decideButtonText->SetText(Format("{0}回ガチャ", count * product.DrawCount));
  plusButton->SetInteractable(count < most);
  maxButton->SetInteractable(count < most);
  minusButton->SetInteractable(count > least);
  decideButton->SetInteractable(count > 0);
}

// ---- once more with the same one

Task<int32_t> TicketGachaConfirmPopup::AskAsync(GachaProductModel product, int32_t defaultConsumeNum) {
  auto popup = co_await PopupCreator::CreatePopupAsync<TicketGachaConfirmPopup>();
  popup->Initialize(std::move(product), defaultConsumeNum);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

void TicketGachaConfirmPopup::Initialize(GachaProductModel givenProduct, int32_t defaultConsumeNum) {
  // Must come first: all that follows, Render included, reads the member, and givenProduct has
  // been moved from.
  product = std::move(givenProduct);
  // The smaller of what the player can pay for and what one order takes, as in MaxUsableNum.
  auto most = std::min(product->DrawableCount, product->AvailableOrderAmount);
  gachaNameText->SetText(product->GachaName);
  autoSellOptionText->SetText(GetMessage(MessageID::AutoSell) + AutoSellTypeExtension::GetMessageForGacha());
  ticketIcon->SetData(product->Resource.RewardData);
  ticketNameText->SetText(product->Resource.RewardData.Name());
  maxConsumableNumText->SetText(MaxUsableText(most));
  cautionText->SetText(product->Resource.CautionMessage());
  beforeNumText->SetText(ToCommaString(product->ResourceOwnNum));
  consumeNumStepper->Initialize(std::min(defaultConsumeNum, product->DrawableCount), most, 1);
  consumeNumStepper->OnValueChanged().Subscribe(*this, [this](int64_t count) { Render(count); });
  yesButton->Clicked().Subscribe(*this, [this] { setResultValue(static_cast<int32_t>(consumeNumStepper->Value())); });
  // Fills in the numbers for the starting value, before the player has moved the stepper.
  Render(consumeNumStepper->Value());
}

void TicketGachaConfirmPopup::Render(int64_t count) {
  gachaDrawCountText->SetText(GetMessage(MessageID::GachaConfirmWithDrawNum, product->DrawCount * count));
  // With 30 owned at a price of 10, a count of 3 leaves 0 and may be confirmed; 4 gives -10, which
  // turns red, shows the caution and disables the button.
  auto after = product->ResourceOwnNum - count * product->Resource.RewardData.Num;
  afterNumText->SetText(StringExtension::ToRed(ToCommaString(after), after < 0));
  cautionText->Host().SetActive(after < 0);
  yesButton->SetInteractable(after >= 0);
}

DEFINE_COMPONENT(GachaTicketListNode)
DEFINE_COMPONENT(GachaTicketPopup)
DEFINE_COMPONENT(TicketGachaConfirmPopup)

}
