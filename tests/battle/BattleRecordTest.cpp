// Who fights when, and with how much HP, as a battle's record says it.
#include "battle/result/BattleLog.h"
#include <gtest/gtest.h>

using namespace NetworkModel;

// Makes one team per number, with that card in the first of three places. A 0 makes an empty team,
// which still uses up its number.
static UnitNetworkModel UnitOf(int64_t hp, std::initializer_list<int64_t> cardOfTeams) {
  UnitNetworkModel unit{.baseHp = hp};
  int64_t no = 0;
  for (auto card : cardOfTeams) unit.teamList.push_back({.no = ++no, .cardList = {{.cardId = card}, {}, {}}});
  return unit;
}
static SkillActivated Heal(int64_t volume) { return {.effect = static_cast<int64_t>(BattleSkillType::HpUp), .effectVolume = volume}; }

// beforeHp and afterHp belong to the side that is hit. Turn 1 takes the enemy from 600 to 400,
// turn 2 the player to 900, and turn 3 the enemy to 0 while the player heals 30.
static BattleResult Example() {
  BattleResult battle{.playerUnit = UnitOf(1000, {101, 0, 301}), .enemyUnit = UnitOf(800, {201})};
  battle.combo = ComboList{.playerComboList = {{.effectHp = 50}}};
  battle.cardTypeEffect = CardTypeEffect{.playerTypeEffectList = {{.effectHp = 100}}};
  battle.turn = {{.turnNum = 1, .attacker = 1, .team = 1, .beforeHp = 600, .afterHp = 400},
    {.turnNum = 2, .attacker = 2, .team = 1, .afterHp = 900},
    {.turnNum = 3, .skillActivatedList = {Heal(30)}, .attacker = 1, .team = 3, .afterHp = 0}};
  return battle;
}

TEST(BattleRecord, TellsTheHpOfBothSides) {
  auto battle = Example();
  BattleSide own(battle, BattleSide::Player), enemy(battle, BattleSide::Enemy);
  // Base 1000, combo 50 and card type effect 100.
  EXPECT_EQ(own.MaxHp, 1150);
  // The first hit on her, turn 2, has no beforeHp, so she counts as unhurt.
  EXPECT_EQ(own.FirstHp, 1150);
  EXPECT_EQ(own.LastHp, 930);                   // healed by her own last attack, which ended the battle
  EXPECT_EQ(enemy.FirstHp, 600);                // was hurt before
  EXPECT_EQ(enemy.LastHp, 0);

  // 900 + 5000 is held at the maximum of 1150.
  battle.turn[2].skillActivatedList = {Heal(5000)};
  EXPECT_EQ(BattleSide(battle, BattleSide::Player).LastHp, 1150);
  // A later hit states the HP anew, so healing before it no longer counts.
  battle.turn.push_back({.turnNum = 4, .attacker = 2, .team = 1, .afterHp = 700});
  EXPECT_EQ(BattleSide(battle, BattleSide::Player).LastHp, 700);
  // Without turns the enemy ends with what it began with.
  battle.turn.clear();
  EXPECT_EQ(BattleSide(battle, BattleSide::Enemy).LastHp, 800);
}

TEST(BattleRecord, LetsTeamsTakeTurnsWithoutTheEmptyOnes) {
  auto battle = Example();
  BattleSide own(battle, BattleSide::Player);
  std::vector<int64_t> fighting;
  // A team stays for two turns, one attack of each side. Team 2 is empty and skipped, and after
  // team 3 it is team 1's turn again.
  for (int64_t turn = 1; turn <= 6; ++turn) fighting.push_back(own.TeamAt(turn).no);
  EXPECT_EQ(fighting, (std::vector<int64_t>{1, 1, 3, 3, 1, 1}));
}

// The copy is the same for both sides; on the screen it says who attacks.
TEST(BattleRecord, TheLogTellsWhoIsStrongerAndWhoAttacks) {
  auto battle = Example();
  // The effects are on the player's side alone, so the text on combos must not mention the
  // opponent.
  battle.cardTypeEffect->playerTypeEffectList[0].effectList = {{.position = 1, .hp = 100, .atk = 7}};
  auto combos = BattleLog::Combos(battle).Words;
  EXPECT_TRUE(combos.starts_with("自分 HP 1150 ATK 7\n")) << combos;
  EXPECT_FALSE(combos.contains("相手"));
  auto turns = BattleLog::Turns(battle);
  EXPECT_TRUE(turns.Words.contains("自分の攻撃</color> 1ターン目")) << turns.Words;
  EXPECT_TRUE(turns.Words.contains("相手の攻撃</color> 2ターン目"));
  EXPECT_FALSE(turns.Copy.contains("相手の"));
}

TEST(BattleRecord, LeavesOutWhatCannotBePlayed) {
  auto battle = Example();
  battle.turn.push_back({.turnNum = 4, .attacker = 3});
  battle.turn.push_back({.turnNum = 0, .attacker = 1});
  // Positions run from 1 to 3, so the effects at 4 and 0 go.
  battle.turn[0].skillEffectList = {{.position = 1}, {.position = 4}, {.position = 0}};
  // There is no team 7: the turn stays, but its skill effects have nobody to belong to.
  battle.turn[1].team = 7;
  battle.turn[1].skillEffectList = {{.position = 1}};
  ASSERT_TRUE(MakePlayable(battle));
  // Of five turns, the one with attacker 3 and the one with number 0 are removed from the battle
  // itself.
  EXPECT_EQ(battle.turn.size(), 3);
  EXPECT_EQ(battle.turn[0].skillEffectList.size(), 1);
  EXPECT_TRUE(battle.turn[1].skillEffectList.empty());

  // A unit made of empty teams is as unplayable as no unit at all.
  battle.enemyUnit = UnitOf(100, {0, 0});
  EXPECT_FALSE(MakePlayable(battle));
  battle.enemyUnit.reset();
  EXPECT_FALSE(MakePlayable(battle));
  EXPECT_TRUE(BattleLog::Turns(battle).Words.empty());          // can be opened all the same
}
