/*
 * Records pictures, triangles, panels and text as quads of four vertices, together with the clips
 * and masks that apply to them. The drawing methods get their room from Quads, which lengthens the
 * last item while nothing about the look or state has changed and otherwise starts a new one.
 * Clips and masks are stacks: opening or closing one changes the current values, which are stamped
 * on the items that follow. A panel or a text is laid down from back to front as several such
 * layers. Clear empties the records for the next use but keeps the vertex memory.
 */
#include "DrawBuffer.h"
#include "../core/TypeInfo.h"

namespace Engine {

bool Corners::FromText(Corners& value, std::string_view text) {
  // Borrows the text form of Edges: left, top, right and bottom stand for the corners clockwise
  // from the top left. A text that cannot be read leaves the value untouched.
  Edges read;
  if (!Edges::FromText(read, text)) return false;
  value = {read.left, read.top, read.right, read.bottom};
  return true;
}
std::string Corners::ToText() const { return Edges{topLeft, topRight, bottomRight, bottomLeft}.ToText(); }

void DrawBuffer::Clear() {
  used = 0;
  items.clear();
  // The first window stays, since index 0 stands for no clip.
  windows.resize(1);
  openClips.clear();
  openMasks.clear();
  clip = 0;
  mask = 0;
  stencil = Stencil::Test;
  split = false;
}

// Gives room for count quads, which the caller must fill. The pointer holds only until the next
// call, as growing may move the array.
Vertex* DrawBuffer::Quads(const QuadLook& look, Surface surface, uint32_t count) {
  uint32_t first = used, needed = count * 4;
  // At least doubles, so that many small requests seldom copy. From an empty array one quad leads
  // to 4 + 256 = 260 vertices.
  if (used + needed > vertices.size()) vertices.resize(std::max<size_t>(vertices.size() * 2, used + needed + 256));
  used += needed;
  // New vertices directly follow those of the last item, so lengthening it is enough when all else
  // is equal.
  if (!split && !items.empty()) {
    auto& last = items.back();
    if (last.texture == look.texture && last.material == look.material && last.clip == clip && last.mask == mask &&
      last.stencil == stencil && last.surface == surface && last.additive == look.additive) {
      last.count += needed;
      return &vertices[first];
    }
  }
  // A demand for a new item is met once and then forgotten.
  split = false;
  items.push_back({look.texture, look.material, first, needed, clip, mask, stencil, surface, look.additive});
  return &vertices[first];
}

// ---- pictures

static void FillQuad(
  Vertex* v, const Placement& at, Rect box, Rect coordinates, Rect local, uint32_t color, Surface surface, bool additive) {
  // Corners run bottom left, top left, top right, bottom right. Batcher knows an upright rectangle
  // by this order, and slanted glyphs move corners 1 and 2 as the upper ones. Sides follow the
  // placement's axes, so turned boxes come out right.
  Vec3 corner = at.Apply({box.x, box.y}), across = at.x * box.width, up = at.y * box.height;
  const Vec3 points[4] = {corner, corner + up, corner + up + across, corner + across};
  const Vec2 unit[4] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  for (int i = 0; i < 4; ++i) {
    v[i] = {points[i], {coordinates.x + unit[i].x * coordinates.width, coordinates.y + unit[i].y * coordinates.height}, color,
      {local.x + unit[i].x * local.width, local.y + unit[i].y * local.height}, {0, 1024, 1024}, surface, additive, 0, 0};
  }
}

void DrawBuffer::AddPicture(const Placement& at, Rect box, Rect coordinates, Color color, const QuadLook& look) {
  // While a mask is written the quad is recorded even without colour, since its form counts.
  if (color.a <= 0 && stencil == Stencil::Test) return;          // it would leave no trace
  FillQuad(Quads(look, Surface::Picture, 1), at, box, coordinates, {0, 0, 1, 1}, color.Packed(), Surface::Picture, look.additive);
}

// Sixteenths of a unit, rounded: 2.5 becomes 40. The clamp keeps values within 16 bits, so the
// limit lies just below 2048 units.
static int16_t Fixed(float value) { return static_cast<int16_t>(std::lround(std::clamp(value * 16, -32767.f, 32767.f))); }

void DrawBuffer::AddRoundedPicture(const Placement& at, Rect box, Rect coordinates, Corners radius, Color color, const QuadLook& look) {
  if (color.a <= 0 && stencil == Stencil::Test) return;
  Vertex* v = Quads(look, Surface::RoundedPicture, 1);
  FillQuad(v, at, box, coordinates, {0, 0, 1, 1}, color.Packed(), Surface::RoundedPicture, look.additive);
  // The right corners come before the left ones, as in AddShape; then half the size, and zeros in
  // the last two places.
  const int16_t data[8] = {Fixed(radius.topRight), Fixed(radius.bottomRight), Fixed(radius.topLeft), Fixed(radius.bottomLeft),
    Fixed(box.width / 2), Fixed(box.height / 2)};
  // Must follow FillQuad, which puts its own values there. All four corners get the same numbers,
  // so they stay constant across the quad.
  for (int i = 0; i < 4; ++i) std::ranges::copy(data, v[i].data);
}

// Cuts the sprite into three by three parts: corners keep the given border size, while the rest
// stretches to fill the box. The target border and the sprite's own border are separate, so a
// frame can be drawn thicker or thinner than it was painted.
void DrawBuffer::AddSliced(
  const Placement& at, Rect box, const Sprite& sprite, Edges border, bool fillCenter, Color color, const QuadLook& look) {
  if (box.width <= 0 || box.height <= 0) return;
  Rect whole = sprite.Coordinates();
  // Borders wider than the box shrink in proportion. With 20 and 40 in a box of 30 the factor is
  // 0.5, the cuts both fall on 10, and the middle column vanishes. The 0.001 only prevents a
  // division by zero.
  float shrinkX = std::min(1.f, box.width / std::max(border.left + border.right, 0.001f));
  float shrinkY = std::min(1.f, box.height / std::max(border.top + border.bottom, 0.001f));
  const float x[4] = {0, border.left * shrinkX, box.width - border.right * shrinkX, box.width};
  const float y[4] = {0, border.bottom * shrinkY, box.height - border.top * shrinkY, box.height};
  // The size of one texel in texture coordinates, by which the sprite's borders are converted.
  float texelX = whole.width / std::max(sprite.region.width, 1.f), texelY = whole.height / std::max(sprite.region.height, 1.f);
  const float u[4] = {0, sprite.border.left * texelX, whole.width - sprite.border.right * texelX, whole.width};
  const float v[4] = {0, sprite.border.bottom * texelY, whole.height - sprite.border.top * texelY, whole.height};
  uint32_t packed = color.Packed();
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      float width = x[column + 1] - x[column], height = y[row + 1] - y[row];
      // Parts without area are skipped, and so is the middle when only the frame is wanted.
      if (width <= 0 || height <= 0 || (!fillCenter && row == 1 && column == 1)) continue;
      // The last rectangle gives the part's share of the whole box, so that local coordinates run
      // from 0 to 1 across all nine parts and not anew in each.
      FillQuad(Quads(look, Surface::Picture, 1), at, {box.x + x[column], box.y + y[row], width, height},
        {whole.x + u[column], whole.y + v[row], u[column + 1] - u[column], v[row + 1] - v[row]},
        {x[column] / box.width, y[row] / box.height, width / box.width, height / box.height}, packed, Surface::Picture, look.additive);
    }
  }
}

