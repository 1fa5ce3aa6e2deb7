#pragma once
// The game without display, and its screens to be looked at: TEST_PICTURES names a folder with the sample world's pictures, as
// first-road.walk leaves them in build/headless/device/download; TEST_SHOTS one for what is seen; TEST_SIZE is the screen, "960x720".
//
// Whatever the game logs as an error fails the test, but for the one that it expects:
//
//   expectedError = "no answer";       // a part of its text
#include "engine/Program.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Layout.h"
#include "foundation/BuildSettings.h"
#include "storage/LocalPath.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>

struct Pictures {
  Pictures() {
    auto pictures = std::getenv("TEST_PICTURES");
    if (pictures) Orrery::BuildSettings::Load("pomoro.json");           // their names are made with its key
    char name[] = "/tmp/pomoro-pictures-XXXXXX";
    directory = mkdtemp(name);
    auto ready = OvoSystem::Resource::LocalPath::Initialize(directory, pictures ? std::string(pictures) + "/" : directory + "/", "");
    while (!ready.IsDone()) Engine::Scheduler::FinishPool();
  }
  ~Pictures() {
    Engine::Layouts::Forget();
    OvoSystem::Resource::LocalPath::Reset();
    Engine::Files::DeleteDirectory(directory);
  }
  void Shot(const std::string& name) {
    if (auto folder = std::getenv("TEST_SHOTS")) program.Shot(std::string(folder) + "/" + name + ".png");
  }
  static Engine::ProgramOptions Options() {
    Engine::ProgramOptions options{.headless = true, .layouts = {"src"}};
    if (auto size = std::getenv("TEST_SIZE")) std::sscanf(size, "%dx%d", &options.width, &options.height);
    return options;
  }
  std::string directory;
  std::string expectedError;
  Engine::LogListener errors{[this](auto& entry) {
    if (entry.level != Engine::LogLevel::Error || (!expectedError.empty() && entry.message.contains(expectedError))) return;
    ADD_FAILURE() << "logged: " << entry.message << " " << entry.origin;
  }};
  Engine::Program program{Options()};
};
