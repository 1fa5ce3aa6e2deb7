/*
 * Turns the server's record of a battle into what the playback needs. MakePlayable has to run
 * first: it removes unusable turns and skills from the record itself and says whether both units
 * have anybody in them. A BattleSide is then built for each side and works out its highest, first
 * and last HP. It holds pointers into the record, so the record must outlive it and its lists must
 * not change meanwhile.
 */
#include "BattleRecord.h"
#include <algorithm>

using namespace NetworkModel;

// Searches from the end; null means that this side never attacked.
static const Turn* LastTurnOf(const BattleResult& battle, int64_t attacker) {
  auto found = std::find_if(battle.turn.rbegin(), battle.turn.rend(), [=](auto& turn) { return turn.attacker == attacker; });
  return found == battle.turn.rend() ? nullptr : &*found;
}

BattleSide::BattleSide(const BattleResult& battle, int64_t side) {
  // Static, because TypeEffects and Combos may go on pointing into these empty lists after the
  // constructor has returned.
  static const CardTypeEffect noBonus;
  static const ComboList noCombo;
  auto& bonus = battle.cardTypeEffect ? *battle.cardTypeEffect : noBonus;
  auto& combo = battle.combo ? *battle.combo : noCombo;
  Unit = side == Player ? &*battle.playerUnit : &*battle.enemyUnit;
  TypeEffects = side == Player ? &bonus.playerTypeEffectList : &bonus.enemyTypeEffectList;
  Combos = side == Player ? &combo.playerComboList : &combo.enemyComboList;
  // A base of 1000 with a type effect of 100 and a combo of 50 makes 1150. The sum must be
  // complete before Capped is used below.
  MaxHp = Unit->baseHp;
  for (auto& effect : *TypeEffects) MaxHp += effect.effectHp;
  for (auto& one : *Combos) MaxHp += one.effectHp;
  for (auto& team : Unit->teamList)
    if (std::ranges::any_of(team.cardList, [](auto& card) { return card.cardId != 0; })) Teams.push_back(&team);

  // The HP before the player's first attack tells how the enemy began. Without such an attack the
  // base HP stands in.
  auto firstHit = std::ranges::find(battle.turn, int64_t{Player}, &Turn::attacker);
  FirstHp = side == Player ? MaxHp : Capped(firstHit == battle.turn.end() ? Unit->baseHp : firstHit->beforeHp);
  // Comes after FirstHp, which HpAfter returns for a side that was never attacked.
  LastHp = Capped(HpAfter(battle, side));
}

// After the other side's last attack; and if the side itself has attacked once more, with what that healed and cost.
int64_t BattleSide::HpAfter(const BattleResult& battle, int64_t side) const {
  auto hit = LastTurnOf(battle, side == Player ? Enemy : Player), own = LastTurnOf(battle, side);
  if (!hit) return FirstHp;
  int64_t hp = hit->afterHp;
  // If the last hit left 300 and the closing turn heals 50 and reflects 20, the side ends with
  // 330. A side already at 0 gets nothing back.
  if (hp > 0 && own && own->turnNum == battle.turn.back().turnNum)
    for (auto& skill : own->skillActivatedList) {
      auto effect = static_cast<BattleSkillType>(skill.effect);
      if (effect == BattleSkillType::HpUp) hp += skill.effectVolume;
      if (effect == BattleSkillType::HpDown || effect == BattleSkillType::Reflect) hp -= skill.effectVolume;
    }
  return hp;
}

bool MakePlayable(BattleResult& battle) {
  auto hasTeam = [](auto& unit) {
    return unit && std::ranges::any_of(unit->teamList, [](auto& team) {
      return std::ranges::any_of(team.cardList, [](auto& card) { return card.cardId != 0; });
    });
  };
  if (!hasTeam(battle.playerUnit) || !hasTeam(battle.enemyUnit)) {
    battle.turn.clear();
    // Missing units are replaced by empty ones, so that both can still be dereferenced.
    for (auto unit : {&battle.playerUnit, &battle.enemyUnit})
      if (!*unit) unit->emplace();
    return false;
  }
  // Turn numbers count from 1; TeamAt subtracts 1 before it looks for the team.
  std::erase_if(battle.turn,
    [](auto& turn) { return turn.turnNum < 1 || (turn.attacker != BattleSide::Player && turn.attacker != BattleSide::Enemy); });
  for (auto& turn : battle.turn) {
    auto& teams = (turn.attacker == BattleSide::Player ? battle.playerUnit : battle.enemyUnit)->teamList;
    // Teams count from 1 too, so team 2 is teamList[1]. A team number out of range gives 0
    // members, which removes all skills of that turn but keeps its attack.
    int64_t members = turn.team < 1 || turn.team > std::ssize(teams) ? 0 : std::ssize(teams[turn.team - 1].cardList);
    // Battler::UseSkillAsync later indexes the cards by position without checking, so it relies on
    // this.
    std::erase_if(turn.skillEffectList, [=](auto& skill) { return skill.position < 1 || skill.position > members; });
  }
  return true;
}
