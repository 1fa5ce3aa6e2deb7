#include "Moments.h"

#include "Cards.h"
#include "Nearby.h"

namespace World::Art {

using Engine::Random;

namespace Views {

constexpr float W = cardWidth, H = cardHeight;

float sideOf(const Moment& m) { return m.pose.mirrored ? -1 : 1; }

// Her head is at `shot.at`, however far the body leans.
Canvas person(const Look& look, const Pose& pose, const Shot& shot, const Light& light, Vec2 from) {
  return PaintFigure(cardWidth, cardHeight, look, pose, shot, light, from);
}

// The place around `centre` of its width, out of focus.
void paintBehind(Canvas& c, const Moment& m, float centre, float zoom, float blur, float degrees = 0) {
  auto scene = PaintPlace(m.place, m.tint, m.seed);
  if (blur > 0) scene.Blur(blur);
  float scale = H / sceneHeight * zoom;
  auto turned = c.Place({W / 2, H / 2}, 1, degrees);
  c.Draw(scene, {-sceneWidth * scale * centre, -H * zoom / 2}, scale);
}

// In a hall the lamps have her colour.
Color lampOf(const Moment& m, const Light& light) { return IsHall(m.place) ? Tone(m.tint, 0.3f) : light.rim; }

void paintShadow(Canvas& c, const Canvas& figure, Vec2 by, Color color, float blur) {
  auto shadow = figure.Silhouette(color);
  shadow.Blur(blur);
  c.Draw(shadow, by, 1, 0.75f, Blend::Multiply);
}

// ---- from above

void paintMeadow(Canvas& c, Random& dice) {
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xB8E27A)}, {0.5f, Rgb(0x86C75E)}, {1, Rgb(0x4E9E58)}}));
  for (int i = 0; i < 1500; i++) {
    Vec2 p{dice.Range(-10.f, W + 10), dice.Range(0.f, H + 40)};
    float length = dice.Range(24.f, 64.f), sway = dice.Range(-24.f, 24.f);
    Color blade = Lerp(Rgb(0x4E9E50), Rgb(0xC8EC86), dice.Value()).WithAlpha(0.75f);
    c.Ink(Curve({{p.x, p.y}, {p.x + sway * 0.3f, p.y - length * 0.6f}, {p.x + sway, p.y - length}}), dice.Range(3.f, 7.f), blade, 0.7f, 0);
  }
  for (int i = 0; i < 44; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float size = dice.Range(9.f, 19.f);
    for (int k = 0; k < 9; k++) {
      float a = k * 40 * Engine::pi / 180;
      c.Fill(Ellipse(p + Vec2{std::cos(a), std::sin(a)} * (size * 0.62f), size * 0.44f, size * 0.2f, k * 40.f), Rgb(0xFFFFFF));
    }
    c.Fill(Ellipse(p, size * 0.3f, size * 0.3f), Rgb(0xFFD04A));
  }
}

void paintFallenLeaves(Canvas& c, Random& dice) {
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xF0B860)}, {1, Rgb(0xA8603C)}}));
  const std::vector<Color> colors{Rgb(0xF6B23C), Rgb(0xEE7E34), Rgb(0xD8543A), Rgb(0xFFD86A), Rgb(0xC07A3C)};
  for (int i = 0; i < 900; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float size = dice.Range(18.f, 34.f), a = dice.Range(0.f, 360.f);
    Color color = Tone(colors[(size_t)i % colors.size()], dice.Range(-0.12f, 0.2f));
    auto leaf = i % 3 ? Closed({{0, -1, true}, {0.5f, -0.2f}, {0.34f, 0.6f}, {0, 1, true}, {-0.34f, 0.6f}, {-0.5f, -0.2f}})
                      : Closed({{0, -1, true}, {0.2f, -0.4f}, {0.9f, -0.5f, true}, {0.5f, 0}, {0.7f, 0.6f, true}, {0, 0.4f},
                          {-0.7f, 0.6f, true}, {-0.5f, 0}, {-0.9f, -0.5f, true}, {-0.2f, -0.4f}});
    c.Fill(Move(leaf, p + Vec2{3, 5}, size, a), Rgb(0x6A3030, 0.3f));
    c.Fill(Move(leaf, p, size, a), color);
    c.Ink(Move({{0, -0.7f}, {0, 1.2f}}, p, size, a), 2, Tone(color, -0.3f), 0.4f, 1);
  }
}

