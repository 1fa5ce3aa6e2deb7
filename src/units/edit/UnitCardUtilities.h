#pragma once
// Puts a unit together: the strongest cards of those that the player has, of each face one.
#include "UnitFigures.h"
#include <functional>

namespace UnitCardUtilities {

using Key = std::function<int64_t(const Card::UserCard& card)>;        // what the unit shall be strong in

// Nine places. With `isLive` no other choice and order of these cards would sing better with its leaders.
UnitCards GetUnit(UnitCards owned, const Key& key, bool isLive);

// The groups whose keys, raised by their leaders, are the highest in all. As many places as there are, whoever is left out.
UnitCards SortForLive(const UnitCards& cards, const Key& key, size_t groupCount, size_t positionCount);

}
