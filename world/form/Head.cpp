#include "Person.h"

namespace World::Form {

void AddHead(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  bodies.push_back(
    {Knead([](Vec3 p) { return Ball(p, {0, -16, 0}, {98, 134, 98}); }, {-120, -170, -120}, {120, 130, 120}, 10).Placed(bones.head),
      SkinOf(look)});
}

}