void paintChestnut(Canvas& c, Vec2 p, float size, float degrees) {
  c.Glow(p + Vec2{6, size * 0.5f}, size * 1.2f, size * 0.8f, Rgb(0x5A2A2A, 0.6f));
  auto placed = c.Place(p, size, degrees);
  auto nut = Closed({{0, -1, true}, {0.6f, -0.56f}, {0.96f, 0.2f}, {0.6f, 0.76f}, {-0.6f, 0.76f}, {-0.96f, 0.2f}, {-0.6f, -0.56f}});
  c.Fill(nut, Brush::Round({-0.3f, -0.3f}, 1.5f, {{0, Rgb(0xD98A50)}, {0.5f, Rgb(0x9A4A2C)}, {1, Rgb(0x5A2620)}}));
  auto clip = c.Clip(nut);
  c.Fill(Ellipse({0, 0.86f}, 1, 0.4f), Rgb(0xE8C090));
  c.Fill(Ellipse({-0.36f, -0.3f}, 0.12f, 0.24f, 24), Rgb(0xFFFFFF, 0.8f));
}

void paintRabbit(Canvas& c, Vec2 p, float size, float way) {
  c.Glow(p + Vec2{8, size * 0.6f}, size * 1.3f, size * 0.5f, Rgb(0x6A80CC, 0.6f));
  for (float k : {-0.1f, 0.34f}) {
    Vec2 root = p + Vec2{way * size * (0.34f - k), -size * 0.42f};
    c.Fill(Leaf(Curve({{root.x, root.y}, {root.x - way * size * 0.34f, root.y - size * 0.42f},
                  {root.x - way * size * 0.86f, root.y - size * 0.5f}}),
             size * 0.3f, 0.2f, 0.5f),
      Brush::Line(root, root - Vec2{way * size, 0}, {{0, Rgb(0x3E8A5C)}, {1, Rgb(0x8CD08A)}}));
  }
  auto body = Closed({{p.x - size, p.y + size * 0.5f, true}, {p.x - size * 0.9f, p.y - size * 0.2f}, {p.x, p.y - size * 0.66f},
    {p.x + size * 0.9f, p.y - size * 0.2f}, {p.x + size, p.y + size * 0.5f, true}, {p.x, p.y + size * 0.62f}});
  c.Fill(
    body, Brush::Round(p - Vec2{size * 0.4f, size * 0.5f}, size * 1.8f, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xF2F6FF)}, {1, Rgb(0xAFC2F2)}}));
  for (float k : {0.44f, 0.78f}) c.Fill(Ellipse(p + Vec2{way * size * k, -size * 0.02f}, size * 0.09f, size * 0.1f), Rgb(0xE0465A));
}

void paintSnowfield(Canvas& c, Random& dice) {
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xE2EAFF)}, {1, Rgb(0xAEBEF0)}}));
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float size = dice.Range(30.f, 110.f);
    c.Glow(p + Vec2{9, 12}, size, size * 0.5f, Rgb(0x93A6E6, 0.3f));
    c.Glow(p, size, size * 0.5f, Rgb(0xFFFFFF, 0.8f));
  }
}

Canvas lying(const Look& look, const Moment& m) {
  Random dice(m.seed);
  Canvas c(cardWidth, cardHeight);
  bool isSnow = m.place == Place::Snow, isAutumn = m.place == Place::Autumn;
  isSnow ? paintSnowfield(c, dice) : isAutumn ? paintFallenLeaves(c, dice) : paintMeadow(c, dice);
  auto light = LightOf(m.place, m.tint);
  Vec2 head{W * 0.43f, H * 0.34f};
  Pose pose = m.pose;
  if (pose.prop == Glyph::None) pose.stance = Stance::Lying;
  pose.mirrored = false;
  pose.lean = -27;
  pose.head.turn = 16;
  pose.head.tilt = 4;
  auto figure = person(look, pose, {head, 1.34f}, light, {-0.7f, -0.7f});
  paintShadow(c, figure, {12, 18}, isSnow ? Rgb(0x7A8CD8) : isAutumn ? Rgb(0x8A4A3A) : Rgb(0x2E6A4E), 9);
  c.Draw(figure);
  if (isSnow) {
    paintRabbit(c, {W * 0.8f, H * 0.25f}, 52, -1);
    paintRabbit(c, {W * 0.17f, H * 0.73f}, 66, 1);
    paintRabbit(c, {W * 0.36f, H * 0.87f}, 46, 1);
  }
  if (isAutumn) {
    paintChestnut(c, {W * 0.8f, H * 0.2f}, 40, 24);
    paintChestnut(c, {W * 0.14f, H * 0.68f}, 46, -30);
    paintChestnut(c, {W * 0.28f, H * 0.76f}, 38, 14);
  }
  // Sun through leaves that are not in the picture.
  for (int i = 0; i < 14; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float size = dice.Range(40.f, 120.f);
    if ((p - head).Length() > 150) c.Glow(p, size, size * 0.7f, Rgb(0xFFF6C0, 0.6f), Blend::SoftLight, -30);
  }
  Vec2 face = head + Vec2{0, 30};
  if (isSnow) {
    Nearby::Snowflakes(c, dice, m.tint);
  } else {
    Petals(c, m.seed, 90, 15, PetalsOf(m.place, m.tint), face, 150);
    Canvas close(cardWidth, cardHeight);
    Petals(close, m.seed + 3, 16, 44, PetalsOf(m.place, m.tint), face, 290);
    close.Blur(6);
    c.Draw(close);
  }
  Develop(c, light, 0.3f);
  return c;
}

