/*
 * Plays whole lives in a room, with the game's server running in the same process behind a local
 * network. Enter starts the scene and waits for its manager; then fingers perform the song, while
 * the requests the server hears are noted and compared with the expected order. The last test
 * leaves server and scene away and feeds the synchro gauge by hand. The network, the ApiClient and
 * the direct start are shared by the whole process, so the fixture has to put them back.
 */
#include "OneSong.h"
#include "engine/Walk.h"
#include "live/coop/LiveStageCoopLiveManager.h"
#include "live/scene/DirectLive.h"
#include "live/scene/LiveStageManager.h"
#include "live/stage/AutoPlayer.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "server/Rooms.h"
#include "ui/popups/DevuPopup.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using Orrery::Network::ApiClient;

// A room of the server's plays the one song of this device.
struct CoopStageTest : testing::Test, OneSong {
  // The server gets the device's own clock, cut from milliseconds to seconds, so a room's
  // beginning can be compared with the time here. The network has to be in use before the scene
  // sends its first request.
  CoopStageTest()
    : server({.now = [] { return Engine::Time::UtcMilliseconds() / 1000; }}), network(std::make_shared<Server::LocalNetwork>(server)) {
    Engine::Network::Use(network);
    WriteMusic();
    LiveMusicContentsMaster::Provide({{.Category = static_cast<int32_t>(ChartCategory::CoopLive), .MusicId = musicId, .Difficulty = 3},
      {.Category = static_cast<int32_t>(ChartCategory::Vslive), .MusicId = musicId, .Difficulty = 3}});
    // The tests aim at these seconds of the song: the zone runs from 2 to 9, the stars fall from
    // 12 on.
    CoopliveSynchroZoneMaster::Provide({{.MusicId = musicId, .ZoneStartTime = 2, .ZoneEndTime = 9, .MeteorsTimeStartTime = 12}});
    CoopliveMissionMaster::Provide(
      {{.CoopliveMissionId = 1, .MusicId = musicId, .Category = 1, .Param1 = 1, .Point = 50, .Description = "合わせて{0}点"},
        {.CoopliveMissionId = 2, .MusicId = musicId, .Category = 11, .Point = 70, .Description = "シンクロ"}});
    // Both missions together bring 50 + 70 = 120 points, which lies between the borders 100 and
    // 1000.
    CoopliveMissionRankMaster::Provide({{.Rank = 0, .Border = 0}, {.Rank = 1, .Border = 100}, {.Rank = 2, .Border = 1000}});
    auto& player = server.players.Create();
    // The uuid has to equal the one given to the ApiClient below, by which the server can find the
    // account.
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    server.onRequest = [this](auto& request) {
      // The same path several times in a row is noted once. Status and waiting are asked for again
      // and again, and the expected lists must not depend on how often.
      if (paths.empty() || paths.back() != request.path) paths.push_back(request.path);
    };
    ApiClient::Instance().SetBaseUrl("http://local/");
    ApiClient::Instance().SetUUID("secret");
    ApiClient::Instance().SetUserId(player.id);
    player.Get<NetworkModel::UserStatus>().charisma = 100;
    rooms = &player.Get<Server::Rooms>();
    room = &rooms->together;
  }
  // Starts the live without awaiting its task and plays frames until the scene's manager exists.
  // Only a cooperative live fills the member manager; after entering a live against others it
  // stays empty.
  void Enter(LiveSituation situation) {
    Forget(DirectLive::StartInRoomAsync(situation, musicId, 3));
    EXPECT_TRUE(App::PlayUntil([&] {
      return situation == LiveSituation::Vslive ? bool(ObjectWorld::Find<LiveStageManager>())
                                                : bool(manager = ObjectWorld::Find<LiveStageCoopLiveManager>());
    }));
    LiveStageManager::direct.back = [] {};
  }
  // These settings outlive the fixture, so the next test would meet them. The network is taken out
  // of use here, before the members, and the server with them, are destroyed.
  ~CoopStageTest() override {
    LiveStageManager::direct = {};
    ApiClient::Instance().SetUserId(-1);
    ApiClient::Instance().RemoveUUID();
    Engine::Network::Use(nullptr);
  }
  // Declared before the network, which is built on a reference to it: members are made in this
  // order and destroyed in the reverse one.
  Server::GameServer server;
  std::shared_ptr<Server::LocalNetwork> network;
  // Both point into the server's player and are valid only as long as the server lives.
  Server::Rooms* rooms = nullptr;
  Server::Room* room = nullptr;
  Ref<LiveStageCoopLiveManager> manager;
  std::vector<std::string> paths;
};

