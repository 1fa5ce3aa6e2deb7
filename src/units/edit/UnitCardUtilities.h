#pragma once
// Puts a unit together: the strongest cards of those that the player has.
#include "UnitFigures.h"
#include <functional>

namespace UnitCardUtilities {

using Key = std::function<int64_t(const Card::UserCard& card)>;        // what the unit shall be strong in

// Nine places, each face once. With `isLive` no other choice and order of these cards would sing better with its leaders.
UnitCards GetUnit(UnitCards owned, const Key& key, bool isLive);

// These cards, each of them once, in the groups whose keys, raised by their leaders, are the highest in all.
UnitCards SortForLive(const UnitCards& cards, const Key& key, size_t groupCount, size_t positionCount);

}