// ---- from below

Canvas low(const Look& look, const Moment& m) {
  Random dice(m.seed);
  float side = sideOf(m);
  bool leaps = m.pose.stance == Stance::Jump || m.pose.stance == Stance::Run;
  Canvas c(cardWidth, cardHeight);
  auto light = LightOf(m.place, m.tint);
  paintBehind(c, m, 0.5f, 1.4f, leaps ? 1.5f : 2.5f, side * 11);
  // The light hangs right over her.
  Vec2 lamp{W * (0.5f + side * 0.3f), -30};
  c.Glow(lamp, W, H * 0.9f, lampOf(m, light).WithAlpha(0.85f), Blend::Screen);
  for (int i = -4; i <= 4; i++)
    Beam(c, lamp, i * 15.f + side * 12, H * 1.2f, dice.Range(2.f, 5.f), (i % 2 ? light.rim : lampOf(m, light)).WithAlpha(0.6f));
  Vec2 face{W * (0.5f + side * 0.05f), H * 0.27f};
  Pose pose = m.pose;
  pose.lean = side * (leaps ? 12.f : 9.f);
  pose.head.nod = 5;                           // she looks down to whoever stands before the stage
  pose.head.turn = side * 20;
  float scale = leaps ? 0.9f : 1.04f;
  auto figure = person(look, pose, {.at = face, .scale = scale, .nod = -24, .near = 1300}, light, {side * 0.5f, -0.8f});
  auto halo = figure.Silhouette(light.rim);
  halo.Blur(24);
  c.Draw(halo, {}, 1, 0.5f, Blend::Screen);
  c.Draw(figure);
  Canvas near(cardWidth, cardHeight);
  if (auto paint = Nearby::Of(m.place, false)) paint(near, dice, m.tint);
  else Petals(near, m.seed + 3, 22, 40, PetalsOf(m.place, m.tint), face, 250);
  if (m.place != Place::Seaside) near.Blur(5);
  c.Draw(near);
  Sparkles(c, m.seed + 1, 30, 15, Tone(m.tint, 0.7f), face, 170);
  Develop(c, light, 0.32f);
  return c;
}

// ---- within reach

// Her golden slipper on its cushion, between her and who looks.
void paintSlipper(Canvas& c, Vec2 p, Color cloth) {
  c.Fill(Closed({{p.x - 250, p.y + 60}, {p.x - 210, p.y - 4}, {p.x, p.y + 16}, {p.x + 210, p.y - 4}, {p.x + 250, p.y + 60},
           {p.x + 220, p.y + 190}, {p.x - 220, p.y + 190}}),
    Brush::Down(p.y, p.y + 170, {{0, Tone(cloth, 0.25f)}, {0.4f, cloth}, {1, Tone(cloth, -0.5f)}}));
  c.Glow(p + Vec2{10, 22}, 170, 26, Tone(cloth, -0.6f).WithAlpha(0.8f));
  c.Glow(p - Vec2{0, 60}, 260, 200, Rgb(0xFFE08A, 0.5f), Blend::Screen);
  {
    auto shoe = c.Place(p - Vec2{0, 84}, 136, -3);
    float lines = c.LineScale();
    c.LineScale(0.4f);
    PaintGlyph(c, Glyph::Slipper, Rgb(0xFFC23C));
    c.LineScale(lines);
  }
  Twinkle(c, p + Vec2{-74, -84}, 44, Rgb(0xFFFFFF));
  Twinkle(c, p + Vec2{104, -150}, 30, Rgb(0xFFFFFF));
}

