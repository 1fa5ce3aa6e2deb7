/*
 * Turns a look, a mood and the direction of the viewer into a painted face on a canvas of its own.
 * ExpressionOf picks the numbers of the mood, the constructor of Painter bends them to pose,
 * viewer and voice and mixes the colours, and Paint then lays down skin, mouth, eyes and brows.
 * What is drawn later covers what was drawn before, so that order is part of the picture.
 */
#include "HeadFeatures.h"

namespace World::Form::Features {

Expression ExpressionOf(const Art::Look& look, Art::Mood mood) {
  using enum Art::Mood;
  using Lips = Expression::Lips;
  float grin = look.grin;
  Expression e;
  auto eyes = [&](float open, float squint, float frown) { std::tie(e.open, e.squint, e.frown) = std::tuple{open, squint, frown}; };
  auto brows = [&](float lift, float tilt) { std::tie(e.browLift, e.browTilt) = std::tuple{lift, tilt}; };
  // The width takes the full scale of the mouth, opening and corners a part of it, so a tiny mouth
  // still shows its mood: at 0.5 the width halves, the opening keeps 0.7 and the corners 0.65.
  // Above 1 the corners grow no further.
  auto mouth = [&](float width, float gape, float corners) {
    std::tie(e.mouth, e.gape, e.corners) =
      std::tuple{width * look.mouth, gape * (0.4f + 0.6f * look.mouth), corners * std::min(1.f, 0.3f + 0.7f * look.mouth)};
  };
  switch (mood) {
    case Calm:
      eyes(0.72f, 0.06f, -0.2f);
      mouth(12, 0, 3.2f);
      break;
    case Smile: {
      bool isClosed = grin < 0.33f;
      eyes(0.77f, 0.17f, -0.35f);
      brows(6, 3);
      mouth(isClosed ? 15.5f : 14 + grin * 2, isClosed ? 0 : 5 + grin * 8, isClosed ? 6.2f : 4.4f);
      e.blush = 0.6f;
      break;
    }
    case Laugh:
      eyes(look.laugh, 0.34f, -0.4f);
      e.smiling = 1;
      brows(look.laugh > 0 ? 9 : 0, 4);
      mouth(18, 20 + grin * 3, 5.6f);
      e.teeth = 1;
      e.blush = 0.95f;
      break;
    case Shy:
      eyes(0.74f, 0.04f, -0.5f);
      brows(2, 9);
      mouth(12, 0, 1.8f);
      e.lips = Lips::Wavy;
      e.blush = 1.4f;
      e.droop = 0.3f;
      e.gaze = {0.6f, 0.4f};
      break;
    case Angry: {
      float pouts = std::clamp(look.cheeks, 0.f, 1.f);        // round faces only sulk
      eyes(0.78f, 0.12f, 1.5f - 0.4f * pouts);
      brows(-10 + 3 * pouts, -14 + 2 * pouts);
      mouth(13 - 2 * pouts, 0, -4.8f);
      e.blush = 0.5f + 0.7f * pouts;
      e.droop = -0.35f + 0.35f * pouts;
      e.iris = 0.93f + 0.07f * pouts;
      break;
    }
    case Sad:
      eyes(0.8f, 0.05f, -1.3f);
      brows(4, 15);
      mouth(11.5f, 0, -4.4f);
      e.droop = 0.45f;
      e.gaze = {0, 0.3f};
      e.wet = 1;
      break;
    case Surprised:
      eyes(0.86f, 0, 0);
      brows(12, 2);
      mouth(8.8f, 11 + 6 * std::min(grin, 1.f), 0);
      e.lips = Lips::Round;
      e.iris = 0.97f;
      break;
    case Wink:
      // This opening serves one eye: for the side above 0 OpenAt gives 0, and `smiling` arches
      // that closed lid.
      eyes(0.92f, 0.2f, -0.3f);
      e.smiling = 1;
      brows(7, 0);
      mouth(15 + grin * 2, 7 + grin * 6, 4.8f);
      e.blush = 0.85f;
      break;
    case Sing:
      eyes(0.9f, 0.13f, -0.35f);
      brows(7, 1);
      mouth(14, 19, 3.4f);
      e.teeth = 0.8f;
      e.blush = 0.6f;
      break;
    case Blink:
      e.open = 0;
      mouth(9, 5.5f, -2.6f);                     // serious people have it too: it must not smile
      break;
    case Shout:
      eyes(0.84f, 0.1f, -0.6f);
      brows(0, 10);
      mouth(13, 17, -5.6f);
      e.teeth = 0.7f;
      e.wet = 1;
      break;
  }
  return e;
}

// Members are set in the order of their declaration; `c` comes first, so `bold` can ask it for its
// dots. One dot gives 1.1, half a dot about 1.67. `look` and `pose` are held by reference and must
// outlive the painter.
Painter::Painter(Canvas& canvas, const Art::Look& look, const Art::HeadPose& pose, Vec3 viewer)
  : c(canvas),
    look(look),
    pose(pose),
    mood(ExpressionOf(look, pose.mood)),
    viewer(viewer),
    bold(std::clamp(1.1f * std::pow(c.Dots(), -0.6f), 1.f, 1.7f)) {
  mood.open *= pose.lids;
  if (pose.small) mood.gape *= 0.72f;          // above her short chin
  // Unless she looks somewhere else, she looks at whoever looks at her; if she looks away, then further to where she has turned.
  gaze = pose.gaze;
  // A gaze set in the pose wins. A sideways one of the mood turns away from the viewer: the 0.6 of
  // Shy becomes −0.6 for a viewer at x 0.3. Sad has 0 sideways, so its 0.3 is added to the gaze
  // that follows the viewer.
  if (gaze.Length() == 0 && mood.gaze.x > 0) gaze = {std::copysign(mood.gaze.x, -viewer.x), mood.gaze.y};
  else if (gaze.Length() == 0)
    gaze =
      Vec2{std::clamp(viewer.x * 1.1f, -0.55f, 0.55f), std::clamp(viewer.y * 1.7f, -0.6f, 0.6f)} * Smooth(0.6f, 0.8f, viewer.z) + mood.gaze;
  // A voice of 0 or more overrules the mouth of the mood but leaves its corners. This stands after
  // the shortening for small figures, which therefore does not touch a spoken opening.
  if (pose.voice >= 0) {
    mood.mouth = Lerp(12.5f, 7.5f, pose.pout) * look.mouth;
    mood.gape = Lerp(18.f, 12.f, pose.pout) * pose.voice * (0.4f + 0.6f * look.mouth);
    mood.teeth = 0.8f * (1 - pose.pout);
    mood.lips = pose.pout > 0.5f ? Expression::Lips::Round : Expression::Lips::Plain;
  }
  // `line` must be ready before `brow`, and `dark` before `lash`, which are mixed from them.
  line = Art::SkinLine(look.skin);
  shade = Art::SkinShade(look.skin);
  dark = Lerp(Tone(look.hair, -0.95f), Rgb(0x4A2030), 0.3f);
  brow = Lerp(Lerp(Tone(look.hair, -0.55f), line, 0.3f), Tone(look.main, -0.4f), 0.6f * look.lashTone);
  lash = Lerp(dark, Art::Turn(Tone(look.hair, -0.56f), 0, 1.5f), look.lashTone);
}

void Painter::PaintSkin() {
  // Warmer towards the rims, lighter in the middle.
  c.Glow({-4, 56}, 44, 56, Rgb(0xFFFBF4, 0.45f));
  c.Glow({0, 118}, 46, 15, shade.WithAlpha(0.35f));
  c.Glow({0, -18}, 90, 40, shade.WithAlpha(0.5f));             // under the fringe
  for (float side : {-1.f, 1.f}) {
    float lee = side > 0 ? 1 : 0.45f;                           // the light comes from the left
    c.Glow({side * 80, 52}, 20 + 18 * lee, 78, shade.WithAlpha(0.9f * lee));
    c.Glow({side * 50, 100}, 40, 13, shade.WithAlpha(0.65f * lee), Art::Blend::Over, side * -42.f);
    // Lids are thin, and the skin around them blushes; below lies a soft light.
    Vec2 eye = EyeAt(side), cheek{side * (54 + look.eyeApart), 69 + look.eyeLow * 2};
    c.Glow(eye + Vec2{side * 6, -16 * look.eyeHeight}, 27, 10, Rgb(0xF08C7C, 0.24f * OpenAt(side)));
    c.Glow(eye + Vec2{side * 22, 12}, 12, 14, Rgb(0xF08C7C, 0.28f));
    c.Glow(cheek, 30, 15, Rgb(0xFF8078, 0.5f * mood.blush));
    c.Glow(cheek + Vec2{side * -14, -8}, 11, 4, Rgb(0xFFFFFF, 0.5f));
    // The strokes need a strong blush: Laugh, Shy and Wink have it, Angry from cheeks of about
    // 0.43 up.
    if (mood.blush < 0.8f) continue;
    for (int i = -1; i <= 1; i++)
      c.Ink({cheek + Vec2{i * 6.f + 2.2f, -3.4f}, cheek + Vec2{i * 6.f - 1.8f, 3.4f}}, 1.2f * bold, Rgb(0xE95C5C, 0.75f), 0.3f, 0.3f);
  }
  if (look.freckles)
    for (Vec2 p : {Vec2{-50, 66}, {-41, 69}, {-57, 71}, {42, 69}, {51, 66}, {56, 72}})
      c.Fill(Art::Ellipse(p, 1.3f, 1.1f), Rgb(0xC97A54, 0.6f));
  if (look.mole) c.Fill(Art::Ellipse({look.mole * 58.f, 63}, 1.6f, 1.6f), Rgb(0x6A2F33));
  if (look.age > 0) PaintAge();
  // Little figures get no nose; freckles, mole and age must stand above this line to reach them.
  if (pose.small) return;
  // The nose is a breath of shade away from the lamp, a dot below and a point of light.
  c.Glow({5, 57}, 5, 12, shade.WithAlpha(0.9f), Art::Blend::Over, -12);
  c.Glow({1.4f, 65}, 6, 3.2f, Lerp(shade, line, 0.1f));
  c.Ink({{-1.5f, 65}, {0.4f, 65.8f}, {2, 64.8f}}, 1.6f, line.WithAlpha(0.8f));
  c.Glow({-1, 56.5f}, 2.4f, 5, Rgb(0xFFFFFF, 0.75f));
}

void Painter::PaintAge() {
  auto crease = [&](const Art::Knots& way, float width) { c.Ink(Art::Curve(way), width, line.WithAlpha(0.5f * look.age), 0, 0.1f); };
  for (float side : {-1.f, 1.f}) {
    crease({{side * 18, 72}, {side * 28, 83}, {side * 30, 97}}, 1.6f);          // beside the mouth
    crease({{side * 30, 65}, {side * 47, 69}, {side * 64, 63}}, 1.3f);          // under the eye
    // The three fan out: their outer ends lie 5 above the start, 0.5 above it and 4 below it.
    for (float y : {30.f, 39.f, 48.f}) crease({{side * 79, y}, {side * 87, y - 5 + (y - 30) * 0.5f}}, 1.2f);
  }
}

std::shared_ptr<const Canvas> Paint(const Art::Look& look, const Art::HeadPose& pose, Vec3 viewer, float dots, bool throughHair) {
  Canvas::Finer finer(dots);
  auto canvas = std::make_shared<Canvas>((int)width, (int)height);
  // Brings the corner of the painted part, −96, −56, to 0, 0; with little figures everything lands
  // 11 lower.
  auto placed = canvas->Place({-left, (pose.small ? lower : 0) - top});
  Painter painter(*canvas, look, pose, viewer);
  if (!throughHair) {
    painter.PaintSkin();
    painter.PaintMouth();
  }
  // From the side they would lie far out on her locks.
  if (!throughHair || viewer.z > 0.8f)
    for (int side : {-1, 1}) painter.PaintEye(side, throughHair);
  for (int side : {-1, 1}) painter.PaintBrow(side, throughHair);
  return canvas;
}

}
