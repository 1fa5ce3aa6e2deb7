#include "ClothesKit.h"

namespace World::Form {

void AddClothes(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  Tailor::Dresser dresser(bodies, look, pose, bones);
  if (!dresser.IsOnHanger()) Tailor::AddShoes(dresser);
  if (pose.outfit == Art::Outfit::Stage) {
    Tailor::AddStageSkirt(dresser);
    Tailor::AddStage(dresser);
  } else Tailor::AddDaily(dresser);
}

}
