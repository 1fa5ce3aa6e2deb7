#include "Hands.h"
#include "Person.h"

namespace World::Form {

void AddSkin(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  auto skin = SkinOf(look);
  auto add = [&](Mesh mesh) { bodies.push_back({std::move(mesh), skin}); };
  add(Sheet(40, 80, [&](float u, float v) { return bones.OnTrunk(OnBody(u, Lerp(-66.f, 344.f, v))); }, true));
  for (int side : {-1, 1}) {
    add(Sheet(16, 44, [&](float u, float v) { return bones.OnArm(side, u, Lerp(-0.06f, 1.f, v)); }, true));
    auto& arm = bones.arms[side > 0];
    if (arm.shape != Art::Hand::Hidden) {
      auto& hand = HandOf(arm.shape);
      Frame place = arm.hand * Frame{{side * bones.slim, 0, 0}, {0, bones.slim, 0}, {0, 0, bones.slim}, {}};
      add(hand.skin.Placed(place));
      bodies.push_back({hand.creases.Placed(place), {.stuff = Stuff::Flat, .color = skin.line, .lineWidth = 0, .givesShadow = false}});
      Color nail = Lerp(look.skin, Color::Hex(0xFF9FB4), 0.4f);
      bodies.push_back({hand.nails.Placed(place), {.stuff = Stuff::Flat, .color = nail, .lineWidth = 0, .givesShadow = false}});
    }
    add(Sheet(20, 44, [&](float u, float v) { return bones.OnLeg(side, u, v); }, true));
  }
}

}
