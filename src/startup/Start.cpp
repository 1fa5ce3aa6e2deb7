#include "Start.h"
#include "Boot.h"
#include "InheritUseCase.h"
#include "LoginUseCase.h"
#include "PlayNewlyUseCase.h"
#include "TitleScene.h"
#include "device/DeviceServices.h"
#include "device/analytics/Analytics.h"
#include "device/characters/SkeletonAnimationManager.h"
#include "device/checkin/GeolocationManager.h"
#include "device/movie/MoviePlayer.h"
#include "device/options/OptionManager.h"
#include "device/pages/WebView.h"
#include "device/questionnaire/QuestionnairePopup.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "events/core/EventDataStore.h"
#include "ui/widgets/BackgroundChanger.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Services.h"
#include "foundation/text/MessageManager.h"
#include "home/HomeIdol.h"
#include "home/HomeServices.h"
#include "home/notices/ForcePopupUseCase.h"
#include "live/result/ConnectLives.h"
#include "live/scene/DirectLive.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Home.h"
#include "net/messages/Replay.h"
#include "net/ResponseTop.h"
#include "player/ConnectPlayer.h"
#include "player/Player.h"
#include "presents/MissionMaster.h"
#include "storage/LocalPath.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include "storage/StorageServices.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"

using Orrery::Network::ApiClient;

namespace {

template<class T> Task<std::optional<T>> Ask(typename T::Takes asked, bool doRetry) {
  auto request = ApiClient::Instance().MakeRequest<T>(asked);
  request->DoRetry = doRetry;
  co_return (co_await request->ConnectAsync()).model;
}

Task<bool> TellTutorialDownload() { co_return (co_await Ask<NetworkModel::ResTutorialDownload>({}, true)).has_value(); }

Task<std::optional<std::string>> AskReplayUrl(int64_t userId, int64_t startTime) {
  auto reply = co_await Ask<NetworkModel::ResReplayDownload>({.userId = userId, .startTime = startTime}, false);
  co_return reply ? std::optional(reply->url) : std::nullopt;
}

// The requests of the folders that lie below the request client.
void ConnectRequests() {
  auto& storage = StorageServices::Get();
  storage.requestPlan = [](int64_t userRev, NetworkModel::DownloadType type) {
    return Ask<NetworkModel::ResUpdateResource>({.userRev = userRev, .downloadType = type}, true);
  };
  storage.requestOnDemandInfo = [] { return Ask<NetworkModel::ResOnDemandDownloadInfo>({}, false); };
  storage.tellTutorialDownload = TellTutorialDownload;
  storage.requestReplayUrl = AskReplayUrl;
  storage.userId = [] { return ApiClient::Instance().UserId(); };
  storage.tutorialId = [] { return TutorialManager::Instance().TutorialId(); };
  auto& services = Services::Get();
  services.inTutorial = [] { return TutorialManager::Instance().InTutorial(); };
  services.serverUrl = [] { return ApiClient::Instance().BaseUrl(); };
  // A linked account's page ends with the id and password of that account.
  ServerCallbackAnalyzer::RegisterCommand("inherit", [](const std::string& value) {
    auto comma = value.find(',');
    Forget(InheritUseCase::InheritAsync(value.substr(0, comma), value.substr(comma + 1)));
  });
  services.showTicker = [](const std::string& message, const std::string& icon) {
    Orrery::Network::TickerInfo news;
    news.message = message, news.iconFileName = icon;
    Ticker::ShowMessage({news});
  };
  services.showMessage = [](MessageID message) { return DevuPopupCreator::OkPopupAsync(message); };
  services.isMessageShown = [] { return ObjectWorld::Find<DevuPopup>() != nullptr; };
  storage.okPopup = [](std::string text, std::string title) { return DevuPopupCreator::OkPopupAsync(std::move(text), std::move(title)); };
  storage.yesNoPopup = [](std::string text, std::string title) {
    return DevuPopupCreator::YesNoPopupAsync(std::move(text), std::move(title));
  };
}

// Where the home screen's entries lead.
void ConnectHome() {
  Services::Get().sayNotOpenYet = ovo::Home::SayNotOpenYet;
  auto& home = HomeServices::Get();
  MoviePlayer::stopHomeVoice = HomeCharacterVoiceUseCase::StopVoice;
  MoviePlayer::playHomeVoice = HomeCharacterVoiceUseCase::PlayVoice;
  home.optionParameter = [] { return std::make_shared<OptionLoadParameter>(); };
  home.cacheClearParameter = [] { return std::make_shared<TitleLoadParameter>(true); };
  home.showPage = [](std::string page) { return WebViewOpener::OpenAndWaitHideAsync(std::move(page), ""); };
  home.checkIn = GeolocationManager::BeginAsync;
  home.showQuestionnaire = QuestionnairePopup::ShowAndWaitHideAsync;
  home.beginnerMission = [](int32_t id) -> std::optional<HomeServices::Mission> {
    auto row = MissionMaster::GetByPK(MissionCategory::Beginner, id);
    if (!row) return std::nullopt;
    return HomeServices::Mission{row->Description, row->TargetScene, row->RewardType, row->RewardId, row->RewardNum};
  };
  home.openOutside = [](HomeServices::Outside where) {
    ExternalUrlOpener::OpenExternalUrl(
      where == HomeServices::Outside::Website ? ExternalUrl::OfficialWebsite : ExternalUrl::OfficialTwitter);
  };
}

// Straight into a scene, as the player who is stored here, or a new one.
Task<> OpenAsync(Scene scene) {
  StorageServices::Get().reloadSoundEffects();         // the title does it otherwise
  bool isReady = co_await StoredAccount::MakeIfNoneAsync() && co_await LoginUseCase::LoginAsync(LoginType::NormalUser);
  if (!isReady) LogWarning("{} cannot be opened: nobody could log in", NameOf(scene));
  SceneManager::Instance().LoadScene(isReady ? scene : Scene::Title);
}

}

