// The last screen before a live, as it stands again after one.
#include "tests/support/AtScreen.h"
#include "tests/support/SmallWorld.h"
#include "cards/CardMaster.h"
#include "cards/EventIdolMasters.h"
#include "device/options/OptionManager.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/select/LiveStageConnectEvent.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/messages/LiveStart.h"
#include "startup/LoginUseCase.h"
#include "storage/LocalPath.h"

using namespace NetworkModel;

// Tries the screen on which a unit is chosen for a live: its appeal, its recommendations, its
// hints and what a live costs. ChooseUnit keeps a chart and a guest as the live choice and then
// loads the scene, which is given no parameter of its own. Go loads any scene anew and waits until
// it takes input. The tests change the player on the server before opening a scene, and compare
// what the screen shows with what the server holds afterwards.
struct UnitSelectTest : AtScreen {
  void Go(Scene scene, SceneParameter parameter = {}) {
    SceneManager::Instance().LoadScene(scene, std::move(parameter), {.forceReload = true});
    // A failure here only leaves Go, so callers wrap it in ASSERT_NO_FATAL_FAILURE to stop as
    // well. Input has to be free too, as taps follow.
    ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 10));
    App::Play(1);
  }
  void ChooseUnit() {
    LiveChoice{.Chart = Chart::Create(song), .Guest = GuestProfileNetworkModel()}.Keep();
    Go(Scene::LiveStageUnitSelect);
  }
  static std::string Appeal() { return ObjectWorld::FindObject("Atk")->Get<Text>()->GetText(); }
  static constexpr int64_t song = 1101;
};

TEST_F(UnitSelectTest, WhatIdolsGainInALiveCountsAtOnce) {
  // Each idol stands one point below the sum named for level 2, so even a single point gained in
  // the live tips her over it.
  for (auto& [character, idol] : server.players.Find(id)->Get<Server::Idols>().list)
    idol.auraPoint = AuraPersonalLevelMaster::GetByLevelAndCharacterId(2, character)->AccumulateExp() - 1;
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  auto before = Appeal();

  // The live is started and ended by messages alone, without playing it. The result has to carry
  // the playId that the start gave out.
  auto start = Ask<ResLiveStageStart>({.chartId = song, .unitId = 1});
  auto result =
    std::make_shared<LiveResultLoadParameter>(LiveStagePlayResultModel(LiveStage::ScoreModel(1, 2), LiveStage::ComboModel({}, 1), {}), 100);
  result->SetLiveResultResponse(Ask<ResLiveResult>({.play = start.playId, .result = 1}));
  // No stage has run before the result scene, so what was played is noted here by hand.
  LiveStagePlayStatus::Record(song, {}, 0, LivePlayMode::Normal, ConsumeResourceType::Charisma, LiveSituation::Normal);
  ASSERT_NO_FATAL_FAILURE(Go(Scene::LiveResult, result));
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  auto after = Appeal();
  EXPECT_NE(after, before);

  ClearStores();                                 // as a restart does
  Forget(LoginUseCase::LoginAsync(LoginType::NormalUser));
  ASSERT_TRUE(App::PlayUntil([] { return Startup::IsInputFree(); }));
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  // After a new login everything comes from the server. The same appeal shows that the device had
  // counted the gain as the server did.
  EXPECT_EQ(Appeal(), after);
}

// The event of the episodes is kind to three of the third unit, and to two of each other one.
TEST_F(UnitSelectTest, AnEventHasItsOwnBestUnit) {
  // Makes the first two units strong, so that the third can't be recommended for strength but for
  // the event's bonus.
  for (auto& card : server.players.Find(id)->Get<Server::Cards>().owned)
    if (CardMaster::GetByPK(card.cardId)->CharacterId == 2) card.level = 60;   // she is in the first two
  ASSERT_NO_FATAL_FAILURE(Open(Scene::EpliveTop));
  Files::Write(OvoSystem::Resource::LocalPath::Instance().MasterDir() + EpliveBonusCharacterMaster::fileName(), "-");  // it is there
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  auto chosen = [] { return LiveChoice::Now().Unit.userUnitId; };
  Tap("Recommend", 1);
  Shot("recommended");
  Tap("ForEvent", 1);
  // The third unit has three idols with a bonus, the others two, and that outweighs the levels.
  EXPECT_EQ(chosen(), 3);
  Tap("Recommend", 1);
  Tap("ForSong", 1);
  EXPECT_NE(chosen(), 3);
  // Choosing also closes the popup.
  EXPECT_FALSE(Walks::Has("ForSong"));
}

