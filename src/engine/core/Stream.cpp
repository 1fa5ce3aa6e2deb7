/*
 * Holds the one pulse that PublishFrame sends out and derives timed intervals from it.
 */
#include "Stream.h"
#include "Clock.h"

namespace Engine {

static Subject<>& Frames() {
  static Subject<> frames;
  return frames;
}

Stream<> EveryFrame() { return Frames(); }

Stream<> Interval(double seconds, bool scaled) {
  return Stream<>([seconds, scaled](Observer<Nothing> to) {
    auto clock = [scaled] { return scaled ? Time::ScaledSeconds() : Time::Seconds(); };
    return Frames().Subscribe([clock, seconds, due = clock() + seconds, next = std::move(to.next)]() mutable {
      if (clock() < due - 1e-6) return;
      // Counted from the last due time, so lateness does not add up; beats missed in a long frame
      // follow one per frame.
      due += seconds;
      next({});
    });
  });
}

namespace Detail {
int64_t CurrentFrame() { return Time::Frame(); }
void PublishFrame() { Frames().Publish(); }
}

}
