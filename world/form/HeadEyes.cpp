#include "HeadFeatures.h"

namespace World::Form::Features {

namespace Eyes {

// From the middle of an eye: x away from the nose, y down.
struct Eye {
  Painter& painter;
  Canvas& c = painter.c;
  const Art::Look& look = painter.look;
  const Expression& mood = painter.mood;
  int side;
  float open;
  float a = 28.5f * look.eyeWidth, h = 28.5f * look.eyeHeight;
  Points upper = Lid(), lower = Bottom();

  Vec2 Place(Vec2 p) const {
    return {side * (eyeAt.x + look.eyeApart + p.x), eyeAt.y + p.y - p.x / a * look.eyeTilt * 5.5f * (1 + 0.3f * p.x / a)};
  }
  Points Place(const Points& points) const {
    return Art::Map(points, [this](Vec2 p) { return Place(p); });
  }
  // All lids lie between wide open and shut.
  Points Lid() const {
    float flat = look.lidFlat;
    Art::Knots knots;
    for (auto [x, y] : {Vec2{-1, 0.34f}, {-0.95f, -0.02f}, {-0.7f, -0.64f + flat * 0.06f}, {-0.24f, -0.97f + flat * 0.13f},
           {0.24f, -0.98f + flat * 0.13f}, {0.68f, -0.7f}, {0.94f, -0.2f}, {1.01f, 0.14f}}) {
      float shut = 0.52f + 0.16f * (1 - x * x);
      knots.push_back({x * a, h * Lerp(shut, y, x * x > 0.9f ? Lerp(1.f, open, 0.5f) : open)});
    }
    return Art::Curve(knots);
  }
  Points Bottom() const {
    float up = 1 - mood.squint * 1.2f;
    auto first = upper.back(), last = upper.front();
    return Art::Curve({{first.x, first.y}, {a * 0.88f, h * 0.52f * up}, {a * 0.5f, h * 0.82f * up}, {0, h * 0.9f * up},
      {-a * 0.52f, h * 0.8f * up}, {-a * 0.87f, h * 0.6f * up}, {last.x, last.y}});
  }

