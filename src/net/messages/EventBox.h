/*
 * Carries the exchange for a reward box: looking at it, resetting it and drawing from it. All
 * three replies return the consumable points and an optional box detail, so the same code can
 * refresh the display from any of them. Reset and draw are declared with DEED, while the plain
 * look uses RESPONSE.
 */
#pragma once
// The box of an event from which rewards are drawn until it is empty.
#include "Acquisition.h"
#include "EventInfo.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

// With a unitPrice of 300 and 1000 event points to spend, three draws can be paid and 100 points
// remain.
struct EventBoxDetailNetworkModel {
  RECORD(EventBoxDetailNetworkModel, NoBase)
  FIELD(unitPrice, int64_t) = 0;  // event points for one draw
  FIELD(banner, std::string);
  FIELD(url, std::string);
  FIELD(loop, int64_t) = 0;
  FIELD(currentStock, int64_t) = 0;
  FIELD(maxStock, int64_t) = 0;
  FIELD(resetTarget, std::optional<RewardItem>);
  FIELD(marked, std::optional<RewardItem>);
  FIELD(canReset, bool) = false;
  FIELD(endTime, int64_t) = 0;  // until when it can be drawn from
  RECORD_END
};

struct ResEventBoxMain : BaseResponse {
  RESPONSE(ResEventBoxMain, BaseResponse, "event/box/main")
  using Takes = ReqEvent;
  FIELD(eventTopBgm, std::string);
  FIELD(consumableEventPoint, int64_t) = 0;
  FIELD(eventBoxDetail, std::optional<EventBoxDetailNetworkModel>);
  RECORD_END
};

struct ResEventBoxReset : BaseResponse {
  DEED(ResEventBoxReset, BaseResponse, "event/box/reset")
  using Takes = ReqEvent;
  FIELD(consumableEventPoint, int64_t) = 0;
  FIELD(eventBoxDetail, std::optional<EventBoxDetailNetworkModel>);
  RECORD_END
};

// Serves getMarked in the draw reply as well, not just the reset target that its name suggests.
struct ResetTargetNetworkModel {
  RECORD(ResetTargetNetworkModel, NoBase)
  FIELD(rewardType, int64_t) = 0;
  FIELD(rewardId, int64_t) = 0;
  FIELD(rewardNum, int64_t) = 0;
  RECORD_END
};

// Has the same three reward fields as ResetTargetNetworkModel, but the two types are unrelated and
// do not convert into each other.
struct BoxRewardNetworkModel {
  RECORD(BoxRewardNetworkModel, NoBase)
  FIELD(rewardType, int64_t) = 0;
  FIELD(rewardId, int64_t) = 0;
  FIELD(rewardNum, int64_t) = 0;
  FIELD(money, int64_t) = 0;
  FIELD(newFlg, bool) = false;
  RECORD_END
};

// Does not build on ReqEvent, so a field added there is not part of this request. Both numbers
// start at 0 and have to be set before sending.
struct ReqEventBoxResult {
  RECORD(ReqEventBoxResult, NoBase)
  FIELD(eventId, int64_t) = 0;
  FIELD(continueNum, int64_t) = 0;
  RECORD_END
};
struct ResEventBoxResult : BaseResponse {
  DEED(ResEventBoxResult, BaseResponse, "event/box/result")
  using Takes = ReqEventBoxResult;
  FIELD(consumableEventPoint, int64_t) = 0;
  FIELD(eventBoxDetail, std::optional<EventBoxDetailNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(cautionMessage, std::string);
  // This and getMarked are held apart from getRewardList, and either can be empty, so test each
  // one before reading it.
  FIELD(getResetTarget, std::optional<ResetTargetNetworkModel>);
  FIELD(getMarked, std::optional<ResetTargetNetworkModel>);
  FIELD(getRewardList, std::vector<BoxRewardNetworkModel>);
  RECORD_END
};

}

DECLARE_RECORD(ResEventBoxMain)
DECLARE_RECORD(ResEventBoxReset)
DECLARE_RECORD(ResEventBoxResult)
