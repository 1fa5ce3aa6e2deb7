#pragma once
// What the stage hands to the result scene: how the live went, and the server's answer to it.
//
//   auto param = std::make_shared<LiveResultLoadParameter>(LiveStagePlayResultModel(score, combo, gaps), remainingHp);
//   param->SetLiveResultResponse(std::move(answer));                 // none for a replay
//   SceneManager::Instance().LoadScene(Scene::LiveResult, param, {.includeBack = false});
#include "foundation/Scene.h"
#include "live/stage/LiveStagePlayResultModel.h"

struct LiveResultLoadParameter : ISceneLoadParameter {
  LiveResultLoadParameter(LiveStagePlayResultModel playResult, int32_t remainingHp)
    : PlayResultModel(std::move(playResult)), RemainingHp(remainingHp) {}
  void SetLiveResultResponse(NetworkModel::ResLiveResult response) { Result = std::move(response); }

  LiveStagePlayResultModel PlayResultModel;
  int32_t RemainingHp;                          // below 1: the live was lost
  NetworkModel::ResLiveResult Result;
  // Only for lives whose result is sent after the stage: what that request takes.
  std::function<NetworkModel::ReqLiveResult()> ParamCreator;
};
