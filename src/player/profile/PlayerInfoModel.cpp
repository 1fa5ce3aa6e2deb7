/*
 * Turns the server's reply about a player into what the pages of a profile read. The constructor
 * settles whether the profile is the player's own, and with that where the unit comes from;
 * RecordOf and Replay answer from what it stored. PlayerOtherAchievementModel sets a count beside
 * its highest value, taken from the record or worked out from the masters.
 */
#include "PlayerInfoModel.h"
#include "cards/AuraLevelMasters.h"
#include "player/HonorMaster.h"
#include "player/Player.h"

// Of all idols together.
static int64_t HighestAuraLevels() {
  Engine::OrderedMap<int32_t, int64_t> highest;               // by the curve that an idol follows
  for (auto& row : AuraPersonalLevelMaster::Load()) highest[row.Group] = std::max<int64_t>(highest[row.Group], row.Level);
  int64_t sum = 0;
  // Idols on one curve each add its top level: with tops of 50 and 60, two idols on the first and
  // one on the second give 160.
  for (auto& idol : AuraPersonalLevelGroupMaster::Load()) sum += highest[idol.Group];
  return sum;
}

PlayerOtherAchievementModel::PlayerOtherAchievementModel(const NetworkModel::UserRecordNetworkModel& record, OtherAchieveType type) {
  switch (type) {
    case OtherAchieveType::EpisodeRead: CurrentValue = record.episodeReadCount, MaxValue = record.maxEpisodeCount; break;
    case OtherAchieveType::LegendClear: CurrentValue = record.legendClearCount, MaxValue = record.maxLegendCount; break;
    case OtherAchieveType::CharacterAuraLeve: CurrentValue = record.characterAuraLevelTotalCount, MaxValue = HighestAuraLevels(); break;
    case OtherAchieveType::MissionHonor:
      CurrentValue = record.missionHonorCount;
      MaxValue = HonorMaster::Count([](auto& honor) { return honor.Category == static_cast<int32_t>(HonorCategory::Mission); });
      break;
    // No highest value is set, and the view then leaves its colour and maximum alone.
    case OtherAchieveType::EventHonor: CurrentValue = record.eventHonorCount; break;
    case OtherAchieveType::UserCard: CurrentValue = record.userLibraryCount, MaxValue = record.maxLibraryCount; break;
    case OtherAchieveType::None: break;
  }
}

PlayerInfoModel::PlayerInfoModel(NetworkModel::ResPlayerMain reply)
  : UserStatus(reply.userStatus.value_or(NetworkModel::PlayerProfileNetworkModel())),
    Record(reply.userRecord.value_or(NetworkModel::UserRecordNetworkModel())),
    IsMyStatus(UserStatus.userId == Player::Instance().UserStatus.userId),
    HideFlag(static_cast<int32_t>(reply.hideFlag)) {
  // One's own unit comes from the local Player, not from the reply; without one, name and list
  // stay empty.
  if (IsMyStatus) {
    auto unit = Player::Instance().GetAppealUnit();
    if (!unit) return;
    AppealUnitName = unit->unitName;
    for (auto& place : unit->unitCardList) UnitUserCardModelList.emplace_back(place);
  } else if (auto& unit = reply.userAppealUnit) {
    AppealUnitName = unit->unitName;
    for (auto& place : unit->unitCardList) UnitUserCardModelList.emplace_back(place, unit->userCardPotential);
  }
  // The unit page fills its cards by running number, so it needs this order: (1, 5) before (2, 1).
  std::ranges::sort(UnitUserCardModelList, {}, [](auto& place) { return std::pair(place.Group, place.Position); });
}

std::optional<LiveStageRecordModel> PlayerInfoModel::RecordOf(Difficulty difficulty) const {
  auto found = Record.liveStageDifficulties.find(static_cast<int32_t>(difficulty));
  if (found == Record.liveStageDifficulties.end()) return {};
  return LiveStageRecordModel(found->second, difficulty == Difficulty::Legend ? Record.maxLegendMusicCount : Record.maxMusicCount);
}

// The result points into UserStatus, so it holds only as long as this model does.
const NetworkModel::ReplayInformation* PlayerInfoModel::Replay() const {
  auto& replay = UserStatus.replayInfo;
  return replay && replay->playId ? &*replay : nullptr;
}
