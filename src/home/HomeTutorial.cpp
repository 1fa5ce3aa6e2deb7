/*
 * Ends the tutorial on the home screen: after the closing story an arrow points at the beginner
 * mission, and a tap there reports the end to the server and loads the mission's scene. Without an
 * active mission panel the end is reported at once and Home is loaded.
 */
#include "HomeTutorial.h"
#include "HomeIdol.h"
#include "device/analytics/Analytics.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Account.h"
#include "storage/Session.h"
#include "story/Hooks.h"
#include "story/player/AdvUseCase.h"

void TutorialPointerManager::ShowForClickButton(Object& button) {
  target = &button;
  // Places the arrow before it is shown, or it could appear for a moment at its previous spot.
  OnUpdate();
  obj->SetActive(true);
  tween->PlayAnimation();
}

void TutorialPointerManager::OnUpdate() {
  if (!target) return;
  auto place = target->WorldPosition() + ButtonArrowDistance;
  // A target at (200, 300, 5) puts the arrow at (200, 375, 0).
  obj->SetWorldPosition({place.x, place.y, 0});
}

AT_START {
  Hooks::hideTutorialPointer = [] {
    if (auto pointer = TutorialPointerManager::Existing()) pointer->Hide();
  };
}

namespace ovo::Home {

Task<> HomeTutorialAction::SetActionAsync() {
  HomeCharacterVoiceUseCase::StopVoice();
  Session::Delete(SessionKey::ForcePopup);
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*androidBackButton);
  outsideObject->SetActive(true);
  co_await Adv::AdvCreator::PlayTutorialAdvAsync(TutorialScenarioId::TutorialEnd);
  // Without a mission there is nothing to tap.
  if (!beginnerMissionObject->IsActive()) co_return co_await TutorialEndAndMoveSceneAsync("Home");
  beginnerMissionPresenter->OnMoveScene().Subscribe(*this, [this](const std::string& target) {
    Hooks::hideTutorialPointer();
    Forget(TutorialEndAndMoveSceneAsync(target));
  });
  beginnerMissionPresenter->Host().SetParent(highlightUiAreaRectTransform.Get());
  TutorialPointerManager::Instance().ShowForClickButton(*beginnerMissionObject);
}

// targetScene is a copy, as the reference handed out by the stream need not last through the
// request.
Task<> HomeTutorialAction::TutorialEndAndMoveSceneAsync(std::string targetScene) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResTutorialEnd>();
  request->DoRetry = true;
  // After an error the completion is not logged and targetScene is not loaded; the tutorial
  // manager takes over.
  if ((co_await request->ConnectAsync()).isError) co_return TutorialManager::Instance().GoOnFromTitle();     // perhaps it is over
  AnalyticsUtility::LogTutorialComplete();
  ServerCallbackAnalyzer::LoadScene(targetScene, {.forceReload = true});
}

}

DEFINE_COMPONENT(TutorialPointerManager)
DEFINE_COMPONENT(ovo::Home::HomeTutorialAction)
