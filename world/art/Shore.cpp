/*
 * Paints whole coastal scenes on a Canvas: a small station at sunset, a beach at noon or at dusk,
 * and a sea wall at night or in fog, along with a railcar on a canvas of its own. Each scene is
 * built from back to front, from sky through land and water to the things close by, so a later
 * step covers an earlier one and the order of calls is part of the picture. The scenes pass one
 * seeded Random through their helpers, so an added or dropped draw shifts what follows it.
 * `headland` hands back its ridge line, on which `lighthouse` is then set. Lamps double as
 * switches: a lamp colour without red means that the light is out.
 */
#include "Brushwork.h"
#include "Scenery.h"
#include "Streets.h"

namespace World::Art::Scenery {

// `foot` is the middle of the base. The helper `at` measures x in tenths of the height from the
// axis and y as a share of the height upwards, so the whole tower scales with `height`. Glow and
// beams are painted first so that the tower stands in front of them.
void lighthouse(Canvas& c, Vec2 foot, float height, Color lamp, Color stone) {
  bool isLit = lamp.r > 0;
  float w = height * 0.1f;
  auto at = [&](float x, float y) { return foot + Vec2{x * w, -y * height}; };
  Vec2 light = at(0, 0.88f);
  if (isLit) {
    c.Glow(light, height * 1.3f, height * 0.9f, lamp.WithAlpha(0.3f), Blend::Screen);
    for (float way : {176.f, 4.f}) Shaft(c, light, way, 4.6f, height * 3.8f, lamp.WithAlpha(0.8f));
  }
  // The shaft narrows from 1 to 0.62 units on either side of the axis. The points with a negative
  // y lie below `foot` and round off the base.
  c.Fill({at(-0.62f, 0.8f), at(0.62f, 0.8f), at(1, 0), at(0.6f, -0.025f), at(0, -0.034f), at(-0.6f, -0.025f), at(-1, 0)},
    Brush::Line(at(-1, 0), at(1, 0), {{0, Tone(stone, 0.3f)}, {0.4f, stone}, {1, Tone(stone, -0.5f)}}));
  for (float y : {0.2f, 0.42f, 0.62f}) c.Fill(Box(at(-0.1f, y).x, at(0, y).y, w * 0.3f, height * 0.05f, 2), Rgb(0x0E1230));
  c.Fill(Box(at(-0.95f, 0.82f).x, at(0, 0.82f).y, w * 1.9f, height * 0.025f, 2), Tone(stone, -0.3f));
  c.Fill(quad(at(-0.5f, 0.95f), at(0.5f, 0.95f), at(0.5f, 0.82f), at(-0.5f, 0.82f)), isLit ? Tone(lamp, 0.6f) : Rgb(0x1B2148));
  for (float x : {-0.5f, -0.17f, 0.17f, 0.5f}) c.Stroke({at(x, 0.95f), at(x, 0.82f)}, w * 0.07f, Tone(stone, -0.5f));
  c.Fill(
    Closed({{at(-0.62f, 0.95f).x, at(0, 0.95f).y, true}, {at(0, 1.04f).x, at(0, 1.04f).y}, {at(0.62f, 0.95f).x, at(0, 0.95f).y, true}}),
    Tone(stone, -0.45f));
  // What follows lies over the lantern and its bars, so it may only be painted when the lamp
  // burns.
  if (!isLit) return;
  c.Glow(light, height * 0.2f, height * 0.2f, lamp.WithAlpha(0.95f), Blend::Add);
  Twinkle(c, light, height * 0.36f, Rgb(0xFFFFFF));
}

// Fills a hill and covers it with leaf dabs, then returns a function from canvas x to the y of its
// ridge. The function holds copies of all it needs and may outlive this call.
std::function<float(float)> headland(
  Canvas& c, Random& dice, Vec2 left, float width, float tall, const std::vector<Color>& tones, Color air) {
  // The sine makes an arch that starts and ends at `left.y`, and the noise roughens it. Without
  // the max, a sine rounded to just below zero at the far end would give pow a negative base and
  // so no number. As `left.x` goes into the noise, hills at different places get different ridges.
  auto top = [=](float u) {
    return left.y - tall * std::pow(std::max(0.f, std::sin(u * Engine::pi)), 0.6f) * (0.3f + 0.9f * Noise(u * 4 + left.x, 3, 3));
  };
  Points area{{left.x, left.y}};
  for (int i = 0; i <= 80; i++) area.push_back({left.x + width * i / 80, top(i / 80.f)});
  c.Fill(area, Lerp(Among(tones, 0.35f), air, 0.35f));
  Dabs dabs(c);
  // The number of dabs grows with the area: 420 by 62 gives 3645. With a count of zero the loop
  // does not run, so the division by `count` below is never reached.
  int count = (int)(width * tall * 0.14f);
  for (int i = 0; i < count; i++) {
    // `down` grows with i, so the dabs go from the ridge to the foot and lower ones overlap higher
    // ones, as foliage does.
    float u = dice.Value(), high = top(u), down = i / (float)count;
    Vec2 p{left.x + width * u, Lerp(high, left.y - 3, down) + dice.Range(-3.f, 3.f)};
    // The random offset can push a dab to the waterline or below it; such a dab is dropped so that
    // the foot of the hill stays straight.
    if (p.y > left.y - 1) continue;
    // Light falls from 0.9 at the ridge to about 0.15 at the foot, with noise to break it into
    // clumps.
    float light = 0.9f - 0.75f * down + 0.8f * (Noise(p.x * 0.09f, p.y * 0.13f, 2) - 0.5f);
    dabs.Leaf(p, 3 + tall * dice.Range(0.02f, 0.06f), 2 + tall * 0.025f, dice.Range(-0.6f, 0.6f),
      Lerp(Among(tones, light), air, 0.2f + 0.4f * down));
  }
  return [=](float x) { return top((x - left.x) / width); };
}

namespace {

// Used for the waiting car and for the passing one, so that both are the same train.
const Color trainRed = Lerp(Rgb(0xE8604C), Rgb(0xFF7FA0), 0.35f);

// A railcar, seen from its side; u and v in metres from its front wheel. Where it waits, a door stands open.
void railcar(Canvas& c, Random& dice, const std::function<Vec2(float, float)>& at, float size, Color paint, bool waits) {
  // The car reaches from u = 0 at its nose back to u = -13. `size` is the number of pixels to a
  // metre and must agree with `at`: corners come from `at`, but widths and heights are multiplied
  // by `size`.
  constexpr float back = -13, high = 3.5f;
  // Takes the lower left corner in metres, with v upwards, while Box wants the upper left one;
  // hence v + h.
  auto fill = [&](float u, float v, float w, float h, const Brush& brush, float round = 0) {
    Vec2 a = at(u, v + h);
    c.Fill(Box(a.x, a.y, w * size, h * size, round * size), brush);
  };
  // Its side lies in the shade: what shines are its windows and the edge that the sun touches.
  Color cream = Rgb(0xD6BCDC), dark = Rgb(0x2C2450), sun = Rgb(0xFFDCA8);
  fill(back, -0.6f, 12.7f, 0.8f, Brush::Line(at(-1.2f, 0), at(-0.3f, 0), {{0, dark}, {1, dark.WithAlpha(0)}}));
  // Here and below, x and y are often taken from two different points. That works only while `at`
  // lets x depend on u alone and y on v alone, as a view straight from the side does.
  auto body = Join({at(back, 0.1f), at(back, high)},
    Curve({{at(-0.9f, high).x, at(0, high).y}, {at(-0.3f, high - 0.25f).x, at(0, high - 0.25f).y}, {at(0, 1.9f).x, at(0, 1.9f).y},
      {at(0, 0.1f).x, at(0, 0.1f).y}}));
  // The sunlit edge takes the last 4 percent of the length, about half a metre at the nose.
  c.Fill(body, Brush::Line(at(back, 0), at(0, 0), {{0, Tone(cream, -0.3f)}, {0.8f, cream}, {0.96f, Lerp(cream, sun, 0.5f)}, {1, sun}}));
  fill(back, high - 0.12f, 12.3f, 0.22f, Brush::Down(at(0, high + 0.1f).y, at(0, high - 0.12f).y, {{0, Rgb(0xFFD9B0)}, {1, Rgb(0x8A7098)}}),
    0.1f);
  fill(back, 0.1f, 13, 1.05f,
    Brush::Line(at(back, 0), at(0, 0), {{0, Tone(paint, -0.5f)}, {0.8f, Tone(paint, -0.3f)}, {1, Lerp(paint, sun, 0.25f)}}));
  fill(back, 1.15f, 13, 0.06f, sun);
  fill(back, 1.24f, 13, 0.05f, paint);
  // The sky lies on the paint, the platform throws light back from below.
  c.Fill({at(-9, high), at(-7.4f, high), at(-9, 0.1f), at(-10.6f, 0.1f)}, Rgb(0xFFFFFF, 0.1f));
  c.Fill({at(-3.1f, high), at(-2.7f, high), at(-4.3f, 0.1f), at(-4.7f, 0.1f)}, Rgb(0xFFFFFF, 0.14f));
  fill(back, 0.1f, 13, 0.4f, Brush::Down(at(0, 0.5f).y, at(0, 0.1f).y, {{0, Rgb(0xFFD0A0, 0)}, {1, Rgb(0xFFD0A0, 0.35f)}}));
  // The frame is a box 5 cm larger on every side, painted first, so that the pane leaves only its
  // rim to be seen.
  auto glass = [&](float u, float v, float w, float h) {
    fill(u - 0.05f, v - 0.05f, w + 0.1f, h + 0.1f, Tone(cream, -0.5f), 0.1f);
    fill(u, v, w, h, Brush::Down(at(0, v + h).y, at(0, v).y, {{0, Rgb(0xFFF6C8)}, {0.45f, Rgb(0xFFC678)}, {1, Rgb(0xE08068)}}), 0.07f);
  };
  // Nine places for windows, from u = -1.75 to -12.15 in steps of 1.3. A pane is 0.98 wide, which
  // leaves 0.32 between two of them.
  for (float u = -1.75f; u > back; u -= 1.3f) {
    // Only the third place, at -4.35, can match. The tolerance is there because u is reached by
    // repeated subtraction and need not be exact; at 0.2 it stays far below the step of 1.3.
    if (waits && std::abs(u + 4.35f) < 0.2f) {
      // One sees its lamps and a strap.
      fill(u - 0.1f, 0.12f, 1.25f, 2.95f, Tone(cream, -0.5f), 0.08f);
      fill(u, 0.14f, 1.05f, 2.82f,
        Brush::Down(at(0, 3).y, at(0, 0.1f).y, {{0, Rgb(0xFFF6CC)}, {0.35f, Rgb(0xFFCE88)}, {0.7f, Rgb(0xC88070)}, {1, Rgb(0x6A4868)}}),
        0.05f);
      fill(u + 0.46f, 0.14f, 0.035f, 2.82f, Rgb(0xFFF8E0, 0.9f));
      fill(u, 0.14f, 1.05f, 0.07f, Rgb(0xFFD860));
      fill(u + 0.62f, 0.6f, 0.43f, 0.5f, Rgb(0x3A6A98), 0.08f);
      // The door replaces the window along with its straps and its possible passenger. It draws
      // nothing from the dice, so a waiting car uses the sequence differently from a passing one.
      continue;
    }
    glass(u, 1.5f, 0.98f, 1.25f);
    fill(u, 1.5f, 0.98f, 0.22f, Rgb(0x3A6A98));
    for (float strap : {0.25f, 0.55f, 0.85f}) {
      c.Stroke({at(u + strap, 2.75f), at(u + strap, 2.5f)}, 1.6f, Rgb(0x8A5A60));
      c.Outline(Ellipse(at(u + strap, 2.44f), 0.05f * size, 0.055f * size), 1.6f, Rgb(0x8A5A60));
    }
    // The head sits 0.3 to 0.7 along the pane and the shoulders reach 0.2 to either side, so a
    // passenger covers 0.1 to 0.9 and stays within the 0.98 of glass. The bust ends at 1.5, the
    // lower edge of the pane.
    if (dice.Value() < 0.45f) {
      Vec2 head = at(u + dice.Range(0.3f, 0.7f), 2.02f);
      c.Fill(
        Closed({{head.x - 0.2f * size, at(0, 1.5f).y, true}, {head.x - 0.15f * size, head.y + 0.19f * size},
          {head.x, head.y + 0.14f * size}, {head.x + 0.15f * size, head.y + 0.19f * size}, {head.x + 0.2f * size, at(0, 1.5f).y, true}}),
        Rgb(0x70486A));
      c.Fill(Ellipse(head, 0.12f * size, 0.15f * size), Rgb(0x5A3A58));
    }
    // The reflection comes last so that it lies over the passenger too, who thus sits behind the
    // glass.
    c.Fill({at(u + 0.35f, 2.75f), at(u + 0.62f, 2.75f), at(u + 0.3f, 1.5f), at(u + 0.03f, 1.5f)}, Rgb(0xFFFFFF, 0.25f));
  }
  // The board runs from -2.95 to -1.85; its middle, -2.4, is where both lines of text are set.
  fill(-2.95f, 2.92f, 1.1f, 0.24f, dark, 0.03f);
  c.Text("星見ヶ丘", {at(-2.4f, 0).x, at(0, 2.97f).y}, 0.19f * size, Rgb(0xFFC860), bold);
  c.Text("M 07", {at(-2.4f, 0).x, at(0, 0.72f).y}, 0.2f * size, Rgb(0xFFF0D8), bold);
  // The driver's window runs round to the front.
  auto front = Closed({{at(-0.66f, 0).x, at(0, 2.85f).y, true}, {at(-0.3f, 0).x, at(0, 2.85f).y}, {at(-0.08f, 0).x, at(0, 2.1f).y},
    {at(-0.05f, 0).x, at(0, 1.65f).y, true}, {at(-0.66f, 0).x, at(0, 1.65f).y, true}});
  // The outline is painted before the pane, which covers its inner half and leaves the outer half
  // as a frame.
  c.Outline(front, 0.1f * size, Tone(cream, -0.5f));
  c.Fill(front, Brush::Line(at(-0.6f, 2.8f), at(-0.05f, 1.7f), {{0, Rgb(0x8AA8D0)}, {0.5f, Rgb(0x5A5C90)}, {1, Rgb(0xFFD0A0)}}));
  for (float u = -2.6f; u > back; u -= 3.4f)
    fill(u - 1.5f, high + 0.08f, 1.5f, 0.26f, Brush::Line(at(u - 1.5f, 0), at(u, 0), {{0, Rgb(0x8A78A4)}, {0.9f, Rgb(0xA890AC)}, {1, sun}}),
      0.05f);
  c.Stroke({at(-5, high + 0.1f), at(-4.4f, high + 0.62f), at(-5, high + 1.02f)}, 3, dark);
  c.Glow(at(-0.05f, 0.85f), 0.7f * size, 0.7f * size, Rgb(0xFFF0C0, 0.8f), Blend::Screen);
  c.Fill(Ellipse(at(-0.07f, 0.85f), 0.08f * size, 0.11f * size), Rgb(0xFFFFF0));
}

// The grain of old timber between two edges, from `a` to `b` and from `c2` to `d`.
void timber(Canvas& c, Random& dice, Vec2 a, Vec2 b, Vec2 c2, Vec2 d, int count) {
  // `a` to `b` and `c2` to `d` must run the same way, for each grain joins the same share of both;
  // if one were turned round, the grains would cross. Grains that would begin before the edge or
  // end beyond it are cut at 0 and 1: one from 0.7 with a length of 0.5 ends at 1. Every third is
  // light, the others dark.
  for (int i = 0; i < count; i++) {
    float side = dice.Value(), from = std::max(0.f, dice.Range(-0.2f, 0.8f)), to = std::min(1.f, from + dice.Range(0.15f, 0.6f));
    Vec2 start = Lerp(a, c2, side), end = Lerp(b, d, side);
    c.Ink({Lerp(start, end, from), Lerp(start, end, (from + to) / 2), Lerp(start, end, to)}, dice.Range(1.f, 2.6f),
      (i % 3 ? Rgb(0x3A2450) : Rgb(0xFFE0B4)).WithAlpha(dice.Range(0.1f, 0.3f)));
  }
}

// She has come with all she owns.
void guitarCase(Canvas& c, Vec2 foot, float size) {
  // The shadow is given in canvas pixels and has to come before Place, after which the foot is the
  // origin and one unit is `size` pixels. The placing lasts until `placed` goes out of scope.
  CastShadow(c, foot + Vec2{0.16f, 0.02f} * size, 0.46f * size, 0.08f * size, Rgb(0x6A5098, 0.9f));
  auto placed = c.Place(foot, size, 9);
  auto body = Closed({{-0.08f, -1.16f}, {0.08f, -1.16f}, {0.09f, -0.78f}, {0.2f, -0.62f}, {0.18f, -0.42f}, {0.26f, -0.2f}, {0.18f, 0},
    {-0.18f, 0}, {-0.26f, -0.2f}, {-0.18f, -0.42f}, {-0.2f, -0.62f}, {-0.09f, -0.78f}});
  // The same outline in a dark colour, moved a little to the right and painted first, gives the
  // case its thickness.
  c.Fill(Move(body, {0.06f, 0.01f}), Rgb(0x2A2044));
  c.Fill(body,
    Brush::Line({-0.26f, -0.6f}, {0.26f, -0.3f}, {{0, Rgb(0xE09C98)}, {0.16f, Rgb(0x6A4C84)}, {0.6f, Rgb(0x4A3870)}, {1, Rgb(0x3A2C5C)}}));
  // The seam is the outline drawn in towards the height -0.52: the top at -1.16 comes to about
  // -1.13, the bottom at 0 to about -0.03.
  c.Outline(Map(body, [](Vec2 p) { return Vec2{p.x * 0.86f, -0.52f + (p.y + 0.52f) * 0.95f}; }), 0.008f, Rgb(0xC8A0B0, 0.6f));
  c.Fill(Star({0.03f, -0.22f}, 0.075f, 0.034f, 5, 12), Rgb(0xFFD060));
  c.Fill(Ellipse({-0.09f, -0.36f}, 0.045f, 0.045f), Rgb(0xFF7F9C));
  c.Stroke(Curve({{-0.2f, -0.5f}, {-0.3f, -0.4f}, {-0.25f, -0.28f}}), 0.03f, Rgb(0x2A2044));
}

// A roof on two posts, a bench, and the name of the place.
void shelter(Canvas& c, Random& dice, const Eye& eye, Color tint) {
  // Points are given as x to the right, y up from the platform and z away from the viewer. At a
  // depth z one unit measures `eye.lens / z` pixels, which is how sizes are found below wherever
  // something is not built from projected corners.
  auto at = [&](float x, float y, float z) { return eye.At({x, y, z}); };
  Color wood = Rgb(0x6A4A6C), lit = Rgb(0xFFC896);
  constexpr float back = 4.4f, front = 2.2f, left = 1.45f;
  for (float x : {left + 0.25f, 3.3f}) {
    Vec2 a = at(x, 0, back), b = at(x, 3, back);
    float half = 0.07f * eye.lens / back;
    c.Fill(Box(a.x - half, b.y, half * 2, a.y - b.y),
      Brush::Line({a.x - half, 0}, {a.x + half, 0}, {{0, lit}, {0.25f, wood}, {1, Tone(wood, -0.4f)}}));
    timber(c, dice, b - Vec2{half, 0}, a - Vec2{half, 0}, b + Vec2{half, 0}, a + Vec2{half, 0}, 60);
  }
  // Its underside, with beams.
  c.Fill({at(left, 2.85f, back), at(6, 2.85f, back), at(6, 3.05f, front), at(left, 3.05f, front)},
    Brush::Down(0, 260, {{0, Rgb(0x4A3860)}, {1, Rgb(0x8A5C74)}}));
  // Six beams, from x = 1.55 to 4.3. They hang 0.03 to 0.05 below the boards and are painted after
  // them.
  for (float x = left + 0.1f; x < 4.4f; x += 0.55f)
    c.Fill({at(x, 2.82f, back), at(x + 0.12f, 2.82f, back), at(x + 0.12f, 3, front), at(x, 3, front)},
      Brush::Down(0, 260, {{0, Rgb(0x5E4268)}, {1, Rgb(0xC88A80)}}));
  c.Fill({at(left, 2.85f, back), at(left, 3.05f, front), at(left, 3.25f, front), at(left, 3, back)}, lit);
  c.Fill({at(left, 2.72f, back), at(6, 2.72f, back), at(6, 2.9f, back), at(left, 2.9f, back)},
    Brush::Line(at(left, 0, back), at(4, 0, back), {{0, Rgb(0xFFC08E)}, {1, Rgb(0x9A6A80)}}));
  timber(c, dice, at(left, 2.9f, back), at(6, 2.9f, back), at(left, 2.72f, back), at(6, 2.72f, back), 60);
  // Here the grain runs from the back edge to the front one. It comes after the beams and so
  // covers both them and the boards.
  timber(c, dice, at(left, 2.85f, back), at(left, 3.05f, front), at(6, 2.85f, back), at(6, 3.05f, front), 150);
  // Wind bells hang there.
  for (float x : {1.9f, 2.45f}) {
    // The cord starts 0.3 above the bell, at a height of 2.75, just inside the board that spans
    // 2.72 to 2.9, and ends 0.14 below the bell's middle, where the strip of paper begins.
    Vec2 p = at(x, 2.45f, 4.2f);
    float size = eye.lens / 4.2f;
    c.Stroke({p - Vec2{0, 0.3f * size}, p + Vec2{0, 0.14f * size}}, 1.5f, Rgb(0x5A4468));
    c.Fill(Closed({{p.x - 0.075f * size, p.y + 0.05f * size, true}, {p.x - 0.08f * size, p.y - 0.05f * size}, {p.x, p.y - 0.1f * size},
             {p.x + 0.08f * size, p.y - 0.05f * size}, {p.x + 0.075f * size, p.y + 0.05f * size, true}}),
      Rgb(0xDDF4FF, 0.75f));
    c.Fill(Box(p.x - 0.035f * size, p.y + 0.14f * size, 0.07f * size, 0.24f * size), Tone(tint, dice.Range(0.1f, 0.4f)));
  }
  // The name stands on white enamel.
  Vec2 plate = at(1.92f, 2.02f, back);
  float size = eye.lens / back, w = 1.2f * size, h = 0.54f * size;
  c.Fill(Box(plate.x - 3, plate.y - 3, w + 6, h + 6, 6), Rgb(0x5A4468));
  c.Fill(Box(plate.x, plate.y, w, h, 4), Brush::Line(plate, plate + Vec2{w, h}, {{0, Rgb(0xFFFDF4)}, {1, Rgb(0xE8D4D8)}}));
  c.Fill(Box(plate.x, plate.y + h * 0.7f, w, h * 0.16f), tint);
  c.Text("星見ヶ丘", {plate.x + w / 2, plate.y + h * 0.48f}, h * 0.36f, Rgb(0x3A2E58));
  c.Text("ほしみがおか", {plate.x + w / 2, plate.y + h * 0.65f}, h * 0.13f, Rgb(0x6A5A80), bold);
  constexpr float z = 4.1f;
  // From here on `size` is the scale at the depth of the bench, no longer that of the name plate
  // at the back.
  size = eye.lens / z;
  Vec2 foot = at(2.5f, 0, z);
  CastShadow(c, foot + Vec2{0.12f, 0.1f} * size, 1.1f * size, 0.2f * size, Rgb(0x8A74B0, 0.8f), 0.7f);
  {
    // The braces end the placing: the cat and the guitar case below are given through `eye` again
    // and would land elsewhere if it still held.
    auto placed = c.Place(foot, size);
    for (float u : {-0.62f, 0.62f}) {
      c.Stroke({{u, -0.42f}, {u, 0}}, 0.055f, Rgb(0x4A3A60));
      c.Stroke({{u + 0.02f, -0.9f}, {u, -0.4f}}, 0.045f, Rgb(0x4A3A60));
    }
    // The upper edge comes first, then the lower one, both from left to right. The fill goes round
    // as a, b, d, e, since the order of the parameters would give a bow tie.
    auto slat = [&](Vec2 a, Vec2 b, Vec2 e, Vec2 d) {
      c.Fill({a, b, d, e}, Brush::Line({-0.8f, 0}, {0.8f, 0}, {{0, Rgb(0xFFD8A4)}, {0.4f, Rgb(0xD08C78)}, {1, Rgb(0x946078)}}));
      c.Stroke({a, b}, 0.014f, Rgb(0xFFEBC4, 0.8f));
    };
    for (float v : {-0.9f, -0.78f, -0.66f}) slat({-0.78f, v}, {0.78f, v}, {-0.78f, v + 0.09f}, {0.78f, v + 0.09f});
    // The seat is seen from above, so each slat is lower and wider than the one behind it: from
    // 0.78 at -0.47 to 0.84 at -0.362. The last one ends at -0.334, where the front board takes
    // over at -0.33.
    for (int i = 0; i < 4; i++) {
      float v = -0.47f + i * 0.036f, w = 0.78f + i * 0.02f;
      slat({-w, v}, {w, v}, {-w - 0.01f, v + 0.028f}, {w + 0.01f, v + 0.028f});
    }
    c.Fill(Box(-0.85f, -0.33f, 1.7f, 0.06f), Rgb(0x7A4A6A));
  }
  // The black cat of platform three waits for whoever gets lost.
  PaintCat(c, eye, {Rgb(0xFFF0E8), Rgb(0xF0B0A0), 90, 0}, 2.5f, 3.85f, Rgb(0x35294C));
  // The case stands at depth 4, nearer than the bench at 4.1, and is therefore painted after it.
  guitarCase(c, at(1.86f, 0, 4), eye.lens / 4);
}

}

// A small station by the sea: the train back into town waits, the sun is nearly down.
void station(Canvas& c, bool hasTrain) {
  // The railcar draws from these dice only when there is a train. The grain of the shelter and the
  // tints of its bells, drawn later, can therefore differ between the two pictures.
  Random dice(5);
  Eye eye{452, 745};
  Vec2 sun{900, 380}, from{0.7f, 0.3f};
  heaven(c, eye.horizon, {Rgb(0x3B56B4), Rgb(0x7A82D0), Rgb(0xE09CB8), Rgb(0xFFB890), Rgb(0xFFDC9C), Rgb(0xFFF2C4)}, Rgb(0xFFD4C0, 0.8f),
    sun, Rgb(0xFFEBB0, 1), 5);
  for (int i = 0; i < 7; i++)
    Cloud(c, dice, {dice.Range(0.f, W), eye.horizon - 8 - i * 7.f}, dice.Range(200.f, 420.f), Rgb(0xFFF4D4), Rgb(0xF0AEA4), 0.1f, from);
  Cloud(c, dice, {560, 420}, 700, Rgb(0xFFEBC8), Rgb(0xA87CB8), 0.42f, from);
  Cloud(c, dice, {1330, 300}, 520, Rgb(0xFFE4C4), Rgb(0xA078BC), 0.24f, {-0.6f, 0.6f});
  // Glow and disc follow the clouds but precede hill and sea, so that these can cut into them.
  c.Glow(sun, 280, 230, Rgb(0xFFE49A, 0.4f), Blend::Screen);
  c.Fill(Ellipse(sun, 30, 30), Rgb(0xFFFEF0));
  auto land =
    headland(c, dice, {925, eye.horizon + 2}, 420, 62, {Rgb(0x5A5090), Rgb(0x7A6AA0), Rgb(0xC08CA0), Rgb(0xFFC8A0)}, Rgb(0xF0B0A0));
  // Three pixels below the ridge, so that the tower stands in the foliage and not on top of it.
  // The x has to lie within the hill, here between 925 and 1345.
  lighthouse(c, {1012, land(1012) + 3}, 74, Rgb(0xFFE7A0), Rgb(0xE8D8E8));
  sea(c, eye.horizon, 640, {Rgb(0xD08C98), Rgb(0x6A66A8), Rgb(0xFFF4CC, 1), sun.x, 0.85f, 0.8f});
  // The line runs between the platform and the sea.
  constexpr float edge = 6.4f, rail = 7.8f;
  // Pixels to a metre at the depth of the rails. It goes to the railcar together with a projection
  // at that same depth, and the two must change together.
  float size = eye.lens / rail;
  Greens scrub{{Rgb(0x3A3A5C), Rgb(0x5C5A64), Rgb(0x9A8460), Rgb(0xF0C47C)}, 6};
  for (int i = 0; i < 17; i++) Crown(c, dice, {i * 94.f, 622}, 70, 22, scrub, from, 0.7f);
  Repaint(c, 626, 700, [&](float x, float y, Color) {
    Color stone = Among(
      {Rgb(0x3A305C), Rgb(0x6A5478), Rgb(0xB08890)}, 0.35f + 0.8f * (Noise(x * 0.22f, y * 0.34f, 2) - 0.5f) + 0.2f * Rise(500, 900, x));
    bool isRail = std::abs(y - 640) < 2;
    return isRail ? Lerp(Rgb(0xFFD8B0), Rgb(0x8A7098), Rise(300, 0, std::abs(x - sun.x))) : stone;
  });
  for (float x : {618.f}) {
    c.Fill(Box(x - 6, 130, 12, 520), Brush::Line({x - 6, 0}, {x + 6, 0}, {{0, Rgb(0x3E3560)}, {0.6f, Rgb(0x5A4878)}, {1, Rgb(0xFFCF9A)}}));
    c.Stroke({{x, 176}, {x - 150, 176}}, 6, Rgb(0x3E3560));
    c.Stroke({{x, 250}, {x - 120, 178}}, 4, Rgb(0x3E3560));
  }
  for (float y : {160.f, 206.f}) c.Stroke(Curve({{-20, y}, {310, y + 14}, {1000, y + 6}, {W + 20, y + 18}}), 2, Rgb(0x4A3E6C));
  // The nose stands at x = -1.5. Lowering v by 0.1 brings the bottom of the body, at 0.1, level
  // with the platform at height 0.
  if (hasTrain) railcar(c, dice, [&](float u, float v) { return eye.At({u - 1.5f, v - 0.1f, rail}); }, size, trainRed, true);
  // The platform, with long shadows towards us.
  float front = eye.At({0, 0, edge}).y;
  Repaint(c, front, H, [&](float x, float y, Color) {
    // This turns the projection round: from a pixel back to the point on the platform, u sideways
    // and z away. It needs rows below the horizon, where the divisor is positive; the painting
    // starts at the front edge, which lies below it.
    float z = eye.height * eye.lens / (y - eye.horizon), u = (x - eye.middle) * z / eye.lens, near = Rise(front, H, y);
    // A line wherever v is close to a whole number. Its width grows with z, so that distant joints
    // do not become too thin to be seen. Called with u * 0.9 and z * 1.1 it gives slabs about 1.11
    // wide and 0.91 deep.
    auto seam = [z](float v) { return Rise(0.004f * z + 0.006f, 0, std::abs(v - std::round(v))); };
    // The stain is taken at the point on the platform and so shrinks with distance; the grain is
    // taken at the pixel and stays equally fine everywhere.
    float stain = Noise(u * 1.3f, z * 2.6f, 4) - 0.5f, grain = Noise(x * 0.9f, y) - 0.5f;
    Color p = Among({Rgb(0x6A5890), Rgb(0xA8849C), Rgb(0xE0AC98), Rgb(0xFFDCAC)}, 0.66f + 0.5f * stain + 0.1f * grain - 0.24f * near);
    if (z > edge - 0.22f) p = Lerp(p, Rgb(0xFFF4DC), 0.8f);
    // A strip 0.4 deep, between z = 5.38 and 5.78, set back from the pale edge that begins at
    // 6.18.
    bool isGuide = z < edge - 0.62f && z > edge - 1.02f;
    if (isGuide) {
      // Yellow plates with knobs, for feet that cannot see.
      Vec2 knob{u * 16 - std::round(u * 16), z * 16 - std::round(z * 16)};
      // Sixteen knobs to a metre in both directions: `knob` is the way to the nearest centre,
      // measured in spacings. A knob is bright up to 0.2 from there and has gone at 0.34.
      p = Lerp(Rgb(0xF2B23A), Rgb(0xFFE48A), Rise(0.34f, 0.2f, knob.Length()) * 0.8f + stain * 0.4f);
    }
    p = Lerp(p, Rgb(0x5A4680), 0.5f * std::max(seam(u * 0.9f), seam(z * 1.1f)) * (isGuide ? 0.4f : 1));
    // A train stands before the light on the left; two posts on the right.
    float lean = (x - sun.x) / (y - eye.horizon + 80), shade = hasTrain ? Rise(-1.62f, -1.78f, lean) : 0;
    // `lean` is the same along any line that leaves a point below the sun, 80 pixels above the
    // horizon, so a shadow given by one value fans out towards the viewer. At 120 pixels below the
    // horizon the first post's shadow lies at 900 + 0.62 * 200 = 1024. The max keeps crossing
    // shadows from adding up.
    for (float post : {0.62f, 1.5f}) shade = std::max(shade, Rise(0.07f, 0.045f, std::abs(lean - post)));
    p = Lerp(p, Rgb(0x58468A), 0.55f * shade);
    // The sun's path on the ground is taken away where there is shade, so it cannot shine through
    // the train or the posts.
    float gleam = Rise(0.95f, 0, std::abs(lean)) * (1 - shade) * Rise(H, front, y);
    return Lerp(p, Rgb(0xFFEDBC), 0.55f * gleam).WithAlpha(1);
  });
  // The repainting of the platform overwrites whatever was there, so everything that stands on it
  // has to come afterwards.
  shelter(c, dice, eye, Rgb(0xFF7FA0));
  Varnish(c, 0.34f);
}

static void parasol(Canvas& c, Vec2 foot, float size, Color cloth, Color day) {
  auto placed = c.Place(foot, size, 9);
  // `around` is in turns, `down` runs from 0 at the tip to 1 at the hem. The tip lies at -2.34;
  // the hem is about 0.98 wide on either side and lies around -1.86. The last term lowers the near
  // half and raises the far one, which makes the hem an ellipse.
  auto dome = [](float around, float down) {
    float a = around * 2 * Engine::pi, r = std::sin(down * 1.35f);
    return Vec2{std::cos(a) * r, -1.72f - 0.62f * std::cos(down * 1.35f) + std::sin(a) * r * 0.13f};
  };
  c.Stroke(
    {{0, 0}, {0, -2.3f}}, 0.045f, Brush::Line({-0.03f, 0}, {0.03f, 0}, {{0, Rgb(0xB8B4D0)}, {0.6f, Rgb(0xFFFFFF)}, {1, Rgb(0xDCD8EC)}}));
  constexpr int panels = 10;
  // First the far half, whose inside is seen, then the near half over it. The sine at the middle
  // of a panel tells to which half it belongs.
  for (int side = 0; side < 2; side++) {
    for (int i = 0; i < panels; i++) {
      float a = (i + 0.5f * side) / panels, b = a + 1.f / panels;
      bool front = std::sin((a + b) * Engine::pi) > 0;
      if (front != (side == 1)) continue;
      Points panel;
      // Down one rib, across the hem, up the other. The middle of the hem is lifted by 0.05, so
      // that the cloth hangs in arcs between the ribs.
      for (int k = 0; k <= 8; k++) panel.push_back(dome(a, k / 8.f));
      Vec2 hem = (dome(a, 1) + dome(b, 1)) * 0.5f + Vec2{0, -0.05f};
      panel.push_back(hem);
      for (int k = 8; k >= 0; k--) panel.push_back(dome(b, k / 8.f));
      Color color = (i % 2 ? Rgb(0xFFFDF4) : cloth) * day;
      // The sun shines through where one looks up into it.
      float light = 0.5f + 0.5f * std::cos((a + b) * Engine::pi);
      color = front ? Tone(color, Lerp(-0.3f, 0.16f, light)) : Tone(Lerp(color, Rgb(0xFFD9A0), 0.3f), -0.2f);
      c.Fill(panel, Brush::Down(-2.4f, -1.7f, {{0, Tone(color, 0.25f)}, {0.5f, color}, {1, Tone(color, -0.1f)}}));
    }
  }
  c.Fill(Ellipse({0, -2.36f}, 0.035f, 0.06f), Rgb(0xFFFFFF));
}

// The place is given without a scale, so all measures are pixels from `foot`, with negative y
// upwards. Light comes from the right, hence the shadow to the left.
static void sandcastle(Canvas& c, Vec2 foot) {
  CastShadow(c, foot + Vec2{-20, 12}, 150, 22, Rgb(0x9A84B8, 0.9f));
  auto placed = c.Place(foot);
  Color sand = Rgb(0xF0C894), lit = Rgb(0xFFF0CC), shade = Rgb(0xB88478);
  auto wall = Brush::Line({-100, 0}, {100, 0}, {{0, shade}, {0.5f, sand}, {1, lit}});
  c.Fill(Closed({{-128, 10, true}, {-96, -12}, {0, -20}, {96, -12}, {130, 10, true}, {0, 18}}), wall);
  auto tower = [&](float x, float w, float h) {
    auto body = Brush::Line({x - w, 0}, {x + w, 0}, {{0, shade}, {0.45f, sand}, {0.85f, lit}, {1, sand}});
    c.Fill(quad({x - w * 0.86f, -h}, {x + w * 0.86f, -h}, {x + w, 2}, {x - w, 2}), body);
    // Four merlons of 0.32 w at a spacing of 0.54 w. The last ends at 1.94 w and so stays on a
    // tower that is 2 w wide.
    for (int i = 0; i < 4; i++) c.Fill(Box(x - w + i * w * 0.54f, -h - 11, w * 0.32f, 13, 2), body);
    c.Fill(Box(x - w, -h - 1, w * 2, 5, 2), lit);
    c.Fill(Box(x - 4, -h * 0.62f, 8, 13, 4), shade);
  };
  tower(-62, 25, 50);
  tower(60, 26, 54);
  c.Fill(quad({-56, -32}, {56, -32}, {60, 4}, {-60, 4}), wall);
  // The middle tower follows the wall and the outer towers because it stands in front of them. Its
  // merlons reach up to -93, so the flagpole, which starts at -92, seems to be stuck into them.
  tower(0, 30, 82);
  c.Fill(Closed({{-13, 5, true}, {-12, -18}, {0, -26}, {12, -18}, {13, 5, true}}), Rgb(0x8A5C64));
  c.Stroke({{0, -92}, {0, -138}}, 3, Rgb(0xA87850));
  c.Fill({{1, -138}, {38, -127}, {1, -114}}, Brush::Line({0, 0}, {38, 0}, {{0, Rgb(0xFF5F86)}, {1, Rgb(0xFF9CB4)}}));
  // Pail and spade.
  c.Fill(quad({104, -22}, {146, -26}, {142, 12}, {112, 14}),
    Brush::Line({104, 0}, {146, 0}, {{0, Rgb(0x2A80B8)}, {0.7f, Rgb(0x5AC0E8)}, {1, Rgb(0xB8F0FF)}}));
  c.Fill(Ellipse({125, -24}, 21, 5, -5), Rgb(0x1E5C90));
  c.Stroke(Curve({{105, -22}, {124, -50}, {146, -26}}), 2.5f, Rgb(0xFFFFFF));
  c.Stroke({{-140, 8}, {-172, -26}}, 5, Rgb(0xF0A040));
  c.Fill(Closed({{-146, 0}, {-124, 6}, {-122, 20}, {-138, 20}}), Rgb(0xE8703C));
}

// Where the waves run out. The sun stands behind the sea, so that all shadows come forward.
static void beach(Canvas& c, Random& dice, Color water, Color day) {
  auto shore = [](float x) {
    return 640 + 26 * std::sin(x * 0.0034f + 0.6f) + 11 * std::sin(x * 0.011f) + 22 * (Noise(x * 0.006f, 4, 2) - 0.5f);
  };
  Repaint(c, 540, H, [&](float x, float y, Color p) {
    // `below` is the distance from the waterline, negative in the water and positive on the sand;
    // every band of this beach is laid out along it.
    float below = y - shore(x), near = Rise(600, H, y);
    // `net` is 1 where the noise crosses 0.5, and these level lines form the meshes of the foam.
    // Dividing by a value that grows with `near` makes the meshes larger towards the viewer.
    float lace = Noise(x * 0.022f / (0.5f + near), y * 0.07f / (0.5f + near), 3), net = 1 - Rise(0, 0.07f, std::abs(lace - 0.5f));
    if (below < 0) {
      // Shallow water, then the last wave, standing and breaking.
      Color shallow = Lerp(Lerp(water, Rgb(0xFFFFFF), 0.4f), Rgb(0xE9EFCB), Rise(-34, 0, below));
      p = Lerp(p, shallow, 0.75f * Rise(-95, -4, below));
      p = Lerp(p, Rgb(0xFFFFFF), net * 0.55f * Rise(-80, -6, below));
      // Zero on the crest, about 62 pixels out from the waterline, with `lace` making it uneven.
      // At `lace` 0.5, 62 pixels out is the dark face of the wave, and 5 pixels nearer to the
      // beach the foam is at its whitest.
      float wave = below + 62 + 20 * (lace - 0.5f);
      p = Lerp(p, Tone(water, -0.2f), 0.55f * Rise(-9, -1, wave) * Rise(9, 0, wave));
      return Lerp(p, Rgb(0xFFFFFF), 0.95f * Rise(0, 4, wave) * Rise(18, 6, wave + 12 * (0.5f - lace)));
    }
    float wet = Rise(58, 26, below + 26 * (lace - 0.5f)), grain = Noise(x * 0.7f, y * 1.1f) - 0.5f;
    float dune = Noise(x * 0.0045f, y * 0.022f, 4) - 0.5f;
    Color sand = Among({Rgb(0xD9A98C), Rgb(0xF3D3A6), Rgb(0xFFEBC4), Rgb(0xFFF8E2)}, 0.62f + dune * 1.2f + grain * 0.16f);
    // Wet sand takes on a bluish shine like that of the sky. `wet` is full up to about 26 pixels
    // from the water and has faded by 58.
    sand = Lerp(sand, Lerp(Rgb(0xC9AE9C), Rgb(0xA8DCEE), 0.55f + 0.5f * dune), wet * 0.86f);
    float foam = Rise(15, 5, below + 16 * (lace - 0.5f));
    // A darker seam just beyond the foam. Multiplying by 1 - foam keeps it from dirtying the
    // white.
    sand = Lerp(sand, Rgb(0xB89890), 0.4f * Rise(21, 13, below + 16 * (lace - 0.5f)) * (1 - foam));
    return Lerp(sand, Rgb(0xFFFFFF), std::max(foam * (0.55f + 0.45f * net), 0.5f * net * Rise(40, 10, below)));
  });
  // Somebody has run into the water.
  for (int i = 0; i < 12; i++) {
    // Twelve prints lead from the viewer to the water, shrinking with distance and falling in turn
    // to the right and to the left. The paler ellipse on each leaves a dark rim that makes it look
    // pressed in.
    float t = i / 12.f, s = Lerp(1.f, 0.4f, t);
    Vec2 p{Lerp(1070.f, 880.f, t) + (i % 2 ? 15 : -15) * s, Lerp(826.f, 690.f, t)};
    c.Fill(Ellipse(p, 6.5f * s, 10 * s, -22), Rgb(0xB98A78, 0.5f));
    c.Fill(Ellipse(p + Vec2{1.5f, 2.5f} * s, 5 * s, 8 * s, -22), Rgb(0xE9C49C, 0.8f));
  }
  sandcastle(c, {236, 770});
  CastShadow(c, {1230, 810}, 250, 36, Rgb(0x8A74B8, 0.9f));
  // Under the parasol: a chair, a hat on it, a guitar.
  {
    auto placed = c.Place({1296, 786}, 1.06f);
    Color wood = Rgb(0xC98A5C), cloth = Rgb(0x3FA8D8);
    c.Stroke({{-70, 10}, {64, -118}}, 8, Tone(wood, -0.25f));
    c.Stroke({{-98, -44}, {52, 20}}, 8, Tone(wood, -0.25f));
    auto seat = Curve({{-100, -46}, {-52, -12}, {0, -36}, {66, -124}});
    auto far = Move(seat, {36, -16});
    for (int i = 0; i < 6; i++) {
      auto edge = [&](float t) { return Map(seat, [&](Vec2 p) { return p + Vec2{36, -16} * t; }); };
      auto a = edge(i / 6.f), b = edge((i + 1) / 6.f);
      // Each stripe lies between two copies of the seat's curve. The second has to run backwards,
      // or joining them would give a shape that crosses itself.
      std::ranges::reverse(b);
      Color stripe = i % 2 ? Rgb(0xFFFFFF) : cloth;
      c.Fill(Join(a, b), Brush::Line({-90, 0}, {90, -110}, {{0, stripe}, {0.45f, Tone(stripe, -0.32f)}, {1, Tone(stripe, -0.05f)}}));
    }
    // These bars lie on the near side and follow the cloth; those on the far side were painted
    // before it.
    c.Stroke({{-64, 22}, {76, -112}}, 8, wood);
    c.Stroke({{-92, -32}, {60, 34}}, 8, wood);
    c.Stroke({{66, -124}, {104, -142}}, 8, Tone(wood, 0.2f));
    // Placed within the chair's own placing, so the hat is given in the chair's measures and moves
    // along with it.
    auto hat = c.Place({92, -138}, 1, 24);
    c.Fill(Ellipse({0, 0}, 42, 13), Brush::Line({-42, 0}, {42, 0}, {{0, Rgb(0xD9A552)}, {1, Rgb(0xFFE9A8)}}));
    c.Fill(Closed({{-21, -2, true}, {-17, -24}, {0, -30}, {17, -24}, {21, -2, true}}),
      Brush::Line({-20, 0}, {20, 0}, {{0, Rgb(0xC9924A)}, {1, Rgb(0xFFE6A0)}}));
    c.Fill(quad({-21, -9}, {21, -9}, {22, -1}, {-22, -1}), Rgb(0xFF6F91));
  }
  parasol(c, {1196, 800}, 158, Rgb(0xFF6A6A), day);
}

// The colours of the hour over the sea.
struct Hour {
  // `hourOf` fills this struct by position, so a field added or moved here has to be added or
  // moved in both of its lists too.
  std::vector<Color> sky, woods;
  Color wisps, glow, cloud, shade, farCloud, farShade, air;
  Vec2 sun, from;
  Waters waters;
};

// Both palettes are built once, on the first call, and live until the program ends, so the
// reference may be kept.
static const Hour& hourOf(bool isRed) {
  // At noon the sun lies at y = -30, above the canvas, so that only its glow reaches the picture.
  // In the evening it stands 40 pixels over the horizon.
  static const Hour noon{{Rgb(0x0F63D2), Rgb(0x2C93F0), Rgb(0x7CCBFA), Rgb(0xDDF5FA)},
    {Rgb(0x2F6E7A), Rgb(0x4F9A80), Rgb(0x9CCB8C), Rgb(0xDDEBB0)}, Rgb(0xF6FBFF, 0.7f), Rgb(0xFFF6D2, 0.95f), Rgb(0xFFFEF8), Rgb(0x8CAEE8),
    Rgb(0xF4FBFC), Rgb(0xB6D8F2), Rgb(0x9AD4EE), {1150, -30}, {0.55f, -0.8f},
    {Rgb(0x1B86D0), Rgb(0x2CC8CE), Rgb(0xFFFFFF, 0.95f), 1120, 0.55f, 0.9f}};
  static const Hour red{{Rgb(0x3A4AA8), Rgb(0x8A6CC4), Rgb(0xF08CA8), Rgb(0xFFB486), Rgb(0xFFE2A0)},
    {Rgb(0x4A3C78), Rgb(0x6E5490), Rgb(0xB4789C), Rgb(0xFFB898)}, Rgb(0xFFC8B8, 0.85f), Rgb(0xFFE6A8, 1), Rgb(0xFFE4C0), Rgb(0x9A6CB0),
    Rgb(0xFFEBC4), Rgb(0xE890A0), Rgb(0xE89CA0), {946, 396}, {0.5f, 0.4f},
    {Rgb(0xD87C90), Rgb(0x8A78C0), Rgb(0xFFF0C0, 1), 946, 0.8f, 0.9f}};
  return isRed ? red : noon;
}

void seaside(Canvas& c, bool isRed) {
  Random dice(9);
  auto& hour = hourOf(isRed);
  constexpr float horizon = 436;
  heaven(c, horizon, hour.sky, hour.wisps, hour.sun, hour.glow, 9);
  for (int i = 0; i < 9; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - i * 3.f}, dice.Range(130.f, 300.f), hour.farCloud, hour.farShade, isRed ? 0.12f : 0.22f,
      hour.from);
  Cloud(c, dice, {290, 432}, 900, hour.cloud, hour.shade, 0.46f, hour.from);
  Cloud(c, dice, {1330, 430}, 520, hour.cloud, hour.shade, 0.34f, hour.from);
  Cloud(c, dice, {860, 190}, 300, hour.cloud, hour.shade, 0.18f, hour.from);
  // Only the evening sun is within the canvas and needs a disc.
  if (isRed) {
    c.Glow(hour.sun, 360, 280, Rgb(0xFFE0A0, 0.6f), Blend::Screen);
    c.Fill(Ellipse(hour.sun, 32, 32), Rgb(0xFFFEF0));
  }
  // A headland with its light, and what sails by.
  auto land = headland(c, dice, {1010, horizon + 3}, 560, 92, hour.woods, hour.air);
  // The black lamp leaves the light out at both hours.
  lighthouse(c, {1180, land(1180) + 4}, 84, Rgb(0), isRed ? Rgb(0xF0D8E0) : Rgb(0xF6F8FF));
  sea(c, horizon, 700, hour.waters);
  // Position and size of each boat. The further below the horizon its waterline, the larger it is:
  // size 9 at 7 pixels, 22 at 16.
  for (auto [x, y, s] : {std::tuple{620.f, 446.f, 15.f}, {700.f, 443.f, 9.f}, {392.f, 452.f, 22.f}}) {
    c.Fill(Closed({{x - s * 0.1f, y - s * 2.3f, true}, {x + s * 0.9f, y - s * 0.6f}, {x + s, y - s * 0.3f, true},
             {x - s * 0.1f, y - s * 0.3f, true}}),
      Rgb(0xFFFFFF));
    c.Fill(
      Closed({{x - s * 0.2f, y - s * 2, true}, {x - s * 0.2f, y - s * 0.3f, true}, {x - s * 0.8f, y - s * 0.3f, true}}), Rgb(0xFFD9C0));
    c.Fill(quad({x - s, y - s * 0.2f}, {x + s * 1.1f, y - s * 0.2f}, {x + s * 0.8f, y + s * 0.12f}, {x - s * 0.7f, y + s * 0.12f}),
      Rgb(0x2F4F88));
  }
  beach(c, dice, hour.waters.near, isRed ? Rgb(0xFFDCD0) : Rgb(0xFFFFFF));
  // Castle, chair and most of the sand are painted in daylight colours; this washes them into the
  // evening afterwards. Green and blue lose more than red: white away from the gleam becomes about
  // 0.97, 0.71, 0.84. It sets in between rows 500 and 640, which leaves the sky as it is.
  if (isRed)
    Repaint(c, 470, H, [&](float x, float y, Color p) {
      float there = Rise(500, 640, y), gleam = 0.2f * Rise(420, 0, std::abs(x - hour.sun.x)) * Rise(H, 600, y);
      Color evening{p.r * 0.94f + 0.03f + gleam, p.g * 0.68f + 0.03f + gleam * 0.75f, p.b * 0.74f + 0.1f + gleam * 0.3f, 1};
      return Lerp(p, evening, there);
    });
  Varnish(c, 0.5f);
}

