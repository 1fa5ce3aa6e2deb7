/*
 * Takes a replay from the player's consent to the live scene. The body is loaded first, then a
 * play status is started and filled from it, and the scene is loaded last, once the status is
 * complete. A failed load, a missing status and a damaged body all end in the same error popup.
 */
#include "ReplayPlayer.h"
#include "device/options/OptionManager.h"
#include "foundation/SceneManager.h"
#include "live/log/ReplayManager.h"
#include "storage/resources/Loader.h"
#include "ui/popups/DevuPopupCreator.h"

using Answer = DevuPopupButtonType;

Task<> ReplayPlayer::ConfirmAndPlayAsync(int64_t startTime, int64_t playId, int64_t userId) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle("確認");
  popup->AddText(MessageID::PlayReplayComfirm);
  popup->AddCommonButton(DevuCommonButtonType::Yes, {}, Answer::Primary);
  popup->AddCommonButton(DevuCommonButtonType::No);
  popup->AddDevuButton("リプレイ設定", {.buttonType = Answer::Secondary});
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  // Choosing the settings ends this call; the replay is not started afterwards.
  if (answer == Answer::Secondary) co_await OptionLiveStagePopup::ShowForReplaysAsync();
  else if (answer == Answer::Primary) co_await PlayAsync(startTime, playId, userId);
}

static Task<std::optional<Bytes>> LoadAsync(int64_t startTime, int64_t playId, int64_t userId) {
  // Lasts only for the loading, so the popups that follow in PlayAsync can be answered.
  InputBlock block;
  try {
    co_return co_await OvoSystem::Resource::Loader::LoadReplayBinaryAsync(startTime, playId, userId);
  } catch (const std::runtime_error& error) { LogWarning("no replay: {}", error.what()); }
  co_return std::nullopt;
}

Task<> ReplayPlayer::PlayAsync(int64_t startTime, int64_t playId, int64_t userId) {
  auto body = co_await LoadAsync(startTime, playId, userId);
  auto status = body ? LiveStagePlayStatus::Start({}, LiveSituation::Replay, 0, ConsumeResourceType::None) : nullptr;
  if (!status || !ReplayManager::LoadReplay(*body, *status))
    co_return co_await DevuPopupCreator::OkPopupAsync(MessageID::ReplayDataDownloadError);
  co_await OvoSystem::Resource::Loader::MendAsync(status->Chart->Files());
  if (status->Mode == LiveBackgroundMode::MV && status->Chart->MusicMaster().NeedDownloadMv()) {
    // A video that still has to be downloaded is replaced by the light background if the player
    // agrees; otherwise nothing is played.
    if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ReplayForceSimpleConfirm))) co_return;
    status->Mode = LiveBackgroundMode::Light;
  }
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}
