/*
 * Ends a co-op live after a failure: leaves the room, reports the error, tells the player and
 * moves to another scene. Two flags start true and are never set again, so one object sends at
 * most one leave request and shows at most one popup, whichever path comes first.
 */
#include "CoopLiveErrorManager.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"
#include "net/Hooks.h"
#include "net/messages/CoopLive.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;

void CoopLiveErrorManager::Initialize(MoveScene newMoveScene) {
  moveScene =
    newMoveScene ? std::move(newMoveScene) : [](Scene scene, auto parameter) { SceneManager::Instance().BackTo(scene, parameter); };
}

void CoopLiveErrorManager::CheckConnectRoomLeave(std::function<void()> onFinish) {
  // The flag is cleared before the request goes out, so a second call does nothing, and its
  // onFinish is not called.
  if (std::exchange(isFirstRoomLeave, false)) Forget(Leave(std::move(onFinish)));
}

Task<> CoopLiveErrorManager::Leave(std::function<void()> onFinish) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResCoopLiveLeave>();
  request->OnRefusal();
  co_await request->ConnectAsync({.isShowConnectingIcon = false});
  if (onFinish) onFinish();
}

Task<> CoopLiveErrorManager::CheckShowErrorPopupAsync(std::optional<Orrery::Network::Error> error) {
  if (!std::exchange(isFirstShowErrorPopup, false)) co_return;
  if (std::exchange(isFirstRoomLeave, false)) co_await Leave({});          // first: else the others wait for a player who reads
  Session::Delete(SessionKey::StampUrl);
  Session::Delete(SessionKey::StampRoomName);
  auto device = Hooks::describeDevice();
  Json::Map values;
  values["UserId"] = Player::Instance().UserStatus.userId;
  values["ErrorCode"] = error ? std::to_string(error->errorCode) : "アプリバックグラウンド";
  values["DeviceName"] = device.device;
  values["OSVersion"] = device.osVersion;
  Hooks::sendEvent("CoopLiveError", values);
  co_await DevuPopupCreator::OkPopupAsync(error ? MessageID::DisconnectSessionMessage : MessageID::DisconnectAppBackgroundMessage);
  // Without an earlier Initialize the default is set here, which goes back through SceneManager;
  // an empty function could not be called.
  if (!moveScene) Initialize();
  moveScene(Scene::CoopLiveTop, std::make_shared<CoopLiveTopLoadParameter>(0, true));
}

DEFINE_COMPONENT(CoopLiveErrorManager)