void starryHeaven(Canvas& c, Random& dice, float horizon) {
  heaven(c, horizon, {Rgb(0x050822), Rgb(0x0E1546), Rgb(0x1E2C74), Rgb(0x3C4C9C), Rgb(0x7A80C0)}, Rgb(0x5A6CB8, 0.35f), {200, horizon},
    Rgb(0xFFB890, 0.3f), 15);
  Repaint(c, 0, horizon, [&](float x, float y, Color p) {
    // The Milky Way rises out of the sea.
    float across = (x - 760 + (y - horizon) * 0.9f) * 0.74f, band = std::exp(-across * across / 16000),
          dust = Noise(x * 0.009f, y * 0.011f, 5);
    // The middle of the band runs along x = 760 + 0.9 * (horizon - y). The factor 0.74 turns the
    // sideways distance into the one square to that slanting line. The light fades over the last
    // 200 pixels above the horizon.
    float light = band * (0.2f + 0.85f * Rise(0.34f, 0.7f, dust)) * Rise(horizon, horizon - 200, y),
          rose = Noise(x * 0.004f + 30, y * 0.004f);
    return Color{p.r + light * Lerp(0.26f, 0.44f, rose), p.g + light * 0.32f, p.b + light * 0.52f, 1};
  });
  Dabs dabs(c);
  for (int i = 0; i < 1800; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, horizon - 20)};
    float across = (p.x - 760 + (p.y - horizon) * 0.9f) * 0.74f;
    // Every fifth star may stand anywhere; the others are kept by chance, the more likely the
    // closer they are to the middle of the Milky Way.
    if (i % 5 && std::exp(-across * across / 14000) < dice.Value()) continue;
    // The fourth power leaves few large stars: a draw of 0.5 gives a size of 0.56, and only one
    // near 1 comes close to 1.4.
    dabs.Dot(
      p, 0.5f + 0.9f * std::pow(dice.Value(), 4.f), Lerp(Rgb(0xFFF0D8), Rgb(0xD0E0FF), dice.Value()).WithAlpha(dice.Range(0.25f, 1.f)));
  }
  Stars(c, dice, 46, horizon - 130);
}

