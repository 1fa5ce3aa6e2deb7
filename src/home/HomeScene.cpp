/*
 * Loads the home screen in a fixed order: the server's answer becomes homeModel, withdrawn
 * resource files are deleted, and then either the login bonus takes over or the presenters are
 * filled and the buttons wired. The later steps read homeModel, so none of them can move before
 * the first. Once the scene is entered, voices and presenter start, and outside the tutorial a
 * watch begins that reloads the scene when the day changes.
 */
#include "HomeScene.h"
#include "Hooks.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/notifications/LocalNotifications.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "storage/FileSystemUtility.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Home {

Task<> HomeScene::LoadAsync() {
  homeModel = co_await ConnectHomeAsync();
  co_await CheckSubRevisionAsync();
  // A pending bonus leaves the presenters unfilled and the buttons without subscriptions, because
  // another scene has already been asked for.
  if (RedirectLoginBonus()) co_return;
  co_await rootPresenter->InitializeAsync(homeModel);
  SetSubscribe();
}

Task<std::shared_ptr<const HomeModel>> HomeScene::ConnectHomeAsync() {
  auto request =
    Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHome>({.subRev = SaveManager::GetInt(SaveKey::subRev, 0)});
  request->DoRetry = true;                       // the day's login bonus comes with one answer only
  auto reply = co_await Ask(request);
  // Must come before the presenters are initialized: the status display reads Player, not the
  // model returned here.
  Player::Instance().UpdateUserStatus(reply.userStatus);
  EventDataStore::Instance().UpdateEventData({}, {.forceUpdate = true});        // the song list tells for which one they count
  LocalNotificationSetter::Instance().EventLeft = reply.eventInfo;
  if (reply.acquisition) reply.acquisition->ReceiveData();
  co_return std::make_shared<const HomeModel>(reply);
}

// The new revision counts only when its files are gone: else they are named again next time.
Task<> HomeScene::CheckSubRevisionAsync() {
  if (homeModel->SubRev == SaveManager::GetInt(SaveKey::subRev, 0)) co_return;
  auto& paths = OvoSystem::Resource::LocalPath::Instance();
  auto names = homeModel->DeleteList;
  std::erase_if(names, [&](auto& name) { return !paths.ResourceFileExists(name); });     // nor any that lie elsewhere
  // With 3 stored and 5 in the reply, success stores 5; a FileError skips SetInt, so the next
  // request still sends 3. The error ends here and the home screen loads all the same.
  try {
    co_await OvoSystem::FileSystem::FileSystemUtility::DeleteFilesAsync(paths.ResourceDir(), names);
    SaveManager::SetInt(SaveKey::subRev, homeModel->SubRev);
  } catch (const FileError& error) { LogError("a withdrawn file could not be deleted: {}", error.what()); }
}

bool HomeScene::RedirectLoginBonus() {
  if (homeModel->LoginBonusList.empty() || !Hooks::loginBonusParameter) return false;
  auto bonuses = Hooks::loginBonusParameter(homeModel->LoginBonusList);
  SceneManager::Instance().Redirect(Scene::LoginBonus, bonuses, {.forceReload = true});        // also away from yesterday's
  return true;
}

void HomeScene::SetSubscribe() {
  // A null code means that the tap is not reported. The click handler keeps only the pointer, so
  // code has to be a string literal or live as long.
  auto lead = [this](Stream<> clicks, Scene scene, const char* code) {
    clicks.Subscribe(*this, [scene, code] {
      if (code) AttributionUseCase::SendMyPage(code);
      SceneManager::Instance().LoadScene(scene);
    });
  };
  auto& lower = *rootPresenter->lowerMenuPresenter;
  auto& side = *rootPresenter->sideMenuPresenter;
  lead(lower.idolButtonView->OnClick(), Scene::IdolAdmin, "Idol");
  lead(lower.episodeButtonView->OnClick(), Scene::EpisodeTop, "Episode");
  lead(lower.gachaButtonView->OnClick(), Scene::Gacha, "Gacha");
  lead(lower.liveStageButtonView->OnClick(), Scene::SongSelect, nullptr);
  lead(lower.shopButtonView->OnClick(), Scene::Shop, "Shop");
  lead(side.presentButtonView->OnClick(), Scene::Present, "Present");
  lead(side.missionButtonView->OnClick(), Scene::Mission, "MissionOpen");
  lead(rootPresenter->upperMenuPresenter->customizeButtonView->OnClick(), Scene::HomeCustom, nullptr);

  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*androidBackButton);
  androidBackButton->Clicked().Subscribe(*this, [] {
    // Captures nothing, since the coroutine outlives this local lambda while the popup waits for
    // an answer.
    auto ask = []() -> Task<> {
      if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::BackToTitleConfirm)))
        SceneManager::Instance().LoadTitleScene();
    };
    Forget(ask());
  });
}

void HomeScene::OnEntered() {
  if (auto& idol = homeModel->CharacterModel; idol.IsShowCharacter)
    voices = SoundManager::Instance().LoadCueSheet(CueSheetType::mypage, *idol.CharacterId);
  Forget(rootPresenter->StartAsync());
  if (!TutorialManager::Instance().InTutorial()) newDay = AwaitNewDayAsync();
}

// Whoever stays here overnight finds what the new day brings, as soon as nothing lies over this screen.
Task<> HomeScene::AwaitNewDayAsync() {
  // Four o'clock in Japan is 19:00 UTC, and five hours more make it midnight: 18:59:59 UTC still
  // counts as the old day, 19:00:00 as the next.
  auto today = [] { return (Orrery::Common::Utility::GetUnixTime() + 5 * 3600) / 86400; };       // from four in the morning in Japan
  // True when the last living entry of the back button list is this scene's own. Another living
  // button after it makes this false, and so does an empty list.
  auto hearsBackKey = [this] {
    auto buttons = AndroidBackButton::Instance().ButtonList | std::views::reverse;
    auto last = std::ranges::find_if(buttons, [](auto& button) { return button.Get() != nullptr; });
    return last != buttons.end() && last->Get() == androidBackButton.Get();
  };
  // begun is taken once, when the wait starts. If four o'clock passes under a popup, the day still
  // differs afterwards, so the reload is only put off.
  co_await WaitUntil([today, hearsBackKey, begun = today()] {
    return today() != begun && !InputBlocker::Instance().IsBlocking() && !SceneManager::Instance().IsLoadingScene() && hearsBackKey();
  });
  SceneManager::Instance().LoadScene(Scene::Home, {}, {.forceReload = true});
}

}

DEFINE_COMPONENT(ovo::Home::HomeScene)
