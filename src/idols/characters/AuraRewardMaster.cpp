/*
 * Turns the flat table of aura rewards into one model for each level, and gives letters their look
 * elsewhere in the game. GetAllByCharacterId gathers the rows of an idol by level, sorts the
 * rewards inside each level and adds the percentages from the personal level table. The level over
 * all idols runs through the same path under TotalId, but gets no such bonuses. At start a
 * function is hung into Hooks::rewardLook, so that a letter can be named after its sender.
 */
#include "AuraRewardMaster.h"
#include "cards/AuraLevelMasters.h"
#include "engine/core/OrderedMap.h"
#include "player/Hooks.h"
#include "storage/SystemConfigMaster.h"
#include "ui/sorting/SortModel.h"

namespace AuraRewards {

// A letter is known by who wrote it.
static std::optional<Hooks::RewardLook> LookOfLetter(int64_t id) {
  auto reward =
    AuraRewardMaster::Find([id](auto& row) { return row.RewardType == static_cast<int64_t>(RewardType::Mail) && row.RewardId == id; });
  // The reward row is the link from a letter to its idol. A letter that no row gives, or whose
  // idol is not found, ends in nullopt.
  auto idol = reward ? CharacterMaster::GetByPK(static_cast<int32_t>(reward->CharacterId)) : nullptr;
  return idol ? std::optional(Hooks::RewardLook{idol->FirstName + "からのお手紙"}) : std::nullopt;
}
AT_START { Hooks::rewardLook[RewardType::Mail] = LookOfLetter; }

static int Order(const RewardData& reward) {
  switch (reward.Type) {
    case RewardType::Episode: return 0;
    case RewardType::Mail: return 1;
    case RewardType::Ornament: return 2;
    default: return 3;
  }
}

static std::vector<AuraLevelBonusData> BonusesOf(int32_t originalId, int64_t level) {
  std::vector<AuraLevelBonusData> bonuses;
  auto row = AuraPersonalLevelMaster::GetByLevelAndCharacterId(level, originalId);
  auto idol = CharacterMaster::GetByPK(originalId);
  if (!row || !idol) return bonuses;
  // Attack comes before HP, and a bonus of 0 gets no entry, so a level holds none, one or two.
  for (auto type : {AuraLvBonusType::Atk, AuraLvBonusType::Hp})
    if (row->GetBonus(type) > 0)
      bonuses.push_back({row->GetIconFileName(type), "「" + idol->CharacterName + "」\n" + row->GetBonusName(type), row->GetBonus(type)});
  return bonuses;
}

}

std::vector<AuraLevelRewardModel> AuraRewardMaster::GetAllByCharacterId(int64_t characterId) {
  auto idol = CharacterMaster::GetByPK(characterId);
  auto segment = idol ? idol->SegmentType() : IdolSegmentType::Total;
  // The rewards are stored under the original idol, so a variant's id has to be converted before
  // the lookup. The segment above still comes from the id that was asked for.
  auto originalId = characterId == TotalId ? 0 : CompatibleMaster::ConvertToOriginalId(static_cast<int32_t>(characterId));
  Engine::OrderedMap<int64_t, AuraLevelRewardModel> levels;
  for (auto row : AllBy<&AuraRewardMaster::CharacterId>(originalId)) {
    // The first row of a level creates its model and later rows add to it: two rows of level 3 and
    // one of level 5 give two models, with two rewards and one.
    auto& level = levels[row->Level];
    level.Level = row->Level;
    level.Segment = segment;
    level.Rewards.emplace_back(*row);
  }
  std::vector<AuraLevelRewardModel> models;
  for (auto& [number, level] : levels) {
    SortByKey(level.Rewards, true, AuraRewards::Order);
    if (originalId != TotalId) level.AuraLevelBonusDatas = AuraRewards::BonusesOf(originalId, number);
    models.push_back(std::move(level));
  }
  return models;
}

std::vector<int32_t> AuraRewardMaster::GetRewardCharacterIdList() {
  std::vector<int32_t> ids;
  // Keeps the order of first appearance: rows for 0, 7, 7, 3 give 7, 3.
  for (auto& row : Load())
    if (row.CharacterId != TotalId && !std::ranges::count(ids, row.CharacterId)) ids.push_back(static_cast<int32_t>(row.CharacterId));
  return ids;
}
