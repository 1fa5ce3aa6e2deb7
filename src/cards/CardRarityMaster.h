#pragma once
#include "Types.h"
#include "engine/core/Math.h"
#include "storage/MasterBase.h"

struct CardRarityMaster : MasterBase<CardRarityMaster> {
  RECORD(CardRarityMaster, Engine::NoBase)
  FIELD(RarityId, int32_t) = 0;
  FIELD(RarityName, std::string);
  FIELD(RarityAbbreviation, std::string);
  FIELD(RarityGroupId, int32_t) = 0;
  FIELD(Grade, int32_t) = 0;
  FIELD(MaxLevel, int32_t) = 0;
  FIELD(BreakMaxLevel, int32_t) = 0;
  FIELD(ExpCoefficient, float) = 0;
  FIELD(IntimateCoefficient, float) = 0;        // how much a point of intimacy adds to HP and ATK
  FIELD(SalesPrice, int32_t) = 0;
  FIELD(SparkleGaugeNum, int32_t) = 0;
  FIELD(TargetSparkleGaugeId, int32_t) = 0;
  FIELD(ComboBonus, int32_t) = 0;
  FIELD(SellPointId, int32_t) = 0;              // the points that selling such a card gives beside the money
  FIELD(SellPointAmount, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &CardRarityMaster::RarityId;
  bool IsSpecial() const { return Grade == 2; }                 // has the superior intimacy gauge as well
  std::string GetRarityName(bool isStarRarity) const;
};

namespace CardRarityExtention {

inline constexpr int SortWeightForGPlus = -2, SortBaseRarityOffset = 10, SortWeighForStarRarity = 1;

struct OrderOptions {
  bool isStarRarity = false;
  bool isDistinguishPlus = true;         // else a GoldPlus card stands among the Gold ones
};
// The key by which rarities are sorted.
int GetOrder(Rarity rarity, OrderOptions options = {});
constexpr bool IsBronzeColor(Rarity r) { return r == Rarity::Bronze || r == Rarity::BronzeS; }
constexpr bool IsSilverColor(Rarity r) { return r == Rarity::Silver || r == Rarity::SilverS; }
constexpr bool IsGoldColor(Rarity r) { return r >= Rarity::Gold && r <= Rarity::GoldPlusS; }
constexpr bool IsPlatinumColor(Rarity r) { return r == Rarity::Platinum || r == Rarity::PlatinumS; }
constexpr bool IsBirthdayColor(Rarity r) { return r == Rarity::Birthday || r == Rarity::BirthdayS; }
constexpr bool IsMoreThanOrEqualGold(Rarity r) { return r >= Rarity::Gold && r <= Rarity::BirthdayS; }
constexpr bool IsMoreThanOrEqualPlatinum(Rarity r) { return r >= Rarity::Platinum && r <= Rarity::BirthdayS; }
struct Colors {
  Engine::Color Light, Dark;
};
Colors ColorsOf(Rarity rarity);                 // the metal by which it is known
bool IsAutoLockTarget(Rarity rarity);           // above the border that the player has set in the options

}
