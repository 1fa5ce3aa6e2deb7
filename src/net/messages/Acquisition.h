/*
 * Gathers the state that follows an operation into one Acquisition record, which a reply carries
 * and ReceiveData then passes on. The element records come first because std::optional needs a
 * complete type. Smaller status records serve replies that report only a few values, and
 * ResChangeCoinBase gives one of them to the replies derived from it. In Acquisition an empty
 * vector or map cannot be told from one that was left out, whereas userStatus and levelUpInfo can
 * be absent.
 */
#pragma once
// What the player holds after an operation: always new totals, never differences.
#include "Card.h"
#include "Declarations.h"
#include "Message.h"

namespace NetworkModel {

// The members are plain integers that start at 0, so a total that was not supplied looks like a
// real 0. Replies that report a few values use the narrower status records further down instead.
struct UserStatusForAcquisition {
  RECORD(UserStatusForAcquisition, NoBase)
  FIELD(money, int64_t) = 0;
  FIELD(coin, int64_t) = 0;
  FIELD(freeCoin, int64_t) = 0;
  FIELD(cardNum, int64_t) = 0;
  FIELD(maxCardNum, int64_t) = 0;
  FIELD(profileCardId, int64_t) = 0;
  FIELD(friendPoint, int64_t) = 0;
  FIELD(costumeTicket, int64_t) = 0;
  FIELD(level, int64_t) = 0;
  FIELD(exp, int64_t) = 0;
  FIELD(subExp, int64_t) = 0;
  FIELD(nextLvExp, int64_t) = 0;
  FIELD(charisma, int64_t) = 0;
  FIELD(maxCharisma, int64_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;
  FIELD(maxFriendNum, int64_t) = 0;
  RECORD_END
};

struct UserPointNetworkModel {
  RECORD(UserPointNetworkModel, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(ownNum, int64_t) = 0;
  RECORD_END
};

struct UserStockCardNetworkModel {
  RECORD(UserStockCardNetworkModel, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(num, int64_t) = 0;
  RECORD_END

  UserStockCardNetworkModel() = default;
  // Declaring this constructor removes the implicit default one, which is why that is declared as
  // well.
  UserStockCardNetworkModel(int64_t cardId, int64_t num) : cardId(cardId), num(num) {}
};

struct UserAcquiredCardNetworkModel {
  RECORD(UserAcquiredCardNetworkModel, NoBase)
  FIELD(leaderSkillId, int32_t) = 0;
  RECORD_END
};

struct UserItem {
  RECORD(UserItem, NoBase)
  FIELD(itemId, int64_t) = 0;
  FIELD(itemNum, int64_t) = 0;
  RECORD_END

  const ItemMaster* Master() const;
  // Overwrites the count rather than adding to it: with itemNum at 3, SetItemNumber(5) leaves 5,
  // not 8.
  void SetItemNumber(int64_t itemNumber) { itemNum = itemNumber; }
};

struct UserOrnamentBase {
  RECORD(UserOrnamentBase, NoBase)
  FIELD(ornamentId, int64_t) = 0;
  FIELD(userOrnamentId, int64_t) = 0;
  FIELD(slotPosition, int64_t) = 0;
  RECORD_END
};

// Copying one into a UserOrnamentBase drops characterId.
struct UserOrnament : UserOrnamentBase {
  RECORD(UserOrnament, UserOrnamentBase)
  FIELD(characterId, int64_t) = 0;
  RECORD_END
};

struct UserDress {
  RECORD(UserDress, NoBase)
  FIELD(dressId, int64_t) = 0;
  FIELD(num, int64_t) = 0;
  RECORD_END
};

struct HonorInfoNetworkModel {
  RECORD(HonorInfoNetworkModel, NoBase)
  FIELD(honorId, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  FIELD(characterId, int64_t) = 0;
  RECORD_END
};

// Holds only the old values; the new ones are level, charisma, maxCharisma and maxFriendNum in
// UserStatusForAcquisition. With beforeLevel 9 and level 10 the player rose from 9 to 10.
struct LevelUpInfoNetworkModel {
  RECORD(LevelUpInfoNetworkModel, NoBase)
  FIELD(beforeLevel, int64_t) = 0;
  FIELD(beforeCharisma, int64_t) = 0;
  FIELD(beforeMaxCharisma, int64_t) = 0;
  FIELD(beforeMaxFriend, int64_t) = 0;
  RECORD_END
};

struct Acquisition {
  RECORD(Acquisition, NoBase)
  FIELD(userStatus, std::optional<UserStatusForAcquisition>);
  FIELD(userPointList, std::vector<UserPointNetworkModel>);
  FIELD(userCardList, std::vector<UserCardNetworkModel>);
  FIELD(userStockCardList, std::vector<UserStockCardNetworkModel>);
  // Kept apart from userCardList, so code that looks for newly gained cards has to go through
  // both.
  FIELD(dormitoryUserCardList, std::vector<UserCardNetworkModel>);  // went straight into a dormitory
  // Keys are 32-bit while cardId in UserCardNetworkModel is 64-bit, so looking a card up here
  // needs a narrowing conversion.
  FIELD(acquiredCardList, OrderedMap<int32_t, UserAcquiredCardNetworkModel>);  // by card id
  FIELD(userItemList, std::vector<UserItem>);
  FIELD(userOrnamentList, std::vector<UserOrnament>);
  FIELD(userDressList, std::vector<UserDress>);
  FIELD(characters, OrderedMap<int32_t, CharacterNetworkModel>);  // by character id
  FIELD(levelUpInfo, std::optional<LevelUpInfoNetworkModel>);  // the values before a rise
  FIELD(userScenarios, OrderedMap<int64_t, int32_t>);  // by scenario id: 1 open, 2 read, 4 rewarded
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  FIELD(userHonorList, std::vector<HonorInfoNetworkModel>);
  RECORD_END

