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
    AtlasGlyph place;
    Add(glyph, place);
    entries.push_back(place);
    entry = static_cast<int>(entries.size());
  }
  return entries[entry - 1];
}

void GlyphAtlas::Add(GlyphId glyph, AtlasGlyph& place) {
  static Outline outline;
  static DistanceField field;
  LoadOutline(glyph, outline);
  MakeDistanceField(outline, texelsPerSize, range, field);
  if (field.width == 0 || field.width > AtlasPage::size || field.height > AtlasPage::size) return;

  // Rows of glyphs; nearly all are as high as a kanji, so little is lost.
  constexpr int gap = 1;
  if (pages.empty()) pages.push_back(std::make_unique<AtlasPage>());
  AtlasPage* page = pages.back().get();
  if (page->x + field.width > AtlasPage::size) {
    page->x = 0;
    page->y += page->shelf + gap;
    page->shelf = 0;
  }
  if (page->y + field.height > AtlasPage::size) page = pages.emplace_back(std::make_unique<AtlasPage>()).get();
  place = {
    .page = static_cast<int>(pages.size()) - 1, .x = page->x, .y = page->y, .width = field.width, .height = field.height,
    .box = {field.corner.x / texelsPerSize, field.corner.y / texelsPerSize,
            static_cast<float>(field.width) / texelsPerSize, static_cast<float>(field.height) / texelsPerSize},
  };
  for (int row = 0; row < field.height; ++row)
    std::copy_n(field.texels.data() + static_cast<size_t>(row) * field.width, field.width,
                page->texels.data() + static_cast<size_t>(page->y + row) * AtlasPage::size + page->x);
  page->changed = {std::min(page->changed.first, page->y), std::max(page->changed.second, page->y + field.height)};
  page->x += field.width + gap;
  page->shelf = std::max(page->shelf, field.height);
}

}
