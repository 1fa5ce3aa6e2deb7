/*
 * Adds the one ornament that a look asks for to the list of bodies. AddTrinket lets a Jeweller
 * build it and then changes the material of what is pinned into the hair. Places are given in the
 * head's own measures, either as points or by angle and height on the scalp, and pass through the
 * head's frame. Rods, balls and turned sheets are shaped here, while bows, flowers and stars come
 * from the dresser's kit, which also takes in the finished meshes.
 */
#include "ClothesKit.h"
#include "Hair.h"

namespace World::Form::Hairs {

namespace {

class Jeweller {
public:
  Jeweller(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones)
    : look(look), isSmall(pose.small), head(bones.head), scale(head.down.Length()), kit(bodies, look, pose, bones) {}

  void Add() {
    switch (look.trinket) {
      case Art::Trinket::None: break;
      case Art::Trinket::Ribbon:
        for (float side : {1.f, -1.f})
          kit.Bow(at({side * 92, -94, 14}, {side * 0.55f, -0.25f, 1}, side * 24), 46 * scale, look.accent, 1.1f, look.main);
        break;
      case Art::Trinket::Flower:
        kit.Flower(pin(55, -50, 17), 30 * scale, look.main);
        kit.Flower(pin(44, -76, 13), 21 * scale, Art::Tone(look.main, 0.5f));
        kit.Flower(pin(66, -24, 16), 17 * scale, look.accent);
        break;
      case Art::Trinket::Star:
        kit.Star(pin(-46, -64, 22, -14), 31 * scale, Art::Rgb(0xFFD94A));
        kit.Star(pin(-60, -34, 22, 12), 18 * scale, look.main);
        break;
      case Art::Trinket::Clip: clips(); break;
      case Art::Trinket::Headphones: headphones(); break;
      case Art::Trinket::Beret: beret(); break;
      case Art::Trinket::Crown: crown(); break;
      case Art::Trinket::Glasses: glasses(); break;
      case Art::Trinket::Band: band(look.main, 9); break;
    }
  }

private:
  const Art::Look& look;
  bool isSmall;
  const Frame& head;
  // Points sent through `head` grow with it, but sizes given straight to the kit do not, so they
  // are multiplied by this. It is worked out from `head`, which must stay declared before it.
  float scale;
  Tailor::Dresser kit;

  // Lying there on her hair, turned clockwise.
  Frame pin(float degrees, float y, float lift, float spin = 0) const {
    Vec3 p = OnScalp(degrees, y, lift, 0);
    return at(p, OutOfScalp(p), spin);
  }
  // A frame at a place on the head that faces along `near`. The head's downward direction is
  // pressed flat against that face and then turned, so `near` must not point straight up or down.
  Frame at(Vec3 p, Vec3 near, float spin = 0) const {
    Vec3 out = Unit(head.Turn(near)), down = head.Turn({0, 1, 0}), flat = Unit(down - out * Dot(down, out));
    float a = spin * Engine::pi / 180;
    return Frame::Along(head(p), flat * std::cos(a) - Cross(flat, out) * std::sin(a), out);
  }
  std::vector<Vec3> placed(std::vector<Vec3> line) const {
    for (auto& p : line) p = head(p);
    return line;
  }
  // A rod of an even thickness, flat if `deep` says so.
  void rod(const std::vector<Vec3>& way, float wide, float deep, Color color, Vec3 side = {0, 0, 1}) {
    // Rounds off both ends: the thickness starts at sqrt(0.02), about 0.14 of itself, and is full
    // from 0.06 of the length on.
    auto end = [](float t) { return std::sqrt(std::min(1.f, std::min(t, 1 - t) * 16 + 0.02f)); };
    kit.Add(Tube(
              way, [&](float t) { return Section{wide * scale * end(t), deep * scale * end(t)}; }, [&](float) { return head.Turn(side); },
              10, 2.6f),
      color, nullptr, Stuff::Silk, 2);
  }
  // One ball of radius 1, made at the first call and shared; callers stretch it by the frame they
  // place it with.
  static const Mesh& ball() {
    static const Mesh round = Sheet(
      20, 10,
      [](float u, float v) {
        float a = u * 2 * Engine::pi, b = v * Engine::pi;
        return Vec3{std::sin(a) * std::sin(b), -std::cos(b), std::cos(a) * std::sin(b)};
      },
      true);
    return round;
  }
  void bead(Vec3 p, Vec3 radii, Color color) {
    kit.Add(ball().Placed(head * Frame{{radii.x, 0, 0}, {0, radii.y, 0}, {0, 0, radii.z}, p}), color, nullptr, Stuff::Silk, 2);
  }