  // Hands everything to the player's stores. Defined with the player.
  void ReceiveData() const;
};

struct UserStatusForZenithCoinMain {
  RECORD(UserStatusForZenithCoinMain, NoBase)
  FIELD(coin, int64_t) = 0;
  FIELD(freeCoin, int64_t) = 0;
  RECORD_END
};

struct UserStatusForDormitoryMove {
  RECORD(UserStatusForDormitoryMove, NoBase)
  FIELD(cardNum, int64_t) = 0;
  RECORD_END
};

struct UserStatusForPointChange {
  RECORD(UserStatusForPointChange, NoBase)
  FIELD(charisma, int64_t) = 0;
  FIELD(maxCharisma, int64_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;
  RECORD_END
};

// Has no maxCharisma, unlike UserStatusForPointChange, so the maximum known so far has to be kept
// when this one is applied.
struct UserStatusForUseItem {
  RECORD(UserStatusForUseItem, NoBase)
  FIELD(charisma, int64_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;
  RECORD_END
};

// Base of what is paid in premium coin.
struct ResChangeCoinBase : BaseResponse {
  // Static members are inherited, so a derived reply declared with RESPONSE still has this value
  // unless it declares its own.
  static constexpr bool IsDeed = true;
  RECORD(ResChangeCoinBase, BaseResponse)
  FIELD(userStatus, std::optional<UserStatusForZenithCoinMain>);
  RECORD_END
};

// Copying one into a list of HonorInfoNetworkModel, such as userHonorList, loses isNew.
struct HonorRewardInfoNetworkModel : HonorInfoNetworkModel {
  RECORD(HonorRewardInfoNetworkModel, HonorInfoNetworkModel)
  FIELD(isNew, bool) = false;
  RECORD_END
};

}

// Each record of this header has a line here, bases included.
DECLARE_RECORD(UserStatusForAcquisition)
DECLARE_RECORD(UserPointNetworkModel)
DECLARE_RECORD(UserStockCardNetworkModel)
DECLARE_RECORD(UserAcquiredCardNetworkModel)
DECLARE_RECORD(UserItem)
DECLARE_RECORD(UserOrnamentBase)
DECLARE_RECORD(UserOrnament)
DECLARE_RECORD(UserDress)
DECLARE_RECORD(HonorInfoNetworkModel)
DECLARE_RECORD(LevelUpInfoNetworkModel)
DECLARE_RECORD(Acquisition)
DECLARE_RECORD(UserStatusForZenithCoinMain)
DECLARE_RECORD(UserStatusForDormitoryMove)
DECLARE_RECORD(UserStatusForPointChange)
DECLARE_RECORD(UserStatusForUseItem)
DECLARE_RECORD(ResChangeCoinBase)
DECLARE_RECORD(HonorRewardInfoNetworkModel)
