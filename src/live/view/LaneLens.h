#pragma once
// How the bent lane is seen: from its own space to units of the screen, whose middle is (0, 0).
#include "live/stage/InputManager.h"

namespace LaneLens {

inline constexpr float LineY = -196;                    // the judgement line, on a screen 640 high
inline constexpr float Near = LiveStage::Main::InputManagerBase::LaneWidth / 7 / LaneCalculator::LaneUnit;
inline constexpr float Distance = 2300;                 // of the eye from the line
// How high the eye stands, and how much of the bend it sees: the lane ends at the feet of whoever dances in the middle.
inline constexpr float Height = 230, Bend = 0.020f;

// On squarer screens the lane is deeper and as wide, so that it fills them and every height means the same to a finger.
inline float DepthScale = 1;
inline float Line() { return LineY * DepthScale; }

// scale: of what stands there, 1 at the line
struct Spot {
  float y, scale;
};
inline Spot At(float t) {
  auto place = LaneCalculator::GetPosition(t);
  float scale = Distance / (Distance + place.z);
  return {(LineY + Height * (1 - scale) + place.y * Bend * scale * Near) * DepthScale, scale};
}
// The same below the place where notes end: the floor goes on as it came, so far down the screen.
inline Spot Below(float depth) {
  constexpr float edge = -LaneCalculator::TOffset;
  auto from = At(edge + 0.15f), last = At(edge);
  float slope = (last.scale - from.scale) / (from.y - last.y);
  return {last.y - depth, last.scale + slope * depth};
}
// Of something that is so many lanes away from the middle.
inline float X(float lane, float scale) { return lane * LaneCalculator::LaneUnit * Near * scale; }

// Whether its nearer half lets nothing through; then whoever is behind it need not be drawn.
inline bool IsSolid = false;
inline bool Hides(Vec2 place, float reach) {
  constexpr float widening = 1.77f;              // on both sides, with every step down
  return IsSolid && std::abs(place.x) + reach < X(3.5f, 1) + (Line() - place.y) * widening;
}

}
