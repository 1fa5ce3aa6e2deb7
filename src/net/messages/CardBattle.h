/*
 * Describes the calls for card battles, for locking, selling and changing cards, and for
 * characters and dormitories. Each reply is bound to its path and, where the call takes
 * parameters, names the request record in Takes. Calls that act on what the player has are
 * declared with DEED and queries with RESPONSE; the two dormitory purchases also use RESPONSE but
 * get IsDeed from ResChangeCoinBase. Several replies bring back the changed cards or totals, from
 * which the caller can update its own copy.
 */
#pragma once
// Card battles, operations on cards, characters and dormitories.
#include "Acquisition.h"
#include "BattleResult.h"
#include "Card.h"
#include "EventInfo.h"
#include "Message.h"
#include "ResultScreens.h"
#include "Reward.h"

// The cards to lock and to unlock.
struct OneTypeCardLockStateRequestData {
  // Stands outside NetworkModel, hence the qualified Engine::NoBase.
  RECORD(OneTypeCardLockStateRequestData, Engine::NoBase)
  FIELD(type, int32_t) = 0;  // a LockType
  FIELD(list, std::vector<int64_t>);
  RECORD_END
};
// As its constructor has a default argument, it is also the default constructor, so even a request
// made from nothing holds a Lock and an Unlock group. Being explicit, it does not turn a vector of
// pairs silently into a request.
struct CardLockStateRequestData {
  MEMBER_ENUMERATION(LockType, int32_t, Lock = 1, Unlock = 2)
  RECORD(CardLockStateRequestData, Engine::NoBase)
  FIELD(lockInfos, std::vector<OneTypeCardLockStateRequestData>);
  RECORD_END
  explicit CardLockStateRequestData(const std::vector<std::pair<int64_t, bool>>& idToLockState = {});
};

