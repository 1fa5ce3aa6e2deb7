#pragma once
// The files of the master tables. What has come is right; what differs from it later on was spoiled, and is fetched again
// before the game reads it.
#include "engine/core/Task.h"

namespace MasterFiles {

Engine::Task<> RememberAsync();                 // after a download; does not save the store
Engine::Task<> CheckAsync();

}
