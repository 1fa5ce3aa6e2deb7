#pragma once
#include "foundation/Hook.h"
#include "foundation/Scene.h"

namespace Hooks {
// What comes before a scene that is opened directly. The developers' tools do it without screens, from the login on, and say what
// the scene is opened with; none: it needs nothing but a player.
inline Hook<Engine::Task<std::optional<SceneParameter>>(Scene scene)> passThroughTo;
}
