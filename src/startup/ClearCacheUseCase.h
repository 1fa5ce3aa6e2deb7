#pragma once
#include "engine/core/Task.h"

namespace ClearCacheUseCase {
// Deletes what is fetched again when it is needed.
Engine::Task<> ClearCacheWithConfirmAsync();
}
