#include "HeadFeatures.h"

namespace World::Form::Features {

namespace Eyes {

// How lids run, from the inner corner to the outer one and back below: plain, with the outer corner raised, hanging, and level.
constexpr int lidKnots = 8, floorKnots = 5;
using LidWay = std::array<Vec2, lidKnots>;
using FloorWay = std::array<Vec2, floorKnots>;
constexpr LidWay plainLid{{{-1.08f, 0.36f}, {-0.96f, -0.02f}, {-0.72f, -0.45f}, {-0.34f, -0.79f}, {0.12f, -0.93f}, {0.58f, -0.8f},
  {0.95f, -0.44f}, {1.2f, -0.04f}}},
  raisedLid{
    {{-1.08f, 0.5f}, {-0.96f, 0.1f}, {-0.7f, -0.34f}, {-0.3f, -0.72f}, {0.18f, -0.93f}, {0.66f, -0.92f}, {1.02f, -0.7f}, {1.26f, -0.42f}}},
  hangingLid{{{-1.06f, 0.26f}, {-0.95f, -0.14f}, {-0.72f, -0.56f}, {-0.32f, -0.86f}, {0.16f, -0.92f}, {0.6f, -0.7f}, {0.95f, -0.24f},
    {1.16f, 0.2f}}},
  levelLid{{{-1.06f, 0.34f}, {-0.96f, -0.06f}, {-0.77f, -0.46f}, {-0.37f, -0.72f}, {0.17f, -0.8f}, {0.65f, -0.72f}, {0.99f, -0.44f},
    {1.2f, -0.1f}}};
constexpr FloorWay plainFloor{{{0.94f, 0.46f}, {0.6f, 0.81f}, {0.08f, 0.96f}, {-0.44f, 0.9f}, {-0.86f, 0.68f}}},
  raisedFloor{{{0.98f, 0.22f}, {0.62f, 0.68f}, {0.1f, 0.95f}, {-0.42f, 0.94f}, {-0.86f, 0.78f}}},
  hangingFloor{{{0.95f, 0.66f}, {0.6f, 0.94f}, {0.08f, 0.98f}, {-0.46f, 0.86f}, {-0.86f, 0.58f}}};

template<size_t n> std::array<Vec2, n> blend(const std::array<Vec2, n>& a, const std::array<Vec2, n>& b, float t) {
  std::array<Vec2, n> out;
  for (size_t i = 0; i < n; i++) out[i] = a[i] + (b[i] - a[i]) * t;
  return out;
}

Points back(const Points& way) { return Points(way.rbegin(), way.rend()); }

// From the middle of an eye: x away from the nose, y down.
struct Eye {
  Painter& painter;
  Canvas& c = painter.c;
  const Art::Look& look = painter.look;
  const Expression& mood = painter.mood;
  int side;
  float open;
  float a = 29.6f * look.eyeWidth, h = 28.5f * look.eyeHeight, tilt = look.eyeTilt - mood.droop;
  Points upper = Lid(), lower = Floor();
  // An iris stands on the lower lid and reaches under the upper one.
  float tall = Lerp(h, 28.5f, 0.5f) * 1.04f * look.iris, ry = tall * mood.iris, rx = ry * 0.87f;
  Vec2 iris{side * painter.gaze.x * a * 0.3f - a * 0.09f,
    h * 1.03f - tall + (tall - ry) * 0.3f + painter.gaze.y* h*(painter.gaze.y > 0 ? 0.2f : 0.12f)};

