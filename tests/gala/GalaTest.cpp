// The two galas as a player takes part in them.
#include "tests/support/AtScreen.h"
#include "device/pages/WebView.h"
#include "events/core/EventDataStore.h"
#include "events/live/gala/SynchroGauge.h"
#include "foundation/text/NumberExtension.h"
#include "live/select/EventBoost.h"
#include "player/Player.h"
#include "server/Events.h"
#include "server/People.h"
#include "server/Songs.h"

using namespace NetworkModel;

// Checks the gauge's arithmetic on plain values, then plays the galas on the screen against the
// test's own server. The gauge tests need no scene: they build a Bar or a SynchroGaugeModel and
// read it. The GalaTest cases let Enter prepare the player on the server and open a scene, then
// tap and read texts. Sing asks the server directly, so it can fill the gauge before a screen is
// opened.
TEST(SynchroGaugeTest, EveryHundredPercentHaveTheirOwnColour) {
  using Bar = SynchroGaugeBase::Bar;
  // The width grows within one hundred and starts again with the next: 50 is half of 239.3, and
  // 199 is phase 1 with 99% of it, 236.907. At 200 the bar stays in phase 1 and full instead of
  // starting an empty third one, and a negative rate counts as 0.
  struct {
    int64_t rate;
    size_t phase;
    float width;
  } cases[]{{-5, 0, 0}, {0, 0, 0}, {50, 0, 119.65f}, {100, 1, 0}, {199, 1, 236.907f}, {200, 1, 239.3f}, {100000, 1, 239.3f}};
  for (auto& [rate, phase, width] : cases) {
    auto bar = Bar::Of(rate, 3);
    EXPECT_EQ(bar.Phase, phase) << rate;
    EXPECT_NEAR(bar.Width, width, 0.01f) << rate;
  }
  // With 0 as the second argument the phase stays 0, however high the rate.
  EXPECT_EQ(Bar::Of(300, 0).Phase, 0u);
}

TEST(SynchroGaugeTest, ThereIsMoreOnlyAtThePeak) {
  SynchroInfo info{.current = 99, .threshold = 100, .remains = 3, .maxRemains = 5};
  info.bonusInfo = SynchroBonusInfo{.eventPoint = 20000};
  // One below the threshold the 20000 of the bonus does not count yet; 10000 is the plain scale.
  // The macaron scale keeps it even at the peak, as bonusInfo names no value for it.
  EXPECT_EQ(SynchroGaugeModel(info).EventPointBonusScale(), 10000);
  info.current = 100;
  SynchroGaugeModel model(info);
  EXPECT_EQ(model.EventPointBonusScale(), 20000);
  EXPECT_EQ(model.MacaronBonusScale(), 10000);
  EXPECT_FALSE(model.CanExtend());
  EXPECT_EQ(model.RemainExtendCount(), -1);

  // Of 3 extensions 1 has been used, so 2 remain; without extendInfo the count above was -1.
  info.extendInfo.emplace().extendPrice = 50;
  info.extendInfo->availableExtend = 3;
  info.extendInfo->extendedCount = 1;
  info.remains = 4;
  model.UpdateSynchroInfo(info);
  EXPECT_EQ(model.RemainExtendCount(), 2);
  EXPECT_EQ(model.RemainMaxModeCount, 4);
  // remains is still 4, but without extendInfo the model reports 0.
  info.extendInfo.reset();
  model.UpdateSynchroInfo(info);
  EXPECT_EQ(model.RemainMaxModeCount, 0);
}

TEST(SynchroGaugeTest, ALiveCanFillIt) {
  // current is the value after the live. 95 - 10 = 85 lies below the threshold of 90, so this live
  // filled the gauge; 95 - 3 = 92 was already past it; 89 has not reached it.
  struct {
    int current, changed;
    bool isMax, isNow;
    int points;
  } table[]{{95, 10, true, true, 12000}, {95, 3, true, false, 12000}, {89, 10, false, false, 10000}};
  for (auto& row : table) {
    SynchroInfo info;
    info.current = row.current;
    info.changed = row.changed;
    info.threshold = 90;
    info.bonusInfo.emplace().eventPoint = 12000;
    SynchroGaugeModel model(info);
    EXPECT_EQ(std::tuple(model.IsMax(), model.HasBecameMaxNow(), model.EventPointBonusScale(), model.MacaronBonusScale()),
      std::tuple(row.isMax, row.isNow, row.points, 10000))
      << row.current;
  }
}

