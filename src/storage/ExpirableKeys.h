#pragma once
// Many values at once that go at a given time.
#include "SaveManager.h"

namespace ExpireDataManager {
void Register(std::vector<ExpirableDataJsonModel> keys);         // those that are not registered yet
}
