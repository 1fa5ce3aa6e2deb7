#pragma once
// From a laid-out text to what the renderer draws.
#include "../draw/DrawBuffer.h"
#include "TextLayout.h"

namespace Engine {

// `corner` is the upper left of the text's box. Glyphs without a colour of their own take the given one.
// Returns whether a tag coloured any of them.
bool CollectQuads(TextLayout& layout, Vec2 corner, Color color, std::vector<GlyphQuad>& quads);

}
