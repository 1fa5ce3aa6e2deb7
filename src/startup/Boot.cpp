/*
 * Brings the game from process start to its first scene. StartAsync makes settings and folders
 * usable, waits for the server's reply and takes over old options; LoadAsync then creates the
 * managers, waits until they are ready and leaves the boot scene. The order matters, as later
 * steps read and write what earlier ones prepared. Old files that cannot be tidied are logged and
 * don't stop the start.
 */
#include "Boot.h"
#include "DiskUseCase.h"
#include "LoginUseCase.h"
#include "device/analytics/Analytics.h"
#include "device/notifications/LocalNotifications.h"
#include "device/options/Option.h"
#include "device/options/SyncOptionUseCase.h"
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
#include "storage/MasterFiles.h"
#include "storage/OldDataFile.h"
#include "storage/resources/ResourceManager.h"

void BootCanvasAdjuster::Adjust() { RectTransformExtensions::AdjustToFitScreenSize(Host(), isAdjustSafeArea); }

Task<> CheckInspectionUseCase::CheckInspectionUntilSuccess() {
  // An empty reply means another attempt, so nothing after this runs without an answer from the
  // server.
  std::optional<NetworkModel::ResInspection> reply;
  while (!reply) reply = co_await Orrery::Network::ApiClient::Instance().CheckInspectionAsync();
  EventTracker::InReview = reply->review;
  // A reply without a configuration leaves the player's present one in place.
  if (reply->downloadConfig) Player::Instance().UpdateDownloadConfig(*reply->downloadConfig);
}

static void KeepOldOptions(const OldDataFile::Options& old) {
  auto& options = Option::Current();
  // A setting the old file lacks keeps its current value: with no old BgmVolume, a current 0.8
  // stays 0.8.
  options.Sound.BgmVolume = old.BgmVolume.value_or(options.Sound.BgmVolume);
  options.Sound.SEVolume = old.SEVolume.value_or(options.Sound.SEVolume);
  options.Sound.VoiceVolume = old.VoiceVolume.value_or(options.Sound.VoiceVolume);
  options.LiveStage.Volume = old.LiveVolume.value_or(options.LiveStage.Volume);
  options.LiveStage.TapSEVolume = old.TapSeVolume;
  options.Game.TextSpeed = old.TextSpeed.value_or(options.Game.TextSpeed);
  SyncOptionUseCase::SendAtLogin();
  options.Save();
}

// Files of former versions, and those that nobody needs any more. The game can be played on a disk that doesn't allow it.
static void PutInOrder(void (*files)()) {
  // Only a FileError is caught, and what files() did before it stays done. As a plain function
  // pointer is expected, a lambda passed here cannot capture anything.
  try {
    files();
  } catch (const FileError& error) { LogError("old files stay as they are: {}", error.what()); }
}

Task<> Boot::StartAsync() {
  for (auto& canvas : bootCanvasAdjusters) canvas->Adjust();
  // The player and the directories first: everything that follows may write there.
  co_await DiskUseCase::ReadSettingsAsync();
  co_await DiskUseCase::PrepareFoldersAsync();
  co_await MasterFiles::CheckAsync();
  ErrorLogGenerator::Instance();                 // errors are kept from here on, for when the server asks for them
  co_await CheckInspectionUseCase::CheckInspectionUntilSuccess();
  // Must come after ReadSettingsAsync, which may replace the current options with those on the
  // disk and would undo what KeepOldOptions has set.
  PutInOrder([] { OldDataFile::TransferFromOldApp(KeepOldOptions); });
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
  // All three must be ready before a scene is loaded. The captured references hold because this
  // task is only suspended during the wait.
  co_await WaitUntil([&] { return scenes.IsReady() && MessageManager::IsReady() && sound.IsReady(); });
  PutInOrder(ReplayManager::RenameOldFiles);
  PutInOrder(ReplayManager::RemoveAllOthersReplay);
  LocalNotificationSetter::Instance();
  co_await ovo::LocalNotificationManager::Instance().RequestNotificationPermissionAsync();
  // An empty function counts as false, which leads to the title. Whoever wants another way must
  // set next before the boot gets here.
  if (next) next();
  else scenes.LoadScene(Scene::Title);
}

DEFINE_COMPONENT(BootCanvasAdjuster)
DEFINE_COMPONENT(Boot)
