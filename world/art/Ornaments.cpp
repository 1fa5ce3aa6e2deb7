/*
 * Paints twelve small ornaments, each on a square picture of its own. PaintOrnament lays the
 * ground, rays and shadow in pixels, then moves to the middle and lets one drawing work in its
 * hundred units. The drawings are built from shared pieces: part shades and outlines a shape,
 * while shoe, Crown and paintBow give whole bodies that others decorate. Order matters throughout,
 * as later shapes hide the seams and ends of earlier ones.
 */
#include "Ornaments.h"

namespace World::Art {

// As wide as twice its size.
void paintBow(Canvas& c, Vec2 center, float size, Color color, float degrees) {
  // From here on, one unit is the size of the bow: an outline of 0.05 is 1.5 wide at size 30. The
  // placement lasts as long as this variable, so callers can go on in their own units afterwards.
  auto placed = c.Place(center, size, degrees);
  Color line = Tone(color, -0.75f), shade = Tone(color, -0.22f);
  for (int side : {-1, 1}) {
    float s = (float)side;
    // The hanging ends come before the wings and the knot after both, which hides where they meet.
    // `s` mirrors each shape to the other side.
    auto end = Closed({{0, 0, true}, {s * 0.36f, 0.3f}, {s * 0.62f, 0.95f, true}, {s * 0.36f, 0.84f}, {s * 0.16f, 1, true}});
    c.Fill(end, shade);
    c.Outline(end, 0.05f, line);
    auto wing = Closed(
      {{0, -0.08f, true}, {s * 0.5f, -0.62f}, {s * 0.98f, -0.5f}, {s * 1.02f, 0.1f}, {s * 0.9f, 0.5f}, {s * 0.4f, 0.3f}, {0, 0.1f, true}});
    c.Fill(wing, Brush::Down(-0.6f, 0.5f, {{0, Tone(color, 0.25f)}, {0.5f, color}, {1, shade}}));
    c.Outline(wing, 0.05f, line);
    c.Ink(Curve({{s * 0.16f, -0.04f}, {s * 0.45f, -0.16f}, {s * 0.7f, -0.2f}}), 0.05f, line, 1, 0);
    c.Ink(Curve({{s * 0.16f, 0.04f}, {s * 0.4f, 0.12f}, {s * 0.6f, 0.2f}}), 0.05f, line, 1, 0);
  }
  auto knot = Box(-0.17f, -0.2f, 0.34f, 0.4f, 0.12f);
  c.Fill(knot, color);
  c.Outline(knot, 0.05f, line);
}

// Drawn around (0, 0), a hundred units to each side.
namespace Ornaments {

// In the light from the upper left, with its line.
void part(Canvas& c, const Points& area, Color color, float width = 4.5f) {
  // The shading runs between the corners of this one area, so a small piece gets the full range
  // from light to dark as a large one does.
  auto [first, last] = CornersOf(area);
  c.Fill(area, Brush::Line(first, last, {{0, Tone(color, 0.5f)}, {0.42f, color}, {1, Tone(color, -0.3f)}}));
  c.Contour(area, width, Tone(color, -0.78f));
}

void sparkle(Canvas& c, Vec2 at, float size) {
  c.Glow(at, size, size, Rgb(0xFFFFFF, 0.5f));
  c.Fill(Star(at, size, size * 0.22f, 4), Rgb(0xFFFFFF));
}

void gem(Canvas& c, Vec2 at, float size, Color color) {
  part(c, Ellipse(at, size, size * 1.12f), color, 2.6f);
  c.Fill(Ellipse(at + Vec2{-size * 0.3f, -size * 0.4f}, size * 0.32f, size * 0.24f, -30), Rgb(0xFFFFFF, 0.85f));
}

// A dancing shoe with a strap, its toe to the left.
void shoe(Canvas& c, Color color, Color inside, Color sole) {
  // The inside and the heel lie under the upper, which leaves just the opening and the lower heel
  // to be seen. The edge of the sole and the strap go on top.
  part(c, Closed({{-8, 6}, {14, -22}, {50, -50}, {66, -44}, {62, -8}, {30, 12}}), inside);
  part(c, Closed({{44, 26, true}, {72, 14, true}, {76, 74, true}, {56, 74, true}, {50, 44}}), sole);
  part(c,
    Closed({{-88, 46}, {-82, 18}, {-54, 2}, {-22, 2, true}, {-8, 22}, {18, 20}, {44, -8}, {58, -50, true}, {72, -48, true}, {80, -10},
      {74, 22}, {50, 32}, {22, 46}, {-10, 64}, {-60, 68}}),
    color);
  part(c, Closed({{-92, 50}, {-60, 64}, {-10, 60}, {24, 42}, {50, 30, true}, {54, 40, true}, {28, 56}, {-8, 76}, {-62, 80}, {-90, 68}}),
    sole, 3.4f);
  part(c, Ribbon(Curve({{-12, 8}, {10, -30}, {34, -34}, {52, -16}}), [](float) { return 6.f; }), Tone(color, 0.2f), 3);
  c.Ink(Curve({{-74, 24}, {-54, 14}, {-34, 14}}), 5, Rgb(0xFFFFFF, 0.75f));
}

void Crown(Canvas& c, Color metal, Color velvet, int tips) {
  // Velvet first: the rim covers its lower part, and it shows between the tips.
  part(c, Closed({{-70, 40}, {-62, -10}, {0, -34}, {62, -10}, {70, 40}, {0, 56}}), velvet);
  Knots rim{{-76, 46, true}};
  for (int i = 0; i < tips; ++i) {
    // Tips spread evenly from -78 to 78 and rise towards the middle. With five, x is -78, -39, 0,
    // 39, 78 and their heights are -30, -52, -74, -52, -30. There must be at least two, since the
    // step divides by tips - 1.
    float x = -78 + 156.f * i / (tips - 1), high = 1 - std::abs(x) / 78;
    rim.push_back({x * 1.06f, -30 - 44 * high, true});
    // A valley lies half a step after each tip but the last.
    if (i < tips - 1) rim.push_back({x + 78.f / (tips - 1), 4 - 10 * high, true});
  }
  rim.push_back({76, 46, true});
  rim.push_back({0, 64});
  part(c, Closed(rim), metal);
  c.Stroke(Curve({{-74, 34}, {0, 50}, {74, 34}}), 5, Tone(metal, 0.62f));
}

void laces(Canvas& c) {
  auto lace = [&](const Knots& way, Color color) {
    auto line = Curve(way);
    // The dark stroke is 6 wider than the coloured one and so leaves an edge of 3 on both sides.
    c.Stroke(line, 21, Tone(color, -0.7f));
    c.Stroke(line, 15, color);
    // Twelve short bright marks, set by their share of the way, so they stand further apart on a
    // longer lace.
    for (float at = 0.04f; at < 1; at += 0.085f) c.Stroke(Art::Part(line, at, at + 0.004f), 11, Rgb(0xFFFFFF, 0.9f));
  };
  lace({{0, 0}, {-46, -58}, {-88, -44}, {-74, 4}, {0, 4}}, Rgb(0xFF8A3C));
  lace({{0, 0}, {46, -58}, {88, -44}, {74, 4}, {0, 4}}, Rgb(0x2FBED0));
  lace({{-2, 4}, {-26, 40}, {-20, 66}, {-48, 84}}, Rgb(0x2FBED0));
  lace({{2, 4}, {22, 38}, {40, 58}, {30, 86}}, Rgb(0xFF8A3C));
  for (auto [at, turn] : {std::pair{Vec2{-52, 88}, 50.f}, {Vec2{28, 92}, 100.f}}) part(c, Ellipse(at, 11, 6, turn), Rgb(0xE8E4F4), 2.5f);
  // All four laces begin near the middle; the knot must come last to cover their ends.
  part(c, Ellipse({0, 2}, 18, 15), Rgb(0xFFD257));
}

void knittedBow(Canvas& c) {
  paintBow(c, {0, 2}, 86, Rgb(0xFF8FB8), -9);
  for (int side : {-1, 1})
    for (int row = 0; row < 3; ++row)
      for (int i = 0; i < 4 - row / 2; ++i) {
        // The stitches are not turned with the bow, so the right side is set 4 higher and the left
        // 4 lower to go with its tilt.
        Vec2 at{side * (34.f + i * 12), -20.f + row * 17 + side * -4.f};
        c.Stroke({at + Vec2{-5, -4}, at, at + Vec2{5, -4}}, 2.6f, Rgb(0xC83C74, 0.45f));
      }
  c.Stroke(Curve({{10, 12}, {26, 50}, {14, 70}, {34, 90}}), 4, Rgb(0xE0447F));
}

void paperCrown(Canvas& c) {
  // Plain points instead of knots: the edges stay straight, as if cut from paper.
  part(c, {{-80, 56}, {-86, -34}, {-44, 6}, {-2, -62}, {42, 4}, {86, -38}, {80, 54}, {0, 62}}, Rgb(0xFFE88C));
  // Each fold starts at a corner of the crown above, so they must move together. The light line
  // beside the dark one makes the crease.
  for (auto [from, to] : {std::pair{Vec2{-44, 6}, Vec2{-40, 58}}, {{-2, -62}, {0, 62}}, {{42, 4}, {40, 58}}}) {
    c.Stroke({from, to}, 3, Rgb(0xB98A20, 0.45f));
    c.Stroke({from + Vec2{4, 4}, to + Vec2{4, 0}}, 3, Rgb(0xFFFFFF, 0.6f));
  }
  c.Outline(Star({-21, 34}, 15, 7, 5, 8), 3.4f, Rgb(0xF0608C));
  c.Outline(Heart({22, 32}, 15), 3.4f, Rgb(0x4A90E0));
  c.Stroke(Curve({{-70, 42}, {-62, 30}, {-56, 44}, {-48, 30}}), 3, Rgb(0x5CB84A));
  part(c, Box(54, 16, 32, 17, 3), Rgb(0xBFEFE6, 0.9f), 1.6f);
}

void bookmark(Canvas& c) {
  auto placed = c.Place({0, 4}, 1, -8);
  part(c, Box(-76, -40, 74, 96, 6), Rgb(0xFFF8E8));
  part(c, Box(2, -40, 74, 96, 6), Rgb(0xFFFDF4));
  for (int side = 0; side < 2; ++side)
    for (int i = 0; i < 6; ++i)
      c.Stroke({{-64.f + side * 78, -24.f + i * 13}, {-64.f + side * 78 + (i == 5 ? 28 : 50), -24.f + i * 13}}, 3, Rgb(0xB8A890, 0.6f));
  part(c, Closed({{-12, -72, true}, {14, -74, true}, {16, 78, true}, {2, 62, true}, {-12, 80, true}}), Rgb(0x3F78E0));
  c.Stroke({{-6, -66}, {-6, 60}}, 3, Rgb(0xA8CCFF, 0.9f));
  // Placed within the turned book, so its 6 degrees add to the -8 there.
  paintBow(c, {1, -64}, 30, Rgb(0x6CA4F4), 6);
}

void fallingStar(Canvas& c) {
  const Color tail[]{Rgb(0xFF8FB8), Rgb(0xFFD257), Rgb(0x62D8C0), Rgb(0x6CA4F4)};
  for (int i = 0; i < 4; ++i) {
    // The four bands are shifted by -25.5, -8.5, 8.5 and 25.5, so they lie side by side.
    float by = (i - 1.5f) * 17;
    auto line = Curve({{-18 + by * 0.7f, 26 + by * 0.7f}, {34 + by * 0.8f, -12 + by * 0.8f}, {92 + by * 0.3f, -82 + by}});
    // Widest at the star and thinning to nothing: 10 at the start, 7.5 halfway, 0 at the end. The
    // star then covers the blunt starts.
    c.Fill(Ribbon(line, [](float at) { return 10 * (1 - at * at); }), tail[i]);
  }
  part(c, Star({-28, 30}, 62, 31, 5, -12), Rgb(0xFFDA54));
  c.Fill(Ellipse({-46, 20}, 5, 8), Rgb(0x6A4420));
  c.Fill(Ellipse({-18, 16}, 5, 8), Rgb(0x6A4420));
  c.Ink(Curve({{-42, 36}, {-30, 44}, {-18, 34}}), 5, Rgb(0x6A4420), 0.5f, 0.5f);
}

void wave(Canvas& c) {
  shoe(c, Rgb(0x35B8E0), Rgb(0xE8FBFF), Rgb(0xF6E4BC));
  // Follows the front of the upper in shoe, so that the waves stay on it; if that outline changes,
  // this one must too.
  auto clip = c.Clip(Closed({{-88, 46}, {-82, 18}, {-54, 2}, {-22, 2}, {-8, 22}, {18, 20}, {30, 40}, {-10, 64}, {-60, 68}}));
  for (int i = 0; i < 3; ++i)
    c.Stroke(Curve({{-96, 44.f + i * 12}, {-74, 34.f + i * 12}, {-52, 46.f + i * 12}, {-30, 34.f + i * 12}, {-8, 44.f + i * 12},
               {20, 30.f + i * 12}}),
      4, Rgb(0xFFFFFF, 0.8f));
}

void shell(Canvas& c, Vec2 at) {
  part(c, Closed({{at.x, at.y + 16, true}, {at.x - 22, at.y - 2}, {at.x - 12, at.y - 18}, {at.x + 12, at.y - 18}, {at.x + 22, at.y - 2}}),
    Rgb(0xFFC6D0), 3);
  for (int i = -1; i <= 1; ++i) c.Stroke({{at.x, at.y + 12}, {at.x + i * 11.f, at.y - 12}}, 2.4f, Rgb(0xE07C98));
}

void sleepingBow(Canvas& c) {
  paintBow(c, {0, 14}, 88, Rgb(0xA98BF2), 0);
  part(c, Closed({{-6, -34}, {-34, -30}, {-44, 4}, {-20, 30}, {12, 26}, {-14, 12}, {-22, -12}}), Rgb(0xFFE27A));
  c.Text("z", {44, -44}, 40, Rgb(0xFFFFFF), heavy, true, 8, Rgb(0x6B4FB8));
  c.Text("z", {72, -66}, 27, Rgb(0xFFFFFF), heavy, true, 6, Rgb(0x6B4FB8));
}

void fullHouse(Canvas& c) {
  Crown(c, Rgb(0xFFC93C), Rgb(0xE0405C), 5);
  // The row sinks towards the middle with the band: 26, 32, 34, 32, 26. For -1 the remainder is
  // -1, which still counts as true, so white falls on both sides alike.
  for (int i = -2; i <= 2; ++i) gem(c, {i * 31.f, 34.f - i * i * 2}, 9, i % 2 ? Rgb(0xFFFFFF) : Rgb(0xF0486C));
  // These sit on the five tips that Crown makes, about 4 above each point; another number of tips
  // needs other places.
  for (int i = -2; i <= 2; ++i) gem(c, {i * 41.4f, -34.f - 22 * (2 - std::abs(i))}, 8, Rgb(0xFF8FB8));
}

void glassSlipper(Canvas& c) {
  shoe(c, Rgb(0x7C8CF0), Rgb(0xC8D4FF), Rgb(0x4A56B8));
  part(c, Ellipse({-46, 26}, 21, 21), Rgb(0xFFF6D8), 3.4f);
  // Both hands point straight up, at twelve: the long thin one first, then the short thick one
  // over it.
  c.Stroke({{-46, 27}, {-46, 12}}, 4, Rgb(0x3A3470));
  c.Stroke({{-46, 27}, {-46, 16}}, 6, Rgb(0x3A3470));
  sparkle(c, {34, -68}, 24);
  sparkle(c, {-70, -26}, 16);
  sparkle(c, {84, 44}, 14);
}

void Promise(Canvas& c) {
  auto ribbon = [&](const Knots& way) {
    auto line = Curve(way);
    c.Stroke(line, 19, Rgb(0x84142C));
    c.Stroke(line, 13, Rgb(0xF0486C));
    c.Stroke(Move(line, {-2, -2}), 3, Rgb(0xFFC0CC));
  };
  ribbon({{-90, 84}, {-44, 62}, {0, 42}, {62, -4}, {66, -52}, {28, -64}, {0, -26}});
  // The same way mirrored. Both ribbons pass through (0, 42), where the bow hides the crossing.
  ribbon({{90, 84}, {44, 62}, {0, 42}, {-62, -4}, {-66, -52}, {-28, -64}, {0, -26}});
  paintBow(c, {0, 46}, 40, Rgb(0xF0486C), 0);
  sparkle(c, {0, -4}, 20);
}

void firstStar(Canvas& c) {
  Crown(c, Rgb(0xDDE6FF), Rgb(0x5B6FE8), 5);
  for (int side : {-1, 1}) {
    // Gems for the band and the outer tips; the middle tip gets none, as the large star covers it.
    gem(c, {side * 64.f, 28}, 8, Rgb(0x8CF0E0));
    gem(c, {side * 82.f, -32}, 8, Rgb(0xB89CFF));
    gem(c, {side * 41.f, -54}, 8, Rgb(0x8CF0E0));
  }
  c.Glow({0, -24}, 70, 70, Rgb(0xFFF0A0, 0.7f));
  part(c, Star({0, -22}, 50, 24, 5, 0), Rgb(0xFFD84C));
  sparkle(c, {-14, -36}, 15);
}

}

Canvas PaintOrnament(int id) {
  constexpr int size = 256;
  constexpr uint32_t grounds[]{0xCFF4E4, 0xCFE6FF, 0xE6D8FF, 0xFFE9A8};
  // Three ids to each rarity: 1 to 3 give 1, 4 to 6 give 2, and 10 to 12 give 4. The id must be
  // from 1 to 12, since rarity picks one of four grounds unchecked.
  int rarity = (id + 2) / 3;
  Color ground = Rgb(grounds[rarity - 1]);
  Canvas c(size, size);
  c.FillAll(Brush::Round({96, 80}, 230, {{0, Rgb(0xFFFFFF)}, {0.5f, ground}, {1, Tone(ground, -0.14f)}}));
  if (rarity >= 3)
    for (int i = 0; i < 12; ++i) {
      // Twelve rays, one every 30 degrees and about 15 wide, so rays and gaps are nearly equal.
      // Their length of 200 passes the corners, which are 181 from the middle.
      float turn = i * Engine::pi / 6;
      Vec2 a{std::cos(turn), std::sin(turn)}, b{std::cos(turn + 0.26f), std::sin(turn + 0.26f)};
      c.Fill({{128, 128}, Vec2{128, 128} + a * 200, Vec2{128, 128} + b * 200}, Rgb(0xFFFFFF, 0.3f));
    }
  c.Glow({134, 216}, 84, 20, Rgb(0x2A1840, 0.28f));
  // Ground, rays and shadow are in pixels and must come before this. Afterwards a hundred units
  // are 106 pixels, which leaves about 22 free at the left and right.
  auto placed = c.Place({128, 126}, 1.06f);
  using namespace Ornaments;
  switch (id) {
    case 1: laces(c); break;
    case 2: knittedBow(c); break;
    case 3: paperCrown(c); break;
    case 4: shoe(c, Rgb(0xFF9DB8), Rgb(0xFFF0F4), Rgb(0xD89A6C)); break;
    case 5: bookmark(c); break;
    case 6: fallingStar(c); break;
    // The shell waits until wave has returned and its clip is gone; it reaches above the clipped
    // area and would lose its top.
    case 7: wave(c), shell(c, {-46, 4}); break;
    case 8: sleepingBow(c); break;
    case 9: fullHouse(c); break;
    case 10: glassSlipper(c); break;
    case 11: Promise(c); break;
    case 12: firstStar(c); break;
  }
  return c;
}

}
