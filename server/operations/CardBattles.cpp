// Card battles in the city: scouting against the idols of a district, and the ladder of each legend.
#include "battle/CardBattleMasters.h"
#include "engine/core/Random.h"
#include "map/MapMasters.h"
#include "map/ReleaseConditionMaster.h"
#include "server/Campaigns.h"
#include "server/CardFight.h"
#include "server/Novelties.h"
#include "server/Stories.h"
#include "storage/SystemConfigMaster.h"

namespace Server {

using namespace NetworkModel;

// Reports how far the player has come with each legend and settles card battles, from the checks
// and the cost to the fight and its rewards. The count of cleared levels in wins drives the
// legends: it decides which are open, which level comes next and which episodes open after a
// victory. ResCardBattle marks open legends as seen, so HasNewLegends stays quiet about them
// afterwards. ResCardBattleResult checks the request, takes the charisma, builds the enemy,
// fights, and only then changes wins and draws rewards.
struct CardBattles {
  RECORD(CardBattles, Engine::NoBase)
  FIELD(wins, Engine::OrderedMap<int32_t, int64_t>);             // levels that are cleared, by legend area
  FIELD(seen, std::vector<int32_t>);             // legends who are not new any more
  RECORD_END
};

// A legend waits until others have been beaten up to some level.
static Engine::OrderedMap<int32_t, BattleProgress> Legends(Call& call) {
  Engine::OrderedMap<int32_t, BattleProgress> progress;
  auto& wins = call.State<CardBattles>().wins;
  for (auto& area : CardBattleAreaMaster::Load()) {
    if (!area.IsLegendBoss()) continue;
    auto conditions = ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(ReleaseType::LegendBoss, area.AreaId);
    // Rows with another kind of condition are passed over, and a legend without rows is open at
    // once. A row with ConditionNum 3 keeps her locked until the legend in ConditionId has 3 wins.
    bool isOpen = std::ranges::all_of(
      conditions, [&](auto row) { return row->ConditionType != ConditionType::LegendBoss || wins[row->ConditionId] >= row->ConditionNum; });
    // -1 marks a locked legend, while 0 is an open one who has not been beaten yet. NewLegends and
    // the level check rely on this difference.
    progress[area.AreaId] = {.areaId = area.AreaId, .wins = isOpen ? wins[area.AreaId] : -1};
  }
  return progress;
}

static std::vector<int32_t> NewLegends(Call& call) {
  std::vector<int32_t> found;
  auto& seen = call.State<CardBattles>().seen;
  for (auto& [area, legend] : Legends(call))
    if (legend.wins >= 0 && !std::ranges::count(seen, area)) found.push_back(area);
  return found;
}
bool HasNewLegends(Call& call) { return HasBattleStage(call) && !NewLegends(call).empty(); }

OPERATION(ResCardBattle) {
  answer.legendBossProgressList = Legends(call);
  // NewLegends returns a list of its own, so seen can grow here without disturbing the search that
  // reads it.
  std::ranges::copy(NewLegends(call), std::back_inserter(call.State<CardBattles>().seen));
  answer.dailyCampaignRate = 150;
  answer.trainingCampaignList = BattleCampaignsOf(call.Now());
}

// A legend's first row has all her HP, as the screen before the battle shows it: what her unit adds is in it. Her cards share it.
static void Share(FightingUnit& unit, int64_t hp) {
  std::vector<BattleCardNetworkModel*> cards;
  for (auto& team : unit.teams)
    for (auto& card : team.cardList)
      if (card.cardId) cards.push_back(&card);
  auto deal = [&](int64_t all) {
    // The remainder goes to the first cards, one point each: 10 HP on three cards become 4, 3 and
    // 3, so nothing is lost in the division.
    for (size_t i = 0; i < cards.size(); ++i)
      cards[i]->baseHp = all / std::ssize(cards) + (static_cast<int64_t>(i) < all % std::ssize(cards));
  };
  deal(hp);
  // Scales the HP down by what the unit adds. If 1000 HP count as 1250 in battle, the cards share
  // 1000 * 1000 / 1250 = 800. Rounding can leave the result a little short, so the loop below adds
  // single points until hp is reached.
  auto own = hp * hp / unit.HpInBattle();
  for (deal(own); unit.HpInBattle() < hp;) deal(++own);
  unit.hp = hp;
}

static FightingUnit EnemyUnit(const CardBattleEnemyMaster& enemy, bool isLegend) {
  FightingUnit unit;
  unit.cardTypeId = enemy.Type;
  for (auto row : CardBattleEnemyFormationMaster::AllBy<&CardBattleEnemyFormationMaster::EnemyId>(enemy.EnemyId)) {
    unit.Add(row->Team, row->Position, {.cardId = row->CardId, .surfaceCardId = row->CardId, .baseHp = row->Hp, .baseAtk = row->Atk});
    if (row->Team == 1 && row->Position == 1) unit.leaderSkillId = row->LeaderSkillId;
  }
  // Must come before Share, which divides by the HP in battle and by the number of cards.
  if (unit.MaxHp() == 0) throw Refusal{CannotFight};
  if (isLegend) Share(unit, unit.MaxHp());
  return unit;
}

// One reward of each group that the battle draws from, when chance has it so.
static std::vector<RewardItem> Draw(int64_t area, int64_t difficulty, int64_t category) {
  std::vector<RewardItem> rewards;
  auto& chance = Engine::Random::Shared();
  for (auto& lottery : RewardLotteryMaster::Load()) {
    if (lottery.Division != area || lottery.Difficulty != difficulty || lottery.Category != category) continue;
    auto rows = RewardLotteryTableMaster::AllBy<&RewardLotteryTableMaster::GroupId>(lottery.GroupId);
    int64_t total = 0;
    for (auto row : rows) total += row->Rate;
    // Each turn rolls anew, so the same row can come more than once. A group whose rates add up to
    // 0 gives nothing.
    for (int64_t i = 0; i < lottery.LotteryCount && total > 0; ++i) {
      if (chance.Range(int64_t{0}, int64_t{100}) >= lottery.DropPercentage) continue;
      auto place = chance.Range(int64_t{0}, total);
      // Walks down the weights. With rates 70, 20 and 10, a place of 75 leaves 5 after the first
      // row and falls below 0 at the second, which is taken. The predicate changes place, so rows
      // must be visited once and in order.
      auto row = std::ranges::find_if(rows, [&](auto row) { return (place -= row->Rate) < 0; });
      rewards.push_back({.rewardType = (*row)->RewardType, .rewardId = (*row)->RewardId, .rewardNum = (*row)->RewardNum});
    }
  }
  return rewards;
}

OPERATION(ResCardBattleResult) {
  auto enemy = CardBattleEnemyMaster::GetByPK(asked.enemy);
  auto area = enemy ? CardBattleAreaMaster::GetByPK(enemy->AreaId) : nullptr;
  if (!area) throw Refusal{CannotFight};
  auto boost = asked.boost;
  if (boost < 1 || boost > (area->IsLegendBoss() ? 1 : std::max(GetValue(ConfigBattleStage::MaxCharismaCoefficientForScoutBattle), 1)))
    throw Refusal{CannotBoost};
  // Only the next level can be fought: after 4 wins that is level 5. A locked legend stands at -1,
  // so her levels from 1 up are refused.
  if (area->IsLegendBoss() && Legends(call)[area->AreaId].wins + 1 != enemy->Level) throw Refusal{BattleLevelIsLocked};

  auto kind = area->IsLegendBoss() ? BattleStageType::LegendBoss : BattleStageType::ScoutBattle;
  PayCharisma(call, CardBattleCostMaster::GetCost(kind, area->IsLegendBoss() ? 0 : enemy->Difficulty) * boost);
  answer.battle = Fight(BattleUnit(call), EnemyUnit(*enemy, area->IsLegendBoss()), enemy->Name);
  answer.battle->result->boostCoefficient = boost;
  answer.transition = {BattleResultUiType::Reward};
  answer.dailyCampaignRate = 150;
  answer.trainingCampaignList = BattleCampaignsOf(call.Now());
  if (IsWon(*answer.battle)) {
    if (area->IsLegendBoss()) {
      // Taken before the win is counted. Comparing it with the list afterwards finds the legends
      // that this very win has opened.
      auto before = Legends(call);
      auto wins = ++call.State<CardBattles>().wins[area->AreaId];
      for (auto& [id, legend] : Legends(call))
        if (legend.wins >= 0 && before[id].wins < 0)
          answer.featureReleases.push_back({.type = static_cast<int64_t>(ReleaseType::LegendBoss), .id = id});
      OpenEpisodes(
        call, answer.acquisition.emplace(), [&](auto& episode) { return episode.legend == area->AreaId && episode.wins <= wins; });
    }
    std::vector<RewardItem> rewards;
    for (int64_t i = 0; i < boost; ++i)
      std::ranges::copy(
        Draw(area->AreaId, enemy->Difficulty, area->IsLegendBoss() ? RewardLotteryMaster::LegendBoss : RewardLotteryMaster::ScoutBattle),
        std::back_inserter(rewards));
    // The area of the day pays half as much again. At level 20 with boost 2 that is (200 + 200) *
    // 2 * 150 / 100 = 1200, elsewhere 800.
    int64_t rate = area->AreaId == CardBattleAreaMaster::AreaOf(DateTime::FromUnix(call.Now())) ? answer.dailyCampaignRate : 100;
    Reward(call, answer, WithWeekdays(10 * boost, call.Now()), (200 + enemy->Level * 10) * boost * rate / 100, rewards);
  } else Reward(call, answer, WithWeekdays(2 * boost, call.Now()), 50 * boost);
  if (area->IsLegendBoss()) answer.legendBossProgressList = Legends(call);
}

}
