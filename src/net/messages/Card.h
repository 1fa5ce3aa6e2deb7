/*
 * Describes owned cards with their gauges, the state of each character, and the records that spend
 * items or stock cards. An owned card is named by userCardId and its kind by cardId, and the two
 * are not interchangeable. Intimate and potential gauges share a shape: a record for a card group
 * holds a list of gauges, each with an id and a value. Replies elsewhere embed these records,
 * while some of the request records have constructors that fill them from the caller's ids and
 * counts.
 */
#pragma once
// Owned cards, characters, and what ties cards to the player.
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct IntimateGaugeNetworkModel {
  RECORD(IntimateGaugeNetworkModel, NoBase)
  FIELD(intimateGaugeId, int64_t) = 0;
  FIELD(intimatePoint, int64_t) = 0;
  RECORD_END
};

struct IntimateNetworkModel {
  RECORD(IntimateNetworkModel, NoBase)
  FIELD(cardGroupId, int64_t) = 0;
  FIELD(intimateGaugeList, std::vector<IntimateGaugeNetworkModel>);
  RECORD_END
};

// Two copies of one card share cardId and differ in userCardId: copies 7 and 8 may both have
// cardId 100. intimate and surfaceCardId may be absent, which has to be tested before they are
// read.
struct UserCardNetworkModel {
  RECORD(UserCardNetworkModel, NoBase)
  FIELD(userCardId, int64_t) = 0;
  FIELD(cardId, int64_t) = 0;
  FIELD(level, int64_t) = 0;
  FIELD(exp, int64_t) = 0;
  FIELD(sparkleExpList, std::vector<int64_t>);
  FIELD(intimate, std::optional<IntimateNetworkModel>);
  FIELD(surfaceCardId, std::optional<int64_t>);  // the card whose picture this one shows
  FIELD(createTime, int64_t) = 0;
  FIELD(isLocked, bool) = false;
  RECORD_END
};

// The gain itself is not stored. With beforeIntimatePoint 30 and an inherited intimatePoint of 45
// it is 15, worked out in 64 bits because the inherited field is the wider one.
struct IntimatePointDiffNetworkModel : IntimateGaugeNetworkModel {
  RECORD(IntimatePointDiffNetworkModel, IntimateGaugeNetworkModel)
  FIELD(beforeIntimatePoint, int32_t) = 0;
  RECORD_END
};

struct IntimateRewardNetworkModel {
  RECORD(IntimateRewardNetworkModel, NoBase)
  FIELD(team, int32_t) = 0;
  FIELD(group, int32_t) = 0;
  FIELD(position, int32_t) = 0;
  FIELD(userCardId, int64_t) = 0;
  FIELD(intimatePointList, std::vector<IntimatePointDiffNetworkModel>);
  FIELD(getRewardList, std::vector<RewardItem>);
  RECORD_END
};

// May hold only what changed: absent members keep the local values.
struct CharacterNetworkModel {
  RECORD(CharacterNetworkModel, NoBase)
  FIELD(characterId, int32_t) = 0;
  // Unlike the optional members, isLock and slot cannot show that they were left out: unset they
  // read as false and 0.
  FIELD(isLock, bool) = false;
  FIELD(slot, int32_t) = 0;  // number of ornament slots
  FIELD(ornamentBonusHp, std::optional<int32_t>);
  FIELD(ornamentBonusAtk, std::optional<int32_t>);
  FIELD(auraPoint, std::optional<int32_t>);
  FIELD(auraLevel, std::optional<int32_t>);
  FIELD(auraLevelBonusHp, std::optional<int32_t>);
  FIELD(auraLevelBonusAtk, std::optional<int32_t>);
  FIELD(cardKinds, std::optional<int32_t>);
  // An absent list and an empty one mean different things: only the absent one keeps the local
  // ids, so a merge has to test the optional and not the length.
  FIELD(acquiredFacialImageIds, std::optional<std::vector<int32_t>>);
  FIELD(acquiredCardKinds, std::optional<int32_t>);
  FIELD(intimateMaxCounts, std::optional<int32_t>);
  FIELD(achievedIntimateMaxList, std::optional<OrderedMap<int32_t, OrderedMap<int32_t, int32_t>>>);
  FIELD(achievedIntimateMaxCounts, std::optional<int32_t>);
  FIELD(mails, std::optional<int32_t>);
  FIELD(acquiredMails, std::optional<int32_t>);
  FIELD(newAcquiredMails, std::optional<int32_t>);
  FIELD(fitDresses, std::optional<int32_t>);
  FIELD(acquiredFitDressIds, std::optional<std::vector<int32_t>>);
  FIELD(acquiredFitDresses, std::optional<int32_t>);
  FIELD(episodes, std::optional<int32_t>);
  FIELD(releasedEpisodes, std::optional<int32_t>);
  FIELD(newReleasedEpisodes, std::optional<int32_t>);
  RECORD_END
};

