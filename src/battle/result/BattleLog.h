#pragma once
// A battle in words: both units, what made them stronger, and every turn. It can be taken along as plain text.
#include "battle/scene/BattleRecord.h"
#include "cards/CardIcon.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/Panels.h"

namespace BattleLog {

// What one part of the log says, and what of it is copied. Without words it is left out.
struct Section {
  std::string Words, Copy;
};
Section Bonuses(const NetworkModel::BattleResult& battle);
Section Combos(const NetworkModel::BattleResult& battle);
Section Turns(const NetworkModel::BattleResult& battle);
std::string CopyOfStatus(const NetworkModel::BattleResult& battle);

}

class BattleLogCard : public Component {
  DECLARE_COMPONENT(BattleLogCard, Component)
  FIELD(icon, Ref<CardIcon>);
  FIELD(cardNameText, Ref<Text>);
  FIELD(hpText, Ref<Text>);
  FIELD(atkText, Ref<Text>);
  RECORD_END
public:
  void SetData(const NetworkModel::BattleCardNetworkModel& card, const NetworkModel::UnitNetworkModel& unit);
};

class BattleLogStatus : public Component {
  DECLARE_COMPONENT(BattleLogStatus, Component)
  FIELD(unitHpText, Ref<Text>);
  FIELD(unitAtkText, Ref<Text>);
  FIELD(cardBase, Ref<BattleLogCard>);
  RECORD_END
public:
  void Initialize(const NetworkModel::UnitNetworkModel& unit);
};

class BattleLogPopup : public PopupBase<BattleLogPopup> {
  DECLARE_COMPONENT(BattleLogPopup, PopupBase<BattleLogPopup>)
  FIELD(copyToClipboardButton, Ref<Button>);
  FIELD(statuses, std::vector<Ref<BattleLogStatus>>);          // of the player and of the enemy
  FIELD(texts, std::vector<Ref<Text>>);                          // bonuses, combos, turns
  FIELD(menus, std::vector<Ref<Object>>);                        // that hold them
  RECORD_END
public:
  void Initialize(const NetworkModel::BattleResult& battle);
  static Task<> OpenAsync(std::shared_ptr<const NetworkModel::BattleResult> battle);

private:
  std::string clipboardText;
};
