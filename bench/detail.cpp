// A card's page: opening it, its large picture, and leafing through fifty.
#include "bench/Game.h"
#include "cards/detail/CardDetailPopup.h"
#include <malloc.h>
#include <numeric>

using Popup::CardDetailPopup;

struct Cards : Game {
  Cards() : Game(Scene::IdolMove) {}
  static void Open() { CardDetailPopup::Open(*ObjectWorld::Find<CardIconList>(), 0); }
  void Close() {
    Walks::Tap(program, "CardDetailPopup/Close");
    App::PlayUntil([] { return !ObjectWorld::Find<CardDetailPopup>(); });
  }
};

// From the touch to the frame that shows it, the very first time apart, and the slowest frame until it stands there.
static void Opening(benchmark::State& state) {
  Cards game;
  std::vector<double> opening;
  double slowest = 0;
  for (auto _ : state) {
    auto start = Game::Now();
    game.Open();
    game.Frame();
    opening.push_back(Game::Now() - start);
    if (!ObjectWorld::Find<CardDetailPopup>()) state.SkipWithError("it is not there");
    slowest = std::max(slowest, game.SlowestOf(40));
    game.Close();
  }
  state.counters["first ms"] = opening.front();
  state.counters["then ms"] = std::ranges::max(opening | std::views::drop(1));
  state.counters["slowest ms"] = slowest;
}
BENCHMARK(Opening)->Iterations(20)->Unit(benchmark::kMillisecond);

static void LargePicture(benchmark::State& state) {
  Cards game;
  double slowest = 0, atRest = 0;
  for (auto _ : state) {
    game.Open();
    game.SlowestOf(60);
    atRest = std::max(atRest, game.SlowestOf(20));
    Walks::Tap(game.program, "CardDetailPopup/Zoom");
    slowest = std::max(slowest, game.SlowestOf(90));
    Walks::Tap(game.program, "Large/Touch");
    game.SlowestOf(40);
    game.Close();
  }
  state.counters["slowest ms"] = slowest;
  state.counters["at rest ms"] = atRest;
}
BENCHMARK(LargePicture)->Iterations(5)->Unit(benchmark::kMillisecond);

// Asked for and not given back yet, the pictures on the graphics device included where that is a program.
static double Megabytes() {
  auto memory = mallinfo2();
  return static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
}

// What a page holds on to would add up: the mean of the first ten against that of the last ten.
static void FiftyPages(benchmark::State& state) {
  Cards game;
  game.Open();
  App::Play(2);
  double slowest = 0;
  std::vector<double> memory;
  auto leaf = [&] {
    Walks::Tap(game.program, "CardDetailPopup/Right");
    slowest = std::max(slowest, game.SlowestOf(40));
    memory.push_back(Megabytes());
  };
  for (int card = 0; card < 40; ++card) leaf();                  // each has been seen once
  memory.clear();
  for (auto _ : state) leaf();
  state.counters["MB at first"] = std::accumulate(memory.begin(), memory.begin() + 10, 0.0) / 10;
  state.counters["MB at last"] = std::accumulate(memory.end() - 10, memory.end(), 0.0) / 10;
  state.counters["slowest ms"] = slowest;
}
BENCHMARK(FiftyPages)->Iterations(50)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
