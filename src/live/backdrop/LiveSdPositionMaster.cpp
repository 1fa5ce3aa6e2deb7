/*
 * Finds a dancer's place by formation type, position and head count; no matching row gives null,
 * which callers have to test.
 */
#include "LiveSdPositionMaster.h"

const LiveSdPositionMaster* LiveSdPositionMaster::GetByPK(PositionType type, int64_t position, int64_t totalNum) {
  for (auto* row : AllBy<&LiveSdPositionMaster::Position>(static_cast<int32_t>(position)))
    if (row->Type == static_cast<int32_t>(type) && row->TotalNum == totalNum) return row;
  return nullptr;
}
