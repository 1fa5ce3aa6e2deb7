#pragma once
// The places of a unit: cards are carried from one to another, and all figures tell at once what comes of it.
#include "UnitEditStatus.h"
#include "UnitFigures.h"
#include "cards/CardTypeIcon.h"
#include "device/characters/StandingIdol.h"
#include "ui/skin/Theme.h"

class UnitEditCardManagerBase;

class UnitEditCard : public UnitEditCardStatus, public IDragHandler {
  DECLARE_COMPONENT(UnitEditCard, UnitEditCardStatus)
  FIELD(seat, Ref<Object>);                      // where her icon belongs
  FIELD(light, Ref<Object>);                     // while another card is held above it
  FIELD(skill, Ref<Object>);                     // in place of the figures
  FIELD(skillName, Ref<LoopRichText>);
  FIELD(skillDescription, Ref<LoopRichText>);
  FIELD(button, Ref<Button>);
  FIELD(longTapController, Ref<LongTapController>);
  RECORD_END
public:
  void Tell(const Card::UserCard* card, UnitEditInfo info);      // of whoever stands there, or would
  Vec2 Place() const { return Vec2(seat->WorldPosition()); }
  void OnStart() override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

protected:
  void setData() override;
  void Clear(std::string_view fillString) override;

private:
  friend class UnitEditCardCarrier;
  Task<> ShowPagesAsync();
  UnitEditCardManagerBase& Manager() const;
  bool isCarried = false;
};

// Above all places: whatever is on its way between them. The card under a carried one makes room for it.
class UnitEditCardCarrier : public Component {
  DECLARE_COMPONENT(UnitEditCardCarrier, Component)
  FIELD(liftedScale, float) = 1.2f;
  RECORD_END
public:
  static constexpr float ContactThreshold = 20000;     // squared, in units
  bool IsBusy() const { return static_cast<bool>(carried); }   // another finger carries one
  void Lift(UnitEditCard& card, Vec2 finger);
  void Move(Vec2 finger);
  void Drop();
  void SettleAll(std::span<const Ref<UnitEditCard>> places);   // everybody at home, now
  void OnUpdate() override;

private:
  UnitEditCard* Nearest() const;                 // none: too far from all of them
  void Send(UnitEditCardIcon& icon, UnitEditCard& place);
  void Settle(UnitEditCardIcon& icon, UnitEditCard& place);
  Ref<UnitEditCard> carried, above;
  Vec2 finger;
};

class UnitEditGroup : public UnitEditAuraToggleStatus {
  DECLARE_COMPONENT(UnitEditGroup, UnitEditAuraToggleStatus)
  FIELD(cards, std::vector<Ref<UnitEditCard>>);  // the leader first
  RECORD_END
public:
  const std::vector<Ref<UnitEditCard>>& Cards() const { return cards; }
  void SetGroupStatus(std::span<const std::shared_ptr<Card::UserCard>> shown, UnitEditInfo info);  // those that stand there, or would
};

// What the leader of a group brings to it.
class UnitEditLeaderSkill : public Component {
  DECLARE_COMPONENT(UnitEditLeaderSkill, Component)
  FIELD(battleSkillFrame, Ref<Panel>);
  FIELD(lockedFrameColor, Color);
  FIELD(releasedFrameColor, Color);
  FIELD(battleSkillName, Ref<Text>);
  FIELD(battleSkillDescription, Ref<Text>);
  FIELD(lockedTextColor, Color);
  FIELD(releasedTextColor, Color);
  FIELD(battleSkillLocked, Ref<Object>);
  FIELD(liveSkillName, Ref<Text>);
  FIELD(liveSkillDescription, Ref<Text>);
  RECORD_END
public:
  void Show(const Card::UserCard* leader);
};

// What the unit is worth in songs of one type.
class UnitEditTypeAtk : public Component {
  DECLARE_COMPONENT(UnitEditTypeAtk, Component)
  FIELD(type, CardType) = CardType::Vocalist;
  FIELD(plate, Ref<Panel>);
  FIELD(sign, Ref<Icon>);
  FIELD(name, Ref<Text>);
public:
  FIELD(number, Ref<RollingNumber>);
  RECORD_END
  void OnCreate() override;
};

// The places of a unit, whatever its shape.
class UnitEditCardManagerBase : public UnitEditAuraToggleStatus {
  ABSTRACT_COMPONENT(UnitEditCardManagerBase, UnitEditAuraToggleStatus)
protected:
  FIELD(auraToggle, Ref<Toggle>);
  FIELD(groups, std::vector<Ref<UnitEditGroup>>);
  FIELD(carrier, Ref<UnitEditCardCarrier>);
  RECORD_END
public:
  const std::vector<Ref<UnitEditCard>>& Places() const { return places; }  // group by group
  UnitCards Cards() const;  // as they stand, none for a free place
  bool IsEmpty() const;
  void SetData(const UnitCards& cards, bool shouldSave);
  virtual void UpdateStatus(bool shouldSave) = 0;
  void FetchCardAndUpdateView();  // after something was done with one of the cards
  void ForeseeSwap(const UnitEditCard& a, const UnitEditCard& b);  // what it would do to all figures
  UnitEditCardCarrier& Carrier() const { return *carrier; }
  bool IsReadOnly = false;  // somebody else's: her cards can be looked at

  Subject<Ref<UnitEditCard>> OnTapped;
  Subject<> OnUpdatedShouldSave;  // by the player's hand
  Subject<bool> OnAuraChanged;

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

protected:
  void onToggleAura() override;
  virtual void Foresee(const UnitCards& cards) = 0;

private:
  std::vector<Ref<UnitEditCard>> places;
};

class UnitEditCardManager : public UnitEditCardManagerBase {
  DECLARE_COMPONENT(UnitEditCardManager, UnitEditCardManagerBase)
  FIELD(idol, Ref<StandingIdol>);                // the first of them
  FIELD(leaderSkills, std::vector<Ref<UnitEditLeaderSkill>>);
  FIELD(infoToggler, Ref<UnitEditInfoToggler>);
  FIELD(tension, Ref<RollingNumber>);
  FIELD(typeAtkList, std::vector<Ref<UnitEditTypeAtk>>);  // by LiveCardType, from Vocal on
  FIELD(noCardFader, Ref<Object>);
  FIELD(liveStageEditButton, Ref<Button>);
  FIELD(eventStatusBonusObject, Ref<Object>);
  FIELD(eventStatusBonusInfoButton, Ref<Button>);
  FIELD(eventAtkBonusObject, Ref<Object>);
  FIELD(eventAtkBonusText, Ref<RollingNumber>);
  FIELD(eventHpBonusObject, Ref<Object>);
  FIELD(eventHpBonusText, Ref<RollingNumber>);
  RECORD_END
public:
  void UpdateStatus(bool shouldSave) override;
  Subject<UnitCards> OnShown;  // the cards stand like this now
  void OnStart() override;
  void OnDestroy() override;

protected:
  void onToggleAura() override;
  void Foresee(const UnitCards& cards) override { ShowFigures(cards, &figures); }

private:
  UnitFigures ShowFigures(const UnitCards& cards, const UnitFigures* before = nullptr);
  void ShowEventBonus();
  UnitFigures figures;
};