struct GalaTest : AtScreen {
  // The order matters: the server must know the event and the purse before UpdateEventData asks
  // anew, and the scene is opened on what that brought. The 5000 money is what the medley test
  // counts from.
  void Enter(OpenEventType event, Scene top) {
    server.players.Find(id)->Get<Server::Events>().shown = static_cast<int64_t>(event);
    server.players.Find(id)->Get<UserStatus>().freeCoin = 500;
    server.players.Find(id)->Get<UserStatus>().money = 5000;
    EventDataStore::Instance().UpdateEventData({}, {.forceUpdate = true});      // the game has just been started
    ASSERT_NO_FATAL_FAILURE(Open(top));
    App::Play(1.5);
  }
  // Plays a live without its scenes: the start returns a playId, and the result must carry the
  // same one. The notes 60 + 40 make up the 100 of totalNotes and of the combo.
  void Sing(int32_t rate) {
    auto play = Ask<ResGalaliveStart>({.chartId = ChartUtility::CreateChartId(1, Difficulty::Easy, ChartCategory::GalaliveEventSong),
                                        .guestUserId = Server::Neighbours()[0].id,
                                        .unitId = State<Server::Units>().units.front().userUnitId,
                                        .cpConsumeRate = rate,
                                        .eventType = static_cast<int32_t>(OpenEventType::Galalive)})
                  .playId;
    Ask<ResLiveResult>({.play = play, .result = 1, .score = 60'000, .combo = 100, .notes = {60, 40, 0, 0, 0}, .totalNotes = 100});
  }
  // Waits for free input as well as for the scene, since the tests tap right afterwards.
  static void Arrive(Scene scene) {
    ASSERT_TRUE(App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 10))
      << testing::PrintToString(Walks::Texts());
    App::Play(1.5);
  }
};

TEST_F(GalaTest, WhoComesForTheFirstTimeCanTryItsSongs) {
  Enter(OpenEventType::Galalive, Scene::GalaliveTop);
  EXPECT_TRUE(Walks::Shows("×　60"));
  Tap("OK");
  EXPECT_TRUE(Walks::Shows("60"));
  // What its menu and the balloon lead to are pages that the server has.
  std::map<std::string, int> pages;
  server.onRequest = [&](const Server::Request& request) { ++pages[request.path]; };
  for (auto [button, page, heading] : {std::tuple{"Campaign", "webview/campaign/gala", "ガラ・ナイト応援キャンペーン"},
         {"Menu/Music", "webview/event/songs", "ガラ・ナイトの曲"}, {"Menu/Vote", "webview/event/vote", "次のガラの主役は？"}}) {
    Tap(button, 1.5);
    EXPECT_EQ(pages[page], 1) << page;
    EXPECT_TRUE(Walks::Shows(heading)) << page;
    // The page is closed before the next round, whose button lies on the screen beneath.
    ObjectWorld::Find<FullSizeWebViewPopup>()->Hide();
    App::Play(1);
  }
  Tap("Start");
  Arrive(Scene::SongSelect);
  Tap("EventTop");
  Arrive(Scene::GalaliveTop);
  Tap("Start");
  Arrive(Scene::SongSelect);
  // Its songs fill the gauge, ordinary ones do not.
  EXPECT_TRUE(Walks::Shows("シンクロ"));
  Tap("Category#1");
  EXPECT_FALSE(Walks::Shows("シンクロ"));
  Tap("Category#3");
  EXPECT_TRUE(Walks::Shows("シンクロ"));
  EXPECT_TRUE(Walks::Shows("新曲"));
  // What the gauge says is worth knowing until the live begins.
  Tap("Decide");
  Tap("Guest#1");
  Arrive(Scene::LiveStageUnitSelect);
  EXPECT_TRUE(Walks::Shows("シンクロ"));
  EXPECT_TRUE(Walks::Shows("マカロン 30"));
  App::End();

  // The same player comes again after the restart, so the server has to remember that the first
  // visit is over.
  Enter(OpenEventType::Galalive, Scene::GalaliveTop);
  EXPECT_FALSE(Walks::Shows("×　60"));
}

TEST_F(GalaTest, ThePeakIsLongerForCoins) {
  // Sung before Enter, so that the top scene opens with a full gauge: the rates 3 and 2 together
  // bring it to 100%.
  Sing(3);
  Sing(2);
  Enter(OpenEventType::Galalive, Scene::GalaliveTop);
  Tap("OK");
  EXPECT_TRUE(Walks::Shows("100%"));
  Tap("Extend");
  // A reference into the server's own data: it shows the price being taken there, 300 - 50 = 250,
  // while Player::Instance() below shows that the answer reached the client too.
  auto& status = server.players.Find(id)->Get<UserStatus>();
  status.coin = status.freeCoin = 300;          // the others were spent elsewhere
  Tap("Yes", 2);
  EXPECT_TRUE(Walks::Shows("300"));
  EXPECT_EQ(status.freeCoin, 250);
  EXPECT_EQ(Player::Instance().UserStatus.freeCoin, 250);
}

TEST_F(GalaTest, AnotherMedleyCostsMoney) {
  Enter(OpenEventType::Galamedley, Scene::GalamedleyTop);
  Tap("OK");
  Tap("Side/Medley");
  Arrive(Scene::SongSelect);
  Tap("OtherMedley");
  Tap("はい", 2);
  // 5000 from Enter less 1000 for this change; the screen then names 2,000.
  EXPECT_EQ(Player::Instance().UserStatus.money, 4000);
  EXPECT_TRUE(Walks::Shows("2,000マネー"));
}

// Only its event songs do; the choice for those stays as it was.
TEST_F(GalaTest, ItsMedleysTakeNoPenlight) {
  Enter(OpenEventType::Galamedley, Scene::GalamedleyTop);
  ItemIDExtension::SaveItemUseNum(ItemID::GalamedleyPointBoost, 3);
  // The event songs come first and save 3. The medley then shows 0 and is saved as well, which
  // must not overwrite the 3 that the last line reads.
  for (auto category : {ChartCategory::GalamedleyEventSong, ChartCategory::NormalMedley}) {
    bool isUsed = category == ChartCategory::GalamedleyEventSong;
    auto popup = Layouts::Create<EventBoostSelectPopup>("Popup/EventBoostSelect");
    popup->SetData({.Kind = *EventLiveKind::Find(OpenEventType::Galamedley, category), .ItemLimit = 5}, {});
    EXPECT_EQ(popup->ItemUseNum(), isUsed ? 3 : 0);
    EXPECT_EQ(Walks::Shows("このライブでは使えません"), !isUsed);
    popup->SaveValue(true);
    // Destroyed before the next round, or its texts could be found there by Shows.
    popup->Host().Destroy();
  }
  EXPECT_EQ(ItemIDExtension::GetItemUseNum(ItemID::GalamedleyPointBoost, 0), 3);
}
