/*
 * Deals with failures to read or write the game's own files. At the start, two loops ask the
 * player and try again, and neither returns while its problem lasts. Later failures to save only
 * lead to a notice, shown when the game is idle. All of them put the error into words with
 * FileProblem::Describe.
 */
#include "DiskUseCase.h"
#include "device/options/Option.h"
#include "engine/files/Files.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "storage/FileProblem.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

// Until it has been tried again. True when the player begins anew instead, which is offered with what it means.
static Task<bool> AskAsync(std::string problem, const FileError& error, std::string whatAnewMeans = {}) {
  using Answer = DevuPopupButtonType;
  // With the background disabled, a tap beside the popup is no answer. The error is held by
  // reference, so callers must await this task while theirs still exists.
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync({}, PopupBaseModel{.IsDisableBackgroundButton = true});
  popup->AddText(problem + "\n" + FileProblem::Describe(error), DevuConfigPreset::CommonPopupNormalTextConfig);
  if (!whatAnewMeans.empty()) popup->AddText(whatAnewMeans, DevuConfigPreset::CautionTextConfig);
  popup->AddDevuButton("もう一度", {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Answer::Primary});
  // Offered only with an explanation, so a caller that passes none never gets true and may ignore
  // the result.
  if (!whatAnewMeans.empty()) popup->AddDevuButton("はじめから", {.buttonType = Answer::Secondary});
  popup->AddDevuButton("終了する", {.onTapWithoutHide = GameUtility::QuitApplication});
  co_return co_await popup->ShowAndWaitHidePopupAsync() == Answer::Secondary;
}

Task<> DiskUseCase::ReadSettingsAsync() {
  if (!SaveManager::Problem()) co_return;
  // The problem is asked for anew after each attempt, so beginning anew also has to succeed before
  // the loop ends.
  while (auto problem = SaveManager::Problem()) {
    bool beginsAnew = co_await AskAsync("ユーザーのデータを読みこめません。", *problem,
      "「はじめから」を選ぶと、新しいユーザーになります。\n読みこめなかったファイルは残しておきます。");
    if (beginsAnew) SaveManager::StartAnew();
    else SaveManager::ReadAgain();
  }
  // Reached only after a problem was solved: the options made before that don't come from the data
  // now in use.
  Option::Current() = Option::CreateOptionFromLocal();
}

Task<> DiskUseCase::PrepareFoldersAsync() {
  // The error is carried out of the handler because co_await is not allowed inside a catch block.
  // The reset before each round keeps an old error from hiding a success.
  for (std::optional<FileError> problem;; problem.reset()) {
    try {
      co_await OvoSystem::Resource::LocalPath::Initialize("", "", "");
    } catch (const FileError& error) { problem = error; }
    if (!problem) co_return;
    co_await AskAsync("ゲームのデータを保存できません。", *problem);
  }
}

static Task<> TellAsync(std::string reason) {
  auto& scenes = SceneManager::Instance();
  co_await WaitUntil([&] {
    bool isBusy = scenes.IsLoadingScene() || scenes.IsCurrentScene(Scene::LiveStage) || Hooks::isMessageShown();
    return !isBusy && !InputBlocker::Instance().IsBlocking();
  });
  co_await DevuPopupCreator::OkPopupAsync(
    "ゲームのデータを保存できませんでした。\n" + reason + "\nこのまま遊べますが、今からの変更は残りません。");
}

void DiskUseCase::TellWhatIsNotSaved() {
  // The sentence is made at once and passed by value, as the error may be gone by the time
  // TellAsync stops waiting.
  SaveManager::onNotSaved = [](const FileError& error) { Forget(TellAsync(FileProblem::Describe(error))); };
}
