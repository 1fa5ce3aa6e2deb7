/*
 * Holds the record definitions for players and their achievements, and builds a ReplayInformation
 * from single values.
 */
#include "UserStatus.h"

DEFINE_RECORD(UserStatus)
DEFINE_RECORD(PlayerProfileNetworkModelBase)
DEFINE_RECORD(CoopLiveMemberResultStatus)
DEFINE_RECORD(UserAchieve)
DEFINE_RECORD(ReplayInformation)
DEFINE_RECORD(BackgroundNetworkModel)
DEFINE_RECORD(CustomBackgroundCharaInfoNetworkModel)

namespace NetworkModel {

ReplayInformation ReplayInformation::Create(int64_t playId, int32_t musicId, int32_t difficulty, int32_t score, int32_t scoreRank,
  int32_t combo, int32_t comboRank, int64_t startTime) {
  // Designated initializers must follow the order in which the fields are declared, so moving a
  // field means moving its line here.
  return {.playId = playId,
    .musicId = musicId,
    .difficulty = difficulty,
    .score = score,
    .scoreRank = scoreRank,
    .combo = combo,
    .comboRank = comboRank,
    .startTime = startTime};
}

}
