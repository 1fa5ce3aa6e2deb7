#pragma once
// LEGEND can be tried a few times a day; an item gives more.
#include <cstdint>
#include <functional>

namespace LegendPlayableCountRecoveryUseCase {
// `onRecovered` is told how many are left now; nothing when the player thinks better of it.
void ShowItemSelectPopup(std::function<void(int64_t)> onRecovered);
}
