#pragma once
// The root of every scene. It is built far above the view while its data loads, then moves in and greets the player.
//
//   class GachaScene : public SceneBase {
//     COMPONENT(GachaScene, SceneBase)
//     FIELD(view, Ref<GachaView>);
//     RECORD_END
//     BackgroundId backgroundId() const override { return BackgroundId::GrandHall; }
//   public:
//     void OnStart() override {
//       initTask.EnqueueTask([this] { return LoadAsync(); });
//       startTask([this] { view->PlayEntry(); });
//     }
//   };
#include "Ids.h"
#include "Scene.h"
#include "Sounds.h"
#include "TaskQueue.h"

// A scene's part of the tutorial.
class TutorialActionBase : public Component {
  ABSTRACT_COMPONENT(TutorialActionBase, Component)
  RECORD_END
public:
  virtual Task<> SetActionAsync() = 0;
};

// Whatever moves in by itself when its scene has loaded.
struct IEntryTween {
  virtual ~IEntryTween() = default;
  virtual void PlayEntry() = 0;
};

class SceneBase : public Component {
  ABSTRACT_COMPONENT(SceneBase, Component)
protected:
  FIELD(tutorialAction, OptionalRef<TutorialActionBase>);
  RECORD_END
public:
  static constexpr float FarAway = 10000;
  bool DidFinishLoad() const { return didFinishLoad; }
  // The first request of the scene failed: the scene before it stays.
  void onLoadError();

  // Whoever overrides these calls them too.
  void OnCreate() override;
  void OnUpdate() override;

protected:
  // Once, when the scene has queued its own steps: background, music, the way in, then its entry animation.
  void startTask(std::function<void()> animationAction = {});
  void SetPositionY();                       // into view
  void playBgm();
  Task<> renderBackgroundAsync();
  void checkAndExecuteFirstViewHelpPopup();
  TaskQueue initTask;

  virtual bool isAnimationScene() const { return false; }
  virtual BgmID bgm() const { return BgmID::MyPage; }
  virtual std::optional<std::string> bgmByName() const { return {}; }
  virtual BackgroundId backgroundId() const { return BackgroundId::None; }
  virtual std::optional<std::string> backgroundByFileName() const { return {}; }
  virtual bool hasTriangles() const { return !isAnimationScene(); }
  virtual bool hasCover() const { return false; }
  virtual HelpPopupId firstViewId() const { return HelpPopupId::None; }
  virtual int firstViewSubId() const { return 0; }

private:
  Task<> PrepareAsync();
  void Enter(const std::function<void()>& animationAction);
  void Greet();
  Scene scene = Scene::None;
  float heatmapTime = 0;                     // the player's level when the scene was made
  bool didFinishLoad = false;
};

// A scene that only shows something and leads on.
class AnimationSceneBase : public SceneBase {
  ABSTRACT_COMPONENT(AnimationSceneBase, SceneBase)
  RECORD_END
protected:
  bool isAnimationScene() const override { return true; }
  void finish() {
    if (!std::exchange(didFinish, true)) onFinish();
  }
  virtual void onFinish() = 0;

private:
  bool didFinish = false;
};

// The root of an overlay.
class SubSceneBase : public Component {
  ABSTRACT_COMPONENT(SubSceneBase, Component)
  RECORD_END
public:
  void onLoadError();
};