Canvas near(const Look& look, const Moment& m) {
  Random dice(m.seed);
  float side = sideOf(m);
  bool rains = m.pose.stance == Stance::Umbrella;
  Canvas c(cardWidth, cardHeight);
  auto light = LightOf(m.place, m.tint);
  paintBehind(c, m, 0.5f - side * 0.14f, 1.5f, 6, side * 9);
  if (rains) c.FillAll(Rgb(0x2C2A6E, 0.3f));
  Vec2 lamp{W * (0.5f - side * 0.42f), H * 0.12f};
  c.Glow(lamp, W * 1.3f, W * 1.3f, lampOf(m, light).WithAlpha(0.8f), Blend::Screen);
  Bokeh(c, m.seed + 5, 30, 16, 80, {light.rim, Tone(m.tint, 0.5f), light.back}, 0.5f);
  // The first star of the evening.
  if (m.place == Place::Rooftop) Twinkle(c, {W * (0.5f + side * 0.35f), H * 0.1f}, 46, Rgb(0xFFFFFF));
  Pose pose = m.pose;
  pose.lean = side * 9;
  pose.head.turn = side * 24;
  pose.head.tilt = -side * 3;
  pose.head.gaze = {-side * 0.5f, 0};
  Vec2 head{W * (0.5f - side * 0.04f), H * 0.39f};
  float scale = pose.stance == Stance::Point ? 1.5f : rains || pose.prop != Glyph::None ? 1.76f : 2.06f;
  if (pose.prop == Glyph::Crown) {
    head.y += 60;
    scale = 1.68f;
  }
  auto figure = person(look, pose, {head, scale}, light, {-side * 0.8f, -0.6f});
  if (pose.prop == Glyph::Crown) {
    auto crown = figure.Place(head + Vec2{side * 26, -126 * scale}, 54 * scale, pose.lean + pose.head.tilt);
    figure.LineScale(0.4f);
    PaintGlyph(figure, Glyph::Crown, Rgb(0xFFC84A));
  }
  auto halo = figure.Silhouette(light.rim);
  halo.Blur(26);
  c.Draw(halo, {}, 1, 0.5f, Blend::Screen);
  c.Draw(figure);
  if (pose.prop == Glyph::Slipper) {
    paintSlipper(c, {W * (0.5f - side * 0.12f), H * 0.86f}, Rgb(0xB8386A));
  } else if (auto paint = Nearby::Of(m.place, rains)) {
    Canvas before(cardWidth, cardHeight);
    paint(before, dice, m.tint);
    if (!rains) before.Blur(6);
    c.Draw(before);
  }
  Vec2 face = head + Vec2{0, 40};
  Petals(c, m.seed, m.isGreat && m.place != Place::Snow ? 30 : 0, 18, PetalsOf(m.place, m.tint), face, 230);
  Sparkles(c, m.seed + 1, m.isGreat ? 40 : 16, 17, Rgb(0xFFFFFF, 0.95f), face, 230);
  Develop(c, light, 0.34f);
  return c;
}

// ---- through a window

// The sky on this side of the glass, and what crosses it.
void paintComet(Canvas& c, Random& dice, Vec2 head) {
  {
    auto glass = c.Group(0.9f, Blend::Screen);
    c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0x2A3C9A, 0.7f)}, {0.4f, Rgb(0x1A2A70, 0.1f)}, {1, Rgb(0x5A3C9A, 0.5f)}}));
    for (int i = 0; i < 90; i++) {
      Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H * 0.6f)};
      float r = dice.Range(2.f, 6.f);
      if ((p - head).Length() > 190) c.Glow(p, r, r, Rgb(0xFFFFFF));
    }
  }
  Vec2 comet{W * 0.8f, H * 0.2f};
  auto tail = Curve({{comet.x, comet.y}, {W * 0.55f, H * 0.09f}, {W * 0.1f, H * 0.035f}});
  for (float wide : {54.f, 26.f, 9.f})
    c.Fill(Leaf(tail, wide, 0.7f, 0.02f),
      Brush::Line(comet, tail.back(), {{0, Rgb(0xFFFFFF, 0.8f)}, {0.4f, Rgb(0x9FD8FF, 0.4f)}, {1, Rgb(0x9FB0FF, 0)}}), Blend::Screen);
  c.Glow(comet, 110, 110, Rgb(0xBFE8FF, 0.9f), Blend::Screen);
  Twinkle(c, comet, 54, Rgb(0xFFFFFF));
}

