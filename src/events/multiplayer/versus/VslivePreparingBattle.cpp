/*
 * Tells the server that the player is ready to start, shows who else in the room is, and opens the
 * stage when the wait is over. LoadAsync sends the chosen chart and unit and keeps the playId that
 * the stage needs later. WaitAsync, begun on entering, passes the replies to Show, where the model
 * compares each with the one before it. The list nodes then animate only those who have just
 * become ready.
 */
#include "VslivePreparingBattle.h"
#include "events/core/encounter/EncounterRareBoss.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "live/select/OpenLiveStage.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/SceneRequest.h"
#include "storage/Session.h"

using Orrery::Network::ApiClient;

namespace ovo::Event::Vslive {

// ---- who is ready

// Of the computer's, who all have the number 0, the first one stands for all.
const VslivePreparingBattleWaitModel::Members& VslivePreparingBattleWaitModel::UpdateInfo(const NetworkModel::ResVsliveWait& reply) {
  Members next;
  for (auto& record : reply.memberList) {
    VsliveWaitMemberInfoModel member(record);
    auto before = std::ranges::find(members, member.UserId, [](auto& item) { return item->MemberInfo.UserId; });
    // Somebody known from the last reply counts as new when Prepared turns from false to true.
    // Somebody not known counts only if she is the player herself, so on the first reply those who
    // were ready before her appear without animation.
    bool isNew =
      before == members.end() ? member.Relation.Type == RelationType::Myself : member.Prepared && !(*before)->MemberInfo.Prepared;
    // The move empties member, so isNew must be worked out before it.
    next.push_back(std::make_shared<VslivePreparingBattleListData>(std::move(member), isNew));
  }
  // The old list is replaced only now, since the loop compares against it.
  return members = std::move(next);
}

int64_t VslivePreparingBattleWaitModel::PreparedMemberCount() const {
  return std::ranges::count_if(members, [](auto& item) { return item->MemberInfo.Prepared; });
}

void VslivePreparingBattleScrollListNode::ChangeData(int dataId, IListData& data) {
  ScrollListNodeBase::ChangeData(dataId, data);
  auto& item = dynamic_cast<VslivePreparingBattleListData&>(data);
  auto& member = item.MemberInfo;
  // Rows count from 0 but places from 1, as place 0 stands for an empty one.
  person->Render(member, dataId + 1);
  preparedObject->SetActive(member.Prepared);
  nowWaitingObject->SetActive(!member.Prepared);
  person->ShowPicture(member.Prepared ? member.StandUpImage() : "");
  voltageRankIcon->Render(member.IsGhost() ? VoltageRank::None : member.VoltageRank);
  difficultyIcon->Render(member.Difficulty);
  RichTextExtension::SetValueOrHyphen(*voltageText, member.Voltage);
  rankingText->SetText(member.EventPointRank);
  // Every reply draws the list again. Without this exit the clip and its sound would start over
  // each time for those who have long been ready.
  if (!member.Prepared || !item.DoAnimation) return nodeAnimation->Show(0, 1);
  nodeAnimation->Play(0);
  PlaySE(CueName::VsliveMatchingHolo);
}

// ---- the scene

Task<> VslivePreparingBattleScene::LoadAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<VsliveRoomLoadParameter>();
  if (!parameter) throw std::runtime_error("no room is about to play");
  isMain = parameter->IsMain;
  memberList->Initialize();                     // nobody is told of yet
  auto choice = LiveChoice::WithSong();
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResVsliveStart>({.chartId = choice.Chart.chartId,
    .unitId = choice.Unit.userUnitId,
    .eventType = static_cast<int32_t>(OpenEventType::Vslive),
    .atk = LiveStageAttackCalculator::GetTotalAtk(choice.Unit, choice.Chart.Type()),
    .tension = choice.Unit.CalculateTension()});
  // Set before the request goes out, so that a refusal leads out of the room.
  VsliveErrorHandlingUseCase::LeaveOnError(*request);
  playId = (co_await Ask(request)).playId;
  stampManager->Initialize(Session::GetValue(SessionKey::StampUrl), Session::GetValue(SessionKey::StampRoomName));
}

std::optional<std::string> VslivePreparingBattleScene::bgmByName() const { return LiveChoice::Now().Chart.BgmName(); }

void VslivePreparingBattleScene::Show(const NetworkModel::ResVsliveWait& reply) {
  auto& members = model.UpdateInfo(reply);
  memberList->MakeList(members);
  // The computer's count on both sides: with three of four members ready it reads 3/4.
  matchingCountText->SetText(Format("{0}/{1}", model.PreparedMemberCount(), members.size()));
  std::vector<VsliveWaitMemberInfoModel> people;
  for (auto& item : members) people.push_back(item->MemberInfo);
  stampManager->UpdateMemberList(people);
}

Task<> VslivePreparingBattleScene::WaitAsync() {
  auto request = ApiClient::Instance().MakeMultiPlayRequest<NetworkModel::ResVsliveWait>(MaxRetryCount);
  VsliveErrorHandlingUseCase::LeaveOnError(*request);
  // The request can outlast the scene, so the handler holds a Ref and checks it before each use.
  request->WaitAction.Add([self = Ref(this)](const NetworkModel::ResVsliveWait& reply) {
    if (self) self->Show(reply);
  });
  auto answer = co_await request->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  // Without a final reply no stage is opened; a refusal is handled by what LeaveOnError has set.
  if (!answer.model) co_return;
  Show(*answer.model);
  // Gives the animations that Show has just started time to end before the boss or the stage
  // follows.
  co_await Delay(animationDurationSec);
  if (auto& boss = answer.model->rareBossInfo)
    co_await EncounterRareBoss::PlayAsync(RareBossInfoModel(*boss, OpenEventType::Vslive), *rareBossParent, false);
  // Must come before the stage is opened, so that an aborted load still takes the player out of
  // the room.
  LeaveVsliveIfNotOpened();
  auto situation = isMain ? LiveSituation::Vslive : LiveSituation::VsliveBlitz;
  LiveStagePlayStatus::Start(LiveChoice::Now(), situation, playId, ConsumeResourceType::Charisma);
  co_await OpenLiveStageAsync();
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VslivePreparingBattleScrollListNode)
DEFINE_COMPONENT(ovo::Event::Vslive::VslivePreparingBattleScene)
