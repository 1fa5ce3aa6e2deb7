#pragma once
// What the player brings along to one battle of the media jack: things that make the unit stronger, and a boost.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "events/board/JackMasters.h"
#include "player/RewardIcon.h"
#include "ui/popups/PopupBase.h"

struct JackGimmickChoice {
  int32_t AtkId = 0, HpId = 0;                  // 0: none
  static int64_t EffectOf(int32_t gimmickId);   // percent
  static int64_t PriceOf(int32_t gimmickId);
  int64_t Cost() const { return PriceOf(AtkId) + PriceOf(HpId); }
};

class JackBattleGimmickItem : public Component {
  DECLARE_COMPONENT(JackBattleGimmickItem, Component)
  FIELD(icon, Ref<ItemIcon>);
  FIELD(label, Ref<Text>);
  FIELD(effect, Ref<Text>);
  FIELD(money, Ref<Text>);
  RECORD_END
public:
  void SetData(const JackBattleGimmickMaster& row);
};

// One of a kind of things, or none of them.
class JackBattleGimmickButtonGroup : public Component {
  DECLARE_COMPONENT(JackBattleGimmickButtonGroup, Component)
  FIELD(noneButton, Ref<Toggle>);
  FIELD(itemNodeBase, Ref<Toggle>);
  RECORD_END
public:
  void Initialize(JackBattleGimmickMaster::Kind kind, int32_t selectGimmickId, std::function<void(int32_t gimmickId)> onChange);
};

class JackBattleGimmickMenuPopup : public ValuePopupBase<JackBattleGimmickMenuPopup, std::optional<JackGimmickChoice>> {
  DECLARE_COMPONENT(JackBattleGimmickMenuPopup, ValuePopupBase<JackBattleGimmickMenuPopup, std::optional<JackGimmickChoice>>)
  FIELD(atkGroup, Ref<JackBattleGimmickButtonGroup>);
  FIELD(hpGroup, Ref<JackBattleGimmickButtonGroup>);
  FIELD(ownGold, Ref<Text>);
  FIELD(cost, Ref<Text>);
  FIELD(shortage, Ref<Object>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  void SetData(JackGimmickChoice selected);

private:
  void UpdateCost();
  JackGimmickChoice choice;
};

// Opens that menu, and shows what was chosen.
class JackBattleGimmickButton : public Component {
  DECLARE_COMPONENT(JackBattleGimmickButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(atkItemImage, Ref<ItemIcon>);
  FIELD(hpItemImage, Ref<ItemIcon>);
  RECORD_END
public:
  JackGimmickChoice Choice;
  void Initialize(std::function<void(const JackGimmickChoice&)> newOnDecide);

private:
  Task<> ChooseAsync();
  std::function<void(const JackGimmickChoice&)> onDecide;
};

// Whether a point of the event's stamina is spent on the battle, which then brings more.
ENUMERATION(JackBattleStart, int32_t, None = 0, Free = 1, Consume = 2, Recovery = 3)
class JackBoostConsumeSelectPopup : public ValuePopupBase<JackBoostConsumeSelectPopup, JackBattleStart> {
  DECLARE_COMPONENT(JackBoostConsumeSelectPopup, ValuePopupBase<JackBoostConsumeSelectPopup, JackBattleStart>)
  FIELD(pointChangeText, Ref<Text>);
  FIELD(consumeBattleButton, Ref<Button>);
  FIELD(freeBattleButton, Ref<Button>);
  FIELD(recoveryButton, Ref<Button>);
  RECORD_END
public:
  void SetData(int64_t currentBoost);
};
