#pragma once
// A new game: a new account at the server, which takes the place of the one on this device. Until the server has confirmed
// it, the old one stays as it is.
#include "engine/core/Task.h"
#include <functional>

namespace PlayNewlyUseCase {
Engine::Task<> PlayNewlyWithConfirmAsync(std::function<void()> onConfirmAccepted = {});      // asks twice
Engine::Task<> PlayNewlyAsync();
}
