/*
 * Sends the story's requests and carries the replies into the repositories and the player's data.
 * Each service call goes through Send and touches local state only once a reply has arrived.
 * Reading an episode joins several of these steps: report the result, show the rewards, then
 * synchronise everything before new features are presented.
 */
#include "ScenarioRequests.h"
#include "LayerModels.h"
#include "foundation/Copier.h"
#include "live/result/Hooks.h"
#include "net/ApiClient.h"
#include "net/messages/Sync.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "story/Hooks.h"
#include "ui/popups/DevuPopupCreator.h"

using namespace NetworkModel;
using Orrery::Network::ApiClient;

namespace {

// Separates failure from an empty answer: an error gives none, while a success without a model
// gives a default T. Callers therefore need to test only for none, and then check the optional
// fields of the reply.
template<class T> Task<std::optional<T>> Send(typename T::Takes asked = {}, bool doRetry = false) {
  auto request = ApiClient::Instance().MakeRequest<T>(asked);
  request->DoRetry = doRetry;
  auto answer = co_await request->ConnectAsync();
  co_return answer.isError ? std::nullopt : std::optional(answer.model.value_or(T()));
}

void Receive(const std::optional<Acquisition>& acquisition) {
  if (acquisition) acquisition->ReceiveData();
}

}

namespace ovo::Network::ScenarioNetworkService {

Task<std::optional<ResScenarioMain>> ConnectMainAsync() { return Send<ResScenarioMain>(); }

Task<bool> ConnectReleaseAsync(int64_t scenarioId) {
  auto reply = co_await Send<ResScenarioRelease>({.scenarioId = scenarioId}, true);
  if (!reply) co_return false;
  Receive(reply->acquisition);
  auto& player = Player::Instance();
  if (reply->userStatus) player.CopyUserStatus(*reply->userStatus);
  if (reply->userItem) player.UpdateItem(reply->userItem->itemId, reply->userItem->itemNum);
  // The popup is not awaited, so the caller gets its result without waiting for the player to
  // close it.
  Forget(DevuPopupCreator::OkPopupAsync(MessageID::ScenarioReleaseComplete));
  co_return true;
}

Task<std::optional<ResScenarioResult>> ConnectResultAsync(int64_t scenarioId, bool didSkip) {
  auto reply = co_await Send<ResScenarioResult>({.scenarioId = scenarioId, .skipped = didSkip});
  if (!reply) co_return std::nullopt;
  // The reply's status replaces all flags of this episode at once, without waiting for the full
  // synchronisation.
  ScenarioRepository::Instance().Update(scenarioId, reply->status);
  Receive(reply->acquisition);
  co_return reply;
}

Task<std::optional<std::vector<RewardData>>> ConnectSharedAsync(int64_t scenarioId) {
  auto reply = co_await Send<ResScenarioShared>({.scenarioId = scenarioId});
  if (!reply) co_return std::nullopt;
  Receive(reply->acquisition);
  co_return std::vector<RewardData>(reply->rewardList.begin(), reply->rewardList.end());
}

Task<bool> ConnectInterruptAsync(int64_t scenarioId, int32_t page) {
  auto reply = co_await Send<ResScenarioInterrupt>({.scenarioId = scenarioId, .page = page});
  // The reply may come without a bookmark; the call still counts as successful and the repository
  // stays as it is.
  if (reply && reply->userBookmark) BookmarkRepository::Instance().Update(*reply->userBookmark);
  co_return reply.has_value();
}

Task<bool> ConnectResumeAsync(int64_t userBookmarkId) {
  auto reply = co_await Send<ResScenarioResume>({.userBookmarkId = userBookmarkId});
  // Removed only after the server has agreed, so a failed request leaves the bookmark there to be
  // used again.
  if (reply) BookmarkRepository::Instance().Remove(userBookmarkId);
  co_return reply.has_value();
}

}

Task<bool> ovo::Episode::SyncScenarioUseCase::SyncScenarioAsync() {
  auto reply = co_await Send<ResSyncScenario>({}, true);
  if (!reply) co_return false;
  ScenarioRepository::Instance().Update(reply->userScenarios);
  UserScenarioLayerModelService::UpdateRepositoryModels(reply->userScenarioLayers);
  // Unlike the episodes above, bookmarks missing from the reply are dropped here.
  BookmarkRepository::Instance().Refresh(reply->userBookmarks);
  co_return true;
}

// Each step waits for the one before it. Without a result nothing is shown at all. The offer to
// share needs both an image in the reply and an episode that was not skipped. If the
// synchronisation fails, the rewards have already been shown but the feature releases are left
// out, so these appear only over up-to-date data.
Task<> ScenarioReadUseCase::ReadAsync(int32_t scenarioId, bool didSkip) {
  auto result = co_await ovo::Network::ScenarioNetworkService::ConnectResultAsync(scenarioId, didSkip);
  if (!result) co_return;
  co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup({result->rewardList.begin(), result->rewardList.end()});
  if (!didSkip && result->imageUrl) co_await Hooks::offerEpisodeShare(scenarioId, *result);
  if (!co_await ovo::Episode::SyncScenarioUseCase::SyncScenarioAsync()) co_return;
  for (auto release : result->featureReleases) co_await Hooks::showFeatureRelease(release);
}
