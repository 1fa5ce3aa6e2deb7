/*
 * Describes what the server is told when a live ends and what it answers: scores, records,
 * rewards, event progress and the screens that follow. ReqLiveResult carries the figures of the
 * play, and ResLiveResult gathers the nested records, many of them optional because a given live
 * need not bring them. ResLiveSkip derives from ResLiveResult, so code that shows a result can
 * take either. RatingInfo also does some arithmetic, turning raw rating amounts into displayed
 * steps.
 */
#pragma once
// What a live brought.
#include "Acquisition.h"
#include "Card.h"
#include "EventInfo.h"
#include "Message.h"
#include "QuestLive.h"
#include "ResultScreens.h"
#include "Reward.h"
#include "UserStatus.h"

namespace NetworkModel {

struct LiveResultLiveRecordNetworkModel {
  RECORD(LiveResultLiveRecordNetworkModel, NoBase)
  FIELD(record, std::optional<ChartBestRecordNetworkModel>);
  FIELD(reward, std::optional<ChartBestRewardNetworkModel>);
  FIELD(rating, uint32_t) = 0;
  RECORD_END
};

// Either side may be missing, so test both before comparing them.
struct LiveResultLiveRecordDiffNetworkModel {
  RECORD(LiveResultLiveRecordDiffNetworkModel, NoBase)
  FIELD(before, std::optional<LiveResultLiveRecordNetworkModel>);
  FIELD(after, std::optional<LiveResultLiveRecordNetworkModel>);
  RECORD_END
};

struct RatingInfo {
  RECORD(RatingInfo, NoBase)
  FIELD(rating, std::optional<int64_t>);
  // A raw amount, as is totalRatingDiff. The methods whose names differ just in the capital letter
  // return whole steps in hundredths instead, so the two must not be mixed.
  FIELD(ratingDiff, std::optional<int64_t>);
  FIELD(totalRating, std::optional<int64_t>);
  FIELD(totalRatingDiff, std::optional<int64_t>);
  RECORD_END

