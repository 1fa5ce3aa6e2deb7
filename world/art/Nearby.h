#pragma once
// What the camera sees through: nearer than she is.
#include "Scenes.h"

namespace World::Art::Nearby {

using Painter = void (*)(Canvas& c, Engine::Random& dice, Color tint);
Painter Of(Place place, bool rains);           // null where nothing is between
void Crowd(Canvas& c, Engine::Random& dice, Color tint);
void Blossoms(Canvas& c, Engine::Random& dice, Color tint);
void Lanterns(Canvas& c, Engine::Random& dice, Color tint);
void Snowflakes(Canvas& c, Engine::Random& dice, Color tint);
void Rain(Canvas& c, Engine::Random& dice, Color tint);
void Spray(Canvas& c, Engine::Random& dice, Color tint);
void Table(Canvas& c, Engine::Random& dice, Color tint);

}
