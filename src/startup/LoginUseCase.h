#pragma once
// Turns the stored account into a logged-in player: the server opens the day, then everything that the player owns and has
// done is fetched, one after the other. ApiClient must sign as that account already.
#include "net/messages/Sync.h"
#include "engine/core/Task.h"

ENUMERATION(LoginType, int32_t, NormalUser = 1, NewUser = 2, InheritedUser = 3)

namespace LoginUseCase {
// None when any of it failed; the player has been told.
Engine::Task<std::optional<NetworkModel::ResSyncOther>> LoginAsync(LoginType loginType);
}