  void clips() {
    for (int i : {0, 1}) {
      float y = -64.f + i * 22, degrees = -48.f - i * 6;
      for (float lean : {-1.f, 1.f}) {
        // Both bars meet at u = 0, so the second one makes a cross. Alone, the first is a slanted
        // clip, on the upper one from y = -53 to -75.
        if (lean > 0 && look.cut != 1) continue;               // the comets wear crosses
        std::vector<Vec3> way;
        for (int k = 0; k <= 8; k++) {
          float u = k / 4.f - 1;
          way.push_back(head(OnScalp(degrees + u * 10, y + lean * u * 11, 25, 0)));
        }
        rod(way, 5.4f, 3, i ? look.accent : look.main, {0, 1, 0.2f});
      }
    }
  }

  void band(Color color, float wide) {
    std::vector<Vec3> way;
    // The arc goes a little past a half circle, to 1.72 on both sides, and so ends near x = 124
    // and y = 3, behind the shells of the headphones.
    for (int i = -16; i <= 16; i++) {
      float a = i / 16.f * 1.72f;
      auto full = [](float v) { return std::copysign(std::pow(std::abs(v), 0.9f), v); };        // as the hair is
      way.push_back({125 * full(std::sin(a)), -18 - 118 * full(std::cos(a)), -2});
    }
    rod(placed(way), wide, 4, color);
  }

  void headphones() {
    band(look.main, 10);
    Color dark = Art::Rgb(0x35324F), pale = Art::Tone(look.main, 0.62f);
    for (float side : {1.f, -1.f}) {
      // Four nested balls that reach further out one after another: 131, 139, 142 and 144.5. One
      // that fell short of the ball before it would lose its colour from sight.
      bead({side * 116, 12, -2}, {15, 39, 36}, dark);
      bead({side * 126, 12, -2}, {13, 34, 31}, look.main);
      bead({side * 133, 12, -2}, {9, 21, 19}, pale);
      bead({side * 138, 12, -2}, {6.5f, 13, 12}, look.main);
    }
  }

  // Soft, larger than the head and slipping to one side.
  void beret() {
    Frame frame = head * Frame::Turned(0, -17, -13, {-8, -75, -18});
    auto round = [](int around, int along, const std::vector<Vec2>& profile, float folds) {
      return Sheet(
        around, along,
        [=](float u, float v) {
          float x = v * (profile.size() - 1), a = u * 2 * Engine::pi;
          // At v = 1, x is the index of the last point. Staying one segment back lets that point
          // be reached as the end of a segment instead of reading past it.
          auto i = std::min((size_t)x, profile.size() - 2);
          Vec2 p = profile[i] + (profile[i + 1] - profile[i]) * (x - i);
          float soft = 1 + folds * std::sin(a * 7 + 1) * std::sin(v * Engine::pi);
          return Vec3{-std::sin(a) * p.x * soft, p.y * soft, std::cos(a) * p.x * soft};
        },
        true);
    };
    auto smooth = [](const Art::Knots& knots) { return Art::Curve(knots); };
    // The meshes hold nothing of the wearer, so one copy serves for each call; her colour and
    // place are added afterwards.
    static const Mesh cloth =
      round(72, 24, smooth({{118, 4}, {131, -8}, {141, -26}, {133, -48}, {100, -64}, {54, -71}, {0.5f, -73}}), 0.03f);
    static const Mesh rim = round(72, 6, smooth({{110, 18}, {121, 15}, {124, 5}, {120, -5}, {110, -8}}), 0);
    kit.Add(cloth.Placed(frame), look.main, nullptr, Stuff::Cloth);
    kit.Add(rim.Placed(frame), Art::Tone(look.main, -0.16f), nullptr, Stuff::Cloth);
    kit.Add(
      ball().Placed(frame * Frame{{7, 0, 0}, {0, 11, 0}, {0, 0, 7}, {0, -76, 0}}), Art::Tone(look.main, -0.16f), nullptr, Stuff::Cloth);
    kit.Star(Frame::Along(frame({66, -20, 118}), frame.Turn({0, 1, 0}), frame.Turn({0.5f, 0, 1})), 24 * scale, Art::Rgb(0xFFE28A));
  }

