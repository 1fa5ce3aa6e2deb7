/*
 * Gathers the records that describe an event, from points and bonuses to raids, medleys and votes.
 * Smaller records are joined in EventInfo, mostly as optional parts, so a reader tests a part
 * before using it. Some of them are also used directly by other messages. Two shared requests and
 * a base reply for using items complete the set. A record has to stand above the one that holds it
 * in a std::optional, which needs a complete type.
 */
#pragma once
// The state of a running event. Replies fill in the parts that they touch.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

// Used inside EventInfo as cpInfo and directly as eventCp of the co-op matched reply, so a change
// here touches both.
struct EventCpNetworkModel {
  RECORD(EventCpNetworkModel, NoBase)
  FIELD(current, int64_t) = 0;
  FIELD(max, int64_t) = 0;
  FIELD(recoveryTime, int64_t) = 0;
  FIELD(interval, int64_t) = 0;
  RECORD_END
};

struct MacaronInfo {
  RECORD(MacaronInfo, NoBase)
  FIELD(name, std::string);
  FIELD(current, int64_t) = 0;
  FIELD(maxConsumeRate, int64_t) = 0;
  FIELD(earned, int64_t) = 0;
  RECORD_END
};

struct SynchroBonusInfo {
  RECORD(SynchroBonusInfo, NoBase)
  FIELD(eventPoint, int32_t) = 0;
  // An empty value says that no macaron figure was given, which differs from a bonus of 0.
  FIELD(macaron, std::optional<int32_t>);
  RECORD_END
};

struct SynchroExtendInfo {
  RECORD(SynchroExtendInfo, NoBase)
  FIELD(extendPrice, int32_t) = 0;
  FIELD(additionAtExtended, int32_t) = 0;
  // The price and the addition are plain numbers, while this count and the next can be empty. Use
  // value_or(0) only where a missing count may really be taken as none.
  FIELD(extendedCount, std::optional<int32_t>);
  FIELD(availableExtend, std::optional<int32_t>);
  RECORD_END
};

struct SynchroInfo {
  RECORD(SynchroInfo, NoBase)
  FIELD(current, int64_t) = 0;
  // Being optional, it keeps a change of 0 apart from no change being reported. It is 32 bits
  // wide, while current has 64.
  FIELD(changed, std::optional<int32_t>);
  FIELD(threshold, int32_t) = 0;
  FIELD(remains, int32_t) = 0;
  FIELD(maxRemains, int32_t) = 0;
  FIELD(bonusInfo, std::optional<SynchroBonusInfo>);
  FIELD(extendInfo, std::optional<SynchroExtendInfo>);
  RECORD_END
};

struct EventBonusCardNetworkModel {
  RECORD(EventBonusCardNetworkModel, NoBase)
  FIELD(cardId, int32_t) = 0;
  FIELD(effect, int32_t) = 0;
  FIELD(has, bool) = false;
  RECORD_END
};

// Each entry in buffers has its own has flag, so the length of the list is not the number of cards
// held. total and max come with the message and are not worked out from the entries here.
struct EventBonusNetworkModel {
  RECORD(EventBonusNetworkModel, NoBase)
  FIELD(buffers, std::vector<EventBonusCardNetworkModel>);
  FIELD(total, int32_t) = 0;
  FIELD(max, int32_t) = 0;
  RECORD_END
};

// Used for both buff and boost in EventPointInfoNetworkModel, where each can be empty without the
// other.
struct BonusPointInfo {
  RECORD(BonusPointInfo, NoBase)
  FIELD(rate, int64_t) = 0;
  FIELD(point, int64_t) = 0;
  RECORD_END
};

// Can be passed wherever a RewardItem is expected, but copying it into a plain RewardItem by value
// cuts off border.
struct EventRewardNetworkModel : RewardItem {
  RECORD(EventRewardNetworkModel, RewardItem)
  FIELD(border, int64_t) = 0;
  RECORD_END
};

struct EventPointInfoNetworkModel {
  RECORD(EventPointInfoNetworkModel, NoBase)
  FIELD(total, int64_t) = 0;
  // Can be empty, so read the border only after testing that there is a next reward.
  FIELD(nextReward, std::optional<EventRewardNetworkModel>);
  FIELD(earned, int64_t) = 0;
  FIELD(coopEarned, int64_t) = 0;
  FIELD(myEarned, int64_t) = 0;
  FIELD(basic, int64_t) = 0;
  FIELD(buff, std::optional<BonusPointInfo>);
  FIELD(boost, std::optional<BonusPointInfo>);
  RECORD_END
};

