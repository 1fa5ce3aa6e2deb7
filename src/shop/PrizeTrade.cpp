/*
 * Works out how many trades are possible and what they change, and runs the popup that asks for
 * them or shows their result. AskAsync and CreateResultAsync both fill the popup through SetData,
 * which stores the prize and the money and then draws with Render; a change of the stepper draws
 * again. Render has PossessionAfter and NextLevelAfter read the player's present state at each
 * call. A result popup made after the trade was booked would therefore count the gain twice.
 */
#include "PrizeTrade.h"
#include "foundation/text/NumberExtension.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "player/UserLevel.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

using MessageManager::GetMessage;

// Rounds up, for value from 0 and by above 0: 7 by 5 gives 11 / 5 = 2, and 0 stays 0.
static int64_t DivideUp(int64_t value, int64_t by) { return (value + by - 1) / by; }

int64_t PrizeTrade::GetMaxPrizeNum(const IPrizeData& prize, int64_t owned) {
  constexpr int64_t most = 999;                 // of what costs nothing
  auto& reward = prize.Reward;
  // Whole trades only: 250 owned at a price of 100 allow 2. The test for a price above 0 also
  // keeps the division from a zero divisor.
  int64_t max = prize.Price > 0 ? owned / prize.Price : most;
  if (prize.SupplyCount >= 0) max = std::min(max, prize.SupplyCount);
  if (auto item = reward.ItemMaster()) max = std::min<int64_t>(max, item->MaxNum - (item->IsConsumeItem() ? 0 : reward.GetCurrentNum()));
  // Experience stops at the trade that reaches the next level: 250 missing at 100 a trade allow 3.
  if (reward.Type == RewardType::Exp && reward.Num > 0) max = std::min(max, DivideUp(Player::Instance().UserStatus.nextLvExp, reward.Num));
  // Never below 1, so that a stepper from 1 to this number has a valid range. The result alone
  // does not tell that a trade can be paid.
  return std::max<int64_t>(max, 1);
}

PrizeTrade::Possession PrizeTrade::PossessionAfter(const RewardData& reward, int64_t trades) {
  Possession shown{.Before = reward.GetCurrentNum()};
  shown.After = shown.Before + trades * reward.Num;
  auto limit = reward.GetMaxNum();
  // A negative limit means none: the sum stays as it is and is never full.
  if (limit < 0) return shown;
  // Lowers the limit to the last amount that whole trades reach. With 92 owned, 5 a trade, 3
  // trades and a limit of 100, the sum is 107; the 7 too many take back 2 trades, which leaves 97.
  if (shown.After > limit && reward.Num > 0) limit = shown.After - DivideUp(shown.After - limit, reward.Num) * reward.Num;
  shown.IsFull = shown.After >= limit;
  shown.After = std::min(shown.After, limit);
  return shown;
}

PrizeTrade::NextLevel PrizeTrade::NextLevelAfter(const RewardData& reward, int64_t trades) {
  auto& status = Player::Instance().UserStatus;
  auto missing = status.nextLvExp - trades * reward.Num;
  return {GetMessage(UserLevelMaster::IsMax(status.level) ? MessageID::NextSubExpTitle : MessageID::NextLevelTitle),
    missing < 1 ? "-" : NumberExtension::ToCommaString(missing)};
}

Task<int64_t> PrizeTradePopup::AskAsync(IPrizeData prize, RewardData currency, int64_t num, bool canChoose) {
  // Tested here because GetMaxPrizeNum answers at least 1 even without money. One trade must be
  // payable; a larger num is lowered in SetData.
  if (currency.Num < prize.Price) {
    co_await DevuPopupCreator::OkPopupAsync(GetMessage(MessageID::ItemShortage, currency.Name()));
    co_return 0;
  }
  auto popup = co_await PopupCreator::CreatePopupAsync<PrizeTradePopup>();
  popup->SetData(std::move(prize), currency, num, canChoose);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

Task<Ref<PrizeTradePopup>> PrizeTradePopup::CreateResultAsync(IPrizeData prize, RewardData currency, int64_t num, std::string message) {
  auto popup = co_await PopupCreator::CreatePopupAsync<PrizeTradePopup>();
  popup->SetData(std::move(prize), currency, num, false);
  // Has to follow SetData, which has just put the question here.
  popup->messageText->SetText(message);
  popup->tradeLabel->SetText(GetMessage(MessageID::ButtonLabelOK));
  popup->cancelButton->Host().SetActive(false);
  auto& button = popup->tradeButton->Host();
  button.SetAnchoredPosition(Vec2{0, button.AnchoredPosition().y});
  co_return popup;
}

void PrizeTradePopup::SetData(IPrizeData givenPrize, const RewardData& currency, int64_t num, bool canChoose) {
  prize = std::move(givenPrize);
  owned = currency.Num;
  messageText->SetText(GetMessage(!canChoose       ? MessageID::PrizeShopTradeConfirm
      : currency.Type == RewardType::CostumeTicket ? MessageID::DressShopTradeSelect
                                                   : MessageID::PrizeShopTradeSelect,
    prize.Name));
  rewardIcon->SetData(prize.Reward);
  nameText->SetText(canChoose ? prize.Name : prize.Name + " " + NumberExtension::ToAmountString(num));
  ResourceManager::Instance().LoadTexture(*pointIcon, currency.MiniIconFileName());

  auto max = PrizeTrade::GetMaxPrizeNum(prize, owned);
  num = std::min(num, max);
  stepper->Host().SetActive(canChoose);
  // Without a choice both ends of the range are num, so the hidden stepper still holds the value
  // that the trade button reads.
  stepper->Initialize(num, canChoose ? max : num, canChoose ? 1 : num);
  stepper->OnValueChanged().Subscribe(*this, [this](int64_t count) { Render(count); });
  bool isExp = prize.Reward.Type == RewardType::Exp;
  possessionPanel->SetActive(!isExp && prize.Reward.GetCurrentNum() >= 0);
  nextLevelPanel->SetActive(isExp);
  Render(num);
  tradeButton->Clicked().Subscribe(*this, [this] { setResultValue(stepper->Value()); });
}

void PrizeTradePopup::Render(int64_t num) {
  pointBefore->SetText(NumberExtension::ToCommaString(owned));
  pointAfter->SetText(NumberExtension::ToCommaString(owned - num * prize.Price));
  auto possession = PrizeTrade::PossessionAfter(prize.Reward, num);
  possessionBefore->SetText(NumberExtension::ToCommaString(possession.Before));
  possessionAfter->SetText(NumberExtension::ToCommaString(possession.After));
  possessionAfter->SetColor(possession.IsFull ? fullColor : normalColor);
  auto next = PrizeTrade::NextLevelAfter(prize.Reward, num);
  nextLvTitleText->SetText(next.Title);
  nextLvText->SetText(next.Missing);
}

DEFINE_COMPONENT(PrizeTradePopup)
