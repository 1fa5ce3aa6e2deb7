#pragma once
// The pictures of all glyphs drawn so far, as distance fields on a few large pages. Filled on demand.
#include "../draw/Texture.h"
#include "Font.h"
#include <vector>

namespace Engine {

struct GlyphOutline;

struct AtlasGlyph {
  const Texture* page = nullptr;             // none for blanks
  Rect box;                                  // parts of the font size, around the pen on the baseline
  Rect region;                               // texture coordinates
};

class GlyphAtlas {
public:
  static constexpr int pageSize = 2048;
  static constexpr int texelsPerSize = 56;   // the height of a font size on the page
  static constexpr int range = 12;           // texels to either side of the edge that know their distance
  // Outlines, shadows and bolder weights reach this far, as a part of the font size.
  static constexpr float reach = static_cast<float>(range) / texelsPerSize;

  static GlyphAtlas& Shared();
  const AtlasGlyph& Find(GlyphId glyph);
  // Anything else that has an outline: icons. They may be finer than letters. Keep what you get.
  AtlasGlyph Add(const GlyphOutline& outline, int texels = texelsPerSize);

private:
  std::vector<std::vector<int>> known;       // by face and glyph: the entry's number, counted from 1
  std::vector<AtlasGlyph> entries;
  std::vector<TextureRef> pages;
  int x = 0, y = 0, shelf = 0;               // where the last page is free
};

}
