#pragma once
// The rewards of an event on the way of its points, whichever table they stand in.
#include "events/core/NextReward.h"
#include "player/Types.h"

namespace EventPointRewardMaster {
std::vector<EventRewardData> GetAllRewards(OpenEventType type);        // none for events without such rewards
std::optional<NextRewardData> GetNextMarkedReward(OpenEventType type, int64_t point);          // none when all have been reached
}

namespace ovo::Event {

struct GaugeValueModel {
  int64_t Amount = 0;
  std::optional<int64_t> Remain;                // to the next reward
  float Progress = 0;                           // how many have been reached, and the way to the next one
};
namespace GaugeValueModelCalculator {
GaugeValueModel Create(const std::vector<int64_t>& borders, int64_t point);     // by size
float GetGaugeProgress(const std::vector<int64_t>& borders, int64_t point);
}

}
