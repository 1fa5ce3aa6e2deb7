/*
 * Finds the reward table of an event type and measures how far a point total has come along a row
 * of borders. The gauge functions search by halves and need the borders in ascending order. A
 * border equal to the points counts as reached throughout.
 */
#include "PointRewards.h"
#include "events/board/RaidMasters.h"
#include "events/live/LivePointRewardMasters.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"
#include "events/multiplayer/versus/VsliveMasters.h"

std::vector<EventRewardData> EventPointRewardMaster::GetAllRewards(OpenEventType type) {
  switch (type) {
    case OpenEventType::Raid: return RaidPointRewardMaster::GetAllRewards();
    case OpenEventType::Galalive: return GalalivePointRewardMaster::GetAllRewards();
    case OpenEventType::Medlive: return MedleyPointRewardMaster::GetAllRewards();
    case OpenEventType::Galamedley: return GalamedleyPointRewardMaster::GetAllRewards();
    case OpenEventType::CoopLive: return CooplivePointRewardMaster::GetAllRewards();
    case OpenEventType::Vslive: return VslivePointRewardMaster::GetAllRewards();
    // Other types, such as QstLive, get an empty list, so they have no next marked reward either.
    default: return {};
  }
}

// Takes the first match in the table's order, which is the nearest one only if the borders ascend.
std::optional<NextRewardData> EventPointRewardMaster::GetNextMarkedReward(OpenEventType type, int64_t point) {
  for (auto& reward : GetAllRewards(type))
    if (reward.IsMarked && reward.Border > point) return NextRewardData{reward, reward.Border - point};
  return std::nullopt;
}

namespace ovo::Event {

// The whole part counts the borders reached, the fraction is the way to the next. With borders
// 100, 300 and 600, 50 points give 0.5, 200 give 1.5 and 600 or more give 3.
float GaugeValueModelCalculator::GetGaugeProgress(const std::vector<int64_t>& borders, int64_t point) {
  auto next = std::ranges::upper_bound(borders, point);
  auto reached = static_cast<float>(next - borders.begin());
  if (next == borders.end()) return reached;
  // Before the first border the way starts at 0. Equal borders are passed together, so the
  // division below doesn't meet a zero distance between them.
  int64_t last = next == borders.begin() ? 0 : next[-1];
  return reached + static_cast<float>(point - last) / static_cast<float>(*next - last);
}

GaugeValueModel GaugeValueModelCalculator::Create(const std::vector<int64_t>& borders, int64_t point) {
  GaugeValueModel gauge{.Amount = point, .Progress = GetGaugeProgress(borders, point)};
  // Remain stays empty once the last border is reached.
  if (auto next = std::ranges::upper_bound(borders, point); next != borders.end()) gauge.Remain = *next - point;
  return gauge;
}

}
