/*
 * Joins a co-op room, shows who has arrived and moves on once the server's final answer comes.
 * LoadAsync fetches the room, fills the menu and starts the countdown, and OnEntered then opens
 * the long request in WaitMembersAsync. Its interim messages go through UpdateInfo, its closing
 * answer to MoveNextSceneAsync, which fills the empty seats with ghosts during a short wait.
 * Leaving and failing both pass through StopAllTasksAsync, which needs the countdown and the
 * request to exist already.
 */
#include "CoopLiveWaitingMember.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/ConsumeResource.h"
#include "net/SceneRequest.h"
#include "storage/Session.h"

using Orrery::Network::ApiClient;

// ---- who is there

void CoopLiveMatchingMenu::Initialize(const NetworkModel::ResCoopLiveJoin& room) {
  Session::Set(SessionKey::StampUrl, room.stampServer);
  Session::Set(SessionKey::StampRoomName, room.roomName);
  stampManager->Initialize(room.stampServer, room.roomName);
  maxMember = static_cast<int32_t>(room.maxMemberNum);
  RichTextExtension::SetText(*maxMemberNum, room.maxMemberNum);
  RichTextExtension::SetText(*minMemberNum, room.minMemberNum);
  memberList->MakeList(Rows());
  device->Host().SetActive(false);
}

void CoopLiveMatchingMenu::Show() {
  device->Host().SetActive(true);
  device->Play(0);
}

// Who came last stands first.
CoopLiveMatchingMenu::Rows CoopLiveMatchingMenu::RowsOf(const Profiles& profiles) {
  Rows rows;
  for (auto& profile : profiles) rows.push_back(std::make_shared<CoopLiveMemberListData>(profile));
  std::ranges::reverse(rows);
  return rows;
}

void CoopLiveMatchingMenu::Reload(const Rows& rows) {
  RichTextExtension::SetText(*currentMemberNum, std::ssize(rows));
  // The list is built anew for each change, so the scroll position is read before and put back
  // after, to keep the player's place.
  float place = memberList->RectPosition();
  memberList->MakeList(rows);
  memberList->SetRectPosition(place);
}

void CoopLiveMatchingMenu::UpdateMemberList(const Profiles& profiles) {
  Reload(RowsOf(profiles));
  stampManager->UpdateMemberList(profiles);
}

int32_t CoopLiveMatchingMenu::SetGhostList(const Profiles& profiles, int32_t waitTime) {
  int32_t missing = std::max(maxMember - static_cast<int32_t>(profiles.size()), 0);
  // With 3 seconds and 3 empty seats each step is (3000 - 1000) / 3 = 666 ms. After the first half
  // second the ghosts appear at about 0.5, 1.2 and 1.8 seconds, before the wait ends. A full room
  // must not get here, as it would divide by zero.
  if (missing) Forget(AddGhostListAsync(RowsOf(profiles), missing, (waitTime * 1000 - 1000) / missing));
  return missing;
}

// The rows come by value because the caller returns while this still waits. Ghosts are numbered
// from 1 and go to the end, below the players.
Task<> CoopLiveMatchingMenu::AddGhostListAsync(Rows rows, int32_t missing, int32_t timePerAddition) {
  co_await Delay(0.5);
  for (int32_t number = 1; number <= missing; ++number) {
    if (number > 1) co_await Delay(timePerAddition / 1000.0);
    rows.push_back(std::make_shared<CoopLiveMemberListData>(int64_t{number}));
    Reload(rows);
  }
}

// ---- the room

Task<> CoopLiveWaitingMemberManager::LoadAsync() {
  errorManager->Initialize();
  auto room = co_await Ask<NetworkModel::ResCoopLiveJoin>(
    {.cpConsumeRate = ConsumeResourceTypeExtension::GetCoefficient(ConsumeResourceType::MeteorsEnergy, ConsumeSituation::CoopLive)});
  alert->SetActive(false);
  messageBar->UpdateText(MessageID::CoopLiveWaitingMemberTicker);
  CountDownTo(room.matchingEndTime);
  Session::Set(SessionKey::CoopLiveMemberCount, static_cast<int32_t>(room.maxMemberNum));
  matchingMenu->Initialize(room);
}

