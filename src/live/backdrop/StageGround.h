#pragma once
// The stage itself, on which the dancers stand: the set of the song (or a wall of light, where it has none) with its floor, the
// front, beams from above and the crowd before it.
#include "engine/scene/graphics/Canvas.h"
#include "live/view/LightShow.h"

// How a part of a song is lit.
struct StageLight {
  float set, dancers;                            // how bright they are
  float beams, spread, swing;                    // their strength; how far they open; how far they move to the beat
  float flicker;                                 // how much they take turns
};

class StageGround : public Engine::Drawable {
  DECLARE_COMPONENT(StageGround, Drawable)
public:
  FIELD(isBright, bool) = false;                 // a stage in daylight colours
  FIELD(isOpen, bool) = false;                   // others draw what is around it
  RECORD_END
  LightShow show;
  Engine::Color songColor = Engine::Color::Hex(0x8b4dff);

  void SetPicture(Engine::TextureRef value) { picture = std::move(value); }
  const Engine::TextureRef& Picture() const { return picture; }
  void SetLight(int32_t number);                 // calm, verse, build, chorus, break
  Engine::Color OnDancers() const;               // who do not stand in the spotlight
  Engine::Color FromBelow() const;               // what the floor throws back on them
  Engine::Color FromBehind() const;              // along their edges

  void OnCreate() override;
  void OnUpdate() override;
  void Draw(Engine::DrawList& list) override;

private:
  void DrawSet(Engine::DrawBuffer& buffer, Engine::Vec2 screen);
  void DrawLasers(Engine::DrawBuffer& buffer);
  void DrawWall(Engine::DrawBuffer& buffer, Engine::Vec2 screen);
  void DrawBeams(Engine::DrawBuffer& buffer);
  Engine::TextureRef picture;
  Engine::MaterialRef setLook, wallLook, floorLook, laserLook;
  StageLight light, nextLight;
};
