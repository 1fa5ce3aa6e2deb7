/*
 * Runs the engine's frames, live or stepped, and keeps the table of loaded scenes. Start sets the
 * mode, clock and random seed; Run, Play and PlayUntil then call Frame, which advances the time
 * before anything else happens. Other parts join a frame by subscribing to its steps, held in one
 * shared State. End grants a few last frames to holders of LastWish before it clears the world.
 * Scenes gives each layout a number, under which ObjectWorld files its objects.
 */
#include "App.h"
#include "core/Log.h"
#include "core/Random.h"
#include "scene/Layout.h"
#include <array>
#include <chrono>
#include <ctime>
#include <thread>

namespace Engine {

namespace App {

namespace {
struct State {
  bool stepped = false, quitting = false, paused = false;
  int status = 0, rate = 60, wishes = 0;
  std::function<double()> secondsAsleep;
  std::array<Subject<>, static_cast<size_t>(FrameStep::Count)> steps;
  Subject<> ended;
};
State& Get() {
  // Made on first use, so a subscription during static initialisation finds it ready.
  static State state;
  return state;
}

int64_t DeviceUtc() {
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// One of the clocks stands still meanwhile.
double SecondsAsleep() {
  auto read = [](clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  // CLOCK_BOOTTIME counts time in suspend and CLOCK_MONOTONIC does not: 500 seconds against 380
  // means 120 asleep.
  return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC);
}

void Do(FrameStep step) {
  // An exception ends its own step, and the frame goes on with the next. QuietEnd is expected and
  // leaves no line in the log.
  try {
    Get().steps[static_cast<size_t>(step)].Publish();
  } catch (const QuietEnd&) {
  } catch (const std::exception& error) { LogError("a step of the frame failed: {}", error.what()); }
}
}

void Start(const Options& options) {
  auto& state = Get();
  state.stepped = options.stepped;
  // Cleared so that a new Start can follow an End; the frame rate and the subscriptions stay as
  // they were.
  state.quitting = state.paused = false;
  state.status = 0;
  state.secondsAsleep = options.secondsAsleep ? options.secondsAsleep : SecondsAsleep;
  constexpr int64_t noonInJapan = 1796094000000;
  Time::Reset(options.stepped ? (options.startUtcMilliseconds ? options.startUtcMilliseconds : noonInJapan) : DeviceUtc());
  Random::Shared().Seed(options.seed ? options.seed : options.stepped ? 1 : static_cast<uint64_t>(DeviceUtc()));
}

void End() {
  auto& state = Get();
  state.quitting = true;
  ObjectWorld::Quit();
  // Whole frames are run because answers are delivered only inside them. At 0.02 each, two seconds
  // make about a hundred; a stepped run does not sleep between them.
  for (double waited = 0; state.wishes > 0 && waited < 2; waited += 0.02) {
    Frame(0.02);
    if (!state.stepped) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  ObjectWorld::Clear();
  state.ended.Publish();
  Scheduler::Reset();
  // With the objects gone no scene has a root left, so this also empties the table of scenes.
  Scenes::SetCurrent(0);
}

bool IsStepped() { return Get().stepped; }
Subscription At(FrameStep step, std::function<void()> action) {
  return Get().steps[static_cast<size_t>(step)].Subscribe(std::move(action));
}

Subscription AtEnd(std::function<void()> action) { return Get().ended.Subscribe(std::move(action)); }

void Frame(double seconds) {
  // Stepped, the calendar moves with the game, rounded to whole milliseconds: a frame of 1/30
  // second adds 33. Live, it is read from the device anew.
  Time::Advance(seconds, Get().stepped ? Time::UtcMilliseconds() + static_cast<int64_t>(seconds * 1000 + 0.5) : DeviceUtc());
  Do(FrameStep::Input);
  if (Get().stepped) Scheduler::FinishPool();
  else Scheduler::DeliverPool();
  Do(FrameStep::Deliver);
  Detail::PublishFrame();
  Scheduler::Run(Phase::Tasks);
  ObjectWorld::StartNew();
  ObjectWorld::Update();
  Scheduler::Run(Phase::Routines);
  Do(FrameStep::Animate);
  ObjectWorld::Animate();
  ObjectWorld::StartNew();
  ObjectWorld::LateUpdate();
  ObjectWorld::ArrangeLayouts();
  Do(FrameStep::Draw);
  Scheduler::Run(Phase::EndOfFrame);
  ObjectWorld::RemoveDestroyed();
  Scheduler::Reap();
}

void Play(double seconds, double frame) {
  // Half a frame is taken off so that rounding cannot add or lose one: one second at 1/30 ends at
  // 0.983, which frame 29 has not reached and frame 30 has.
  for (double end = Time::Seconds() + seconds - frame / 2; Time::Seconds() < end && !Get().quitting;) Frame(frame);
}

bool PlayUntil(const std::function<bool()>& condition, double limit, double frame) {
  // The condition is tested before the first frame, so one that already holds costs no game time.
  for (double end = Time::Seconds() + limit; !condition(); Frame(frame))
    if (Time::Seconds() >= end) return false;
  return true;
}

int Run() {
  using Clock = std::chrono::steady_clock;
  auto last = Clock::now(), due = last;
  // Start must have run, since it fills in this function; calling an empty one throws.
  double asleep = Get().secondsAsleep();
  while (!Get().quitting) {
    // Counted from when it was due: a little late each time would miss the display's rhythm every few seconds.
    due = std::max(due + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1.0 / Get().rate)), Clock::now());
    // When the loop is behind, due is the present moment and there is no wait, so missed frames
    // are not made up in a burst.
    std::this_thread::sleep_until(due);
    auto now = Clock::now();
    // Whoever opens a closed laptop has been away. A frame that merely took long is nothing of that kind.
    constexpr double nap = 2;
    // The old reading goes to before and the new one to asleep: from 100 to 130 the player was
    // away, from 100 to 101 not.
    if (double before = std::exchange(asleep, Get().secondsAsleep()); asleep > before + nap) ObjectWorld::Leave();
    // A stalled process does not jump: the game goes on where it stood.
    Frame(std::min(std::chrono::duration<double>(now - last).count(), 0.25));
    // Taken before the frame ran, so the time the frame itself needed counts towards the next one.
    last = now;
  }
  return Get().status;
}

// Only notes the wish: the current frame is finished, then Run returns this status.
void Quit(int status) {
  Get().quitting = true;
  Get().status = status;
}
// The lower bound also keeps Run from dividing by zero.
void SetTargetFrameRate(int framesPerSecond) { Get().rate = std::clamp(framesPerSecond, 1, 240); }
int TargetFrameRate() { return Get().rate; }
bool IsPaused() { return Get().paused; }
void SetPaused(bool paused) {
  // The world is told only of a change; repeating the same state does nothing.
  if (std::exchange(Get().paused, paused) != paused) ObjectWorld::Pause(paused);
}
LastWish::LastWish() { ++Get().wishes; }
LastWish::~LastWish() { --Get().wishes; }

}

namespace Scenes {

namespace {
struct Loaded {
  int number;
  std::string name;
};
std::vector<Loaded>& All() {
  static std::vector<Loaded> scenes;
  return scenes;
}
// Numbers rise from 1 and are not given out again, which leaves 0 free to mean no scene.
int lastNumber = 0;
int current = 0;
}

bool Exists(std::string_view name) { return Layouts::HasScene(name); }

int Load(std::string_view name) {
  int number = ++lastNumber;
  // Objects made by the layout fall under the new number. Back restores the former scene however
  // the call ends, so loading does not change Current.
  auto before = ObjectWorld::SetCurrentScene(number);
  struct Back {
    int scene;
    ~Back() { ObjectWorld::SetCurrentScene(scene); }
  } back{before};
  // Entered before its objects are made, so code that runs during creation can already find the
  // scene; a failed creation takes the entry out again.
  All().push_back({number, std::string(name)});
  try {
    Layouts::Create(name);
  } catch (...) {
    std::erase_if(All(), [=](auto& scene) { return scene.number == number; });
    throw;
  }
  return number;
}

int Count() { return static_cast<int>(All().size()); }
int At(int index) { return All().at(index).number; }
int Find(std::string_view name) {
  auto found = std::ranges::find(All(), name, &Loaded::name);
  return found == All().end() ? 0 : found->number;
}
std::string_view NameOf(int scene) {
  auto found = std::ranges::find(All(), scene, &Loaded::number);
  // The view points into the table's own string, so use it before a scene is loaded or unloaded.
  return found == All().end() ? std::string_view{} : std::string_view(found->name);
}
Object* RootOf(int scene) {
  for (auto root : ObjectWorld::Roots())
    if (ObjectWorld::SceneOf(*root) == scene) return root;
  return nullptr;
}
void Unload(int scene) {
  auto roots = ObjectWorld::Roots();
  for (auto root : roots)
    if (ObjectWorld::SceneOf(*root) == scene) root->Destroy();
  std::erase_if(All(), [=](auto& loaded) { return loaded.number == scene; });
  // The entry is already gone, so the scene loaded last among the rest takes over: with 1, 2 and 3
  // loaded, unloading a current 3 makes 2 current.
  if (current == scene) SetCurrent(All().empty() ? 0 : All().back().number);
}
int Current() { return current; }
void SetCurrent(int scene) {
  current = scene;
  ObjectWorld::SetCurrentScene(scene);
  // Setting 0 also tidies up: scenes without a root left are dropped from the table, and the
  // others stay.
  if (scene == 0) std::erase_if(All(), [](auto& loaded) { return !RootOf(loaded.number); });
}

}

}
