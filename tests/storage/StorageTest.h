#pragma once
// A device of its own for each test: an empty directory, settings in memory, keys that belong to nobody.
#include "engine/App.h"
#include "engine/files/Files.h"
#include "storage/LocalPath.h"
#include "storage/MasterBase.h"
#include "storage/SaveManager.h"
#include "tests/support/TestDirectory.h"
#include "tests/support/TestKeys.h"
#include <gtest/gtest.h>

using namespace Engine;
using OvoSystem::Resource::LocalPath;

struct StorageTest : testing::Test {
  StorageTest() {
    UseTestKeys();
    directory = MakeTestDirectory("storage");
    Files::MakeDirectory(directory + "/tmp");
    Files::Write(directory + "/tmp/half", "x");
    SaveManager::Open("");
    MasterCache::Clear();
    Finish(LocalPath::Initialize(directory, "/none", ""));
  }
  ~StorageTest() override {
    LocalPath::Reset();
    MasterCache::Clear();
    Files::DeleteDirectory(directory);
  }
  static void Finish(Task<> task) {
    while (!task.IsDone()) Scheduler::FinishPool();
  }
  std::string directory;
};
