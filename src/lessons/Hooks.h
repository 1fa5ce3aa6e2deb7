#pragma once
// What lessons ask of screens that are not written yet.
#include "cards/CardMaster.h"
#include "foundation/Hook.h"

namespace Hooks {

inline Hook<Engine::Task<>(const CardMaster* card, bool isNew)> offerPost;   // to show others whom the player has just got

}
