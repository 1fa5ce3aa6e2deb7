#pragma once
// Where several idols stand together, everybody's face is to be seen: who is hidden steps aside.
#include "engine/core/Math.h"
#include "engine/draw/Picture.h"
#include <vector>

struct StandingFigure {
  const Engine::Picture* shape;                  // her picture, small
  Engine::Vec2 corner, size;                     // on the screen, from its lower left; turned around, her width is below 0
  std::vector<Engine::Rect> faces;               // as parts of the picture; twins share one
};

// How far each moves, in the order in which they are drawn: to either side, and up only as far as her picture reaches below the screen.
std::vector<Engine::Vec2> StepAside(const std::vector<StandingFigure>& figures, Engine::Vec2 screen);
