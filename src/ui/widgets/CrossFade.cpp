/*
 * Blends one picture into another through a material made for this run alone.
 */
#include "CrossFade.h"
#include "engine/anim/Tween.h"

Task<> ovo::CrossFade::PlayAnimationAsync(Ref<RawImage> target, TextureRef afterTexture, float duration) {
  struct Change {
    Ref<RawImage> target;
    MaterialRef beforeMaterial;
    TextureRef afterTexture;
    // Runs at the normal end and also when the coroutine is destroyed midway, so the blend
    // material does not stay on a living target.
    ~Change() {
      if (!target) return;
      target->SetTexture(afterTexture);
      target->SetMaterial(beforeMaterial);
    }
  } change{target, target->GetMaterial(), afterTexture};
  auto crossFadeMat = std::make_shared<Material>("Custom/CrossFade");
  crossFadeMat->SetFloat("_Blend", 0);
  crossFadeMat->SetTexture("_Texture2", afterTexture);
  target->SetMaterial(crossFadeMat);
  co_await Tween::MaterialFloat(crossFadeMat, "_Blend", 1, duration);
}
