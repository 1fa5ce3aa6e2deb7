/*
 * Loads the missions from the server, lays them out as tabs of rows and collects their rewards.
 * LoadAsync turns the tabs of the reply into lists of shared MissionListData, and the rows, the
 * picked mission and the receive-all button work on those same objects. A tap on a row opens the
 * detail popup or goes to GetMissionReward, where the receive-all button leads too. That path
 * sends the ids, writes the reply back into the shared items and then shows the reward popups. The
 * lists have to be set up before a tab can be switched or marked.
 */
#include "MissionScene.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "home/notices/ForcePopupUseCase.h"
#include "net/SceneRequest.h"
#include "player/FreeAutoTicket.h"
#include "player/LevelUp.h"
#include "player/RewardPopups.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/NumberViews.h"
#include <unordered_map>
#include <unordered_set>

// ---- a mission

MissionListData::MissionListData(NetworkModel::UserMission mission, int64_t missionCategoryId)
  : MissionCategory(static_cast<::MissionCategory>(missionCategoryId)), Mission(std::move(mission)) {
  // Reads the member and not the parameter, which has been moved from by now.
  if (Mission.endTime) EndTimeText = ToRemainTime(*Mission.endTime, Orrery::Common::Utility::GetUnixTime());
}

// Both times count in seconds. The end itself is already over: with an end of 1000, 999 leaves one
// second to format and 1000 gives the closing word.
std::string MissionListData::ToRemainTime(int64_t endTime, int64_t currentTime) {
  int64_t remaining = endTime - currentTime;
  if (remaining < 1) return "終了";
  return "残り " + TimeUtility::SecondsToTimeString(remaining, TimeFormatType::DaysHoursMinutesJapaneseWithoutPadding);
}

// Holding self keeps the item alive while the popup is being created, even if the lists drop it
// meanwhile. The item must belong to a shared_ptr, as those from MakeItems do.
Task<> MissionListData::ShowDetailPopupAsync() {
  auto self = std::static_pointer_cast<MissionListData>(shared_from_this());
  auto popup = co_await PopupCreator::CreatePopupAsync<MissionDetailPopup>();
  popup->Initialize(*self);
  co_await popup->ShowAsync();
}

void MissionDetailPopup::Initialize(const MissionListData& data) {
  auto& mission = data.Mission;
  auto reward = data.Reward();
  rewardIcon->SetData(reward);
  // An episode is shown by name alone; other rewards get their number, as in "name × 5".
  rewardText->SetText(reward.Type == RewardType::Episode ? reward.Name() : Format("{0} × {1}", reward.Name(), reward.Num));
  missionDescription->SetText(StringExtension::ToNonBreakingSpace(mission.description));
  progressText->SetText(Format("{0} / {1}", data.ReachedNum(), mission.targetNum));
  progressGauge->Set(data.Part());
  limitedText->Host().SetActive(data.IsShowLimiteDate());
  if (mission.endTime)
    limitedText->SetText("実施期間：" + TimeUtility::UnixTimeToDateString(*mission.endTime, DateFormatType::Default, {.isLimit = true}));
  tryButton->Host().SetActive(!mission.sceneName.empty());
  // The scene name is copied into the handler, since the popup keeps no hold on the item it was
  // filled from. Without the key, FindPicked has nothing to pick should the missions load again
  // with this same parameter.
  tryButton->Clicked().Subscribe(*this, [scene = mission.sceneName] {
    // Whoever comes back has seen them.
    if (auto parameter = SceneManager::Instance().LoadParameter<MissionLoadParameter>()) parameter->PickupKey.reset();
    ServerCallbackAnalyzer::LoadScene(scene);
  });
}

// ---- a row

void MissionNode::OnStart() {
  IsSelectable = true;
  // Which button was pressed makes no difference: Act decides by the state of the mission.
  for (auto& button : {nodeButton, detailButton, receiveButton}) button->Clicked().Subscribe(*this, [this] { Act(); });
}

