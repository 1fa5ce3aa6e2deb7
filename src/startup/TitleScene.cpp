/*
 * Runs the title from its first request to the entry into the game. LoadAsync asks the server how
 * the title should look, builds the model and lets the root presenter set up the views; OnEntered
 * then starts the voice. A tap on the start button goes through repair, account and login in that
 * order, and a completed login is published to the scene, which enters the game. When the way on
 * fails or is aborted, the title becomes ready for a tap again.
 */
#include "TitleScene.h"
#include "AccountFlow.h"
#include "EnterGame.h"
#include "LoginUseCase.h"
#include "PlayNewlyUseCase.h"
#include "ResumeLiveStageUseCase.h"
#include "StoredAccount.h"
#include "device/sound/SoundManager.h"
#include "engine/core/Random.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "net/ApiClient.h"
#include "storage/Revision.h"
#include "storage/SaveData.h"
#include "storage/download/BulkResourceDownloader.h"
#include "storage/download/ResourceCheck.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/TouchSwipeEffect.h"

using MessageManager::GetMessage;
using Orrery::Network::ApiClient;

namespace TitleScene {

// Without a reply only the default music is set, and the title is drawn from what was shipped.
TitleModel::TitleModel(const std::optional<NetworkModel::ResTitleTop>& reply) : BgmName(BgmIDExtension::GetBgmName(BgmID::Title)) {
  if (!reply) return;
  BackgroundImageName = reply->background;
  LogoImageName = reply->logo;
  // The server's music is taken only if its file is already here: for "bgm_005" that is
  // bgm_005.acb. Otherwise the default stays, and nothing is downloaded for it.
  if (!reply->bgm.empty() && ResourceManager::Instance().FileExists(reply->bgm + ".acb")) BgmName = reply->bgm;
  if (reply->titleCall) {
    VoiceFileName = reply->titleCall->acb;
    VoiceCueName = reply->titleCall->cue;
  }
}

// ---- the voice

static std::string CueNameToPlay(const SoundManager::Sheet& sheet, const std::string& cue) {
  if (sheet && sheet->Find(cue)) return cue;
  // A missing sheet or an unknown cue falls back to a random title call; the number is padded to
  // three digits, so 7 gives vo_mt_007.
  return fmt::format("vo_mt_{:03}", Random::Shared().Range(int64_t{1}, int64_t{PlayTitleCallUseCase::DefaultCueNum}));
}

// Ends when the voice has ended, not when it begins. The model is taken by value, since the caller
// does not wait for this task.
Task<> PlayTitleCallUseCase::PlayTitleCallVoiceAsync(TitleModel model) {
  auto file = model.VoiceFileName;
  // An empty name and the built-in one both mean the built-in sheet, for which nothing has to be
  // downloaded.
  bool isOwnSheet = !file.empty() && file != CueSheetUtility::BuiltInAcb;
  if (isOwnSheet && !ResourceManager::Instance().FileExists(file + ".acb"))
    co_await OvoSystem::Resource::BulkResourceDownloader::DownloadSilentlyAsync({file + ".acb"});
  auto& sound = SoundManager::Instance();
  auto sheet = isOwnSheet ? sound.LoadCueSheet(file) : sound.BuiltInSheet();
  TaskSource<> ended;
  // The callback holds a copy of ended, and setting it there wakes the co_await below.
  sound.PlayVoice(CueNameToPlay(sheet, model.VoiceCueName), 0, [ended]() mutable { ended.Set(); });
  co_await ended;
}

// ---- what is seen

Task<> TitleBackgroundView::RenderAsync(std::string backgroundImageName, std::string logoImageName) {
  versionText->SetText("Ver." + Orrery::Common::Utility::GetVersionString());
  bool usesDefault = co_await commonBackgroundView->RenderAsync(std::move(backgroundImageName), 1, false);
  stage->SetActive(usesDefault);
  // The server's logo belongs to the server's background: if the default one is used, an empty
  // name is passed and the shipped logo is taken.
  co_await replaceLogoIfNeededAsync(usesDefault ? std::string() : std::move(logoImageName));
}

Task<> TitleBackgroundView::replaceLogoIfNeededAsync(std::string name) {
  TextureRef texture;
  // No dummy here, or a failed load would bring a placeholder and the shipped logo below would
  // never get its turn.
  if (!name.empty()) texture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(name), {.useDummy = false});
  if (!texture) texture = co_await ResourceManager::Instance().LoadShippedTextureAsync("logo.png");
  // With neither texture the plain logo stays visible, as it is switched off only at the end.
  if (!texture) co_return;
  logo->SetTexture(texture);
  // After SetTexture, because the native size is that of the texture now set.
  logo->SetNativeSize();
  logo->SetEnabled(true);
  plainLogo->SetActive(false);
}

