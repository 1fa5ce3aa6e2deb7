#pragma once
// Fingers as the game sees them: one list per frame. A resting finger is listed too, each finger once per frame, so a tap
// shorter than a frame still shows as down in one frame and up in the next. The mouse is one finger.
#include "../core/Enumeration.h"
#include "../core/Math.h"
#include <span>

namespace Engine {

ENUMERATION(TouchPhase, int32_t, Began, Moved, Stationary, Ended, Canceled)

struct Touch {
  int finger = 0;            // 0 to 15, the lowest free one
  TouchPhase phase{};
  Vec2 position;             // pixels of the game's screen from the lower left
  Vec2 delta;                // since the last frame
  float deltaTime = 0;
  float age = 0;             // how long ago it went down or up, in seconds; 0 when that is not known
};

class Touches {
public:
  // `device` tells fingers apart that are down at the same time; `age` is how long before the next frame it happened.
  void Down(int64_t device, Vec2 position, float age = 0);
  void Move(int64_t device, Vec2 position);
  void Up(int64_t device, Vec2 position, float age = 0);
  void Cancel(int64_t device);
  void CancelAll();
  bool multiTouch = true;    // off: only the first finger counts

  // Everything since the last call. Valid until the next one.
  std::span<const Touch> NextFrame(float deltaTime);

private:
  struct Finger {
    int64_t device;
    int number;
    Vec2 position, seen;
    float downAge = 0, upAge = 0;
    bool shown = false, lifted = false, canceled = false, liftedBefore = false;
  };
  Finger* Held(int64_t device);
  std::vector<Finger> fingers;
  std::vector<Touch> frame;
};

}
