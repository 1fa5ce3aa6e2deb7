#pragma once
// The night sky over the hill, northern lights that sway with the song, and a sea of lights in the colours of everybody.
#include "engine/scene/graphics/Canvas.h"
#include "foundation/Basics.h"

class StarrySky : public Drawable {
  DECLARE_COMPONENT(StarrySky, Drawable)
public:
  FIELD(color, Color) = Color::Hex(0x56c8ff);
  FIELD(otherColor, Color) = Color::Hex(0xff6fc8);
  FIELD(meteors, float) = 0;                     // how much of the meteors' time is seen, from 0 to 1
  FIELD(flash, float) = 0;
  RECORD_END
  void SetMusic(float newBeat, float newEnergy) {
    beat = newBeat;
    energy = newEnergy;
  }
  void OnCreate() override;
  void Draw(DrawList& list) override;

private:
  // Places are in heights of the screen, from the middle of its lower edge.
  void DrawAurora(DrawBuffer& buffer, const Placement& at, float width);
  void DrawMeteors(DrawBuffer& buffer, const Placement& at, float width);
  void DrawSea(DrawBuffer& buffer, const Placement& at, float width);
  MaterialRef skyLook, auroraLook, meteorLook, hillsLook, seaLook, vignette;
  float beat = 0, energy = 0.5f, time = 0;
};
