#pragma once
// One kind of result screen. A presenter says which of the server's screens it shows; the scene does the rest:
//
//   class LiveResultMedalPhasePresenter : public LiveResultPhasePresenterBase {
//     DECLARE_COMPONENT(LiveResultMedalPhasePresenter, LiveResultPhasePresenterBase)
//     FIELD(view, Ref<LiveResultViewBase>);
//     FIELD(count, Ref<Text>);
//     RECORD_END
//   public:
//     std::vector<LiveResultTransitionId> TransitionIds() const override { return {LiveResultTransitionId::Medal}; }
//     LiveResultViewBase* View() const override { return view.Get(); }
//     Task<> ShowAsync() override {
//       co_await view->playAllShowTweensAsync(source);           // what moves in, and when, stands in the layout
//       co_await ResultParts::CountUpAsync(count, 0, 12, source);
//     }
//   };
//
// A tap cancels `source`: the steps of ShowAsync that are left then take no time, and the screen stands as at its end. So
// one description serves the show, the tap, and the way past everything.
#include "LiveResultCommonViews.h"
#include "ui/widgets/FrameTween.h"

ENUMERATION(LiveResultPhaseType, int32_t, None = 0, ScorePhase = 10, RewardPhase = 20, IntimatePhase = 30, AuraPhase = 40, MapPhase = 50,
  EventPhase = 9999)

namespace LiveResultDefine {
inline constexpr int AnimeStep = 20;                            // frames that a number counts up
inline constexpr int RewardListNodeShowMaxCount = 2;                 // more of them can be scrolled
}

// Steps of a show. Each ends as it looks at its end, at once where `token` has been cancelled.
namespace ResultParts {
Task<> PlayInAsync(Ref<FrameTween> tween, CancelToken token);
Task<> CountUpAsync(Ref<Text> text, int64_t from, int64_t to, CancelToken token, int frames = LiveResultDefine::AnimeStep);
Task<> WaitAsync(float seconds, CancelToken token);
Task<> SweepAsync(std::function<void(float)> show, float seconds, CancelToken token);          // from 0 to 1
}

// The picture of a screen. Its parts carry frame tweens, which say when and from where each moves in.
class LiveResultViewBase : public Component {
  DECLARE_COMPONENT(LiveResultViewBase, Component)
  RECORD_END
public:
  virtual Task<> HideAsync() { return HideAsync({}); }
  virtual void InitializeAnimation();           // everything out of sight, ready to play
  virtual void SkipAnimation(const std::vector<FrameTween*>& ignoreTweens = {}) { skipAllTweens(ignoreTweens); }
  Task<> HideAsync(std::vector<FrameTween*> ignoreTweens);      // a tap ends it
  Task<> playAllShowTweensAsync(CancelToken token);
  Task<> playAllHideTweensAsync(CancelToken token, std::vector<FrameTween*> ignoreTweens = {});
  void skipAllTweens(const std::vector<FrameTween*>& ignoreTweens = {});

protected:
  std::vector<Ref<FrameTween>> tweens;
};

// One screen after a live or a battle, from its show to the next one.
class ResultPhaseBase : public Component {
  ABSTRACT_COMPONENT(ResultPhaseBase, Component)
  RECORD_END
public:
  // Hidden, shown and put into its last state by the functions below; none: they are the presenter's own matter.
  virtual LiveResultViewBase* View() const { return nullptr; }
  virtual Task<> ShowAsync() { return {}; }
  virtual Task<> UnskippedShowAsync() { return {}; }            // afterwards, also when the player has tapped: popups, voices
  virtual Task<> SkipAnimationAsync();                          // the player taps
  virtual Task<> SetLastDisplayAsync();                         // what does not come to its end by itself
  virtual Task<> HideAsync();                                   // the player may come back to it
  virtual void SetActiveView(bool isActive);
  virtual Task<> SkipShowAsync();                               // at once as at its end

protected:
  CancelSource source;                          // fresh for each show
};

class LiveResultPhasePresenterBase : public ResultPhaseBase {
  ABSTRACT_COMPONENT(LiveResultPhasePresenterBase, ResultPhaseBase)
protected:
  FIELD(commonView, Ref<LiveResultCommonView>);
  FIELD(commonFrontView, Ref<LiveResultCommonFrontView>);
  RECORD_END
public:
  virtual Task<> TellRewardsAsync() { return {}; }              // of which also whoever has gone past everything hears
  using Id = LiveResultTransitionId;
  virtual std::vector<Id> TransitionIds() const = 0;            // the screens that it can show
  virtual Id CurrentViewTransitionId() const { return TransitionIds().front(); }

  // Once, before the first screen, if one of its own is among them. Whoever overrides it calls it too.
  virtual Task<> InitializeAsync(LiveResultModel& newModel);
  virtual bool HasMorePages() const { return false; }           // OK turns to the next one; the last one leads on
  virtual void OnClickOkButton() { model->NextView(); }
  virtual void OnClickBackButton();

protected:
  LiveResultModel* model = nullptr;
};

// As in the layout: the first presenter that has a screen shows it. Those of events have one each.
using LiveResultPhasePresenterDictionary = OrderedMap<LiveResultPhaseType, Ref<LiveResultPhasePresenterBase>>;
using LiveResultTransitionIdDictionary = OrderedMap<LiveResultTransitionId, Ref<LiveResultPhasePresenterBase>>;
