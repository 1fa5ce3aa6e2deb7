/*
 * Hangs the way out of the room on the scene manager's abort, with a reason the caller can fill in
 * later.
 */
#include "CoopLiveSceneBase.h"
#include "events/multiplayer/RoomEntry.h"
#include "foundation/SceneManager.h"

using Orrery::Network::Error;

// The way back outlives the scene that failed.
static Task<> LeaveRoomAsync(Error error) {
  co_await RoomExit::WaitUntilReadAsync();
  auto manager = Object::Create("CoopLiveErrorManager")->Add<CoopLiveErrorManager>();
  // The popup must survive the change of scene, so its manager is kept and destroyed by hand
  // afterwards.
  manager->Host().KeepAcrossScenes();
  manager->Initialize();
  co_await manager->CheckShowErrorPopupAsync(error);
  manager->Host().Destroy();
}

std::shared_ptr<Error> CoopLiveSceneBase::LeaveCoopLiveIfNotOpened() {
  auto reason = std::make_shared<Error>(0, "");
  SceneManager::Instance().OnAbortLoad([reason] { Forget(LeaveRoomAsync(*reason)); });
  return reason;
}
