// The battles of the sample world: a new player wins the easy ones and has something to train for.
#include "tests/support/NewPlayer.h"
#include "battle/CardBattleMasters.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardSkillMasters.h"
#include "engine/core/Random.h"
#include "events/board/RaidMasters.h"
#include "net/messages/DamageRace.h"
#include "net/messages/Jack.h"
#include "net/messages/Raid.h"
#include "server/CardFight.h"
#include "server/EventRankings.h"
#include <cstring>
#include <functional>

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

// Who has the best cards, and idols who wear the best, beats her, and nobody has done more damage than that takes.
TEST_F(WorldBattles, ARareGuestCanBeBeaten) {
  time += 60 * 86400;                           // when the guests are as strong as they get
  auto& player = *server.players.Find(id);
  for (auto& [number, idol] : player.Get<Server::Idols>().list) idol.auraLevelBonusAtk = idol.auraLevelBonusHp = 60;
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

// The HP that a screen names before the battle is what she begins with.
TEST_F(WorldBattles, BossesAreAsStrongAsTheyLook) {
  for (int64_t enemy : {10101, 10102}) {
    auto battle = *Ask<ResCardBattleResult>({.enemy = enemy}).battle;
    EXPECT_EQ(battle.turn[0].beforeHp, CardBattleEnemyFormationMaster::GetByPK(enemy, 1, 1)->Hp);
    for (auto& team : battle.enemyUnit->teamList)
      for (auto& card : team.cardList) EXPECT_GT(card.baseHp, 0);
  }
  auto boss = Ask<ResRaidList>().tabCategoryList.at(1).raidBossInfoList.at(0);           // whom somebody else has fought before
  auto battle = *Ask<ResRaidBattleResult>({.raidBossBattleId = boss.raidBossBattleId}).battle;
  EXPECT_EQ(battle.turn[0].beforeHp, boss.nowHp);
  EXPECT_EQ(battle.enemyUnit->maxHp, boss.maxHp);
}

// How much, to whom and when: what a card says of its skill is what happens.
TEST_F(WorldBattles, SkillsDoWhatTheySay) {
  std::vector cards(CardMaster::Load().begin(), CardMaster::Load().end());
  // Three alone against three who strengthen themselves; the same chance for both battles.
  auto fight = [&](int32_t skill) {
    for (auto& card : cards) {
      card.MemberSkillId = card.CardId == 103 ? skill : card.CardId == 203 ? 1 : 0;
      card.ComboIds.clear();
    }
    CardMaster::Provide(cards);
    Engine::Random::Shared().Seed(7);
    Server::FightingUnit own, other;
    own.cardTypeId = other.cardTypeId = static_cast<int64_t>(CardType::NoType);
    for (int64_t team : {1, 2, 3}) {
      own.Add(team, 1, {.cardId = 103, .surfaceCardId = 103, .baseHp = 500'000, .baseAtk = 500'000});
      other.Add(team, 1, {.cardId = 203, .surfaceCardId = 203, .baseHp = 500'000, .baseAtk = 500'000});
    }
    return Server::Fight(own, other, "");
  };
  auto plain = fight(0);
  using Turns = std::vector<Turn>;
  constexpr double attack = 100'000;
  struct Case {
    const char *words, *then;
    std::function<double(const Turns&, const Turns&)> part;      // of the battle with the skill, and of the one without
  };
  auto more = [](size_t turn) {
    return [=](const Turns& with, const Turns& without) {
      return std::abs(static_cast<double>(with[turn].totalDamage) / static_cast<double>(without[turn].totalDamage) - 1);
    };
  };
  auto loss = [](const Turns& with, const Turns& without) { return static_cast<double>(without[2].beforeHp - with[2].beforeHp); };
  const Case cases[]{{"自分のATKが", "アップ", more(0)}, {"チームのATKが", "アップ", more(0)},
    {"相手のつぎの攻撃のATKを", "ダウン", more(1)}, {"つぎに受けるダメージを", "おさえる", more(1)},
    {"相手がつぎに使うスキルの効果を", "ダウン",
      [](const Turns& with, const Turns& without) {
        auto strengthened = [](const Turn& turn) {
          return static_cast<double>(std::ranges::find(turn.skillActivatedList, 1, &SkillActivated::effect)->effectVolume);
        };
        return 1 - strengthened(with[1]) / strengthened(without[1]);
      }},
    {"つぎに受けるダメージの", "はね返す",
      [=](const Turns& with, const Turns& without) { return loss(with, without) / static_cast<double>(with[1].totalDamage); }},
    {"つぎに受けるダメージの", "回復",
      [](const Turns& with, const Turns& without) {
        return static_cast<double>(with[1].afterHp - without[1].afterHp) / static_cast<double>(with[1].totalDamage);
      }},
    {"つぎの相手のターンに、攻撃の", "けずる", [=](const Turns& with, const Turns& without) { return loss(with, without) / attack; }},
    {"HPが減ったあとの最初の出番で、攻撃の", "回復",
      [=](const Turns& with, const Turns& without) { return static_cast<double>(with[3].beforeHp - without[3].beforeHp) / attack; }}};
  for (auto& skill : SkillMemberMaster::Load()) {
    SCOPED_TRACE(skill.Description);
    auto meant =
      std::ranges::find_if(cases, [&](auto& one) { return skill.Description.contains(one.words) && skill.Description.contains(one.then); });
    ASSERT_NE(meant, std::end(cases));
    auto number = std::atoi(skill.Description.c_str() + skill.Description.find(meant->words) + std::strlen(meant->words));
    auto battle = fight(skill.MemberSkillId);
    EXPECT_GT(number, 0);
    EXPECT_NEAR(meant->part(battle.turn, plain.turn) * 100, number, 0.5);

    // Each team's at its first turn; what heals waits for the first one that comes with less HP.
    std::vector<int64_t> used;
    for (auto& turn : battle.turn)
      if (turn.attacker == 1 && !turn.skillEffectList.empty()) used.push_back(turn.turnNum);
    EXPECT_EQ(used, skill.Description.starts_with("HP") ? std::vector<int64_t>({3, 5, 7}) : std::vector<int64_t>({1, 3, 5}));
  }
}