// Marks and buttons are switched on or off outright, so that filling a node again after a reward
// was received leaves no old glow behind.
void MissionNode::UpdateData() {
  ListNodeBase::UpdateData();
  if (!Data) return;
  auto& mission = Data->Mission;
  rewardIcon->SetData(Data->Reward());
  amountText->SetText(NumberExtension::ToAmountString(mission.rewardNum, false));
  missionDescription->SetText(StringExtension::ToNonBreakingSpace(mission.description));
  percentText->SetText(Format("{0}%", Data->Percent()));
  // The percentage is a whole number rounded down, so 1 of 300 counts as 0 here, though the gauge
  // already moves a little.
  StandBack(*percentText, Data->Percent() == 0);
  progressGauge->Set(Data->Part());
  limitMissionObj->SetActive(Data->IsShowLimiteDate());
  limitMissionDateText->SetText(Data->EndTimeText);
  detailButton->Host().SetActive(!mission.achieved);
  receiveButton->Host().SetActive(Data->CanReceive());
  receiveGlow->SetActive(Data->CanReceive());
  achievedButton->SetActive(mission.rewardReceived);
}

// Nothing happens once the reward is taken. An unfinished mission shows its details, and a
// finished one is sent up to the scene as a list of one, which takes the same way as receiving
// many.
void MissionNode::Act() {
  if (!Data || Data->Mission.rewardReceived) return;
  if (!Data->Mission.achieved) return Forget(Data->ShowDetailPopupAsync());
  Forget(GetAbove<MissionScene>()->GetMissionReward({Data}));
}

// ---- the lists

// Group after group, and each as the server has it.
static MissionListManager::Items InOrder(const MissionListManager::Items& missions, std::function<int(const MissionListData&)> groupOf) {
  // Goes through the missions once per group number, which keeps the given order within a group:
  // groups 2, 0, 2, 1 come out as second, fourth, first, third. The loop ends when as many are
  // placed as were given, so groupOf has to answer with small numbers from 0 up.
  MissionListManager::Items ordered;
  ordered.reserve(missions.size());
  for (int group = 0; ordered.size() < missions.size(); ++group)
    for (auto& mission : missions)
      if (groupOf(*mission) == group) ordered.push_back(mission);
  return ordered;
}

bool MissionListManager::CheckNotify(TabListMenuNode& node) const {
  // The index of the tab is also that of its list; at() throws if there is no such list.
  bool any = std::ranges::any_of(dataList.at(node.Index), [](auto& mission) { return mission->CanReceive(); });
  node.UpdateNotify(any);
  return any;
}

void MissionListManager::UpdateAllCategoriesMissions(
  const std::vector<int64_t>& receivedIds, const std::vector<NetworkModel::Mission>& present) {
  // The map points into `present` and is good for this call only. Items are changed in place, so
  // whoever shares them sees the new state.
  std::unordered_set<int64_t> received(receivedIds.begin(), receivedIds.end());
  std::unordered_map<int64_t, const NetworkModel::UserMission*> known;
  for (auto& tab : present)
    for (auto& mission : tab.userMissionList) known[mission.userMissionId] = &mission;
  for (auto& missions : dataList) {
    for (auto& item : missions) {
      auto& mission = item->Mission;
      // A mission that the reply leaves out keeps its old record. The received mark comes after
      // the copy, which would otherwise overwrite it.
      if (auto now = known.find(mission.userMissionId); now != known.end()) mission = *now->second;
      if (received.contains(mission.userMissionId)) mission.UpdateRewardReceived(true);
    }
    // Received ones go to the end and the rest keep their order, so a picked mission stays first
    // until it is received.
    missions = InOrder(missions, [](auto& item) { return item.Mission.rewardReceived ? 1 : 0; });
  }
  scrollList->UpdateAllNode();
}

