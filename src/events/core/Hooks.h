#pragma once
// What events ask of the folders below them.
#include "foundation/Hook.h"
#include "foundation/Scene.h"

namespace Hooks {

inline Hook<SceneParameter(bool canRetry)> songListParameter;  // some events are played from the list of songs

}
