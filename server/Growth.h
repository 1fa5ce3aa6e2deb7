#pragma once
// What the idols of a unit take home from a live: intimacy with the player, and points for their own level,
// which open episodes about them.
#include "State.h"
#include "net/messages/LiveResult.h"

namespace Server {

// `rate` is how often the live was paid for. `unitId` 0: the medley unit.
void GrowInLive(Call& call, int64_t unitId, int64_t rate, NetworkModel::ResLiveResult& answer);

}
