#pragma once
// One screen of the result. It shows itself step by step; a tap brings it to its end at once, and what must happen then
// (a popup, a voice) happens either way.
//
//   Task<> ShowAsync() override {
//     Appear(*frame);
//     co_await Wait(0.3f);                       // no time at all once the player has tapped
//     co_await CountUp(*score, 0, 712300, 0.8f);
//   }
#include "LiveResultModel.h"
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

class LiveResultPhasePresenterBase : public Component {
  ABSTRACT_COMPONENT(LiveResultPhasePresenterBase, Component)
  FIELD(view, Ref<CanvasGroup>);
  RECORD_END
public:
  virtual LiveResultTransitionId TransitionId() const = 0;
  virtual Task<> InitializeAsync(LiveResultModel& newModel) { model = &newModel; return {}; }
  Task<> PlayAsync(bool isAtOnce);              // from the start, unless `isAtOnce`: then as it stands at the end
  virtual Task<> UnskippedShowAsync() { return {}; }
  void SkipAnimation() { source.Cancel(); }
  Task<> HideAsync();
  void SetActiveView(bool isActive) { view->Host().SetActive(isActive); }

protected:
  virtual void Reset() = 0;                     // as before the first step
  virtual Task<> ShowAsync() = 0;
  Task<> Wait(float seconds);
  Task<> CountUp(Ref<Text> text, int64_t from, int64_t to, float seconds);
  void Appear(Object& object, float fromScale = 0.6f);
  bool IsSkipped() const { return source.IsCanceled(); }
  CancelToken Token() const { return source.Token(); }
  LiveResultModel* model = nullptr;

private:
  CancelSource source;
};
