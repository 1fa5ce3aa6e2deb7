#pragma once
// Lessons that train a card.
#include "Acquisition.h"
#include "Card.h"
#include "Message.h"

namespace NetworkModel {

struct ResLessonLevel : BaseResponse {
  RESPONSE(ResLessonLevel, BaseResponse, "lesson/level")
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END
};

struct ResLessonSparkle : BaseResponse {
  RESPONSE(ResLessonSparkle, BaseResponse, "lesson/sparkle")
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END
};

struct ResLessonEvolution : BaseResponse {
  RESPONSE(ResLessonEvolution, BaseResponse, "lesson/evolution")
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

struct LessonPotentialUserStatus {
  RECORD(LessonPotentialUserStatus, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

struct ResLessonPotential : BaseResponse {
  RESPONSE(ResLessonPotential, BaseResponse, "lesson/potential")
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  FIELD(userItemList, std::vector<UserItem>);
  FIELD(userStatus, std::optional<LessonPotentialUserStatus>);
  RECORD_END
};

struct LessonCardConsumeInfo : PotentialGaugeConsumeInfoBase {
  RECORD(LessonCardConsumeInfo, PotentialGaugeConsumeInfoBase)
  RECORD_END

  LessonCardConsumeInfo() = default;
  LessonCardConsumeInfo(int64_t gaugeId, int64_t cardId, int64_t useNum) : PotentialGaugeConsumeInfoBase(gaugeId, {}, cardId, useNum) {}
};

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
  explicit ItemProduceFeed(const OrderedMap<int32_t, int64_t>& useItemInfo) {
    for (auto& [id, num] : useItemInfo) useItems.push_back({.id = id, .num = num});
  }
  void RemoveZeroItems() {
    std::erase_if(useItems, [](auto& item) { return item.num == 0; });
  }
};

}

DECLARE_RECORD(ResLessonLevel)
DECLARE_RECORD(ResLessonSparkle)
DECLARE_RECORD(ResLessonEvolution)
DECLARE_RECORD(ResLessonPotential)
