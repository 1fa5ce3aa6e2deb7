/*
 * Turns the server's reply into menus, groups and missions, the highest order first, and keeps
 * track of which missions the player has seen. The constructors run from the top down: the
 * campaign builds its menus, a menu its groups, and a group its missions, which also learn whether
 * the group is locked. Once the tree stands, the saved ids are matched against it. What is marked
 * as seen afterwards lasts beyond this model only if SaveMissionList is called.
 */
#include "ChallengeCampaignModel.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Utility.h"
#include "foundation/text/StringExtension.h"
#include "storage/SaveManager.h"
#include <fmt/ranges.h>
#include <map>
#include <set>

// "a:b:c" gives the key "a" and the value "b:c".
CampaignJump::CampaignJump(std::string_view command) {
  auto colon = command.find(':');               // the value may have more of them
  if (colon != command.npos) {
    AnalyzeKey = command.substr(0, colon);
    AnalyzeValue = command.substr(colon + 1);
  }
}
void CampaignJump::Run() const {
  // A command without a colon has left the key empty, and then nothing runs.
  if (!AnalyzeKey.empty()) ServerCallbackAnalyzer::Analyze(AnalyzeKey, AnalyzeValue);
}

// The highest key first; equal ones stay as the server has them.
template<class Key, class Model> using FromHighest = std::multimap<Key, Model, std::greater<>>;
// Takes the map by value, so that the models can be moved out of it instead of copied.
template<class Key, class Model> static std::vector<Model> ListOf(FromHighest<Key, Model> sorted) {
  std::vector<Model> list;
  list.reserve(sorted.size());
  for (auto& [key, model] : sorted) list.push_back(std::move(model));
  return list;
}

static std::string PopUpOf(const std::optional<NetworkModel::ResLockedDetail>& locked) { return locked ? locked->popUp : ""; }

// ---- missions, groups, menus

ChallengeCampaignMissionModel::ChallengeCampaignMissionModel(
  int64_t missionId, const NetworkModel::ResMissionData& data, bool isLockedGroup)
  : MissionId(missionId),
    MissionType(static_cast<ChallengeCampaignMissionType>(data.type)),
    Order(data.order),
    IsLocked(data.locked.has_value()),
    IsLockedGroup(isLockedGroup),
    IsNew(!IsLocked && !IsLockedGroup),
    EndTime(data.endTime),
    ReleaseDescriptionInPopup(PopUpOf(data.locked)),
    Needs(data.needs),
    Achieved(data.achieved),
    IsReceived(data.received),
    CanReceive(data.achieved == data.needs && !data.received),
    Description(IsLocked ? "？？？" : data.description),
    HasLink(!data.link.empty()),
    Link(data.link) {
  // IsNew and Description read IsLocked while the members are initialised, so IsLocked has to stay
  // declared before them.
  for (auto& reward : data.rewards) Rewards.emplace_back(reward);
  // Worked out once, so it does not change when the end passes later. With an end of 1000 and a
  // time of 1000 it is 0, but 1 if a reward can still be received.
  State = EndTime && *EndTime <= Orrery::Common::Utility::GetUnixTime() && !CanReceive ? 0 : 1;
}

// Type 2 gives "challenge_mission_type_002.png".
std::string ChallengeCampaignMissionModel::MissionTagTextureName() const {
  return fmt::format("challenge_mission_type_{:03}.png", static_cast<int32_t>(MissionType));
}

ChallengeCampaignGroupModel::ChallengeCampaignGroupModel(int64_t groupId, const NetworkModel::ResMissionGroup& data)
  : GroupId(groupId), Name(data.name), IsLocked(data.locked.has_value()), ReleaseDescriptionInPopup(PopUpOf(data.locked)) {
  if (data.locked) ReleaseDescription = data.locked->description;
  // State is compared before the order: keys (0, 9), (1, 2) and (1, 5) end up as (1, 5), (1, 2),
  // (0, 9), so missions that are over sink to the end.
  FromHighest<std::pair<int32_t, int64_t>, ChallengeCampaignMissionModel> missions;
  for (auto& [id, mission] : data.missions) {
    ChallengeCampaignMissionModel model(id, mission, IsLocked);
    // The key can still read the model here, because std::move is only a cast and the move itself
    // happens inside emplace.
    missions.emplace(std::pair(model.State, model.Order), std::move(model));
  }
  MissionList = ListOf(std::move(missions));
}

ChallengeCampaignMenuModel::ChallengeCampaignMenuModel(int64_t menuId, const NetworkModel::ResMissionMenu& data)
  : MenuId(menuId),
    MenuName(data.name),
    MenuType(static_cast<ChallengeCampaignMenuType>(data.menuType)),
    Description(data.description),
    IsLocked(data.locked.has_value()),
    ReleaseDescriptionInPopup(PopUpOf(data.locked)) {
  FromHighest<int64_t, ChallengeCampaignGroupModel> groups;
  for (auto& [id, group] : data.groups) groups.emplace(group.order, ChallengeCampaignGroupModel(id, group));
  GroupList = ListOf(std::move(groups));
}

