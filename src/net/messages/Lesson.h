/*
 * Describes the requests and replies of the lesson calls, plus small records that list what is
 * consumed. Each reply names its request through Takes and its path through DEED, so the reply
 * type alone leads to both. What is to be spent travels inside one request field, as Base64 text
 * of a JSON document.
 */
#pragma once
// Lessons that train a card.
#include "Acquisition.h"
#include "Card.h"
#include "Message.h"

namespace NetworkModel {

// Shared by the level and sparkle replies, so a field added here goes out to both paths.
struct ReqLesson {
  RECORD(ReqLesson, NoBase)
  FIELD(baseUserCardId, int64_t) = 0;
  FIELD(useUserStockCardInfo, Base64Document<UserStockCardRequestParameter>);
  RECORD_END
};
struct ResLessonLevel : BaseResponse {
  DEED(ResLessonLevel, BaseResponse, "lesson/level")
  using Takes = ReqLesson;
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END
};

struct ResLessonSparkle : BaseResponse {
  DEED(ResLessonSparkle, BaseResponse, "lesson/sparkle")
  using Takes = ReqLesson;
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END
};

struct ReqLessonEvolution {
  RECORD(ReqLessonEvolution, NoBase)
  FIELD(baseUserCardId, int64_t) = 0;
  // An optional without a value is left out of the request, so the caller fills one of the two and
  // leaves the other unset. The record itself does not enforce the choice.
  FIELD(useUserStockCardInfo, std::optional<Base64Document<UserStockCardRequestParameter>>);  // either these
  FIELD(useUserCardId, std::optional<std::vector<int64_t>>);  // or a partner
  RECORD_END
};
struct ResLessonEvolution : BaseResponse {
  DEED(ResLessonEvolution, BaseResponse, "lesson/evolution")
  using Takes = ReqLessonEvolution;
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

struct LessonPotentialUserStatus {
  RECORD(LessonPotentialUserStatus, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

struct ReqLessonPotential {
  RECORD(ReqLessonPotential, NoBase)
  FIELD(userCardId, int64_t) = 0;
  FIELD(consumeInfo, Base64Document<PotentialGaugeRequestParameter>);
  RECORD_END
};
struct ResLessonPotential : BaseResponse {
  DEED(ResLessonPotential, BaseResponse, "lesson/potential")
  using Takes = ReqLessonPotential;
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  FIELD(userItemList, std::vector<UserItem>);
  FIELD(userStatus, std::optional<LessonPotentialUserStatus>);
  RECORD_END
};

struct LessonCardConsumeInfo : PotentialGaugeConsumeInfoBase {
  RECORD(LessonCardConsumeInfo, PotentialGaugeConsumeInfoBase)
  RECORD_END

  LessonCardConsumeInfo() = default;
  // Hands the base an empty second argument, so the caller gives just the gauge, the card and the
  // count.
  LessonCardConsumeInfo(int64_t gaugeId, int64_t cardId, int64_t useNum) : PotentialGaugeConsumeInfoBase(gaugeId, {}, cardId, useNum) {}
};

// Must stay an aggregate, because ItemProduceFeed fills it with designated initializers.
struct UseItemNum {
  RECORD(UseItemNum, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(num, int64_t) = 0;
  RECORD_END
};

struct ItemProduceFeed {
  using UseItemNum = NetworkModel::UseItemNum;

  RECORD(ItemProduceFeed, NoBase)
  FIELD(useItems, std::vector<UseItemNum>);
  RECORD_END

  ItemProduceFeed() = default;
  // Copies zero counts too: {5: 2, 7: 0} gives two items until RemoveZeroItems drops the one with
  // id 7.
  explicit ItemProduceFeed(const OrderedMap<int32_t, int64_t>& useItemInfo) {
    for (auto& [id, num] : useItemInfo) useItems.push_back({.id = id, .num = num});
  }
  // Erases in place and keeps the order of the rest; negative counts stay.
  void RemoveZeroItems() {
    std::erase_if(useItems, [](auto& item) { return item.num == 0; });
  }
};

}

DECLARE_RECORD(ResLessonLevel)
DECLARE_RECORD(ResLessonSparkle)
DECLARE_RECORD(ResLessonEvolution)
DECLARE_RECORD(ResLessonPotential)
