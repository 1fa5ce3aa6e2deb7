// Frames without the graphics device's work: from the scene to vertices and draw calls.
#include "engine/draw/Batcher.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/graphics/Sprites.h"
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

using namespace Engine;

// Counts what the program allocates, through its own operator new, and times the way of a frame
// from the objects through Drawing::Build and its cameras into the Batcher. MovingSprites and
// MovingSpritesSdl send the same notes along the same Path, one through the engine and one through
// SDL. Screen builds the page for the last two, which differ in one turning icon. Objects live in
// ObjectWorld, shared by all, so it is cleared before a scene is built and after it was measured.
static size_t allocations = 0;
// Replaces the global one for everything linked in. The standard array form ends up here as well
// and is counted; forms for larger alignment are not.
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Memory comes from malloc above, so both forms of delete must hand it to free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

static constexpr int noteCount = 2000;

// Measured from the middle of the screen, each note 0.37 seconds ahead of the one before. At most
// 500 and 300 from the middle, a box of 32 stays within 1136 by 640.
static Vec2 Path(int note, float time) {
  float t = time + static_cast<float>(note) * 0.37f;
  return {500 * std::sin(t), 300 * std::cos(t * 0.7f)};
}

// Two thousand sprites of eight pictures, all moving and turning.
static void MovingSprites(benchmark::State& state) {
  ObjectWorld::Clear();
  std::vector<SpriteRef> pictures;
  for (int i = 0; i < 8; ++i) pictures.push_back(Sprite::Make(std::make_shared<Texture>(Picture(64, 64))));
  std::vector<Object*> notes;
  for (int i = 0; i < noteCount; ++i) {
    auto note = Object::Create("Note")->Add<SpriteRenderer>();
    note->sprite = pictures[i % 8];
    // Neighbours differ in picture and in order, so they can't be drawn as they come. Notes 0 and
    // 20 share order 6300 but have pictures 0 and 4: two pictures to each of twenty orders.
    note->sortingOrder = 6300 + i % 20;
    note->Host().SetScale(50);
    notes.push_back(&note->Host());
  }
  Batcher batcher;
  float time = 0;
  size_t before = 0, frames = 0;
  for (auto _ : state) {
    if (frames++ == 2) before = allocations;       // the first frames make room
    time += 1 / 60.f;
    for (int i = 0; i < noteCount; ++i) {
      notes[i]->SetLocalPosition(Vec3(Path(i, time), static_cast<float>(i)));
      notes[i]->SetRotation(time * 90);
    }
    batcher.Clear();
    for (auto& camera : Drawing::Build().Finish()) batcher.Add(camera);
    benchmark::DoNotOptimize(batcher.Vertices().data());
  }
  // The sum over all rounds from the third on, not for each frame. With two rounds or fewer,
  // before was never taken and the count would include everything since the program began, hence
  // the 0.
  state.counters["allocations"] = frames > 2 ? static_cast<double>(allocations - before) : 0;
  state.counters["draw calls"] = static_cast<double>(batcher.Batches().size());
  ObjectWorld::Clear();
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMicrosecond);

// The same through SDL's own renderer, which batches as well; its commands are thrown away before the device sees them.
static void MovingSpritesSdl(benchmark::State& state) {
  // SDL's driver without a display, so this runs on machines that have none.
  SDL_VideoInit("offscreen");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  auto window = SDL_CreateWindow("", 0, 0, 1136, 640, SDL_WINDOW_HIDDEN);
  auto renderer = SDL_CreateRenderer(window, -1, 0);
  if (!renderer) {
    state.SkipWithError(SDL_GetError());
    return;
  }
  std::vector<SDL_Texture*> pictures;
  for (int i = 0; i < 8; ++i) pictures.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 64, 64));
  float time = 0;
  for (auto _ : state) {
    time += 1 / 60.f;
    // Its orders are the caller's business: already sorted here.
    for (int i = 0; i < noteCount; ++i) {
      Vec2 at = Path(i, time);
      // From the middle with y upwards to SDL's corner with y downwards, less half the box: (0,
      // 300) becomes a box at 552, 4.
      SDL_FRect box{568 + at.x - 16, 320 - at.y - 16, 32, 32};
      SDL_RenderCopyExF(renderer, pictures[i % 8], nullptr, &box, time * 90, nullptr, SDL_FLIP_NONE);
    }
    // The queue is emptied with the clock stopped. Left alone, it would grow from round to round.
    state.PauseTiming();
    SDL_RenderFlush(renderer);
    state.ResumeTiming();
  }
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
}
BENCHMARK(MovingSpritesSdl)->Unit(benchmark::kMicrosecond)->Iterations(200);

// A screen of 60 rows with panels and pictures: 420 graphics.
static Object* Screen() {
  ObjectWorld::Clear();
  std::string rows;
  // Fifteen lines of four: row 5 stands at 1 * 260 - 390 = -130 and 1 * 40 - 290 = -250. Each row
  // has seven graphics, which makes the 420.
  for (int i = 0; i < 60; ++i)
    rows +=
      R"(<object name="Row" position=")" + std::to_string(i % 4 * 260 - 390) + "," + std::to_string(i / 4 * 40 - 290) + R"(" size="250,36">
      <Panel color="#fff" endColor="#fdf" radius="12" shadowColor="#00000044" border="2" borderColor="#f8a" glowColor="#ffffff88"/>
      <object name="Icon" position="-100,0" size="30,30"><Image color="#f00" radius="8"/></object>
      <object name="Gauge" position="20,-8" size="120,8"><Panel color="#ccc" radius="4"/><object name="Fill" size="60,8"><Panel color="#4af" radius="4"/></object></object>
      <object name="Badge" position="100,0" size="40,20"><Panel color="#fa4" radius="10"/></object>
      <object name="Star" position="90,8" size="10,10"><Image/></object><object name="Star" position="100,8" size="10,10"><Image/></object></object>)";
  return Layouts::CreateFromText("<template name=\"Screen\" size=\"1136,640\"><Canvas/>" + rows + "</template>");
}

static void ScreenAtRest(benchmark::State& state) {
  // The root isn't needed here: its objects stay in ObjectWorld until Clear.
  Screen();
  Batcher batcher;
  for (auto _ : state) {
    batcher.Clear();
    for (auto& camera : Drawing::Build().Finish()) batcher.Add(camera);
    benchmark::DoNotOptimize(batcher.Vertices().data());
  }
  state.counters["draw calls"] = static_cast<double>(batcher.Batches().size());
  // Four vertices to a quad.
  state.counters["quads"] = static_cast<double>(batcher.Vertices().size() / 4);
  ObjectWorld::Clear();
}
BENCHMARK(ScreenAtRest)->Unit(benchmark::kMicrosecond);

static void ScreenWithOneMovingIcon(benchmark::State& state) {
  auto icon = Screen()->FindBelow("Icon");
  Batcher batcher;
  float time = 0;
  for (auto _ : state) {
    // Three degrees more in each round, so the icon never rests. Set against ScreenAtRest this
    // shows what one change among 420 graphics costs.
    icon->SetRotation(time += 3);
    batcher.Clear();
    for (auto& camera : Drawing::Build().Finish()) batcher.Add(camera);
    benchmark::DoNotOptimize(batcher.Vertices().data());
  }
  ObjectWorld::Clear();
}
BENCHMARK(ScreenWithOneMovingIcon)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
