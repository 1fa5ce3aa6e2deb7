/*
 * Builds a card's sparkle gauges from the master rows of its rarity and adds up the levels they
 * have reached. Experience comes in per gauge and is capped at the highest total in its rows.
 * Level and progress are derived from it whenever asked.
 */
#include "Sparkle.h"

namespace ovo::Idol {

IdolSparkleLevelModel::IdolSparkleLevelModel(std::vector<const CardSparkleLevelMaster*> rows, int64_t exp) : levels(std::move(rows)) {
  for (auto row : levels) {
    MaxSparkleLevel = std::max(MaxSparkleLevel, row->Level);
    MaxAccumulateSparkleExp = std::max<int64_t>(MaxAccumulateSparkleExp, row->AccumulateExp);
  }
  // Must follow the loop: the cap is 0 until the rows are read.
  UpdateAccumulateSparkleExp(exp);
}

float IdolSparkleLevelModel::CurrentExpProgress() const {
  auto next = std::ranges::find_if(levels, [this](auto row) { return row->AccumulateExp > AccumulateSparkleExp; });
  if (IsLevelMax() || next == levels.end() || (*next)->NecessaryExp == 0) return 1;
  // Counts from where the level begins: a next row with AccumulateExp 300 and NecessaryExp 200
  // begins at 100, so 150 gives 50 / 200 = 0.25.
  int64_t gained = AccumulateSparkleExp - ((*next)->AccumulateExp - (*next)->NecessaryExp);
  return static_cast<float>(gained) / static_cast<float>((*next)->NecessaryExp);
}

static int64_t ExpOf(const IdolSparkleModel::ExpMap& exps, SparkleGaugeId gauge) {
  auto found = exps.find(gauge);
  return found == exps.end() ? 0 : found->second;
}

IdolSparkleModel::IdolSparkleModel(Rarity rarity, const ExpMap& exps) {
  for (auto gauge : CardSparkleMaster::GetSparkleGaugeIdList(rarity)) {
    auto level = std::make_shared<IdolSparkleLevelModel>(CardSparkleLevelMaster::GetSparkleLevelMasters(rarity, gauge), ExpOf(exps, gauge));
    MaxSparkleCount += level->MaxSparkleLevel;
    SparkleLevelModelMap[gauge] = std::move(level);
  }
}

int32_t IdolSparkleModel::CurrentSparkleCount() const {
  int32_t count = 0;
  for (auto& [gauge, level] : SparkleLevelModelMap) count += level->CurrentSparkleLevel();
  return count;
}

void IdolSparkleModel::UpdateSparkleExp(const ExpMap& exps) {
  // A gauge that exps leaves out falls back to 0.
  for (auto& [gauge, level] : SparkleLevelModelMap) level->UpdateAccumulateSparkleExp(ExpOf(exps, gauge));
}

}