// The wall against the sea: old concrete, its edge in the light.
static void seaWall(Canvas& c, const std::function<float(float)>& top, const std::vector<Color>& tones, Color edge) {
  // Nothing above row 680 is touched, so `top` must not go higher than that, or the wall would be
  // cut off there. `tones` run from dark to light and must not be empty, since the joints use the
  // first.
  Repaint(c, 680, H, [&](float x, float y, Color p) {
    float below = y - top(x);
    if (below < 0) return p;
    // A broad ledge on which one can sit, then its front.
    bool isLedge = below < 46;
    // Dividing by a value that grows downwards spreads the pattern out from the middle of the
    // picture, so that joints and stains lean outwards as on something near. The front takes its
    // stains from another part of the noise than the ledge.
    float u = (x - W / 2) / (1 + below * 0.004f), stain = Noise(u * 0.012f, below * 0.03f + (isLedge ? 0 : 9), 5) - 0.5f,
          run = Noise(u * 0.09f, 7, 2) - 0.5f, grain = Noise(x * 0.8f, y * 0.8f) - 0.5f;
    // Joints lie 246 pixels apart, and `joint` is the distance to the nearest. Adding 2000 keeps
    // fmod's argument positive left of the middle, where u is negative; otherwise the spacing
    // would break there.
    float joint = std::abs(std::fmod(u + 2000, 246.f) - 123), light = isLedge ? 0.78f - below * 0.004f : 0.42f - (below - 46) * 0.0032f;
    Color stone = Among(tones, light + 0.5f * stain + 0.12f * grain + (isLedge ? 0 : 0.16f * run));
    stone = Lerp(stone, tones[0], 0.7f * Rise(2.6f, 0.6f, joint));
    // The alpha of `edge` is used as the strength of the light, fully along the top and by half
    // where the ledge breaks off.
    stone = Lerp(stone, edge, edge.a * std::max(Rise(5, 1, below), 0.5f * Rise(4, 0, std::abs(below - 46)))).WithAlpha(1);
    return Lerp(p, stone, Rise(0, 1.5f, below)).WithAlpha(1);
  });
}

