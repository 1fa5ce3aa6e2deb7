/*
 * Gives co-op point rewards their own table type, adding no fields.
 */
#pragma once
#include "events/core/NextReward.h"

struct CooplivePointRewardMaster : PointRewardMaster<CooplivePointRewardMaster> {
  RECORD(CooplivePointRewardMaster, PointRewardMaster<CooplivePointRewardMaster>)
  RECORD_END
};
