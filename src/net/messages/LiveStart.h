/*
 * Describes the calls that lead into a live: the song list, the unit, the guests, the release of a
 * song and the start itself. Release and start are deeds, so they are asked for until an answer
 * comes; the others are plain reads. ResLiveStageStart is also the base of the medley and gala
 * start replies, so a field added to it reaches them too.
 */
#pragma once
// The way into a live: songs, unit, guest, start.
#include "Acquisition.h"
#include "Card.h"
#include "EventInfo.h"
#include "Message.h"
#include "Reward.h"
#include "UserStatus.h"

namespace NetworkModel {

struct ResLiveStageMain : BaseResponse {
  RESPONSE(ResLiveStageMain, BaseResponse, "live/main")
  FIELD(userStatus, std::optional<UserStatusForPointChange>);
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(totalRating, int64_t) = 0;
  FIELD(rewards, std::vector<std::vector<RewardItem>>);
  FIELD(legendPlayableCount, int64_t) = 0;
  // The outer key picks the song and the inner one its difficulty; either may be missing, so look
  // them up one after the other.
  FIELD(music, OrderedMap<int32_t, OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>>);  // by music id and difficulty
  FIELD(opened, std::vector<int32_t>);  // music ids
  FIELD(liveResourceInfoList, OrderedMap<int32_t, LiveResourceInfoNetworkModel>);  // by chart category
  FIELD(trainingCampaignList, std::vector<TrainingCampaignNetworkModel>);
  RECORD_END
};

struct ReqLiveStageUnit {
  RECORD(ReqLiveStageUnit, NoBase)
  FIELD(chartId, int64_t) = 0;
  FIELD(guestUserId, int64_t) = 0;
  RECORD_END
};
struct ResLiveStageUnit : BaseResponse {
  RESPONSE(ResLiveStageUnit, BaseResponse, "live/unit")
  using Takes = ReqLiveStageUnit;
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(remainingAutoCount, int64_t) = 0;
  RECORD_END
};

// The card and its potential are optional separately, so having one does not prove the other.
struct GuestCardInfoNetworkModel {
  RECORD(GuestCardInfoNetworkModel, NoBase)
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  FIELD(userCardPotential, std::optional<PotentialNetworkModel>);
  RECORD_END
};

struct GuestProfileNetworkModel : PlayerProfileNetworkModelBase {
  RECORD(GuestProfileNetworkModel, PlayerProfileNetworkModelBase)
  FIELD(unitName, std::string);
  FIELD(guestType, int64_t) = 0;
  FIELD(friendPoint, int64_t) = 0;
  FIELD(groupLeaderList, std::vector<GuestCardInfoNetworkModel>);
  RECORD_END
};

// Names no Takes, so the request goes out with the NoParameters of BaseResponse.
struct ResLiveStageGuest : BaseResponse {
  RESPONSE(ResLiveStageGuest, BaseResponse, "live/guest")
  FIELD(message, std::string);
  FIELD(guestList, std::vector<GuestProfileNetworkModel>);
  RECORD_END
};

struct ReqLiveStageRelease {
  RECORD(ReqLiveStageRelease, NoBase)
  FIELD(musicId, int64_t) = 0;
  RECORD_END
};
struct ResLiveStageRelease : BaseResponse {
  DEED(ResLiveStageRelease, BaseResponse, "live/release")
  using Takes = ReqLiveStageRelease;
  FIELD(userItem, std::optional<UserItem>);
  RECORD_END
};

// A single song sets chartId; a medley leaves it unset, which keeps it out of the request, and
// sets difficulty instead.
struct ReqLiveStageStart {
  RECORD(ReqLiveStageStart, NoBase)
  FIELD(chartId, std::optional<int64_t>);  // none: a medley of `difficulty`
  FIELD(guestUserId, std::optional<int64_t>);
  FIELD(unitId, std::optional<int64_t>);  // none: the medley's own
  FIELD(cpConsumeRate, int64_t) = 1;
  FIELD(difficulty, std::optional<int32_t>);
  FIELD(liveBackgroundMode, int32_t) = 0;
  FIELD(livePlayMode, int32_t) = 0;
  FIELD(eventType, int32_t) = 0;
  FIELD(boost, std::optional<int64_t>);
  RECORD_END
};
// Derived replies declared with RESPONSE still get IsDeed as true and ReqLiveStageStart as Takes
// from here.
struct ResLiveStageStart : BaseResponse {
  DEED(ResLiveStageStart, BaseResponse, "live/start")
  using Takes = ReqLiveStageStart;
  FIELD(playId, int64_t) = 0;
  FIELD(userStatus, std::optional<UserStatusForPointChange>);
  // These are totals, not differences: an entry of 12 to 3 means that three of item 12 are left,
  // so it replaces the old count.
  FIELD(userItems, OrderedMap<int32_t, int32_t>);  // new counts by item id
  FIELD(eventInfo, std::optional<EventInfo>);
  RECORD_END
};

}

DECLARE_RECORD(ResLiveStageMain)
DECLARE_RECORD(ResLiveStageUnit)
DECLARE_RECORD(ResLiveStageGuest)
DECLARE_RECORD(ResLiveStageRelease)
DECLARE_RECORD(ResLiveStageStart)
