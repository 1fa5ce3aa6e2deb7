#pragma once
// How good somebody is at lives against others, and what the points of such an event bring.
#include "events/core/NextReward.h"
#include "events/core/VoltageRank.h"
#include "storage/MasterBase.h"

struct VsliveVoltageMaster : MasterBase<VsliveVoltageMaster> {
  RECORD(VsliveVoltageMaster, Engine::NoBase)
  FIELD(Rank, int32_t) = 0;
  FIELD(Border, int32_t) = 0;                   // its lowest voltage
  RECORD_END

  static const VsliveVoltageMaster* GetByPK(int64_t rank) { return FindBy<&VsliveVoltageMaster::Rank>(rank); }
};

struct VslivePointRewardMaster : MasterBase<VslivePointRewardMaster> {
  RECORD(VslivePointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END

  static std::optional<NextRewardData> GetNextReward(int64_t point) { return FindNextReward<VslivePointRewardMaster>(point, false); }
  static std::optional<NextRewardData> GetNextMarkedReward(int64_t point) { return FindNextReward<VslivePointRewardMaster>(point, true); }
};