// Cold air has settled on the panes, and somebody has drawn a star.
void paintBreath(Canvas& c, Random& dice, Vec2 head) {
  Canvas breath(cardWidth, cardHeight);
  breath.Glow({W * 0.5f, H * 1.02f}, W * 0.9f, H * 0.3f, Rgb(0xE4EEFF, 0.8f));
  breath.Outline(Star({W * 0.2f, H * 0.86f}, 44, 20, 5, -10), 10, Rgb(0xFFFFFF));
  for (float x : {0.17f, 0.23f}) breath.Stroke({{W * x, H * 0.89f}, {W * x, H * 0.92f}}, 4, Rgb(0xFFFFFF, 0.7f));
  c.Draw(breath, {}, 1, 0.85f);
  for (int i = 0; i < 120; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float r = dice.Range(1.5f, 6.5f);
    if ((p - head).Length() < 170) continue;
    c.Fill(Ellipse(p, r, r * 1.2f),
      Brush::Line(p - Vec2{0, r}, p + Vec2{0, r}, {{0, Rgb(0x1E2A6A, 0.5f)}, {0.6f, Rgb(0xB8D0FF, 0.5f)}, {1, Rgb(0xFFFFFF, 0.95f)}}));
  }
}

// Trees and sky stand in the glass, hardly before her.
void paintDay(Canvas& c, uint64_t seed, const Canvas& figure) {
  auto outside = PaintPlace(Place::Park, {}, seed);
  outside.Blur(4);
  Canvas glass(cardWidth, cardHeight);
  glass.Draw(outside, {-420, -70}, 1.25f);
  auto body = figure.Silhouette(Rgb(0x000000));
  body.Blur(12);
  glass.Draw(body, {}, 1, 0.9f, Blend::Erase);
  c.Draw(glass, {}, 1, 0.5f, Blend::SoftLight);
  c.Draw(glass, {}, 1, 0.34f);
  for (auto [x, wide] : {std::pair{-120.f, 110.f}, {30.f, 34.f}, {420.f, 70.f}})
    c.Fill({{x, H}, {x + 420, 0}, {x + 420 + wide, 0}, {x + wide, H}}, Rgb(0xFFFFFF, 0.17f));
}

Canvas window(const Look& look, const Moment& m) {
  Random dice(m.seed);
  bool isNight = m.place == Place::NightStreet, holds = m.pose.prop != Glyph::None;
  Canvas c(cardWidth, cardHeight);
  auto light = LightOf(m.place, m.tint);
  paintBehind(c, m, isNight ? 0.5f : 0.16f, 1.1f, 7);
  Pose pose = m.pose;
  if (!holds) pose.stance = Stance::Pane;
  pose.mirrored = false;
  pose.head.turn = 24;
  pose.head.tilt = 6;
  pose.head.nod = holds ? 2 : -5;
  pose.head.gaze = {0.5f, holds ? 0.1f : -0.4f};
  Vec2 head{W * 0.42f, H * 0.4f};
  auto figure = person(look, pose, {head, 1.64f}, light, {0.8f, -0.6f});
  c.Draw(figure);
  if (isNight) {
    paintComet(c, dice, head);
    paintBreath(c, dice, head);
  } else {
    paintDay(c, m.seed, figure);
  }
  Develop(c, light, 0.3f);
  // The frame, too near to be sharp.
  Canvas frame(cardWidth, cardHeight);
  Color wood = isNight ? Rgb(0x241C4A) : Rgb(0x8A5A44), lit = isNight ? Rgb(0x4A4488) : Rgb(0xC89468),
        edge = isNight ? Rgb(0x9094E0) : Rgb(0xFFE8C0);
  frame.Fill(Box(W - 74, -20, 120, H + 40), Brush::Line({W - 74, 0}, {W, 0}, {{0, edge}, {0.14f, lit}, {1, wood}}));
  frame.Fill(Box(-20, H - 66, W + 40, 100), Brush::Down(H - 66, H, {{0, edge}, {0.16f, lit}, {1, wood}}));
  frame.Blur(3);
  c.Draw(frame);
  return c;
}

