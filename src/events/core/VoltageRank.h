#pragma once
// How good somebody is at lives against others.
#include "engine/core/Enumeration.h"

ENUMERATION(VoltageRank, int32_t, None = 0, E_Minus = 1, E = 2, E_Plus = 3, D_Minus = 4, D = 5, D_Plus = 6, C_Minus = 7, C = 8, C_Plus = 9,
  B_Minus = 10, B = 11, B_Plus = 12, A_Minus = 13, A = 14, A_Plus = 15, S_Minus = 16, S = 17, S_Plus = 18)

// The neighbouring rank. At the end of the row it is the same one, and the answer false.
namespace VoltageRankExtensions {
constexpr bool TryGetPrevRank(VoltageRank rank, VoltageRank& prevRank) {
  bool exists = rank != VoltageRank::E_Minus;
  prevRank = static_cast<VoltageRank>(static_cast<int32_t>(rank) - exists);
  return exists;
}
constexpr bool TryGetNextRank(VoltageRank rank, VoltageRank& nextRank) {
  bool exists = rank != VoltageRank::S_Plus;
  nextRank = static_cast<VoltageRank>(static_cast<int32_t>(rank) + exists);
  return exists;
}
}
