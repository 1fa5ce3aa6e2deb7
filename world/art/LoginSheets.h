#pragma once
// What the gifts of the days lie on: one sheet for each idol's week, and one for her birthday.
#include "Canvas.h"
#include "world/cast/Cast.h"

namespace World::Art {

Canvas PaintLoginSheet(const Idol& idol);
Canvas PaintBirthdaySheet(const Idol& idol);
// Where the stamp of a day stands on it, from its middle.
Vec2 LoginSlot(int day);
constexpr Vec2 BirthdaySlot() { return {324, -32}; }

}
