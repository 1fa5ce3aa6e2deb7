/*
 * Reports the finished live, waits for the room and shows the joint result. CoopLiveResultManager
 * first sends the room's finish request, then the request for the player's own result, and puts
 * that answer into the shared parameter. The panel reads it, plays its animation, counts the
 * numbers and starts a countdown to the ordinary live result. The member popup is opened from the
 * panel and writes friend requests back into the same parameter, so both see the same state.
 */
#include "CoopLiveResult.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "friends/FriendRelationButton.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"

using Orrery::Network::ApiClient, Orrery::Network::Error;

static void MoveToLiveResult(const CoopLiveResultPanel::Parameter& parameter) {
  SceneManager::Instance().LoadScene(Scene::LiveResult, parameter);
}

// ---- the members

using Member = NetworkModel::CoopLiveMemberResultStatus;
static CoopLiveMemberListData ShownAs(const Member& member) {
  // A dummyId marks a seat taken by the computer; its name and card come from that number and not
  // from the profile.
  return member.dummyId ? CoopLiveMemberListData(*member.dummyId) : CoopLiveMemberListData(member);
}
static std::vector<Member> ByScore(std::vector<Member> members) {
  // Stable, so equal scores keep the order they came in: 300, 500, 300 becomes 500, the first 300,
  // the second 300.
  std::ranges::stable_sort(members, std::greater(), &Member::score);
  return members;
}

void CoopLiveResultMemberNode::SetData(
  const NetworkModel::CoopLiveMemberResultStatus& member, std::optional<int32_t> place, std::function<void(int64_t)> newOnRequested) {
  onRequested = std::move(newOnRequested);
  Host().SetActive(true);
  // Without a place the whole block is hidden, the score included.
  scoreInfo->SetActive(place.has_value());
  if (place) rank->SetText(Format("{0}位", *place));
  RichTextExtension::SetText(*score, member.score, {.hasComma = true});
  ShownAs(member).Show(*profileCard, *userName, *level, *honorPanel);
  auto type = static_cast<RelationType>(member.relationType);
  friendRequestButton->Host().SetActive(!member.dummyId && type != RelationType::Myself);
  // The computer's members are treated as Myself here: there is nobody to send a request to.
  ShowRelation(member.dummyId ? RelationType::Myself : type);
  friendRequestButton->Clicked().Subscribe(*this, [this, id = member.userId] { Forget(RequestAsync(id)); });
}

void CoopLiveResultMemberNode::ShowRelation(RelationType type) {
  auto text = RelationName(type);
  relation->Host().Parent()->SetActive(!text.empty());
  relation->SetText(text);
  friendRequestButton->SetInteractable(type == RelationType::NoRelation);
}

Task<> CoopLiveResultMemberNode::RequestAsync(int64_t userId) {
  // When the request did not go through, the relation and the button stay as they were.
  if (!co_await FriendRequestUseCase::RequestAsync(userId)) co_return;
  ShowRelation(RelationType::Requesting);
  onRequested(userId);
}

void CoopLiveResultMemberPopup::Initialize(
  std::vector<NetworkModel::CoopLiveMemberResultStatus> members, std::function<void(int64_t)> onRequested) {
  auto byScore = ByScore(members);
  // The minimum keeps resize from adding blank members: eight become five, but three stay three.
  byScore.resize(std::min(byScore.size(), ScoreDisplayRankBorder));
  auto add = [&](auto& member, std::optional<int32_t> place) {
    nodeBase->Host().Clone(nodeBase->Host().Parent())->template Get<CoopLiveResultMemberNode>()->SetData(member, place, onRequested);
  };
  for (int32_t place = 1; auto& member : byScore) add(member, place++);
  // Moved once the best are in place, so that the nodes cloned afterwards come below the line.
  line->MoveLast();
  auto isAmongBest = [&](auto& member) {
    // Both ids are compared, since the computer's members are told apart by dummyId.
    return std::ranges::any_of(byScore, [&](auto& best) { return best.userId == member.userId && best.dummyId == member.dummyId; });
  };
  for (auto& member : members)
    if (!isAmongBest(member)) add(member, {});
  // Destroyed last, because every node above is cloned from it.
  nodeBase->Host().Destroy();
}

