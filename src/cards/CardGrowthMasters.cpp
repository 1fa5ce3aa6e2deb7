/*
 * Looks up rows of the tables behind card growth: sparkle, potential, stock cards and intimacy.
 * Many keys span several columns, so a lookup typically takes the rows that share one column and
 * tests the others in a loop. Where a single row is asked for and none fits, the result is null;
 * lists come back empty.
 */
#include "CardGrowthMasters.h"
#include "foundation/text/StringExtension.h"
#include <ranges>

// ---- sparkle

std::vector<SparkleGaugeId> CardSparkleMaster::GetSparkleGaugeIdList(Rarity rarity) {
  // The leading :: means the enumeration, since within this class the plain name is the field.
  std::vector<::SparkleGaugeId> ids;
  for (auto row : AllBy<&CardSparkleMaster::RarityId>(static_cast<int64_t>(rarity)))
    ids.push_back(static_cast<::SparkleGaugeId>(row->SparkleGaugeId));
  return ids;
}

// The rows are tested only as the caller walks through them, after this function has returned;
// that is why the filter holds gaugeId by value.
static auto LevelsOf(int64_t rarityId, int64_t gaugeId) {
  return CardSparkleLevelMaster::AllBy<&CardSparkleLevelMaster::RarityId>(rarityId) |
    std::views::filter([=](auto row) { return row->SparkleGaugeId == gaugeId; });
}

const CardSparkleLevelMaster* CardSparkleLevelMaster::GetByPK(int64_t level, int64_t rarityId, int64_t sparkleGaugeId) {
  for (auto row : LevelsOf(rarityId, sparkleGaugeId))
    if (row->Level == level) return row;
  return nullptr;
}

std::vector<const CardSparkleLevelMaster*> CardSparkleLevelMaster::GetSparkleLevelMasters(Rarity rarity, ::SparkleGaugeId gauge) {
  // This can't be const: a filter view offers begin() only where it may change itself.
  auto rows = LevelsOf(static_cast<int64_t>(rarity), static_cast<int64_t>(gauge));
  return {rows.begin(), rows.end()};
}

int32_t CardSparkleLevelMaster::GetLevel(int64_t rarityId, ::SparkleGaugeId gauge, int64_t exp) {
  return LevelReached(LevelsOf(rarityId, static_cast<int64_t>(gauge)), exp);
}

// ---- potential

const CardPotentialContentMaster* CardPotentialContentMaster::GetByPK(int64_t cardId, int64_t gaugeId) {
  for (auto row : GetByCardId(cardId))
    if (row->GaugeId == gaugeId) return row;
  return nullptr;
}

std::vector<const CardPotentialContentMaster*> CardPotentialContentMaster::GetItemProducePotentialContents(int64_t cardId) {
  std::vector<const CardPotentialContentMaster*> rows;
  for (auto row : GetByCardId(cardId))
    if (row->GaugeType() != PotentialGaugeType::StarRarity) rows.push_back(row);
  return rows;
}

std::vector<const CardPotentialGaugeMaster*> CardPotentialGaugeMaster::GetByRarityGroupType(RarityGroupType type) {
  // The group comes from a method and not from a column, so each row is tested.
  return FindAll([=](auto& row) { return row.RarityGroup() == type; });
}

// ---- stock cards

const CardStockMaster* CardStockMaster::GetByPK(CardRole role, int32_t cardId, int32_t target) {
  // What Target means depends on the role, a gauge for a SparkleJoker but a rarity for a
  // StarLessonPartner, so it must be compared together with the role.
  for (auto row : AllBy<&CardStockMaster::CardId>(cardId))
    if (row->Role == static_cast<int>(role) && row->Target == target) return row;
  return nullptr;
}

std::vector<const CardStockMaster*> CardStockMaster::GetSpecifiedRoleCardStockMasters(CardRole role) {
  auto rows = AllBy<&CardStockMaster::Role>(static_cast<int64_t>(role));
  return {rows.begin(), rows.end()};
}

// The role is tested before the cast, because Target is a gauge only in SparkleJoker rows. The
// first such row decides; a card without one gives None.
SparkleGaugeId CardStockMaster::GetSparkleGaugeId(int32_t cardId) {
  for (auto row : AllBy<&CardStockMaster::CardId>(cardId))
    if (row->Role == static_cast<int>(CardRole::SparkleJoker)) return static_cast<SparkleGaugeId>(row->Target);
  return SparkleGaugeId::None;
}

// Here Target holds the rarity, and the character must match exactly: a row for somebody else is
// no substitute.
const CardStockMaster* CardStockMaster::GetStarLessonCard(Rarity rarity, int32_t characterId) {
  for (auto row : AllBy<&CardStockMaster::Role>(static_cast<int64_t>(CardRole::StarLessonPartner)))
    if (row->Target == static_cast<int>(rarity) && row->CharacterRestriction == characterId) return row;
  return nullptr;
}

// ---- intimacy

std::vector<int32_t> IntimateRarityMaster::GetIntimateGaugeIdsToInt() const { return StringExtension::ToInts(IntimateGaugeIds); }

// The row keeps its gauge ids as one text, which is split into numbers and looked up one by one,
// so the gauges follow the order of those numbers. An unknown rarity gives an empty list.
std::vector<const IntimateGaugeMaster*> IntimateRarityMaster::GetIntimateGaugeMastersByRarity(int64_t rarityId) {
  std::vector<const IntimateGaugeMaster*> gauges;
  if (auto row = GetByPK(rarityId))
    for (int32_t id : row->GetIntimateGaugeIdsToInt()) gauges.push_back(IntimateGaugeMaster::GetByPK(id));
  return gauges;
}
