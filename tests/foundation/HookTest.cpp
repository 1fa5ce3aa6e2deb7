/*
 * Tests the hooks through which code calls functions that are set elsewhere. The first test calls
 * them before and after an answer is set and after a reset. The second reads the sources as text
 * and wants each hook to be assigned in one place only.
 */
#include "foundation/Hook.h"
#include "engine/App.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

namespace Hooks {
// Three ways to begin: with an answer of its own, with none, and with one that tells the player.
static Hook<int(int)> count = [](int given) { return given + 1; };
static Hook<Engine::Task<bool>(std::string)> ask;
static Hook<Engine::Task<>()> open = SayNotOpenYet;
}

TEST(HookTest, AnswersHarmlesslyUntilSomebodyKnowsBetter) {
  Engine::App::Start({.stepped = true});
  int told = 0;
  Hooks::sayNotOpenYet = [&] { ++told; };
  std::optional<bool> answer;
  // The pointer is a parameter and not a capture: a coroutine keeps its parameters, but captures
  // live in the lambda, which may be gone when it resumes.
  auto run = [](std::optional<bool>* answer) -> Engine::Task<> {
    *answer = co_await Hooks::ask("?");
    co_await Hooks::open();
  };
  Engine::Forget(run(&answer));
  // A hook without an answer gives an empty value, here false, and its task is done without a
  // single frame.
  EXPECT_EQ(answer, false);
  EXPECT_EQ(told, 1);
  // This tells whether somebody has set an answer. The one from the declaration does not count,
  // though it can be called.
  EXPECT_FALSE(Hooks::count);
  EXPECT_EQ(Hooks::count(1), 2);
  Hooks::count = [](int) { return 7; };
  EXPECT_TRUE(Hooks::count);
  EXPECT_EQ(Hooks::count(1), 7);
  AnyHook::ResetAll();
  EXPECT_EQ(Hooks::count(1), 2);
  Engine::App::End();
}

// Of two answers the linker would choose one.
TEST(HookTest, EachIsAnsweredInOnePlace) {
  // A key in brackets belongs to the name, so one hook may be answered in several files under
  // different keys.
  const std::regex answered(R"(\bHooks::(\w+(\[[^\]]*\])?) = )");
  std::map<std::string, std::filesystem::path> places;
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (entry.path().extension() != ".cpp") continue;
    std::ifstream file(entry.path());
    std::smatch found;
    for (std::string line; std::getline(file, line);) {
      if (!std::regex_search(line, found, answered)) continue;
      auto [place, isNew] = places.try_emplace(found.str(1), entry.path());
      EXPECT_TRUE(isNew) << found.str(1) << " is answered in " << place->second << " and in " << entry.path();
    }
  }
  // Guards the search itself: if the pattern no longer matched, the loop would pass without having
  // looked at anything.
  EXPECT_GT(places.size(), 40u);
}
