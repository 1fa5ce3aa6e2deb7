/*
 * Describes the missions of quest lives and the messages of episode lives. Mission texts and
 * progress are kept apart: a missions map holds the missions by their string id, and the statuses
 * refer to them by such ids. qstlive/list brings up to four groups of missions; a shuffle answers
 * with the random group alone, a skip with the whole list again. The episode messages, like
 * qstlive/item, mostly give a path of their own to a shared live or event answer.
 */
#pragma once
// Quest lives with their missions, and episode lives.
#include "Acquisition.h"
#include "EventInfo.h"
#include "EventTop.h"
#include "LiveStart.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

// currentId and nextId are ids as used for the keys of the missions maps, not genres or positions;
// the texts have to be looked up there.
struct ResQstliveMissionStatus {
  RECORD(ResQstliveMissionStatus, NoBase)
  FIELD(currentId, std::string);
  FIELD(status, int64_t) = 0;  // MissionAchievedState
  FIELD(nextId, std::string);
  RECORD_END
};

struct ResQstliveMainMissionStatus {
  // The comma inside OrderedMap's arguments also splits the arguments of the macro, so FIELD has
  // to accept more than two.
  RECORD(ResQstliveMainMissionStatus, NoBase)
  FIELD(statuses, OrderedMap<int64_t, ResQstliveMissionStatus>);  // by MissionGenre
  FIELD(reward, std::optional<RewardItem>);
  FIELD(achievedCount, int64_t) = 0;
  FIELD(missionCount, int64_t) = 0;
  RECORD_END
};

struct ResQstliveMissionDetail {
  RECORD(ResQstliveMissionDetail, NoBase)
  FIELD(title, std::string);
  FIELD(description, std::string);
  RECORD_END
};

struct ResQstliveMission {
  RECORD(ResQstliveMission, NoBase)
  FIELD(genreId, int64_t) = 0;
  FIELD(reward, std::optional<RewardItem>);
  // step and maxStep are optional one by one, so check both before showing something like 2 of 5.
  FIELD(step, std::optional<int64_t>);
  FIELD(maxStep, std::optional<int64_t>);
  FIELD(details, std::vector<ResQstliveMissionDetail>);
  RECORD_END
};

// Finding a mission takes two steps: statuses[difficulty].statuses[genre] gives a currentId, and
// missions[currentId] gives the mission. If that id is "14", then "14" is the key to look for in
// missions. All difficulties share the one missions map.
struct ResQstliveMainMissionInfo {
  RECORD(ResQstliveMainMissionInfo, NoBase)
  FIELD(missions, OrderedMap<std::string, ResQstliveMission>);  // by mission id
  FIELD(statuses, OrderedMap<int64_t, ResQstliveMainMissionStatus>);  // by MissionDifficulty
  RECORD_END
};

// Has no statuses by genre: what is achieved is told by lists of ids. The vector order gives a
// sequence of ids apart from the one in the map.
struct ResQstliveChallengeMissionInfo {
  RECORD(ResQstliveChallengeMissionInfo, NoBase)
  FIELD(missions, OrderedMap<std::string, ResQstliveMission>);
  FIELD(achievedIds, std::vector<std::string>);
  FIELD(newlyAchievedIds, std::vector<std::string>);
  FIELD(rewards, std::vector<RewardItem>);
  FIELD(initialRating, int64_t) = 0;
  FIELD(order, std::vector<std::string>);
  RECORD_END
};

// Needs one step less than the main missions, as its statuses go by genre at once, without a
// difficulty above them. ResQstliveShuffle repeats these five fields, so a change here has to be
// made there too.
struct ResQstliveRandomMissionInfo {
  RECORD(ResQstliveRandomMissionInfo, NoBase)
  FIELD(missions, OrderedMap<std::string, ResQstliveMission>);
  FIELD(statuses, OrderedMap<int64_t, ResQstliveMissionStatus>);  // by MissionGenre
  FIELD(reward, std::optional<RewardItem>);
  FIELD(completeCount, int64_t) = 0;
  FIELD(costForShuffle, int64_t) = 0;
  RECORD_END
};

