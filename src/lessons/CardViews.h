#pragma once
// What the lesson screens show of a card.
//
//   <use template="Lessons/Card" name="Chosen"/>               chosen->Render(userCard);      or none
#include "LessonModels.h"
#include "cards/CardImage.h"
#include "cards/detail/GrowthViews.h"
#include "cards/detail/SkillInfoView.h"
#include "cards/lists/CardIconList.h"

namespace ovo::Idol {

// Level and statuses, of a card that there is or of one that there will be.
struct CardFigures {
  CardFigures() = default;
  explicit CardFigures(const Card::UserCard& card)
    : Level(card.BasicStatusModel().Level),
      MaxLevel(card.CurrentMaxLevel()),
      Atk(card.GetAtk({.useAuraEffect = false})),
      Hp(card.GetHP({.useAuraEffect = false})),
      Progress(card.GetExpProgress()) {}
  int64_t Level = 0, MaxLevel = 0, Atk = 0, Hp = 0;
  float Progress = 0;                           // to the next level; 1 at the highest
};

class IdolSelectCardStatusInfoView : public Engine::Component {
  DECLARE_COMPONENT(IdolSelectCardStatusInfoView, Component)
public:
  FIELD(currentLevelText, Ref<Text>);
  FIELD(maxLevelText, Ref<Text>);
  FIELD(expGauge, Ref<ovo::Component::Gauge>);
  FIELD(hpText, Ref<Text>);
  FIELD(atkText, Ref<Text>);
  RECORD_END
  void Initialize(const CardFigures& figures);
  void ShowEmpty();
};

class IdolSelectCardPotentialInfoView : public Engine::Component {
  DECLARE_COMPONENT(IdolSelectCardPotentialInfoView, Component)
  FIELD(icons, std::vector<Ref<PotentialIcon>>);
  FIELD(emptyObject, OptionalRef<Object>);      // seen while there is no card
  RECORD_END
public:
  void Show(const PotentialModel& potential, int64_t cardLevel);             // hidden where there is none
  void ShowEmpty();
};

// One of several that can be chosen, with all that matters for it.
class SelectedUserCardStatusView : public Engine::Component {
  DECLARE_COMPONENT(SelectedUserCardStatusView, Component)
  FIELD(cardNameText, Ref<Text>);
  FIELD(detailButtons, std::vector<Ref<Button>>);
  FIELD(cardImage, Ref<CardImage>);
  FIELD(statusView, Ref<IdolSelectCardStatusInfoView>);
  FIELD(sparkleInfoView, Ref<SparkleInfoView>);
  FIELD(potentialInfoView, Ref<IdolSelectCardPotentialInfoView>);
  FIELD(skillInfoView, Ref<IdolSelectCardSkillInfoView>);
  RECORD_END
public:
  Ref<CardIconList> Others;                     // through whom her details leaf, too; none: hers alone
  Subject<> OnChanged;                          // she was locked, turned over or chose another skill
  void OnCreate() override;
  void OnDestroy() override { OnChanged.Complete(); }
  void Render(Lessons::CardRef newCard);

private:
  void ShowDetails();
  Task<> ChangeSkillAsync();
  void Refresh();
  Lessons::CardRef card;
  int skillTab = 0;
};

}
