#include "Moments.h"

#include "Cards.h"
#include "Figure.h"
#include "Nearby.h"
#include "Views.h"
#include "engine/core/Random.h"

namespace World::Art {

using Engine::Random;

namespace {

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

Canvas PaintSurroundings(const Moment& m) {
  if (m.place != Place::Stage) return PaintPlace(m.place, m.tint, m.seed);
  auto scene = PaintPlace(m.place, Lerp(Rgb(0xA050FF), m.tint, 0.3f), m.seed);
  scene.FillAll(Brush::Down(0, sceneHeight, {{0, Rgb(0x5A48D0)}, {1, Rgb(0xB8A8FF)}}), Blend::Multiply);
  return scene;
}

Canvas PaintMoment(int width, int height, const Look& look, const Moment& m) {
  if (m.view != View::Front) return PaintView(look, m);
  float w = width, h = height;
  Random dice(m.seed);
  bool sits = m.pose.stance == Stance::Ledge, leaps = m.pose.stance == Stance::Jump || m.pose.stance == Stance::Run,
       isWhole = sits || leaps || (!m.isClose && m.pose.stance != Stance::Lean);
  float side = m.pose.mirrored ? -1 : 1, slant = side * (leaps ? -6.f : sits ? 0.f : m.isClose ? 4.f : -3.f);

  // The place, seen slightly askew.
  Canvas c(width, height);
  auto scene = PaintSurroundings(m);
  if (!isWhole) scene.Blur(3.5f);
  float zoom = h / sceneHeight * 1.14f;
  {
    auto turned = c.Place({w / 2, h / 2}, 1, slant);
    c.Draw(scene, {-sceneWidth * zoom / 2 + side * w * 0.1f, -h * 0.57f}, zoom);
  }
  auto light = LightOf(m.place, m.tint);
  if (m.pose.stance == Stance::Umbrella) {
    c.FillAll(Rgb(0x2C2A6E, 0.38f));
    light.air = Rgb(0xF4EEFF);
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

  if (auto paint = Nearby::Of(m.place, m.pose.stance == Stance::Umbrella)) {
    bool isSharp = paint == Nearby::Rain || paint == Nearby::Snowflakes || paint == Nearby::Spray;
    Canvas near(width, height);
    paint(near, dice, m.tint);
    if (!isSharp) near.Blur(5);
    c.Draw(near);
  }
  Vec2 face = head + Vec2{0, 30 * scale};
  float clear = 125 * scale;
  if (m.place == Place::Park || m.place == Place::Dream || m.isGreat)
    Petals(c, m.seed, m.isGreat ? 46 : 26, 15, PetalsOf(m.place, m.tint), face, clear);
  Bokeh(c, m.seed + 5, m.isGreat ? 26 : 12, 10, 70, {light.rim, Tone(m.tint, 0.5f), Rgb(0xFFFFFF)}, 0.3f);
  Sparkles(c, m.seed + 1, m.isGreat ? 60 : 16, m.isGreat ? 19 : 12, Rgb(0xFFFFFF, 0.95f), face, clear);
  Develop(c, light, m.isGreat ? 0.36f : 0.28f);
  return c;
}

}
