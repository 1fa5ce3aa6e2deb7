/*
 * Describes what client and server exchange about the present box, gift halls, items and random
 * rewards. A Req struct holds the parameters of a call and a Res struct its answer; the Res names
 * the path and, where there are parameters, points to its Req through the alias Takes. Shapes that
 * several messages need are put in a base, such as UserPresent or IGiftHallResponse. The structs
 * stand in the order of their use, because a member of type std::optional needs its element type
 * complete. The lines at the end repeat the responses outside the namespace.
 */
#pragma once
// Present boxes, gift halls and items.
#include "Acquisition.h"
#include "CardBattle.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct CardInfo {
  RECORD(CardInfo, NoBase)
  FIELD(sparkleTime, int32_t) = 0;
  // Optional, so that a level that was left out differs from a 0 that was sent. The reader has to
  // put in the 1 itself, as with value_or(1).
  FIELD(level, std::optional<int32_t>);  // absent: 1
  RECORD_END
};

// Base of InterimPresent and MovedPresentList, so a field added here turns up in those two and in
// the lists that hold them.
struct UserPresent {
  RECORD(UserPresent, NoBase)
  FIELD(userPresentId, int64_t) = 0;
  FIELD(presentType, int64_t) = 0;
  FIELD(presentId, int64_t) = 0;
  FIELD(presentNum, int64_t) = 0;
  FIELD(message, std::string);
  FIELD(cardInfo, std::optional<CardInfo>);
  FIELD(presentedAt, int64_t) = 0;
  RECORD_END
};

// Must be received before its deadline.
struct InterimPresent : UserPresent {
  RECORD(InterimPresent, UserPresent)
  FIELD(receiveDeadline, int64_t) = 0;
  RECORD_END
};

struct UserStatusForPresentMain {
  RECORD(UserStatusForPresentMain, NoBase)
  FIELD(friendPoint, int64_t) = 0;
  RECORD_END
};

struct ReqPresentBox {
  RECORD(ReqPresentBox, NoBase)
  FIELD(destinationDormitoryId, int64_t) = 0;
  RECORD_END
};
struct ResPresentBox : BaseResponse {
  RESPONSE(ResPresentBox, BaseResponse, "present/main")
  using Takes = ReqPresentBox;
  FIELD(userPresentList, std::vector<UserPresent>);
  // A list of its own, since its entries also carry the deadline that UserPresent lacks.
  FIELD(interimPresentList, std::vector<InterimPresent>);
  FIELD(userStatus, std::optional<UserStatusForPresentMain>);
  FIELD(dormitoryInfo, std::optional<DormitoryInfoNetworkModel>);
  RECORD_END
};

// One present in spite of its name; the list is ResPresentResult::movedPresentList. It has two
// ids: with userPresentId 70 and interimUserPresentId 12, interim present 12 is now present 70 of
// the normal box.
struct MovedPresentList : UserPresent {
  RECORD(MovedPresentList, UserPresent)
  FIELD(interimUserPresentId, int64_t) = 0;
  RECORD_END
};

// One call can take several presents, as userPresentId is a vector in spite of its singular name.
struct ReqPresentResult {
  RECORD(ReqPresentResult, NoBase)
  FIELD(userPresentId, std::vector<int64_t>);
  FIELD(latestUserPresentId, int64_t) = 0;  // that the device has
  FIELD(latestInterimUserPresentId, int64_t) = 0;
  FIELD(sceneType, int32_t) = 0;  // 1: the box of those that wait
  FIELD(cardDestinationId, int64_t) = 0;  // 0: the main roster
  FIELD(sellFlg, int32_t) = 0;
  RECORD_END
};
// A list of changes, where ResPresentBox brings the whole box. A device that holds presents 5, 6
// and 7 and gets userPresentIdList {6} keeps 5 and 7, then adds what the moved and additional
// lists bring.
struct ResPresentResult : BaseResponse {
  DEED(ResPresentResult, BaseResponse, "present/result")
  using Takes = ReqPresentResult;
  FIELD(resultMessage, std::string);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(userPresentIdList, std::vector<int64_t>);  // left the box
  FIELD(interimPresentNum, int64_t) = 0;
  FIELD(movedPresentList, std::vector<MovedPresentList>);  // from the interim box into the normal one
  FIELD(additionalPresentList, std::vector<UserPresent>);
  FIELD(additionalInterimPresentList, std::vector<InterimPresent>);
  RECORD_END
};

struct GiftHallCharacterImageInfoNetworkModel {
  RECORD(GiftHallCharacterImageInfoNetworkModel, NoBase)
  FIELD(fileName, std::string);
  FIELD(posX, float) = 0;
  FIELD(posY, float) = 0;
  RECORD_END
};

