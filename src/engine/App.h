#pragma once
// Runs the frames. One frame, one order:
//
//   Input      touches and keys are sampled
//   Deliver    answers of HTTP, sockets and worker threads; taps reach their buttons
//              EveryFrame() streams; tasks that waited for this frame
//              OnStart; OnUpdate; routines (Phase::Routines)
//   Animate    OnAnimate: tweens, clips, particles
//              OnStart of whatever was made meanwhile; OnLateUpdate; layout
//   Draw       only the frames that somebody looks at
//              end-of-frame waiters; destroyed objects go
//
// The same program runs live, at the speed of the clock, or stepped: whoever steps it says how much time passes, and
// three minutes pass in seconds, twice the same.
#include "core/Clock.h"
#include "core/Stream.h"
#include "core/Task.h"
#include "scene/Object.h"
#include <functional>

namespace Engine {

enum class FrameStep { Input, Deliver, Animate, Draw, Count };

namespace App {

struct Options {
  bool stepped = false;
  int64_t startUtcMilliseconds = 0;      // of a stepped run; 0 for 2026-12-01 12:00 in Japan
  uint64_t seed = 0;                     // 0: from the clock, or 1 in a stepped run
  std::function<double()> secondsAsleep; // that the device has spent since it was started; none: as it says itself
};
void Start(const Options& options = {});
void End();                              // quit hooks, then everything goes
bool IsStepped();

// A part of the engine takes its place in the frame; it stays until the subscription ends.
Subscription At(FrameStep step, std::function<void()> action);
// The app has ended and its objects are gone: whoever keeps something of its own between frames lets go of it.
Subscription AtEnd(std::function<void()> action);

void Frame(double seconds);              // one frame in which so much time passes
void Play(double seconds, double frame = 1 / 30.0);
// Steps until the condition holds; false when it does not within so much game time.
bool PlayUntil(const std::function<bool()>& condition, double limit = 30, double frame = 1 / 30.0);

int Run();                               // live, until Quit
void Quit(int status = 0);
void SetTargetFrameRate(int framesPerSecond);     // of the live run
int TargetFrameRate();
void SetPaused(bool paused);             // minimised or restored
bool IsPaused();
// Whoever still has something to send before the process ends holds this; a quitting app waits two seconds at most.
struct LastWish {
  LastWish();
  ~LastWish();
  LastWish(const LastWish&) = delete;
};

}

// Scenes are layouts of their own: several can be loaded at once, and go as a whole.
namespace Scenes {
int Load(std::string_view name);                 // its objects are created inside the call; the scene's number
bool Exists(std::string_view name);
int Count();
int At(int index);                               // numbers of the loaded scenes in the order of loading
int Find(std::string_view name);                 // 0 when it is not loaded
std::string_view NameOf(int scene);
Object* RootOf(int scene);                       // its first root
void Unload(int scene);
int Current();                                   // new roots belong to it
void SetCurrent(int scene);
}

}
