// What every test program has: errors are told at once, all else that was logged only if its test has failed.
#include "engine/core/Log.h"
#include "foundation/text/MessageManager.h"
#include <cstdlib>
#include <gtest/gtest.h>
#include <mutex>
#include <vector>

#if __has_feature(address_sanitizer)
// What fonts and the graphics device hold until the process ends lies partly where the sanitizer does not look.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:swrast_dri\n"; }
#endif

namespace {

std::mutex guard;               // of what any thread logs
std::vector<Engine::LogEntry> keptBack;

struct Log : testing::EmptyTestEventListener {
  Log() {
    Engine::printLog = [](auto& entry) {
      if (entry.level == Engine::LogLevel::Error) return Engine::PrintLog(entry);
      std::lock_guard lock(guard);
      keptBack.push_back(entry);
    };
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    std::lock_guard lock(guard);
    if (test.result()->Failed())
      for (auto& entry : keptBack) Engine::PrintLog(entry);
    keptBack.clear();
  }
};

}

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  if (!std::getenv("TEST_PICTURES")) testing::UnitTest::GetInstance()->listeners().Append(new Log);
  MessageManager::Initialize();
  return RUN_ALL_TESTS();
}
