#pragma once
#include "events/core/NextReward.h"
#include "storage/MasterBase.h"

struct CooplivePointRewardMaster : MasterBase<CooplivePointRewardMaster> {
  RECORD(CooplivePointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END

  static std::optional<NextRewardData> GetNextReward(int64_t point) { return FindNextReward<CooplivePointRewardMaster>(point, false); }
  static std::optional<NextRewardData> GetNextMarkedReward(int64_t point) { return FindNextReward<CooplivePointRewardMaster>(point, true); }
};
