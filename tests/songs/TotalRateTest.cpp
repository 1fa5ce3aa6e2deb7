/*
 * Checks which charts make up the total rating, which ones are worth playing next, and which
 * rewards a live has brought. The fixture fills the shared masters and empties the record
 * repository; a test then adds ratings through Play and hands the list from Charts to the models,
 * comparing their order as a string of song numbers. The totals passed in by hand, 260 and 710,
 * are the mean of the two best ratings.
 */
#include "live/rating/RateModels.h"
#include "live/rating/TotalRateMasters.h"
#include "tests/support/CardTables.h"
#include <gtest/gtest.h>

using namespace Popup::RateDetail;

// Two charts count; a step is a hundredth. Song 3 was never played, song 4 doesn't count.
struct TotalRateTest : testing::Test, CardTables {
  TotalRateTest() {
    SystemConfigMaster::Provide(
      {{.Type = 5, .Id = 1, .Value = "100"}, {.Type = 6, .Id = 8, .Value = "2"}, {.Type = 6, .Id = 11, .Value = "3"}});
    std::vector<LiveMusicMaster> songs;
    for (int id = 1; id <= 5; ++id) songs.push_back({.MusicId = id, .Lineup = id});
    LiveMusicMaster::Provide(songs);
    LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 1, .Level = 5, .IsTotalRateTarget = true},
      {.MusicId = 2, .Difficulty = 1, .Level = 6, .IsTotalRateTarget = true},
      {.MusicId = 3, .Difficulty = 1, .Level = 6, .IsTotalRateTarget = true}, {.MusicId = 4, .Difficulty = 1, .Level = 9},
      {.MusicId = 5, .Difficulty = 1, .Level = 9, .IsTotalRateTarget = true}});
    // The repository is one for the whole process, so ratings from an earlier test would otherwise
    // still count.
    LiveRecordRepository::Instance().Clear();
    // The borders are out of order and 200 stands twice: the model has to sort them and join both
    // rewards of 200 in one step.
    TotalRateRewardMaster::Provide({{.Border = 300, .RewardType = 9, .RewardNum = 3}, {.Border = 100, .RewardType = 9, .RewardNum = 1},
      {.Border = 200, .RewardType = 9, .RewardNum = 2}, {.Border = 200, .RewardType = 3, .RewardNum = 20},
      {.Border = 400, .RewardType = 9, .RewardNum = 4}});
  }
  void Play(int song, uint32_t rating) {
    LiveRecordRepository::Instance().Update(
      song, 1, NetworkModel::ChartBestRecordNetworkModel{1, 1, 1}, NetworkModel::ChartBestRewardNetworkModel{}, rating);
  }
  // Every song stands in two categories.
  std::vector<const ChartModel*> Charts() {
    charts.clear();
    for (auto category : {ChartCategory::Normal, ChartCategory::CoopLive})
      for (int song = 1; song <= 5; ++song) charts.emplace_back(song, Difficulty::Easy, category, ChartOpenType::Released);
    // Addresses are taken only once all ten charts are in place, because a growing vector moves
    // its elements. The next call clears the vector and ends these pointers.
    std::vector<const ChartModel*> all;
    for (auto& chart : charts) all.push_back(&chart);
    return all;
  }
  static std::string Songs(const std::vector<const ChartModel*>& list) {
    std::string text;
    for (auto chart : list) text += std::to_string(chart->MusicInfo.MusicId);
    return text;
  }
  std::vector<ChartModel> charts;
};

TEST_F(TotalRateTest, TellsWhatCountsAndWhatWouldRaiseIt) {
  EXPECT_EQ(Songs(TotalRateBreakdownModel(Charts()).ChartModelList), "");
  EXPECT_EQ(Songs(RateRecommendModel(0, Charts(), 0).ChartModelList), "");

  Play(1, 520);
  EXPECT_EQ(Songs(TotalRateBreakdownModel(Charts()).ChartModelList), "1");
  // 520 / 2 = 260, as the empty second place counts for nothing. Each song is named once although
  // it stands in two categories.
  EXPECT_EQ(Songs(RateRecommendModel(260, Charts(), 1).ChartModelList), "321");       // 9 is out of reach; the most to gain first

  Play(2, 900);                                    // as much as a 6 can give
  Play(4, 950);
  // Song 4 has the highest rating, 950, yet stays out because it is no target. The total is (900 +
  // 520) / 2 = 710.
  EXPECT_EQ(Songs(TotalRateBreakdownModel(Charts()).ChartModelList), "21");
  // Song 2 has gone from the list: at 900 it has nothing left to gain.
  EXPECT_EQ(Songs(RateRecommendModel(710, Charts(), 2).ChartModelList), "31");
  EXPECT_FALSE(TotalRatingNumber::IsMaxRate(710));
  EXPECT_TRUE(TotalRatingNumber::IsMaxRate(1050));             // 12 and 9, of which there are two
}

TEST_F(TotalRateTest, ALiveMayPassSeveralSteps) {
  // A border equal to the total is already passed, so with 100 the next one is 200.
  RateRewardModel before(100, {});
  EXPECT_TRUE(before.Reached.empty());
  EXPECT_EQ(before.Steps[before.NextReward()].Border, 200);

  // The rating before the live was 350 - 250 = 100, so the borders above 100 and up to 350 are
  // reached: 200 and 300.
  RateRewardModel after(100, NetworkModel::RatingInfo{.totalRating = 350, .totalRatingDiff = 250});
  ASSERT_EQ(after.Reached.size(), 2u);
  EXPECT_EQ(after.GetRewards(), (std::vector<RewardData>{{9, 0, 2}, {3, 0, 20}, {9, 0, 3}}));
  EXPECT_EQ(after.Steps[after.NextReward()].Border, 400);
  // Nothing lies beyond the last border, and -1 says so; it must not be used as an index into
  // Steps.
  EXPECT_EQ(RateRewardModel(400, {}).NextReward(), -1);
  TotalRateRewardMaster::Provide({});
  EXPECT_EQ(RateRewardModel(400, {}).PickupId, 0);
}