// In a room of the server's: with the account that is stored here, or a new one.
static Task<> PlayInRoomAsync(LiveSituation situation, int song, int difficulty) {
  bool isReady = co_await StoredAccount::MakeIfNoneAsync() && co_await DirectLive::StartInRoomAsync(situation, song, difficulty);
  if (!isReady) LogError("no room can be entered");
}

namespace Startup {

void Begin(const Options& options) {
  MessageManager::Initialize();
  SaveManager::Open(options.data + "settings");
  Engine::Forget(OvoSystem::Resource::LocalPath::Initialize(options.data + "device", "build/world/app", ""));
  ConnectStorage();
  ConnectSound();
  ConnectPlayer();
  ConnectEvents();
  ConnectRequests();
  ConnectOptions();
  ConnectDevice();
  ConnectAnalytics();
  ConnectCharacters();
  ConnectPages();
  ConnectHome();
  ConnectLives();
  ovo::ForcePopupUseCase::Connect();
  BackgroundChanger::Connect();
  if (!options.server.empty()) ApiClient::Instance().SetBaseUrl(options.server);

  auto scene = ParseEnum<Scene>(options.scene);
  if (scene && *scene != Scene::Title) Boot::next = [scene] { Forget(OpenAsync(*scene)); };
  if (options.live)
    Boot::next = [options] {
      StorageServices::Get().reloadSoundEffects();       // the title does it otherwise
      if (options.situation != LiveSituation::Normal) return Forget(PlayInRoomAsync(options.situation, options.live, options.difficulty));
      if (!DirectLive::Start(options.live, options.difficulty)) throw std::runtime_error("there is no song of that number");
    };
  Scenes::Load(options.scene.empty() || scene ? "Boot" : options.scene);
}

bool IsInputFree() { return !InputBlocker::Instance().IsBlocking(); }

}
