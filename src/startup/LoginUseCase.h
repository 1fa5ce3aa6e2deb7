#pragma once
// Turns the stored account into a logged-in player: the server opens the day, then everything that the player owns and has
// done is fetched, one after the other. ApiClient must sign as that account already.
#include "net/messages/Sync.h"
#include "engine/core/Task.h"

ENUMERATION(LoginType, int32_t, NormalUser = 1, NewUser = 2, InheritedUser = 3)

// Login, new game, transfer, deletion: one at a time. A tap that comes between two of their requests finds it running.
class AccountFlow {
public:
  AccountFlow() { ++running; }
  ~AccountFlow() { --running; }
  AccountFlow(const AccountFlow&) = delete;
  static bool IsRunning() { return running > 0; }

private:
  static inline int running = 0;
};

namespace LoginUseCase {
inline constexpr int64_t DeleteSaveDataErrorCode = 999999999;    // the server no longer knows the account
// None when any of it failed; the player has been told.
Engine::Task<std::optional<NetworkModel::ResSyncOther>> LoginAsync(LoginType loginType);
}

// After every login that leads into the game.
namespace ConfirmTermsOfServiceUseCase {
// Whether the player may go on: asks where the terms have changed since the last agreement.
Engine::Task<bool> ShowTermPopupIfNeededAsync(std::optional<NetworkModel::TermInfo> termInfo);
}

// Leaves the title: to the tutorial while the server says so, else home.
Engine::Task<> EnterGameAsync();
