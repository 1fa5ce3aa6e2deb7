/*
 * Brings a menu to height 0 with a fade and a clip, and takes it away with the clip reversed.
 * Input stays blocked until the fade ends, whether or not the clip has.
 */
#include "AuraHomeMenuBase.h"
#include "AnimationUtility.h"
#include "foundation/TransformExtension.h"

void AuraHomeMenuBase::Show() {
  OnStart();                                 // it may be shown in the frame that made it
  block = InputBlock();
  // Taking the lower value keeps rest in place when Show finds the menu already at 0.
  rest = std::min(rest, Host().LocalPosition().y);
  TransformExtension::SetLocalPositionY(Host(), 0);
  outside->Host().SetActive(true);
  Fade(0, fadeAlpha, [this] {
    block.End();
    OnShow.Invoke();
  });
  Forget(AnimationExtension::PlayAsync(showAnime));
}

void AuraHomeMenuBase::Hide() {
  block = InputBlock();
  Fade(fadeAlpha, 0, [this] {
    block.End();
    TransformExtension::SetLocalPositionY(Host(), rest);
    OnHide.Invoke();
  });
  Forget(AnimationExtension::PlayReverseAsync(showAnime));
}
