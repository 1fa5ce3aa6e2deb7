// A new player's first minutes, killed again and again: each time they go on where they were, until she has sung her first song.
#include "Game.h"
#include "net/TutorialManager.h"
#include "server/State.h"
#include "tests/support/Mishap.h"
#include "tests/support/SmallWorld.h"
#include "tests/support/TestDirectory.h"

namespace GameLoss {

struct TutorialLoss : testing::Test {
  void SetUp() override {
    setenv("LP_NUM_THREADS", "0", 1);
    World::Tables tables("world");
    World::AddAll(tables);
    SmallWorld world(tables, folder + "content/");
    world.AddTutorial();
    world.Publish("");
    MasterCache::Clear();
  }
  void TearDown() override { std::filesystem::remove_all(folder); }

  // Whatever is there to be tapped. Everything is seen, nothing is skipped but pictures and words.
  static void Go(Game& game) {
    auto& scenes = SceneManager::Instance();
    if (scenes.IsCurrentScene(Scene::LiveStage) && Live::Play::Current()) return Live::Perform(game.program.GetWindow().Fingers(), 1);
    const char* first = Walks::Shows("スキップしますか") ? "いいえ" : "OK";
    for (auto name : {first, "Yes", "はい", "Answer", "GoNext", "Draw", "SingleSkip", "Skip", "Again", "Close", "Decide", "Start",
           "CloseButton", "Beginner"})
      try {
        if (!ObjectWorld::FindObject(name)) continue;
        Walks::Tap(game.program, name);
        return;
      } catch (const std::runtime_error&) {}     // something is above it
    auto& fingers = game.program.GetWindow().Fingers();
    fingers.Down(1, {568, 120});
    App::Play(0.1);
    fingers.Up(1, {568, 120});
  }

  // Says each step that is reached, and at the end what she has.
  void Play(int64_t startsAt, const std::function<void(Game& game)>& begin = {}) const {
    Game game(folder + "data/", folder + "content/", startsAt);
    if (begin) begin(game);
    auto& tutorial = TutorialManager::Instance();
    int64_t told = 0;
    for (int patience = 600; patience > 0; --patience) {
      App::Play(0.5);
      if (tutorial.InTutorial() && std::exchange(told, tutorial.TutorialId()) != tutorial.TutorialId()) Say(std::to_string(told));
      if (!tutorial.InTutorial() && (told || SceneManager::Instance().IsCurrentScene(Scene::Home))) return Say(Belongings(game));
      if (Startup::IsInputFree()) Go(game);
    }
    Say("no way on: " + testing::PrintToString(Walks::Texts()));
  }
  static std::string Belongings(Game& game) {
    auto player = game.server.players.Find(SaveData().UserID);
    auto songs = Json::Parse(player->Text())["songs"];
    return fmt::format("has {} cards, {} unit, {}", player->Get<Server::Cards>().owned.size(), player->Get<Server::Units>().units.size(),
      Json::Stringify(Game::Played(songs)["11"]["clear"]));
  }
  static void Say(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    std::printf("%s\n", text.c_str());
    std::fflush(stdout);
  }

  std::string folder = MakeTestDirectory("tutorial-loss") + "/";
};

// At the beginning of each scene one answer goes wrong. Nobody has to start the game again.
TEST_F(TutorialLoss, GoesOnAfterEveryFailure) {
  using Server::Fault;
  Mishap mishap(folder + "data/");
  Trial game(
    [&] {
      Play(60'000, [](Game& game) {
        auto& faults = game.server.faults;
        for (auto path : {"tutorial/download", "tutorial/name", "tutorial/gacha"}) faults.Add(path, Fault::Signature);
        for (auto path : {"gacha/top", "live/main"}) faults.Add(path, Fault::Status);
        // And once more when all of it is there, after the first song.
        game.server.onRequest = [&faults](auto& request) {
          if (request.path == "live/result")
            for (auto path : {"tutorial/download", "login/index", "sync/other"}) faults.Add(path, Fault::Status);
        };
      });
    },
    mishap);
  std::string said;
  for (auto line = game.GetLine(); !line.empty(); line = game.GetLine()) said += line + " / ";
  EXPECT_TRUE(said.contains("110 / has")) << said;
}

TEST_F(TutorialLoss, GoesOnHoweverUnlucky) {
  Luck luck;
  SCOPED_TRACE(testing::Message() << "POMORO_SEED=" << luck.seed);
  Mishap mishap(folder + "data/");
  int64_t now = 0, step = 0;
  std::map<int64_t, int> begins;                 // after how many operations on files a step does, when all goes well
  int starts = 1;                                // how many the game needs to be there again
  // From the last start to the next mishap, or to the end.
  auto play = [&](bool isFirst) {
    now += 60'000;
    Trial game([&] { Play(now); }, mishap);
    std::string said;
    for (auto line = game.GetLine(); !line.empty(); line = game.GetLine()) {
      if (said.empty()) starts = mishap.Count();
      said = line;
      if (!std::isdigit(line[0])) break;
      EXPECT_GE(std::stoll(line), step) << "what was done is done";
      step = std::stoll(line);
      if (isFirst) begins[step] = mishap.Count();
    }
    return said;
  };
  mishap.Spare();
  auto whole = play(true);
  ASSERT_TRUE(whole.starts_with("has")) << whole;
  begins[1000] = mishap.Count();

  while (luck.mishaps < luck.times / 5 && !HasFailure()) {
    std::filesystem::remove_all(folder + "data");
    step = begins.begin()->first;
    int inVain = 0;                              // starts in a row that said nothing: the next one gets further
    for (std::string said; !said.starts_with("has") && !HasFailure();) {
      // In each of the steps as often as in the others, however much they write; or a little later, so that it also goes on.
      auto from = std::prev(begins.upper_bound(step)),
           target = std::next(from, static_cast<int>(luck.random() % std::distance(from, std::prev(begins.end()))));
      auto within = [&](int count) { return static_cast<int>(luck.random() % static_cast<unsigned>(std::max(count, 1))); };
      int length = 2 * (std::next(target)->second - target->second) + 20;
      int at = luck.random() % 4 ? starts + target->second - from->second + within(length) : within(starts);
      mishap.Strike(at + 1 + 100 * inVain, luck.random() % 3 ? Mishap::Kill : Mishap::Half);
      said = play(false);
      inVain = said.empty() ? inVain + 1 : 0;
      if (mishap.HasStruck()) ++luck.mishaps;
      else EXPECT_EQ(said, whole);
    }
  }
}

}
