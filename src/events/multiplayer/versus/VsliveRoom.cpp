/*
 * Takes the player out of a versus room when a request is refused or the load of the next scene is
 * aborted. Both cases run ConnectLeaveAndMoveEventTopAsync, which treats the room name in the
 * session as the sign that there is still a room to leave. It tells the server, returns to the top
 * screen and reports what was given back. MoveOn sets up this way out before each change of scene.
 */
#include "VsliveRoom.h"
#include "events/core/EventTopLoadParameter.h"
#include "events/multiplayer/RoomEntry.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "net/SceneRequest.h"
#include "net/messages/Sync.h"
#include "net/messages/VersusLive.h"
#include "player/Gauges.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/skin/Toast.h"

namespace ovo::Event::Vslive {

Task<bool> VsliveErrorHandlingUseCase::ConnectLeaveAsync() {
  co_return !(co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResVsliveLeave>()->ConnectAsync()).isError;
}

// The answer to leaving does not say what a song that never began has given back.
static Task<int64_t> AskWhatCameBackAsync() {
  auto charisma = [] { return GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()); };
  // Read before the sync overwrites the status: 3 before and 5 after give 2. A failed sync counts
  // as 0.
  auto before = charisma();
  auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResSyncOther>();
  if (!reply) co_return 0;
  Player::Instance().UpdateUserStatus(reply->userStatus);
  co_return charisma() - before;
}

Task<> VsliveErrorHandlingUseCase::ConnectLeaveAndMoveEventTopAsync(bool isShowErrorPopup) {
  if (!Session::HasKey(SessionKey::StampRoomName)) co_return;                // it has been left
  Session::Delete(SessionKey::StampUrl);
  // Deleted before the first wait, so that a second error arriving meanwhile returns at the check
  // above instead of showing another popup and leaving twice.
  Session::Delete(SessionKey::StampRoomName);
  co_await WaitUntil([] { return !SceneManager::Instance().IsLoadingScene(); });  // what is said would go with the old scene
  co_await RoomExit::WaitUntilReadAsync();
  co_await LiveStageNetworkManager::SettleUnheardAsync();
  if (isShowErrorPopup)
    co_await DevuPopupCreator::OkPopupAsync(
      MessageID::DisconnectSessionMessage, std::string(MessageManager::GetRawMessage(MessageID::ConnectionError)));
  bool isHeard = co_await ConnectLeaveAsync();
  // Asked only if the server accepted the leaving and the popup was wanted; otherwise 0, which
  // ends without a toast.
  auto back = isHeard && isShowErrorPopup ? co_await AskWhatCameBackAsync() : 0;
  auto& scenes = SceneManager::Instance();
  scenes.BackTo(Scene::VsliveTop, std::make_shared<VsliveTopLoadParameter>(0, true));
  if (back <= 0) co_return;
  co_await WaitUntil([&] { return !scenes.IsLoadingScene(); });                  // it would go with the old scene
  // The player may have gone elsewhere during the wait, and then nothing is shown.
  if (scenes.IsCurrentScene(Scene::VsliveTop)) Toast::Show(MessageManager::GetMessage("VsliveGivenBack"_text, back), "check");
}

void VsliveErrorHandlingUseCase::LeaveOnError(Orrery::Network::RequestBase& request) {
  // The handler captures nothing of the scene, so it still works when the scene is gone.
  request.OnRefusal([](const Orrery::Network::Error&) { Forget(ConnectLeaveAndMoveEventTopAsync(true)); });
}

void VsliveSceneBase::LeaveVsliveIfNotOpened() {
  SceneManager::Instance().OnAbortLoad([] { Forget(VsliveErrorHandlingUseCase::ConnectLeaveAndMoveEventTopAsync(true)); });
}

void VsliveSceneBase::MoveOn(Scene scene, SceneParameter parameter) {
  // Registered before the load begins, so that an abort at any point of it is noticed.
  LeaveVsliveIfNotOpened();
  SceneManager::Instance().LoadScene(scene, std::move(parameter));
}

}
