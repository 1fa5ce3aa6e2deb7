/*
 * Fills a popup with what one potential gauge gives: its ATK and HP bonus and, depending on the
 * kind of gauge, a card type or battle leader skills. OpenAsync creates the popup, has
 * SetPotentialGauge fill it and only then shows it. SetPotentialGauge turns on the section that
 * fits and leaves its content to ShowType or ShowSkills; with a gauge of another kind both
 * sections stay hidden.
 */
#include "PotentialGaugeDetailPopup.h"
#include "cards/Potential.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "ui/popups/PopupCreator.h"

void CardTypeView::Show(CardType type) {
  auto row = CardTypeMaster::GetByPK(static_cast<int64_t>(type));
  cardTypeIcon->SetType(type);
  cardTypeNameText->SetText(row ? row->TypeName : "");
}

namespace Popup {

// The row comes as a pointer and is read only after the popup has been created, so it must outlive
// that wait.
Task<> PotentialGaugeDetailPopup::OpenAsync(const CardPotentialContentMaster* content, int64_t cardLevel) {
  auto popup = co_await PopupCreator::CreatePopupAsync<PotentialGaugeDetailPopup>();
  popup->SetPotentialGauge(*content, cardLevel);
  co_await popup->ShowAsync();
}

void PotentialGaugeDetailPopup::SetPotentialGauge(const CardPotentialContentMaster& content, int64_t cardLevel) {
  auto card = CardMaster::GetByPK(content.CardId);
  if (!card) return;
  ovo::Idol::PotentialGaugeModel gauge(*card, content.GaugeId);
  messageText->SetText(gauge.IsInEffect(cardLevel)
      ? MessageManager::GetMessage(MessageID::AcquiredBonus)
      : MessageManager::GetMessage(MessageID::AcquireBonusThenPotentialGaugeMax, gauge.NecessaryLevel));
  bonusAtkText->SetText(NumberExtension::ToSignString(gauge.BonusAtk, true));
  bonusHpText->SetText(NumberExtension::ToSignString(gauge.BonusHp, true));

  auto type = content.GaugeType();
  typeView->SetActive(type == PotentialGaugeType::SubType || type == PotentialGaugeType::SuperiorType);
  skillView->SetActive(type == PotentialGaugeType::BattleLeaderSkill);
  // A sub type has no type to start from: None hides the main type and the arrow, and the rate is
  // 1.5. A superior type is shown as a step from the card's own type, at 1.7.
  if (type == PotentialGaugeType::SubType) ShowType(CardType::None, static_cast<CardType>(content.SubType), SubTypeMatchBonusRate);
  if (type == PotentialGaugeType::SuperiorType)
    ShowType(card->Type(), static_cast<CardType>(gauge.SuperiorOrSelfTypeId), SuperiorTypeMatchBonusRate);
  if (type == PotentialGaugeType::BattleLeaderSkill) ShowSkills(content.CardId);
}

void PotentialGaugeDetailPopup::ShowType(CardType from, CardType to, float rate) {
  mainTypeView->Host().SetActive(from != CardType::None);
  arrow->SetActive(from != CardType::None);
  if (from != CardType::None) mainTypeView->Show(from);
  newTypeView->Show(to);
  matchBonusDescriptionText->SetText(MessageManager::GetMessage(MessageID::MatchBonusDescription, rate));
}

void PotentialGaugeDetailPopup::ShowSkills(int64_t cardId) {
  auto rows = CardSkillMaster::GetByCardIdAndSkillType(static_cast<int32_t>(cardId), SkillType::Leader);
  // Goes by the views, not the rows: with three views and two rows the third is hidden, while rows
  // beyond the last view are not shown.
  for (size_t i = 0; i < skillDetails.size(); ++i) {
    auto skill = i < rows.size() ? SkillLeaderMaster::GetByPK(rows[i]->SkillId) : nullptr;
    skillDetails[i]->Host().SetActive(skill);
    if (skill) skillDetails[i]->Show(ovo::BattleLeaderSkillModel(*skill));
  }
}

}

DEFINE_COMPONENT(CardTypeView)
DEFINE_COMPONENT(Popup::PotentialGaugeDetailPopup)
