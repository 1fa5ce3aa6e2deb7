#include "Moments.h"

#include "Cards.h"
#include "Figure.h"
#include "engine/core/Random.h"

namespace World::Art {

using Engine::Random;

namespace {

// What the camera sees through: nearer than she is and out of focus.
using Near = void (*)(Canvas& c, Random& dice, Color tint);

void crowd(Canvas& c, Random& dice, Color tint) {
  float w = c.Width(), h = c.Height();
  for (int row = 0; row < 2; row++) {
    float y = h * (row ? 1.04f : 0.985f);
    for (float x = -20; x < w + 40; x += dice.Range(52.f, 86.f)) {
      Color dark = Lerp(Rgb(0x1A1236), tint, row ? 0.06f : 0.16f);
      float lift = dice.Range(0.f, h * 0.04f), size = dice.Range(26.f, 36.f);
      Vec2 head{x, y - lift}, hand = head + Vec2{dice.Range(-26.f, 34.f), -dice.Range(46.f, 90.f)};
      c.Fill(Ellipse(head, size, size * 1.1f), dark);
      c.Stroke({head + Vec2{size * 0.8f, 30}, hand}, 15, dark);
      Color glow = dice.Value() < 0.7f ? Tone(tint, 0.35f) : Tone(Turn(tint, dice.Range(60.f, 300.f)), 0.3f);
      Vec2 tip = hand + Vec2{dice.Range(-12.f, 14.f), -58};
      c.Glow((hand + tip) * 0.5f, 36, 54, glow.WithAlpha(0.6f), Blend::Screen);
      c.Stroke({hand, tip}, 11, glow);
      c.Stroke({hand, tip}, 5, Rgb(0xFFFFFF));
    }
  }
}

void blossoms(Canvas& c, Random& dice, Color) {
  float w = c.Width();
  for (int side : {0, 1}) {
    Vec2 from{side ? w + 20 : -20, side ? -20.f : 60.f}, to{side ? w * 0.62f : w * 0.3f, side ? 120.f : 30.f};
    c.Ink(Curve({{from.x, from.y}, {Lerp(from.x, to.x, 0.5f), from.y + 40}, {to.x, to.y}}), 17, Rgb(0x6A4148), 1, 0);
    for (int i = 0; i < 34; i++) {
      float t = dice.Value();
      Vec2 p = from + (to - from) * t + Vec2{dice.Range(-50.f, 50.f), dice.Range(-20.f, 64.f)};
      float size = dice.Range(11.f, 22.f);
      for (int k = 0; k < 5; k++) {
        float a = k * 1.2566f;
        c.Fill(Ellipse(p + Vec2{std::cos(a), std::sin(a)} * (size * 0.5f), size * 0.5f, size * 0.4f, a * 57.3f),
          i % 3 ? Rgb(0xFFC4DA) : Rgb(0xFFE4EE));
      }
      c.Fill(Ellipse(p, size * 0.16f, size * 0.16f), Rgb(0xE86A92));
    }
  }
}

void lanterns(Canvas& c, Random&, Color) {
  float w = c.Width();
  for (auto [x, y, r] : {std::tuple{0.08f, 70.f, 64.f}, {0.95f, 130.f, 78.f}, {0.76f, 20.f, 44.f}}) {
    Vec2 p{x * w, y};
    c.Glow(p, r * 2, r * 2, Rgb(0xFFB05A, 0.5f), Blend::Screen);
    c.Fill(Ellipse(p, r, r * 1.16f), Brush::Round(p, r * 1.2f, {{0, Rgb(0xFFF2C0)}, {0.6f, Rgb(0xFF9A4A)}, {1, Rgb(0xD84A3A)}}));
    for (int i = -2; i <= 2; i++)
      c.Stroke(Curve({{p.x - r, p.y + i * r * 0.36f}, {p.x, p.y + i * r * 0.42f}, {p.x + r, p.y + i * r * 0.36f}}), 2, Rgb(0xB83A2A, 0.6f));
  }
}

void snowflakes(Canvas& c, Random& dice, Color) {
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, (float)c.Width()), dice.Range(0.f, (float)c.Height())};
    float r = 2 + 20 * std::pow(dice.Value(), 4.f);
    c.Glow(p, r * 1.4f, r * 1.4f, Rgb(0xFFFFFF, r > 12 ? 0.6f : 0.95f));
  }
}

