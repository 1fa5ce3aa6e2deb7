#pragma once
// What screens with something locked ask.
#include "ReleaseConditionMaster.h"
#include "foundation/Hook.h"

namespace Hooks {

// Tells how it opens. True: the player has agreed to pay for it, and whoever asked lets the server open it.
inline Hook<Task<bool>(ReleaseType type, int32_t id)> showReleaseConditions;

}
