#include "ChallengeCampaignPopup.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/StringExtension.h"
#include "home/Hooks.h"
#include "net/ApiClient.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

using Orrery::Network::ApiClient;

// ---- locks

void ChallengeCampaignLock::OnCreate() {
  maskButton->Clicked().Subscribe(*this, [this] { Forget(DevuPopupCreator::OkPopupAsync(popup)); });
}
void ChallengeCampaignLock::Set(bool isLocked, std::string popupText, std::string_view descriptionText) {
  Host().SetActive(isLocked);
  if (!isLocked) return;
  popup = std::move(popupText);
  maskButton->SetInteractable(!popup.empty());
  if (description) description->SetText(descriptionText);
}

// ---- tabs

void ChallengeCampaignTabNode::Show(std::string_view name, bool isLocked, const std::string& popup) {
  Host().SetActive(true);
  SetLabelText(name);
  lockMask->Set(isLocked, popup);
}
void ChallengeCampaignTabNode::ShowMenu(const ChallengeCampaignMenuModel& menu) {
  Show(menu.MenuName, menu.IsLocked, menu.ReleaseDescriptionInPopup);
  SetCount(menu.ReceiveCount());
  newTag->SetActive(menu.HasNew() && !menu.IsLocked);
  special->SetActive(menu.MenuType == ChallengeCampaignMenuType::Special);
}
void ChallengeCampaignTabNode::SetSelected(bool isSelected) {
  SetInteractable(!isSelected);
  selected->SetActive(isSelected);
}

float ChallengeCampaignTabList::GroupTabWidth(int count) {
  float part = static_cast<float>(std::clamp(count, MinTabNodeNum, MaxTabNodeNum) - MinTabNodeNum) / (MaxTabNodeNum - MinTabNodeNum);
  return Lerp(MaxTabNodeWidth, MinTabNodeWidth, part);
}

ChallengeCampaignTabNode& ChallengeCampaignTabList::Tab(size_t index) {
  while (tabList.size() <= index) {
    auto tab = tabNodeBase->Host().Clone(content.Get())->Get<ChallengeCampaignTabNode>();
    tab->OnSelected().Subscribe(*this, [this, own = static_cast<int>(tabList.size())] { selected.Publish(own); });
    tabList.push_back(tab);
  }
  return static_cast<ChallengeCampaignTabNode&>(*tabList[index]);
}
void ChallengeCampaignTabList::HideFrom(size_t count) {
  for (; count < tabList.size(); ++count) tabList[count]->Host().SetActive(false);
}

void ChallengeCampaignTabList::DrawMenus(const std::vector<ChallengeCampaignMenuModel>& menus) {
  for (size_t i = 0; i < menus.size(); ++i) Tab(i).ShowMenu(menus[i]);
  HideFrom(menus.size());
}
void ChallengeCampaignTabList::DrawGroups(const std::vector<ChallengeCampaignGroupModel>& groups) {
  for (size_t i = 0; i < groups.size(); ++i) {
    auto& tab = Tab(i);
    auto& popup = groups[i].ReleaseDescriptionInPopup;
    tab.Show(groups[i].Name, !popup.empty(), popup);
    tab.Host().SetWidth(GroupTabWidth(static_cast<int>(groups.size())));
    tab.SetConnector(i + 1 < groups.size());
  }
  HideFrom(groups.size());
}
void ChallengeCampaignTabList::UpdateReceiveCount(const std::vector<ChallengeCampaignMenuModel>& menus) {
  for (size_t i = 0; i < menus.size(); ++i) Tab(i).SetCount(menus[i].ReceiveCount());
}
void ChallengeCampaignTabList::Select(int selectIndex) {
  for (int i = 0; i < std::ssize(tabList); ++i) {
    auto& tab = Tab(static_cast<size_t>(i));
    if (i == selectIndex) setSelectNodeText(tab);
    else setNormalNodeText(tab);
    tab.SetSelected(i == selectIndex);
  }
}

// ---- a mission

void ovo::ChallengeCampaignRewardList::MakeRewardList(const std::vector<RewardData>& rewards) {
  while (rewardIconList.size() < rewards.size())
    rewardIconList.push_back(rewardIconBase->Host().Clone(&Host())->Get<RewardIconWithAmount>());
  for (size_t i = 0; i < rewardIconList.size(); ++i) {
    rewardIconList[i]->Host().SetActive(i < rewards.size());
    if (i < rewards.size()) rewardIconList[i]->SetData(rewards[i]);
  }
}

