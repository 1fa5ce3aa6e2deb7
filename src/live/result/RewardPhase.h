#pragma once
// What the live brought: experience that fills the player's level, money, and the rewards of steps reached for the first time.
#include "LiveResultPhase.h"
#include "engine/scene/ui/Button.h"
#include "player/RewardIcon.h"

// The player's level from before the live to after it.
class ResultUserLevelGauge : public Component {
  DECLARE_COMPONENT(ResultUserLevelGauge, Component)
  FIELD(levelText, Ref<Text>);
  FIELD(levelEcho, Ref<Text>);
  FIELD(remainingNextLevel, Ref<Text>);
  FIELD(nextLvGauge, Ref<Object>);
  FIELD(gaugeMask, Ref<Object>);
  RECORD_END
public:
  static constexpr float GaugeDuration = 1;
  void Initialize(const LiveResultUserStatusModel& status);
  void SetAfterStatus();
  Task<> StartLevelAndGaugeAnimationAsync(int32_t earnedExp, CancelToken token);
  void PlayLevelEchoIfNeeded();                 // of a level-up whose animation was cut short
  Task<> PlayLevelUpAnimationIfNeed();          // the popup, once

private:
  void SetLevelAndGauge(int64_t level, int64_t exp, int64_t subExp);
  void SetRate(float rate);
  void PlayLevelUpEcho(int64_t newLevel);
  LiveResultUserStatusModel status;
  bool levelEchoCompleted = false, levelUpAnimationCompleted = false;
};

// One of these rewards.
class LiveResultRewardIcon : public Component {
  DECLARE_COMPONENT(LiveResultRewardIcon, Component)
public:
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(tween, Ref<FrameTween>);
  RECORD_END
};

class LiveResultRewardPhasePresenter : public LiveResultPhasePresenterBase {
  DECLARE_COMPONENT(LiveResultRewardPhasePresenter, LiveResultPhasePresenterBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(frameTween, Ref<FrameTween>);
  FIELD(levelGauge, Ref<ResultUserLevelGauge>);
  FIELD(exp, Ref<Text>);
  FIELD(money, Ref<Text>);
  FIELD(friendPoint, Ref<Text>);
  FIELD(rewards, Ref<Object>);                  // icons stand here
  FIELD(noRewards, Ref<Object>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::Reward}; }
  LiveResultViewBase* View() const override { return view.Get(); }
  Task<> InitializeAsync(LiveResultModel& newModel) override;
  Task<> ShowAsync() override;
  Task<> UnskippedShowAsync() override;
  Task<> HideAsync() override;

private:
  void MakeIcons();
  void InitializeView();
  std::vector<Ref<LiveResultRewardIcon>> icons;
};
