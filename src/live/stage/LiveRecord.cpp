/*
 * Takes records from server replies and finished lives into one store, keyed by song and
 * difficulty, and prepares them for the lists. LiveRecordModel joins a stored record with the
 * reward steps of its chart to find the rank reached, the rating text and the clear state. The
 * rating functions work on scaled whole numbers and divide only for display or for a mean.
 */
#include "LiveRecord.h"
#include "MusicMasters.h"
#include "foundation/Hooks.h"
#include "foundation/text/StringExtension.h"
#include "net/ApiClient.h"
#include "net/messages/Sync.h"
#include "storage/SystemConfigMaster.h"
#include <cmath>
#include <fmt/format.h>
#include <numeric>

std::array<LiveRewardMaster::List, 3> LiveRewardMaster::GetRewardListDictionary(int32_t musicId, int32_t difficulty) {
  std::array<List, 3> lists;
  // Rows whose AchieveType is not 0, 1 or 2 are left out, as the type serves as index into the
  // three lists.
  for (auto* row : AllBy<&LiveRewardMaster::MusicId>(musicId))
    if (row->Difficulty == difficulty && row->AchieveType >= 0 && row->AchieveType < 3) lists[row->AchieveType].push_back(row);
  // LiveRecordModel relies on this order when it looks for the highest rank reached. Equal borders
  // are ordered by address.
  for (auto& list : lists) std::ranges::sort(list, {}, [](auto* row) { return std::pair(row->Border, row); });
  return lists;
}

// ---- the store

void LiveRecordRepository::Update(int32_t musicId, int32_t difficulty,
  const std::optional<NetworkModel::ChartBestRecordNetworkModel>& record,
  const std::optional<NetworkModel::ChartBestRewardNetworkModel>& reward, uint32_t rating) {
  if (!record || !reward) return;
  auto rank = [](int32_t value) { return static_cast<AchieveRank>(value); };
  // The rating is taken as given, even if it is lower than the stored one; the overload for a
  // finished live keeps the higher.
  Add({musicId, difficulty},
    std::make_shared<LiveRecordRepositoryModel>(LiveRecordRepositoryModel{
      record->score, record->combo, record->clear, rank(reward->score), rank(reward->combo), rank(reward->clear), rating}));
}
// A missing reward is replaced by an empty one, since the overload called here would otherwise
// drop the record too.
void LiveRecordRepository::Update(const std::optional<NetworkModel::LiveResultSkipInfoNetworkModel>& skipInfo) {
  if (skipInfo)
    Update(skipInfo->musicId, skipInfo->difficulty, skipInfo->record,
      skipInfo->reward ? skipInfo->reward : NetworkModel::ChartBestRewardNetworkModel(), skipInfo->rating);
}
// Score, combo and clears replace what is stored, so the result must already hold the best values
// and the full number of clears, in that order. Only the rating is compared: 300 stored and 280
// new leave 300.
void LiveRecordRepository::Update(int32_t musicId, int32_t difficulty, const UserAchieveList& result, uint32_t rating) {
  auto stored = Get({musicId, difficulty});
  Add({musicId, difficulty},
    std::make_shared<LiveRecordRepositoryModel>(LiveRecordRepositoryModel{static_cast<int32_t>(result[0].HighValue),
      static_cast<int32_t>(result[1].HighValue), static_cast<int32_t>(result[2].HighValue), result[0].RewardRank, result[1].RewardRank,
      result[2].RewardRank, std::max(stored ? stored->BestRating : 0, rating)}));
}
// Adds up the clears of all difficulties of the song, going through the whole store.
int32_t LiveRecordRepository::GetTotalClearCount(int32_t musicId) const {
  int32_t count = 0;
  for (auto& [key, record] : dictionary)
    if (key.musicId == musicId) count += record->ClearCount;
  return count;
}

Engine::Task<bool> SyncMusicUseCase::SyncMusicAsync() {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResSyncMusic>();
  request->DoRetry = true;
  auto answer = co_await request->ConnectAsync();
  // On failure the store stays as it was.
  if (answer.isError || !answer.model) co_return false;
  // Charts the answer doesn't name keep their records: nothing is cleared first.
  for (auto& [musicId, difficulties] : answer.model->music)
    for (auto& [difficulty, info] : difficulties)
      LiveRecordRepository::Instance().Update(musicId, difficulty, info.record, info.reward, info.rating);
  co_return true;
}

// ---- ratings. Compared and cut as whole numbers: floats would show every twentieth one 0.01 too low.

