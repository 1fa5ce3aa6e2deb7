/*
 * Draws a face on a canvas in layers, each over the last. The constructor turns the mood into an
 * Expression, which the paint methods combine with the fixed traits of the Look. Features are laid
 * out on a flat face and carried by the Skull onto the turned head, so one set of numbers serves
 * whatever the angle. PaintSkin comes first, then PaintShade, then PaintFeatures; PaintThroughHair
 * belongs after the hair, or the hair would cover the brows. Canvas, look, pose and skull are held
 * by reference and have to outlive the Face.
 */
#include "Face.h"

namespace World::Art {

namespace {

constexpr Vec2 eyeAt{45.5f, 27};

}

Expression ExpressionOf(const Look& look, Mood mood) {
  Expression e;
  float grin = look.grin;
  switch (mood) {
    case Mood::Calm: e = {.open = 0.96f, .browLift = 1, .browTilt = -0.5f, .blush = 0.3f, .width = 9, .corners = 0.5f}; break;
    case Mood::Smile:
      e = {.open = 0.97f,
        .squint = 0.12f,
        .browLift = 4,
        .browTilt = 0,
        .blush = 0.45f,
        .width = 13 + grin * 4,
        .gape = grin * 13,
        .corners = 3.4f};
      break;
    // With the eyes shut, squint only decides their curve: 1 makes them arch upwards in
    // paintClosedEye. Blink leaves it at 0, so its lids hang down instead.
    case Mood::Laugh:
      e = {
        .open = 0, .squint = 1, .browLift = 7, .browTilt = 3, .blush = 0.7f, .width = 20, .gape = 16 + grin * 8, .corners = 6, .teeth = 1};
      break;
    case Mood::Shy:
      e = {.open = 0.8f, .squint = 0.1f, .browLift = 2, .browTilt = 7, .blush = 1, .width = 11, .corners = 0.6f, .wavy = true};
      break;
    case Mood::Angry:
      e = {.open = 0.86f, .squint = 0.16f, .browLift = -7, .browTilt = -8, .blush = 0.4f, .width = 10, .corners = -3.5f};
      break;
    case Mood::Sad: e = {.open = 0.78f, .browLift = 1, .browTilt = 10, .blush = 0.3f, .width = 8, .corners = -3}; break;
    case Mood::Surprised:
      e = {.open = 1.1f, .browLift = 12, .browTilt = 2, .blush = 0.35f, .iris = 0.84f, .width = 8, .gape = 15, .corners = 0};
      break;
    case Mood::Wink:
      e = {.open = 0.97f, .squint = 0.1f, .browLift = 4, .browTilt = 2, .blush = 0.6f, .width = 15, .gape = 5 + grin * 10, .corners = 4.5f};
      break;
    case Mood::Blink: e = {.open = 0, .browLift = 1, .blush = 0.35f, .width = 10, .gape = 8, .corners = 1}; break;
    case Mood::Sing:
      e = {.open = 0.94f,
        .squint = 0.05f,
        .browLift = 6,
        .browTilt = 1,
        .blush = 0.5f,
        .width = 16,
        .gape = 25,
        .corners = 4.5f,
        .teeth = 0.8f};
      break;
  }
  e.width *= look.mouth;
  return e;
}

Face::Face(Canvas& canvas, const Look& look, const HeadPose& pose, const Skull& skull)
  : c(canvas), look(look), pose(pose), skull(skull), mood(ExpressionOf(look, pose.mood)) {
  line = SkinLine(look.skin);
  shade = SkinShade(look.skin);
  lash = Lerp(Tone(look.hair, -0.95f), Rgb(0x2E1524), 0.62f);
}

Points Face::on(const Points& points) const {
  return Map(points, [this](Vec2 p) { return skull.OnFace(p); });
}

void Face::PaintSkin() {
  for (int side : {-1, 1}) {
    // The ear on the side she turns to is hidden. At a turn of 0.3 side 1 gives 0.3 and is
    // skipped, side -1 gives -0.3 and is drawn; up to 0.12 both are seen.
    if (side * skull.Turned() > 0.12f) continue;
    auto ear = [&](const Knots& knots) { return Map(Closed(knots), [&](Vec2 p) { return skull.At({side * p.x, p.y}, -6); }); };
    c.Fill(ear({{86, 6}, {99, -2}, {105, 14}, {98, 40}, {86, 48}}), Lerp(look.skin, shade, 0.4f));
    c.Contour(ear({{86, 6}, {99, -2}, {105, 14}, {98, 40}, {86, 48}}), 2, line);
    c.Fill(ear({{89, 14}, {97, 9}, {98, 20}, {92, 34}}), shade);
  }
  auto face = skull.FaceArea();
  c.Fill(face, look.skin);
  {
    // Glows reach past the edge of the face, so the clip holds them in. It ends before the jaw
    // line, which would otherwise lose its outer half.
    auto clip = c.Clip(face);
    // The side away from the light, and a hint of the cheekbone.
    c.Glow(skull.OnFace({92, 62}), 46, 100, shade.WithAlpha(0.55f));
    c.Glow(skull.OnFace({0, 128}), 74, 24, shade.WithAlpha(0.55f));
    for (int side : {-1, 1}) {
      Vec2 cheek = skull.OnFace({side * (56.f + look.eyeApart), 66});
      c.Glow(cheek, 29, 16, Rgb(0xFF7C78, 0.55f * mood.blush));
      // Strong blushes also get three short strokes on each cheek. Laugh with 0.7 and Shy with 1
      // pass, Wink with 0.6 does not.
      if (mood.blush < 0.65f) continue;
      for (int i = -1; i <= 1; i++)
        c.Ink({cheek + Vec2{i * 8.f + 3, -5}, cheek + Vec2{i * 8.f - 2, 4}}, 1.9f, Rgb(0xE65A58, 0.75f), 0.3f, 0.3f);
    }
    if (look.freckles)
      for (Vec2 p : {Vec2{-60, 56}, {-50, 61}, {-66, 64}, {52, 60}, {62, 55}, {66, 65}})
        c.Fill(Ellipse(skull.OnFace(p), 1.6f, 1.4f), Rgb(0xC97A54, 0.7f));
    if (look.age > 0) paintLines();
  }
  auto jaw = skull.Jaw();
  c.Ink(jaw, 2.9f, line, 0.2f, 0.2f);
  if (look.mole) c.Fill(Ellipse(skull.OnFace({look.mole * 58.f, 68}), 2.3f, 2.3f), Rgb(0x6A2F33));
  // The nose is a small shadow, longer when she is seen from the side, and a point of light.
  Vec2 tip = skull.OnFace({0, 62}, 72), root = skull.OnFace({0, 40}, 60);
  // far is the side she turns to, and 1 when she looks straight ahead. It flips the nose, whose
  // line also grows with the turn: at 0.5 it starts 13 above the tip instead of 7.
  float turned = skull.Turned(), far = turned < 0 ? -1.f : 1.f;
  c.Fill(
    Closed({{tip.x - 3.4f * far, tip.y + 3.5f}, {tip.x + 1.2f * far, tip.y + 1}, {tip.x + 4.f * far, tip.y + 3.2f}, {tip.x, tip.y + 6.4f}}),
    shade);
  c.Ink(Curve({{Lerp(tip.x, root.x, 0.3f) + 3.4f * far, tip.y - 7 - std::abs(turned) * 12}, {tip.x + 3.6f * far, tip.y - 1},
          {tip.x + 1.4f * far, tip.y + 2.4f}}),
    2.2f, line.WithAlpha(0.85f), 0, 0.5f);
  c.Fill(Ellipse(tip + Vec2{-1.6f, -3}, 1.7f, 2.2f), Rgb(0xFFFFFF, 0.9f));
}

void Face::paintLines() {
  auto crease = [&](const Knots& way, float width) { c.Ink(on(Curve(way)), width, line.WithAlpha(0.55f * look.age), 0, 0.1f); };
  for (float side : {-1.f, 1.f}) {
    crease({{side * 19, 66}, {side * 31, 78}, {side * 33, 93}}, 2.1f);          // beside the mouth
    crease({{side * 34, 58}, {side * 52, 63}, {side * 70, 56}}, 1.8f);          // under the eye
    // Three creases that fan out beside the eye: the one at 24 rises to 19, the one at 34 stays
    // level, the one at 44 sinks to 49.
    for (float y : {24.f, 34.f, 44.f}) crease({{side * 81, y}, {side * 89, y - 5 + (y - 24) * 0.5f}}, 1.6f);
  }
}

// The shadow is the hair's own shape moved 4 right and 9 down, kept on the face. It has to be
// there before the features, as the fill would cover them.
void Face::PaintShade(const std::vector<Points>& hair) {
  auto clip = c.Clip(skull.FaceArea());
  for (auto& area : hair) c.Fill(Move(area, {4, 9}), shade);
}

void Face::PaintFeatures() {
  for (int side : {-1, 1}) paintEye(side);
  paintMouth();
}

void Face::PaintThroughHair() {
  for (int side : {-1, 1}) paintBrow(side);
}

// ---- eyes

void Face::paintEye(int side) {
  float a = 28.5f * look.eyeWidth, h = 30.5f * look.eyeHeight, open = mood.open * look.lids;
  // Wink has open at 0.97, so its one closed eye, on side 1, has to be set here.
  if (mood.open <= 0 || (pose.mood == Mood::Wink && side > 0)) open = 0;
  float lift = look.eyeTilt * 7;
  // From the middle of the eye: x away from the nose, y down.
  auto place = [&, middle = Vec2{eyeAt.x + look.eyeApart, eyeAt.y}](
                 Vec2 p) { return skull.OnFace({side * (middle.x + p.x), middle.y + p.y - (p.x / a) * lift}); };
  if (open < 0.1f) return paintClosedEye(side, place);

  // y runs down, so top is negative and low positive. squint takes from the lower lid only: at
  // 0.12 low is 0.8 of h instead of 0.86.
  float flat = look.lidFlat, top = -h * open, low = h * (0.86f - mood.squint * 0.5f);
  // upper runs from the nose outwards and lower runs back, with shared end points, so joined they
  // close into one outline. Positions along them depend on this: 0.2 on lower is near the outer
  // corner.
  auto upper =
    Curve({{-a, h * 0.22f}, {-a * 0.86f, top * 0.26f}, {-a * 0.48f, top * (0.86f - flat * 0.06f)}, {a * 0.04f, top * (1 - flat * 0.1f)},
      {a * 0.54f, top * (0.84f + flat * 0.04f)}, {a * 0.88f, top * (0.36f + flat * 0.12f)}, {a, h * 0.1f}});
  auto lower =
    Curve({{a, h * 0.1f}, {a * 0.8f, low * 0.66f}, {a * 0.3f, low * 0.98f}, {-a * 0.3f, low}, {-a * 0.72f, low * 0.72f}, {-a, h * 0.22f}});
  auto ball = Map(Join(upper, lower), place);
  float rx = a * 0.69f * look.iris * mood.iris, ry = h * 0.99f * look.iris * mood.iris;
  // place mirrors x for side -1. Multiplying the gaze by side undoes that, so both eyes look the
  // same way rather than both outwards.
  Vec2 iris{-a * 0.02f + side * pose.gaze.x * a * 0.26f, -h * 0.1f + pose.gaze.y * h * 0.2f};
  {
    auto clip = c.Clip(ball);
    c.Fill(ball, Brush::Down(place({0, top}).y, place({0, low}).y, {{0, Rgb(0xC9BEDD)}, {0.4f, Rgb(0xF6F3FB)}, {1, Rgb(0xFFFFFF)}}));
    paintIris(place, iris, rx, ry);
    // The lid throws a shadow on all of it.
    c.Fill(Map(Join(upper, Move(Points(upper.rbegin(), upper.rend()), {0, h * 0.26f})), place), Rgb(0x3E2258, 0.34f));
  }
  // Comes after the clip, so the lights stay whole even where they meet a lid. They are set in
  // canvas coordinates and so sit on the same side in both eyes.
  paintLights(place(iris), rx, ry);
  // Upper lashes: thin at the nose, heavy outside, running out into a wing.
  float weight = look.lashes;
  Points rim;
  for (int i = 0; i <= 40; i++) {
    float t = i / 40.f;
    rim.push_back(At(upper, t) + Normal(upper, t) * (weight * (1.2f + 6.4f * std::pow(t, 0.75f) * (1 - 0.3f * t))));
  }
  Color warm = Lerp(lash, Rgb(0xA0403C), 0.55f);
  Brush ink = Brush::Line(place({-a, 0}), place({a * 1.3f, 0}), {{0, warm}, {0.3f, lash}, {0.85f, lash}, {1, warm}});
  c.Fill(Map(Join(rim, Points(upper.rbegin(), upper.rend())), place), ink);
  // A lash that starts on the rim at from, runs out to tip beyond the lid and returns to the lid
  // at to. It shares the ink of the rim, so no seam shows.
  auto wing = [&](float from, float to, Vec2 tip) {
    Vec2 first = At(rim, from), last = At(upper, to), middle = (first + last) * 0.5f + tip * 0.5f;
    auto over =
      Curve({{first.x, first.y}, {middle.x + tip.y * 0.12f, middle.y - std::abs(tip.x) * 0.16f}, {last.x + tip.x, last.y + tip.y}});
    auto back =
      Curve({{last.x + tip.x, last.y + tip.y}, {Lerp(last.x, last.x + tip.x, 0.4f), Lerp(last.y, last.y + tip.y, 0.3f)}, {last.x, last.y}});
    c.Fill(Map(Join(over, back), place), ink);
  };
  wing(0.8f, 0.985f, Vec2{9.f, -5.f - look.eyeTilt * 2} * weight);
  if (weight > 0.8f) wing(0.64f, 0.86f, Vec2{9.f, -7} * weight);
  // The lower lid is drawn where it is in the shade.
  c.Ink(Map(Part(lower, 0.02f, 0.5f), place), 2.2f, Lerp(lash, Rgb(0xB0504A), 0.5f), 0.8f, 0);
  if (weight > 0.85f) {
    Vec2 p = At(lower, 0.2f);
    c.Ink(Map(Points{p, p + Vec2{4, 2.5f}, p + Vec2{8, 3}}, place), 2, Lerp(lash, Rgb(0xB0504A), 0.4f), 1, 0);
  }
  // The fold above.
  Points fold;
  for (int i = 13; i <= 33; i++) fold.push_back(At(upper, i / 40.f) + Normal(upper, i / 40.f) * (5.5f + 4.5f * weight));
  c.Ink(Map(fold, place), 1.6f, line.WithAlpha(0.6f), 0, 0);
}

void Face::paintClosedEye(int side, const std::function<Vec2(Vec2)>& place) {
  // smile 1 arches the lid upwards, -0.8 lets it hang in a flatter curve. Wink has to be named,
  // since its squint of 0.1 would not pass 0.5.
  float a = 29 * look.eyeWidth, smile = mood.squint > 0.5f || pose.mood == Mood::Wink ? 1.f : -0.8f, y = smile > 0 ? 8 : 12;
  auto lid = Curve({{-a, y + 6 * smile}, {-a * 0.55f, y - 5 * smile}, {a * 0.02f, y - 9.5f * smile}, {a * 0.58f, y - 5 * smile},
    {a * 1.06f, y + 7 * smile}});
  c.Fill(
    Map(Ribbon(lid, [&](float t) { return 0.6f + 2.9f * std::pow(std::sin(Engine::pi * std::clamp(t * 0.86f + 0.05f, 0.f, 1.f)), 0.8f); }),
      place),
    lash);
  for (auto [t, dx, dy] : {std::tuple{0.97f, 9.f, 0.f}, {0.84f, 8.f, 3.f}}) {
    Vec2 p = At(lid, t);
    c.Ink(Map(Points{p, p + Vec2{dx * 0.5f, dy * 0.6f}, p + Vec2{dx, smile > 0 ? dy - 2 : dy + 3}}, place), 3.2f * look.lashes, lash, 1, 0);
  }
}

void Face::paintIris(const std::function<Vec2(Vec2)>& place, Vec2 centre, float rx, float ry) {
  auto disc = [&](float k, Vec2 by = {}) { return Map(Ellipse(centre + by, rx * k, ry * k), place); };
  Vec2 middle = place(centre);
  float top = middle.y - ry, bottom = middle.y + ry;
  Color deep = Tone(look.eye, -0.72f), glow = look.eyeGlow;
  auto iris = disc(1);
  c.Fill(iris,
    Brush::Down(
      top, bottom, {{0, Tone(look.eye, -0.78f)}, {0.34f, Tone(look.eye, -0.34f)}, {0.62f, look.eye}, {1, Lerp(look.eye, glow, 0.75f)}}));
  {
    auto clip = c.Clip(iris);
    // Light gathers in the lower half, broken by fine rays.
    c.Glow(place(centre + Vec2{0, ry * 0.62f}), rx * 0.86f, ry * 0.46f, Tone(glow, 0.35f).WithAlpha(0.95f));
    // Nine rays, light for odd i and dark for even. The x * x term shortens the outer ones, which
    // fits them to the round of the iris.
    for (int i = -4; i <= 4; i++) {
      float x = i * 0.2f;
      c.Ink({place(centre + Vec2{x * 0.5f * rx, ry * 0.22f}), place(centre + Vec2{x * rx * 1.05f, ry * (0.92f - x * x * 0.34f)})}, 1.7f,
        (i % 2 ? Tone(glow, 0.6f) : Tone(look.eye, -0.25f)).WithAlpha(0.55f));
    }
    // A dark rim, softer below.
    c.Outline(iris, 5, deep.WithAlpha(0.35f));
    c.Outline(iris, 2.6f, deep.WithAlpha(0.9f));
  }
  c.Fill(Map(Ellipse(centre + Vec2{0, -ry * 0.05f}, rx * 0.4f, ry * 0.42f), place),
    Brush::Down(middle.y - ry * 0.5f, middle.y + ry * 0.4f, {{0, Tone(look.eye, -1.05f)}, {1, Tone(look.eye, -0.8f)}}));
}

// A large one towards the lamp, a small one across, and a tinted reflection at the top.
void Face::paintLights(Vec2 middle, float rx, float ry) {
  c.Fill(Ellipse(middle + Vec2{rx * 0.34f, -ry * 0.52f}, rx * 0.34f, ry * 0.18f, 16), Tone(Turn(look.eye, 40), 0.4f).WithAlpha(0.55f));
  c.Fill(Ellipse(middle + Vec2{-rx * 0.42f, -ry * 0.4f}, rx * 0.33f, ry * 0.29f, -24), Rgb(0xFFFFFF));
  c.Fill(Ellipse(middle + Vec2{rx * 0.46f, ry * 0.36f}, rx * 0.17f, ry * 0.13f, -24), Rgb(0xFFFFFF, 0.95f));
  c.Fill(Ellipse(middle + Vec2{-rx * 0.06f, -ry * 0.05f}, rx * 0.09f, ry * 0.07f), Rgb(0xFFFFFF, 0.8f));
}

void Face::paintBrow(int side) {
  float x = eyeAt.x + look.eyeApart, length = 27 * look.browLength, y = -21 - mood.browLift - (look.eyeHeight - 1) * 26;
  // Positive mood tilt raises the inner ends and drops the outer ones. For Sad with a browTilt of
  // 0 in the look, tilt is -10: the inner end rises by 10 and the outer one sinks by 8.
  float tilt = look.browTilt * 3.4f - mood.browTilt, arch = 6 * look.browArch;
  auto spine =
    on(Curve({{side * (x - length), y + tilt}, {side * (x - length * 0.1f), y - arch}, {side * (x + length), y + 3 - tilt * 0.5f}}));
  // Widens from 1.5 to 2.3 over the first quarter and thins to nothing at the end; both formulas
  // give 2.3 at 0.25, so there is no step.
  auto area =
    Ribbon(spine, [&](float t) { return look.browWeight * (t < 0.25f ? 1.5f + 3.2f * t : 2.3f * std::pow((1 - t) / 0.75f, 0.7f)); });
  c.Fill(area, Lerp(Tone(look.hair, -0.62f), Rgb(0x5A2A34), 0.3f).WithAlpha(0.92f));
}

// ---- mouth

void Face::paintMouth() {
  Vec2 m = skull.OnFace({0, 90}, 62);
  // Only the middle of the mouth goes through the skull. The rest stays flat and is narrowed with
  // the turn, to 0.85 at 0.5.
  float squeeze = 1 - std::abs(skull.Turned()) * 0.3f, w = mood.width, up = mood.corners, gape = mood.gape;
  auto place = [&](Vec2 p) { return Vec2{m.x + p.x * squeeze, m.y + p.y}; };
  Color ink = Lerp(line, Rgb(0x7A2430), 0.4f);
  if (gape < 2) {
    auto lips = mood.wavy       ? Curve({{-w, 0}, {-w * 0.55f, 2.6f}, {0, -0.6f}, {w * 0.55f, 2.6f}, {w, -0.4f}})
      : look.catMouth && up > 0 ? Curve({{-w, -up}, {-w * 0.6f, 2.2f}, {0, -1.6f, true}, {w * 0.6f, 2.2f}, {w, -up}})
                                : Curve({{-w, -up}, {-w * 0.45f, up * 0.35f}, {w * 0.45f, up * 0.35f}, {w, -up}});
    c.Ink(Map(lips, place), 2.7f, ink, 0.4f, 0.4f);
    c.Ink({place({-4, 9}), place({4, 9})}, 1.8f, line.WithAlpha(0.35f), 0.2f, 0.2f);
    return;
  }
  float dip = std::min(gape * 0.14f, 3.f), round = pose.mood == Mood::Surprised ? 1.f : 0.f;
  Points upper = round
    ? Curve({{-w, gape * 0.34f}, {-w * 0.8f, -gape * 0.12f}, {0, -gape * 0.28f}, {w * 0.8f, -gape * 0.12f}, {w, gape * 0.34f}})
    : look.catMouth ? Curve({{-w, -up}, {-w * 0.5f, 1}, {0, -dip, true}, {w * 0.5f, 1}, {w, -up}})
                    : Curve({{-w, -up}, {-w * 0.5f, -up * 0.15f + dip * 0.4f}, {w * 0.5f, -up * 0.15f + dip * 0.4f}, {w, -up}});
  float floor = gape * (round ? 0.86f : 1);
  Points lower = round
    ? Curve({{w, gape * 0.34f}, {w * 0.74f, floor * 0.8f}, {0, floor}, {-w * 0.74f, floor * 0.8f}, {-w, gape * 0.34f}})
    : Curve({{w, -up}, {w * 0.72f, floor * 0.56f}, {w * 0.2f, floor}, {-w * 0.2f, floor}, {-w * 0.72f, floor * 0.56f}, {-w, -up}});
  auto area = Map(Join(upper, lower), place);
  c.Fill(area, Brush::Down(m.y - 6, m.y + gape, {{0, Rgb(0x8E2438)}, {1, Rgb(0xC24456)}}));
  {
    // The tongue, then the teeth over it, then a fang, all cut to the opening. The lip lines
    // follow outside the clip so that they keep their full width.
    auto clip = c.Clip(area);
    c.Fill(Ellipse(place({0, floor + 1.5f}), w * 0.72f, gape * 0.42f), Rgb(0xFF8A90));
    if (mood.teeth > 0) c.Fill(Map(Join(upper, Curve({{w, 0}, {0, 3.6f * mood.teeth}, {-w, 0}})), place), Rgb(0xFFFFFF));
    if (look.fang)
      c.Fill(Map({{look.fang * w * 0.42f, -3}, {look.fang * w * 0.8f, -5}, {look.fang * w * 0.58f, 5.5f}}, place), Rgb(0xFFFFFF));
  }
  c.Ink(Map(upper, place), 3, ink, 0.5f, 0.5f);
  c.Ink(Map(lower, place), 2, ink.WithAlpha(0.85f), 0.5f, 0.5f);
  c.Ink({place({-4, floor + 7}), place({4, floor + 7})}, 1.8f, line.WithAlpha(0.3f), 0.2f, 0.2f);
}

}
