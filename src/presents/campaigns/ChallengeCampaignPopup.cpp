/*
 * Shows one campaign in a popup: a tab for each menu, a second row of tabs for a menu in steps,
 * and the missions beneath. The chosen tabs are kept in the shared model; ShowMenu stores one,
 * draws what belongs to it and ends in ShowGroup, which refills the list. Receiving asks the
 * server first, and only its answer changes the missions in the model, after which counts and list
 * are drawn again. The popup is loaded, filled and then shown, and when it hides the model saves
 * its mission list.
 */
#include "ChallengeCampaignPopup.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "home/Hooks.h"
#include "net/ApiClient.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

using Orrery::Network::ApiClient;

// Meant to run once for a popup, before it is shown: a second run would subscribe the buttons and
// tabs again.
Task<> ChallengeCampaignPopup::InitializeAsync(std::shared_ptr<ChallengeCampaignModel> campaign) {
  InputBlock block;
  model = std::move(campaign);
  banner->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model->Header));
  endTimeBanner->SetActive(model->EndTime.has_value());
  if (model->EndTime)
    endTimeText->SetText(TimeUtility::UnixTimeToDateString(*model->EndTime, DateFormatType::WithoutDayOfWeekAndSeconds, {.isLimit = true}));
  specialPageButton->Clicked().Subscribe(*this, [this] { model->SpecialPage.Run(); });
  specialPageButton->SetInteractable(!model->SpecialPage.AnalyzeKey.empty());
  batchReceiveButton->Clicked().Subscribe(*this, [this] { Forget(ReceiveAsync({.campaign = model->CampaignId})); });
  missionScrollList->AddNodeTapEvent([this](int index) { Act(index); });
  // The menu tabs have to exist before ShowMenu at the end, because Select marks only tabs already
  // made.
  missionTabList->DrawMenus(model->MenuList);
  missionTabList->OnSelected().Subscribe(*this, [this](int index) { ShowMenu(index); });
  missionGroupTabList->OnSelected().Subscribe(*this, [this](int index) { ShowGroup(index); });
  ShowReceiveCounts();
  ShowMenu(model->FirstMenuIndex);
}

// 93784 seconds give 1 day, 2 hours and 3 minutes; the 4 seconds left over are dropped.
static std::string TimeToRenewal(int64_t seconds) {
  return Format("次のミッション更新まで　残り{0:D2}日{1:D2}時間{2:D2}分", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60);
}

void ChallengeCampaignPopup::ShowMenu(int index) {
  model->SelectMissionTab = index;
  missionTabList->Select(index);
  auto menu = model->SelectedMenu();
  bool hasSteps = menu && menu->DisplayType() == ChallengeCampaignDisplayType::Step;
  missionGroupTabList->Host().SetActive(hasSteps);
  missionInfomation->Host().SetActive(menu && !hasSteps);
  // The old countdown goes first: it writes to the same message bar in which the next menu may put
  // its description.
  renewal.reset();
  if (hasSteps) missionGroupTabList->DrawGroups(menu->GroupList);
  else if (menu && menu->Description.empty() && model->EndTime) {
    renewal.emplace(*model->EndTime, [this](int64_t seconds) { missionInfomation->SetMessage(TimeToRenewal(seconds)); });
    renewal->StartTimer();
  } else if (menu) {
    // A menu without a description comes here too when the campaign has no end time, and then
    // clears the bar.
    missionInfomation->SetMessage(menu->Description);
    missionInfomation->PlayAnimation();
  }
  ShowGroup(0);
}

// Without a group the list is emptied and the lock taken off. A locked group still gets its
// missions listed, with the lock and its description over them.
void ChallengeCampaignPopup::ShowGroup(int index) {
  model->SelectMissionGroupTab = index;
  missionGroupTabList->Select(index);
  std::vector<std::shared_ptr<ChallengeCampaignMissionListData>> missions;
  auto group = model->SelectedGroup();
  if (group)
    for (auto& mission : group->MissionList) missions.push_back(std::make_shared<ChallengeCampaignMissionListData>(mission));
  missionScrollList->MakeList(std::move(missions));
  listLock->Set(group && group->IsLocked, {}, group ? group->ReleaseDescription : "");
}