// ---- what was reached

void CoopLiveResultPanel::SetData(Parameter newParameter) {
  parameter = std::move(newParameter);
  // Needs eventInfo and coopInfo to be there; FinishAsync checks both before it calls this.
  auto& coop = *parameter->Result.eventInfo->coopInfo;
  auto& played = *LiveStagePlayStatus::Instance();
  idol->Show(played.LeaderSurfaceCardMaster());
  idol->Feel(IdolFeeling::Laugh);
  auto& song = played.Chart->MusicMaster();
  ovo::Event::Coop::CoopliveMissionModel all(coop.achievedMissionIdList);
  if (auto found = all.MissionMusicModelDictionary.find(song.MusicId); found != all.MissionMusicModelDictionary.end())
    missions = found->second;
  ResourceManager::Instance().LoadTexture(*musicJacket, song.JacketName());
  musicName->SetText(song.MusicName);
  auto count = std::ssize(coop.memberList);
  // These are the values the count starts from. The rank starts at the number of members and runs
  // to the player's own: third of ten goes from 10 to 3.
  for (auto [text, value] :
    {std::pair{totalMissionPoint, int64_t{0}}, {missionClearNum, 0}, {myScore, 0}, {myScoreRank, count}, {memberNum, count}})
    RichTextExtension::SetText(*text, value);
  ShowFaces(coop.memberList);
  meteorsRank->SetText(NameOf(static_cast<ScoreRank>(missions.MissionBorderRank)));
  missionList->MakeList(MeteorsMissionConfirmListData::ListOf(missions));
  memberListButton->Clicked().Subscribe(*this, [this] { Forget(ShowMembersAsync()); });
  okButton->Clicked().Subscribe(*this, [this] { MoveToLiveResult(parameter); });
  // The clip drives the order: its trigger starts the numbers, its end starts the countdown.
  resultAnimationCallback->OnTrigger.Add([self = Ref(this)] {
    if (self) self->CountUp();
  });
  resultAnimationCallback->OnFinish.Add([self = Ref(this)] {
    if (self) self->CountDown();
  });
}

void CoopLiveResultPanel::ShowFaces(std::vector<Member> members) {
  members = ByScore(std::move(members));
  for (size_t i = 0; i < faces.size(); ++i) {
    // The parent is switched, so a spare face disappears together with its frame.
    faces[i]->Host().Parent()->SetActive(i < members.size());
    if (i < members.size()) ShownAs(members[i]).ShowFace(*faces[i]);
  }
}

void CoopLiveResultPanel::StartAnimation() {
  timerText->Host().SetActive(false);
  Host().SetActive(true);
  resultAnimation->Play(0);
}

void CoopLiveResultPanel::CountUp() {
  auto& coop = *parameter->Result.eventInfo->coopInfo;
  auto run = [](const Ref<Text>& text, int64_t from, int64_t to) {
    Forget(RichTextExtension::StartNumberAnimationAsync(text, NumberAnimationSteps, from, to, {.hasComma = true}));
  };
  run(missionClearNum, 0, missions.AchievedMissionCount);
  run(myScore, 0, parameter->PlayResultModel.Score);
  run(myScoreRank, std::ssize(coop.memberList), coop.rank);
  run(totalMissionPoint, 0, missions.TotalMissionPoint);
}

void CoopLiveResultPanel::CountDown() {
  timerText->Host().SetActive(true);
  auto tell = [this](int64_t seconds) {
    RichTextExtension::SetText(*timerText, seconds);
    // At zero the countdown does the same as the OK button.
    if (seconds == 0) MoveToLiveResult(parameter);
  };
  timer = std::make_unique<SimpleTimer>(CountDownSeconds, tell, ClockOptions{.useRealTime = true});
  timer->StartTimer();
}

