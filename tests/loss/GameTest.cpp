// The game is killed wherever it touches a file, its server with it. After the next start the player has all she had, and what
// she was doing has happened wholly or not at all; what she saw done is done.
#include "engine/Program.h"
#include "engine/Walk.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "device/options/Option.h"
#include "engine/scene/ui/Button.h"
#include "live/stage/AutoPlayer.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "server/Luck.h"
#include "shop/PracticeTill.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include "tests/support/Mishap.h"
#include "tests/support/SmallWorld.h"
#include "tests/support/TestDirectory.h"
#include <gtest/gtest.h>
#include <regex>

namespace GameLoss {

using namespace Engine;

// The game from its start to its end, with the server inside.
class Game {
public:
  Game(const std::string& folder, const std::string& content, int64_t startsAt)
    : program({.headless = true, .startUtcMilliseconds = startsAt, .layouts = {"src"}}),
      server({.players = folder + "server/", .content = content, .now = [] { return Time::UtcMilliseconds() / 1000; }}) {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    Startup::Begin({.server = "http://local/", .data = folder});
  }
  ~Game() {
    App::End();
    Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    MasterCache::Clear();
    Orrery::Network::ApiClient::Instance().RemoveUUID();
    Layouts::Forget();
  }
  void Tap(const std::string& name) {
    for (int patience = 60; patience > 0; --patience) {
      App::Play(0.5);
      if (!Startup::IsInputFree()) continue;
      try {
        Walks::Tap(program, name);
        return App::Play(0.5);
      } catch (const std::runtime_error&) {}     // not there yet
    }
    Walks::Tap(program, name);
  }
  // Through all that is told after a live.
  void LeaveResult() {
    auto& scenes = SceneManager::Instance();
    for (int patience = 300; patience > 0 && !scenes.IsCurrentScene(Scene::SongSelect); --patience) {
      App::Play(0.5);
      if (!Startup::IsInputFree()) continue;
      for (auto name : {"Next", "CloseButton", "OK", "OK#2"}) try {
          Walks::Tap(program, name);
          break;
        } catch (const std::runtime_error&) {}     // not there, or something is above it
    }
    if (!scenes.IsCurrentScene(Scene::SongSelect)) throw std::runtime_error("the result does not end");
  }
  // From the title on, says yes to everything until the player can go on by herself.
  void GoOn() {
    auto isThere = [&] {
      if (!Startup::IsInputFree()) return false;
      auto& scenes = SceneManager::Instance();
      auto wayOn = scenes.IsCurrentScene(Scene::Title) ? "Start" : scenes.IsCurrentScene(Scene::LoginBonus) ? "Next" : "OK";
      for (auto name : {"OK", "Yes", "はい", wayOn}) {
        auto found = ObjectWorld::FindObject(name);
        if (!found) continue;
        if (auto button = found->GetBelow<Button>()) button->Press();
        return false;
      }
      return !scenes.IsLoadingScene() && (scenes.IsCurrentScene(Scene::Home) || scenes.IsCurrentScene(Scene::LiveStage));
    };
    if (!App::PlayUntil(isThere, 120)) throw std::runtime_error("no way on: " + testing::PrintToString(Walks::Texts()));
  }
  // A live that was given back leaves no more than its number.
  static Json Played(const Json& songs) {
    Json played(Json::Map{{"playing", songs["playing"].Integer() != 0}});
    for (auto& [chart, record] : songs["records"].Entries())
      if (record["clear"].Integer() > 0) played.Set(chart, record);
    return played;
  }
  // All that is hers, without what each new account has of its own, what shops offer today, and to the second when.
  std::string Belongings() {
    SaveData account;
    auto player = server.players.Find(account.UserID);
    if (!player || player->Get<Server::Account>().uuid != account.UUID) throw std::runtime_error("the account is gone");
    std::map<std::string, Json> all;             // in their own order: what changed last stands last in the file
    for (auto& [name, part] : Json::Parse(player->Text()).Entries()) all[name] = part;
    all.erase("answered");
    all.erase("account");
    all["shopState"] = all["shopState"]["bought"];
    all["songs"] = Played(all["songs"]);
    std::string text(NameOf(SceneManager::Instance().CurrentScene()));
    for (auto& [name, part] : all) text += " " + name + Json::Stringify(part);
    text += " " + Json::Stringify(Option::Current());
    auto store = std::dynamic_pointer_cast<PracticeStore::Till>(OvoSystem::IAP::DeviceStore::instance);
    text += " paid for nothing: " + std::to_string(store->Books().open.size());
    return std::regex_replace(text, std::regex("\\b1[0-9]{9}\\b|POMORO-[0-9A-F]+|" + std::to_string(account.UserID)), "…");
  }

  Program program;
  Server::GameServer server;
};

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
