#include "HeadFeatures.h"

namespace World::Form::Features {

void Painter::PaintMouth() {
  using Lips = Expression::Lips;
  float w = mood.mouth, up = mood.corners, gape = mood.gape;
  auto place = [&](Vec2 p) { return mouthAt + p; };
  Color ink = Lerp(line, Rgb(0x8A2C38), 0.4f);
  auto shadeBelow = [&](float y) { c.Glow(place({0, y}), w * 0.5f, 2.4f, shade.WithAlpha(0.8f)); };
  if (gape < 2) {
    auto lips = mood.lips == Lips::Wavy ? Art::Curve({{-w, 0}, {-w * 0.55f, 2.2f}, {0, -0.6f}, {w * 0.55f, 2.2f}, {w, -0.4f}})
      : look.catMouth && up > 0         ? Art::Curve({{-w, -up}, {-w * 0.58f, 2}, {0, -1.4f, true}, {w * 0.58f, 2}, {w, -up}})
                                : Art::Curve({{-w, -up}, {-w * 0.45f, up * 0.3f}, {0, up * 0.3f + 0.5f}, {w * 0.45f, up * 0.3f}, {w, -up}});
    c.Ink(Art::Map(lips, place), 1.9f, ink, 0.5f, 0.5f);
    return shadeBelow(6.5f);
  }
  bool round = mood.lips == Lips::Round;
  float dip = std::min(gape * 0.12f, 2.4f), floor = gape * (round ? 0.86f : 1);
  Points upper = round
    ? Art::Curve({{-w, gape * 0.34f}, {-w * 0.8f, -gape * 0.12f}, {0, -gape * 0.28f}, {w * 0.8f, -gape * 0.12f}, {w, gape * 0.34f}})
    : look.catMouth ? Art::Curve({{-w, -up}, {-w * 0.5f, 1}, {0, -dip, true}, {w * 0.5f, 1}, {w, -up}})
                    : Art::Curve({{-w, -up}, {-w * 0.5f, -up * 0.15f + dip * 0.4f}, {w * 0.5f, -up * 0.15f + dip * 0.4f}, {w, -up}});
  Points lower = round
    ? Art::Curve({{w, gape * 0.34f}, {w * 0.74f, floor * 0.8f}, {0, floor}, {-w * 0.74f, floor * 0.8f}, {-w, gape * 0.34f}})
    : Art::Curve({{w, -up}, {w * 0.76f, floor * 0.5f}, {w * 0.28f, floor * 0.96f}, {-w * 0.28f, floor * 0.96f}, {-w * 0.76f, floor * 0.5f},
        {-w, -up}});
  auto area = Art::Map(Art::Join(upper, lower), place);
  shadeBelow(floor + 5);
  c.Fill(area, Brush::Down(mouthAt.y - 4, mouthAt.y + gape, {{0, Rgb(0xA8364A)}, {1, Rgb(0xDC6470)}}));
  {
    auto clip = c.Clip(area);
    c.Fill(Art::Ellipse(place({0, floor + 1}), w * 0.7f, gape * 0.46f), Rgb(0xFFA0A2));
    if (mood.teeth > 0) c.Fill(Art::Map(Art::Join(upper, Art::Curve({{w, 0}, {0, 3 * mood.teeth}, {-w, 0}})), place), Rgb(0xFFFFFF));
    if (look.fang)
      c.Fill(Art::Map({{look.fang * w * 0.42f, -3}, {look.fang * w * 0.8f, -5}, {look.fang * w * 0.58f, 5}}, place), Rgb(0xFFFFFF));
  }
  c.Ink(Art::Map(upper, place), 1.5f, ink, 0.75f, 0.75f);
  c.Ink(Art::Map(lower, place), 1.1f, ink.WithAlpha(0.6f), 0.8f, 0.8f);
}

}