static void teaCup(Canvas& c, Vec2 foot, float scale, Color glaze, Color light) {
  CastShadow(c, foot + Vec2{-8, 2} * scale, 52 * scale, 9 * scale, Rgb(0x30346C, 0.9f));
  auto placed = c.Place(foot, scale);
  // Three quarters of the glaze is dimmed by a night blue, so that the cup fits the dark without
  // losing its own colour.
  Color night = Lerp(glaze * Rgb(0x8088C8), glaze, 0.25f);
  c.Outline(Closed({{22, -42}, {40, -40}, {41, -22}, {21, -14}}), 5, night);
  c.Fill(Closed({{-25, -52, true}, {25, -52, true}, {23, -12}, {15, 0, true}, {-15, 0, true}, {-23, -12}}),
    Brush::Line(
      {-25, 0}, {25, 0}, {{0, Tone(night, -0.35f)}, {0.45f, night}, {0.8f, Lerp(night, light, 0.6f)}, {1, Lerp(night, light, 0.3f)}}));
  c.Fill(Ellipse({0, -52}, 25, 6.5f), Lerp(night, Rgb(0xFFFFFF), 0.45f));
  c.Fill(Ellipse({0, -51.5f}, 21, 4.6f), Rgb(0x7A4A50));
  for (float x : {-8.f, 7.f}) {
    auto steam = Curve({{x, -58}, {x + 9, -78}, {x - 6, -100}, {x + 6, -128}});
    // A wide and a narrow stroke of the same faint colour lie on each other, which makes the steam
    // denser in its middle.
    for (float wide : {13.f, 7.f}) c.Ink(steam, wide, Lerp(light, Rgb(0xFFFFFF), 0.6f).WithAlpha(0.12f), 0.3f, 0.1f);
  }
}

