/*
 * Gathers what fingers do between frames and turns it into one list of touches per frame. Down,
 * Move, Up and Cancel only change a finger's record; NextFrame reads the records and removes a
 * finger in the frame that tells its end. Until then a lifted finger keeps its number, though its
 * device may already go down again as a new one.
 */
#include "Touches.h"

namespace Engine {

Touches::Finger* Touches::Held(int64_t device) {
  for (auto& finger : fingers)
    if (finger.device == device && !finger.lifted) return &finger;
  return nullptr;
}

void Touches::Down(int64_t device, Vec2 position, float age) {
  constexpr int most = 16;
  if (Held(device) || (!multiTouch && !fingers.empty())) return;
  fingers.reserve(most);
  frame.reserve(most);
  // With 0 and 2 taken the new finger gets 1. A seventeenth finds no number and is ignored.
  for (int number = 0; number < most; ++number) {
    if (std::ranges::find(fingers, number, &Finger::number) != fingers.end()) continue;
    fingers.push_back({device, number, position, position, age});
    return;
  }
}

void Touches::Move(int64_t device, Vec2 position) {
  if (auto* finger = Held(device)) finger->position = position;
}

void Touches::Up(int64_t device, Vec2 position, float age) {
  if (auto* finger = Held(device)) {
    finger->position = position;
    finger->upAge = age;
    finger->lifted = true;
  }
}

void Touches::Cancel(int64_t device) {
  if (auto* finger = Held(device)) finger->lifted = finger->canceled = true;
}
void Touches::CancelAll() {
  for (auto& finger : fingers) finger.lifted = finger.canceled = true;
}

std::span<const Touch> Touches::NextFrame(float deltaTime) {
  frame.clear();
  std::erase_if(fingers, [&](Finger& finger) {
    Touch touch{finger.number, TouchPhase::Stationary, finger.position, finger.position - finger.seen, deltaTime};
    bool ends = finger.shown && finger.lifted;
    if (!finger.shown) {
      // What it did after going down is told in the next frame.
      touch = {finger.number, TouchPhase::Began, finger.seen, {}, deltaTime, finger.downAge};
      finger.liftedBefore = finger.lifted;
      finger.shown = true;
    } else {
      if (ends) {
        touch.phase = finger.canceled ? TouchPhase::Canceled : TouchPhase::Ended;
        // A lift told one frame late is older by that frame: 0.01 seconds becomes 0.03 with frames
        // of 0.02.
        touch.age = finger.liftedBefore ? finger.upAge + deltaTime : finger.upAge;
      } else if (finger.position != finger.seen) touch.phase = TouchPhase::Moved;
      finger.seen = finger.position;
    }
    frame.push_back(touch);
    return ends;
  });
  return frame;
}

}
