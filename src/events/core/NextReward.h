#pragma once
// The rewards that an event gives for its points. Each event has a table of its own, all with these columns.
#include "player/RewardData.h"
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

// None when everything above these points has been reached.
template<class Table> std::optional<NextRewardData> FindNextReward(int64_t point, bool onlyMarked) {
  const Table* next = nullptr;
  for (auto& row : Table::Load())
    if (row.Border > point && (!onlyMarked || row.Marked == 1) && (!next || row.Border < next->Border)) next = &row;
  if (!next) return std::nullopt;
  return NextRewardData{{RewardData(*next), next->Border, next->Marked == 1}, next->Border - point};
}
