#pragma once
// What lies between a login and the game.
#include "engine/core/Task.h"
#include "net/messages/Sync.h"

// After every login that leads into the game.
namespace ConfirmTermsOfServiceUseCase {
// Whether the player may go on: asks where the terms have changed since the last agreement.
Engine::Task<bool> ShowTermPopupIfNeededAsync(std::optional<NetworkModel::TermInfo> termInfo);
}

// Leaves the title: to the tutorial while the server says so, else home.
Engine::Task<> EnterGameAsync();
