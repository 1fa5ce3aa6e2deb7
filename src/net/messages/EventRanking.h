/*
 * Covers what can be won in an event and how players and teams are placed. The reward replies lead
 * through small wrapper records to their lists, and the ranking replies give either a page of
 * players with border lines or a list of teams. The outer part of each reply is optional and the
 * lists inside can be empty, so walk from the reply inwards and test on the way. ReqEventReward
 * serves ranking and normal rewards alike.
 */
#pragma once
// Rewards and rankings of an event.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"
#include "UserStatus.h"

namespace NetworkModel {

// A sibling of EventRewardNetworkModel, since both derive from RewardItem, but the two do not
// convert into each other. The points needed are in achieveLine here and not in border.
struct EventRewardItemNetworkModel : RewardItem {
  RECORD(EventRewardItemNetworkModel, RewardItem)
  FIELD(remnant, int64_t) = 0;
  FIELD(max, int64_t) = 0;
  FIELD(description, std::string);
  FIELD(achieveLine, int64_t) = 0;  // points at which it is earned
  RECORD_END
};

struct EventRankingRewardNetworkModel {
  RECORD(EventRankingRewardNetworkModel, NoBase)
  FIELD(rankTop, int64_t) = 0;
  FIELD(rankBottom, int64_t) = 0;
  FIELD(idolClass, int64_t) = 0;
  // The list can be empty, so check that before taking the first border.
  FIELD(border, std::vector<int64_t>);  // the first one is shown as points
  FIELD(honorInfoList, std::vector<HonorRewardInfoNetworkModel>);
  FIELD(eventRewardItemList, std::vector<EventRewardItemNetworkModel>);
  RECORD_END
};

// Holds nothing but the list, yet it is a level of its own: the rewards are reached as
// eventRankingRewardList->eventRewards once the optional has been tested.
struct EventRankingRewardListNetworkModel {
  RECORD(EventRankingRewardListNetworkModel, NoBase)
  FIELD(eventRewards, std::vector<EventRankingRewardNetworkModel>);
  RECORD_END
};

// The last three fields narrow the request and stay empty unless they are set, which keeps no
// choice apart from an id of 0. Both reward replies take this type, so a new field affects both.
struct ReqEventReward {
  RECORD(ReqEventReward, NoBase)
  FIELD(eventId, int64_t) = 0;
  FIELD(eventRewardType, int32_t) = 0;
  FIELD(musicId, std::optional<int32_t>);
  FIELD(difficulty, std::optional<int32_t>);
  FIELD(bossId, std::optional<int64_t>);
  RECORD_END
};
struct ResEventRewardRanking : BaseResponse {
  RESPONSE(ResEventRewardRanking, BaseResponse, "event/reward/ranking")
  using Takes = ReqEventReward;
  FIELD(eventRankingRewardList, std::optional<EventRankingRewardListNetworkModel>);
  RECORD_END
};

// One level shallower than the ranking rewards: the items lie directly in this list, while there
// they are grouped by a range of ranks.
struct EventRewardListNetworkModel {
  RECORD(EventRewardListNetworkModel, NoBase)
  FIELD(eventRewardItemList, std::vector<EventRewardItemNetworkModel>);
  RECORD_END
};

struct ResEventRewardNormal : BaseResponse {
  RESPONSE(ResEventRewardNormal, BaseResponse, "event/reward/normal")
  using Takes = ReqEventReward;
  FIELD(eventRewardList, std::optional<EventRewardListNetworkModel>);
  RECORD_END
};

struct GCardsInTeamNetworkModel {
  RECORD(GCardsInTeamNetworkModel, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(rewardCardIds, std::vector<int64_t>);
  RECORD_END
};

// The cards are grouped by team, so the ids are reached through each team's rewardCardIds and not
// from one common list.
struct GCardLotteryLineupNetworkModel {
  RECORD(GCardLotteryLineupNetworkModel, NoBase)
  FIELD(gCardsInTeam, std::vector<GCardsInTeamNetworkModel>);
  RECORD_END
};

struct ResEventRewardGcard : BaseResponse {
  RESPONSE(ResEventRewardGcard, BaseResponse, "event/reward/gcard")
  FIELD(gCardLotteryLineup, std::optional<GCardLotteryLineupNetworkModel>);
  RECORD_END
};

// Adds the standing in the event to the shared player profile. score is a list, like border in
// EventBorderNetworkModel, so it cannot be read as a single number. updateTime is text, unlike the
// integer endTime of EventInfo.
struct EventParticipantNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(EventParticipantNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(rank, int64_t) = 0;
  FIELD(score, std::vector<int64_t>);
  FIELD(idolClass, int64_t) = 0;
  FIELD(updateTime, std::string);
  RECORD_END
};

struct UserRankingNetworkModel {
  RECORD(UserRankingNetworkModel, NoBase)
  FIELD(eventParticipants, std::vector<EventParticipantNetworkModel>);
  RECORD_END
};

struct EventBorderNetworkModel {
  RECORD(EventBorderNetworkModel, NoBase)
  FIELD(borderRank, int64_t) = 0;
  FIELD(border, std::vector<int64_t>);
  FIELD(isMyRank, bool) = false;
  FIELD(idolClass, int64_t) = 0;
  RECORD_END
};

struct ReqEventRankingUser {
  RECORD(ReqEventRankingUser, NoBase)
  FIELD(eventId, int64_t) = 0;
  FIELD(rankingType, int32_t) = 0;
  FIELD(musicId, std::optional<int32_t>);
  FIELD(difficulty, std::optional<int32_t>);
  FIELD(bossId, std::optional<int64_t>);
  FIELD(maxRank, int64_t) = 0;  // of the page
  FIELD(pickupUserId, int64_t) = 0;  // whom the page is to show
  // friend is a reserved word in C++ and cannot name a member, so the code uses isFriend and the
  // name is given as a string. The value is an integer, not a bool.
  FIELD_AS(isFriend, "friend", int32_t) = 0;
  RECORD_END
};
struct ResEventRankingUser : BaseResponse {
  RESPONSE(ResEventRankingUser, BaseResponse, "event/ranking/user")
  using Takes = ReqEventRankingUser;
  FIELD(userRanking, std::optional<UserRankingNetworkModel>);
  FIELD(borderList, std::vector<EventBorderNetworkModel>);
  // Not a user id, although pickupUserId in the request looks alike. Test userRanking and compare
  // this with the length of its list before using it as an index.
  FIELD(pickupId, int64_t) = 0;  // index in this page
  // The two flags tell whether there are neighbouring pages, so there is no need to conclude it
  // from how full this page is.
  FIELD(existPreviousPage, bool) = false;
  FIELD(existNextPage, bool) = false;
  FIELD(maxRank, int64_t) = 0;
  RECORD_END
};

struct ParadeMatchTeamNetworkModel {
  RECORD(ParadeMatchTeamNetworkModel, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(teamName, std::string);
  FIELD(rank, int64_t) = 0;
  FIELD(score, int64_t) = 0;
  RECORD_END
};

// The same name stands on two levels, first for the optional wrapper in the reply and then for the
// list in it, so the teams are reached as paradeMatchTeamRanking->paradeMatchTeamRanking.
struct ParadeMatchTeamRankingNetworkModel {
  RECORD(ParadeMatchTeamRankingNetworkModel, NoBase)
  FIELD(paradeMatchTeamRanking, std::vector<ParadeMatchTeamNetworkModel>);
  RECORD_END
};

// The path ends in tb and not in the name that the type has, so search for the path when following
// this request.
struct ResEventRankingParadematch : BaseResponse {
  RESPONSE(ResEventRankingParadematch, BaseResponse, "event/ranking/team/tb")
  FIELD(paradeMatchTeamRanking, std::optional<ParadeMatchTeamRankingNetworkModel>);
  RECORD_END
};

struct JackTeamNetworkModel {
  RECORD(JackTeamNetworkModel, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(teamName, std::string);
  FIELD(rank, int64_t) = 0;
  FIELD(totalArea, int64_t) = 0;
  FIELD(prevArea, int64_t) = 0;
  FIELD(roundArea, int64_t) = 0;
  RECORD_END
};

// Nested like the parade ranking, with jackTeamRanking on both levels, but this wrapper also holds
// a roundId for the list as a whole.
struct JackTeamRankingNetworkModel {
  RECORD(JackTeamRankingNetworkModel, NoBase)
  FIELD(jackTeamRanking, std::vector<JackTeamNetworkModel>);
  FIELD(roundId, int64_t) = 0;
  RECORD_END
};

struct ResEventRankingJackteam : BaseResponse {
  RESPONSE(ResEventRankingJackteam, BaseResponse, "event/ranking/team/jack")
  FIELD(jackTeamRanking, std::optional<JackTeamRankingNetworkModel>);
  RECORD_END
};

}

DECLARE_RECORD(ResEventRewardRanking)
DECLARE_RECORD(ResEventRewardNormal)
DECLARE_RECORD(ResEventRewardGcard)
DECLARE_RECORD(ResEventRankingUser)
DECLARE_RECORD(ResEventRankingParadematch)
DECLARE_RECORD(ResEventRankingJackteam)
