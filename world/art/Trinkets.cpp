/*
 * Paints the single head ornament that a look asks for. PaintTrinket chooses by look.trinket and
 * either paints a short case itself or hands over to a helper. Positions are written in numbers of
 * the head and pass through Skull before they reach the canvas, so the ornament follows the head.
 * Nothing is kept between calls: later shapes cover earlier ones, so the order of calls is the
 * order of layers. PaintBow needs no Skull, just a place, a size and a turn, and so serves other
 * callers too.
 */
#include "Trinkets.h"

namespace World::Art {

namespace {

// A shape of one colour in the light from the upper left, with its line.
void put(Canvas& c, const Points& area, Color color, float width = 2.6f) {
  auto [first, last] = CornersOf(area);
  c.Fill(area, Brush::Line(first, last, {{0, Tone(color, 0.42f)}, {0.45f, color}, {1, Tone(color, -0.26f)}}));
  c.Contour(area, width, Tone(color, -0.75f));
}

void paintFlower(Canvas& c, Vec2 at, float size, Color color) {
  for (int i = 0; i < 5; i++) {
    // Five petals stand 72 degrees apart, the first turned by -0.3 radians so that the flower
    // isn't upright.
    float a = i * 2 * Engine::pi / 5 - 0.3f;
    Vec2 out{std::cos(a), std::sin(a)};
    auto petal = Ellipse(at + out * (size * 0.56f), size * 0.52f, size * 0.42f, a * 180 / Engine::pi);
    // The gradient is centred on the flower, not on the petal, so each petal is darker at its root
    // and light at its tip.
    c.Fill(petal, Brush::Round(at, size * 1.1f, {{0, Tone(color, -0.12f)}, {0.5f, color}, {1, Tone(color, 0.65f)}}));
    c.Contour(petal, 1.9f, Tone(color, -0.7f));
  }
  c.Fill(Ellipse(at, size * 0.24f, size * 0.24f), Rgb(0xFFD75E));
  c.Outline(Ellipse(at, size * 0.24f, size * 0.24f), 1.4f, Rgb(0xB0701C));
}

void paintHeadphones(Canvas& c, const Look& look, const Skull& skull) {
  Points band;
  // 49 points at steps of 3.9 degrees reach 93.6 degrees to either side of the top, so the band
  // ends a little below the middle of its arc, near the cups.
  for (int i = -24; i <= 24; i++) {
    float a = i * 3.9f * Engine::pi / 180;
    band.push_back(skull.OnRim({121 * std::sin(a), -18 - 141 * std::cos(a)}));
  }
  Color dark = Tone(look.main, -0.75f);
  // The same line is stroked twice: 10 over 15 leaves a dark edge of 2.5 on both sides.
  c.Stroke(band, 15, dark);
  c.Stroke(band, 10, look.main);
  c.Stroke(Move(band, {-1, 2}), 3, Tone(look.main, 0.6f));
  for (int side : {-1, 1}) {
    Vec2 ear = skull.At({side * 113.f, 10}, 0);
    // The dark cushion lies 7 nearer to the middle of the head and is painted first, so that the
    // cup covers most of it and a rim shows on the inside.
    put(c, Ellipse(ear + Vec2{side * -7.f, 0}, 17, 36), Rgb(0x3C3A5C));
    put(c, Ellipse(ear, 17, 33), look.main);
    c.Outline(Ellipse(ear + Vec2{side * 2.f, 0}, 9, 21), 3, Tone(look.main, 0.7f));
  }
}

void paintBeret(Canvas& c, const Look& look, const Skull& skull) {
  // Body, folds and brim all go through skull.At with the same 20. A different number for one of
  // them would let it slide against the others when the head turns.
  auto on = [&](const Knots& knots) { return Map(Closed(knots), [&](Vec2 p) { return skull.At(p, 20); }); };
  Color dark = Tone(look.main, -0.75f);
  put(c,
    on({{-112, -72}, {-134, -112}, {-108, -168}, {-30, -196}, {62, -186}, {112, -146}, {106, -106}, {60, -112}, {-10, -118}, {-70, -96}}),
    look.main, 3.2f);
  for (auto fold :
    {Knots{{-100, -84}, {-96, -126}, {-62, -160}}, {{-30, -114}, {-26, -150}, {-6, -174}}, {{60, -114}, {64, -140}, {50, -166}}})
    c.Ink(Map(Curve(fold), [&](Vec2 p) { return skull.At(p, 20); }), 2.4f, dark.WithAlpha(0.5f), 1, 0);
  // The brim comes after the folds because it hides their lower ends, which begin inside its area.
  put(c,
    on({{-114, -66}, {-112, -84}, {-70, -108}, {-10, -128}, {60, -124}, {108, -116}, {110, -102}, {60, -108}, {-10, -112}, {-66, -90}}),
    Tone(look.main, -0.16f));
  put(c, Ellipse(skull.At({-22, -202}, 10), 15, 14), look.accent);
}

void paintCrown(Canvas& c, const Look& look, const Skull& skull) {
  // While placed lives, coordinates are the crown's own, so it must stay in scope until the last
  // jewel is painted.
  auto placed = c.Place(skull.At({36, -150}, 30), 1.1f, 14);
  put(c,
    Closed({{-27, 12, true}, {-33, -20, true}, {-14, -4, true}, {0, -32, true}, {14, -4, true}, {33, -20, true}, {27, 12, true}, {0, 17}}),
    Rgb(0xFFCF4E));
  for (Vec2 tip : {Vec2{-33, -22}, {0, -34}, {33, -22}}) put(c, Ellipse(tip, 4.4f, 4.4f), look.eye, 1.6f);
  // The middle jewel sits at y 6 in the colour of the eyes, the outer two at 4.5 in white.
  for (int i = -1; i <= 1; i++) put(c, Ellipse({i * 14.f, 6.f - std::abs(i) * 1.5f}, 4, 4.4f), i ? Rgb(0xFFFFFF) : look.eye, 1.4f);
}

void paintGlasses(Canvas& c, const Look& look, const Skull& skull) {
  auto on = [&](Vec2 p) { return skull.OnFace(p, 64); };
  Color rim = Tone(look.main, -0.55f);
  for (int side : {-1, 1}) {
    // Side is -1 or 1 and multiplies each x, so one list of knots gives both lenses as mirror
    // images.
    auto lens = Map(Closed({{side * 15.f, 24}, {side * 20.f, 4}, {side * 46.f, -6}, {side * 74.f, 4}, {side * 80.f, 28}, {side * 70.f, 52},
                      {side * 46.f, 60}, {side * 22.f, 50}}),
      on);
    c.Fill(lens, Rgb(0xFFFFFF, 0.12f));
    {
      // The clip holds until this inner block ends. The rim below must lie outside the block, or
      // its outer half would be cut away.
      auto clip = c.Clip(lens);
      Vec2 p = on({side * 46.f, 26});
      c.Fill({p + Vec2{10, -40}, p + Vec2{24, -40}, p + Vec2{-6, 40}, p + Vec2{-20, 40}}, Rgb(0xFFFFFF, 0.2f));
    }
    c.Contour(lens, 4.2f, rim);
    // The arm to the ear is left out on the side towards which the head turns: at Turned() 0 both
    // are drawn, at 0.5 just the one of side -1.
    if (side * skull.Turned() < 0.1f) c.Ink({on({side * 79.f, 18}), skull.At({side * 98.f, 12}, 8)}, 4, rim, 1, 1);
  }
  c.Ink(Map(Curve({{-16, 22}, {0, 15}, {16, 22}}), on), 3.6f, rim, 1, 1);
}

}

void PaintTrinket(Canvas& c, const Look& look, const Skull& skull) {
  switch (look.trinket) {
    case Trinket::None: break;
    case Trinket::Ribbon:
      // The turn changes its sign with the side, so the two bows mirror each other.
      for (int side : {-1, 1}) PaintBow(c, skull.At({side * 100.f, -104}, -20), 34, look.main, side * 58);
      break;
    case Trinket::Flower:
      paintFlower(c, skull.OnHair({92, -58}), 15, Tone(look.main, 0.5f));
      paintFlower(c, skull.OnHair({74, -82}), 23, look.main);
      paintFlower(c, skull.OnHair({52, -104}), 13, look.accent);
      break;
    case Trinket::Star:
      put(c, Star(skull.OnHair({-78, -62}), 27, 13, 5, -14), Rgb(0xFFD94A));
      put(c, Star(skull.OnHair({-92, -30}), 14, 7, 5, 10), look.main);
      break;
    case Trinket::Clip:
      for (int i = 0; i < 2; i++) {
        Vec2 p = skull.OnHair({-80.f + i * -8, -56.f + i * 18});
        // With cut 1 the bars stand at -58 and 32 degrees, a right angle, and form a cross. With
        // other cuts both turns are -58 and one bar is seen.
        for (float turn : {-58.f, look.cut == 1 ? 32.f : -58.f})
          put(c, Move(Box(-19, -4.5f, 38, 9, 4), p, i ? 0.8f : 1, turn), i ? look.accent : look.main, 2);
      }
      break;
    case Trinket::Headphones: paintHeadphones(c, look, skull); break;
    case Trinket::Beret: paintBeret(c, look, skull); break;
    case Trinket::Crown: paintCrown(c, look, skull); break;
    case Trinket::Glasses: paintGlasses(c, look, skull); break;
    case Trinket::Band: {
      auto band = Map(Curve({{-104, -50}, {-84, -108}, {-44, -136}, {0, -144}, {44, -136}, {84, -108}, {104, -50}}),
        [&](Vec2 p) { return skull.OnHair(p); });
      c.Stroke(band, 14, Tone(look.main, -0.75f));
      c.Stroke(band, 9.5f, look.main);
      break;
    }
  }
}

void PaintBow(Canvas& c, Vec2 center, float size, Color color, float degrees) {
  // From here on one unit is the size of the bow, so the line width of 0.05 grows with it.
  auto placed = c.Place(center, size, degrees);
  Color line = Tone(color, -0.75f), shade = Tone(color, -0.22f);
  for (int side : {-1, 1}) {
    float s = (float)side;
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
  // The knot comes last because it covers the middle, where tails and wings of both sides meet.
  auto knot = Box(-0.17f, -0.2f, 0.34f, 0.4f, 0.12f);
  c.Fill(knot, color);
  c.Outline(knot, 0.05f, line);
}

}
