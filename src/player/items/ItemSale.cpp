/*
 * Leads the player through a sale: a popup asks how many pieces, the server is told, and a second
 * popup shows what changed. The first popup's value is the count, and nothing is sent unless it is
 * above 0. Both popups draw their numbers as before and after pairs.
 */
#include "ItemSale.h"
#include "foundation/text/RichTextExtension.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

Task<bool> ItemSellPopupUseCase::ShowAsync(std::shared_ptr<const ovo::Item::ItemModel> item) {
  auto& master = item->Master;
  // The item must have a Sale, as CanSell checks; it is read here without a test.
  RewardData reward(*item->Sale);
  auto question = co_await PopupCreator::CreatePopupAsync<Popup::ItemSellConfirmPopup>();
  question->SetData(*item);
  auto count = co_await question->ShowAndWaitHidePopupAsync();
  // Read before the request, because afterwards the player's state can no longer tell what was
  // held before the sale.
  auto held = reward.GetCurrentNum();
  if (count <= 0 || !co_await ovo::Network::ItemNetworkService::ConnectItemSellAsync(master.ItemId, count)) co_return false;
  auto result = co_await PopupCreator::CreatePopupAsync<Popup::ItemSellResultPopup>();
  result->SetData(master, reward, count, held);
  co_await result->ShowAndWaitHidePopupAsync();
  co_return true;
}

namespace Popup {

// Only for a pair whose optional icon is set; the popups here call it for the reward, not for the
// item.
void BeforeAfterNumber::ShowIcon(std::string fileName) { ResourceManager::Instance().LoadTexture(*icon, std::move(fileName)); }
void BeforeAfterNumber::Render(int64_t from, int64_t to, RichTextExtension::NumberOptions options) {
  RichTextExtension::SetText(*before, from, options);
  RichTextExtension::SetText(*after, to, options);
}

void ItemSellConfirmPopup::SetData(const ovo::Item::ItemModel& item) {
  master = &item.Master;
  reward = RewardData(*item.Sale);
  owned = item.Num;
  itemName->SetText(item.Master.ItemName);
  Forget(icon->LoadingIconAsync(item.Master.GetItemFileName()));
  rewardNum->ShowIcon(reward.MiniIconFileName());
  stepper->Initialize(1, owned, 1);
  stepper->OnValueChanged().Subscribe(*this, [this](int64_t count) { Render(count); });
  // The subscription reports later changes, so the starting count is drawn by hand.
  Render(1);
  yesButton->Clicked().Subscribe(*this, [this] { setResultValue(stepper->Value()); });
}

void ItemSellConfirmPopup::Render(int64_t count) {
  // A negative most means no limit. Holding 95 of at most 100 and selling 2 for 10 each would give
  // 115, so 100 is shown with the red warning. Only the display is capped; the chosen count stays.
  auto now = reward.GetCurrentNum(), most = reward.GetMaxNum(), after = now + count * reward.Num;
  bool isTooMuch = most >= 0 && after > most;
  itemNum->Render(owned, owned - count);
  rewardNum->Render(now, isTooMuch ? most : after, {.hasComma = true});
  itemDescription->SetText(isTooMuch ? StringExtension::ToRed(MessageManager::GetMessage(MessageID::SellWarningMax)) : master->Description);
}

void ItemSellResultPopup::SetData(const ItemMaster& item, const RewardData& reward, int64_t count, int64_t heldBefore) {
  // Called after the sale, so the old number is rebuilt: 7 left after selling 3 shows 10 and 7.
  auto left = Player::Instance().GetItemNum(item.ItemId);
  itemName->SetText(item.ItemName);
  Forget(icon->LoadingIconAsync(item.GetItemFileName()));
  rewardNum->ShowIcon(reward.MiniIconFileName());
  itemNum->Render(left + count, left);
  rewardNum->Render(heldBefore, reward.GetCurrentNum(), {.hasComma = true});
}

DEFINE_COMPONENT(BeforeAfterNumber)
DEFINE_COMPONENT(ItemSellConfirmPopup)
DEFINE_COMPONENT(ItemSellResultPopup)

}
