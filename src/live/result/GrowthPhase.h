#pragma once
// Screens on which idols have grown: first all of them come in, then their gauges fill. Each step is cut short by a tap of
// its own, so that nobody misses the second one by hurrying through the first.
#include "LiveResultPhase.h"

template<class Phase> class ResultGrowthPhase : public Phase {
  ABSTRACT_COMPONENT(ResultGrowthPhase, Phase)
protected:
  FIELD(view, Ref<LiveResultViewBase>);
  RECORD_END
public:
  LiveResultViewBase* View() const override { return view.Get(); }
  Task<> ShowAsync() override {
    entry.Renew();
    filling.Renew();
    isFilling = false;
    // the player goes past everything
    if (this->source.IsCanceled()) {
      entry.Cancel();
      filling.Cancel();
    }
    this->SetActiveView(true);
    ShowBefore();
    view->InitializeAnimation();
    co_await view->playAllShowTweensAsync(entry);
    isFilling = true;
    co_await FillAsync(filling);
    isFilling = false;
  }
  Task<> SkipAnimationAsync() override {
    (isFilling ? filling : entry).Cancel();
    return {};
  }

protected:
  virtual void ShowBefore() = 0;                               // all as it was before
  virtual Task<> FillAsync(CancelToken token) = 0;             // ends with all as it is now
  CancelSource entry, filling;
  bool isFilling = false;
};
using LiveResultGrowthPhasePresenterBase = ResultGrowthPhase<LiveResultPhasePresenterBase>;