struct GiftInfoNetworkModel {
  RECORD(GiftInfoNetworkModel, NoBase)
  FIELD(itemId, int64_t) = 0;
  FIELD(confirmMessage, std::string);
  FIELD(description, std::string);
  FIELD(price, std::optional<ResourceInfo>);
  FIELD(current, int32_t) = 0;
  FIELD(max, int32_t) = 0;
  FIELD(url, std::string);
  RECORD_END
};

// A hall as it stands: what entering and giving both answer.
struct IGiftHallResponse : BaseResponse {
  // Has no path of its own, as it is no message by itself; the two responses derived from it bring
  // theirs.
  RECORD(IGiftHallResponse, BaseResponse)
  FIELD(bgm, std::string);
  FIELD(bgImage, std::string);
  FIELD(charaImageInfo, std::optional<GiftHallCharacterImageInfoNetworkModel>);
  FIELD(charaVoiceIds, std::vector<int64_t>);
  FIELD(giftInfo, std::optional<GiftInfoNetworkModel>);
  FIELD(ownResources, std::vector<ResourceInfo>);
  FIELD(shareMessage, std::string);
  RECORD_END
};

struct ReqGiftHall {
  // The one unsigned id in this header, so comparing it with an int64_t id mixes signs.
  RECORD(ReqGiftHall, NoBase)
  FIELD(hallId, uint64_t) = 0;
  RECORD_END
};
struct ResGiftHallIndex : IGiftHallResponse {
  RESPONSE(ResGiftHallIndex, IGiftHallResponse, "gifthall/index")
  using Takes = ReqGiftHall;
  RECORD_END
};

// Brings the hall's fields again after the gift, so the screen can be brought up to date without
// another call of gifthall/index.
struct ResGiftHallGift : IGiftHallResponse {
  DEED(ResGiftHallGift, IGiftHallResponse, "gifthall/gift")
  using Takes = ReqGiftHall;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(thanksVoiceId, std::optional<int64_t>);
  FIELD(rewards, std::vector<ResourceInfo>);  // return presents
  RECORD_END
};

struct ResItemMain : BaseResponse {
  RESPONSE(ResItemMain, BaseResponse, "item/main")
  FIELD(userItemList, std::vector<UserItem>);
  RECORD_END
};

struct ResUseItem : BaseResponse {
  DEED(ResUseItem, BaseResponse, "item/result")
  using Takes = ReqUseItem;
  FIELD(userStatus, std::optional<UserStatusForUseItem>);
  FIELD(userItem, std::optional<UserItem>);
  // A count of 0 is a real answer here, so test whether the value is present, not whether it
  // differs from 0.
  FIELD(legendPlayableCount, std::optional<int64_t>);  // for items that restore such plays
  RECORD_END
};

struct ReqItemSell {
  RECORD(ReqItemSell, NoBase)
  FIELD(itemId, int64_t) = 0;
  FIELD(useNum, int64_t) = 0;
  RECORD_END
};
struct ResItemSell : BaseResponse {
  DEED(ResItemSell, BaseResponse, "item/sell")
  using Takes = ReqItemSell;
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

struct ReqItemExpiration {
  RECORD(ReqItemExpiration, NoBase)
  FIELD(itemId, int64_t) = 0;
  RECORD_END
};
struct ResItemExpiration : BaseResponse {
  RESPONSE(ResItemExpiration, BaseResponse, "item/expiration")
  using Takes = ReqItemExpiration;
  FIELD(expireTime, int32_t) = 0;
  RECORD_END
};

struct ReqRandomRewardMain {
  RECORD(ReqRandomRewardMain, NoBase)
  FIELD(rewardTableId, int64_t) = 0;
  RECORD_END
};
struct ResRandomRewardMain : BaseResponse {
  RESPONSE(ResRandomRewardMain, BaseResponse, "randomreward/main")
  using Takes = ReqRandomRewardMain;
  FIELD(rewardList, std::vector<RewardItem>);
  RECORD_END
};

}

// These stand after the namespace is closed. A new response needs its line here and another in
// Present.cpp.
DECLARE_RECORD(ResPresentBox)
DECLARE_RECORD(ResPresentResult)
DECLARE_RECORD(ResGiftHallIndex)
DECLARE_RECORD(ResGiftHallGift)
DECLARE_RECORD(ResItemMain)
DECLARE_RECORD(ResUseItem)
DECLARE_RECORD(ResItemSell)
DECLARE_RECORD(ResItemExpiration)
DECLARE_RECORD(ResRandomRewardMain)
