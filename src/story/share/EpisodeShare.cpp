#include "EpisodeShare.h"
#include "device/Device.h"
#include "engine/files/Files.h"
#include "foundation/InputBlocker.h"
#include "player/RewardPopups.h"
#include "storage/download/Download.h"
#include "story/Hooks.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/PopupCreator.h"

void EpisodeSharePopup::Initialize(const std::vector<RewardData>& rewards) {
  withRewardObj->SetActive(!rewards.empty());
  withoutRewardObj->SetActive(rewards.empty());
  for (auto& reward : rewards) iconBase->Host().Clone(iconBase->Host().Parent())->Get<RewardIconWithAmount>()->SetData(reward);
  iconBase->Host().Destroy();
}

namespace {

using namespace OvoSystem::Resource;

// Lies on the disk only for as long as it takes to share it. Without it the words are shared alone.
class SharedPicture {
public:
  SharedPicture() = default;
  SharedPicture(const SharedPicture&) = delete;
  ~SharedPicture() {
    if (!path.empty()) Files::Delete(path);
  }
  const std::string& Path() const { return path; }
  Task<> FetchAsync(std::string url) {
    auto block = InputBlocker::Instance().HoldWithDownLoading();
    auto file = co_await Download::Retry<Download::SavedFile>([url] { return Download::DownloadAsync(url); });
    if (file.IsOk()) path = file.value.path;
  }

private:
  std::string path;
};

Task<bool> ShareAsync(std::string message, std::string imageUrl) {
  SharedPicture picture;
  co_await picture.FetchAsync(std::move(imageUrl));
  co_return co_await UniTwitter::ShareAsync(std::move(message), picture.Path());
}

// Who thinks better of it in the last moment has not shared, and is not thanked.
Task<> OfferShareAsync(int64_t scenarioId, NetworkModel::ResScenarioResult result) {
  auto popup = co_await PopupCreator::CreateBooleanPopupAsync<EpisodeSharePopup>();
  popup->Initialize({result.shareRewards.begin(), result.shareRewards.end()});
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  if (!co_await ShareAsync(result.shareMessage, result.imageUrl.value_or(""))) co_return;
  auto rewards = co_await ovo::Network::ScenarioNetworkService::ConnectSharedAsync(scenarioId);
  if (rewards) co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(std::move(*rewards));
}

AT_START { Hooks::offerEpisodeShare = OfferShareAsync; }

}

DEFINE_COMPONENT(EpisodeSharePopup)
