/*
 * Holds the finished course of a card battle as data: two units, the combos and type effects that
 * apply to them, the list of turns and the outcome. BattleResult joins these parts, and most of
 * its members are optional, so a reader has to test each of those before use. The fight itself is
 * not computed here; methods on the records look up related data or derive values such as an icon
 * number or HP with bonuses.
 */
#pragma once
// A card battle, computed by the server and played back turn by turn. Side 1 is the player.
#include "Acquisition.h"
#include "Card.h"
#include "Declarations.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct Effect {
  RECORD(Effect, NoBase)
  FIELD(position, int64_t) = 0;
  FIELD(rate, int64_t) = 0;
  FIELD(hp, int64_t) = 0;
  FIELD(atk, int64_t) = 0;
  RECORD_END
};

// effectHp stands beside the hp of the entries in effectList and is left out of UnitNetworkModel's
// bonus sums, which add up the entries alone.
struct TypeEffect {
  RECORD(TypeEffect, NoBase)
  FIELD(effectType, int64_t) = 0;
  FIELD(positionList, std::vector<int64_t>);
  FIELD(effectHp, int64_t) = 0;
  FIELD(effectList, std::vector<Effect>);
  RECORD_END
};

struct BattleCardNetworkModel {
  RECORD(BattleCardNetworkModel, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(surfaceCardId, int64_t) = 0;
  FIELD(baseHp, int64_t) = 0;
  FIELD(baseAtk, int64_t) = 0;
  RECORD_END
};

struct TeamNetworkModel {
  RECORD(TeamNetworkModel, NoBase)
  FIELD(no, int64_t) = 0;
  FIELD(cardList, std::vector<BattleCardNetworkModel>);
  RECORD_END
};

struct UnitNetworkModel {
  RECORD(UnitNetworkModel, NoBase)
  FIELD(baseHp, int64_t) = 0;
  FIELD(maxHp, int64_t) = 0;
  FIELD(baseAtk, int64_t) = 0;
  FIELD(cardTypeId, int64_t) = 0;
  FIELD(teamList, std::vector<TeamNetworkModel>);
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  RECORD_END

  const CardMaster* LeaderCardMaster() const;
  std::shared_ptr<CardImageModel> LeaderCardImageModel() const;
  std::string GetTypeImageFileName() const;
  // Type 11 keeps its own icon; the others repeat in groups of five, so 1 and 6 give 1, 7 gives 2
  // and 10 gives 5. Without the special case the formula would turn 11 into 1. An unset type of 0
  // gives 0, as -1 % 5 is -1 in C++.
  int64_t TypeIconNumber() const { return cardTypeId == 11 ? 11 : (cardTypeId - 1) % 5 + 1; }
  // The bonus goes on top of baseHp, not maxHp, and the unit is left unchanged. The caller has to
  // pass the list for this unit's own side, as nothing in it is matched against the unit.
  int64_t GetBonusAffectedHp(const std::vector<TypeEffect>& effects) const;
  int64_t GetBonusAffectedAtk(const std::vector<TypeEffect>& effects) const;
};

struct Combo {
  RECORD(Combo, NoBase)
  FIELD(comboId, int64_t) = 0;
  FIELD(positionList, std::vector<int64_t>);
  FIELD(effectHp, int64_t) = 0;
  // Rates are floating point here, whereas the rate in Effect is an integer.
  FIELD(effectHpRate, float) = 0;
  FIELD(effectAtk, int64_t) = 0;
  FIELD(effectAtkRate, float) = 0;
  RECORD_END
};

struct ComboList {
  RECORD(ComboList, NoBase)
  FIELD(playerComboList, std::vector<Combo>);
  FIELD(enemyComboList, std::vector<Combo>);
  RECORD_END
};

// Any looks only at whether the two lists have entries, so a TypeEffect with an empty effectList
// still counts.
struct CardTypeEffect {
  RECORD(CardTypeEffect, NoBase)
  FIELD(playerTypeEffectList, std::vector<TypeEffect>);
  FIELD(enemyTypeEffectList, std::vector<TypeEffect>);
  RECORD_END

