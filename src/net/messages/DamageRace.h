/*
 * Holds the messages of a damage race: what is shown before the battle, its result and the escape
 * from it. The result builds on the general card battle result and adds two optional parts.
 * Records used inside a reply stand above it, since std::optional needs a complete type.
 */
#pragma once
// Damage races.
#include "CardBattle.h"
#include "EventInfo.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct DamageRankNetworkModel {
  RECORD(DamageRankNetworkModel, NoBase)
  FIELD(damage, int32_t) = 0;
  FIELD(rank, int32_t) = 0;
  FIELD(rankinTime, int32_t) = 0;
  RECORD_END
};

struct ResDmgracePrebattle : BaseResponse {
  RESPONSE(ResDmgracePrebattle, BaseResponse, "dmgrace/prebattle")
  FIELD(isRareBoss, bool) = false;
  FIELD(winRewards, std::vector<ResRewardData>);
  FIELD(bgmFileName, std::string);
  FIELD(backgroundFileName, std::string);
  FIELD(enemyImage, std::string);
  FIELD(enemyName, std::string);
  FIELD(enemyLevel, int32_t) = 0;
  FIELD(enemyType, int32_t) = 0;
  FIELD(maxTurn, int32_t) = 0;
  // A missing entry is distinct from a rank of 0, so test this before reading the rank or the
  // damage.
  FIELD(damageRank, std::optional<DamageRankNetworkModel>);
  RECORD_END
};

struct TotalDamageInfoNetworkModel {
  RECORD(TotalDamageInfoNetworkModel, NoBase)
  FIELD(current, int64_t) = 0;
  // Optional, unlike current, so that having no best can be told from a best of 0.
  FIELD(best, std::optional<int64_t>);
  RECORD_END
};

struct ReqDmgraceResult {
  RECORD(ReqDmgraceResult, NoBase)
  FIELD(boost, int64_t) = 0;
  RECORD_END
};
struct ResDmgraceResult : ResCardBattleResult {
  RESPONSE(ResDmgraceResult, ResCardBattleResult, "dmgrace/result")
  using Takes = ReqDmgraceResult;
  FIELD(rareBossInfo, std::optional<EncounterBossInfoNetworkModel>);
  FIELD(totalDamageInfo, std::optional<TotalDamageInfoNetworkModel>);
  RECORD_END
};

struct ResDmgraceEscape : BaseResponse {
  RESPONSE(ResDmgraceEscape, BaseResponse, "dmgrace/escape")
  RECORD_END
};

}

DECLARE_RECORD(ResDmgracePrebattle)
DECLARE_RECORD(ResDmgraceResult)
DECLARE_RECORD(ResDmgraceEscape)