struct EventRating {
  RECORD(EventRating, NoBase)
  FIELD(rating, int64_t) = 0;
  FIELD(cnt, int64_t) = 0;
  // A bool in an optional has three states. Testing newRecord itself asks only whether a value is
  // present and succeeds for a stored false too, so use value_or(false) to ask for a new record.
  FIELD(newRecord, std::optional<bool>);
  FIELD(liveRating, std::optional<int64_t>);    // of the live that has just ended
  RECORD_END
};

// musics is keyed by place, so look a music up by its key and do not treat the place as an offset
// into the map.
struct MedleyInfo {
  RECORD(MedleyInfo, NoBase)
  FIELD(musics, OrderedMap<int32_t, int32_t>);  // by place
  FIELD(difficulties, std::vector<int32_t>);
  // Separate from eventRating in EventInfo: either one can be filled while the other is empty.
  FIELD(eventRating, std::optional<EventRating>);
  FIELD(bgm, std::string);
  FIELD(needMoney, int32_t) = 0;
  RECORD_END
};

struct VoteInfo {
  RECORD(VoteInfo, NoBase)
  FIELD(count, int32_t) = 0;
  FIELD(url, std::string);
  RECORD_END
};

struct VoltageInfo {
  RECORD(VoltageInfo, NoBase)
  FIELD(current, int32_t) = 0;
  FIELD(rank, int32_t) = 0;
  // This and diff can be missing while current and rank are plain numbers, so test them before
  // showing a change.
  FIELD(prevRank, std::optional<int32_t>);
  FIELD(diff, std::optional<int32_t>);
  FIELD(liveResultRank, int32_t) = 0;
  // A rank can be absent from the map, so a failed lookup means that no border is known for it,
  // not a border of 0.
  FIELD(rankingBorder, OrderedMap<int32_t, int32_t>);  // by rank
  RECORD_END
};

struct RaidPointReward {
  RECORD(RaidPointReward, NoBase)
  FIELD(totalRaidPoint, int64_t) = 0;
  FIELD(discoveryPoint, int64_t) = 0;
  FIELD(participantPoint, int64_t) = 0;
  FIELD(mvpPoint, int64_t) = 0;
  RECORD_END
};

// discoveryPoint also exists in RaidPointReward. Both records can be present in one
// RaidResultInfo, so take care which of them is read.
struct RaidEventPointReward {
  RECORD(RaidEventPointReward, NoBase)
  FIELD(totalEventPoint, int64_t) = 0;
  FIELD(getEventPoint, int64_t) = 0;
  FIELD(discoveryPoint, int64_t) = 0;
  FIELD(finalBlowPoint, int64_t) = 0;
  FIELD(winCount, int64_t) = 0;
  FIELD(rewardItemList, std::vector<RewardItem>);
  RECORD_END
};

// The two rewards are independent of each other, one for raid points and one for event points, and
// either can be empty.
struct RaidResultInfo {
  RECORD(RaidResultInfo, NoBase)
  FIELD(requestedType, int64_t) = 0;
  FIELD(canRequest, bool) = false;
  FIELD(hasFriend, bool) = false;
  FIELD(raidPointReward, std::optional<RaidPointReward>);
  FIELD(eventPointReward, std::optional<RaidEventPointReward>);
  FIELD(canContinue, bool) = false;
  RECORD_END
};

struct BlitzPointInfoNetworkModel {
  RECORD(BlitzPointInfoNetworkModel, NoBase)
  FIELD(diff, int32_t) = 0;
  FIELD(remain, int32_t) = 0;
  FIELD(max, int32_t) = 0;
  FIELD(bonus, int32_t) = 0;
  FIELD(bonusRate, int32_t) = 0;
  RECORD_END
};

// Nothing in the record ties eventType to the optional parts. Test the part that is needed instead
// of concluding from the type that it is there.
struct EventInfo {
  RECORD(EventInfo, NoBase)
  FIELD(eventId, int32_t) = 0;
  FIELD(eventType, int32_t) = 0;  // OpenEventType
  FIELD(eventName, std::string);
  FIELD(nth, std::optional<int32_t>);  // which time it is held
  FIELD(imgPath, std::string);
  FIELD(cpInfo, std::optional<EventCpNetworkModel>);
  FIELD(macaronInfo, std::optional<MacaronInfo>);
  FIELD(synchroInfo, std::optional<SynchroInfo>);
  FIELD(buffInfo, std::optional<EventBonusNetworkModel>);
  FIELD(eventPointInfo, std::optional<EventPointInfoNetworkModel>);
  FIELD(medleyInfo, std::optional<MedleyInfo>);
  FIELD(boostItemLimit, int32_t) = 0;
  FIELD(eventRating, std::optional<EventRating>);
  FIELD(voteInfo, std::optional<VoteInfo>);
  FIELD(voltageInfo, std::optional<VoltageInfo>);
  FIELD(endTime, int64_t) = 0;
  FIELD(raidResultInfo, std::optional<RaidResultInfo>);
  FIELD(blitzPointInfo, std::optional<BlitzPointInfoNetworkModel>);
  RECORD_END
};

