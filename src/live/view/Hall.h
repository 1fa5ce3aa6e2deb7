#pragma once
// What lies behind the lane in a live without video or dancers: the song's picture in the dark, lights that follow its
// beat, and a crowd that waves to it.
#include "engine/scene/graphics/Canvas.h"

class Hall : public Engine::Drawable {
  DECLARE_COMPONENT(Hall, Drawable)
public:
  FIELD(color, Engine::Color) = Engine::Color::Hex(0xff4fa8);
  FIELD(otherColor, Engine::Color) = Engine::Color::Hex(0x4fa8ff);
  RECORD_END
  void SetPicture(Engine::TextureRef value) { picture = std::move(value); }
  const Engine::TextureRef& Picture() const { return picture; }
  void SetMusic(float newBeat, float newEnergy) { beat = newBeat, energy = newEnergy; }
  void OnCreate() override { look = std::make_shared<Engine::Material>("Live/Hall"); }
  void Draw(Engine::DrawList& list) override;

private:
  Engine::MaterialRef look;
  Engine::TextureRef picture;
  float beat = 0, energy = 0.5f;
};
