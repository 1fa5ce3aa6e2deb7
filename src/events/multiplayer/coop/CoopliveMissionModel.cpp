/*
 * Groups the mission table by song and works out the player's progress in each from the ids
 * achieved. Each group goes with its song to MeteorsMissionMusicModel, which adds up the points
 * and has RankOf turn them into a rank.
 */
#include "CoopliveMissionModel.h"

namespace ovo::Event::Coop {

static int32_t RankOf(int32_t points) {
  const CoopliveMissionRankMaster* reached = nullptr;
  // The rows may stand in any order. With borders 10, 30 and 60, 45 points reach the row of 30;
  // below 10 the result is 0.
  for (auto& row : CoopliveMissionRankMaster::Load())
    if (row.Border <= points && (!reached || row.Border > reached->Border)) reached = &row;
  return reached ? reached->Rank : 0;
}

MeteorsMissionMusicModel::MeteorsMissionMusicModel(const LiveMusicMaster& music, const std::vector<const CoopliveMissionMaster*>& missions,
  const std::vector<int32_t>& achievedMeteorsMissionIds)
  : MusicId(music.MusicId),
    MusicName(music.MusicName),
    MusicJacketImageName(music.JacketName()),
    TotalMissionCount(static_cast<int32_t>(missions.size())) {
  for (auto master : missions) {
    bool isAchieved = std::ranges::count(achievedMeteorsMissionIds, master->CoopliveMissionId) > 0;
    MissionModelList.emplace_back(*master, isAchieved);
    // An open mission stays in the list but adds neither to the count nor to the points.
    if (!isAchieved) continue;
    ++AchievedMissionCount;
    TotalMissionPoint += master->Point;
  }
  MissionBorderRank = RankOf(TotalMissionPoint);
  IsComplete = AchievedMissionCount == TotalMissionCount;
}

CoopliveMissionModel::CoopliveMissionModel(const std::vector<int32_t>& achievedMeteorsMissionIds) {
  Engine::OrderedMap<int32_t, std::vector<const CoopliveMissionMaster*>> songs;
  for (auto& row : CoopliveMissionMaster::Load()) songs[row.MusicId].push_back(&row);
  for (auto& [musicId, missions] : songs)
    if (auto music = LiveMusicMaster::GetByPK(musicId))
      MissionMusicModelDictionary[musicId] = MeteorsMissionMusicModel(*music, missions, achievedMeteorsMissionIds);
}

}
