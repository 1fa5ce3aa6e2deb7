// Everything that moves by itself: five thousand tweens at once, and two thousand particles.
#include "engine/App.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/Tween.h"
#include <benchmark/benchmark.h>

using namespace Engine;

namespace {

// Times frames of a sixtieth of a second in which many things move. MakeObjects starts the app and
// hangs this many objects under one root; the benchmark that called it ends the app after its
// loop, so each one begins with a world of its own.
constexpr int count = 5000;

std::vector<Object*> MakeObjects() {
  App::Start({.stepped = true});
  auto root = Object::Create("Root");
  std::vector<Object*> objects;
  for (int i = 0; i < count; ++i) objects.push_back(Object::Create("Star", root));
  return objects;
}

void RunTweens(benchmark::State& state) {
  for (auto object : MakeObjects()) Tween::Anchored(*object, {100, 50}, 1).SetEase(Ease::OutCubic).SetLoops(-1, LoopKind::Yoyo);
  for (auto _ : state) App::Frame(1 / 60.0);
  state.SetItemsProcessed(state.iterations() * count);
  App::End();
}

// The same by hand: what setting the positions alone costs.
void SetPositions(benchmark::State& state) {
  auto objects = MakeObjects();
  float t = 0;
  for (auto _ : state) {
    t += 1 / 60.f;
    // t minus its floor stays from 0 up to 1: at t = 2.25 it is 0.25. The way starts over each
    // second, where the Yoyo tweens turn back.
    for (auto object : objects) object->SetAnchoredPosition(Vec2{100, 50} * Evaluate(Ease::OutCubic, t - std::floor(t)));
    App::Frame(1 / 60.0);
  }
  state.SetItemsProcessed(state.iterations() * count);
  App::End();
}

void StartTweens(benchmark::State& state) {
  auto objects = MakeObjects();
  for (auto _ : state) {
    // 0.01 seconds is less than one frame of about 0.0167, so two frames can finish these tweens
    // before the next round starts as many again.
    for (auto object : objects) Tween::Scale(*object, 2, 0.01f);
    App::Frame(1 / 60.0);
    App::Frame(1 / 60.0);
  }
  state.SetItemsProcessed(state.iterations() * count);
  App::End();
}

void FlyParticles(benchmark::State& state) {
  App::Start({.stepped = true});
  auto system = Object::Create("Sparks")->Add<ParticleSystem>();
  system->limit = 2000;
  system->rate = 4000;
  Keys::FromText(system->colorOverLife, "0: #ffffff | 1: #ff880000");
  // Two seconds pass before the clock runs, so that the loop meets a system in full flow.
  App::Play(2);
  for (auto _ : state) {
    App::Frame(1 / 60.0);
    benchmark::DoNotOptimize(&Drawing::Build());
  }
  App::End();
}

BENCHMARK(RunTweens)->Unit(benchmark::kMicrosecond);
BENCHMARK(SetPositions)->Unit(benchmark::kMicrosecond);
BENCHMARK(StartTweens)->Unit(benchmark::kMicrosecond);
BENCHMARK(FlyParticles)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
