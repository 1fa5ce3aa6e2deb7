/*
 * Offers to share an episode and gives the thanks for it: a yes in the popup leads to the share,
 * and only a completed share is reported over the network, whose answer is shown as gained
 * rewards.
 */
#include "EpisodeShare.h"
#include "device/Sharing.h"
#include "player/RewardPopups.h"
#include "story/Hooks.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/PopupCreator.h"

void EpisodeSharePopup::Initialize(const std::vector<RewardData>& rewards) {
  withRewardObj->SetActive(!rewards.empty());
  withoutRewardObj->SetActive(rewards.empty());
  for (auto& reward : rewards) iconBase->Host().Clone(iconBase->Host().Parent())->Get<RewardIconWithAmount>()->SetData(reward);
  // The template is spent here, so Initialize works once for each popup.
  iconBase->Host().Destroy();
}

namespace {

// Who thinks better of it in the last moment has not shared, and is not thanked.
Task<> OfferShareAsync(int64_t scenarioId, NetworkModel::ResScenarioResult result) {
  // The parameters are taken by value, since the coroutine still reads them after its waits.
  auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeSharePopup>();
  popup->Initialize({result.shareRewards.begin(), result.shareRewards.end()});
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  if (!co_await SNSManager::ShareAsync(result.shareMessage, result.imageUrl.value_or(""), {.needsPicture = false})) co_return;
  auto rewards = co_await ovo::Network::ScenarioNetworkService::ConnectSharedAsync(scenarioId);
  if (rewards) co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(std::move(*rewards));
}

AT_START { Hooks::offerEpisodeShare = OfferShareAsync; }

}

DEFINE_COMPONENT(EpisodeSharePopup)