TEST_F(UnitSelectTest, WhoHasEmptiedHerUnitsIsToldWhatToDo) {
  // The units stay, but without a single card in them.
  for (auto& unit : server.players.Find(id)->Get<Server::Units>().units) unit.unitCardList.clear();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  auto isTold = [] { return Walks::Shows("えんぴつのボタン"); };
  EXPECT_TRUE(isTold());
  for (auto button : {"Recommend", "Start"}) {
    // Three seconds let the hint go away, so that each button has to bring it up by itself.
    App::Play(3);
    EXPECT_FALSE(isTold());
    Tap(button, 1);
    EXPECT_TRUE(isTold()) << button;
  }
}

// The song's files are looked at first.
TEST_F(UnitSelectTest, WhoLeavesBeforeTheSongPaysNothing) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  // Puts the song's files where the game keeps them, so that there is something to look at before
  // the live.
  for (auto& [name, file] : SmallWorld(tables, directory + "/content/").files)
    Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() + name, file);
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  auto charisma = State<UserStatus>().charisma;
  // Pressed directly, since Tap would let time pass afterwards and the live might begin before she
  // leaves.
  Walks::Find("Start").Get<Button>()->Press();
  ASSERT_NO_FATAL_FAILURE(Go(Scene::Home));
  // Compared on the server, where a payment would show.
  EXPECT_EQ(State<UserStatus>().charisma, charisma);
}

TEST_F(UnitSelectTest, ItsOptionsLeaveReplaysOut) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  ASSERT_NO_FATAL_FAILURE(ChooseUnit());
  Tap("Option", 2);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Option));
  auto& tabs = ObjectWorld::Find<TabListMenu>()->Nodes;
  // Five tabs are left. The one for replays still has its place in the list, so the index by
  // category holds, but it is inactive.
  EXPECT_EQ(std::ranges::count_if(tabs, [](auto& tab) { return tab->Host().IsActive(); }), 5);
  EXPECT_FALSE(tabs[static_cast<size_t>(OptionCategory::LiveStageReplay)]->Host().IsActive());
}

// Makes two members of the base class public, so that a test can put in the gauge and read the
// costs that were worked out.
class PricedConnect : public LiveStageConnectEvent {
  COMPONENT(PricedConnect, LiveStageConnectEvent)
  RECORD_END
public:
  using LiveStageConnectEvent::charismaGauge;
  using LiveStageConnectEvent::resourceConfig;
};

// Even LEGEND that is not free yet can be boosted there, and an episode's live always takes one recorder.
TEST_F(UnitSelectTest, LivesOfEventsCostWhatTheEventSays) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  struct {
    OpenEventType event;
    ChartCategory category;
    int64_t cost;
  } lives[]{{OpenEventType::Galalive, ChartCategory::GalaliveEventSong, 7}, {OpenEventType::Eplive, ChartCategory::Normal, 1}};
  for (auto& live : lives) {
    auto connect = Object::Create("Connect")->Add<PricedConnect>();
    // The gauge has to be there before Initialize runs.
    connect->charismaGauge = Layouts::Create<ovo::Component::CharismaGauge>("Player/CharismaGauge");
    connect->Initialize({.Chart = Chart::Create(ChartUtility::CreateChartId(1, Difficulty::Legend, live.category)),
                          .Price = LiveResourceInfoModel({.type = 2, .unit = 7, .rate = 3})},
      std::make_shared<ovo::Event::EventModel>(EventInfo{.eventType = static_cast<int32_t>(live.event)}));
    EXPECT_EQ(connect->resourceConfig.ConsumeNum, live.cost);
    // The highest rate comes from the price in both cases, even where its unit doesn't count.
    EXPECT_EQ(connect->resourceConfig.MaxConsumeRate(), 3);
  }
}