  void crown() {
    Frame frame = head * Frame::Turned(0, -10, 15, {34, -127, -4}).Scaled(0.86f);
    static const Mesh ring = Tailor::Cloth(
      50, 4,
      [](float u, float v) {
        // `tip` goes from 0 to 1 and back five times around: the points rise to -40, the dips stay
        // at -14. The gems below use the same fifths, those on the points moved by half of one.
        float a = u * 2 * Engine::pi, tip = 1 - std::abs(2 * (u * 5 - std::floor(u * 5)) - 1), high = -14 - 26 * tip, r = 34 + 7 * (1 - v);
        return Vec3{std::sin(a) * r, Lerp(high, 8.f, v), std::cos(a) * r};
      },
      true, 3);
    kit.Add(ring.Placed(frame), Art::Rgb(0xFFCF4E), nullptr, Stuff::Metal);
    for (int i = 0; i < 5; i++) {
      float tip = (i + 0.5f) * 2 * Engine::pi / 5, between = i * 2 * Engine::pi / 5;
      kit.Add(ball().Placed(frame * Frame::Turned(0, 0, 0, {std::sin(tip) * 42, -44, std::cos(tip) * 42}).Scaled(4.4f)), look.eye, nullptr,
        Stuff::Metal);
      kit.Add(ball().Placed(frame * Frame::Turned(0, 0, 0, {std::sin(between) * 36, 0, std::cos(between) * 36}).Scaled(4)), {1, 1, 1, 1},
        nullptr, Stuff::Metal);
    }
  }

  void glasses() {
    Color rim = Art::Rgb(0xA83A40);
    auto thin = [&](const std::vector<Vec3>& way) {
      auto wire = Tube(
        placed(way), [&](float) { return Section{1.35f * scale, 1.35f * scale}; }, [&](float) { return head.Turn({0.1f, 0.2f, 1}); }, 8);
      kit.Add(wire, {.stuff = Stuff::Flat, .color = rim, .lineWidth = 0, .nearer = 4});       // too thin for line and shade
    };
    // Rims below the eyes only: lashes and lids stay free. Little figures have larger eyes further down.
    float low = isSmall ? 12 : 0, deep = isSmall ? 34 : 33, half = isSmall ? 29.5f : 28;
    for (float side : {1.f, -1.f}) {
      std::vector<Vec3> lens;
      // From 0 to pi the sine is not negative, so this draws the lower half, from the outer corner
      // to the inner one at x = 14. There z is 91 - 14 * 14 / 235, about 90.2, which is where the
      // bridge begins.
      for (int i = 0; i <= 32; i++) {
        float a = i * Engine::pi / 32, x = std::cos(a), y = std::sin(a);
        lens.push_back({side * (14 + half + half * std::copysign(std::pow(std::abs(x), 0.85f), x)),
          33 + low + deep * std::copysign(std::pow(std::abs(y), 0.9f), y), 0});
        lens.back().z = 91 - lens.back().x * lens.back().x / 235;
      }
      thin(lens);
      thin({lens.front(), {side * 77, 27 + low, 50}, {side * 86, 18, 20}, {side * 90, 18, -4}});
    }
    thin(Curve({{-14, 33 + low, 90.2f}, {-7, 28.5f + low, 93}, {7, 28.5f + low, 93}, {14, 33 + low, 90.2f}}, 14));
  }
};

}

void AddTrinket(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  // Marks where the earlier bodies end, so that the loop below changes just what is added here.
  size_t before = bodies.size();
  Jeweller(bodies, look, pose, bones).Add();
  bool isPinned = look.trinket == Art::Trinket::Clip || look.trinket == Art::Trinket::Star || look.trinket == Art::Trinket::Flower;
  for (size_t i = before; isPinned && i < bodies.size(); i++) {                // hair that flies up hides no pins
    bodies[i].material.nearer += 36;
    bodies[i].material.takesShadow = false;
  }
}

}
