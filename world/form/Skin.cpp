#include "Hands.h"
#include "Person.h"
#include <map>
#include <mutex>

namespace World::Form {

namespace Skin {

using Arms = std::array<std::array<Vec3, 4>, 2>;         // down to above the elbow, on a trunk that stands straight

// Neck, chest and shoulders in one piece, so that raised arms grow out of them.
Mesh knead(const Arms& arms, float thin, bool isCovered, bool isSmall) {
  constexpr float plain[]{17.6f, 17, 16, 14}, plump[]{16.5f, 16.4f, 15.4f, 14};
  auto& thick = isSmall ? plump : plain;
  auto distance = [&](Vec3 p) {
    float far = AboveBody(p);
    auto& arm = arms[p.x > 0];
    float near = (p - arm[0]).Length();
    if (near > 70) return std::min(far, near - 56);
    float flesh = 1e9f;
    for (int k = 0; k < 3; k++) flesh = std::min(flesh, Capsule(p, arm[k], arm[k + 1], thick[k] * thin, thick[k + 1] * thin));
    // Beneath sleeves it keeps within its seams.
    return Melt(far, flesh + (isCovered ? 1.2f : 0), isCovered ? 2 : Lerp(14.f, 3.f, Smooth(22, 50, near))) +
      (isCovered ? 6 * Smooth(55, 25, near) : 0);
  };
  float top = std::min({-62.f, arms[0][3].y - 20, arms[1][3].y - 20}), side = std::max(std::abs(arms[0][3].x), std::abs(arms[1][3].x)) + 22;
  return Knead(distance, {-side, top, -60}, {side, 128, 70}, isSmall ? 8.5f : 6.2f);
}

// Many figures hold their arms alike, above all little ones: each pose is kneaded once.
Mesh kneadOnce(const Arms& arms, float thin, bool isCovered, bool isSmall) {
  constexpr size_t most = 400;                   // a film has thousands of poses, which never come again
  static std::map<std::array<float, 26>, Mesh> kept;
  static std::mutex mutex;
  std::array<float, 26> key{(isCovered ? 1.f : 0.f) + (isSmall ? 2.f : 0.f)};
  key[25] = thin;
  for (size_t i = 0; i < 8; i++)
    std::tie(key[i * 3 + 1], key[i * 3 + 2], key[i * 3 + 3]) = std::tie(arms[i / 4][i % 4].x, arms[i / 4][i % 4].y, arms[i / 4][i % 4].z);
  {
    std::lock_guard lock(mutex);
    if (auto found = kept.find(key); found != kept.end()) return found->second;
  }
  auto mesh = knead(arms, thin, isCovered, isSmall);
  std::lock_guard lock(mutex);
  if (kept.size() >= most) kept.clear();
  return kept[key] = mesh;
}

// From here on her skin belongs under clothes: below the pit of the neck, and down to this share of her legs; of dancers further.
constexpr float neckline = 50, thigh = 0.2f, littleThigh = 0.16f, dancersThigh = 0.25f;

Mesh shoulders(const Bones& bones, bool isCovered) {
  Arms arms;
  for (int i : {0, 1})
    for (int k = 0; k < 4; k++) arms[i][k] = bones.FromTrunk(Mix(bones.arms[i].shoulder, bones.arms[i].elbow, k * 0.2f));
  // Broad shoulders would make it thicker than the arm that goes on from it.
  float thin = bones.isSmall ? 1 : 0.25f + 0.75f / std::max({1.f, bones.shoulders, bones.tall});
  Mesh mesh = kneadOnce(arms, thin, isCovered, bones.isSmall);
  for (auto& point : mesh.points) {
    Vec3 at = bones.OnTrunk(point.at);
    point.tone = point.at.y > neckline && AboveBody(point.at) < 2;
    point.normal = Unit(bones.OnTrunk(point.at + point.normal * 2) - at);
    point.at = at;
  }
  mesh.Calmed(bones.isSmall ? 6 : 12);
  return mesh;
}

// Elbows, knees and fingertips are rosy. The first two lie halfway down their limb, where the first column of what is painted on it
// meets the last; the others at the end of each finger.
using Paint = std::shared_ptr<const Art::Canvas>;
const Color rosy = Color::Hex(0xFF8E80);

Paint rosyJoint() {
  static const auto painted = [] {
    auto canvas = std::make_shared<Art::Canvas>(32, 96);
    for (float x : {0.f, 32.f}) canvas->Glow({x, 46}, 7, 6, rosy.WithAlpha(0.34f));
    return canvas;
  }();
  return painted;
}

Paint rosyTip() {
  static const auto painted = [] {
    auto canvas = std::make_shared<Art::Canvas>(4, 48);
    canvas->FillAll(Art::Brush::Down(26, 46, {{0, rosy.WithAlpha(0)}, {1, rosy.WithAlpha(0.55f)}}));
    return canvas;
  }();
  return painted;
}

Mesh stroke(const std::vector<Vec3>& way, float width) { return Stroke(way, width, {0.1f, 1, 0}); }

// The shadow of her head on her neck repeats the line of her jaw, lower and away from the light.
Mesh belowChin(const Bones& bones) {
  constexpr Vec2 jaw[]{{0, 113}, {7, 112.2f}, {15, 109.2f}, {27, 103}, {45, 92}, {65, 73}, {88, 38}};
  return Sheet(24, 6, [&](float u, float v) {
    float around = Lerp(-0.34f, 0.34f, u), low = 0;
    for (int i = 0; i < 3; i++) {
      Vec3 p = bones.OnTrunk(OnBody(around, low));
      float x = std::abs(Dot(p - bones.head.at, bones.head.right) / Dot(bones.head.right, bones.head.right) - 6), y = 40;
      for (size_t k = 0; k + 1 < std::size(jaw); k++)
        if (x >= jaw[k].x && x <= jaw[k + 1].x) y = Lerp(jaw[k].y, jaw[k + 1].y, (x - jaw[k].x) / (jaw[k + 1].x - jaw[k].x));
      low += (bones.head(Vec3{0, y, 0}).y + 14 - p.y) * 0.8f;
      low = std::clamp(low, -56.f, 16.f);
    }
    return bones.OnTrunk(OnBody(around, Lerp(-60.f, low, v), 0.7f));
  });
}

// Collarbones, elbows and knees.
Mesh marks(const Bones& bones) {
  Mesh out;
  for (float s : {-1.f, 1.f}) {
    auto on = [&](float x, float y) { return bones.OnTrunk(OnFront({s * x, y}, -0.1f)); };
    out.Add(stroke({on(8, 10.5f), on(15, 8.6f), on(25, 9.4f)}, 0.7f));
    if (bones.isSmall) continue;
    int side = (int)s;
    auto& arm = bones.arms[side > 0];
    float bent = Smooth(0.8f, 0.2f, Dot(Unit(arm.elbow - arm.shoulder), Unit(arm.wrist - arm.elbow)));
    auto elbow = [&](float around, float along) { return bones.OnArm(side, around, along, 0.1f); };
    for (float t : {-1.f, 1.f})
      if (bent > 0)
        out.Add(stroke({elbow(0.5f + t * 0.2f, 0.475f), elbow(0.5f + t * 0.27f, 0.488f), elbow(0.5f + t * 0.34f, 0.508f)}, 0.8f * bent));
    auto knee = [&](float around, float along) { return bones.OnLeg(side, around, along, -0.1f); };
    out.Add(stroke({knee(-0.11f, 0.505f), knee(-0.05f, 0.522f), knee(0.03f, 0.526f), knee(0.09f, 0.518f)}, 0.6f));
  }
  return out;
}

}

void AddSkin(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  auto skin = SkinOf(look);
  auto add = [&](Mesh mesh) { bodies.push_back({std::move(mesh), skin}); };
  auto addLimb = [&](Mesh mesh) {
    add(std::move(mesh));
    if (!bones.isSmall) bodies.back().material.paint = Skin::rosyJoint();
  };
  bool hasYoke = look.cut == 2 || look.cut == 4;
  bool isCovered = pose.outfit != Art::Outfit::Stage || look.sleeves == Art::Sleeves::Jacket || hasYoke;
  add(Skin::shoulders(bones, isCovered));
  add(Sheet(32, 30, [&](float u, float v) { return bones.OnTrunk(OnBody(u, Lerp(116.f, 344.f, v))); }, true));
  for (auto& point : bodies.back().mesh.points) point.tone = 1;
  int coarse = bones.isSmall ? 2 : 1;
  for (int side : {-1, 1}) {
    // Finest around the elbow.
    auto along = [](float v) {
      float x = v * 2 - 0.9f;
      return 0.5f + (x < 0 ? 0.411f : 0.518f) * x * (0.4f + 0.6f * std::abs(x) / (x < 0 ? 0.9f : 1.1f));
    };
    // It rises out of the shoulder.
    Mesh limb = Sheet(16, 44 / coarse, [&](float u, float v) { return bones.OnArm(side, u, along(v), -2.6f * Smooth(0.11f, 0, v)); }, true);
    Sleek(limb, 16, 44 / coarse, 4 / coarse);
    addLimb(limb);
    auto& arm = bones.arms[side > 0];
    if (arm.shape != Art::Hand::Hidden) {
      auto& hand = HandOf(arm.shape, bones.isSmall);
      Frame place = arm.hand * Frame{{side * bones.slim, 0, 0}, {0, bones.slim, 0}, {0, 0, bones.slim}, {}};
      add(hand.skin.Placed(place));
      bodies.back().material.isFine = !bones.isSmall;
      if (!bones.isSmall) bodies.back().material.paint = Skin::rosyTip();
      for (auto [mesh, color] : {std::pair{&hand.creases, skin.line}, {&hand.nails, Lerp(look.skin, Color::Hex(0xFF9FB4), 0.4f)}})
        bodies.push_back(
          {mesh->Placed(place), {.stuff = Stuff::Flat, .color = color, .lineWidth = 0, .isFine = true, .givesShadow = false}});
    }
    limb = Sheet(18, 36 / coarse, [&](float u, float v) { return bones.OnLeg(side, u, v); }, true);
    Sleek(limb, 18, 36 / coarse, 4 / coarse);
    float clothed = !bones.isSmall ? Skin::thigh : bones.reach > 0 ? Skin::dancersThigh : Skin::littleThigh;
    for (auto& point : limb.points) point.tone = point.paint.y < clothed;
    addLimb(limb);
  }
  if (!bones.isSmall) {
    auto shade = skin;
    shade.color = skin.shade * Color{0.96f, 0.87f, 0.88f, 1};
    shade.shade = shade.color * Color{0.95f, 0.88f, 0.92f, 1};
    shade.lineWidth = 0;
    shade.givesShadow = false;
    bodies.push_back({Skin::belowChin(bones), shade});
  }
  bodies.push_back({Skin::marks(bones),
    {.stuff = Stuff::Flat, .color = Lerp(skin.shade, skin.line, 0.3f), .lineWidth = 0, .isFine = !bones.isSmall, .givesShadow = false}});
  AddHeld(bodies, look, pose, bones);
}

}
