// What downloads and replays ask the server, since they lie above the request client in the map.
#include "ApiClient.h"
#include "TutorialManager.h"
#include "foundation/Hooks.h"
#include "messages/Replay.h"
#include "storage/Hooks.h"

namespace StorageRequests {

using Orrery::Network::ApiClient;

// Empty both when the request failed and when the server answered without a model; callers cannot
// tell the two apart. With `doRetry` a failed connection is tried again without limit, so the wait
// can be long.
template<class Reply> static Hooks::Asked<Reply> Ask(typename Reply::Takes asked, bool doRetry) {
  auto request = ApiClient::Instance().MakeRequest<Reply>(asked);
  request->DoRetry = doRetry;
  co_return (co_await request->ConnectAsync()).model;
}

static Task<bool> TellTutorialDownload() { co_return (co_await Ask<NetworkModel::ResTutorialDownload>({}, true)).has_value(); }

static Hooks::Asked<std::string> AskReplayUrl(int64_t userId, int64_t startTime) {
  auto reply = co_await Ask<NetworkModel::ResReplayDownload>({.userId = userId, .startTime = startTime}, false);
  // A failed request passes on as none, not as an empty address.
  co_return reply ? std::optional(reply->url) : std::nullopt;
}

// Fills the hooks through which lower layers reach the request client. The lambdas capture nothing
// and look up the managers only when called, so filling the hooks creates neither ApiClient nor
// TutorialManager.
AT_START {
  Hooks::requestPlan = [](int64_t userRev, NetworkModel::DownloadType type) {
    return Ask<NetworkModel::ResUpdateResource>({.userRev = userRev, .downloadType = type}, true);
  };
  Hooks::requestOnDemandInfo = [] { return Ask<NetworkModel::ResOnDemandDownloadInfo>({}, false); };
  Hooks::tellTutorialDownload = TellTutorialDownload;
  Hooks::requestReplayUrl = AskReplayUrl;
  Hooks::userId = [] { return ApiClient::Instance().UserId(); };
  Hooks::tutorialId = [] { return TutorialManager::Instance().TutorialId(); };
  Hooks::inTutorial = [] { return TutorialManager::Instance().InTutorial(); };
  Hooks::serverUrl = [] { return ApiClient::Instance().BaseUrl(); };
}

}
