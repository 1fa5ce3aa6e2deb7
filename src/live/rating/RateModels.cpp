/*
 * Works out what the rate popup shows: the charts that make up the total rate, those that could
 * raise it, and the reward steps. The two chart models share one filter for charts that count, and
 * the number found by the breakdown is the input of the recommendations. The reward model compares
 * the rate before and after a live with each border.
 */
#include "RateModels.h"
#include "TotalRateMasters.h"
#include "storage/SystemConfigMaster.h"
#include "ui/sorting/SortModel.h"
#include <map>
#include <numeric>
#include <set>

namespace Popup::RateDetail {

// At least 1, whatever the configuration says.
static size_t CountedCharts() { return static_cast<size_t>(std::max(GetValue(ConfigLiveStage::TotalRatingTargetChartNum), 1)); }

// Each once, however many categories offer it.
static std::vector<const ChartModel*> CountedOnes(const std::vector<const ChartModel*>& all) {
  std::vector<const ChartModel*> counted;
  std::set<std::pair<int32_t, Difficulty>> known;
  // The first entry of a song and difficulty is kept; later ones are dropped because the insert
  // fails.
  for (auto chart : all)
    if (chart->IsTotalRateTarget && known.insert({chart->MusicInfo.MusicId, chart->Difficulty}).second) counted.push_back(chart);
  return counted;
}

TotalRateBreakdownModel::TotalRateBreakdownModel(const std::vector<const ChartModel*>& allChartModelList)
  : ChartModelList(CountedOnes(allChartModelList)) {
  // Charts without a rating go first, so they neither fill places nor count as played.
  std::erase_if(ChartModelList, [](auto chart) { return chart->RatingInt() <= 0; });
  SortByKey(ChartModelList, false, [](auto chart) { return std::pair(chart->RatingInt(), chart->MusicInfo.DefaultOrder()); });
  // Has to follow the sorting, since it cuts off the end.
  if (ChartModelList.size() > CountedCharts()) ChartModelList.resize(CountedCharts());
}

RateRecommendModel::RateRecommendModel(
  int64_t totalRating, const std::vector<const ChartModel*>& allChartModelList, int32_t playedChartNum) {
  if (playedChartNum <= 0) return;
  auto played = static_cast<size_t>(playedChartNum);
  float base = TotalRatingNumber::GetFloat(totalRating);
  // With fewer charts than the target number, the base is the mean of the best ratings instead of
  // the total rate: two played charts with 12 and 11 give 11.5.
  if (played < CountedCharts()) {
    std::vector<float> ratings;
    for (auto chart : allChartModelList) ratings.push_back(chart->Rating());
    std::ranges::sort(ratings, std::greater());
    ratings.resize(played);
    base = std::accumulate(ratings.begin(), ratings.end(), 0.f) / static_cast<float>(played);
  }
  ChartModelList = CountedOnes(allChartModelList);
  std::erase_if(ChartModelList, [&](auto chart) {
    float most = RatingNumber::GetMaxRate(chart->Level);
    // Drops charts more than one level above the base, those already at their maximum, and those
    // whose maximum lies below the base. With a base of 11.5, level 13 goes because 12.5 is less.
    return base + 1 < static_cast<float>(chart->Level) || most <= chart->Rating() || most < base;
  });
  SortByKey(ChartModelList, false,
    [](auto chart) { return std::pair(RatingNumber::GetMaxRate(chart->Level) - chart->Rating(), chart->MusicInfo.DefaultOrder()); });
}

RateRewardModel::RateRewardModel(int64_t totalRating, const std::optional<NetworkModel::RatingInfo>& ratingInfo) {
  int64_t after = ratingInfo ? ratingInfo->totalRating.value_or(0) : 0;
  // Rows with the same border become one step, and the highest border comes first.
  std::map<int64_t, std::vector<RewardData>, std::greater<>> steps;
  for (auto& row : TotalRateRewardMaster::Load()) steps[row.Border].emplace_back(row);
  auto next = TotalRateRewardMaster::GetNextRewardMaster(std::max(totalRating, after));
  int reachedBefore = 0;
  for (auto& [border, rewards] : steps) {
    // With 1400 before and 1600 after, a border of 1500 is reached now and one of 1700 is not.
    auto state = totalRating >= border ? RewardAchieveState::AlreadyAchieved
      : after >= border                ? RewardAchieveState::AchieveNow
                                       : RewardAchieveState::NotAchieved;
    reachedBefore += state == RewardAchieveState::AlreadyAchieved;
    // Steps run downwards, so inserting in front makes the lowest new border the first in Reached.
    if (state == RewardAchieveState::AchieveNow) Reached.insert(Reached.begin(), static_cast<int>(Steps.size()));
    Steps.push_back({border, std::move(rewards), state, next && next->Border == border});
  }
  int count = static_cast<int>(Steps.size());
  // Picks the step above the lowest one not reached before: of 10 steps with 3 reached, index 6 is
  // the next and 5 is picked. The bounds give 0 when all are reached or there are none.
  PickupId = std::min(std::max(count - reachedBefore - 2, 0), std::max(count - 1, 0));
}

// Follows the order of Reached, so the rewards of the lowest new border come first.
std::vector<RewardData> RateRewardModel::GetRewards() const {
  std::vector<RewardData> rewards;
  for (int step : Reached) rewards.insert(rewards.end(), Steps[step].Rewards.begin(), Steps[step].Rewards.end());
  return rewards;
}

int RateRewardModel::NextReward() const {
  auto found = std::ranges::find(Steps, true, &OneRateRewardModel::IsNextReward);
  // -1 when no step is marked as next.
  return found == Steps.end() ? -1 : static_cast<int>(found - Steps.begin());
}

}
