#pragma once
// What stands behind a total rate: the charts that make it up, those that would raise it, and what its steps bring.
#include "live/stage/Chart.h"
#include "net/messages/LiveResult.h"
#include "player/RewardData.h"

namespace Popup::RateDetail {

// The best charts, best first: those that count.
struct TotalRateBreakdownModel {
  explicit TotalRateBreakdownModel(const std::vector<const ChartModel*>& allChartModelList);
  std::vector<const ChartModel*> ChartModelList;
};

// Charts within reach that have more to give, most of it first.
struct RateRecommendModel {
  RateRecommendModel(int64_t totalRating, const std::vector<const ChartModel*>& allChartModelList, int32_t playedChartNum);
  std::vector<const ChartModel*> ChartModelList;
};

enum class RewardAchieveState { AlreadyAchieved, AchieveNow, NotAchieved };

struct OneRateRewardModel {
  int64_t Border = 0;
  std::vector<RewardData> Rewards;
  RewardAchieveState State = RewardAchieveState::NotAchieved;
  bool IsNextReward = false;
};

// The steps, highest first. After a live the total rate is that from before it.
struct RateRewardModel {
  RateRewardModel(int64_t totalRating, const std::optional<NetworkModel::RatingInfo>& ratingInfo);
  std::vector<OneRateRewardModel> Steps;
  std::vector<int> Reached;                     // steps of this live, lowest first
  int PickupId = 0;                             // where the list begins
  std::vector<RewardData> GetRewards() const;
  int NextReward() const;                       // -1: there is nothing more
};

}
