/*
 * Treats a change of scene as something that is either finished or taken back. StartLoad puts all
 * that the change holds into `load`, BuildAsync makes the engine scene a frame later, then
 * LoadComplete puts it in place or SetIsLoadingFalse undoes it. While `load` is set, LoadScene,
 * Back and BackTo do nothing. currentScene changes only in the callback that LoadComplete runs, so
 * an aborted load leaves it alone. Overlays stand in subScenes and are looked up again by number
 * after a wait, since the list may have changed by then.
 */
#include "SceneManager.h"
#include "GameUtility.h"
#include "SceneBase.h"
#include "Hooks.h"
#include "text/MessageManager.h"

// ---- loading

// To the log, and to the player, unless they know.
static void TellProblem(std::string_view scene, const std::exception_ptr& problem) {
  try {
    std::rethrow_exception(problem);
  } catch (const std::exception& error) {
    // A QuietEnd means that the player knows already. An ObjectGone is reported all the same.
    if (dynamic_cast<const QuietEnd*>(&error) && !dynamic_cast<const ObjectGone*>(&error)) return;
    LogError("{} cannot be opened: {}", scene, error.what());
  } catch (...) { LogError("{} cannot be opened", scene); }
  Forget(Hooks::showMessage(MessageManager::GetMessage(MessageID::LoadSceneErrorMessage), ""));
}

// A refusal speaks to the player, so callers test their silent reasons to do nothing first.
bool SceneManager::Exists(Scene scene) {
  auto name = NameOf(scene);
  if (scene != Scene::None && !name.empty() && Scenes::Exists(name)) return true;
  LogWarning("there is no scene {} ({})", name, static_cast<int32_t>(scene));
  SayNotOpenYet();
  return false;
}

void SceneManager::StartLoad(Scene scene, SceneParameter parameter, std::function<void()> complete) {
  load = std::make_unique<Load>();
  // The new parameter must be in place before the scene is built. The old one is kept for
  // SetIsLoadingFalse to put back.
  load->previousParameter = std::exchange(loadParameter, std::move(parameter));
  load->complete = std::move(complete);
  loadingScene = scene;
  Hooks::clearAnimationCache();
  Hooks::clearResourceCache();
  Hooks::logScreenView(NameOf(scene));
  load->number = ++loadNumber;
  load->building = BuildAsync(std::string(NameOf(scene)), load->number);
}

Task<> SceneManager::BuildAsync(std::string name, int number) {
  co_await NextFrame();
  int made = 0;
  std::exception_ptr problem;
  try {
    made = Scenes::Load(name);
  } catch (...) { problem = std::current_exception(); }
  // If load 3 was aborted and load 4 has begun, 3 no longer matches: its scene is unloaded here
  // and cannot overwrite that of 4.
  bool isWanted = load && load->number == number;                               // it may have been aborted while it was made
  if (isWanted) load->engineScene = made;
  else if (made) Scenes::Unload(made);
  if (isWanted && problem) FailLoad(problem);
}

void SceneManager::LoadScene(Scene scene, SceneParameter parameter, SceneLoadOptions options) {
  if (scene == Scene::Map && !load) return Hooks::showMap();
  bool isSameScene = scene == currentScene;
  if (load || (isSameScene && !options.forceReload) || !Exists(scene)) return;
  // `left` is copied before StartLoad replaces loadParameter, so it is the parameter of the scene
  // being left.
  StartLoad(scene, std::move(parameter), [=, this, left = options.discardParam ? nullptr : loadParameter] {
    // This must come before currentScene is set, as it still needs the old scene. A reload adds no
    // visit.
    if (options.includeBack && SceneExtension::CanBack(currentScene) && !isSameScene) history.push_back({currentScene, left});
    currentScene = scene;
    Json event;
    // The referrer is the end of the way back. If the scene just left was not added, that is an
    // older one.
    event.Set("Name", NameOf(scene)).Set("Referrer", history.empty() ? "" : NameOf(history.back().scene));
    Hooks::sendEvent("SceneLoad", event);
  });
}

void SceneManager::Back(SceneParameter parameter) {
  if (load) return;
  if (history.empty()) return LoadScene(Hooks::isLoggedIn() ? Scene::Home : Scene::Title);
  auto target = history.back().scene;
  if (!Exists(target)) return;
  // A parameter given by the caller wins over the remembered one. The visit is popped only on
  // completion, so an aborted load keeps it.
  StartLoad(target, parameter ? std::move(parameter) : history.back().parameter, [=, this] {
    currentScene = target;
    // ClearStack may have emptied the history while the scene loaded.
    if (!history.empty()) history.pop_back();
  });
}

