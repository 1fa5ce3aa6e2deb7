/*
 * Sets the values of the reply against those in CharacterRepository. If the repository already
 * held the reply, the gains would come out as zero.
 */
#include "AuraStatus.h"
#include "cards/AuraLevelMasters.h"

int64_t AuraStatusData::Total::NecessaryExp() const { return AuraTotalLevelMaster::CalculateNextExp(Level, Point); }
float AuraStatusData::Total::NextLevel() const { return AuraTotalLevelMaster::GetRateForNextLevel(Level, Point); }

AuraStatusData::AuraStatusData(const NetworkModel::ResultAuraStatusNetworkModel& reply, const std::vector<int32_t>& groupLeaders)
  : GroupLeaderCharacterIdList(groupLeaders), Rewards(reply.rewardList.begin(), reply.rewardList.end()) {
  auto& idols = Character::CharacterRepository::Instance();
  for (auto& [id, after] : reply.characters) {
    auto group = AuraPersonalLevelGroupMaster::GetByCharacterId(id);
    // Without a group there is no curve for her levels, so she is left out.
    if (!group) continue;
    auto& idol = CharacterList.emplace_back(CharacterAuraStatusData{.CharacterId = id, .Group = group->Group});
    if (auto before = idols.Get(id))
      idol.Before = {before->AuraPoint, before->AuraLevel, before->AuraLevelBonusHp, before->AuraLevelBonusAtk};
    // The values go in by position and must keep the field order of Status.
    idol.After = {
      after.auraPoint.value_or(0), after.auraLevel.value_or(0), after.auraLevelBonusHp.value_or(0), after.auraLevelBonusAtk.value_or(0)};
  }
  // False sorts before true, hence the negation for leaders. Gains of 30 and 50 become -30 and
  // -50, which puts 50 first; ties keep their order.
  std::ranges::stable_sort(CharacterList, {}, [this](auto& idol) { return std::pair(!IsLeader(idol.CharacterId), -idol.GetAuraPoint()); });

  // Without a user in the reply both stay equal, and no total level up is played.
  Before = After = {.Level = std::max(idols.AuraTotalLevel, 1), .Point = idols.AuraTotalPoint};
  if (reply.user) After = {.Level = reply.user->totalLevel, .Point = reply.user->totalPoint};
  for (auto& reward : Rewards)
    if (reward.Type == RewardType::Episode) OpenedScenarioIds.push_back(reward.Id);
}
