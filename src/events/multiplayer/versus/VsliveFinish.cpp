/*
 * Runs the scene that follows a live against others. On entry it polls until the room's ranking is
 * there, passing the members known so far to the stamps, then sends the player's own result and
 * builds one model from both answers. The members appear from the last rank to the first while a
 * countdown runs. The button and the countdown share one exit, which hides the members, shows the
 * duel with a boss if there was one, and loads the next scene with the same parameter.
 */
#include "VsliveFinish.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "friends/FriendRelationButton.h"
#include "net/ApiClient.h"
#include "storage/Session.h"
#include "ui/popups/PopupCreator.h"

using Orrery::Network::ApiClient;

namespace ovo::Event::Vslive {

VsliveResultModel::VsliveResultModel(const NetworkModel::ResVsliveFinish& finish, const NetworkModel::ResLiveResult& result)
  : MemberInfoList(finish.memberList.begin(), finish.memberList.end()) {
  // Her position in the list is needed as well as her entry: the third member gets index 2.
  auto me = std::ranges::find(MemberInfoList, RelationType::Myself, [](auto& member) { return member.Relation.Type; });
  // Without a boss, or without the player among the members, the duel stays unset and LeaveAsync
  // goes straight on.
  if (!result.eventInfo || !result.eventInfo->rareBossInfo || me == MemberInfoList.end()) return;
  rareBossResultModel.emplace(*result.eventInfo->rareBossInfo, *me, static_cast<int32_t>(me - MemberInfoList.begin()));
}

// ---- somebody's place

void VsliveFinishMemberScrollListNode::onCreate() {
  friendRequestButton->Clicked().Subscribe(*this, [this] { Forget(RequestAsync()); });
}

void VsliveFinishMemberScrollListNode::ChangeData(int dataId, IListData& data) {
  ScrollListNodeBase::ChangeData(dataId, data);
  auto& member = dynamic_cast<VsliveFinishMemberListData&>(data).MemberInfoModel;
  person->Render(member, dataId + 1);
  if (member.UnitLeaderCardMaster) person->ShowPicture(member.StandUpImage());
  rank->SetText(Format("{0}", member.Rank));
  // Ranks below 1 count as 1, and those past the palette take its last colour: with three colours,
  // rank 2 takes index 1 and rank 5 index 2. At least one colour must be set.
  rankPlate->SetColor(rankColors.at(std::min(static_cast<size_t>(std::max(member.Rank, 1)), rankColors.size()) - 1));
  RichTextExtension::SetText(*score, int64_t{member.Score}, {.hasComma = true});
  RichTextExtension::SetText(*combo, int64_t{member.Combo.num});
  difficultyBonus->SetText(Format("{0}%", member.DifficultyBonus));
  // Ghosts and the player herself get no button. Somebody who already has another relation to her
  // keeps it, but it can't be pressed.
  friendRequestButton->Host().SetActive(!member.IsGhost() && member.Relation.Type != RelationType::Myself);
  friendRequestButton->SetInteractable(member.Relation.Type == RelationType::NoRelation);
  nodeAnimation->Show(0, 0);
}

int32_t VsliveFinishMemberScrollListNode::Rank() const {
  auto item = Data<VsliveFinishMemberListData>();
  // Zero stands for a row without data; it lies outside the ranks that have a sound.
  return item ? item->MemberInfoModel.Rank : 0;
}

void VsliveFinishMemberScrollListNode::PlayShowAnimation() {
  nodeAnimation->Play(0);
  if (Rank() == 1) firstPlace->Play(0);
}

Task<> VsliveFinishMemberScrollListNode::RequestAsync() {
  auto member = Data<VsliveFinishMemberListData>();
  // A request that didn't go through leaves the button as it was, so she can try again.
  if (member && co_await FriendRequestUseCase::RequestAsync(*member->MemberInfoModel.UserId)) friendRequestButton->SetInteractable(false);
}

// ---- all of them

std::vector<VsliveFinishMemberAnimation::Node> VsliveFinishMemberAnimation::Nodes() const {
  // Rows for which the list has no node are left out, so there may be fewer nodes than members.
  std::vector<Node> nodes;
  for (int i = 0; i < memberList->ListData().Count(); ++i)
    if (auto node = dynamic_cast<VsliveFinishMemberScrollListNode*>(memberList->FindNode(i))) nodes.emplace_back(node);
  return nodes;
}

Task<> VsliveFinishMemberAnimation::PlayAnimationAsync() {
  // The reveal runs on its own while this task lasts a fixed time. With four different ranks the
  // rows start at 0, 0.6, 1.2 and 1.8 seconds, well within the default 3.2.
  Forget(ShowAllAsync());
  co_await Delay(showDurationSec);
}

Task<> VsliveFinishMemberAnimation::ShowAllAsync() {
  using enum CueName;
  constexpr CueName sounds[]{VsliveResultRank1, VsliveResultRank2, VsliveResultRank3, VsliveResultRank4};
  auto nodes = Nodes();
  // Highest number first, so the winner comes last; being stable, the sort keeps members of equal
  // rank in list order.
  std::ranges::stable_sort(nodes, std::greater(), [](auto& node) { return node->Rank(); });
  for (size_t i = 0; i < nodes.size(); ++i) {
    nodes[i]->PlayShowAnimation();
    int32_t rank = nodes[i]->Rank();
    // Skips sound and pause while the next row shares the rank. Ranks 4, 2, 2, 1 give three steps:
    // the fourth, both seconds together with one sound, then the first.
    if (i + 1 < nodes.size() && nodes[i + 1]->Rank() == rank) continue;
    if (rank >= 1 && rank <= std::ssize(sounds)) PlaySE(sounds[rank - 1]);
    if (i + 1 < nodes.size()) co_await Delay(everyRankDelaySec);
  }
}

Task<> VsliveFinishMemberAnimation::PlayHideAnimationAsync() {
  Forget(HideAllAsync());
  co_await Delay(hideDurationSec);
}

Task<> VsliveFinishMemberAnimation::HideAllAsync() {
  auto nodes = Nodes();
  // From the bottom row up. With four rows the last one starts after 0.24 seconds, which leaves
  // its clip the rest of hideDurationSec.
  std::ranges::reverse(nodes);
  for (auto node : nodes) {
    node->PlayHideAnimation();
    co_await Delay(hideDelaySec);
  }
}

// ---- more of it

void VsliveFinishMemberScoreView::Render(const VsliveFinishMemberModel& model, int32_t place) {
  Host().SetActive(true);
  person->Render(model, place + 1);
  // PotentialModel is set exactly when the card master is, so this one test covers both.
  if (model.UnitLeaderCardMaster) cardIcon->SetData(model.UnitLeaderCardMaster, *model.PotentialModel);
  else cardIcon->Clear();
  difficultyIcon->Render(model.Difficulty);
  auto& notes = model.Combo;
  RichTextExtension::SetText(*score, int64_t{model.Score}, {.hasComma = true});
  RichTextExtension::SetText(*combo, int64_t{notes.num});
  // The order must match that of the judgement texts, of which there have to be five.
  for (size_t i = 0; auto count : {notes.perfect, notes.great, notes.good, notes.bad, notes.miss})
    RichTextExtension::SetText(*judgements.at(i++), int64_t{count});
  RichTextExtension::SetText(*difficultyBonus, int64_t{model.DifficultyBonus});
  RichTextExtension::SetValueOrHyphen(*tension, model.Tension);
  RichTextExtension::SetValueOrHyphen(*atk, model.Atk);
  // A full perfect hides the mark for the full combo, so the two are never seen together.
  fullComboObject->SetActive(model.IsFullCombo && !model.IsFullPerfect);
  fullPerfectObject->SetActive(model.IsFullPerfect);
}

void VsliveResultDetailPopup::SetData(const std::vector<VsliveFinishMemberModel>& members) {
  // The popup has a fixed set of views: members beyond them are not shown, and spare views are
  // left as they are.
  for (size_t i = 0; i < std::min(members.size(), memberList.size()); ++i) memberList[i]->Render(members[i], static_cast<int32_t>(i));
}

// ---- the scene

Task<> VsliveFinishScene::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<LiveResultLoadParameter>();
  if (!parameter || !parameter->ParamCreator) throw std::runtime_error("no live was played against others");
  memberList->Initialize();                     // nobody is told of yet
  Layouts::Create<MultiPlayWaitingMeter>("MultiPlayWaiting", waitingMeterArea.Get())->Initialize(MultiPlayWaitingMeter::Mode::Aggregating);
  stampManager->Initialize(Session::GetValue(SessionKey::StampUrl), Session::GetValue(SessionKey::StampRoomName));
  okButton->Clicked().Subscribe(*this, [this] { Forget(LeaveAsync()); });
  detailButton->Clicked().Subscribe(*this, [this] { Forget(ShowDetailAsync()); });
  co_return;
}

