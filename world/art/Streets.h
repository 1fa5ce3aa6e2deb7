#pragma once
// Houses along a street, seen by somebody who stands in it. Lengths are metres; x runs right, y up, z away from us.
#include "Scenery.h"

namespace World::Art::Scenery {

using Engine::Vec3;

struct Eye {
  float horizon = 500, middle = W / 2, height = 1.5f, lens = 900;
  Vec2 At(Vec3 p) const {
    float size = lens / std::max(p.z, 0.3f);
    return {middle + p.x * size, horizon + (height - p.y) * size};
  }
};

// What light does to all that has none of its own.
struct Weather {
  Color day, air;                              // on the things, and between us and them
  float clear;                                 // so many metres until the air has hidden two thirds
  float lamps;                                 // how many are lit
  bool isSnowy = false;
  Color Seen(Color color, float z) const;
};

// One side of a street: −1 left, 1 right. On its walls u runs away from us, v up.
struct Side {
  Eye eye;
  Weather weather;
  float side, x;                               // x: from the middle of the street
};

struct House {
  float from, width, height;                   // along the street
  Color wall, cloth;
  std::string sign;
  bool isShop = true;
};
void PaintHouse(Canvas& c, Random& dice, const Side& side, const House& house);
// A stall of a festival, open towards the street.
void PaintStall(Canvas& c, Random& dice, const Side& side, float from, float width, Color cloth, const std::string& sign);
// Paper lanterns in a row along the street.
void PaintLanterns(Canvas& c, const Side& side, float first, float last, float high, Color color);
// What stands before the houses, from far to near: pots of flowers, boxes of fruit, boards, bicycles.
void PaintClutter(Canvas& c, Random& dice, const Side& side, float first, float last);
// A fir with snow on its boughs, lamps and balls in it if it is dressed; without alpha it is not.
void PaintFir(Canvas& c, Random& dice, Vec2 foot, float tall, const Weather& weather, float z, Color lamp);
void PaintSnowman(Canvas& c, const Eye& eye, float x, float z);
void PaintCat(Canvas& c, const Eye& eye, const Weather& weather, float x, float z, Color fur);
// An arch over the street, with its name.
void PaintArch(Canvas& c, const Side& side, float z, const std::string& name, Color color);
// A string of lamps across the street.
void PaintLamps(Canvas& c, const Side& side, float z, float high, Color color);
void PaintPennants(Canvas& c, const Side& side, float z, float high);
// Somebody seen from behind; the umbrella may be missing.
void PaintPasserBy(
  Canvas& c, const Eye& eye, const Weather& weather, float x, float z, Color coat, Color umbrella, bool isInYukata = false);
// Poles along the street with their wires.
void PaintWires(Canvas& c, const Side& side, float first, float step, int count, Color color);
// The wet ground between `x` metres left and right mirrors what stands along it.
void WetGround(Canvas& c, const Eye& eye, float x, float far, Color stone, float wet);

}
