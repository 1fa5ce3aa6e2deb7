#include "HeadFeatures.h"

namespace World::Form::Features {

namespace Eyes {

// How lids run, from the inner corner to the outer one and back below: plain, with the outer corner raised, hanging, and level.
constexpr int lidKnots = 8, floorKnots = 5;
using LidWay = std::array<Vec2, lidKnots>;
using FloorWay = std::array<Vec2, floorKnots>;
constexpr LidWay plainLid{
  {{-1, 0.42f}, {-0.95f, -0.06f}, {-0.76f, -0.6f}, {-0.4f, -0.92f}, {0.08f, -0.97f}, {0.55f, -0.84f}, {0.9f, -0.54f}, {1.12f, -0.16f}}},
  raisedLid{{{-1.02f, 0.62f}, {-0.95f, 0.2f}, {-0.74f, -0.28f}, {-0.34f, -0.68f}, {0.14f, -0.93f}, {0.6f, -0.95f}, {0.94f, -0.74f},
    {1.14f, -0.4f}}},
  hangingLid{{{-0.98f, 0.14f}, {-0.9f, -0.38f}, {-0.66f, -0.78f}, {-0.26f, -0.97f}, {0.2f, -0.91f}, {0.62f, -0.66f}, {0.94f, -0.26f},
    {1.14f, 0.14f}}},
  levelLid{
    {{-1.02f, 0.24f}, {-0.97f, -0.12f}, {-0.8f, -0.42f}, {-0.4f, -0.6f}, {0.1f, -0.66f}, {0.58f, -0.62f}, {0.92f, -0.42f}, {1.1f, -0.06f}}};
constexpr FloorWay plainFloor{{{1.04f, 0.32f}, {0.76f, 0.75f}, {0.22f, 0.98f}, {-0.36f, 0.97f}, {-0.8f, 0.76f}}},
  raisedFloor{{{1.06f, 0.04f}, {0.76f, 0.56f}, {0.24f, 0.92f}, {-0.34f, 1}, {-0.8f, 0.88f}}},
  hangingFloor{{{1.04f, 0.58f}, {0.78f, 0.89f}, {0.24f, 1.02f}, {-0.36f, 0.92f}, {-0.8f, 0.62f}}};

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
  float away = std::max(0.f, painter.viewer.x * -side);        // the far eye stays clear of the rim of her face, and within her glasses
  static constexpr float usualHeight = 24.2f;  // half of it, as `a` is half the width
  float a = 25.4f * look.eyeWidth * (1 - (painter.pose.small ? 0.34f : 0.14f) * away), h = usualHeight * look.eyeHeight,
        tilt = std::clamp(look.eyeTilt - mood.droop, -1.5f, 1.4f);
  Points upper = Lid(), lower = Floor();
  // An upright oval that both lids touch: the lower one just so, unless her cheeks push it up; the upper one covers its top.
  float ry = Lerp(h, usualHeight, 0.5f) * 1.03f * look.iris * mood.iris, rx = 0.375f * (ry + a);
  Vec2 iris{side * painter.gaze.x * a * 0.24f + a * 0.02f * tilt,
    std::ranges::max(lower, {}, &Vec2::y).y + 1.5f - ry + h* mood.squint * 0.8f + painter.gaze.y* h*(painter.gaze.y > 0 ? 0.2f : 0.05f)};

  Vec2 Place(Vec2 p) const {
    return painter.EyeAt(side) + Vec2{side * (p.x - (look.trinket == Art::Trinket::Glasses ? 8 : 18) * away), p.y};
  }
  Points Place(const Points& points) const {
    return Art::Map(points, [this](Vec2 p) { return Place(p); });
  }
  // All lids lie between wide open and shut.
  Points Lid() const {
    auto way = blend(blend(plainLid, tilt > 0 ? raisedLid : hangingLid, std::abs(tilt)), levelLid, look.lidFlat * 0.8f);
    Art::Knots knots;
    for (auto [x, y] : way) {
      float shut = 0.68f + 0.14f * (1 - x * x);
      // Lids are pressed down more than they rise at the other end.
      float bent = mood.frown * 0.27f * x * (1 - x * x * x * x);
      y -= bent > 0 ? bent * 0.4f : bent;
      knots.push_back({x * a, h * Lerp(shut, y, Lerp(open, 1.f, 0.5f * Smooth(0.7f, 1.1f, std::abs(x))))});
    }
    return Art::Curve(knots);
  }
  Points Floor() const {
    Art::Knots knots{{upper.back().x, upper.back().y}};
    for (auto [x, y] : blend(plainFloor, tilt > 0 ? raisedFloor : hangingFloor, std::abs(tilt)))
      knots.push_back({x * a, h * (y - mood.squint * (0.5f + y))});
    knots.push_back({upper.front().x, upper.front().y});
    return Art::Curve(knots);
  }
  Points Ball() const { return Place(Art::Join(upper, lower)); }
  // What lies under the upper lid, so far down.
  Points Below(float by) const { return Place(Art::Join(upper, Art::Move(back(upper), {0, h * by}))); }
  // From one point to another, bent to the left by that share of the way.
  static Points Bow(Vec2 from, Vec2 to, float bend) {
    Vec2 way = to - from, middle = from + way * 0.5f + Vec2{way.y, -way.x} * bend;
    return Art::Curve({{from.x, from.y}, {middle.x, middle.y}, {to.x, to.y}});
  }
  // A single lash.
  void Lash(Vec2 root, Vec2 tip, float width, float bend) const {
    auto thick = [&](float t) { return width / 2 * Smooth(-0.12f, 0.2f, t) * (1 - t) + 0.05f; };
    c.Fill(Place(Art::Ribbon(Bow(root, tip, bend), thick)), painter.lash);
  }

