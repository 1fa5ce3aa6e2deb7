/*
 * Puts socks and shoes on both legs. Outfit and look decide what a leg wears, and a Shoes object
 * made for that leg turns the choice into meshes. The parts around the foot are modelled once from
 * distance fields, kept in two shared sets, one with a raised heel and one flat, and placed by the
 * frame of the foot. Socks, shafts and ruffles are tubes along the leg instead. Their heights are
 * fractions that grow from the hip towards the ankle, so a smaller `top` means a longer sock or
 * boot.
 */
#include "ClothesKit.h"

namespace World::Form::Tailor {

namespace {

using Art::Legwear, Art::Outfit;

// ---- feet: the ankle is the origin, the ground lies 66 below it, the toes point to the viewer

constexpr float heelHeight = 17;

// Where the foot rests: level under the toes, rising to the heel.
float under(float z, float lift) { return 62 - lift * Smooth(34, -16, z); }

// The field is negative inside. Four round shapes melt into one, which is then cut off along
// `under`. `thick` widens the shapes but leaves that cut where it is, so a shoe grows around the
// foot and not below it.
float foot(Vec3 p, float thick, float lift) {
  float heel = Ball(p, {0, 38 - lift * 0.7f, -12}, {14 + thick, 22 + thick, 19 + thick});
  float ankle = Capsule(p, {0, -22, -1}, {0, 18, -3}, 10.5f + thick, 13.5f + thick);
  float instep = Capsule(p, {0, 16, 4}, {0, 52, 48}, 13.5f + thick, 11 + thick),
        toes = Ball(p, {0, 54, 58}, {20 + thick, 13 + thick, 36 + thick});
  return std::max(Melt(Melt(heel, ankle, 12), Melt(instep, toes, 14), 12), p.y - under(p.z, lift));
}

struct Last {
  Mesh foot, shoe, boot, trainer, sole;        // what is painted on trainers is seen from her side, the toes at the right
};

Last lastOf(float lift, float thickSole) {
  Vec3 low{-30, -34, -42}, high{30, 74, 104};
  Last last;
  last.foot = Knead([=](Vec3 p) { return foot(p, 0, lift); }, low, high, 6.6f);
  // The ball takes the opening out of the upper side, where the separate mesh of the foot shows.
  // Elsewhere the shoe covers that foot, being 2.4 thicker. With a heel the ball moves up by half
  // the lift.
  last.shoe =
    Knead([=](Vec3 p) { return Carve(foot(p, 2.4f, lift), Ball(p, {0, 4 - lift * 0.5f, 10}, {44, 36, 38}), 2); }, low, high, 6.2f);
  last.boot = Knead([=](Vec3 p) { return foot(p, 4.5f, lift); }, low, high, 6.6f);
  last.trainer = Knead([=](Vec3 p) { return Carve(foot(p, 4, lift), Ball(p, {0, -22, -2}, {60, 32, 40}), 2); }, low, high, 5.6f);
  // 146 and 108 are the depth and height of the box above, so one unit of the print is one unit of
  // length: the toe cap painted at 142, 88 lands at z 100, y 54. If the box changes, these numbers
  // and the canvas must follow. The sideways position is dropped, so both flanks show the same
  // picture.
  for (auto& point : last.trainer.points) point.paint = {(point.at.z + 42) / 146, (point.at.y + 34) / 108};
  last.sole = Knead(
    [=](Vec3 p) {
      // The sole begins 1 inside the foot, so that no gap opens between them. The slab takes the
      // outline of the foot 2 above that and carries it straight down.
      float top = under(p.z, lift) - 1,
            slab = std::max({foot({p.x, std::min(p.y, top - 2), p.z}, 4, lift), top - p.y, p.y - top - thickSole});
      // The block under the heel ends at 66, on the ground. A flat shoe has none, and then the
      // slab is simply compared with itself.
      float block = std::max({Ball({p.x, 0, p.z}, {0, 0, -15}, {12, 20, 13}), top - p.y, p.y - 66});
      return std::min(slab, lift > 0 ? block : slab);
    },
    {-32, 36, -42}, {32, 72, 106}, 5.6f);
  return last;
}

// Made at the first call and kept, so the costly kneading happens once however many shoes are
// placed.
const Last& heeled() {
  static const Last made = lastOf(heelHeight, 4);
  return made;
}

const Last& level() {
  static const Last made = lastOf(0, 7);
  return made;
}

// Lives only while one leg is dressed, as it holds references to the dresser and its colours. The
// member `foot` is a frame and hides the function `foot`, which therefore needs its full name in
// here.
class Shoes {
public:
  Shoes(Dresser& d, int side) : d(d), c(d.colors), side(side), foot(d.Foot(side)) {}

