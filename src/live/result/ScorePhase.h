#pragma once
// The first screen of every result: rank, score, notes, and the leader who has something to say about it. What the player
// has reached with it follows in popups.
#include "ScorePanels.h"

class LiveResultScoreView : public LiveResultViewBase {
  DECLARE_COMPONENT(LiveResultScoreView, LiveResultViewBase)
  FIELD(scoreFrameTween, Ref<FrameTween>);
  RECORD_END
public:
  Task<> PlayAnimationAsync(CancelToken token) { return ResultParts::PlayInAsync(scoreFrameTween, std::move(token)); }
};

class LiveResultScorePhasePresenter : public LiveResultPhasePresenterBase {
  DECLARE_COMPONENT(LiveResultScorePhasePresenter, LiveResultPhasePresenterBase)
  FIELD(view, Ref<LiveResultScoreView>);
  FIELD(normalScorePanel, Ref<NormalScorePanel>);
  FIELD(medliveScorePanel, Ref<MedliveScorePanel>);
  FIELD(scoreRankView, Ref<ScoreRankPanel>);
  FIELD(comboView, Ref<LiveResultComboPanel>);
  FIELD(leaderCharaView, Ref<LeaderViewPanel>);
  FIELD(tapTimingView, Ref<TapTimingPanel>);
  FIELD(judgeView, Ref<JudgePanel>);
  FIELD(rateView, Ref<LiveResultRatePanel>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::Score}; }
  LiveResultViewBase* View() const override { return view.Get(); }
  Task<> InitializeAsync(LiveResultModel& newModel) override;
  Task<> ShowAsync() override;
  Task<> UnskippedShowAsync() override;
  Task<> HideAsync() override;

private:
  void InitializeView();
  Task<> PlayBadgesAsync();
  Task<> ShowReleaseUnlimitedLegendPlayAsync();
  Task<> ShowFriendPopupAsync();
  bool isPlayedVoice = false, showedQstLiveMissionAchievedAnimation = false;
};
