#include "ClothesKit.h"

namespace World::Form {

void AddClothes(Bodies& bodies, const Art::Look& given, const Art::Pose& pose, const Bones& bones) {
  using Art::Outfit;
  Art::Look look = given;
  bool isFestive = pose.outfit == Outfit::Festival;
  // For some days everybody has the same from the shop, in her own colours.
  if (isFestive || pose.outfit == Outfit::Winter) {
    look.cut = isFestive ? 3 : 7;
    look.bottom = isFestive ? Art::Bottom::Long : Art::Bottom::Bell;
    look.sleeves = isFestive ? Art::Sleeves::Wide : Art::Sleeves::Jacket;
    look.legwear = isFestive ? Art::Legwear::Bare : Art::Legwear::Tights;
    if (isFestive) look.accent = Lerp(Art::Turn(look.main, 180), Art::Rgb(0xFFFFFF), 0.25f);
  }
  Tailor::Dresser dresser(bodies, look, pose, bones);
  if (!dresser.IsOnHanger()) Tailor::AddShoes(dresser);
  if (pose.show == Art::Pose::Show::Fitting) return;                // any dress is laid over her later
  if (dresser.IsDressedUp()) {
    Tailor::AddStageSkirt(dresser);
    Tailor::AddStage(dresser);
  } else Tailor::AddDaily(dresser);
}

}
