#pragma once
// The missions of a campaign, to be received and to lead the player there:
//
//   Hooks::showCampaign(campaignId)       from the home screen;  "challenge:1" from pages and notices
//   <use template="Campaign/Button"/>     on a screen that has one running: CampaignMissionButton
#include "ChallengeCampaignModel.h"
#include "home/HomeMenus.h"
#include "net/messages/Scenario.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/SelectionTabs.h"
#include "ui/widgets/SmallWidgets.h"
#include "foundation/Timers.h"

// Over whatever is not open yet. Tapped, it tells how it opens.
class ChallengeCampaignLock : public Component {
  DECLARE_COMPONENT(ChallengeCampaignLock, Component)
  FIELD(maskButton, Ref<Button>);
  FIELD(description, OptionalRef<Text>);
  RECORD_END
public:
  void OnCreate() override;
  void Set(bool isLocked, std::string popupText, std::string_view descriptionText = {});

private:
  std::string popup;
};

// ---- tabs

class ChallengeCampaignTabNode : public ovo::TabNode {
  DECLARE_COMPONENT(ChallengeCampaignTabNode, ovo::TabNode)
  FIELD(lockMask, Ref<ChallengeCampaignLock>);
  FIELD(notifyIcon, OptionalRef<NotifyIcon>);
  FIELD(newTag, OptionalRef<Object>);
  FIELD(special, OptionalRef<Object>);          // the look of special menus
  FIELD(selected, OptionalRef<Object>);
  FIELD(connector, OptionalRef<Object>);        // to the next one
  RECORD_END
public:
  void Show(std::string_view name, bool isLocked, const std::string& popup);
  void ShowMenu(const ChallengeCampaignMenuModel& menu);
  void SetCount(int count) { notifyIcon->Draw(count); }
  void SetConnector(bool isShown) { connector->SetActive(isShown); }
  void SetSelected(bool isSelected);
};

// Makes as many tabs as there are to show.
class ChallengeCampaignTabList : public ovo::ToggleTabList {
  DECLARE_COMPONENT(ChallengeCampaignTabList, ovo::ToggleTabList)
  RECORD_END
public:
  static constexpr int MaxTabNodeNum = 7, MinTabNodeNum = 3;
  static constexpr float MaxTabNodeWidth = 120, MinTabNodeWidth = 90;
  static float GroupTabWidth(int count);        // the more of them, the narrower
  void DrawMenus(const std::vector<ChallengeCampaignMenuModel>& menus);
  void DrawGroups(const std::vector<ChallengeCampaignGroupModel>& groups);
  void UpdateReceiveCount(const std::vector<ChallengeCampaignMenuModel>& menus);
  void Select(int selectIndex) override;
  Stream<int> OnSelected() override { return selected; }

private:
  ChallengeCampaignTabNode& Tab(size_t index);
  void HideFrom(size_t count);
  Subject<int> selected;
};

// ---- the list

struct ChallengeCampaignMissionListData : IFlexibleSizeListData {
  explicit ChallengeCampaignMissionListData(ChallengeCampaignMissionModel& mission) : MissionModel(&mission) {}
  ChallengeCampaignMissionModel* MissionModel;  // the campaign's own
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
  std::optional<EndTimeTimer> timer;            // of the mission that is shown
};

// ---- the popup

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
};

namespace ovo::CreateChallengeCampaignMissionPopupUseCase {
// Not shown yet; none when the campaign could not be loaded, which the player has been told.
Task<Ref<ChallengeCampaignPopup>> CreateInstanceAsync(int64_t campaignId);
Task<> ShowAsync(int64_t campaignId);           // ends when it is closed
}

// ---- on other screens

namespace ovo {

struct ChallengeCampaignInfo {
  explicit ChallengeCampaignInfo(const NetworkModel::ResChallengeCampaignInfo& data) : Id(data.id), Badge(data.badge) {}
  int64_t Id, Badge;
};

namespace Component {

class CampaignMissionButton : public Engine::Component {
  DECLARE_COMPONENT(CampaignMissionButton, Engine::Component)
  FIELD(button, Ref<Button>);
  FIELD(notifyIcon, Ref<NotifyBadgeIcon>);
  RECORD_END
public:
  void Initialize(std::optional<ChallengeCampaignInfo> info);    // without one there is no button

private:
  static Task<> ShowAsync(Ref<CampaignMissionButton> self, int64_t campaignId);
};

}

}
