/*
 * Runs the dialogs and requests for buying, shuffling a lineup and closing a shop, and fills their
 * popups. Each request goes through SendAsync, and its answer is handed back for the caller to
 * rebuild the screen from. A purchase is split into choosing the amount and sending it, so that
 * the caller can check the coins in between. Popups get their data before they are shown and
 * waited for.
 */
#include "ShopActions.h"
#include "CoinPopups.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "net/ApiClient.h"
#include "player/FreeAutoTicket.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Shop {

using MessageManager::GetMessage;
using NumberExtension::ToCommaString;
using RewardTypeExtension::IsZenithCoin;

// T::Takes can't be deduced, so callers name T and may pass the request fields in braces. A failed
// request becomes an empty answer, which callers treat like a cancel.
template<class T> static Task<ShopAnswer<T>> SendAsync(typename T::Takes asked) {
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<T>(asked)->ConnectAsync();
  if (answer.isError) co_return std::nullopt;
  co_return std::move(answer.model);
}

static int64_t Owned(const OwnResourcesModel& own, const RewardData& price) { return own.GetResourceNum(price.Type, price.Id, true); }

// ---- buying

Task<std::optional<int64_t>> BuyShopItemUseCase::SelectAmountAsync(ShopProductModelRef product, OwnResourcesRef own) {
  // CheckAndBuyAsync and the completion popup read Items[0], so a product without items must end
  // here.
  if (product->Items.empty()) co_return std::nullopt;
  auto popup = co_await PopupCreator::CreatePopupAsync<ShopBuyConfirmPopup>();
  popup->SetData(std::move(product), *own);
  auto amount = co_await popup->ShowAndWaitHidePopupAsync();
  co_return amount > 0 ? std::optional(amount) : std::nullopt;
}

Task<ShopAnswer<NetworkModel::ResShopPurchase>> BuyShopItemUseCase::CheckAndBuyAsync(ShopProductModelRef product, int64_t amount) {
  // A copy, so that multiplying leaves the product as it is: 5 of an item bought 3 times are
  // checked as 15. Packs skip this check.
  auto first = product->Items[0];
  first.Num *= amount;
  if (!product->IsPack() && !ReceiveRewardUseCase::CheckReceiveFreeAutoTicket(first, ReceiveRewardUseCase::MessageType::Purchased))
    co_return std::nullopt;
  auto answer = co_await SendAsync<NetworkModel::ResShopPurchase>({.id = product->Info.id, .amount = amount});
  if (!answer) co_return std::nullopt;
  if (answer->acquisition) answer->acquisition->ReceiveData();
  auto& price = product->Price;
  // Runs only after an answer without an error. Prices outside the user status are taken off
  // locally for the whole amount: 30 each, 4 bought, 120 consumed.
  if (!RewardTypeExtension::IsUserStatusResource(price.Type)) Player::Instance().ConsumeResource(price.Type, price.Id, price.Num * amount);
  auto popup = co_await PopupCreator::CreatePopupAsync<ShopBuyCompletePopup>();
  popup->SetData(*product, amount, answer->isPresentBox);
  Forget(popup->ShowAsync());
  co_return std::move(answer);
}

void ShopBuyConfirmPopup::SetData(ShopProductModelRef givenProduct, const OwnResourcesModel& ownResources) {
  product = std::move(givenProduct);
  auto& price = product->Price;
  // Must be set before the first Render, which works out the shortage and both own numbers from
  // it.
  own = Owned(ownResources, price);
  productNameText->SetText(product->Name());
  buyItemList->MakeList(product->Items, ovo::Component::AddSubMode::Add, 1);
  if (product->IsPassing) buyItemList->ShowRoom();
  for (auto& icon : {totalIconImage, ownIconImage}) ResourceManager::Instance().LoadTexture(*icon, price.MiniIconFileName());

  // The stepper ends at what the player can pay for, but not below 1, and then at the remaining
  // stock. Owning 250 at a price of 100 gives 2; owning 50 still gives 1, so the shortage can be
  // shown. A price of 0 also gives 1 and avoids a division by zero.
  int64_t most = std::max<int64_t>(1, price.Num > 0 ? own / price.Num : 1);
  if (auto remain = product->Info.remain) most = std::min(most, *remain);
  stepper->Initialize(1, most, 1);
  stepper->OnValueChanged().Subscribe(*this, [this](int64_t amount) {
    buyItemList->UpdateMultiplier(amount);
    Render(amount);
  });
  Render(1);

  bool isShort = own < price.Num;
  if (isShort && IsZenithCoin(price.Type)) buyButtonText->SetText(GetMessage(MessageID::PurchaseCoinDoubleLine));
  // With too few coins the button stays usable, because the scene then offers to sell coins before
  // it sends the purchase. A shortage of another resource disables it.
  buyButton->SetInteractable(!isShort || IsZenithCoin(price.Type));
  buyButton->Clicked().Subscribe(*this, [this] { setResultValue(stepper->Value()); });
}

