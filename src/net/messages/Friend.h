/*
 * Describes what a client sends and receives about player profiles, friends and greetings. A Req
 * struct holds the fields to send, and a Res struct names the path and, through Takes, the request
 * that goes with it; where Takes is missing, no request type is declared. Records used as members
 * stand before the types that hold them, since a member of an optional or a vector needs its full
 * definition. Ids link the calls: a friendRequestId from a list goes back to cancel, accept or
 * refuse a request, and a greetingHistoryId goes back to delete a comment. Apart from one small
 * setter the types are plain data.
 */
#pragma once
// Player profiles, friends and greetings.
#include "Card.h"
#include "Message.h"
#include "UserStatus.h"

namespace NetworkModel {

// friendRequestId is a plain number here and starts at 0, while FriendProfileNetworkModel holds it
// as an optional. Code that carries it from one to the other has to decide how 0 and absent
// correspond.
struct PlayerProfileNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(PlayerProfileNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(auraTotalLevel, int64_t) = 0;
  FIELD(nextLvExp, int64_t) = 0;
  FIELD(auraNextLvExp, int64_t) = 0;
  FIELD(userTypeId, int64_t) = 0;
  FIELD(userCode, std::string);
  FIELD(lastLoginTime, int64_t) = 0;
  FIELD(comment, std::string);
  FIELD(relationType, int64_t) = 0;
  FIELD(friendRequestId, int64_t) = 0;
  FIELD(isFavorite, bool) = false;
  FIELD(replayInfo, std::optional<ReplayInformation>);
  RECORD_END
};

// Inherits the whole user card and adds where it sits, so a unit can be laid out from the list
// without looking the cards up elsewhere.
struct PlayerInfoOtherUnitCardNetworkModel : UserCardNetworkModel {
  RECORD(PlayerInfoOtherUnitCardNetworkModel, UserCardNetworkModel)
  FIELD(group, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  RECORD_END
};

struct PlayerUnitNetworkModel {
  RECORD(PlayerUnitNetworkModel, NoBase)
  FIELD(unitName, std::string);
  FIELD(unitCardList, std::vector<PlayerInfoOtherUnitCardNetworkModel>);
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  RECORD_END
};

struct LiveStageRecordNetworkModel {
  RECORD(LiveStageRecordNetworkModel, NoBase)
  FIELD(score, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  FIELD(clear, int32_t) = 0;
  FIELD(fullPerfect, int32_t) = 0;
  RECORD_END
};

// Several counts come with their maximum, such as episodeReadCount with maxEpisodeCount. The
// maxima start at 0 too, so a percentage needs a test for 0 before the division.
struct UserRecordNetworkModel {
  RECORD(UserRecordNetworkModel, NoBase)
  FIELD(totalRating, int64_t) = 0;
  // A difficulty with nothing sent has no entry, which differs from an entry whose four numbers
  // are 0, so search for the key before reading.
  FIELD(liveStageDifficulties, OrderedMap<int32_t, LiveStageRecordNetworkModel>);  // by difficulty
  FIELD(maxMusicCount, int64_t) = 0;
  FIELD(maxLegendMusicCount, int64_t) = 0;
  FIELD(legendClearCount, int64_t) = 0;
  FIELD(maxLegendCount, int64_t) = 0;
  FIELD(userLibraryCount, int64_t) = 0;
  FIELD(maxLibraryCount, int64_t) = 0;
  FIELD(episodeReadCount, int64_t) = 0;
  FIELD(maxEpisodeCount, int64_t) = 0;
  FIELD(characterAuraLevelTotalCount, int64_t) = 0;
  FIELD(missionHonorCount, int64_t) = 0;
  FIELD(eventHonorCount, int64_t) = 0;
  RECORD_END
};

struct ReqPlayer {
  RECORD(ReqPlayer, NoBase)
  FIELD(userId, int64_t) = 0;
  RECORD_END
};
// The three parts are optional independently of each other; test each one before reading it.
struct ResPlayerMain : BaseResponse {
  RESPONSE(ResPlayerMain, BaseResponse, "player/main")
  using Takes = ReqPlayer;
  FIELD(userStatus, std::optional<PlayerProfileNetworkModel>);
  FIELD(userAppealUnit, std::optional<PlayerUnitNetworkModel>);
  FIELD(userRecord, std::optional<UserRecordNetworkModel>);
  // This is 64 bits wide, but ReqHideFlagSet sends 32, so bits from 32 up would be lost when the
  // value is sent back.
  FIELD(hideFlag, int64_t) = 0;  // bits of PlayerInfoHideFlag
  RECORD_END
};

// One number carries all the bits together: bits 0 and 2 give 1 + 4 = 5. To change one bit, start
// from the current value, or the other bits are cleared.
struct ReqHideFlagSet {
  RECORD(ReqHideFlagSet, NoBase)
  FIELD(hideFlag, int32_t) = 0;
  RECORD_END
};
// In this header DEED stands on the paths that ask for a change and RESPONSE on those that fetch
// data. Nothing is added to the base response here, so the caller updates its own copy of the
// flags.
struct ResHideFlagSet : BaseResponse {
  DEED(ResHideFlagSet, BaseResponse, "player/set")
  using Takes = ReqHideFlagSet;
  RECORD_END
};

struct ReqPlayerCommentEdit {
  RECORD(ReqPlayerCommentEdit, NoBase)
  FIELD(comment, std::string);
  RECORD_END
};
struct ResPlayerCommentEdit : BaseResponse {
  DEED(ResPlayerCommentEdit, BaseResponse, "player/comment/result")
  using Takes = ReqPlayerCommentEdit;
  RECORD_END
};

struct ReqProfileCardEdit {
  RECORD(ReqProfileCardEdit, NoBase)
  FIELD(cardId, int64_t) = 0;
  RECORD_END
};
struct ResProfileCardEdit : BaseResponse {
  DEED(ResProfileCardEdit, BaseResponse, "player/card/result")
  using Takes = ReqProfileCardEdit;
  RECORD_END
};

struct FriendProfileNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(FriendProfileNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(lastLoginTime, int64_t) = 0;
  FIELD(comment, std::string);
  // OnRelationChange overwrites this as a whole: std::nullopt clears it and 7 stores 7. Only this
  // object changes; a copy of the same player in another list keeps its old value.
  FIELD(friendRequestId, std::optional<int64_t>);
  FIELD(isFavorite, bool) = false;
  RECORD_END

  void OnRelationChange(std::optional<int64_t> newFriendRequestId) { friendRequestId = newFriendRequestId; }
};

// The three lists share one element type, so an entry can move from requestList to friendList
// without conversion. Nothing here keeps the lists in step; whoever moves an entry must also
// remove it from the old list.
struct ResFriend : BaseResponse {
  RESPONSE(ResFriend, BaseResponse, "friend/list")
  FIELD(friendList, std::vector<FriendProfileNetworkModel>);
  FIELD(requestList, std::vector<FriendProfileNetworkModel>);
  FIELD(noticeList, std::vector<FriendProfileNetworkModel>);
  RECORD_END
};

// Copying a result into a vector of FriendProfileNetworkModel slices it: the inherited fields
// survive, but relationType is lost.
struct FriendSearchResultNetworkModel : FriendProfileNetworkModel {
  RECORD(FriendSearchResultNetworkModel, FriendProfileNetworkModel)
  FIELD(relationType, int64_t) = 0;
  RECORD_END
};

struct ReqFriendSearch {
  RECORD(ReqFriendSearch, NoBase)
  FIELD(searchParam, std::string);
  // Pages count from 1, so an untouched request asks for the first page. Reset it when the same
  // object is used for a new searchParam.
  FIELD(page, int64_t) = 1;
  RECORD_END
};
struct ResFriendSearch : BaseResponse {
  RESPONSE(ResFriendSearch, BaseResponse, "friend/search")
  using Takes = ReqFriendSearch;
  FIELD(searchList, std::vector<FriendSearchResultNetworkModel>);
  RECORD_END
};

// Pairs the asked user with the id of the new request, so an answer to several users can be
// matched by userId instead of by position.
struct RequestForFriendRequest {
  RECORD(RequestForFriendRequest, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(friendRequestId, int64_t) = 0;
  RECORD_END
};

// Despite its singular name, userId is a list, so one call can ask several players.
struct ReqFriendRequest {
  RECORD(ReqFriendRequest, NoBase)
  FIELD(userId, std::vector<int64_t>);
  RECORD_END
};
struct ResFriendRequest : BaseResponse {
  DEED(ResFriendRequest, BaseResponse, "friend/request/result")
  using Takes = ReqFriendRequest;
  FIELD(requestList, std::vector<RequestForFriendRequest>);
  RECORD_END
};

// Shared by cancelling, accepting and refusing. The ids are those of requests, not of users, and
// one call can carry several.
struct ReqFriendRequestIds {
  RECORD(ReqFriendRequestIds, NoBase)
  FIELD(friendRequestId, std::vector<int64_t>);
  RECORD_END
};
struct ResRequestCancel : BaseResponse {
  DEED(ResRequestCancel, BaseResponse, "friend/request/cancel")
  using Takes = ReqFriendRequestIds;
  RECORD_END
};

struct ResRequestConsent : BaseResponse {
  DEED(ResRequestConsent, BaseResponse, "friend/notice/consent")
  using Takes = ReqFriendRequestIds;
  RECORD_END
};

struct ResRequestRefusal : BaseResponse {
  DEED(ResRequestRefusal, BaseResponse, "friend/notice/refusal")
  using Takes = ReqFriendRequestIds;
  RECORD_END
};

// Names the friend by userId through ReqPlayer, one player a call, unlike the calls above that
// take lists of request ids.
struct ResFriendRelease : BaseResponse {
  DEED(ResFriendRelease, BaseResponse, "friend/release")
  using Takes = ReqPlayer;
  RECORD_END
};

// isFavorite is a number here but a bool in the profiles; the usual conversion turns true into 1
// and false into 0.
struct ReqFavoriteResult {
  RECORD(ReqFavoriteResult, NoBase)
  FIELD(friendUserId, int64_t) = 0;
  FIELD(isFavorite, int32_t) = 0;
  RECORD_END
};
struct ResFavoriteResult : BaseResponse {
  DEED(ResFavoriteResult, BaseResponse, "friend/favorite/result")
  using Takes = ReqFavoriteResult;
  RECORD_END
};

struct ReqGreeting {
  RECORD(ReqGreeting, NoBase)
  FIELD(comment, std::string);
  FIELD(userId, int64_t) = 0;
  RECORD_END
};
struct ResGreeting : BaseResponse {
  DEED(ResGreeting, BaseResponse, "greeting/result")
  using Takes = ReqGreeting;
  RECORD_END
};

// greetingHistoryId identifies the entry when its comment is to be deleted. greetingDate is text,
// unlike the numeric lastLoginTime of the profiles, so the two cannot be compared directly.
struct History {
  RECORD(History, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(userName, std::string);
  FIELD(comment, std::string);
  FIELD(greetingDate, std::string);
  FIELD(profileCardId, int64_t) = 0;
  FIELD(greetingHistoryId, int64_t) = 0;
  RECORD_END
};

struct ResGreetingHistory : BaseResponse {
  RESPONSE(ResGreetingHistory, BaseResponse, "greeting/history")
  FIELD(historyList, std::vector<History>);
  RECORD_END
};

struct ReqGreetingCommentDelete {
  RECORD(ReqGreetingCommentDelete, NoBase)
  FIELD(greetingHistoryId, std::vector<int64_t>);
  RECORD_END
};
struct ResGreetingCommentDelete : BaseResponse {
  DEED(ResGreetingCommentDelete, BaseResponse, "greeting/comment/delete")
  using Takes = ReqGreetingCommentDelete;
  RECORD_END
};

}

// Every response declared above has its line here, while requests and nested records have none.
// Keep the list in step when adding a response.
DECLARE_RECORD(ResPlayerMain)
DECLARE_RECORD(ResHideFlagSet)
DECLARE_RECORD(ResPlayerCommentEdit)
DECLARE_RECORD(ResProfileCardEdit)
DECLARE_RECORD(ResFriend)
DECLARE_RECORD(ResFriendSearch)
DECLARE_RECORD(ResFriendRequest)
DECLARE_RECORD(ResRequestCancel)
DECLARE_RECORD(ResRequestConsent)
DECLARE_RECORD(ResRequestRefusal)
DECLARE_RECORD(ResFriendRelease)
DECLARE_RECORD(ResFavoriteResult)
DECLARE_RECORD(ResGreeting)
DECLARE_RECORD(ResGreetingHistory)
DECLARE_RECORD(ResGreetingCommentDelete)
