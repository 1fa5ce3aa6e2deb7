/*
 * Declares three point reward tables that add no columns of their own: each hands itself to
 * PointRewardMaster as its template argument, which makes it a separate type with the shared
 * layout.
 */
#pragma once
// What the points of events bring that are made of lives.
#include "events/core/NextReward.h"

struct GalalivePointRewardMaster : PointRewardMaster<GalalivePointRewardMaster> {
  RECORD(GalalivePointRewardMaster, PointRewardMaster<GalalivePointRewardMaster>)
  RECORD_END
};

struct MedleyPointRewardMaster : PointRewardMaster<MedleyPointRewardMaster> {
  RECORD(MedleyPointRewardMaster, PointRewardMaster<MedleyPointRewardMaster>)
  RECORD_END
};

struct GalamedleyPointRewardMaster : PointRewardMaster<GalamedleyPointRewardMaster> {
  RECORD(GalamedleyPointRewardMaster, PointRewardMaster<GalamedleyPointRewardMaster>)
  RECORD_END
};
