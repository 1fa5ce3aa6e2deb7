#pragma once
// The one time of a frame. Everything that happens in a frame sees the same values.
#include <cstdint>

namespace Engine {

struct FrameTime {
  int64_t frame = 0;
  float delta = 0;            // scaled seconds since the last frame
  float unscaledDelta = 0;
  double scaledSeconds = 0;   // since the start, standing still while the scale is 0
  double seconds = 0;         // since the start
  float scale = 1;
  int64_t utcMilliseconds = 0;  // device time, as stepped in a stepped run
};

namespace Time {
const FrameTime& Now();
inline int64_t Frame() { return Now().frame; }
inline float Delta() { return Now().delta; }
inline float UnscaledDelta() { return Now().unscaledDelta; }
inline double Seconds() { return Now().seconds; }
inline double ScaledSeconds() { return Now().scaledSeconds; }
inline int64_t UtcMilliseconds() { return Now().utcMilliseconds; }
float Scale();
void SetScale(float scale);             // from the next frame on
int64_t LocalOffsetSeconds(int64_t utcSeconds);   // of the device's zone at that moment
void SetZone(const char* name);         // "Asia/Tokyo"; none for the device's own
// For whoever runs the frames.
void Advance(double seconds, int64_t utcMilliseconds);
void Reset(int64_t utcMilliseconds);
}

}