  Vec2 Place(Vec2 p) const { return {side * (eyeAt.x + look.eyeApart + p.x), eyeAt.y + p.y}; }
  Points Place(const Points& points) const {
    return Art::Map(points, [this](Vec2 p) { return Place(p); });
  }
  // All lids lie between wide open and shut.
  Points Lid() const {
    auto way = blend(blend(plainLid, tilt > 0 ? raisedLid : hangingLid, std::abs(tilt)), levelLid, look.lidFlat * 0.8f);
    Art::Knots knots;
    for (auto [x, y] : way) {
      float shut = 0.68f + 0.14f * (1 - x * x);
      y -= mood.frown * 0.27f * x * (1 - x * x * x * x);
      knots.push_back({x * a, h * Lerp(shut, y, Lerp(open, 1.f, 0.5f * Smooth(0.7f, 1.1f, std::abs(x))))});
    }
    return Art::Curve(knots);
  }
  Points Floor() const {
    Art::Knots knots{{upper.back().x, upper.back().y}};
    for (auto [x, y] : blend(plainFloor, tilt > 0 ? raisedFloor : hangingFloor, std::abs(tilt)))
      knots.push_back({x * a, h * (y - mood.squint * (1.1f - 0.5f * x * x))});
    knots.push_back({upper.front().x, upper.front().y});
    return Art::Curve(knots);
  }
  Points Ball() const { return Place(Art::Join(upper, lower)); }
  // What lies under the upper lid, so far down.
  Points Below(float by) const { return Place(Art::Join(upper, Art::Move(back(upper), {0, h * by}))); }
  // A single lash, bent upwards.
  void Lash(Vec2 root, Vec2 tip, float width, const Brush& ink, float bend = -0.1f) const {
    Vec2 way = tip - root, middle = root + way * 0.5f + Vec2{way.y, -way.x} * bend;
    auto line = Art::Curve({{root.x, root.y}, {middle.x, middle.y}, {tip.x, tip.y}});
    c.Fill(Place(Art::Ribbon(line, [&](float t) { return width / 2 * Smooth(-0.12f, 0.2f, t) * (1 - t) + 0.05f; })), ink);
  }

