#pragma once
// The computer's players take the seats of a room that stay empty: whose card they show, and what they wear.
#include <cstdint>

namespace RoomMember {
inline constexpr int32_t ComputersCard = 374, ComputersHonor = 10001;
}