Task<> TitleBackgroundView::FadeInAsync() {
  co_await fadeTween->PlayAnimation();
  // The faded layer is switched off as a whole, so it no longer lies over the title.
  fadeTween->Host().SetActive(false);
}

void TitleView::SetActiveTapToStart(bool isActive) {
  // A fade-out that is still running would go on pulling the alpha to 0 under the new animation.
  Tween::KillAll(*tapToStartRenderer);
  if (isActive) {
    // An earlier fade-out may have left the alpha at 0.
    tapToStartRenderer->SetAlpha(1);
    tapToStartFadeTween->PlayAnimation();
  } else {
    tapToStartFadeTween->KillAnimation();
    Tween::Alpha(*tapToStartRenderer, 0, TapToStartFadeDuration);
  }
}

Task<> TitleView::PlayLoginAnimationAsync() {
  InputBlock block;
  loginAnimationTween->Host().SetActive(true);
  co_await loginAnimationTween->PlayAnimation();
}

// ---- what happens

Task<> TitleRootPresenter::InitializeAsync(TitleModel model) {
  // LoginAsync expects the stored account to sign already; this sees to it before the start button
  // is connected.
  StoredAccount::SignAgain();
  setAndroidBackButton();
  co_await backgroundView->RenderAsync(model.BackgroundImageName, model.LogoImageName);
  view->Initialize();
  menuPresenter->Initialize();
  view->OnClickMenuButton().Subscribe(*this, [this] {
    // While a start or an account flow runs the menu stays shut, so no second flow can be begun
    // from it.
    if (!isStarting && !AccountFlow::IsRunning()) Forget(menuPresenter->ShowMenuPopupAsync());
  });
  backgroundView->OnClickStartButton().Subscribe(*this, [this] {
    menuPresenter->HideMenuPopup();
    Forget(executeStartProcessAsync());
  });
  Forget(backgroundView->FadeInAsync());
  if (auto effect = TouchSwipeEffect::Instance()) effect->Show();
}

void TitleRootPresenter::CheckLoadParameter() {
  auto parameter = SceneManager::Instance().LoadParameter<TitleLoadParameter>();
  if (parameter && std::exchange(parameter->IsOpenCacheClear, false)) menuPresenter->ClearCache();         // once, not on each way back
}

void TitleRootPresenter::setAndroidBackButton() {
  auto quit = []() -> Task<> {
    if (co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::KillApplication))) GameUtility::QuitApplication();
  };
  androidBackButton->Clicked().Subscribe(*this, [quit] { Forget(quit()); });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*androidBackButton);
}

// The way back for a player whose login is done but who has not left the title; the next tap goes
// on without a new login.
void TitleRootPresenter::ShowAgain() {
  view->HideLoginAnimation();
  view->SetActiveTapToStart(true);
}

