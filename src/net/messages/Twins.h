#pragma once
#include <cstdint>

namespace NetworkModel {

// One idol, two figures on the stage: characterSubId 0 and 1.
inline constexpr int32_t Twins = 48;

}
