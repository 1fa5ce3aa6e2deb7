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

// Titles that invite somewhere: in two colours, edged twice, the first letter larger than the others.
struct TitleStyle {
  Color color, second;
  float slant = 0;
  float arc = 0;                                         // lifts the middle
  float hop = 0;                                         // moves letters up and down by turns
  bool isPale = false;                                   // on a dark edge: letters of many strokes stay clear when small
};
struct TitleSize {
  float size, height;                                    // many letters are narrow
};
TitleSize FitTitle(const std::string& text, float size, float widest);
TitleSize PaintTitleRow(Canvas& c, const std::string& text, Vec2 at, float size, float widest, const TitleStyle& style);
// What it is called for short, or about; `at` is the middle of its base line.
void PaintRibbon(Canvas& c, const std::string& text, Vec2 at, float size, Color color);
// What a title stands on: light from behind it, rays, and dots that grow towards the lower left corner.
void LightTitle(Canvas& c, Vec2 middle, float size, Color light);

// Names in Latin letters stand in capitals.
std::string Capitals(std::string latin);

Canvas PaintLogo(int width);
Canvas PaintWinterLogo();                                    // with snow on what looks up

}
