/*
 * Carries a mission from the server's record to the screen. MissionScene works with a
 * MissionListManager, whose lists hold shared MissionListData, and a MissionNode shows one of
 * these. The data keeps the record as it came and derives reward, progress and state from it on
 * request, so replacing the record is enough for the next drawing to be right. Nodes hand
 * receiving up to the scene; the detail popup is filled once from an item.
 */
#pragma once
// What there is to do and what it brings: a tab for each kind of mission that the server lists.
#include "MissionLoadParameter.h"
#include "net/messages/Mission.h"
#include "player/RewardIcon.h"
#include "ui/lists/ListManagerBase.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/TabListSceneBase.h"

struct MissionTab : TabListMenuData {
  // Path and description are copied, so the tab doesn't depend on the reply it was made from.
  explicit MissionTab(const NetworkModel::Mission& mission) : path(mission.MenuPath()) { description = mission.description; }
  std::string MenuPath() const override { return path; }

private:
  std::string path;
};

struct MissionListData : IListData {
  // The enum is written with a leading :: because the member of the same name hides it inside this
  // struct.
  MissionListData(NetworkModel::UserMission mission, int64_t missionCategoryId);
  ::MissionCategory MissionCategory;
  // Replaced as a whole after rewards are received; EndTimeText is not worked out again then.
  NetworkModel::UserMission Mission;
  std::string EndTimeText;                      // as it was when the screen opened; empty without a deadline

  RewardData Reward() const { return {Mission.rewardType, Mission.rewardId, Mission.rewardNum}; }
  bool CanReceive() const { return Mission.achieved && !Mission.rewardReceived; }
  bool IsShowLimiteDate() const { return Mission.endTime.has_value(); }
  // Kept between 0 and the target: 12 of 10 reads as 10. The inner max keeps the upper bound from
  // falling below the lower, which std::clamp does not allow.
  int64_t ReachedNum() const { return std::clamp<int64_t>(Mission.achievedNum, 0, std::max<int64_t>(Mission.targetNum, 0)); }
  // Rounds down, so 199 of 200 is 99 and 100 appears only at the target. Without a positive target
  // it is 100, which also avoids dividing by zero.
  int64_t Percent() const { return Mission.targetNum > 0 ? ReachedNum() * 100 / Mission.targetNum : 100; }
  // The same rule as a fraction from 0 to 1, without the rounding to whole percents.
  float Part() const { return Mission.targetNum > 0 ? static_cast<float>(ReachedNum()) / static_cast<float>(Mission.targetNum) : 1; }
  Task<> ShowDetailPopupAsync();                // ends when the popup stands
  static std::string ToRemainTime(int64_t endTime, int64_t currentTime);
};

class MissionScrollList : public ScrollListBase<MissionListData> {
  DECLARE_COMPONENT(MissionScrollList, ScrollListBase<MissionListData>)
  RECORD_END
};

class MissionListManager : public TabListManagerBase<MissionListData, MissionScrollList> {
  DECLARE_COMPONENT(MissionListManager, TabListManagerBase<MissionListData, MissionScrollList>)
  RECORD_END
public:
  const std::vector<Items>& GetAllCategoriesMissions() const { return dataList; }
  bool CheckNotify(TabListMenuNode& node) const;                 // marks a tab that has something to receive, and says so
  // Rows stay where they are until their tab is opened again.
  void UpdateAllCategoriesMissions(const std::vector<int64_t>& receivedIds, const std::vector<NetworkModel::Mission>& present);
};

class MissionNode : public ListNodeBase<MissionListData, MissionListManager, MissionScrollList> {
  DECLARE_COMPONENT(MissionNode, ListNodeBase<MissionListData, MissionListManager, MissionScrollList>)
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(amountText, Ref<Text>);
  FIELD(missionDescription, Ref<Text>);
  FIELD(percentText, Ref<Text>);
  FIELD(progressGauge, Ref<Slider>);
  FIELD(limitMissionObj, Ref<Object>);          // of those with a deadline
  FIELD(limitMissionDateText, Ref<Text>);
  FIELD(nodeButton, Ref<Button>);
  FIELD(detailButton, Ref<Button>);
  FIELD(receiveButton, Ref<Button>);
  FIELD(receiveGlow, Ref<Object>);
  FIELD(achievedButton, Ref<Object>);
  RECORD_END
public:
  void OnStart() override;
  void UpdateData() override;

private:
  void Act();
};

class MissionScene : public TabListSceneBase {
  DECLARE_COMPONENT(MissionScene, TabListSceneBase)
  FIELD(missionListManager, Ref<MissionListManager>);
  FIELD(collectivelyReceiveButton, Ref<Button>);
  RECORD_END
public:
  using Items = MissionListManager::Items;
  void Activate(TabListMenuNode& node) override;
  // Public because the rows call it too. The list must not be empty.
  Task<> GetMissionReward(Items missions);

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  bool hasCover() const override { return true; }

private:
  void UpdateReceivable();
  Items AllReceivable() const;
  // Set only if the tab that opens has the picked mission in front. It is the same object as in
  // the list, so OnEntered sees its current state.
  std::shared_ptr<MissionListData> picked;
};

class MissionDetailPopup : public PopupBase<MissionDetailPopup> {
  DECLARE_COMPONENT(MissionDetailPopup, PopupBase<MissionDetailPopup>)
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(rewardText, Ref<Text>);
  FIELD(missionDescription, Ref<Text>);
  FIELD(progressText, Ref<Text>);
  FIELD(progressGauge, Ref<Slider>);
  FIELD(limitedText, Ref<Text>);
  FIELD(tryButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const MissionListData& mission);
};
