/*
 * Splits the player's state over six replies with paths under sync/. ResSyncOther is the broad one
 * and mixes status, units, items and honors, while the others each keep to one subject. No reply
 * contains another, so the state is whole only once each has been fetched. None names a request
 * record with Takes.
 */
#pragma once
// The whole state of the player, fetched at login.
#include "Account.h"
#include "Acquisition.h"
#include "Card.h"
#include "Message.h"
#include "Reward.h"
#include "Unit.h"
#include "UserStatus.h"

namespace NetworkModel {

struct TermInfo {
  RECORD(TermInfo, NoBase)
  FIELD(description, std::string);
  FIELD(revisionDescription, std::string);
  FIELD(revision, int32_t) = 0;
  FIELD(url, std::string);
  RECORD_END
};

// Unlike ResRewardData, this has no amount, and its type and id are 32 bits wide, so a 64-bit
// reward id has to be narrowed to be compared or stored here.
struct ShopRewardNetworkModel {
  RECORD(ShopRewardNetworkModel, NoBase)
  FIELD(rewardType, int32_t) = 0;
  FIELD(rewardId, int32_t) = 0;
  RECORD_END
};

struct ResSyncOther : BaseResponse {
  RESPONSE(ResSyncOther, BaseResponse, "sync/other")
  FIELD(userStatus, std::optional<UserStatus>);
  FIELD(userCardIntimate, std::vector<IntimateNetworkModel>);
  FIELD(userUnitList, std::vector<UserUnitNetworkModel>);
  // An absent list and an empty one are two cases: only the absent one stands for a single empty
  // unit. Replacing it with an empty vector would lose that unit. The same holds for the medley
  // units below.
  FIELD(userEventUnitList, std::optional<std::vector<UserEventUnitNetworkModel>>);  // absent: one empty unit
  FIELD(userMedleyUnitList, std::optional<std::vector<UserMedleyUnitNetworkModel>>);  // absent: one empty unit
  FIELD(userItemList, std::vector<UserItem>);
  FIELD(charismaRecoverySecond, int64_t) = 0;
  FIELD(deleteFirstViewList, std::vector<int64_t>);  // help to be shown again
  FIELD(downloadConfig, std::optional<DownloadConfig>);
  FIELD(userOrnamentList, std::vector<UserOrnament>);
  FIELD(auraCharacterList, std::vector<CharacterNetworkModel>);
  FIELD(userDressList, std::vector<UserDress>);
  FIELD(termInfo, std::optional<TermInfo>);
  FIELD(userStockCardList, std::vector<UserStockCardNetworkModel>);
  FIELD(auraStatus, std::optional<AuraStatusNetworkModel>);
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  FIELD(acquiredCardList, OrderedMap<int32_t, UserAcquiredCardNetworkModel>);  // by card id
  FIELD(shopRewards, std::vector<ShopRewardNetworkModel>);
  FIELD(userPointList, std::vector<UserPointNetworkModel>);
  FIELD(userHonorList, std::vector<HonorInfoNetworkModel>);
  RECORD_END
};

// The string has to be decoded from Base64 before it can be parsed; as received it is not JSON
// text.
struct ResSyncOption : BaseResponse {
  RESPONSE(ResSyncOption, BaseResponse, "sync/option")
  FIELD(json, std::string);  // Base64
  RECORD_END
};

struct ResSyncCard : BaseResponse {
  RESPONSE(ResSyncCard, BaseResponse, "sync/card")
  FIELD(userCardList, std::vector<UserCardNetworkModel>);
  RECORD_END
};

// The states of userScenarios skip 3, so compare with the listed values instead of counting up by
// one from open to rewarded.
struct ResSyncScenario : BaseResponse {
  RESPONSE(ResSyncScenario, BaseResponse, "sync/scenario")
  FIELD(userScenarios, OrderedMap<int64_t, int32_t>);  // by scenario id: 1 open, 2 read, 4 rewarded
  // Layer 12 with episode category 3 has the key 12 * 100 + 3 = 1203. Categories must stay below
  // 100, or two pairs could share a key: layer 12 with category 103 would give 1303, the same as
  // layer 13 with category 3.
  FIELD(userScenarioLayers, OrderedMap<int64_t, bool>);  // by layer id * 100 + episode category
  FIELD(userBookmarks, std::vector<UserBookmarkNetworkModel>);
  RECORD_END
};

// The outer key is the music id and the inner one the difficulty. Either may be missing, so look
// up in two steps and check each.
struct ResSyncMusic : BaseResponse {
  RESPONSE(ResSyncMusic, BaseResponse, "sync/music")
  FIELD(music, OrderedMap<int32_t, OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>>);  // by music id and difficulty
  RECORD_END
};

// One pair of atk and hp applies to all ids in idList, whereas the card bonuses have a pair for
// each card id.
struct CharacterStatusBonusInfoNetworkModel {
  RECORD(CharacterStatusBonusInfoNetworkModel, NoBase)
  FIELD(idList, std::vector<int32_t>);
  FIELD(atk, float) = 0;
  FIELD(hp, float) = 0;
  RECORD_END
};

struct CardStatusBonusInfoNetworkModel {
  RECORD(CardStatusBonusInfoNetworkModel, NoBase)
  FIELD(atk, float) = 0;
  FIELD(hp, float) = 0;
  RECORD_END
};

struct RarityStatusBonusInfoNetworkModel {
  RECORD(RarityStatusBonusInfoNetworkModel, NoBase)
  FIELD(rarityId, int32_t) = 0;
  FIELD(star, bool) = false;
  FIELD(atk, float) = 0;
  FIELD(hp, float) = 0;
  RECORD_END
};

struct StatusBonusNetworkModel {
  RECORD(StatusBonusNetworkModel, NoBase)
  FIELD(character, std::optional<CharacterStatusBonusInfoNetworkModel>);
  FIELD(card, OrderedMap<int32_t, CardStatusBonusInfoNetworkModel>);  // by card id
  // A list, not a map like card. Each entry has a star flag beside its rarityId, so a search by
  // rarityId alone leaves part of the entry's condition unread.
  FIELD(rarity, std::vector<RarityStatusBonusInfoNetworkModel>);
  RECORD_END
};

// The bonus may be absent as a whole. When it is present, its character part may still be absent,
// while card and rarity are then simply empty containers.
struct ResSyncEvent : BaseResponse {
  RESPONSE(ResSyncEvent, BaseResponse, "sync/event")
  FIELD(eventType, int32_t) = 0;
  FIELD(statusBonusInfo, std::optional<StatusBonusNetworkModel>);
  RECORD_END
};

}

DECLARE_RECORD(ResSyncOther)
DECLARE_RECORD(ResSyncOption)
DECLARE_RECORD(ResSyncCard)
DECLARE_RECORD(ResSyncScenario)
DECLARE_RECORD(ResSyncMusic)
DECLARE_RECORD(ResSyncEvent)
