// Card battles, and the events that are made of them: what they cost, what comes of them, and that all of it is kept.
#include "tests/support/AtServer.h"
#include "battle/CardBattleMasters.h"
#include "battle/scene/BattleRecord.h"
#include "events/board/JackMasters.h"
#include "events/board/RaidMasters.h"
#include "map/MapMasters.h"
#include "map/ReleaseConditionMaster.h"
#include "net/messages/BadgeIconType.h"
#include "net/messages/DamageRace.h"
#include "net/messages/EventBox.h"
#include "net/messages/Home.h"
#include "net/messages/Jack.h"
#include "net/messages/Raid.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "server/CardFight.h"
#include "server/Events.h"
#include "server/MediaJack.h"
#include "server/Missions.h"
#include "server/People.h"
#include "server/Presents.h"
#include "story/data/ScenarioMasters.h"
#include "units/ComboMaster.h"
#include <gmock/gmock.h>
#include <numeric>

using namespace NetworkModel;
using testing::ElementsAre;

// The constructor lays out a small world: a few enemies, two raid boards, four city sites and a
// player whose unit holds three copies of card 101. The tests then talk to the server by Ask and
// Refused, and reach into the player through Mine where playing the way there would take too long.
// Many expected sums rest on the prices and amounts given here, so a change to a table has to be
// followed through the tests.
struct BattleTest : AtServer {
  BattleTest() {
    std::vector<ItemMaster> items;
    for (int id : {3, 4, 29, 54, 92, 2161}) items.push_back({.ItemId = id, .ItemName = "もの"});
    items.push_back({.ItemId = 51, .ItemName = "パン", .ItemCategory = 5, .EffectType = 7, .EffectKind = 2, .Effect = 1});
    ItemMaster::Provide(items);
    SystemConfigMaster::Provide({{.Type = 1, .Id = 7, .Value = "3"}, {.Type = 5, .Id = 13, .Value = "5"},
      {.Type = 7, .Id = 1, .Value = "99"}, {.Type = 7, .Id = 203, .Value = "10"}, {.Type = 7, .Id = 701, .Value = "5"},
      {.Type = 7, .Id = 702, .Value = "10"}, {.Type = 7, .Id = 1202, .Value = "10"}});
    CardBattleAreaMaster::Provide({{.AreaId = 2, .AreaType = 1}, {.AreaId = 101, .AreaType = 2}, {.AreaId = 102, .AreaType = 2}});
    // The price is counted per boost: the first won battle runs in area 2 at boost 3 and takes 3 *
    // 10 charisma, so that 100 becomes 70. The legends' areas 101 and 102 take 5.
    CardBattleCostMaster::Provide({{.AreaType = 1, .Cost = 10}, {.AreaType = 2, .Cost = 5}});
    std::vector<CardBattleEnemyMaster> enemies{{.EnemyId = 1, .AreaId = 2, .Difficulty = 1, .Level = 5, .Name = "弱い", .Type = 2},
      {.EnemyId = 2, .AreaId = 2, .Difficulty = 2, .Level = 9, .Name = "強い", .Type = 2}};
    // The numbers decide the outcome beforehand. Enemy 1 has 500 hit points and an attack of 1 and
    // must lose; enemy 2 has ninety million and must win. Its card stands in team 2, so that a
    // test can see which team strikes.
    std::vector<CardBattleEnemyFormationMaster> formations{{.EnemyId = 1, .Team = 1, .Position = 1, .CardId = 103, .Hp = 500, .Atk = 1},
      {.EnemyId = 2, .Team = 2, .Position = 2, .CardId = 103, .Hp = 90'000'000, .Atk = 90'000}};
    for (int level = 1; level <= 4; ++level)
      for (int area : {101, 102}) {
        // The number is made of area and level, so area 101 has 10101 to 10104 and area 102 has
        // 10201 to 10204. They are as weak as enemy 1, because the tests are about the order of
        // the levels and not about winning.
        enemies.push_back({.EnemyId = area * 100 + level, .AreaId = area, .Difficulty = 1, .Level = level});
        formations.push_back({.EnemyId = area * 100 + level, .Team = 1, .Position = 1, .CardId = 103, .Hp = 500, .Atk = 1});
      }
    CardBattleEnemyMaster::Provide(enemies);
    CardBattleEnemyFormationMaster::Provide(formations);
    // With a chance of 100 percent and a single entry in group 7 the draw has a known result: two
    // of item 4. Tests count on that, and one of them replaces the entry to have a card drawn
    // instead.
    RewardLotteryMaster::Provide({{.Division = 2, .Difficulty = 1, .Category = 4, .GroupId = 7, .LotteryCount = 1, .DropPercentage = 100}});
    RewardLotteryTableMaster::Provide({{.GroupId = 7, .RewardType = 2, .RewardId = 4, .RewardNum = 2, .Rate = 1}});

    RaidVersionMaster::Provide({{.VersionId = 1}});
    RaidPageMaster::Provide({{.PageId = 1, .VersionId = 1, .PageNo = 1}, {.PageId = 2, .VersionId = 1, .PageNo = 2}});
    // A step on a board costs 3 charisma. Board 2 lies on the second page, which stays locked
    // until the goal of board 1 has been reached.
    RaidBoardMaster::Provide(
      {{.BoardId = 1, .PageId = 1, .SquareNum = 3, .UseCharisma = 3}, {.BoardId = 2, .PageId = 2, .UseCharisma = 3}});
    auto boss = static_cast<int32_t>(RaidSquareMaster::Kind::RaidBattle), item = static_cast<int32_t>(RaidSquareMaster::Kind::Item);
    // Board 1 is a way of three squares: the start, 500 pieces of something, and a boss who is
    // also the goal. Two steps therefore show what there is to a board.
    RaidSquareMaster::Provide({{.BoardId = 1, .SquareNo = 1, .StartFlg = true},
      {.BoardId = 1, .SquareNo = 2, .SquareType = item, .SquareParam1 = 3, .SquareParam3 = 500},
      {.BoardId = 1, .SquareNo = 3, .SquareType = boss, .GoalFlg = true}, {.BoardId = 2, .SquareNo = 1}});
    RaidBossPartyMaster::Provide(
      {{.RaidBossPartyId = 1, .BossLevel = 10, .PartyName = "スピーカー", .PartyType = 2, .Exp = 10, .Money = 100},
        {.RaidBossPartyId = 2, .BossLevel = 20}, {.RaidBossPartyId = 3, .BossLevel = 30}, {.RaidBossPartyId = 4, .BossLevel = 40}});
    RaidBossPartyMemberMaster::Provide({{.RaidBossPartyId = 1, .CardId = 103, .Hp = 7'500, .Atk = 300, .UnitGroup = 1, .UnitPosition = 1}});
    // The border is so low that the first raid battle already passes it, even when it is lost.
    RaidPointRewardMaster::Provide({{{.Border = 10, .RewardType = 3, .RewardNum = 7000}}});

    JackTeamMaster::Provide({{.TeamId = 1, .Name = "花組"}, {.TeamId = 2, .Name = "月組"}});
    // Idol 13 is left without a team on purpose, to be refused when she is chosen.
    JackCharacterMaster::Provide({{.CharacterId = 12, .TeamId = 1}, {.CharacterId = 13}});
    // The sites lie in a row, 1 to 4, joined by the three lines below. The ends belong to the
    // teams, site 2 is where players are fought, and site 3 is where the bosses appear in the
    // evening. In the answers a site stands at its number less one.
    JackSiteMaster::Provide({{.SiteId = 1, .Type = 0}, {.SiteId = 2, .Type = 1}, {.SiteId = 3, .Type = 2}, {.SiteId = 4, .Type = 0}});
    JackLineMaster::Provide(
      {{.LineId = 1, .SiteId1 = 1, .SiteId2 = 2}, {.LineId = 2, .SiteId1 = 2, .SiteId2 = 3}, {.LineId = 3, .SiteId1 = 3, .SiteId2 = 4}});
    // Its price of 300 is just what is left of 1300 after an opponent has been changed in
    // ATeamTakesOverTheCity.
    JackBattleGimmickMaster::Provide({{.GimmickId = 1, .UseMoney = 300, .EffectType = 1, .EffectValue = 10}});

    auto& me = *server.players.Find(id);
    auto& unit = me.Get<Server::Units>().units.emplace_back();
    unit.userUnitId = 1;
    unit.unitFlg = 1;
    // One card to a team, at position 1. Counted through all nine places these are 1, 4 and 7,
    // which is what the combo test expects.
    for (int place = 0; place < 3; ++place) {
      auto& card = me.Get<Server::Cards>().Add(101, now);
      card.exp = 7900;
      card.level = 80;
      auto& slot = unit.unitCardList.emplace_back();
      slot.group = place + 1;
      slot.position = 1;
      slot.userCardId = card.userCardId;
    }
    me.Get<UserStatus>().charismaRecoveryTime = now;
    me.Get<UserStatus>().userId = id;
  }
  int64_t Charisma() { return State<UserStatus>().charisma; }
  // Gives the server's own object and no copy, so what is written here counts for the next
  // request. The player is looked up anew at each call, and so it follows when a test changes id.
  template<class T> T& Mine() { return server.players.Find(id)->Get<T>(); }

  // Turn by turn, each side stands where its last wound left it.
  static void CheckTurns(const BattleResult& battle) {
    // Indexed by side, 1 for the player and 2 for the enemy; slot 0 stays unused. A side has no
    // value until it is struck for the first time.
    std::array<std::optional<int64_t>, 3> hp;
    int64_t number = 0;
    for (auto& turn : battle.turn) {
      // Turns 1 into 2 and 2 into 1.
      auto defender = static_cast<size_t>(3 - turn.attacker);
      EXPECT_EQ(turn.turnNum, ++number);
      EXPECT_EQ(turn.attacker, number % 2 ? 1 : 2);
      // At the first blow against a side there is nothing to compare with, so the value is held
      // against itself and passes.
      EXPECT_EQ(turn.beforeHp, hp[defender].value_or(turn.beforeHp));
      // The damage is recorded whole even when less was left: 800 against 500 hit points gives 0
      // and not -300. Healing has no place in this sum, so battles with healing skills need the
      // replay in SkillsHealHurtAndAnswer.
      EXPECT_EQ(turn.afterHp, std::max<int64_t>(turn.beforeHp - turn.totalDamage, 0));
      EXPECT_EQ(turn.totalDamage, std::accumulate(turn.damage.begin(), turn.damage.end(), int64_t{0}));
      hp[defender] = turn.afterHp;
    }
    // In a helper this ends the helper and not the test that called it.
    ASSERT_FALSE(battle.turn.empty());
    // Won means exactly that the enemy was struck down to 0. A side that was never struck has no
    // value, which does not equal 0, and a battle that merely ran out of turns is not won.
    EXPECT_EQ(battle.result->winOrLose == 1, hp[2] == 0);
    for (auto* unit : {&*battle.playerUnit, &*battle.enemyUnit}) {
      // Empty places are sent too: three teams of three, although the fixture's unit has one card
      // in each team.
      ASSERT_EQ(unit->teamList.size(), 3);
      for (auto& team : unit->teamList) EXPECT_EQ(team.cardList.size(), 3);
    }
  }
};

// Goes through the ordinary battles in one long session: refusals, a win, skills, a loss, the
// legends' levels, selling and an empty unit. Charisma, money and progress carry over from one
// part to the next, so an added battle changes what the later parts find.
TEST_F(BattleTest, TheCityIsFoughtFor) {
  ScenarioMaster::Provide({{.ScenarioId = 70}});
  // The first entry ties the battle stage itself to a condition on music. The other two hang on
  // legend 101: two wins bring scenario 70, three open legend 102.
  ReleaseConditionMaster::Provide({{.ReleaseType = ReleaseType::Function,
                                     .ReleaseId = ReleaseConditionMaster::BattleStageReleaseId,
                                     .ConditionType = ConditionType::Music},
    {.ReleaseType = ReleaseType::Scenario,
      .ReleaseId = 70,
      .ConditionType = ConditionType::LegendBoss,
      .ConditionId = 101,
      .ConditionNum = 2},
    {.ReleaseType = ReleaseType::LegendBoss,
      .ReleaseId = 102,
      .ConditionType = ConditionType::LegendBoss,
      .ConditionId = 101,
      .ConditionNum = 3}});
  auto against = [](int64_t enemy, int64_t boost = 1) { return ReqCardBattleResult{.enemy = enemy, .boost = boost}; };
  // An enemy that does not exist, boosts outside 1 to 3, a boost against a legend, a level whose
  // predecessor is unbeaten, and a legend who is still closed. None of them may cost anything: the
  // battle after them still starts from 100 charisma.
  for (auto [enemy, boost, reason] : {std::tuple(9, 1, CannotFight), {1, 4, CannotBoost}, {1, 0, CannotBoost}, {10101, 2, CannotBoost},
         {10102, 1, BattleLevelIsLocked}, {10201, 1, BattleLevelIsLocked}})
    EXPECT_EQ(Refused<ResCardBattleResult>(against(enemy, boost)), reason) << enemy;

  auto won = Ask<ResCardBattleResult>(against(1, 3));
  CheckTurns(*won.battle);
  EXPECT_EQ(won.battle->result->winOrLose, 1);
  EXPECT_EQ(won.battle->turn[0].team, 1);
  EXPECT_EQ(won.acquisition->userStatus->charisma, 70);
  EXPECT_EQ(won.reward->rewardList.size(), 3);
  // Boost 3 draws three times, and a draw brings two.
  EXPECT_EQ(State<Server::Items>().Count(4), 6);
  EXPECT_EQ(State<UserStatus>().money, won.reward->earnedMoney);
  // The multiplication has to come before the division, because these are whole numbers: 250 * 3 *
  // 3 / 2 is 1125, whereas 3 / 2 taken first would be 1 and lose the bonus. For the experience
  // below, 10 * 3 * 3 / 2 gives 45.
  EXPECT_EQ(won.reward->earnedMoney, 250 * 3 * 3 / 2);                     // a Tuesday, its own area
  EXPECT_EQ(won.reward->earnedExp, 10 * 3 * 3 / 2);                        // and no weekend
  EXPECT_EQ(won.trainingCampaignList.size(), 1u);

  // Once its gauge is full, the skill that was chosen leads; until then none does.
  auto leading = [&]() -> int64_t {
    // The battle is copied out, because the answer it belongs to is gone at the end of this
    // statement and the reference below has to point to something that lasts. A call of this
    // lambda is a real battle and costs 10 charisma.
    auto battle = *Ask<ResCardBattleResult>(against(1)).battle;
    auto& used = battle.turn[0].skillActivatedList;
    // Only the first turn is searched, and 0 stands for no leader skill, since the skills here are
    // numbered 31 and 32.
    auto leader = std::ranges::find(used, static_cast<int64_t>(SkillType::Leader), &SkillActivated::skillType);
    return leader == used.end() ? 0 : leader->skillId;
  };
  std::vector<SkillLeaderMaster> skills(2);
  for (int i : {0, 1}) skills[i].LeaderSkillId = 31 + i, skills[i].Effect = 1, skills[i].EffectParam = 10;
  SkillLeaderMaster::Provide(skills);
  CardSkillMaster::Provide({{.CardId = 101, .Type = 1, .SkillId = 31}, {.CardId = 101, .Type = 1, .SkillId = 32}});
  EXPECT_EQ(leading(), 0);
  // Potential 10 on gauge 1 is what the leader skill waits for. With nothing chosen the first one,
  // 31, leads; after the request with skillId 32 it is the other.
  auto& potential = Mine<Server::Cards>().potentials.emplace_back();
  potential.cardGroupId = 70;
  potential.potentialList.push_back({.gaugeId = 1, .potential = 10});
  EXPECT_EQ(leading(), 31);
  Ask<ResCardSkill>({.userCardId = 1, .skillId = 32});
  EXPECT_EQ(leading(), 32);

  // Three calls of leading have taken 30 more and would leave 40. The lost battle takes 30 of
  // that, and the remaining 10 would pay for two of the three legends below.
  Mine<UserStatus>().charisma = 100;
  auto lost = Ask<ResCardBattleResult>(against(2, 3));
  EXPECT_EQ(lost.reward->earnedMoney, 50 * 3);                             // as often as she has paid
  CheckTurns(*lost.battle);
  EXPECT_EQ(lost.battle->result->winOrLose, 2);
  EXPECT_EQ(lost.battle->turn[1].team, 2);                                 // its only one

  // The legends' ladders are climbed rung by rung, and the second opens behind the first.
  EXPECT_EQ(Ask<ResCardBattle>().legendBossProgressList.at(102).wins, -1);
  // Climbs from 10101 to 10103 and checks at each step that the scenario comes exactly with the
  // second win and the opening of legend 102 exactly with the third, neither earlier nor once more
  // afterwards.
  for (int level = 1; level <= 3; ++level) {
    auto beaten = Ask<ResCardBattleResult>(against(10100 + level));
    EXPECT_EQ(beaten.legendBossProgressList.at(101).wins, level);
    EXPECT_EQ(beaten.acquisition->userScenarios.contains(70), level == 2);
    EXPECT_EQ(std::ranges::count(beaten.featureReleases, 102, &FeatureReleaseNetworkModel::id), level == 3);
  }
  // A beaten level is refused with the same reason as one that is still too high; what is open now
  // is 10104.
  EXPECT_EQ(Refused<ResCardBattleResult>(against(10103)), BattleLevelIsLocked);
  // The mark on the home screen stands until the battle screen has been asked for. The order of
  // the next three checks matters, because the request in the middle is what removes it.
  auto isMarked = [&] { return Ask<ResHome>().badgeIdAmountMap.contains(static_cast<int32_t>(BadgeIconType::BattleStage)); };
  EXPECT_TRUE(isMarked());
  // 0 is open and not yet beaten, where -1 before the climb meant closed.
  EXPECT_EQ(Ask<ResCardBattle>().legendBossProgressList.at(102).wins, 0);
  EXPECT_FALSE(isMarked());

  // Whom the player lets go at once is sold.
  std::vector cards(CardMaster::Load().begin(), CardMaster::Load().end());
  // The existing cards are handed over again together with the new one, since the unit and the
  // enemies still stand on 101 and 103.
  cards.push_back(MakeCard(105, 105, 1, 1, 12));
  CardMaster::Provide(cards);
  // RewardType 1 is a card, where the fixture's 2 was an item, so the certain draw now brings card
  // 105.
  RewardLotteryTableMaster::Provide({{.GroupId = 7, .RewardType = 1, .RewardId = 105, .RewardNum = 1, .Rate = 1}});
  Mine<UserStatus>().charisma = 50;
  Mine<Server::SavedOptions>().json = R"({"Version":5,"Game":{"AutoSell":1}})";
  EXPECT_TRUE(Ask<ResCardBattleResult>(against(1)).reward->rewardList.at(0).isSell);
  EXPECT_FALSE(std::ranges::count(Mine<Server::Cards>().owned, 105, &UserCardNetworkModel::cardId));

  // One less than a legend's battle costs. Level 10104 is open by now, so the refusal can come
  // only from the charisma.
  Mine<UserStatus>().charisma = 4;
  EXPECT_EQ(Refused<ResCardBattleResult>(against(10104)), NotEnoughCharisma);
  Mine<Server::Units>().units[0].unitCardList.clear();
  // The unit is empty already, but the boost is looked at first. The charisma is then filled up,
  // so that the last refusal can have no reason but the empty unit.
  EXPECT_EQ(Refused<ResCardBattleResult>(against(1, 0)), CannotBoost);
  Mine<UserStatus>().charisma = 50;
  EXPECT_EQ(Refused<ResCardBattleResult>(against(1)), UnitIsEmpty);
}

// Played back turn by turn, as the client does it, the record leads to where it says that it ends.
TEST_F(BattleTest, SkillsHealHurtAndAnswer) {
  std::vector cards(CardMaster::Load().begin(), CardMaster::Load().end());
  // The comparison gives 1 or 0, so card 101 gets skill 1 and the others get none. Any skill that
  // shows up in the record therefore belongs to the player's side.
  for (auto& card : cards) card.MemberSkillId = card.CardId == 101;
  using enum BattleSkillType;
  // One effect, its strength, and the turn in which it is to work.
  struct Case {
    BattleSkillType effect;
    int32_t param, turn;
  };
  // One battle for each effect. HpUp waits for turn 2, so that there can be a wound to heal by
  // then.
  for (auto& [effect, param, turn] :
    {Case{AtkUp, 20, 1}, {AtkDown, 20, 1}, {HpUp, 10, 2}, {HpDown, 50, 1}, {HpUpOnDamage, 40, 1}, {Reflect, 30, 1}, {NoDamage, 100, 1}}) {
    SCOPED_TRACE(NameOf(effect));
    CardMaster::Provide(cards);
    std::vector<SkillMemberMaster> skills(1);
    skills[0].MemberSkillId = 1;
    skills[0].Effect = static_cast<int32_t>(effect);
    skills[0].EffectParam = param;
    skills[0].TriggerTurn = turn;
    SkillMemberMaster::Provide(skills);
    // The two units are built by hand and fight without a request, so no tables of enemies and no
    // strength of the player's own cards come into it.
    Server::FightingUnit own, other;
    own.Add(1, 1, {.cardId = 101, .surfaceCardId = 101, .baseHp = 1000, .baseAtk = 600});
    other.Add(1, 1, {.cardId = 103, .surfaceCardId = 103, .baseHp = 1000, .baseAtk = 500});
    auto battle = Server::Fight(own, other, "");
    // Starts both sides at the strength they enter with, with the side's number as index again.
    // The loop below changes these values through references and so replays the battle.
    std::array<int64_t, 3> hp{0, battle.playerUnit->maxHp, battle.enemyUnit->maxHp};
    int64_t worked = 0;
    for (auto& turn : battle.turn) {
      auto &attacker = hp.at(static_cast<size_t>(turn.attacker)), &defender = hp.at(static_cast<size_t>(3 - turn.attacker));
      EXPECT_EQ(turn.beforeHp, defender);
      int64_t healed = 0;
      for (auto& skill : turn.skillActivatedList) {
        auto did = static_cast<BattleSkillType>(skill.effect);
        EXPECT_EQ(did, effect);
        EXPECT_GT(skill.effectVolume, 0);
        ++worked;
        // A heal before the blow goes to the attacker, and HpDown and Reflect are taken from the
        // attacker as well. AtkUp and AtkDown need no line here, because the recorded damage
        // already contains them.
        if (did == HpUp) attacker += skill.effectVolume;
        if (did == HpDown || did == Reflect) attacker -= skill.effectVolume;
        // Kept aside until the blow has been dealt. With 300 hit points, a blow of 500 and a heal
        // of 40, the defender ends at 40; healing first would have ended at 0.
        if (did == HpUpOnDamage) healed = skill.effectVolume;
        if (did == NoDamage) EXPECT_EQ(turn.totalDamage, 0);
      }
      defender = std::max<int64_t>(defender - turn.totalDamage, 0) + healed;
      EXPECT_EQ(turn.afterHp, defender);
    }
    // A skill works once in a battle and not again in later turns.
    EXPECT_EQ(worked, 1);
    // The client's own reading of the record has to arrive at the same end as the replay above.
    EXPECT_EQ(BattleSide(battle, BattleSide::Player).LastHp, hp[1]);
    EXPECT_EQ(BattleSide(battle, BattleSide::Enemy).LastHp, hp[2]);
    EXPECT_EQ(Server::DamageBy(battle, 1), battle.enemyUnit->maxHp - hp[2]);     // whatever took it
  }
}

// The screen before a battle asks the client's stores. In a server of its own they are empty.
TEST_F(BattleTest, AsStrongAsTheScreenShows) {
  // Gives the player a bit of everything that adds to a card's strength: closeness, potential, an
  // idol's aura and an ornament. If the server left one of them out, the comparison below would
  // fail.
  auto& cards = Mine<Server::Cards>();
  cards.intimates = {{.cardGroupId = 70, .intimateGaugeList = {{.intimateGaugeId = 11, .intimatePoint = 40}}}};
  cards.potentials = {{.cardGroupId = 70, .potentialList = {{.gaugeId = 1, .potential = 10}, {.gaugeId = 2, .potential = 20}}}};
  auto& idol = Mine<Server::Idols>().list[12];
  idol.characterId = 12;
  idol.slot = 1;
  idol.auraLevelBonusHp = 3;
  idol.auraLevelBonusAtk = 7;
  auto& ornament = Mine<Server::Items>().ornaments.emplace_back();
  ornament.ornamentId = 7;
  ornament.userOrnamentId = 1;
  // The ornament is put on by request. The idol's slot and the ornament itself have to be there
  // before it.
  Ask<ResOrnamentUpdate>({.updated = std::vector<Ornament::SerializableOrnamentModel>{{12, 1, 0}}});

  // What the client would have received is copied into its stores, because the totals on the
  // screen are worked out from them.
  ovo::UserCardModelService::BulkUpdateUserCardModelList(Mine<Server::Cards>().owned);
  ovo::IntimateModelService::UpdateIntimateRepositoryModels(Mine<Server::Cards>().intimates);
  ovo::PotentialModelService::UpdatePotentialModel(Mine<Server::Cards>().potentials);
  Character::CharacterRepository::Instance().Update(Mine<Server::Idols>().list);
  auto unit = Mine<Server::Units>().units[0];
  std::pair shown(unit.GetTotalHp(true), unit.GetTotalAtk(true));
  // The test shares one process with the server, so stores left full could hide that the server
  // reads from them. They are emptied after the screen's totals are taken and before the battle is
  // fought.
  ClearStores();
  auto fought = *Ask<ResCardBattleResult>({.enemy = 1}).battle->playerUnit;
  EXPECT_EQ(std::pair(fought.baseHp, fought.baseAtk), shown);
  // Worked out: 5000 * 104 / 100 is 5200, with 330 it is 5530, and 111 percent of that is 6138
  // after rounding down. Three cards make 18414.
  EXPECT_EQ(shown.second, 3 * ((330 + 5000 * 104 / 100) * 111 / 100));
}

// Lets three and then nine equal cards strike the same enemy and compares the damage. Nine million
// hit points against an attack of 6000 keep the enemy from falling early, which would cap the
// damage and spoil the ratio.
TEST_F(BattleTest, NineDoMoreThanThree) {
  auto damage = [](int64_t teams) {
    Server::FightingUnit own, other;
    for (int64_t place = 0; place < teams * 3; ++place)
      own.Add(place / 3 + 1, place % 3 + 1, {.cardId = 101, .surfaceCardId = 101, .baseHp = 9'000'000, .baseAtk = 6000});
    other.Add(1, 1, {.cardId = 103, .surfaceCardId = 103, .baseHp = 9'000'000, .baseAtk = 1});
    return Server::DamageBy(Server::Fight(own, other, ""), 1);
  };
  // About three times as much, with a tenth of leeway either way for what differs from battle to
  // battle.
  EXPECT_NEAR(static_cast<double>(damage(3)) / static_cast<double>(damage(1)), 3, 0.3);
}

TEST_F(BattleTest, CardsThatBelongTogetherStrengthenTheirUnit) {
  std::vector cards(CardMaster::Load().begin(), CardMaster::Load().end());
  for (auto& card : cards)
    if (card.CardId == 101) card.ComboIds = {9};
  CardMaster::Provide(cards);
  // Combo 8 would be content with a single card, but no card here names it. Combo 9 needs three,
  // and the unit has exactly three.
  ComboMaster::Provide({{.ComboId = 8, .CardNum1 = 1, .CardNum2 = 9}, {.ComboId = 9, .EffectParam1 = 10, .CardNum1 = 3, .CardNum2 = 9}});
  auto battle = *Ask<ResCardBattleResult>({.enemy = 1}).battle;
  EXPECT_TRUE(battle.combo->enemyComboList.empty());
  ASSERT_EQ(battle.combo->playerComboList.size(), 1);
  auto& combo = battle.combo->playerComboList[0];
  EXPECT_EQ(combo.comboId, 9);
  // Positions run through all teams: team 2, position 1 is 4, and team 3, position 1 is 7.
  EXPECT_THAT(combo.positionList, ElementsAre(1, 4, 7));
  EXPECT_GT(combo.effectHp, 0);
  // The final hit points are the base plus the combo plus whatever the card types add, with
  // nothing left unexplained.
  auto expected = battle.playerUnit->baseHp + combo.effectHp;
  for (auto& effect : battle.cardTypeEffect->playerTypeEffectList) expected += effect.effectHp;
  EXPECT_EQ(battle.playerUnit->maxHp, expected);
}

TEST_F(BattleTest, RaidsAreWalkedAndWonTogether) {
  auto raid = static_cast<int64_t>(OpenEventType::Raid);
  // The square is where the client believes the player stands, not where she wants to go. A wrong
  // belief, such as 2 while she is on 1, is reported as illegal and costs nothing.
  auto step = [](int64_t square, int64_t board = 1) { return ReqRaidBoardNextStep{.boardId = board, .pageId = 1, .userSquareId = square}; };
  auto pages = Ask<ResRaidMap>().versions.at(0).pages;
  EXPECT_FALSE(pages.at(0).isLock);
  EXPECT_TRUE(pages.at(1).isLock);
  EXPECT_EQ(Refused<ResRaidBoard>({.boardId = 2}), NotPlayAreaErrorCode);
  EXPECT_EQ(Ask<ResRaidBoard>({.boardId = 1}).userBoard->userSquareId, 1);
  EXPECT_TRUE(Ask<ResRaidBoardNextStep>(step(2)).isIllegal);
  EXPECT_EQ(Charisma(), 100);
  EXPECT_EQ(Ask<ResRaidBoardNextStep>(step(1)).userStatus->charisma, 97);
  EXPECT_EQ(State<Server::Presents>().box.at(0).presentNum, 500);
  EXPECT_EQ(Ask<ResRaidMap>().scoutMapBoards.at(0).clearCount, 1);
  // The second step leads to the last square. It ends the walk, opens board 2 and calls the boss,
  // and the board then starts again from square 1.
  auto goal = Ask<ResRaidBoardNextStep>(step(2));
  EXPECT_FALSE(goal.userBoard->canGoNext);
  EXPECT_EQ(goal.newOpenBoards.at(0).boardId, 2);
  ASSERT_TRUE(goal.appearBossInfo);
  auto boss = goal.appearBossInfo->raidBossBattleId;
  EXPECT_EQ(Ask<ResRaidBoard>({.boardId = 1}).userBoard->userSquareId, 1);

  // Somebody else asks for help from the beginning.
  std::vector<size_t> counts;
  // The first tab holds the player's own boss and the second the one for whom somebody else wants
  // help.
  for (auto& tab : Ask<ResRaidList>().tabCategoryList) counts.push_back(tab.raidBossInfoList.size());
  EXPECT_THAT(counts, ElementsAre(1, 1, 0, 0, 0));

  // The first battle is free. What it leaves is there after a restart, less what the helpers did.
  EXPECT_TRUE(Ask<ResRaidBattlePreparation>({.raidBossBattleId = boss}).isFree);
  auto first = Ask<ResRaidBattleResult>({.raidBossBattleId = boss});
  CheckTurns(*first.battle);
  EXPECT_EQ(first.battle->result->winOrLose, 2);
  // Still the 100 less two steps of 3, as the battle itself took nothing.
  EXPECT_EQ(Charisma(), 94);
  EXPECT_THAT(first.transition, ElementsAre(BattleResultUiType::RaidPoint, BattleResultUiType::Intimate));  // the idols are closer now
  EXPECT_EQ(first.eventInfo->eventPointInfo->total, first.eventInfo->raidResultInfo->eventPointReward->getEventPoint);
  EXPECT_EQ(first.eventInfo->raidResultInfo->eventPointReward->rewardItemList.at(0).rewardNum, 7000);
  auto left = Ask<ResRaidBattlePreparation>({.raidBossBattleId = boss}).nowHp;
  auto whole = first.battle->enemyUnit->maxHp;
  EXPECT_LT(left, whole);
  auto ask = [&](int type) { return ReqRaidBattleRequest{.type = type, .raidBossBattleId = boss}; };
  Ask<ResRaidBattleRequest>(ask(1));
  EXPECT_EQ(Refused<ResRaidBattleRequest>(ask(3)), HelpIsComing);
  // Two full minutes have passed, so two helpers have struck, each for a twelfth of the whole. Of
  // 7500 hit points that would be 625 for each of them. The division comes first in the check,
  // because a blow is rounded before it is counted twice.
  time += 125;
  EXPECT_EQ(Ask<ResRaidBattlePreparation>({.raidBossBattleId = boss}).nowHp, left - 2 * (whole / 12));
  // The player and the two helpers.
  EXPECT_EQ(Ask<ResRaidBattleDetail>({.raidBossBattleId = boss}).raidBattleParticipantInfoList.size(), 3);

  EXPECT_EQ(Refused<ResRaidBattleResult>({.raidBossBattleId = boss, .useRaidBattleItem = 1}), NotEnough);
  std::optional<ResRaidBattleResult> last;
  // Fights until the boss falls, but eight times at most, so that a boss who never falls fails the
  // next check instead of keeping the test here for ever.
  for (int i = 0; i < 8 && (!last || last->battle->result->winOrLose != 1); ++i)
    last = Ask<ResRaidBattleResult>({.raidBossBattleId = boss});
  ASSERT_TRUE(last->eventInfo->raidResultInfo->raidPointReward);
  EXPECT_EQ(Refused<ResRaidBattleResult>({.raidBossBattleId = boss}), BossIsBeaten);

  // The points wait until they are collected, once; the box takes them.
  EXPECT_TRUE(Ask<ResEventTop>({.eventId = raid}).raidInfo->canGetPoint);
  // Jumps to a minute after the round's end and keeps the old time, because the page warns of
  // uncollected points only then. The time is put back before they are collected.
  auto now = std::exchange(time, Server::RoundAt(Server::EventOf(OpenEventType::Raid), time).end + 60);
  EXPECT_TRUE(OpenPage("webview/newsstatus").contains("残りの350pt"));           // before they are lost
  time = now;
  auto points = Ask<ResRaidPointGet>();
  EXPECT_EQ(points.newRaidPointInfo->getPoint, 350);
  EXPECT_FALSE(Ask<ResRaidPointGet>().newRaidPointInfo);
  EXPECT_EQ(Ask<ResEventBoxMain>({.eventId = raid}).consumableEventPoint, 350);

  auto help = Ask<ResRaidList>().tabCategoryList.at(1).raidBossInfoList.at(0).raidBossBattleId;
  Ask<ResRaidBattleEscape>({.raidBossBattleId = help});
  EXPECT_EQ(Refused<ResRaidBattleDetail>({.raidBossBattleId = help}), BossIsUnknown);

  // Whom she has not helped she has not lost to.
  for (int calls = 0; calls < 3; ++calls) {
    // Three hours are enough for a call for help to be replaced by another. The second tab must
    // always show one, and the fifth must not fill up with those that ran out.
    time += 3 * 3600;
    auto tabs = Ask<ResRaidList>().tabCategoryList;
    EXPECT_EQ(std::pair(tabs.at(1).raidBossInfoList.size(), tabs.at(4).raidBossInfoList.size()), std::pair(size_t{1}, size_t{0}));
  }
}

TEST_F(BattleTest, ABossWhomOnlyOthersFoughtBringsNothing) {
  auto boss = Ask<ResRaidList>().tabCategoryList.at(1).raidBossInfoList.at(0).raidBossBattleId;
  Ask<ResRaidBattleRequest>({.type = 2, .raidBossBattleId = boss});
  // Makes a second player out of the first one's saved text, with a boss who has a single hit
  // point left. Fighting him down would make her a participant, which is just what must not happen
  // here.
  auto player = *Engine::Json::ParseAny(Me().Text());
  auto raid = player["raid"], weak = raid["bosses"][0];
  raid.Set("bosses", Engine::Json::List{weak.Set("hp", 1)});
  auto& me = server.players.Create(player.Set("raid", raid));
  // From here on the fixture's id means the new player, and so Mine and Me find her too.
  me.Get<UserStatus>().userId = id = me.id;
  time += 120;                                   // one more has come
  // A reason of its own, apart from BossIsBeaten: he fell without her, and so there are no points
  // to collect.
  EXPECT_EQ(Refused<ResRaidBattlePreparation>({.raidBossBattleId = boss}), BossIsBeatenByOthers);
  EXPECT_FALSE(Ask<ResRaidPointGet>().newRaidPointInfo);
}

TEST_F(BattleTest, RareGuestsJoinTheDamageRace) {
  EXPECT_EQ(Refused<ResDmgraceEscape>(), GuestHasLeft);
  EXPECT_EQ(Refused<ResDmgraceResult>({.boost = 1}), CannotBoost);
  // The third battle brings the guest. Ordinary battles never count as a best damage, however much
  // they do.
  for (int battle = 1; battle <= 3; ++battle) {
    auto fought = Ask<ResDmgraceResult>({.boost = 0});
    EXPECT_EQ(fought.rareBossInfo.has_value(), battle == 3);
    EXPECT_FALSE(fought.totalDamageInfo->best);
  }
  EXPECT_EQ(Charisma(), 70);
  auto race = static_cast<int64_t>(OpenEventType::Dmgrace);
  EXPECT_FALSE(Ask<ResEventTop>({.eventId = race}).rankingInfo->damage);   // only guests count
  EXPECT_TRUE(Ask<ResDmgracePrebattle>().isRareBoss);
  // The reason differs from the refusal above: a guest is here now and a boost is allowed, but the
  // item it costs is lacking.
  EXPECT_EQ(Refused<ResDmgraceResult>({.boost = 1}), NotEnough);
  Mine<Server::Items>().Change(2161, 1);
  auto guest = Ask<ResDmgraceResult>({.boost = 1});
  CheckTurns(*guest.battle);
  EXPECT_LE(guest.battle->turn.size(), 8);
  EXPECT_EQ(guest.acquisition->userItemList.at(0).itemNum, 0);
  // One battle and the guest is gone, beaten or not. Her damage is what the ranking and the status
  // page show from now on.
  EXPECT_FALSE(Ask<ResDmgracePrebattle>().isRareBoss);
  EXPECT_EQ(Ask<ResEventTop>({.eventId = race}).rankingInfo->damage->damage, guest.totalDamageInfo->current);
  EXPECT_EQ(Ask<ResEventStatus>({.eventId = race}).damageRanking.at(0).maxDamage, guest.totalDamageInfo->current);
}

TEST_F(BattleTest, ATeamTakesOverTheCity) {
  // Seen over this test and the next, the status is 1 while teams are joined, 2 once she has
  // joined, 3 when battles are on and she has no team, 4 when she has one, and 0 on the last day.
  EXPECT_EQ(Ask<ResJackTop>().eventStatus, 3);
  EXPECT_EQ(Refused<ResJackMap>(), NoTeamIsChosen);
  EXPECT_EQ(Refused<ResJackCharacterSelect>({.selectCharacterId = 13}), IdolHasNoTeam);
  Ask<ResJackCharacterSelect>({.selectCharacterId = 12});
  EXPECT_EQ(Refused<ResJackCharacterSelect>({.selectCharacterId = 12}), TeamStays);
  EXPECT_EQ(Ask<ResJackTop>().jackUserStatus->teamInfo->teamId, 1);

  auto map = Ask<ResJackMap>();
  EXPECT_EQ(map.siteInfoList.at(0).nowTeam, 1);
  EXPECT_EQ(map.siteInfoList.at(3).nowTeam, 2);
  auto detail = Ask<ResJackMapDetail>({.siteId = 2});
  EXPECT_EQ(
    std::pair(detail.eventInfo->roundId, detail.eventInfo->period), std::pair(map.jackEventInfo->roundId, map.jackEventInfo->period));

  // Paid for when the battle is prepared; then the opponent may be changed.
  auto at = [](int64_t site, int64_t rate) { return ReqJackBattlePreparation{.siteId = site, .resourceConsumeRate = rate}; };
  EXPECT_EQ(Refused<ResJackBattleUserPreparation>(at(2, 6)), CannotBoost);
  EXPECT_EQ(Refused<ResJackBattleBossPreparation>(at(2, 1)), SiteIsClosed);
  // Nothing has been prepared yet, and this gives the same answer as a battle that was already
  // fought.
  EXPECT_EQ(Refused<ResJackBattleUserResult>(), BattleIsOver);
  auto prepared = Ask<ResJackBattleUserPreparation>(at(2, 5));
  EXPECT_EQ(prepared.userStatus->charisma, 50);
  EXPECT_EQ(prepared.enemyInfoList.at(0).enemyUnitInfo->teamId, 2);
  EXPECT_EQ(Refused<ResJackBattleUserChange>(), NotEnough);
  // Changing the opponent takes 1000 of this, and the other 300 pay for the gimmick used in the
  // battle.
  Mine<UserStatus>().money = 1300;
  auto changed = Ask<ResJackBattleUserChange>();
  EXPECT_NE(changed.enemyInfo->enemyUnitInfo->name, prepared.enemyInfoList[0].enemyUnitInfo->name);
  EXPECT_EQ(changed.enemyInfo->userInfo->changeCondition->remainNum, 2);
  EXPECT_EQ(changed.userStatus->money, 300);

  auto fought = Ask<ResJackBattleUserResult>({.atkItemId = 1, .hpItemId = 0, .useBoost = 1, .bossPartyId = 0, .resourceConsumeRate = 5});
  CheckTurns(*fought.battle);
  EXPECT_EQ(fought.battle->bossName, changed.enemyInfo->enemyUnitInfo->name);
  // The boost has taken one of five points. The item further down gives one back, which makes it 5
  // again.
  EXPECT_EQ(fought.eventInfo->cpInfo->current, 4);
  EXPECT_EQ(fought.numEventPoint, fought.getEventPoint);
  // A win counts 5 and a loss 1, times the rate of 5 that was paid: 25 or 5.
  EXPECT_EQ(fought.getGuerrillaPoint, (fought.battle->result->winOrLose == 1 ? 5 : 1) * 5);
  EXPECT_EQ(Ask<ResEventStatus>({.eventId = 0}).totalPoint, fought.numEventPoint);  // its menu knows no number
  EXPECT_EQ(Refused<ResJackBattleUserResult>(), BattleIsOver);

  auto item = ReqUseItem{.itemId = 51, .itemNum = 1};
  EXPECT_EQ(Refused<ResJackUseItem>(item), NotEnough);
  Mine<Server::Items>().Change(51, 1);
  EXPECT_EQ(Ask<ResJackUseItem>(item).eventInfo->cpInfo->current, 5);
  EXPECT_EQ(Refused<ResJackUseItem>({.itemId = 4, .itemNum = 1}), ItemHasNoUseHere);

  // The map of the next hour knows of it, and the end of the round is told once.
  time += 3600;
  auto popular = [](auto& site) { return site.popularList.at(0).value; };
  auto later = Ask<ResJackMap>();
  EXPECT_EQ(later.jackEventInfo->period, map.jackEventInfo->period + 1);
  // At least her points have been added. Others gather for the site as well, so the sum cannot be
  // exact.
  EXPECT_GE(popular(later.siteInfoList.at(1)), popular(map.siteInfoList.at(1)) + fought.getEventPoint);
  time += 86400;
  auto next = Ask<ResJackTop>();
  EXPECT_EQ(next.roundEndAnimation->roundId, map.jackEventInfo->roundId);
  // The end of the round brings points of its own on top of those from the battle.
  EXPECT_EQ(next.jackUserStatus->numEventPoint, fought.numEventPoint + next.eventPointRewardList.at(0).num);
  EXPECT_FALSE(Ask<ResJackTop>().roundEndAnimation);

  // In the evening the bosses are there, for those who have gathered the points.
  for (auto points = fought.numGuerrillaPoint; points < 20;) {
    // A battle at rate 5 costs 50, and after losses up to three more may be needed to get from 5
    // to 20, so the charisma is filled up each time.
    Mine<UserStatus>().charisma = 100;
    Ask<ResJackBattleUserPreparation>(at(2, 5));
    points = Ask<ResJackBattleUserResult>({.resourceConsumeRate = 5}).numGuerrillaPoint;
  }
  EXPECT_TRUE(Ask<ResJackMapDetail>({.siteId = 3}).battleList.empty());
  // Five hours bring the evening and the bosses; five more, below, take them away again, and the
  // end time is then 0.
  time += 5 * 3600;
  EXPECT_EQ(Ask<ResJackMapDetail>({.siteId = 3}).battleList.size(), 3);
  EXPECT_GT(Ask<ResJackMap>().jackEventInfo->bossEndTime, time);
  // At rate 2 the reward is doubled.
  EXPECT_EQ(Ask<ResJackBattleBossPreparation>(at(3, 2)).enemyInfoList.at(0).bossInfo->rewardList.at(0).rewardNum, 2 * 100);
  EXPECT_EQ(Refused<ResJackBattleBossResult>({.bossPartyId = 4}), BossIsUnknown);
  CheckTurns(*Ask<ResJackBattleBossResult>({.bossPartyId = 1}).battle);
  time += 5 * 3600;
  EXPECT_EQ(Ask<ResJackMap>().jackEventInfo->bossEndTime, 0);

  // The last day is for the results.
  EXPECT_FALSE(Ask<ResJackTop>().eventEndAnimation);
  // The very second of the end already belongs to the results and no longer to the battles.
  time = Server::RoundAt(Server::EventOf(OpenEventType::Jack), time).end;
  auto last = Ask<ResJackTop>();
  EXPECT_EQ(last.eventStatus, 0);
  EXPECT_GT(last.eventEndAnimation->ranking, 0);
  EXPECT_GT(last.eventEndAnimation->teamInfoList.at(0).totalScore, 0);
  EXPECT_EQ(Refused<ResJackBattleUserPreparation>(at(2, 1)), EventIsOver);
  EXPECT_EQ(Refused<ResJackMap>(), EventIsOver);
}

TEST_F(BattleTest, TeamsAreJoinedBeforeTheCityIsFoughtFor) {
  // Begins with the next round, whose first days are for joining. Battles are refused until
  // battleStartTime, and that moment itself counts as begun.
  time = Server::RoundAt(Server::EventOf(OpenEventType::Jack), time).next;
  EXPECT_EQ(Ask<ResJackTop>().eventStatus, 1);
  Ask<ResJackCharacterSelect>({.selectCharacterId = 12});
  auto top = Ask<ResJackTop>();
  EXPECT_EQ(top.eventStatus, 2);
  EXPECT_EQ(Refused<ResJackMap>(), BattlesHaveNotBegun);
  time = top.battleStartTime;
  EXPECT_EQ(Ask<ResJackTop>().eventStatus, 4);
  EXPECT_EQ(Ask<ResJackMap>().siteInfoList.at(1).nowTeam, 0);  // nobody has had the time
}

// What was paid for a prepared battle stays paid until it is fought; a higher rate costs only the
// difference. Rate 2 takes 20 and leaves 80, going down to 1 takes nothing, going up to 3 takes 10
// more and leaves 70, and the next battle costs anew.
TEST_F(BattleTest, ABattleForTheCityIsPaidForOnce) {
  Ask<ResJackCharacterSelect>({.selectCharacterId = 12});
  auto prepare = [&](int64_t rate) { return Ask<ResJackBattleUserPreparation>({.siteId = 2, .resourceConsumeRate = rate}); };
  auto first = prepare(2);
  // Makes the player stronger between two preparations. The opponent keeps the name, but the
  // strength has to grow with hers.
  auto& idol = Mine<Server::Idols>().list[12];
  idol.characterId = 12;
  idol.auraLevelBonusAtk = 50;
  auto again = prepare(1);
  EXPECT_EQ(again.userStatus->charisma, 80);
  EXPECT_EQ(again.enemyInfoList.at(0).enemyUnitInfo->name, first.enemyInfoList.at(0).enemyUnitInfo->name);
  EXPECT_GT(again.enemyInfoList[0].enemyUnitInfo->atk, first.enemyInfoList[0].enemyUnitInfo->atk);  // a match for her as she is now
  EXPECT_EQ(Ask<ResJackMapDetail>({.siteId = 2}).paidRate, 2);
  EXPECT_EQ(prepare(3).userStatus->charisma, 70);
  EXPECT_EQ(Ask<ResJackBattleUserResult>().battle->result->boostCoefficient, 3);
  EXPECT_EQ(prepare(1).userStatus->charisma, 60);
}

// Also to those who do not come back to see it.
TEST_F(BattleTest, TheLastRoundOfTheCityIsRewarded) {
  Ask<ResJackCharacterSelect>({.selectCharacterId = 12});
  Ask<ResJackBattleUserPreparation>({.siteId = 2, .resourceConsumeRate = 1});
  auto points = Ask<ResJackBattleUserResult>().numEventPoint;
  // This battle is paid for and left unfought until the round has ended.
  Ask<ResJackBattleUserPreparation>({.siteId = 2, .resourceConsumeRate = 1});
  auto won = [&] { return Mine<Server::Deeds>().pointsOf[static_cast<int32_t>(OpenEventType::Jack)]; };
  EXPECT_EQ(won(), points);
  auto round = Server::RoundAt(Server::EventOf(OpenEventType::Jack), time);
  // One title is for any round and one for this round alone. The winner has to get the special
  // one.
  HonorMaster::Provide({{.HonorId = 10207, .Category = 2}, {.HonorId = 10257, .Category = 2, .EventNum = round.nth}});
  // So many points that the first place is certain. Both counts are set alike, so that what is
  // added later can be read from either.
  Mine<Server::Events>().progress[static_cast<int32_t>(OpenEventType::Jack)].points = points = 1'000'000'000;
  Mine<Server::Deeds>().pointsOf[static_cast<int32_t>(OpenEventType::Jack)] = points;
  time = round.end;
  EXPECT_EQ(Ask<ResJackBattleUserResult>().getEventPoint, 0);  // paid for, and fought too late
  // Days into the next round she asks only for the status. That has to be enough to settle the old
  // one.
  time = round.next + 5 * 86400;
  Ask<ResEventStatus>({.eventId = static_cast<int64_t>(OpenEventType::Jack)});
  EXPECT_GE(won(), points + 100);  // its home at least
  auto title = Mine<Server::Items>().honors.at(0);
  EXPECT_EQ(std::tuple(title.honorId, title.rank, title.characterId), std::tuple(10257, 1, 12));  // for whom she fought
  auto next = Ask<ResEventRewardRanking>({.eventId = static_cast<int64_t>(OpenEventType::Jack), .eventRewardType = 2});
  EXPECT_EQ(next.eventRankingRewardList->eventRewards.at(0).honorInfoList.at(0).honorId, 10207);  // that one is not to be had again
  points = won();
  // Three visits, one of them back at the test's first day. A round that looks unfinished again
  // must not be paid for a second time.
  for (auto day : {time, now, time}) {  // the clock goes back once
    time = day;
    Ask<ResJackTop>();
    EXPECT_EQ(won(), points);
  }
}

TEST_F(BattleTest, DrinksAreWonAFewTimesADay) {
  Ask<ResJackCharacterSelect>({.selectCharacterId = 12});
  Mine<Server::Items>().Change(4, -Mine<Server::Items>().Count(4));
  // Wins as often as asked and returns how many drinks she has altogether, not how many were
  // added.
  auto win = [&](int64_t times) {
    for (; times > 0; --times) {
      Mine<UserStatus>().charisma = 100;
      Ask<ResJackBattleUserPreparation>({.siteId = 2, .resourceConsumeRate = 1});
      auto& jack = Mine<Server::JackEvent::MediaJack>();
      // The streak is set back before each battle, so that each win would earn a drink and nothing
      // but the daily limit can withhold it. The handicap makes the win certain.
      jack.streak = 2;
      jack.challenges.at(0).handicap = 99;
      EXPECT_EQ(Ask<ResJackBattleUserResult>().battle->result->winOrLose, 1);
    }
    return Mine<Server::Items>().Count(4);
  };
  EXPECT_EQ(win(1), 1);
  // Six wins on one day, but three drinks. The next day the count starts again and the fourth
  // comes.
  EXPECT_EQ(win(5), 3);
  time += 86400;
  EXPECT_EQ(win(1), 4);
}

TEST_F(BattleTest, PointsBringRewardsPlacesAndABox) {
  auto event = static_cast<int64_t>(OpenEventType::Dmgrace);
  auto draw = [=](int64_t count) { return ReqEventBoxResult{.eventId = event, .continueNum = count}; };
  EXPECT_EQ(Refused<ResEventTop>({.eventId = 99}), EventIsNotHeld);
  auto top = Ask<ResEventTop>({.eventId = event});
  EXPECT_GT(top.eventInfo->endTime, now);
  EXPECT_EQ(top.rankingInfo->eventPoint->rank, 0);
  Ask<ResEventBoxMain>({.eventId = event});
  EXPECT_EQ(Refused<ResEventBoxResult>(draw(1)), NotEnoughPoints);

  // Points are given through the server's own function with a call made by hand, which allows
  // exact amounts that no battle would bring.
  Server::Request request;
  Server::Call call(server, request, server.players.Find(id));
  auto& race = Server::EventOf(OpenEventType::Dmgrace);
  EventInfo info;
  Acquisition gains;
  EXPECT_EQ(Server::GivePoints(call, race, {.basic = 1000}, info, gains).size(), 2);
  // Together 11500 points. Two rewards came with the first thousand and three with the rest, so
  // the next one waits at 15000.
  EXPECT_EQ(Server::GivePoints(call, race, {.basic = 10'500}, info, gains).size(), 3);
  EXPECT_EQ(info.eventPointInfo->nextReward->border, 15'000);
  int64_t toGo = 0;
  for (auto& reward : Ask<ResEventRewardNormal>({.eventId = event, .eventRewardType = 0}).eventRewardList->eventRewardItemList)
    toGo += reward.remnant;
  EXPECT_EQ(toGo, 3);

  // A hundred prizes are in the box. The one that all hope for lets it be given back early.
  for (int64_t count : {0, -1, 101}) EXPECT_EQ(Refused<ResEventBoxResult>(draw(count)), NotEnoughInBox);
  auto few = Ask<ResEventBoxResult>(draw(10));
  EXPECT_EQ(few.getRewardList.size(), 10);
  // Giving the box back is allowed from the moment the marked prize is out.
  EXPECT_EQ(few.eventBoxDetail->canReset, few.getMarked.has_value());
  // Ten draws have cost 1000 of the 11500 points, a hundred each.
  EXPECT_EQ(few.consumableEventPoint, 10'500);
  auto rest = Ask<ResEventBoxResult>(draw(90));
  // There is one marked prize among the hundred, so it is in exactly one of the two draws.
  EXPECT_NE(rest.getMarked.has_value(), few.getMarked.has_value());
  // An empty box is replaced by a full one at once. From that nothing has been drawn, and so it
  // cannot be given back.
  EXPECT_EQ(std::pair(rest.eventBoxDetail->loop, rest.eventBoxDetail->currentStock), std::pair(int64_t{2}, int64_t{100}));
  EXPECT_EQ(Refused<ResEventBoxReset>({.eventId = event}), BoxStays);

  // Pages of five.
  auto page = [=](int64_t rank, int64_t user, int isFriend) {
    return ReqEventRankingUser{.eventId = event, .maxRank = rank, .pickupUserId = user, .isFriend = isFriend};
  };
  auto mine = Ask<ResEventRankingUser>(page(0, id, 0));
  auto& me = mine.userRanking->eventParticipants.at(mine.pickupId);
  for (auto& one : mine.userRanking->eventParticipants) EXPECT_GE(one.updateTime, Server::DateText(Server::RoundAt(race, time).start));
  // The score is what she has gathered, still 11500, although most of it was spent on the box.
  EXPECT_EQ(std::pair(me.userId, me.score.at(0)), std::pair(id, int64_t{11'500}));
  EXPECT_EQ(std::ranges::find(mine.borderList, true, &EventBorderNetworkModel::isMyRank)->borderRank, me.rank);
  // The first place on the page plus her index in it.
  EXPECT_EQ(me.rank, mine.maxRank + mine.pickupId);
  auto everybody = std::ssize(Server::Neighbours()) + 1;
  auto last = Ask<ResEventRankingUser>(page(everybody, 0, 0));
  // The last page begins after the last full five: with 12 participants, 11 / 5 * 5 + 1 is 11.
  EXPECT_EQ(last.maxRank, (everybody - 1) / 5 * 5 + 1);
  EXPECT_TRUE(last.existPreviousPage && !last.existNextPage);
  // Four people fill no third page, so a place beyond the end still shows those who are there.
  EXPECT_EQ(Ask<ResEventRankingUser>(page(11, 0, 1)).userRanking->eventParticipants.size(), 4);  // three friends and the player
  auto& friends = Mine<Server::Friends>().friends;
  // Makes friends of all neighbours who are not friends yet, since a second entry would count
  // somebody twice. With that many, a page from place 6 exists and is given as asked.
  for (auto& other : Server::Neighbours())
    if (!std::ranges::count(friends, other.id, &Server::Friendship::userId)) friends.emplace_back().userId = other.id;
  EXPECT_EQ(Ask<ResEventRankingUser>(page(6, 0, 1)).maxRank, 6);

  // Two weeks later it begins anew, and the place was worth something.
  time += 14 * 86400;
  // It is the visit to the home screen, not to the event, that brings the present for the place.
  Ask<ResHome>();
  auto presents = State<Server::Presents>().box;
  EXPECT_TRUE(std::ranges::any_of(presents, [](auto& present) { return present.message.contains("特別公演・光の女神"); }));
  auto next = Ask<ResEventTop>({.eventId = event});
  EXPECT_EQ(next.rankingInfo->eventPoint->totalPoint, 0);
  EXPECT_EQ(next.eventInfo->nth, top.eventInfo->nth.value() + 1);
  EXPECT_EQ(Refused<ResEventBoxResult>(draw(1)), TimeOverExceptionCode);  // from the box of the last round
}
