/*
 * Declares the two parts that show a trade inside a SimplePopup, and the function that prepares
 * their texts and callbacks. The selecting part extends the confirming one by a stepper.
 */
#pragma once
// Older; new screens ask with PrizeTradePopup. The same in a SimplePopup:
//
//   SimplePopup::ShowTradePrizePopup(PrizeTrade::TextsOf(prize, currency), [](int64_t num) { … }, 1);
#include "PrizeTrade.h"
#include "ui/popups/SimplePopup.h"

namespace PrizeTrade {
PrizeTradeTexts TextsOf(const IPrizeData& prize, const RewardData& currency);
}

class PopupPrizeTradeConfirm : public Component {
  DECLARE_COMPONENT(PopupPrizeTradeConfirm, Component)
protected:
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(nameText, Ref<Text>);
  FIELD(selectNumText, Ref<Text>);
  FIELD(pointPanel, Ref<PopupPartBeforeAfter>);
  FIELD(possessionsPanel, Ref<PopupPartBeforeAfter>);
  FIELD(nextLevelText, Ref<Text>);              // of experience, in the place of what is owned
  RECORD_END
public:
  // Stores prize and money, then draws with Render once the currency icon has loaded; it stops
  // quietly if the part is gone by then.
  Task<> SetDataAsync(IPrizeData data, std::string iconFileName, int64_t userPoint, int64_t selectedNum);

protected:
  void Render(int64_t num);
  IPrizeData prize;
  int64_t owned = 0;
};

class PopupPrizeTradeSelect : public PopupPrizeTradeConfirm {
  DECLARE_COMPONENT(PopupPrizeTradeSelect, PopupPrizeTradeConfirm)
  FIELD(stepper, Ref<ovo::Component::Stepper>);
  RECORD_END
public:
  Stream<int64_t> OnValueChanged() { return stepper->OnValueChanged(); }
  // Hides the base method of that name and ends by calling it. The popup must outlive the
  // stepper's subscription, which writes to it.
  Task<> SetDataAsync(SimplePopup& popup, IPrizeData data, std::string iconFileName, int64_t userPoint, int64_t selectedNum);
};
