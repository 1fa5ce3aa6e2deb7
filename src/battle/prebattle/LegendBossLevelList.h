#pragma once
// The ladder of a legend: what is beaten, the level to be fought now, and those that wait. Any of them can be looked at.
#include "battle/CardBattleMasters.h"
#include "foundation/Basics.h"
#include "ui/lists/TappableScrollList.h"

struct LegendBossLevelListData : IFlexibleSizeListData {
  LegendBossLevelListData(const CardBattleEnemyMaster& enemy, int32_t nextLevel)
    : Enemy(&enemy), IsCleared(enemy.IsCleared(nextLevel)), IsLocked(enemy.IsLocked(nextLevel)) {}
  const CardBattleEnemyMaster* Enemy;
  bool IsCleared, IsLocked;
};

class LegendBossLevelScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(LegendBossLevelScrollListNode, ScrollListNodeBase)
  FIELD(levelValueText, Ref<Text>);
  FIELD(challengingObject, Ref<Object>);
  FIELD(clearedObject, Ref<Object>);
  FIELD(lockedObject, Ref<Object>);
  FIELD(cursor, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class LegendBossLevelListManager : public Component {
  DECLARE_COMPONENT(LegendBossLevelListManager, Component)
  FIELD(scrollList, Ref<ovo::Component::SingleSelectableScrollList>);
  RECORD_END
public:
  void MakeList(int32_t areaId, int32_t nextLevel, std::function<void(const LegendBossLevelListData&)> onChangeLegendBoss);

private:
  std::vector<std::shared_ptr<LegendBossLevelListData>> levels;
};