void rain(Canvas& c, Random& dice, Color tint) {
  float w = c.Width(), h = c.Height();
  for (int i = 0; i < 190; i++) {
    Vec2 p{dice.Range(0.f, w * 1.1f), dice.Range(-40.f, h)};
    float length = dice.Range(30.f, 120.f);
    c.Ink({p, p + Vec2{-length * 0.16f, length}}, dice.Range(1.4f, 3.4f), Rgb(0xE4ECFF, dice.Range(0.25f, 0.75f)), 0, 0.4f);
  }
  for (int i = 0; i < 34; i++) {
    Vec2 p{dice.Range(0.f, w), h * dice.Range(0.84f, 0.99f)};
    float r = dice.Range(8.f, 26.f);
    c.Outline(Ellipse(p, r, r * 0.26f), 1.8f, Lerp(Rgb(0xFFFFFF), tint, 0.3f).WithAlpha(0.6f));
  }
}

void spray(Canvas& c, Random& dice, Color) {
  float w = c.Width(), h = c.Height();
  for (int i = 0; i < 120; i++) {
    float a = dice.Range(-1.3f, 1.3f), far = dice.Range(0.1f, 1.f);
    Vec2 p{w / 2 + std::sin(a) * w * 0.55f * far, h * 0.94f - std::cos(a) * h * 0.34f * far + far * far * 90};
    float r = dice.Range(2.f, 11.f) * (1.2f - far * 0.6f);
    c.Fill(Ellipse(p, r, r * 1.2f),
      Brush::Round(p - Vec2{r * 0.3f, r * 0.4f}, r * 1.5f, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xCFF4FF, 0.85f)}, {1, Rgb(0x6FC8F0, 0.5f)}}));
  }
  for (int i = 0; i < 3; i++)
    c.Ink(Curve({{-20, h * (0.93f + i * 0.03f)}, {w * 0.3f, h * (0.91f + i * 0.03f)}, {w * 0.7f, h * (0.95f + i * 0.02f)},
            {w + 20, h * (0.92f + i * 0.03f)}}),
      12, Rgb(0xFFFFFF, 0.8f), 0.5f, 0.5f);
}

void table(Canvas& c, Random&, Color tint) {
  float w = c.Width(), h = c.Height();
  c.Fill({{-10, h * 0.9f}, {w + 10, h * 0.9f}, {w + 10, h}, {-10, h}}, Brush::Down(h * 0.9f, h, {{0, Rgb(0xF0C896)}, {1, Rgb(0xC08A58)}}));
  for (auto [x, size] : {std::pair{0.2f, 74.f}, {0.84f, 58.f}}) {
    Vec2 p{w * x, h * 0.9f};
    c.Fill(Ellipse(p + Vec2{0, size * 0.34f}, size * 1.2f, size * 0.26f), Rgb(0xFFFFFF));
    c.Fill(Closed({{p.x - size * 0.7f, p.y - size * 0.5f, true}, {p.x + size * 0.7f, p.y - size * 0.5f, true},
             {p.x + size * 0.5f, p.y + size * 0.26f}, {p.x - size * 0.5f, p.y + size * 0.26f}}),
      Brush::Line({p.x - size, 0}, {p.x + size, 0}, {{0, Rgb(0xFFFFFF)}, {1, Tone(tint, 0.5f)}}));
    c.Fill(Ellipse(p - Vec2{0, size * 0.5f}, size * 0.7f, size * 0.18f), Rgb(0x8A5434));
    for (float k : {-0.2f, 0.16f})
      c.Ink(
        Curve({{p.x + k * size, p.y - size * 0.7f}, {p.x + (k + 0.16f) * size, p.y - size * 1.1f}, {p.x + k * size, p.y - size * 1.5f}}), 9,
        Rgb(0xFFFFFF, 0.5f));
  }
}

