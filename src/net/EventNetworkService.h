#pragma once
// What event screens ask the server. Every call yields nothing when it failed: the player has been told then.
#include "ApiClient.h"
#include "messages/EventRanking.h"
#include "messages/EventTop.h"

// The song and difficulty that a ranking is about.
struct IChartRankingModel {
  virtual ~IChartRankingModel() = default;
  virtual int MusicId() const = 0;
  virtual int DifficultyNumber() const = 0;
};

namespace ovo::Network::EventNetworkService {

using namespace NetworkModel;
template<class T> using Reply = Task<std::optional<T>>;

Reply<ResEventTop> ConnectEventTopAsync(int32_t eventId, bool canRetry);
Reply<ResEventStatus> ConnectEventStatusAsync(int32_t eventId);

Reply<ResEventRewardRanking> ConnectTotalPointRankingRewardAsync(int32_t eventId);
Reply<ResEventRewardRanking> ConnectMaxVoltageRankingRewardAsync(int32_t eventId);
Reply<ResEventRewardRanking> ConnectHighScoreRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart);
Reply<ResEventRewardRanking> ConnectRatingRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart);
Reply<ResEventRewardRanking> ConnectDamageRankingRewardAsync(int32_t eventId, int64_t bossId);

// `maxRank`: the top rank of the page; `pickupUserId`: whom it is to show.
Reply<ResEventRankingUser> ConnectTotalPointRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking);
Reply<ResEventRankingUser> ConnectMaxVoltageRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking);
Reply<ResEventRankingUser> ConnectHighScoreRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking);
Reply<ResEventRankingUser> ConnectRatingRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking);
Reply<ResEventRankingUser> ConnectDamageRankingUserAsync(
  int32_t eventId, int32_t bossId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking);

Reply<ResEventRewardNormal> ConnectTotalPointRewardAsync(int32_t eventId);
Reply<ResEventRewardNormal> ConnectDefeatRareBossRewardAsync(int32_t eventId, int64_t bossId);
Reply<ResEventRewardGcard> ConnectEventRewardGcardAsync();
Reply<ResEventRankingParadematch> ConnectEventRankingParadeMatchAsync();
Reply<ResEventRankingJackteam> ConnectEventRankingJackTeamAsync();

}
