#pragma once
// The chart file of the game: one byte with the ticks of a measure, then records of three or four bytes, each placed by
// the ticks since the one before.
#include "Chart.h"

namespace World {

// Throws std::runtime_error for values the format has no room for.
std::vector<uint8_t> WriteChart(const Chart& chart);

}