  void PaintBall();
  void PaintWhite();
  void PaintIris();
  void PaintShade();
  void PaintLights();
  void PaintLashes();
  void PaintBelow();
  void SinkIntoHair();
  void PaintClosed();
};

void Eye::PaintBall() {
  auto clip = c.Clip(Ball());
  PaintWhite();
  PaintIris();
  PaintShade();
}

void Eye::PaintWhite() {
  // It hardly differs from her skin, so that nothing stares.
  c.Fill(Ball(),
    Brush::Line(
      Place({-a, 0}), Place({a, 0}), {{0.01f, Rgb(0xFFECE8, 0)}, {0.12f, Rgb(0xFFF9F8)}, {0.75f, Rgb(0xFFF9F8)}, {1, Rgb(0xF0DCE6)}}));
}

void Eye::PaintIris() {
  Vec2 middle = Place(iris);
  auto disc = [&](float x, float y, float w, float d) { return Art::Ellipse(middle + Vec2{x * rx, y * ry}, w * rx, d * ry); };
  auto down = [&](std::vector<Brush::Stop> stops) { return Brush::Down(middle.y - ry, middle.y + ry, std::move(stops)); };
  Color eye = Art::Turn(look.eye, 0, 1.15f), glow = look.eyeGlow, deep = Lerp(Tone(eye, -0.66f), Rgb(0x2E1440), 0.45f);
  auto whole = disc(0, 0, 1, 1);
  c.Fill(whole, down({{0.45f, deep}, {0.95f, Lerp(deep, eye, 0.7f)}}));
  auto clip = c.Clip(whole);
  // Light that entered above gathers below, in a sickle with a clear edge.
  c.Fill(disc(0, 0.06f, 0.88f, 0.92f), down({{0.6f, Lerp(eye, glow, 0.6f)}, {0.94f, Tone(glow, 0.3f)}}));
  c.Fill(
    disc(0, -0.2f, 0.9f, 0.88f), down({{0.22f, deep}, {0.42f, Lerp(deep, eye, 0.55f)}, {0.56f, eye}, {0.84f, Lerp(eye, glow, 0.45f)}}));
  // Rays around a pupil that hangs in the dark above.
  for (float ray : {-0.62f, -0.36f, 0.1f, 0.4f, 0.66f})
    c.Fill(Art::Map({{ray * 0.4f, 0.1f}, {ray - 0.07f, 0.62f - 0.4f * ray * ray}, {ray + 0.07f, 0.62f - 0.4f * ray * ray}},
             [&](Vec2 p) { return middle + Vec2{p.x * rx, p.y * ry}; }),
      Tone(glow, 0.2f).WithAlpha(0.4f));
  c.Fill(disc(0, -0.02f, 0.34f, 0.4f), down({{0.4f, deep}, {0.72f, Lerp(deep, eye, 0.25f)}}));
}

// The lid throws its shadow on all of it, but beside the nose that would look like a bruise.
void Eye::PaintShade() {
  Color shade = Lerp(Tone(look.eye, -0.5f), Rgb(0x5A2A6C), 0.6f);
  c.Fill(Below(0.3f), Brush::Line(Place({-a, 0}), Place({-a * 0.35f, 0}), {{0.2f, shade.WithAlpha(0)}, {1, shade.WithAlpha(0.42f)}}));
}

// A large one towards the lamp, and across from it a small one that is her own.
void Eye::PaintLights() {
  auto clip = c.Clip(Ball());
  // A low lid pushes it down.
  float top = Place(Art::At(upper, 0.5f)).y, size = rx * 0.15f;
  Vec2 middle = Place(iris), large{middle.x - rx * 0.4f, std::max(middle.y - ry * 0.4f, top + ry * 0.36f)},
       across = middle + Vec2{rx * 0.42f, ry * 0.46f - h * mood.squint * 0.8f};
  auto white = Rgb(0xFFFFFF, 0.97f), soft = Rgb(0xFFFFFF, 0.75f);
  c.Fill(Art::Ellipse(large, rx * 0.29f, ry * 0.24f, 14), white);
  switch (look.gleam) {
    case Art::Gleam::Round: c.Fill(Art::Ellipse(across, size * 0.95f, size * 1.2f, -24), soft); break;
    case Art::Gleam::Heart: c.Fill(Art::Heart(across, size * 1.7f, 12), white); break;
    case Art::Gleam::Star: c.Fill(Art::Star(across, size * 2.1f, size * 0.7f, 4, 10), white); break;
    case Art::Gleam::Ring: c.Stroke(Art::Ellipse(across, size * 1.1f, size * 1.1f), size * 0.5f, white); break;
  }
  if (mood.wet > 0) {
    c.Fill(Place(Art::Move(
             Art::Ribbon(Art::Part(lower, 0.26f, 0.72f), [](float t) { return 1.7f * std::sin(Engine::pi * t) + 0.05f; }), {0, -1.6f})),
      white.WithAlpha(0.9f * mood.wet));
    Vec2 tear = Place(Art::At(lower, 0.3f + 0.1f * std::max(0.f, tilt)) + Vec2{-3, -3.5f});
    c.Fill(Art::Ellipse(tear, 5.2f, 4.4f, side * -30.f), Rgb(0xDDF1FF, mood.wet));
    c.Fill(Art::Ellipse(tear + Vec2{-1.4f, -1.2f}, 1.7f, 1.4f), white);
  }
}

// Nothing at the nose, it swells along the top and leaves the lid as a wing.
void Eye::PaintLashes() {
  float weight = look.lashes, thick = (4.8f + weight * 3.4f) * std::pow(painter.bold, 0.8f);
  Color lash = painter.lash, warm = Lerp(lash, Rgb(0xB0503E), 0.35f);
  Brush ink = Brush::Line(Place({-a, 0}), Place({a * 1.3f, 0}),
    {{0, Lerp(warm, painter.line, 0.6f)}, {0.3f, Lerp(lash, warm, 0.5f)}, {0.55f, lash}, {1, Lerp(lash, warm, 0.25f)}});
  auto over = [&](float t) {
    return Art::At(upper, t) + Art::Normal(upper, t) * (thick * Smooth(0.17f, 0.6f, t) * (1 - 0.4f * Smooth(0.7f, 0.95f, t)));
  };
  Points band;
  for (int i = 0; i <= 42; i++) band.push_back(over(i / 48.f));
  Vec2 corner = upper.back(), tip = corner + Vec2{0.3f + 0.14f * weight, -0.1f - 0.14f * tilt} * a;
  auto wing = Art::Join(Bow(band.back(), tip, -0.13f), Bow(tip, corner, 0.08f));
  c.Fill(Place(Art::Join(Art::Join(band, wing), back(upper))), ink);
  // A finer lash rises before it.
  Vec2 root = over(0.7f), along = Art::At(upper, 0.8f) - Art::At(upper, 0.7f),
       out = along * (1 / along.Length()) + Art::Normal(upper, 0.75f) * (0.42f + 0.2f * std::min(tilt, 0.f));
  Lash(root + Vec2{0, thick * 0.2f}, root + out * (0.2f + 0.24f * weight) * a, thick * 0.6f, -0.06f);
  if (look.lashTone > 0)
    c.Fill(Place(Art::Ribbon(Art::Part(upper, 0.15f, 0.9f), [](float t) { return 0.1f + 1.4f * t * (1 - t * t * t); })), painter.dark);
  // The fold above.
  Points fold;
  for (int i = 14; i <= 34; i++) fold.push_back(over(i / 48.f) + Vec2{0, -3.6f - 0.6f * look.lidFlat});
  if (painter.bold < 1.5f) c.Ink(Place(fold), 1.1f, painter.line.WithAlpha(0.55f), 0.3f, 0.3f);
}

// Nearly open: a breath of a line under the outer half.
void Eye::PaintBelow() {
  Color soft = Lerp(painter.line, painter.lash, 0.3f);
  c.Fill(Place(Art::Ribbon(Art::Part(lower, 0.14f, 0.62f),
           [&](float t) { return 0.75f * painter.bold * std::sin(Engine::pi * std::pow(t, 0.6f)) + 0.05f; })),
    soft.WithAlpha(0.85f));
  if (painter.bold > 1) return;                // short lashes would look like specks
  for (auto [t, x, d] : {std::tuple{0.16f, 4.2f, 2.6f}, {0.26f, 3.f, 3.6f}}) {
    Vec2 root = Art::At(lower, t);
    Lash(root, root + Vec2{x, d} * Smooth(0.4f, 1.3f, look.lashes), 1.6f * painter.bold, -0.1f);
  }
}

// Wisps over the middle let it be seen; locks at her temples hide it, and only her lashes lie on them.
void Eye::SinkIntoHair() {
  auto around = Art::Ellipse(Place({0, 0}), a * 1.6f, h * 1.6f);
  c.Fill(around, Brush::Line(Place({0, 0}), Place({a * 0.9f, 0}), {{0, Rgb(0, 0)}, {1, Rgb(0)}}), Art::Blend::Erase);
}

void Eye::PaintClosed() {
  float up = mood.smiling, y = h * (up > 0 ? 0.14f : 0.6f), drop = -look.eyeTilt * 1.6f, bend = up > 0 ? 1 : -0.72f;
  auto lid = Art::Curve({{-a * 0.98f, y + 6.5f * bend - drop}, {-a * 0.6f, y - 4.2f * bend}, {0, y - 8.5f * bend},
    {a * 0.6f, y - 4 * bend + drop * 0.5f}, {a * 1.08f, y + 7 * bend + drop}});
  // Strongest beyond the middle, with a fine end at the nose.
  auto area = Art::Ribbon(lid, [&](float t) {
    return 0.3f + (1.5f + 1.3f * look.lashes) * painter.bold * Smooth(-0.05f, 0.5f, t) * (1 - 0.55f * Smooth(0.8f, 1, t));
  });
  c.Fill(Place(area), painter.lash);
  float length = 0.6f + 0.4f * look.lashes;
  for (auto [t, x, d] : {std::tuple{0.93f, 6.5f, up > 0 ? -0.5f : 1.5f}, {0.8f, 5.f, up > 0 ? -3.5f : 4.5f}}) {
    Vec2 root = Art::At(lid, t);
    Lash(root - Vec2{1.5f, 0}, root + Vec2{x, d} * length, 3.4f * std::sqrt(painter.bold), up > 0 ? -0.05f : 0.1f);
  }
  // The lid's fold lies above a lowered one.
  if (up < 0 && painter.bold < 1.5f)
    c.Ink(Place(Art::Move(Art::Part(lid, 0.25f, 0.85f), {0, -7.5f})), 1, painter.line.WithAlpha(0.5f), 0.4f, 0.4f);
}

}

