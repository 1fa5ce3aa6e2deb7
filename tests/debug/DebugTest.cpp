// The developers' tools: they work, and a game that was built without them has no way there.
#include "tests/support/AtScreen.h"
#include "debug/AutoPlayInput.h"
#include "debug/DebugPanel.h"
#include "debug/VirtualScenes.h"
#include "engine/files/Files.h"
#include "gacha/GachaResultModel.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "storage/Session.h"
#include "storage/crypt/Manager.h"
#include "world/charts/ChartWriter.h"
#include "world/charts/Charts.h"
#include <filesystem>
#include <set>

// Looks for the names of the tools in the bytes of the built programs, which lie in the same
// folder as this test. Finding that folder through /proc ties the test to Linux.
TEST(NormalGame, HasNoWayToTheTools) {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  // Compares by length and not as a C string, because a program is full of zero bytes. A file that
  // cannot be opened also gives false.
  auto knows = [&](const char* file, std::string_view name) {
    auto program = Engine::Files::Map((folder / file).string());
    return program && std::string_view(reinterpret_cast<const char*>(program->View().data()), program->View().size()).contains(name);
  };
  // Two checks that must succeed come first: the search does find a name where the tools are built
  // in, and the game's file can be read. Without them, the refusals below would prove little.
  EXPECT_TRUE(knows("test-debug", "DebugPanel"));
  ASSERT_TRUE(knows("pomoro", "pomoro"));
  for (auto file : {"pomoro", "libeverything.so"})
    for (auto name : {"DebugPanel", "DebugAutoPlayInput", "VirtualScene", "NormalVirtual"})
      EXPECT_FALSE(knows(file, name)) << file << " has " << name;
}

struct DebugTools : AtScreen {
  // Both switches are static and would otherwise stay on for the tests that follow.
  ~DebugTools() override { DebugPanel::AutoPlay = DebugPanel::AutoPlayRandom = false; }
  // A failed ASSERT leaves only this function, so the tests call it inside ASSERT_NO_FATAL_FAILURE
  // to stop as well.
  void OpenPanel() {
    Open(Scene::Home);
    Tap("DebugPanel/Open");
    ASSERT_TRUE(DebugPanel::Instance().IsOpen());
  }
};

TEST_F(DebugTools, ShowAllPagesAndLeadToAnyScreen) {
  ASSERT_NO_FATAL_FAILURE(OpenPanel());
  // The page with the basic items comes last on purpose of what follows: the dropdown and the
  // button that leads to another screen are on it.
  for (auto [tab, shows] : {std::pair("テストプレイ", "ランダム"), {"ログ", "レスポンス"}, {"データ管理", "リソース"},
         {"その他", "ムービー"}, {"基本項目", "画面移動"}}) {
    Tap("\"" + std::string(tab) + "\"");
    EXPECT_TRUE(Walks::Shows(shows)) << tab;
    Shot("debug-" + std::string(tab));
  }
  auto scene = ObjectWorld::Find<DebugDropdown>();
  // The ids of the options are the numbers of the Scene enum.
  DropdownExtension::SetSelectedOptionId(*scene, static_cast<int>(Scene::Item));
  Tap("\"移動\"", 3);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Item));
  EXPECT_FALSE(DebugPanel::Instance().IsOpen());

  // Out of sight, the button still does its work.
  auto& button = Walks::Find("DebugPanel/Open");
  // Taken while the button can still be found; once it is hidden, looking it up by name no longer
  // works.
  auto at = Pointer::ToPixel(button.ToWorld({20, 0, 0}), &button);
  DebugPanel::Instance().ToggleHideDebugButton();
  EXPECT_FALSE(Walks::Has("DebugPanel/Open"));
  // The finger goes straight to the window for the same reason. Time has to pass between down and
  // up, or the two would fall into one frame.
  program.GetWindow().Fingers().Down(1, at);
  App::Play(0.1);
  program.GetWindow().Fingers().Up(1, at);
  App::Play(0.1);
  EXPECT_TRUE(DebugPanel::Instance().IsOpen());
  EXPECT_EQ(Walks::Find("Note").Get<Text>()->GetText(), "Item");           // where the tutorial's step would run
}

TEST_F(DebugTools, ShowAListThatNoScreenLeadsTo) {
  ASSERT_NO_FATAL_FAILURE(OpenPanel());
  Tap("\"その他\"");
  Tap("\"一覧\"", 2);
  for (auto text : {"ソーダ水", "Lv.57", "48,000"}) EXPECT_TRUE(Walks::Shows(text)) << text;
  Shot("debug-attacks");
}

TEST_F(DebugTools, FreeAPlayerWhoIsStuck) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  InputBlocker::Instance().Block(3);
  App::Play(0.1);
  // The button answers although input is blocked. This tap is spent on lifting the block, so the
  // panel stays closed.
  Tap("DebugPanel/Open");
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  EXPECT_FALSE(DebugPanel::Instance().IsOpen());
}

// Hands the result out through the reference, so the caller's variable has to live until the task
// is done.
static Task<> PassAsync(Scene scene, std::optional<SceneParameter>& parameter) { parameter = co_await Simulation::PassThroughAsync(scene); }

