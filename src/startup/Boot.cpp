#include "Boot.h"
#include "LoginUseCase.h"
#include "device/analytics/Analytics.h"
#include "device/notifications/LocalNotifications.h"
#include "device/options/Option.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "engine/files/Files.h"
#include "ui/widgets/BackgroundChanger.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "live/log/ReplayManager.h"
#include "net/ApiClient.h"
#include "net/ErrorLogGenerator.h"
#include "net/messages/Account.h"
#include "player/Player.h"
#include "storage/LocalPath.h"
#include "storage/OldDataFile.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

using OvoSystem::Resource::LocalPath;

void BootCanvasAdjuster::Adjust() { RectTransformExtensions::AdjustToFitScreenSize(Host(), isAdjustSafeArea); }

Task<> CheckInspectionUseCase::CheckInspectionUntilSuccess() {
  while (true) {
    auto reply = co_await Orrery::Network::ApiClient::Instance().CheckInspectionAsync();
    if (reply) {
      EventTracker::InReview = reply->review;
      if (reply->downloadConfig) Player::Instance().UpdateDownloadConfig(*reply->downloadConfig);
      co_return;
    }
    co_await DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage);
  }
}

static void KeepOldOptions(const OldDataFile::Options& old) {
  auto& options = Option::Current();
  options.Sound.BgmVolume = old.BgmVolume.value_or(options.Sound.BgmVolume);
  options.Sound.SEVolume = old.SEVolume.value_or(options.Sound.SEVolume);
  options.Sound.VoiceVolume = old.VoiceVolume.value_or(options.Sound.VoiceVolume);
  options.LiveStage.Volume = old.LiveVolume.value_or(options.LiveStage.Volume);
  options.LiveStage.TapSEVolume = old.TapSeVolume;
  options.Game.TextSpeed = old.TextSpeed.value_or(options.Game.TextSpeed);
  options.Save();
}

// Whoever can't keep anything has no game. The player may mend that meanwhile.
static Task<> PrepareFilesAsync() {
  while (true) {
    try {
      co_await LocalPath::Initialize("", "", "");
      co_return;
    } catch (const FileError& error) { LogError("there is no place for the game's files: {}", error.what()); }
    co_await DevuPopupCreator::OkPopupAsync(
      "ゲームのデータを保存できません。\n保存先に書き込めるか、空き容量があるか確認して、\nもう一度お試しください。\n" +
      LocalPath::Instance().BasePath());
  }
}

Task<> Boot::StartAsync() {
  ErrorLogGenerator::Instance();                 // errors are kept from here on, for when the server asks for them
  for (auto& canvas : bootCanvasAdjusters) canvas->Adjust();
  // The directories first: everything that follows may write there.
  co_await PrepareFilesAsync();
  co_await CheckInspectionUseCase::CheckInspectionUntilSuccess();
  OldDataFile::TransferFromOldApp(KeepOldOptions);
  App::SetTargetFrameRate(DefaultFps);
  co_await LoadAsync();
}

Task<> Boot::LoadAsync() {
  co_await NextFrame();
  auto& game = Option::Current().Game;
  game.ApplyOrientation();
  game.ApplyMaskColor();
  auto& scenes = SceneManager::Instance();
  BackgroundChanger::Instance();
  ResourceManager::Instance();
  Layouts::Create("TouchSwipeEffect")->KeepAcrossScenes();
  auto& sound = SoundManager::Instance();
  co_await WaitUntil([&] { return scenes.IsReady() && MessageManager::IsReady() && sound.IsReady(); });
  ReplayManager::RenameOldFiles();
  ReplayManager::RemoveAllOthersReplay();
  LocalNotificationSetter::Instance();
  co_await ovo::LocalNotificationManager::Instance().RequestNotificationPermissionAsync();
  if (next) next();
  else scenes.LoadScene(Scene::Title);
}

DEFINE_COMPONENT(BootCanvasAdjuster)
DEFINE_COMPONENT(Boot)