void SceneManager::BackTo(Scene scene, SceneParameter parameter) {
  if (load) return;
  // With Home, A, B in the history, BackTo(A) drops B, and Back then loads A and leaves Home. If A
  // is there twice, the later visit counts.
  if (CanBackToScene(scene)) {
    while (history.back().scene != scene) history.pop_back();
    return Back(std::move(parameter));
  }
  if (scene == currentScene || !Exists(scene)) return;
  ClearStack();
  // Set before the load begins, so that a failure leads to Home.
  LeaveForGood(Scene::Home);
  LoadScene(scene, std::move(parameter));
}

void SceneManager::ReturnTo(Scene scene, SceneParameter parameter, SceneLoadOptions options) {
  if (CanBackToScene(scene)) BackTo(scene, std::move(parameter));
  else LoadScene(scene, std::move(parameter), options);
}

// The abort must come first, as LoadScene is ignored during a load. A refuge that the abort sets
// going finds the new load a frame later and gives way.
void SceneManager::Redirect(Scene scene, SceneParameter parameter, SceneLoadOptions options) {
  InputBlocker::Instance().ForceRelease();
  AbortLoadScene();
  LoadScene(scene, std::move(parameter), options);
}

// Without forceReload, LoadScene ignores the scene that is already current.
void SceneManager::Reload() { LoadScene(currentScene, loadParameter, {.forceReload = true}); }

void SceneManager::LoadTitleScene(SceneParameter param) {
  SetIsLoadingFalse();
  GameUtility::ClearAllCache();
  LoadScene(Scene::Title, std::move(param), {.forceReload = true});
}

void SceneManager::LoadComplete() {
  if (!load) return;
  // From here on no load is running, yet `ended` keeps input blocked until this method returns.
  auto ended = std::move(load);
  while (Scenes::At(0) != ended->engineScene) Scenes::Unload(Scenes::At(0));
  Scenes::SetCurrent(ended->engineScene);
  onAbortLoad.clear();
  subScenes.clear();
  // The new scene may stay until it calls LeaveForGood itself.
  refuge.reset();
  ended->complete();
  // Home and Title end the way back. This follows complete(), which may just have added a visit.
  if (currentScene == Scene::Home || currentScene == Scene::Title) ClearStack();
}

void SceneManager::SetIsLoadingFalse() {
  if (!load) return;
  auto ended = std::move(load);
  loadParameter = ended->previousParameter;
  onAbortLoad.clear();
  // Zero means that the scene is not made yet; BuildAsync then unloads it itself.
  if (ended->engineScene) Scenes::Unload(ended->engineScene);
}

void SceneManager::AbortLoadScene() {
  if (!load) return;
  // Taken out first, because SetIsLoadingFalse clears the list. They run last, when no load is in
  // the way, so an action may start one.
  auto actions = std::exchange(onAbortLoad, {});
  SetIsLoadingFalse();
  if (refuge) Forget(TakeRefugeAsync());
  for (auto& action : actions) action();
}

// Unless somebody else leads the player on. What is said goes with the present scene: it is read first.
Task<> SceneManager::TakeRefugeAsync() {
  co_await NextFrame();
  co_await WaitUntil([] { return !Hooks::isMessageShown(); });
  if (load || !refuge) co_return;
  // The next failure leads to the title: after LeaveForGood(Home), the first abort loads Home, and
  // a second one Title.
  auto scene = std::exchange(*refuge, Scene::Title);
  if (scene == Scene::Title) LoadTitleScene();
  else LoadScene(scene, {}, {.forceReload = true});
}

void SceneManager::FailLoad(const std::exception_ptr& problem) {
  TellProblem(NameOf(loadingScene), problem);
  AbortLoadScene();
}

void SceneManager::OnAbortLoad(std::function<void()> action) { onAbortLoad.push_back(std::move(action)); }

// ---- the way back

bool SceneManager::CanBackToScene(Scene scene) const { return std::ranges::find(history, scene, &Visit::scene) != history.end(); }

// Looks from the latest visit backwards: with B, A in the history it is true, with A, B false,
// with neither false. The current scene does not count.
bool SceneManager::IsRecentScene(Scene sceneA, Scene sceneB) const {
  for (auto visit = history.rbegin(); visit != history.rend(); ++visit) {
    if (visit->scene == sceneA) return true;
    if (visit->scene == sceneB) return false;
  }
  return false;
}

// The parameter is used only when the scene is not in the history; a visit found there keeps its
// own.
void SceneManager::ClearStackToBackScene(Scene backScene, SceneParameter parameter) {
  if (!CanBackToScene(backScene)) history = {{backScene, std::move(parameter)}};
  while (history.back().scene != backScene) history.pop_back();
}

// ---- overlays

