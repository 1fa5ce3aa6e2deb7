#pragma once
// The time that is heard at the speaker. Devices report it in steps of their buffers and with jitter; notes that move
// by it would stutter. This clock runs evenly, follows the reports slowly and never goes back.
#include <algorithm>
#include <cmath>

namespace Engine {

class OutputClock {
public:
  void Start() { *this = {}; }
  // Once a frame: what the device reports, and the real time since the last frame.
  double Follow(double reported, double passed) {
    double expected = value + passed, error = reported - expected;
    ++reports;
    double next = reported;                                     // far off: the sound itself has jumped or got stuck
    if (reports > 1 && std::abs(error) < glitch) next = expected + error * std::max(1.0 / reports, std::min(passed / settling, 1.0));
    else if (reports > 1) reports = 1;
    value = reports == 1 && !started ? next : std::max(value, next);
    started = true;
    return Seconds();
  }
  void Set(double seconds) { value = seconds; }                 // for a device whose reports are exact
  double Seconds() const { return std::max(value, 0.0); }       // below 0 the first sample is still on its way

private:
  static constexpr double glitch = 0.1, settling = 0.5;
  double value = 0;
  int reports = 0;
  bool started = false;
};

}