  bool Any() const { return !playerTypeEffectList.empty() || !enemyTypeEffectList.empty(); }
};

struct SkillEffect {
  RECORD(SkillEffect, NoBase)
  FIELD(skillType, int64_t) = 0;  // 1 leader, 2 member
  FIELD(skillId, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  RECORD_END

  const IBattleSkillMaster* Master() const;
};

// Repeats the three fields of SkillEffect rather than deriving from it, so a change to one of them
// has to be made in both.
struct SkillActivated {
  RECORD(SkillActivated, NoBase)
  FIELD(skillType, int64_t) = 0;  // 1 leader, 2 member
  FIELD(skillId, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  FIELD(effect, int64_t) = 0;  // BattleSkillType
  FIELD(effectVolume, int64_t) = 0;
  RECORD_END

  const IBattleSkillMaster* Master() const;
  bool IsTurnStartSkill() const;
  bool IsOnDamageSkill() const;
};

// The total and the HP before and after are delivered with the turn, so playback can read them
// instead of working them out from damage.
struct Turn {
  RECORD(Turn, NoBase)
  FIELD(turnNum, int64_t) = 0;
  FIELD(skillEffectList, std::vector<SkillEffect>);
  FIELD(skillActivatedList, std::vector<SkillActivated>);
  FIELD(attacker, int64_t) = 0;  // side
  FIELD(team, int64_t) = 0;
  FIELD(damage, std::vector<int64_t>);
  FIELD(totalDamage, int64_t) = 0;
  FIELD(beforeHp, int64_t) = 0;
  FIELD(afterHp, int64_t) = 0;
  RECORD_END
};

struct Reward {
  RECORD(Reward, NoBase)
  FIELD(rewardExp, int64_t) = 0;
  FIELD(rewardMoney, int64_t) = 0;
  RECORD_END
};

// winOrLose starts at 0, which is none of the three outcomes, so a result that was never filled in
// does not pass for a win.
struct Result {
  RECORD(Result, NoBase)
  FIELD(winOrLose, int64_t) = 0;  // 1 win, 2 lose, 3 draw
  FIELD(rewardItemList, std::vector<RewardItem>);
  FIELD(reward, std::optional<Reward>);
  FIELD(rewardDressList, std::vector<UserDress>);
  FIELD(levelUpInfo, std::optional<LevelUpInfoNetworkModel>);
  FIELD(trapFlg, bool) = false;
  FIELD(targetCollectItemId, int64_t) = 0;
  FIELD(collectionCompRewards, std::vector<RewardItem>);
  FIELD(boostCoefficient, int64_t) = 0;
  RECORD_END
};

struct BattleResult {
  RECORD(BattleResult, NoBase)
  FIELD(bossName, std::string);
  FIELD(playerUnit, std::optional<UnitNetworkModel>);
  FIELD(enemyUnit, std::optional<UnitNetworkModel>);
  FIELD(combo, std::optional<ComboList>);
  FIELD(cardTypeEffect, std::optional<CardTypeEffect>);
  FIELD(turn, std::vector<Turn>);
  FIELD(result, std::optional<Result>);
  RECORD_END
};

// Its amounts are 32-bit while those of Reward are 64-bit, so copying them over from a Reward
// narrows them.
struct BattleResultReward {
  RECORD(BattleResultReward, NoBase)
  FIELD(earnedExp, int32_t) = 0;
  FIELD(earnedMoney, int32_t) = 0;
  FIELD(rewardList, std::vector<RewardItem>);
  RECORD_END
};

// The sign of wins carries the lock: -1 is locked, 0 is open with no wins yet, 3 is open with
// three. The default therefore means open.
struct BattleProgress {
  RECORD(BattleProgress, NoBase)
  FIELD(areaId, int64_t) = 0;
  FIELD(wins, int64_t) = 0;  // negative while locked
  RECORD_END

  bool IsLocked() const { return wins < 0; }
};

}

// The same names stand in the same order as DEFINE_RECORD in BattleResult.cpp; a new record needs
// a line in both.
DECLARE_RECORD(Effect)
DECLARE_RECORD(TypeEffect)
DECLARE_RECORD(BattleCardNetworkModel)
DECLARE_RECORD(TeamNetworkModel)
DECLARE_RECORD(UnitNetworkModel)
DECLARE_RECORD(Combo)
DECLARE_RECORD(ComboList)
DECLARE_RECORD(CardTypeEffect)
DECLARE_RECORD(SkillEffect)
DECLARE_RECORD(SkillActivated)
DECLARE_RECORD(Turn)
DECLARE_RECORD(Reward)
DECLARE_RECORD(Result)
DECLARE_RECORD(BattleResult)
DECLARE_RECORD(BattleResultReward)
DECLARE_RECORD(BattleProgress)