Task<> CoopLiveResultPanel::ShowMembersAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<CoopLiveResultMemberPopup>();
  // The callback holds the parameter itself and marks the member there, so a popup opened again
  // shows the request as already sent.
  popup->Initialize(parameter->Result.eventInfo->coopInfo->memberList, [result = parameter](int64_t userId) {
    auto& members = result->Result.eventInfo->coopInfo->memberList;
    auto asked = std::ranges::find(members, userId, &Member::userId);
    if (asked != members.end()) asked->relationType = static_cast<int64_t>(RelationType::Requesting);
  });
  co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- the scene

Task<> CoopLiveResultManager::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<LiveResultLoadParameter>();
  // Without ParamCreator neither of the two requests could be built, so the load fails here.
  if (!parameter || !parameter->ParamCreator) throw std::runtime_error("no live was played in a room");
  errorManager->Initialize();
  waitingMeter = Layouts::Create<MultiPlayWaitingMeter>("MultiPlayWaiting", waitingMeterArea.Get());
  waitingMeter->Initialize(MultiPlayWaitingMeter::Mode::Aggregating);
  stampManager->Initialize(Session::Take(SessionKey::StampUrl), Session::Take(SessionKey::StampRoomName));
  resultPanel->Host().SetActive(false);
  co_return;
}

Task<> CoopLiveResultManager::FinishAsync() {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResLiveResult>(parameter->ParamCreator());
  request->Keep();                              // whatever becomes of the room, the live is the player's
  coopLiveFinishRequest = ApiClient::Instance().MakeMultiPlayRequest<Finish>(MaxRetryCount, parameter->ParamCreator());
  coopLiveFinishRequest->WaitAction.Add([self = Ref(this)](const Finish& answer) {
    if (self) self->stampManager->UpdateMemberList(answer.memberList);
  });
  coopLiveFinishRequest->OnError.Add([self = Ref(this)](const Error& error) {
    if (self) Forget(self->FailAsync(error));
  });
  // The waiting meter stands in for the connecting icon, and input stays open while the others
  // finish.
  auto finish = co_await coopLiveFinishRequest->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  if (!finish.model) co_return;
  stampManager->UpdateMemberList(finish.model->memberList);

  request->DoRetry = request->IsKept = true;
  // Hooked up before ConnectAsync, so that an error during the request reaches FailAsync.
  request->OnError.Add([self = Ref(this)](const Error& error) {
    if (self) Forget(self->FailAsync(error));
  });
  auto result = co_await request->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  if (!result.model) co_return;
  // The panel and the next scene both read the result from the parameter, so it must be stored
  // before either is used.
  parameter->SetLiveResultResponse(std::move(*result.model));
  co_await Delay(1);
  waitingMeter->Host().Destroy();
  auto& event = parameter->Result.eventInfo;
  // Without the room's part of the result the panel has nothing to show, and the player goes
  // straight on.
  if (!event || !event->coopInfo) co_return MoveToLiveResult(parameter);
  resultPanel->SetData(parameter);
  resultPanel->StartAnimation();
}

// The error is taken by value, because this coroutine runs on after the handler's reference may be
// gone.
Task<> CoopLiveResultManager::FailAsync(Error error) {
  // The request is stopped before its socket is closed, and the popup comes last, when the
  // connection has been dealt with.
  co_await coopLiveFinishRequest->StopAsync();
  Orrery::Network::WebSocketClient::Instance().Close();
  co_await LiveStageNetworkManager::SettleUnheardAsync();
  co_await errorManager->CheckShowErrorPopupAsync(error);
}

DEFINE_COMPONENT(CoopLiveResultMemberNode)
DEFINE_COMPONENT(CoopLiveResultMemberPopup)
DEFINE_COMPONENT(CoopLiveResultPanel)
DEFINE_COMPONENT(CoopLiveResultManager)
