#pragma once
// Puts ornaments on, takes them off and sells them: at the server first, then here. When the server refuses, the player is told, the
// calling task ends and everything stays as it was.
#include "cards/Ornament.h"
#include "engine/core/Task.h"

namespace Ornament {

using View = OrnamentRepository::View;

Engine::Task<> WearAsync(std::vector<View> places);              // ornaments as they are to be worn
Engine::Task<> DetachAsync(std::vector<View> ornaments);
Engine::Task<> SellAsync(std::vector<View> ornaments);

View Placed(const OrnamentModel& ornament, int64_t characterId, int64_t slotPosition);
inline View Detached(const OrnamentModel& ornament) { return Placed(ornament, 0, -1); }

// What it takes to bring an ornament into a slot: whatever was there goes where the new one came from.
std::vector<View> Swap(const OrnamentModel& chosen, int64_t characterId, int64_t slotPosition);

}
