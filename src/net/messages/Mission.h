/*
 * Describes three groups of calls: missions with their rewards, challenge campaigns, and the
 * titles of a player. A challenge is a tree: ResChallenge holds menus, a menu holds groups and a
 * group holds missions, each map keyed by id. Those three levels carry their own order value and
 * an optional ResLockedDetail. Receiving rewards and setting titles are deeds, while the pages
 * that list them are plain reads.
 */
#pragma once
// Missions, challenge campaigns and titles.
#include "Acquisition.h"
#include "Home.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct ForcePopup {
  RECORD(ForcePopup, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(imgPath, std::string);
  FIELD(sceneName, std::string);
  FIELD(url, std::string);
  FIELD(urlParam, std::string);
  FIELD(label, std::string);
  RECORD_END
};

struct UserMission {
  RECORD(UserMission, NoBase)
  FIELD(missionId, int64_t) = 0;
  FIELD(userMissionId, int64_t) = 0;
  FIELD(description, std::string);
  FIELD(achievedNum, int64_t) = 0;
  FIELD(targetNum, int64_t) = 0;
  FIELD(achieved, bool) = false;
  // Can be changed locally through UpdateRewardReceived, which leaves achieved and the counts as
  // they are.
  FIELD(rewardReceived, bool) = false;
  FIELD(rewardType, int64_t) = 0;
  FIELD(rewardId, int64_t) = 0;
  FIELD(rewardNum, int64_t) = 0;
  FIELD(sceneName, std::string);
  // May be absent, so test it before working out the time left.
  FIELD(endTime, std::optional<int64_t>);
  RECORD_END

  void UpdateRewardReceived(bool isReceived) { rewardReceived = isReceived; }
};

struct Mission {
  RECORD(Mission, NoBase)
  FIELD(description, std::string);
  // Selects the menu image through MenuPath, so a new category needs an image with its number.
  FIELD(category, int64_t) = 0;
  FIELD(userMissionList, std::vector<UserMission>);
  RECORD_END

  std::string MenuPath() const;
};

struct ResMissionMain : BaseResponse {
  RESPONSE(ResMissionMain, BaseResponse, "mission/main")
  FIELD(missionList, std::vector<Mission>);
  RECORD_END
};

