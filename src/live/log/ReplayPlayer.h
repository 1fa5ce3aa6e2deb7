#pragma once
// Lets the player watch somebody's replay.
#include "foundation/Basics.h"

namespace ReplayPlayer {
// Asks first, and offers the settings of replays.
Task<> ConfirmAndPlayAsync(int64_t startTime, int64_t playId, int64_t userId);
Task<> PlayAsync(int64_t startTime, int64_t playId, int64_t userId);
}
