/*
 * Turns key events into touches with a small state machine for each lane and appends them to the
 * real ones in one member array. A press takes its lane through Down, Raised and Lowered back to
 * Up, at most one step a call, so AddTo has to run every frame, even without key events.
 */
#include "LaneKeys.h"
#include "InputManager.h"

namespace LiveStage::Main {

using namespace Engine;

static constexpr std::array lanes{Key::S, Key::D, Key::F, Key::Space, Key::J, Key::K, Key::L};
static constexpr float low = -0.35f, high = 0.05f;       // below and above the height that ends a hold in the air

std::span<const Touch> LaneKeys::AddTo(
  std::span<const Touch> touches, const std::vector<KeyEvent>& keys, const TouchScreen& screen, float deltaTime) {
  // Kept apart from isHeld so that a key pressed and let go within one frame still starts its
  // touch.
  std::array<bool, 7> wasPressed{};
  for (auto& event : keys) {
    auto lane = static_cast<size_t>(std::ranges::find(lanes, event.place) - lanes.begin());
    if (lane == lanes.size() || event.repeated) continue;
    isHeld[lane] = event.down;
    if (event.down) wasPressed[lane] = true;
  }
  // Seven places stay free, one for each lane; real touches beyond the rest are dropped.
  size_t count = std::min(touches.size(), all.size() - lanes.size());
  std::copy_n(touches.begin(), count, all.begin());
  for (size_t lane = 0; lane < lanes.size(); ++lane) {
    auto& step = steps[lane];
    auto add = [&](TouchPhase phase, float from, float to, float age = 0) {
      float x = static_cast<float>(lane) - 3;
      Vec2 place = screen.ToPixel({x, to});
      all[count++] = {
        LiveStageFrameData::MaxTouches - 1 - static_cast<int>(lane), phase, place, place - screen.ToPixel({x, from}), deltaTime, age};
    };
    switch (step) {
      case Step::Up:
        if (wasPressed[lane]) {
          add(TouchPhase::Began, low, low);
          step = Step::Down;
        }
        break;
      case Step::Down:
        add(TouchPhase::Moved, low, high);
        step = Step::Raised;
        break;
      case Step::Raised:
        // Let go and pressed again within one frame, the key is held but wasPressed shows the
        // break, so the old hold ends.
        if (isHeld[lane] && !wasPressed[lane]) add(TouchPhase::Stationary, high, high);
        else {
          add(TouchPhase::Moved, high, low);
          step = Step::Lowered;
        }
        break;
      case Step::Lowered:      // let go a frame ago
        add(TouchPhase::Ended, low, low, deltaTime);
        step = Step::Up;
        break;
    }
  }
  return {all.data(), count};
}

}
