#pragma once
// How the bent lane is seen: from its own space to units of the screen, whose middle is (0, 0).
#include "live/stage/InputManager.h"

namespace LaneLens {

inline constexpr float LineY = -196;                    // the judgement line
inline constexpr float Near = LiveStage::Main::InputManagerBase::LaneWidth / 7 / LaneCalculator::LaneUnit;
inline constexpr float Distance = 2300;                 // of the eye from the line
inline constexpr float Height = 372, Bend = 0.034f;     // how high the eye stands, and how much of the bend it sees

struct Spot { float y, scale; };                        // scale: of what stands there, 1 at the line
inline Spot At(float t) {
  auto place = LaneCalculator::GetPosition(t);
  float scale = Distance / (Distance + place.z);
  return {LineY + Height * (1 - scale) + place.y * Bend * scale * Near, scale};
}
// Of something that is so many lanes away from the middle.
inline float X(float lane, float scale) { return lane * LaneCalculator::LaneUnit * Near * scale; }

}
