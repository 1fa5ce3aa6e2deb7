#include "live/coop/CoopLiveErrorManager.h"
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"
#include "foundation/InputBlocker.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "ui/popups/DevuPopup.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

struct CoopTest : testing::Test, CardTables, Pictures {
  CoopTest() : server({.now = [] { return Engine::Time::UtcMilliseconds() / 1000; }}) {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    server.onRequest = [this](auto& request) { paths.push_back(request.path); };
    Orrery::Network::ApiClient::Instance().SetBaseUrl("http://local/");
    Hooks::sendEvent = [this](std::string_view event, const Json& values) {
      events.push_back(std::string(event) + " " + values["ErrorCode"].Text());
    };
  }
  ~CoopTest() override {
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
  manager->Initialize([&](Scene scene, auto parameter) { moves.push_back(parameter->CanRetry ? scene : Scene::None); });
  Session::Set(SessionKey::StampRoomName, "room");
  int finished = 0;
  for (int i = 0; i < 2; ++i) {
    manager->CheckConnectRoomLeave([&] { ++finished; });
    Forget(manager->CheckShowErrorPopupAsync(Orrery::Network::Error(12, "")));
  }
  EXPECT_TRUE(App::PlayUntil([&] {
    auto dialog = ObjectWorld::Find<DevuPopup>();
    if (dialog && !InputBlocker::Instance().IsBlocking())
      if (auto button = dialog->GetBelow<Button>()) button->Press();
    return !moves.empty() && finished;
  }));
  EXPECT_EQ(finished, 1);
  EXPECT_THAT(paths, ElementsAre("cooplive/leave"));
  EXPECT_THAT(events, ElementsAre("CoopLiveError 12"));
  EXPECT_THAT(moves, ElementsAre(Scene::CoopLiveTop));
  EXPECT_FALSE(Session::HasKey(SessionKey::StampRoomName));
}

TEST(CoopRewards, TheNextOneIsAboveThePoints) {
  CooplivePointRewardMaster::Provide({{.Border = 300, .RewardId = 3, .Marked = 1}, {.Border = 100, .RewardId = 1},
    {.Border = 200, .RewardId = 2}, {.Border = 200, .RewardId = 9}});
  auto next = CooplivePointRewardMaster::GetNextReward(100);
  EXPECT_EQ(std::tuple(next->EventRewardData.RewardData.Id, next->Remain), std::tuple(2, 100));
  EXPECT_EQ(CooplivePointRewardMaster::GetNextMarkedReward(0)->EventRewardData.Border, 300);
  EXPECT_FALSE(CooplivePointRewardMaster::GetNextReward(300));
}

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