void ChallengeCampaignMissionNode::onCreate() {
  missionButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
}

void ChallengeCampaignMissionNode::UpdateData() {
  timer.reset();
  auto item = Data<ChallengeCampaignMissionListData>();
  if (!item) return;
  auto& mission = *item->MissionModel;
  lockMask->Set(mission.IsLocked && !mission.IsLockedGroup, mission.ReleaseDescriptionInPopup);
  if (mission.IsLocked || mission.IsLockedGroup) return ShowLocked();
  ShowContent(mission);
  ShowTimeLeft(mission);
  mission.IsSave = true;
}

void ChallengeCampaignMissionNode::ShowLocked() {
  missionTagImage->Host().SetActive(false);
  newTag->SetActive(false);
  missionDescription->SetMessage("ー");
  missionRewardList->Host().SetActive(false);
  missionLockedRewardList->SetActive(true);
  endTimeObject->SetActive(false);
  acquiredIcon->SetActive(false);
  notAcquiredObject->SetActive(true);
  missionAchievement->SetText("0/0");
  ShowButton(normalButtonStyle, MessageID::ButtonLabelChallenge, true);
}

void ChallengeCampaignMissionNode::ShowContent(const ChallengeCampaignMissionModel& mission) {
  missionTagImage->Host().SetActive(mission.IsTagged());
  if (mission.IsTagged()) ResourceManager::Instance().LoadTexture(*missionTagImage, mission.MissionTagTextureName());
  newTag->SetActive(!mission.IsTagged() && mission.IsNew);
  missionDescription->SetMessage(mission.Description);
  missionDescription->PlayAnimation(true);
  missionRewardList->Host().SetActive(true);
  missionRewardList->MakeRewardList(mission.Rewards);
  missionLockedRewardList->SetActive(false);
  acquiredIcon->SetActive(mission.IsReceived);
  notAcquiredObject->SetActive(!mission.IsReceived);
  missionAchievement->SetText(Format("{0}/{1}", mission.Achieved, mission.Needs));
  if (mission.CanReceive) ShowButton(receiveButtonStyle, MessageID::ButtonLabelRecieve, true);
  else if (mission.HasLink) ShowButton(normalButtonStyle, MessageID::ButtonLabelChallenge, true);
  else ShowButton(cannotPressedButtonStyle, MessageID::ButtonLabelChallenging, false);
}

void ChallengeCampaignMissionNode::ShowButton(const Settings& style, MessageID label, bool isEnabled) {
  missionButton->SetInteractable(isEnabled);
  style.Apply(Host());
  missionButtonLabel->SetText(MessageManager::GetRawMessage(label));
}

std::string ChallengeCampaignMissionNode::TimeLeft(int64_t seconds) {
  constexpr int64_t day = 86400;
  if (seconds >= day) return Format("{0:D2}日", seconds / day);
  return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void ChallengeCampaignMissionNode::ShowTimeLeft(const ChallengeCampaignMissionModel& mission) {
  endTimeObject->SetActive(mission.EndTime.has_value());
  if (!mission.EndTime) return;
  if (*mission.EndTime <= Orrery::Common::Utility::GetUnixTime()) return ShowTimeOver(mission.CanReceive);
  remainingText->SetActive(true);
  timer.emplace(*mission.EndTime, [this, canReceive = mission.CanReceive](int64_t left) {
    if (left > 0) endTimeText->SetText(TimeLeft(left));
    else ShowTimeOver(canReceive);
  });
  timer->StartTimer();
}

void ChallengeCampaignMissionNode::ShowTimeOver(bool canReceive) {
  remainingText->SetActive(false);
  endTimeText->SetText(MessageManager::GetRawMessage(MessageID::EndOfPeriod));
  if (!canReceive) cannotPressedButtonStyle.Apply(Host());
}

// ---- the popup

Task<> ChallengeCampaignPopup::InitializeAsync(std::shared_ptr<ChallengeCampaignModel> campaign) {
  model = std::move(campaign);
  banner->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model->Header));
  endTimeBanner->SetActive(model->EndTime.has_value());
  if (model->EndTime)
    endTimeText->SetText(TimeUtility::UnixTimeToDateString(*model->EndTime, DateFormatType::WithoutDayOfWeekAndSeconds, true));
  specialPageButton->Clicked().Subscribe(*this, [this] { model->SpecialPage.Run(); });
  specialPageButton->SetInteractable(!model->SpecialPage.AnalyzeKey.empty());
  batchReceiveButton->Clicked().Subscribe(*this, [this] { Forget(ReceiveAsync({.campaign = model->CampaignId})); });
  missionScrollList->AddNodeTapEvent([this](int index) { Act(index); });
  missionTabList->DrawMenus(model->MenuList);
  missionTabList->OnSelected().Subscribe(*this, [this](int index) { ShowMenu(index); });
  missionGroupTabList->OnSelected().Subscribe(*this, [this](int index) { ShowGroup(index); });
  ShowReceiveCounts();
  ShowMenu(model->FirstMenuIndex);
}

