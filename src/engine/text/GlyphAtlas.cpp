/*
 * Turns each glyph into a distance field once, packs it into large pages and remembers where it
 * went. Find looks in a table by face and glyph; on a miss it loads the outline, and Add places it
 * on the last page, in rows from left to right. The free place carries over from one Add to the
 * next, whether letter or icon.
 */
#include "GlyphAtlas.h"
#include "DistanceField.h"

namespace Engine {

GlyphAtlas& GlyphAtlas::Shared() {
  static GlyphAtlas atlas;
  return atlas;
}

const AtlasGlyph& GlyphAtlas::Find(GlyphId glyph) {
  size_t face = glyph >> 16, index = glyph & 0xffff;
  if (face >= known.size()) known.resize(face + 1);
  if (index >= known[face].size()) known[face].resize(index + 256);
  int& entry = known[face][index];
  if (entry == 0) {
    static GlyphOutline outline;
    LoadOutline(glyph, outline);
    entries.push_back(Add(outline));
    // Counted after the push, so the first glyph gets 1 and 0 still means not drawn yet.
    entry = static_cast<int>(entries.size());
  }
  // Refers into a vector that grows, so a later miss can move it.
  return entries[entry - 1];
}

AtlasGlyph GlyphAtlas::Add(const GlyphOutline& outline, int texels) {
  static DistanceField field;
  MakeDistanceField(outline, static_cast<float>(texels), range, field);
  if (field.width == 0 || field.width > pageSize || field.height > pageSize) return {};

  // Rows of glyphs; nearly all are as high as a kanji, so little is lost.
  constexpr int gap = 1;
  if (x + field.width > pageSize) {
    x = 0;
    y += shelf + gap;
    shelf = 0;
  }
  if (pages.empty() || y + field.height > pageSize) {
    auto page = std::make_shared<Texture>(Picture(pageSize, pageSize, 1), "glyphs");
    page->mipmaps = false;
    pages.push_back(page);
    x = y = shelf = 0;
  }
  auto& page = *pages.back();
  for (int row = 0; row < field.height; ++row)
    std::copy_n(field.texels.data() + static_cast<size_t>(row) * field.width, field.width, page.Pixels()->At(x, y + row));
  page.Changed(x, y, field.width, field.height);

  const float size = pageSize, unit = static_cast<float>(texels);
  AtlasGlyph place{&page, {field.corner.x / unit, field.corner.y / unit, field.width / unit, field.height / unit},
    {x / size, y / size, field.width / size, field.height / size}};
  x += field.width + gap;
  shelf = std::max(shelf, field.height);
  return place;
}

}
