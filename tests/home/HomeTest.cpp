// The home screen as a player meets it: the local server answers, the scene is stepped.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "cards/CharacterVoice.h"
#include "engine/Walk.h"
#include "foundation/SceneManager.h"
#include "home/HomeScene.h"
#include "home/HomeServices.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Account.h"
#include "player/Player.h"
#include "server/HomePlan.h"
#include "server/LocalNetwork.h"
#include "server/State.h"
#include "storage/Session.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Orrery::Network;

struct HomeTest : testing::Test, CardTables, Pictures {
  HomeTest() {
    CardMaster::Provide({MakeCard(103, 103, 9, 1, 1), MakeCard(203, 203, 9, 1, 2)});
    CharacterMaster::Provide({{.CharacterId = 1, .CharacterName = "こはる", .CharaNormalImageId = 103, .EpisodeSortId = 1, .SegmentId = 1}});
    CharacterVoiceMaster::Provide({{.CharacterVoiceId = 1, .CharacterId = 1, .Type = 2, .Message = "おかえりっ！ずっと待ってたんだよ！", .FileName = "hello.ogg", .Rate = 1},
      {.CharacterVoiceId = 2, .CharacterId = 1, .Type = 4, .Message = "わっ、びっくりしたぁ！", .FileName = "tap.caf", .Rate = 1},
      {.CharacterVoiceId = 3, .CharacterId = 1, .Type = 8, .Message = "あれ、寝ちゃった？", .FileName = "timer", .Rate = 1}});
    server.onRequest = [this](const Server::Request& request) { requests.push_back(request); };
    Network::Use(network);
    ApiClient::Instance().SetBaseUrl("http://localhost/");
    auto& player = server.players.Create();
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true, .name = "a"};
    auto& status = player.Get<NetworkModel::UserStatus>();
    status.userName = "あなた", status.level = 12, status.charisma = 64, status.maxCharisma = 100, status.coin = 3000, status.freeCoin = 3000, status.profileCardId = 103;
    Player::Instance().UserStatus = status;
    ApiClient::Instance().SetUserId(player.id);
    ApiClient::Instance().SetUUID("secret");
  }
  // What the world would say of the home screen.
  std::string MakePlan() {
    Server::HomePlan plan;
    plan.voices[103] = {1, 2, 3, 99};
    plan.banners = {{.image = "home_banner_001.jpg", .scene = "Gacha", .days = 7}, {.image = "home_banner_002.jpg", .scene = "SongSelect"}};
    plan.eventBanners.push_back({.eventId = 5, .eventType = 3, .eventImgPath = "home_banner_003.jpg", .endTime = now + 7'300});
    Files::Write(directory + "/home.json", Json::Stringify(plan));
    return directory + "/";
  }
  ~HomeTest() override { Network::Use(nullptr); }
  void Open() {
    SceneManager::Instance().LoadScene(Scene::Home);
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home) && !InputBlocker::Instance().IsBlocking(); }, 10));
  }
  Server::GameServer server{{.content = MakePlan(), .now = [] { return Time::UtcMilliseconds() / 1000; }}};
  std::shared_ptr<Server::LocalNetwork> network = std::make_shared<Server::LocalNetwork>(server);
  std::vector<Server::Request> requests;
};

TEST_F(HomeTest, TheIdolGreetsThePlayer) {
  Open();
  App::Play(2);
  Shot("home");
  EXPECT_TRUE(Walks::Shows("おかえりっ！")) << testing::PrintToString(Walks::Texts());
}
