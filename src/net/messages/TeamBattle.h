/*
 * Describes what comes back from the eight teambattle calls and the smaller records those replies
 * are built from. The data of one battle is spread over three of them: preparation brings battleId
 * and the rival, fight brings rounds, cards and turns, and result brings points, rewards and the
 * player's figures. Nothing here computes. Numbers start at 0 and flags at false, while single
 * nested records are std::optional, so a reader has to test those before use.
 */
#pragma once
// Team battles.
#include "Acquisition.h"
#include "EventInfo.h"
#include "Message.h"
#include "Unit.h"

namespace NetworkModel {

// teamStatus and teamStatusEndTime belong together. Both start at 0, so a reader cannot tell a
// real 0 from a value that was not set.
struct TeamBattleTeamStatus {
  RECORD(TeamBattleTeamStatus, NoBase)
  FIELD(rank, int64_t) = 0;
  FIELD(teamPoint, int64_t) = 0;
  FIELD(teamStatus, int64_t) = 0;
  FIELD(teamStatusEndTime, int64_t) = 0;
  RECORD_END
};

// getTeamPoint is a data field and not a getter, as are the other fields here that begin with get.
struct TeamBattleAttackLog {
  RECORD(TeamBattleAttackLog, NoBase)
  FIELD(userName, std::string);
  FIELD(level, int64_t) = 0;
  FIELD(team, int64_t) = 0;
  FIELD(readerFaceId, int64_t) = 0;
  FIELD(getTeamPoint, int64_t) = 0;
  FIELD(attackPoint, int64_t) = 0;
  FIELD(rivalTeam, int64_t) = 0;
  RECORD_END
};

struct TeamBattleRanking {
  RECORD(TeamBattleRanking, NoBase)
  FIELD(rank, int64_t) = 0;
  FIELD(team, int64_t) = 0;
  FIELD(point, int64_t) = 0;
  RECORD_END
};

// The status is optional, so having none differs from a status full of zeros. The two lists have
// no such state and are merely empty.
struct TeamBattleTop {
  RECORD(TeamBattleTop, NoBase)
  FIELD(teamBattleTeamStatus, std::optional<TeamBattleTeamStatus>);
  FIELD(teamBattleAttackLogList, std::vector<TeamBattleAttackLog>);
  FIELD(teamBattleRankingList, std::vector<TeamBattleRanking>);
  RECORD_END
};

// One count for one matchResultType. TeamBattleUserStatus keeps a vector of these, whereas
// TeamBattleEventResult carries a single matchResultType without a count.
struct MatchResultInfo {
  RECORD(MatchResultInfo, NoBase)
  FIELD(matchResultType, int64_t) = 0;
  FIELD(matchResultNum, int64_t) = 0;
  RECORD_END
};

struct TeamBattleUserStatus {
  RECORD(TeamBattleUserStatus, NoBase)
  FIELD(team, int64_t) = 0;
  // The point-up states are int64_t and not bool. Event and item are kept apart, each with its own
  // end time, so one can run while the other does not.
  FIELD(isPointUpTimeEvent, int64_t) = 0;
  FIELD(isPointUpTimeItem, int64_t) = 0;
  FIELD(eventStatusEndTime, int64_t) = 0;
  FIELD(itemStatusEndTime, int64_t) = 0;
  FIELD(matchResultInfo, std::vector<MatchResultInfo>);
  FIELD(straightWins, int64_t) = 0;
  FIELD(userItemList, std::vector<UserItem>);
  FIELD(gachaNeedPoint, int64_t) = 0;
  FIELD(consumableEventPoint, int64_t) = 0;
  RECORD_END
};

// teamBattleTop and teamBattleUserStatus are optional independently of each other; finding one
// says nothing about the other. The three times are plain int64_t fields that start at 0.
struct ResTeamBattleMain : BaseResponse {
  RESPONSE(ResTeamBattleMain, BaseResponse, "teambattle/main")
  FIELD(eventStatus, int64_t) = 0;
  FIELD(backgroundName, std::string);
  FIELD(rankingUrl, std::string);
  FIELD(rewardUrl, std::string);
  FIELD(numRule, int64_t) = 0;
  FIELD(entryStartTime, int64_t) = 0;
  FIELD(battleStartTime, int64_t) = 0;
  FIELD(endTime, int64_t) = 0;
  FIELD(message, std::string);
  FIELD(teamBattleTop, std::optional<TeamBattleTop>);
  FIELD(teamBattleUserStatus, std::optional<TeamBattleUserStatus>);
  FIELD(isGachaReady, bool) = false;
  FIELD(eventTopBgm, std::string);
  RECORD_END
};

struct TeamBattleEntryTeam {
  RECORD(TeamBattleEntryTeam, NoBase)
  FIELD(team, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  FIELD(limitedStatus, int64_t) = 0;
  FIELD(isEntry, bool) = false;
  RECORD_END
};

struct ResTeamBattleTeamList : BaseResponse {
  RESPONSE(ResTeamBattleTeamList, BaseResponse, "teambattle/team/list")
  FIELD(teamBattleEntryTeamList, std::vector<TeamBattleEntryTeam>);
  RECORD_END
};

// Adds no fields of its own, so whatever a caller learns from this reply comes through
// BaseResponse.
struct ResTeamBattleTeamSelect : BaseResponse {
  RESPONSE(ResTeamBattleTeamSelect, BaseResponse, "teambattle/team/select")
  RECORD_END
};

struct ResTeamBattleUnitEdit : BaseResponse {
  RESPONSE(ResTeamBattleUnitEdit, BaseResponse, "teambattle/unit/edit")
  FIELD(teamBattleUserUnit, std::optional<UserEventUnitNetworkModel>);
  RECORD_END
};

struct TeamBattleRivalStatus {
  RECORD(TeamBattleRivalStatus, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(userName, std::string);
  FIELD(level, int64_t) = 0;
  FIELD(team, int64_t) = 0;
  FIELD(unitAtk, int64_t) = 0;
  FIELD(unitHp, int64_t) = 0;
  RECORD_END
};

// The place of a card in a unit. Group and position identify it only together: position 1 of group
// 1 and position 1 of group 2 are different places.
struct TeamBattleUnitCardBase {
  RECORD(TeamBattleUnitCardBase, NoBase)
  FIELD(cardStatus, int64_t) = 0;
  FIELD(group, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  RECORD_END
};

// Adds what is needed to show a rival's card before the fight. The fight reply uses a different
// derived type, which has orderId in place of these four values.
struct TeamBattleRivalUnitCard : TeamBattleUnitCardBase {
  RECORD(TeamBattleRivalUnitCard, TeamBattleUnitCardBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(faceId, int64_t) = 0;
  FIELD(atk, int64_t) = 0;
  FIELD(hp, int64_t) = 0;
  RECORD_END
};

struct TeamBattleRivalUnit {
  RECORD(TeamBattleRivalUnit, NoBase)
  FIELD(unitName, std::string);
  FIELD(teamBattleRivalUnitCardList, std::vector<TeamBattleRivalUnitCard>);
  RECORD_END
};

struct ResTeamBattlePreparation : BaseResponse {
  RESPONSE(ResTeamBattlePreparation, BaseResponse, "teambattle/preparation")
  FIELD(battleId, int64_t) = 0;
  FIELD(teamBattleRivalStatus, std::optional<TeamBattleRivalStatus>);
  FIELD(teamBattleRivalUnit, std::optional<TeamBattleRivalUnit>);
  FIELD(eventInfo, std::optional<EventInfo>);
  RECORD_END
};

// One card, in spite of the name; the list is the vector of these in ResTeamBattleFight. It gives
// place, status and orderId but no cardId, so a card's identity has to be found by group and
// position in the preparation data.
struct TeamBattleRivalUnitCardList : TeamBattleUnitCardBase {
  RECORD(TeamBattleRivalUnitCardList, TeamBattleUnitCardBase)
  FIELD(orderId, int64_t) = 0;
  RECORD_END
};

// Holds the HP of both sides but no turn number, so the order of turnList is the only record of
// which turn came first. Do not sort or filter that list.
struct TeamBattleTurn {
  RECORD(TeamBattleTurn, NoBase)
  FIELD(userHp, int64_t) = 0;
  FIELD(enemyHp, int64_t) = 0;
  RECORD_END
};

struct TeamEffectPositionBase {
  RECORD(TeamEffectPositionBase, NoBase)
  FIELD(num, int64_t) = 0;
  FIELD(effectAtk, int64_t) = 0;
  FIELD(effectHP, int64_t) = 0;
  RECORD_END
};

// One effect type with the positions it touches, each with its own attack and HP amounts. The
// fight reply keeps one list of these for the player and one for the rival.
struct TeamBattleTypeEffectBase {
  RECORD(TeamBattleTypeEffectBase, NoBase)
  FIELD(teamEffectType, int64_t) = 0;
  FIELD(positionList, std::vector<TeamEffectPositionBase>);
  RECORD_END
};

// The player's cards come as plain TeamBattleUnitCardBase, the rival's with an orderId on top.
// isVictory starts false, so by itself it cannot tell a lost fight from an unfinished one; read it
// together with isFinish.
struct ResTeamBattleFight : BaseResponse {
  RESPONSE(ResTeamBattleFight, BaseResponse, "teambattle/fight")
  FIELD(isFinish, bool) = false;
  FIELD(isVictory, bool) = false;
  FIELD(nowRound, int64_t) = 0;
  FIELD(numWinRound, int64_t) = 0;
  FIELD(teamBattleUnitCardList, std::vector<TeamBattleUnitCardBase>);
  FIELD(teamBattleRivalUnitCardList, std::vector<TeamBattleRivalUnitCardList>);
  FIELD(turnList, std::vector<TeamBattleTurn>);
  FIELD(playerTypeEffectList, std::vector<TeamBattleTypeEffectBase>);
  FIELD(rivalTypeEffectList, std::vector<TeamBattleTypeEffectBase>);
  RECORD_END
};

// The same orderId, group and position as in TeamBattleRivalUnitCardList, but without cardStatus.
// The two types are unrelated, so one cannot stand in for the other.
struct TeamBattleRivalUnitOrder {
  RECORD(TeamBattleRivalUnitOrder, NoBase)
  FIELD(orderId, int64_t) = 0;
  FIELD(group, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  RECORD_END
};

// Two separate effects. The score effect has a flag and an end time; the scope effect has a flag
// and no end time, and the list of rival places lies beside it.
struct TeamBattleItemStatus {
  RECORD(TeamBattleItemStatus, NoBase)
  FIELD(isScoreUp, bool) = false;
  FIELD(scoreUpEndTime, int64_t) = 0;
  FIELD(isHackingScope, bool) = false;
  FIELD(teamBattleRivalUnitOrderList, std::vector<TeamBattleRivalUnitOrder>);
  RECORD_END
};

// Derives from ResLiveItemBase and not from BaseResponse directly, so code written for that base
// also accepts this reply.
struct ResTeamBattleItem : ResLiveItemBase {
  RESPONSE(ResTeamBattleItem, ResLiveItemBase, "teambattle/item")
  FIELD(teamBattleItemStatus, std::optional<TeamBattleItemStatus>);
  RECORD_END
};

struct TeamBattleEventResult {
  RECORD(TeamBattleEventResult, NoBase)
  FIELD(matchResultType, int64_t) = 0;
  FIELD(userEventPoint, int64_t) = 0;
  FIELD(getUserEventPoint, int64_t) = 0;
  FIELD(eventRanking, int64_t) = 0;
  FIELD(getTeamPoint, int64_t) = 0;
  FIELD(attackTeamPoint, int64_t) = 0;
  FIELD(straightWins, int64_t) = 0;
  FIELD(isBonusTime, bool) = false;
  RECORD_END
};

// A part of UserStatus: it has no user id, name, coins or friend points. Take it over field by
// field, since building a whole UserStatus from it would reset the rest to their defaults.
struct UserStatusForTeamBattleResult {
  RECORD(UserStatusForTeamBattleResult, NoBase)
  FIELD(level, int64_t) = 0;
  FIELD(exp, int64_t) = 0;
  FIELD(subExp, int64_t) = 0;
  FIELD(money, int64_t) = 0;
  FIELD(charisma, int64_t) = 0;
  FIELD(maxCharisma, int64_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;
  RECORD_END
};

// levelUpInfo is optional and has to be tested before use; the three reward lists can be walked
// without a test, as an empty one simply yields nothing.
struct ResTeamBattleResult : BaseResponse {
  RESPONSE(ResTeamBattleResult, BaseResponse, "teambattle/result")
  FIELD(teamBattleEventResult, std::optional<TeamBattleEventResult>);
  FIELD(rewardEventAchieveList, std::vector<EventRewardNetworkModel>);
  FIELD(rewardEventStraightWinsList, std::vector<EventRewardNetworkModel>);
  FIELD(getExp, int64_t) = 0;
  FIELD(levelUpInfo, std::optional<LevelUpInfoNetworkModel>);
  FIELD(getMoney, int64_t) = 0;
  FIELD(userStatus, std::optional<UserStatusForTeamBattleResult>);
  FIELD(rewardDressList, std::vector<UserDress>);
  RECORD_END
};

}

// These stand after the namespace is closed and list the eight replies, not the records nested in
// them.
DECLARE_RECORD(ResTeamBattleMain)
DECLARE_RECORD(ResTeamBattleTeamList)
DECLARE_RECORD(ResTeamBattleTeamSelect)
DECLARE_RECORD(ResTeamBattleUnitEdit)
DECLARE_RECORD(ResTeamBattlePreparation)
DECLARE_RECORD(ResTeamBattleFight)
DECLARE_RECORD(ResTeamBattleItem)
DECLARE_RECORD(ResTeamBattleResult)
