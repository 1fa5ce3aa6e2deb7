/*
 * Draws one mission of a campaign into a list node, together with its reward icons. UpdateData is
 * the entry: it takes the node's data, then shows either the locked look or the content followed
 * by the time left. Both looks set the same objects on or off, so a node can go from one to the
 * other. A tap only passes DataId on to the context.
 */
#include "ChallengeCampaignMission.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"

// Icons are cloned only when there are too few, and are never removed. After three rewards, a list
// of one leaves the icons at 1 and 2 inactive until they are needed again.
void ovo::ChallengeCampaignRewardList::MakeRewardList(const std::vector<RewardData>& rewards) {
  while (rewardIconList.size() < rewards.size())
    rewardIconList.push_back(rewardIconBase->Host().Clone(&Host())->Get<RewardIconWithAmount>());
  for (size_t i = 0; i < rewardIconList.size(); ++i) {
    rewardIconList[i]->Host().SetActive(i < rewards.size());
    if (i < rewards.size()) rewardIconList[i]->SetData(rewards[i]);
  }
}

void ChallengeCampaignMissionNode::onCreate() {
  missionButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
}

void ChallengeCampaignMissionNode::UpdateData() {
  // The earlier mission's countdown goes first, even when there is no new data, or it could go on
  // writing into this node.
  timer.reset();
  auto item = Data<ChallengeCampaignMissionListData>();
  if (!item) return;
  auto& mission = *item->MissionModel;
  // A mission whose whole group is locked gets the locked look without the mask.
  lockMask->Set(mission.IsLocked && !mission.IsLockedGroup, mission.ReleaseDescriptionInPopup);
  if (mission.IsLocked || mission.IsLockedGroup) return ShowLocked();
  ShowContent(mission);
  ShowTimeLeft(mission);
  // Marks the mission as seen for SaveMissionList. IsNew is left alone, so the tag stays while
  // this model is in use.
  mission.IsSave = true;
}

void ChallengeCampaignMissionNode::ShowLocked() {
  missionTagImage->Host().SetActive(false);
  newTag->SetActive(false);
  missionDescription->SetMessage("ー");
  missionRewardList->Host().SetActive(false);
  missionLockedRewardList->SetActive(true);
  endTimeObject->SetActive(false);
  acquiredIcon->SetActive(false);
  notAcquiredObject->SetActive(true);
  missionAchievement->SetText("0/0");
  ShowButton(normalButtonStyle, MessageID::ButtonLabelChallenge, true);
}

void ChallengeCampaignMissionNode::ShowContent(const ChallengeCampaignMissionModel& mission) {
  missionTagImage->Host().SetActive(mission.IsTagged());
  if (mission.IsTagged()) ResourceManager::Instance().LoadTexture(*missionTagImage, mission.MissionTagTextureName());
  newTag->SetActive(!mission.IsTagged() && mission.IsNew);
  missionDescription->SetMessage(mission.Description);
  missionDescription->PlayAnimation(true);
  missionRewardList->Host().SetActive(true);
  missionRewardList->MakeRewardList(mission.Rewards);
  missionLockedRewardList->SetActive(false);
  acquiredIcon->SetActive(mission.IsReceived);
  notAcquiredObject->SetActive(!mission.IsReceived);
  missionAchievement->SetText(Format("{0}/{1}", mission.Achieved, mission.Needs));
  // Receiving goes before the link: a finished mission that also has a link offers its reward.
  if (mission.CanReceive) ShowButton(receiveButtonStyle, MessageID::ButtonLabelRecieve, true);
  else if (mission.HasLink) ShowButton(normalButtonStyle, MessageID::ButtonLabelChallenge, true);
  else ShowButton(cannotPressedButtonStyle, MessageID::ButtonLabelChallenging, false);
}

void ChallengeCampaignMissionNode::ShowButton(const Settings& style, MessageID label, bool isEnabled) {
  missionButton->SetInteractable(isEnabled);
  style.Apply(Host());
  missionButtonLabel->SetText(MessageManager::GetRawMessage(label));
}

// 90000 seconds give "01日", 86399 give "23:59:59".
std::string ChallengeCampaignMissionNode::TimeLeft(int64_t seconds) {
  constexpr int64_t day = 86400;
  if (seconds >= day) return Format("{0:D2}日", seconds / day);
  return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void ChallengeCampaignMissionNode::ShowTimeLeft(const ChallengeCampaignMissionModel& mission) {
  endTimeObject->SetActive(mission.EndTime.has_value());
  if (!mission.EndTime) return;
  // An end equal to the present second counts as over, and no timer is started.
  if (*mission.EndTime <= Orrery::Common::Utility::GetUnixTime()) return ShowTimeOver(mission.CanReceive);
  remainingText->SetActive(true);
  // canReceive is kept by value, so the callback does not need the mission later.
  timer.emplace(*mission.EndTime, [this, canReceive = mission.CanReceive](int64_t left) {
    if (left > 0) endTimeText->SetText(TimeLeft(left));
    else ShowTimeOver(canReceive);
  });
  timer->StartTimer();
}

void ChallengeCampaignMissionNode::ShowTimeOver(bool canReceive) {
  remainingText->SetActive(false);
  endTimeText->SetText(MessageManager::GetRawMessage(MessageID::EndOfPeriod));
  if (!canReceive) cannotPressedButtonStyle.Apply(Host());
}

DEFINE_COMPONENT(ovo::ChallengeCampaignRewardList)
DEFINE_COMPONENT(ChallengeCampaignMissionNode)
