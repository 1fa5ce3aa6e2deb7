#pragma once
// What stands behind the dancers: a set for each song, with the floor before it.
#include "world/art/Canvas.h"

namespace World::Stage {

constexpr int setWidth = 1420, setHeight = 422, setGround = 228;       // the floor begins there
Art::Canvas PaintSet(int song);

}
