#pragma once
// The unit that fights, on the screens before a battle; another one is chosen here, or changed in the editor.
//
//   <use template="Unit/Change" name="Unit"/>          co_await unit->InitializeAsync(BattleStageType::ScoutBattle);
#include "battle/CardBattleMasters.h"
#include "cards/CardIcon.h"
#include "engine/scene/ui/Button.h"
#include "net/messages/Unit.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

// A unit's name, its first group and what it is worth.
class BattleUnitView : public Component {
  DECLARE_COMPONENT(BattleUnitView, Component)
  FIELD(unitName, Ref<Text>);
  FIELD(totalAtk, Ref<Text>);
  FIELD(totalHp, Ref<Text>);
  FIELD(bonusAtk, Ref<Text>);                   // what the current event adds; seen where it does
  FIELD(bonusHp, Ref<Text>);
  FIELD(cardIcons, std::vector<Ref<CardIcon>>);
  RECORD_END
public:
  Task<> RenderAsync(NetworkModel::UserUnitNetworkModel unit, BattleStageType type);
};

class UnitChangeFrame : public Component {
  DECLARE_COMPONENT(UnitChangeFrame, Component)
  FIELD(view, Ref<BattleUnitView>);
  FIELD(unitChangeButton, Ref<Button>);
  FIELD(unitEditButton, OptionalRef<Button>);
  RECORD_END
public:
  std::function<void()> OnUnitChange;
  Task<> InitializeAsync(BattleStageType newType);

private:
  Task<> ChangeAsync();
  BattleStageType type = BattleStageType::ScoutBattle;
};

struct UnitChangeListData : IFlexibleSizeListData {
  UnitChangeListData(NetworkModel::UserUnitNetworkModel unit, BattleStageType type, std::function<void()> onDecide)
    : Data(std::move(unit)), BattleType(type), OnDecide(std::move(onDecide)) {}
  NetworkModel::UserUnitNetworkModel Data;
  BattleStageType BattleType;
  std::function<void()> OnDecide;
};

class UnitChangeNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(UnitChangeNode, ScrollListNodeBase)
  FIELD(view, Ref<BattleUnitView>);
  FIELD(selectedObj, Ref<Object>);              // this one fights already
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

private:
  Task<> DecideAsync();
};

class UnitChangePopup : public PopupBase<UnitChangePopup> {
  DECLARE_COMPONENT(UnitChangePopup, PopupBase<UnitChangePopup>)
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  void MakeUnitList(BattleStageType type);
};
