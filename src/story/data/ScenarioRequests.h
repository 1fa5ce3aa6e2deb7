#pragma once
// What the story asks of the server. A request that failed has told the player, changed nothing, and yields none or false.
#include "foundation/Basics.h"
#include "net/messages/Scenario.h"
#include "player/RewardData.h"

namespace ovo::Network::ScenarioNetworkService {

Task<std::optional<NetworkModel::ResScenarioMain>> ConnectMainAsync();
Task<bool> ConnectReleaseAsync(int64_t scenarioId);            // opens it for what that costs
Task<std::optional<NetworkModel::ResScenarioResult>> ConnectResultAsync(int64_t scenarioId, bool didSkip);
Task<std::optional<std::vector<RewardData>>> ConnectSharedAsync(int64_t scenarioId);
Task<bool> ConnectInterruptAsync(int64_t scenarioId, int32_t page);
Task<bool> ConnectResumeAsync(int64_t userBookmarkId);         // the bookmark is used up

}

namespace ovo::Episode::SyncScenarioUseCase {
Task<bool> SyncScenarioAsync();
}

// An episode was read: the server hears of it, and the player receives what that brings.
namespace ScenarioReadUseCase {
Task<> ReadAsync(int32_t scenarioId, bool didSkip);
}