Task<> TitleRootPresenter::executeStartProcessAsync() {
  // A quick second tap finds isStarting set and ends here; so does a tap during an account flow or
  // a scene change.
  if (isStarting || AccountFlow::IsRunning() || SceneManager::Instance().IsLoadingScene()) co_return;
  isStarting = true;
  // Clears isStarting on each way out, also by an exception. The Ref is checked because the
  // presenter may be destroyed while the coroutine waits.
  struct End {
    Ref<TitleRootPresenter> presenter;
    ~End() {
      if (presenter) presenter->isStarting = false;
    }
  } end{this};
  view->SetActiveTapToStart(false);
  // Comes before the account and the login, so that neither runs on damaged files.
  if (co_await checkNeedRepairResourceAsync()) {
    RepairResourceUseCase::RepairResource();
    co_return;
  }
  if (!SaveData().IsExistUserData()) {
    // This flow logs in and enters the game itself, so onCompletedStartProcess is not published
    // for it. If no scene is loading afterwards, it has stopped on the way and the title must
    // accept a tap again.
    co_await PlayNewlyUseCase::PlayNewlyAsync();
    if (!SceneManager::Instance().IsLoadingScene()) view->SetActiveTapToStart(true);
    co_return;
  }
  // Remembered for as long as this presenter lives: after ShowAgain a tap skips the login and
  // publishes at once. After a failed login it stays false and the next tap tries again.
  if (!isLoginProcessCompleted) isLoginProcessCompleted = co_await executeLoginProcessAsync();
  if (isLoginProcessCompleted) onCompletedStartProcess.Publish({});
}

Task<bool> TitleRootPresenter::checkNeedRepairResourceAsync() {
  if (ResourceManager::IsRepair()) co_return true;
  // Below revision 1 missing files are no damage, so a fresh device with revision 0 is not sent to
  // repair. From 1 on, both files named below must exist.
  if (OvoSystem::Resource::Revision::Instance().Resource() < 1) co_return false;
  auto& resources = ResourceManager::Instance();
  if (resources.FileExists("bgm_005.acb") && resources.FileExists("SE.acb")) co_return false;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::RepairResources, GetMessage(MessageID::ButtonLabelConfirm));
  co_return true;
}

Task<bool> TitleRootPresenter::executeLoginProcessAsync() {
  auto reply = co_await LoginUseCase::LoginAsync(LoginType::NormalUser);
  // Terms that are not accepted count like a failed login: the tap prompt returns and the next tap
  // logs in anew.
  if (!reply || !co_await ConfirmTermsOfServiceUseCase::ShowTermPopupIfNeededAsync(reply->termInfo)) {
    view->SetActiveTapToStart(true);
    co_return false;
  }
  co_await view->PlayLoginAnimationAsync();
  SoundManager::Instance().LoadEffects();
  // May already start loading an interrupted live or battle; true is returned all the same, and
  // GoNextPageAsync looks at IsLoadingScene.
  co_await ResumeLiveStageUseCase::ResumeIfSuspendedAsync();
  co_return true;
}

// ---- the scene

Task<> TitleScene::LoadAsync() {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResTitleTop>();
  request->OnRefusal();
  model = TitleModel((co_await request->ConnectAsync()).model);        // there is a title without it, too
  co_await rootPresenter->InitializeAsync(model);
  // The subscription stands before the scene is entered, so a completed start finds its listener.
  rootPresenter->OnCompletedStartProcess().Subscribe(*this, [this] { Forget(GoNextPageAsync()); });
}

void TitleScene::OnEntered() {
  // Detached, so the title can be used while the voice is still loading or speaking.
  Forget(PlayTitleCallUseCase::PlayTitleCallVoiceAsync(model));
  rootPresenter->CheckLoadParameter();
}

// Looks at IsLoadingScene twice: first to leave a resumed live alone, then to see whether anything
// is on its way at all. If so, the title returns only when that load is aborted; if not, it
// returns at once.
Task<> TitleScene::GoNextPageAsync() {
  if (!SceneManager::Instance().IsLoadingScene()) co_await EnterGameAsync();      // an interrupted live may already be going on
  if (SceneManager::Instance().IsLoadingScene())
    SceneManager::Instance().OnAbortLoad([presenter = rootPresenter] {
      // The handler may run after the title is gone, so it holds a Ref and checks it.
      if (presenter) presenter->ShowAgain();
    });
  else rootPresenter->ShowAgain();
}

DEFINE_COMPONENT(TitleBackgroundView)
DEFINE_COMPONENT(TitleView)
DEFINE_COMPONENT(TitleRootPresenter)
DEFINE_COMPONENT(TitleScene)

}