Near nearOf(const Moment& m) {
  if (m.pose.stance == Stance::Umbrella) return rain;
  switch (m.place) {
    case Place::Stage: return crowd;
    case Place::Park: return blossoms;
    case Place::Festival: return lanterns;
    case Place::Snow: return snowflakes;
    case Place::Seaside: return spray;
    case Place::Cafe: return table;
    default: return nullptr;
  }
}

// The moon, for who sits on it.
void paintMoon(Canvas& c, Vec2 seat, float scale) {
  Vec2 p = seat + Vec2{-10, -300 * scale};
  c.Glow(p, 700 * scale, 700 * scale, Rgb(0xFFF2B8, 0.7f), Blend::Screen);
  Points moon;
  for (int i = 0; i <= 60; i++) {
    float a = (-20 + i * 3.7f) * Engine::pi / 180;
    moon.push_back(p + Vec2{std::cos(a), std::sin(a)} * (430 * scale));
  }
  for (int i = 60; i >= 0; i--) {
    float a = (-20 + i * 3.7f) * Engine::pi / 180;
    moon.push_back(p + Vec2{std::cos(a) * 400 + 14, std::sin(a) * 330 - 34} * scale);
  }
  c.Fill(moon, Brush::Down(p.y, p.y + 430 * scale, {{0, Rgb(0xFFFBE0)}, {1, Rgb(0xFFD98A)}}));
  c.Contour(moon, 3, Rgb(0xE0A850));
}

// The handrail on which she leans.
void paintRail(Canvas& c, float y, float scale, bool hasSnow, const Light& light) {
  float w = c.Width(), thick = 46 * scale;
  Color metal = Lerp(Rgb(0x5E4A78), light.shade, 0.3f);
  for (float x = 26 * scale; x < w; x += 118 * scale) {
    c.Fill(Box(x, y + thick * 0.8f, 17 * scale, 900),
      Brush::Line({x, 0}, {x + 17 * scale, 0}, {{0, Tone(metal, 0.4f)}, {0.4f, metal}, {1, Tone(metal, -0.3f)}}));
  }
  auto bar = Box(-20, y, w + 40, thick, thick / 2);
  c.Fill(Move(bar, {0, 9 * scale}), Rgb(0x2A1848, 0.35f));
  c.Fill(bar, Brush::Down(y, y + thick, {{0, light.rim}, {0.16f, Tone(metal, 0.45f)}, {0.5f, metal}, {1, Tone(metal, -0.4f)}}));
  if (!hasSnow) return;
  Knots snow{{-30, y + 12 * scale, true}, {-30, y - 14 * scale}};
  for (int i = 0; i <= 12; i++) snow.push_back({w * i / 12, y - (13 + i * 7 % 5 * 3) * scale});
  snow.push_back({w + 30, y + 12 * scale, true});
  c.Fill(Closed(snow), Brush::Down(y - 26 * scale, y + 12 * scale, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xC4D4F8)}}));
}

}

