#pragma once
#include "engine/core/Enumeration.h"

// The first three groups of a unit. Position 1 of a group is its leader.
ENUMERATION(UnitGroupId, int32_t, First = 1, Second = 2, Third = 3)