// Reads everything from the model, so it has to follow a change there, not precede it.
void ChallengeCampaignPopup::ShowReceiveCounts() {
  missionTabList->UpdateReceiveCount(model->MenuList);
  batchReceiveCount->Draw(model->BatchReceiveCount());
  batchReceiveButton->SetInteractable(model->BatchReceiveCount() > 0);
}

void ChallengeCampaignPopup::Act(int index) {
  // The cast holds because ShowGroup fills this list with nothing but
  // ChallengeCampaignMissionListData.
  auto& mission = *static_cast<ChallengeCampaignMissionListData&>(missionScrollList->ListData()[index]).MissionModel;
  if (!mission.CanReceive) return mission.Link.Run();
  Forget(ReceiveAsync({.campaign = model->CampaignId,
    .menu = model->SelectedMenu()->MenuId,
    .group = model->SelectedGroup()->GroupId,
    .mission = mission.MissionId}));
}

// The request sets how much is received: the batch button names just the campaign, a row also its
// menu, group and mission. On an error the model stays as it was.
Task<> ChallengeCampaignPopup::ReceiveAsync(NetworkModel::ReqChallengeReceive what) {
  auto [isError, reply] = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResChallengeReceive>(what)->ConnectAsync();
  if (isError || !reply) co_return;
  if (reply->acquisition) reply->acquisition->ReceiveData();
  std::vector<RewardData> rewards;
  for (auto& id : reply->received)
    if (auto mission = model->GetMissionFromId(id)) {            // an id of which this popup knows nothing has been paid all the same
      rewards.insert(rewards.end(), mission->Rewards.begin(), mission->Rewards.end());
      mission->IsReceived = true;
      mission->CanReceive = false;
    }
  ShowReceiveCounts();
  // Draws the same group again, so the player stays on the chosen step while the rows take their
  // new state.
  ShowGroup(model->SelectMissionGroupTab);
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(
    std::move(rewards), MessageManager::GetMessage(MessageID::ReceiveResult), MessageManager::GetMessage(MessageID::RewardReceive));
}

// ---- the ways in

namespace ovo {

// Holds popup and model by value, since it goes on waiting after its caller has returned.
static Task<> RememberWhatWasSeen(Ref<ChallengeCampaignPopup> popup, std::shared_ptr<ChallengeCampaignModel> model) {
  co_await popup->WaitHidePopupAsync();
  model->SaveMissionList();
}

Task<Ref<ChallengeCampaignPopup>> CreateChallengeCampaignMissionPopupUseCase::CreateInstanceAsync(int64_t campaignId) {
  auto [isError, reply] = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResChallenge>({.campaign = campaignId})->ConnectAsync();
  if (isError || !reply) co_return Ref<ChallengeCampaignPopup>();
  auto model = std::make_shared<ChallengeCampaignModel>(*reply);
  auto popup = co_await PopupCreator::CreatePopupAsync<ChallengeCampaignPopup>();
  co_await popup->InitializeAsync(model);
  // Started here and not in ShowAsync, so that the list is also saved for a caller who shows the
  // popup himself.
  Forget(RememberWhatWasSeen(popup, model));
  co_return popup;
}

Task<> CreateChallengeCampaignMissionPopupUseCase::ShowAsync(int64_t campaignId) {
  if (auto popup = co_await CreateInstanceAsync(campaignId)) co_await popup->ShowAndWaitHidePopupAsync();
}

AT_START {
  Hooks::showCampaign = CreateChallengeCampaignMissionPopupUseCase::ShowAsync;
  ServerCallbackAnalyzer::RegisterCommand("challenge", [](const std::string& value) {
    // A value that is no number opens nothing.
    if (auto id = StringExtension::ToLong(value)) Forget(CreateChallengeCampaignMissionPopupUseCase::ShowAsync(*id));
  });
}

}

DEFINE_COMPONENT(ChallengeCampaignPopup)