void ShopBuyConfirmPopup::Render(int64_t amount) {
  auto total = amount * product->Price.Num;
  totalNumText->SetText(ToCommaString(total));
  beforeOwnNumText->SetText(ToCommaString(own));
  afterOwnNumText->SetText(ToCommaString(own - total));

  bool isShort = own < product->Price.Num;
  // A negative maximum means no limit. With a maximum of 99, 90 held and 5 per purchase, an amount
  // of 2 would reach 100 and brings up the warning; an amount of 1 does not. The warning leaves
  // the buy button as it is.
  bool isTooMuch = std::ranges::any_of(product->Items, [=](auto& item) {
    auto most = item.GetMaxNum();
    return most >= 0 && item.GetCurrentNum() + item.Num * amount > most;
  });
  // With a shortage the rest would be negative, so these parts are hidden.
  for (auto& part : afterwards) part->SetActive(!isShort);
  lackOfResourceText->Host().SetActive(isShort || isTooMuch);
  lackOfResourceText->SetText(
    isShort ? GetMessage(MessageID::ConsumePointShortage, product->Price.Name()) : GetMessage(MessageID::SellWarningMax));
}

void ShopBuyCompletePopup::SetData(const ShopProductModel& product, int64_t amount, bool isPresentBox) {
  icon->SetData(product.Items[0]);
  // A pack counts as one however much is in it. An item of 10 bought 3 times shows 30; a count of
  // 1 adds no number to the name.
  auto count = (product.IsPack() ? 1 : product.Items[0].Num) * amount;
  nameText->SetText(product.Name() + (count > 1 ? " " + NumberExtension::ToAmountString(count) : ""));
  if (isPresentBox) text->SetText(GetMessage(MessageID::PresentDropCardInfo));
}

Task<> ShopPackProductInfoPopup::ShowAsync(ShopProductModelRef product) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ShopPackProductInfoPopup>();
  popup->productName->SetText(product->Name());
  popup->packItemList->SetView(product->Items, 360);
  // The list must be filled first, since its height is added to the window's: 300 and a list of
  // 240 give 540. Doing this twice on one popup would add the list twice.
  popup->window->SetHeight(popup->window->Size().y + popup->packItemList->Host().Size().y);
  co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- other products

Task<ShopAnswer<NetworkModel::ResShopShuffle>> ShuffleShopLineupUseCase::ConfirmAndShuffleAsync(
  int64_t tabId, RewardData price, OwnResourcesRef own) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ShopShuffleConfirmPopup>();
  popup->SetData(price, *own);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return std::nullopt;
  if (IsZenithCoin(price.Type)) {
    auto [isShort, store] = co_await CheckEnoughZenithCoinUseCase::ShowCoinPurchasePopupIfShortageAsync(
      price.Num, {.isPaidOnly = price.Type == RewardType::PaidCoin});
    // Subscribed before the shortage ends the flow, so coins bought now still reach the own
    // numbers. The lambda shares ownership of the model, which may have been replaced on the
    // screen by then.
    if (store) store->OnUpdateCoinNum().Subscribe(*store, [own](auto& coin) { own->UpdateCoinResource(coin); });
    if (isShort) co_return std::nullopt;
  }
  auto answer = co_await SendAsync<NetworkModel::ResShopShuffle>({.tabId = tabId});
  if (answer) Forget(DevuPopupCreator::OkPopupAsync(MessageID::ShuffleShopLineupCompleted));
  co_return std::move(answer);
}

void ShopShuffleConfirmPopup::SetData(const RewardData& price, const OwnResourcesModel& ownResources) {
  auto own = Owned(ownResources, price), left = own - price.Num;
  auto number = StringExtension::SetColor(ToCommaString(price.Num), ResourceNumTextColorCode);
  confirmText->SetText(GetMessage(MessageID::GeneralConsume, price.Name(), number) + "\n" + GetMessage(MessageID::ShuffleShopLineup));
  ResourceManager::Instance().LoadTexture(*ownResourceIcon, price.MiniIconFileName());
  beforeOwnNumText->SetText(ToCommaString(own));
  afterOwnNumText->SetText(ToCommaString(left));
  cautionText->Host().SetActive(left < 0);
  cautionText->SetText(GetMessage(MessageID::ItemShortage, price.Name()));
  // Owning 30 at a price of 50 leaves -20: the caution shows, and OK works only for coins, where
  // the purchase popup follows.
  okButton->SetInteractable(left >= 0 || IsZenithCoin(price.Type));
}

// ---- closing a limited shop

Task<ShopAnswer<NetworkModel::ResShopClose>> CloseShopUseCase::ConfirmAndCloseAsync(int64_t shopId, std::optional<int64_t> endTime) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ShopCloseConfirmPopup>();
  popup->SetData(endTime);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return std::nullopt;
  auto answer = co_await SendAsync<NetworkModel::ResShopClose>({.shopId = shopId});
  if (answer) Forget(DevuPopupCreator::OkPopupAsync(MessageID::CloseLimitedShopCompleted));
  co_return std::move(answer);
}

void ShopCloseConfirmPopup::SetData(std::optional<int64_t> endTime) {
  if (endTime) countDownTimer->StartTimer(*endTime);
  else countDownTimer->SetText("-");
}

DEFINE_COMPONENT(ShopBuyConfirmPopup)
DEFINE_COMPONENT(ShopBuyCompletePopup)
DEFINE_COMPONENT(ShopShuffleConfirmPopup)
DEFINE_COMPONENT(ShopCloseConfirmPopup)
DEFINE_COMPONENT(ShopPackProductInfoPopup)

}
