/*
 * Turns the server's cost data into a kind of resource, an amount and a highest rate.
 */
#pragma once
// What a live costs.
#include "net/messages/Reward.h"
#include "engine/core/Enumeration.h"

ENUMERATION(LiveResourceType, int32_t, None = 0, NormalCp = 1, EventCp = 2, Macaron = 3)

struct LiveResourceInfoModel {
  LiveResourceInfoModel() = default;
  // A type outside 1 to 3 becomes None instead of an unnamed enum value: 4 gives None, and IsKnown
  // is then false.
  explicit LiveResourceInfoModel(const NetworkModel::LiveResourceInfoNetworkModel& data)
    : LiveResourceType(data.type >= 1 && data.type <= 3 ? static_cast<::LiveResourceType>(data.type) : ::LiveResourceType::None),
      ResourceNum(data.unit),
      MaxRate(data.rate) {}
  bool IsKnown() const { return LiveResourceType != ::LiveResourceType::None; }

  ::LiveResourceType LiveResourceType{};
  int32_t ResourceNum = 0;                      // at rate 1
  int32_t MaxRate = 0;
};
