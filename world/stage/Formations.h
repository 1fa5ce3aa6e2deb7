#pragma once
// Who stands where on the stage, for units of any size. Whoever leads dances in the middle, above the end of the lane; the others
// stand in two wings beside her.
#include "engine/core/Math.h"
#include <vector>

namespace World::Stage {

struct Dancer {
  int position, total;                         // from 1; of so many
  int Key() const { return position + total * 100; }
  // Whoever is left over when the others are paired; of an even number the first.
  bool IsLead() const { return position == (total % 2 ? total : 1); }
  // Among those who don't lead. Of an even number the second one is left over too, and the third and fourth stand opposite each other.
  int Number() const { return total % 2 ? position - 1 : position == 2 ? total - 2 : position - 3; }
  bool IsLeft() const { return Number() % 2 == 1; }
  int Pair() const { return Number() / 2; }                            // counted outwards
};
constexpr int largestUnit = 12;
std::vector<Dancer> AllDancers();              // of every size of unit

enum class Formation { Wings, Stairs, Alone, Pairs, Arrow, Ring };
constexpr int formations = 6;
// All of them in the middle, before the lane comes and after it has gone.
Engine::Vec2 PlaceTogether(Dancer dancer);
// Feet, in units from the middle of the screen. Turned, neighbours have changed places.
Engine::Vec2 PlaceOf(Formation formation, bool isTurned, Dancer dancer);

}
