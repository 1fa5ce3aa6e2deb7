#pragma once
// What the points of events bring that are made of lives. Each has a table of its own.
#include "storage/MasterBase.h"

struct GalalivePointRewardMaster : MasterBase<GalalivePointRewardMaster> {
  RECORD(GalalivePointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END
};

struct MedleyPointRewardMaster : MasterBase<MedleyPointRewardMaster> {
  RECORD(MedleyPointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END
};

struct GalamedleyPointRewardMaster : MasterBase<GalamedleyPointRewardMaster> {
  RECORD(GalamedleyPointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END
};
