#pragma once
// What the player reads when the server takes no request of hers: it is closed, or has no place for this game or account.
#include "engine/core/Task.h"

namespace Orrery::Network {
Engine::Task<> NoticeReadAsync();                // its end: she has closed the last one, and the page behind it
}
