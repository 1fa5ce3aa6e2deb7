// One request of a walk fails. From there home is reached by what can be tapped, without a restart, and shows what is the player's.
#include "Game.h"
#include "cards/UserCard.h"
#include "player/Player.h"
#include "server/Songs.h"
#include "server/State.h"
#include "tests/support/Mishap.h"
#include "tests/support/SmallWorld.h"
#include "tests/support/TestDirectory.h"
#include "tests/support/Touchable.h"

namespace GameLoss {

using Server::Fault;

struct FailuresTest : testing::Test {
  struct Kind {
    const char* name;
    Fault fault;
  };
  static constexpr Kind kinds[] = {
    {"500", Fault::Status}, {"maintenance", Fault::Closed}, {"wrong signature", Fault::Signature}, {"no answer", Fault::Lost}};

  static void SetUpTestSuite() {
    setenv("LP_NUM_THREADS", "0", 1);            // who draws has no threads that a copy of the process would miss
    setenv("MESA_SHADER_CACHE_DISABLE", "1", 1);
  }
  void SetUp() override { folder = MakeTestDirectory("failures") + "/"; }
  void TearDown() override { std::filesystem::remove_all(folder); }

  // `choose`: with which faults a copy of the game shall go on from this request.
  using Choose = std::function<std::vector<Kind>(const Server::Request&)>;
  using Road = std::function<void(Game&)>;
  // Returns what the clock shows in the end.
  int64_t Play(const std::string& content, int64_t startsAt, const Road& road, const Choose& choose) {
    Game game(folder + "data/", content, startsAt);
    game.server.onRequest = [&](const Server::Request& request) {
      if (isCopy || request.path.starts_with("content/") || request.path.starts_with("webview/")) return;
      for (auto& kind : choose(request))
        if (GoOnWithout(game, request.path, kind)) return;
    };
    std::string said;
    try {
      road(game);
    } catch (const OffTheRoad&) {
    } catch (const std::exception& error) {
      if (!isCopy) ADD_FAILURE() << error.what();
    }
    if (!isCopy) return Time::UtcMilliseconds();
    try {
      said = GoHome(game);
    } catch (const std::exception& error) { said = std::string("failed: ") + error.what(); }
    if (write(output, said.data(), said.size()) < 0) _exit(1);
    _exit(0);
  }
  // A copy does not go on as planned: whatever waits for the player to be free asks here.
  bool IsFree() const {
    if (isCopy) throw OffTheRoad();
    return Startup::IsInputFree();
  }
  void Tap(Game& game, std::string_view name) const {
    std::string problem;
    for (double end = Time::Seconds() + 60; Time::Seconds() < end;) {
      App::Play(0.5);
      if (!IsFree()) continue;
      try {
        Walks::Tap(game.program, name);
        return App::Play(0.5);
      } catch (const std::runtime_error& error) { problem = error.what(); }
    }
    throw std::runtime_error(problem);
  }

private:
  struct OffTheRoad {};                          // no std::exception, which would only end one step

  // True in the copy.
  bool GoOnWithout(Game& game, const std::string& path, const Kind& kind) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    std::fflush(nullptr);
    auto copy = fork();
    if (copy == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      alarm(600);                                // rather none than one that hangs
      isCopy = true;
      output = ends[1];
      game.server.faults.Add(path, kind.fault);
      return true;
    }
    close(ends[1]);
    std::string said;
    char part[4096];
    for (ssize_t size; (size = read(ends[0], part, sizeof part)) > 0;) said.append(part, static_cast<size_t>(size));
    close(ends[0]);
    int status = 0;
    waitpid(copy, &status, 0);
    ++failures;
    if (status != 0 || said != "home") ADD_FAILURE() << path << ", " << kind.name << ": " << (said.empty() ? "it has crashed" : said);
    return false;
  }

  // Whatever leads out first, and what was tapped least before.
  static bool TapTheWayOut(Game& game, std::map<std::string, int>& tapped) {
    static constexpr std::string_view best[] = {"Home", "OK", "はい", "Yes", "Close", "CloseButton", "Next", "Back", "Start", "Skip"};
    std::optional<Vec2> place;
    std::string path;
    auto least = std::numeric_limits<ptrdiff_t>::max();
    for (auto button : ObjectWorld::FindAll<Button>()) {
      auto& object = button->Host();
      auto here = PlaceToTap(*button);
      auto rank = std::ranges::find(best, object.name) - std::begin(best) + 10 * tapped[object.Path()];
      if (!here || rank >= least) continue;
      least = rank;
      place = here;
      path = object.Path();
    }
    if (!place) return false;
    ++tapped[path];
    auto& fingers = game.program.GetWindow().Fingers();
    fingers.Down(1, *place);
    App::Play(0.1);
    fingers.Up(1, *place);
    return true;
  }

