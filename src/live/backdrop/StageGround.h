#pragma once
// The stage itself, on which the dancers stand: its wall of light, floor and front, beams from above and the crowd before it.
#include "engine/scene/graphics/Canvas.h"
#include "live/view/LightShow.h"

class StageGround : public Engine::Drawable {
  DECLARE_COMPONENT(StageGround, Drawable)
public:
  FIELD(isBright, bool) = false;                 // a stage in daylight colours
  RECORD_END
  LightShow show;
  Engine::Color songColor = Engine::Color::Hex(0x8b4dff);

  void OnCreate() override;
  void Draw(Engine::DrawList& list) override;

private:
  void DrawWall(Engine::DrawBuffer& buffer, Engine::Vec2 screen);
  Engine::MaterialRef wallLook, floorLook, frontLook;
};