Task<> VsliveFinishScene::FinishAsync() {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResLiveResult>(parameter->ParamCreator());
  request->Keep();                              // whatever becomes of the room, the live is the player's
  auto poll = ApiClient::Instance().MakeMultiPlayRequest<NetworkModel::ResVsliveFinish>(MaxRetryCount, parameter->ParamCreator());
  VsliveErrorHandlingUseCase::LeaveOnError(*poll);
  // An answer may arrive when the scene is already gone, so self is tested before use.
  poll->WaitAction.Add([self = Ref(this)](const NetworkModel::ResVsliveFinish& answer) {
    std::vector<VsliveFinishMemberModel> people(answer.memberList.begin(), answer.memberList.end());
    if (self) self->stampManager->UpdateMemberList(people);
  });
  // The wait depends on the other players, so it asks for neither an icon nor an input block.
  auto finish = co_await poll->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  if (!finish.model) co_return;

  request->DoRetry = request->IsKept = true;
  VsliveErrorHandlingUseCase::LeaveOnError(*request);
  auto result = co_await request->ConnectAsync();
  if (!result.model) co_return;
  parameter->SetLiveResultResponse(std::move(*result.model));
  // Read only after the response has been stored in the parameter. The model must be in place
  // before ShowAsync, since the details and the exit use it without a test.
  model.emplace(*finish.model, parameter->Result);
  co_await ShowAsync();
}

