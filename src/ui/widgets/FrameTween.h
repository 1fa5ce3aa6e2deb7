#pragma once
// Entry motions that count the game's frames, thirty to the second. A faster display shows the steps between them.
#include "Easing.h"
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/SceneBase.h"

// Moves in from an offset while everything drawn below it appears; the other way back, and then its object is off.
class FrameTween : public Component {
  DECLARE_COMPONENT(FrameTween, Component)
  FIELD(startFrame, int) = 0;                // waits so many frames
  FIELD(durationFrame, int) = 4;
  FIELD(startPosition, Vec2);                // from its resting place
  FIELD(startScale, Vec2) = { 1, 1 };
  FIELD(easing, EasingType) = EasingType::Linear;
  FIELD(ignoreReverse, bool) = false;
  RECORD_END
public:
  EventList<> OnShowFinish, OnHideFinish;
  void SetStartFrame(int frame) { startFrame = initStartFrame = frame; }
  void SetEndPosition(Vec2 position) { endPosition = position; }

  void Initialize();                         // hidden, ready to play
  void StartTween() { Forget(StartTweenAsync()); }
  void StartReverseTween() { Forget(StartReverseTweenAsync()); }
  void ReplayTween() { Forget(ReplayTweenAsync()); }           // with its waiting time again
  // Until the motion is over, or another play or a skip takes over.
  Task<> StartTweenAsync(CancelToken token = {});
  Task<> StartReverseTweenAsync(CancelToken token = {});
  Task<> ReplayTweenAsync(CancelToken token = {});
  void SkipTween();
  void OnCreate() override;

private:
  using Renderers = std::vector<Ref<Graphic>>;
  Renderers FindRenderers() const;           // those of inner frame tweens are their own matter
  static void Fade(const Renderers& renderers, float opacity);
  void Place(Vec2 position, Vec2 scale);
  Task<> MoveAsync(CancelToken token);
  void Finish();
  Vec2 endPosition, endScale, initStartPos;
  int initStartFrame = 0, play = 0;
  bool isReverse = false, isFinished = false, isInitialized = false, isAwaked = false;
};

// One part of a result: its frame tweens together.
class TweenAnimationResultPart : public Component {
  DECLARE_COMPONENT(TweenAnimationResultPart, Component)
  RECORD_END
public:
  virtual void Show();
  virtual void Hide();
  virtual void SkipAnimation();

protected:
  std::vector<Ref<FrameTween>> tweens;
};

namespace ovo::tween {

ENUMERATION(Direction, int32_t, Left = 0, Right = 1, Top = 2, Bottom = 3)

// Slides in from beyond one side of the screen. Scenes start those of their content when they have loaded.
class Tween : public Engine::Component, public IEntryTween {
  DECLARE_COMPONENT(Tween, Component)
  FIELD(direction, Direction) = Direction::Left;
  FIELD(rate, float) = 0.5f;                 // of the canvas
  RECORD_END
public:
  static constexpr float AnimationTime = 0.4f;
  static constexpr Vec2 FarAway{0, 10000};
  EventList<> OnFinish;
  bool DidFinish = false;
  void Hide();                               // out of sight; where it stands now is where it comes back to
  void StartTween();
  void PlayEntry() override { StartTween(); }

private:
  Task<> SlideAsync();
  Vec2 startPosition;
  std::optional<Vec2> endPosition;
};

namespace ComponentExtensionForTween {
void StartChildTween(const Engine::Component& component);
void HideChildTween(const Engine::Component& component);
}

}
