// One request of a walk fails. From there home is reached by what can be tapped, without a restart, and shows what is the player's.
#include "Game.h"
#include "cards/UserCard.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "player/Player.h"
#include "server/Presents.h"
#include "server/Rooms.h"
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
  static constexpr Kind maintenance{"maintenance", Fault::Closed}, noAnswer{"no answer", Fault::Lost};
  static constexpr Kind kinds[] = {maintenance, noAnswer, {"500", Fault::Status}, {"wrong signature", Fault::Signature}};

  static void SetUpTestSuite() {
    setenv("LP_NUM_THREADS", "0", 1);            // who draws has no threads that a copy of the process would miss
    setenv("MESA_SHADER_CACHE_DISABLE", "1", 1);
    setenv("GALLIVM_PERF", "nopt", 1);           // each copy draws a few pictures: preparing that well takes longer
  }
  void SetUp() override { folder = MakeTestDirectory("failures") + "/"; }
  void TearDown() override { std::filesystem::remove_all(folder); }

  // With which faults copies of the game shall go on from a request.
  using Choose = std::function<std::vector<Kind>(const std::string& path)>;
  // Goes on as planned, unless in a copy: whatever waits for the player to be free leaves the road there.
  using Road = std::function<void(Game&)>;
  struct OffTheRoad {};                          // no std::exception, which would only end one step

  void Play(const std::string& content, int64_t startsAt, const Road& road, const Choose& choose) {
    Game game(folder + "data/", content, startsAt);
    game.isFree = [this] { return IsFree(); };
    game.server.onRequest = [&](const Server::Request& request) {
      if (isCopy || request.path.starts_with("content/") || request.path.starts_with("webview/")) return;
      for (auto& kind : choose(request.path))
        if (GoOnWithout(game, request.path, kind)) return;
    };
    try {
      road(game);
    } catch (const OffTheRoad&) {
    } catch (const std::runtime_error& error) {
      if (!isCopy) ADD_FAILURE() << error.what();
    }
    if (!isCopy) return;
    std::string said;
    try {
      said = GoHome(game);
    } catch (const std::exception& error) { said = std::string("failed: ") + error.what(); }
    _exit(write(output, said.data(), said.size()) < 0);
  }
  bool IsFree() const {
    if (isCopy) throw OffTheRoad();
    return Startup::IsInputFree();
  }

private:
  // True in the copy.
  bool GoOnWithout(Game& game, const std::string& path, const Kind& kind) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    std::fflush(nullptr);                        // or the copy says it again
    auto copy = fork();
    if (copy == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      alarm(900);                                // rather none than one that hangs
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
    if (status != 0 || said != "home")
      ADD_FAILURE() << path << " at " << NameOf(SceneManager::Instance().CurrentScene()) << ", " << kind.name << ": "
                    << (said.empty() ? "it has crashed" : said);
    return false;
  }

  // Whatever leads out first, and what was tapped least before.
  static void TapTheWayOut(Game& game, std::map<std::string, int>& tapped) {
    static constexpr std::string_view best[] = {"Home", "OK", "はい", "Yes", "Close", "CloseButton", "Next", "Back", "Start", "Skip"};
    Vec2 place(568, 120);                        // some screens go on wherever they are touched
    std::string path;
    auto least = std::numeric_limits<ptrdiff_t>::max();
    for (auto button : ObjectWorld::FindAll<Button>()) {
      auto& object = button->Host();
      auto here = PlaceToTap(*button);
      auto rank = std::ranges::find(best, object.name) - std::begin(best) + 10 * tapped[object.Path()];
      if (!here || rank >= least) continue;
      least = rank;
      place = *here;
      path = object.Path();
    }
    ++tapped[path];
    auto& fingers = game.program.GetWindow().Fingers();
    fingers.Down(1, place);
    App::Play(0.1);
    fingers.Up(1, place);
  }

  static std::string GoHome(Game& game) {
    auto& scenes = SceneManager::Instance();
    std::map<std::string, int> tapped;
    for (double end = Time::Seconds() + 900; Time::Seconds() < end;) {
      App::Play(0.5, 0.1);
      bool isAsked = Hooks::isMessageShown();
      if (!Startup::IsInputFree() || (scenes.IsLoadingScene() && !isAsked)) continue;
      if (scenes.IsCurrentScene(Scene::Home) && !isAsked) return WhatIsLost(game);
      TapTheWayOut(game, tapped);
    }
    std::string texts;
    for (auto& text : Walks::Texts()) texts += "\n  " + text;
    return fmt::format("no way home from {}:{}", NameOf(scenes.CurrentScene()), texts);
  }

  // Of what the server keeps, all that the game knows otherwise.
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
    auto& status = me.Get<NetworkModel::UserStatus>();
    auto shown = describe(player.UserStatus, ovo::UserCardModelService::GetUserCardModelList().size(), player.UserItemList);
    auto kept = describe(status, me.Get<Server::Cards>().owned.size(), me.Get<Server::Items>().items);
    if (shown != kept) return "shown: " + shown + "\nkept: " + kept;
    auto presents = me.Get<Server::Presents>().box.size();
    if (presents > 0 && !Walks::Has(fmt::format("Present/\"{}\"", presents))) return fmt::format("home shows no {} presents", presents);
    if (!Walks::Has("Coins/\"" + NumberExtension::ToCommaString(status.coin) + "\"")) return "home shows other coins";
    // Songs that were sung together go on without her.
    auto& rooms = me.Get<Server::Rooms>();
    auto playing = me.Get<Server::Songs>().playing;
    if (playing && playing != rooms.together.playId && playing != rooms.against.playId) return "a live is lost";
    return "home";
  }

