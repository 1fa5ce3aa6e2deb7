// A card's page, in the sample world, which build/play/pomoro-world makes: opening it, its large picture, and leafing through
// fifty. What the game's own thread does in a frame, drawing included; pictures are decoded beside it.
#include "cards/detail/CardDetailPopup.h"
#include "engine/Program.h"
#include "engine/Walk.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "server/Content.h"
#include "server/LocalNetwork.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include <benchmark/benchmark.h>
#include <ctime>
#include <malloc.h>
#include <numeric>

using Popup::CardDetailPopup;

struct Game {
  Game() {
    Files::DeleteDirectory(folder);
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    Server::Content content("build/world/");
    content.PutOnDevice(folder + "device");
    Startup::Begin({.server = "http://localhost/", .data = folder, .scene = "IdolMove"});
    OvoSystem::Resource::Revision::Instance().SetResource(static_cast<int32_t>(content.Plan().revision));
    OvoSystem::Resource::Revision::Instance().SetMaster(static_cast<int32_t>(content.Plan().masterRevision));
    App::PlayUntil([] { return ObjectWorld::Find<CardIconList>() && Startup::IsInputFree(); }, 30);
    SlowestOf(120);
  }
  ~Game() {
    App::End();
    Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    Files::DeleteDirectory(folder);
  }
  // Of this thread, in milliseconds.
  static double Now() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
  }
  double Frame() {
    auto start = Now();
    App::Frame(1 / 60.0);
    Renderer::Get().Draw(Drawing::Build(), {&screen, 0, 0, screen.Width(), screen.Height()});
    return Now() - start;
  }
  double SlowestOf(int frames) {
    double slowest = 0;
    while (frames-- > 0) slowest = std::max(slowest, Frame());
    return slowest;
  }
  static void Open() { CardDetailPopup::Open(*ObjectWorld::Find<CardIconList>(), 0); }
  void Close() {
    Walks::Tap(program, "CardDetailPopup/Close");
    App::PlayUntil([] { return !ObjectWorld::Find<CardDetailPopup>(); });
  }
  std::string folder = "build/bench-detail/";
  Server::GameServer server{{.content = "build/world/", .now = [] { return Time::UtcMilliseconds() / 1000; }}};
  Program program{{.headless = true, .layouts = {"src"}}};
  RenderTexture screen{1136, 640};
};

// From the touch to the frame that shows it, the very first time apart, and the slowest frame until it stands there.
static void Opening(benchmark::State& state) {
  Game game;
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
  Game game;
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
  Game game;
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