// ---- the scene

// The id of the mission that shall stand first. An honour is known by what it is, not by how it is earned.
static std::optional<int64_t> FindPicked(const std::vector<NetworkModel::Mission>& tabs, const MissionLoadParameter& parameter) {
  // Outside the honours the key is a mission id already. For an honour it is a reward id, and the
  // first mission in that category that gives this reward supplies the mission id; without a match
  // nothing is picked.
  if (parameter.PickupCategory != static_cast<int32_t>(MissionCategory::Honor) || !parameter.PickupKey) return parameter.PickupKey;
  for (auto& tab : tabs)
    if (tab.category == parameter.PickupCategory)
      for (auto& mission : tab.userMissionList)
        if (mission.rewardId == *parameter.PickupKey) return mission.missionId;
  return std::nullopt;
}

// The picked one, what can be received now, what is still to be done, what is over.
static MissionScene::Items MakeItems(const NetworkModel::Mission& tab, std::optional<int64_t> pickedId) {
  MissionScene::Items missions;
  missions.reserve(tab.userMissionList.size());
  for (auto& mission : tab.userMissionList) missions.push_back(std::make_shared<MissionListData>(mission, tab.category));
  // The order of the questions matters: a picked mission leads even when it is received, and
  // received is asked before achieved because a received mission would otherwise land among those
  // to collect. An empty pickedId equals no id, so group 0 is then empty.
  return InOrder(missions, [pickedId](auto& item) {
    auto& mission = item.Mission;
    return mission.missionId == pickedId ? 0 : mission.rewardReceived ? 3 : mission.achieved ? 1 : 2;
  });
}

Task<> MissionScene::LoadAsync() {
  // Stays off until UpdateReceivable finds something, since GetMissionReward cannot work on an
  // empty list.
  collectivelyReceiveButton->SetInteractable(false);
  collectivelyReceiveButton->Clicked().Subscribe(*this, [this] { Forget(GetMissionReward(AllReceivable())); });
  auto tabs = (co_await Ask<NetworkModel::ResMissionMain>()).missionList;
  if (tabs.empty()) {                           // says that there are none
    // One empty list gives MakeList something to stand on. No menu is built on this way, and the
    // receive-all button stays off.
    missionListManager->SetUp({Items()});
    co_return missionListManager->MakeList();
  }
  auto given = SceneManager::Instance().LoadParameter<MissionLoadParameter>();
  MissionLoadParameter parameter;
  if (given) parameter = *given;
  auto pickedId = FindPicked(tabs, parameter);
  auto opening = std::ranges::find(tabs, parameter.PickupCategory, &NetworkModel::Mission::category);
  // A category that the server doesn't list opens the first tab.
  int first = opening == tabs.end() ? 0 : static_cast<int>(opening - tabs.begin());

  // Lists and menu entries grow in the same loop, so that one index serves both; Activate and
  // CheckNotify count on it.
  std::vector<Items> lists;
  Row items;
  for (auto& tab : tabs) {
    lists.push_back(MakeItems(tab, pickedId));
    items.push_back(std::make_shared<MissionTab>(tab));
  }
  auto& shown = lists[first];
  // MakeItems has put the picked mission in front if the tab holds it, so looking at the first row
  // is enough. This must come before the lists are moved away, as `shown` refers into them.
  if (pickedId && !shown.empty() && shown.front()->Mission.missionId == *pickedId) picked = shown.front();
  missionListManager->SetUp(std::move(lists));
  missionListManager->MakeList({}, first);
  co_await initialize(std::move(items), first);
  // Needs the menu that initialize has built and the lists given to SetUp.
  UpdateReceivable();
}

void MissionScene::OnEntered() {
  // A picked mission that is already achieved opens no popup; its row stands first all the same.
  if (picked && !picked->Mission.achieved) Forget(picked->ShowDetailPopupAsync());
}

