#pragma once
// The root of every scene. It is built far above the view while its data loads, then moves in and greets the player.
//
//   class GachaScene : public SceneBase {
//     COMPONENT(GachaScene, SceneBase)
//     FIELD(view, Ref<GachaView>);
//     RECORD_END
//     BackgroundId backgroundId() const override { return BackgroundId::GrandHall; }
//     Task<> LoadAsync() override { view->Render(co_await Ask<NetworkModel::ResGachaTop>()); }     // its end shows the scene
//     void OnEntered() override { view->PlayEntry(); }
//   };
//
// A load that fails, wherever it is, says so and leaves the player on the screen before. Who has told the player already
// ends it with QuietEnd, as a failed request does.
#include "Ids.h"
#include "Scene.h"
#include "Sounds.h"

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

  void OnStart() final;
  // Whoever overrides these calls them too.
  void OnCreate() override;
  void OnUpdate() override;

protected:
  virtual Task<> LoadAsync() { return {}; }  // all that must be there before the scene is seen
  virtual void OnEntered() {}                // it has just come into view
  void SetPositionY();                       // into view
  void playBgm();
  Task<> renderBackgroundAsync();
  void checkAndExecuteFirstViewHelpPopup();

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
  Task<> StartAsync();
  Task<> PrepareAsync();
  void Enter();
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
  void finish();
  virtual void onFinish() = 0;

private:
  bool didFinish = false;
};

// The root of an overlay. Whoever opens it gets it when it has loaded, or not at all.
class SubSceneBase : public Component {
  ABSTRACT_COMPONENT(SubSceneBase, Component)
  RECORD_END
public:
  bool DidFinishLoad() const { return didFinishLoad; }
  void OnStart() final;

protected:
  virtual Task<> LoadAsync() { return {}; }

private:
  Task<> StartAsync();
  bool didFinishLoad = false;
};
