#pragma once
// Things that stand in more than one room or set.
#include "Scenery.h"
#include "Space.h"

namespace World::Art::Scenery {

// Between two heights, hanging from `from` to `to`; the wind moves its lower end by `blown`.
void curtain(Space& s, Vec3 from, Vec3 to, float low, const Stuff& cloth, Vec3 blown = {}, int folds = 7);
void plant(Space& s, Random& dice, Vec3 foot, float size, Color pot, Color green = Rgb(0x6FB463));
// On a wall that faces the viewer, its middle at `at`.
void hang(Space& s, Vec3 at, float width, float height, const Stuff& stuff, float degrees = 0);
void bag(Space& s, Vec3 at, float turn, Color color);
void chair(Space& s, Vec3 at, float turn, Color seat);
void table(Space& s, Vec3 at, float radius);
void cup(Space& s, Vec3 at, Color color);
void truss(Space& s, Vec3 from, Vec3 to, float size, const Stuff& steel);
void speakers(Space& s, Vec3 top, int count, float turn);

// What a camera adds to a room: light that blooms, warm where it comes from and cool where it does not reach.
void develop(Canvas& c, Vec2 light, Color warm, Color cool, float bloom = 0.3f);

}