// Takes a list, so the rewards of several missions can be asked for in one call.
struct ReqMissionResult {
  RECORD(ReqMissionResult, NoBase)
  FIELD(userMissionId, std::vector<int64_t>);
  RECORD_END
};
struct ResMissionResult : BaseResponse {
  DEED(ResMissionResult, BaseResponse, "mission/result")
  using Takes = ReqMissionResult;
  FIELD(message, std::string);
  FIELD(forcePopup, std::optional<ForcePopup>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(missionList, std::vector<Mission>);     // as they stand now: a reward may count for another one
  RECORD_END
};

// Names no Takes, so the request does not say which mission is meant; the reply brings the state
// and the gains.
struct ResMissionBeginnerResult : BaseResponse {
  DEED(ResMissionBeginnerResult, BaseResponse, "mission/beginner/result")
  FIELD(beginnerMission, std::optional<BeginnerMissionNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  RECORD_END
};

// Not a reply in spite of its prefix: it has no path and is not registered. The same holds for
// ResMissionData, ResMissionGroup and ResMissionMenu, which are read as parts of ResChallenge.
struct ResLockedDetail {
  RECORD(ResLockedDetail, NoBase)
  FIELD(releaseTime, std::optional<int64_t>);
  FIELD(popUp, std::string);
  FIELD(description, std::string);
  RECORD_END
};

struct ResMissionData {
  RECORD(ResMissionData, NoBase)
  FIELD(locked, std::optional<ResLockedDetail>);
  FIELD(type, int64_t) = 0;
  FIELD(order, int64_t) = 0;
  FIELD(endTime, std::optional<int64_t>);
  FIELD(received, bool) = false;
  FIELD(needs, int64_t) = 0;
  FIELD(achieved, int64_t) = 0;
  FIELD(description, std::string);
  FIELD(link, std::string);  // jump command
  FIELD(rewards, std::vector<ResRewardData>);
  RECORD_END
};

struct ResMissionGroup {
  RECORD(ResMissionGroup, NoBase)
  FIELD(name, std::string);
  // Menu, group and mission each have a lock of their own, so a mission without one may still
  // stand in a locked group or menu.
  FIELD(locked, std::optional<ResLockedDetail>);
  FIELD(order, int64_t) = 0;
  FIELD(missions, OrderedMap<int64_t, ResMissionData>);  // by mission id
  RECORD_END
};

struct ResMissionMenu {
  RECORD(ResMissionMenu, NoBase)
  FIELD(name, std::string);
  FIELD(menuType, int64_t) = 0;
  FIELD(order, int64_t) = 0;
  FIELD(description, std::string);
  FIELD(locked, std::optional<ResLockedDetail>);
  FIELD(groups, OrderedMap<int64_t, ResMissionGroup>);  // by group id
  RECORD_END
};

// A request for one campaign; the reply then brings its whole tree of menus, so no further call is
// described for a single menu or group.
struct ReqChallenge {
  RECORD(ReqChallenge, NoBase)
  FIELD(campaign, int64_t) = 0;
  RECORD_END
};
struct ResChallenge : BaseResponse {
  RESPONSE(ResChallenge, BaseResponse, "challenge")
  using Takes = ReqChallenge;
  FIELD(id, int64_t) = 0;
  FIELD(endTime, std::optional<int64_t>);
  FIELD(specialPage, std::string);  // jump command
  FIELD(header, std::string);
  FIELD(menus, OrderedMap<int64_t, ResMissionMenu>);  // by menu id
  RECORD_END
};

struct ReqChallengeReceive {
  RECORD(ReqChallengeReceive, NoBase)
  FIELD(campaign, int64_t) = 0;
  FIELD(menu, NumberOrNothing);  // nothing: all that can be received
  // A NumberOrNothing is sent even without a value, as an empty text. Leave it unset to name no
  // group, since 0 would go out as the number 0.
  FIELD(group, NumberOrNothing);
  FIELD(mission, NumberOrNothing);
  RECORD_END
};
struct ResChallengeReceive : BaseResponse {
  DEED(ResChallengeReceive, BaseResponse, "challenge/receive")
  using Takes = ReqChallengeReceive;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(received, std::vector<std::string>);
  RECORD_END
};

struct ResHonorMain : BaseResponse {
  RESPONSE(ResHonorMain, BaseResponse, "honor/main")
  FIELD(userHonorList, std::vector<HonorRewardInfoNetworkModel>);
  // The place in the list is what tells the two titles apart, so sorting or filtering it would mix
  // them up.
  FIELD(setHonorIdList, std::vector<int64_t>);  // main title, then sub title
  RECORD_END
};

struct ReqHonorSet {
  RECORD(ReqHonorSet, NoBase)
  FIELD(honorId, int64_t) = 0;
  // The default means the main title, so a caller that sets the sub title must fill this in.
  FIELD(honorSlotType, int32_t) = 0;  // 0: the main one
  RECORD_END
};
// Adds no fields: beyond normalError there is nothing to read, so the caller has to remember which
// title it asked for.
struct ResHonorSet : BaseResponse {
  DEED(ResHonorSet, BaseResponse, "honor/set")
  using Takes = ReqHonorSet;
  RECORD_END
};

}

// These pair with the DEFINE_MESSAGE lines in Mission.cpp, where the descriptions are compiled;
// add or rename a reply in both places.
DECLARE_RECORD(ResMissionMain)
DECLARE_RECORD(ResMissionResult)
DECLARE_RECORD(ResMissionBeginnerResult)
DECLARE_RECORD(ResChallenge)
DECLARE_RECORD(ResChallengeReceive)
DECLARE_RECORD(ResHonorMain)
DECLARE_RECORD(ResHonorSet)
