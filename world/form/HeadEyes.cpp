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
  float a = 29.5f * look.eyeWidth, h = 28.5f * look.eyeHeight;
  Points upper = Lid(), lower = Bottom();
  float rx = a * 0.79f * look.iris * mood.iris, ry = h * 1.08f * look.iris * mood.iris;
  Vec2 iris{side * painter.pose.gaze.x * a * 0.26f - a * 0.03f, -h * 0.02f + painter.pose.gaze.y* h * 0.16f};

  Vec2 Place(Vec2 p) const {
    return {side * (eyeAt.x + look.eyeApart + p.x), eyeAt.y + p.y - p.x / a * look.eyeTilt * 5.2f * (1 + 0.35f * p.x / a)};
  }
  Points Place(const Points& points) const {
    return Art::Map(points, [this](Vec2 p) { return Place(p); });
  }
  // All lids lie between wide open and shut.
  Points Lid() const {
    float flat = look.lidFlat;
    Art::Knots knots;
    for (auto [x, y] : {Vec2{-1, 0.36f}, {-0.88f, -0.12f}, {-0.6f, -0.6f + flat * 0.06f}, {-0.22f, -0.93f + flat * 0.14f},
           {0.2f, -0.99f + flat * 0.14f}, {0.6f, -0.78f + flat * 0.02f}, {0.89f, -0.3f}, {1, 0.12f}}) {
      float shut = 0.6f + 0.14f * (1 - x * x);
      y -= mood.frown * 0.17f * x * (1 - x * x * x * x);
      knots.push_back({x * a, h * Lerp(shut, y, x * x > 0.9f ? Lerp(1.f, open, 0.5f) : open)});
    }
    return Art::Curve(knots);
  }
  Points Bottom() const {
    float up = 1 - mood.squint * 1.2f;
    auto first = upper.back(), last = upper.front();
    return Art::Curve({{first.x, first.y}, {a * 0.9f, h * 0.48f * up}, {a * 0.56f, h * 0.8f * up}, {a * 0.05f, h * 0.92f * up},
      {-a * 0.5f, h * 0.82f * up}, {-a * 0.87f, h * 0.6f * up}, {last.x, last.y}});
  }
  // A single lash.
  void Lash(Vec2 root, Vec2 tip, float width, const Brush& ink) const {
    Vec2 way = tip - root, middle = root + way * 0.5f + Vec2{way.y, -way.x} * -0.14f;
    auto line = Art::Curve({{root.x, root.y}, {middle.x, middle.y}, {tip.x, tip.y}});
    c.Fill(Place(Art::Ribbon(line, [&](float t) { return width / 2 * (1 - t) + 0.05f; })), ink);
  }

  void PaintBall();
  void PaintIris();
  void PaintLights();
  void PaintLashes();
  void PaintClosed();
};

void Eye::PaintBall() {
  auto ball = Place(Art::Join(upper, lower));
  auto clip = c.Clip(ball);
  c.Fill(ball, Rgb(0xFFFCFB));
  // The lid throws a soft shadow, first on the white, then on all of it.
  auto below = [&](float by) { return Place(Art::Join(upper, Art::Move(Points(upper.rbegin(), upper.rend()), {0, h * by}))); };
  c.Fill(below(0.62f), Rgb(0xD9D2EE, 0.5f));
  c.Fill(below(0.4f), Rgb(0xB9A9DA, 0.5f));
  PaintIris();
  c.Fill(below(0.26f), Rgb(0x3A1E50, 0.32f));
}