struct ParallelEventInfoNetworkModel {
  RECORD(ParallelEventInfoNetworkModel, NoBase)
  FIELD(eventId, int32_t) = 0;
  FIELD(eventType, int32_t) = 0;
  FIELD(isMain, bool) = false;
  FIELD(imgPath, std::string);
  RECORD_END
};

// The three identifiers can each be missing, while the picture, end time and url are plain fields.
// Code that opens a banner has to cope with one that has no identifier at all.
struct EventBannerInfo {
  RECORD(EventBannerInfo, NoBase)
  FIELD(campaignId, std::optional<int32_t>);
  FIELD(id, std::optional<int32_t>);
  FIELD(type, std::optional<int32_t>);
  FIELD(imgPath, std::string);
  FIELD(endTime, int64_t) = 0;
  FIELD(url, std::string);
  RECORD_END
};

struct EventPointReward {
  RECORD(EventPointReward, NoBase)
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(num, int64_t) = 0;
  RECORD_END
};

// The damage race result uses this for its rareBossInfo. The event status reply has a field of the
// same name, but as a list of a different type.
struct EncounterBossInfoNetworkModel {
  RECORD(EncounterBossInfoNetworkModel, NoBase)
  FIELD(score, int64_t) = 0;
  FIELD(bossImage, std::string);
  RECORD_END
};

struct TrainingCampaignNetworkModel {
  RECORD(TrainingCampaignNetworkModel, NoBase)
  FIELD(imagePath, std::string);
  FIELD(endTime, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(description, std::string);
  RECORD_END
};

// What the requests about an event have in common.
struct ReqEvent {
  // event/top, event/status, event/box/main and event/box/reset all take this request, so a field
  // added here becomes part of each. The id has 64 bits and the one in EventInfo 32, so filling it
  // from there loses nothing.
  RECORD(ReqEvent, NoBase)
  FIELD(eventId, int64_t) = 0;
  RECORD_END
};

struct ReqUseItem {
  RECORD(ReqUseItem, NoBase)
  FIELD(itemId, int64_t) = 0;
  FIELD(itemNum, int64_t) = 0;
  RECORD_END
};
// Base of using an item during an event live.
struct ResLiveItemBase : BaseResponse {
  // Set by hand, as this base is a plain record without a path of its own. Being a static member,
  // it is inherited by the replies built on this one unless they declare their own.
  static constexpr bool IsDeed = true;
  RECORD(ResLiveItemBase, BaseResponse)
  using Takes = ReqUseItem;
  // Both parts are optional, so replace the state held by the client only with a part that is
  // present.
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(userItem, std::optional<UserItem>);
  RECORD_END
};

}

// The records above are listed here except for the two request types.
DECLARE_RECORD(EventCpNetworkModel)
DECLARE_RECORD(MacaronInfo)
DECLARE_RECORD(SynchroBonusInfo)
DECLARE_RECORD(SynchroExtendInfo)
DECLARE_RECORD(SynchroInfo)
DECLARE_RECORD(EventBonusCardNetworkModel)
DECLARE_RECORD(EventBonusNetworkModel)
DECLARE_RECORD(BonusPointInfo)
DECLARE_RECORD(EventRewardNetworkModel)
DECLARE_RECORD(EventPointInfoNetworkModel)
DECLARE_RECORD(EventRating)
DECLARE_RECORD(MedleyInfo)
DECLARE_RECORD(VoteInfo)
DECLARE_RECORD(VoltageInfo)
DECLARE_RECORD(RaidPointReward)
DECLARE_RECORD(RaidEventPointReward)
DECLARE_RECORD(RaidResultInfo)
DECLARE_RECORD(BlitzPointInfoNetworkModel)
DECLARE_RECORD(EventInfo)
DECLARE_RECORD(ParallelEventInfoNetworkModel)
DECLARE_RECORD(EventBannerInfo)
DECLARE_RECORD(EventPointReward)
DECLARE_RECORD(EncounterBossInfoNetworkModel)
DECLARE_RECORD(TrainingCampaignNetworkModel)
DECLARE_RECORD(ResLiveItemBase)