void Painter::PaintEye(int side, bool throughHair) {
  Eyes::Eye eye{.painter = *this, .side = side, .open = OpenAt(side)};
  if (eye.open < 0.1f) return eye.PaintClosed();
  {
    auto sheet = c.Group(throughHair ? 0.7f : 1);
    eye.PaintBall();
    eye.PaintLights();
    eye.PaintBelow();
    if (throughHair) eye.SinkIntoHair();
  }
  eye.PaintLashes();
}

void Painter::PaintBrow(int side, bool throughHair) {
  Vec2 eye = EyeAt(1);
  float x = eye.x + 2, length = 20 * look.browLength,
        y = eye.y - 44 - look.browHeight - mood.browLift - (look.eyeHeight - 1) * 20 + (1 - look.lids) * 8;
  if (mood.browTilt > -5 && mood.browTilt < 5) y -= side * 2.6f * look.smirk;    // whoever smirks lifts one of them
  float tilt = look.browTilt * 3.1f - mood.browTilt * (0.4f + 0.6f * bold), arch = 3.4f * look.browArch * Smooth(-14, 0, mood.browTilt);
  auto spine = Art::Curve({{side * (x - length), y + 1.5f + tilt}, {side * (x - length * 0.45f), y - arch * 0.6f + tilt * 0.5f},
    {side * (x + length * 0.3f), y - arch * 0.8f - tilt * 0.2f}, {side * (x + length * 1.1f), y + 0.8f - tilt * 0.5f}});
  auto area = Art::Ribbon(spine, [&](float t) {
    return (0.7f + 1.6f * look.browWeight) * bold * std::sqrt(Smooth(-0.02f, 0.12f, t)) * (1 - 0.85f * std::pow(t, 2.2f));
  });
  // Through her fringe it is only guessed at, unless she frowns or grieves.
  float strong = Smooth(2, 14, std::abs(mood.browTilt));
  c.Fill(area, throughHair ? Tone(look.hair, -0.46f - 0.18f * strong).WithAlpha(0.66f + 0.2f * strong) : brow);
}

}
