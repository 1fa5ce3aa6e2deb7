/*
 * Brings the home screen to life in two steps. InitializeAsync hands each panel its part of the
 * model, one after another, and then connects the panels' streams to each other; StartAsync plays
 * the entrance and walks through the waiting notices. InitializeAsync has to finish first, since
 * the notices and the handlers read the homeModel that it keeps.
 */
#include "HomeRootPresenter.h"
#include "Hooks.h"
#include "cards/CharacterData.h"
#include "device/pages/WebView.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Hooks.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "notices/ForcePopupUseCase.h"
#include "notices/ForceScenarioUseCase.h"
#include "notices/UpdateInfoPopup.h"
#include "storage/resources/ResourceManager.h"
#include "ui/skin/Theme.h"
#include "ui/skin/Toast.h"

namespace ovo::Home {

// Looked up anew at each call, and null when no home screen is found.
Ref<Object> PopupParent() {
  auto root = ObjectWorld::Find<HomeRootPresenter>();
  return root ? &root->Host() : nullptr;
}

Task<> StayAtHomeAsync() {
  co_await WaitUntil([] { return !SceneManager::Instance().IsLoadingScene(); });
  co_await NextFrame();                         // which nobody sees whose screen has gone
}

Task<> HomeRootPresenter::InitializeAsync(std::shared_ptr<const HomeModel> model) {
  // Kept before anything else, because SetGiftHallAsync and the later handlers read the member and
  // not the parameter.
  homeModel = model;
  // The room wears the colour of whoever lives in it.
  if (auto theme = GetAbove<Theme>()) WearColorOf(model->CharacterModel.CharacterId.value_or(0), *theme);

  co_await backgroundPresenter->InitializeAsync(model->BackgroundInfo);
  // The idol gets a copy: picking a line changes the record of what she has told, and the shared
  // model is const.
  co_await characterPresenter->InitializeAsync(model->CharacterModel);
  co_await lowerMenuPresenter->InitializeAsync(*model);
  sideMenuPresenter->Initialize(*model);
  upperMenuPresenter->Initialize(*model);
  bannerPresenter->Initialize(*model);
  eventPresenter->Initialize(*model);
  statusPresenter->Initialize(*model);
  charismaGauge->Initialize();
  liveSkipPresenter->Initialize(model->LiveSkipInfo);
  co_await beginnerMissionPresenter->InitializeAsync(model->BeginnerMission);
  co_await questionnairePresenter->InitializeAsync(model->QuestionnaireInfo);
  co_await SetGiftHallAsync();
  // Comes last, so these handlers reach panels that are already filled.
  SetSubscribe();
}

Task<> HomeRootPresenter::SetGiftHallAsync() {
  giftHall->SetActive(homeModel->GiftHallEntryInfo.has_value());
  if (!homeModel->GiftHallEntryInfo) co_return;
  // Connected before the banner is loaded, so the button does not depend on the picture having
  // arrived.
  giftHallButton->Clicked().Subscribe(*this, [this] { Forget(Hooks::enterGiftHall(*homeModel->GiftHallEntryInfo)); });
  giftHallButtonBanner->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(homeModel->GiftHallEntryInfo->banner));
}

void HomeRootPresenter::SetSubscribe() {
  upperMenuPresenter->uiDisplayOffButtonView->OnClick().Subscribe(*this, [this] { moveUiAnimation->PlayAnimation(false); });
  upperMenuPresenter->uiDisplayOnButton->Clicked().Subscribe(*this, [this] { moveUiAnimation->PlayAnimation(true); });
  // The status is redrawn on news from two sides, the submenu popup and the player's own data.
  upperMenuPresenter->OnUpdateUserStatus().Subscribe(*this, [this] { statusPresenter->UpdateModelAndRender(); });
  Player::Instance().OnUpdateUserStatus.Subscribe(*this, [this] { statusPresenter->UpdateModelAndRender(); });
  upperMenuPresenter->OnShowUpdateInfo().Subscribe(*this, [this] {
    if (!homeModel->UpdateInfo.Exists()) Toast::Show("アップデート情報はまだありません", "info");
    Forget(UpdateInfoPopup::ShowAndWaitFinishAsync(homeModel->UpdateInfo));
  });
  liveSkipPresenter->OnUpdateCharismaPoint().Subscribe(*this, [this] { charismaGauge->Initialize(); });
  // Asked once, while connecting: on a screen set up during the tutorial, the mission panel's wish
  // to change scene goes unheard.
  if (!TutorialManager::Instance().InTutorial())
    beginnerMissionPresenter->OnMoveScene().Subscribe(
      *this, [](const std::string& target) { ServerCallbackAnalyzer::LoadScene(target, {.forceReload = true}); });
}

Task<> HomeRootPresenter::StartAsync() {
  {
    // Lives only as long as this inner scope, which covers the entrance. It has to be gone before
    // the notices, which wait for the player to finish with them.
    InputBlock block;
    characterPresenter->StartCharacterSpeech(CharacterVoiceType::MyPageDefault);
    co_await uiInAnimation->PlayAnimationAndWaitAsync();
  }
  beginnerMissionPresenter->Celebrate();
  co_await CheckForceInfoAsync();
}

// Whatever leads to another scene ends this with the home screen.
Task<> HomeRootPresenter::CheckForceInfoAsync() {
  // Leaves before IsShowUpdateInfo, which may itself store a version; so a device's first version
  // is not noted here during the tutorial.
  if (TutorialManager::Instance().InTutorial()) co_return;
  if (homeModel->UpdateInfo.IsShowUpdateInfo()) {
    co_await UpdateInfoPopup::ShowAndWaitFinishAsync(homeModel->UpdateInfo);
    // Saved only once the popup has finished, so news that was cut short is shown again next time.
    homeModel->UpdateInfo.SaveUpdateInfoVersion();
  }
  // Movie, scenario and page are asked for separately, so one visit may show all three, in this
  // order.
  if (homeModel->IsShowForceMovie()) co_await Hooks::playMovie(homeModel->ForceInfo->Movie);
  if (homeModel->IsShowForceScenario()) co_await ForceScenarioUseCase::PlayScenarioAndWaitFinishAsync(*homeModel->ForceInfo->ScenarioInfo);
  if (homeModel->IsShowForceWebView()) co_await WebViewOpener::OpenAndWaitHideAsync(WebViewID::News);
  // A step above may have set another scene loading; waiting here keeps the general popups from
  // opening over a screen that is about to go.
  co_await StayAtHomeAsync();
  co_await ForcePopupUseCase::ShowAllGeneralForcePopupAsync();
}

}

DEFINE_COMPONENT(ovo::Home::HomeRootPresenter)