// Any of the four groups can be absent, so check before reading one. The master missions have the
// same shape as the main ones, and the same code can read both.
struct ResQstliveList : BaseResponse {
  RESPONSE(ResQstliveList, BaseResponse, "qstlive/list")
  using Takes = ReqEvent;
  FIELD(main, std::optional<ResQstliveMainMissionInfo>);
  FIELD(challenge, std::optional<ResQstliveChallengeMissionInfo>);
  FIELD(random, std::optional<ResQstliveRandomMissionInfo>);
  FIELD(master, std::optional<ResQstliveMainMissionInfo>);
  FIELD(randomNewlyReleased, bool) = false;
  FIELD(masterNewlyReleased, bool) = false;
  RECORD_END
};

struct UserStatusForQstLiveShuffle {
  RECORD(UserStatusForQstLiveShuffle, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

// Replaces the random group of an earlier ResQstliveList and says nothing of the other three,
// which stay as they were.
struct ResQstliveShuffle : BaseResponse {
  DEED(ResQstliveShuffle, BaseResponse, "qstlive/shuffle")
  using Takes = ReqEvent;
  FIELD(missions, OrderedMap<std::string, ResQstliveMission>);
  FIELD(statuses, OrderedMap<int64_t, ResQstliveMissionStatus>);  // by MissionGenre
  FIELD(reward, std::optional<RewardItem>);
  FIELD(completeCount, int64_t) = 0;
  FIELD(costForShuffle, int64_t) = 0;
  FIELD(userStatus, std::optional<UserStatusForQstLiveShuffle>);
  RECORD_END
};

struct ReqQstliveSkip {
  RECORD(ReqQstliveSkip, NoBase)
  FIELD(category, int32_t) = 0;
  FIELD(missionId, std::string);
  FIELD(eventId, int64_t) = 0;
  FIELD(skipAll, int32_t) = 0;
  RECORD_END
};
// Being a ResQstliveList itself, it can replace the earlier list as a whole. Its own Takes hides
// the inherited one; without it the parameters would be those of ReqEvent, which the base names.
struct ResQstliveSkip : ResQstliveList {
  DEED(ResQstliveSkip, ResQstliveList, "qstlive/skip")
  using Takes = ReqQstliveSkip;
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

struct ResQstliveItem : ResLiveItemBase {
  RESPONSE(ResQstliveItem, ResLiveItemBase, "qstlive/item")
  RECORD_END
};

// AddReadScenario appends without looking for the id first: adding 7 twice leaves two entries of
// 7, so the size is not a count of different scenarios. It changes this copy alone and sends
// nothing.
struct EpliveUserEventStatus {
  RECORD(EpliveUserEventStatus, NoBase)
  FIELD(gachaPoint, int64_t) = 0;
  FIELD(gachaNeedPoint, int64_t) = 0;
  FIELD(readScenarioIds, std::vector<int64_t>);
  RECORD_END

  void AddReadScenario(int64_t scenarioId) { readScenarioIds.push_back(scenarioId); }
};

struct ForceScenarioInfo {
  RECORD(ForceScenarioInfo, NoBase)
  FIELD(popupKind, int64_t) = 0;
  FIELD(scenarioId, int64_t) = 0;
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(image, std::string);
  FIELD(toScene, std::string);
  RECORD_END
};

// States NoParameters outright, which hides a Takes that the base may bring.
struct ResEpliveTop : ResEventTop {
  RESPONSE(ResEpliveTop, ResEventTop, "eplive/top")
  using Takes = NoParameters;
  FIELD(userEventStatus, std::optional<EpliveUserEventStatus>);
  FIELD(forceScenarioInfo, std::optional<ForceScenarioInfo>);
  RECORD_END
};

struct ResEpliveStart : ResLiveStageStart {
  RESPONSE(ResEpliveStart, ResLiveStageStart, "eplive/start")
  RECORD_END
};

struct ResEpliveItem : ResLiveItemBase {
  RESPONSE(ResEpliveItem, ResLiveItemBase, "eplive/item")
  RECORD_END
};

}

// Seven names, as in QuestLive.cpp; derived answers such as ResQstliveSkip need their own line
// beside their base.
DECLARE_RECORD(ResQstliveList)
DECLARE_RECORD(ResQstliveShuffle)
DECLARE_RECORD(ResQstliveSkip)
DECLARE_RECORD(ResQstliveItem)
DECLARE_RECORD(ResEpliveTop)
DECLARE_RECORD(ResEpliveStart)
DECLARE_RECORD(ResEpliveItem)
