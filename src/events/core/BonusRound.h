#pragma once
// The idols who are stronger change with the rounds of the events in which they fight, also while the game is open.
#include "engine/core/Task.h"
#include "events/core/EventDataStore.h"

namespace ovo::Event::BonusRound {

// Before such an event is shown: asks who they are now if its round, which ends at that time, is not the one that is known. Leaves the
// present event as it is. False: it failed, and the player has been told.
Engine::Task<bool> FollowAsync(OpenEventType type, int64_t endTime);

}
