/*
 * Leads the player through the tutorial's scenes and fetches the remaining resources behind them.
 * The step set by UpdateState decides the scene, except that a download step overrules whichever
 * step was asked for. A finished background download leaves a saved flag, and with it the main
 * download step goes straight to login instead of the download scene. Failures on that way end at
 * the title.
 */
#include "TutorialManager.h"
#include "Hooks.h"
#include "TutorialFlowMaster.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/download/DownloadProgressPresenter.h"
#include "storage/download/Requests.h"
#include "ui/popups/DevuPopupCreator.h"

// ---- all the rest, while the player is busy elsewhere

namespace TutorialBackgroundDownloadUseCase {

// Takes the model by value because it runs on after StartAsync, which made the model, has ended.
static Task<> DownloadAsync(DownloadModel model, CancelToken token) {
  DownloadProgressPresenter progress(std::move(model));
  // Without success the flag stays unset, so a later start asks for a plan again.
  if (!co_await progress.StartAsync(token)) co_return;       // the step that needs it all fetches the rest
  SaveManager::SetBool(SaveKey::TutorialMainResourceDownloadCompleteFlag, true);
  SaveManager::Save();
}

// How much it is, once in each run of the game.
static Task<> TellSizeAsync(const DownloadModel& model) {
  if (Session::HasKey(SessionKey::TutorialBackgroundDownloadConfirm)) co_return;
  auto size = NumberExtension::ToMB(model.TotalFileSizeToDownload);
  co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::TutorialBackgroundDownloadConfirm, size),
    MessageManager::GetMessage(MessageID::ButtonLabelConfirm));
  // Set only once the popup has been closed.
  Session::Set(SessionKey::TutorialBackgroundDownloadConfirm, true);
}

static Task<> StartAsync(CancelToken token) {
  auto plan = co_await ovo::Network::UpdateResourceNetworkService::ConnectAsync();
  if (!plan) co_return;
  DownloadModel model(*plan, 0);
  if (model.TotalFileSizeToDownload <= 0) co_return;
  co_await TellSizeAsync(model);
  Forget(DownloadAsync(std::move(model), token));
}

}

Task<> TutorialManager::StartMainResourceBackgroundDownloadAsync() {
  if (SaveManager::GetBool(SaveKey::TutorialMainResourceDownloadCompleteFlag, false) || backgroundDownload) co_return;
  // Filled before the first wait, so a second call during the plan request finds it and returns.
  // It stays filled when there was no plan or nothing to fetch, until
  // StopMainResourceBackgroundDownload empties it.
  backgroundDownload.emplace();
  co_await TutorialBackgroundDownloadUseCase::StartAsync(backgroundDownload->Token());
}

void TutorialManager::StopMainResourceBackgroundDownload() {
  if (auto download = std::exchange(backgroundDownload, std::nullopt)) download->Cancel();
}

Task<> TutorialManager::CompleteMainResourceDownloadAsync() {
  // The server hears of the finished download before the login; if either fails, the way leads to
  // the title. At other steps only the login is done.
  if (InMainResourceDownload() && !co_await ovo::Network::TutorialDownloadNetworkService::ConnectAsync()) co_return GoOnFromTitle();
  if (co_await Hooks::loginAsNewPlayer()) LoadSceneByCurrentTutorialId();
  else GoOnFromTitle();
}

static Task<> GoOnFromTitleAsync() {
  co_await NextFrame();
  co_await WaitUntil([] { return !Hooks::isMessageShown(); });
  // A scene that began loading during the wait has precedence over the title.
  if (!SceneManager::Instance().IsLoadingScene()) SceneManager::Instance().LoadTitleScene();
}
void TutorialManager::GoOnFromTitle() { Forget(GoOnFromTitleAsync()); }

// ---- from scene to scene

// At a download the way leads nowhere else, whichever step was asked for.
void TutorialManager::LoadSceneOf(int64_t requested) {
  if (!inTutorial) return SceneManager::Instance().LoadScene(Scene::Home);
  if (InMainResourceDownload() && SaveManager::GetBool(SaveKey::TutorialMainResourceDownloadCompleteFlag, false))
    return Forget(CompleteMainResourceDownloadAsync());
  if (InTutorialResourceDownload() || InMainResourceDownload()) return SceneManager::Instance().LoadScene(Scene::Download);
  auto step = TutorialFlowMaster::GetByPK(requested);
  // A step without a scene hands on to its next: if 5 has none and leads to 6, the scene of 6 is
  // loaded. The count of rows ends the search when such steps form a ring.
  for (size_t passed = 0; step && step->SceneName.empty() && passed < TutorialFlowMaster::Load().size(); ++passed)
    step = TutorialFlowMaster::GetByPK(step->NextTutorialId);
  if (auto scene = step ? ParseEnum<Scene>(step->SceneName) : std::nullopt) return SceneManager::Instance().LoadScene(*scene);
  LogError("step {} of the tutorial has no scene", requested);
  SceneManager::Instance().LoadTitleScene();
}

void TutorialManager::LoadNextScene() {
  auto step = TutorialFlowMaster::GetByPK(tutorialId);
  // The present step itself is not moved on here; only UpdateState does that. Without a row for
  // it, LoadSceneOf gets the same number.
  LoadSceneOf(step ? step->NextTutorialId : tutorialId);
}

Task<> TutorialManager::LoadSceneFromTitleAsync() {
  // Waits only until the background download has begun, not for its end.
  if (!InTutorialResourceDownload() && !InMainResourceDownload()) co_await StartMainResourceBackgroundDownloadAsync();
  LoadSceneByCurrentTutorialId();
}
