#include "SceneBase.h"
#include "SceneManager.h"
#include "Hooks.h"
#include "ScreenUtility.h"
#include "Utility.h"
#include "engine/scene/ui/Input.h"

static Json heatmapOptions;                      // as they were when the last scene was made

void SceneBase::OnCreate() {
  Host().SetAnchoredPosition(Vec2{Host().AnchoredPosition().x, FarAway});
  Time::SetScale(1);
  auto& manager = SceneManager::Instance();
  if (auto camera = manager.MainCamera()) camera->Host().SetActive(true);
  scene = manager.LoadingScene();
  heatmapOptions = Json::Map{};
  heatmapOptions.Set("Resolution", ScreenUtility::GetCanvasSize().ToText())
    .Set("Tutorial", Hooks::inTutorial())
    .Set("Version", Orrery::Common::Utility::GetVersionString());
  heatmapTime = Hooks::isLoggedIn() ? static_cast<float>(Hooks::playerLevel()) : 0;
}

void SceneBase::OnUpdate() {
  if (!didFinishLoad || !Input::PointerWentDown()) return;
  auto camera = SceneManager::Instance().MainCamera();
  if (!camera) return;
  Vec3 position = camera->ToWorld(Input::PointerPixel());
  if (ScreenUtility::IsUICanvasOverPosition(Vec2(position))) return;
  Hooks::sendHeatmap(NameOf(scene), position, heatmapTime, heatmapOptions);
}

// ---- the way in

void SceneBase::OnStart() { Forget(StartAsync()); }

// Given up, by the scene itself or from outside: only its error is still told to the log.
static bool IsGivenUp(const Component& root) { return root.Host().Root().IsDestroyed(); }

Task<> SceneBase::StartAsync() {
  try {
    co_await LoadAsync();
    if (!IsGivenUp(*this)) co_await PrepareAsync();
  } catch (...) {
    if (IsGivenUp(*this)) throw;
    co_return SceneManager::Instance().FailLoad(std::current_exception());
  }
  if (!IsGivenUp(*this)) Enter();
}

// What only adorns the scene keeps nobody out of it.
static void Try(std::string_view what, const std::function<void()>& step) {
  try {
    step();
  } catch (const std::exception& error) { LogError("{} of the scene failed: {}", what, error.what()); }
}

Task<> SceneBase::PrepareAsync() {
  Try("the farewell", [] { Hooks::leaveScene(); });
  Hooks::showTriangles(hasTriangles());
  Try("the music", [this] { playBgm(); });
  try {
    co_await renderBackgroundAsync();
  } catch (const std::exception& error) { LogError("the background of the scene failed: {}", error.what()); }
}

void SceneBase::playBgm() {
  auto name = bgmByName();
  Hooks::playBgm({name ? *name : std::string(BgmIDExtension::GetBgmName(bgm()))});
}

Task<> SceneBase::renderBackgroundAsync() {
  auto name = backgroundByFileName();
  co_await Hooks::showBackground(name ? *name : BackgroundMaster::GetFileName(backgroundId()), hasCover());
}

void SceneBase::SetPositionY() { Host().SetAnchoredPosition(Vec2{Host().AnchoredPosition().x, 0}); }

void SceneBase::Enter() {
  didFinishLoad = true;
  SetPositionY();
  Try("the change", [] { SceneManager::Instance().LoadComplete(); });
  Try("the entry", [this] { OnEntered(); });
  for (auto tween : GetAllBelow<IEntryTween>()) Try("a movement", [tween] { tween->PlayEntry(); });
  Try("the greeting", [this] { Greet(); });
}

// One thing at a time: the tutorial, else the help on a first visit, else whatever the server wants to say.
void SceneBase::Greet() {
  if (Hooks::inTutorial()) {
    if (tutorialAction) Forget(tutorialAction->SetActionAsync());
  } else if (firstViewId() != HelpPopupId::None) {
    if (Hooks::hasHelpPopup(firstViewId(), firstViewSubId())) checkAndExecuteFirstViewHelpPopup();
  } else if (!isAnimationScene() && !SceneManager::Instance().IsCurrentScene(Scene::Home)) {
    Hooks::showForcedPopups();                  // what is only looked at is not interrupted: the next scene has them
  }
}

void SceneBase::checkAndExecuteFirstViewHelpPopup() {
  if (!Hooks::isHelpUnseen(firstViewId())) return;
  Hooks::showHelpPopup(firstViewId(), firstViewSubId());
  Hooks::markHelpSeen(firstViewId());
}

// What was shown is over: there is nothing to come back to if the next scene does not open.
void AnimationSceneBase::finish() {
  if (std::exchange(didFinish, true)) return;
  SceneManager::Instance().LeaveForGood();
  onFinish();
}

// ---- overlays

void SubSceneBase::OnStart() { Forget(StartAsync()); }

Task<> SubSceneBase::StartAsync() {
  try {
    co_await LoadAsync();
    didFinishLoad = true;
  } catch (...) {
    if (IsGivenUp(*this)) throw;
    SceneManager::Instance().FailSubScene(Host(), std::current_exception());
  }
}