TEST_F(DebugTools, PassThroughALiveWithoutAScreen) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  auto song = World::MakeCharts("world").front();
  using namespace Orrery::Crypt;
  // The charts have to lie in the resource folder, encrypted and under their usual names, before
  // the pass begins. Every difficulty of the song is written, so it does not matter which one is
  // played.
  Files::MakeDirectory(OvoSystem::Resource::LocalPath::Instance().ResourceDir());
  for (auto& chart : song.charts)
    Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() +
        ChartInformation::GetChartFileName(
          LiveMusicMaster::GetByPK(song.id)->MusicIdStr(), static_cast<int>(chart.difficulty), ChartFileType::Normal),
      *Manager::Encrypt(World::WriteChart(chart.chart), false, EncVersion::Ver1));
  std::optional<SceneParameter> parameter;
  auto passing = PassAsync(Scene::LiveResult, parameter);
  ASSERT_TRUE(App::PlayUntil([&] { return passing.IsDone(); }, 60));
  // If the pass ended without a parameter, this gives null and the check below fails, where
  // value() would throw.
  auto result = std::dynamic_pointer_cast<LiveResultLoadParameter>(parameter.value_or(nullptr));
  ASSERT_TRUE(result);
  EXPECT_EQ(result->PlayResultModel.Rank, ScoreRank::S);
  EXPECT_TRUE(result->Result.reward);
}

TEST_F(DebugTools, OpenTheAwardsOfTheEventThatIsHeld) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  std::optional<SceneParameter> parameter;
  auto passing = PassAsync(Scene::EventAward, parameter);
  ASSERT_TRUE(App::PlayUntil([&] { return passing.IsDone(); }, 60));
  ASSERT_TRUE(parameter);
  // The parameter is tried out as well: the screen has to open with it.
  SceneManager::Instance().LoadScene(Scene::EventAward, *parameter);
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::EventAward); }, 10));
}

// Makes StartAsync() public, so that a test can start the connection itself without going through
// a screen.
class StagelessConnect : public LiveStageConnectNormalVirtual {
  COMPONENT(StagelessConnect, LiveStageConnectNormalVirtual)
  RECORD_END
public:
  using LiveStageConnectNormalVirtual::StartAsync;
};

TEST_F(DebugTools, PayWithoutAStageAndOldChartsCostNothing) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  auto chart = NetworkModel::Chart::Create(ChartUtility::CreateChartId(2, Difficulty::Easy, ChartCategory::Normal));
  auto connect = Object::Create("Connect")->Add<StagelessConnect>();
  connect->ConsumeRate = 2;
  NetworkModel::UserUnitNetworkModel unit;
  unit.userUnitId = State<Server::Units>().units.front().userUnitId;
  auto charisma = [&] { return State<NetworkModel::UserStatus>().charisma; };
  // A rate of 2 costs 20 here. The sum is fixed once, before the loop: the normal round pays it,
  // and the legacy round after it must leave it unchanged.
  auto left = charisma() - 20;
  for (bool isLegacy : {false, true}) {
    chart.WantsLegacy = isLegacy;
    connect->Initialize({.Chart = chart, .Unit = unit});         // nobody is in it: what follows is the way behind the refusal
    // Nobody waits for the task; it gets on while time is played below.
    Forget(connect->StartAsync());
    App::Play(1);
    auto status = LiveStagePlayStatus::Instance();
    ASSERT_TRUE(status);
    EXPECT_EQ(status->Situation, isLegacy ? LiveSituation::Legacy : LiveSituation::Normal);
    // A normal live is known to the server and has an id; a legacy one keeps 0.
    EXPECT_EQ(status->PlayId != 0, !isLegacy);
    EXPECT_EQ(charisma(), left);
    EXPECT_FALSE(SceneManager::Instance().IsCurrentScene(Scene::LiveStage));
  }
}

TEST_F(DebugTools, DrawWithoutTheScreenAndLeadToTheShow) {
  // Begins on a screen that has nothing to do with drawing, to show that the draw needs none of
  // its own.
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  GachaVirtualScene scene;
  auto simulation = scene.SimulateAsync({});
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::ZenithAudition); }, 60));
  // The eleven cards travel in the load parameter, where the next scene finds them.
  EXPECT_EQ(SceneManager::Instance().LoadParameter<ovo::Gacha::GachaResultLoadParameter>()->ResultModel->GetCards.size(), 11u);
}

// Aliases are followed to the end of the chain: Home leads to Shop and from there to Item. A scene
// without an alias stands for itself, and Gacha and Present, which point at each other, end in an
// exception and not in an endless loop.
TEST(DebugStarter, FollowsAliases) {
  DebugStarterSetting setting{
    .settings = {}, .sceneAlias = {{"Home", "Shop"}, {"Shop", "Item"}, {"Gacha", "Present"}, {"Present", "Gacha"}}};
  EXPECT_EQ(setting.GetTargetScene(Scene::Home), Scene::Item);
  EXPECT_EQ(setting.GetTargetScene(Scene::Friend), Scene::Friend);
  EXPECT_THROW(setting.GetTargetScene(Scene::Gacha), std::runtime_error);
}
