/*
 * Swings an object along a sine, one step a frame.
 */
#include "Hoverer.h"

void Hoverer::StartHover() {
  // Noted once, so a new start in mid-swing does not shift the centre.
  if (!defaultPos) defaultPos = Vec2(Host().LocalPosition());
  StartRoutine(HoverAsync());
}

Task<> Hoverer::HoverAsync() {
  for (float t = 0; endTime == 0 || t < endTime; t += Time::Delta()) {
    Host().SetLocalPosition(Vec3(*defaultPos + range * std::sin(2 * pi * t / cycleTime)));
    co_await FrameWait(Phase::Routines, {});
  }
  if (OnFinish) OnFinish();
}

DEFINE_COMPONENT(Hoverer)