TEST_F(CoopStageTest, TogetherUntilTheStarsFall) {
  Enter(LiveSituation::CoopLive);
  EXPECT_TRUE(App::PlayUntil([] { return SoundManager::Instance().Time() > 0.5f; }));
  EXPECT_THAT(paths, ElementsAre("cooplive/join", "cooplive/member", "cooplive/start", "cooplive/wait", "cooplive/status"));
  // The song may start late but not before the moment the room has set for everybody.
  EXPECT_GE(Time::UtcMilliseconds() / 1000, room->beginsAt);
  room->missions = {77};                         // the server knows one that this device does not
  auto& fingers = program.GetWindow().Fingers();
  auto& synchro = manager->SynchroManager();
  Live::Perform(fingers, 1, 4);
  EXPECT_EQ(manager->CurrentState(), CoopLiveState::SynchroZone);
  EXPECT_TRUE(Walks::Shows("シンクロゲージ"));
  EXPECT_EQ(manager->Host().FindBelow("Mission")->FindBelow("Text")->Get<Text>()->GetText(), "合わせて1点");
  // About 0.5 + 4 + 4.4 = 8.9 seconds into the song, just before the zone ends at 9. The own gauge
  // has to be full by then.
  Live::Perform(fingers, 1, 4.4);
  EXPECT_TRUE(synchro.IsClearSynchroZoneLocal);
  network->isOnline = false;                     // does not end a live whose zone is done
  Live::Perform(fingers, 1, 15);
  EXPECT_FALSE(ObjectWorld::Find<DevuPopup>());
  network->isOnline = true;
  // Back online, the device learns from the room that enough players have cleared the zone; only
  // then is it cleared globally.
  Live::Perform(fingers, 1, 3);
  EXPECT_EQ(manager->CurrentState(), CoopLiveState::MeteorsTime);
  EXPECT_TRUE(synchro.IsClearSynchroZoneGlobal);
  EXPECT_GE(synchro.ClearNum(), room->needNum);
  // 50 and 70 from the two known missions. Number 77, which the device cannot look up, adds
  // nothing and must not disturb the rest.
  EXPECT_EQ(ObjectWorld::Find<MultiScorePresenter>()->MultiScore(), 120);
  EXPECT_FALSE(Walks::Shows("シンクロゲージ"));
}

// The room is left once, before the player reads about it; then the way leads back to the event.
TEST_F(CoopStageTest, ALostRoomIsLeft) {
  // Waiting fails on the server's side after the room has been joined and started, so the device
  // must give up a room it is already in.
  server.faults.Add("cooplive/wait", Server::Fault::Status, 99);
  Enter(LiveSituation::CoopLive);
  Ref<DevuPopup> dialog;
  EXPECT_TRUE(App::PlayUntil([&] { return bool(dialog = ObjectWorld::Find<DevuPopup>()); }, 30));
  EXPECT_THAT(paths, ElementsAre("cooplive/join", "cooplive/member", "cooplive/start", "cooplive/wait", "cooplive/leave"));
  EXPECT_FALSE(room->isOpen);
  // The music has not begun: without an answer to the waiting there is no common start.
  EXPECT_EQ(SoundManager::Instance().Time(), 0);
  App::Play(1);
  Walks::Tap(program, "OK");
  EXPECT_TRUE(App::PlayUntil([&] { return paths.back() == "event/top"; }));
  // Time must run at its usual speed again on the way back, whatever the dialog did to it.
  EXPECT_EQ(Time::Scale(), 1);
}

