/*
 * Describes the requests and replies of a co-op live, from joining a room through waiting,
 * starting and reporting progress to the result. Each reply type names its server path, and Takes
 * ties a reply to the request that belongs to it. Member, wait, status and finish answer with
 * canMoveNextAction, which starts as false, so a newly built reply tells the caller to stay where
 * it is.
 */
#pragma once
// A live that a room of players plays together.
#include "EventInfo.h"
#include "LiveResult.h"
#include "Message.h"
#include "Reward.h"
#include "UserStatus.h"

namespace NetworkModel {

// The rate starts at 1 and not at 0, so a request that is left as it was built asks for a rate of
// 1.
struct ReqCoopLiveJoin {
  RECORD(ReqCoopLiveJoin, NoBase)
  FIELD(cpConsumeRate, int64_t) = 1;
  RECORD_END
};
struct ResCoopLiveJoin : BaseResponse {
  RESPONSE(ResCoopLiveJoin, BaseResponse, "cooplive/join")
  using Takes = ReqCoopLiveJoin;
  FIELD(matchingEndTime, int64_t) = 0;
  FIELD(stampServer, std::string);
  FIELD(roomName, std::string);
  FIELD(maxMemberNum, int64_t) = 0;
  FIELD(minMemberNum, int64_t) = 0;
  RECORD_END
};

struct CoopLivePlayerProfileNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(CoopLivePlayerProfileNetworkModel, PlayerProfileNetworkModelBase)
  RECORD_END
};

struct ResCoopLiveMember : BaseResponse {
  RESPONSE(ResCoopLiveMember, BaseResponse, "cooplive/member")
  FIELD(canMoveNextAction, bool) = false;
  FIELD(matchingEndTime, int64_t) = 0;
  FIELD(memberList, std::vector<CoopLivePlayerProfileNetworkModel>);
  RECORD_END
};

struct ResCoopLiveLeave : BaseResponse {
  RESPONSE(ResCoopLiveLeave, BaseResponse, "cooplive/leave")
  RECORD_END
};

// A chart in music is found in two steps, and either key can be missing, so test the outer lookup
// before the inner one. eventCp can be empty as well.
struct ResCoopLiveMatched : BaseResponse {
  RESPONSE(ResCoopLiveMatched, BaseResponse, "cooplive/matched")
  FIELD(music, OrderedMap<int32_t, OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>>);  // by music id and difficulty
  FIELD(eventCp, std::optional<EventCpNetworkModel>);
  RECORD_END
};

// Gets its request type, eventInfo and userItem from ResLiveItemBase and adds just the path.
struct ResCoopLiveItem : ResLiveItemBase {
  RESPONSE(ResCoopLiveItem, ResLiveItemBase, "cooplive/item")
  RECORD_END
};

struct ReqCoopLiveStart {
  RECORD(ReqCoopLiveStart, NoBase)
  FIELD(chartId, int64_t) = 0;
  FIELD(unitId, int64_t) = 0;
  FIELD(eventType, int32_t) = 0;
  RECORD_END
};
struct ResCoopLiveStart : BaseResponse {
  RESPONSE(ResCoopLiveStart, BaseResponse, "cooplive/start")
  using Takes = ReqCoopLiveStart;
  FIELD(playId, int64_t) = 0;
  RECORD_END
};

struct ResCoopLiveWait : BaseResponse {
  RESPONSE(ResCoopLiveWait, BaseResponse, "cooplive/wait")
  FIELD(readyMemberCount, int64_t) = 0;
  FIELD(canMoveNextAction, bool) = false;
  FIELD(liveStartTime, int64_t) = 0;  // on the real-time clock
  FIELD(meteorsTimeNeedNum, int64_t) = 0;
  RECORD_END
};

struct ReqCoopLiveStatus {
  RECORD(ReqCoopLiveStatus, NoBase)
  FIELD(notes, JoinedNumbers);  // by judgement, from perfect to missed
  FIELD(score, int64_t) = 0;
  FIELD(combo, int64_t) = 0;
  FIELD(skillTapCount, int64_t) = 0;
  // The two zone flags are integers here, unlike the bool flags of the reply. A bool assigned to
  // them becomes 0 or 1.
  FIELD(isClearSynchroZone, int32_t) = 0;
  FIELD(isFinishSynchroZone, int32_t) = 0;
  RECORD_END
};
struct ResCoopLiveStatus : BaseResponse {
  RESPONSE(ResCoopLiveStatus, BaseResponse, "cooplive/status")
  using Takes = ReqCoopLiveStatus;
  FIELD(canMoveNextAction, bool) = false;
  FIELD(achievedMissionIdList, std::vector<int64_t>);
  FIELD(canMeteorsTime, bool) = false;
  FIELD(synchroZoneClearNum, int64_t) = 0;
  FIELD(isFinishAllSynchroZone, bool) = false;
  RECORD_END
};

// Takes the general live result request, so a change to ReqLiveResult reaches this path too.
// canMoveNextAction and memberList are separate, and a filled list does not by itself mean that
// the player may go on.
struct ResCoopLiveFinish : BaseResponse {
  RESPONSE(ResCoopLiveFinish, BaseResponse, "cooplive/finish")
  using Takes = ReqLiveResult;
  FIELD(canMoveNextAction, bool) = false;
  FIELD(memberList, std::vector<CoopLiveMemberResultStatus>);
  RECORD_END
};

}

DECLARE_RECORD(ResCoopLiveJoin)
DECLARE_RECORD(ResCoopLiveMember)
DECLARE_RECORD(ResCoopLiveLeave)
DECLARE_RECORD(ResCoopLiveMatched)
DECLARE_RECORD(ResCoopLiveItem)
DECLARE_RECORD(ResCoopLiveStart)
DECLARE_RECORD(ResCoopLiveWait)
DECLARE_RECORD(ResCoopLiveStatus)
DECLARE_RECORD(ResCoopLiveFinish)
