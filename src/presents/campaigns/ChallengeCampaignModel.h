#pragma once
// A campaign's missions as the server arranges them: menus of groups of missions, each of which may still be locked.
#include "net/messages/Mission.h"
#include "player/RewardData.h"
#include <algorithm>
#include <array>

ENUMERATION(ChallengeCampaignMenuType, int32_t, Normal = 1, Special = 2)
ENUMERATION(ChallengeCampaignDisplayType, int32_t, None = 0, Normal = 1, Step = 2)
ENUMERATION(ChallengeCampaignMissionType, int32_t, Normal = 1, Bonus = 2, Entire = 3)

namespace ChallengeCampaignMissionTypeExtension {
constexpr bool IsTagged(ChallengeCampaignMissionType type) {
  return type == ChallengeCampaignMissionType::Bonus || type == ChallengeCampaignMissionType::Entire;
}
}

// Where a link or the special page leads: "sceneto:SongSelect".
struct CampaignJump {
  explicit CampaignJump(std::string_view command);
  std::string AnalyzeKey, AnalyzeValue;         // empty without a colon
  void Run() const;
};

struct ChallengeCampaignMissionModel {
  ChallengeCampaignMissionModel(int64_t missionId, const NetworkModel::ResMissionData& data, bool isLockedGroup);
  int64_t MissionId;
  ChallengeCampaignMissionType MissionType;
  int64_t Order;
  bool IsLocked, IsLockedGroup, IsNew, IsSave = false;           // IsSave: it has been seen
  std::optional<int64_t> EndTime;
  std::string ReleaseDescriptionInPopup;
  int64_t Needs, Achieved;
  bool IsReceived, CanReceive;
  std::string Description;
  bool HasLink;
  CampaignJump Link;
  std::vector<RewardData> Rewards;
  int32_t State;                                // 0: it is over, and there is nothing to receive
  bool IsTagged() const { return ChallengeCampaignMissionTypeExtension::IsTagged(MissionType); }
  std::string MissionTagTextureName() const;
};

struct ChallengeCampaignGroupModel {
  ChallengeCampaignGroupModel(int64_t groupId, const NetworkModel::ResMissionGroup& data);
  int64_t GroupId;
  std::string Name;
  bool IsLocked;
  std::string ReleaseDescriptionInPopup, ReleaseDescription;
  std::vector<ChallengeCampaignMissionModel> MissionList;
  int ReceiveCount() const { return static_cast<int>(std::ranges::count_if(MissionList, &ChallengeCampaignMissionModel::CanReceive)); }
};

struct ChallengeCampaignMenuModel {
  ChallengeCampaignMenuModel(int64_t menuId, const NetworkModel::ResMissionMenu& data);
  int64_t MenuId;
  std::string MenuName;
  ChallengeCampaignMenuType MenuType;
  std::string Description;
  bool IsLocked;
  std::string ReleaseDescriptionInPopup;
  std::vector<ChallengeCampaignGroupModel> GroupList;
  int ReceiveCount() const;
  bool HasNew() const;
  ChallengeCampaignDisplayType DisplayType() const {
    return GroupList.size() >= 2 ? ChallengeCampaignDisplayType::Step : ChallengeCampaignDisplayType::Normal;
  }
};

// Menu, group and mission, as "1_2_3".
namespace ChallengeCampaignMissionConverter {
std::string IdsToString(const std::array<int64_t, 3>& ids);
}

class ChallengeCampaignModel {
public:
  explicit ChallengeCampaignModel(const NetworkModel::ResChallenge& reply);
  int64_t CampaignId;
  std::optional<int64_t> EndTime;
  CampaignJump SpecialPage;
  std::string Header;                           // the banner
  std::vector<ChallengeCampaignMenuModel> MenuList;
  int SelectMissionTab = 0, SelectMissionGroupTab = 0;
  int FirstMenuIndex = 0;                       // the first open one

  int BatchReceiveCount() const;
  ChallengeCampaignMenuModel* SelectedMenu();   // none: the campaign is empty
  ChallengeCampaignGroupModel* SelectedGroup();
  ChallengeCampaignMissionModel* GetMissionFromId(std::string_view id);      // none: not of this campaign
  void SaveMissionList() const;                 // which missions are no longer new

private:
  void LoadMissionList();
  // Those that are open, with their ids.
  template<class Self, class Action> static void EachReleased(Self& self, Action action);
};
