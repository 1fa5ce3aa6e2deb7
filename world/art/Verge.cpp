/*
 * Paints three pieces of scenery, each on a fresh canvas that is returned to the caller: a slope
 * with a hedge along its left edge, an open stage, and a verge with a street lamp behind a
 * flowering hedge. The hedges are rows of tufts with blooms strewn over them. Chance comes from
 * Random objects with fixed seeds, so adding or removing a draw changes what is drawn after it
 * from the same object.
 */
#include "Scenery.h"

namespace World::Art {

using namespace Scenery;

namespace {

// A tuft of a hedge: its leaves are dark below and within, and shine where the sun stands.
void tuft(Canvas& c, Random& dice, Vec2 at, float size, float light, int leaves = 130) {
  // Light shifts the three tones together: 0 leaves them as they are, and -0.3 darkens a row that
  // stands further back.
  Color dark = Tone(Rgb(0x1B5A55), light * 0.3f), green = Tone(Rgb(0x3B9A62), light * 0.5f), bright = Tone(Rgb(0xA6DC6C), light * 0.5f);
  c.Fill(Ellipse(at, size * 0.88f, size * 0.68f),
    Brush::Down(at.y - size * 0.8f, at.y + size * 0.8f, {{0, Lerp(dark, green, 0.5f)}, {1, dark}}));
  for (int i = 0; i < leaves; i++) {
    // The root spreads the leaves evenly over the disc; a plain value as radius would crowd them
    // in the middle.
    float a = dice.Range(0.f, 2 * Engine::pi), r = std::sqrt(dice.Value());
    Vec2 out{std::cos(a) * r, std::sin(a) * r};
    // y grows downwards, so a leaf at the very top gets 0.42 + 0.5 = 0.92 before chance is added,
    // and one at the bottom -0.08, which is clamped to 0.
    float lit = std::clamp(0.42f - out.y * 0.5f - out.x * 0.22f + dice.Range(-0.22f, 0.22f), 0.f, 1.f);
    // Below 0.5 the colour runs from dark to green, above it from green to bright: 0.25 and 0.75
    // lie halfway in each part.
    Color leaf = lit < 0.5f ? Lerp(dark, green, lit * 2) : Lerp(green, bright, lit * 2 - 1);
    float length = dice.Range(6.f, 11.f);
    auto area = Closed({{0, -1, true}, {0.42f, 0}, {0, 1, true}, {-0.42f, 0}});
    c.Fill(Move(area, at + out * Vec2{size, size * 0.82f}, length, dice.Range(-70.f, 70.f)), leaf);
  }
}

void bloom(Canvas& c, Vec2 at, float size, Color color, float turn) {
  for (int i = 0; i < 5; i++) {
    float a = (turn + i * 72.f) * Engine::pi / 180;
    Vec2 way{std::cos(a), std::sin(a)};
    c.Fill(Ellipse(at + way * size * 0.62f, size * 0.56f, size * 0.44f, turn + i * 72.f),
      Brush::Line(at, at + way * size * 1.2f, {{0, Tone(color, -0.22f)}, {0.5f, color}, {1, Tone(color, 0.5f)}}));
  }
  c.Fill(Ellipse(at, size * 0.22f, size * 0.22f), Rgb(0xFFE27A));
}

void streetLamp(Canvas& c, Vec2 foot, float height) {
  Color iron = Rgb(0x27405C), edge = Rgb(0x6F93B4);
  Vec2 head = foot - Vec2{0, height};
  c.Glow(head, 120, 120, Rgb(0xFFE2A0, 0.6f));
  // The post begins 20 below the middle of the head, behind the lower end of the glass, which is
  // painted over it.
  c.Fill(Box(foot.x - 4, head.y + 20, 8, height - 20), Brush::Line({foot.x - 4, 0}, {foot.x + 4, 0}, {{0, edge}, {0.5f, iron}, {1, iron}}));
  for (float y : {0.34f, 0.8f}) c.Fill(Box(foot.x - 7, foot.y - height * y, 14, 6, 3), edge);
  auto glass = Closed({{-13, 22, true}, {-20, -12, true}, {0, -17}, {20, -12, true}, {13, 22, true}});
  c.Fill(Move(glass, head), Brush::Round(head, 26, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xFFF0B8)}, {1, Rgb(0xFFC868)}}));
  c.Outline(Move(glass, head), 3, iron);
  c.Fill(Move(Closed({{-25, -12, true}, {-12, -24}, {0, -34, true}, {12, -24}, {25, -12, true}}), head), iron);
  c.Fill(Ellipse(head - Vec2{0, 36}, 4, 4), edge);
}

}

Canvas PaintSlope() {
  constexpr int width = 760, height = 800;
  Canvas c(width, height);
  Scenery::slope(c);
  // Where it ends one looks down over a hedge.
  auto edge = [](float y) { return 62 + 22 * std::sin(y * Engine::pi / 400) + 10 * std::sin(y * Engine::pi / 133 + 1); };
  // The outline goes up the left border and down along the wavy edge; what it encloses is erased
  // to leave the canvas transparent there.
  Points beyond{{-1, height + 1}, {-1, -1}};
  for (float y = -1; y <= height + 1; y += 10) beyond.push_back({edge(y), y});
  c.Fill(beyond, Rgb(0), Blend::Erase);
  Random dice(17);
  for (int i = 0; i <= 25; i++) {
    float y = static_cast<float>(i) * 32;
    // Tuft 25 at y 800 takes the seed, size and colour of tuft 0 at y 0, so what is cut off at the
    // bottom continues at the top. Use i % 25 for whatever else depends on the number.
    Random same(static_cast<uint64_t>(i % 25));
    tuft(c, same, {edge(y), y}, 26 + i % 25 % 3 * 3.f, 0, 80);
    for (int k = 0; k < 2; k++)
      bloom(c, {edge(y) + same.Range(-22.f, 22.f), y + same.Range(-16.f, 10.f)}, same.Range(6.f, 8.f),
        Rgb(i % 25 % 2 ? 0xFFFFFF : 0xFF8FB4), 20);
  }
  return c;
}

Canvas PaintOpenStage() {
  Canvas c(256, 192);
  Scenery::openStage(c, {122, 118}, 170);
  return c;
}

Canvas PaintVerge() {
  constexpr int height = 360;
  Canvas c(sceneWidth, height);
  Random dice(31);
  // The lamp is painted before the hedge, which hides its foot.
  streetLamp(c, {1268, height - 60}, 196);
  for (int row = 0; row < 2; row++)
    for (int i = 0; i < 17; i++) {
      // The front row is shifted by half a step, 46.5, and stands 36 lower, so that its tufts
      // cover the gaps of the darker row behind.
      float x = (static_cast<float>(i) + 0.5f * static_cast<float>(row)) * 93, swell = std::sin(x * 0.011f + 1.2f) * 9;
      tuft(c, dice, {x, height - 52 + row * 36.f - swell}, dice.Range(52.f, 62.f), row ? 0 : -0.3f, row ? 120 : 80);
    }
  constexpr uint32_t colors[]{0xFF8FB4, 0xFFFFFF, 0xFF6F9C, 0xFFD0E0};
  for (int i = 0; i < 54; i++) {
    float x = dice.Range(0.f, static_cast<float>(sceneWidth));
    bloom(c, {x, dice.Range(height - 86.f, height - 14.f)}, dice.Range(8.f, 12.f), Rgb(colors[i % 4]), dice.Range(0.f, 72.f));
  }
  return c;
}

}
