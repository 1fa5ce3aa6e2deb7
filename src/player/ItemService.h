#pragma once
// What the server does with items: listing, selling, using them, and telling when they expire. A call that fails has told
// the player, and nothing has changed here.
#include "Types.h"
#include "engine/core/Task.h"
#include "net/messages/Present.h"
#include <unordered_map>

namespace ovo::Network::ItemNetworkService {

Engine::Task<std::optional<NetworkModel::ResItemMain>> ConnectItemMainAsync();
Engine::Task<bool> ConnectItemSellAsync(int64_t itemId, int64_t sellNum);
Engine::Task<int32_t> GetItemExpirationAsync(int64_t itemId);  // Unix seconds; 0: unknown

}

class ItemExpirationCache {
public:
  static ItemExpirationCache& Instance() {
    static ItemExpirationCache cache;
    return cache;
  }
  Engine::Task<int32_t> GetExpirationAsync(int32_t itemId);    // 0: unknown

private:
  std::unordered_map<int32_t, int32_t> times;
};

namespace ConnectUseItemUseCase {

Engine::Task<bool> ConnectUseItemAsync(int64_t itemId, int64_t useNum);
// An item that refills the stamina of an event. Throws std::invalid_argument for an event without such items.
Engine::Task<bool> ConnectUseEventItemAsync(OpenEventType eventType, int64_t itemId, int64_t useNum);

}
