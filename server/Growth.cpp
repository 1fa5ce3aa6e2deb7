#include "Growth.h"
#include "Presents.h"
#include "Stories.h"
#include "cards/AuraLevelMasters.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "cards/CardRarityMaster.h"
#include "map/ReleaseConditionMaster.h"
#include <algorithm>

namespace Server {

using namespace NetworkModel;

static constexpr int64_t intimacyALive = 2;
static constexpr int32_t pointsOfLeaders = 30, pointsOfOthers = 20;

// One gauge after the other. Cards of a group share them; only an S card shows the second one.
static void GrowIntimacy(Call& call, const CardMaster& card, int64_t points, IntimateRewardNetworkModel& told, Acquisition& gains) {
  auto gauges = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card.RarityId);
  if (!card.HasIntimateGauge() || gauges.empty()) return;
  if (auto rarity = card.RarityMaster(); !rarity || !rarity->IsSpecial()) gauges.resize(1);
  auto& all = call.State<Cards>().intimates;
  auto known = std::ranges::find(all, card.GroupId, &IntimateNetworkModel::cardGroupId);
  auto& bond = known == all.end() ? all.emplace_back(IntimateNetworkModel{.cardGroupId = card.GroupId}) : *known;
  for (auto* gauge : gauges) {
    if (!gauge) continue;
    auto found = std::ranges::find(bond.intimateGaugeList, gauge->Id, &IntimateGaugeNetworkModel::intimateGaugeId);
    auto& now = found == bond.intimateGaugeList.end()
      ? bond.intimateGaugeList.emplace_back(IntimateGaugeNetworkModel{.intimateGaugeId = gauge->Id})
      : *found;
    auto& change = told.intimatePointList.emplace_back();
    change.intimateGaugeId = gauge->Id;
    change.beforeIntimatePoint = static_cast<int32_t>(now.intimatePoint);
    auto more = std::clamp<int64_t>(gauge->MaxIntimatePoint - now.intimatePoint, 0, points);
    points -= more;
    now.intimatePoint += more;
    change.intimatePoint = now.intimatePoint;
    if (more == 0 || now.intimatePoint < gauge->MaxIntimatePoint) continue;
    told.getRewardList.push_back({.rewardType = gauge->RewardType, .rewardId = gauge->RewardId, .rewardNum = gauge->RewardNum});
    GiveOrSend(call, static_cast<RewardType>(gauge->RewardType), gauge->RewardId, gauge->RewardNum, gains,
      card.CardName + "と、もっと仲よくなりました！");
  }
}

static void GrowAura(Call& call, const CardMaster& card, int32_t points, ResultAuraStatusNetworkModel& told) {
  auto& idols = call.State<Idols>();
  auto found = idols.list.find(card.CharacterId);
  if (found == idols.list.end() || !AuraPersonalLevelGroupMaster::GetByCharacterId(card.CharacterId)) return;
  auto& idol = found->second;
  auto level = std::max(idol.auraLevel.value_or(1), 1), total = idol.auraPoint.value_or(0) + points;
  for (auto next = AuraPersonalLevelMaster::GetByLevelAndCharacterId(level + 1, card.CharacterId); next && total >= next->AccumulateExp();
    next = AuraPersonalLevelMaster::GetByLevelAndCharacterId(level + 1, card.CharacterId)) {
    ++level;
    idol.auraLevelBonusAtk = idol.auraLevelBonusAtk.value_or(0) + next->Atk;
    idol.auraLevelBonusHp = idol.auraLevelBonusHp.value_or(0) + next->Hp;
  }
  idol.auraLevel = level;
  idol.auraPoint = total;
  told.characters[card.CharacterId] = idol;

  auto& all = idols.total;
  all.totalPoint += points;
  all.totalLevel = std::max(all.totalLevel, 1);
  while (all.totalLevel < AuraTotalLevelMaster::GetMaxLevel() &&
    all.totalPoint >= AuraTotalLevelMaster::GetTotalNecessaryExp(all.totalLevel + 1))
    ++all.totalLevel;
}

// Who has come so far tells more of herself.
static void OpenHerEpisodes(Call& call, ResLiveResult& answer) {
  auto isDue = [&](auto& episode) {
    auto idol = answer.aura->characters.find(episode.idol);
    return idol != answer.aura->characters.end() && idol->second.auraLevel.value_or(0) >= episode.level;
  };
  for (auto id : OpenEpisodes(call, *answer.acquisition, isDue))
    answer.featureReleases.push_back({.type = static_cast<int64_t>(ReleaseType::Scenario), .id = id});
}

void GrowInLive(Call& call, int64_t unitId, int64_t rate, ResLiveResult& answer) {
  auto& gains = *answer.acquisition;
  auto& aura = answer.aura.emplace();
  auto grow = [&](auto& unit, int32_t team) {
    for (auto& place : unit.ActiveList()) {
      auto owned = FindCard(call, place.userCardId);
      auto card = owned ? CardMaster::GetByPK(owned->cardId) : nullptr;
      if (!card) continue;
      auto& told = answer.intimate.emplace_back();
      told.team = team;
      told.group = static_cast<int32_t>(place.group);
      told.position = static_cast<int32_t>(place.position);
      told.userCardId = place.userCardId;
      GrowIntimacy(call, *card, intimacyALive * rate, told, gains);
      GrowAura(call, *card, static_cast<int32_t>((place.position == 1 ? pointsOfLeaders : pointsOfOthers) * rate), aura);
    }
  };
  auto& units = call.State<Units>();
  if (auto unit = std::ranges::find(units.units, unitId, &UserUnitNetworkModel::userUnitId); unit != units.units.end()) grow(*unit, -1);
  else if (!unitId && units.medley && !units.medley->empty())
    for (auto& [number, team] : units.medley->front().teamList) grow(team, number);
  aura.user = call.State<Idols>().total;
  OpenHerEpisodes(call, answer);
  if (!answer.intimate.empty()) answer.transition.push_back(30);
  if (!aura.characters.empty()) answer.transition.push_back(40);
}

}
