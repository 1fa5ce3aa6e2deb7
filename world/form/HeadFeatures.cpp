#include "HeadFeatures.h"

namespace World::Form::Features {

Expression ExpressionOf(const Art::Look& look, Art::Mood mood) {
  using enum Art::Mood;
  using Lips = Expression::Lips;
  float grin = look.grin;
  Expression e;
  switch (mood) {
    case Calm: e = {.blush = 0.35f, .mouth = 8, .corners = 1.2f}; break;
    case Smile:
      e = {.squint = 0.1f, .browLift = 3, .browTilt = 1, .blush = 0.5f, .mouth = 12 + grin * 3, .gape = grin * 12, .corners = 3.2f};
      break;
    case Laugh:
      e = {.open = 0,
        .smiling = 1,
        .browLift = 6,
        .browTilt = 3,
        .blush = 0.85f,
        .mouth = 18,
        .gape = 15 + grin * 6,
        .corners = 5,
        .teeth = 1};
      break;
    case Shy:
      e = {.open = 0.8f, .squint = 0.12f, .browLift = 2, .browTilt = 7, .blush = 1.2f, .mouth = 9, .corners = 0.6f, .lips = Lips::Wavy};
      break;
    case Angry: e = {.open = 0.86f, .squint = 0.16f, .browLift = -6, .browTilt = -8, .blush = 0.45f, .mouth = 8, .corners = -3.4f}; break;
    case Sad: e = {.open = 0.8f, .browLift = 1, .browTilt = 9, .blush = 0.35f, .mouth = 7, .corners = -2.6f}; break;
    case Surprised:
      e = {.open = 1.1f,
        .browLift = 10,
        .browTilt = 2,
        .blush = 0.4f,
        .iris = 0.84f,
        .mouth = 7,
        .gape = 13,
        .corners = 0,
        .lips = Lips::Round};
      break;
    case Wink:
      e = {.squint = 0.1f, .smiling = 1, .browLift = 4, .browTilt = 2, .blush = 0.65f, .mouth = 14, .gape = 5 + grin * 9, .corners = 4};
      break;
    case Sing:
      e = {.open = 0.96f,
        .squint = 0.05f,
        .browLift = 6,
        .browTilt = 2,
        .blush = 0.55f,
        .mouth = 13,
        .gape = 22,
        .corners = 3.5f,
        .teeth = 0.8f};
      break;
    case Blink: e = {.open = 0, .smiling = -1, .browLift = 1, .blush = 0.4f, .mouth = 8, .gape = 6, .corners = 1}; break;
  }
  e.mouth *= look.mouth;
  return e;
}

Painter::Painter(Canvas& canvas, const Art::Look& look, const Art::HeadPose& pose)
  : c(canvas), look(look), pose(pose), mood(ExpressionOf(look, pose.mood)) {
  line = Art::SkinLine(look.skin);
  shade = Art::SkinShade(look.skin);
  lash = Lerp(Tone(look.hair, -0.95f), Rgb(0x35182A), 0.6f);
}

void Painter::PaintSkin() {
  for (float side : {-1.f, 1.f}) {
    Vec2 cheek{side * (57 + look.eyeApart), 68};
    c.Glow(cheek, 27, 15, Rgb(0xFF7A76, 0.5f * mood.blush));
    if (mood.blush < 0.8f) continue;
    for (int i = -1; i <= 1; i++)
      c.Ink({cheek + Vec2{i * 7.f + 2.4f, -4}, cheek + Vec2{i * 7.f - 2, 4}}, 1.5f, Rgb(0xEB6460, 0.7f), 0.3f, 0.3f);
  }
  if (look.freckles)
    for (Vec2 p : {Vec2{-58, 59}, {-49, 63}, {-65, 66}, {50, 62}, {60, 58}, {64, 67}})
      c.Fill(Art::Ellipse(p, 1.3f, 1.1f), Rgb(0xC97A54, 0.6f));
  if (look.mole) c.Fill(Art::Ellipse({look.mole * 60.f, 66}, 1.7f, 1.7f), Rgb(0x6A2F33));
  // The nose is a breath of shade with a point of light.
  c.Glow({0.5f, 69}, 6, 3.4f, shade.WithAlpha(0.9f));
  c.Ink({{-2.2f, 69.5f}, {0.3f, 70.4f}, {2.8f, 69.3f}}, 1.5f, line.WithAlpha(0.75f));
  c.Glow({-0.8f, 62}, 2.6f, 3.2f, Rgb(0xFFFFFF, 0.9f));
}

std::shared_ptr<const Canvas> Paint(const Art::Look& look, const Art::HeadPose& pose, float dots, bool throughHair) {
  Canvas::Finer finer(dots);
  auto canvas = std::make_shared<Canvas>((int)width, (int)height);
  auto placed = canvas->Place({-left, -top});
  Painter painter(*canvas, look, pose);
  if (!throughHair) {
    painter.PaintSkin();
    painter.PaintMouth();
  }
  for (int side : {-1, 1}) painter.PaintEye(side);
  for (int side : {-1, 1}) painter.PaintBrow(side);
  return canvas;
}

}
