/*
 * Answers questions about level curves from the master tables: what a level costs in all, what it
 * gives, and how much of the way to the next one is done. A personal level is found from the
 * character to her group and from there to the group's rows; the total level has a single curve.
 * Points passed in count from the start, so both rate functions first take off the sum for the
 * present level.
 */
#include "AuraLevelMasters.h"
#include "foundation/text/Format.h"
#include "storage/SystemConfigMaster.h"

const AuraPersonalLevelGroupMaster* AuraPersonalLevelGroupMaster::GetByCharacterId(int32_t characterId) {
  return FindBy<&AuraPersonalLevelGroupMaster::CharacterId>(CompatibleMaster::ConvertToOriginalId(characterId));
}

const AuraPersonalLevelMaster* AuraPersonalLevelMaster::GetByPK(int64_t level, int64_t group) {
  for (auto row : AllBy<&AuraPersonalLevelMaster::Group>(group))
    if (row->Level == level) return row;
  return nullptr;
}

const AuraPersonalLevelMaster* AuraPersonalLevelMaster::GetByLevelAndCharacterId(int64_t level, int32_t characterId) {
  auto group = AuraPersonalLevelGroupMaster::GetByCharacterId(characterId);
  return group ? GetByPK(level, group->Group) : nullptr;
}

// The level's own row counts too, and the order of the rows does not matter. With costs of 0, 100
// and 150 for levels 1 to 3, level 3 gives 250.
int32_t AuraPersonalLevelMaster::AccumulateExp() const {
  int32_t sum = 0;
  for (auto row : AllBy<&AuraPersonalLevelMaster::Group>(Group))
    if (row->Level <= Level) sum += row->NecessaryExp;
  return sum;
}

// Compared within the group only, so curves may end at different levels.
bool AuraPersonalLevelMaster::IsMax() const {
  return std::ranges::none_of(AllBy<&AuraPersonalLevelMaster::Group>(Group), [this](auto row) { return row->Level > Level; });
}

// A next level that costs nothing, or that the table lacks, has been reached.
static float Rate(int32_t gained, int32_t necessary) { return necessary ? static_cast<float>(gained) / static_cast<float>(necessary) : 1; }

// If level 2 is reached at 100 points and level 3 costs 150 more, 160 points give 60 / 150 = 0.4.
// Below level 1 the rate is 0; a missing row, as after the last level, gives 1.
float AuraPersonalLevelMaster::GetRateForNextLevel(int32_t nowLevel, int32_t nowPoint, int32_t groupId) {
  if (nowLevel < 1) return 0;
  auto now = GetByPK(nowLevel, groupId), next = GetByPK(nowLevel + 1, groupId);
  return !now || !next ? 1 : Rate(nowPoint - now->AccumulateExp(), next->NecessaryExp);
}

std::string AuraPersonalLevelMaster::GetIconFileName(AuraLvBonusType type) const {
  return Format(type == AuraLvBonusType::Atk ? "icon_aura_lv_bonus_atk_{0:000}.png" : "icon_aura_lv_bonus_hp_{0:000}.png", GetBonus(type));
}
std::string AuraPersonalLevelMaster::GetBonusName(AuraLvBonusType type) const {
  return Format(type == AuraLvBonusType::Atk ? "ATK+{0}%上昇ボーナス" : "HP+{0}%上昇ボーナス", GetBonus(type));
}

int32_t AuraTotalLevelMaster::GetMaxLevel() {
  int32_t max = 0;
  for (auto& row : Load()) max = std::max(max, row.Level);
  return max;
}

int32_t AuraTotalLevelMaster::GetTotalNecessaryExp(int64_t auraLevel) {
  int32_t sum = 0;
  for (auto& row : Load())
    if (row.Level <= auraLevel) sum += row.NecessaryExp;
  return sum;
}

// After the last level the sum stops growing, so whoever has all the points gets 0 and not a
// negative number.
int64_t AuraTotalLevelMaster::CalculateNextExp(int64_t nowLevel, int64_t nowPoint) {
  return std::max<int64_t>(GetTotalNecessaryExp(nowLevel + 1) - nowPoint, 0);
}

float AuraTotalLevelMaster::GetRateForNextLevel(int32_t nowLevel, int32_t nowPoint) {
  auto next = nowLevel < GetMaxLevel() ? GetByPk(nowLevel + 1) : nullptr;
  return next ? Rate(nowPoint - GetTotalNecessaryExp(nowLevel), next->NecessaryExp) : 1;
}
