#pragma once
// The small things that idols wear for luck: shoes, ribbons, crowns, and one star.
#include "Canvas.h"

namespace World::Art {

// By its number in tables/AuraOrnament.txt. Three at a time are equally rare: the ground tells it.
Canvas PaintOrnament(int id);

}
