#pragma once
// How a text is set. Everything that changes where glyphs stand; colours and outlines belong to whoever draws them.
#include "../core/Enumeration.h"
#include "Font.h"

namespace Engine {

ENUMERATION(TextAlignment, int32_t, UpperLeft = 0, UpperCenter = 1, UpperRight = 2, MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
  LowerLeft = 6, LowerCenter = 7, LowerRight = 8)

// Wrap: breaks lines at the box's width and runs on below it, but no number: that gets smaller. Overflow: breaks where the text says so.
// Truncate, Ellipsis: like Wrap, without what the box cannot hold; the second marks the cut with "…".
ENUMERATION(TextOverflow, int32_t, Wrap = 0, Overflow = 1, Truncate = 2, Ellipsis = 3)

struct TextFormat {
  Font* font = nullptr;             // none: the main one
  float size = 24;
  float smallestSize = 0;           // above 0: the size shrinks down to this one until the text fits its box
  TextAlignment alignment = TextAlignment::UpperLeft;
  TextOverflow overflow = TextOverflow::Wrap;
  float lineSpacing = 0;            // extra, in hundredths of the font size
  float characterSpacing = 0;       // the same
  bool bold = false, italic = false;
  bool rich = false;                // tags: <color=…> <size=…> <b> <i> <nobr> <br>
  bool operator==(const TextFormat&) const = default;
};

}
