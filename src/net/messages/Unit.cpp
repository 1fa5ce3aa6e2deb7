/*
 * Answers questions about a whole medley unit by asking its teams. Tension and live skill level
 * each come from the one team meant for them, while leaders and the check before a live go through
 * the full teamList.
 */
#include "Unit.h"
#include <algorithm>

DEFINE_RECORD(UnitCardNetworkModel)
DEFINE_RECORD(OtherUnitCardNetworkModel)
DEFINE_RECORD(CharacterDress)
DEFINE_RECORD(UserUnitNetworkModel)
DEFINE_RECORD(UserMedleyTeamNetworkModel)
DEFINE_RECORD(UserMedleyUnitNetworkModel)
DEFINE_RECORD(UserEventUnitNetworkModel)

namespace NetworkModel {

bool UserMedleyUnitNetworkModel::CanLiveStart() const {
  // One team without a card is enough for false; the result of CreateDummy, with three empty
  // teams, therefore cannot start.
  return std::ranges::all_of(teamList, [](auto& entry) { return !entry.second.ActiveList().empty(); });
}

std::vector<const UnitCardNetworkModel*> UserMedleyUnitNetworkModel::Leaders() const {
  std::vector<const UnitCardNetworkModel*> leaders;
  // An empty leading place adds a null pointer, so the entries stay in step with the teams.
  for (auto& [number, team] : teamList) leaders.push_back(team.GetCardFromPosition(1, 1));
  return leaders;
}

int64_t UserMedleyUnitNetworkModel::CalculateTension() const {
  // Index 1 becomes key 2, the tension team. A missing team counts as 0.
  auto team = GetMedleyTeam(1);
  return team ? team->CalculateTension() : 0;
}
int64_t UserMedleyUnitNetworkModel::GetTotalLiveSkillLevel() const {
  auto team = GetMedleyTeam(2);
  return team ? team->GetTotalLiveSkillLevel() : 0;
}
std::vector<std::shared_ptr<Card::UserCard>> UserMedleyUnitNetworkModel::GetUserCardList(MedleyTeamType teamType) const {
  auto team = GetMedleyTeam(static_cast<int32_t>(teamType));
  return team ? team->GetUserCardList() : std::vector<std::shared_ptr<Card::UserCard>>{};
}
std::vector<int32_t> UserMedleyUnitNetworkModel::GetGroupLeaderCharacterIdList() const {
  std::vector<int32_t> ids;
  for (auto& [number, team] : teamList) std::ranges::copy(team.GetGroupLeaderCharacterIdList(), std::back_inserter(ids));
  return ids;
}

UserMedleyUnitNetworkModel UserMedleyUnitNetworkModel::CreateDummy() {
  UserMedleyUnitNetworkModel unit;
  for (int32_t number : {1, 2, 3}) unit.teamList[number] = {};
  return unit;
}

}
