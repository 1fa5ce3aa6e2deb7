/*
 * Describes the vslive calls, from joining a room to the final ranking, as replies with the
 * records they carry. Join, start and finish name their request through Takes, the last one
 * reusing ReqLiveResult from ordinary lives. The member, wait and finish replies share one
 * pattern: a canMoveNextAction flag beside a memberList that shows the state of the room. Each
 * stage has its own member type, because different things are known about a player at each.
 */
#pragma once
// A live in which the players of a room play against each other.
#include "Acquisition.h"
#include "EventInfo.h"
#include "LiveResult.h"
#include "Message.h"
#include "Reward.h"
#include "UserStatus.h"

namespace NetworkModel {

// cpConsumeRate is the one field that starts at 1 instead of 0, so an untouched request still asks
// for a single rate. isRandom is an int32_t and not a bool.
struct ReqVsliveJoin {
  RECORD(ReqVsliveJoin, NoBase)
  FIELD(cpConsumeRate, int64_t) = 1;
  FIELD(boost, int64_t) = 0;
  FIELD(selectedMusicId, int64_t) = 0;
  FIELD(isRandom, int32_t) = 0;
  RECORD_END
};
// Brings the limits of the room: matchingEndTime for the time, minMemberNum and maxMemberNum for
// the size. The members themselves come with ResVsliveMember.
struct ResVsliveJoin : BaseResponse {
  RESPONSE(ResVsliveJoin, BaseResponse, "vslive/join")
  using Takes = ReqVsliveJoin;
  FIELD(matchingEndTime, int64_t) = 0;
  FIELD(stampServer, std::string);
  FIELD(roomName, std::string);
  FIELD(maxMemberNum, int64_t) = 0;
  FIELD(minMemberNum, int64_t) = 0;
  RECORD_END
};

struct VsliveMemberNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(VsliveMemberNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(relationType, int64_t) = 0;
  FIELD(unitName, std::string);
  RECORD_END
};

// canMoveNextAction starts false, so a reply without a go-ahead reads as keep waiting.
struct ResVsliveMember : BaseResponse {
  RESPONSE(ResVsliveMember, BaseResponse, "vslive/member")
  FIELD(canMoveNextAction, bool) = false;
  FIELD(memberList, std::vector<VsliveMemberNetworkModel>);
  RECORD_END
};

struct ResVsliveLeave : BaseResponse {
  RESPONSE(ResVsliveLeave, BaseResponse, "vslive/leave")
  RECORD_END
};

struct ResVsliveMusics : BaseResponse {
  RESPONSE(ResVsliveMusics, BaseResponse, "vslive/musics")
  FIELD(musicList, std::vector<int32_t>);
  FIELD(opened, std::vector<int32_t>);
  RECORD_END
};

struct VsliveMemberMusicNetworkModel {
  RECORD(VsliveMemberMusicNetworkModel, NoBase)
  FIELD(userName, std::string);
  FIELD(relationType, int32_t) = 0;
  // Optional, so a member without a song differs from one whose id is 0. Test it before looking
  // anything up by it.
  FIELD(musicId, std::optional<int32_t>);
  FIELD(hit, bool) = false;  // where the roulette stops
  RECORD_END
};

struct ResVsliveMatched : BaseResponse {
  RESPONSE(ResVsliveMatched, BaseResponse, "vslive/matched")
  FIELD(memberMusic, std::vector<VsliveMemberMusicNetworkModel>);
  // Takes two lookups, first the music id and then the difficulty; either may find nothing, so
  // check both steps.
  FIELD(music, OrderedMap<int32_t, OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>>);  // by music id and difficulty
  FIELD(userStatus, std::optional<UserStatusForPointChange>);
  FIELD(userItem, std::optional<UserItem>);
  RECORD_END
};

// Not derived from PlayerProfileNetworkModelBase, though it repeats some of its fields: level is
// an int32_t here and an int64_t there, and the card is the unit's leader instead of the profile
// card. Code written for profiles does not accept it.
struct VsliveWaitMember {
  RECORD(VsliveWaitMember, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(userName, std::string);
  FIELD(level, int32_t) = 0;
  FIELD(unitLeaderCardId, int32_t) = 0;
  FIELD(relationType, int32_t) = 0;
  FIELD(unitName, std::string);
  FIELD(voltageInfo, std::optional<VoltageInfo>);
  FIELD(eventPointRank, int64_t) = 0;
  FIELD(prepared, bool) = false;
  FIELD(difficulty, int32_t) = 0;
  RECORD_END
};

// prepared in the list speaks for a single member, canMoveNextAction for the step as a whole. Do
// not work out one from the other.
struct ResVsliveWait : BaseResponse {
  RESPONSE(ResVsliveWait, BaseResponse, "vslive/wait")
  FIELD(canMoveNextAction, bool) = false;
  FIELD(memberList, std::vector<VsliveWaitMember>);
  FIELD(rareBossInfo, std::optional<EncounterBossInfoNetworkModel>);
  RECORD_END
};

// Carries the chart, the unit and the atk and tension figures along with it. The latter are
// int64_t here but int32_t in the finish record, so they are not interchangeable without a
// conversion.
struct ReqVsliveStart {
  RECORD(ReqVsliveStart, NoBase)
  FIELD(chartId, int64_t) = 0;
  FIELD(unitId, int64_t) = 0;
  FIELD(eventType, int32_t) = 0;
  FIELD(atk, int64_t) = 0;
  FIELD(tension, int64_t) = 0;
  RECORD_END
};
struct ResVsliveStart : BaseResponse {
  RESPONSE(ResVsliveStart, BaseResponse, "vslive/start")
  using Takes = ReqVsliveStart;
  FIELD(playId, int64_t) = 0;
  RECORD_END
};

// Counts of the judgements beside num. No total is worked out here, and nothing ensures that the
// counts agree with num.
struct VsliveFinishCombo {
  RECORD(VsliveFinishCombo, NoBase)
  FIELD(num, int32_t) = 0;
  FIELD(perfect, int32_t) = 0;
  FIELD(great, int32_t) = 0;
  FIELD(good, int32_t) = 0;
  FIELD(bad, int32_t) = 0;
  FIELD(miss, int32_t) = 0;
  RECORD_END
};

struct VsliveFinishResult {
  RECORD(VsliveFinishResult, NoBase)
  FIELD(rank, int32_t) = 0;
  FIELD(score, int32_t) = 0;
  FIELD(difficultyBonus, int32_t) = 0;
  // Optional inside a record that is itself optional in the member, so reading the counts takes
  // two tests.
  FIELD(combo, std::optional<VsliveFinishCombo>);
  RECORD_END
};

// result is missing for a member who has none yet; treat that as no result and not as rank 0 with
// score 0.
struct VsliveFinishMemberNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(VsliveFinishMemberNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(unitName, std::string);
  FIELD(unitLeaderCardId, int32_t) = 0;
  FIELD(relationType, int32_t) = 0;
  FIELD(difficulty, int32_t) = 0;
  FIELD(result, std::optional<VsliveFinishResult>);
  FIELD(tension, int32_t) = 0;
  FIELD(atk, int32_t) = 0;
  RECORD_END
};

// Like the wait reply, it may come with canMoveNextAction false and a list in which some members
// lack a result.
struct ResVsliveFinish : BaseResponse {
  RESPONSE(ResVsliveFinish, BaseResponse, "vslive/finish")
  using Takes = ReqLiveResult;
  FIELD(canMoveNextAction, bool) = false;
  FIELD(memberList, std::vector<VsliveFinishMemberNetworkModel>);
  RECORD_END
};

// The record is optional, so a chart without a best result can still have a rating.
struct VsliveSelectedMusicInfoNetworkModel {
  RECORD(VsliveSelectedMusicInfoNetworkModel, NoBase)
  FIELD(record, std::optional<ChartBestRecordNetworkModel>);
  FIELD(rating, uint32_t) = 0;
  RECORD_END
};

}

// The eight replies are listed here, outside the namespace; the requests and nested records are
// not.
DECLARE_RECORD(ResVsliveJoin)
DECLARE_RECORD(ResVsliveMember)
DECLARE_RECORD(ResVsliveLeave)
DECLARE_RECORD(ResVsliveMusics)
DECLARE_RECORD(ResVsliveMatched)
DECLARE_RECORD(ResVsliveWait)
DECLARE_RECORD(ResVsliveStart)
DECLARE_RECORD(ResVsliveFinish)
