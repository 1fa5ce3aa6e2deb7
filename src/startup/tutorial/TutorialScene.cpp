/*
 * Leads a new player through the prologue and gives her a name, then hands over to the next scene.
 * SetActionAsync runs on entering and looks at the tutorial's present step: the prologue is played
 * and the name registered in turn, the main download is passed on at once, and any other step does
 * nothing here.
 */
#include "TutorialScene.h"
#include "device/analytics/Analytics.h"
#include "foundation/SceneManager.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Account.h"
#include "player/Player.h"
#include "story/data/ScenarioMasters.h"
#include "story/player/AdvUseCase.h"

using AnalyticsUtility::LogEvent;

void TutorialScene::OnCreate() {
  SceneBase::OnCreate();
  AnalyticsUtility::LogTutorialStart();
}

Task<> TutorialScene::SetActionAsync() {
  SceneManager::Instance().LeaveForGood(Scene::Title);       // nothing here leads on if the next scene does not come
  auto& tutorial = TutorialManager::Instance();
  if (tutorial.TutorialId() == static_cast<int64_t>(TutorialId::PrologueADV)) {
    LogEvent("tutorial_prologue_adv_start");
    co_await PlayPrologueAsync();
    // The next scene is asked for only after the server has taken the name.
    if (!co_await RegisterNameAsync()) co_return tutorial.GoOnFromTitle();     // the server still waits for it
    LogEvent("tutorial_load_next_scene");
    tutorial.LoadNextScene();
    LogEvent("tutorial_prologue_adv_end");
  } else if (tutorial.InMainResourceDownload()) {
    LogEvent("tutorial_download_start");
    tutorial.LoadNextScene();
    LogEvent("tutorial_download_end");
  }
}

Task<> TutorialScene::PlayPrologueAsync() {
  constexpr int32_t prologue = 1012100101;
  auto scenario = ScenarioMaster::GetByPK(prologue);
  // A missing scenario is logged and ends the playing, but not the step: the caller still
  // registers the name and goes on.
  if (!scenario) co_return LogError("the prologue is missing");
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->OriginalBgm = BgmIDExtension::GetBgmName(BgmID::MyPage);
  option->ShowSkipOnly = false;
  co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*scenario, option);
}

// Everybody begins as "you"; the settings have a place for another name.
Task<bool> TutorialScene::RegisterNameAsync() {
  constexpr auto name = "あなた";
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResTutorialPlayerName>({.content = name});
  request->DoRetry = true;
  if ((co_await request->ConnectAsync()).isError) co_return false;
  // Changed here only after the server accepted it, so that both hold the same name.
  Player::Instance().UserStatus.UpdateUserName(name);
  co_return true;
}

DEFINE_COMPONENT(TutorialScene)
