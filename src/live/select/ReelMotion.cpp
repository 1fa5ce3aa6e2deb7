#include "ReelMotion.h"

static constexpr double stiffness = 10;         // of the spring that brings it to its row

void ReelMotion::Aim(double at) { target = std::clamp<double>(std::round(at), first, last); }

void ReelMotion::Put(double row) {
  position = target = row;
  speed = 0;
  isHeld = isByHand = false;
}

// Off at once, and ever slower.
void ReelMotion::TurnTo(int row) {
  Aim(row);
  speed = stiffness * (target - position);
  isByHand = false;
}

void ReelMotion::Hold() {
  before = position;
  speed = 0;
  isHeld = isByHand = true;
  Aim(position);
}

void ReelMotion::Pull(double rows) {
  double beyond = position - std::clamp<double>(position, first, last);
  if (beyond * rows > 0) rows *= 1 - std::abs(beyond);
  position = std::clamp<double>(position + rows, first - 1, last + 1);
  Aim(position);
}

// Whoever rests for a tenth of a second throws nothing.
double ReelMotion::PulledSpeed(float seconds) const {
  return speed + ((position - before) / seconds - speed) * (1 - std::exp(-20 * seconds));
}

void ReelMotion::LetGo(float seconds) {
  constexpr double runsOn = 0.22;               // seconds of its speed
  // A short flick is over before any frame has seen it move.
  if (double latest = seconds > 0 ? PulledSpeed(seconds) : 0; std::abs(latest) > std::abs(speed)) speed = latest;
  isHeld = false;
  Aim(position + runsOn * speed);
}

bool ReelMotion::Move(float seconds) {
  if (seconds <= 0 || (!isHeld && position == target && speed == 0)) return false;
  if (isHeld) {
    speed = PulledSpeed(seconds);
    before = position;
    return true;
  }
  // A critically damped spring, the same for frames of any length.
  double away = position - target, pull = speed + stiffness * away, fade = std::exp(-stiffness * seconds);
  if (away * pull < 0) pull = 0;                // it would run beyond its row
  double left = (away + pull * seconds) * fade;
  speed = pull * fade - stiffness * left;
  position = target + left;
  if (std::abs(left) < 0.001) {
    position = target;
    speed = 0;
  }
  return true;
}
