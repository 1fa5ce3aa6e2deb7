#pragma once
// A live on paper: a chart, a player and a clock that the test steps.
#include "live/stage/AutoPlayer.h"
#include "world/charts/ChartWriter.h"

// 192 ticks and 120 beats a minute: a beat of half a second has 48 ticks.
constexpr int beat = 48;
inline ChartInformation Read(const World::Chart& chart, int bpm = 120) { return {World::WriteChart(chart), 1, bpm}; }

struct Stage {
  explicit Stage(Live::Setup setup, float accuracy = 1, uint64_t seed = 1) : play(std::move(setup)), player(play, accuracy, seed) {}
  // The player plays up to this time.
  void PlayUntil(float end, int framesPerSecond = 60) {
    double step = 1.0 / framesPerSecond;
    while (time < end) {
      time += step;
      player.Play(fingers, static_cast<float>(time));
      play.Update(static_cast<float>(time), fingers.NextFrame(static_cast<float>(step)));
    }
  }
  const std::array<int32_t, 5>& Counts() const { return play.RootModel.ComboModel.Evaluations(); }

  Live::Play play;
  Live::AutoPlayer player;
  Engine::Touches fingers;
  double time = 0;
};
