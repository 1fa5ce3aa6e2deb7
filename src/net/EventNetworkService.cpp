#include "EventNetworkService.h"
#include "foundation/Utility.h"

namespace ovo::Network::EventNetworkService {

using Orrery::Network::ApiClient;
using Orrery::Network::DefaultParam;
using Orrery::Network::StringParam;

namespace {

// As the server numbers them.
enum Reward {
  TotalPoint = 0,
  TotalPointRanking = 2,
  MaxVoltageRanking = 3,
  HighScoreRanking = 6,
  DefeatRareRival = 7,
  RatingRanking = 9,
  DamageRanking = 10
};
enum Ranking { ByTotalPoint = 0, ByMaxVoltage = 1, ByHighScore = 2, ByRating = 6, ByDamage = 7 };

template<class T> Reply<T> AskAsync(DefaultParam set, bool canRetry = false) {
  auto request = ApiClient::Instance().MakeRequest<T>(std::move(set));
  request->DoRetry = canRetry;
  co_return (co_await request->ConnectAsync()).model;
}

DefaultParam About(int32_t eventId) { return {StringParam("eventId", eventId)}; }
DefaultParam Rewards(int32_t eventId, Reward type) {
  return {StringParam("eventId", eventId), StringParam("eventRewardType", static_cast<int>(type))};
}
DefaultParam Rankings(int32_t eventId, Ranking type) {
  return {StringParam("eventId", eventId), StringParam("rankingType", static_cast<int>(type))};
}
DefaultParam With(DefaultParam set, const IChartRankingModel& chart) {
  set.AddParam(StringParam("musicId", chart.MusicId()));
  set.AddParam(StringParam("difficulty", chart.DifficultyNumber()));
  return set;
}
template<class Id> DefaultParam WithBoss(DefaultParam set, Id bossId) {
  set.AddParam(StringParam("bossId", bossId));
  return set;
}
Reply<ResEventRankingUser> PageAsync(DefaultParam set, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  set.AddParam(StringParam("maxRank", maxRank));
  set.AddParam(StringParam("pickupUserId", pickupUserId));
  set.AddParam(StringParam("friend", isFriendRanking ? 1 : 0));
  return AskAsync<ResEventRankingUser>(std::move(set));
}

}

Reply<ResEventTop> ConnectEventTopAsync(int32_t eventId, bool canRetry) {
  auto top = co_await AskAsync<ResEventTop>(About(eventId), canRetry);
  if (top && top->eventInfo && top->eventInfo->endTime > Orrery::Common::Utility::GetUnixTime()) onCurrentEvent(*top->eventInfo);
  co_return top;
}
Reply<ResEventStatus> ConnectEventStatusAsync(int32_t eventId) { return AskAsync<ResEventStatus>(About(eventId)); }

Reply<ResEventRewardRanking> ConnectTotalPointRankingRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardRanking>(Rewards(eventId, TotalPointRanking));
}
Reply<ResEventRewardRanking> ConnectMaxVoltageRankingRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardRanking>(Rewards(eventId, MaxVoltageRanking));
}
Reply<ResEventRewardRanking> ConnectHighScoreRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart) {
  return AskAsync<ResEventRewardRanking>(With(Rewards(eventId, HighScoreRanking), chart));
}
Reply<ResEventRewardRanking> ConnectRatingRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart) {
  return AskAsync<ResEventRewardRanking>(With(Rewards(eventId, RatingRanking), chart));
}
Reply<ResEventRewardRanking> ConnectDamageRankingRewardAsync(int32_t eventId, int64_t bossId) {
  return AskAsync<ResEventRewardRanking>(WithBoss(Rewards(eventId, DamageRanking), bossId));
}

Reply<ResEventRankingUser> ConnectTotalPointRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return PageAsync(Rankings(eventId, ByTotalPoint), maxRank, pickupUserId, isFriendRanking);
}
Reply<ResEventRankingUser> ConnectMaxVoltageRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return PageAsync(Rankings(eventId, ByMaxVoltage), maxRank, pickupUserId, isFriendRanking);
}
Reply<ResEventRankingUser> ConnectHighScoreRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return PageAsync(With(Rankings(eventId, ByHighScore), chart), maxRank, pickupUserId, isFriendRanking);
}
Reply<ResEventRankingUser> ConnectRatingRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return PageAsync(With(Rankings(eventId, ByRating), chart), maxRank, pickupUserId, isFriendRanking);
}
Reply<ResEventRankingUser> ConnectDamageRankingUserAsync(
  int32_t eventId, int32_t bossId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return PageAsync(WithBoss(Rankings(eventId, ByDamage), bossId), maxRank, pickupUserId, isFriendRanking);
}

Reply<ResEventRewardNormal> ConnectTotalPointRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardNormal>(Rewards(eventId, TotalPoint));
}
Reply<ResEventRewardNormal> ConnectDefeatRareBossRewardAsync(int32_t eventId, int64_t bossId) {
  return AskAsync<ResEventRewardNormal>(WithBoss(Rewards(eventId, DefeatRareRival), bossId));
}
Reply<ResEventRewardGcard> ConnectEventRewardGcardAsync() { return AskAsync<ResEventRewardGcard>({}); }
Reply<ResEventRankingParadematch> ConnectEventRankingParadeMatchAsync() { return AskAsync<ResEventRankingParadematch>({}); }
Reply<ResEventRankingJackteam> ConnectEventRankingJackTeamAsync() { return AskAsync<ResEventRankingJackteam>({}); }

}
