#pragma once
// Asks before cards are sold, and tells what the sale brings:
//
//   auto popup = co_await PopupCreator::CreatePopupAsync<CardSellConfirmPopup>();
//   popup->SetData(CardSellConfirmPopupViewModel(cards));
//   if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
#include "cards/UserCard.h"
#include "player/RewardIcon.h"
#include "ui/popups/PopupCreator.h"

// By the tables: what the player really gets, the server's answer says.
struct CardSellConfirmPopupViewModel {
  explicit CardSellConfirmPopupViewModel(const std::vector<std::shared_ptr<Card::UserCard>>& cards);
  // Stock cards, or what lies in the present box: so many of each.
  explicit CardSellConfirmPopupViewModel(const Engine::OrderedMap<const CardMaster*, int64_t>& counts);
  int64_t SellNum = 0;
  bool IsSellMoreThanGold = false, IsAnyOverMaxNum = false;
  std::vector<RewardData> Gains;                // the money first
  std::string Warning() const;

private:
  using Points = Engine::OrderedMap<int32_t, int64_t>;
  int64_t Add(const CardMaster& card, int64_t count, Points& points);          // the money that they bring
  void SetGains(int64_t money, const Points& points);
};

class CardSellAcquireItemView : public Component {
  DECLARE_COMPONENT(CardSellAcquireItemView, Component)
  FIELD(icon, Ref<ItemIcon>);
  FIELD(ownNumText, Ref<Text>);
  FIELD(acquiredOwnNumText, Ref<Text>);
  FIELD(acquireNumText, Ref<Text>);
  RECORD_END
public:
  static bool IsOverMaxNum(const RewardData& gain) { return gain.GetMaxNum() > 0 && gain.GetCurrentNum() + gain.Num > gain.GetMaxNum(); }
  void SetData(const RewardData& gain);
};

class CardSellConfirmPopup : public BooleanPopupBase<CardSellConfirmPopup> {
  DECLARE_COMPONENT(CardSellConfirmPopup, BooleanPopupBase<CardSellConfirmPopup>)
  FIELD(cardSellNumText, Ref<Text>);
  FIELD(warningText, Ref<Text>);
  FIELD(gainBase, Ref<CardSellAcquireItemView>);
  RECORD_END
public:
  void SetData(const CardSellConfirmPopupViewModel& model);
};
