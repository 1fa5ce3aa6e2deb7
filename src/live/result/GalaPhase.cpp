// The results of the two galas: points and macarons, and the gauge that all songs fill.
#include "EventPhase.h"
#include "foundation/Sounds.h"
#include "device/sound/SoundManager.h"
#include "storage/resources/ResourceManager.h"

class LiveResultGalaLiveScorePhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultGalaLiveScorePhasePresenter, LiveResultEventPhasePresenterBase)
  FIELD(eventEarnedResultPanel, Ref<GalaEventEarnedResultPanel>);
  FIELD(highScoreRankingPanel, Ref<HighScoreRankingPanelView>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::GalaLiveScore}; }
  Task<> ShowAsync() override {
    // Settled before Enter turns the view on, so a live without a score does not show an empty
    // panel.
    highScoreRankingPanel->Host().SetActive(Info().scoreInfo.has_value());
    Enter();
    GalaEventEarnedResultPanelModel gala(Info());
    earnedEventPointPanelView->ShowBonus(gala.EventPointBonus);
    // No parts are passed, so the points come without a breakdown. Points and gala panel run side
    // by side, and the ranking waits for both.
    co_await WhenAll(earnedEventPointPanelView->ShowAsync(Points(), {}, source), eventEarnedResultPanel->ShowAsync(gala, source));
    co_await highScoreRankingPanel->ShowAsync(Info().scoreInfo, source);
    co_await ShowTrackAsync();
  }
};

// The gauge is full: the guerrilla breaks in.
class GalamedleyGuerrillaCutIn : public Component {
  // Shows a picture over the screen for Duration or until its own button is tapped. The caller
  // awaits PlayAsync, so whatever follows is held back until then.
  COMPONENT(GalamedleyGuerrillaCutIn, Component)
  FIELD(mainVisual, Ref<RawImage>);
  FIELD(skipButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float Duration = 3;
  void OnStart() override {
    skipButton->Clicked().Subscribe(*this, [this] {
      SoundManager::Instance().StopSE();
      skip.Cancel();
    });
  }
  Task<> PlayAsync(std::string picture) {
    // A tap during an earlier run has left the source cancelled; without renewing it the wait
    // below would be over at once.
    skip.Renew();
    // The picture is loaded before the object is switched on, so the former one is not seen.
    mainVisual->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(std::move(picture)));
    Host().SetActive(true);
    PlaySE(SE::GalamedleyGuerrilla);
    co_await ResultParts::WaitAsync(Duration, skip);
    Host().SetActive(false);
  }

private:
  // Separate from the phase's source: a tap here ends the cut-in and leaves the panels' animations
  // alone.
  CancelSource skip;
};

// Two pages: the points, then what else the gala gives.
class LiveResultGalamedleyPhasePresenter : public LiveResultEventPhasePresenterBase {
  // Both pages live in one phase, which is hidden and shown again to turn between them.
  // isOnRankingPage says which page ShowAsync draws; OnClickOkButton asks for the second one
  // through turnsToRankingPage, and HideAsync puts that into effect.
  COMPONENT(LiveResultGalamedleyPhasePresenter, LiveResultEventPhasePresenterBase)
  FIELD(eventPointPage, Ref<Object>);
  FIELD(rankingPage, Ref<Object>);
  FIELD(eventEarnedResultPanel, Ref<GalaEventEarnedResultPanel>);
  FIELD(highScoreRankingPanel, Ref<HighScoreRankingPanelView>);
  FIELD(rateRankingPanel, Ref<RateRankingPanelView>);
  FIELD(cutIn, Ref<GalamedleyGuerrillaCutIn>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::GalamedleyResult}; }
  // Without the gala's own values there is no second page, and the OK button leads straight to the
  // next view.
  bool HasMorePages() const override { return !isOnRankingPage && HasGalaEventInfo(); }

  Task<> ShowAsync() override {
    // Whoever comes back, or goes past everything, is on the last page.
    if (model->IsBack || model->IsSkip) isOnRankingPage = HasGalaEventInfo();
    Enter();
    eventPointPage->SetActive(!isOnRankingPage);
    rankingPage->SetActive(isOnRankingPage);
    return isOnRankingPage ? ShowRankingPageAsync() : ShowEventPointPageAsync();
  }
  // Rewards belong to the points page; the second page has nothing to tell.
  Task<> UnskippedShowAsync() override { return isOnRankingPage ? Task<>() : LiveResultEventPhasePresenterBase::UnskippedShowAsync(); }
  Task<> HideAsync() override {
    co_await LiveResultEventPhasePresenterBase::HideAsync();
    // Changed only after the base has hidden the old page. The request is used up here, so the
    // next showing begins with the points again unless OK has asked for the other page.
    isOnRankingPage = std::exchange(turnsToRankingPage, false);
  }

  void OnClickOkButton() override {
    if (!HasMorePages()) return model->NextView();
    // Must be set before TurnPage, as HideAsync reads it.
    turnsToRankingPage = true;
    model->TurnPage();
  }
  void OnClickBackButton() override {
    if (!isOnRankingPage) return LiveResultEventPhasePresenterBase::OnClickBackButton();
    // Otherwise ShowAsync would take the skip as a reason to go to the last page again.
    model->IsSkip = false;
    model->TurnPage();
  }

private:
  // Both are needed: the second page shows the macarons as well as the gauge.
  bool HasGalaEventInfo() const { return Info().macaronInfo && Info().synchroInfo; }
  Task<> ShowEventPointPageAsync() {
    co_await earnedEventPointPanelView->ShowAsync(Points(), Parts(), source);
    co_await ShowTrackAsync();
  }
  Task<> ShowRankingPageAsync() {
    GalaEventEarnedResultPanelModel gala(Info());
    co_await eventEarnedResultPanel->ShowAsync(gala, source);
    // Also for those who have hurried the gauge; not on the way past everything.
    if (gala.Gauge.HasBecameMaxNow() && !model->IsSkip) co_await cutIn->PlayAsync(Info().guerrillaImage);
    // Reached after the cut-in has ended, so the records do not come in unseen behind it.
    co_await WhenAll(highScoreRankingPanel->ShowAsync(Info().scoreInfo, source), rateRankingPanel->ShowAsync(Rating(), source));
  }
  bool isOnRankingPage = false, turnsToRankingPage = false;
};