struct AuraStatusNetworkModel {
  RECORD(AuraStatusNetworkModel, NoBase)
  FIELD(totalLevel, int32_t) = 0;
  FIELD(totalPoint, int32_t) = 0;
  RECORD_END
};

// The characters are CharacterNetworkModel records, so the rule about absent members holds for
// each of them here too.
struct ResultAuraStatusNetworkModel {
  RECORD(ResultAuraStatusNetworkModel, NoBase)
  FIELD(characters, OrderedMap<int32_t, CharacterNetworkModel>);  // by character id
  FIELD(user, std::optional<AuraStatusNetworkModel>);
  FIELD(rewardList, std::vector<RewardItem>);
  RECORD_END
};

struct PotentialGaugeNetworkModel {
  RECORD(PotentialGaugeNetworkModel, NoBase)
  FIELD(gaugeId, int64_t) = 0;
  FIELD(potential, int64_t) = 0;
  RECORD_END
};

struct PotentialNetworkModel {
  RECORD(PotentialNetworkModel, NoBase)
  FIELD(cardGroupId, int64_t) = 0;
  FIELD(potentialList, std::vector<PotentialGaugeNetworkModel>);
  RECORD_END
};

// itemId and cardId are both optional so that an entry can name either an item or a card as what
// is used up. The record does not check that exactly one is set; that is left to whoever fills it.
struct PotentialGaugeConsumeInfoBase {
  RECORD(PotentialGaugeConsumeInfoBase, NoBase)
  FIELD(gaugeId, int64_t) = 0;
  FIELD(itemId, std::optional<int64_t>);
  FIELD(cardId, std::optional<int64_t>);
  FIELD(useNum, int64_t) = 0;
  RECORD_END

  PotentialGaugeConsumeInfoBase() = default;
  PotentialGaugeConsumeInfoBase(int64_t gaugeId, std::optional<int64_t> itemId, std::optional<int64_t> cardId, int64_t useNum)
    : gaugeId(gaugeId), itemId(itemId), cardId(cardId), useNum(useNum) {}
};

// Has no fields of its own, which matters because consumeInfo stores base records by value: an
// item entry added there is cut down to its base, and a field declared here would be lost.
struct PotentialItemConsumeInfo : PotentialGaugeConsumeInfoBase {
  RECORD(PotentialItemConsumeInfo, PotentialGaugeConsumeInfoBase)
  RECORD_END

  PotentialItemConsumeInfo() = default;
  // itemId is a plain integer here, so an item entry cannot be built without one; the {} leaves
  // cardId empty.
  PotentialItemConsumeInfo(int64_t gaugeId, int64_t itemId, int64_t useNum) : PotentialGaugeConsumeInfoBase(gaugeId, itemId, {}, useNum) {}
};

struct PotentialGaugeRequestParameter {
  RECORD(PotentialGaugeRequestParameter, NoBase)
  FIELD(consumeInfo, std::vector<PotentialGaugeConsumeInfoBase>);
  RECORD_END
};

// Has to stay an aggregate, since UserStockCardRequestParameter fills it with designated
// initializers; a constructor declared here would stop that from compiling. The initializers must
// also follow the order of the fields.
struct UserStockCardRequestData {
  RECORD(UserStockCardRequestData, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(useNum, int64_t) = 0;
  RECORD_END
};

struct UserStockCardRequestParameter {
  RECORD(UserStockCardRequestParameter, NoBase)
  FIELD(userStockCardList, std::vector<UserStockCardRequestData>);
  RECORD_END

  UserStockCardRequestParameter() = default;
  // Makes one entry per map key, so a card id does not occur twice. Counts are passed on as they
  // are, a 0 included: 100 with 2 and 205 with 1 become two entries. Being explicit, it keeps a
  // map from turning silently into a request.
  explicit UserStockCardRequestParameter(const OrderedMap<int64_t, int64_t>& counts) {
    for (auto& [cardId, useNum] : counts) userStockCardList.push_back({.cardId = cardId, .useNum = useNum});
  }
};

}

// Matches the DEFINE_RECORD lines in Card.cpp name for name.
DECLARE_RECORD(IntimateGaugeNetworkModel)
DECLARE_RECORD(IntimateNetworkModel)
DECLARE_RECORD(UserCardNetworkModel)
DECLARE_RECORD(IntimatePointDiffNetworkModel)
DECLARE_RECORD(IntimateRewardNetworkModel)
DECLARE_RECORD(CharacterNetworkModel)
DECLARE_RECORD(AuraStatusNetworkModel)
DECLARE_RECORD(ResultAuraStatusNetworkModel)
DECLARE_RECORD(PotentialGaugeNetworkModel)
DECLARE_RECORD(PotentialNetworkModel)
DECLARE_RECORD(PotentialGaugeConsumeInfoBase)
DECLARE_RECORD(PotentialItemConsumeInfo)
DECLARE_RECORD(PotentialGaugeRequestParameter)
DECLARE_RECORD(UserStockCardRequestData)
DECLARE_RECORD(UserStockCardRequestParameter)
