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

struct ResUnitEditResult : BaseResponse {
  RESPONSE(ResUnitEditResult, BaseResponse, "unit/edit")
  FIELD(userUnit, std::optional<UserUnitNetworkModel>);
  FIELD(mainUnitId, int64_t) = 0;
  FIELD(appealUnitId, int64_t) = 0;
  FIELD(defenseUnitId, int64_t) = 0;
  RECORD_END
};

struct ResMainUnitChange : BaseResponse {
  RESPONSE(ResMainUnitChange, BaseResponse, "unit/main")
  RECORD_END
};

struct ResUnitDress : BaseResponse {
  RESPONSE(ResUnitDress, BaseResponse, "unit/dress")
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
