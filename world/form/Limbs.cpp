#include "Limbs.h"

namespace World::Form {

namespace Sorting {

Vec3 middleOf(const Mesh& mesh) {
  Vec3 sum;
  for (auto& point : mesh.points) sum += point.at;
  return sum * (1.f / std::max<size_t>(1, mesh.points.size()));
}

float farFrom(Vec3 p, Vec3 a, Vec3 b, Vec3 c) { return std::min(Capsule(p, a, b, 0, 0), Capsule(p, b, c, 0, 0)); }

}

Puppet::Puppet(const Art::Look& look, const Art::Pose& pose) : pose(pose), bones(Stand(look, pose)) {
  if (pose.show == Art::Pose::Show::Head) {
    addHead(look);
    return;
  }
  Bodies skin, clothes;
  AddSkin(skin, look, pose, bones);
  AddClothes(clothes, look, pose, bones);
  add(skin, false);
  add(clothes, true);
}

void Puppet::addHead(const Art::Look& look) {
  Bodies head, hair;
  AddHead(head, look, pose, bones);
  AddHair(hair, look, pose, bones);
  for (auto& body : head) pieces.push_back({Limb::Head, 0, std::move(body)});
  for (auto& body : hair)
    for (auto& mesh : body.mesh.Pieces())
      pieces.push_back({Sorting::middleOf(mesh).z < bones.head.at.z - 20 ? Limb::HairBehind : Limb::Head, 0, {mesh, body.material}});
}

Puppet::Puppet(const Art::Look& look, const Art::Pose& pose, const Bones& bones) : pose(pose), bones(bones), body{.bones = bones} {
  AddSkin(body.skin, look, pose, bones);
  AddClothes(body.clothes, look, pose, bones);
}

std::pair<Art::Canvas, std::optional<Art::Canvas>> Puppet::PaintPose(int width, int height, Vec2 neck, float scale) const {
  Camera camera{.center = neck, .scale = scale, .ink = littleInk};
  bool isRaised[]{bones.arms[0].wrist.y < 0, bones.arms[1].wrist.y < 0};
  if (!isRaised[0] && !isRaised[1]) return {Render(body.All(), camera, {}, width, height), std::nullopt};
  // What one of both pictures shows hides in the other what lies behind it.
  Bodies rest, arms;
  for (auto* part : {&body.skin, &body.clothes})
    for (auto& whole : *part)
      for (auto& mesh : whole.mesh.Pieces()) {
        auto [limb, side] = placeOf(mesh, part == &body.clothes);
        if ((limb == Limb::Arm || limb == Limb::Shoulder) && isRaised[side > 0]) {
          arms.push_back({std::move(mesh), whole.material});
          continue;
        }
        rest.push_back({mesh, whole.material});
        if (limb == Limb::Leg || limb == Limb::Skirt) continue;
        arms.push_back({std::move(mesh), whole.material});
        arms.back().material.color.a = 0;
        arms.back().material.givesShadow = false;
      }
  auto paint = [&](const Bodies& bodies) {
    Crowd crowd;
    for (auto& one : bodies) crowd.push_back(&one);
    return Render(crowd, camera, {}, width, height);
  };
  return {paint(rest), paint(arms)};
}

void Puppet::add(const Bodies& bodies, bool isCloth) {
  for (auto& body : bodies)
    for (auto& mesh : body.mesh.Pieces()) {
      auto [limb, side] = placeOf(mesh, isCloth);
      if (limb == Limb::Skirt && !isCloth) continue;               // covered: it would lie over the legs' shorts
      // Legs lie behind the skirt: one that is open in front must not close before them with its back.
      if (limb == Limb::Skirt)
        std::erase_if(mesh.faces, [&](auto& face) {
          Vec3 p = (mesh.points[face[0]].at + mesh.points[face[1]].at + mesh.points[face[2]].at) * (1 / 3.f);
          return p.z < bones.hips.at.z && std::abs(p.x) < 75 && p.y > bones.legs[0].hip.y;
        });
      pieces.push_back({limb, side, {std::move(mesh), body.material}});
    }
}

std::pair<Limb, int> Puppet::placeOf(const Mesh& mesh, bool isCloth) const {
  Vec3 p = Sorting::middleOf(mesh);
  int side = p.x < 0 ? -1 : 1;
  auto& arm = bones.arms[side > 0];
  auto& leg = bones.legs[side > 0];
  float toArm = Sorting::farFrom(p, arm.shoulder, arm.elbow, arm.hand(Vec3{0, 30, 0})),
        toLeg = Sorting::farFrom(p, leg.hip, leg.knee, leg.foot(Vec3{0, 0, 20}));
  float toTrunk =
    Sorting::farFrom(p, {0, 0, 0}, bones.hips.at, isCloth ? Mix(bones.legs[0].knee, bones.legs[1].knee, 0.5f) : bones.hips.at);
  if (toArm < std::min(toLeg, toTrunk)) return {isCloth && p.y < Mix(arm.shoulder, arm.elbow, 0.5f).y ? Limb::Shoulder : Limb::Arm, side};
  auto [left, right] = std::ranges::minmax(mesh.points, {}, [](auto& point) { return point.at.x; });
  bool isAroundBoth = left.at.x < -50 && right.at.x > 50;
  if (toLeg < toTrunk && !isAroundBoth) return {Limb::Leg, side};
  return {p.y > bones.OnTrunk({0, 200, 0}).y ? Limb::Skirt : Limb::Trunk, 0};
}

Art::Canvas Puppet::Paint(Limb limb, int side, int width, int height, Vec2 neck, float scale) const {
  Crowd crowd;
  for (auto& piece : pieces)
    if (piece.limb == (limb == Limb::Face ? Limb::Head : limb) && piece.side == side) crowd.push_back(&piece.body);
  Camera camera{.center = neck, .scale = scale, .ink = littleInk};
  auto picture = Render(crowd, camera, {}, width, height);
  if (limb != Limb::Face) return picture;
  camera.center = neck + static_cast<Vec2>(bones.head.at) * scale;
  return CutFeatures(picture, pose, camera);
}

}