// From the sea wall of the town, at night.
void cape(Canvas& c, Color lamp, bool isTownLit) {
  Random dice(15);
  bool isLit = lamp.r > 0;
  constexpr float horizon = 468;
  starryHeaven(c, dice, horizon);
  for (int i = 0; i < 5; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - 6 - i * 8.f}, dice.Range(260.f, 480.f), Rgb(0x7C88C8, 0.8f), Rgb(0x39458C), 0.14f,
      {0.5f, -0.6f});
  // The town on its bay.
  headland(c, dice, {-160, horizon + 3}, 640, 84, {Rgb(0x0C1236), Rgb(0x141C4C), Rgb(0x222C66), Rgb(0x3C4888)}, Rgb(0x2C3878));
  Dabs dabs(c);
  for (int i = 0; i < 130; i++) {
    float x = 440 * std::pow(dice.Value(), 1.3f) - 10, low = dice.Value();
    // The sine has the same start and width as the hill, so the lights follow its arch. Squaring
    // `low` gathers them near the water; at most they climb 46 pixels, and that only at x = 160.
    Vec2 p{x, horizon - 2 - 46 * low * low * std::sin((x + 160) / 640 * Engine::pi)};
    Color light = i % 5 ? Rgb(0xFFD48A) : Rgb(0xB8E8FF);
    float size = dice.Range(0.8f, 1.9f);
    // The test comes after all draws for this light, so the dice stand the same whether the town
    // is lit or dark, and the hill painted below does not change with it.
    if (!isTownLit) continue;
    if (i % 3 == 0) c.Glow(p, 11, 11, light.WithAlpha(0.6f), Blend::Screen);
    dabs.Dot(p, size, Lerp(light, Rgb(0xFFFFFF), 0.4f));
  }
  auto land = headland(c, dice, {900, horizon + 4}, 760, 132,
    {Rgb(0x0A0F30), Rgb(0x141B4A), Rgb(0x27326E), isLit ? Lerp(Rgb(0x5A66A8), lamp, 0.5f) : Rgb(0x5A68AC)}, Rgb(0x2A3676));
  lighthouse(c, {1106, land(1106) + 8}, 216, lamp, Rgb(0xC9CDE8));
  // With the lamp lit, the gleam on the water takes its colour and the x of the tower, 1106. If
  // the tower moves, this number has to move too.
  sea(c, horizon, 790,
    {Rgb(0x16205C), Rgb(0x0A1038), isLit ? lamp.WithAlpha(1.f) : Rgb(0xB8C8FF, 0.6f), isLit ? 1106.f : 700.f, 0.85f, 0.9f});
  seaWall(
    c, [](float x) { return 716 + x * 0.012f; }, {Rgb(0x10143C), Rgb(0x262C62), Rgb(0x464C86), Rgb(0x7A80B4)},
    isLit ? lamp.WithAlpha(0.8f) : Rgb(0xB0BCF0, 0.6f));
  // Two cups of tea, still warm: nobody sits here alone.
  teaCup(c, {1196, 752}, 1, Rgb(0xF4F2FA), isLit ? lamp : Rgb(0xB8C8FF));
  teaCup(c, {1282, 760}, 1.06f, Rgb(0xF08AA4), isLit ? lamp : Rgb(0xB8C8FF));
  Varnish(c, 0.7f);
}

