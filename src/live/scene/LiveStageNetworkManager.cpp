#include "LiveStageNetworkManager.h"
#include "net/ApiClient.h"
#include "net/messages/LiveStart.h"
#include "player/Player.h"
#include <fmt/ranges.h>

using Orrery::Network::ApiClient;
using Orrery::Network::DefaultParam;
using Orrery::Network::StringParam;
using NetworkModel::ResLiveResult;

static DefaultParam ResultParam(int64_t playId, LiveResultType result, const LiveStage::LiveStageRootModel& root) {
  return {StringParam("play", playId), StringParam("result", static_cast<int64_t>(result)),
    StringParam("score", int64_t{root.ScoreModel.CurrentScore()}), StringParam("combo", int64_t{root.ComboModel.MaxCombo()}),
    StringParam("notes", fmt::format("{}", fmt::join(root.ComboModel.Evaluations(), ","))),
    StringParam("tension", int64_t{root.HpModel.CurrentHp()}), StringParam("totalNotes", int64_t{root.ComboModel.TotalCombo()})};
}
DefaultParam LiveStageNetworkManager::CreateResultParam(int64_t playId, const Live::Play& play, bool isLiveStageStop) {
  auto result = isLiveStageStop ? LiveResultType::Stop : play.RootModel.IsGameOver() ? LiveResultType::Failure : LiveResultType::Success;
  return ResultParam(playId, result, play.RootModel);
}
DefaultParam LiveStageNetworkManager::CreateUnplayedParam(int64_t playId) {
  return ResultParam(playId, LiveResultType::Stop, {{0, 0}, {0, 1}, {{}, 0}, {}});
}

std::shared_ptr<LiveResultLoadParameter> LiveStageNetworkManager::CreateLoadParameter(const Live::Play& play) {
  auto& root = play.RootModel;
  return std::make_shared<LiveResultLoadParameter>(
    LiveStagePlayResultModel(root.ScoreModel, root.ComboModel, play.Input->GapList()), root.HpModel.CurrentHp());
}

static Engine::Task<std::optional<ResLiveResult>> SendAsync(DefaultParam fields) {
  auto request = ApiClient::Instance().MakeRequest<ResLiveResult>(std::move(fields));
  request->DoRetry = true;
  co_return (co_await request->ConnectAsync()).model;
}

Engine::Task<std::shared_ptr<LiveResultLoadParameter>> LiveStageNetworkManager::SendLiveResultAsync(
  DefaultParam fields, std::shared_ptr<LiveResultLoadParameter> parameter) {
  auto reply = co_await SendAsync(std::move(fields));
  if (!reply) co_return nullptr;
  isSuccessResultSend = true;
  parameter->SetLiveResultResponse(std::move(*reply));
  co_return parameter;
}

Engine::Task<bool> LiveStageNetworkManager::SendStopResultAsync(DefaultParam fields) {
  auto reply = co_await SendAsync(std::move(fields));
  if (reply && reply->acquisition) reply->acquisition->ReceiveData();      // what the server gives back
  co_return reply.has_value();
}

Engine::Task<bool> LiveStageNetworkService::ConnectReleaseMusicAsync(int64_t musicId) {
  auto reply =
    (co_await ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageRelease>({StringParam("musicId", musicId)})->ConnectAsync())
      .model;
  if (reply && reply->userItem) Player::Instance().UpdateItem(reply->userItem->itemId, reply->userItem->itemNum);       // the key
  co_return reply.has_value();
}