namespace NetworkModel {

struct ResCardBattle : BaseResponse {
  RESPONSE(ResCardBattle, BaseResponse, "card/battle")
  FIELD(legendBossProgressList, OrderedMap<int32_t, BattleProgress>);  // by battle area
  FIELD(dailyCampaignRate, int64_t) = 0;
  FIELD(trainingCampaignList, std::vector<TrainingCampaignNetworkModel>);
  RECORD_END
};

struct ReqCardBattleResult {
  RECORD(ReqCardBattleResult, NoBase)
  FIELD(enemy, int64_t) = 0;
  // Starts at 1, not 0, so a caller that sets only enemy still asks for a boost of 1.
  FIELD(boost, int64_t) = 1;
  RECORD_END
};
// battle is the record for playback, whereas acquisition holds what ReceiveData hands to the
// stores. Both are optional and have to be tested separately.
struct ResCardBattleResult : BaseResponse {
  DEED(ResCardBattleResult, BaseResponse, "card/battle/result")
  using Takes = ReqCardBattleResult;
  FIELD(battle, std::optional<BattleResult>);
  FIELD(legendBossProgressList, OrderedMap<int32_t, BattleProgress>);  // by battle area
  FIELD(dailyCampaignRate, int64_t) = 0;
  FIELD(transition, std::vector<BattleResultUiType>);
  FIELD(reward, std::optional<BattleResultReward>);
  FIELD(map, std::optional<ResultMapNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(trainingCampaignList, std::vector<TrainingCampaignNetworkModel>);
  FIELD(featureReleases, std::vector<FeatureReleaseNetworkModel>);
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(aura, std::optional<ResultAuraStatusNetworkModel>);
  FIELD(intimate, std::vector<IntimateRewardNetworkModel>);
  RECORD_END
};

struct ResCardIds : BaseResponse {
  RESPONSE(ResCardIds, BaseResponse, "card/ids")
  FIELD(userCardIds, std::vector<int64_t>);
  RECORD_END
};

// One request can lock some cards and unlock others, as the wrapped document has a group for each.
struct ReqCardLock {
  RECORD(ReqCardLock, NoBase)
  FIELD(initFlag, int32_t) = 0;
  FIELD(json, Base64Document<CardLockStateRequestData>);
  RECORD_END
};
struct ResCardLock : BaseResponse {
  DEED(ResCardLock, BaseResponse, "card/lock")
  using Takes = ReqCardLock;
  FIELD(userCardList, std::vector<UserCardNetworkModel>);
  RECORD_END
};

// Single cards are named by the id of the owned copy, stock cards by card id and count, so the two
// members use different ids. Both are optional, which lets the unused one be left out instead of
// being sent empty.
struct ReqCardSell {
  RECORD(ReqCardSell, NoBase)
  FIELD(useUserCardId, std::optional<std::vector<int64_t>>);  // either these
  FIELD(useUserStockCardInfo, std::optional<Base64Document<UserStockCardRequestParameter>>);  // or these
  RECORD_END
};
struct ResCardSell : BaseResponse {
  DEED(ResCardSell, BaseResponse, "card/sell")
  using Takes = ReqCardSell;
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

struct ReqCardSkill {
  RECORD(ReqCardSkill, NoBase)
  FIELD(userCardId, int64_t) = 0;
  FIELD(skillId, int32_t) = 0;
  RECORD_END
};
struct ResCardSkill : BaseResponse {
  DEED(ResCardSkill, BaseResponse, "card/skill")
  using Takes = ReqCardSkill;
  // The request names the owned card by userCardId, but these keys are card ids, so the id that
  // was sent cannot be used to find the entry.
  FIELD(acquiredCardList, OrderedMap<int32_t, UserAcquiredCardNetworkModel>);  // by card id
  RECORD_END
};

struct ReqCardSurface {
  RECORD(ReqCardSurface, NoBase)
  FIELD(userCardId, int64_t) = 0;
  RECORD_END
};
// The request says which card but not which picture; the outcome is read from surfaceCardId in the
// returned userCard.
struct ResCardSurface : BaseResponse {
  DEED(ResCardSurface, BaseResponse, "card/surface")
  using Takes = ReqCardSurface;
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END
};

struct ResCharacter : BaseResponse {
  RESPONSE(ResCharacter, BaseResponse, "character")
  FIELD(list, OrderedMap<int32_t, CharacterNetworkModel>);  // by character id
  FIELD(status, std::optional<AuraStatusNetworkModel>);
  RECORD_END
};

struct ResIdolTop : BaseResponse {
  RESPONSE(ResIdolTop, BaseResponse, "idol/top")
  FIELD(characterImage, std::string);
  FIELD(dialogs, std::vector<std::string>);
  FIELD(characterNotify, bool) = false;
  RECORD_END
};

struct DormitoryInfoNetworkModel {
  RECORD(DormitoryInfoNetworkModel, NoBase)
  FIELD(userDormitoryId, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(cardNum, int64_t) = 0;
  FIELD(maxNum, int64_t) = 0;
  FIELD(price, int64_t) = 0;
  RECORD_END
};

struct ResDormitoryList : BaseResponse {
  RESPONSE(ResDormitoryList, BaseResponse, "dormitory/list")
  FIELD(dormitoryInfoList, std::vector<DormitoryInfoNetworkModel>);
  RECORD_END
};

// Shared by dormitory/main and dormitory/extend, so a field added here goes into both requests.
struct ReqUserDormitory {
  RECORD(ReqUserDormitory, NoBase)
  FIELD(userDormitoryId, int64_t) = 0;
  RECORD_END
};
// Has no cardNum, unlike DormitoryInfoNetworkModel; the number of cards is the length of
// dormitoryCardList.
struct ResDormitoryMain : BaseResponse {
  RESPONSE(ResDormitoryMain, BaseResponse, "dormitory/main")
  using Takes = ReqUserDormitory;
  FIELD(name, std::string);
  FIELD(maxNum, int64_t) = 0;
  FIELD(dormitoryCardList, std::vector<UserCardNetworkModel>);
  RECORD_END
};

// The field ends in ID here but in Id in ReqUserDormitory and in the reply, so the records cannot
// be exchanged without changing the code that fills them.
struct ReqDormitoryAdd {
  RECORD(ReqDormitoryAdd, NoBase)
  FIELD(userDormitoryID, int64_t) = 0;
  RECORD_END
};
struct ResDormitoryAdd : ResChangeCoinBase {
  RESPONSE(ResDormitoryAdd, ResChangeCoinBase, "dormitory/add")
  using Takes = ReqDormitoryAdd;
  FIELD(userDormitoryId, int64_t) = 0;
  FIELD(price, int64_t) = 0;
  RECORD_END
};

// Adds no dormitory id, so the caller has to remember which one it asked to extend. The new coin
// totals are in the inherited userStatus.
struct ResDormitoryExtend : ResChangeCoinBase {
  RESPONSE(ResDormitoryExtend, ResChangeCoinBase, "dormitory/extend")
  using Takes = ReqUserDormitory;
  FIELD(maxNum, int64_t) = 0;
  FIELD(price, int64_t) = 0;
  RECORD_END
};

// One source and one destination serve the whole list, so cards from two dormitories need two
// requests. With from 0, to 12 and userCardId holding 5 and 9, both cards leave the main roster
// for dormitory 12.
struct ReqDormitoryMove {
  RECORD(ReqDormitoryMove, NoBase)
  FIELD(from, int64_t) = 0;  // 0: the main roster
  FIELD(to, int64_t) = 0;
  FIELD(userCardId, std::vector<int64_t>);
  RECORD_END
};
struct ResDormitoryMove : BaseResponse {
  DEED(ResDormitoryMove, BaseResponse, "dormitory/move")
  using Takes = ReqDormitoryMove;
  FIELD(userCardList, std::vector<UserCardNetworkModel>);
  // Carries cardNum alone, so the other totals the player has must be left as they are.
  FIELD(userStatus, std::optional<UserStatusForDormitoryMove>);
  RECORD_END
};

struct ReqDormitoryRename {
  RECORD(ReqDormitoryRename, NoBase)
  FIELD(userDormitoryId, int64_t) = 0;
  FIELD(name, std::string);
  RECORD_END
};
// Adds no fields, so the new name does not come back here and has to be taken from the request.
struct ResDormitoryRename : BaseResponse {
  DEED(ResDormitoryRename, BaseResponse, "dormitory/rename")
  using Takes = ReqDormitoryRename;
  RECORD_END
};

}

// Each reply listed here has its DEFINE_MESSAGE in CardBattle.cpp, and a new one needs both lines.
DECLARE_RECORD(ResCardBattle)
DECLARE_RECORD(ResCardBattleResult)
DECLARE_RECORD(ResCardIds)
DECLARE_RECORD(ResCardLock)
DECLARE_RECORD(ResCardSell)
DECLARE_RECORD(ResCardSkill)
DECLARE_RECORD(ResCardSurface)
DECLARE_RECORD(ResCharacter)
DECLARE_RECORD(ResIdolTop)
DECLARE_RECORD(ResDormitoryList)
DECLARE_RECORD(ResDormitoryMain)
DECLARE_RECORD(ResDormitoryAdd)
DECLARE_RECORD(ResDormitoryExtend)
DECLARE_RECORD(ResDormitoryMove)
DECLARE_RECORD(ResDormitoryRename)
