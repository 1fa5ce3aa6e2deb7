/*
 * Holds the reach, period and length of a swing around the place where the object first stood.
 */
#pragma once
#include "foundation/Basics.h"

// Floats around its place.
class Hoverer : public Component {
  DECLARE_COMPONENT(Hoverer, Component)
  FIELD(range, Vec2);
  FIELD(cycleTime, float) = 1;
  FIELD(endTime, float) = 0;                 // 0: without end
  RECORD_END
public:
  // Not called while endTime is 0.
  std::function<void()> OnFinish;
  void StartHover();

private:
  Task<> HoverAsync();
  std::optional<Vec2> defaultPos;
};
