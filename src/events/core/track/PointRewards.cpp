#include "PointRewards.h"
#include "events/board/RaidMasters.h"
#include "events/live/LivePointRewardMasters.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"
#include "events/multiplayer/versus/VsliveMasters.h"

template<class Table> static std::vector<EventRewardData> RewardsIn() {
  std::vector<EventRewardData> rewards;
  for (auto& row : Table::Load())
    if (row.Border > 0) rewards.push_back({RewardData(row), row.Border, row.Marked == 1});
  std::ranges::stable_sort(rewards, {}, &EventRewardData::Border);
  return rewards;
}

std::vector<EventRewardData> EventPointRewardMaster::GetAllRewards(OpenEventType type) {
  switch (type) {
    case OpenEventType::Raid: return RewardsIn<RaidPointRewardMaster>();
    case OpenEventType::Galalive: return RewardsIn<GalalivePointRewardMaster>();
    case OpenEventType::Medlive: return RewardsIn<MedleyPointRewardMaster>();
    case OpenEventType::Galamedley: return RewardsIn<GalamedleyPointRewardMaster>();
    case OpenEventType::CoopLive: return RewardsIn<CooplivePointRewardMaster>();
    case OpenEventType::Vslive: return RewardsIn<VslivePointRewardMaster>();
    default: return {};
  }
}

static std::optional<NextRewardData> NextAbove(OpenEventType type, int64_t point, bool onlyMarked) {
  for (auto& reward : EventPointRewardMaster::GetAllRewards(type))
    if (reward.Border > point && (reward.IsMarked || !onlyMarked)) return NextRewardData{reward, reward.Border - point};
  return std::nullopt;
}
std::optional<NextRewardData> EventPointRewardMaster::GetNextReward(OpenEventType type, int64_t point) {
  return NextAbove(type, point, false);
}
std::optional<NextRewardData> EventPointRewardMaster::GetNextMarkedReward(OpenEventType type, int64_t point) {
  return NextAbove(type, point, true);
}

namespace ovo::Event {

float GaugeValueModelCalculator::GetGaugeProgress(const std::vector<int64_t>& borders, int64_t point) {
  auto next = std::ranges::upper_bound(borders, point);
  auto reached = static_cast<float>(next - borders.begin());
  if (next == borders.end()) return reached;
  int64_t last = next == borders.begin() ? 0 : next[-1];
  return reached + static_cast<float>(point - last) / static_cast<float>(*next - last);
}

GaugeValueModel GaugeValueModelCalculator::Create(const std::vector<int64_t>& borders, int64_t point) {
  GaugeValueModel gauge{.Amount = point, .Progress = GetGaugeProgress(borders, point)};
  if (auto next = std::ranges::upper_bound(borders, point); next != borders.end()) gauge.Remain = *next - point;
  return gauge;
}

}
