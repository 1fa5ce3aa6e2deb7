#pragma once
// The keyboard as seven fingers, one for each lane: S D F, space, J K L. A key that goes down touches its lane and flicks
// up; held, it holds; let go, it flicks down. So every kind of note can be played with it.
#include "LiveStageFrameData.h"
#include "engine/platform/Window.h"

namespace LiveStage::Main {

struct TouchScreen;

class LaneKeys {
public:
  // The fingers on the screen and those of the keys, as one list that holds until the next call.
  std::span<const Engine::Touch> AddTo(
    std::span<const Engine::Touch> touches, const std::vector<Engine::KeyEvent>& keys, const TouchScreen& screen, float deltaTime);

private:
  enum class Step : uint8_t { Up, Down, Raised, Lowered };
  std::array<Step, 7> steps{};
  std::array<bool, 7> isHeld{};
  std::array<Engine::Touch, LiveStageFrameData::MaxTouches> all;
};

}
