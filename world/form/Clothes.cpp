#include "Person.h"

namespace World::Form {

void AddClothes(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {}

}
