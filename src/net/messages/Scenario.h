/*
 * Covers scenarios, which are released, finished, shared, interrupted and resumed, and scout
 * boards, whose replies build on one another by inheritance. Scenario requests are small records
 * that carry a scenario or bookmark id, and a reply names its request with Takes. An interrupt
 * answers with a bookmark, whose userBookmarkId is what a later resume asks with. Two base
 * records, ResScoutBoardBase and ResScoutMapCommon, have no path and so no DECLARE_RECORD line at
 * the end.
 */
#pragma once
// Stories, and the boards that are walked square by square.
#include "Acquisition.h"
#include "EventInfo.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct WebViewButtonNetworkModel {
  RECORD(WebViewButtonNetworkModel, NoBase)
  FIELD(webViewUrl, std::string);
  FIELD(buttonLabel, std::string);
  RECORD_END
};

struct ResChallengeCampaignInfo {
  RECORD(ResChallengeCampaignInfo, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(badge, int64_t) = 0;
  RECORD_END
};

struct ResScenarioMain : BaseResponse {
  RESPONSE(ResScenarioMain, BaseResponse, "scenario/main")
  FIELD(campaignScenarioIds, std::vector<int64_t>);
  FIELD(webViewButton, std::optional<WebViewButtonNetworkModel>);
  FIELD(mainEpisodeLayerIndices, std::vector<int32_t>);
  FIELD(challenge, std::optional<ResChallengeCampaignInfo>);
  RECORD_END
};

// Carries friendPoint alone, so no other part of the player's status can be brought up to date
// from a release.
struct UserStatusForScenarioRelease {
  RECORD(UserStatusForScenarioRelease, NoBase)
  FIELD(friendPoint, int64_t) = 0;
  RECORD_END
};

// Serves both scenario/release and scenario/shared, so a field added here becomes part of both
// requests.
struct ReqScenario {
  RECORD(ReqScenario, NoBase)
  FIELD(scenarioId, int64_t) = 0;
  RECORD_END
};
struct ResScenarioRelease : BaseResponse {
  DEED(ResScenarioRelease, BaseResponse, "scenario/release")
  using Takes = ReqScenario;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(userItem, std::optional<UserItem>);
  FIELD(userStatus, std::optional<UserStatusForScenarioRelease>);
  RECORD_END
};

struct ReqScenarioResult {
  RECORD(ReqScenarioResult, NoBase)
  FIELD(scenarioId, int64_t) = 0;
  FIELD(skipped, int32_t) = 0;
  RECORD_END
};
struct ResScenarioResult : BaseResponse {
  DEED(ResScenarioResult, BaseResponse, "scenario/result")
  using Takes = ReqScenarioResult;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(rewardList, std::vector<RewardItem>);
  FIELD(status, int32_t) = 0;
  FIELD(imageUrl, std::optional<std::string>);  // present: may be shared
  // Plain ResRewardData, the type that ResScenarioShared also uses for its rewardList, unlike the
  // marked RewardItem entries of the list above.
  FIELD(shareRewards, std::vector<ResRewardData>);
  FIELD(shareMessage, std::string);
  FIELD(featureReleases, std::vector<FeatureReleaseNetworkModel>);
  RECORD_END
};

struct ResScenarioShared : BaseResponse {
  DEED(ResScenarioShared, BaseResponse, "scenario/shared")
  using Takes = ReqScenario;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(rewardList, std::vector<ResRewardData>);
  RECORD_END
};

struct ReqScenarioInterrupt {
  RECORD(ReqScenarioInterrupt, NoBase)
  FIELD(scenarioId, int64_t) = 0;
  // 32 bits wide, while the page of UserBookmarkNetworkModel has 64, so copying a page from a
  // bookmark into this request narrows it.
  FIELD(page, int32_t) = 0;
  RECORD_END
};
struct ResScenarioInterrupt : BaseResponse {
  DEED(ResScenarioInterrupt, BaseResponse, "scenario/interrupt")
  using Takes = ReqScenarioInterrupt;
  // May be absent, so check it before keeping its userBookmarkId for ReqScenarioResume.
  FIELD(userBookmark, std::optional<UserBookmarkNetworkModel>);
  RECORD_END
};

struct ReqScenarioResume {
  RECORD(ReqScenarioResume, NoBase)
  FIELD(userBookmarkId, int64_t) = 0;
  RECORD_END
};
// Adds nothing to BaseResponse. The scenario and page to go on from are not in this reply, so the
// caller has to take them from the bookmark it already holds.
struct ResScenarioResume : BaseResponse {
  DEED(ResScenarioResume, BaseResponse, "scenario/resume")
  using Takes = ReqScenarioResume;
  RECORD_END
};

struct ResScoutBoardBase : BaseResponse {
  RECORD(ResScoutBoardBase, BaseResponse)
  FIELD(userBoard, std::optional<UserBoard>);
  RECORD_END
};

struct ResScoutBoard : ResScoutBoardBase {
  RESPONSE(ResScoutBoard, ResScoutBoardBase, "scout2/board")
  FIELD(userStatus, std::optional<UserStatusForPointChange>);
  RECORD_END
};

struct NewOpenBoard {
  RECORD(NewOpenBoard, NoBase)
  FIELD(mapType, int64_t) = 0;
  FIELD(boardId, int64_t) = 0;
  RECORD_END
};

// Deriving from ResScoutBoard brings userBoard and userStatus along, so code that reads a
// ResScoutBoard can take this reply as well.
struct ResScoutBoardNextStep : ResScoutBoard {
  RESPONSE(ResScoutBoardNextStep, ResScoutBoard, "scout2/board/nextstep")
  FIELD(newOpenBoards, std::vector<NewOpenBoard>);
  FIELD(canSkipEpisode, bool) = false;
  FIELD(isIllegal, bool) = false;
  RECORD_END
};

struct ScoutMapBoard {
  RECORD(ScoutMapBoard, NoBase)
  FIELD(canSelect, bool) = false;
  FIELD(boardId, int64_t) = 0;
  FIELD(isNew, bool) = false;
  FIELD(clearCount, int64_t) = 0;
  RECORD_END
};

struct StoryPage {
  RECORD(StoryPage, NoBase)
  FIELD(pageId, int64_t) = 0;
  FIELD(isLock, bool) = false;
  RECORD_END
};

struct StoryVersion {
  RECORD(StoryVersion, NoBase)
  FIELD(versionId, int64_t) = 0;
  // The default of 0 is none of the three states, so a version whose status was not filled in
  // matches none of them.
  FIELD(status, int64_t) = 0;  // 1 locked, 2 new, 3 cleared
  FIELD(pages, std::vector<StoryPage>);
  RECORD_END
};

// Has no path, so it cannot be asked for by itself. A reply would derive from it and add the path,
// as ResScoutBoard does with ResScoutBoardBase.
struct ResScoutMapCommon : BaseResponse {
  RECORD(ResScoutMapCommon, BaseResponse)
  FIELD(scoutMapBoards, std::vector<ScoutMapBoard>);
  FIELD(versions, std::vector<StoryVersion>);
  FIELD(raidEventInfo, std::optional<EventBannerInfo>);
  RECORD_END
};

}

DECLARE_RECORD(ResScenarioMain)
DECLARE_RECORD(ResScenarioRelease)
DECLARE_RECORD(ResScenarioResult)
DECLARE_RECORD(ResScenarioShared)
DECLARE_RECORD(ResScenarioInterrupt)
DECLARE_RECORD(ResScenarioResume)
DECLARE_RECORD(ResScoutBoard)
DECLARE_RECORD(ResScoutBoardNextStep)
