#pragma once
// Painters of all that a card may show besides its people.
#include "Framing.h"
#include "world/form/Render.h"

namespace World::Art {

// None of what fills the air falls within `clear` of `face`, nor on what else is `kept`.
struct Around {
  struct Edge {
    Engine::Vec2 at, out;
  };
  uint64_t seed = 1;
  Engine::Vec2 face;
  float clear = 0;
  std::vector<Engine::Vec3> kept = {};         // places and sizes
  std::vector<Edge> edges = {};                // if there are any, what fills the air lies along them instead, and points inwards
  bool isClose = false;                        // it stays at the sides then
  bool isBehind = false;                       // of what winds around her only the far half is seen
  Form::Lamp lamp;                             // for things in space
};
void PaintPiece(Canvas& c, const Piece& piece, const Around& around);
void PaintPieces(Canvas& c, const std::string& text, const Around& around);      // one after the other, with a seed of its own

}
