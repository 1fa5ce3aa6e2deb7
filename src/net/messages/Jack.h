/*
 * Covers an event in which teams compete for the sites of a map. The calls follow the player: the
 * top screen, choosing a character, the map, one site in detail, preparing a battle against a
 * player or a boss, and its result. The boss versions derive from the player versions and differ
 * in their path. Most types are plain data, but SiteInfo and JackEventInfoBase also carry rules:
 * the first depends on links between sites, the second on one shared record of the state seen
 * last.
 */
#pragma once
// Media-jack events: teams take over the sites of a city map.
#include "Acquisition.h"
#include "CardBattle.h"
#include "EventInfo.h"
#include "Declarations.h"
#include "Message.h"
#include "Reward.h"
#include "Unit.h"

namespace NetworkModel {

// Old and new score travel together so that the change can be shown: 300 and 450 mean a gain of
// 150.
struct JackTeamRoundInfo {
  RECORD(JackTeamRoundInfo, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(prevScore, int64_t) = 0;
  FIELD(nowScore, int64_t) = 0;
  RECORD_END
};

struct JackRoundEndAnimation {
  RECORD(JackRoundEndAnimation, NoBase)
  FIELD(teamInfoList, std::vector<JackTeamRoundInfo>);
  FIELD(roundId, int64_t) = 0;
  RECORD_END
};

// Uses RECORD because it has no path of its own. The top and map answers derive from it, so either
// can bring the end of a round or point rewards, and both screens must be ready to show them.
struct JackBaseResponse : BaseResponse {
  RECORD(JackBaseResponse, BaseResponse)
  FIELD(roundEndAnimation, std::optional<JackRoundEndAnimation>);
  FIELD(eventPointRewardList, std::vector<EventPointReward>);
  RECORD_END
};

struct EventCommonMenu {
  RECORD(EventCommonMenu, NoBase)
  FIELD(rankingUrl, std::string);
  FIELD(rewardUrl, std::string);
  FIELD(storyUrl, std::string);
  FIELD(numRule, int64_t) = 0;
  FIELD(isPrizeShopReady, bool) = false;
  RECORD_END
};

struct JackTopTeamInfo {
  RECORD(JackTopTeamInfo, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(characterId, int64_t) = 0;
  RECORD_END
};

struct JackUserStatus {
  RECORD(JackUserStatus, NoBase)
  FIELD(teamInfo, std::optional<JackTopTeamInfo>);
  FIELD(numEventPoint, int64_t) = 0;
  RECORD_END
};

struct JackEventEndTeamInfo {
  RECORD(JackEventEndTeamInfo, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(totalScore, int64_t) = 0;
  RECORD_END
};

// A ranking of 0 is no place at all, so handle it before sorting or comparing, or it would come
// ahead of first place.
struct JackEventEndAnimation {
  RECORD(JackEventEndAnimation, NoBase)
  FIELD(ranking, int64_t) = 0;  // 0: outside
  FIELD(classNum, int64_t) = 0;
  FIELD(teamInfoList, std::vector<JackEventEndTeamInfo>);
  RECORD_END
};

// Entry has two values, 1 and 3, so a test for 1 alone misses one of them. The initial 0 is none
// of the four states.
struct ResJackTop : JackBaseResponse {
  RESPONSE(ResJackTop, JackBaseResponse, "jack/top")
  FIELD(eventStatus, int64_t) = 0;  // 1 entry, 2 waiting, 3 entry, 4 open
  FIELD(backgroundName, std::string);
  FIELD(eventCommonMenu, std::optional<EventCommonMenu>);
  FIELD(battleStartTime, int64_t) = 0;
  FIELD(endTime, int64_t) = 0;
  FIELD(jackUserStatus, std::optional<JackUserStatus>);
  FIELD(pickupTeamId, int64_t) = 0;
  FIELD(eventEndAnimation, std::optional<JackEventEndAnimation>);
  FIELD(eventTopBgm, std::string);
  RECORD_END
};

struct ReqJackCharacterSelect {
  RECORD(ReqJackCharacterSelect, NoBase)
  FIELD(selectCharacterId, int64_t) = 0;
  RECORD_END
};
struct ResJackCharacterSelect : BaseResponse {
  DEED(ResJackCharacterSelect, BaseResponse, "jack/characterselect")
  using Takes = ReqJackCharacterSelect;
  RECORD_END
};

struct JackTeamInfo {
  RECORD(JackTeamInfo, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(siteNum, int64_t) = 0;
  FIELD(bossPoint, int64_t) = 0;
  RECORD_END
};

struct JackPopular {
  RECORD(JackPopular, NoBase)
  FIELD(teamId, int64_t) = 0;
  FIELD(value, int64_t) = 0;
  RECORD_END
};

// linkedSites is not a FIELD and holds plain pointers that own nothing. If they point into
// siteInfoList, link the sites only once that list has its final size and place: growing it can
// leave the pointers dangling, and a copied SiteInfo still points at the old neighbours. Both
// methods read through these pointers, so none may be null.
struct SiteInfo {
  RECORD(SiteInfo, NoBase)
  FIELD(siteId, int64_t) = 0;
  FIELD(nowTeam, int64_t) = 0;  // 0: none
  FIELD(prevTeam, int64_t) = 0;
  FIELD(popularList, std::vector<JackPopular>);
  RECORD_END