void ChallengeCampaignPopup::ShowMenu(int index) {
  model->SelectMissionTab = index;
  missionTabList->Select(index);
  auto menu = model->SelectedMenu();
  bool hasSteps = menu && menu->DisplayType() == ChallengeCampaignDisplayType::Step;
  missionGroupTabList->Host().SetActive(hasSteps);
  missionInfomation->Host().SetActive(menu && !hasSteps);
  if (hasSteps) missionGroupTabList->DrawGroups(menu->GroupList);
  else if (menu) {
    missionInfomation->SetMessage(menu->Description);
    missionInfomation->PlayAnimation();
  }
  ShowGroup(0);
}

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

void ChallengeCampaignPopup::ShowReceiveCounts() {
  missionTabList->UpdateReceiveCount(model->MenuList);
  batchReceiveCount->Draw(model->BatchReceiveCount());
  batchReceiveButton->SetInteractable(model->BatchReceiveCount() > 0);
}

void ChallengeCampaignPopup::Act(int index) {
  auto& mission = *static_cast<ChallengeCampaignMissionListData&>(missionScrollList->ListData()[index]).MissionModel;
  if (!mission.CanReceive) return mission.Link.Run();
  Forget(ReceiveAsync({.campaign = model->CampaignId,
    .menu = model->SelectedMenu()->MenuId,
    .group = model->SelectedGroup()->GroupId,
    .mission = mission.MissionId}));
}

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
  ShowGroup(model->SelectMissionGroupTab);
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(
    std::move(rewards), MessageManager::GetMessage(MessageID::ReceiveResult), MessageManager::GetMessage(MessageID::RewardReceive));
}

// ---- the ways in

namespace ovo {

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
  Forget(RememberWhatWasSeen(popup, model));
  co_return popup;
}

Task<> CreateChallengeCampaignMissionPopupUseCase::ShowAsync(int64_t campaignId) {
  if (auto popup = co_await CreateInstanceAsync(campaignId)) co_await popup->ShowAndWaitHidePopupAsync();
}

void Component::CampaignMissionButton::Initialize(std::optional<ChallengeCampaignInfo> info) {
  Host().SetActive(info.has_value());
  if (!info) return;
  button->Clicked().Subscribe(*this, [this, id = info->Id] { Forget(ShowAsync(this, id)); });
  notifyIcon->RenderAmount(static_cast<int32_t>(info->Badge));
}

// What is left when it is closed. A mission may have led to another screen.
Task<> Component::CampaignMissionButton::ShowAsync(Ref<CampaignMissionButton> self, int64_t campaignId) {
  auto popup = co_await CreateChallengeCampaignMissionPopupUseCase::CreateInstanceAsync(campaignId);
  if (!popup) co_return;
  auto model = popup->Model();
  co_await popup->ShowAndWaitHidePopupAsync();
  if (self) self->notifyIcon->RenderAmount(model->BatchReceiveCount());
}

AT_START {
  Hooks::showCampaign = CreateChallengeCampaignMissionPopupUseCase::ShowAsync;
  ServerCallbackAnalyzer::RegisterCommand("challenge", [](const std::string& value) {
    if (auto id = StringExtension::ToLong(value)) Forget(CreateChallengeCampaignMissionPopupUseCase::ShowAsync(*id));
  });
}

}

DEFINE_COMPONENT(ChallengeCampaignLock)
DEFINE_COMPONENT(ChallengeCampaignTabNode)
DEFINE_COMPONENT(ChallengeCampaignTabList)
DEFINE_COMPONENT(ovo::ChallengeCampaignRewardList)
DEFINE_COMPONENT(ChallengeCampaignMissionNode)
DEFINE_COMPONENT(ChallengeCampaignPopup)
DEFINE_COMPONENT(ovo::Component::CampaignMissionButton)