  void PaintBall();
  void PaintIris(Vec2 centre, float rx, float ry);
  void PaintLashes();
  void PaintClosed();
};

void Eye::PaintBall() {
  auto ball = Place(Art::Join(upper, lower));
  float rx = a * 0.665f * look.iris * mood.iris, ry = h * 0.95f * look.iris * mood.iris;
  Vec2 gaze = painter.pose.gaze, iris{-a * 0.01f + side * gaze.x * a * 0.26f, -h * 0.04f + gaze.y * h * 0.2f};
  auto clip = c.Clip(ball);
  c.Fill(ball,
    Brush::Down(
      Place({0, -h}).y, Place({0, h}).y, {{0, Rgb(0xC7BCE0)}, {0.35f, Rgb(0xEFEAF8)}, {0.7f, Rgb(0xFFFFFF)}, {1, Rgb(0xFFF6F4)}}));
  PaintIris(iris, rx, ry);
  // The lid throws a shadow on all of it.
  Points below = Art::Move(Points(upper.rbegin(), upper.rend()), {0, h * 0.24f});
  c.Fill(Place(Art::Join(upper, below)), Rgb(0x3A2058, 0.3f));
}

void Eye::PaintIris(Vec2 centre, float rx, float ry) {
  Vec2 middle = Place(centre);
  auto at = [&](float x, float y) { return middle + Vec2{x * rx, y * ry}; };
  auto disc = [&](float x, float y, float w, float d, float turned = 0) { return Art::Ellipse(at(x, y), w * rx, d * ry, turned); };
  Color eye = look.eye, glow = look.eyeGlow, deep = Lerp(Tone(eye, -0.85f), Rgb(0x2A1440), 0.25f);
  auto iris = disc(0, 0, 1, 1);
  c.Fill(iris,
    Brush::Down(middle.y - ry, middle.y + ry,
      {{0, deep}, {0.3f, Tone(eye, -0.45f)}, {0.55f, eye}, {0.8f, Lerp(eye, glow, 0.6f)}, {1, Lerp(eye, glow, 0.35f)}}));
  auto clip = c.Clip(iris);
  // Light gathers in the lower half, broken by fine rays.
  c.Glow(at(0, 0.62f), rx * 0.8f, ry * 0.42f, Tone(glow, 0.2f).WithAlpha(0.95f));
  for (int i = -5; i <= 5; i++) {
    float x = i * 0.17f;
    c.Ink({at(x * 0.75f, 0.34f), at(x * 1.06f, 0.9f - x * x * 0.4f)}, rx * 0.07f,
      (i & 1 ? Tone(glow, 0.7f) : Tone(eye, -0.2f)).WithAlpha(0.5f), 0.3f, 0);
  }
  c.Fill(disc(0, -0.06f, 0.5f, 0.5f), Tone(eye, -0.3f).WithAlpha(0.35f));
  c.Fill(disc(0, -0.08f, 0.36f, 0.39f),
    Brush::Down(at(0, -0.45f).y, at(0, 0.32f).y, {{0, Tone(deep, -0.2f)}, {0.7f, deep}, {1, Tone(eye, -0.5f)}}));
  // The sky above, mirrored.
  c.Fill(Art::Join(Art::Curve({{at(-0.84f, -0.3f).x, at(0, -0.3f).y}, {at(0, 0).x, at(0, -0.86f).y}, {at(0.84f, 0).x, at(0, -0.3f).y}}),
           Art::Curve({{at(0.6f, 0).x, at(0, -0.3f).y}, {at(0, 0).x, at(0, -0.6f).y}, {at(-0.6f, 0).x, at(0, -0.3f).y}})),
    Lerp(Art::Turn(glow, 20), Rgb(0xC8E4FF), 0.5f).WithAlpha(0.42f));
  c.Outline(iris, rx * 0.3f, deep.WithAlpha(0.3f));
  c.Outline(iris, rx * 0.16f, Brush::Down(middle.y - ry, middle.y + ry, {{0, deep}, {0.6f, deep}, {1, Tone(eye, -0.5f)}}));
}

void Eye::PaintLashes() {
  float weight = look.lashes;
  Points rim;
  constexpr int steps = 48;
  for (int i = 0; i <= steps; i++) {
    float t = (float)i / steps;
    rim.push_back(Art::At(upper, t) + Art::Normal(upper, t) * (0.7f + weight * 5.6f * std::pow(t, 0.8f) * (1 - 0.3f * t)));
  }
  Vec2 end = upper.back(), tip = end + Vec2{8.5f, -3.5f - look.eyeTilt} * (0.5f + 0.5f * weight);
  Vec2 last = rim.back();
  auto tail = Art::Curve({{last.x, last.y}, {Lerp(last.x, tip.x, 0.5f), Lerp(last.y, tip.y, 0.5f) + 0.6f}, {tip.x, tip.y, true},
    {Lerp(end.x, tip.x, 0.45f), Lerp(end.y, tip.y, 0.3f) + 1}, {end.x, end.y}});
  auto area = Place(Art::Join(Art::Join(rim, tail), Points(upper.rbegin(), upper.rend())));
  Color warm = Lerp(painter.lash, Rgb(0xB2483E), 0.6f);
  Brush ink = Brush::Line(Place({-a, 0}), Place({a * 1.3f, 0}), {{0, warm}, {0.28f, painter.lash}, {0.85f, painter.lash}, {1, warm}});
  c.Fill(area, ink);
  auto spike = [&](float t, float breadth, Vec2 by) {
    Vec2 first = Art::At(rim, t - breadth), second = Art::At(rim, t + breadth), point = Art::At(rim, t) + by * weight;
    c.Fill(Place(Art::Join(
             Art::Curve({{first.x, first.y}, {(first.x + point.x) / 2 + by.y * 0.1f, (first.y + point.y) / 2 + 0.8f}, {point.x, point.y}}),
             {second})),
      ink);
  };
  spike(0.82f, 0.05f, {5.5f, -4});
  if (weight > 0.75f) spike(0.68f, 0.05f, {4, -4.2f});
  // Below there is hardly a line.
  Color soft = Lerp(painter.line, painter.lash, 0.3f);
  c.Ink(Place(Art::Part(lower, 0.03f, 0.42f)), 1.7f, soft, 0.5f, 0);
  c.Ink(Place(Art::Part(lower, 0.4f, 0.86f)), 0.9f, soft.WithAlpha(0.6f), 0, 0);
  // The fold above.
  Points fold;
  for (int i = 12; i <= 42; i++) fold.push_back(Art::At(upper, i / 48.f) + Art::Normal(upper, i / 48.f) * (6.5f + 3 * weight));
  c.Ink(Place(fold), 1.2f, painter.line.WithAlpha(0.7f), 0, 0.2f);
}

void Eye::PaintClosed() {
  float up = mood.smiling, y = up > 0 ? 7 : 12;
  auto lid =
    Art::Curve({{-a * 0.95f, y + 6 * up}, {-a * 0.55f, y - 4 * up}, {0, y - 8 * up}, {a * 0.58f, y - 4 * up}, {a * 1.05f, y + 7 * up}});
  auto area =
    Art::Ribbon(lid, [&](float t) { return 0.5f + 2.3f * std::pow(std::sin(Engine::pi * std::clamp(t * 0.8f + 0.08f, 0.f, 1.f)), 0.8f); });
  c.Fill(Place(area), painter.lash);
  for (auto [t, dx, dy] : {std::tuple{0.97f, 7.f, 0.5f}, {0.83f, 6.5f, up > 0 ? -1.f : 3.5f}}) {
    Vec2 p = Art::At(lid, t);
    c.Ink(Place(Points{p, p + Vec2{dx * 0.5f, dy * 0.6f}, p + Vec2{dx, dy - 1.5f * up}}), 2.6f * look.lashes, painter.lash, 1, 0);
  }
}

}

void Painter::PaintEye(int side) {
  float open = mood.open * look.lids;
  if (pose.mood == Art::Mood::Wink && side > 0) open = 0;
  Eyes::Eye eye{.painter = *this, .side = side, .open = open};
  if (open < 0.1f) return eye.PaintClosed();
  eye.PaintBall();
  // Lights: a large one towards the lamp, a small one across.
  float rx = eye.a * 0.665f * look.iris * mood.iris, ry = eye.h * 0.95f * look.iris * mood.iris;
  Vec2 middle = eye.Place({side * pose.gaze.x * eye.a * 0.26f, -eye.h * 0.04f + pose.gaze.y * eye.h * 0.2f});
  c.Fill(Art::Ellipse(middle + Vec2{-rx * 0.4f, -ry * 0.38f}, rx * 0.3f, ry * 0.24f, -24), Rgb(0xFFFFFF));
  c.Fill(Art::Ellipse(middle + Vec2{rx * 0.44f, ry * 0.34f}, rx * 0.15f, ry * 0.11f, -24), Rgb(0xFFFFFF, 0.95f));
  eye.PaintLashes();
}

void Painter::PaintBrow(int side) {
  float x = eyeAt.x + look.eyeApart + 1, length = 23 * look.browLength, y = -18 - mood.browLift - (look.eyeHeight - 1) * 24;
  float tilt = look.browTilt * 3 - mood.browTilt, arch = 5.5f * look.browArch;
  auto spine =
    Art::Curve({{side * (x - length), y + tilt}, {side * (x - length * 0.1f), y - arch}, {side * (x + length), y + 3 - tilt * 0.5f}});
  auto area =
    Art::Ribbon(spine, [&](float t) { return look.browWeight * (t < 0.25f ? 1.1f + 2 * t : 1.6f * std::pow((1 - t) / 0.75f, 0.7f)); });
  c.Fill(area, Lerp(Tone(look.hair, -0.6f), Rgb(0x6A3038), 0.3f));
}

}
