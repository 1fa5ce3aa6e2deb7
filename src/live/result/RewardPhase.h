#pragma once
// What the live brought: experience that fills the player's level, money, and the rewards of steps reached for the first time.
#include "device/characters/StandingIdol.h"
#include "LiveResultPhase.h"
#include "engine/scene/ui/ScrollView.h"
#include "player/ResultRewards.h"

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

namespace ResultParts {
// A copy of the template in `content` for each, rare ones first. Whoever looks at a card can leaf through all of them.
std::vector<Object*> ShowRewards(std::vector<ResultRewardData> rewards, std::string_view cell, Object& content);
}

// The steps of one kind that this live has reached.
class LiveResultRewardListView : public Component {
  DECLARE_COMPONENT(LiveResultRewardListView, Component)
  FIELD(paper, Ref<FrameTween>);
  FIELD(content, Ref<Object>);                  // icons stand here
  FIELD(scroll, Ref<ScrollView>);
  FIELD(arrowObject, Ref<Object>);              // there are more than can be seen
  FIELD(noElementsMessage, Ref<Object>);
  FIELD(nextStep, Ref<Text>);
  FIELD(rankIcon, Ref<Panel>);
  FIELD(rankLetter, Ref<Text>);
  RECORD_END
public:
  void Initialize(std::vector<ResultRewardData> rewards, std::string_view rank, Color rankColor, std::string next);
  void HideIcons();
  Task<> PlayAnimationAsync(CancelToken token);

private:
  std::vector<Ref<FrameTween>> icons;
};

class LiveResultRewardPhasePresenter : public LiveResultPhasePresenterBase {
  DECLARE_COMPONENT(LiveResultRewardPhasePresenter, LiveResultPhasePresenterBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(idol, Ref<StandingIdol>);                // one of those who sang
  FIELD(pointRewardTween, Ref<FrameTween>);
  FIELD(cardAndItemRewardTween, Ref<FrameTween>);
  FIELD(levelGauge, Ref<ResultUserLevelGauge>);
  FIELD(exp, Ref<Text>);
  FIELD(money, Ref<Text>);
  FIELD(friendPoint, Ref<Text>);
  FIELD(scoreList, Ref<LiveResultRewardListView>);
  FIELD(comboList, Ref<LiveResultRewardListView>);
  FIELD(clearList, Ref<LiveResultRewardListView>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::Reward}; }
  LiveResultViewBase* View() const override { return view.Get(); }
  Task<> InitializeAsync(LiveResultModel& newModel) override;
  Task<> ShowAsync() override;
  Task<> UnskippedShowAsync() override;
  Task<> HideAsync() override;

private:
  void MakeLists();
  void InitializeView();
  std::string NextStep(AchieveType type) const;
};
