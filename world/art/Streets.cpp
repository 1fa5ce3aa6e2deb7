/*
 * Paints a street in perspective straight onto a canvas: house fronts, shops, a stall, lanterns,
 * clutter, people, wires and wet ground. Places are given as a distance from the middle, a height
 * and a depth; eye.At turns them into picture points, and lens divided by depth gives the dots for
 * one unit there. Nothing is sorted by depth, so later paint covers earlier paint, and the farther
 * things have to be painted before the nearer ones. Colours pass through Weather::Seen for
 * daylight and haze, while lamplit things skip it in part or altogether. WetGround mirrors what
 * the canvas already holds, so it must come after whatever is to be reflected. The dice are drawn
 * from in a fixed order, and one draw more or less changes what follows it.
 */
#include "Streets.h"

#include "Brushwork.h"

namespace World::Art::Scenery {

// Haze grows with depth but never quite reaches the full air colour: at z equal to `clear` the
// share is 1 - 1/e, about 0.63. The alpha is put back at the end because both the product with
// `day` and the blend would change it. `clear` must not be zero.
Color Weather::Seen(Color color, float z) const { return Lerp(color * day, air, 1 - std::exp(-z / clear)).WithAlpha(color.a); }

namespace {

// A wall along the street, on which one paints.
struct Wall {
  // Canvas, side and house are held by reference, so they have to outlive the wall. PaintStall
  // therefore keeps the house it makes up in a local variable.
  Canvas& c;
  const Side& side;
  const House& house;
  // A positive value moves the plane towards the middle of the street, as for rails and awnings; a
  // negative one moves it into the house, as for the back of a shop.
  float out = 0;                               // so far it stands before the house