void DrawBuffer::AddTriangles(const Placement& at, std::span<const Vec3> points, std::span<const Vec2> coordinates,
  std::span<const uint32_t> colors, std::span<const uint16_t> indices, const QuadLook& look) {
  // One or two indices left over at the end are ignored.
  auto count = static_cast<uint32_t>(indices.size() / 3);
  // An item without vertices must not arise: Batcher reads the first vertex of an item without
  // asking for the count.
  if (!count) return;
  Vertex* v = Quads(look, Surface::Picture, count);
  for (uint32_t triangle = 0; triangle < count; ++triangle, v += 4) {
    for (int corner = 0; corner < 3; ++corner) {
      // The index must lie within points and coordinates, and within colors too unless that is
      // empty; nothing checks it here.
      auto i = indices[triangle * 3 + corner];
      v[corner] = {at.Apply(points[i]), coordinates[i], colors.empty() ? 0xffffffff : colors[i], coordinates[i], {0, 1024, 1024},
        Surface::Picture, look.additive, 0, 0};
    }
    // Items consist of quads, so the third corner is repeated and the second half of the quad has
    // no area.
    v[3] = v[2];
  }
}

// ---- panels

// What is taken out of a shape: the same form, moved and made smaller.
struct ShapeCut {
  // When false nothing is taken out, and offset is free to carry the size of a pattern.
  bool cut = false;
  Vec2 offset;          // of its centre
  float inset = 0;
  float blur = 0;       // of the shape, or when negative of the cut
  PanelPattern pattern = PanelPattern::None;
  float bleed = 1;      // how far outside the box something may show
  float hollow = -1;    // nothing shows further inside than this, when not negative
};

