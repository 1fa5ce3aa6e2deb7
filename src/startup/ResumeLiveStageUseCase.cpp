/*
 * Settles what an earlier run of the game left unfinished. SettleUnheardAsync belongs to the login
 * and asks the player nothing, while ResumeIfSuspendedAsync works from keys in the save data and
 * offers to go on with a live or a battle. A declined or unreadable one loses its key, so it is
 * not offered again; an accepted one keeps its key here and loads its scene.
 */
#include "ResumeLiveStageUseCase.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "gacha/UnseenDraw.h"
#include "live/log/ReplayManager.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "net/ApiClient.h"
#include "net/messages/LiveStart.h"
#include "storage/SaveManager.h"
#include "storage/resources/Loader.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;

// Saved at once and not with some later save, or the same question could come back after a sudden
// end of the game.
static void Delete(SaveKey key) {
  SaveManager::DeleteKey(key);
  SaveManager::Save();
}

static Task<bool> AskAsync(std::string question) {
  return DevuPopupCreator::YesNoPopupAsync(std::move(question), "確認", PopupBaseModel{.IsDisableBackgroundButton = true});
}

static Task<> ResumeAsync(std::shared_ptr<LiveStagePlayStatus> status) {
  co_await OvoSystem::Resource::Loader::MendAsync(status->Chart->Files());
  EventDataStore::Instance().UpdateEventType(status->EventType);
  // Registered before LoadScene, so that an aborted load finds it. The play id is copied into the
  // handler, which therefore does not need the status to live on.
  SceneManager::Instance().OnAbortLoad([playId = status->PlayId] { Forget(LiveStageNetworkManager::GiveBackAsync(playId)); });
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}

static Task<> ResumeLiveAsync() {
  bool isUnitGone = false;
  // The callback only notes that the unit is gone, since it cannot await a popup itself. The popup
  // follows when the load has returned, and a null status then drops the key without a question.
  auto status = LiveStagePlayStatus::LoadInterrupted([&] { isUnitGone = true; });
  if (isUnitGone) co_await DevuPopupCreator::OkPopupAsync("前回のライブのユニットが見つかりません。\n続きから再開できませんでした。");
  if (!status) co_return Delete(SaveKey::liveStageStatus);
  auto question =
    ReplayManager::CanSaveReplay(*status) ? MessageID::LiveStageReviveConfirm : MessageID::LiveStageReviveConfirmCantSaveReplay;
  // Practice has cost nothing that could be lost.
  bool isFree = status->ConsumeSelectType == ConsumeResourceType::None;
  auto words = isFree ? GetMessage("PracticeResumeConfirm"_text) : GetMessage(question, status->PointName);
  if (co_await AskAsync(std::move(words))) co_await ResumeAsync(status);
  else Delete(SaveKey::liveStageStatus);
}

static Task<> ResumeBattleAsync() {
  SceneParameter parameter;
  // Three cases end in the same Delete: an unknown parameter type, a text that is not valid JSON,
  // and a no from the player. In the first two the parameter stays empty, and the && skips the
  // question.
  try {
    auto type = LoadParameterType::Find("JackBattleLoadParameter");
    if (type) parameter = type->read(SaveManager::GetString(SaveKey::JackBattleStatus, ""));
  } catch (const JsonError& error) { LogWarning("the saved battle cannot be read: {}", error.what()); }
  if (parameter && co_await AskAsync(GetMessage(MessageID::JackResumeConfirm)))
    SceneManager::Instance().LoadScene(Scene::JackBattlePreparation, parameter);
  else Delete(SaveKey::JackBattleStatus);
}

Task<> ResumeLiveStageUseCase::SettleUnheardAsync() {
  // With no unanswered start there is no request and this part is skipped. If the answer has a
  // model, the live did start at the server, and it is given back by the play id found there.
  if (auto start = Orrery::Network::ApiClient::Instance().MakeUnheardRequest<NetworkModel::ResLiveStageStart>()) {
    start->OnRefusal();
    if (auto answer = (co_await start->ConnectAsync()).model) co_await LiveStageNetworkManager::GiveBackAsync(answer->playId);
  }
  co_await LiveStageNetworkManager::SettleUnheardAsync();
}

Task<> ResumeLiveStageUseCase::ResumeIfSuspendedAsync() {
  if (SaveManager::HasKey(SaveKey::UnseenDraw)) co_await UnseenDraw::TellAsync();
  if (SaveManager::HasKey(SaveKey::liveStageStatus)) co_await ResumeLiveAsync();
  // One at a time: the battle is asked for when the live is over, at the next start.
  if (SaveManager::HasKey(SaveKey::JackBattleStatus) && !SceneManager::Instance().IsLoadingScene()) co_await ResumeBattleAsync();
}
