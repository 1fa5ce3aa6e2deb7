#pragma once
// The touches of a live, frame by frame, in lanes: what is judged, and what a replay keeps.
#include "engine/core/Math.h"
#include "engine/platform/Touches.h"
#include <array>
#include <span>
#include <vector>

struct LiveTouch {
  int32_t fingerId = 0;                         // 0 to 15
  Engine::TouchPhase phase{};
  Engine::Vec2 position;                        // lanes from the middle; the screen's height is from -0.5 to 0.5
};

struct LiveStageFrameData {
  static constexpr int32_t MaxTouches = 16;
  float Time = 0;
  std::array<LiveTouch, MaxTouches> Touches;
  int32_t TouchCount = 0;
  void Add(const LiveTouch& touch) {
    if (TouchCount < MaxTouches) Touches[TouchCount++] = touch;
  }
  // The last one takes its place.
  std::span<const LiveTouch> All() const { return {Touches.data(), static_cast<size_t>(TouchCount)}; }
};

// All frames of a live, close together.
class LiveStageFrames {
public:
  void Reserve(size_t frameCount) {
    frames.reserve(frameCount);
    touches.reserve(frameCount * 2);
  }
  void Add(const LiveStageFrameData& frame) {
    frames.push_back({frame.Time, static_cast<uint32_t>(touches.size()), static_cast<uint32_t>(frame.TouchCount)});
    auto all = frame.All();
    touches.insert(touches.end(), all.begin(), all.end());
  }
  size_t size() const { return frames.size(); }
  float TimeOf(size_t index) const { return frames[index].time; }
  LiveStageFrameData operator[](size_t index) const {
    LiveStageFrameData frame{.Time = frames[index].time};
    for (uint32_t i = 0; i < frames[index].count; ++i) frame.Add(touches[frames[index].first + i]);
    return frame;
  }
  void Clear() {
    frames.clear();
    touches.clear();
  }

private:
  struct Entry {
    float time;
    uint32_t first, count;
  };
  std::vector<Entry> frames;
  std::vector<LiveTouch> touches;
};
