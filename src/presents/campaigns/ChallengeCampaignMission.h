/*
 * Declares the list entry, the node that draws it and the row of reward icons inside the node. The
 * entry only points at a mission model, which decides the node's size as well as its content.
 * UpdateData reads the model through the entry and marks it as seen.
 */
#pragma once
// A mission of a campaign, in the list of its step.
#include "ChallengeCampaignTabs.h"
#include "foundation/Timers.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/LoopTexts.h"

struct ChallengeCampaignMissionListData : IFlexibleSizeListData {
  explicit ChallengeCampaignMissionListData(ChallengeCampaignMissionModel& mission) : MissionModel(&mission) {}
  // Not owned: the campaign model must outlive this entry, and its lists must not be rebuilt
  // meanwhile, since they hold the missions by value.
  ChallengeCampaignMissionModel* MissionModel;  // the campaign's own
  // The type alone decides, so a tagged mission keeps 123 even while it is locked and its tag is
  // hidden.
  float NodeSize() const override { return MissionModel->IsTagged() ? 123 : 120; }
};

namespace ovo {

class ChallengeCampaignRewardList : public Engine::Component {
  DECLARE_COMPONENT(ChallengeCampaignRewardList, Engine::Component)
  FIELD(rewardIconBase, Ref<RewardIconWithAmount>);
  RECORD_END
public:
  void MakeRewardList(const std::vector<RewardData>& rewards);

private:
  // As long as the longest reward list shown so far; those beyond the current rewards are
  // inactive.
  std::vector<Ref<RewardIconWithAmount>> rewardIconList;
};

}

class ChallengeCampaignMissionNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(ChallengeCampaignMissionNode, ScrollListNodeBase)
  FIELD(missionTagImage, Ref<RawImage>);
  FIELD(newTag, Ref<Object>);
  FIELD(lockMask, Ref<ChallengeCampaignLock>);
  FIELD(missionDescription, Ref<ovo::MessageBarRichText>);
  FIELD(missionRewardList, Ref<ovo::ChallengeCampaignRewardList>);
  FIELD(missionLockedRewardList, Ref<Object>);
  FIELD(acquiredIcon, Ref<Object>);
  FIELD(notAcquiredObject, Ref<Object>);
  FIELD(missionAchievement, Ref<Text>);
  FIELD(missionButton, Ref<Button>);
  FIELD(missionButtonLabel, Ref<Text>);
  FIELD(receiveButtonStyle, Settings);
  FIELD(normalButtonStyle, Settings);
  FIELD(cannotPressedButtonStyle, Settings);
  FIELD(endTimeObject, Ref<Object>);
  FIELD(remainingText, Ref<Object>);
  FIELD(endTimeText, Ref<Text>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
  static std::string TimeLeft(int64_t seconds);

private:
  void ShowLocked();
  void ShowContent(const ChallengeCampaignMissionModel& mission);
  void ShowButton(const Settings& style, MessageID label, bool isEnabled);
  void ShowTimeLeft(const ChallengeCampaignMissionModel& mission);
  void ShowTimeOver(bool canReceive);
  // Empty for a locked mission, one without an end, or one that was already over when drawn.
  std::optional<EndTimeTimer> timer;            // of the mission that is shown
};
