/*
 * Pairs requests that change units with their replies, and adds the records for aura levels. Where
 * a reply names a Takes type, that is the request that goes with it; unit/add and
 * aura/training/start name none. Units in the replies are optional and have to be tested before
 * use.
 */
#pragma once
// Changes to units, and aura levels.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"
#include "Unit.h"

namespace NetworkModel {

struct ResAddUnit : ResChangeCoinBase {
  RESPONSE(ResAddUnit, ResChangeCoinBase, "unit/add")
  FIELD(userUnit, std::optional<UserUnitNetworkModel>);
  RECORD_END
};

struct ReqUnitEditResult {
  RECORD(ReqUnitEditResult, NoBase)
  FIELD(userUnitId, int64_t) = 0;
  FIELD(unitName, std::string);
  FIELD(unitFlg, int64_t) = 0;
  // A unit has 3 * 3 = 9 places, and with the leading 0 that makes 10 entries. The first real card
  // id is therefore at index 1, not 0.
  FIELD(position, std::vector<int64_t>);  // 10 user card ids, the first one 0
  RECORD_END
};
// Brings the ids of the main, appeal and defense units beside the edited one, because giving a
// role to one unit takes it from another.
struct ResUnitEditResult : BaseResponse {
  DEED(ResUnitEditResult, BaseResponse, "unit/edit")
  using Takes = ReqUnitEditResult;
  FIELD(userUnit, std::optional<UserUnitNetworkModel>);
  FIELD(mainUnitId, int64_t) = 0;
  FIELD(appealUnitId, int64_t) = 0;
  FIELD(defenseUnitId, int64_t) = 0;
  RECORD_END
};

struct ReqMainUnitChange {
  RECORD(ReqMainUnitChange, NoBase)
  FIELD(userUnitId, int64_t) = 0;
  RECORD_END
};
// Brings no fields of its own, so the caller must remember which userUnitId it sent.
struct ResMainUnitChange : BaseResponse {
  DEED(ResMainUnitChange, BaseResponse, "unit/main")
  using Takes = ReqMainUnitChange;
  RECORD_END
};

struct ReqUnitDress {
  RECORD(ReqUnitDress, NoBase)
  FIELD(userUnitId, int64_t) = 0;
  FIELD(characterIds, std::vector<int64_t>);  // the first one is a placeholder
  FIELD(dressIds, std::vector<int64_t>);
  FIELD(firstTwinPosition, int64_t) = 0;
  RECORD_END
};
// Brings the dress list alone and not the unit it belongs to; the caller has to know that from the
// userUnitId it sent.
struct ResUnitDress : BaseResponse {
  DEED(ResUnitDress, BaseResponse, "unit/dress")
  using Takes = ReqUnitDress;
  FIELD(characterDressList, std::vector<CharacterDress>);
  RECORD_END
};

struct AuraStatus {
  RECORD(AuraStatus, NoBase)
  FIELD(auraTotalLevel, int64_t) = 0;
  FIELD(isLevelMax, bool) = false;
  FIELD(nextLevelRate, float) = 0;
  FIELD(nextRewardList, std::vector<RewardItem>);
  RECORD_END
};

struct ResAuraBase : BaseResponse {
  RECORD(ResAuraBase, BaseResponse)
  RECORD_END
};

struct ResAuraTrainingStart : BaseResponse {
  RESPONSE(ResAuraTrainingStart, BaseResponse, "aura/training/start")
  FIELD(trainingPlayId, int64_t) = 0;
  RECORD_END
};

}

DECLARE_RECORD(ResAddUnit)
DECLARE_RECORD(ResUnitEditResult)
DECLARE_RECORD(ResMainUnitChange)
DECLARE_RECORD(ResUnitDress)
DECLARE_RECORD(ResAuraTrainingStart)
