/*
 * Runs the whole game without a window against a server object in the same process, and times it
 * frame by frame. The constructor empties its folder, connects the network to that server, puts
 * the content on the device and plays until the wanted scene takes input. Frame then steps the
 * app, draws into screen and returns the milliseconds it took. The destructor ends the app before
 * it resets network, paths, saves and hooks, so that one process can make one Game after another.
 */
#pragma once
// The game in the sample world, which build/play/pomoro-world makes, frame by frame. Measured is what its own thread does,
// drawing without a graphics card included; pictures are decoded beside it.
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

struct Game {
  explicit Game(Scene scene) {
    Files::DeleteDirectory(folder);
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    Server::Content content("build/world/");
    content.PutOnDevice(folder + "device");
    Startup::Begin({.server = "http://localhost/", .data = folder, .scene = std::string(NameOf(scene))});
    OvoSystem::Resource::Revision::Instance().SetResource(static_cast<int32_t>(content.Plan().revision));
    OvoSystem::Resource::Revision::Instance().SetMaster(static_cast<int32_t>(content.Plan().masterRevision));
    App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 30);
    // The result is dropped: these 120 frames only get the work of a scene's first moments out of
    // the way.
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
    // CPU time of the calling thread, so sleeping and waiting don't count. 2 s and 500,000,000 ns
    // give 2000 + 500 = 2500.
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
  std::string folder = "build/bench-game/";
  Server::GameServer server{{.content = "build/world/", .now = [] { return Time::UtcMilliseconds() / 1000; }}};
  Program program{{.headless = true, .layouts = {"src"}}};
  RenderTexture screen{1136, 640};
};