Canvas PaintMoment(int width, int height, const Look& look, const Moment& m) {
  float w = width, h = height;
  Random dice(m.seed);
  bool sits = m.pose.stance == Stance::Ledge, leaps = m.pose.stance == Stance::Jump || m.pose.stance == Stance::Run,
       isWhole = sits || leaps || (!m.isClose && m.pose.stance != Stance::Lean);
  float side = m.pose.mirrored ? -1 : 1, slant = side * (leaps ? -6.f : sits ? 0.f : m.isClose ? 4.f : -3.f);

  // The place, seen slightly askew.
  Canvas c(width, height);
  bool isHall = m.place == Place::Stage;
  auto scene = PaintPlace(m.place, isHall ? Lerp(Rgb(0xA050FF), m.tint, 0.3f) : m.tint, m.seed);
  if (!isWhole) scene.Blur(3.5f);
  float zoom = h / sceneHeight * 1.14f;
  {
    auto turned = c.Place({w / 2, h / 2}, 1, slant);
    c.Draw(scene, {-sceneWidth * zoom / 2 + side * w * 0.1f, -h * 0.57f}, zoom);
  }
  auto light = LightOf(m.place, m.tint);
  // The hall lies in the dark, so that she and the lamps shine.
  if (isHall) c.FillAll(Brush::Down(0, h, {{0, Rgb(0x5A48D0)}, {1, Rgb(0xB8A8FF)}}), Blend::Multiply);
  if (m.pose.stance == Stance::Umbrella) {
    c.FillAll(Rgb(0x2C2A6E, 0.38f));
    light.air = Rgb(0xD2D8FF);
  }
  // Light from behind her, to one side.
  Vec2 lamp{w * (0.5f - side * 0.32f), h * 0.1f};
  c.Glow(lamp, w * 0.9f, w * 0.9f, light.rim.WithAlpha(m.isGreat ? 0.75f : 0.45f), Blend::Screen);
  for (int i = 0; i < (m.isGreat ? 11 : 6); i++)
    Beam(c, lamp, i * (m.isGreat ? 33.f : 22.f) - 40 * side, h * 1.2f, dice.Range(2.f, 6.f), light.rim.WithAlpha(m.isGreat ? 0.4f : 0.24f));

  float scale = (isWhole        ? sits                                    ? 1.02f
                             : leaps || m.pose.stance == Stance::Umbrella ? 0.88f
                                                                          : 1.18f
                    : m.isGreat ? 1.56f
                                : 1.68f) *
    h / 960,
        tall = look.tall, neck = -HeadAt(m.pose).y;
  Vec2 head{w / 2 + side * (isWhole ? 8 : 22),
    h *
      (isWhole ? sits                           ? 0.33f
            : leaps                             ? 0.25f
            : m.pose.stance == Stance::Umbrella ? 0.24f
                                                : 0.29f
               : 0.37f)};
  if (sits) paintMoon(c, head + Vec2{0, (neck + 292 * tall) * scale}, scale);
  else if (isWhole) c.Glow(head + Vec2{0, (leaps ? 1070.f : neck + 940 * tall) * scale}, 150 * scale, 30 * scale, Rgb(0x2A1848, 0.5f));

  Pose pose = m.pose;
  pose.lean = slant * 0.6f + side * (leaps ? 5.f : 0.f);
  auto figure = PaintFigure(width, height, look, pose, {head, scale});
  Shine(figure, light, {-side * 0.7f, -0.7f}, m.isGreat ? 1.1f : 0.9f);
  auto halo = figure.Silhouette(light.rim);
  halo.Blur(26);
  c.Draw(halo, {}, 1, m.isGreat ? 0.55f : 0.3f, Blend::Screen);
  c.Draw(figure);
  if (m.pose.stance == Stance::Lean) paintRail(c, head.y + (neck + 214 * tall) * scale, scale, m.place == Place::Snow, light);

  if (auto paint = nearOf(m)) {
    bool isSharp = paint == rain || paint == snowflakes || paint == spray;
    Canvas near(width, height);
    paint(near, dice, m.tint);
    if (!isSharp) near.Blur(5);
    c.Draw(near);
  }
  Vec2 face = head + Vec2{0, 30 * scale};
  float clear = 125 * scale;
  if (m.place == Place::Park || m.place == Place::Dream || m.isGreat)
    Petals(c, m.seed, m.isGreat ? 46 : 26, 15, m.place == Place::Park ? Rgb(0xFFB3CC) : Tone(m.tint, 0.4f), face, clear);
  Bokeh(c, m.seed + 5, m.isGreat ? 26 : 12, 10, 70, {light.rim, Tone(m.tint, 0.5f), Rgb(0xFFFFFF)}, 0.3f);
  Sparkles(c, m.seed + 1, m.isGreat ? 60 : 16, m.isGreat ? 19 : 12, Rgb(0xFFFFFF, 0.95f), face, clear);
  // The edges fall back, the light blooms.
  c.FillAll(
    Brush::Round({w / 2, h * 0.42f}, h * 0.78f, {{0, Rgb(0xFFFFFF)}, {0.62f, Rgb(0xFFFFFF)}, {1, Lerp(Rgb(0xFFFFFF), light.shade, 0.5f)}}),
    Blend::Multiply);
  Bloom(c, 16, m.isGreat ? 0.36f : 0.28f);
  return c;
}

}