void Eye::PaintIris() {
  Vec2 middle = Place(iris);
  auto at = [&](float x, float y) { return middle + Vec2{x * rx, y * ry}; };
  auto disc = [&](float x, float y, float w, float d, float turned = 0) { return Art::Ellipse(at(x, y), w * rx, d * ry, turned); };
  auto down = [&](std::vector<Brush::Stop> stops) { return Brush::Down(middle.y - ry, middle.y + ry, std::move(stops)); };
  Color eye = look.eye, glow = look.eyeGlow, pupil = Lerp(Tone(eye, -0.75f), Rgb(0x1E1430), 0.62f),
        deep = Lerp(Tone(eye, -0.8f), Rgb(0x301C3C), 0.5f);
  auto whole = disc(0, 0, 1, 1);
  c.Fill(whole,
    down({{0, deep}, {0.28f, Lerp(deep, Tone(eye, -0.3f), 0.55f)}, {0.52f, Tone(eye, -0.06f)}, {0.78f, Lerp(eye, glow, 0.55f)},
      {1, Lerp(eye, glow, 0.4f)}}));
  auto clip = c.Clip(whole);
  // Light that entered above gathers below.
  c.Glow(at(0, 0.66f), rx * 0.9f, ry * 0.44f, Tone(glow, 0.15f).WithAlpha(0.9f));
  Points crescent;
  for (int i = -20; i <= 20; i++) {
    float t = std::abs(i) - 10.f, bend = -t * 0.115f, breadth = i < 0 ? 0 : 0.2f * (1 - t * t / 100);
    crescent.push_back(at(std::sin(bend) * (0.8f - breadth), 0.02f + std::cos(bend) * (0.84f - breadth)));
  }
  c.Fill(crescent, Tone(glow, 0.55f).WithAlpha(0.8f));
  // The pupil in a darker ring.
  c.Fill(disc(0, -0.04f, 0.56f, 0.54f), down({{0.2f, Tone(eye, -0.45f).WithAlpha(0.5f)}, {0.75f, Tone(eye, -0.3f).WithAlpha(0.28f)}}));
  c.Fill(disc(0, -0.06f, 0.34f, 0.37f), down({{0.4f, pupil}, {0.68f, Lerp(pupil, Tone(eye, -0.4f), 0.6f)}}));
  // The sky is mirrored above.
  c.Glow(at(0.1f, -0.6f), rx * 0.8f, ry * 0.3f, Lerp(Art::Turn(glow, 25), Rgb(0xBFDcFF), 0.5f).WithAlpha(0.5f));
  c.Outline(
    whole, rx * 0.34f, down({{0, deep.WithAlpha(0.5f)}, {0.7f, Tone(eye, -0.4f).WithAlpha(0.3f)}, {1, Tone(eye, -0.3f).WithAlpha(0.1f)}}));
  c.Outline(whole, rx * 0.15f, down({{0, deep}, {0.5f, Lerp(deep, Tone(eye, -0.6f), 0.5f)}, {1, Tone(eye, -0.45f)}}));
}

// A large one towards the lamp, a small one across.
void Eye::PaintLights() {
  auto clip = c.Clip(Place(Art::Join(upper, lower)));
  // A low lid pushes them down.
  Vec2 middle = Place(iris) + Vec2{0, h * 0.3f * std::max(0.f, 1 - open)};
  c.Fill(Art::Ellipse(middle + Vec2{-rx * 0.36f, -ry * 0.42f}, rx * 0.29f, ry * 0.2f, -18), Rgb(0xFFFFFF));
  Vec2 across = middle + Vec2{rx * 0.46f, ry * 0.3f};
  float size = rx * 0.15f;
  auto white = Rgb(0xFFFFFF, 0.95f);
  switch (look.gleam) {
    case Art::Gleam::Round: c.Fill(Art::Ellipse(across, size, size * 0.85f, -24), white); break;
    case Art::Gleam::Heart: c.Fill(Art::Heart(across, size * 1.6f, 12), white); break;
    case Art::Gleam::Star: c.Fill(Art::Star(across, size * 2.1f, size * 0.7f, 4, 10), white); break;
    case Art::Gleam::Ring: c.Stroke(Art::Ellipse(across, size * 1.1f, size * 1.1f), size * 0.5f, white); break;
  }
  c.Fill(Art::Ellipse(middle + Vec2{-rx * 0.52f, ry * 0.02f}, rx * 0.08f, ry * 0.06f), Rgb(0xFFFFFF, 0.85f));
}

