#pragma once
// Small views of what the player has and what an idol can, as they are tried out in ./play --scene SampleParts:
//
//   <use template="Status/Item" name="Members"/>               members->Initialize(StatusItem::Type::Members, 200);
//                                                              members->ChangeValue(31);
#include "characters/CharacterSelectScene.h"
#include "cards/CardSkillMasters.h"
#include "cards/Character.h"
#include "ornaments/OrnamentSlots.h"
#include "player/Dormitory.h"
#include "ui/widgets/LoopTexts.h"

ENUMERATION(StatusItemType, int32_t, Members, TargetMembers, PossesedG, TotalLessonG, LessonG, SelectedIdol, SelectedSellIdol,
  SelectedSparkleIdol, TotalPresent, TotalSellG, CollectedIdol)

// A count with its name, as wide as it can become.
class StatusItem : public Component {
  DECLARE_COMPONENT(StatusItem, Component)
  FIELD(layout, Ref<LayoutElement>);
  FIELD(label, Ref<Text>);
  FIELD(value, Ref<Text>);
  RECORD_END
public:
  using Type = StatusItemType;
  Type ItemType = Type::Members;
  void Initialize(Type type, int64_t maximum = 0);             // 0: there is none
  void ChangeValue(int64_t number);

private:
  int64_t maximum = 0;
};

// The player's money and how full a place for cards is.
class UserStatusBarView : public Component {
  DECLARE_COMPONENT(UserStatusBarView, Component)
  FIELD(goldText, Ref<Text>);
  FIELD(labelText, Ref<Text>);
  FIELD(countText, Ref<Text>);
  FIELD(icon, Ref<Icon>);
  FIELD(extendButton, Ref<Button>);
  RECORD_END
public:
  void Render(int64_t gold, const ovo::Idol::DormitoryInfoModel& place);
  Stream<> OnClickExtendButton() { return extendButton->Clicked(); }
};

// So many chosen cards are too many for their place.
class PopupBelongingIdolOver : public Component {
  DECLARE_COMPONENT(PopupBelongingIdolOver, Component)
  FIELD(belongingLabel, Ref<Text>);
  FIELD(selectedIdolNumText, Ref<Text>);
  FIELD(belongingText, Ref<Text>);
  RECORD_END
public:
  void SetData(std::string_view label, int64_t selectNum, int64_t cardNum, int64_t maxCardNum);
};

// What an idol's level adds to her cards.
class CardDetailAuraTotalBonus : public Component {
  DECLARE_COMPONENT(CardDetailAuraTotalBonus, Component)
  FIELD(atk, Ref<Text>);
  FIELD(hp, Ref<Text>);
  RECORD_END
public:
  static constexpr int32_t PercentageFontSize = 30;
  void SetView(const CharacterMaster& idol);
};

// What she wears, what that adds, and the way to change it.
class CardDetailOrnament : public Component {
  DECLARE_COMPONENT(CardDetailOrnament, Component)
  FIELD(atk, Ref<Text>);
  FIELD(hp, Ref<Text>);
  FIELD(slots, Ref<OrnamentSlotManager>);
  FIELD(ornamentSceneButton, Ref<Button>);
  RECORD_END
public:
  static constexpr int32_t PercentageFontSize = 24;
  void OnCreate() override;
  void SetView(const CharacterMaster& idol);

private:
  int64_t characterId = 0;
};

class StatusPanelSkillText : public Component {
  DECLARE_COMPONENT(StatusPanelSkillText, Component)
  FIELD(leaderSkillNameText, Ref<ovo::StreamingText>);
  FIELD(leaderSkillDescriptionText, Ref<ovo::StreamingText>);
  FIELD(leaderLockPanelObj, Ref<Object>);
  FIELD(memberSkillNameText, Ref<ovo::StreamingText>);
  FIELD(memberSkillDescriptionText, Ref<ovo::StreamingText>);
  RECORD_END
public:
  void SetView(const ovo::ICardSkillSummary& leader, const ovo::ICardSkillSummary& member, bool isLeaderSkillLocked);
};