  const JackSiteMaster* Master() const;
  // The sites joined to this one by a line of the map, which fills it in.
  std::vector<SiteInfo*> linkedSites;
  // Held together with every site around it: nobody can attack it.
  bool IsJacked() const;
  bool CanAttack(int64_t teamId) const;
};

// LastState belongs to the program, not to one object. Ask the questions below before
// UpdateLastState: once the current round and period are the last state, both comparisons give
// false.
struct JackEventInfoBase {
  RECORD(JackEventInfoBase, NoBase)
  FIELD(roundId, int64_t) = 0;
  FIELD(period, int64_t) = 0;
  RECORD_END

  // The state seen last, kept in the settings. Loading and keeping are defined with the event.
  static void Load();
  void UpdateLastState() const;
  static std::optional<JackEventInfoBase>& LastState();

  // True while no state is kept. In that case the two questions below are false, so a first visit
  // must be handled through this one.
  bool IsFirst() const { return !LastState(); }
  bool ShouldPlayAnimation() const;
  bool IsMapUpdated() const;
};

struct MessageInfo {
  RECORD(MessageInfo, NoBase)
  FIELD(fileName, std::string);
  FIELD(text, std::string);
  FIELD(time, int64_t) = 0;
  RECORD_END
};

// Adds the times and message of the map to the round and period, and inherits the comparison with
// the last state, which looks at those two alone.
struct JackEventInfo : JackEventInfoBase {
  RECORD(JackEventInfo, JackEventInfoBase)
  FIELD(maxRoundId, int64_t) = 0;
  FIELD(bossStartTime, int64_t) = 0;
  FIELD(bossEndTime, int64_t) = 0;
  FIELD(mapUpdateTime, int64_t) = 0;
  FIELD(roundEndTime, int64_t) = 0;
  FIELD(messageInfo, std::optional<MessageInfo>);
  RECORD_END
};

// Sites arrive without their links; until the map has filled them in, IsJacked and CanAttack give
// misleading answers.
struct ResJackMap : JackBaseResponse {
  RESPONSE(ResJackMap, JackBaseResponse, "jack/map")
  FIELD(siteInfoList, std::vector<SiteInfo>);
  FIELD(teamInfoList, std::vector<JackTeamInfo>);
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(guerrillaPoint, int64_t) = 0;
  FIELD(jackEventInfo, std::optional<JackEventInfo>);
  FIELD(teamId, int64_t) = 0;
  RECORD_END
};

struct JackBossInfo {
  RECORD(JackBossInfo, NoBase)
  FIELD(bossPartyId, int64_t) = 0;
  FIELD(difficulty, std::string);
  FIELD(rewardList, std::vector<RewardItem>);
  RECORD_END
};

struct ReqJackMapDetail {
  RECORD(ReqJackMapDetail, NoBase)
  FIELD(siteId, int64_t) = 0;
  RECORD_END
};
struct ResJackMapDetail : BaseResponse {
  RESPONSE(ResJackMapDetail, BaseResponse, "jack/map/detail")
  using Takes = ReqJackMapDetail;
  FIELD(popularList, std::vector<JackPopular>);
  FIELD(battleList, std::vector<JackBossInfo>);
  // Same name, different type: here it is the round and period of the jack event, while in
  // ResJackMap eventInfo is the general EventInfo and this data is called jackEventInfo.
  FIELD(eventInfo, std::optional<JackEventInfoBase>);
  FIELD(teamId, int64_t) = 0;
  FIELD(useResourceNum, int64_t) = 0;
  FIELD(guerrillaPoint, int64_t) = 0;
  FIELD(paidRate, int64_t) = 0;                 // of a battle that was prepared and not fought
  RECORD_END
};

// Serves for the enemy that was sent and, through CreateFromUserUnit, for a unit of the player, so
// both sides can be shown by the same code.
struct JackUnitInfo {
  RECORD(JackUnitInfo, NoBase)
  FIELD(hp, int64_t) = 0;
  FIELD(atk, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(cardId, int64_t) = 0;
  FIELD(teamId, int64_t) = 0;
  RECORD_END

  static JackUnitInfo CreateFromUserUnit(const UserUnitNetworkModel& unit);
};

struct ChangeCondition {
  RECORD(ChangeCondition, NoBase)
  FIELD(needMoney, int64_t) = 0;
  FIELD(remainNum, int64_t) = 0;
  RECORD_END
};

struct JackUserInfo {
  RECORD(JackUserInfo, NoBase)
  FIELD(winCount, int64_t) = 0;
  FIELD(loseCount, int64_t) = 0;
  // A present condition with needMoney 0 is a change without cost, which is not the same as having
  // no other opponent.
  FIELD(changeCondition, std::optional<ChangeCondition>);  // absent: no other opponent
  RECORD_END
};

// An opponent is a boss or another player, told apart by which of bossInfo and userInfo is
// present; the type itself does not exclude both or neither.
struct JackEnemyInfo {
  RECORD(JackEnemyInfo, NoBase)
  FIELD(enemyUnitInfo, std::optional<JackUnitInfo>);
  FIELD(bossInfo, std::optional<JackBossInfo>);
  FIELD(userInfo, std::optional<JackUserInfo>);
  RECORD_END
};

// resourceConsumeRate starts at 1, not 0. ReqJackBattleResult has its own copy, also starting at
// 1, so raising one does not raise the other.
struct ReqJackBattlePreparation {
  RECORD(ReqJackBattlePreparation, NoBase)
  FIELD(siteId, int64_t) = 0;
  FIELD(resourceConsumeRate, int64_t) = 1;
  RECORD_END
};
// UpdateEnemyInfo puts a changed opponent into the first entry and leaves the team, event and user
// status as they were, so the screen can go on with the same object.
struct ResJackBattleUserPreparation : BaseResponse {
  DEED(ResJackBattleUserPreparation, BaseResponse, "jack/battle/user/preparation")
  using Takes = ReqJackBattlePreparation;
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(teamId, int64_t) = 0;
  FIELD(enemyInfoList, std::vector<JackEnemyInfo>);
  FIELD(userStatus, std::optional<UserStatusForUseItem>);
  RECORD_END

