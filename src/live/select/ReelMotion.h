#pragma once
// How a reel turns, in rows: it follows a finger, runs on a little when let go, and comes to rest on a whole row.
#include <algorithm>
#include <cmath>

class ReelMotion {
public:
  int first = 0, last = 0;                      // pulled beyond them it gives way a little, and comes back
  double Position() const { return position; }
  double Target() const { return target; }      // where it stands, or will
  bool IsHeld() const { return isHeld; }
  bool IsThere() const { return !isHeld && std::abs(position - target) < 0.04; }       // or nobody sees what is missing
  // The row that passes the middle, or at once the one to which it was told to turn.
  int Passing() const { return static_cast<int>(std::lround(std::clamp<double>(isByHand ? position : target, first, last))); }

  void Put(double row);                         // at once, and out of any hand
  void TurnTo(int row);
  void Hold();
  void Pull(double rows);
  void LetGo(float seconds);                    // since the latest Move
  bool Move(float seconds);                     // false: it rests

private:
  void Aim(double at);
  double PulledSpeed(float seconds) const;
  double position = 0, target = 0, speed = 0, before = 0;
  bool isHeld = false, isByHand = false;
};