void Eye::PaintLashes() {
  float weight = look.lashes, thick = 2 + weight * 3.6f + (painter.bold - 1) * 1.5f;
  Color lash = painter.lash, warm = Lerp(lash, Rgb(0xC2584A), 0.6f), soft = Lerp(painter.line, lash, 0.25f);
  Brush ink = Brush::Line(Place({-a, 0}), Place({a * 1.25f, 0}), {{0, warm}, {0.3f, lash}, {0.85f, lash}, {1.05f, warm}});
  auto back = [](const Points& way) { return Points(way.rbegin(), way.rend()); };
  c.Glow(Place({a * 0.95f, -h * 0.12f}), 15, 11, Rgb(0xFF8A78, 0.3f));
  // A warm rim where the lid meets the eye.
  c.Fill(Place(Art::Join(upper, Art::Move(back(upper), {0, 1.5f}))), warm.WithAlpha(0.55f));
  // The band swells from the nose outwards and leaves the lid in a wing.
  constexpr int steps = 48, last = 38;
  Points band;
  for (int i = 0; i <= last; i++) {
    float t = (float)i / steps;
    band.push_back(Art::At(upper, t) + Art::Normal(upper, t) * (0.6f + thick * Smooth(0.02f, 0.72f, t)));
  }
  Vec2 leave = Art::At(upper, 0.95f), from = band.back(), tip = leave + Vec2{5.5f + 4 * weight, 3 - look.eyeTilt * 2.6f};
  Vec2 along = Art::Normal(upper, (float)last / steps), over = from + Vec2{-along.y, along.x} * ((tip - from).Length() * 0.5f);
  auto wing = Art::Curve({{from.x, from.y}, {Lerp(over.x, tip.x, 0.12f), Lerp(over.y, tip.y, 0.12f)}, {tip.x, tip.y}});
  auto under = Art::Curve({{tip.x, tip.y}, {Lerp(leave.x, tip.x, 0.45f), Lerp(leave.y, tip.y, 0.25f)}, {leave.x, leave.y}});
  c.Fill(Place(Art::Join(Art::Join(Art::Join(band, wing), under), back(Art::Part(upper, 0, 0.95f)))), ink);
  if (look.lashTone > 0) c.Fill(Place(Art::Ribbon(Art::Part(upper, 0.05f, 0.96f), [](float t) { return 0.4f + t; })), painter.dark);
  auto lashAt = [&](const Points& way, float t, Vec2 by, float width) {
    Vec2 p = Art::At(way, t);
    Lash(p - by * 0.35f, p + by * weight, width, ink);
  };
  lashAt(wing, 0.42f, {6, -2.4f}, 2.6f);
  if (weight > 0.75f) lashAt(band, 0.96f, {4.6f, -3.6f}, 2.4f);
  // Below there is hardly a line.
  c.Fill(Place(Art::Ribbon(Art::Part(upper, 0.9f, 1), [](float) { return 0.6f; })), soft);
  c.Fill(Place(Art::Ribbon(Art::Part(lower, 0, 0.72f), [](float t) { return 0.75f * (1 - t) + 0.05f; })), soft);
  if (weight > 0.9f) Lash(Art::At(lower, 0.2f), Art::At(lower, 0.2f) + Vec2{4.5f, 2} * weight, 1.3f, soft);
  // The fold above.
  Points fold;
  for (int i = 14; i <= 37; i++) fold.push_back(Art::At(upper, i / 48.f) + Art::Normal(upper, i / 48.f) * (thick + 4));
  c.Ink(Place(fold), 1.1f, painter.line.WithAlpha(0.65f), 0, 0.2f);
}

void Eye::PaintClosed() {
  float up = mood.smiling, y = up > 0 ? 6 : 12;
  auto lid =
    Art::Curve({{-a * 0.92f, y + 5 * up}, {-a * 0.55f, y - 3.5f * up}, {0, y - 7 * up}, {a * 0.55f, y - 3.5f * up}, {a, y + 6 * up}});
  auto area =
    Art::Ribbon(lid, [&](float t) { return 0.4f + 2.4f * std::pow(std::sin(Engine::pi * std::clamp(t * 0.8f + 0.06f, 0.f, 1.f)), 0.8f); });
  c.Fill(Place(area), painter.lash);
  float down = up > 0 ? 0 : 3.5f;
  Lash(Art::At(lid, 0.98f) - Vec2{1, 0}, Art::At(lid, 0.98f) + Vec2{6, down - 0.5f} * look.lashes, 2.8f, painter.lash);
  Lash(Art::At(lid, 0.86f) - Vec2{1, 0}, Art::At(lid, 0.86f) + Vec2{6, down - 2} * look.lashes, 2.6f, painter.lash);
}

}

void Painter::PaintEye(int side) {
  float open = mood.open * look.lids;
  if (pose.mood == Art::Mood::Wink && side > 0) open = 0;
  Eyes::Eye eye{.painter = *this, .side = side, .open = open};
  if (open < 0.1f) return eye.PaintClosed();
  eye.PaintBall();
  eye.PaintLights();
  eye.PaintLashes();
}

void Painter::PaintBrow(int side) {
  float x = eyeAt.x + look.eyeApart + 1, length = 22 * look.browLength,
        y = eyeAt.y - 39 - mood.browLift - (look.eyeHeight - 1) * 22 + (1 - look.lids) * 9;
  float tilt = look.browTilt * 3.1f - mood.browTilt * (0.4f + 0.6f * bold), arch = 5 * look.browArch;
  auto spine = Art::Curve({{side * (x - length), y + 1.6f + tilt}, {side * (x - length * 0.45f), y - arch * 0.6f + tilt * 0.4f},
    {side * (x + length * 0.3f), y - arch * 0.8f - tilt * 0.2f}, {side * (x + length * 1.1f), y + 4 - tilt * 0.5f}});
  auto area = Art::Ribbon(
    spine, [&](float t) { return look.browWeight * 1.75f * bold * std::sqrt(Smooth(-0.02f, 0.12f, t)) * (1 - 0.82f * std::pow(t, 1.8f)); });
  c.Fill(area, Lerp(Tone(look.hair, -0.42f), Rgb(0x7A3A3E), 0.3f));
}

}
