#pragma once
// The player's points and place, and the reward that comes next: <use template="Event/NextReward" name="Next"/>
#include "EventTopModels.h"
#include "engine/scene/text/Text.h"
#include "player/RewardIcon.h"

class NextReward : public Component {
  DECLARE_COMPONENT(NextReward, Component)
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(rewardName, Ref<Text>);
  FIELD(getAllReward, Ref<Object>);
  FIELD(nextRewardPointText, Ref<Text>);
  FIELD(nextRewardPoint, Ref<Object>);                   // with what stands around it
  FIELD(totalPointText, Ref<Text>);
  FIELD(totalPointRankText, Ref<Text>);
  RECORD_END
public:
  Task<> InitializeAsync(ovo::Event::EventTopEventModel event);
};
