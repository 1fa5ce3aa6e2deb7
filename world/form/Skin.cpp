#include "Person.h"

namespace World::Form {

void AddSkin(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  auto skin = SkinOf(look);
  auto limb = [&](Vec3 a, Vec3 b, Vec3 c, float thick, float thin) {
    auto spine = Curve({a, Mix(a, b, 0.9f), Mix(b, c, 0.1f), c}, 24);
    bodies.push_back(
      {Tube(
         spine, [&](float t) { return Section{Lerp(thick, thin, t), Lerp(thick, thin, t)}; }, [](float) { return Vec3{1, 0, 0}; }),
        skin});
  };
  for (auto& arm : bones.arms) limb(arm.shoulder, arm.elbow, arm.wrist, 16, 9);
  for (auto& leg : bones.legs) limb(leg.hip, leg.knee, leg.ankle, 38, 14);
}

}