// Draws one rounded form, whole or with a cut. The corner colours come in the order of the quad's
// corners, and coordinates are taken from the centre of the box.
void DrawBuffer::AddShape(
  const Placement& at, Rect box, const Corners& radius, const Color corners[4], const ShapeCut& cut, const QuadLook& look) {
  if (box.width <= 0 || box.height <= 0) return;
  Vec2 half = box.Size() / 2, center = box.Center();
  float limit = std::min(half.x, half.y);
  // No radius exceeds half the shorter side: in a box of 100 by 40 a radius of 30 becomes 20.
  auto round = [&](float r) { return Fixed(std::clamp(r, 0.f, limit)); };
  // What is the same at all corners; only position, local point and colour are set later. The last
  // byte holds the pattern in its lower bits and 128 for a cut, so patterns must stay below 128.
  Vertex shared{{}, half, 0, {},
    {round(radius.topRight), round(radius.bottomRight), round(radius.topLeft), round(radius.bottomLeft), Fixed(cut.offset.x),
      Fixed(cut.offset.y), Fixed(cut.inset), Fixed(cut.blur)},
    Surface::Shape, look.additive, 0, static_cast<uint8_t>(static_cast<int>(cut.pattern) | (cut.cut ? 128 : 0))};
  // Larger than the box by the bleed on all sides, else soft edges would be cut off.
  Rect outer{-half.x - cut.bleed, -half.y - cut.bleed, box.width + cut.bleed * 2, box.height + cut.bleed * 2};
  bool flat = corners[0] == corners[1] && corners[0] == corners[2] && corners[0] == corners[3];
  uint32_t flatColor = corners[0].Packed();
  auto color = [&](Vec2 p) {
    if (flat) return flatColor;
    // Points in the bleed lie outside the box and take the colour of its nearest edge, instead of
    // one beyond the gradient.
    float x = std::clamp(p.x / box.width + 0.5f, 0.f, 1.f), y = std::clamp(p.y / box.height + 0.5f, 0.f, 1.f);
    // Blends along the lower edge (corners 0 and 3) and the upper edge (1 and 2), then between the
    // two by height.
    return Lerp(Lerp(corners[0], corners[3], x), Lerp(corners[1], corners[2], x), y).Packed();
  };
  auto add = [&](Rect part) {
    if (part.width <= 0 || part.height <= 0) return;
    Vertex* v = Quads(look, Surface::Shape, 1);
    const Vec2 points[4] = {{part.x, part.y}, {part.x, part.Top()}, {part.Right(), part.Top()}, {part.Right(), part.y}};
    for (int i = 0; i < 4; ++i) {
      v[i] = shared;
      v[i].local = points[i];
      v[i].position = at.Apply(center + points[i]);
      v[i].color = color(points[i]);
    }
  };
  // The middle of a frame is empty and left out, the middle of a filling needs no shader: it is most of the pixels.
  // Where a shape is turned, dots would be missing between the parts; but a material of its own draws on nothing but that middle.
  float holeX = half.x - cut.hollow, holeY = half.y - cut.hollow;
  // The placement is turned when its x axis does not stay level.
  bool isTurned = !look.material && at.Apply(Vec2{1, 0}).y != at.Apply(Vec2{0, 0}).y;
  // One quad does when there is no hollow, when the hole would be under 16 units wide or high, or
  // when the seams would show.
  if (cut.hollow < 0 || holeX < 8 || holeY < 8 || isTurned) return add(outer);
  if (!cut.cut) {
    // Half sizes again: 2500 stands for a middle of 10000 square units, such as 100 by 100. Below
    // that the filling stays in one piece.
    if (holeX * holeY < 2500) return add(outer);
    // The middle as a plain picture without a texture. Its colours come from the same function as
    // those of the strips around it, so they agree along the seams.
    Vertex* v = Quads(look, Surface::Picture, 1);
    const Vec2 points[4] = {{-holeX, -holeY}, {-holeX, holeY}, {holeX, holeY}, {holeX, -holeY}};
    for (int i = 0; i < 4; ++i)
      v[i] = {at.Apply(center + points[i]), {}, color(points[i]), {points[i].x / box.width + 0.5f, points[i].y / box.height + 0.5f},
        {0, 1024, 1024}, Surface::Picture, 0, 0, 0};
  }
  // The lower and upper strips take the full width, the side strips only the height between them.
  // No two overlap, as a translucent colour would show twice there.
  add({outer.x, outer.y, outer.width, -holeY - outer.y});
  add({outer.x, holeY, outer.width, outer.Top() - holeY});
  add({outer.x, -holeY, -holeX - outer.x, holeY * 2});
  add({holeX, -holeY, outer.Right() - holeX, holeY * 2});
}

