#pragma once
// The crowd of the lives, before a stage on which somebody new is awaited.
#include "engine/scene/graphics/Graphic.h"

namespace ovo::Gacha {

class Onlookers : public Engine::Graphic {
  DECLARE_COMPONENT(Onlookers, Graphic)
  FIELD(low, float) = 0;                        // so far below their place in a live
  RECORD_END
public:
  void OnCreate() override { SetRaycastTarget(false); }
  void OnAnimate() override { Changed(); }
  void Draw(Engine::DrawBuffer& buffer, const Engine::Placement& at, float opacity) override;
};

}