  // u runs along the street away from the viewer and v upwards. With side.side = -1, side.x = 4
  // and out = 0.5 the plane lies at x = -3.5; for the right side, where side.side is 1, it lies at
  // 3.5.
  Vec2 At(float u, float v) const { return side.eye.At({side.side * (side.x - out), v, house.from + u}); }
  // The corners run near bottom, far bottom, far top, near top, and v is the lower edge. The far
  // end comes out shorter in the picture, so a straight rectangle in wall units is a slanted shape
  // there.
  Points Area(float u, float v, float w, float h) const { return {At(u, v), At(u + w, v), At(u + w, v + h), At(u, v + h)}; }
  // The whole area gets the haze of the depth at u. A long strip is therefore tinted as its near
  // end is, not gradually along its length.
  Color Seen(Color color, float u = 0) const { return side.weather.Seen(color, house.from + u); }
  // This applies Weather::Seen itself. A colour that has already been through it must go to c.Fill
  // directly, or it is dimmed and hazed twice.
  void Fill(float u, float v, float w, float h, Color color) const { c.Fill(Area(u, v, w, h), Seen(color, u)); }
  // A light of its own, from above down.
  void Lit(float u, float v, float w, float h, Color high, Color low) const {
    // Light takes on a fixed fifth of the air colour, whatever the distance and the time of day,
    // so lit panes still stand out far down the street where the walls fade.
    c.Fill(Area(u, v, w, h),
      Brush::Line(At(u, v + h), At(u, v), {{0, Lerp(high, side.weather.air, 0.2f)}, {1, Lerp(low, side.weather.air, 0.2f)}}));
  }
  // Written so that it can be read from the street; wide, since one sees it from the side.
  void Write(const std::string& text, float u, float v, float w, float size, Color color) const {
    constexpr float drawn = 64;                // fine enough for its curves
    auto letters = Canvas::Letters(text, drawn);
    // Finds the right end of the text as drawn, in the dots of the drawing size. It stays 0 for a
    // text without outlines, which is why the division below uses at least 1.
    float wide = 0;
    for (auto& letter : letters)
      for (auto& line : letter) wide = std::max(wide, CornersOf(line).last.x);
    // Letters are stretched to 1.7 times their normal width unless that would fill more than 86%
    // of the area; then they shrink to fit. With size 0.48, w = 4 and wide = 128, the limits are
    // 0.01275 and 0.0269, so the text becomes 1.63 long and starts at 1.18, in the middle.
    float scale = std::min(size * 1.7f / drawn, w * 0.86f / std::max(wide, 1.f)), start = (w - wide * scale) / 2;
    for (auto& letter : letters) {
      for (auto& line : letter) {
        for (auto& p : line) {
          float along = start + p.x * scale;
          // On the left wall, going away from the viewer means going right in the picture, so the
          // text starts at the near end. On the right wall it must start at the far end, or it
          // would read backwards. The height follows `scale` once that falls below the normal
          // size, so squeezed text gets lower too. Letters have y downwards, hence the minus.
          p = At(u + (side.side < 0 ? along : w - along), v - p.y * std::min(size / drawn, scale));
        }
      }
      c.Fill(letter, color);
    }
  }
};

// The frame is painted first and larger by 0.08 on all sides, then the pane over it, then the
// middle bar and the sill.
void window(const Wall& wall, Random& dice, float u, float v, float w, float h) {
  // With lamps at 1, about 55 of 100 windows are lit. A dark window takes just this one draw, a
  // lit one takes three or four more, so changing the lamps also changes what the same dice give
  // to the rest of the house.
  bool lit = dice.Value() < wall.side.weather.lamps * 0.55f;
  Color frame = Tone(wall.house.wall, 0.35f);
  wall.Fill(u - 0.08f, v - 0.08f, w + 0.16f, h + 0.16f, frame);
  if (lit) {
    Color warm = dice.Value() < 0.75f ? Rgb(0xFFDA92) : Rgb(0xD8F0FF);
    wall.Lit(u, v, w, h, Tone(warm, 0.4f), Lerp(warm, Rgb(0xE88A58), 0.4f));
    // A half transparent curtain hangs at the near edge; it covers between 12% and 34% of the
    // pane.
    wall.c.Fill(wall.Area(u, v, w * dice.Range(0.12f, 0.34f), h), Rgb(0xFFF3D8, 0.5f));
    if (dice.Value() < 0.5f) wall.c.Fill(wall.Area(u + w * 0.55f, v, w * 0.2f, h * dice.Range(0.2f, 0.5f)), Rgb(0x7A4A5C, 0.6f));
  } else {
    // A dark pane shows 40% of the air colour, so that it seems to mirror the sky. The wall colour
    // has had its haze by then, so the fill goes to the canvas directly.
    Color glass = Lerp(wall.side.weather.air, wall.Seen(Rgb(0x4A5C8C), u), 0.6f);
    wall.c.Fill(wall.Area(u, v, w, h),
      Brush::Line(wall.At(u, v + h), wall.At(u + w, v), {{0, Tone(glass, 0.35f)}, {0.45f, glass}, {1, Tone(glass, -0.3f)}}));
  }
  wall.Fill(u + w * 0.48f, v, w * 0.05f, h, frame);
  wall.Fill(u - 0.14f, v - 0.16f, w + 0.28f, 0.1f, Tone(wall.house.wall, 0.5f));
}

void balcony(const Wall& wall, float u, float v, float w) {
  // The rail is a second wall plane half a unit before the house. Since it is nearer to the middle
  // of the street, it shifts against the windows as perspective demands, and it has to be painted
  // after them.
  Wall rail{wall.c, wall.side, wall.house, 0.5f};
  Color metal = Tone(wall.house.wall, -0.35f);
  rail.Fill(u, v - 0.12f, w, 0.12f, metal);
  for (float x = 0; x <= w; x += 0.16f) rail.Fill(u + x, v, 0.035f, 0.85f, metal);
  rail.Fill(u, v + 0.85f, w, 0.07f, Tone(metal, 0.3f));
}

// Those who sit behind the pane, each with a cup.
void guests(const Wall& seat, Random& dice, float u, float w, const std::function<Color(Color)>& inside) {
  const uint32_t coats[]{0xE8DCC8, 0x5A78A8, 0xC8586C, 0x7A9A68, 0xE0A858}, hairs[]{0x4A2E38, 0x7A4A38, 0x2E2840, 0xA87048};
  // Runs from the far end to the near one, so that a nearer guest covers the one behind. The gaps
  // are at least 0.95, while a figure with its table is 0.66 wide.
  for (float x = w - 0.5f; x > 0.4f; x -= dice.Range(0.95f, 1.5f)) {
    float size = seat.side.eye.lens / (seat.house.from + u + x);
    // The second number given to Range has to match the length of the table, as the index goes
    // straight into the array. Change both together when a colour is added.
    Color coat = Rgb(coats[dice.Range(int64_t{0}, int64_t{5})]), hair = Rgb(hairs[dice.Range(int64_t{0}, int64_t{4})]);
    // From here on the shapes are given in street units around a point 0.78 above the floor, with
    // y downwards. They face the viewer flat and are not slanted with the wall.
    auto placed = seat.c.Place(seat.At(u + x, 0.78f), size, 0, dice.Value() < 0.5f);
    seat.c.Fill(Closed({{-0.2f, 0.1f, true}, {-0.19f, -0.2f}, {-0.07f, -0.36f}, {0.07f, -0.36f}, {0.18f, -0.2f}, {0.2f, 0.1f, true}}),
      Brush::Down(-0.36f, 0.1f, {{0, inside(Tone(coat, 0.15f))}, {1, inside(Tone(coat, -0.35f))}}));
    seat.c.Fill(Ellipse({0.02f, -0.49f}, 0.1f, 0.125f), inside(Rgb(0xFFDCC0)));
    seat.c.Ink(Curve({{0.035f, -0.5f}, {0.06f, -0.485f}, {0.085f, -0.5f}}), 0.013f, inside(Rgb(0x6A3A3C)), 0.4f, 0.4f);
    seat.c.Fill(Ellipse({0.05f, -0.455f}, 0.025f, 0.014f), inside(Rgb(0xFFA898)));
    seat.c.Ink(Curve({{0.07f, -0.425f}, {0.09f, -0.417f}, {0.105f, -0.43f}}), 0.01f, inside(Rgb(0xC0605C)), 0.4f, 0.4f);
    // The hair comes after the face and leaves its front open, so the order of these fills gives
    // the head its shape.
    seat.c.Fill(Closed({{0.12f, -0.54f, true}, {0.06f, -0.65f}, {-0.07f, -0.65f}, {-0.14f, -0.5f}, {-0.12f, -0.3f}, {-0.03f, -0.34f, true},
                  {-0.03f, -0.5f}, {0.03f, -0.57f}}),
      Brush::Down(-0.65f, -0.3f, {{0, inside(Tone(hair, 0.3f))}, {0.5f, inside(hair)}}));
    seat.c.Fill(Box(0.16f, -0.05f, 0.09f, 0.09f, 0.02f), inside(Rgb(0xFFFFFF)));
    seat.c.Fill(Box(-0.3f, 0.04f, 0.66f, 0.05f, 0.02f), inside(Rgb(0xE8B078)));
  }
}

void bouquets(const Wall& stand, Random& dice, float u, float w, const std::function<Color(Color)>& inside) {
  const uint32_t blooms[]{0xFF6F8C, 0xFFD85A, 0xFFFFFF, 0xB88CF0, 0xFF9A5A};
  for (float x = w - 0.25f; x > 0.1f; x -= 0.42f) {
    float size = stand.side.eye.lens / (stand.house.from + u + x);
    Color bloom = Rgb(blooms[dice.Range(int64_t{0}, int64_t{5})]);
    auto placed = stand.c.Place(stand.At(u + x, 0.5f), size);
    stand.c.Fill(quad({-0.15f, -0.3f}, {0.15f, -0.3f}, {0.12f, 0.02f}, {-0.12f, 0.02f}),
      Brush::Line({-0.15f, 0}, {0.15f, 0}, {{0, inside(Rgb(0xD8E4E8))}, {1, inside(Rgb(0x7A8A98))}}));
    // The first ten dabs are leaves and the other sixteen blossoms, so the blossoms lie on top.
    // All of them keep above -0.3, the rim of the vase.
    for (int i = 0; i < 26; i++) {
      Vec2 p{dice.Range(-0.24f, 0.24f), dice.Range(-0.8f, -0.3f)};
      Color color = i < 10 ? Rgb(0x4A8A50) : bloom;
      stand.c.Fill(Ellipse(p, 0.065f, 0.055f), inside(Tone(color, dice.Range(-0.25f, 0.35f))));
    }
  }
}

// One looks into the shop: lamps, a counter, shelves along its far wall.
void shopWindow(const Wall& wall, Random& dice, float u, float w) {
  // Even with the lamps off the inside keeps 30% of its own light, so the shop never looks like a
  // black hole. `size` is taken once, at the middle of the window, and serves for the lamps above
  // the counter.
  float lamps = wall.side.weather.lamps, lit = 0.3f + 0.7f * lamps, size = wall.side.eye.lens / (wall.house.from + u + w / 2);
  constexpr float foot = 0.5f, top = 2.45f;
  Color air = wall.side.weather.air, cloth = wall.house.cloth;
  float far = 1 - std::exp(-wall.house.from / wall.side.weather.clear);
  // Blends two views of one colour: dimmed and hazed like the street, and lit by lamps with just
  // 70% of the haze. With lamps at 1 the second one remains alone. The colour's own alpha is kept,
  // which the blends would otherwise change.
  auto inside = [&](
                  Color color) { return Lerp(wall.Seen(color * Rgb(0xB0A0A8), u), Lerp(color, air, far * 0.7f), lit).WithAlpha(color.a); };
  {
    // Until this block ends, painting stays within the pane. What follows relies on it, since the
    // back wall, shelves and counter are made much longer than the window.
    auto clip = wall.c.Clip(wall.Area(u, 0, w, top));
    Wall back{wall.c, wall.side, wall.house, -1.9f}, counter{wall.c, wall.side, wall.house, -0.8f};
    wall.c.Fill(wall.Area(u, 0, w, top),
      Brush::Line(wall.At(u, top), wall.At(u, 0), {{0, inside(Rgb(0xFFE2A0))}, {0.5f, inside(Rgb(0xE89A54))}, {1, inside(Rgb(0x8A4A40))}}));
    Color paper = Lerp(Rgb(0xF0B468), cloth, 0.22f);
    // Through the window one sees a farther stretch of the back wall, so it has to reach well
    // beyond the far edge. With side.x = 4, the sight line through the pane at depth 10 meets the
    // wall 1.9 behind it at depth 10 * 5.9 / 4 = 14.75.
    wall.c.Fill(back.Area(u - 3, 0.2f, w + 10, 2.2f),
      Brush::Line(
        back.At(u, 2.4f), back.At(u, 0.3f), {{0, inside(Tone(paper, 0.35f))}, {0.45f, inside(paper)}, {1, inside(Tone(paper, -0.5f))}}));
    const uint32_t goods[]{0xC8483C, 0xE8A83A, 0x5A8C50, 0x3A6C98, 0xFFF0D0, 0x985080, 0x6A3A34};
    for (float shelf : {1.05f, 1.5f, 1.95f}) {
      back.c.Fill(back.Area(u - 3, shelf - 0.05f, w + 10, 0.05f), inside(Rgb(0x6A3428)));
      for (float x = -2.6f; x < w + 6;) {
        // Width and height are drawn before it is decided whether the thing is there, because a
        // gap needs the width as well. About a quarter of the places stay empty.
        float wide = dice.Range(0.08f, 0.3f), tall = dice.Range(0.12f, 0.32f);
        if (dice.Value() < 0.75f)
          back.c.Fill(
            back.Area(u + x, shelf, wide, tall), inside(Lerp(Rgb(goods[dice.Range(int64_t{0}, int64_t{7})]), Rgb(0xD88848), 0.35f)));
        x += wide + dice.Range(0.02f, 0.2f);
      }
    }
    counter.c.Fill(counter.Area(u + w * 0.2f, 0, w * 1.2f, 1),
      Brush::Line(counter.At(u, 1), counter.At(u, 0.2f), {{0, inside(Rgb(0xB0643C))}, {1, inside(Rgb(0x502838))}}));
    counter.c.Fill(counter.Area(u + w * 0.2f, 0.97f, w * 1.2f, 0.06f), inside(Rgb(0xFFD8A0)));
    for (float x = 0.5f; x < w; x += 1.15f) {
      Vec2 p = counter.At(u + x, 2.02f);
      counter.c.Stroke({p, counter.At(u + x, 2.6f)}, 0.02f * size, inside(Rgb(0x5A3038)));
      // With no lamps the glow is left out, but the bulb and its cord are still painted.
      if (lamps > 0) counter.c.Glow(p, 0.62f * size, 0.62f * size, Rgb(0xFFD890, 0.8f * lamps), Blend::Screen);
      counter.c.Fill(Ellipse(p, 0.1f * size, 0.085f * size), inside(Rgb(0xFFFCEA)));
    }
    auto& sign = wall.house.sign;
    // The sign decides who is inside, and it has to match to the letter; other shops show just
    // shelves and counter. The guests sit 0.4 behind the pane and the counter stands at 0.8, so
    // they must be painted after it.
    if (sign == "カフェ" || sign == "喫茶" || sign == "ラーメン") guests({wall.c, wall.side, wall.house, -0.4f}, dice, u, w, inside);
    if (sign == "花") bouquets({wall.c, wall.side, wall.house, -0.3f}, dice, u, w, inside);
    // The street gleams in the glass.
    wall.c.Fill({wall.At(u + w * 0.16f, top), wall.At(u + w * 0.4f, top), wall.At(u + w * 0.2f, 0), wall.At(u, 0)},
      Lerp(air, Rgb(0xFFFFFF), 0.4f).WithAlpha(0.16f));
  }
  // The clip has ended here, so the frame may lie over the edges of the glass and cover them.
  Color frame = Tone(cloth, -0.62f), edge = Tone(cloth, -0.2f);
  wall.Fill(u, 0, w, foot, frame);
  wall.Fill(u + 0.12f, 0.1f, w - 0.24f, foot - 0.22f, Tone(frame, 0.12f));
  wall.Fill(u, foot - 0.03f, w, 0.06f, edge);
  // Panes are about 1.3 wide, and there are at least two. A window 4 wide gets 4 / 1.3 = 3.08, so
  // three panes and four posts, since the loop counts both ends.
  int panes = std::max(2, (int)std::lround(w / 1.3f));
  for (int i = panes; i >= 0; i--) {
    wall.Fill(u + w * i / panes - 0.045f, 0, 0.09f, top, frame);
    wall.Fill(u + w * i / panes - 0.045f, foot, 0.025f, top - foot, edge);
  }
  wall.Fill(u, 2, w, 0.06f, frame);
}

void shutter(const Wall& wall, float u, float w) {
  Color metal = Lerp(Rgb(0xA8A4BC), wall.house.cloth, 0.2f);
  wall.Fill(u, 0, w, 2.6f, metal);
  for (float v = 0.1f; v < 2.5f; v += 0.13f) wall.Fill(u, v, w, 0.05f, Tone(metal, -0.25f));
}

void awning(const Wall& wall, float u, float w) {
  // The cloth runs from the wall at height 3 down to a rim 0.95 before it at 2.5. Two planes of
  // the same house give the slope.
  Wall rim{wall.c, wall.side, wall.house, 0.95f};
  // A stripe is about 0.34 wide, so a width of 4 gives 12 stripes. They are painted from far to
  // near, and number 0 at the near end always has the shop's own colour.
  int stripes = std::max(4, (int)std::lround(w / 0.34f));
  float lamps = wall.side.weather.lamps;
  for (int i = stripes - 1; i >= 0; i--) {
    float a = u + w * i / stripes, b = u + w * (i + 1) / stripes;
    Color cloth = i % 2 ? Rgb(0xFFF6E8) : wall.house.cloth, high = wall.Seen(cloth, a);
    // Light from the shop warms the cloth from below, so it tints the lower edge and the flap but
    // not the top.
    Color low = Lerp(high, Lerp(cloth, Rgb(0xFFC07A), 0.35f), 0.7f * lamps);
    wall.c.Fill(
      {wall.At(a, 3), wall.At(b, 3), rim.At(b, 2.5f), rim.At(a, 2.5f)}, Brush::Line(wall.At(a, 3), rim.At(a, 2.5f), {{0, high}, {1, low}}));
    wall.c.Fill({rim.At(a, 2.5f), rim.At(b, 2.5f), rim.At(b, 2.3f), rim.At((a + b) / 2, 2.22f), rim.At(a, 2.3f)}, Tone(low, -0.16f));
  }
}

// A soft heap along an edge.
void snowOn(const Wall& wall, Random& dice, float u, float w, float v, float high) {
  Points heap{wall.At(u, v - 0.03f)};
  // One draw shifts the noise for the whole heap, so two edges of the same length do not carry the
  // same snow.
  float shift = dice.Range(0.f, 50.f);
  // The upper edge goes from near to far and the next loop comes back along the lower one, which
  // closes the outline. The height is capped at `high`, and the first and last points get 0.4 of
  // theirs so that the heap ends softly.
  for (int i = 0; i <= 16; i++)
    heap.push_back(wall.At(u + w * i / 16, v + high * std::min(1.f, 0.5f + 0.8f * Noise(i * 0.7f + shift, 3)) * (i % 16 ? 1.f : 0.4f)));
  for (int i = 16; i >= 0; i--) heap.push_back(wall.At(u + w * i / 16, v - 0.03f - 0.16f * high * Noise(i * 1.3f, shift)));
  Color snow = Lerp(wall.side.weather.Seen(Rgb(0xFFFFFF), wall.house.from), Rgb(0xFFFFFF), 0.45f);
  wall.c.Fill(heap, Brush::Line(wall.At(u, v + high), wall.At(u, v), {{0, snow}, {1, Lerp(snow, Rgb(0x8A9CE0), 0.5f)}}));
}

// Stands out into the street, so that one reads it from afar.
void hangingSign(const Wall& wall, const std::string& text, float u, float low) {
  auto& eye = wall.side.eye;
  float z = wall.house.from + u, scale = eye.lens / z, lamps = wall.side.weather.lamps;
  // Counts three bytes to a letter, which holds for kana and kanji in UTF-8. ラーメン has 12 bytes, so
  // 4 letters and a board 0.5 * 4 + 0.3 = 2.3 tall. Other text would be cut in the middle of
  // letters or several at a time.
  int letters = (int)text.size() / 3;
  float tall = 0.5f * letters + 0.3f, wide = 0.66f;
  float inner = wall.side.side * (wall.side.x - 0.12f), outer = wall.side.side * (wall.side.x - 0.12f - wide);
  // The board faces the viewer, and its box starts at the left edge, which is the wall end on the
  // left side and the street end on the right. For side.x = 4 that is -3.88 or 3.22.
  Vec2 a = eye.At({std::min(inner, outer), low + tall, z});
  auto board = Box(a.x, a.y, wide * scale, tall * scale, 0.08f * scale);
  Vec2 middle = a + Vec2{wide, tall} * (scale / 2);
  Color ink = wall.house.cloth;
  if (lamps > 0) wall.c.Glow(middle, wide * scale * 1.9f, tall * scale * 1.1f, ink.WithAlpha(0.5f * lamps), Blend::Screen);
  // Its thickness, then its face.
  wall.c.Fill(Move(board, {-wall.side.side * -0.05f * scale, 0}), wall.Seen(Tone(ink, -0.6f), u));
  // Any lamplight at all switches the board from white with coloured letters to coloured with
  // white letters. Lit colours get no haze, so the sign can be read from afar.
  Color face = lamps > 0 ? Tone(ink, -0.12f) : wall.Seen(Rgb(0xFFF8EA), u);
  wall.c.Fill(board, Brush::Down(a.y, a.y + tall * scale, {{0, Tone(face, 0.2f)}, {1, face}}));
  wall.c.Outline(board, 0.045f * scale, lamps > 0 ? Tone(ink, 0.65f) : wall.Seen(ink, u));
  // One letter stands below the other, 0.5 apart, each cut out as its three bytes.
  for (int k = 0; k < letters; k++)
    wall.c.Text(text.substr(k * 3, 3), {middle.x, a.y + (0.15f + 0.5f * (k + 0.86f)) * scale}, 0.46f * scale,
      lamps > 0 ? Rgb(0xFFFFFF) : wall.Seen(Tone(ink, -0.2f), u));
}

}

// Builds the house from the back outwards: gable, front, windows, balconies, pipe, cornice, then
// the shop with its board, awning and hanging sign. The gable and the front cover whatever lies
// behind them, so the farther houses must be painted first.
void PaintHouse(Canvas& c, Random& dice, const Side& side, const House& house) {
  Wall wall{c, side, house};
  float w = house.width, h = house.height, lamps = side.weather.lamps;
  // The gable that looks towards us, where the next house is lower or stands back.
  float x = side.side * side.x, deep = side.side * (side.x + 7);
  Color gable = side.weather.Seen(Tone(house.wall, -0.28f), house.from);
  c.Fill({side.eye.At({x, 0, house.from}), side.eye.At({x, h, house.from}), side.eye.At({deep, h, house.from}),
           side.eye.At({deep, 0, house.from})},
    gable);
  Color stone = wall.Seen(house.wall, w * 0.5f);
  c.Fill(wall.Area(0, 0, w, h),
    Brush::Line(wall.At(0, h), wall.At(0, 1.5f), {{0, stone}, {0.5f, stone}, {1, Lerp(stone, Rgb(0xFFA86A), 0.42f * lamps)}}));
  // `stone` has had its haze already, so these lines are filled on the canvas directly and not
  // through wall.Fill.
  for (float v = 3.3f; v < h; v += 0.24f) c.Fill(wall.Area(0, v, w, 0.02f), Tone(stone, -0.22f).WithAlpha(0.5f));
  // A floor is added while a window fits under the roof. With h = 9.5 there are rows at 4 and 6.7,
  // but not at 9.4; a house of 5.5 or less gets none.
  for (float v = 4; v + 1.5f < h; v += 2.7f) {
    int count = std::max(1, (int)(w / 1.9f));
    // Windows sit in the middle of equal parts of the front: a width of 6 gives three, centred at
    // 1, 3 and 5, and 0.55 is half a window. The balcony comes after the row so that its rail
    // covers the panes.
    for (int i = count - 1; i >= 0; i--) window(wall, dice, w * (i + 0.5f) / count - 0.55f, v, 1.1f, 1.35f);
    if (dice.Value() < 0.45f) balcony(wall, 0.3f, v - 0.2f, w - 0.6f);
  }
  // A pipe comes down beside the windows.
  Wall pipe{c, side, house, 0.1f};
  // The pipe ends at h - 0.2, where the cornice painted afterwards hides its top. This needs a
  // house higher than 3.9.
  pipe.Fill(w - 0.2f, 3.7f, 0.1f, h - 3.9f, Tone(house.wall, -0.3f));
  pipe.Fill(w - 0.2f, 3.7f, 0.03f, h - 3.9f, Tone(house.wall, 0.4f));
  Wall cornice{c, side, house, 0.22f};
  cornice.Fill(-0.1f, h - 0.25f, w + 0.2f, 0.32f, Tone(house.wall, 0.3f));
  cornice.Fill(-0.1f, h - 0.31f, w + 0.2f, 0.07f, Tone(house.wall, -0.4f));
  if (side.weather.isSnowy) snowOn(wall, dice, -0.1f, w + 0.2f, h + 0.06f, 0.3f);
  if (!house.isShop) return;
  if (lamps > 0)
    c.Glow(wall.At(w / 2, 1.6f), side.eye.lens / (house.from + w / 2) * 3, side.eye.lens / (house.from + w / 2) * 2.6f,
      Rgb(0xFFB060, 0.4f * lamps), Blend::Screen);
  // Shops that begin within 9 units are always open, because one looks into them closely. The
  // depth is tested first, so for those no number is drawn from the dice.
  if (house.from > 9 && dice.Value() < 0.3f) shutter(wall, 0.4f, w - 0.8f);
  else shopWindow(wall, dice, 0.3f, w - 0.6f);
  Wall board{c, side, house, 0.12f};
  board.Fill(0.2f, 3.02f, w - 0.4f, 0.66f, Tone(house.cloth, -0.45f));
  board.Fill(0.2f, 3.66f, w - 0.4f, 0.06f, Tone(house.cloth, 0.3f));
  board.Write(house.sign, 0.2f, 3.17f, w - 0.4f, 0.48f, Lerp(wall.Seen(Rgb(0xFFF8E8), 2), Rgb(0xFFF6DC), lamps));
  // The awning stands farther out than the board and its top touches the board's lower edge, so it
  // is painted after it, and the hanging sign after both.
  awning(wall, 0.15f, w - 0.3f);
  // The heap lies on the slope of the awning: half a unit out, the cloth has fallen from 3 to
  // about 2.74, just under the 2.78 given here.
  if (side.weather.isSnowy) snowOn({c, side, house, 0.5f}, dice, 0.15f, w - 0.3f, 2.78f, 0.2f);
  hangingSign(wall, house.sign, 0.5f, 4.1f);
}

void PaintStall(Canvas& c, Random& dice, const Side& side, float from, float width, Color cloth, const std::string& sign) {
  // A stall is treated as a low house, so that Wall can place its parts. Its colours go to the
  // canvas without Weather::Seen, so it glows alike in any weather and at any hour.
  House frame{from, width, 2.6f, Rgb(0xC89A70), cloth, sign};
  Wall wall{c, side, frame}, back{c, side, frame, -1.5f}, roof{c, side, frame, 0.55f};
  float size = side.eye.lens / (from + width / 2), w = width;
  c.Glow(wall.At(w / 2, 1.5f), 2.6f * size, 2 * size, Rgb(0xFFA850, 0.5f), Blend::Screen);
  {
    // Keeps the back wall and its masks within the opening between counter and roof. Both run past
    // the ends of the stall, since one looks in at a slant.
    auto clip = c.Clip(wall.Area(0, 0.9f, w, 1.5f));
    c.Fill(wall.Area(0, 0, w, 2.5f),
      Brush::Line(wall.At(0, 2.4f), wall.At(0, 0.9f), {{0, Rgb(0xFFD27E)}, {0.6f, Rgb(0xE08A40)}, {1, Rgb(0x8A4434)}}));
    c.Fill(back.Area(-2, 0, w + 4, 2.3f),
      Brush::Line(back.At(0, 2.3f), back.At(0, 0.8f), {{0, Rgb(0xFFC46C)}, {1, Lerp(cloth, Rgb(0xA85430), 0.65f)}}));
    // Masks of foxes and cats hang along the back.
    const uint32_t masks[]{0xFFFFFF, 0xFF8FA0, 0xFFD24A, 0x7AC8E8, 0xFFF4E0, 0xA8D870};
    // One size, taken at the middle of the stall, serves for all masks, whatever their depth. The
    // face below is drawn in units of 0.145.
    float r = side.eye.lens / (from + w / 2) * 0.145f;
    for (float v : {1.93f, 1.48f}) {
      for (float u = -3.2f; u < w + 3.2f; u += 0.46f) {
        auto placed = c.Place(back.At(u, v), r);
        Color mask = Lerp(Rgb(masks[dice.Range(int64_t{0}, int64_t{6})]), Rgb(0xFFB868), 0.22f), paint = Rgb(0xC8403C);
        auto face = Closed({{-0.72f, -1.25f, true}, {-0.2f, -0.75f}, {0.2f, -0.75f}, {0.72f, -1.25f, true}, {0.82f, -0.2f}, {0.45f, 0.6f},
          {0, 0.95f}, {-0.45f, 0.6f}, {-0.82f, -0.2f}});
        c.Fill(Move(face, {0.2f, 0.18f}), Rgb(0x8A4428, 0.55f));
        c.Fill(face, Brush::Line({-0.8f, -1}, {0.7f, 0.9f}, {{0, Tone(mask, 0.45f)}, {0.5f, mask}, {1, Tone(mask, -0.2f)}}));
        // The sign of `eye` mirrors the eye, cheek and ear, so one pass makes each half of the
        // face.
        for (float eye : {-0.36f, 0.36f}) {
          c.Fill(Ellipse({eye, -0.05f}, 0.2f, 0.07f, eye * 60), Rgb(0x3A2030));
          c.Fill(Ellipse({eye * 1.5f, 0.25f}, 0.13f, 0.06f), paint);
          c.Fill({{eye * 1.85f, -1}, {eye * 1.2f, -0.7f}, {eye * 1.9f, -0.55f}}, paint);
        }
        c.Fill(Ellipse({0, 0.55f}, 0.1f, 0.07f), Rgb(0x3A2030));
      }
    }
    for (float u = 0.35f; u < w; u += 0.8f) {
      c.Glow(wall.At(u, 2.1f), 0.42f * size, 0.42f * size, Rgb(0xFFE0A0, 0.6f), Blend::Screen);
      c.Fill(Ellipse(wall.At(u, 2.1f), 0.07f * size, 0.08f * size), Rgb(0xFFFFF4));
    }
  }
  // The counter with its cloth, and sweets in rows on it.
  c.Fill(wall.Area(0, 0, w, 0.95f), Brush::Line(wall.At(0, 0.95f), wall.At(0, 0), {{0, cloth}, {1, Tone(cloth, -0.6f)}}));
  for (float u = 0; u < w; u += 0.3f) c.Fill(wall.Area(u, 0.1f, 0.03f, 0.8f), Tone(cloth, -0.4f).WithAlpha(0.5f));
  wall.Write(sign, 0, 0.3f, w, 0.4f, Rgb(0xFFF4DC));
  c.Fill(wall.Area(-0.05f, 0.93f, w + 0.1f, 0.07f), Rgb(0xFFE4B4));
  // From far to near, with a size for each depth, so that nearer sweets overlap the farther ones.
  // The stick goes first and the sweet hides its lower end.
  for (float u = w - 0.16f; u > 0.1f; u -= 0.19f) {
    Vec2 p = wall.At(u, 1.1f);
    float r = side.eye.lens / (from + u) * 0.075f;
    Color sweet = Turn(cloth, dice.Value() < 0.5f ? 0 : 40);
    c.Stroke({p, p - Vec2{0, r * 3}}, r * 0.2f, Rgb(0xFFE9C0));
    c.Fill(Ellipse(p, r, r),
      Brush::Round(p - Vec2{r * 0.3f, r * 0.4f}, r * 1.4f, {{0, Rgb(0xFFF4E0)}, {0.3f, Tone(sweet, 0.1f)}, {1, Tone(sweet, -0.4f)}}));
  }
  for (float u : {w, 0.f}) c.Fill(wall.Area(u - 0.04f, 0, 0.08f, 2.5f), Rgb(0x6A3C40));
  // Unlike the awning this has no least number: a stall narrower than 0.2 gets no stripes, and the
  // loop then does not run, so nothing is divided by zero.
  int stripes = (int)std::lround(w / 0.4f);
  for (int i = stripes - 1; i >= 0; i--) {
    float a = w * i / stripes, b = w * (i + 1) / stripes;
    Color stripe = i % 2 ? Rgb(0xFFF0DC) : cloth, dark = Lerp(stripe, Rgb(0x3A2C6C), 0.45f);
    // The roof falls from 3.3 at the back wall to 2.55 at a rim 0.55 before the counter. It is
    // painted last, as it covers the tops of the posts.
    c.Fill({back.At(a, 3.3f), back.At(b, 3.3f), roof.At(b, 2.55f), roof.At(a, 2.55f)},
      Brush::Line(back.At(a, 3.3f), roof.At(a, 2.55f), {{0, Lerp(stripe, Rgb(0x2A2460), 0.65f)}, {1, dark}}));
    c.Fill({roof.At(a, 2.55f), roof.At(b, 2.55f), roof.At(b, 2.3f), roof.At((a + b) / 2, 2.2f), roof.At(a, 2.3f)},
      Lerp(stripe, Rgb(0xFFB868), 0.3f));
  }
}

void PaintLanterns(Canvas& c, const Side& side, float first, float last, float high, Color color) {
  float x = side.side * side.x;
  Points rope;
  // The small margin keeps the last point of the rope when adding up steps of 0.25 ends a hair
  // below `first`. The sine lets it rise and fall by 0.05.
  for (float z = last; z >= first - 0.01f; z -= 0.25f) rope.push_back(side.eye.At({x, high + 0.3f - 0.05f * std::sin(z * 3.5f), z}));
  c.Stroke(rope, 1.4f, Rgb(0x2A2040));
  // Lanterns hang 0.9 apart, counted from the far end, so the nearest one may hang somewhat behind
  // `first`. Depths must stay above zero, since the size is divided by them.
  for (float z = last; z >= first; z -= 0.9f) {
    float size = side.eye.lens / z;
    Vec2 p = side.eye.At({x, high, z});
    c.Glow(p, 0.62f * size, 0.66f * size, color.WithAlpha(0.5f), Blend::Screen);
    c.Fill(Ellipse(p, 0.17f * size, 0.22f * size),
      Brush::Round(p + Vec2{0, 0.03f * size}, 0.25f * size, {{0, Rgb(0xFFF8D0)}, {0.45f, Tone(color, 0.3f)}, {1, Tone(color, -0.2f)}}));
    for (int k = -2; k <= 2; k++) {
      // Shortens the ribs towards top and bottom so that they stay on the paper: at k = 2 it is
      // 0.17 * sqrt(0.6) = 0.13, where the lantern itself is about 0.137 wide to each side.
      float half = 0.17f * std::sqrt(1 - k * k * 0.1f);
      c.Stroke(Curve({{p.x - half * size, p.y + k * 0.065f * size}, {p.x, p.y + (k * 0.065f + 0.014f) * size},
                 {p.x + half * size, p.y + k * 0.065f * size}}),
        std::max(0.5f, 0.009f * size), Tone(color, -0.4f).WithAlpha(0.6f));
    }
    for (float end : {-0.22f, 0.19f}) c.Fill(Box(p.x - 0.09f * size, p.y + end * size, 0.18f * size, 0.04f * size), Rgb(0x3A2438));
  }
}

namespace {

void flowerPot(Canvas& c, Random& dice, const Side& side, float x, float z, float tall) {
  float size = side.eye.lens / z;
  Vec2 foot = side.eye.At({x, 0, z});
  CastShadow(c, foot, 0.34f * size, 0.09f * size, Rgb(0x403068, 0.8f));
  const uint32_t clays[]{0xC8785A, 0xE8E0D8, 0x5A78A0, 0xB89A6A};
  Color clay = side.weather.Seen(Rgb(clays[dice.Range(int64_t{0}, int64_t{4})]), z),
        lamp = Lerp(clay, Rgb(0xFFC080), 0.4f * side.weather.lamps);
  auto sides = side.side < 0 ? std::pair{lamp, Tone(clay, -0.3f)} : std::pair{Tone(clay, -0.3f), lamp};
  if (side.side < 0) std::swap(sides.first, sides.second);
  c.Fill(quad(foot + Vec2{-0.19f, -0.34f} * size, foot + Vec2{0.19f, -0.34f} * size, foot + Vec2{0.14f, 0.02f} * size,
           foot + Vec2{-0.14f, 0.02f} * size),
    Brush::Line(foot - Vec2{0.19f * size, 0}, foot + Vec2{0.19f * size, 0}, {{0, sides.second}, {1, sides.first}}));
  Color leaf = side.weather.Seen(Rgb(0x4FA050), z), lit = Lerp(Tone(leaf, 0.3f), Rgb(0xFFE0A0), 0.35f * side.weather.lamps);
  // The crown is centred half its height above 0.3, so with tall = 0.6 it reaches from 0.3 to 0.9
  // and dips a little behind the rim of the pot, which is 0.34 high.
  Vec2 from{side.side * 0.8f, -0.4f}, crown = foot - Vec2{0, (0.3f + tall * 0.5f) * size};
  Crown(c, dice, crown, 0.3f * size, tall * 0.5f * size,
    {{Tone(leaf, -0.6f), Tone(leaf, -0.25f), leaf, lit}, std::max(2.5f, 0.075f * size)}, from, 0.6f);
  const uint32_t blooms[]{0xFF6F91, 0xFFD85A, 0xFFFFFF, 0xB890FF};
  Color bloom = Lerp(side.weather.Seen(Rgb(blooms[dice.Range(int64_t{0}, int64_t{4})]), z), Rgb(0xFFF0D0), 0.3f * side.weather.lamps);
  Dabs dabs(c);
  for (int i = 0; i < 16; i++)
    dabs.Dot(crown + Vec2{dice.Range(-0.28f, 0.28f), dice.Range(-0.5f, 0.4f) * tall} * size, 0.028f * size, bloom);
}

void board(Canvas& c, Random& dice, const Side& side, float x, float z) {
  float size = side.eye.lens / z;
  Vec2 foot = side.eye.At({x, 0, z});
  CastShadow(c, foot + Vec2{0.1f * size, 0}, 0.5f * size, 0.1f * size, Rgb(0x403068, 0.8f));
  Color wood = side.weather.Seen(Rgb(0xB07848), z), slate = side.weather.Seen(Rgb(0x3A5A54), z);
  // Measures from the foot in street units, u to the right and v upwards, with the one scale of
  // this depth. The board thus faces the viewer, and its hind leg is just drawn before it and to
  // the right.
  auto at = [&](float u, float v) { return foot + Vec2{u, -v} * size; };
  c.Fill(quad(at(-0.2f, 0.9f), at(0.34f, 0.86f), at(0.42f, 0.03f), at(0.2f, 0)), Tone(wood, -0.5f));
  c.Fill(quad(at(-0.26f, 0.92f), at(0.24f, 0.9f), at(0.3f, 0), at(-0.3f, -0.02f)), wood);
  c.Fill(quad(at(-0.21f, 0.86f), at(0.2f, 0.84f), at(0.24f, 0.14f), at(-0.24f, 0.12f)), slate);
  for (int i = 0; i < 5; i++) {
    float v = 0.74f - i * 0.12f, w = dice.Range(0.15f, 0.32f);
    // The first line is yellow like a heading, the other four white; their lengths come from the
    // dice.
    c.Fill(quad(at(-0.16f, v), at(-0.16f + w, v), at(-0.16f + w, v - 0.035f), at(-0.16f, v - 0.035f)),
      Lerp(slate, i ? Rgb(0xFFFFFF) : Rgb(0xFFD070), 0.75f));
  }
}

// Fruit in a box that leans towards whoever passes.
void crate(Canvas& c, Random& dice, const Side& side, float x, float z) {
  float size = side.eye.lens / z;
  Vec2 foot = side.eye.At({x, 0, z});
  CastShadow(c, foot + Vec2{0.05f * size, 0}, 0.5f * size, 0.1f * size, Rgb(0x403068, 0.8f));
  Color wood = side.weather.Seen(Rgb(0xD8A468), z), lit = Lerp(Tone(wood, 0.35f), Rgb(0xFFD898), 0.4f * side.weather.lamps);
  auto at = [&](float u, float v) { return foot + Vec2{u, -v} * size; };
  auto box = [&](float low) {
    c.Fill(quad(at(-0.34f, low + 0.3f), at(0.34f, low + 0.3f), at(0.34f, low), at(-0.34f, low)), Tone(wood, -0.3f));
    for (int i = 0; i < 3; i++)
      c.Fill(quad(at(-0.34f, low + 0.08f + i * 0.1f), at(0.34f, low + 0.08f + i * 0.1f), at(0.34f, low + 0.01f + i * 0.1f),
               at(-0.34f, low + 0.01f + i * 0.1f)),
        Brush::Line(at(-0.34f, 0), at(0.34f, 0), {{0, side.side < 0 ? wood : lit}, {1, side.side < 0 ? lit : wood}}));
  };
  box(0);
  box(0.3f);
  const uint32_t kinds[]{0xE8483C, 0xF59A28, 0x8CC84A, 0xF7D048, 0x9A5CB8};
  Color fruit = Rgb(kinds[dice.Range(int64_t{0}, int64_t{5})]), seen = Lerp(side.weather.Seen(fruit, z), fruit, 0.4f * side.weather.lamps);
  c.Fill(quad(at(-0.32f, 0.8f), at(0.32f, 0.8f), at(0.34f, 0.58f), at(-0.34f, 0.58f)), Tone(wood, -0.5f));
  // The upper rows lie farther back and go first, so the lower ones overlap them. Odd rows are
  // shifted by 0.03, as round things settle into the gaps.
  for (int row = 3; row >= 0; row--) {
    for (int i = 0; i < 6; i++) {
      Vec2 p = at(-0.27f + i * 0.108f + (row % 2) * 0.03f, 0.61f + row * 0.06f);
      float r = 0.062f * size;
      c.Fill(Ellipse(p, r, r),
        Brush::Round(p - Vec2{r * 0.35f, r * 0.4f}, r * 1.5f, {{0, Tone(seen, 0.55f)}, {0.35f, seen}, {1, Tone(seen, -0.4f)}}));
    }
  }
  c.Fill(quad(at(0.06f, 1.02f), at(0.3f, 1), at(0.29f, 0.84f), at(0.05f, 0.86f)), side.weather.Seen(Rgb(0xFFFBE8), z));
  c.Stroke({at(0.1f, 0.95f), at(0.25f, 0.94f)}, 0.025f * size, side.weather.Seen(Rgb(0xD8403C), z));
}

// It leans against the wall.
void bicycle(Canvas& c, const Side& side, float z, Color paint) {
  float size = side.eye.lens / z;
  // Here u runs along the street and v upwards, unlike in the pieces that face the viewer. The
  // bicycle leans: its wheels touch the ground 0.42 from the wall, while at v = 0.95 it is about
  // 0.29 away.
  auto at = [&](float u, float v) { return side.eye.At({side.side * (side.x - 0.42f + 0.14f * v), v, z + u}); };
  Vec2 foot = at(0.5f, 0);
  CastShadow(c, foot, 0.55f * size, 0.1f * size, Rgb(0x403068, 0.8f));
  Color dark = side.weather.Seen(Rgb(0x3A3450), z), frame = side.weather.Seen(paint, z), gleam = Lerp(dark, Rgb(0xFFE0B0), 0.5f);
  for (float hub : {0.f, 1.02f}) {
    // The wheel is a circle in the plane of the bicycle, and each point is projected by itself.
    // That narrows it as perspective asks, which an ellipse drawn in the picture would not do.
    Points rim = Map(Ellipse({hub, 0.33f}, 0.32f, 0.32f), [&](Vec2 p) { return at(p.x, p.y); });
    c.Outline(rim, 0.045f * size, dark);
    c.Outline(rim, 0.014f * size, gleam);
    // Six lines through the hub, 30 degrees apart, make twelve spokes.
    for (int k = 0; k < 6; k++) {
      float a = k * Engine::pi / 6;
      c.Stroke({at(hub + 0.3f * std::cos(a), 0.33f + 0.3f * std::sin(a)), at(hub - 0.3f * std::cos(a), 0.33f - 0.3f * std::sin(a))},
        0.005f * size, gleam);
    }
  }
  for (auto& bar : std::initializer_list<Points>{{at(0, 0.33f), at(0.22f, 0.72f), at(0.72f, 0.72f), at(0.45f, 0.33f), at(0, 0.33f)},
         {at(0.45f, 0.33f), at(0.2f, 0.82f)}, {at(1.02f, 0.33f), at(0.72f, 0.72f), at(0.69f, 0.95f)}})
    c.Stroke(bar, 0.035f * size, frame);
  c.Stroke({at(0.1f, 0.84f), at(0.3f, 0.83f)}, 0.07f * size, dark);
  c.Stroke({at(0.69f, 0.95f), at(0.56f, 0.98f)}, 0.035f * size, dark);
  c.Fill({at(0.84f, 0.92f), at(1.14f, 0.92f), at(1.1f, 0.66f), at(0.88f, 0.66f)}, side.weather.Seen(Rgb(0xC89A68), z));
}

}

void PaintClutter(Canvas& c, Random& dice, const Side& side, float first, float last) {
  const uint32_t paints[]{0xE85A6A, 0x50B0B8, 0xF0C050, 0xE8E4F0};
  // Goes from far to near in uneven steps, so nearer things cover those behind them.
  for (float z = last; z > first; z -= dice.Range(0.55f, 1.9f)) {
    float what = dice.Value(), x = side.side * (side.x - 0.3f);
    // One draw picks the thing: about 48% pots, 22% crates, 12% boards and 18% bicycles. The crate
    // has to be tested first, because its range lies inside the one for the pots.
    if (what > 0.48f && what < 0.7f) crate(c, dice, side, x - side.side * 0.14f, z);
    else if (what < 0.7f) flowerPot(c, dice, side, x, z, dice.Range(0.35f, 0.95f));
    else if (what < 0.82f) board(c, dice, side, x - side.side * 0.25f, z);
    else bicycle(c, side, z, Rgb(paints[dice.Range(int64_t{0}, int64_t{4})]));
  }
}

void PaintCat(Canvas& c, const Eye& eye, const Weather& weather, float x, float z, Color fur) {
  Vec2 foot = eye.At({x, 0, z});
  float size = eye.lens / z;
  CastShadow(c, foot + Vec2{0.06f, 0} * size, 0.3f * size, 0.05f * size, Rgb(0x50407A, 0.8f));
  // The cat is drawn in street units around its feet, y downwards. The tail comes first, then the
  // body, then the head, each covering the end of the one before.
  auto placed = c.Place(foot, size);
  Color coat = weather.Seen(fur, z), lit = Lerp(coat, weather.lamps > 0.5f ? Rgb(0xFFC890) : Rgb(0xFFFFFF), 0.45f);
  auto shine = Brush::Line({-0.16f, -0.3f}, {0.14f, -0.1f}, {{0, lit}, {0.3f, coat}, {1, Tone(coat, -0.3f)}});
  c.Ink(Curve({{0.08f, -0.03f}, {0.24f, -0.01f}, {0.32f, -0.08f}, {0.29f, -0.19f}}), 0.055f, coat, 0.8f, 0.5f);
  c.Fill(Closed({{-0.05f, -0.36f}, {0.06f, -0.33f}, {0.14f, -0.14f}, {0.13f, 0}, {-0.12f, 0}, {-0.13f, -0.16f}}), shine);
  c.Fill(Closed({{-0.11f, -0.53f, true}, {-0.04f, -0.48f}, {0.03f, -0.48f}, {0.1f, -0.53f, true}, {0.11f, -0.4f}, {0.05f, -0.32f},
           {-0.06f, -0.32f}, {-0.12f, -0.4f}}),
    shine);
}

void PaintArch(Canvas& c, const Side& side, float z, const std::string& name, Color color) {
  float size = side.eye.lens / z, x = side.x - 0.25f, lamps = side.weather.lamps;
  Color steel = side.weather.Seen(Lerp(color, Rgb(0x9A90B8), 0.6f), z);
  auto at = [&](float u, float v) { return side.eye.At({u, v, z}); };
  for (float end : {-x, x})
    c.Fill(quad(at(end - 0.14f, 6.2f), at(end + 0.14f, 6.2f), at(end + 0.16f, 0), at(end - 0.16f, 0)),
      Brush::Line(at(end - 0.14f, 0), at(end + 0.14f, 0), {{0, Tone(steel, 0.3f)}, {1, Tone(steel, -0.35f)}}));
  auto bow = [&](float low, float high) {
    return Curve({{at(-x, low).x, at(0, low).y}, {at(0, high).x, at(0, high).y}, {at(x, low).x, at(0, low).y}});
  };
  auto upper = bow(6.2f, 7.1f), lower = bow(5, 5.5f);
  if (lamps > 0) c.Glow(at(0, 6), x * size * 1.5f, 2.4f * size, Lerp(color, Rgb(0xFFC070), 0.5f).WithAlpha(0.35f * lamps), Blend::Screen);
  auto back = lower;
  // Turned round so that the outline goes along the upper bow and back along the lower one.
  // Without it the band would cross itself.
  std::ranges::reverse(back);
  // As the lamps come on, board and letters go from their hazed daylight colour to their full one;
  // with lamps at 1 distance no longer dims them.
  Color face = Lerp(side.weather.Seen(color, z), color, lamps);
  c.Fill(Join(upper, back), Brush::Down(at(0, 7.1f).y, at(0, 5).y, {{0, Tone(face, 0.25f)}, {1, Tone(face, -0.25f)}}));
  c.Stroke(upper, 0.09f * size, Tone(face, 0.6f));
  c.Stroke(lower, 0.09f * size, Tone(face, 0.6f));
  c.Text(name, {side.eye.middle, at(0, 5.86f).y}, 0.92f * size, Lerp(side.weather.Seen(Rgb(0xFFFFFF), z), Rgb(0xFFFFFF), lamps), heavy,
    true, 0, Color{}, 0.14f * size);
}

void PaintLamps(Canvas& c, const Side& side, float z, float high, Color color) {
  Points wire;
  for (int i = 0; i <= 24; i++) {
    float u = i / 12.f - 1;
    // The wire is a parabola over u from -1 to 1: it hangs at `high` at both walls and 0.9 lower
    // in the middle.
    wire.push_back(side.eye.At({u * side.x, high - 0.9f * (1 - u * u), z}));
  }
  float size = side.eye.lens / z;
  c.Stroke(wire, std::max(0.8f, 0.02f * size), side.weather.Seen(Rgb(0x2A2448), z));
  // Lamps hang at the odd points, which makes twelve and leaves the ends at the walls and the very
  // middle free.
  for (int i = 1; i < 24; i += 2) {
    Vec2 p = wire[i] + Vec2{0, 0.1f * size};
    c.Glow(p, 0.42f * size, 0.42f * size, color.WithAlpha(0.5f * side.weather.lamps), Blend::Screen);
    c.Fill(Ellipse(p, 0.065f * size, 0.08f * size), Lerp(color, Rgb(0xFFFFFF), 0.75f));
  }
}

void PaintPennants(Canvas& c, const Side& side, float z, float high) {
  float size = side.eye.lens / z;
  auto at = [&](float u) { return side.eye.At({u * side.x, high - 0.8f * (1 - u * u), z}); };
  const uint32_t colors[]{0xFF6F8A, 0xFFD24A, 0x5AC0E8, 0xFFFFFF, 0x8AD070};
  constexpr int count = 18;
  for (int i = 0; i < count; i++) {
    Vec2 a = at(i * 2.f / count - 1), b = at((i + 1) * 2.f / count - 1);
    Color cloth = side.weather.Seen(Rgb(colors[i % 5]), z);
    c.Stroke({a, b}, std::max(0.8f, 0.02f * size), side.weather.Seen(Rgb(0x5A5478), z));
    // Each pennant takes the middle 84% of its piece of rope, so a gap stays between neighbours,
    // and its tip hangs 0.42 below.
    c.Fill({Lerp(a, b, 0.08f), Lerp(a, b, 0.92f), (a + b) * 0.5f + Vec2{0.03f * size, 0.42f * size}},
      Brush::Line(a, b, {{0, Tone(cloth, 0.15f)}, {1, Tone(cloth, -0.16f)}}));
  }
}

void PaintPasserBy(Canvas& c, const Eye& eye, const Weather& weather, float x, float z, Color coat, Color umbrella, bool isInYukata) {
  Vec2 foot = eye.At({x, 0, z});
  float size = eye.lens / z;
  // Near lamps people keep up to 45% of their own colour, so they do not sink into the dusk and
  // the haze as the walls do.
  auto seen = [&](Color color) { return Lerp(weather.Seen(color, z), color, 0.45f * weather.lamps); };
  const uint32_t hairs[]{0x5A3A38, 0x3E3450, 0x8E5E40, 0x74505C};
  // Hair is chosen by the place and not by dice, so the same person looks the same each time: x =
  // 1.5 gives 13, and 13 % 4 = 1 the second colour. The skirt is taken from the coat before the
  // next statement hazes that.
  Color hair = seen(Rgb(hairs[static_cast<int>(std::abs(x * 9)) % 4])), skirt = seen(Tone(coat, -0.35f)), leg = seen(Rgb(0x4A3A58)),
        light = Rgb(0xFFD8A0);
  coat = seen(coat);
  if (weather.lamps > 0.5f && !weather.isSnowy)        // wet stones show them once more
    c.Glow(foot + Vec2{0, 0.55f * size}, 0.24f * size, 0.6f * size, Tone(coat, -0.3f).WithAlpha(0.4f));
  CastShadow(c, foot, 0.4f * size, 0.07f * size, Rgb(0x50407A, 0.8f));
  // The figure is drawn from its feet upwards in street units, with y negative above the ground,
  // and leans a little with x.
  auto placed = c.Place(foot, size, x * 3);
  auto cloth =
    Brush::Line({-0.2f, 0}, {0.2f, 0}, {{0, Lerp(coat, light, 0.35f)}, {0.3f, coat}, {0.75f, coat}, {1, Lerp(coat, light, 0.35f)}});
  if (isInYukata) {
    c.Fill(Closed({{-0.07f, -1.3f}, {0.07f, -1.3f}, {0.19f, -1.2f}, {0.17f, -0.8f}, {0.15f, -0.08f, true}, {-0.15f, -0.08f, true},
             {-0.17f, -0.8f}, {-0.19f, -1.2f}}),
      cloth);
    for (float side : {-1.f, 1.f})
      c.Fill(quad({side * 0.13f, -1.22f}, {side * 0.24f, -1.16f}, {side * 0.29f, -0.68f}, {side * 0.17f, -0.7f}), Tone(coat, -0.12f));
    for (int i = 0; i < 7; i++) c.Fill(Ellipse({0.11f * std::sin(i * 2.1f), -0.18f - i * 0.14f}, 0.025f, 0.025f), Tone(coat, 0.55f));
    Color sash = seen(Turn(coat, 150));
    c.Fill(Box(-0.175f, -1, 0.35f, 0.17f, 0.02f), sash);
    for (float side : {-1.f, 1.f}) c.Fill(Ellipse({side * 0.09f, -0.94f}, 0.1f, 0.06f, side * 18), Tone(sash, 0.15f));
  } else {
    for (float side : {-0.07f, 0.07f}) {
      c.Stroke({{side, -0.6f}, {side * 1.1f, -0.05f}}, 0.085f, leg);
      c.Fill(Ellipse({side * 1.15f, -0.03f}, 0.06f, 0.04f), Tone(leg, -0.4f));
    }
    c.Fill(Closed({{-0.15f, -0.85f, true}, {0.15f, -0.85f, true}, {0.25f, -0.48f, true}, {0, -0.45f}, {-0.25f, -0.48f, true}}), skirt);
    auto back = Closed({{-0.07f, -1.3f}, {0.07f, -1.3f}, {0.18f, -1.22f}, {0.22f, -0.82f}, {0.17f, -0.68f, true}, {-0.17f, -0.68f, true},
      {-0.22f, -0.82f}, {-0.18f, -1.22f}});
    c.Fill(back, cloth);
  }
  // The head is hair alone, as people are seen from behind.
  c.Fill(Closed({{0, -1.57f}, {0.12f, -1.5f}, {0.135f, -1.36f}, {0.12f, -1.12f}, {0, -1.06f}, {-0.12f, -1.12f}, {-0.135f, -1.36f},
           {-0.12f, -1.5f}}),
    Brush::Round({-0.03f, -1.47f}, 0.3f, {{0, Lerp(hair, light, 0.4f)}, {0.35f, hair}, {1, Tone(hair, -0.3f)}}));
  // An umbrella without alpha means that there is none. Otherwise it is painted last and hides the
  // top of the head.
  if (umbrella.a == 0) return;
  umbrella = seen(umbrella);
  c.Fill(Closed({{-0.56f, -1.42f, true}, {-0.42f, -1.72f}, {0, -1.9f}, {0.42f, -1.72f}, {0.56f, -1.42f, true}, {0.28f, -1.5f},
           {0, -1.44f, true}, {-0.28f, -1.5f}}),
    Brush::Line({-0.5f, -1.9f}, {0.5f, -1.4f}, {{0, Tone(umbrella, 0.35f)}, {0.5f, umbrella}, {1, Tone(umbrella, -0.3f)}}));
  for (float rib : {-0.24f, 0.f, 0.24f})
    c.Stroke(Curve({{0, -1.9f}, {rib * 0.9f, -1.72f}, {rib * 1.15f, -1.48f}}), 0.012f, Tone(umbrella, -0.4f));
}

void PaintWires(Canvas& c, const Side& side, float first, float step, int count, Color color) {
  float x = side.side * (side.x - 0.35f);
  // Poles go from far to near. Each one carries the wires of the span on its near side, so the
  // next pole covers their ends.
  for (int i = count - 1; i >= 0; i--) {
    float z = first + i * step, size = side.eye.lens / z;
    Color seen = side.weather.Seen(color, z);
    Vec2 foot = side.eye.At({x, 0, z}), top = side.eye.At({x, 8.4f, z});
    c.Fill(
      quad({foot.x - 0.14f * size, foot.y}, {foot.x + 0.14f * size, foot.y}, {top.x + 0.09f * size, top.y}, {top.x - 0.09f * size, top.y}),
      Brush::Line({foot.x - 0.13f * size, 0}, {foot.x + 0.13f * size, 0}, {{0, Tone(seen, 0.3f)}, {0.5f, seen}, {1, Tone(seen, -0.3f)}}));
    for (float v : {8.f, 7.3f}) c.Fill(Box(top.x - 0.8f * size, side.eye.At({x, v, z}).y, 1.6f * size, 0.09f * size), seen);
    c.Fill(Box(top.x + 0.16f * size, side.eye.At({x, 6.9f, z}).y, 0.42f * size, 0.7f * size, 0.08f * size), seen);
    for (float off : {-0.7f, -0.3f, 0.3f, 0.7f}) {
      for (float v : {8.05f, 7.35f}) {
        Points wire;
        for (int k = 0; k <= 10; k++) {
          float t = k / 10.f, at = z - step * t;
          // Stops the wire before it comes too close to the eye or behind it, where projecting
          // breaks down. With the first pole at 2 and a step of 6, the points at 2 and 1.4 stay
          // and 0.8 ends it.
          if (at < 1.2f) break;
          // Sags most halfway between the poles, by 2.2 / 4 = 0.55, and is back at the height of
          // the crossarms at both ends.
          wire.push_back(side.eye.At({x + off, v - 2.2f * t * (1 - t), at}));
        }
        // A wire cut down to one point is no line and is left out. The width is held between 0.7
        // and 2.2 dots, so far wires stay visible and near ones do not turn into beams.
        if (wire.size() > 1) c.Stroke(wire, std::clamp(0.028f * size, 0.7f, 2.2f), seen);
      }
    }
  }
}

void WetGround(Canvas& c, const Eye& eye, float x, float far, Color stone, float wet) {
  // The row where the ground reaches the depth `far`. It lies below the horizon, which keeps the
  // division by py - eye.horizon further down away from zero.
  float end = eye.horizon + eye.height * eye.lens / far;
  // Drops and rough stone draw what is mirrored out, mostly downwards.
  Canvas soft = c.Scaled(c.Width() / 3, c.Height() / 3), clear = c.Copy();
  soft.Blur(4);
  Glance blurred(soft), sharp(clear);
  Repaint(c, end, c.Height(), [&](float px, float py, Color p) {
    // Finds the row where the wall at distance x meets the ground in this column, by similar
    // triangles: with eye.height = 1.6, x = 4 and 500 dots from the middle it is 200 below the
    // horizon. What lies above it is wall and stays as it is.
    float side = std::abs(px - eye.middle), foot = std::max(end, eye.horizon + eye.height * side / x);
    if (py < foot) return p;
    // Turns the dot back into a place on the ground. A row 400 below the horizon, seen with height
    // 1.6 and lens 1000, lies at depth 4.
    float z = eye.height * eye.lens / (py - eye.horizon), u = (px - eye.middle) * z / eye.lens, below = py - foot;
    // The seams are made wider with depth, from 0.006 close by to 0.076 at depth 10, or they would
    // become too thin for the dots and flicker.
    auto seam = [z](float v) { return Rise(0.007f * z + 0.006f, 0, std::abs(v - std::round(v))); };
    float slab = std::max(seam(u * 1.3f), seam(z * 0.8f + 0.5f * (static_cast<int>(std::floor(u * 1.3f + 64.5f)) & 1))) * Rise(16, 5, z);
    float pool = Rise(0.5f, 0.6f, Noise(u * 0.8f + 20, z * 0.5f, 3) - 0.06f * slab),
          grain = (Noise(u * 70, z * 46) - 0.5f) * std::min(1.f, 4 / z);
    // Below the foot of the wall the mirrored picture is disturbed more and more: `stretch` starts
    // at 3 dots and grows by 6 for each 100 rows.
    float ripple = Noise(u * 3, z * 2.2f, 2) - 0.5f, stretch = below * 0.06f + 3;
    // Looks up as far above the foot as the dot lies below it, times `up`. The blurred copy has a
    // third of the size, hence the division by 3.
    auto dull = [&](float up) { return blurred.At((px + ripple * 12) / 3, (foot - below * up) / 3); };
    // Three looks at different heights, each weighing about a third, draw the reflection out up
    // and down.
    Color mirror = Lerp(Lerp(dull(0.7f), dull(1.1f), 0.5f), dull(1.6f), 0.33f);
    // Standing water mirrors clearly: in a full pool three quarters come from the unblurred copy,
    // on mere damp stone none.
    mirror = Lerp(mirror, sharp.At(px + ripple * stretch, foot - below + ripple * stretch), 0.75f * pool);
    // Wet stone is darker, down to 55% under a full pool with wet = 1, and grain and seams vanish
    // below the water. With wet = 0 no reflection is added and the stone stays dry.
    float strong = wet * (0.5f + 0.5f * pool), rough = (0.8f + grain * 0.3f * (1 - pool) - 0.4f * slab * (1 - pool)) * (1 - 0.45f * strong);
    return Color{stone.r * rough + mirror.r * strong, stone.g * rough + mirror.g * strong, stone.b * rough + mirror.b * strong, 1};
  });
}

}
