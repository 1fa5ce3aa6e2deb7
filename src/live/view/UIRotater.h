#pragma once
// A decoration that turns restlessly, now faster, now slower, now the other way.
#include "foundation/Basics.h"

class UIRotater : public Component {
  DECLARE_COMPONENT(UIRotater, Component)
public:
  MEMBER_ENUMERATION(Axis, int32_t, X = 0, Y = 1, Z = 2)
private:
  FIELD(ampletude, float) = 1000;                // of the acceleration, degrees per second squared
  FIELD(axis, Axis) = Axis::Z;
  FIELD(startVelocity, float) = 20;              // degrees per second
  RECORD_END
public:
  static constexpr float MaxVelocity = 100;
  void Play() {
    isPlaying = true;
    velocity = startVelocity;
  }
  void Stop() {
    isPlaying = false;
    velocity = startVelocity;
  }
  void Pause() { isPlaying = false; }
  void Resume() { isPlaying = true; }
  float Velocity() const { return velocity; }
  void OnUpdate() override;

private:
  float velocity = 0;
  bool isPlaying = false;
};
