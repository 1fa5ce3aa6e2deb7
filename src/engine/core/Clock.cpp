/*
 * Keeps a single static frame record that Advance steps and Now hands out by reference, so its
 * values stay fixed between steps. A scale set meanwhile waits in nextScale until the next
 * Advance.
 */
#include "Clock.h"
#include <cstdlib>
#include <ctime>

namespace Engine::Time {

static FrameTime now;
static float nextScale = 1;

const FrameTime& Now() { return now; }
float Scale() { return nextScale; }
void SetScale(float scale) { nextScale = scale; }

void Advance(double seconds, int64_t utcMilliseconds) {
  now.scale = nextScale;
  ++now.frame;
  now.unscaledDelta = static_cast<float>(seconds);
  // A step of 0.5 seconds at scale 2 gives a delta of 1, while unscaledDelta stays 0.5.
  now.delta = now.unscaledDelta * now.scale;
  now.seconds += seconds;
  now.scaledSeconds += seconds * now.scale;
  now.utcMilliseconds = utcMilliseconds;
}

void Reset(int64_t utcMilliseconds) {
  now = {};
  nextScale = 1;
  now.utcMilliseconds = utcMilliseconds;
}

int64_t LocalOffsetSeconds(int64_t utcSeconds) {
  time_t moment = utcSeconds;
  tm local{};
  localtime_r(&moment, &local);
  return local.tm_gmtoff;
}

void SetZone(const char* name) {
  if (name) setenv("TZ", name, 1);
  else unsetenv("TZ");
  tzset();
}

}
