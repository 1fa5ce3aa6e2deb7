/*
 * Holds the input of the current frame in one shared state, answers questions about it and passes
 * its touches on to Pointer. Feed replaces the frame's data and must come before Dispatch, which
 * sends what Feed left there. Fingers dropped by Choose reach neither the callers of Touches nor
 * the objects.
 */
#include "Input.h"
#include "Pointer.h"
#include <set>

namespace Engine::Input {

namespace {
constexpr size_t mostFingers = 16;
struct State {
  std::vector<Touch> touches;
  std::vector<KeyEvent> keys;
  std::set<int> ignored;          // fingers that came while only one may be there
  bool several = true;
  std::string typed, composing;
  Vec2 pointer, wheel, pixels{1136, 640};
  bool down = false, holding = false;
  bool writing = false, wasWriting = false;      // now, and when the frame began
  int first = -1;                 // the finger that counts as the pointer
};
State& Get() {
  static State state;
  return state;
}
}

std::span<const Touch> Touches() { return Get().touches; }
bool PointerWentDown() { return Get().down; }
bool IsPointerHeld() { return Get().holding; }
Vec2 PointerPixel() { return Get().pointer; }
bool KeyWentDown(Key key) {
  // Asks for the state at the start of the frame: a key whose handling ends the writing stays
  // hidden from others until the next Feed.
  return !Get().wasWriting &&
    std::ranges::any_of(Get().keys, [=](auto& event) { return event.key == key && event.down && !event.repeated; });
}
const std::vector<KeyEvent>& Keys() { return Get().keys; }
std::string_view Typed() { return Get().typed; }
std::string_view Composing() { return Get().composing; }
Vec2 ScreenPixels() { return Get().pixels; }

void SetWriting(bool writing) { Get().writing = writing; }
void SetMultiTouch(bool several) { Get().several = several; }

// Which of the touches count.
static void Choose(State& state) {
  // A local copy, because Feed sets state.first only afterwards, together with down. It also
  // settles fingers that begin in the same frame: with several off, 3 and then 5 leave 3 as first
  // and 5 ignored.
  int first = state.first;
  std::erase_if(state.touches, [&](const Touch& touch) {
    if (touch.phase == TouchPhase::Began) {
      if (first < 0) first = touch.finger;
      else if (!state.several && first != touch.finger) state.ignored.insert(touch.finger);
    }
    if (!state.ignored.contains(touch.finger)) return false;
    // The number is forgotten once the finger leaves, so a later touch may use it again; this last
    // event is still dropped.
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) state.ignored.erase(touch.finger);
    return true;
  });
}

void Feed(const FrameInput& input, Vec2 screenPixels) {
  auto& state = Get();
  state.pixels = screenPixels;
  state.touches.reserve(mostFingers);
  state.touches.assign(input.touches.begin(), input.touches.end());
  Choose(state);
  state.keys = input.keys;
  state.wheel = input.wheel;
  state.wasWriting = state.writing;
  state.typed = input.typed;
  state.composing = input.composing;
  state.down = false;
  // Without touches the pointer follows the input's own position, and a first finger whose end
  // never arrived is let go.
  if (state.touches.empty()) {
    state.pointer = input.pointer;
    state.holding = false;
    state.first = -1;
  }
  for (auto& touch : state.touches) {
    // Only a new touch can become the first finger. Others still down when it lifts do not take
    // over.
    if (touch.phase == TouchPhase::Began && state.first < 0) {
      state.first = touch.finger;
      state.down = state.holding = true;
    }
    if (touch.finger != state.first) continue;
    state.pointer = touch.position;
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
      state.first = -1;
      state.holding = false;
    }
  }
}

void Dispatch() {
  static std::vector<Touch> now;               // a handler may feed the next ones
  now.reserve(mostFingers);
  now = Get().touches;
  for (auto& touch : now) switch (touch.phase) {
      case TouchPhase::Began: Pointer::Down(touch.finger, touch.position); break;
      case TouchPhase::Moved: Pointer::Move(touch.finger, touch.position); break;
      case TouchPhase::Stationary: break;
      case TouchPhase::Ended: Pointer::Up(touch.finger, touch.position); break;
      case TouchPhase::Canceled: Pointer::Up(touch.finger, touch.position, true); break;
    }
  if (Get().wheel != Vec2{}) Pointer::Turn(Get().pointer, Get().wheel);
}

}
