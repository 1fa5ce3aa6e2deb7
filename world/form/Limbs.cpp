/*
 * Splits a standing person into pictures that can be moved apart from each other. PuppetHead sorts
 * the hair once, when it is built; PuppetBody builds skin and clothes then, but sorts out raised
 * arms while painting. Both take meshes apart with Mesh::Pieces and judge a piece by the middle of
 * its points.
 */
#include "Limbs.h"

namespace World::Form {

namespace Sorting {

Vec3 middleOf(const Mesh& mesh) {
  Vec3 sum;
  for (auto& point : mesh.points) sum += point.at;
  return sum * (1.f / std::max<size_t>(1, mesh.points.size()));
}

float farFrom(Vec3 p, Vec3 a, Vec3 b, Vec3 c) { return std::min(Capsule(p, a, b, 0, 0), Capsule(p, b, c, 0, 0)); }

Art::Canvas paint(const Bodies& bodies, const Camera& camera, int width, int height) {
  Crowd crowd;
  for (auto& body : bodies) crowd.push_back(&body);
  return Render(crowd, camera, {}, width, height);
}

// The mesh stays as it is, so the body still takes part in Render, without colour or shadow.
Body hidden(Body body) {
  body.material.color.a = 0;
  body.material.givesShadow = false;
  return body;
}

}

PuppetHead::PuppetHead(const Art::Look& look, const Art::Pose& pose) : pose(pose), bones(Stand(look, pose)) {
  AddHead(head, look, pose, bones);
  Bodies hair;
  AddHair(hair, look, pose, bones);
  // A lock goes whole to one side, by its middle: with the head at z 5, what centres below −15
  // falls behind.
  for (auto& body : hair)
    for (auto& mesh : body.mesh.Pieces())
      (Sorting::middleOf(mesh).z < bones.head.at.z - 20 ? behind : head).push_back({mesh, body.material});
}

Art::Canvas PuppetHead::Paint(Layer layer, int width, int height, Vec2 neck, float scale) const {
  Camera camera{.center = neck, .scale = scale, .ink = littleInk};
  auto picture = Sorting::paint(layer == Layer::Behind ? behind : head, camera, width, height);
  if (layer != Layer::Face) return picture;
  // The features are laid out around the head, not the neck: neck 100, 120, head 3, −40 and scale
  // 2 give 106, 40.
  camera.center = neck + static_cast<Vec2>(bones.head.at) * scale;
  return CutFeatures(picture, pose, camera);
}

// `look` is kept by reference and must outlive this object, as PaintHeld reads it again.
PuppetBody::PuppetBody(const Art::Look& look, const Art::Pose& pose, const Bones& bones) : look(look), pose(pose), body{.bones = bones} {
  AddSkin(body.skin, look, pose, bones);
  AddClothes(body.clothes, look, pose, bones);
}

std::pair<Art::Canvas, std::optional<Art::Canvas>> PuppetBody::Paint(int width, int height, Vec2 neck, float scale) const {
  Camera camera{.center = neck, .scale = scale, .ink = littleInk};
  auto& arms = body.bones.arms;
  // Y grows downwards from the neck, so a wrist below 0 is raised. One such wrist is enough to
  // need the second picture.
  if (arms[0].wrist.y >= 0 && arms[1].wrist.y >= 0) return {Render(body.All(), camera, {}, width, height), std::nullopt};
  // What one of both pictures shows hides in the other what lies behind it.
  Bodies rest, raised;
  for (auto* whole : body.All())
    for (auto& mesh : whole->mesh.Pieces()) {
      // Has to be asked before the next line moves the mesh away; likewise the hidden copy below
      // is made before `piece` is moved.
      int arm = armOf(mesh);
      Body piece{std::move(mesh), whole->material};
      if (arm < 0 || arms[arm].wrist.y >= 0) {
        raised.push_back(Sorting::hidden(piece));
        rest.push_back(std::move(piece));
      } else raised.push_back(std::move(piece));
    }
  return {Sorting::paint(rest, camera, width, height), Sorting::paint(raised, camera, width, height)};
}

Art::Canvas PuppetBody::PaintHeld(Art::Stance stance, int width, int height, Vec2 neck, float scale) const {
  Bodies bodies;
  auto holds = pose;
  holds.stance = stance;
  AddHeld(bodies, look, holds, body.bones);
  // Asked before the hidden body joins in, or empty hands would go unnoticed.
  if (bodies.empty()) return Art::Canvas(width, height);
  for (auto* one : body.All()) bodies.push_back(Sorting::hidden(*one));
  return Sorting::paint(bodies, {.center = neck, .scale = scale, .ink = littleInk}, width, height);
}

int PuppetBody::armOf(const Mesh& mesh) const {
  auto& bones = body.bones;
  Vec3 p = Sorting::middleOf(mesh);
  int side = p.x > 0;
  auto& arm = bones.arms[side];
  auto& leg = bones.legs[side];
  // A piece 3 from the arm, 18 from the trunk and 40 from the leg belongs to the arm; a tie gives
  // −1. Just the limbs on its own side of x 0 are measured.
  float toArm = Sorting::farFrom(p, arm.shoulder, arm.elbow, arm.hand(Vec3{0, 30, 0})),
        toLeg = Sorting::farFrom(p, leg.hip, leg.knee, leg.foot(Vec3{0, 0, 20})),
        toTrunk = Sorting::farFrom(p, {0, 0, 0}, bones.hips.at, Mix(bones.legs[0].knee, bones.legs[1].knee, 0.5f));
  return toArm < std::min(toLeg, toTrunk) ? side : -1;
}

}
