#pragma once
// What an idol's page opens of other screens. The tasks end when the player has closed what they show: the page counts anew then.
#include "engine/core/Task.h"
#include "engine/scene/Object.h"
#include "foundation/Hook.h"

namespace Hooks {

// Both lie over `page`, which fills the screen.
inline Hook<Engine::Task<>(Engine::Object& page, int64_t characterId)> showLetters = SayNotOpenYet;
// `characterSubId` is the form of hers that tries them on, 0 the usual one.
inline Hook<Engine::Task<>(Engine::Object& page, int64_t characterId, int32_t characterSubId)> showDresses = SayNotOpenYet;

// The slots with the ornaments that she wears, filling `place`; called again for another idol. `onChanged` tells that she
// wears others now, when her bonuses are up to date. Until somebody answers there is no such row.
inline Hook<void(Engine::Object& place, int64_t characterId, std::function<void()> onChanged)> showOrnamentSlots;

}