Task<> VsliveFinishScene::ShowAsync() {
  std::vector<std::shared_ptr<VsliveFinishMemberListData>> members;
  for (auto& member : model->MemberInfoList) members.push_back(std::make_shared<VsliveFinishMemberListData>(member));
  stampManager->UpdateMemberList(model->MemberInfoList);
  waitingMeterArea->SetActive(false);
  frameAnimation->Host().SetActive(true);
  memberList->MakeList(members);
  // Starts beside the reveal, so the 180 seconds include it.
  Forget(CountDownAsync());
  // Holds until the end of the method, so no button can interrupt the reveal.
  InputBlock block;
  frameAnimation->Play(0);
  co_await memberAnimation->PlayAnimationAsync();
}

Task<> VsliveFinishScene::CountDownAsync() {
  // A field, because LeaveAsync has to stop it when the player leaves early.
  timer = std::make_unique<SimpleTimer>(
    VsliveResultModel::CountTime, [this](int64_t seconds) { RichTextExtension::SetText(*countDownTimerText, seconds); },
    ClockOptions{.useRealTime = true});
  co_await timer->StartAndWaitAsync();
  co_await LeaveAsync();
}

Task<> VsliveFinishScene::ShowDetailAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<VsliveResultDetailPopup>();
  popup->SetData(model->MemberInfoList);
  co_await popup->ShowAsync();
}

Task<> VsliveFinishScene::LeaveAsync() {
  // The button and the countdown can both get here. The flag is set before anything is awaited, so
  // only the first call goes on.
  if (std::exchange(isLeaving, true)) co_return;
  timer->Stop();
  {
    // Confined to this scope: the duel that may follow needs taps, both to skip it and to press
    // its button.
    InputBlock block;
    frameAnimation->Play(1);
    co_await memberAnimation->PlayHideAnimationAsync();
  }
  if (model->rareBossResultModel) co_await rareBossResultPresenter->ShowAndWaitAsync(*model->rareBossResultModel);
  SceneManager::Instance().LeaveForGood();
  SceneManager::Instance().LoadScene(Scene::LiveResult, parameter);
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VsliveFinishMemberScrollListNode)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveFinishMemberAnimation)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveFinishMemberScoreView)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveResultDetailPopup)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveFinishScene)
