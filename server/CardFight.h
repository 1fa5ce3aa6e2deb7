#pragma once
// Card battles. The whole fight is worked out here, turn by turn as the client plays it back.
#include "State.h"
#include "events/core/StatusBonus.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Unit.h"

struct RaidBossPartyMaster;

namespace Server {

// Who fights: three teams that take turns, with three places each. An empty place has card 0.
struct FightingUnit {
  FightingUnit();
  int64_t cardTypeId = 0;
  std::vector<NetworkModel::TeamNetworkModel> teams;
  std::vector<NetworkModel::PotentialNetworkModel> potentials;
  int64_t leaderSkillId = 0;
  int64_t hp = -1;                             // what it begins with; -1: all it has

  void Add(int64_t team, int64_t position, const NetworkModel::BattleCardNetworkModel& card);          // both from 1 to 3
  void Strengthen(int64_t hpPercent, int64_t atkPercent);
  int64_t MaxHp() const;                       // of the cards themselves
  int64_t HpInBattle() const;                  // with what its type and its combos add
};
// The player's own: the unit that is marked for battles. Refuses when nobody is in it.
FightingUnit BattleUnit(Call& call, const ovo::Event::StatusBonusModel& bonus = ovo::Event::StatusBonusModel());

// A speaker, as strong as one battle is long.
FightingUnit BossUnit(const RaidBossPartyMaster& party);

// Both weaken each other until one has nothing left, or until the turns are over: then the player has lost.
NetworkModel::BattleResult Fight(const FightingUnit& player, const FightingUnit& enemy, std::string bossName, int64_t maxTurns = 20);
inline bool IsWon(const NetworkModel::BattleResult& battle) { return battle.result->winOrLose == 1; }
// What the other side has lost in the end, by attacks and by skills. 1: the player, 2: the enemy.
int64_t DamageBy(const NetworkModel::BattleResult& battle, int64_t side);

// What a battle brings, given and told in both places where screens look for it.
void Reward(
  Call& call, NetworkModel::ResCardBattleResult& answer, int64_t exp, int64_t money, std::vector<NetworkModel::RewardItem> rewards = {});
// The same of what has been given already.
void TellRewards(NetworkModel::ResCardBattleResult& answer, const std::vector<NetworkModel::RewardItem>& rewards);

}
