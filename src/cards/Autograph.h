#pragma once
// The name of an idol as she writes it, stroke after stroke.
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

class Autograph : public Component {
  DECLARE_COMPONENT(Autograph, Component)
  FIELD(rim, float) = 0;                        // around it, as a part of its width
  RECORD_END
public:
  static std::string FileNameOf(int64_t characterId);
  void Show(const TextureRef& sign, float written = 1);          // none hides it
  Tween Write(float seconds);
};
