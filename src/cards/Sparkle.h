/*
 * Holds the experience of each gauge and derives levels from it on demand, so an update of the
 * experience needs no further step.
 */
#pragma once
// Sparkle: each level of a card's sparkle gauges opens one more level of the card.
#include "CardGrowthMasters.h"

namespace ovo::Idol {

class IdolSparkleLevelModel {
public:
  IdolSparkleLevelModel(std::vector<const CardSparkleLevelMaster*> levels, int64_t exp);
  int32_t MaxSparkleLevel = 0;
  int64_t MaxAccumulateSparkleExp = 0, AccumulateSparkleExp = 0;
  int32_t CurrentSparkleLevel() const { return LevelReached(levels, AccumulateSparkleExp); }
  bool IsLevelMax() const { return CurrentSparkleLevel() == MaxSparkleLevel; }
  float CurrentExpProgress() const;
  // Takes the new total, not a gain; what exceeds the cap is dropped.
  void UpdateAccumulateSparkleExp(int64_t exp) { AccumulateSparkleExp = std::min(exp, MaxAccumulateSparkleExp); }

private:
  std::vector<const CardSparkleLevelMaster*> levels;
};

class IdolSparkleModel {
public:
  using ExpMap = Engine::OrderedMap<SparkleGaugeId, int64_t>;
  IdolSparkleModel(Rarity rarity, const ExpMap& sparkleExps);
  // Copies of the model point to the same level objects, so an update through one shows in the
  // other.
  Engine::OrderedMap<SparkleGaugeId, std::shared_ptr<IdolSparkleLevelModel>> SparkleLevelModelMap;
  int32_t MaxSparkleCount = 0;
  int32_t CurrentSparkleCount() const;
  bool IsCountMax() const { return CurrentSparkleCount() == MaxSparkleCount; }
  void UpdateSparkleExp(const ExpMap& sparkleExps);
};

}
