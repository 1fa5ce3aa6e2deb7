#pragma once
// The player's level: what it needs and how far the player is.
#include "net/messages/Acquisition.h"
#include "storage/MasterBase.h"

struct UserLevelMaster : MasterBase<UserLevelMaster> {
  RECORD(UserLevelMaster, Engine::NoBase)
  FIELD(Level, int32_t) = 0;
  FIELD(NecessaryExp, int32_t) = 0;             // from the level below; of the last one, what completes it again
  FIELD(AccumulateExp, int32_t) = 0;            // in all
  FIELD(MaxFriendNum, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &UserLevelMaster::Level;
  static const UserLevelMaster* GetLast();                                   // the highest level
  static int32_t GetMaxLevel() {
    auto last = GetLast();
    return last ? last->Level : 0;
  }
  static bool IsMax(int64_t level) { return level >= GetMaxLevel(); }
  static int64_t CalculateNextExp(int64_t nowLevel, int64_t nowExp);         // still missing for the next level
  static int64_t GetTotalNecessaryExp(int64_t level);
  static float GetRateForNextLevel(int64_t nowLevel, int64_t nowExp, int64_t subExp);
};

// Experience within the player's level. At the highest one it counts on from the start.
class PlayerExpModel {
public:
  PlayerExpModel() { FetchAndUpdateExp(); }
  int32_t CurrentExp = 0, NextExp = 0;
  void FetchAndUpdateExp();
  std::string GetExpString() const;             // "300/400"
  float Progress() const;                       // 0 to 1
};

// What the player was before a level-up.
struct LevelUpInfoModel {
  LevelUpInfoModel() = default;
  explicit LevelUpInfoModel(const NetworkModel::LevelUpInfoNetworkModel& data)
    : BeforeLevel(data.beforeLevel),
      BeforeCharisma(data.beforeCharisma),
      BeforeMaxCharisma(data.beforeMaxCharisma),
      BeforeMaxFriend(data.beforeMaxFriend) {}
  int64_t BeforeLevel = 0, BeforeCharisma = 0, BeforeMaxCharisma = 0, BeforeMaxFriend = 0;
};