Task<Object*> SceneManager::OpenSubScene(SubScene subScene, SceneParameter parameter, std::function<void(SubSceneResult)> onSceneUnloaded) {
  Connecting connecting;
  InputBlock block;
  int number = ++loadNumber;
  subScenes.push_back({subScene, std::move(onSceneUnloaded), number});
  // Not opened to its end: it was never there.
  struct Pending {
    SceneManager& manager;
    int number;
    ~Pending() {
      if (number) std::erase_if(manager.subScenes, [this](auto& open) { return open.number == number; });
    }
  };
  Pending pending{*this, number};
  std::string name(NameOf(subScene));
  Hooks::logScreenView(name);
  co_await NextFrame();
  // Set right before Load, with no wait between, so that another overlay opened meanwhile cannot
  // replace it first.
  subLoadParam = std::move(parameter);
  int made = 0;
  try {
    made = Scenes::Load(name);
  } catch (...) { TellProblem(name, std::current_exception()); }
  // Searched for again after the wait: LoadComplete clears the list, and other overlays may have
  // moved its entries.
  auto open = std::ranges::find(subScenes, number, &OpenOverlay::number);
  if (!made || open == subScenes.end()) {                                       // or the scene below has changed meanwhile
    if (made) Scenes::Unload(made);
    co_return nullptr;
  }
  open->engineScene = made;
  // From here the entry stays when the task ends.
  pending.number = 0;
  // The Ref notices when the root is destroyed during the wait; the result is then null. A root
  // without SubSceneBase counts as loaded at once.
  Ref<Object> root = Scenes::RootOf(made);
  auto overlay = root->Get<SubSceneBase>();
  while (root && overlay && !overlay->DidFinishLoad()) co_await NextFrame();
  co_return root.Get();
}

// Belongs to nobody: who closes an overlay is often a part of it.
Task<> SceneManager::CloseSubScene(SubScene subScene, SubSceneResult result, TaskSource<> closed) {
  Connecting connecting;
  InputBlock block;
  // The overlay opened last is closed when the same kind is open twice.
  auto open = std::ranges::find(subScenes.rbegin(), subScenes.rend(), subScene, &OpenOverlay::subScene);
  if (open != subScenes.rend()) {
    int number = open->number;
    Scenes::Unload(open->engineScene);
    co_await NextFrame();
    open = std::ranges::find(subScenes.rbegin(), subScenes.rend(), number, &OpenOverlay::number);
    if (open != subScenes.rend()) {
      // Moved out and erased before the call, as the callback may itself open or close overlays.
      auto tell = std::move(open->onUnloaded);
      // Turns the reverse iterator into the forward one for the same entry, which erase needs.
      subScenes.erase(std::next(open).base());
      if (tell) tell(result);
    }
  }
  // Set even when no such overlay was open, or UnloadSubSceneAsync would wait for ever.
  closed.Set();
}

Task<> SceneManager::UnloadSubSceneAsync(SubScene subScene, SubSceneResult result) {
  TaskSource<> closed;
  Forget(CloseSubScene(subScene, std::move(result), closed));
  co_await closed;
}

void SceneManager::FailSubScene(Object& root, const std::exception_ptr& problem) {
  int engineScene = ObjectWorld::SceneOf(root.Root());
  // The name is read before the scene is unloaded.
  TellProblem(Scenes::NameOf(engineScene), problem);
  Scenes::Unload(engineScene);
  auto open = std::ranges::find(subScenes, engineScene, &OpenOverlay::engineScene);
  if (open == subScenes.end()) return;
  auto tell = std::move(open->onUnloaded);
  subScenes.erase(open);
  if (tell) tell(nullptr);
}

// ---- cameras and pauses

void SceneManager::SetCameraStacking(std::vector<Ref<Camera>> cameras) {
  for (auto& camera : stackedCameras)
    if (camera && std::ranges::find(cameras, camera) == cameras.end()) camera->SetEnabled(false);
  stackedCameras = std::move(cameras);
  // With the main camera at 0, two stacked cameras get 1 and 2, and the one over everything gets
  // 3.
  int order = mainCamera ? mainCamera->order : 0;
  for (auto& camera : stackedCameras) {
    camera->order = ++order;
    camera->SetEnabled(true);
  }
  if (over3dCamera) over3dCamera->order = order + 1;
}

// The block lives in the parameter, so input comes back ten frames after the pause.
static Task<> ReleaseLater(InputBlock block) { co_await DelayFrames(10); }

void SceneManager::OnPause(bool paused) {
  if (paused) pauseBlock.emplace();
  else if (pauseBlock) {
    Forget(ReleaseLater(std::move(*pauseBlock)));
    // Emptied, so that a second resume without a pause does nothing.
    pauseBlock.reset();
  }
}

DEFINE_COMPONENT(SceneManager)