// ---- in her mirror

Canvas mirror(const Look& look, const Moment& m) {
  Canvas c(cardWidth, cardHeight);
  auto light = Lamp(Rgb(0xFFF3C8), Rgb(0xD8A0D0));
  paintBehind(c, m, 0.78f, 1.25f, 5);
  Pose pose = m.pose;
  pose.stance = Stance::Ribbon;
  pose.mirrored = false;
  pose.head.turn = -14;
  pose.head.tilt = -7;
  pose.head.nod = 3;
  Vec2 head{W * 0.48f, H * 0.39f};
  auto figure = person(look, pose, {head, 1.44f}, light, {-0.7f, -0.5f});
  auto halo = figure.Silhouette(Rgb(0xFFF6DC));
  halo.Blur(24);
  c.Draw(halo, {}, 1, 0.6f, Blend::Screen);
  c.Draw(figure);
  for (float x : {0.f, 130.f})
    c.Fill({{x + 60, H * 0.6f}, {x + 400, -10}, {x + (x > 0 ? 440.f : 490.f), -10}, {x + (x > 0 ? 100.f : 150.f), H * 0.6f}},
      Rgb(0xFFFFFF, 0.13f));
  Develop(c, light, 0.3f);
  // The frame with its bulbs.
  auto rim = Box(44, 44, W - 88, H + 100, 70);
  c.Outline(rim, 88, Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFFFFFF)}, {0.5f, Tone(m.tint, 0.78f)}, {1, Tone(m.tint, 0.5f)}}));
  c.Outline(Box(88, 88, W - 176, H + 100, 34), 6, Rgb(0xE0B060));
  auto bulb = [&](Vec2 p) {
    c.Glow(p, 92, 92, Rgb(0xFFE49A, 0.75f), Blend::Screen);
    c.Fill(Ellipse(p, 21, 21), Brush::Round(p, 22, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xFFFBE6)}, {1, Rgb(0xFFDF90)}}));
  };
  for (int i = 0; i < 6; i++)
    for (float x : {48.f, W - 48}) bulb({x, 150 + i * 132.f});
  for (float x : {0.28f, 0.5f, 0.72f}) bulb({W * x, 50});
  // What she needs for it stands before the glass.
  Canvas table(cardWidth, cardHeight);
  table.Fill(Box(-20, H * 0.9f, W + 40, H), Brush::Down(H * 0.9f, H, {{0, Rgb(0xFFFFFF)}, {1, Tone(m.tint, 0.6f)}}));
  auto bottle = [&](float x, float wide, float tall, Color color) {
    float y = H * 0.93f;
    table.Fill(
      Box(x - wide / 2, y - tall, wide, tall, 14), Brush::Line({x - wide / 2, 0}, {x + wide / 2, 0}, {{0, Tone(color, 0.6f)}, {1, color}}));
    table.Fill(Box(x - wide / 5, y - tall - 34, wide * 0.4f, 38, 6), Rgb(0xF0CC80));
    table.Fill(Box(x - wide * 0.36f, y - tall + 12, wide * 0.14f, tall - 28, 5), Rgb(0xFFFFFF, 0.7f));
  };
  bottle(74, 76, 130, Tone(m.tint, 0.1f));
  bottle(152, 60, 84, Rgb(0x9AD8F0));
  bottle(W - 60, 70, 104, Rgb(0xC8A4F4));
  table.Blur(3);
  {
    auto crown = table.Place({W * 0.68f, H * 0.88f}, 86, -7);
    table.LineScale(0.5f);
    PaintGlyph(table, Glyph::Crown, Rgb(0xFFC84A));
  }
  c.Draw(table);
  Sparkles(c, m.seed + 1, 26, 13, Rgb(0xFFFFFF, 0.95f), head + Vec2{0, 30}, 170);
  return c;
}

// ---- over the book in which she writes

