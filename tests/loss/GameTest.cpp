// The game is killed wherever it touches a file, its server with it. After the next start the player has all she had, and what
// she was doing has happened wholly or not at all; what she saw done is done.
#include "Game.h"
#include "server/Luck.h"
#include "tests/support/Mishap.h"
#include "tests/support/SmallWorld.h"
#include "tests/support/TestDirectory.h"

namespace GameLoss {

using Deed = std::function<void(Game&)>;

struct GameLossTest : testing::Test {
  static void SetUpTestSuite() {
    setenv("LP_NUM_THREADS", "0", 1);            // who draws has no threads that a copy of the process would miss
    setenv("MESA_SHADER_CACHE_DISABLE", "1", 1);
    folder = MakeTestDirectory("game-loss") + "/";
    World::Tables tables("world");
    World::AddAll(tables);
    SmallWorld(tables, folder + "content/").Publish("");
    MasterCache::Clear();
  }
  static void TearDownTestSuite() { std::filesystem::remove_all(folder); }
  static inline std::string folder;

  static void Copy(const std::string& from, const std::string& to) {
    std::filesystem::remove_all(folder + to);
    std::filesystem::copy(folder + from, folder + to, std::filesystem::copy_options::recursive);
  }

  // What a copy of the game says that goes on from here; its last line tells whether it came to its end.
  static std::string Run(const Mishap& mishap, const std::function<std::string()>& run) {
    Trial trial(
      [&] {
        std::string said;
        alarm(900);                              // rather none than one that hangs
        try {
          said = run();
        } catch (const std::exception& error) { said = std::string("failed: ") + error.what(); }
        std::ranges::replace(said, '\n', ' ');
        std::printf("%s\n", said.c_str());
        std::fflush(stdout);
        _exit(0);
      },
      mishap);
    return trial.GetLine();
  }
  // One file of all, on whatever level it lies.
  void DamageOne(const std::string& directory) {
    std::filesystem::path path = folder + directory;
    while (std::filesystem::is_directory(path)) {
      std::filesystem::directory_iterator here(path);
      std::vector<std::filesystem::path> entries(begin(here), end(here));
      if (entries.empty()) return;
      std::ranges::sort(entries);
      path = entries[luck.random() % entries.size()];
    }
    damaged = path;
    Damage(path, luck.random);
  }
  // `goOn`: what the player has to do for what she was doing to come to its end.
  std::string AfterRestart(const Deed& goOn, bool isDamaged = false) {
    Copy("data", "again");
    if (isDamaged) DamageOne("again");
    return Run(none, [&] {
      auto now = Time::UtcMilliseconds();
      game.reset();
      game.emplace(folder + "again/", folder + "content/", now + 60'000);
      game->GoOn();
      if (goOn) goOn(*game);
      return game->Belongings();
    });
  }

  static std::string Difference(std::string_view now, std::string_view before) {
    auto start = static_cast<size_t>(std::ranges::mismatch(now, before).in1 - now.begin());
    start -= std::min<size_t>(start, 150);
    return fmt::format("now  … {}\nonce … {}", now.substr(start, 300), before.substr(std::min(start, before.size()), 300));
  }

  // What the player does here, in a copy of the game; the game itself stays where it is.
  void Harm(const char* name, const Deed& deed, const Deed& goOn) {
    SCOPED_TRACE(name);
    Copy("data", "before");
    auto before = AfterRestart(goOn);
    auto act = [&](bool isDamaged = false) {
      auto said = Run(mishap, [&] {
        deed(*game);
        return std::string("done");
      });
      auto after = AfterRestart(goOn, isDamaged);
      Copy("before", "data");
      return std::pair(said, after);
    };
    mishap.Spare();
    auto [said, after] = act();
    int operations = mishap.Count();
    EXPECT_EQ(said, "done");
    for (auto& whole : {before, after}) EXPECT_FALSE(whole.empty() || whole.starts_with("failed")) << whole;
    if (name != std::string_view("a first game")) EXPECT_NE(before, after) << "nothing to lose";
    for (unsigned i = 0; i < luck.times / 30 && !HasFailure(); ++i) {
      constexpr int later = 0;                   // all goes well, and then a file is damaged
      int kinds[] = {Mishap::Kill, Mishap::Kill, Mishap::Half, ENOSPC, EIO, later};
      int kind = kinds[luck.random() % 6], at = 1 + static_cast<int>(luck.random() % static_cast<unsigned>(operations));
      if (kind == later) mishap.Spare();
      else mishap.Strike(at, kind, kind > 0 ? static_cast<int>(luck.random() % 5 + 1) : 1);
      ++luck.mishaps;
      auto [seen, now] = act(kind == later);
      SCOPED_TRACE(testing::Message() << "kind " << kind << " at " << at << ": " << (kind == later ? damaged : seen));
      bool mayBeUndone = mishap.HasStruck();
      if (kind <= 0) EXPECT_EQ(seen, mishap.HasStruck() ? "" : "done");
      if (now != after && !(mayBeUndone && now == before)) ADD_FAILURE() << Difference(now, mayBeUndone ? before : after);
    }
  }

  Mishap mishap{folder + "data/"}, none{"no file"};
  Luck luck;
  std::string damaged;
  std::optional<Game> game;
};

// The road of a new player, harmed at every stop. One that comes later is another line.
TEST_F(GameLossTest, WhatIsSeenHasHappenedHoweverUnlucky) {
  SCOPED_TRACE(testing::Message() << "POMORO_SEED=" << luck.seed);
  game.emplace(folder + "data/", folder + "content/", 0);
  Server::Luck();                                // the same for each copy
  auto tap = [](std::vector<const char*> names) {
    return [names](Game& game) {
      for (auto name : names) game.Tap(name);
    };
  };
  auto restore = tap({"Coins/Plus", "Restore", "OK"});
  struct Stop {
    const char* name;
    std::vector<const char*> way;
    Deed deed, goOn;
  };
  const Stop stops[] = {
    {"a first game", {}, [](Game& game) { game.GoOn(); }},
    {"settings", {"UpperMenu/Menu", "Option", "Column/\"ライブ\"", "NoteType/\"タイプ3\""}, tap({"Save"})},
    {"a live begins", {"Header/Home", "Live", "ImagePagePopup/Close", "Decide", "Guest#1"},
      [](Game& game) {
        game.Tap("Start");
        game.Tap("LiveStart");
        game.GoOn();
      }},
    {"a live ends", {},
      [](Game& game) {
        Live::Perform(game.program.GetWindow().Fingers(), 1);
        game.LeaveResult();
      }},
    {"a recovery", {"Header/Home", "Charisma/Plus", "Use", "OK"}, tap({"はい"})},
    {"presents", {"OK", "SideMenu/Present", "Bar/All"}, tap({"Receive"})},
    {"coins", {"OK", "Header/Home", "Coins/Plus", "\"￥490\""}, tap({"Pay", "OK"}), restore},
    {"coins that were paid, and nobody heard of it", {"\"￥120\""}, tap({"BreakOff", "OK"}), restore},
    {"a draw", {"CoinPurchasePopup/CloseButton", "LowerMenu/Gacha", "Draw#3"}, tap({"OK"})},
  };
  for (auto& stop : stops) {
    tap(stop.way)(*game);
    Harm(stop.name, stop.deed, stop.goOn);
    if (HasFailure()) return;
    stop.deed(*game);
  }
}

}
