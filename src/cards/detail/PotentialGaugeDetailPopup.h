#pragma once
// What a gauge of a card's potential gives once it is full:
//
//   PotentialGaugeDetailPopup::Open(row, cardLevel);
#include "cards/CardGrowthMasters.h"
#include "cards/CardSkillDetailView.h"
#include "cards/CardTypeIcon.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

class CardTypeView : public Component {
  DECLARE_COMPONENT(CardTypeView, Component)
  FIELD(cardTypeIcon, Ref<CardTypeMark>);
  FIELD(cardTypeNameText, Ref<Text>);
  RECORD_END
public:
  void Show(CardType type);
};

namespace Popup {

class PotentialGaugeDetailPopup : public PopupBase<PotentialGaugeDetailPopup> {
  DECLARE_COMPONENT(PotentialGaugeDetailPopup, PopupBase<PotentialGaugeDetailPopup>)
  FIELD(messageText, Ref<Text>);
  FIELD(bonusAtkText, Ref<Text>);
  FIELD(bonusHpText, Ref<Text>);
  FIELD(typeView, Ref<Object>);                 // of gauges that give a type
  FIELD(mainTypeView, Ref<CardTypeView>);       // with an arrow to the other one
  FIELD(arrow, Ref<Object>);
  FIELD(newTypeView, Ref<CardTypeView>);
  FIELD(matchBonusDescriptionText, Ref<Text>);
  FIELD(skillView, Ref<Object>);                // of the one that gives battle skills
  FIELD(skillDetails, std::vector<Ref<ovo::CardSkillDetailView>>);
  RECORD_END
public:
  static constexpr float SubTypeMatchBonusRate = 1.5f, SuperiorTypeMatchBonusRate = 1.7f;
  static void Open(const CardPotentialContentMaster& content, int64_t cardLevel) { Forget(OpenAsync(&content, cardLevel)); }

private:
  static Task<> OpenAsync(const CardPotentialContentMaster* content, int64_t cardLevel);
  void SetPotentialGauge(const CardPotentialContentMaster& content, int64_t cardLevel);
  void ShowType(CardType from, CardType to, float rate);
  void ShowSkills(int64_t cardId);
};

}
