// A whole screen of the game as it stands, without the graphics device's work.
#include "engine/App.h"
#include "engine/draw/Batcher.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/text/MessageManager.h"
#include "ui/skin/Theme.h"
#include <benchmark/benchmark.h>

using namespace Engine;

// The caller keeps one batcher for all frames, so it is emptied before the cameras of this frame
// go in. Vertices are built but not drawn.
static void Frame(Batcher& batcher) {
  App::Frame(1 / 60.0);
  batcher.Clear();
  for (auto& camera : Drawing::Build().Finish()) batcher.Add(camera);
  benchmark::DoNotOptimize(batcher.Vertices().data());
}

// Each benchmark that calls this ends with App::End. The folder is added only while the layout is
// unknown, as several benchmarks run in one process.
static Object* Open() {
  App::Start({.stepped = true});
  MessageManager::Initialize();
  if (!Layouts::Has("Sample")) Layouts::AddFolder("src");
  int scene = Scenes::Load("Sample");
  App::Play(3);                            // everything has come in
  return Scenes::RootOf(scene);
}

static void AtRest(benchmark::State& state) {
  Open();
  Batcher batcher;
  // One frame ahead of the loop, so that building the batches for the first time isn't measured.
  Frame(batcher);
  int rebuilt = 0;
  for (auto _ : state) {
    Frame(batcher);
    rebuilt += Drawing::RebuiltCanvases();
  }
  // A sum over all iterations, not a value per frame.
  state.counters["rebuilt"] = rebuilt;
  state.counters["draw calls"] = static_cast<double>(batcher.Batches().size());
  App::End();
}
BENCHMARK(AtRest)->Unit(benchmark::kMicrosecond);

// The alternative to keeping what did not change.
static void BuiltAnew(benchmark::State& state) {
  auto theme = Open()->GetBelow<Theme>();
  Batcher batcher;
  for (auto _ : state) {
    // Announced before each frame, so that none can live off the one before.
    theme->Changed();
    Frame(batcher);
  }
  App::End();
}
BENCHMARK(BuiltAnew)->Unit(benchmark::kMicrosecond);

// Measures creating a second screen beside the one from Open, with its first frame. Destroying it
// and the frame after that are not timed, and each round begins with the same screens.
static void Opening(benchmark::State& state) {
  Open();
  for (auto _ : state) {
    auto screen = Layouts::Create("Sample");
    App::Frame(1 / 60.0);
    state.PauseTiming();
    screen->DestroyNow();
    App::Frame(1 / 60.0);
    state.ResumeTiming();
  }
  App::End();
}
BENCHMARK(Opening)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
