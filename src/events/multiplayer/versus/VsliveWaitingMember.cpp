/*
 * Joins a room, shows who is in it and moves on once it is complete. LoadAsync joins and sets up
 * empty seats; OnEntered starts the countdown and MatchAsync, which passes each interim list of
 * members to Show and, after the final one, asks for the result of the matching. Show has the
 * model work out the seats and gives them to both the list and the stamps. The button can be used
 * to leave only while members are still being gathered.
 */
#include "VsliveWaitingMember.h"
#include "VsliveMusicAndDifficultySelect.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/Session.h"

using Orrery::Network::ApiClient;

namespace ovo::Event::Vslive {

// ---- the seats

const VsliveWaitingMemberModel::Seats& VsliveWaitingMemberModel::Update(const Members& members, bool isMatchingComplete) {
  // Each member is looked up by user id, not by position, in the seats of the last call. With A in
  // seat 0 and a new list of B, A, seat 0 is new and animates, while A keeps her data in seat 1
  // without animation. Members beyond maxMemberNum are left out, and missing ones give empty
  // seats.
  Seats next;
  for (size_t i = 0; i < maxMemberNum; ++i) {
    auto member = i < members.size() ? &members[i] : nullptr;
    auto id = member ? std::optional(member->userId) : std::nullopt;
    auto before = std::ranges::find(seats, id, [](auto& seat) { return seat->MemberInfo.UserId; });
    bool isKnown = before != seats.end();
    // Who does not show herself yet keeps her outline.
    auto info = isKnown && member && !isMatchingComplete ? (*before)->MemberInfo : VsliveMemberInfoModel(member, isMatchingComplete);
    // On completion even known members are rebuilt and animate, except the player herself. This
    // must read info before the next line moves it away.
    bool isRevealed = isMatchingComplete && info.Relation.Type != RelationType::Myself;
    next.push_back(std::make_shared<VsliveMemberListData>(std::move(info), !isKnown || isRevealed));
  }
  // The old seats have to last until here, because the loop searches them for each new one.
  return seats = std::move(next);
}

void VsliveMemberScrollListNode::ChangeData(int dataId, IListData& data) {
  ScrollListNodeBase::ChangeData(dataId, data);
  auto& seat = dynamic_cast<VsliveMemberListData&>(data);
  auto& member = seat.MemberInfo;
  // Occupied seats are numbered from 1, so dataId 2 renders as 3, and 0 stands for an empty one.
  person->Render(member, member.IsEmpty() ? 0 : dataId + 1);
  nowMatchingObject->SetActive(member.IsEmpty());
  person->ShowPicture(member.CharaImageFileName);
  playerHonorView->SetData(member.HonorInfoList);
  if (member.IsEmpty() || !seat.DoAnimation) return nodeAnimation->Show(0, 1);
  nodeAnimation->Play(0);
  PlaySE(CueName::VsliveMatchingHolo);
}

// ---- the room

Task<> VsliveWaitingMemberScene::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<VsliveWaitingMemberLoadParameter>();
  if (!parameter) throw std::runtime_error("no room was looked for");
  // A SelectedMusicId of 0 means no particular song, so it also sets isRandom.
  auto room = co_await Ask<NetworkModel::ResVsliveJoin>({.cpConsumeRate = parameter->CpConsumeRate,
    .boost = parameter->BoostItemNum,
    .selectedMusicId = parameter->SelectedMusicId,
    .isRandom = parameter->SelectedMusicId == 0});
  Session::Set(SessionKey::StampUrl, room.stampServer);
  Session::Set(SessionKey::StampRoomName, room.roomName);
  stampManager->Initialize(room.stampServer, room.roomName);
  waitingMemberModel.emplace(room.maxMemberNum);
  memberList->MakeList(waitingMemberModel->Update({}, false));
  matchingStatusText->SetText(MessageManager::GetRawMessage(MessageID::VsliveMatchingWait));
  matchingEndTime = room.matchingEndTime;
}

void VsliveWaitingMemberScene::OnEntered() {
  backButton->Clicked().Subscribe(*this, [this] { Leave(); });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*backButton);
  auto tell = [this](int64_t seconds) {
    ShowTime(seconds, defaultTimeColor);
    // With the limit at 3, the button works at 4 seconds and is disabled at 3. While disabled it
    // does not answer the back key of the device either.
    backButton->SetInteractable(seconds > BackButtonDisableTimeSec);
  };
  timer = std::make_unique<EndTimeTimer>(matchingEndTime, tell, ClockOptions{.useRealTime = true});
  timer->StartTimer();
  Forget(MatchAsync());
}

void VsliveWaitingMemberScene::ShowTime(int64_t seconds, Color color) {
  RichTextExtension::SetText(*countDownTimerText, seconds);
  countDownTimerText->SetColor(color);
}

void VsliveWaitingMemberScene::Show(const Members& members, bool isMatchingComplete) {
  auto& seats = waitingMemberModel->Update(members.memberList, isMatchingComplete);
  memberList->MakeList(seats);
  std::vector<VsliveMemberInfoModel> people;
  for (auto& seat : seats) people.push_back(seat->MemberInfo);
  stampManager->UpdateMemberList(people);
}

Task<> VsliveWaitingMemberScene::MatchAsync() {
  memberRequest = ApiClient::Instance().MakeMultiPlayRequest<Members>(MaxRetryCount);
  VsliveErrorHandlingUseCase::LeaveOnError(*memberRequest);
  // The callback holds a Ref and checks it, since the request may outlive the scene.
  memberRequest->WaitAction.Add([self = Ref(this)](const Members& members) {
    if (self) self->Show(members, false);
  });
  auto members = co_await memberRequest->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  if (!members.model) co_return;

  // The timer has to stop as well: another tick with more than 3 seconds left would enable the
  // button again.
  timer->Stop();
  backButton->SetInteractable(false);
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResVsliveMatched>();
  VsliveErrorHandlingUseCase::LeaveOnError(*request);
  auto matched = co_await request->ConnectAsync({.isShowConnectingIcon = false});
  if (!matched.model) co_return;
  if (matched.model->music.empty()) co_return co_await VsliveErrorHandlingUseCase::ConnectLeaveAndMoveEventTopAsync(true);
  if (matched.model->userStatus) Player::Instance().UpdateCp(*matched.model->userStatus);
  if (auto& item = matched.model->userItem) Player::Instance().UpdateItem(item->itemId, item->itemNum);

  matchingStatusText->SetText(MessageManager::GetRawMessage(MessageID::VsliveMatchingComplete));
  // The reveal waits for the matched reply, so a room that ends without music never gets to it.
  Show(*members.model, true);
  SimpleTimer countDown(MatchedWaitTimeSec, [this](int64_t seconds) { ShowTime(seconds, matchedTimeColor); }, {.useRealTime = true});
  co_await countDown.StartAndWaitAsync();
  MoveOn(Scene::VsliveMusicAndDifficultySelect,
    std::make_shared<VsliveMusicAndDifficultySelectLoadParameter>(*matched.model, parameter->IsMain));
}

void VsliveWaitingMemberScene::Leave() {
  // Disabled at once, so that a second tap cannot leave again.
  backButton->SetInteractable(false);
  timer->Stop();
  Forget(memberRequest->StopAsync());
  Forget(VsliveErrorHandlingUseCase::ConnectLeaveAndMoveEventTopAsync(false));
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VsliveMemberScrollListNode)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveWaitingMemberScene)
