#include "ClothesKit.h"

namespace World::Form::Tailor {

namespace {

using Art::Legwear, Art::Outfit;

// A foot from above the ankle to the toes, with its sole; `thick`: so much larger.
float foot(Vec3 p, float thick) {
  float heel = Ball(p, {0, 38, -10}, {21 + thick, 27 + thick, 25 + thick}),
        ankle = Capsule(p, {0, -30, -2}, {0, 30, -2}, 14 + thick, 18 + thick);
  float ball = Ball(p, {0, 48, 48}, {26 + thick, 18 + thick, 50 + thick}),
        instep = Capsule(p, {0, 14, 8}, {0, 44, 52}, 17 + thick, 14 + thick);
  return Carve(Melt(Melt(heel, ankle, 14), Melt(ball, instep, 18), 16), 64 - p.y, 3);
}

const Mesh& shoe() {
  static const Mesh made = Knead(
    [](Vec3 p) {
      float opening = Ball(p, {0, 4, 8}, {40, 34, 36});
      return Carve(foot(p, 2), opening, 3);
    },
    {-36, -40, -44}, {36, 70, 108}, 5);
  return made;
}

const Mesh& sole() {
  static const Mesh made = Knead(
    [](Vec3 p) {
      float shape = std::min(Ball(p, {0, 60, -8}, {23, 30, 28}), Ball(p, {0, 60, 46}, {28, 30, 54}));
      shape = Melt(shape, Ball(p, {0, 60, 18}, {20, 30, 36}), 14);
      return std::max({shape, 58 - p.y, p.y - 68});
    },
    {-36, 52, -44}, {36, 74, 108}, 5);
  return made;
}

}

void AddShoes(Dresser& d) {
  const auto& c = d.colors;
  bool isStage = d.pose.outfit == Outfit::Stage, isUniform = d.pose.outfit == Outfit::Uniform, isDark = d.look.cut == 1 || d.look.cut == 8;
  Color sock = isStage ? (isDark ? c.dark : c.pale) : isUniform ? Rgb(0x3A3F63) : c.pale;
  Color shoes = isStage ? (isDark ? c.dark : c.main) : isUniform ? Rgb(0x6B3F33) : Tone(c.main, -0.1f);
  constexpr float tops[]{0.88f, 0.56f, 0.3f, 0.02f, 0.5f, 2};
  float top = isStage ? tops[(int)d.look.legwear] : isUniform ? 0.6f : 0.86f;
  for (int i : {-1, 1}) {
    if (top < 1) {
      d.Add(d.Leg(i, top, 1.06f, [](float, float v) { return 1.6f + 1.5f * Smooth(0.04f, 0, v); }), sock);
      if (isStage && top > 0.1f) d.Add(d.Leg(i, top, top + 0.03f, [](float, float) { return 4.f; }, 3), isDark ? gold : c.main);
    }
    d.Add(shoe().Placed(d.Foot(i)), shoes, nullptr, Stuff::Silk);
    d.Add(sole().Placed(d.Foot(i)), c.pale);
  }
}

}
