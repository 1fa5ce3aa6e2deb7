#pragma once
// What lies behind the lane in a live without video or dancers: the song's picture in the dark, lights that follow its
// beat, and a crowd that waves to it.
#include "LightShow.h"
#include "engine/scene/graphics/Canvas.h"

class Hall : public Engine::Drawable {
  DECLARE_COMPONENT(Hall, Drawable)
  RECORD_END
public:
  void SetPicture(Engine::TextureRef value) { picture = std::move(value); }
  const Engine::TextureRef& Picture() const { return picture; }
  void SetColors(Engine::Color color, Engine::Color otherColor) {
    show.color = color;
    show.otherColor = otherColor;
  }
  void SetMusic(float beat, float energy) {
    show.beat = beat;
    show.energy = energy;
  }
  void OnCreate() override {
    wall = std::make_shared<Engine::Material>("Live/Hall");
    vignette = std::make_shared<Engine::Material>("Live/Vignette");
  }
  void Draw(Engine::DrawList& list) override;

private:
  void DrawFarLights(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 screen);
  LightShow show;
  Engine::MaterialRef wall, vignette;
  Engine::TextureRef picture;
};

// Those who watch a video on a large screen: at the sides of the lane.
class Audience : public Engine::Drawable {
  DECLARE_COMPONENT(Audience, Drawable)
  RECORD_END
public:
  LightShow show;
  void Draw(Engine::DrawList& list) override;
};
