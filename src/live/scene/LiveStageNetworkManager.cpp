/*
 * Reports how a live ended and hands on what comes back. The numbers are read out of the play's
 * models into a request, and SendAsync has it kept and retried until the server has dealt with it.
 * Both a played live and one given up take that path; the first reply ends up in the parameter for
 * the result scene, the second in the player's holdings. SettleUnheardAsync does the same for a
 * request left over without an answer. The shared LiveStagePlayStatus is deleted once such a
 * request is settled, so whatever is still needed from it has to be read before sending.
 */
#include "LiveStageNetworkManager.h"
#include "net/ApiClient.h"
#include "net/messages/LiveStart.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;
using NetworkModel::ReqLiveResult, NetworkModel::ResLiveResult;

// The notes are copied and the rest are plain values, so the request no longer depends on the play
// once it is made.
static ReqLiveResult ResultParam(int64_t playId, LiveResultType result, const LiveStage::LiveStageRootModel& root) {
  auto& notes = root.ComboModel.Evaluations();
  return {.play = playId,
    .result = static_cast<int64_t>(result),
    .score = root.ScoreModel.CurrentScore(),
    .combo = root.ComboModel.MaxCombo(),
    .notes = {notes.begin(), notes.end()},
    .tension = root.HpModel.CurrentHp(),
    .totalNotes = root.ComboModel.TotalCombo()};
}
ReqLiveResult LiveStageNetworkManager::CreateResultParam(int64_t playId, const Live::Play& play, bool isLiveStageStop) {
  // Giving up is asked first: a live left with the game already over is reported as Stop, not as
  // Failure.
  auto result = isLiveStageStop ? LiveResultType::Stop : play.RootModel.IsGameOver() ? LiveResultType::Failure : LiveResultType::Success;
  return ResultParam(playId, result, play.RootModel);
}

std::shared_ptr<LiveResultLoadParameter> LiveStageNetworkManager::CreateLoadParameter(const Live::Play& play) {
  auto& root = play.RootModel;
  // In a room, in practice and at a guerrilla nobody loses, even with an empty heart. A replay ends as its live did.
  auto status = LiveStagePlayStatus::Instance();
  bool isLost = root.IsGameOver() || (status && status->Situation == LiveSituation::Replay && root.HpModel.IsZero());
  // A heart of 0 tells the result scene that the live was lost. A live that ends at 0 without
  // being lost is therefore passed on as 1, and a lost one as 0 whatever its heart shows.
  return std::make_shared<LiveResultLoadParameter>(
    LiveStagePlayResultModel(root.ScoreModel, root.ComboModel, play.Input->GapList()), isLost ? 0 : std::max(root.HpModel.CurrentHp(), 1));
}

// The live is kept on the device until the server has dealt with it.
static Engine::Task<std::optional<ResLiveResult>> SendAsync(ReqLiveResult result) {
  auto request = ApiClient::Instance().MakeRequest<ResLiveResult>(result);
  request->DoRetry = request->IsKept = true;
  auto answer = co_await request->ConnectAsync();
  // IsSettled decides here, not whether a model came. While the request is unsettled the status
  // stays.
  if (request->IsSettled()) LiveStagePlayStatus::Delete();
  co_return std::move(answer.model);
}

Engine::Task<std::shared_ptr<LiveResultLoadParameter>> LiveStageNetworkManager::SendLiveResultAsync(
  ReqLiveResult result, std::shared_ptr<LiveResultLoadParameter> parameter) {
  auto reply = co_await SendAsync(std::move(result));
  // Without a reply the parameter stays unfilled and IsSuccessResultSend goes on saying false.
  if (!reply) co_return nullptr;
  isSuccessResultSend = true;
  parameter->SetLiveResultResponse(std::move(*reply));
  co_return parameter;
}

Engine::Task<bool> LiveStageNetworkManager::SendStopResultAsync(ReqLiveResult result) {
  auto reply = co_await SendAsync(std::move(result));
  if (reply && reply->acquisition) reply->acquisition->ReceiveData();      // what the server gives back
  co_return reply.has_value();
}

Engine::Task<> LiveStageNetworkManager::GiveBackAsync(int64_t playId) {
  if (playId == 0) co_return;
  // As one that was given up before its first note.
  bool isBack = co_await SendStopResultAsync(ResultParam(playId, LiveResultType::Stop, {{0, 0}, {0, 1}, {{}, 0}, {}}));
  // Only an answered request brings this message, since without a reply nothing is known to have
  // been returned.
  if (isBack) co_await DevuPopupCreator::OkPopupAsync("ステージの準備ができませんでした。\n使った分は元に戻りました。");
}

Engine::Task<> LiveStageNetworkManager::SettleUnheardAsync() {
  auto request = ApiClient::Instance().MakeUnheardRequest<ResLiveResult>();
  if (!request) co_return;
  request->OnRefusal();
  auto answer = (co_await request->ConnectAsync()).model;
  // Comes before the check for an answer, so that a request settled without a model also clears
  // the status.
  if (request->IsSettled()) LiveStagePlayStatus::Delete();
  if (!answer) co_return;
  if (answer->acquisition && Player::Instance().IsLoggedIn) answer->acquisition->ReceiveData();        // else the login brings all
  // A result without a reward, such as that of a live given up, is settled silently.
  if (answer->reward) co_await DevuPopupCreator::OkPopupAsync("前回のライブの結果が届きました。\n報酬も、ちゃんと受け取っています！");
}

Engine::Task<bool> LiveStageNetworkService::ConnectReleaseMusicAsync(int64_t musicId) {
  auto reply = (co_await ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageRelease>({.musicId = musicId})->ConnectAsync()).model;
  if (reply && reply->userItem) Player::Instance().UpdateItem(reply->userItem->itemId, reply->userItem->itemNum);       // the key
  co_return reply.has_value();
}
