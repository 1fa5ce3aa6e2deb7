#pragma once
// What the record of a battle means for one of its sides: who fights when, and how much HP she has.
#include "engine/core/Enumeration.h"
#include "net/messages/BattleResult.h"

// What skills do; those that heal or hurt do it while the turn is played.
ENUMERATION(BattleSkillType, int32_t, AtkUp = 1, AtkDown = 2, HpUp = 3, HpDown = 4, HpUpOnDamage = 5, Reflect = 6, SkillUp = 7,
  SkillDown = 8, InvalidateSkill = 9, NoDamage = 10)

class BattleSide {
public:
  enum Number : int64_t { Player = 1, Enemy = 2 };
  static constexpr size_t MemberInTeam = 3;
  BattleSide(const NetworkModel::BattleResult& battle, int64_t side);
  const NetworkModel::UnitNetworkModel* Unit = nullptr;
  const std::vector<NetworkModel::TypeEffect>* TypeEffects = nullptr;
  const std::vector<NetworkModel::Combo>* Combos = nullptr;
  int64_t MaxHp = 0;                            // with everything that raises it
  int64_t FirstHp = 0, LastHp = 0;              // a boss may be hurt from the start
  std::vector<const NetworkModel::TeamNetworkModel*> Teams;      // those with somebody in them

  // Each team fights for two turns, one attack of each side; then the next one takes over.
  const NetworkModel::TeamNetworkModel& TeamAt(int64_t turnNum) const { return *Teams[(turnNum - 1) / 2 % Teams.size()]; }
  int64_t Capped(int64_t hp) const { return std::min(hp, MaxHp); }

private:
  int64_t HpAfter(const NetworkModel::BattleResult& battle, int64_t side) const;
};

// What cannot be played is left out: turns of nobody, members who are not there. False: there is nothing to play, and an empty log.
bool MakePlayable(NetworkModel::BattleResult& battle);