  void PaintBall();
  void PaintIris();
  void PaintLights();
  void PaintLashes();
  void PaintBelow();
  void PaintClosed();
};

void Eye::PaintBall() {
  auto ball = Ball();
  auto clip = c.Clip(ball);
  c.Fill(ball, Rgb(0xFFFBFA));
  c.Fill(Below(0.3f), Rgb(0xCFC4E6, 0.7f));   // the lid throws its shadow, first on the white, then on all of it
  PaintIris();
  c.Fill(Below(0.14f), Rgb(0x2C1440, 0.3f));
}

void Eye::PaintIris() {
  Vec2 middle = Place(iris);
  auto at = [&](float x, float y) { return middle + Vec2{x * rx, y * ry}; };
  auto disc = [&](float x, float y, float w, float d) { return Art::Ellipse(at(x, y), w * rx, d * ry); };
  auto down = [&](std::vector<Brush::Stop> stops) { return Brush::Down(middle.y - ry, middle.y + ry, std::move(stops)); };
  Color eye = look.eye, glow = look.eyeGlow, deep = Lerp(Tone(eye, -0.72f), Rgb(0x2A1440), 0.42f),
        pupil = Lerp(Tone(eye, -0.76f), Rgb(0x2A1238), 0.45f), rich = Art::Turn(eye, 0, 1.12f), rim = Lerp(deep, Tone(eye, -0.45f), 0.35f);
  auto whole = disc(0, 0, 1, 1);
  c.Fill(whole,
    down({{0.06f, deep}, {0.32f, Tone(rich, -0.3f)}, {0.52f, rich}, {0.78f, Lerp(rich, glow, 0.55f)}, {1, Lerp(rich, glow, 0.75f)}}));
  auto clip = c.Clip(whole);
  // Light that entered above gathers below, with an edge, and in a second colour towards the lamp.
  c.Fill(disc(0, 0.54f, 0.76f, 0.42f), down({{0.5f, glow.WithAlpha(0)}, {0.76f, glow.WithAlpha(0.8f)}, {0.95f, Tone(glow, 0.5f)}}));
  c.Fill(disc(0, -0.04f, 0.35f, 0.4f), down({{0.26f, pupil}, {0.46f, pupil}, {0.67f, Lerp(pupil, Tone(eye, -0.22f), 0.85f)}}));
  if (painter.bold < 1.4f) {
    // Near enough, rays run through it, and the light at its floor has a second colour.
    for (int i = 0; i < 7; i++) {
      float way = 0.62f + i * 0.317f, far = 0.76f + 0.1f * (i % 2);
      Vec2 out{std::cos(way), std::sin(way)}, aside{-out.y * 0.035f, out.x * 0.035f}, root = out * 0.47f, tip = out * far;
      c.Fill({at(root.x, root.y), at(tip.x + aside.x, tip.y + aside.y), at(tip.x - aside.x, tip.y - aside.y)},
        Tone(glow, 0.35f).WithAlpha(0.55f * out.y * out.y));
    }
    c.Glow(at(-0.2f, 0.72f), rx * 0.5f, ry * 0.2f, Tone(Art::Turn(eye, -70), 0.6f).WithAlpha(0.6f));
  }
  // The sky is mirrored above.
  c.Glow(at(0.15f, -0.46f), rx * 0.85f, ry * 0.26f, Lerp(Art::Turn(glow, 30), Rgb(0xC6D8FF), 0.5f).WithAlpha(0.42f));
  c.Outline(whole, rx * 0.17f, down({{0, deep}, {0.55f, rim}, {1, Lerp(rim, eye, 0.3f)}}));
}

// A large one towards the lamp, a small one across.
void Eye::PaintLights() {
  auto clip = c.Clip(Ball());
  // A low lid pushes them down.
  float top = Place(Art::At(upper, 0.5f)).y, size = rx * 0.17f;
  Vec2 middle = Place(iris), large{middle.x - rx * 0.36f, std::max(middle.y - ry * 0.42f, top + ry * 0.3f)},
       across = middle + Vec2{rx * 0.44f, ry * 0.4f};
  c.Fill(Art::Ellipse(large, rx * 0.32f, ry * 0.22f, -28), Rgb(0xFFFFFF));
  auto white = Rgb(0xFFFFFF, 0.97f);
  switch (look.gleam) {
    case Art::Gleam::Round: c.Fill(Art::Ellipse(across, size, size * 1.05f, -24), white); break;
    case Art::Gleam::Heart: c.Fill(Art::Heart(across, size * 1.7f, 12), white); break;
    case Art::Gleam::Star: c.Fill(Art::Star(across, size * 2.1f, size * 0.7f, 4, 10), white); break;
    case Art::Gleam::Ring: c.Stroke(Art::Ellipse(across, size * 1.1f, size * 1.1f), size * 0.5f, white); break;
  }
  if (mood.wet > 0) {
    c.Fill(Place(Art::Move(
             Art::Ribbon(Art::Part(lower, 0.26f, 0.72f), [](float t) { return 1.7f * std::sin(Engine::pi * t) + 0.05f; }), {0, -1.6f})),
      white.WithAlpha(0.9f * mood.wet));
    Vec2 tear = Place(Art::At(lower, 0.3f) + Vec2{-3, -3.5f});
    c.Fill(Art::Ellipse(tear, 5.2f, 4.4f, side * -30.f), Rgb(0xDDF1FF, mood.wet));
    c.Fill(Art::Ellipse(tear + Vec2{-1.4f, -1.2f}, 1.7f, 1.4f), white);
  }
}

// One soft band swells from the nose outwards and leaves the lid in a small wing.
void Eye::PaintLashes() {
  float weight = look.lashes, thick = (4.9f + weight * 2.8f) * std::pow(painter.bold, 0.8f);
  Color lash = painter.lash, warm = Lerp(lash, Rgb(0xB84A48), 0.5f);
  Brush ink = Brush::Line(Place({-a, 0}), Place({a * 1.3f, 0}), {{0, warm}, {0.24f, lash}, {0.88f, lash}, {1.05f, warm}});
  constexpr int steps = 48;
  auto over = [&](float t) {
    float swell = Smooth(-0.06f, 0.6f, t) * (1 - 0.35f * Smooth(0.76f, 1, t));
    return Art::At(upper, t) + Art::Normal(upper, t) * (0.6f * std::min(1.f, t * 9) + thick * swell);
  };
  Points band;
  for (int i = 0; i <= 41; i++) band.push_back(over((float)i / steps));
  Vec2 leave = upper.back(), tip = leave + Vec2{5 + 4 * weight, -3 - 3 * tilt}, last = band.back(),
       bend = leave + Vec2{1.5f, -thick * 0.3f};
  for (int i = 1; i <= 8; i++) {
    float t = i / 8.f;
    band.push_back(Lerp(Lerp(last, bend, t), Lerp(bend, tip, t), t));
  }
  auto under = Art::Curve({{tip.x, tip.y}, {Lerp(leave.x, tip.x, 0.3f), Lerp(leave.y, tip.y, 0.3f) + 1.2f}, {leave.x - 1.6f, leave.y + 1}});
  c.Fill(Place(Art::Join(Art::Join(band, under), back(upper))), ink);
  if (look.lashTone > 0) c.Fill(Place(Art::Ribbon(Art::Part(upper, 0.05f, 0.98f), [](float t) { return 0.5f + t; })), painter.dark);
  // The fold above.
  Points fold;
  for (int i = 16; i <= 36; i++) fold.push_back(over(i / 48.f) + Art::Normal(upper, i / 48.f) * (3.4f + 0.6f * look.lidFlat));
  if (painter.bold < 1.5f) c.Ink(Place(fold), 1, painter.line.WithAlpha(0.6f), 0.2f, 0.2f);
}

// There is hardly a line, but for an accent outside.
void Eye::PaintBelow() {
  float weight = look.lashes;
  Color soft = Lerp(painter.line, painter.lash, 0.45f);
  auto accent = [&](float t) { return (0.5f + 0.4f * weight) * painter.bold * std::sin(Engine::pi * std::sqrt(t)) + 0.05f; };
  c.Fill(Place(Art::Ribbon(Art::Part(lower, 0.1f, 0.46f), accent)), soft);
  c.Fill(Place(Art::Ribbon(Art::Part(lower, 0.4f, 0.95f), [](float t) { return 0.4f * (1 - t) + 0.05f; })), soft.WithAlpha(0.6f));
}

void Eye::PaintClosed() {
  float up = mood.smiling, y = h * (up > 0 ? 0.4f : 0.64f), drop = -look.eyeTilt * 1.6f;
  auto lid = Art::Curve({{-a * 0.95f, y + 6 * up - drop}, {-a * 0.58f, y - 4.5f * up}, {0, y - 8.5f * up},
    {a * 0.58f, y - 4 * up + drop * 0.5f}, {a * 1.04f, y + 7.5f * up + drop}});
  auto area = Art::Ribbon(lid, [&](float t) {
    return 0.5f +
      (1.4f + 1.3f * look.lashes) * painter.bold * std::pow(std::sin(Engine::pi * std::clamp(t * 0.8f + 0.06f, 0.f, 1.f)), 0.8f);
  });
  c.Fill(Place(area), painter.lash);
  Vec2 root = Art::At(lid, 0.9f);
  Lash(root - Vec2{2, 0}, root + Vec2{7, up > 0 ? 0 : 2.5f} * (0.5f + 0.5f * look.lashes), 3.6f * std::sqrt(painter.bold), painter.lash);
}

}

void Painter::PaintEye(int side, bool throughHair) {
  float open = mood.open * look.lids;
  if (pose.mood == Art::Mood::Wink && side > 0) open = 0;
  Eyes::Eye eye{.painter = *this, .side = side, .open = open};
  if (open < 0.1f) return eye.PaintClosed();
  {
    auto sheet = c.Group(throughHair ? 0.5f : 1);
    eye.PaintBall();
  }
  eye.PaintLights();
  eye.PaintBelow();
  eye.PaintLashes();
}

void Painter::PaintBrow(int side) {
  float x = eyeAt.x + look.eyeApart + 1, length = 20 * look.browLength,
        y = eyeAt.y - 45 - look.browHeight - mood.browLift - (look.eyeHeight - 1) * 20 + (1 - look.lids) * 8;
  float tilt = look.browTilt * 3.1f - mood.browTilt * (0.4f + 0.6f * bold), arch = 5 * look.browArch;
  auto spine = Art::Curve({{side * (x - length), y + 1.6f + tilt}, {side * (x - length * 0.45f), y - arch * 0.6f + tilt * 0.5f},
    {side * (x + length * 0.3f), y - arch * 0.8f - tilt * 0.2f}, {side * (x + length * 1.1f), y + 4 - tilt * 0.5f}});
  auto area = Art::Ribbon(
    spine, [&](float t) { return look.browWeight * 2 * bold * std::sqrt(Smooth(-0.02f, 0.12f, t)) * (1 - 0.82f * std::pow(t, 1.8f)); });
  c.Fill(area, brow);
}

}
