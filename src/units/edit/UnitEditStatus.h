#pragma once
// Panels that tell of one card or of several: their figures with or without what the idols themselves add, and their skills.
#include "cards/CardIcon.h"
#include "foundation/Buttons.h"
#include "foundation/text/StringExtension.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/NumberViews.h"

class UnitEditAuraToggleStatus : public Component {
  ABSTRACT_COMPONENT(UnitEditAuraToggleStatus, Component)
protected:
  FIELD(hp, Ref<RollingNumber>);
  FIELD(atk, Ref<RollingNumber>);
  FIELD(normalColor, Color);
  FIELD(auraColor, Color);
  RECORD_END
public:
  void SetAura(bool on) {
    isAura = on;
    onToggleAura();
  }
  bool IsAura() const { return isAura; }

protected:
  virtual void onToggleAura() {
    hp->SetColor(StatusColor());
    atk->SetColor(StatusColor());
  }
  Color StatusColor() const { return isAura ? auraColor : normalColor; }
  int64_t getHp(const Card::UserCard* card) const { return card ? card->GetHP({.useAuraEffect = isAura}) : 0; }
  int64_t getAtk(const Card::UserCard* card) const { return card ? card->GetAtk({.useAuraEffect = isAura}) : 0; }

private:
  bool isAura = false;
};

// A card with what the current event gives it.
class UnitEditCardIcon : public Component {
  DECLARE_COMPONENT(UnitEditCardIcon, Component)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(pointUpIcon, Ref<Object>);
  FIELD(bonus, Ref<CanvasGroup>);
  FIELD(bonusLabel, Ref<Text>);
  FIELD(bonusText, Ref<Text>);
  FIELD(shadow, Ref<CanvasGroup>);                 // below it while it is carried
  RECORD_END
public:
  void SetData(std::shared_ptr<Card::UserCard> card);
  void Clear() { SetData(nullptr); }
  void SetLifted(bool isLifted);

private:
  void ShowBonus(const Card::UserCard& card);
  Tween blink;
};

class UnitEditCardStatus : public UnitEditAuraToggleStatus {
  ABSTRACT_COMPONENT(UnitEditCardStatus, UnitEditAuraToggleStatus)
protected:
  FIELD(icon, Ref<UnitEditCardIcon>);
  RECORD_END
public:
  std::shared_ptr<Card::UserCard> UserCard;      // none: the place is free
  void SetData(std::shared_ptr<Card::UserCard> card) {
    UserCard = std::move(card);
    UpdateView();
  }
  void UpdateView() {
    if (UserCard) setData();
    else Clear("---");
  }

protected:
  virtual void setData();
  virtual void Clear(std::string_view fillString);
  void onToggleAura() override;
};

// One of two cards that are compared.
class UnitEditComparableCardStatus : public UnitEditCardStatus {
  DECLARE_COMPONENT(UnitEditComparableCardStatus, UnitEditCardStatus)
  FIELD(compareTarget, OptionalRef<UnitEditComparableCardStatus>);
  FIELD(upColor, Color);
  FIELD(downColor, Color);
  FIELD(hpUpIcon, Ref<Object>);
  FIELD(hpDownIcon, Ref<Object>);
  FIELD(atkUpIcon, Ref<Object>);
  FIELD(atkDownIcon, Ref<Object>);
  FIELD(cardName, Ref<LoopRichText>);
  FIELD(level, Ref<Text>);
  FIELD(liveLeaderSkillName, Ref<LoopRichText>);
  FIELD(liveLeaderSkillDescription, Ref<LoopRichText>);
  FIELD(liveSkillName, Ref<LoopRichText>);
  FIELD(liveSkillDescription, Ref<LoopRichText>);
  FIELD(battleLeaderSkillName, Ref<LoopRichText>);
  FIELD(battleLeaderSkillDescription, Ref<LoopRichText>);
  FIELD(battleLeaderSkillLocked, Ref<Object>);
  FIELD(battleSkillName, Ref<LoopRichText>);
  FIELD(battleSkillDescription, Ref<LoopRichText>);
  FIELD(longTapController, Ref<LongTapController>);
  RECORD_END
public:
  Stream<std::shared_ptr<Card::UserCard>> OnSelectedCardStatusChanged() { return onSelectedCardStatusChanged; }
  void OnStart() override;
  void OnDestroy() override { onSelectedCardStatusChanged.Complete(); }

protected:
  void setData() override;
  void Clear(std::string_view fillString) override;
  void onToggleAura() override;

private:
  void Compare();
  void showDiff(RollingNumber& number, Object& upIcon, Object& downIcon, int64_t diff);
  void updateModelAndView();
  Subject<std::shared_ptr<Card::UserCard>> onSelectedCardStatusChanged;
};

template<class Skill> void ShowSkill(LoopRichText& name, LoopRichText& description, const Skill& skill) {
  name.SetText(skill ? skill->SkillName() : "");
  description.SetText(skill ? StringExtension::RemoveNewLine(skill->SkillDescription()) : "");
}

// The pages of these cards, from that one on. `onChange`: one of them was changed there.
Task<> ShowCardPagesAsync(std::vector<std::shared_ptr<Card::UserCard>> cards, int first, std::function<void()> onChange);

struct UnitEditInfoState {
  RECORD(UnitEditInfoState, NoBase)
  FIELD(Buttons, std::vector<Ref<Button>>);      // choose this state
  FIELD(Panels, std::vector<Ref<Object>>);       // seen while it is chosen
  RECORD_END
};

enum class UnitEditInfo { Figures, LiveSkills, BattleSkills, Nothing };

// What of a unit is told: for lives or for battles, and whether skills cover the figures.
class UnitEditInfoToggler : public Component {
public:
  using State = UnitEditInfoState;
  DECLARE_COMPONENT(UnitEditInfoToggler, Component)
  FIELD(battleOrLive, std::vector<State>);       // battles first
  FIELD(statusOrSkill, std::vector<State>);      // the first one closes the area of skills
  FIELD(tweenAlpha, Ref<TweenerBase>);
  FIELD(tweenSize, Ref<TweenerBase>);
  RECORD_END
public:
  Engine::ReactiveValue<UnitEditInfo> Info;
  void OnStart() override;
  void OnDestroy() override { Info.Complete(); }

private:
  static void Choose(std::vector<State>& states, size_t chosen);
  void Connect(std::vector<State>& states, std::function<void(size_t)> onChosen);
  void Tell();
  Task<> OpenAsync(bool opens);
  bool isOpen = false, isBattle = false;
};
