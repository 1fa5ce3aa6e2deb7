/*
 * Works out the area of a day, the price of a battle and the top level of an area from the master
 * rows.
 */
#include "CardBattleMasters.h"

// With Sunday as 0, Monday gives (1 + 6) % 7 + 1 = 1 and Sunday gives 7.
int32_t CardBattleAreaMaster::AreaOf(const DateTime& day) { return (day.dayOfWeek + 6) % 7 + 1; }     // Monday is the first

int32_t CardBattleCostMaster::GetCost(BattleStageType stageType, int32_t difficulty) {
  auto areaType = static_cast<int32_t>(stageType) + 1;
  auto row = GetByPK(areaType, difficulty);
  // A row for the exact difficulty wins over the general one; with neither, the battle costs 0.
  if (!row) row = GetByPK(areaType, 0);
  return row ? row->Cost : 0;
}

int32_t CardBattleEnemyMaster::GetMaxLevel(int64_t areaId) {
  int32_t highest = 0;
  for (auto row : AllBy<&CardBattleEnemyMaster::AreaId>(areaId)) highest = std::max(highest, row->Level);
  return highest;
}
