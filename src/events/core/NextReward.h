#pragma once
// The rewards that an event gives for its points.
#include "player/RewardData.h"
#include "storage/MasterBase.h"
#include <optional>

struct EventRewardData {
  ::RewardData RewardData;
  int64_t Border = 0;
  bool IsMarked = false;                        // one to look forward to
};

struct NextRewardData {
  ::EventRewardData EventRewardData;
  int64_t Remain = 0;                           // points that are missing
};

// Each event has a table of its own, all with these columns.
template<class Table> struct PointRewardMaster : MasterBase<Table> {
  RECORD(PointRewardMaster, Engine::NoBase)
  FIELD(PointRewardId, int64_t) = 0;
  FIELD(Border, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Marked, int64_t) = 0;
  RECORD_END

  static std::vector<EventRewardData> GetAllRewards() {        // by border
    std::vector<EventRewardData> rewards;
    for (auto& row : Table::Load())
      if (row.Border > 0) rewards.push_back({RewardData(row), row.Border, row.Marked == 1});
    std::ranges::stable_sort(rewards, {}, &EventRewardData::Border);
    return rewards;
  }
};
