/*
 * Registers the battle records and computes a unit's HP and attack with type bonuses, both through
 * one summing helper.
 */
#include "BattleResult.h"

DEFINE_RECORD(Effect)
DEFINE_RECORD(TypeEffect)
DEFINE_RECORD(BattleCardNetworkModel)
DEFINE_RECORD(TeamNetworkModel)
DEFINE_RECORD(UnitNetworkModel)
DEFINE_RECORD(Combo)
DEFINE_RECORD(ComboList)
DEFINE_RECORD(CardTypeEffect)
DEFINE_RECORD(SkillEffect)
DEFINE_RECORD(SkillActivated)
DEFINE_RECORD(Turn)
DEFINE_RECORD(Reward)
DEFINE_RECORD(Result)
DEFINE_RECORD(BattleResult)
DEFINE_RECORD(BattleResultReward)
DEFINE_RECORD(BattleProgress)

namespace NetworkModel {

// The member pointer chooses hp or atk. Effects count whatever their type or position, and an
// empty list gives 0. With baseHp 1000 and hp values 50, 30 and 20, GetBonusAffectedHp returns
// 1100.
static int64_t Sum(const std::vector<TypeEffect>& effects, int64_t Effect::* value) {
  int64_t sum = 0;
  for (auto& typeEffect : effects)
    for (auto& effect : typeEffect.effectList) sum += effect.*value;
  return sum;
}
int64_t UnitNetworkModel::GetBonusAffectedHp(const std::vector<TypeEffect>& effects) const { return baseHp + Sum(effects, &Effect::hp); }
int64_t UnitNetworkModel::GetBonusAffectedAtk(const std::vector<TypeEffect>& effects) const { return baseAtk + Sum(effects, &Effect::atk); }

}
