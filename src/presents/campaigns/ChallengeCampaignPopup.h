#pragma once
// The missions of a campaign, to be received and to lead the player there:
//
//   Hooks::showCampaign(campaignId)       from the home screen;  "challenge:1" from pages and notices
//   CampaignMissionButton                 on a screen that has one running
#include "ChallengeCampaignMission.h"
#include "ui/popups/PopupBase.h"

class ChallengeCampaignPopup : public PopupBase<ChallengeCampaignPopup> {
  DECLARE_COMPONENT(ChallengeCampaignPopup, PopupBase<ChallengeCampaignPopup>)
  FIELD(banner, Ref<RawImage>);
  FIELD(endTimeBanner, Ref<Object>);
  FIELD(endTimeText, Ref<Text>);
  FIELD(specialPageButton, Ref<Button>);
  FIELD(missionTabList, Ref<ChallengeCampaignTabList>);
  FIELD(missionGroupTabList, Ref<ChallengeCampaignTabList>);
  FIELD(missionInfomation, Ref<ovo::MessageBarRichText>);
  FIELD(missionScrollList, Ref<ovo::ScrollList>);
  FIELD(listLock, Ref<ChallengeCampaignLock>);
  FIELD(batchReceiveButton, Ref<Button>);
  FIELD(batchReceiveCount, Ref<NotifyIcon>);
  RECORD_END
public:
  Task<> InitializeAsync(std::shared_ptr<ChallengeCampaignModel> campaign);
  std::shared_ptr<const ChallengeCampaignModel> Model() const { return model; }

private:
  void ShowMenu(int index);
  void ShowGroup(int index);
  void ShowReceiveCounts();
  void Act(int index);                          // of the mission in that row
  Task<> ReceiveAsync(NetworkModel::ReqChallengeReceive what);
  std::shared_ptr<ChallengeCampaignModel> model;
  std::optional<EndTimeTimer> renewal;          // of the missions, where a menu says nothing else
};

namespace ovo::CreateChallengeCampaignMissionPopupUseCase {
// Not shown yet; none when the campaign could not be loaded, which the player has been told.
Task<Ref<ChallengeCampaignPopup>> CreateInstanceAsync(int64_t campaignId);
Task<> ShowAsync(int64_t campaignId);           // ends when it is closed
}
