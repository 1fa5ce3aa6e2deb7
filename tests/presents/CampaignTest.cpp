// Campaigns: a popup full of missions behind a banner, and what is easier for a while.
#include "tests/support/AtScreen.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "player/Player.h"
#include "presents/campaigns/ChallengeCampaignPopup.h"
#include "server/Calendar.h"
#include "server/Songs.h"

struct CampaignTest : AtScreen {
  void Sing(int64_t song, int lives) {
    server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(song, 1)].clear += lives;
  }
};

TEST_F(CampaignTest, MissionsAreReceivedOneByOneOrAllAtOnceAndOpenOthers) {
  Sing(1, 5);
  Sing(2, 1);
  Sing(3, 1);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  auto open = [&] {
    ServerCallbackAnalyzer::Analyze("challenge", "1");
    ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<ChallengeCampaignPopup>() && Startup::IsInputFree(); }, 10));
    App::Play(1);
  };
  ASSERT_NO_FATAL_FAILURE(open());
  EXPECT_EQ(std::ranges::count(Walks::Texts(), "NEW"), 0);       // nothing is, the first time
  Shot("campaign");
  auto money = ::Player::Instance().UserStatus.money;
  Tap("Act", 1.5);
  Tap("OK");
  EXPECT_EQ(::Player::Instance().UserStatus.money, money + 2000);
  EXPECT_TRUE(Walks::Shows("受取済"));
  Tap("ReceiveAll", 1.5);
  Tap("OK");
  Tap("\"なかまたち\"");
  Tap("Act", 1.5);                                // not done yet: it leads there, or says that there is no way yet
  EXPECT_FALSE(Walks::Shows("受け取り結果"));
}

TEST_F(CampaignTest, WhatTheServerSendsIsPutInOrder) {
  NetworkModel::ResChallenge reply{.id = 9, .specialPage = R"(sceneto:{"SceneName":"Shop"})"};
  auto& menu = reply.menus[1];
  auto& group = menu.groups[1];
  auto add = [&](int64_t id, int64_t order, int64_t achieved, std::optional<int64_t> end = {}) {
    group.missions[id] = {.type = 1, .order = order, .endTime = end, .needs = 5, .achieved = achieved};
  };
  add(1, 1, 0);
  add(2, 3, 6);
  add(3, 9, 0, now - 100);
  add(4, 2, 5, now - 100);
  reply.menus[2].order = 5;
  reply.menus[2].locked.emplace();
  auto order = [](ChallengeCampaignModel& model) {
    std::vector<int64_t> ids;
    for (auto& mission : model.SelectedGroup()->MissionList) ids.push_back(mission.MissionId);
    return ids;
  };
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  ChallengeCampaignModel model(reply);
  EXPECT_EQ(model.SpecialPage.AnalyzeValue, R"({"SceneName":"Shop"})");
  EXPECT_EQ(model.FirstMenuIndex, 1);             // the one before it is locked, and empty
  EXPECT_EQ(model.SelectedGroup(), nullptr);
  model.SelectMissionTab = 1;
  EXPECT_EQ(order(model), (std::vector<int64_t>{2, 4, 1, 3}));   // what is over and can't be received goes last
  EXPECT_EQ(model.BatchReceiveCount(), 1);        // beyond the goal is not at the goal
  EXPECT_FALSE(model.MenuList[1].HasNew());
  EXPECT_EQ(model.GetMissionFromId("7_7_7"), nullptr);
  model.SaveMissionList();
  add(5, 4, 0);
  ChallengeCampaignModel later(reply);
  EXPECT_TRUE(later.GetMissionFromId("1_1_5")->IsNew);
  EXPECT_FALSE(later.GetMissionFromId("1_1_1")->IsNew);
  EXPECT_EQ(ChallengeCampaignMissionNode::TimeLeft(5 * 3600 + 4 * 60 + 3), "05:04:03");
  EXPECT_EQ(ChallengeCampaignMissionNode::TimeLeft(2 * 86400 + 3600), "02日");
  EXPECT_FLOAT_EQ(ChallengeCampaignTabList::GroupTabWidth(4), 112.5f);
}

TEST_F(CampaignTest, WeekendsAreAnnouncedWhereSongsAreChosen) {
  time = Server::StartOfDay(Server::BeginOf(Server::Period::Week, now) + 5) + 3600;              // Saturday, five in the morning
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(1.5);
  Shot("weekend");
  EXPECT_TRUE(Walks::Shows("あと1日"));
  Tap("Campaigns/Sign", 1.5);
  Shot("weekendPopup");
  EXPECT_TRUE(Walks::Shows("月曜の朝4時（日本時間）まで、ライブでもらえるマネーが1.5倍になります。"));
}
