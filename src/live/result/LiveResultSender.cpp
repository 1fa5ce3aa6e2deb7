/*
 * Turns the ending of a live into what the server and the next screen need. ConnectLives puts the
 * functions here into the stage's services as hooks that take an Ending. A finished live becomes a
 * load parameter, with the reply already in it or with a creator for a later request, as
 * ResultSendTiming says; a cancelled one sends the same fields and takes in what the reply brings.
 * PlayId has to be read before LiveStagePlayStatus::Delete.
 */
#include "LiveResultSender.h"
#include "LiveResultLoadParameter.h"
#include "device/options/Option.h"
#include "live/select/SongSelectScene.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStageManager.h"
#include "net/ApiClient.h"
#include <fmt/ranges.h>

namespace {

using Ending = LiveStageServices::Ending;
using Orrery::Network::DefaultParam;
using Orrery::Network::StringParam;

// Evaluations travel as one string parameter: 310, 12 and 0 become "310,12,0".
DefaultParam CreateResultParam(int64_t playId, const LiveStage::LiveStageRootModel& root, LiveResultType result) {
  return {StringParam("play", playId), StringParam("result", static_cast<int64_t>(result)), StringParam("score", int64_t{root.ScoreModel.CurrentScore()}),
          StringParam("combo", int64_t{root.ComboModel.MaxCombo()}), StringParam("notes", fmt::format("{}", fmt::join(root.ComboModel.Evaluations(), ","))),
          StringParam("tension", int64_t{root.HpModel.CurrentHp()}), StringParam("totalNotes", int64_t{root.ComboModel.TotalCombo()})};
}

Task<std::optional<NetworkModel::ResLiveResult>> SendAsync(DefaultParam set) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveResult>(std::move(set));
  request->DoRetry = true;
  co_return (co_await request->ConnectAsync()).model;
}

Task<std::optional<SceneParameter>> FinishAsync(Ending ending) {
  auto& root = ending.Play.RootModel;
  auto parameter = std::make_shared<LiveResultLoadParameter>(LiveStagePlayResultModel(root.ScoreModel, root.ComboModel, ending.Play.Input->GapList()), root.HpModel.CurrentHp());
  auto set = CreateResultParam(ending.Status->PlayId, root, ending.Result);
  switch (LiveStageBehavior::Instance().ResultSendTiming) {
    case ResultSendTiming::InLiveScene: {
      auto reply = co_await SendAsync(std::move(set));
      // Without a reply the play status is left undeleted, unlike in CancelAsync.
      if (!reply) co_return std::nullopt;       // the player has been told, and taken elsewhere
      parameter->SetLiveResultResponse(std::move(*reply));
      LiveStagePlayStatus::Delete();
      break;
    }
    // The creator holds its own copy of the parameters, so it can outlive this coroutine and gives
    // the same set at each call. The play status is not deleted on this path.
    case ResultSendTiming::InResultScene: parameter->ParamCreator = [set] { return set; }; break;
    case ResultSendTiming::Nothing: break;
  }
  co_return SceneParameter(parameter);
}

// Given up. What the server gives back is taken; the way back is the stage's.
Task<> CancelAsync(Ending ending) {
  // The status is deleted below whether or not a reply came.
  auto reply = co_await SendAsync(CreateResultParam(ending.Status->PlayId, ending.Play.RootModel, ending.Result));
  if (reply && reply->acquisition) reply->acquisition->ReceiveData();
  LiveStagePlayStatus::Delete();
}

}

void ConnectLives() {
  auto& services = LiveStageServices::Get();
  // Replay is tested first, so a replay in Auto mode still gets the replay options.
  services.option = [](LiveSituation situation, LivePlayMode mode) {
    auto& option = Option::Current();
    return situation == LiveSituation::Replay ? option.LiveStageReplay : mode == LivePlayMode::Auto ? option.LiveStageAuto : option.LiveStage;
  };
  services.finish = FinishAsync;
  services.cancel = CancelAsync;
  LiveStageBehavior::songSelectParameter = [] {
    auto parameter = std::make_shared<SongSelectLoadParameter>();
    parameter->CanRetry = true;
    return parameter;
  };
}
