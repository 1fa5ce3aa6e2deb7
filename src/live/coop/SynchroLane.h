#pragma once
// Light that runs along both sides of the lane and over its floor while the room plays in synchrony.
#include "engine/scene/graphics/Canvas.h"

class SynchroLane : public Engine::Drawable {
  DECLARE_COMPONENT(SynchroLane, Drawable)
public:
  FIELD(color, Engine::Color) = Engine::Color::Hex(0x35e6ff);
  FIELD(amount, float) = 0;                      // from 0, nothing, to 1
  FIELD(wave, float) = 0;                        // a flash that runs down the lane, from 0 to 1
  RECORD_END
  void OnCreate() override { look = std::make_shared<Engine::Material>("Live/SynchroLane"); }
  void Draw(Engine::DrawList& list) override;

private:
  Engine::MaterialRef look;
};