  float Rating() const;
  // Both count whole steps of the shown rating.
  float RatingDiff() const;
  float TotalRatingDiff() const;
  // Missing values count as 0: without totalRatingDiff the earlier total equals the present one
  // and TotalRatingDiff() comes to 0. A total of 1,250,000 with a diff of 60,000 gives 1,190,000
  // here, and 12 - 11 steps then show as 0.01.
  int64_t BeforeTotalRating() const { return totalRating.value_or(0) - totalRatingDiff.value_or(0); }
};

struct LiveResultScoreNetworkModel {
  RECORD(LiveResultScoreNetworkModel, NoBase)
  FIELD(ratingInfo, std::optional<RatingInfo>);
  FIELD(legendPlayableCount, std::optional<int32_t>);
  FIELD(legendNewlyReleased, std::optional<bool>);
  FIELD(liveRecordDiff, std::optional<LiveResultLiveRecordDiffNetworkModel>);
  RECORD_END
};

struct LiveResultRewardNetworkModel {
  RECORD(LiveResultRewardNetworkModel, NoBase)
  FIELD(earnedExp, int32_t) = 0;
  FIELD(earnedMoney, int32_t) = 0;
  FIELD(earnedFriendPoint, int32_t) = 0;
  // The three reward lists are not optional: an absent list means no more than an empty one.
  FIELD(clearRewardList, std::vector<RewardItem>);
  FIELD(scoreRewardList, std::vector<RewardItem>);
  FIELD(comboRewardList, std::vector<RewardItem>);
  RECORD_END
};

struct LiveResultSkipInfoNetworkModel {
  RECORD(LiveResultSkipInfoNetworkModel, NoBase)
  FIELD(score, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  FIELD(rank, int32_t) = 0;
  FIELD(musicId, int32_t) = 0;
  FIELD(difficulty, int32_t) = 0;
  FIELD(category, int32_t) = 0;
  FIELD(record, std::optional<ChartBestRecordNetworkModel>);
  FIELD(reward, std::optional<ChartBestRewardNetworkModel>);
  FIELD(rating, uint32_t) = 0;
  RECORD_END
};

struct LiveResultCoopInfo {
  RECORD(LiveResultCoopInfo, NoBase)
  FIELD(achievedMissionIdList, std::vector<int32_t>);
  FIELD(rank, int64_t) = 0;
  FIELD(memberList, std::vector<CoopLiveMemberResultStatus>);
  RECORD_END
};

struct EventScoreInfo {
  RECORD(EventScoreInfo, NoBase)
  FIELD(difficultyScale, int64_t) = 0;  // in units of EventRatePrecision, as the next one
  FIELD(difficultyBonus, int64_t) = 0;
  FIELD(tensionBonus, int64_t) = 0;
  FIELD(baseScore, int64_t) = 0;
  FIELD(eventScore, int64_t) = 0;
  FIELD(highScore, int64_t) = 0;
  FIELD(isHighScore, bool) = false;
  RECORD_END
};

struct VsliveFinishRareBossInfoNetworkModel {
  RECORD(VsliveFinishRareBossInfoNetworkModel, NoBase)
  FIELD(bossName, std::string);
  FIELD(bossImage, std::string);
  FIELD(score, int32_t) = 0;
  // Optional, unlike the reward lists of the live itself, so keep an absent list apart from an
  // empty one.
  FIELD(rewards, std::optional<std::vector<RewardItem>>);
  RECORD_END
};

// The records added to EventInfo are optional and must be tested one by one; guerrillaImage is a
// plain text, empty by default.
struct LiveResultEventInfo : EventInfo {
  RECORD(LiveResultEventInfo, EventInfo)
  FIELD(coopInfo, std::optional<LiveResultCoopInfo>);
  FIELD(qstliveInfo, std::optional<ResQstliveList>);
  FIELD(guerrillaImage, std::string);
  FIELD(scoreInfo, std::optional<EventScoreInfo>);
  FIELD(rareBossInfo, std::optional<VsliveFinishRareBossInfoNetworkModel>);
  FIELD(parallelEventInfo, std::optional<ParallelEventInfoNetworkModel>);
  RECORD_END
};

struct LimitedShopNetworkModel {
  RECORD(LimitedShopNetworkModel, NoBase)
  FIELD(shopId, int64_t) = 0;
  FIELD(endTime, int64_t) = 0;
  FIELD(appearance, std::optional<ShopAppearanceCountNetworkModel>);
  RECORD_END
};

struct ReqLiveResult {
  RECORD(ReqLiveResult, NoBase)
  FIELD(play, int64_t) = 0;
  FIELD(result, int64_t) = 0;  // a LiveResultType
  FIELD(score, int64_t) = 0;
  FIELD(combo, int64_t) = 0;
  // Goes out as one comma-joined text, such as 120,3,0, so the order of the counts is all that
  // tells them apart.
  FIELD(notes, JoinedNumbers);  // by judgement, from perfect to missed
  FIELD(tension, int64_t) = 0;
  FIELD(totalNotes, int64_t) = 0;
  // Without a value it is left out of the request, whereas a value of 0 is sent.
  FIELD(skillTapCount, std::optional<int64_t>);  // only of a live played together
  // An int32_t because it goes out as 1 or 0; a bool would be sent as True or False.
  FIELD(isClearSynchroZone, std::optional<int32_t>);
  RECORD_END
};
struct ResLiveResult : BaseResponse {
  RESPONSE(ResLiveResult, BaseResponse, "live/result")
  using Takes = ReqLiveResult;
  FIELD(transition, std::vector<LiveResultTransitionId>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(remainingAutoCount, int64_t) = 0;
  FIELD(relationType, int64_t) = 0;
  FIELD(score, std::optional<LiveResultScoreNetworkModel>);
  FIELD(reward, std::optional<LiveResultRewardNetworkModel>);
  FIELD(intimate, std::vector<IntimateRewardNetworkModel>);
  FIELD(map, std::optional<ResultMapNetworkModel>);
  FIELD(aura, std::optional<ResultAuraStatusNetworkModel>);
  FIELD(eventInfo, std::optional<LiveResultEventInfo>);
  FIELD(skipInfo, std::optional<LiveResultSkipInfoNetworkModel>);
  FIELD(limitedShop, std::optional<LimitedShopNetworkModel>);
  FIELD(liveResourceInfo, std::optional<LiveResourceInfoNetworkModel>);
  FIELD(featureReleases, std::vector<FeatureReleaseNetworkModel>);
  RECORD_END
};

// The rate starts at 1, not 0, so a request left untouched still carries a usable rate.
struct ReqLiveSkip {
  RECORD(ReqLiveSkip, NoBase)
  FIELD(cpConsumeRate, int64_t) = 1;
  RECORD_END
};
// Inherits the fields of ResLiveResult but hides its ApiName, IsDeed and Takes. IsDeed becomes
// true here, while ResLiveResult keeps the false of BaseResponse; without its own Takes the skip
// would be sent with ReqLiveResult.
struct ResLiveSkip : ResLiveResult {
  DEED(ResLiveSkip, ResLiveResult, "live/skip")
  using Takes = ReqLiveSkip;
  RECORD_END
};

}

// Keep these in step with the DEFINE_MESSAGE lines in LiveResult.cpp: a description declared here
// and used, but not defined there, fails to link.
DECLARE_RECORD(ResLiveResult)
DECLARE_RECORD(ResLiveSkip)
