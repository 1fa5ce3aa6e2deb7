#pragma once
// An image goes over from the picture that it shows to another one, and keeps its own material afterwards.
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

namespace ovo::CrossFade {
// Ended early it shows the new picture at once.
Task<> PlayAnimationAsync(Ref<RawImage> target, TextureRef afterTexture, float duration);
}
