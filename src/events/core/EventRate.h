#pragma once
// How much more something brings during an event. The server tells it in units of ConfigLiveStage::EventRatePrecision.
#include "storage/SystemConfigMaster.h"

namespace EventRate {

// Without the setting nothing is said of it.
inline float FactorOf(int64_t rate) {
  int32_t precision = GetValue(ConfigLiveStage::EventRatePrecision);
  return precision > 0 ? static_cast<float>(rate) / static_cast<float>(precision) : 1;
}
inline int32_t PercentOf(int64_t rate) {
  int32_t precision = GetValue(ConfigLiveStage::EventRatePrecision);
  return precision > 0 ? static_cast<int32_t>(rate * 100 / precision) : 0;
}

}
