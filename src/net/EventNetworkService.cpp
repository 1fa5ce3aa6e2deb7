#include "EventNetworkService.h"
#include "Hooks.h"
#include "foundation/Utility.h"

namespace ovo::Network::EventNetworkService {

using Orrery::Network::ApiClient;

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

template<class T> Reply<T> AskAsync(typename T::Takes asked, bool canRetry = false) {
  auto request = ApiClient::Instance().MakeRequest<T>(asked);
  request->DoRetry = canRetry;
  co_return (co_await request->ConnectAsync()).model;
}

// The song or the boss that a ranking is about, if it is about one.
template<class Takes> Takes With(Takes asked, const IChartRankingModel& chart) {
  asked.musicId = chart.MusicId();
  asked.difficulty = chart.DifficultyNumber();
  return asked;
}
ReqEventRankingUser Page(int32_t eventId, Ranking type, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return {.eventId = eventId, .rankingType = type, .maxRank = maxRank, .pickupUserId = pickupUserId, .isFriend = isFriendRanking};
}

}

Reply<ResEventTop> ConnectEventTopAsync(int32_t eventId, bool canRetry) {
  auto top = co_await AskAsync<ResEventTop>({.eventId = eventId}, canRetry);
  if (top && top->eventInfo && top->eventInfo->endTime > Orrery::Common::Utility::GetUnixTime()) Hooks::updateEvent(*top->eventInfo);
  co_return top;
}
Reply<ResEventStatus> ConnectEventStatusAsync(int32_t eventId) { return AskAsync<ResEventStatus>({.eventId = eventId}); }

Reply<ResEventRewardRanking> ConnectTotalPointRankingRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardRanking>({.eventId = eventId, .eventRewardType = TotalPointRanking});
}
Reply<ResEventRewardRanking> ConnectMaxVoltageRankingRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardRanking>({.eventId = eventId, .eventRewardType = MaxVoltageRanking});
}
Reply<ResEventRewardRanking> ConnectHighScoreRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart) {
  return AskAsync<ResEventRewardRanking>(With<ReqEventReward>({.eventId = eventId, .eventRewardType = HighScoreRanking}, chart));
}
Reply<ResEventRewardRanking> ConnectRatingRankingRewardAsync(int32_t eventId, const IChartRankingModel& chart) {
  return AskAsync<ResEventRewardRanking>(With<ReqEventReward>({.eventId = eventId, .eventRewardType = RatingRanking}, chart));
}
Reply<ResEventRewardRanking> ConnectDamageRankingRewardAsync(int32_t eventId, int64_t bossId) {
  return AskAsync<ResEventRewardRanking>({.eventId = eventId, .eventRewardType = DamageRanking, .bossId = bossId});
}

Reply<ResEventRankingUser> ConnectTotalPointRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return AskAsync<ResEventRankingUser>(Page(eventId, ByTotalPoint, maxRank, pickupUserId, isFriendRanking));
}
Reply<ResEventRankingUser> ConnectMaxVoltageRankingUserAsync(int32_t eventId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return AskAsync<ResEventRankingUser>(Page(eventId, ByMaxVoltage, maxRank, pickupUserId, isFriendRanking));
}
Reply<ResEventRankingUser> ConnectHighScoreRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return AskAsync<ResEventRankingUser>(With(Page(eventId, ByHighScore, maxRank, pickupUserId, isFriendRanking), chart));
}
Reply<ResEventRankingUser> ConnectRatingRankingUserAsync(
  int32_t eventId, const IChartRankingModel& chart, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  return AskAsync<ResEventRankingUser>(With(Page(eventId, ByRating, maxRank, pickupUserId, isFriendRanking), chart));
}
Reply<ResEventRankingUser> ConnectDamageRankingUserAsync(
  int32_t eventId, int32_t bossId, int64_t maxRank, int64_t pickupUserId, bool isFriendRanking) {
  auto asked = Page(eventId, ByDamage, maxRank, pickupUserId, isFriendRanking);
  asked.bossId = bossId;
  return AskAsync<ResEventRankingUser>(asked);
}

Reply<ResEventRewardNormal> ConnectTotalPointRewardAsync(int32_t eventId) {
  return AskAsync<ResEventRewardNormal>({.eventId = eventId, .eventRewardType = TotalPoint});
}
Reply<ResEventRewardNormal> ConnectDefeatRareBossRewardAsync(int32_t eventId, int64_t bossId) {
  return AskAsync<ResEventRewardNormal>({.eventId = eventId, .eventRewardType = DefeatRareRival, .bossId = bossId});
}
Reply<ResEventRewardGcard> ConnectEventRewardGcardAsync() { return AskAsync<ResEventRewardGcard>({}); }
Reply<ResEventRankingParadematch> ConnectEventRankingParadeMatchAsync() { return AskAsync<ResEventRankingParadematch>({}); }
Reply<ResEventRankingJackteam> ConnectEventRankingJackTeamAsync() { return AskAsync<ResEventRankingJackteam>({}); }

}
