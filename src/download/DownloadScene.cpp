/*
 * Carries one download from its plan to its last message, for two scenes: one that stands alone
 * and one laid over another. Each scene's LoadAsync has the presenter build its models and connect
 * the taps; DownloadAsync then confirms the size, downloads and tells the outcome.
 * StartDownloadAsync uses downloadModel without a check, so InitializeAsync must have finished
 * first. The end of a run and a tap on the finish button publish the same onTapClose, and each
 * scene decides for itself what leaving means.
 */
#include "DownloadScene.h"
#include "storage/download/DownloadProgressPresenter.h"
#include "storage/download/Requests.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "net/messages/TutorialId.h"
#include "storage/FileProblem.h"
#include "storage/Hooks.h"
#include "storage/resources/LoadingIcon.h"
#include "engine/files/Files.h"

using MessageManager::GetMessage;

// Outside the tutorial no step matches, whatever id is still stored.
static bool IsAt(TutorialId step) { return Hooks::inTutorial() && Hooks::tutorialId() == static_cast<int64_t>(step); }

// ---- the presenter

Task<> DownloadRootPresenter::InitializeAsync(
  std::shared_ptr<DownloadViewModel> model, std::shared_ptr<DownloadSceneLoadParameter> parameter) {
  viewModel = std::move(model);
  // With a parameter the files and their size are taken as given, and no request for a plan goes
  // out.
  if (parameter) {
    downloadModel.emplace(parameter->DownloadFileNameList, parameter->TotalDownloadSize);
  } else {
    auto plan = co_await ovo::Network::UpdateResourceNetworkService::ConnectAsync();
    if (!plan) throw QuietEnd{};                 // the player has been told
    downloadModel.emplace(*plan, downloadView->CharacterPanelNum());
  }
  viewModel->OnUpdatePageType().Subscribe(*this, [this] { downloadView->TogglePage(*viewModel); });
  downloadView->OnTapCharacterButton().Subscribe(
    *this, [this](int index) { viewModel->UpdatePageType(DownloadPageType::CharacterDetail, index); });
  downloadView->OnTapCharacterListButton().Subscribe(*this, [this] { viewModel->UpdatePageType(DownloadPageType::CharacterList); });
  downloadView->OnTapFinishButton().Subscribe(*this, [this] { onTapClose.Publish(); });
  downloadView->OnTapAndroidBackButton().Subscribe(*this, [this] {
    // Back counts only while the finish button is active, so it opens no way out where that one is
    // hidden.
    if (downloadView->IsActiveFinishButton()) onTapClose.Publish();
  });
  downloadView->OnTapNewsButton().Subscribe(*this, [] { Hooks::openInformationPage(Hooks::InformationPage::News); });
  downloadView->OnTapComicButton().Subscribe(*this, [] { Hooks::openInformationPage(Hooks::InformationPage::Comic); });
  downloadView->UpdateProgress(0, false);
  // The view model set its first page in its constructor, before there was a subscriber, so that
  // page has to be drawn by hand.
  downloadView->TogglePage(*viewModel);
}

Task<> DownloadRootPresenter::TellAsync(std::string text, std::string title) {
  // It lives as long as this coroutine's body: the page returns to its place after the message,
  // and also when showing it throws.
  DownloadView::Presentation presentation(*downloadView);
  co_await Hooks::showMessage(std::move(text), std::move(title));
}

Task<> DownloadRootPresenter::ConfirmSizeAsync() {
  // These cases skip the news page along with the message.
  if (downloadModel->ResourceDownloadOnly || downloadModel->TotalFileSizeToDownload < 1) co_return;
  auto size = NumberExtension::ToMB(downloadModel->TotalFileSizeToDownload);
  co_await TellAsync(GetMessage(MessageID::RevisionUpdateDownloadSize, size), "");
  // Something to read meanwhile.
  if (!IsAt(TutorialId::TutorialResourceDownload)) Hooks::openInformationPage(Hooks::InformationPage::News);
}

