#include "Start.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "events/core/EventDataStore.h"
#include "foundation/BackgroundChanger.h"
#include "foundation/InputBlocker.h"
#include "foundation/Services.h"
#include "foundation/text/MessageManager.h"
#include "player/ConnectPlayer.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/StorageServices.h"
#include "ui/popups/DevuPopupCreator.h"

namespace Startup {

void Begin(const Options& options) {
  MessageManager::Initialize(MessageManager::DefaultData());
  SaveManager::Open(options.data + "settings");
  Engine::Forget(OvoSystem::Resource::LocalPath::Initialize(options.data + "device", "build/world/app", ""));
  ConnectStorage();
  ConnectSound();
  ConnectPlayer();
  ConnectEvents();
  BackgroundChanger::Connect();
  Services::Get().showMessage = [](MessageID message) { Forget(DevuPopupCreator::OkPopupAsync(message)); };
  Engine::Scenes::Load(options.scene.empty() ? "Sample" : options.scene);
}

bool IsInputFree() { return !InputBlocker::Instance().IsBlocking(); }

}
