#pragma once
// The way of an event's points, with a reward at each stage:
//
//   <use template="Event/PointTrack" name="Track"/>
//   track->Initialize(OpenEventType::CoopLive, 300, 1200);         // as it was before a live
//   co_await track->PlayAnimation(token);                          // goes on to what it is now, at once when the player taps
//
//   <use template="Event/TopRewards" name="Rewards"/>              a small one for the event's top
#include "PointRewards.h"
#include "engine/core/Task.h"
#include "engine/scene/graphics/Graphic.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"

namespace ovo::Event {

struct EventPointRewardListData : IFlexibleSizeListData {
  enum class AchievedState { NotAchieved, Achieved, AchievedNow };
  EventPointRewardListData(EventRewardData reward, int64_t totalPoint)
    : Reward(std::move(reward)), State(totalPoint >= Reward.Border ? AchievedState::Achieved : AchievedState::NotAchieved) {}
  EventRewardData Reward;
  AchievedState State;
  bool IsAchieved() const { return State != AchievedState::NotAchieved; }
};

class EventPointRewardScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(EventPointRewardScrollListNode, ScrollListNodeBase)
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(borderPointText, Ref<Text>);
  FIELD(hasUnit, bool) = true;                  // "pt" behind the number
  FIELD(markedObject, Ref<Object>);             // one to look forward to
  FIELD(achievedMark, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
  void PlayAchieveAnimation();
};

class EventPointRewardListManager : public Engine::Component {
  DECLARE_COMPONENT(EventPointRewardListManager, Engine::Component)
  FIELD(eventPointRewardScrollList, Ref<ovo::ScrollList>);
  FIELD(gaugeObject, Ref<Object>);              // lies in the list and scrolls with it
  FIELD(gaugeBar, Ref<Object>);
  FIELD(gaugeUnitSize, float) = 115;            // of a reward
  FIELD(totalEventPoint, OptionalRef<Text>);
  FIELD(nextRewardEventPointText, OptionalRef<Text>);
  FIELD(markedReward, Ref<Object>);             // the next to look forward to, beside the list
  FIELD(markedRewardIcon, Ref<RewardIconWithAmount>);
  FIELD(markedRewardEventPointText, Ref<Text>);
  FIELD(markedRewardButton, Ref<Button>);
  FIELD(markedRewardAchieved, Ref<Object>);
  FIELD(completeObject, Ref<Object>);           // there is no more to reach
  RECORD_END
public:
  static constexpr size_t GaugeMinNum = 2;
  static constexpr float MinAnimationDuration = 0.25f;
  void Initialize(OpenEventType type, int64_t beforeTotalPoint, int64_t afterTotalPoint);
  Task<> PlayAnimation(CancelToken token);
  std::vector<RewardData> GetRewards() const;   // reached between the two
  void OnStart() override;

private:
  void Show(float ratio);                       // of the way from before to after
  void Achieve(size_t index);
  void ShowMarkedReward(int64_t totalPoint);
  std::vector<std::shared_ptr<EventPointRewardListData>> rewards;
  GaugeValueModel before, after;
  std::optional<size_t> markedIndex;
};

// On the top of an event: how far the next reward to look forward to is.
class EventTopRewardPanel : public Engine::Component {
  DECLARE_COMPONENT(EventTopRewardPanel, Engine::Component)
  FIELD(rewardListManager, Ref<EventPointRewardListManager>);
  FIELD(remaining, Ref<Text>);
  FIELD(totalPoint, Ref<Text>);
  RECORD_END
public:
  void Initialize(OpenEventType type, int64_t eventTotalPoint);
  Stream<> OnClickedRewardButton() { return Get<Button>()->Clicked(); }
};

}