int32_t RatingNumber::Magnification() { return std::max(GetValue(ConfigDefinition::RatePrecision), 1); }
// Magnification is at least 1, so this never divides by zero.
float RatingNumber::GetFloat(int64_t rating) { return static_cast<float>(rating) / static_cast<float>(Magnification()); }
float NetworkModel::RatingInfo::Rating() const { return rating ? RatingNumber::GetFloat(*rating) : 0; }
float RatingNumber::GetMaxRate(int32_t level) { return static_cast<float>(level + GetValue(ConfigLiveStage::MaxOverRating)); }
// Only the exact top counts. With a magnification of 100, level 12 and MaxOverRating 1 that is
// 1300; neither 1299 nor 1301 will do.
bool RatingNumber::IsMax(int64_t rating, int32_t level) {
  return rating == (int64_t{level} + GetValue(ConfigLiveStage::MaxOverRating)) * Magnification();
}
// Multiplied by 100 before the whole-number division, which cuts instead of rounding: at a
// magnification of 10000, 129999 becomes 1299 and is shown as 12.99.
static std::string TwoDecimals(int64_t rating) {
  return fmt::format("{:.2f}", static_cast<double>(rating * 100 / RatingNumber::Magnification()) / 100);
}
std::string RatingNumber::GetText(int64_t rating, int32_t level, std::string_view usual) {
  int64_t one = Magnification();
  // Three bands: with a magnification of 100, level 12 and MaxOverRating 1, the usual colour goes
  // up to 1199, the next up to 1299, and the last begins at 1300.
  auto color = rating < level * one                                     ? usual
    : rating < (level + GetValue(ConfigLiveStage::MaxOverRating)) * one ? OverRatingColor
                                                                        : MaxRatingColor;
  return StringExtension::SetColor(TwoDecimals(rating), color);
}

int64_t TotalRatingNumber::MeanOfBest(std::vector<int64_t> ratings) {
  auto count = static_cast<size_t>(std::max(GetValue(ConfigLiveStage::TotalRatingTargetChartNum), 1));
  std::ranges::sort(ratings, std::greater());
  // Cuts off all but the best, or fills up with zeros: for three charts, 900 and 600 give (900 +
  // 600 + 0) / 3 = 500. The sort has to come first, or good ratings could be cut.
  ratings.resize(count);
  auto sum = std::accumulate(ratings.begin(), ratings.end(), int64_t{0});
  return std::llrint(static_cast<double>(sum) / static_cast<double>(count));     // halves go to the even neighbour
}
std::string TotalRatingNumber::GetText(int64_t totalRating) { return TwoDecimals(totalRating); }
float TotalRatingNumber::GetFloat(int64_t totalRating) { return RatingNumber::GetFloat(totalRating); }
// Builds the highest possible total from the top rating of every chart that counts. It goes
// through the same MeanOfBest as a real total, so both are rounded alike and can be compared
// exactly.
bool TotalRatingNumber::IsMaxRate(int64_t totalRating) {
  std::vector<int64_t> most;
  for (auto& chart : LiveMusicDifficultyMaster::Load())
    if (chart.IsTotalRateTarget)
      most.push_back((int64_t{chart.Level} + GetValue(ConfigLiveStage::MaxOverRating)) * RatingNumber::Magnification());
  // Without charts the mean would be 0, and a total of 0 would pass for the maximum.
  return !most.empty() && totalRating == MeanOfBest(std::move(most));
}

// ---- as the lists show it

LiveRecordModel::LiveRecordModel(int32_t musicId, int32_t difficulty, int32_t level)
  : rewards(LiveRewardMaster::GetRewardListDictionary(musicId, difficulty)) {
  auto stored = LiveRecordRepository::Instance().Get({musicId, difficulty});
  auto record = stored ? *stored : LiveRecordRepositoryModel();
  UserAchieveList = {
    {{AchieveType::Score, record.BestScore, {}, record.RewardScoreRank}, {AchieveType::Combo, record.BestCombo, {}, record.RewardComboRank},
      {AchieveType::Clear, record.ClearCount, {}, record.RewardClearRank}}};
  // Borders rise, so the last one reached sets the rank: with borders at 100, 200 and 300, a best
  // of 250 ends on the second row's rank. Below the first, HighRank keeps its default.
  for (auto& achieve : UserAchieveList)
    for (auto* row : GetAchieveRewardList(achieve.AchieveType))
      if (row->Border <= achieve.HighValue) achieve.HighRank = static_cast<AchieveRank>(row->Rank);
  RatingInt = record.BestRating;
  // The dash is for charts with a record but no clear. A chart without any record shows its zero
  // rating as a number.
  RatingText = stored && record.ClearCount < 1 ? "-" : RatingNumber::GetText(RatingInt, level);
  // Tested from the best state down, as a chart at the top rating may meet the later conditions
  // too.
  ClearState = RatingNumber::IsMax(RatingInt, level)    ? ClearState::FullPerfect
    : Of(AchieveType::Combo).HighRank == AchieveRank::S ? ClearState::FullCombo
    : record.ClearCount > 0                             ? ClearState::Clear
                                                        : ClearState::None;
}

// The store lives as long as the program, so it is emptied through the hook for clearing caches.
AT_START {
  Hooks::clearCache[GameCache::LiveRecords] = [] { LiveRecordRepository::Instance().Clear(); };
}
