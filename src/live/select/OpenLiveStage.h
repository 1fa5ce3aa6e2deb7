#pragma once
#include "engine/core/Task.h"

// The live of LiveStagePlayStatus begins: its leader has her say, unless that takes too long, then the stage opens. Nothing can be
// touched until then.
Engine::Task<> OpenLiveStageAsync();
