#pragma once
// Whether the premium coin held is enough, and what is shown when it is not:
//
//   auto [isShort, store] = co_await CheckEnoughZenithCoinUseCase::ShowCoinPurchasePopupIfShortageAsync(price, {.isPaidOnly = true});
//   if (isShort) co_return;
//
// Whether to spend some is asked by Hooks::confirmCoin.
#include "CoinPurchasePopup.h"
#include "ui/popups/DevuPopupCreator.h"

namespace CheckEnoughZenithCoinUseCase {

bool IsEnough(int64_t price, bool isPaidOnly);

struct Shortage {
  bool IsShort = false;
  Ref<Popup::CoinPurchasePopup> Store;          // showing now; none when the player thought better of it
};
struct ShortageOptions {
  bool isPaidOnly = false;                      // free coin doesn't count
  bool showConfirmPopup = true;                 // asks before the store opens
  bool isShowValueChanged = true;               // and shows what is owned and what it takes
};
Task<Shortage> ShowCoinPurchasePopupIfShortageAsync(int64_t price, ShortageOptions options = {});
// For who knows already that it is too little.
Task<Ref<Popup::CoinPurchasePopup>> ShowCoinPurchasePopupfromConfirmAsync(int64_t price, ShortageOptions options = {});

}

class CoinUsePopup : public ValuePopupBase<CoinUsePopup, bool> {
  DECLARE_COMPONENT(CoinUsePopup, ValuePopupBase<CoinUsePopup, bool>)
  FIELD(messageText, Ref<Text>);
  FIELD(valueChangeView, Ref<ovo::Component::DevuPopup::DevuValueChangeView>);
  FIELD(yesButton, Ref<Button>);
  RECORD_END
public:
  Task<> InitializeAsync(int32_t price, std::string message);

private:
  Task<> RenderAsync(int64_t coin);
  Task<> AnswerYesAsync();
  int32_t price = 0;
};

class CoinDetailPopup : public PopupBase<CoinDetailPopup> {
  DECLARE_COMPONENT(CoinDetailPopup, PopupBase<CoinDetailPopup>)
  FIELD(ownCoin, Ref<Popup::CoinView>);
  FIELD(purchaseButton, Ref<Button>);
  FIELD(saleBalloon, Ref<Object>);
  RECORD_END
public:
  void OnCreate() override;
  void OnDestroy() override { onUpdateCoinNum.Complete(); }
  Stream<CoinResourceModel> OnUpdateCoinNum() { return onUpdateCoinNum; }
  void ToggleSaleBalloon(bool isSale) { saleBalloon->SetActive(isSale); }

private:
  Subject<CoinResourceModel> onUpdateCoinNum;
};