void CoopLiveWaitingMemberManager::OnEntered() {
  eventTopButton->Clicked().Subscribe(*this, [this] { Forget(LeaveAsync()); });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*eventTopButton);
  matchingMenu->Show();
  Forget(WaitMembersAsync());
}

void CoopLiveWaitingMemberManager::CountDownTo(int64_t endTime) {
  endTimeTimer =
    std::make_unique<EndTimeTimer>(endTime, [this](int64_t seconds) { timeView->Render(seconds); }, ClockOptions{.useRealTime = true});
  endTimeTimer->StartTimer();
}

void CoopLiveWaitingMemberManager::UpdateInfo(const Members& members) {
  // A new timer replaces the old one only when the server has moved the end, so repeated messages
  // leave the countdown alone.
  if (members.matchingEndTime != matchingEndTime) CountDownTo(matchingEndTime = members.matchingEndTime);
  matchingMenu->UpdateMemberList(members.memberList);
}

Task<> CoopLiveWaitingMemberManager::WaitMembersAsync() {
  coopLiveMemberRequest = ApiClient::Instance().MakeMultiPlayRequest<Members>(MaxRetryCount);
  // Both handlers hold a Ref and test it before use, as an answer can come after the scene has
  // gone.
  coopLiveMemberRequest->OnError.Add([self = Ref(this)](const Orrery::Network::Error& error) {
    if (self) Forget(self->FailAsync(error));
  });
  coopLiveMemberRequest->WaitAction.Add([self = Ref(this)](const Members& members) {
    if (!self) return;
    self->UpdateInfo(members);
    // The alert shows from the very second the end is reached while the room is still not
    // complete. If the server sets a later end, the same line hides it again.
    self->alert->SetActive(Orrery::Common::Utility::GetUnixTime({.useRealTime = true}) >= members.matchingEndTime);
  });
  // This wait can last as long as the matching does, so it neither blocks input nor shows the
  // icon; the player must still be able to leave.
  auto answer = co_await coopLiveMemberRequest->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  if (answer.model) co_await MoveNextSceneAsync(std::move(*answer.model));
}

Task<> CoopLiveWaitingMemberManager::MoveNextSceneAsync(Members members) {
  UpdateInfo(members);
  // From here on the room is complete, so the way out is closed before the last wait begins.
  eventTopButton->SetInteractable(false);
  alert->SetActive(false);
  // Both timers draw into timeView, so the first has to stop before the second starts.
  endTimeTimer->Stop();
  simpleTimer =
    std::make_unique<SimpleTimer>(MatchingFinishedWaitTime, [this](int64_t seconds) { timeView->Render(seconds, timerReadyColor); });
  int32_t ghosts = matchingMenu->SetGhostList(members.memberList, MatchingFinishedWaitTime);
  PlaySE(SE::ScoutNotification);
  co_await simpleTimer->StartAndWaitAsync();
  Session::Set(SessionKey::CoopLiveGhostCount, ghosts);
  SceneManager::Instance().LoadScene(Scene::CoopLiveDifficultySelect);
}

// ---- out of it

Task<> CoopLiveWaitingMemberManager::StopAllTasksAsync() {
  endTimeTimer->Stop();
  // This timer exists only once the room is complete, unlike the countdown, which LoadAsync has
  // made.
  if (simpleTimer) simpleTimer->Stop();
  co_await coopLiveMemberRequest->StopAsync();
  Orrery::Network::WebSocketClient::Instance().Close();
}

Task<> CoopLiveWaitingMemberManager::LeaveAsync() {
  // Stopping takes a while, and a second press during it would start another leave.
  eventTopButton->SetInteractable(false);
  co_await StopAllTasksAsync();
  errorManager->CheckConnectRoomLeave(
    [] { SceneManager::Instance().BackTo(Scene::CoopLiveTop, std::make_shared<CoopLiveTopLoadParameter>(0, true)); });
}

Task<> CoopLiveWaitingMemberManager::FailAsync(Orrery::Network::Error error) {
  co_await StopAllTasksAsync();
  co_await errorManager->CheckShowErrorPopupAsync(error);
}

DEFINE_COMPONENT(CoopLiveMatchingMenu)
DEFINE_COMPONENT(CoopLiveWaitingMemberManager)