  void Pumps(Color color, Color inside, bool hasBow) {
    d.Add(heeled().foot.Placed(foot), inside);
    d.Add(heeled().shoe.Placed(foot), color, nullptr, Stuff::Silk);
    d.Add(heeled().sole.Placed(foot), Tone(color, -0.35f));
    d.Add(d.Leg(side, 0.962f, 0.982f, [](float, float) { return 2.6f; }, 2, 20), color, nullptr, Stuff::Silk);
    Frame toe = foot * Frame::Turned(0, -52, 0, {0, 35, 56});
    if (hasBow) d.Bow(toe, 13, c.knot);
    else d.Button(toe, 4, gold);
  }
  void Trainers(Color color, Color stripe) {
    d.Add(level().foot.Placed(foot), c.pale);
    d.Add(level().trainer.Placed(foot), color, Printed("trainer" + NameOf({color, stripe}), 146, 108, 2, [&](Canvas& p) {
      p.FillAll(color);
      p.Fill(Art::Ellipse({142, 88}, 27, 30), c.pale);
      p.Outline(Art::Ellipse({142, 88}, 27, 30), 1.4f, LineOn(color).WithAlpha(0.7f));
      for (float x : {56.f, 68.f}) p.Stroke({{x, 98}, {x + 16, 56}}, 6, stripe);
      p.Fill(Art::Box(0, 44, 17, 30, 4), stripe);
    }));
    d.Add(level().sole.Placed(foot), c.pale);
    for (int i = 0; i < 4; i++) {
      float z = 22 + i * 9.f;
      // Finds the top of the shoe by walking down in steps of 1.5 until the point is 0.6 deep in
      // the trainer's field, so the laces lie on it half sunk. The limit of 60 ends the walk where
      // nothing is met. The 4 and 0 must match the thickness and lift of the trainer.
      auto above = [&](float x) {
        Vec3 p{x, -10, z};
        while (p.y < 60 && ::World::Form::Tailor::foot(p, 4, 0) > -0.6f) p.y += 1.5f;
        return foot(p);
      };
      d.Cord({above(-9), above(0), above(9)}, 1.5f, c.pale);
    }
  }
  void Loafers(Color color, Color inside) {
    d.Add(level().foot.Placed(foot), inside);
    d.Add(level().shoe.Placed(foot), color, nullptr, Stuff::Silk);
    d.Add(level().sole.Placed(foot), Tone(color, -0.4f));
  }
  // Wooden sandals.
  void Geta(Color strap) {
    d.Add(level().foot.Placed(foot), d.look.skin);
    d.Add(level().sole.Placed(foot), Rgb(0xC58F5C));
    for (float x : {-19.f, 19.f}) d.Cord({foot({1, 50, 74}), foot({x * 0.6f, 40, 52}), foot({x, 52, 22})}, 3, strap);
  }
  void Boots(float top, Color color, Color cuff) {
    d.Add(heeled().boot.Placed(foot), color, nullptr, Stuff::Silk);
    d.Add(heeled().sole.Placed(foot), Tone(color, -0.3f));
    // The shaft stands off 7.5 at its upper end and narrows towards the 4.5 by which the boot mesh
    // is thicker than the foot. The sine adds creases near the ankle only. It runs a little past 1
    // so that it meets the foot part.
    d.Add(
      d.Leg(
        side, top, 1.01f, [=](float, float v) { return 4.5f + 3 * (1 - v) + 1.2f * std::sin(v * 30) * Smooth(0.7f, 0.95f, v); }, 24, 24),
      color, nullptr, Stuff::Silk);
    d.Add(d.Leg(side, top - 0.012f, top + 0.06f, [](float a, float v) { return 10.5f - 2 * v + std::max(0.f, Cos(a)) * 2; }, 4, 24), cuff);
    for (float at : {top - 0.012f, top + 0.055f})
      d.Add(d.Leg(side, at, at + 0.012f, [](float, float) { return 11.4f; }, 2, 24), gold, nullptr, Stuff::Metal);
    // The star takes its place and both directions from points on the leg, so it stays upright on
    // the cuff when the leg is bent.
    d.Star(Frame::Along(d.bones.OnLeg(side, 0, top + 0.03f, 14), d.bones.OnLeg(side, 0, top + 0.06f) - d.bones.OnLeg(side, 0, top),
             d.bones.OnLeg(side, 0, top, 9) - d.bones.OnLeg(side, 0, top)),
      9, gold);
  }
  // Stockings and socks from that height down. `edge` colours two lines below their upper end.
  void Sock(float top, Color color, Color edge, bool isSheer = false) {
    auto print = Printed("sock" + NameOf({color, edge}), 24, 120, 2, [&](Canvas& p) {
      p.FillAll(color);
      p.Fill(Art::Box(0, 7, 24, 4), edge);
      p.Fill(Art::Box(0, 14, 24, 2), edge);
    });
    // Sheer stockings get neither print nor outline, so `edge` has no effect on them.
    if (isSheer)
      return d.Add(d.Leg(
                     side, top, 1.04f, [](float, float) { return 1.3f; }, 46, 20),
        Material{.color = color.WithAlpha(0.72f), .lineWidth = 0, .takesShadow = false});
    auto mesh = d.Leg(side, top, 1.04f, [](float, float v) { return 1.5f + 1.2f * Smooth(0.02f, 0, v); }, 24);
    // One print covers a fifth of the leg. A sock from 0.84 gets the factor 1, one from 0.4 gets
    // 3.2, and so the lines are equally wide on short and long socks.
    for (auto& point : mesh.points) point.paint.y *= (1.04f - top) * 5;
    d.Add(mesh, color, print);
  }
  void Ruffle(float at, Color color) {
    d.Add(d.Leg(side, at, at + 0.035f, [](float a, float v) { return 2 + v * (5 + 3 * Gather(a / 360 * 10)); }, 3, 60), color);
  }

private:
  Dresser& d;
  const Colors& c;
  int side;
  Frame foot;
};

// The cases that return have shoes of their own. Those that break share the socks and trainers at
// the end, where only the colours for the bomber differ.
void dressForLeisure(Dresser& d, int side) {
  using Art::Casual;
  const auto& c = d.colors;
  Shoes shoes(d, side);
  Color leather = Rgb(0x7A4637), night = Rgb(0x3A3F63), cream = Rgb(0xFFF4E2);
  switch (d.look.casual) {
    case Casual::Cardigan: shoes.Sock(0.4f, c.pale, c.main); return shoes.Pumps(Tone(c.main, 0.1f), c.pale, true);
    case Casual::Vest:
    case Casual::Shawl: shoes.Sock(0.02f, Rgb(0x6B5448), leather, true); return shoes.Loafers(leather, Rgb(0x8A7060));
    case Casual::Blouse: shoes.Sock(0.02f, night, night, true); return shoes.Pumps(night, Rgb(0x6A6C88), false);
    case Casual::Band: shoes.Sock(0.6f, Rgb(0x3A3240), c.main); return shoes.Boots(0.82f, Rgb(0x3A3240), c.main);
    case Casual::Parka: shoes.Sock(0.02f, night, night, true); return shoes.Boots(0.8f, Lerp(c.main, c.pale, 0.3f), c.pale);
    case Casual::Lace:
      shoes.Sock(0.86f, c.pale, c.main);
      shoes.Ruffle(0.85f, c.pale);
      return shoes.Pumps(c.main, c.pale, true);
    case Casual::Tweed: shoes.Sock(0.58f, cream, gold); return shoes.Pumps(night, cream, true);
    case Casual::Jumper: shoes.Sock(0.58f, Rgb(0xF2C27A), cream); return shoes.Loafers(leather, Rgb(0xF2C27A));
    case Casual::Sailor: shoes.Sock(0.6f, night, night); return shoes.Loafers(Rgb(0x4A3A3E), night);
    case Casual::Pyjamas:
      shoes.Sock(0.74f, Lerp(c.main, c.pale, 0.6f), c.pale);
      shoes.Ruffle(0.95f, c.pale);
      return shoes.Loafers(c.pale, Lerp(c.main, c.pale, 0.6f));
    case Casual::Overalls:
    case Casual::Jersey:
    case Casual::Bomber: break;
  }
  shoes.Sock(0.85f, c.pale, c.main);
  shoes.Trainers(d.look.casual == Casual::Bomber ? night : c.main, d.look.casual == Casual::Bomber ? c.main : c.pale);
}

void dressStageLeg(Dresser& d, int side) {
  const auto& c = d.colors;
  Shoes shoes(d, side);
  bool isDark = d.look.cut == 1 || d.look.cut == 8;
  Color sock = isDark ? c.dark : c.pale, edge = isDark ? gold : c.main, leather = isDark ? c.dark : Tone(c.main, -0.06f);
  if (d.pose.dress == 1) leather = isDark ? c.main : c.pale;
  // These two cuts have fixed footwear and ignore the legwear, so they must be handled before the
  // switch.
  if (d.look.cut == 3) return shoes.Geta(c.accent);
  if (d.look.cut == 7) {
    shoes.Sock(0.02f, Rgb(0x5A4A5E), Rgb(0x5A4A5E), true);
    return shoes.Boots(0.8f, Rgb(0x8A5F48), c.pale);
  }
  Color inside = sock;
  switch (d.look.legwear) {
    case Legwear::Socks:
      shoes.Sock(0.84f, sock, edge);
      shoes.Ruffle(0.83f, c.pale);
      break;
    case Legwear::Knee: shoes.Sock(0.57f, sock, edge); break;
    case Legwear::Over:
      shoes.Sock(0.37f, sock, edge);
      if (!isDark) shoes.Ruffle(0.365f, c.pale);
      if (!isDark)
        d.Bow(Frame::Along(d.bones.OnLeg(side, side * 0.08f, 0.385f, 6), d.bones.OnLeg(side, 0, 0.4f) - d.bones.OnLeg(side, 0, 0.3f),
                d.bones.hips.near),
          17, c.knot, 1.2f);
      break;
    case Legwear::Tights: shoes.Sock(0.02f, sock, sock, true); break;
    case Legwear::Boots:
    // `inside` is the colour of the foot within the pumps. Where only clothes are shown there is
    // no skin, so a bare foot becomes fully transparent. Boots do not use it.
    case Legwear::Bare: inside = d.look.skin.WithAlpha(d.pose.show == Art::Pose::Show::Clothes ? 0 : 1); break;
  }
  // Dark cuts wear boots over whatever socks were added above: knee socks from 0.57 show down to
  // the boots at 0.74.
  if (isDark || d.look.legwear == Legwear::Boots)
    // Below dresses that are laid over her, and may have trousers, they are shorter.
    shoes.Boots(d.look.legwear != Legwear::Boots  ? 0.74f
        : d.pose.show == Art::Pose::Show::Fitting ? 0.78f
                                                  : 0.6f,
      leather, isDark ? c.main : c.pale);
  else shoes.Pumps(leather, inside, true);
}

}

void AddShoes(Dresser& d) {
  const auto& c = d.colors;
  for (int side : {-1, 1}) {
    Shoes shoes(d, side);
    // Being dressed up goes before the outfit, so the outfit counts only when she is not.
    if (d.IsDressedUp()) {
      dressStageLeg(d, side);
    } else if (d.pose.outfit == Outfit::Uniform) {
      Color sock = d.look.cut == 2 ? c.pale : Rgb(0x3A3F63);
      shoes.Sock(d.look.cut == 2 ? 0.86f : 0.6f, sock, d.look.cut == 2 ? c.main : sock);
      shoes.Loafers(Rgb(0x7A4637), sock);
    } else if (d.pose.outfit == Outfit::Lesson) {
      shoes.Sock(0.88f, c.pale, c.main);
      shoes.Trainers(c.pale, c.main);
    } else dressForLeisure(d, side);
  }
}

}
