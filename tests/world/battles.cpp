// The battles of the sample world: a new player wins the easy ones and has something to train for.
#include "tests/support/NewPlayer.h"
#include "battle/CardBattleMasters.h"
#include "cards/CardGrowthMasters.h"
#include "events/board/RaidMasters.h"
#include "net/messages/DamageRace.h"
#include "net/messages/Jack.h"
#include "net/messages/Raid.h"
#include "server/CardFight.h"
#include "server/EventRankings.h"

using namespace NetworkModel;

using WorldBattles = NewPlayer;

TEST_F(WorldBattles, ANewPlayerWinsTheEasyOnes) {
  auto fight = [this]<class Result>(Result*, const typename Result::Takes& asked) {
    server.players.Find(id)->Get<UserStatus>().charisma = 100;
    auto answer = Ask<Result>(asked);
    return std::pair(answer.battle->result->winOrLose == 1, answer.battle->turn.size());
  };
  size_t turns = 0, battles = 0;
  for (auto& enemy : CardBattleEnemyMaster::Load()) {
    if (enemy.AreaId > 100 && enemy.Level > 1) continue;
    SCOPED_TRACE(enemy.EnemyId);
    if (enemy.AreaId == 102) {
      EXPECT_EQ(Refused<ResCardBattleResult>({.enemy = enemy.EnemyId}), BattleLevelIsLocked);
      continue;
    }
    auto [isWon, length] = fight(static_cast<ResCardBattleResult*>(nullptr), {.enemy = enemy.EnemyId});
    EXPECT_EQ(isWon, enemy.Difficulty <= 2);
    turns += length;
    ++battles;
  }
  EXPECT_GT(turns, battles * 3);                // there is something to look at

  EXPECT_TRUE(fight(static_cast<ResDmgraceResult*>(nullptr), {.boost = 0}).first);

  // A raid boss takes a few battles at most, and the board leads to its end.
  int64_t boss = 0;
  for (int64_t square = 1; square < RaidBoardMaster::GetByPK(1)->SquareNum; ++square) {
    auto step = Ask<ResRaidBoardNextStep>({.boardId = 1, .pageId = 1, .userSquareId = square});
    EXPECT_EQ(step.userBoard->userSquareId, square + 1);
    if (step.appearBossInfo) boss = step.appearBossInfo->raidBossBattleId;
  }
  int tries = 1;
  while (tries < 12 && !fight(static_cast<ResRaidBattleResult*>(nullptr), {.raidBossBattleId = boss}).first) ++tries;
  EXPECT_LT(tries, 10);

  Ask<ResJackCharacterSelect>({.selectCharacterId = 7});
  for (auto& site : Ask<ResJackMap>().siteInfoList) EXPECT_NE(site.nowTeam, 0) << site.siteId;
}

// Who has the best cards beats her, and nobody has done more damage than that takes.
TEST_F(WorldBattles, ARareGuestCanBeBeaten) {
  auto& player = *server.players.Find(id);
  auto& unit = *std::ranges::find_if(player.Get<Server::Units>().units, &UserUnitNetworkModel::IsBattle);
  for (int64_t idol = 1; auto& place : unit.unitCardList) {
    auto& card = player.Get<Server::Cards>().Add(idol++ * 100 + 5, time);
    card.level = 60;
    card.exp = 999'999'999;
    place.userCardId = card.userCardId;
    auto& potential = player.Get<Server::Cards>().potentials.emplace_back();
    potential.cardGroupId = CardMaster::GetByPK(card.cardId)->GroupId;
    for (auto& gauge : CardPotentialContentMaster::Load())
      if (gauge.CardId == card.cardId) potential.potentialList.push_back({.gaugeId = gauge.GaugeId, .potential = 99'999});
  }
  std::set<int> guests;
  for (int battle = 1; battle <= 8; ++battle) {
    player.Get<UserStatus>().charisma = 100;
    bool isRare = Ask<ResDmgracePrebattle>().isRareBoss;
    auto fought = *Ask<ResDmgraceResult>().battle;
    if (!isRare) continue;
    guests.insert(battle);
    EXPECT_TRUE(Server::IsWon(fought));
    for (auto& guest : Ask<ResEventStatus>({.eventId = static_cast<int64_t>(OpenEventType::Dmgrace)}).damageRanking)
      if (guest.maxDamage) EXPECT_EQ(guest.rank, 1);
  }
  EXPECT_EQ(guests.size(), 2u);
}
