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

  static constexpr auto PrimaryKey = &VsliveVoltageMaster::Rank;
};

struct VslivePointRewardMaster : PointRewardMaster<VslivePointRewardMaster> {
  RECORD(VslivePointRewardMaster, PointRewardMaster<VslivePointRewardMaster>)
  RECORD_END
};