int ChallengeCampaignMenuModel::ReceiveCount() const {
  int count = 0;
  for (auto& group : GroupList) count += group.ReceiveCount();
  return count;
}
// Leaves out locked groups and missions, but does not look at the menu's own lock.
bool ChallengeCampaignMenuModel::HasNew() const {
  return std::ranges::any_of(GroupList, [](auto& group) {
    return !group.IsLocked && std::ranges::any_of(group.MissionList, [](auto& mission) { return !mission.IsLocked && mission.IsNew; });
  });
}

// ---- the campaign

std::string ChallengeCampaignMissionConverter::IdsToString(const std::array<int64_t, 3>& ids) {
  return fmt::format("{}_{}_{}", ids[0], ids[1], ids[2]);
}

ChallengeCampaignModel::ChallengeCampaignModel(const NetworkModel::ResChallenge& reply)
  : CampaignId(reply.id), EndTime(reply.endTime), SpecialPage(reply.specialPage), Header(reply.header) {
  FromHighest<int64_t, ChallengeCampaignMenuModel> menus;
  for (auto& [id, menu] : reply.menus) menus.emplace(menu.order, ChallengeCampaignMenuModel(id, menu));
  MenuList = ListOf(std::move(menus));
  // Needs CampaignId for the saved key and the finished MenuList to walk through.
  LoadMissionList();
  // With the menus locked, open, open the index is 1. If none is open, it stays 0.
  auto open = std::ranges::find(MenuList, false, &ChallengeCampaignMenuModel::IsLocked);
  if (open != MenuList.end()) FirstMenuIndex = static_cast<int>(open - MenuList.begin());
}

int ChallengeCampaignModel::BatchReceiveCount() const {
  int count = 0;
  for (auto& menu : MenuList) count += menu.ReceiveCount();
  return count;
}

// Gives null for an index out of range, negative ones included; std::ssize keeps the comparison
// signed. The pointer leads into the list and holds only while the list is not changed.
template<class List> static auto* EntryOf(List& list, int index) { return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr; }
ChallengeCampaignMenuModel* ChallengeCampaignModel::SelectedMenu() { return EntryOf(MenuList, SelectMissionTab); }
ChallengeCampaignGroupModel* ChallengeCampaignModel::SelectedGroup() {
  auto menu = SelectedMenu();
  return menu ? EntryOf(menu->GroupList, SelectMissionGroupTab) : nullptr;
}

// Builds the id of one mission after another until the text is equal, so locked missions are found
// too.
ChallengeCampaignMissionModel* ChallengeCampaignModel::GetMissionFromId(std::string_view id) {
  for (auto& menu : MenuList)
    for (auto& group : menu.GroupList)
      for (auto& mission : group.MissionList)
        if (ChallengeCampaignMissionConverter::IdsToString({menu.MenuId, group.GroupId, mission.MissionId}) == id) return &mission;
  return nullptr;
}

// ---- what the player has seen of it

template<class Self, class Action> void ChallengeCampaignModel::EachReleased(Self& self, Action action) {
  // Self is deduced, so loading can change the missions while the const SaveMissionList only reads
  // them. A lock on the menu, the group or the mission is enough to leave a mission out.
  for (auto& menu : self.MenuList)
    for (auto& group : menu.GroupList)
      for (auto& mission : group.MissionList)
        if (!menu.IsLocked && !group.IsLocked && !mission.IsLocked)
          action(mission, ChallengeCampaignMissionConverter::IdsToString({menu.MenuId, group.GroupId, mission.MissionId}));
}

// Each campaign has its own entry: campaign 12 uses the suffix "_12".
static SaveManager::Key SeenMissions(int64_t campaignId) {
  return {SaveKey::ChallengeCampaingMissionNewFlag, "_" + std::to_string(campaignId)};
}

// Nothing is new when a campaign is opened for the first time.
void ChallengeCampaignModel::LoadMissionList() {
  auto key = SeenMissions(CampaignId);
  // The key's presence counts, not its text: a saved but empty list means that nothing was seen,
  // and the open missions stay new.
  bool isFirst = !SaveManager::HasKey(key);
  auto seen = StringExtension::Split(SaveManager::GetString(key, ""), ",");
  std::set<std::string> known(seen.begin(), seen.end());
  EachReleased(*this, [&](auto& mission, const std::string& id) {
    if (isFirst || known.contains(id)) {
      mission.IsNew = false;
      mission.IsSave = true;
    }
  });
}

void ChallengeCampaignModel::SaveMissionList() const {
  std::vector<std::string> seen;
  EachReleased(*this, [&](auto& mission, std::string id) {
    // A mission that is new and was not shown is left out, and so is new again next time. Locked
    // ones are not visited at all, so they appear as new once they open.
    if (!mission.IsNew || mission.IsSave) seen.push_back(std::move(id));
  });
  // Replaces the whole list, so ids that are no longer open in this campaign drop out.
  SaveManager::SetString(SeenMissions(CampaignId), fmt::format("{}", fmt::join(seen, ",")));
  SaveManager::Save();
}
