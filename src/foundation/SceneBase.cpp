#include "SceneBase.h"
#include "SceneManager.h"
#include "Services.h"
#include "engine/scene/ui/Input.h"

static Json heatmapOptions;                      // as they were when the last scene was made

void SceneBase::OnCreate() {
  Host().SetAnchoredPosition(Vec2{Host().AnchoredPosition().x, FarAway});
  Time::SetScale(1);
  auto& manager = SceneManager::Instance();
  if (auto camera = manager.MainCamera()) camera->Host().SetActive(true);
  scene = manager.LoadingScene();
  heatmapOptions = Json::Map{};
  heatmapOptions.Set("Resolution", ObjectWorld::ScreenSize().ToText())
    .Set("Tutorial", Services::Get().inTutorial())
    .Set("Version", Services::Get().appVersion());
  heatmapTime = Services::Get().isLoggedIn() ? static_cast<float>(Services::Get().playerLevel()) : 0;
}

void SceneBase::OnUpdate() {
  if (!didFinishLoad || !Input::PointerWentDown()) return;
  auto camera = SceneManager::Instance().MainCamera();
  if (!camera) return;
  Vec3 position = camera->ToWorld(Input::PointerPixel());
  Vec2 canvas = ObjectWorld::ScreenSize();
  if (std::abs(position.x) > canvas.x / 2 || std::abs(position.y) > canvas.y / 2) return;
  Services::Get().sendHeatmap(NameOf(scene), position, heatmapTime, heatmapOptions);
}

void SceneBase::startTask(std::function<void()> animationAction) {
  initTask.EnqueueTask([this] { return PrepareAsync(); });
  initTask.Enqueue([this, action = std::move(animationAction)] { Enter(action); });
  initTask.Start();
}

Task<> SceneBase::PrepareAsync() {
  Services::Get().showTriangles(hasTriangles());
  playBgm();
  co_await renderBackgroundAsync();
}

void SceneBase::playBgm() {
  auto name = bgmByName();
  Services::Get().playBgm({name ? *name : std::string(BgmIDExtension::GetBgmName(bgm()))});
}

Task<> SceneBase::renderBackgroundAsync() {
  auto name = backgroundByFileName();
  co_await Services::Get().showBackground(name ? *name : BackgroundMaster::GetFileName(backgroundId()), hasCover());
}

void SceneBase::SetPositionY() { Host().SetAnchoredPosition(Vec2{Host().AnchoredPosition().x, 0}); }

void SceneBase::Enter(const std::function<void()>& animationAction) {
  if (Host().Root().IsDestroyed()) return;       // given up while its last step ran
  didFinishLoad = true;
  SetPositionY();
  SceneManager::Instance().LoadComplete();
  if (animationAction) animationAction();
  for (auto tween : GetAllBelow<IEntryTween>()) tween->PlayEntry();
  Greet();
}

// One thing at a time: the tutorial, else the help on a first visit, else whatever the server wants to say.
void SceneBase::Greet() {
  if (Services::Get().inTutorial()) {
    if (tutorialAction) Forget(tutorialAction->SetActionAsync());
  } else if (firstViewId() != HelpPopupId::None) {
    if (Services::Get().hasHelpPopup(firstViewId(), firstViewSubId())) checkAndExecuteFirstViewHelpPopup();
  } else if (!SceneManager::Instance().IsCurrentScene(Scene::Home)) {
    Services::Get().showForcedPopups();
  }
}

void SceneBase::checkAndExecuteFirstViewHelpPopup() {
  if (!Services::Get().isHelpUnseen(firstViewId())) return;
  Services::Get().showHelpPopup(firstViewId(), firstViewSubId());
  Services::Get().markHelpSeen(firstViewId());
}

void SceneBase::onLoadError() {
  if (!didFinishLoad) SceneManager::Instance().AbortLoadScene();
}

void SubSceneBase::onLoadError() { SceneManager::Instance().AbortSubScene(Host()); }