void paintBook(Canvas& c, Vec2 spine, float half, const Moment& m) {
  c.Glow(spine, half * 1.5f, 170, Rgb(0xFFE0A0, 0.6f), Blend::Screen);
  for (float side : {-1.f, 1.f}) {
    auto page = [&](float more, float down) {
      return Closed({{spine.x, spine.y + down, true}, {spine.x + side * half * 0.4f, spine.y - 44 + down},
        {spine.x + side * (half + more), spine.y - 12 + down, true}, {spine.x + side * (half * 1.12f + more), spine.y + 150 + down, true},
        {spine.x + side * half * 0.45f, spine.y + 116 + down}, {spine.x, spine.y + 164 + down, true}});
    };
    c.Fill(page(14, 16), Tone(m.tint, -0.4f));
    for (float down : {9.f, 5.f}) c.Fill(page(4, down), Rgb(0xE0C8A8));
    c.Fill(page(0, 0), Brush::Line(spine, spine + Vec2{side * half, 0}, {{0, Rgb(0xE8C890)}, {0.16f, Rgb(0xFFF8DC)}, {1, Rgb(0xFFFFFF)}}));
    for (int i = 0; i < 6; i++) {
      float y = spine.y + 6 + i * 20;
      c.Ink(Curve({{spine.x + side * half * 0.16f, y - 8}, {spine.x + side * half * 0.5f, y - 18},
              {spine.x + side * half * (i == 5 ? 0.6f : 0.92f), y - 6}}),
        3.4f, Tone(m.tint, -0.1f).WithAlpha(0.55f), 0.7f, 0.7f);
    }
  }
}

Canvas book(const Look& look, const Moment& m) {
  Random dice(m.seed);
  bool isTune = m.place == Place::Snow;
  Canvas c(cardWidth, cardHeight);
  paintBehind(c, m, 0.5f, 1.1f, 6, -4);
  // A dark house: all the light comes out of the pages.
  c.FillAll(Brush::Down(0, H, {{0, Tone(m.tint, -0.72f)}, {0.6f, Tone(m.tint, -0.35f)}, {1, Tone(m.tint, 0.3f)}}), Blend::Multiply);
  Vec2 spine{W * 0.47f, H * 0.82f}, head{W * 0.52f, H * 0.35f};
  for (int i = -4; i <= 4; i++) Beam(c, spine, 180 + i * 14.f, H * 0.95f, 4, Rgb(0xFFE6AE, 0.5f));
  Light light{Rgb(0xFFF0E4), Tone(m.tint, -0.1f), Rgb(0xFFE2A0), Tone(m.tint, 0.4f)};
  Pose pose = m.pose;
  pose.stance = Stance::Write;
  pose.mirrored = false;
  pose.lean = 3;
  pose.head.turn = -20;
  pose.head.tilt = -8;
  pose.head.nod = 6;
  auto figure = person(look, pose, {head, 1.6f}, light, {-0.3f, 0.95f});
  c.Draw(figure);
  c.Glow({spine.x, spine.y - 20}, 330, 260, Rgb(0xFFDF9A, 0.3f), Blend::SoftLight);
  paintBook(c, spine, 262, m);
  // What she writes rises from the page: words, or a tune.
  const std::vector<std::string> letters{"む", "か", "し", "む", "か", "し"};
  auto way = Curve({{spine.x - 110, spine.y - 60}, {82, H * 0.64f}, {62, H * 0.46f}, {84, H * 0.3f}, {130, H * 0.2f}});
  for (size_t i = 0; i < letters.size(); i++) {
    float t = (i + 0.5f) / letters.size(), size = 66 - 18 * t;
    auto turned = c.Place(At(way, t), 1, dice.Range(-22.f, 22.f));
    c.Glow({0, -18}, 54, 54, Rgb(0xFFE09A, 0.6f), Blend::Screen);
    if (isTune) c.Draw(PaintSmallGlyph(static_cast<int>(size * 1.2f), Glyph::Note, Rgb(0xFFE9A8)), Vec2{-0.6f, -0.9f} * size);
    else c.Text(letters[i], {0, 0}, size, Rgb(0xFFFBE8, 1 - 0.3f * t), bold);
  }
  Sparkles(c, m.seed + 1, 40, 13, Rgb(0xFFF0C0, 0.95f), head + Vec2{0, 30}, 170);
  if (isTune) Nearby::Snowflakes(c, dice, m.tint);
  Develop(c, light, 0.34f);
  return c;
}

}

Canvas PaintMoment(const Look& look, const Moment& m) {
  using namespace Views;
  switch (m.view) {
    case View::Lying: return lying(look, m);
    case View::Low: return low(look, m);
    case View::Window: return window(look, m);
    case View::Mirror: return mirror(look, m);
    case View::Book: return book(look, m);
    default: return near(look, m);
  }
}

}
