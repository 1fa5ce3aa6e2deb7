#pragma once
// The game is written against the engine without its prefix. Headers of the game begin here.
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Object.h"

using namespace Engine;

// The server's time may be moved for events; by its real one stamina recovers.
struct ClockOptions {
  bool useRealTime = false;
};