// The same wall on the day when there is no sea to be seen. With a lamp the whole air is alight.
void fog(Canvas& c, Color lamp) {
  bool isLit = lamp.r > 0;
  Vec2 light{1080, 196};
  Color far = isLit ? Lerp(lamp, Rgb(0xFFFFFF), 0.4f) : Rgb(0xC0CEE6), deep = isLit ? Rgb(0x7078B8) : Rgb(0x6A7CAC);
  // The bare fog at one pixel. It is densest with light around row 430, where the share is 0.82
  // before the noise, and darkens above and below.
  auto air = [&](float x, float y) {
    float bank = Noise(x * 0.0022f + 3, y * 0.0075f, 5) - 0.5f, share = 0.52f + 0.3f * std::cos((y - 430) * 0.0062f) + bank * 0.7f;
    Color p = Lerp(deep, far, std::clamp(share, 0.f, 1.f));
    if (!isLit) return p;
    // Rays, where the fog is thinner.
    Vec2 out = Vec2{x, y} - light;
    // The noise is read on a circle, by cosine and sine of the angle. Read by the angle itself it
    // would show a seam where atan2 jumps from pi to -pi.
    float way = std::atan2(out.y, out.x), distance = out.Length(), ray = Noise(std::cos(way) * 4 + 40, std::sin(way) * 4 + 9, 3) - 0.5f;
    // Near the lamp the sum exceeds 1 and is clamped to a white core; some 228 pixels away the
    // first term has halved to about 0.58.
    return Lerp(p, Rgb(0xFFFDF0), std::clamp(1.15f / (1 + distance * distance / 52000) + ray * 1.1f * std::exp(-distance / 620), 0.f, 1.f));
  };
  Repaint(c, 0, H, [&](float x, float y, Color) { return air(x, y).WithAlpha(1); });
  // The copy has to be taken now, while there is only fog on the canvas: `hide` blends back
  // towards it, so that things dissolve into the very air behind them, rays included.
  Canvas empty = c.Copy();
  Glance nothing(empty);
  auto hide = [&](float low, float high, float share) {
    Repaint(c, low, high, [&](float x, float y, Color p) {
      // The veil grows from nothing at `low` to its strength after 30 percent of the way. Having
      // `low` in the noise gives veils at different heights different wisps.
      float there = share * Rise(low, Lerp(low, high, 0.3f), y) * (0.7f + 0.6f * Noise(x * 0.004f + low, y * 0.014f, 3));
      return Lerp(p, nothing.At(x, y), std::min(there, 1.f)).WithAlpha(1);
    });
  };
  Color dark = isLit ? Rgb(0x4A4C8C) : Rgb(0x5C6E88);
  auto veiled = [&](float seen) { return Lerp(far, dark, seen); };
  // A row of lamps along the shore. The nearest still has an edge, the last one is only a light.
  constexpr Vec2 vanishing{150, 560};
  // From the farthest lamp to the nearest. The scale s falls from 1 at i = 0 to 0.28 at i = 5,
  // which puts that foot near (483, 613) and leaves its post barely 9 percent of the dark colour.
  for (int i = 5; i >= 0; i--) {
    float s = 1 / (1 + 0.52f * static_cast<float>(i)), seen = 0.78f * std::pow(s, 1.7f);
    Vec2 foot = Lerp(vanishing, Vec2{1350, 752}, s), head = foot - Vec2{76 * s, 452 * s};
    Color post = veiled(seen);
    c.Glow(head, 420 * s, 380 * s, isLit ? Rgb(0xFFFFFF, 0.1f) : Rgb(0xFFC47A, 0.5f), Blend::Screen);
    auto pole = [&](float y) { return Brush::Down(y, foot.y, {{0, post}, {0.55f, post}, {1, post.WithAlpha(0.1f)}}); };
    c.Fill(Box(foot.x - 7 * s, head.y + 12 * s, 14 * s, 440 * s), pole(head.y));
    c.Stroke(Curve({{foot.x, head.y + 18 * s}, {foot.x - 16 * s, head.y - 16 * s}, {head.x + 8 * s, head.y - 20 * s}}), 10 * s, post);
    c.Fill(Closed({{head.x - 30 * s, head.y - 4 * s, true}, {head.x, head.y - 30 * s}, {head.x + 30 * s, head.y - 4 * s, true}}), post);
    c.Glow(head, 130 * s, 116 * s, isLit ? Rgb(0xFFFFFF, 0.3f) : Rgb(0xFFF0CC, 0.95f), Blend::Screen);
    c.Fill(Ellipse(head, 21 * s, 10 * s), Rgb(0xFFFBEA, 0.6f + 0.4f * seen));
    // A veil after every second lamp also covers those painted before it, so the far ones sink
    // deeper into the fog than the near ones.
    if (i % 2 == 0) hide(foot.y - 330 * s, foot.y + 60, 0.34f);
  }
  seaWall(
    c, [](float x) { return 728 + x * 0.012f; },
    {Lerp(deep, dark, 0.75f), Lerp(deep, dark, 0.35f), Lerp(deep, far, 0.35f), Lerp(deep, far, 0.8f)}, Rgb(0xFFFFFF, 0.5f));
  if (!isLit) c.Glow({1230, 762}, 420, 70, Rgb(0xFFCC88, 0.5f), Blend::Screen);
  hide(640, 900, 0.3f);
  Varnish(c, isLit ? 0.5f : 0.25f, 0.4f);
}

}

namespace World::Art {

// The car fills its canvas: at 134 pixels to a metre its nose stands at x = 1750 and its back at
// 1750 - 13 * 134 = 8. Another `size` needs another canvas. All its doors are shut, since it does
// not wait.
Canvas PaintPassingTrain() {
  constexpr float size = 134;
  Canvas c(1760, 580);
  Engine::Random dice(31);
  Scenery::railcar(c, dice, [](float u, float v) { return Vec2{1750 + u * size, 490 - v * size}; }, size, Scenery::trainRed, false);
  return c;
}

}
