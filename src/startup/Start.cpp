#include "Start.h"
#include "Boot.h"
#include "DiskUseCase.h"
#include "Hooks.h"
#include "LoginUseCase.h"
#include "StoredAccount.h"
#include "TitleScene.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"
#include "foundation/SingletonComponent.h"
#include "foundation/text/MessageManager.h"
#include "live/scene/DirectLive.h"
#include "net/ApiClient.h"
#include "shop/PracticeTill.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "story/player/AdvUseCase.h"

using Orrery::Network::ApiClient;

namespace {

Task<bool> LogInAsync() {
  SoundManager::Instance().LoadEffects({.forceReload = true});   // the title does it otherwise
  bool isReady = co_await StoredAccount::MakeIfNoneAsync() && co_await LoginUseCase::LoginAsync(LoginType::NormalUser);
  if (!isReady) LogWarning("nobody could log in");
  co_return isReady;
}

// Straight into a scene, as the player who is stored here, or a new one.
Task<> OpenAsync(Scene scene) {
  auto parameter = co_await Hooks::passThroughTo(scene);
  bool isReady = parameter || co_await LogInAsync();
  auto& scenes = SceneManager::Instance();
  if (isReady && scene == Scene::Map) {          // lies over another one, to which it leads back
    scenes.LoadScene(Scene::Home);
    co_await WaitUntil([&] { return scenes.IsCurrentScene(Scene::Home) && !scenes.IsLoadingScene(); });
  }
  scenes.LoadScene(isReady ? scene : Scene::Title, parameter.value_or(nullptr));
}

// One that has no name in Scene.h yet: whoever writes it sees it before most of the game is compiled anew for that.
Task<> OpenAsync(std::string layout) {
  if (!co_await LogInAsync()) co_return;
  auto boot = Scenes::At(0);
  Scenes::SetCurrent(Scenes::Load(layout));
  Scenes::Unload(boot);
}

// For whoever writes one.
Task<> ReadAsync(std::string story) {
  if (!co_await LogInAsync()) co_return;
  auto script = co_await ovo::Adv::AdvUseCase::FindAsync(story);
  if (!script) co_return;
  ovo::Adv::AdvModel model{script, 0, std::make_shared<ovo::Adv::AdvOption>()};
  SceneManager::Instance().LoadScene(Scene::Adv, std::make_shared<ovo::Adv::AdvSceneLoadParameter>(model));
}

}

// In a room of the server's: with the account that is stored here, or a new one.
static Task<> PlayInRoomAsync(LiveSituation situation, int song, int difficulty) {
  bool isReady = co_await StoredAccount::MakeIfNoneAsync() && co_await DirectLive::StartInRoomAsync(situation, song, difficulty);
  if (!isReady) LogError("no room can be entered");
}

// What the player has set holds as soon as the game leaves the screen, whoever has forgotten to save it.
class SettingsSaver : public Orrery::Common::SingletonComponent<SettingsSaver> {
  DECLARE_COMPONENT(SettingsSaver, Component)
  RECORD_END
public:
  void OnPause(bool paused) override {
    if (paused) SaveManager::Save();
  }
  void OnQuit() override { SaveManager::Save(); }
};
DEFINE_COMPONENT(SettingsSaver)

namespace Startup {

void Begin(const Options& options) {
  ObjectWorld::SetCanvasLimit(ScreenConst::FullBackgroundSize);
  MessageManager::Initialize();
  SaveManager::Open(options.data + "settings");
  SettingsSaver::Instance();
  DiskUseCase::TellWhatIsNotSaved();
  PracticeStore::Till::Open(options.data + "store");
  Engine::Forget(OvoSystem::Resource::LocalPath::Initialize(options.data + "device", "build/world/app", ""));
  AtStart::Run();
  if (!options.server.empty()) ApiClient::Instance().SetBaseUrl(options.server);

  auto scene = ParseEnum<Scene>(options.scene);
  if (scene && *scene != Scene::Title) Boot::next = [scene] { Forget(OpenAsync(*scene)); };
  if (!options.story.empty()) Boot::next = [story = options.story] { Forget(ReadAsync(story)); };
  if (options.live)
    Boot::next = [options] {
      SoundManager::Instance().LoadEffects({.forceReload = true});   // the title does it otherwise
      if (options.situation != LiveSituation::Normal) return Forget(PlayInRoomAsync(options.situation, options.live, options.difficulty));
      if (!DirectLive::Start(options.live, options.difficulty)) throw std::runtime_error("there is no song of that number");
    };
  if (!scene && !options.scene.empty()) {
    auto sample = Scenes::Load(options.scene);
    if (!ObjectWorld::Find<SceneBase>()) return;                      // asks no server for anything
    Scenes::Unload(sample);
    Boot::next = [layout = options.scene] { Forget(OpenAsync(layout)); };
  }
  Scenes::Load("Boot");
}

bool IsInputFree() { return !InputBlocker::Instance().IsBlocking(); }

}
