#pragma once
// What one player's profile shows: the player's own, or somebody else's.
//
//   SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(userId));       // without: her own
#include "cards/PlayerInfoUnitUserCardModel.h"
#include "foundation/Scene.h"
#include "live/stage/LiveTypes.h"
#include "player/LiveStageRecordModel.h"

struct PlayerInfoLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(PlayerInfoLoadParameter, ISceneLoadParameter)
  FIELD(UserId, int64_t) = 0;                   // 0: her own, to choose her name
  RECORD_END
  PlayerInfoLoadParameter() = default;
  explicit PlayerInfoLoadParameter(int64_t userId) : UserId(userId) {}
};

// What a player keeps to herself. Layouts and popups list them in this order.
ENUMERATION(PlayerInfoHideFlag, int32_t, TotalRating = 1, ScoreS = 2, ComboS = 4, ClearS = 8, MissionHonor = 16, EventHonor = 32,
  IdolLibrary = 64, Replay = 128, FullPerfect = 256)

ENUMERATION(OtherAchieveType, int32_t, None = 0, EpisodeRead = 1, LegendClear = 2, CharacterAuraLeve = 3, MissionHonor = 4, EventHonor = 5,
  UserCard = 6)

struct PlayerOtherAchievementModel {
  PlayerOtherAchievementModel(const NetworkModel::UserRecordNetworkModel& record, OtherAchieveType type);
  std::optional<int64_t> CurrentValue, MaxValue;
};

struct PlayerInfoModel {
  explicit PlayerInfoModel(NetworkModel::ResPlayerMain reply);
  NetworkModel::PlayerProfileNetworkModel UserStatus;
  NetworkModel::UserRecordNetworkModel Record;
  bool IsMyStatus;
  std::string AppealUnitName;
  std::vector<Card::PlayerInfoUnitUserCardModel> UnitUserCardModelList;          // group after group
  int32_t HideFlag;

  bool Hides(PlayerInfoHideFlag part) const { return !IsMyStatus && (HideFlag & static_cast<int32_t>(part)) != 0; }
  std::optional<LiveStageRecordModel> RecordOf(Difficulty difficulty) const;
  const NetworkModel::ReplayInformation* Replay() const;                        // none: she shows none
};
