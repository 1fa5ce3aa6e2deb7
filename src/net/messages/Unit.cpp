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
  return std::ranges::all_of(teamList, [](auto& entry) { return !entry.second.ActiveList().empty(); });
}

std::vector<const UnitCardNetworkModel*> UserMedleyUnitNetworkModel::Leaders() const {
  std::vector<const UnitCardNetworkModel*> leaders;
  for (auto& [number, team] : teamList) leaders.push_back(team.GetCardFromPosition(1, 1));
  return leaders;
}

UserMedleyUnitNetworkModel UserMedleyUnitNetworkModel::CreateDummy() {
  UserMedleyUnitNetworkModel unit;
  for (int32_t number : {1, 2, 3}) unit.teamList[number] = {};
  return unit;
}

}
