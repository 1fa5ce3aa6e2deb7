/*
 * Checks which episodes of an event are locked, new or read, which one is presented next, and how
 * the screens show it. The Episodes tests build a reply with Top and hand it to EpliveEpisodes,
 * which judges it against the scenario rows that the fixture provides. The last test sets the
 * player's progress on the server first, then taps through the screens and on to the song
 * selection.
 */
#include "events/live/episode/EpliveEpisodeData.h"
#include "foundation/Utility.h"
#include "server/Events.h"
#include "server/Stories.h"
#include "story/data/ScenarioRepository.h"
#include "tests/support/AtScreen.h"

struct Episodes : testing::Test {
  Episodes() {
    // Ids and borders run in different orders: 3 needs 300 points, 4 only 200. The last row has no
    // id.
    EpliveScenarioMaster::Provide({{.ScenarioId = 1}, {.ScenarioId = 2, .Border = 100}, {.ScenarioId = 3, .Border = 300},
      {.ScenarioId = 4, .Border = 200}, {.Border = 999}});
  }
  ~Episodes() override { MasterCache::Clear(); }
  static NetworkModel::ResEpliveTop Top(int64_t points, std::vector<int64_t> read, bool isOpening = true) {
    NetworkModel::ResEpliveTop top;
    top.eventInfo.emplace().endTime = Orrery::Common::Utility::GetUnixTime() + (isOpening ? 100 : -100);
    top.rankingInfo.emplace().eventPoint = NetworkModel::EventPointRankingNetworkModel{.totalPoint = points};
    top.userEventStatus.emplace().readScenarioIds = std::move(read);
    return top;
  }
};

TEST_F(Episodes, OpenWithPoints) {
  struct Case {
    int64_t points;
    std::vector<int64_t> read;
    bool isOpening;
    std::string states;                         // locked, new, read
  } cases[]{{150, {}, true, "nnll"}, {150, {1}, true, "rnll"}, {0, {}, true, "nlll"}, {0, {}, false, "llll"}, {250, {2}, false, "nrln"}};
  // The letters stand for the ids 1 to 4; the row without an id is left out. With 250 points and 2
  // read, the borders 0, 100, 300 and 200 give "nrln", even after the end. With 0 points the end
  // also shuts the border of 0.
  for (auto& [points, read, isOpening, states] : cases) {
    std::string found;
    for (auto& episode : EpliveEpisodes::Make(Top(points, read, isOpening))) found += episode->IsLock ? 'l' : episode->IsNew ? 'n' : 'r';
    EXPECT_EQ(found, states) << points;
  }
}

TEST_F(Episodes, StayOpenInTheNextRound) {
  ovo::ScenarioRepository::Instance().Update(3, 1 | 2);
  auto episodes = EpliveEpisodes::Make(Top(0, {3}));
  // Emptied before the checks, which therefore have to hold without it.
  ovo::ScenarioRepository::Instance().Clear();
  EXPECT_TRUE(episodes[1]->IsLock);
  EXPECT_TRUE(episodes[2]->IsRead());
}

TEST_F(Episodes, TheNextOneIsPresented) {
  EXPECT_EQ(EpliveEpisodes::Current(Top(0, {}))->ScenarioId, 1);
  // The border decides, not the id: 4 at 200 comes before 3 at 300, though 0 points open neither.
  EXPECT_EQ(EpliveEpisodes::Current(Top(0, {1, 2}))->ScenarioId, 4);
  EXPECT_EQ(EpliveEpisodes::Current(Top(0, {1, 2, 3, 4}))->ScenarioId, 0);
  // When all are read, the one with the highest border stays.
  EXPECT_EQ(EpliveEpisodes::Current(Top(0, {0, 1, 2, 3, 4}))->Border, 999);
  EpliveScenarioMaster::Provide({});
  EXPECT_FALSE(EpliveEpisodes::Current(Top(0, {})));
}

struct EpisodeLiveTest : AtScreen {};

TEST_F(EpisodeLiveTest, PointsOpenTheNextEpisode) {
  // The third episode needs 2000 points, so 600 leave the 1400 that the screen shows.
  server.players.Find(id)->Get<Server::Events>().progress[10] = {
    .nth = Server::RoundAt(Server::EventOf(OpenEventType::Eplive), time).nth, .points = 600, .stamina = 5};
  Open(Scene::EpliveTop);
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("1400pt"));
  Tap("Episodes", 2);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::EpliveEpisode));
  Tap("Episode#3");
  EXPECT_TRUE(Walks::Shows("2000ptで読めるようになります"));
  Tap("Episode#2");
  EXPECT_TRUE(Walks::Shows("くるくるすると、ごはんがもっとおいしいよぉ。"));
  Tap("Back", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::EpliveTop));

  // A song takes one recorder, also where it has another price.
  server.onReply = [](auto& request, Json& reply) {
    if (request.path != "live/main") return;
    auto answer = reply["liveStageMain"];
    reply.Set("liveStageMain", answer.Set("liveResourceInfoList", Json::Map{{"1", Json::Map{{"type", 1}, {"unit", 20}, {"rate", 3}}}}));
  };
  Tap("Live");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect) && Startup::IsInputFree(); }, 10))
    << testing::PrintToString(Walks::Texts());
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("×1")) << testing::PrintToString(Walks::Texts());
}
