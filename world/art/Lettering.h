#pragma once
// Words as pictures: names, titles, the logo.
#include "Scenes.h"

namespace World::Art {

struct LetterStyle {
  Color top = Rgb(0xFFFFFF), bottom = Rgb(0xFFE3F0);     // of the letters
  Color edge = Rgb(0xFF5C97);                            // around them
  Color outer = Rgb(0xFFFFFF, 0);                        // around that; clear for none
  float edgeWidth = 0.07f, outerWidth = 0.125f;           // shares of the size
  float bounce = 0;                                      // letters hop and tilt by turns
  float arc = 0;                                         // the middle rises by this share of the size
  float slant = 0;
  std::string font = heavy;
};

// Centred on `at`, which lies on the base line. Shrinks to fit `widest` when that is given.
void PaintWord(Canvas& c, const std::string& text, Vec2 at, float size, const LetterStyle& style, float widest = 0);

// Names in Latin letters stand in capitals.
std::string Capitals(std::string latin);

Canvas PaintLogo(int width);

}
