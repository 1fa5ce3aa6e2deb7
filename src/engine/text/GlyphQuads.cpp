/*
 * Turns the glyphs of a laid-out text into textured quads. Each finds its place in the shared
 * atlas, whose boxes are parts of the font size and so are scaled by the glyph's size and moved to
 * its pen. Blanks have no page and give no quad.
 */
#include "GlyphQuads.h"
#include "GlyphAtlas.h"

namespace Engine {

bool CollectQuads(TextLayout& layout, Vec2 corner, Color color, std::vector<GlyphQuad>& quads) {
  constexpr float italicSlant = 0.2f;
  auto& atlas = GlyphAtlas::Shared();
  uint32_t plain = color.Packed(), opacity = plain >> 24;
  bool colored = false;
  quads.clear();
  for (auto& glyph : layout.Glyphs()) {
    auto& place = atlas.Find(glyph.id);
    if (!place.page) continue;
    uint32_t own = plain;
    if (glyph.colored) {
      colored = true;
      // The tag's opacity times the text's: 128 and 128 give 128 * 128 / 255 = 64.
      own = (glyph.color & 0xffffff) | ((glyph.color >> 24) * opacity / 255) << 24;
    }
    Vec2 pen = corner + glyph.pen;
    float slant = glyph.italic ? italicSlant : 0;
    quads.push_back({.box = {pen.x + (place.box.x + place.box.y * slant) * glyph.size, pen.y + place.box.y * glyph.size,
                       place.box.width * glyph.size, place.box.height * glyph.size},
      .region = place.region,
      .page = place.page,
      .color = own,
      .slant = place.box.height * slant * glyph.size});
  }
  return colored;
}

}
