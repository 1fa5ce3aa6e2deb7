/*
 * Paints a cartoon hand at the canvas origin from a fixed table of poses, each a palm outline plus
 * fingers given as centre lines with widths. A pose is looked up once, then its layers go down
 * back to front: fingers behind the palm, the palm itself, then fingers folded over it. The order
 * matters, because each layer hides the parts of earlier lines that should not show.
 */
#include "Hands.h"

namespace World::Art {

namespace {

struct Finger {
  // Runs from root to tip, as areaOf rounds off the end of the line and PaintHand blends its start
  // into the palm.
  Knots way;
  float width = 8;
  bool isOver = false;                         // lies on the palm
};
struct Shape {
  Knots palm;
  std::vector<Finger> fingers;                 // the farthest first
};

const Knots openPalm{{-8, 6}, {-12, -10}, {-13.5f, -26}, {-9, -35}, {8, -36}, {13, -27}, {11.5f, -10}, {8, 6}};

// Builds the whole table on the first call and returns a reference that stays valid afterwards. A
// hand without its own case gets the relaxed shape.
const Shape& shapeOf(Hand hand) {
  static const Shape relaxed{{{-8, 6}, {-11, -10}, {-11, -26}, {-5, -33}, {8, -32}, {11, -20}, {9, -6}, {8, 6}},
    {{{{-7, -27}, {-11, -40}, {-7, -51}}, 7}, {{{-3, -29}, {-6, -45}, {-1, -58}}, 7.6f}, {{{2, -30}, {0, -47}, {5, -60}}, 7.8f},
      {{{7, -29}, {8, -45}, {13, -56}}, 7.8f}, {{{7, -6}, {14, -20}, {14, -34}}, 8, true}}};
  static const Shape open{openPalm,
    {{{{-10.5f, -28}, {-17, -42}, {-21, -53}}, 6.8f}, {{{-4.5f, -31}, {-8, -49}, {-10, -64}}, 7.6f},
      {{{2.5f, -32}, {3, -51}, {4, -67}}, 7.8f}, {{{9, -30}, {13, -47}, {17, -60}}, 7.6f}, {{{7, -8}, {20, -19}, {30, -34}}, 8.4f}}};
  static const Shape flat{openPalm,
    {{{{-9.5f, -28}, {-13, -42}, {-13, -52}}, 6.8f}, {{{-3.5f, -31}, {-6, -48}, {-6, -62}}, 7.6f}, {{{3, -32}, {2, -50}, {2, -66}}, 7.8f},
      {{{9, -30}, {10, -46}, {10, -60}}, 7.6f}, {{{7, -8}, {17, -20}, {20, -36}}, 8}}};
  // Must stay above point and peace, which copy its palm while they are initialised.
  static const Shape fist{{{-8, 6}, {-13, -8}, {-15, -24}, {-10, -34}, {10, -35}, {15, -24}, {12, -8}, {8, 6}},
    {{{{-11, -32}, {-12, -24}, {-10, -15}}, 8.6f, true}, {{{-4, -34}, {-4, -24}, {-3, -14}}, 9, true},
      {{{4, -34}, {4, -24}, {4, -14}}, 9, true}, {{{11, -32}, {12, -24}, {11, -15}}, 8.6f, true},
      {{{12, -6}, {11, -14}, {-4, -14}}, 8.4f, true}}};
  static const Shape grip{{{-8, 6}, {-14, -8}, {-15, -24}, {-9, -34}, {9, -34}, {14, -22}, {12, -6}, {8, 6}},
    {{{{13, -9}, {2, -6}, {-9, -9}}, 7.8f, true}, {{{14, -17}, {1, -14}, {-12, -17}}, 8.4f, true},
      {{{14, -25}, {1, -22}, {-13, -25}}, 8.6f, true}, {{{13, -33}, {1, -31}, {-12, -33}}, 8.4f, true},
      {{{-12, -6}, {-16, -20}, {-11, -36}}, 8, true}}};
  static const Shape point{fist.palm,
    {{{{10, -30}, {11, -48}, {13, -64}}, 7.8f}, {{{-11, -32}, {-12, -24}, {-10, -15}}, 8.6f, true},
      {{{-4, -34}, {-4, -24}, {-3, -14}}, 9, true}, {{{4, -34}, {4, -24}, {4, -14}}, 9, true},
      {{{12, -6}, {12, -16}, {-1, -20}}, 8.4f, true}}};
  static const Shape peace{fist.palm,
    {{{{3, -31}, {-1, -50}, {-6, -67}}, 7.8f}, {{{10, -30}, {15, -47}, {21, -62}}, 7.8f},
      {{{-11, -32}, {-12, -24}, {-10, -15}}, 8.6f, true}, {{{-4, -33}, {-4, -24}, {-3, -14}}, 8.8f, true},
      {{{12, -6}, {11, -16}, {-4, -19}}, 8.4f, true}}};
  static const Shape pinch{openPalm,
    {{{{-10, -28}, {-16, -40}, {-14, -51}}, 6.8f}, {{{-4, -31}, {-8, -48}, {-3, -60}}, 7.6f}, {{{2.5f, -32}, {2, -50}, {9, -60}}, 7.8f},
      {{{9, -30}, {15, -45}, {21, -52}}, 7.6f}, {{{7, -8}, {19, -22}, {22, -44}}, 8}}};
  switch (hand) {
    case Hand::Open: return open;
    case Hand::Flat: return flat;
    case Hand::Fist: return fist;
    case Hand::Grip: return grip;
    case Hand::Point: return point;
    case Hand::Peace: return peace;
    case Hand::Pinch: return pinch;
    default: return relaxed;
  }
}

Points areaOf(const Finger& finger, float more = 0) {
  auto line = Curve(finger.way);
  // A round tip: the last stretch narrows like a half circle.
  return Ribbon(line, [&](float t) {
    // Stays 1 until t = 0.87, then falls to 0 at the tip.
    float end = std::clamp((1 - t) / 0.13f, 0.f, 1.f);
    // For width 8 this gives 4.24 at the root and about 0.73 at the tip, where the 0.05 floor
    // keeps it from reaching zero.
    return more + finger.width / 2 * Lerp(1.06f, 0.82f, t) * std::sqrt(std::max(0.05f, 1 - (1 - end) * (1 - end)));
  });
}

}

void PaintHand(Canvas& c, Hand hand, Color skin) {
  // Without this check shapeOf would fall through to the relaxed hand.
  if (hand == Hand::Hidden) return;
  auto& shape = shapeOf(hand);
  Color line = SkinLine(skin), shade = SkinShade(skin);
  // Lines and shade take the skin's alpha, so a translucent hand fades as a whole.
  line.a = shade.a = skin.a;
  auto palm = Closed(shape.palm);
  auto paint = [&](const Finger& finger) {
    auto area = areaOf(finger);
    c.Outline(area, 3.2f, line);
    c.Fill(area, skin);
    auto side = Move(Part(Curve(finger.way), 0.25f, 0.95f), {finger.width * 0.26f, 0.8f});
    c.Ink(side, finger.width * 0.34f, shade.WithAlpha(0.8f * skin.a), 0.2f, 0.2f);
  };
  for (auto& finger : shape.fingers)
    if (!finger.isOver) paint(finger);
  c.Outline(palm, 3.2f, line);
  // The palm outline has just crossed the finger roots, so skin is laid over it there. At 0.46 of
  // the width the patch is narrower than the finger, 3.68 against 4.24 at the root for width 8,
  // which leaves the finger's side lines visible.
  for (auto& finger : shape.fingers)
    if (!finger.isOver) c.Fill(Ribbon(Part(Curve(finger.way), 0, 0.36f), [&](float) { return finger.width * 0.46f; }), skin);
  c.Fill(palm, skin);
  {
    auto clip = c.Clip(palm);
    // Clipped to the palm, the shifted copy shades only the side towards positive x.
    c.Fill(Move(palm, {17, 5}), shade.WithAlpha(0.7f * skin.a));
  }
  for (auto& finger : shape.fingers)
    if (finger.isOver) paint(finger);
}

}
