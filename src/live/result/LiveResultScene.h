/*
 * Declares the scene that takes a live's result through its presenters, one current at a time,
 * over one shared model. Entering the scene makes the model set up its view. While a presenter is
 * current, a tap asks it to skip its animation; moves between screens are named by a
 * LiveResultTransitionId.
 */
#pragma once
// After a live: the result, screen by screen, with ways on, back, past it, and into the same song once more.
#include "LiveResultPhase.h"
#include "foundation/SceneBase.h"
#include "live/select/LiveStageConnectEvent.h"

class LiveResultScene : public SceneBase, public IPointerClick {
  DECLARE_COMPONENT(LiveResultScene, SceneBase)
  FIELD(commonFrontView, Ref<LiveResultCommonFrontView>);
  FIELD(commonView, Ref<LiveResultCommonView>);
  FIELD(presenters, LiveResultPhasePresenterDictionary);
  FIELD(eventPresenters, LiveResultTransitionIdDictionary);
  FIELD(normalConnect, Ref<LiveStageConnectNormal>);
  FIELD(eventConnect, Ref<LiveStageConnectEvent>);
  RECORD_END
public:
  // Before a presenter is current, a tap does nothing. The skip is started with Forget, so the
  // handler returns without waiting for it to end.
  void OnPointerClick(const PointerEvent&) override {
    if (currentPresenter) Forget(currentPresenter->SkipAnimationAsync());
  }

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { model.InitView(); }
  bool hasCover() const override { return true; }
  bool hasTriangles() const override { return false; }

private:
  std::vector<Ref<LiveResultPhasePresenterBase>> AllPresenters() const;
  void InitializeModel();
  Task<> initializePresenterAsync();
  void setSubscribe();
  Task<> switchPhaseAsync(LiveResultTransitionId id);
  Task<> showAsync();
  bool IsAtTheEnd() const;                      // of all screens and their pages
  void showButtons();
  Task<> showLastPhasePopupsAsync();
  void skipResult();
  void retry();
  void endLiveResult();
  void Stay();
  void clearBackStack();
  LiveResultModel model;
  OptionalRef<LiveResultPhasePresenterBase> currentPresenter;
};
