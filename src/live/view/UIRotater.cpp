/*
 * While playing, turns its host about one chosen axis at a velocity that drifts by a fresh random
 * acceleration each frame and stays within MaxVelocity either way.
 */
#include "UIRotater.h"
#include "engine/core/Random.h"

void UIRotater::OnUpdate() {
  if (!isPlaying) return;
  float seconds = Time::Delta(), acceleration = (Random::Shared().Value() * 2 - 1) * ampletude;
  velocity = std::clamp(velocity + acceleration * seconds, -MaxVelocity, MaxVelocity);
  auto angles = Host().Rotation();
  auto& angle = axis == Axis::X ? angles.x : axis == Axis::Y ? angles.y : angles.z;
  angle += velocity * seconds + 0.5f * acceleration * seconds * seconds;
  Host().SetRotation(angles);
}

DEFINE_COMPONENT(UIRotater)