  void UpdateEnemyInfo(JackEnemyInfo info);
};

// Inherits the fields, Takes and UpdateEnemyInfo, so code written for the player version accepts
// this one by reference.
struct ResJackBattleBossPreparation : ResJackBattleUserPreparation {
  RESPONSE(ResJackBattleBossPreparation, ResJackBattleUserPreparation, "jack/battle/boss/preparation")
  RECORD_END
};

struct UserStatusForJackUserChange {
  RECORD(UserStatusForJackUserChange, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

// Brings only the new opponent and the money, not a whole preparation. Check that enemyInfo is
// present, then hand it to UpdateEnemyInfo of the preparation already held.
struct ResJackBattleUserChange : BaseResponse {
  DEED(ResJackBattleUserChange, BaseResponse, "jack/battle/user/change")
  FIELD(enemyInfo, std::optional<JackEnemyInfo>);
  FIELD(userStatus, std::optional<UserStatusForJackUserChange>);
  RECORD_END
};

struct ReqJackBattleResult {
  RECORD(ReqJackBattleResult, NoBase)
  FIELD(atkItemId, int64_t) = 0;  // 0: none
  FIELD(hpItemId, int64_t) = 0;
  FIELD(useBoost, int32_t) = 0;
  // Picks the kind of battle: a bossPartyId from JackBossInfo means that boss. The boss result
  // inherits this request type, so the field must be filled to match the path used.
  FIELD(bossPartyId, int64_t) = 0;  // 0: another player
  FIELD(resourceConsumeRate, int64_t) = 1;
  RECORD_END
};
// Adds the event's points, wins and site to the result of an ordinary card battle, so code that
// handles ResCardBattleResult can handle this too.
struct ResJackBattleUserResult : ResCardBattleResult {
  RESPONSE(ResJackBattleUserResult, ResCardBattleResult, "jack/battle/user/result")
  using Takes = ReqJackBattleResult;
  FIELD(siteId, int64_t) = 0;
  FIELD(straightWins, int64_t) = 0;
  FIELD(numEventPoint, int64_t) = 0;
  FIELD(getEventPoint, int64_t) = 0;
  FIELD(numGuerrillaPoint, int64_t) = 0;
  FIELD(getGuerrillaPoint, int64_t) = 0;
  FIELD(teamId, int64_t) = 0;
  FIELD(eventInfo, std::optional<EventInfo>);
  RECORD_END
};

// Adds no fields; a new one in the player result appears here as well.
struct ResJackBattleBossResult : ResJackBattleUserResult {
  RESPONSE(ResJackBattleBossResult, ResJackBattleUserResult, "jack/battle/boss/result")
  RECORD_END
};

// Only the path is new; the contents come from ResLiveItemBase.
struct ResJackUseItem : ResLiveItemBase {
  RESPONSE(ResJackUseItem, ResLiveItemBase, "jack/item")
  RECORD_END
};

}

// Lists each response that has a path. JackBaseResponse has none and is left out, as are the
// requests and nested records.
DECLARE_RECORD(ResJackTop)
DECLARE_RECORD(ResJackCharacterSelect)
DECLARE_RECORD(ResJackMap)
DECLARE_RECORD(ResJackMapDetail)
DECLARE_RECORD(ResJackBattleUserPreparation)
DECLARE_RECORD(ResJackBattleBossPreparation)
DECLARE_RECORD(ResJackBattleUserChange)
DECLARE_RECORD(ResJackBattleUserResult)
DECLARE_RECORD(ResJackBattleBossResult)
DECLARE_RECORD(ResJackUseItem)