// Nobody can pause; in the end everybody stands in the order of the scores.
TEST_F(CoopStageTest, RivalsAreRanked) {
  Enter(LiveSituation::Vslive);
  EXPECT_TRUE(App::PlayUntil([] { return SoundManager::Instance().Time() > 0.5f; }));
  EXPECT_THAT(paths, ElementsAre("vslive/join", "vslive/member", "vslive/start", "vslive/wait"));
  // Find throws when it meets nothing of that name, so the exception proves that there is no
  // button for a pause.
  EXPECT_THROW(Walks::Find("Pause"), std::runtime_error);
  EXPECT_NO_THROW(Walks::Find("Triangles/First"));
  Live::Perform(program.GetWindow().Fingers(), 1);
  Ref<DevuPopup> ranking;
  EXPECT_TRUE(App::PlayUntil([&] { return bool(ranking = ObjectWorld::Find<DevuPopup>()); }, 60));
  EXPECT_EQ(paths.back(), "vslive/finish");
  EXPECT_GT(rooms->against.own.score, 0);
  App::Play(0.5);
  // Whole numbers, multiplied before they are divided: 1005 gives 110550 / 100 = 1105. The other
  // order would cut nothing and then multiply by 1, and the tenth would be lost.
  EXPECT_TRUE(Walks::Shows(fmt::format("★あなた★　{}", rooms->against.own.score * 110 / 100)));        // hard charts count for more
}

// 40 notes want 80 points. Whatever the options leave out, the rules stay the same.
TEST(Synchro, FillsWithPoints) {
  struct Case {
    int displays, effects;
  };
  // Displays are bits: 63 and 28 (16 + 8 + 4) contain the 8 that the ready text asks for, 0, 2 and
  // 1 do not.
  for (auto [displays, effects] : {Case{63, 3}, {0, 0}, {2, 1}, {1, 2}, {28, 0}}) {
    SCOPED_TRACE(displays);
    // There is no fixture here: each case starts an engine of its own and ends it at the bottom of
    // the loop, so no options are left over from the one before.
    App::Start({.stepped = true});
    Layouts::AddFolder("src");
    auto synchro = Layouts::Create("Live/Coop")->FindBelow("Displays")->Get<LiveStageCoopLiveSynchroManager>();
    synchro->Initialize({.CoopLiveDisplays = displays, .CoopLiveEffects = effects});
    // 40 notes and 3 players who have to clear. A note wants 2 points, so 79 must not be enough
    // and 80 must.
    synchro->SetValues(40, 3);
    synchro->StartSynchroZone(10);
    App::Play(1);
    // One other player is done already. The own success is added to this count without waiting for
    // the room to report it.
    synchro->UpdateSynchroClearNum(1);
    synchro->UpdateSynchroPoint(79);
    EXPECT_FALSE(synchro->IsClearSynchroZoneLocal);
    synchro->UpdateSynchroPoint(80);
    EXPECT_TRUE(synchro->IsClearSynchroZoneLocal);
    EXPECT_EQ(synchro->ClearNum(), 2);           // at once
    EXPECT_EQ(Walks::Shows("READY! みんなを待とう"), (displays & 8) != 0);
    // An answer sent before the own success still says 1. The count must not fall back, or the
    // player would seem to have lost the zone.
    synchro->UpdateSynchroClearNum(1);
    EXPECT_EQ(synchro->ClearNum(), 2);
    EXPECT_FALSE(synchro->IsClearSynchroZoneGlobal);
    synchro->UpdateSynchroClearNum(3);
    EXPECT_TRUE(synchro->IsClearSynchroZoneGlobal);
    EXPECT_FALSE(Walks::Shows("READY! みんなを待とう"));
    synchro->UpdateSynchroClearNum(INT64_MAX);   // as a room may claim
    // Clears the own success so that it is reached again, now on top of the largest possible
    // count, where adding one would overflow. Nothing is compared from here on: the calls only
    // have to get through to App::End.
    synchro->IsClearSynchroZoneLocal = false;
    synchro->UpdateSynchroPoint(INT32_MAX);
    synchro->HideSynchroLane();
    synchro->ChangeSynchroLaneColor();
    synchro->FailSynchro();
    // Longer than the 10 seconds of the zone, so its end is played as well.
    App::Play(12);
    App::End();
  }
}
