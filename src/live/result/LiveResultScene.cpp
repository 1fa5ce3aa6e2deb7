/*
 * Runs the result from loading to the next scene. The model is filled first, then the stores, the
 * front view and the presenters, and the subscriptions come last. From then on a new screen id in
 * the model makes switchPhaseAsync hide the old presenter and show the next one. Presses on OK and
 * back go to the current presenter, which moves the model on and so closes the circle. When the
 * model is finished, endLiveResult picks the scene to go to.
 */
#include "LiveResultScene.h"
#include "Hooks.h"
#include "RewardPhase.h"
#include "foundation/SceneManager.h"
#include "net/TutorialManager.h"

Task<> LiveResultScene::LoadAsync() {
  InitializeModel();
  // Must come after InitializeModel, which copies the values from before the live.
  model.UpdatePlayerData();
  // A watched live keeps its history, because endLiveResult leaves it with Back.
  if (!model.IsWatched()) clearBackStack();
  commonFrontView->Initialize(model);
  if (model.IsFailed) commonView->EndParty();
  co_await initializePresenterAsync();
  // Last, so that no change of screen is answered before the presenters are initialized.
  setSubscribe();
}

std::vector<Ref<LiveResultPhasePresenterBase>> LiveResultScene::AllPresenters() const {
  std::vector<Ref<LiveResultPhasePresenterBase>> all;
  for (auto& [type, presenter] : presenters) all.push_back(presenter);
  // Event presenters come after the others, so for an id that both can show, the search in
  // switchPhaseAsync takes the ordinary one.
  for (auto& [id, presenter] : eventPresenters) all.push_back(presenter);
  return all;
}

void LiveResultScene::InitializeModel() {
  auto parameter = SceneManager::Instance().LoadParameter<LiveResultLoadParameter>();
  if (!parameter) throw std::runtime_error("no live was played");
  std::vector<LiveResultTransitionId> served;
  for (auto& presenter : AllPresenters()) std::ranges::copy(presenter->TransitionIds(), std::back_inserter(served));
  model.Initialize(parameter, served);
  model.TargetConnect = normalConnect;
  if (model.IsWatched() || !EventLiveKind::Find(model.PlayEventType(), model.Chart.Category())) return;
  // Another try is one of the same event, paid with what it is paid with there, or there is none.
  auto& event = model.LiveResultEvent;
  // While this is empty CanRetry is false and retry does nothing; it is filled again once the
  // event is known to match.
  model.TargetConnect = {};
  if (!event || event->EventType != model.PlayEventType()) return;
  eventConnect->Initialize(model.AnotherTry(), event);
  model.TargetConnect = eventConnect;
}

Task<> LiveResultScene::initializePresenterAsync() {
  auto& event = model.LiveResultEvent;
  if (!model.IsWatched())
    commonFrontView->SetBoostRate(
      model.ConsumeSituation(), model.ConsumeSelectType, event && event->MacaronInfo ? event->MacaronInfo->name : "");
  commonFrontView->SetActiveBoost(false);       // the screens show it
  for (auto& presenter : AllPresenters()) {
    presenter->SetActiveView(false);
    if (model.ContainShowViewIds(presenter->TransitionIds())) co_await presenter->InitializeAsync(model);
  }
}

void LiveResultScene::setSubscribe() {
  model.CurrentViewTransitionId.Subscribe(*this, [this](auto id) {
    if (id != LiveResultTransitionId::None) Forget(switchPhaseAsync(id));
  });
  // The id stays the same here, so the current presenter is hidden and shown again with its next
  // page.
  model.OnTurnPage.Subscribe(*this, [this] { Forget(switchPhaseAsync(model.CurrentViewTransitionId)); });
  model.IsFinished.Subscribe(*this, [this](bool isFinished) {
    if (isFinished) endLiveResult();
  });
  auto& view = *commonFrontView;
  view.OnClickOkButton().Subscribe(*this, [this] {
    if (currentPresenter) currentPresenter->OnClickOkButton();
  });
  view.OnClickBackButton().Subscribe(*this, [this] {
    if (currentPresenter) currentPresenter->OnClickBackButton();
  });
  view.OnClickSkipButton().Subscribe(*this, [this] { skipResult(); });
  view.OnClickTweetButton().Subscribe(*this, [this] { Forget(commonFrontView->ShareLiveResultAsync(model.Chart)); });
  view.OnClickNextButton().Subscribe(*this, [this] { endLiveResult(); });
  view.OnClickRetryButton().Subscribe(*this, [this] { retry(); });
  view.OnClickHomeButton().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::Home); });
}

// ---- from screen to screen

Task<> LiveResultScene::switchPhaseAsync(LiveResultTransitionId id) {
  // The old buttons go first, so that they cannot be pressed while the screens change.
  co_await commonFrontView->HideUnderButtonsAsync(true);
  commonFrontView->HideSkipButton();
  commonFrontView->HideLastTransitionUi();
  // One that shows several screens may be past them already.
  if (currentPresenter && !(model.IsSkip && currentPresenter->CurrentViewTransitionId() == id)) co_await currentPresenter->HideAsync();
  auto all = AllPresenters();
  // The search relies on finding a presenter: SetTransition lets in ids that one of them serves.
  // The Score of a watched live is added without that check, so the layout needs a presenter for
  // it.
  currentPresenter = *std::ranges::find_if(all, [id](auto& presenter) { return std::ranges::count(presenter->TransitionIds(), id) > 0; });
  co_await showAsync();
}

