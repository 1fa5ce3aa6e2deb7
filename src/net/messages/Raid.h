/*
 * Describes the messages of a raid event, from its map and boards to the boss battles and the
 * points for them. A step on a board can bring up a boss, whose raidBossBattleId is then the key
 * for the calls that prepare, fight, leave or show that battle. Map, board, step and battle result
 * extend the answers of scouting and card battles with what raids need. The two views of a boss,
 * in the detail and in the list, share RaidBossInfoBase.
 */
#pragma once
// Raid events: boards, bosses and the points for them.
#include "CardBattle.h"
#include "Friend.h"
#include "Message.h"
#include "Scenario.h"
#include "UserStatus.h"

namespace NetworkModel {

struct ResRaidMap : ResScoutMapCommon {
  RESPONSE(ResRaidMap, ResScoutMapCommon, "raid/map")
  FIELD(hasRaidRequest, bool) = false;
  RECORD_END
};

struct ReqRaidBoard {
  RECORD(ReqRaidBoard, NoBase)
  FIELD(boardId, int64_t) = 0;
  RECORD_END
};
// Counts come in pairs of now and max, one pair for battles and one for discoveries. The later
// steps send just the two now values, so the max values have to be kept from here.
struct ResRaidBoard : ResScoutBoardBase {
  RESPONSE(ResRaidBoard, ResScoutBoardBase, "raid/board")
  using Takes = ReqRaidBoard;
  FIELD(userStatus, std::optional<UserStatus>);
  FIELD(isBossLimit, bool) = false;
  FIELD(nowBattleCount, int64_t) = 0;
  FIELD(maxBattleCount, int64_t) = 0;
  FIELD(nowDiscoverCount, int64_t) = 0;
  FIELD(maxDiscoverCount, int64_t) = 0;
  FIELD(hasRequest, bool) = false;
  RECORD_END
};

struct AppearBossInfo {
  RECORD(AppearBossInfo, NoBase)
  FIELD(raidBossBattleId, int64_t) = 0;
  FIELD(raidBossPartyId, int64_t) = 0;
  RECORD_END
};

// Names the square by three ids, for the board, the page and the square itself.
struct ReqRaidBoardNextStep {
  RECORD(ReqRaidBoardNextStep, NoBase)
  FIELD(boardId, int64_t) = 0;
  FIELD(pageId, int64_t) = 0;
  FIELD(userSquareId, int64_t) = 0;
  RECORD_END
};
struct ResRaidBoardNextStep : ResScoutBoardNextStep {
  DEED(ResRaidBoardNextStep, ResScoutBoardNextStep, "raid/board/nextstep")
  using Takes = ReqRaidBoardNextStep;
  FIELD(isBossLimit, bool) = false;
  FIELD(hasRequest, bool) = false;
  // Absent when the step brought up no boss. When present, its raidBossBattleId is what
  // ReqRaidBoss needs for the calls that follow.
  FIELD(appearBossInfo, std::optional<AppearBossInfo>);
  FIELD(openRareArea, bool) = false;
  FIELD(nowBattleCount, int64_t) = 0;
  FIELD(nowDiscoverCount, int64_t) = 0;
  RECORD_END
};

// Shared by preparation, escape and detail, so a field added here goes out with those three calls.
struct ReqRaidBoss {
  RECORD(ReqRaidBoss, NoBase)
  FIELD(raidBossBattleId, int64_t) = 0;
  RECORD_END
};
struct ResRaidBattlePreparation : BaseResponse {
  RESPONSE(ResRaidBattlePreparation, BaseResponse, "raid/battle/preparation")
  using Takes = ReqRaidBoss;
  FIELD(nowHp, int64_t) = 0;
  FIELD(limitTime, int64_t) = 0;
  FIELD(maxHp, int64_t) = 0;
  FIELD(raidBossPartyId, int64_t) = 0;
  FIELD(isFree, bool) = false;
  // Several bits can be set together, so test them with & and not with ==. If the two kinds were 1
  // and 2, asking both would give 3, which equals neither.
  FIELD(requestedType, int64_t) = 0;  // bits of RaidRequestType
  FIELD(canRequest, bool) = false;
  FIELD(hasFriend, bool) = false;
  FIELD(win, int64_t) = 0;
  FIELD(battleUserCount, int64_t) = 0;
  RECORD_END
};

// Here type holds what is being asked for now, while requestedType in ResRaidBattlePreparation
// holds what has been asked for. They differ in width, 32 and 64 bits.
struct ReqRaidBattleRequest {
  RECORD(ReqRaidBattleRequest, NoBase)
  FIELD(type, int32_t) = 0;  // bits: friends, everybody
  FIELD(raidBossBattleId, int64_t) = 0;
  RECORD_END
};
struct ResRaidBattleRequest : BaseResponse {
  DEED(ResRaidBattleRequest, BaseResponse, "raid/battle/request")
  using Takes = ReqRaidBattleRequest;
  RECORD_END
};

struct ResRaidBattleEscape : BaseResponse {
  RESPONSE(ResRaidBattleEscape, BaseResponse, "raid/battle/escape")
  using Takes = ReqRaidBoss;
  RECORD_END
};

// Not a ReqRaidBoss, because it also has to say whether an item is used in the battle.
struct ReqRaidBattleResult {
  RECORD(ReqRaidBattleResult, NoBase)
  FIELD(raidBossBattleId, int64_t) = 0;
  FIELD(useRaidBattleItem, int32_t) = 0;
  RECORD_END
};
struct ResRaidBattleResult : ResCardBattleResult {
  RESPONSE(ResRaidBattleResult, ResCardBattleResult, "raid/battle/result")
  using Takes = ReqRaidBattleResult;
  RECORD_END
};

// Holds what the detail and the list both show of a boss. Each adds its own part: RaidBossInfo a
// count of wins, RaidBossInfoForRaidBossList the finder's name and whether that is a friend.
struct RaidBossInfoBase {
  RECORD(RaidBossInfoBase, NoBase)
  FIELD(raidBossBattleId, int64_t) = 0;
  FIELD(raidBossPartyId, int64_t) = 0;
  FIELD(maxHp, int64_t) = 0;
  FIELD(nowHp, int64_t) = 0;
  FIELD(endTime, int64_t) = 0;
  RECORD_END
};

struct RaidBossInfo : RaidBossInfoBase {
  RECORD(RaidBossInfo, RaidBossInfoBase)
  FIELD(winCount, int64_t) = 0;
  RECORD_END
};

// A user as the friend search shows one, with the damage added, so code that draws search results
// can also draw participants.
struct RaidBattleParticipant : FriendSearchResultNetworkModel {
  RECORD(RaidBattleParticipant, FriendSearchResultNetworkModel)
  FIELD(givenTotalDamage, int64_t) = 0;
  RECORD_END
};

struct ResRaidBattleDetail : BaseResponse {
  RESPONSE(ResRaidBattleDetail, BaseResponse, "raid/battle/detail")
  using Takes = ReqRaidBoss;
  FIELD(backgroundName, std::string);
  FIELD(raidBossInfo, std::optional<RaidBossInfo>);
  FIELD(raidBattleParticipantInfoList, std::vector<RaidBattleParticipant>);
  // The finder comes as an id here, but as a name in the list.
  FIELD(discoveryUserId, int64_t) = 0;
  RECORD_END
};

struct RaidBossInfoForRaidBossList : RaidBossInfoBase {
  RECORD(RaidBossInfoForRaidBossList, RaidBossInfoBase)
  FIELD(discoveryUserName, std::string);
  FIELD(isFriend, bool) = false;
  RECORD_END
};

struct TabCategoryForRaidBossList {
  RECORD(TabCategoryForRaidBossList, NoBase)
  FIELD(category, int64_t) = 0;  // RaidBossCategory
  // Check for a value of at least 1 before comparing: with 0, four bosses are not too many, while
  // with 5 the fifth one fills the tab.
  FIELD(maxRaidBossInfoNum, int64_t) = 0;  // below 1: no limit
  FIELD(raidBossInfoList, std::vector<RaidBossInfoForRaidBossList>);
  RECORD_END
};

// Takes no parameters of its own; the tabs arrive together, each with its own bosses.
struct ResRaidList : BaseResponse {
  RESPONSE(ResRaidList, BaseResponse, "raid/list")
  FIELD(backgroundName, std::string);
  FIELD(tabCategoryList, std::vector<TabCategoryForRaidBossList>);
  RECORD_END
};

struct NewRaidPointInfo {
  RECORD(NewRaidPointInfo, NoBase)
  FIELD(getPoint, int64_t) = 0;
  FIELD(discoveryPoint, int64_t) = 0;
  FIELD(participantPoint, int64_t) = 0;
  FIELD(mvpPoint, int64_t) = 0;
  RECORD_END
};

// The total always has a value, but newRaidPointInfo can be absent, so check it before showing how
// new points came about.
struct ResRaidPointGet : BaseResponse {
  DEED(ResRaidPointGet, BaseResponse, "raid/pointget")
  FIELD(totalRaidPoint, int64_t) = 0;
  FIELD(canGetNextPoint, bool) = false;
  FIELD(newRaidPointInfo, std::optional<NewRaidPointInfo>);
  FIELD(isGachaReady, bool) = false;
  RECORD_END
};

}

// Ten names, as in Raid.cpp. The shared bases and the Req structs are not listed.
DECLARE_RECORD(ResRaidMap)
DECLARE_RECORD(ResRaidBoard)
DECLARE_RECORD(ResRaidBoardNextStep)
DECLARE_RECORD(ResRaidBattlePreparation)
DECLARE_RECORD(ResRaidBattleRequest)
DECLARE_RECORD(ResRaidBattleEscape)
DECLARE_RECORD(ResRaidBattleResult)
DECLARE_RECORD(ResRaidBattleDetail)
DECLARE_RECORD(ResRaidList)
DECLARE_RECORD(ResRaidPointGet)