void MissionScene::Activate(TabListMenuNode& node) {
  TabListSceneBase::Activate(node);
  // While loading, LoadAsync itself makes the first list, so a tab activated then must not switch
  // it.
  if (DidFinishLoad()) missionListManager->Switch(node.Index);
}

// ---- receiving

MissionScene::Items MissionScene::AllReceivable() const {
  // Tab after tab in the order shown, which also decides which tickets come first in
  // WithinTicketLimit.
  Items receivable;
  for (auto& missions : missionListManager->GetAllCategoriesMissions())
    for (auto& mission : missions)
      if (mission->CanReceive()) receivable.push_back(mission);
  return receivable;
}

void MissionScene::UpdateReceivable() {
  bool any = false;
  // The |= asks each tab even after one has said yes, because CheckNotify also renews the mark of
  // the tab.
  menu->ForEach([&](auto& node) { any |= missionListManager->CheckNotify(node); });
  collectivelyReceiveButton->SetInteractable(any);
}

// Free tickets beyond what may be held wait for another time, and with them all that come later.
static MissionScene::Items WithinTicketLimit(MissionScene::Items missions) {
  RewardData ticket(RewardType::Item, static_cast<int64_t>(ItemID::FreeAutoTicket), 1);
  // With at most 10 and 7 held there is room for 3. Rewards of 2, 2 and 1 tickets leave 1, -1 and
  // -2: the first stays, the others go, even the single one that would have fitted. Other rewards
  // pass untouched, and a negative maximum means no limit.
  int64_t most = ticket.GetMaxNum(), room = most - ticket.GetCurrentNum();
  if (most >= 0)
    std::erase_if(missions, [&](auto& mission) {
      auto reward = mission->Reward();
      return reward.Type == ticket.Type && reward.Id == ticket.Id && (room -= reward.Num) < 0;
    });
  return missions;
}

// At least one mission must be given. The first reward is noted before the filter, because the
// message needs it when nothing is left; in that case they were all tickets.
Task<> MissionScene::GetMissionReward(Items missions) {
  auto first = missions.front()->Reward();
  missions = WithinTicketLimit(std::move(missions));
  if (missions.empty()) {
    ReceiveRewardUseCase::CheckReceiveFreeAutoTicket(first, ReceiveRewardUseCase::MessageType::Received);      // says why
    co_return;
  }
  // One request carries all the ids. The rewards are noted now, before the reply overwrites the
  // records they are read from.
  std::vector<int64_t> ids;
  std::vector<RewardData> rewards;
  for (auto& mission : missions) {
    ids.push_back(mission->Mission.userMissionId);
    rewards.push_back(mission->Reward());
  }
  auto [isError, reply] =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResMissionResult>({.userMissionId = ids})->ConnectAsync();
  // After a failure nothing has been changed here, so the rows can still be tapped again.
  if (isError || !reply) co_return;
  // Holdings, rows and marks are brought up to date before the first popup is awaited, so what
  // lies behind it is already right.
  if (reply->acquisition) reply->acquisition->ReceiveData();
  missionListManager->UpdateAllCategoriesMissions(ids, reply->missionList);
  UpdateReceivable();
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(rewards, MessageManager::GetMessage(MessageID::ReceiveResult), reply->message);
  // The popups come one after another: rewards, then a level-up, then what the server wants shown.
  if (reply->acquisition && reply->acquisition->levelUpInfo)
    co_await LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel(*reply->acquisition->levelUpInfo));
  if (reply->forcePopup) co_await ovo::ForcePopupUseCase::ShowPopupAsync(ovo::ForcePopupInfoModel(*reply->forcePopup));
}

DEFINE_COMPONENT(MissionScrollList)
DEFINE_COMPONENT(MissionListManager)
DEFINE_COMPONENT(MissionNode)
DEFINE_COMPONENT(MissionScene)
DEFINE_COMPONENT(MissionDetailPopup)
