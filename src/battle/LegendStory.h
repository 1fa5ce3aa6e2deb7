#pragma once
#include "engine/core/Task.h"

// What a legend has to say before the first battle with her, or after she was beaten. Once, and nothing where it is not open.
Engine::Task<> PlayLegendStoryAsync(int32_t areaId, bool isBefore);
