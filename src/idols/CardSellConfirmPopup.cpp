/*
 * Works out what a sale would bring and shows it for confirmation. Both constructors pass the
 * cards through Add, which sums up number, money and points, and then let SetGains turn the sums
 * into a list. The popup makes one row of each gain and puts the warnings beside them.
 */
#include "CardSellConfirmPopup.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "presents/RewardSellMaster.h"

// Counts before it looks for the rarity, so a card without one is still in SellNum though it
// brings nothing. Stock cards bring money but no sell points. With a SalesPrice of 100, a count of
// 3 returns 300.
int64_t CardSellConfirmPopupViewModel::Add(const CardMaster& card, int64_t count, Points& points) {
  SellNum += count;
  auto rarity = card.RarityMaster();
  if (!rarity) return 0;
  IsSellMoreThanGold |= CardRarityExtention::IsMoreThanOrEqualGold(card.Rarity());
  if (!card.IsStock()) points[rarity->SellPointId] += rarity->SellPointAmount * count;
  return rarity->SalesPrice * count;
}

// Money goes in even when it is 0, so Gains has a front, and the front is the money; the second
// constructor relies on that. Points that come to 0, or whose id has no name in PointType, are
// left out.
void CardSellConfirmPopupViewModel::SetGains(int64_t money, const Points& points) {
  Gains.emplace_back(RewardType::Money, 0, money);
  for (auto& [id, num] : points)
    if (num > 0 && !Engine::NameOf(static_cast<ovo::UserPointDefinition::PointType>(id)).empty())
      Gains.emplace_back(RewardType::UserPoint, id, num);
}

CardSellConfirmPopupViewModel::CardSellConfirmPopupViewModel(const std::vector<std::shared_ptr<Card::UserCard>>& cards) {
  Points points;
  int64_t money = 0;
  for (auto& card : cards)
    if (auto row = card->CardMaster()) money += Add(*row, 1, points);
    else ++SellNum;
  SetGains(money, points);
  IsAnyOverMaxNum = std::ranges::any_of(Gains, CardSellAcquireItemView::IsOverMaxNum);
}

CardSellConfirmPopupViewModel::CardSellConfirmPopupViewModel(const Engine::OrderedMap<const CardMaster*, int64_t>& counts) {
  Points points;
  int64_t money = 0, starPoints = 0;
  // No key may be null here: the caller has to leave out cards that have no row in the table.
  for (auto& [card, count] : counts) {
    money += Add(*card, count, points);
    starPoints += RewardSellMaster::GetAmountGStarPointByCard(card->CardId) * count;
  }
  if (starPoints > 0) points[RewardSellMaster::GStarPointId] = starPoints;
  SetGains(money, points);
  IsAnyOverMaxNum = CardSellAcquireItemView::IsOverMaxNum(Gains.front());      // points are cut without a word
}

std::string CardSellConfirmPopupViewModel::Warning() const {
  std::string text;
  if (IsSellMoreThanGold) text = MessageManager::GetMessage(MessageID::SellWarningContainsGold);
  if (IsAnyOverMaxNum) text += (text.empty() ? "" : "\n") + MessageManager::GetMessage(MessageID::SellWarningMax);
  return text;
}

void CardSellAcquireItemView::SetData(const RewardData& gain) {
  int64_t own = gain.GetCurrentNum();
  Forget(icon->LoadingIconAsync(gain.MiniIconFileName()));
  ownNumText->SetText(NumberExtension::ToCommaString(own));
  // With 950 owned, a limit of 999 and a gain of 100 this shows 999, while the line below still
  // gives the gain as 100. A limit of 0 counts as no limit.
  acquiredOwnNumText->SetText(NumberExtension::ToCommaString(IsOverMaxNum(gain) ? gain.GetMaxNum() : own + gain.Num));
  acquireNumText->SetText("(" + NumberExtension::ToCommaWithSignString(gain.Num, true) + ")");
}

void CardSellConfirmPopup::SetData(const CardSellConfirmPopupViewModel& model) {
  cardSellNumText->SetText(NumberExtension::ToCommaString(model.SellNum));
  warningText->SetText(model.Warning());
  for (auto& gain : model.Gains) {
    // gainBase is the pattern for the rows. A call adds rows and removes none, so fill each popup
    // once.
    auto row = gainBase->Host().Clone(gainBase->Host().Parent())->Get<CardSellAcquireItemView>();
    row->Host().SetActive(true);
    row->SetData(gain);
  }
}

DEFINE_COMPONENT(CardSellAcquireItemView)
DEFINE_COMPONENT(CardSellConfirmPopup)