Task<> LiveResultScene::showAsync() {
  // Whatever fails on the way, the player gets the buttons.
  try {
    if (model.IsSkip) {
      co_await currentPresenter->SkipShowAsync();
      co_await currentPresenter->TellRewardsAsync();
    } else {
      co_await currentPresenter->ShowAsync();
      co_await currentPresenter->UnskippedShowAsync();
    }
  } catch (const QuietEnd&) { throw; } catch (const std::exception& error) {
    // A failed show is logged and the buttons still follow. QuietEnd is thrown on instead, and
    // then nothing below runs.
    LogError("a result screen stopped: {}", error.what());
  }
  showButtons();
  // Cleared after the show, so that presenters can still read it while they play.
  model.IsBack = false;
  if (IsAtTheEnd()) co_await showLastPhasePopupsAsync();
}

bool LiveResultScene::IsAtTheEnd() const {
  return currentPresenter->CurrentViewTransitionId() == model.LastTransitionId() && !currentPresenter->HasMorePages();
}

void LiveResultScene::showButtons() {
  auto id = currentPresenter->CurrentViewTransitionId();
  if (model.IsWatched()) return commonFrontView->ShowOkButton();
  if (IsAtTheEnd()) commonFrontView->ShowLastTransitionUi(model);
  else commonFrontView->ShowOkButton();
  // With Score, Reward and Intimate, Score has OK and skip, Reward has OK, skip and back, and
  // Intimate has the last buttons and back. A last screen with more pages keeps OK but has no
  // skip.
  if (id != model.LastTransitionId()) commonFrontView->ShowSkipButton();
  if (id != model.FirstTransitionId()) commonFrontView->ShowBackButton();
}

Task<> LiveResultScene::showLastPhasePopupsAsync() {
  if (model.IsWatched()) co_return;
  // Of a new level hears also whoever has skipped its screen.
  if (auto gauge = GetBelow<ResultUserLevelGauge>(InactiveToo); gauge && model.UserStatusModel.LevelUpInfoModel) {
    co_await gauge->PlayLevelUpAnimationIfNeed();
    // Emptied once told, so that going back and returning to the last screen does not play the
    // level-up again.
    model.UserStatusModel.LevelUpInfoModel.reset();
  }
  for (auto release : model.Result().featureReleases) co_await Hooks::showFeatureRelease(release);
  if (auto& shop = model.Result().limitedShop) co_await Hooks::offerLimitedShop(*shop);
}

void LiveResultScene::skipResult() {
  // Set before SkipView, since the switch that it starts reads the flag.
  model.IsSkip = true;
  model.SkipView(model.LastTransitionId());
}

// ---- and away

void LiveResultScene::clearBackStack() {
  auto [scene, parameter] = model.Rules().GetBackScene();
  SceneManager::Instance().ClearStackToBackScene(scene, parameter);
}

void LiveResultScene::endLiveResult() {
  auto& manager = SceneManager::Instance();
  manager.OnAbortLoad([self = Ref(this)] {
    if (self) self->Stay();
  });
  if (model.IsWatched()) return manager.Back();
  if (TutorialManager::Instance().InTutorial()) return TutorialManager::Instance().LoadSceneByCurrentTutorialId();
  auto event = model.PlayEventType();
  // The event's top tells the songs of a medley what they cost. Whoever took up a live after a restart has not been there.
  if (event == OpenEventType::Medlive && model.LiveResourceInfo.IsKnown()) LiveChoice{.Price = model.LiveResourceInfo}.Keep();
  auto scene = event == OpenEventType::Medlive ? Scene::MedleySongConfirm
    : event == OpenEventType::CoopLive         ? Scene::CoopLiveTop
    : event == OpenEventType::Vslive           ? Scene::VsliveTop
                                               : Scene::SongSelect;
  if (!Scenes::Exists(NameOf(scene))) scene = Scene::SongSelect;
  // If the target is the newest entry of the history, going back reaches it without stacking it a
  // second time.
  if (auto& way = manager.History(); !way.empty() && way.back().scene == scene) manager.Back();
  else manager.LoadScene(scene);                 // the event's top stays below its songs
}

// The next scene did not come: the last screen answers again.
void LiveResultScene::Stay() {
  // Set back so that finishing can be reported again. NextView had moved the index behind the
  // list, for example to 3 of three screens, and SkipView returns it to 2.
  model.IsFinished = false;
  model.SkipView(model.LastTransitionId());
  if (currentPresenter) showButtons();
}

void LiveResultScene::retry() {
  if (!model.TargetConnect || !model.GuestModel) return;
  model.TargetConnect->ConnectRetryLiveStart(model.AnotherTry(), model.PlayMode, model.LiveResultEvent);
}

DEFINE_COMPONENT(LiveResultScene)
