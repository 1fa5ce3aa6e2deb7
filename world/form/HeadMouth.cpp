/*
 * Paints the mouth from the numbers Painter holds: a single line when it is nearly closed, else a
 * filled outline with tongue, teeth and fang inside and the lips drawn over its edge. Shapes are
 * laid out around 0, 0 and go through one mapping to their spot on the face, so they stay together
 * when the mouth is skewed or raised. The closed case returns before any outline is built.
 */
#include "HeadFeatures.h"

namespace World::Form::Features {

void Painter::PaintMouth() {
  using Lips = Expression::Lips;
  float large = 1 + (bold - 1) * 0.35f, w = mood.mouth * large, up = mood.corners * large,
        gape = mood.gape * large * (pose.small ? 0.88f : 1);
  // A smirk of 1 lifts the point at x 10 by 2 and lowers the one at −10 by 2.
  auto place = [&](Vec2 p) { return mouthAt + Vec2{p.x, p.y - (pose.small ? 5 : 0) - look.smirk * p.x * 0.2f}; };
  auto draw = [&](const Points& way, float width, Color ink) { c.Ink(Art::Map(way, place), width * bold, ink, 0.6f, 0.6f); };
  Color ink = Lerp(line, Rgb(0x74202E), 0.6f);
  // The lower lip is but a soft shade.
  auto lip = [&](float y) {
    c.Glow(place({0, y}), w * 0.55f, 2.6f, Lerp(shade, Rgb(0xF08C88), 0.4f).WithAlpha(0.5f));
    c.Glow(place({-0.6f, y - 1.8f}), w * 0.26f, 1.2f, Rgb(0xFFFFFF, 0.7f));
  };
  // Here Wavy goes before a cat's mouth, and Round has no say: a pouting voice that falls below 2
  // gets the plain line.
  if (gape < 2) {
    if (look.lips > 0 && up > 0) {
      Color red = Rgb(0xEE7C86, 0.45f * look.lips);
      c.Fill(
        Art::Map(
          Art::Closed({{-w * 0.8f, 0, true}, {-w * 0.3f, -2.4f}, {0, -1.4f}, {w * 0.3f, -2.4f}, {w * 0.8f, 0, true}, {0, 4.8f}}), place),
        red);
    }
    lip(6.5f + std::max(0.f, up * 0.2f));
    if (mood.lips == Lips::Wavy)
      return draw(
        Art::Curve({{-w, -up * 0.5f}, {-w * 0.62f, 1.5f}, {-w * 0.18f, -0.7f}, {w * 0.28f, 1.6f}, {w * 0.68f, -0.5f}, {w, -up * 0.8f}}),
        2.2f, ink);
    if (look.catMouth && up > 0)
      return draw(Art::Curve({{-w, -up}, {-w * 0.78f, 1}, {-w * 0.42f, 1.9f}, {0, -1, true}, {w * 0.42f, 1.9f}, {w * 0.78f, 1}, {w, -up}}),
        2.2f, ink);
    return draw(Art::Curve({{-w, -up}, {-w * 0.5f, up * 0.28f}, {0, up * 0.5f}, {w * 0.5f, up * 0.28f}, {w, -up}}), 2.2f, ink);
  }
  // `upper` runs from left to right and `lower` back again, so that joined they go once around the
  // mouth. The round shape repeats its right corner in `lower` so that both halves meet.
  Points upper, lower;
  if (mood.lips == Lips::Round) {
    // An egg on its broad end.
    for (int i = 0; i <= 32; i++) {
      float way = Engine::pi * (1 + i / 16.f), x = std::cos(way), y = std::sin(way);
      (i <= 16 ? upper : lower).push_back({w * x * (0.9f + 0.1f * y), gape * (0.26f + 0.56f * y)});
      if (i == 16) lower.push_back(upper.back());
    }
  } else {
    float dip = look.catMouth ? -1.6f : 0.5f;
    upper = Art::Curve({{-w, -up}, {-w * 0.52f, look.catMouth ? 1.2f : -up * 0.1f}, {0, dip, look.catMouth},
      {w * 0.52f, look.catMouth ? 1.2f : -up * 0.1f}, {w, -up}});
    // With corners at −5.6 and a gape of 17 the lip starts from 5.6, and part 0.2 lies at 7.88.
    // Started from 0 it would be at 3.4, above the corner.
    auto down = [&](float part) { return Lerp(std::max(0.f, -up), gape, part); };            // corners may hang
    lower = Art::Curve({{w, -up}, {w * 0.86f, down(0.2f)}, {w * 0.6f, down(0.66f)}, {w * 0.3f, down(0.94f)}, {0, gape},
      {-w * 0.3f, down(0.94f)}, {-w * 0.6f, down(0.66f)}, {-w * 0.86f, down(0.2f)}, {-w, -up}});
  }
  auto area = Art::Map(Art::Join(upper, lower), place);
  lip(gape + 4.5f);
  c.Fill(area, Brush::Down(mouthAt.y - 4, mouthAt.y + gape, {{0, Rgb(0xB4485A)}, {1, Rgb(0xE07C80)}}));
  {
    auto clip = c.Clip(area);
    c.Fill(Art::Ellipse(place({0, gape + 1}), w * 0.7f, gape * 0.48f), Rgb(0xFFA0A2));
    if (mood.teeth > 0 && !look.catMouth) {
      // They end in round corners before those of her mouth.
      float deep = mood.teeth * std::min(2.4f, gape * 0.14f) + 1;
      auto edge = Art::Part(upper, 0.12f, 0.88f);
      // The power of 6 keeps the edge nearly flat: full depth in the middle, 0.91 of it at i 3,
      // none at the ends. It is walked backwards so that it closes the shape with `edge`.
      Points bite;
      for (int i = 0; i <= 24; i++)
        bite.push_back(Art::At(edge, 1 - i / 24.f) + Vec2{0, deep * std::pow(1 - std::pow(std::abs(i / 12.f - 1), 6.f), 0.5f)});
      c.Fill(Art::Map(Art::Join(Art::Move(edge, {0, -1}), bite), place), Rgb(0xFFF6F2));
    }
    if (look.fang)
      c.Fill(Art::Map({{look.fang * w * 0.4f, -3}, {look.fang * w * 0.8f, -5}, {look.fang * w * 0.6f, 4.6f}}, place), Rgb(0xFFFFFF));
  }
  draw(upper, 1.5f, ink);
  draw(lower, 1.1f, ink.WithAlpha(0.45f));
}

}
