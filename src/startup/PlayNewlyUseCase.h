#pragma once
// A new game: a new account at the server, which takes the place of the one on this device. Until the server has confirmed
// it, the old one stays as it is.
#include "engine/core/Task.h"
#include <functional>

namespace PlayNewlyUseCase {
Engine::Task<> PlayNewlyWithConfirmAsync(std::function<void()> onConfirmAccepted = {});      // asks twice
Engine::Task<> PlayNewlyAsync();
}

// The stored account and the one that signs requests.
namespace StoredAccount {
// Signs as the stored account again; as nobody when there is none.
void SignAgain();
// For development: signs as the stored account, or as a new one that has no tutorial before it.
Engine::Task<bool> MakeIfNoneAsync();
// Everything of the former account goes and this one is stored, at one blow: a device never stands without an account.
void Replace(int64_t userId, const std::string& encUUID, const std::string& iv);
}
