#pragma once
// What lies behind the lane in a live without video or dancers: the song's picture in the dark, lights that follow its
// beat, and a crowd that waves to it.
#include "LightShow.h"
#include "engine/scene/graphics/Canvas.h"

class Hall : public Engine::Drawable {
  DECLARE_COMPONENT(Hall, Drawable)
  RECORD_END
public:
  bool isLonely = false;                         // a place without a stage: no lights, and nobody waves there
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
  void DrawShow(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 screen);
  void DrawFarLights(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 screen);
  LightShow show;
  Engine::MaterialRef wall, vignette;
  Engine::TextureRef picture;
};

// What makes a video a live: lights fall on it, and those who dance there stand behind the edge of a stage and before a crowd.
class Audience : public Engine::Drawable {
  DECLARE_COMPONENT(Audience, Drawable)
  RECORD_END
public:
  LightShow show;
  void OnCreate() override { show.crowdLow = 24; }
  void SeeWhole() { isWhole = true; }            // the crowd gives way, so that the dancers are seen down to their knees
  void OnUpdate() override;
  void Draw(Engine::DrawList& list) override;

private:
  void DrawLights(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 lamps);
  bool isWhole = false;
  float whole = 0;                               // how far it has done so
};
