#include "ClothesKit.h"

namespace World::Form {

void AddClothes(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  Tailor::Dresser dresser(bodies, look, pose, bones);
  Tailor::AddShoes(dresser);
  Tailor::AddSkirt(dresser);
  pose.outfit == Art::Outfit::Stage ? Tailor::AddStage(dresser) : Tailor::AddDaily(dresser);
}

}
