/*
 * Answers questions put to the map tables: what a city's pictures are called, what the groups of a
 * lottery may bring, and which map the player is on.
 */
#include "MapMasters.h"
#include "foundation/text/Format.h"
#include "net/messages/Reward.h"
#include "storage/crypt/Manager.h"

std::string CityMaster::GetIconName() const { return GameUtility::ConvertToNewEncFileName(Format("area_icon{0:D2}.png", CityId)); }
// BgImageId 7 gives "bg_007.jpg.enc", blurred "bg_007_m.jpg.enc".
std::string CityMaster::GetBgName(bool isBlur) const { return Format("bg_{0:D3}{1}.jpg.enc", BgImageId, isBlur ? "_m" : ""); }

std::vector<int64_t> RewardLotteryMaster::GetGroupIds(int64_t division, int64_t difficulty, int64_t category) {
  std::vector<int64_t> ids;
  for (auto& row : Load())
    if (row.Division == division && row.Difficulty == difficulty && row.Category == category) ids.push_back(row.GroupId);
  return ids;
}

std::vector<RewardData> RewardLotteryTableMaster::GetRewardDatas(const std::vector<int64_t>& groupIds) {
  std::vector<RewardData> rewards;
  for (int64_t group : groupIds)
    for (auto row : AllBy<&RewardLotteryTableMaster::GroupId>(group)) rewards.emplace_back(*row);
  return rewards;
}

const std::optional<NetworkModel::CurrentMapResponseModel>& NetworkModel::MapProgressResponseModel::GetCurrentMap() const {
  auto last = MapMaster::Find([](auto& map) { return map.IsFinal; });
  auto goal = last ? MapSquareMaster::GetFinalSquare(last->Id) : nullptr;
  // The free map takes over once the player stands on the last square of the final map. If that
  // map, its goal or episodeMap is missing, episodeMap is returned, even if empty.
  return goal && episodeMap && episodeMap->mapId == last->Id && episodeMap->step == goal->Step ? freeMap : episodeMap;
}
