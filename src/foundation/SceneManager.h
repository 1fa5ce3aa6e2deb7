#pragma once
// Every change of scene goes through here. The next scene is built out of sight while the old one stays; when it says
// LoadComplete, the old one goes and is remembered for the way back. Overlays (sub-scenes) lie over the current scene.
//
//   SceneManager::Instance().LoadScene(Scene::Gacha, std::make_shared<GachaLoadParameter>(gachaId));
//   SceneManager::Instance().Back();
//   auto own = SceneManager::Instance().LoadParameter<GachaLoadParameter>();       // in the new scene; none for another type
#include "ConnectingManager.h"
#include "InputBlocker.h"
#include "Scene.h"
#include "engine/App.h"
#include "engine/scene/graphics/Canvas.h"

struct TitleLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(TitleLoadParameter, ISceneLoadParameter)
  FIELD(IsOpenCacheClear, bool) = false;         // asks at once whether downloads shall go
  RECORD_END
  TitleLoadParameter() = default;
  explicit TitleLoadParameter(bool isOpenCacheClear) : IsOpenCacheClear(isOpenCacheClear) {}
};

class SceneManager : public Orrery::Common::SingletonComponent<SceneManager> {
  DECLARE_COMPONENT(SceneManager, Component)
  FIELD(mainCamera, OptionalRef<Camera>);        // of all scenes
  FIELD(over3dCamera, OptionalRef<Camera>);      // drawn over everything
  RECORD_END
public:
  // ---- changing the scene. Ignored while a load runs, and for scenes that are not there.
  void LoadScene(Scene scene, SceneParameter loadParameter = {}, SceneLoadOptions options = {});
  void Back(SceneParameter loadParameter = {});                  // to the last one; home or title when there is none
  // Back to it where possible. Else there: with BackTo nothing is left to go back to, with ReturnTo the present way goes on.
  void BackTo(Scene scene, SceneParameter loadParameter = {});
  void ReturnTo(Scene scene, SceneParameter loadParameter = {}, SceneLoadOptions options = {});
  void Redirect(Scene scene, SceneParameter loadParameter = {}, SceneLoadOptions options = {});  // away from a load that must not end
  void Reload();                                                 // the current scene anew, with its own parameter
  void LoadTitleScene(SceneParameter param = {});                // and forgets what was known of the player

  void LoadComplete();              // by the new scene, when it is ready
  void AbortLoadScene();            // the new scene goes, the old one stays as it was
  void FailLoad(const std::exception_ptr& problem);              // the same, with a word to the player
  void SetIsLoadingFalse();         // the same without telling who waits for OnAbortLoad: the player is taken elsewhere
  void OnAbortLoad(std::function<void()> action);                // once, if the present load (or the next, when none runs) is aborted
  // The present scene is over and cannot be come back to. Should the next one not open, the player is taken to `otherwise`,
  // and if that fails, too, to the title.
  void LeaveForGood(Scene otherwise = Scene::Home) { refuge = otherwise; }

  // ---- where the player is and was
  bool IsLoadingScene() const { return load != nullptr; }
  Scene LoadingScene() const { return loadingScene; }            // last asked for
  Scene CurrentScene() const { return currentScene; }
  bool IsCurrentScene(Scene scene) const { return scene == currentScene; }
  bool CanBackToScene(Scene scene) const;
  bool IsRecentScene(Scene sceneA, Scene sceneB) const;          // whether the player was on A, and on B longer ago if at all
  void ClearStack() { history.clear(); }
  void ClearStackToBackScene(Scene backScene, SceneParameter loadParameter = {});

  const SceneParameter& LoadParameter() const { return loadParameter; }
  template<class T> std::shared_ptr<T> LoadParameter() const { return std::dynamic_pointer_cast<T>(loadParameter); }
  void ChangeBackParameter(SceneParameter parameter) { loadParameter = std::move(parameter); }   // the present scene is given it later
  SceneParameter BackParameter() const { return history.empty() ? nullptr : history.back().parameter; }

  // ---- overlays. The task yields the component of the overlay's root when it has loaded; none when it cannot be opened.
  template<class T> Task<T*> LoadSubSceneAsync(
    SubScene subScene, SceneParameter loadParam = {}, std::function<void(SubSceneResult)> onSceneUnloaded = {}) {
    Object* root = co_await OpenSubScene(subScene, std::move(loadParam), std::move(onSceneUnloaded));
    co_return root ? root->Get<T>() : nullptr;
  }
  Task<> UnloadSubSceneAsync(SubScene subScene, SubSceneResult unloadParam = {});
  void FailSubScene(Object& root, const std::exception_ptr& problem);       // it goes, with a word to the player; all else stays
  bool IsCurrentSubScene(SubScene subScene) const { return !subScenes.empty() && subScenes.back().subScene == subScene; }
  const SceneParameter& SubLoadParam() const { return subLoadParam; }
  template<class T> std::shared_ptr<T> SubLoadParam() const { return std::dynamic_pointer_cast<T>(subLoadParam); }

  // ---- cameras
  Camera* MainCamera() const { return mainCamera.Get(); }
  Camera* Over3dCamera() const { return over3dCamera.Get(); }
  void SetDefaultCameraStacking() { SetCameraStacking({}); }
  void SetCameraStacking(std::vector<Ref<Camera>> cameras);      // between the two above, in this order

  bool IsReady() const { return true; }                          // from the start
  void OnPause(bool paused) override;

  struct Visit {
    Scene scene;
    SceneParameter parameter;
  };
  const std::vector<Visit>& History() const { return history; }   // the way back, the last one left at its end

private:
  struct OpenOverlay {
    SubScene subScene;
    std::function<void(SubSceneResult)> onUnloaded;
    int number;
    int engineScene = 0;
  };
  // Everything that a load holds; its end gives it all back.
  struct Load {
    SceneParameter previousParameter;
    std::function<void()> complete;
    Connecting connecting;
    InputBlock block;
    int number = 0, engineScene = 0;
    Task<> building;
  };
  static bool Exists(Scene scene);
  void StartLoad(Scene scene, SceneParameter parameter, std::function<void()> complete);
  Task<> BuildAsync(std::string name, int number);
  Task<> TakeRefugeAsync();
  Task<Object*> OpenSubScene(SubScene subScene, SceneParameter loadParam, std::function<void(SubSceneResult)> onSceneUnloaded);
  Task<> CloseSubScene(SubScene subScene, SubSceneResult result, TaskSource<> closed);

  std::vector<Visit> history;
  std::vector<OpenOverlay> subScenes;
  std::vector<std::function<void()>> onAbortLoad;
  std::vector<Ref<Camera>> stackedCameras;
  std::unique_ptr<Load> load;
  SceneParameter loadParameter, subLoadParam;
  Scene currentScene = Scene::None, loadingScene = Scene::None;
  std::optional<Scene> refuge = Scene::Title;                    // none: the present scene may stay
  int loadNumber = 0;
  std::optional<InputBlock> pauseBlock;
};
