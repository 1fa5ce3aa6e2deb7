#include "Person.h"

namespace World::Form {

void AddSkin(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  auto skin = SkinOf(look);
  auto add = [&](Mesh mesh) { bodies.push_back({std::move(mesh), skin}); };
  add(Sheet(40, 80, [&](float u, float v) { return bones.OnTrunk(OnBody(u, Lerp(-66.f, 344.f, v))); }, true));
  for (int side : {-1, 1}) {
    add(Sheet(16, 44, [&](float u, float v) { return bones.OnArm(side, u, Lerp(-0.06f, 1.f, v)); }, true));
    add(Sheet(20, 44, [&](float u, float v) { return bones.OnLeg(side, u, v); }, true));
  }
}

}
