#pragma once
// Puts a unit together: the strongest cards of those that the player has.
#include "UnitFigures.h"
#include <functional>

namespace UnitCardUtilities {

using Key = std::function<int64_t(const Card::UserCard& card)>;        // what the unit shall be strong in

// The others as they are owned.
UnitCards StrongestFirst(const UnitCards& owned, const Key& key);

// Nine places: the strongest of all, each face once. With `isLive` they stand as they sing best with their leaders.
UnitCards GetUnit(const UnitCards& owned, const Key& key, bool isLive);

// These cards, a dozen at most, each of them once, in the groups whose keys, raised by their leaders, are the highest in all.
UnitCards SortForLive(const UnitCards& cards, const Key& key, size_t groupCount, size_t positionCount);

}
