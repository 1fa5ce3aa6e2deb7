#include "Bones.h"

#include "world/art/Figure.h"

namespace World::Form {

Vec3 Bones::OnTrunk(Vec3 p) const {
  // Below the ribs the trunk bends from the chest over to the hips.
  return Mix(chest(p), hips(p - Vec3{0, 285, 0}), Smooth(70, 240, p.y));
}

Bones Stand(const Art::Look& look, const Art::Pose& pose) {
  Bones bones;
  bones.hips.at = {0, 285, 0};
  Vec2 head = Art::HeadAt(pose);
  bones.head = Frame::Turned(pose.head.turn, pose.head.nod, pose.head.tilt, {head.x, head.y, 6}).Scaled(Art::HeadScale(pose));
  bones.slim = look.build;
  for (int i : {0, 1}) {
    float s = i ? 1 : -1;
    auto& arm = bones.arms[i];
    arm.shoulder = {s * 70, 40, 0};
    arm.elbow = {s * 86, 156, -8};
    arm.wrist = {s * 92, 262, 14};
    arm.hand = Frame::Along(arm.wrist, arm.wrist - arm.elbow, {s, 0, 0.3f});
    auto& leg = bones.legs[i];
    leg.hip = {s * 36, 300, 0};
    leg.knee = {s * 37, 604, 6};
    leg.ankle = {s * 33, 884, 0};
    leg.foot = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, leg.ankle};
  }
  return bones;
}

}
