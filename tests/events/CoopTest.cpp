/*
 * Runs the cooperative event's client code against a game server in the same process, or against
 * tables provided by the test. The fixture routes the network to that server and records request
 * paths and sent events, so a test can compare what went out with what the player saw. The tests
 * without it check pure models: the next marked reward, mission texts, points for each song, and
 * the stamp panel's memory. Tables and saved state are shared between tests, so each one provides
 * the rows it needs before it builds a model.
 */
#include "live/coop/CoopLiveErrorManager.h"
#include "events/core/track/PointRewards.h"
#include "events/multiplayer/coop/CoopliveMissionModel.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"
#include "events/multiplayer/stamp/StampSelectPanel.h"
#include "foundation/InputBlocker.h"
#include "foundation/Hooks.h"
#include "foundation/ScreenUtility.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "storage/SaveManager.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "ui/popups/DevuPopup.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

struct CoopTest : testing::Test, CardTables, Pictures {
  // The server counts its time in seconds and the engine in milliseconds, hence the division. The
  // base URL is set after the network, and before a test sends anything.
  CoopTest() : server({.now = [] { return Engine::Time::UtcMilliseconds() / 1000; }}) {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    server.onRequest = [this](auto& request) { paths.push_back(request.path); };
    Orrery::Network::ApiClient::Instance().SetBaseUrl("http://local/");
    Hooks::sendEvent = [this](std::string_view event, const Json& values) {
      events.push_back(std::string(event) + " " + values["ErrorCode"].Text());
    };
  }
  ~CoopTest() override {
    // The hook and the network outlive the fixture. The old hook would write into events after it
    // is gone, so one that does nothing takes its place.
    Hooks::sendEvent = [](auto, auto&) {};
    Network::Use(nullptr);
  }
  Server::GameServer server;
  std::vector<std::string> paths, events;
};

// Everything fails at once: the room is left once, the player is told once, and the way leads to the top.
TEST_F(CoopTest, AFailureIsToldOnce) {
  auto manager = Object::Create("Errors")->Add<CoopLiveErrorManager>();
  std::vector<Scene> moves;
  // A move that does not allow a retry is noted as Scene::None, so the single expected CoopLiveTop
  // also proves that CanRetry was set.
  manager->Initialize([&](Scene scene, auto parameter) { moves.push_back(parameter->CanRetry ? scene : Scene::None); });
  Session::Set(SessionKey::StampRoomName, "room");
  int finished = 0;
  // Both calls are made twice without a frame between them, so the second pair arrives while the
  // first is still under way.
  for (int i = 0; i < 2; ++i) {
    manager->CheckConnectRoomLeave([&] { ++finished; });
    Forget(manager->CheckShowErrorPopupAsync(Orrery::Network::Error(12, "")));
  }
  // The button is pressed only when a dialog is there and input is not blocked. Waiting goes on
  // until both the move and the end of leaving have come, since either may be first.
  EXPECT_TRUE(App::PlayUntil([&] {
    auto dialog = ObjectWorld::Find<DevuPopup>();
    if (dialog && !InputBlocker::Instance().IsBlocking())
      if (auto button = dialog->GetBelow<Button>()) button->Press();
    return !moves.empty() && finished;
  }));
  // The callback of the second leave is dropped and not called later, so the count stays at 1.
  EXPECT_EQ(finished, 1);
  EXPECT_THAT(paths, ElementsAre("cooplive/leave"));
  EXPECT_THAT(events, ElementsAre("CoopLiveError 12"));
  EXPECT_THAT(moves, ElementsAre(Scene::CoopLiveTop));
  EXPECT_FALSE(Session::HasKey(SessionKey::StampRoomName));
}

TEST(CoopRewards, TheNextOneIsAboveThePoints) {
  // Rewards 2 and 9 share the border 200, and the one given first is taken. Reward 1 at 100 is
  // nearer but not marked, so it is passed over.
  CooplivePointRewardMaster::Provide({{{.Border = 300, .RewardId = 3, .Marked = 1}}, {{.Border = 100, .RewardId = 1}},
    {{.Border = 200, .RewardId = 2, .Marked = 1}}, {{.Border = 200, .RewardId = 9, .Marked = 1}}});
  auto after = [](int64_t points) { return EventPointRewardMaster::GetNextMarkedReward(OpenEventType::CoopLive, points); };
  auto next = after(0);
  EXPECT_EQ(std::tuple(next->EventRewardData.RewardData.Id, next->Remain), std::tuple(2, 200));
  // The border has to lie above the points: with exactly 200, the next is 300.
  EXPECT_EQ(after(200)->EventRewardData.Border, 300);
  EXPECT_FALSE(after(300));
}

