// The rules of a live with 2,000 notes while a player plays it: every frame of the whole song.
#include "live/stage/AutoPlayer.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>

static size_t allocations = 0;
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// Three minutes at 120 beats: eleven notes a second, each fifth of them a hold with two bends.
static ChartInformation Chart() {
  Engine::Bytes file{192};
  auto note = [&](int ticks, int lane, int hand, int type) { file.insert(file.end(), {static_cast<uint8_t>(ticks), static_cast<uint8_t>(lane << 5 | hand << 4 | 2), static_cast<uint8_t>(type)}); };
  for (int i = 0; i < 250; ++i) {
    for (int tap = 0; tap < 4; ++tap) note(10, (i + tap * 2) % 7, 0, tap == 3 ? 9 : 0);
    note(8, i % 7, 1, 2);
    for (int bend = 1; bend < 3; ++bend) note(8, (i + bend) % 7, 1, 4);
    note(8, (i + 2) % 7, 1, 6);
  }
  return {file, 1, 120};
}

static void WholeSong(benchmark::State& state) {
  std::vector<double> times;                    // microseconds of each frame
  size_t allocated = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Live::Play play({.Chart = Chart(), .Atk = 20'000, .Tension = 300});
    Live::AutoPlayer player(play);
    Engine::Touches fingers;
    player.Play(fingers, 0);
    times.reserve(times.size() + 190 * 60);
    state.ResumeTiming();
    for (int frame = 1; frame <= 190 * 60; ++frame) {
      float time = static_cast<float>(frame) / 60;
      player.Play(fingers, time);
      auto touches = fingers.NextFrame(1 / 60.f);
      auto before = allocations;
      auto start = std::chrono::steady_clock::now();
      play.Update(time, touches);
      auto end = std::chrono::steady_clock::now();
      allocated += allocations - before;
      times.push_back(std::chrono::duration<double, std::micro>(end - start).count());
    }
    if (!play.RootModel.ComboModel.IsFullPerfect()) state.SkipWithError("not everything was hit");
  }
  state.counters["notes"] = 2000;
  std::ranges::sort(times);
  state.counters["median us"] = times[times.size() / 2];
  state.counters["worst 1% us"] = times[times.size() * 99 / 100];
  state.counters["allocations"] = static_cast<double>(allocated);
}
BENCHMARK(WholeSong)->Unit(benchmark::kMillisecond)->Iterations(50);

// What loading a song costs.
static void ReadChart(benchmark::State& state) { for (auto _ : state) benchmark::DoNotOptimize(Chart()); }
BENCHMARK(ReadChart)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
