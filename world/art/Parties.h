#pragma once
// Birthday parties: the hall, the way into it, and whoever is waiting there.
#include "Scenes.h"
#include "world/cast/Cast.h"

namespace World::Art {

Canvas PaintPartyHall();
Canvas PaintPartyBanner(int width, int height);
Canvas PaintPartyDoor(const Idol& idol, Place place, int width, int height);
// Her own cake on a table laid in her colour, with its candles lit; `at` is where it stands.
void PaintBirthdayTable(Canvas& c, Vec2 at, const Idol& idol);

}