Task<std::optional<std::string>> DownloadRootPresenter::RunAsync() {
  // Passing false keeps the bar short of full even at a fraction of 1; StartDownloadAsync alone
  // reports the finish.
  DownloadProgressPresenter progress(*downloadModel, [this](float fraction) { downloadView->UpdateProgress(fraction, false); });
  try {
    if (co_await progress.StartAsync()) co_return std::nullopt;
    // An empty text still counts as a failure: isComplete becomes false, but StartDownloadAsync
    // shows no second message.
    if (progress.IsFailureTold()) co_return "";
  } catch (const FileError& error) {
    LogError("the download ended: {}", error.what());
    co_return error.IsFull() ? GetMessage(MessageID::DownloadStorageWarning)
                             : "ダウンロードしたデータを保存できませんでした。\n" + FileProblem::Describe(error);
  } catch (const std::runtime_error& error) { LogError("the download ended: {}", error.what()); }
  // Reached in two ways: StartAsync gave false without telling the player, or a runtime_error was
  // caught and logged just above.
  co_return GetMessage(MessageID::DownloadFileFailed);
}

Task<> DownloadRootPresenter::StartDownloadAsync() {
  co_await ConfirmSizeAsync();
  onStartDownload.Publish();
  auto failure = co_await RunAsync();
  InputBlocker::Instance().ForceRelease();
  isComplete = !failure;
  if (isComplete) {
    downloadView->UpdateProgress(1, true);
    PlaySE(SE::ScoutNotification);
    co_await TellAsync(GetMessage(MessageID::DownloadComplete), GetMessage(MessageID::DownloadCompletePopup));
  } else if (!failure->empty()) {
    co_await TellAsync(*failure, "");
  }
  // Success and failure both arrive here, and only after the message, if there was one, has been
  // awaited.
  onTapClose.Publish();
}

void DownloadRootPresenter::OnDestroy() {
  onStartDownload.Complete();
  onTapClose.Complete();
}

// ---- as a scene

Task<> DownloadScene::LoadAsync() {
  co_await rootPresenter->InitializeAsync(std::make_shared<DownloadViewModel>(DownloadPageType::CharacterDetail),
    SceneManager::Instance().LoadParameter<DownloadSceneLoadParameter>());
  rootPresenter->OnTapClose().Subscribe(*this, [this] { Close(); });
}

Task<> DownloadScene::DownloadAsync() {
  InputBlocker::Instance().ForceRelease();
  co_await rootPresenter->StartDownloadAsync();
  // By now onTapClose has been published, so the tutorial's callback comes after the close, not
  // before it.
  if (rootPresenter->IsComplete() && OnDownloadFinishForTutorial) OnDownloadFinishForTutorial();
}

// In the tutorial its script leads on from here.
void DownloadScene::Close() {
  LoadingIcon::Hide();
  // Only these two steps stay; at any other tutorial step the scene goes back as on an ordinary
  // visit.
  if (!IsAt(TutorialId::TutorialResourceDownload) && !IsAt(TutorialId::MainResourceDownload)) SceneManager::Instance().Back();
}

// ---- over another scene

Task<> ovo::TemplateLikeDownloadScene::LoadAsync() {
  co_await rootPresenter->InitializeAsync(std::make_shared<DownloadViewModel>(DownloadPageType::CharacterList),
    SceneManager::Instance().SubLoadParam<DownloadSceneLoadParameter>());
  rootPresenter->OnTapClose().Subscribe(*this, [] {
    LoadingIcon::Hide();
    // The handler is a plain function and cannot await, so the unloading is left to run by itself.
    Forget(SceneManager::Instance().UnloadSubSceneAsync(SubScene::TemplateLikeDownload));
  });
}

Task<> ovo::TemplateLikeDownloadScene::DownloadAsync() {
  InputBlocker::Instance().ForceRelease();
  co_await rootPresenter->StartDownloadAsync();
}
