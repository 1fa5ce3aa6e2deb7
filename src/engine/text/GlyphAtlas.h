#pragma once
// The pictures of all glyphs drawn so far, as distance fields on a few large pages. Filled on demand.
#include "../core/Math.h"
#include "Font.h"
#include <memory>
#include <utility>
#include <vector>

namespace Engine {

// Where a glyph is on its page and around its pen position. Empty for blanks.
struct AtlasGlyph {
  int page = -1;
  int x = 0, y = 0, width = 0, height = 0;   // texels, from the page's upper left
  Rect box;                                  // parts of the font size, around the pen on the baseline
};

class AtlasPage {
public:
  static constexpr int size = 2048;
  const uint8_t* Texels() const { return texels.data(); }
  // The rows that changed since the last call: first and behind the last.
  std::pair<int, int> TakeChangedRows() { return std::exchange(changed, {size, 0}); }

private:
  friend class GlyphAtlas;
  std::vector<uint8_t> texels = std::vector<uint8_t>(size * size);
  std::pair<int, int> changed{size, 0};
  int x = 0, y = 0, shelf = 0;
};

class GlyphAtlas {
public:
  static constexpr int texelsPerSize = 56;   // a glyph of font size 1 is this large
  static constexpr int range = 8;            // texels to either side of the edge that know their distance
  // Outlines, shadows and bolder weights reach this far, as a part of the font size.
  static constexpr float reach = static_cast<float>(range) / texelsPerSize;

  static GlyphAtlas& Shared();
  const AtlasGlyph& Find(GlyphId glyph);
  std::vector<std::unique_ptr<AtlasPage>>& Pages() { return pages; }

private:
  void Add(GlyphId glyph, AtlasGlyph& place);
  std::vector<std::vector<int>> known;       // by face and glyph: the entry, less one
  std::vector<AtlasGlyph> entries;
  std::vector<std::unique_ptr<AtlasPage>> pages;
};

}
