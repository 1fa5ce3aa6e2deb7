// A live with 2,000 notes while a player plays it, every frame of the whole song: its rules alone, and the whole stage with
// its drawing commands. The stage needs the sample world: build/play/pomoro-world makes it.
#include "engine/Program.h"
#include "engine/draw/Batcher.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/scene/graphics/Canvas.h"
#include "engine/sound/CueSheetWriter.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "live/scene/LiveStageManager.h"
#include "live/stage/AutoPlayer.h"
#include "server/LocalNetwork.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/Hooks.h"
#include "storage/crypt/Manager.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>

using namespace Engine;

static size_t allocations = 0;
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// Three minutes at 120 beats: eleven notes a second, each fifth of them a hold with two bends.
static Bytes ChartFile() {
  Bytes file{192};
  auto note = [&](int ticks, int lane, int hand, int type) {
    file.insert(file.end(), {static_cast<uint8_t>(ticks), static_cast<uint8_t>(lane << 5 | hand << 4 | 2), static_cast<uint8_t>(type)});
  };
  for (int i = 0; i < 250; ++i) {
    for (int tap = 0; tap < 4; ++tap) note(10, (i + tap * 2) % 7, 0, tap == 3 ? 9 : 0);
    note(8, i % 7, 1, 2);
    for (int bend = 1; bend < 3; ++bend) note(8, (i + bend) % 7, 1, 4);
    note(8, (i + 2) % 7, 1, 6);
  }
  return file;
}
static ChartInformation Chart() { return {ChartFile(), 1, 120}; }

// Microseconds.
class Stopwatch {
public:
  double Passed() const { return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count(); }
private:
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

static void Tell(benchmark::State& state, std::vector<double>& times, size_t allocated) {
  std::ranges::sort(times);
  state.counters["median us"] = times[times.size() / 2];
  state.counters["worst 1% us"] = times[times.size() * 99 / 100];
  state.counters["allocations"] = static_cast<double>(allocated);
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
      Stopwatch watch;
      play.Update(time, touches);
      times.push_back(watch.Passed());
      allocated += allocations - before;
    }
    if (!play.RootModel.ComboModel.IsFullPerfect()) state.SkipWithError("not everything was hit");
  }
  Tell(state, times, allocated);
}
BENCHMARK(WholeSong)->Unit(benchmark::kMillisecond)->Iterations(50);

// What loading a song costs.
static void ReadChart(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Chart());
}
BENCHMARK(ReadChart)->Unit(benchmark::kMicrosecond);

// The game on a device of its own, whose song with dancers has that chart and music as long.
struct Game {
  Game() {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    Server::Content("build/world/").PutOnDevice(folder + "device");
    Startup::Begin({.server = "http://localhost/", .data = folder, .live = 7, .difficulty = 5});
    Orrery::Crypt::Manager::EncryptAndSave(ChartFile(), folder + "device/download/M007_5.bin", false, Orrery::Crypt::EncVersion::Ver1);
    constexpr uint32_t rate = 8000, length = rate * 170;
    ByteWriter wave;
    wave.Append(AsBytes("RIFF"));
    wave.Write(length + 36);
    wave.Append(AsBytes("WAVEfmt "));
    wave.Write(16u);
    wave.Write(uint16_t{1});
    wave.Write(uint16_t{1});
    wave.Write(rate);
    wave.Write(rate);
    wave.Write(uint16_t{1});
    wave.Write(uint16_t{8});
    wave.Append(AsBytes("data"));
    wave.Write(length);
    wave.Append(Bytes(length, 128));
    Files::Write(folder + "song.wav", wave.data);
    WriteCueSheet({{"song_007", folder + "song.wav"}}, folder + "device/download/song_007.acb");
  }
  ~Game() {
    App::End();
    LiveStageManager::direct = {};
    Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    Files::DeleteDirectory(folder);
  }
  std::string folder = "build/bench-live/";
  Server::GameServer server{{}};
  Program program{{.headless = true, .layouts = {"src"}}};
};

static void WholeStage(benchmark::State& state) {
  Game game;
  Batcher batcher;
  std::vector<double> times;
  times.reserve(170 * 60);
  size_t allocated = 0, notes = 0, calls = 0;
  auto& fingers = game.program.GetWindow().Fingers();
  auto frame = [&] {
    App::Frame(1 / 60.0);
    batcher.Clear();
    for (auto& camera : Drawing::Build().Finish()) batcher.Add(camera);
    calls = std::max(calls, batcher.Batches().size());
  };
  for (auto _ : state) {
    while (!Live::Play::Current() || Live::Play::Current()->Time() <= 0) frame();
    auto& play = *Live::Play::Current();
    Live::AutoPlayer player(play);
    player.Play(fingers, 0);
    while (!play.IsOver()) {
      player.Play(fingers, play.Time() + 1 / 60.f);
      auto before = allocations;
      Stopwatch watch;
      frame();
      times.push_back(watch.Passed());
      // Buffers have grown once each display has been seen; the last note brings the celebration.
      auto combo = play.RootModel.ComboModel.CurrentCombo();
      if (combo > 100 && combo < 2000) allocated += allocations - before;
    }
    notes = static_cast<size_t>(play.RootModel.ComboModel.Evaluations()[0]);
  }
  if (notes != 2000) state.SkipWithError("not everything was hit");
  state.counters["draw calls"] = static_cast<double>(calls);
  Tell(state, times, allocated);
}
BENCHMARK(WholeStage)->Unit(benchmark::kMillisecond)->Iterations(1);

// The pictures of a frame in the middle of the song, drawn by whatever draws here. CPU: all cores together.
static void ItsPictures(benchmark::State& state) {
  Game game;
  auto isPlaying = [](float seconds) { return Live::Play::Current() && Live::Play::Current()->Time() > seconds; };
  App::PlayUntil([&] { return isPlaying(0); }, 30, 1 / 60.0);
  Live::Perform(game.program.GetWindow().Fingers(), 1, 10);
  RenderTexture screen(1136, 640), corner(1, 1);
  for (auto _ : state) {
    auto& renderer = Renderer::Get();
    renderer.Draw(Drawing::Build(), {&screen, 0, 0, screen.Width(), screen.Height()});
    renderer.Blit(screen, corner);
    renderer.Read(corner);                 // waits until all is there
  }
  state.SetLabel(std::string(Renderer::Get().DeviceName()));
}
BENCHMARK(ItsPictures)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// From the touch that starts a live to its count-in. The files have been read before; the pictures are decoded anew.
static void ToTheCountIn(benchmark::State& state) {
  Game game;
  auto isThere = [] { return SceneManager::Instance().IsCurrentScene(Scene::LiveStage) && !SceneManager::Instance().IsLoadingScene(); };
  App::PlayUntil([&] { return isThere(); }, 30, 1 / 60.0);
  for (auto _ : state) {
    LiveStageManager::direct.back();
    if (!App::PlayUntil([&] { return isThere(); }, 30, 1 / 60.0)) state.SkipWithError("the stage did not come");
  }
}
BENCHMARK(ToTheCountIn)->Unit(benchmark::kMillisecond)->Iterations(10);

BENCHMARK_MAIN();