protected:
  std::string folder;
  int failures = 0;

private:
  bool isCopy = false;
  int output = -1;
};

// The requests that tell their failures in a way of their own, on a road that meets them all.
TEST_F(FailuresTest, LeadHome) {
  World::Tables tables("world");
  World::AddAll(tables);
  SmallWorld(tables, folder + "content/").Publish("");
  MasterCache::Clear();
  struct Stop {
    const char* scene;                           // as banners name it
    std::vector<const char*> taps;
  };
  static const Stop stops[] = {
    {"Shop", {"ImagePagePopup/Close", "Resource/Plus", "\"￥490\"", "Pay", "OK", "CoinPurchasePopup/CloseButton"}},
    {"PrizeShop,8,7", {"Prize", "Trade"}},
    {"EventBoxGacha,CoopLive,13", {"One", "DevuPopup/\"はい\""}},
    {"JackTop", {}},
    {"ScoutSelect", {"\"商店街\"", "Next"}},
    {"CoopLiveTop,13", {"Entry", "OK", "Decide", "D2", "Decide", "OK"}},
    {"VsliveTop,15", {"Entry", "OK", "LiveStart", "Difficulty#2", "Decide"}},
    {"SongSelect", {"ImagePagePopup/Close", "Decide", "Guest#1", "Start", "LiveStart", "Pause", "\"やめる\"", "\"はい\""}},
    {"Gacha", {"Draw#3", "OK"}},
  };
  auto road = [&](Game& game) {
    game.GoOn();
    for (auto type : {OpenEventType::Jack, OpenEventType::CoopLive}) {           // what their shops take
      auto& progress = game.server.players.Find(SaveData().UserID)->Get<Server::Events>().progress[static_cast<int32_t>(type)];
      progress.nth = Server::RoundAt(Server::EventOf(type), game.server.Now()).nth;
      progress.purse = 1'000;
    }
    for (auto& [scene, taps] : stops) {
      ServerCallbackAnalyzer::LoadScene(scene, {.forceReload = true});
      App::Play(2);
      for (auto name : taps) game.Tap(name);
      App::Play(3);
      IsFree();
    }
  };
  std::set<std::string_view> left{"title/top", "login/index", "live/start", "live/result", "gacha/lottery", "payment/result",
    "prizeshop/result", "event/box/result", "jack/top", "raid/board", "raid/board/nextstep", "cooplive/member", "cooplive/matched",
    "cooplive/leave", "vslive/member", "vslive/matched", "vslive/start"};
  // To the game the other two kinds are like the second one.
  Play(
    folder + "content/", 0, road, [&](auto& path) { return left.erase(path) ? std::vector{maintenance, noAnswer} : std::vector<Kind>(); });
  EXPECT_EQ(left, std::set<std::string_view>());
}

// The whole game's walks, with the sample world that ./play has built; ./test --kill does it.
TEST_F(FailuresTest, LeadHomeHoweverUnlucky) {
  if (!std::getenv("POMORO_KILLS")) GTEST_SKIP() << "takes long";
  Luck luck;
  auto play = [&](const std::string& walk, const Choose& choose) {
    struct Restart {
      int line;
    };
    int line = 1;
    int64_t time = 0;
    auto road = [&](Game& game) {
      auto perform = [&](double accuracy, double seconds) {
        Live::Perform(game.program.GetWindow().Fingers(), static_cast<float>(accuracy), seconds);
      };
      auto restart = [&](int next) {
        IsFree();
        throw Restart{next};
      };
      try {
        Walk(
          game.program, walk, {.inputIsFree = [this] { return IsFree(); }, .perform = perform, .restart = restart}, std::exchange(line, 0));
      } catch (const Restart& asked) {
        line = asked.line;
        time = Time::UtcMilliseconds();
      }
    };
    while (line) Play("build/world/", time, road, choose);
  };
  play("tests/walks/first-road.walk", [](auto&) { return std::vector<Kind>(); });
  std::filesystem::rename(folder + "data", folder + "start");

  std::vector<std::string> walks;
  for (auto& entry : std::filesystem::directory_iterator("tests/walks")) walks.push_back(entry.path());
  std::ranges::sort(walks);
  std::set<std::string> seen;                    // requests, each with the scene from which it was sent
  auto most = static_cast<int>(luck.times / 2);
  auto choose = [&](const std::string& path) {
    bool isNew = seen.insert(fmt::format("{} {}", path, NameOf(SceneManager::Instance().CurrentScene()))).second;
    bool isChosen = failures < most && luck.random() % (isNew ? 2 : 50) == 0;
    return isChosen ? std::vector{kinds[luck.random() % std::size(kinds)]} : std::vector<Kind>();
  };
  while (failures < most && !HasFailure()) {
    auto& walk = walks[luck.random() % walks.size()];
    SCOPED_TRACE(testing::Message() << walk << ", POMORO_SEED=" << luck.seed);
    std::filesystem::remove_all(folder + "data");
    bool isNewPlayers = Files::ReadText(walk).value().contains("\nwait Download\n");
    if (!isNewPlayers) std::filesystem::copy(folder + "start", folder + "data", std::filesystem::copy_options::recursive);
    play(walk, choose);
  }
  luck.mishaps = static_cast<unsigned>(failures);
}

}
