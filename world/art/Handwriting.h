#pragma once
// Names as a hand writes them: each letter is the way of the pen.
#include "Canvas.h"
#include "world/cast/Cast.h"

namespace World::Art {

struct Signature {
  float slant = 0.3f, rise = 0.06f;                      // of the letters; of the line
  float tall = 1;                                        // long letters
  int mark = 0;                                          // at its end: star, sparkle, heart
};

Signature HandOf(const Idol& idol);                      // each signs in her own way

// Fits into the width, its lower left corner at `at`. In one colour, or each part in the grey of the moment at which it is
// written: black at first, white at last, as the game wants it that writes it before the player's eyes.
void PaintAutograph(Canvas& c, const std::string& name, Vec2 at, Vec2 size, const Signature& hand, Color ink);
void PaintAutographInTime(Canvas& c, const std::string& name, Vec2 at, Vec2 size, const Signature& hand);

}
