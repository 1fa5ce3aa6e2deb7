#pragma once
// What the player has reached in each chart, and what that is worth. The server owns these records; login and every reply
// that carries one bring them up to date.
#include "LiveTypes.h"
#include "cards/Repository.h"
#include "engine/core/Task.h"
#include "net/messages/LiveResult.h"
#include "storage/MasterBase.h"
#include <array>

// The steps of a chart's rewards.
struct LiveRewardMaster : MasterBase<LiveRewardMaster> {
  RECORD(LiveRewardMaster, Engine::NoBase)
  FIELD(MusicId, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;
  FIELD(AchieveType, int32_t) = 0;
  FIELD(Rank, int32_t) = 0;                     // AchieveRank
  FIELD(Border, int32_t) = 0;                   // score, combo or number of clears
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  RECORD_END

  using List = std::vector<const LiveRewardMaster*>;
  // By AchieveType, from the lowest border up.
  static std::array<List, 3> GetRewardListDictionary(int32_t musicId, int32_t difficulty);
};

struct LiveRecordRepositoryModel {
  int32_t BestScore = 0, BestCombo = 0, ClearCount = 0;
  AchieveRank RewardScoreRank{}, RewardComboRank{}, RewardClearRank{};       // whose rewards were given
  uint32_t BestRating = 0;                      // scaled, see RatingNumber
};

struct UserAchieveModel {
  ::AchieveType AchieveType{};
  int64_t HighValue = 0;
  AchieveRank HighRank{}, RewardRank{};
};
using UserAchieveList = std::array<UserAchieveModel, 3>;      // score, combo, clear

struct ChartKey {
  int32_t musicId, difficulty;
  bool operator==(const ChartKey&) const = default;
};
template<> struct std::hash<ChartKey> {
  size_t operator()(const ChartKey& key) const { return std::hash<int64_t>()(int64_t{key.musicId} << 8 | key.difficulty); }
};

class LiveRecordRepository : public Repository<ChartKey, LiveRecordRepositoryModel> {
public:
  static LiveRecordRepository& Instance() {
    static LiveRecordRepository repository;
    return repository;
  }
  // Without record or reward nothing changes.
  void Update(int32_t musicId, int32_t difficulty, const std::optional<NetworkModel::ChartBestRecordNetworkModel>& record,
    const std::optional<NetworkModel::ChartBestRewardNetworkModel>& reward, uint32_t rating);
  void Update(const std::optional<NetworkModel::LiveResultSkipInfoNetworkModel>& skipInfo);
  // After a live: what it reached, and its rating.
  void Update(int32_t musicId, int32_t difficulty, const UserAchieveList& result, uint32_t rating);
  int32_t GetTotalClearCount(int32_t musicId) const;
};

namespace SyncMusicUseCase {
Engine::Task<bool> SyncMusicAsync();
}

// Ratings travel as whole numbers; the server says how many make 1.
namespace RatingNumber {
inline constexpr std::string_view NormalColor = "#4c4c4c", OverRatingColor = "#ff881f", MaxRatingColor = "#ff00c0";
int32_t Magnification();
float GetFloat(int64_t rating);
float GetMaxRate(int32_t level);
bool IsMax(int64_t rating, int32_t level);
// Cut to two decimals, in the colour of how good it is; the usual one is for light panels.
std::string GetText(int64_t rating, int32_t level, std::string_view usual = NormalColor);
}

// What the player's best charts come to: those that count, `ConfigLiveStage::TotalRatingTargetChartNum` of them.
namespace TotalRatingNumber {
int64_t MeanOfBest(std::vector<int64_t> ratings);      // charts that are missing count as 0
std::string GetText(int64_t totalRating);
float GetFloat(int64_t totalRating);
bool IsMaxRate(int64_t totalRating);                   // no chart that counts has more to give
}

// One chart's record as the lists show it.
class LiveRecordModel {
public:
  LiveRecordModel(int32_t musicId, int32_t difficulty, int32_t level);
  ::UserAchieveList UserAchieveList;
  uint32_t RatingInt = 0;
  std::string RatingText;
  ::ClearState ClearState{};
  float Rating() const { return RatingNumber::GetFloat(RatingInt); }
  int32_t ClearCount() const { return static_cast<int32_t>(Of(AchieveType::Clear).HighValue); }
  AchieveRank RewardScoreRank() const { return Of(AchieveType::Score).RewardRank; }
  AchieveRank RewardComboRank() const { return Of(AchieveType::Combo).RewardRank; }
  AchieveRank RewardClearRank() const { return Of(AchieveType::Clear).RewardRank; }
  const UserAchieveModel& Of(AchieveType type) const { return UserAchieveList[static_cast<size_t>(type)]; }
  const LiveRewardMaster::List& GetAchieveRewardList(AchieveType type) const { return rewards[static_cast<size_t>(type)]; }

private:
  std::array<LiveRewardMaster::List, 3> rewards;
};
