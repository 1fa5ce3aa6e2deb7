#include "LiveResultScene.h"
#include "foundation/ButtonExtension.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveStageBehavior.h"

using Choice = LiveResultCommonFrontView::Choice;

// ---- the buttons

void LiveResultCommonFrontView::Initialize(const LiveResultModel& model) {
  chartInfo->Render(model.Chart);
  constexpr std::string_view names[]{"", "オート", "練習", "スキップ"};
  auto mode = model.IsReplay() ? "リプレイ" : names[static_cast<size_t>(model.PlayMode)];
  modeMark->SetActive(!mode.empty());
  modeText->SetText(mode);
  auto add = [this](Button& button, Choice choice) {
    button.Clicked().Subscribe(*this, [this, choice] {
      if (!buttons->IsInteractable()) return;
      PlaySE(choice == Choice::Back ? SE::ButtonCancel : SE::ButtonTap);
      buttons->SetInteractable(false);
      chosen.Publish(choice);
    });
  };
  add(*okButton, Choice::Ok), add(*skipButton, Choice::Skip), add(*backButton, Choice::Back);
  add(*nextButton, Choice::Next), add(*retryButton, Choice::Retry), add(*homeButton, Choice::Home);
  nextText->SetText(LiveSituationExtension::GetNextSceneButtonLabel(model.Situation));
  Hide();
}

void LiveResultCommonFrontView::Show(std::initializer_list<Ref<Button>> shown) {
  for (auto* button : {&okButton, &skipButton, &backButton, &nextButton, &retryButton, &homeButton})
    (*button)->Host().SetActive(std::ranges::any_of(shown, [&](auto& one) { return one.Get() == button->Get(); }));
  charisma->Host().SetActive(nextButton->Host().IsActiveSelf());
  buttons->SetInteractable(true);
}
void LiveResultCommonFrontView::Hide() {
  Show({});
  buttons->SetInteractable(false);
}
void LiveResultCommonFrontView::ShowOkOnly() { Show({okButton}); }
void LiveResultCommonFrontView::ShowMiddle(bool canGoBack) {
  if (canGoBack) Show({okButton, skipButton, backButton});
  else Show({okButton, skipButton});
}
void LiveResultCommonFrontView::ShowLast(const LiveResultModel& model, bool canGoBack) {
  Show({nextButton, homeButton, canGoBack ? backButton : nextButton, model.CanRetry() ? retryButton : nextButton});
  charisma->Initialize();
}

// ---- the scene

Task<> LiveResultScene::StartAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<LiveResultLoadParameter>();
  if (!parameter) co_return onLoadError();
  std::vector<LiveResultTransitionId> served;
  for (auto& presenter : presenters) served.push_back(presenter->TransitionId());
  model.Initialize(parameter, served);
  model.UpdatePlayerData();
  if (!model.IsReplay() && !model.IsLegacy()) {
    auto [scene, back] = LiveStageBehavior::Instance().GetBackScene();
    SceneManager::Instance().ClearStackToBackScene(scene, back);
  }
  commonFrontView->Initialize(model);
  for (auto& presenter : presenters) {
    presenter->SetActiveView(false);
    if (model.ContainShowView(presenter->TransitionId())) co_await presenter->InitializeAsync(model);
  }
  commonFrontView->OnChosen().Subscribe(*this, [this](Choice choice) { Choose(choice); });
  model.CurrentViewTransitionId.Subscribe(*this, [this](auto id) { if (id != LiveResultTransitionId::None) Forget(SwitchPhaseAsync(id)); });
  model.IsFinished.Subscribe(*this, [this](bool isFinished) { if (isFinished) End(); });
  startTask([this] { model.InitView(); });
}

Task<> LiveResultScene::SwitchPhaseAsync(LiveResultTransitionId id) {
  commonFrontView->Hide();
  if (current) co_await current->HideAsync();
  current = std::ranges::find(presenters, id, [](auto& presenter) { return presenter->TransitionId(); })->Get();
  // Whatever fails on the way, the player gets the buttons.
  try {
    co_await ShowPhaseAsync();
  } catch (const std::runtime_error& error) { LogError("a result screen stopped: {}", error.what()); }
  model.IsBack = false;
  ShowButtons();
}

Task<> LiveResultScene::ShowPhaseAsync() {
  co_await current->PlayAsync(model.IsSkip);
  if (!model.IsReplay() && !model.IsLegacy()) co_await current->UnskippedShowAsync();
}

void LiveResultScene::ShowButtons() {
  auto id = current->TransitionId();
  bool canGoBack = id != model.FirstTransitionId();
  if (model.IsReplay() || model.IsLegacy()) commonFrontView->ShowOkOnly();
  else if (id != model.LastTransitionId()) commonFrontView->ShowMiddle(canGoBack);
  else commonFrontView->ShowLast(model, canGoBack);
}

void LiveResultScene::Choose(Choice choice) {
  switch (choice) {
    case Choice::Ok: return model.NextView();
    case Choice::Skip:
      model.IsSkip = true;
      return model.SkipView(model.LastTransitionId());
    case Choice::Back:
      model.IsBack = true, model.IsSkip = false;
      return model.SkipView(model.PrevTransitionId(current->TransitionId()));
    case Choice::Next: return End();
    case Choice::Retry: return Retry();
    case Choice::Home: return SceneManager::Instance().LoadScene(Scene::Home);
  }
}

void LiveResultScene::End() {
  auto& manager = SceneManager::Instance();
  if (model.IsReplay() || model.IsLegacy()) return manager.Back();
  switch (LiveStageBehavior::Instance().EventType) {
    case OpenEventType::Medlive: return manager.BackTo(Scene::MedleySongConfirm);
    case OpenEventType::CoopLive: return manager.BackTo(Scene::CoopLiveTop);
    case OpenEventType::Vslive: return manager.BackTo(Scene::VsliveTop);
    default: return manager.BackTo(Scene::SongSelect);
  }
}

void LiveResultScene::Retry() {
  commonFrontView->WakeUp();                    // the player may think better of it
  normalConnect->ConnectRetryLiveStart(model.Chart, model.GuestModel->UserId(), model.LiveResourceInfo, model.Unit, model.PlayMode);
}

DEFINE_COMPONENT(LiveResultCommonFrontView)
DEFINE_COMPONENT(LiveResultScene)
