#pragma once
// How a card grows beyond its level: sparkle gauges open levels, potential gauges open bonuses and types, intimacy raises
// its statuses, and stock cards are what lessons use up.
#include "Types.h"
#include "storage/MasterBase.h"

// The highest level that the experience reaches; 0 when it reaches none.
template<class Rows> int32_t LevelReached(Rows&& rows, int64_t exp) {
  int32_t level = 0;
  for (auto row : rows)
    if (row->AccumulateExp <= exp) level = std::max(level, row->Level);
  return level;
}

// ---- sparkle

struct CardSparkleMaster : MasterBase<CardSparkleMaster> {
  RECORD(CardSparkleMaster, Engine::NoBase)
  FIELD(RarityId, int64_t) = 0;
  FIELD(SparkleGaugeId, int64_t) = 0;
  RECORD_END

  static std::vector<::SparkleGaugeId> GetSparkleGaugeIdList(Rarity rarity);
};

struct CardSparkleLevelMaster : MasterBase<CardSparkleLevelMaster> {
  RECORD(CardSparkleLevelMaster, Engine::NoBase)
  FIELD(RarityId, int32_t) = 0;
  FIELD(SparkleGaugeId, int32_t) = 0;
  FIELD(Level, int32_t) = 0;
  FIELD(NecessaryExp, int32_t) = 0;             // from the level below
  FIELD(AccumulateExp, int32_t) = 0;            // in all
  RECORD_END

  static const CardSparkleLevelMaster* GetByPK(int64_t level, int64_t rarityId, int64_t sparkleGaugeId);
  static std::vector<const CardSparkleLevelMaster*> GetSparkleLevelMasters(Rarity rarity, ::SparkleGaugeId gauge);
  static int32_t GetLevel(int64_t rarityId, ::SparkleGaugeId gauge, int64_t exp);
};

// ---- potential

struct CardPotentialContentMaster : MasterBase<CardPotentialContentMaster> {
  RECORD(CardPotentialContentMaster, Engine::NoBase)
  FIELD(CardId, int64_t) = 0;
  FIELD(GaugeId, int64_t) = 0;
  FIELD(Type, int32_t) = 0;
  FIELD(SubType, int32_t) = 0;                  // the CardType that a SubType gauge gives
  RECORD_END

  PotentialGaugeType GaugeType() const { return static_cast<PotentialGaugeType>(Type); }
  static const CardPotentialContentMaster* GetByPK(int64_t cardId, int64_t gaugeId);
  static std::span<const CardPotentialContentMaster* const> GetByCardId(int64_t cardId) {
    return AllBy<&CardPotentialContentMaster::CardId>(cardId);
  }
  // Those that items raise: all but the star rarity.
  static std::vector<const CardPotentialContentMaster*> GetItemProducePotentialContents(int64_t cardId);
};

struct CardPotentialGaugeMaster : MasterBase<CardPotentialGaugeMaster> {
  MEMBER_ENUMERATION(RarityGroupType, int32_t, Bronze = 1, Silver = 2, Gold = 3, GoldPlus = 4, Platinum = 5, Birthday = 6)
  RECORD(CardPotentialGaugeMaster, Engine::NoBase)
  FIELD(GaugeId, int32_t) = 0;
  FIELD(RarityGroupId, int32_t) = 0;
  FIELD(NecessaryPoint, int32_t) = 0;           // fills it
  FIELD(NecessaryLevel, int32_t) = 0;           // the card's level from which the full gauge counts
  FIELD(BonusHp, int32_t) = 0;
  FIELD(BonusAtk, int32_t) = 0;
  RECORD_END

  RarityGroupType RarityGroup() const { return static_cast<RarityGroupType>(RarityGroupId); }
  static constexpr auto PrimaryKey = &CardPotentialGaugeMaster::GaugeId;
  static std::vector<const CardPotentialGaugeMaster*> GetByRarityGroupType(RarityGroupType type);
};

// One of the things that raising a gauge costs, as a reward.
struct CardPotentialResourceMaster : MasterBase<CardPotentialResourceMaster> {
  RECORD(CardPotentialResourceMaster, Engine::NoBase)
  FIELD(GaugeId, int32_t) = 0;
  FIELD(ResourceType, int32_t) = 0;
  FIELD(ResourceId, int32_t) = 0;
  FIELD(ResourceNum, int32_t) = 0;
  RECORD_END

  static std::span<const CardPotentialResourceMaster* const> GetAllByGaugeId(int64_t gaugeId) {
    return AllBy<&CardPotentialResourceMaster::GaugeId>(gaugeId);
  }
};

// ---- stock cards

// What Target means depends on the role: the sparkle gauge it feeds, or the rarity of the cards it serves.
struct CardStockMaster : MasterBase<CardStockMaster> {
  RECORD(CardStockMaster, Engine::NoBase)
  FIELD(Role, int32_t) = 0;
  FIELD(CardId, int32_t) = 0;
  FIELD(Target, int32_t) = 0;
  FIELD(TypeRestriction, int32_t) = 0;          // 0 for any
  FIELD(CharacterRestriction, int32_t) = 0;
  FIELD(Required, int32_t) = 0;                 // cards for one use
  FIELD(Exp, int32_t) = 0;                      // that one card gives
  RECORD_END

  static const CardStockMaster* GetByPK(CardRole role, int32_t cardId, int32_t target);
  static std::vector<const CardStockMaster*> GetSpecifiedRoleCardStockMasters(CardRole role);
  static SparkleGaugeId GetSparkleGaugeId(int32_t cardId);
  static const CardStockMaster* GetStarLessonCard(Rarity rarity, int32_t characterId);
};

// ---- intimacy

struct IntimateGaugeMaster : MasterBase<IntimateGaugeMaster> {
  RECORD(IntimateGaugeMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(MaxIntimatePoint, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;               // for filling it
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &IntimateGaugeMaster::Id;
};

struct IntimateRarityMaster : MasterBase<IntimateRarityMaster> {
  RECORD(IntimateRarityMaster, Engine::NoBase)
  FIELD(RarityId, int32_t) = 0;
  FIELD(IntimateGaugeIds, std::string);         // with commas between them: the inferior gauge, then the superior one
  RECORD_END

  static constexpr auto PrimaryKey = &IntimateRarityMaster::RarityId;
  std::vector<int32_t> GetIntimateGaugeIdsToInt() const;
  // None for a gauge without a row; an empty list for a rarity without one.
  static std::vector<const IntimateGaugeMaster*> GetIntimateGaugeMastersByRarity(int64_t rarityId);
};
