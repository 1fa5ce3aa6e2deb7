/*
 * Decides whether and where a logged-in player goes on. One function compares the agreed terms
 * with the current ones, the other picks home or the tutorial.
 */
#include "EnterGame.h"
#include "device/information/TermPopup.h"
#include "foundation/SceneManager.h"
#include "net/TutorialManager.h"
#include "startup/tutorial/TutorialSkipUseCase.h"
#include "storage/SaveManager.h"
#include "ui/popups/PopupCreator.h"

Task<bool> ConfirmTermsOfServiceUseCase::ShowTermPopupIfNeededAsync(std::optional<NetworkModel::TermInfo> termInfo) {
  // Nothing stored counts as revision 0. With 3 agreed, terms of revision 3 pass without a popup
  // and revision 4 asks.
  if (!termInfo || SaveManager::GetInt(SaveKey::TermsAgreedRevision, 0) >= termInfo->revision) co_return true;
  auto popup = co_await PopupCreator::CreatePopupAsync<TermPopup>();
  popup->Initialize(*termInfo);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> EnterGameAsync() {
  auto& tutorial = TutorialManager::Instance();
  if (!tutorial.InTutorial()) co_return SceneManager::Instance().LoadScene(Scene::Home);
  bool isInTheMiddle =
    !tutorial.InTutorialResourceDownload() && tutorial.TutorialId() < static_cast<int64_t>(TutorialId::MainResourceDownload);
  // Only a tutorial before the main download, and not in a download itself, asks first. A false
  // answer loads no scene.
  if (isInTheMiddle && !co_await TutorialSkipUseCase::ConfirmTutorialSkipAsync()) co_return;
  co_await tutorial.LoadSceneFromTitleAsync();
}
