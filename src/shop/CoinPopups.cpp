/*
 * Compares a price with the coins held, leads to the store when they fall short, and asks before
 * any are spent. CheckEnoughZenithCoinUseCase does the comparing and opens the store; CoinUsePopup
 * relies on it when the player agrees, and gives its yes only once there is enough.
 * CoinDetailPopup shows paid and free coins and passes on what the store reports. Other code
 * reaches both popups through Hooks, filled at start.
 */
#include "CoinPopups.h"
#include "home/Hooks.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

using Popup::CoinPurchasePopup;

// The second value may fall below zero: 300 held against a price of 500 shows 300 and -200.
static DevuValueChangeModel Spend(int64_t coin, int64_t price) {
  return {coin, coin - price, RewardTypeExtension::GetMiniIconFileName(RewardType::ZenithCoin)};
}

namespace CheckEnoughZenithCoinUseCase {

static int64_t Own(bool isPaidOnly) {
  auto& status = Player::Instance().UserStatus;
  return isPaidOnly ? status.PaidCoin() : status.coin;
}
bool IsEnough(int64_t price, bool isPaidOnly) { return Own(isPaidOnly) >= price; }

// True only for the yes button; whatever else closes the popup counts as no.
static Task<bool> resourceShortagePopupAsync(int64_t price, ShortageOptions options) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle("確認");
  auto coin = options.isPaidOnly ? RewardType::PaidCoin : RewardType::ZenithCoin;
  popup->AddText(MessageManager::GetMessage(MessageID::CoinShortageOpenPopup, RewardData(coin, 0, price).Name()));
  if (options.isShowValueChanged) popup->AddDevuValueChangeView(Spend(Own(options.isPaidOnly), price));
  popup->AddDevuButton(
    MessageID::ButtonLabelYes, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = DevuPopup::ButtonType::Primary});
  popup->AddCommonButton(DevuCommonButtonType::No);
  co_return co_await popup->ShowAndWaitHidePopupAsync() == DevuPopup::ButtonType::Primary;
}

Task<Ref<CoinPurchasePopup>> ShowCoinPurchasePopupfromConfirmAsync(int64_t price, ShortageOptions options) {
  // The result is empty in two cases: the player declined, or the store could not open.
  if (options.showConfirmPopup && !co_await resourceShortagePopupAsync(price, options)) co_return nullptr;
  co_return co_await CoinPurchasePopup::OpenAsync();
}

Task<Shortage> ShowCoinPurchasePopupIfShortageAsync(int64_t price, ShortageOptions options) {
  // IsShort stays true even if coins are bought afterwards, so the caller has to stop on it and
  // not on Store.
  if (IsEnough(price, options.isPaidOnly)) co_return Shortage{};
  co_return Shortage{true, co_await ShowCoinPurchasePopupfromConfirmAsync(price, options)};
}

}

// ---- whether to spend some

Task<> CoinUsePopup::InitializeAsync(int32_t givenPrice, std::string message) {
  InputBlock block;
  // Must be set before the first RenderAsync, which works out the remainder from it.
  price = givenPrice;
  messageText->SetText(message);
  yesButton->Clicked().Subscribe(*this, [this] { Forget(AnswerYesAsync()); });
  co_await RenderAsync(Player::Instance().UserStatus.coin);
}

Task<> CoinUsePopup::RenderAsync(int64_t coin) { return valueChangeView->RenderAsync(Spend(coin, price)); }

// Who has too little may buy some, and then says yes once more.
Task<> CoinUsePopup::AnswerYesAsync() {
  // Coins are read anew at each yes, so a purchase made in between counts.
  if (CheckEnoughZenithCoinUseCase::IsEnough(price, false)) co_return setResultValue(true);
  auto store = co_await CheckEnoughZenithCoinUseCase::ShowCoinPurchasePopupfromConfirmAsync(price, {.isShowValueChanged = false});
  if (!store) co_return;
  store->OnUpdateCoinNum().Subscribe(*this, [this](auto& coin) { Forget(RenderAsync(coin.Merged())); });
  // The store published its first balance while opening, before the subscription above existed, so
  // that one is drawn by hand.
  co_await RenderAsync(Player::Instance().UserStatus.coin);
  co_await store->WaitHidePopupAsync();
}

static Task<bool> ConfirmCoinAsync(int32_t price, std::string text) {
  auto popup = co_await PopupCreator::CreatePopupAsync<CoinUsePopup>();
  co_await popup->InitializeAsync(price, std::move(text));
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- what is held

void CoinDetailPopup::OnCreate() {
  auto& status = Player::Instance().UserStatus;
  ownCoin->Render({status.PaidCoin(), status.freeCoin});
  onUpdateCoinNum.Subscribe(*this, [this](auto& coin) { ownCoin->Render(coin); });
  purchaseButton->Clicked().Subscribe(*this, [this] {
    // The store may outlast this popup, hence the check of the Ref. Publishing through the popup's
    // own subject reaches its coin view and the listener from ShowDetailAsync alike.
    Forget(CoinPurchasePopup::OpenAsync([popup = Ref<CoinDetailPopup>(this)](auto& coin) {
      if (popup) popup->onUpdateCoinNum.Publish(coin);
    }));
  });
}

static Task<> ShowDetailAsync(bool isSale, std::function<void()> onChange) {
  auto popup = co_await PopupCreator::CreatePopupAsync<CoinDetailPopup>();
  popup->ToggleSaleBalloon(isSale);
  popup->OnUpdateCoinNum().Subscribe(*popup, [onChange] { onChange(); });
  co_await popup->ShowAndWaitHidePopupAsync();
}

AT_START {
  Hooks::confirmCoin = ConfirmCoinAsync;
  Hooks::showCoinDetail = ShowDetailAsync;
}

DEFINE_COMPONENT(CoinUsePopup)
DEFINE_COMPONENT(CoinDetailPopup)
