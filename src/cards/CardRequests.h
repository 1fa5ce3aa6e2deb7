#pragma once
// What the server does to single owned cards: locking them, turning them over, and reading all of them again. The
// store has the changed cards afterwards. A call that fails has told the player and yields nothing.
#include "UserCard.h"
#include "engine/core/Task.h"

namespace Card {

using CardRecord = ovo::UserCardModelService::View;
using LockStates = std::vector<std::pair<int64_t, bool>>;      // by user card id, in this order

// A card that lives in a dormitory is handed back, but not stored.
namespace LockCardUseCase {
inline constexpr size_t SendSizeAtOnce = 500;
Engine::Task<CardRecord> LockCardAsync(int64_t userCardId, bool doLock, std::optional<int64_t> dormitoryId = {});
Engine::Task<std::optional<std::vector<CardRecord>>> LockCardsAsync(LockStates states, std::optional<int64_t> dormitoryId = {});
// Locks that earlier versions kept on the device go to the server, once.
Engine::Task<bool> SendAllCardLockStateAsync(bool doRetry = true);
}

namespace SwitchCardSurfaceUseCase {
Engine::Task<CardRecord> SwitchCardSurfaceAsync(int64_t userCardId, std::optional<int64_t> dormitoryId = {});
}

// The card on the player's profile.
namespace ProfileCardUseCase {
Engine::Task<bool> ChangeAsync(int64_t cardId);
}

namespace SyncCardUseCase {
Engine::Task<bool> SyncCardAsync(bool doRetry = true);
}

}
