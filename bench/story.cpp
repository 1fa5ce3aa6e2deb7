// An episode as it is read: idols who breathe and blink, a line that is typed, and the way to the next page.
#include "bench/Game.h"
#include "story/player/AdvPlayer.h"
#include <algorithm>

static void Reading(benchmark::State& state) {
  Game game(Scene::Item);
  Hooks::playScript("main_001", [] {});
  App::PlayUntil([] { return ObjectWorld::Find<ovo::Adv::AdvPlayer>() && Startup::IsInputFree(); }, 30);
  game.SlowestOf(120);
  std::vector<double> frames;
  double turning = 0;
  for (auto _ : state) {
    Walks::Tap(game.program, "Touch");
    turning = std::max(turning, game.SlowestOf(30));
    Walks::Tap(game.program, "Touch");
    for (int i = 0; i < 30; ++i) frames.push_back(game.Frame());
  }
  std::ranges::sort(frames);
  state.counters["median ms"] = frames[frames.size() / 2];
  state.counters["slowest of a new page ms"] = turning;
}
BENCHMARK(Reading)->Iterations(16)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