// The category decides what the two numbers mean. In 7 the first one names an icon, and an unknown
// one like 6 leaves that place empty. In 8 and 10 it names a grade: the best one stands alone, as
// PERFECT or S, and lower ones get 以上 behind them. Categories 11 and 12 fill in nothing, so their
// placeholders stay as they are.
TEST(CoopMissions, SayWhatTheyWant) {
  struct Case {
    int category, first, second;
    const char *text, *expected;
  };
  for (auto& item : {Case{1, 900, 0, "{0}点", "900点"}, {2, 900, 3, "{0}点を{1}人", "900点を3人"},
         {7, 3, 20, "{0}{1}回", "フリックアイコン20回"}, {7, 6, 20, "{0}{1}回", "20回"}, {8, 1, 5, "{0}を{1}", "PERFECTを5"},
         {8, 3, 5, "{0}を{1}", "GOOD以上を5"}, {8, 9, 5, "{0}を{1}", "8以上を5"}, {10, 4, 2, "{0}を{1}人", "Sを2人"},
         {10, 2, 2, "{0}を{1}人", "B以上を2人"}, {11, 1, 1, "{0}そのまま", "{0}そのまま"}, {12, 1, 1, "{0}", "{0}"}}) {
    CoopliveMissionMaster mission{.Category = item.category, .Param1 = item.first, .Param2 = item.second, .Description = item.text};
    EXPECT_EQ(mission.GetDescription(), item.expected);
  }
}

TEST(CoopMissions, EachSongCountsItsOwn) {
  LiveMusicMaster::Provide({{.MusicId = 1}, {.MusicId = 2}});
  // Missions 21 and 22 belong to song 2 and give 10 + 40 = 50 points. That reaches the border 50
  // of rank 2 but not the 51 of rank 3. Mission 31 names a song that is not in the music table,
  // and 99 has no row, so neither brings an entry. Song 1 is listed with zeros although nothing of
  // it was achieved.
  CoopliveMissionMaster::Provide(
    {{.CoopliveMissionId = 21, .MusicId = 2, .Point = 10}, {.CoopliveMissionId = 11, .MusicId = 1, .Point = 50},
      {.CoopliveMissionId = 22, .MusicId = 2, .Point = 40}, {.CoopliveMissionId = 31, .MusicId = 3, .Point = 1}});
  CoopliveMissionRankMaster::Provide({{.Rank = 1, .Border = 20}, {.Rank = 2, .Border = 50}, {.Rank = 3, .Border = 51}});
  std::vector<std::tuple<int, int, int, int, bool>> songs;
  for (auto& [id, song] : ovo::Event::Coop::CoopliveMissionModel({22, 21, 31, 99}).MissionMusicModelDictionary)
    songs.emplace_back(id, song.AchievedMissionCount, song.TotalMissionPoint, song.MissionBorderRank, song.IsComplete);
  EXPECT_THAT(songs, ElementsAre(std::tuple(2, 2, 50, 2, true), std::tuple(1, 0, 0, 0, false)));
}

// Tabs and their pages, and what was used last, are there again the next time.
TEST(StampPanel, RemembersWhereThePlayerWas) {
  SaveManager::Open("");
  std::vector<StampMaster> stamps;
  for (int id = 1; id <= 10; ++id) stamps.push_back({.StampId = id, .Category = id <= 5 ? 1 : 2});
  StampMaster::Provide(std::move(stamps));
  {
    // Two buttons a page make three pages of the first category's five stamps. A step back from
    // the first page goes round to the last, where only stamp 5 is left and the second button has
    // nothing. This panel ends with its block, so the next one can only know what was kept outside
    // of it.
    StampSelectPanelViewModel panel(2);
    EXPECT_EQ(panel.MaxPageNum(), 3);
    panel.MovePage(-1);
    EXPECT_EQ(panel.GetStampMasterByButtonIndex(0)->StampId, 5);
    EXPECT_FALSE(panel.GetStampMasterByButtonIndex(1));
    // Stamp 3 is used twice and moves to the front instead of standing there twice. That makes
    // nine different stamps, and the oldest, 1, falls out.
    for (int id : {1, 2, 3, 4, 5, 6, 7, 8, 9, 3}) panel.UpdateStampHistory(id);
  }
  StampSelectPanelViewModel panel(8);
  EXPECT_EQ(panel.SelectedPageIndex(), 0);                   // there are fewer pages now
  panel.UpdateCategory(static_cast<int>(StampTabCategory::History));
  std::vector<int> used;
  for (int i = 0; i < 8; ++i) used.push_back(panel.GetStampMasterByButtonIndex(i)->StampId);
  EXPECT_THAT(used, ElementsAre(3, 9, 8, 7, 6, 5, 4, 2));
  // The history fills just one page of eight, so turning it leads back to the same page.
  panel.MovePage(1);
  EXPECT_EQ(panel.SelectedPageIndex(), 0);
}

TEST_F(CoopTest, StampsTurnAsFarInAnyWindow) {
  std::vector<StampMaster> stamps;
  for (int id = 1; id <= 30; ++id) stamps.push_back({.StampId = id, .Category = 1});
  StampMaster::Provide(std::move(stamps));
  auto panel = Layouts::Create<StampSelectPanel>("Stamp/Panel");
  panel->Initialize();
  // A drag of 20 turns one page and one of 10 turns none, in the large window as in the small. One
  // turn in each leads from page 1 to page 3.
  for (PixelSize window : {PixelSize{2272, 1280}, {1136, 640}}) {
    ScreenUtility::Use(ScreenModel(window));
    panel->OnDragEnd({.press = {20, 0}});
    panel->OnDragEnd({.press = {10, 0}});
  }
  EXPECT_EQ(panel->Host().FindBelow("Current")->Get<Text>()->GetText(), "3");
}
