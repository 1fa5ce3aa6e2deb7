#pragma once
// Whom to meet in an area: the same rivals, harder from row to row. A row that is tapped once more leads to the battle.
#include "battle/BattlePanel.h"
#include "device/characters/StandingIdol.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"

struct AreaListData : IListData {
  explicit AreaListData(const CardBattleEnemyMaster& enemy)
    : Enemy(&enemy), CostCP(CardBattleCostMaster::GetCost(BattleStageType::ScoutBattle, enemy.Difficulty)) {}
  const CardBattleEnemyMaster* Enemy;
  int32_t CostCP;
};

class AreaListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(AreaListNode, ScrollListNodeBase)
  FIELD(title, Ref<Text>);
  FIELD(areaName, Ref<Text>);
  FIELD(costCpValue, Ref<Text>);
  FIELD(pickup, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class AreaSelectPopup : public PopupBase<AreaSelectPopup> {
  DECLARE_COMPONENT(AreaSelectPopup, PopupBase<AreaSelectPopup>)
  FIELD(cityName, Ref<Text>);
  FIELD(ssImage, Ref<RawImage>);                // the area's banner
  FIELD(list, Ref<SingleSelectableGridScrollList>);
  FIELD(background, Ref<RawImage>);
  FIELD(rival, Ref<StandingIdol>);
  FIELD(rewardListManager, Ref<BattleRewardListManager>);
  RECORD_END
public:
  static Task<> OpenAsync(int32_t areaId);
  void Initialize(int32_t areaId);

private:
  void OnPickup(const AreaListData& data);
  Task<> ChangeBackgroundAsync(std::string fileName);
  int request = 0;
};
