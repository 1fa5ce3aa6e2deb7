#pragma once
#include "engine/core/Task.h"

namespace DeleteAccountUseCase {
// True when the account is gone, at the server and on this device.
Engine::Task<bool> DeleteAccountAsync();
}
