/*
 * Puts the trade question into a SimplePopup, either with a stepper or as a plain confirmation.
 * TextsOf packs the prize and the currency into callbacks that add the fitting part when the popup
 * is built. Both parts share one display: the selecting part sets up its range, then leaves the
 * filling to the confirming part it derives from. The chosen number goes back through the popup's
 * SelectedItemNum.
 */
#include "PrizeTradeParts.h"
#include "foundation/ImageExtensions.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

PrizeTradeTexts PrizeTrade::TextsOf(const IPrizeData& prize, const RewardData& currency) {
  PrizeTradeTexts texts{.PrizeName = prize.Name,
    .Price = prize.Price,
    .CurrencyName = currency.Name(),
    .CurrencyNum = currency.Num,
    .IsCostumeTicket = currency.Type == RewardType::CostumeTicket};
  auto icon = currency.MiniIconFileName();
  // The callbacks copy prize, icon and currency, so they may run after the caller's objects are
  // gone. The popup alone is held by reference and has to outlive the setup of its part.
  texts.AddSelectArea = [=](SimplePopup& popup, int64_t num) {
    popup.AddPart<PopupPrizeTradeSelect>(
      "PrizeTradeSelect", [=, &popup](PopupPrizeTradeSelect& part) { return part.SetDataAsync(popup, prize, icon, currency.Num, num); });
  };
  texts.AddConfirmArea = [=](SimplePopup& popup, int64_t num) {
    popup.AddPart<PopupPrizeTradeConfirm>(
      "PrizeTradeConfirm", [=](PopupPrizeTradeConfirm& part) { return part.SetDataAsync(prize, icon, currency.Num, num); });
  };
  return texts;
}

Task<> PopupPrizeTradeConfirm::SetDataAsync(IPrizeData data, std::string iconFileName, int64_t userPoint, int64_t selectedNum) {
  // The part can be destroyed while the texture loads. This reference shows it after the await,
  // before a member is touched again.
  Ref<PopupPrizeTradeConfirm> self(this);
  prize = std::move(data);
  owned = userPoint;
  rewardIcon->SetData(prize.Reward);
  nameText->SetText(prize.Name);
  bool isExp = prize.Reward.Type == RewardType::Exp;
  possessionsPanel->Host().SetActive(!isExp && prize.Reward.GetCurrentNum() >= 0);
  // Zeros only set the kind of panel; Render puts in the real numbers.
  possessionsPanel->SetData(PopupPartBeforeAfter::Type::Num, 0, 0);
  nextLevelText->Host().SetActive(isExp);
  auto icon = co_await ResourceManager::Instance().LoadTextureAsync(std::move(iconFileName));
  if (!self) co_return;
  pointPanel->SetData(PopupPartBeforeAfter::Type::GoldOrPointIcon, 0, 0, "", Texture2DExtension::ToSprite(std::move(icon)));
  Render(selectedNum);
}

void PopupPrizeTradeConfirm::Render(int64_t num) {
  selectNumText->SetText(NumberExtension::ToAmountString(num));
  pointPanel->UpdateData(owned, owned - num * prize.Price);
  auto possession = PrizeTrade::PossessionAfter(prize.Reward, num);
  possessionsPanel->UpdateData(NumberExtension::ToCommaString(possession.Before),
    StringExtension::ToRed(NumberExtension::ToCommaString(possession.After), possession.IsFull));
  auto [title, missing] = PrizeTrade::NextLevelAfter(prize.Reward, num);
  nextLevelText->SetText(title + "  " + missing);
}

Task<> PopupPrizeTradeSelect::SetDataAsync(
  SimplePopup& popup, IPrizeData data, std::string iconFileName, int64_t userPoint, int64_t selectedNum) {
  auto most = PrizeTrade::GetMaxPrizeNum(data, userPoint);
  // GetMaxPrizeNum gives at least 1, which std::clamp needs for its lower bound of 1. With 250
  // points, a price of 100 and 5 asked for, this gives 2.
  selectedNum = std::clamp<int64_t>(selectedNum, 1, most);
  // Set at once, so that the popup has the right number even when the stepper is never moved.
  popup.SelectedItemNum = selectedNum;
  stepper->Initialize(selectedNum, most, 1);
  OnValueChanged().Subscribe(*this, [this, popup = &popup](int64_t num) {
    popup->SelectedItemNum = num;
    Render(num);
  });
  return PopupPrizeTradeConfirm::SetDataAsync(std::move(data), std::move(iconFileName), userPoint, selectedNum);
}

DEFINE_COMPONENT(PopupPrizeTradeConfirm)
DEFINE_COMPONENT(PopupPrizeTradeSelect)
