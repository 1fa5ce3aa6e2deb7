#pragma once
// What the places have in common in which a song is played: beams from above, and a crowd that waves its lights to the
// music. Each beam, head and light is a quad no larger than itself: a shader that looks for all of them at every point of
// the screen takes many times as long, and on a machine without a graphics card too long.
#include "engine/draw/DrawBuffer.h"

struct LightShow {
  float beat = 0;                                // of the song, counted up
  float energy = 0.5f;                           // how well it goes, from 0 to 1
  float chorus = 0;                              // whether it is one, from 0 to 1
  float crowdLow = 0;                            // so far below its usual place
  bool isBright = false;                         // light colours what it meets; else it adds to the dark
  Engine::Color color = Engine::Color::Hex(0xff4fa8), otherColor = Engine::Color::Hex(0x4fa8ff);

  // Places are in units from the middle of the screen.
  // to the right in radians; where a third of it is left; where it ends
  struct Beam {
    Engine::Vec2 lamp;
    float angle, reach, floor;
  };
  void AddBeam(Engine::DrawBuffer& buffer, const Engine::Placement& at, const Beam& beam, Engine::Color tint, float strength) const;
  // The front of the stage with its lamps, before which they stand; its dark is of the colour of the song.
  void AddFront(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 screen, Engine::Color song) const;
  static constexpr float FrontLine = -98, FrontBend = 0.00006f;          // where it begins in the middle; it rises to the sides
  // Rows of people, nearer ones lower and larger, and the dark below them down to the edge of the screen.
  void AddCrowd(Engine::DrawBuffer& buffer, const Engine::Placement& at, Engine::Vec2 screen) const;
  static constexpr float CrowdLine = -155;       // nothing else is seen below

  Engine::Color ColorOfStick(float chance) const;
  static float Chance(int who, int row, int what);       // from 0 to 1, always the same for the same one
  float Pulse() const { return std::exp(-3.2f * (beat - std::floor(beat))); }       // 1 with each beat, then fading
};
