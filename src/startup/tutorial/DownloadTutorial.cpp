/*
 * Decides what closing the download screen leads to, and reports the player's steps during the
 * tutorial's first download. SetActionAsync picks one of three ways: back to the title after a
 * repair or an update, or on through the tutorial from its first or its main download. Both
 * tutorial ways pass TryAgainIfFailed when the screen is closed, so neither goes on with an
 * incomplete download.
 */
#include "DownloadTutorial.h"
#include "foundation/SceneManager.h"
#include "net/TutorialManager.h"
#include "storage/SaveManager.h"
#include "storage/download/Requests.h"
#include "storage/resources/ResourceManager.h"

using EventTracker::AttributionEvent;

// The event is the same for each report; the code tells the steps apart.
static void Send(std::string_view code) { AttributionUseCase::SendEvent(AttributionEvent::TutorialResourceDownload, code); }

Task<> DownloadTutorialAction::SetActionAsync() {
  auto& tutorial = TutorialManager::Instance();
  // News and comics are offered during the main download and hidden otherwise.
  for (auto* button : {&newsButton, &comicButton}) (*button)->Host().SetActive(tutorial.InMainResourceDownload());
  SceneManager::Instance().LeaveForGood(Scene::Title);       // nothing here leads on if the next scene does not come
  // An update that came before the login knows nothing of the tutorial: what is missing besides follows from the title.
  bool isUpdate = rootPresenter->IsUpdate() && !tutorial.InTutorialResourceDownload();
  // Neither of these is a step of the tutorial, so no tutorial handlers are set and closing leads
  // to the title.
  if (ResourceManager::IsRepair() || isUpdate) {
    rootPresenter->OnTapClose().Subscribe(*this, [] { SceneManager::Instance().LoadTitleScene(); });
    co_return;
  }
  if (tutorial.InTutorialResourceDownload()) SetTutorialResourceAction();
  else SetMainResourceAction();
}

// The player has read what went wrong; without its files there is no step after this one.
bool DownloadTutorialAction::TryAgainIfFailed() {
  if (rootPresenter->IsComplete()) return false;
  // The download scene is loaded anew, without its old parameter, which starts the download
  // afresh.
  SceneManager::Instance().LoadScene(Scene::Download, {}, {.discardParam = true, .forceReload = true, .includeBack = false});
  return true;
}

// Taps are only reported here; what they do on the screen is not decided by these handlers. The
// one for closing also leads on.
void DownloadTutorialAction::SetTutorialResourceAction() {
  rootPresenter->OnStartDownload().Subscribe(*this, [] { Send("TutorialResourceDownloadStart"); });
  downloadScene->OnDownloadFinishForTutorial = [] {
    EventTracker::SendEventToInstallTracker(EventTracker::InstallTrackerEvent::DownloadCompleted);
    Send("TutorialResourceDownloadFinish");
    SaveManager::SetInt(SaveKey::TrackedFirstDownload, 1);
  };
  rootPresenter->OnTapClose().Subscribe(*this, [this] {
    if (!TryAgainIfFailed()) Forget(CloseTutorialResourceAsync());
  });
  downloadView->OnTapCharacterButton().Subscribe(*this, [](int) { Send("TutorialResourceDownloadCharacterTap"); });
  downloadView->OnTapCharacterListButton().Subscribe(*this, [] { Send("TutorialResourceDownloadCharacterList"); });
  leftArrow->Clicked().Subscribe(*this, [] { Send("TutorialResourceDownloadLeftArrow"); });
  rightArrow->Clicked().Subscribe(*this, [] { Send("TutorialResourceDownloadRightArrow"); });
  playVoice->Clicked().Subscribe(*this, [] { Send("TutorialResourceDownloadCharacterVoice"); });
}

Task<> DownloadTutorialAction::CloseTutorialResourceAsync() {
  auto& tutorial = TutorialManager::Instance();
  // The server is told first that this step is done. If that fails, the background download is not
  // begun and the tutorial goes on from the title. When the tutorial has already left this step,
  // the request is passed over.
  if (tutorial.InTutorialResourceDownload() && !co_await ovo::Network::TutorialDownloadNetworkService::ConnectAsync())
    co_return tutorial.GoOnFromTitle();
  // Held until the coroutine ends, and so through the wait for the background download and the
  // call for the next scene.
  DownloadView::Presentation presentation(*downloadView);
  co_await tutorial.StartMainResourceBackgroundDownloadAsync();
  tutorial.LoadSceneByCurrentTutorialId();
}

void DownloadTutorialAction::SetMainResourceAction() {
  // The background download must stop first, because this screen now takes over the same step.
  TutorialManager::Instance().StopMainResourceBackgroundDownload();
  rootPresenter->OnTapClose().Subscribe(*this, [this] {
    if (TryAgainIfFailed()) return;
    // Saved before the completion begins, so the mark is kept even if that does not come to its
    // end.
    SaveManager::SetBool(SaveKey::TutorialMainResourceDownloadCompleteFlag, true);
    SaveManager::Save();
    Forget(TutorialManager::Instance().CompleteMainResourceDownloadAsync());
  });
}

// Reported on going into the background, not on coming back.
void DownloadTutorialAction::OnPause(bool isPaused) {
  if (isPaused && TutorialManager::Instance().InTutorialResourceDownload()) Send("TutorialResourceDownloadAppPauseOn");
}

void DownloadTutorialAction::OnLeave() {
  if (TutorialManager::Instance().InTutorialResourceDownload()) Send("TutorialResourceDownloadAppFocusOff");
}

DEFINE_COMPONENT(DownloadTutorialAction)
