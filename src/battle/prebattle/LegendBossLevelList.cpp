/*
 * Builds the list of a legend's levels from the enemies of one area and draws each row by its
 * state. A tap on a row hands that level's data to the caller's callback.
 */
#include "LegendBossLevelList.h"

void LegendBossLevelScrollListNode::UpdateData() {
  auto& data = *Data<LegendBossLevelListData>();
  levelValueText->SetText(std::to_string(data.Enemy->Level));
  challengingObject->SetActive(!data.IsCleared && !data.IsLocked);
  clearedObject->SetActive(data.IsCleared);
  lockedObject->SetActive(data.IsLocked);
  cursor->SetActive(data.IsSelected);
}

void LegendBossLevelListManager::MakeList(
  int32_t areaId, int32_t nextLevel, std::function<void(const LegendBossLevelListData&)> onChangeLegendBoss) {
  for (auto enemy : CardBattleEnemyMaster::AllBy<&CardBattleEnemyMaster::AreaId>(areaId))
    levels.push_back(std::make_shared<LegendBossLevelListData>(*enemy, nextLevel));
  // An area without enemies gets no list, and the clamp below needs at least one entry.
  if (levels.empty()) return;
  // A tap reports an index into this vector, so the order must be settled before the list is made.
  std::ranges::sort(levels, {}, [](auto& level) { return level->Enemy->Level; });
  // Levels count from 1, indices from 0: with ten levels, a next level of 4 starts at index 3, and
  // 11 is held at 9.
  int start = std::clamp(nextLevel - 1, 0, static_cast<int>(levels.size()) - 1);
  scrollList->OnTapNode().Subscribe(
    *this, [this, onChangeLegendBoss = std::move(onChangeLegendBoss)](int index) { onChangeLegendBoss(*levels[index]); });
  scrollList->MakeList(levels, start);
}

DEFINE_COMPONENT(LegendBossLevelScrollListNode)
DEFINE_COMPONENT(LegendBossLevelListManager)
