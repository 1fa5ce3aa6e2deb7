#pragma once
// What the player is told before she looks for a room, and when she has lost it.
#include "foundation/Basics.h"
#include "storage/SaveKey.h"

namespace RoomEntry {
// False with nobody to send to the stage, too. Asked until the player does not want to hear it again before this event is over, which is kept under the key.
Task<bool> ConfirmAsync(SaveKey key, int64_t eventEndTime, std::string text);
}

namespace RoomExit {
Task<> WaitUntilReadAsync();  // what she is being told already
}
