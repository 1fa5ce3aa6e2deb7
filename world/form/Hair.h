#pragma once
// Hair grows out of a round scalp and falls from there. ../cast/hair.txt lists it, in the units of the head:
//   Lock   lies on the scalp. Its knots are degrees around the head (0 before the face, 90 at the right of the picture, 180 behind),
//          height and how far above the scalp; below it the scalp goes on as a column, but for hair that is combed upwards as the nape.
//          All come together at a height of −123.
//   Wisp   stands free; its knots, like those of all that follow, are x,y,z.
//   Tail   a bundle tied at its root
//   Braid, Drill, Bun (one knot: its middle)
// Whatever hangs follows the ground and not the head, and lies on the body instead of running through it.
#include "HairLight.h"
#include "Person.h"

namespace World::Form::Hairs {

// `parting`: how far beside the middle of the head everything comes together.
Vec3 OnScalp(float degrees, float y, float lift, float parting);
Vec3 OutOfScalp(Vec3 p);
float OffScalp(Vec3 p);                        // how far from it, as a share of the head
float Nape(float degrees, float y);            // how far the skin lies below that column
// A way over the scalp through knots as above.
std::vector<Vec3> OverScalp(std::vector<Vec3> knots, float parting);

// The way of a lock where it hangs, in the units of the figure, and its outer side.
struct Way {
  std::vector<Vec3> at, out;
};

constexpr float noBand = 9;                    // a place that no lock reaches
struct Cut {
  float width, root = 0.5f, bulge = 0.45f, tip = 0;            // see Art::Tress
  float grown = 0.45f;                         // so far along it has its whole width
  float thick = 0.12f;                         // share of the width
  float full = 0;                              // by how much thicker it is where it hangs
  float from = 0, to = 1;                      // how far it has run into the colour of its tips
  float wild = 0;                              // how unevenly light falls on it: 0 to 1
  float shine = 0;                             // how much further up than usual
  bool isFringe = false;                       // tips before a face take on some of its colour
  float round = 85;                            // radius of what it lies on
  float band = 0;                              // above 0: so far along a band of light lies around it
  const Frame* head = nullptr;                 // on which it lies: the light runs around that, whichever way the lock bends
  float above = 0;                             // see Point::above
  bool isBelow = false;                        // between two that lie over its edges
  bool isThin = false;                         // a strand that needs no round back
};
Mesh Lock(const Way& way, const Cut& cut);
float Breadth(const Cut& cut, float t);        // share of its width there

// Always the same numbers for the same seed.
struct Chance {
  uint32_t state;
  float operator()(float from = 0, float to = 1) {
    state = state * 1664525u + 1013904223u;
    return from + (to - from) * (float)(state >> 8) / (1 << 24);
  }
};

Material HairOf(const Art::Look& look);
void AddTrinket(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // HairTrinkets.cpp

}
