#pragma once
// A check-in at the place where the player is: asked for, found once, sent, rewarded.
#include "engine/core/Task.h"

namespace GeolocationManager {
inline constexpr int TimeoutSecond = 10;
// True when the server has accepted it. Whatever went wrong has been explained.
Engine::Task<bool> BeginAsync();
}
