#pragma once
// The looks that notes can have: numbers of the shader that draws them, and small pictures for the option screen.
#include "device/options/Hooks.h"

namespace NoteSkins {
inline constexpr int32_t glass = 0, flat = 1, neon = 2, candy = 3, count = 4;
// Lives within stories ask for one that is in no list.
inline int32_t Find(int32_t noteType) { return noteType >= 0 && noteType < count ? noteType : candy; }
std::vector<Hooks::NoteSkin> ForOptions();
}
