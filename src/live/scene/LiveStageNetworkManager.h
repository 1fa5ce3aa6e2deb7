#pragma once
// Tells the server what a live came to.
#include "engine/core/Task.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/stage/Play.h"

class LiveStageNetworkManager {
public:
  bool IsSuccessResultSend() const { return isSuccessResultSend; }
  static NetworkModel::ReqLiveResult CreateResultParam(int64_t playId, const Live::Play& play, bool isLiveStageStop);
  // What the result scene shows of a live, before or without an answer of the server.
  static std::shared_ptr<LiveResultLoadParameter> CreateLoadParameter(const Live::Play& play);
  // The parameter with the answer; none when the server refused it and the player has been told.
  Engine::Task<std::shared_ptr<LiveResultLoadParameter>> SendLiveResultAsync(
    NetworkModel::ReqLiveResult result, std::shared_ptr<LiveResultLoadParameter> parameter);
  // A live that was given up. Whatever comes of it, the player leaves.
  static Engine::Task<bool> SendStopResultAsync(NetworkModel::ReqLiveResult result);
  // A live that this device could not play costs nothing, and the player hears so. Nothing happens for one that the server
  // doesn't know.
  static Engine::Task<> GiveBackAsync(int64_t playId);
  // A live whose result nobody has answered, since the game ended or the room was lost. What it has brought is told.
  static Engine::Task<> SettleUnheardAsync();

private:
  bool isSuccessResultSend = false;
};

namespace LiveStageNetworkService {
// Opens a song for good. False when the server refused it and the player has been told.
Engine::Task<bool> ConnectReleaseMusicAsync(int64_t musicId);
}