static Corners Grown(const Corners& r, float by) {
  // A square corner stays square however much the box grows; a round one follows, from 8 to 11
  // when grown by 3, and ends at 0 when shrunk too far.
  auto grow = [by](float radius) { return radius > 0 ? std::max(radius + by, 0.f) : 0.f; };
  return {grow(r.topLeft), grow(r.topRight), grow(r.bottomRight), grow(r.bottomLeft)};
}

void DrawBuffer::AddPanel(const Placement& at, Rect box, const PanelStyle& style, Color tint, const Material* material) {
  if (box.width <= 0 || box.height <= 0 || tint.a <= 0) return;
  QuadLook look{nullptr, material};
  auto plain = [&](Color color, Color(&corners)[4]) { std::ranges::fill(corners, color * tint); };
  Color corners[4];
  // A square corner touches a quarter circle at about 0.293 of its radius from both sides, so 0.3
  // leaves a little to spare: a radius of 20 gives a depth of 6. The hollows below add this depth,
  // so that the left-out or plain middle stays clear of the round corners.
  float roundest = std::max({style.radius.topLeft, style.radius.topRight, style.radius.bottomRight, style.radius.bottomLeft});
  // As deep as a rounded corner keeps a rectangle from reaching into it.
  float safe = std::min(roundest, std::min(box.width, box.height) / 2) * 0.3f;

  if (style.shadowColor.a > 0) {
    plain(style.shadowColor, corners);
    float grow = style.shadowSpread;
    // The lip lengthens the body downwards, so the shadow moves down by as much.
    Vec2 offset = style.shadowOffset - Vec2{0, style.lip};
    Rect shadow{box.x + offset.x - grow, box.y + offset.y - grow, box.width + grow * 2, box.height + grow * 2};
    // It never lies under the surface itself, which may be translucent or fading.
    float reach = std::max(std::abs(offset.x), std::abs(offset.y)) + std::max(grow, 0.f);
    // The cut is moved back onto the panel, and its inset undoes the growth: with a spread of 4 it
    // is 4.75, so the shadow still reaches 0.75 under the panel's edge and leaves no gap. The
    // bleed gives the blur room to run out.
    AddShape(at, shadow, Grown(style.radius, grow), corners,
      {true, -offset, grow + 0.75f, std::max(style.shadowBlur, 0.01f), {}, style.shadowBlur + 1, reach + safe + 2}, look);
  }
  if (style.lip > 0 && style.lipColor.a > 0) {
    plain(style.lipColor, corners);
    // The panel's form moved down by the lip, less the same form at its old place, so only the rim
    // below remains.
    AddShape(at, {box.x, box.y - style.lip, box.width, box.height}, style.radius, corners,
      {true, {0, style.lip}, 0.75f, 0, {}, 1, style.lip + safe + 2}, look);
  }

  // An opaque border covers the edge of the filling, whose colour would else shine through at the rim.
  float under = style.border > 0 && style.borderColor.a >= 1 ? std::min(style.border / 2, 1.f) : 0;
  // An opaque border of 4 pulls the filling in by 1 on each side, one of 1 by half a unit. Under a
  // translucent border the filling keeps its full size, or a gap would be seen.
  Rect inner{box.x + under, box.y + under, box.width - under * 2, box.height - under * 2};
  if (style.color.a > 0 || style.endColor.a > 0) {
    if (style.color == style.endColor) plain(style.color, corners);
    else {
      // A linear gradient is exact when each corner has its own colour.
      Vec2 direction{std::sin(style.angle * pi / 180), -std::cos(style.angle * pi / 180)};
      // The box's extent along the gradient, which puts the start and end colours exactly on the
      // outermost corners.
      float length = std::abs(direction.x) * box.width + std::abs(direction.y) * box.height;
      const Vec2 points[4] = {{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
      for (int i = 0; i < 4; ++i) {
        // At angle 0 the direction points down: the upper corners get t = 0 and the start colour,
        // the lower ones t = 1 and the end colour. At 90 it runs from left to right.
        float t = 0.5f + (points[i].x * box.width * direction.x + points[i].y * box.height * direction.y) / length;
        corners[i] = Lerp(style.color, style.endColor, t) * tint;
      }
    }
    // The hollow lets AddShape draw a large middle as a plain picture and keep the shape for the
    // rim.
    AddShape(at, inner, Grown(style.radius, -under), corners, {false, {}, 0, 0, {}, 1, safe + 2}, look);
  }
  if (style.pattern != PanelPattern::None && style.patternColor.a > 0) {
    plain(style.patternColor, corners);
    // There is no cut here, so offset carries the pattern's size. No hollow is given either, as
    // the pattern fills the middle too and must be drawn there as a shape.
    AddShape(at, inner, Grown(style.radius, -under), corners, {false, {style.patternSize, 0}, 0, 0, style.pattern, 0}, look);
  }
  if (style.glowColor.a > 0) {
    plain(style.glowColor, corners);
    // The cut is larger by its blur and moved as much farther, so that nothing glows on the other sides.
    float blur = std::max(style.glowBlur, 0.01f), length = std::max(style.glowOffset.Length(), 0.01f);
    // An offset of 0, -6 with a blur of 3 is stretched by 1.5 to 0, -9. The cut, larger by 3, then
    // ends 6 below the upper edge and leaves the glow there. The 0.01 only guards the division; an
    // offset of zero stays zero.
    Vec2 offset = style.glowOffset * ((length + blur) / length);
    AddShape(at, inner, Grown(style.radius, -under), corners, {true, offset, -blur, -blur, {}, 0, length + blur * 2 + safe + 2}, look);
  }
  // Comes last, over the rim of the filling. The cut is the same form smaller by the border's
  // width, and the middle is left out altogether.
  if (style.border > 0 && style.borderColor.a > 0) {
    plain(style.borderColor, corners);
    AddShape(at, box, style.radius, corners, {true, {}, style.border, 0, {}, 1, style.border + safe + 2}, look);
  }
}

// ---- text

void DrawBuffer::AddText(
  const Placement& at, std::span<const GlyphQuad> glyphs, const TextStyle& style, float opacity, const Material* material) {
  // Draws the whole text once in one colour. Layers run over all glyphs before the next begins, so
  // the outline of one glyph cannot cover the face of its neighbour.
  auto layer = [&](Color color, bool ownColors, Vec2 offset, float grow, float blur) {
    color.a *= opacity;
    if (color.a <= 0) return;
    uint32_t flat = color.Packed();
    bool plain = color == Color{};
    for (auto& glyph : glyphs) {
      // Nothing to draw; a width of zero would also end up as a divisor below.
      if (!glyph.page || glyph.box.width <= 0) continue;
      // Widths are told in units of the text; the field measures in texels of its page.
      float texel = glyph.box.width / (glyph.region.width * glyph.page->Width());
      // How much of the field's span one unit covers. A glyph 20 units wide from 40 texels has 0.5
      // units to a texel, and with a range of 8 this gives 1 / (0.5 * 8) = 0.25.
      float perUnit = 1 / (texel * style.fieldRange);
      Vertex* v = Quads({glyph.page, material}, Surface::Glyph, 1);
      uint32_t packed = flat;
      // With the default colour the glyph's own is taken as it is; a glyph of 0xffffffff takes the
      // layer's. The 0 is only a placeholder for the mixed case, which the next lines work out.
      if (ownColors) packed = plain || glyph.color == 0xffffffff ? (plain ? glyph.color : flat) : 0;
      if (ownColors && !plain && glyph.color != 0xffffffff) {
        auto part = [&](int shift) { return float(glyph.color >> shift & 255) / 255; };
        // Both colours are multiplied part by part, so the layer's opacity also reaches glyphs
        // with a colour of their own.
        packed = (Color{part(0), part(8), part(16), part(24)} * color).Packed();
      } else if (!ownColors && (glyph.color >> 24) != 255) {
        // Shadow and outline ignore the glyph's hue but follow its alpha, so they fade along with
        // it.
        packed = color.WithAlpha(color.a * float(glyph.color >> 24) / 255).Packed();
      }
      FillQuad(v, at, {glyph.box.x + offset.x, glyph.box.y + offset.y, glyph.box.width, glyph.box.height}, glyph.region, {0, 0, 1, 1},
        packed, Surface::Glyph, false);
      if (glyph.slant != 0) {
        // Only the upper corners move, along the text's own x axis; the foot of the glyph stays in
        // place.
        v[1].position += at.x * glyph.slant;
        v[2].position += at.x * glyph.slant;
      }
      // A share of the field in fixed point: 0.5 becomes 4096.
      auto field = [](float part) { return static_cast<int16_t>(std::clamp(part * 8192, -32767.f, 32767.f)); };
      // A wide soft shadow ends where the field does, instead of showing the glyph's cell.
      float softness = std::min(blur * perUnit, 0.24f);
      // The glyph's contour lies at 0.5, and growing lowers the edge: 1 unit at 0.25 to the unit
      // gives 0.25. The edge stays at least 0.02 above the softness, so the soft part ends before
      // the field reaches zero.
      int16_t edge = field(std::max(0.5f - grow * perUnit, softness + 0.02f)), soft = field(softness), range = Fixed(style.fieldRange);
      for (int i = 0; i < 4; ++i) {
        v[i].data[0] = edge;
        v[i].data[1] = soft;
        v[i].data[2] = range;
      }
    }
  };
  // The shadow grows by weight and outline as well, so that it belongs to the outlined glyph and
  // not just to its face.
  if (style.shadowColor.a > 0)
    layer(style.shadowColor, false, style.shadowOffset, style.weight + style.outline + style.shadowSpread, style.shadowBlur);
  if (style.outline > 0 && style.outlineColor.a > 0) layer(style.outlineColor, false, {}, style.weight + style.outline, 0);
  // The face comes last, above the other layers, and is the only one to use the glyphs' own
  // colours.
  layer(style.color, true, {}, style.weight, 0);
}

// ---- clips and masks

static DrawBuffer::Clip Bounds(const Placement& at, Rect box) {
  // Looks at all four corners, since in a turned box any of them may be the lowest or leftmost.
  // The result is upright, so a turned clip lets through its whole bounding rectangle.
  Vec3 a = at.Apply({box.x, box.y});
  DrawBuffer::Clip bounds{a, a};
  for (Vec3 p : {at.Apply({box.Right(), box.y}), at.Apply({box.x, box.Top()}), at.Apply({box.Right(), box.Top()})}) {
    bounds.low = {std::min(bounds.low.x, p.x), std::min(bounds.low.y, p.y), std::min(bounds.low.z, p.z)};
    bounds.high = {std::max(bounds.high.x, p.x), std::max(bounds.high.y, p.y), std::max(bounds.high.z, p.z)};
  }
  return bounds;
}

void DrawBuffer::PushClip(const Placement& at, Rect box, Edges fade) {
  Window next{Bounds(at, box)};
  // A reference into the list, to be used only before the push at the end, which may move it.
  auto& outer = windows[clip];
  // Fades of the outer clip go on inside the inner one, except on sides where the inner has its
  // own.
  next.gone = outer.gone;
  next.full = outer.full;
  if (fade != Edges{}) {
    Clip full =
      Bounds(at, {box.x + fade.left, box.y + fade.bottom, box.width - fade.left - fade.right, box.height - fade.top - fade.bottom});
    // Colour is gone at the window's edge and full where the fade ends: a box from 0 with a left
    // fade of 10 gets gone 0 and full 10.
    auto side = [&](float Edges::* edge, float from, float to) {
      if (fade.*edge <= 0) return;
      next.gone.*edge = from;
      next.full.*edge = to;
    };
    side(&Edges::left, next.low.x, full.low.x);
    side(&Edges::bottom, next.low.y, full.low.y);
    side(&Edges::right, next.high.x, full.high.x);
    side(&Edges::top, next.high.y, full.high.y);
  }
  // Window 0 sets no limit, so there is nothing to intersect with.
  if (clip) {
    next.low = {std::max(next.low.x, outer.low.x), std::max(next.low.y, outer.low.y), next.low.z};
    // The upper end is kept from falling below the lower: 80 to 100 within 0 to 50 becomes 80 to
    // 80, with no extent, instead of a window turned inside out.
    next.high = {
      std::max(next.low.x, std::min(next.high.x, outer.high.x)), std::max(next.low.y, std::min(next.high.y, outer.high.y)), next.high.z};
  }
  openClips.push_back(clip);
  // The index the new window is about to get. Windows are not removed by PopClip, since items
  // already recorded refer to them by index.
  clip = static_cast<uint16_t>(windows.size());
  windows.push_back(next);
}

// Needs an open clip; without a matching PushClip the stack is empty and must not be read.
void DrawBuffer::PopClip() {
  clip = openClips.back();
  openClips.pop_back();
}

// Asks only about the current clip, by the bounds of the box; without a clip the answer is yes,
// wherever the box lies. A box that merely touches the edge is not visible.
bool DrawBuffer::Visible(const Placement& at, Rect box) const {
  if (!clip) return true;
  Clip bounds = Bounds(at, box);
  auto& seen = windows[clip];
  return bounds.low.x < seen.high.x && bounds.high.x > seen.low.x && bounds.low.y < seen.high.y && bounds.high.y > seen.low.y;
}

// The calls come in order: BeginMask, the quads of the form, UseMask, the content, EndMask. The
// form is remembered as a range of items, and the split keeps its first quad from being added to
// an item before that range.
void DrawBuffer::BeginMask(bool showForm) {
  openMasks.push_back({static_cast<uint32_t>(items.size()), 0});
  stencil = showForm ? Stencil::Write : Stencil::WriteHidden;
  split = true;
}

void DrawBuffer::UseMask() {
  openMasks.back().lastItem = static_cast<uint32_t>(items.size());
  stencil = Stencil::Test;
  // Content carries a level one higher than the form around it, which also makes its first quad
  // start a new item. Nested masks count on from there.
  ++mask;
}

void DrawBuffer::EndMask() {
  auto [first, last] = openMasks.back();
  openMasks.pop_back();
  // The form once more, to take it back.
  for (uint32_t i = first; i < last; ++i) {
    // A copy, not a reference, as adding to the list may move it. The vertices are not repeated:
    // the new item points to the same ones.
    Item form = items[i];
    form.stencil = Stencil::Erase;
    // Erased at the content's level, one above that at which the form was written, so the level
    // may only go down after the loop.
    form.mask = mask;
    items.push_back(form);
  }
  --mask;
  split = true;
}

}