  static std::string GoHome(Game& game) {
    auto& scenes = SceneManager::Instance();
    std::map<std::string, int> tapped;
    for (double end = Time::Seconds() + 900; Time::Seconds() < end;) {
      App::Play(0.5);
      if (!Startup::IsInputFree() || scenes.IsLoadingScene()) continue;
      if (scenes.IsCurrentScene(Scene::Home) && !Hooks::isMessageShown()) return WhatIsLost(game);
      if (TapTheWayOut(game, tapped)) continue;
      if (scenes.IsCurrentScene(Scene::LiveStage) && Live::Play::Current()) try {
          Live::Perform(game.program.GetWindow().Fingers(), 1);
        } catch (const std::runtime_error&) {}   // it stands still
    }
    return "no way home from " + std::string(NameOf(scenes.CurrentScene())) + ": " + testing::PrintToString(Walks::Texts());
  }

  // Of what the game shows against what the server keeps.
  static std::string WhatIsLost(Game& game) {
    auto& me = *game.server.players.Find(SaveData().UserID);
    auto& player = Player::Instance();
    auto describe = [](const NetworkModel::UserStatus& status, size_t cards, auto& items) {
      std::map<int64_t, int64_t> counts;
      for (auto& item : items)
        if (item.itemNum > 0) counts[item.itemId] = item.itemNum;
      return fmt::format("level {} exp {} gold {} friend points {} coins {} tickets {} cards {} items {}", status.level, status.exp,
        status.money, status.friendPoint, status.coin, status.costumeTicket, cards, testing::PrintToString(counts));
    };
    auto shown = describe(player.UserStatus, ovo::UserCardModelService::GetUserCardModelList().size(), player.UserItemList);
    auto kept = describe(me.Get<NetworkModel::UserStatus>(), me.Get<Server::Cards>().owned.size(), me.Get<Server::Items>().items);
    if (shown != kept) return "shown: " + shown + "\nkept: " + kept;
    if (me.Get<Server::Songs>().playing) return "a live is lost";
    return "home";
  }

protected:
  std::string folder;
  int failures = 0;

private:
  bool isCopy = false;
  int output = -1;
};

// The requests that handle their failures in a way of their own, on a road that meets them all.
TEST_F(FailuresTest, LeadHome) {
  World::Tables tables("world");
  World::AddAll(tables);
  SmallWorld(tables, folder + "content/").Publish("");
  MasterCache::Clear();
  struct Stop {
    Scene scene;                                 // opened at once
    std::vector<const char*> taps;
  };
  static const Stop stops[] = {
    {Scene::Gacha, {"Draw#3", "OK"}},
  };
  auto road = [&](Game& game) {
    game.GoOn();
    for (auto& stop : stops) {
      SceneManager::Instance().LoadScene(stop.scene, {}, false, true);
      for (auto name : stop.taps) Tap(game, name);
    }
  };
  std::set<std::string> seen;
  Play(folder + "content/", 0, road, [&](auto& request) {
    static const std::set<std::string_view> own{"title/top", "login/index", "live/start", "live/result", "gacha/lottery", "payment/result",
      "prizeshop/result", "event/box/result", "jack/top", "raid/board", "raid/board/nextstep", "cooplive/member", "cooplive/matched",
      "cooplive/leave", "vslive/member", "vslive/matched", "vslive/start"};
    bool isNew = own.contains(request.path) && seen.insert(request.path).second;
    return isNew ? std::vector<Kind>(std::begin(kinds), std::end(kinds)) : std::vector<Kind>();
  });
  EXPECT_EQ(seen.size(), 17u) << testing::PrintToString(seen);
}

// The whole game's walks, with the sample world that ./play has built; ./test --kill does it.
TEST_F(FailuresTest, LeadHomeHoweverUnlucky) {
  if (!std::getenv("POMORO_KILLS")) GTEST_SKIP() << "takes long";
  Luck luck;
  std::vector<std::string> walks;
  for (auto& entry : std::filesystem::directory_iterator("tests/walks")) walks.push_back(entry.path());
  std::ranges::sort(walks);
  auto along = [&](const std::string& walk) {
    return [this, walk](Game& game) {
      auto perform = [&](double accuracy, double seconds) {
        Live::Perform(game.program.GetWindow().Fingers(), static_cast<float>(accuracy), seconds);
      };
      Walk(game.program, walk, {.inputIsFree = [this] { return IsFree(); }, .perform = perform});
    };
  };
  auto end = Play("build/world/", 0, along("tests/walks/first-road.walk"), [](auto&) { return std::vector<Kind>(); });
  std::filesystem::rename(folder + "data", folder + "start");
  auto chance = [&](auto&) { return luck.random() % 8 ? std::vector<Kind>() : std::vector{kinds[luck.random() % std::size(kinds)]}; };
  while (failures < static_cast<int>(luck.times / 5) && !HasFailure()) {
    auto& walk = walks[luck.random() % walks.size()];
    SCOPED_TRACE(testing::Message() << walk << ", POMORO_SEED=" << luck.seed);
    bool isNew = walk.ends_with("-road.walk") || walk.ends_with("first-day.walk");
    std::filesystem::remove_all(folder + "data");
    if (!isNew) std::filesystem::copy(folder + "start", folder + "data", std::filesystem::copy_options::recursive);
    Play("build/world/", isNew ? 0 : end, along(walk), chance);
  }
  luck.mishaps = static_cast<unsigned>(failures);
}

}
