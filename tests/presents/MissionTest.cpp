// Missions as a player meets them, and the calendar by which they begin anew.
#include "tests/support/AtScreen.h"
#include "engine/scene/ui/Button.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "net/messages/EventTop.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "presents/missions/MissionScene.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "server/Songs.h"

// Prepares lives, points and mission rows on the server's side, then receives rewards through the
// mission scene and compares its lists with what the player owns. Sing writes cleared lives
// straight into the server's records, so no song has to be played. Records and rows are put in
// place before the scene opens and loads them. Lists and Row look into the open scene, so they can
// be used only while its list manager exists; Go leads there from another scene.
struct MissionTest : AtScreen {
  void Sing(int64_t song, int lives) {
    server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(song, 1)].clear += lives;
  }
  static MissionListManager& Lists() { return *ObjectWorld::Find<MissionListManager>(); }
  // The tab is a position in the list and not a category number: category 5 is found at tab 3
  // below. A row that does not exist throws, but a tab that does not exist is not checked.
  static const MissionListData& Row(int tab, int row) { return *Lists().GetAllCategoriesMissions()[tab].at(row); }
  // In a scene that is open already.
  void Go(const std::string& command, Scene scene) {
    ServerCallbackAnalyzer::LoadScene(command, {.forceReload = true});
    // Being in the scene is not enough: taps count only once input is free again.
    ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 10));
    App::Play(1);
  }
};

TEST_F(MissionTest, WhatIsDoneIsPaidOnceAndTheRestShowsTheWay) {
  Sing(1, 1);
  Sing(2, 1);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  Tap("SideMenu/Mission", 2);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Mission));
  Shot("missions");
  EXPECT_TRUE(Walks::Shows("毎朝4時に新しくなるミッションです。"));
  EXPECT_EQ(Row(0, 0).Mission.description, "ライブを1回クリアする");     // what can be received stands first
  // Asks anew at each call, so the same lambda gives the number before and after receiving.
  auto trophies = [] { return ovo::UserStockCardModelService::GetUserStockCardOwnedNum(9023); };
  auto before = trophies();
  Tap("Receive", 1.5);
  EXPECT_TRUE(Walks::Shows("受け取り結果"));
  Shot("received");
  Tap("OK");
  EXPECT_EQ(trophies(), before + 1);
  // A mission that has been paid moves from the first row to the last, which makes room at the top
  // for what can still be received.
  EXPECT_TRUE(Lists().GetAllCategoriesMissions()[0].back()->Mission.rewardReceived);

  Tap("Detail#2", 1.5);                           // of three lives
  Shot("detail");
  EXPECT_TRUE(Walks::Shows("2 / 3"));
  Tap("Close");

  Tap("ReceiveAll", 1.5);
  Tap("OK");
  EXPECT_FALSE(ObjectWorld::FindObject("ReceiveAll")->Get<Button>()->IsInteractable());
  for (auto& tab : Lists().GetAllCategoriesMissions())
    for (auto& mission : tab) EXPECT_FALSE(mission->CanReceive());
  // Receiving everything else must not pay the first mission again, so the trophies stay at one
  // more than before.
  EXPECT_EQ(trophies(), before + 1);
  auto& daily = Lists().GetAllCategoriesMissions()[0];
  auto ofRewards = std::ranges::find(daily, "デイリーミッションの報酬を3つ受け取る", [](auto& item) { return item->Mission.description; });
  ASSERT_NE(ofRewards, daily.end());
  // This mission counts the rewards received in its own list, so its progress has to follow what
  // was just taken, without leaving the scene.
  EXPECT_EQ((*ofRewards)->Mission.achievedNum, std::ranges::count_if(daily, [](auto& item) { return item->Mission.rewardReceived; }));

  Tap("Detail#2", 1.5);
  Tap("Try", 0.2);
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect); }, 10));
}

// An event's points count for missions of their own, and its top knows when one is done; who has done all that a day asks for is told.
TEST_F(MissionTest, EventsHaveMissionsOfTheirOwn) {
  auto hasOne = [&](OpenEventType event) {
    return Ask<NetworkModel::ResEventTop>({.eventId = static_cast<int64_t>(event)}).hasUnreceivedEventMissionReward;
  };
  auto& deeds = server.players.Find(id)->Get<Server::Deeds>();
  // One live together is enough for the first event and leaves the other untouched; that one needs
  // the points set below. Each question goes to the server again, so changes to the deeds show at
  // once.
  deeds.livesTogether = 1;
  EXPECT_TRUE(hasOne(OpenEventType::CoopLive));
  EXPECT_FALSE(hasOne(OpenEventType::Galalive));
  deeds.eventPoints = 300;
  EXPECT_TRUE(hasOne(OpenEventType::Galalive));

  auto rows = MissionMaster::Load();
  // Leaves only those daily missions that count cleared lives, so that the five lives sung below
  // complete the whole day.
  std::erase_if(rows, [](auto& row) { return row.Category == 1 && row.MissionType != 1; });
  MissionMaster::Provide(rows);
  Sing(1, 5);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  Go("Mission", Scene::Mission);
  Tap("ReceiveAll", 1.5);
  Tap("OK", 1.5);
  EXPECT_TRUE(Walks::Shows("デイリーコンプリート！")) << testing::PrintToString(Walks::Texts());
}

TEST_F(MissionTest, NoticesOpenTheMissionThatTheyName) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  // The parameter is JSON inside a JSON string, hence the escaped quotes. Its key 10004 is met
  // again as the reward's id in the row that opens, whereas the daily mission further down is
  // picked by its mission id.
  Go(R"({"SceneName":"Mission","LoadParamType":"MissionLoadParameter","LoadParamJson":"{\"PickupCategory\":5,\"PickupKey\":10004}"})",
    Scene::Mission);
  EXPECT_EQ(Row(3, 0).Mission.rewardId, 10004);
  EXPECT_TRUE(Walks::Shows("0 / 50"));             // it is open to be read
  Tap("Close");
  EXPECT_TRUE(Walks::Shows("達成すると、称号がもらえます。"));

  // Whoever has followed one comes back to the list.
  auto& daily = Lists().GetAllCategoriesMissions()[0];
  auto way =
    std::ranges::find_if(daily, [](auto& item) { return !item->Mission.achieved && item->Mission.sceneName.contains("SongSelect"); });
  ASSERT_NE(way, daily.end());
  SceneManager::Instance().LoadScene(Scene::Mission,
    std::make_shared<MissionLoadParameter>(MissionCategory::Daily, static_cast<int32_t>((*way)->Mission.missionId)), {.forceReload = true});
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Has("Try") && Startup::IsInputFree(); }, 10));
  App::Play(1);
  Tap("Try", 0.2);
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect) && Startup::IsInputFree(); }, 10));
  SceneManager::Instance().Back();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Mission) && Startup::IsInputFree(); }, 10));
  App::Play(2);
  // Coming back must not apply the pickup a second time, or the detail would cover the list again.
  EXPECT_FALSE(Walks::Has("Try"));
}

// Ten tickets at most; what does not fit waits, and everything else comes.
TEST_F(MissionTest, TicketsBeyondTheLimitWait) {
  constexpr auto ticket = static_cast<int32_t>(ItemID::FreeAutoTicket);
  auto rows = MissionMaster::Load();
  for (auto& row : rows)
    if (row.Category == 3 && row.MissionId <= 4) {
      row.MissionType = 1;
      row.TargetNum = 1;
      row.RewardType = 2;
      row.RewardId = row.MissionId == 4 ? 4 : ticket;
      row.RewardNum = 5;
    }
  MissionMaster::Provide(rows);
  Sing(1, 1);
  auto most = static_cast<int64_t>(ItemMaster::GetByPK(ticket)->MaxNum);
  server.players.Find(id)->Get<Server::Items>().Change(ticket, most - 8);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  Go("Mission", Scene::Mission);
  Tap("ReceiveAll", 1.5);
  Tap("OK");
  // From eight below the limit, five tickets fit and leave three free. Another five would go two
  // beyond it, so the other two ticket missions stay receivable.
  EXPECT_EQ(::Player::Instance().GetItemNum(ticket), most - 3);
  int waiting = 0;
  for (auto& tab : Lists().GetAllCategoriesMissions())
    for (auto& mission : tab) waiting += mission->CanReceive();
  EXPECT_EQ(waiting, 2);
  Tap("ReceiveAll", 1.5);
  // With nothing but those two left to receive, the player is told how many tickets she has and
  // how many she may have.
  EXPECT_TRUE(Walks::Shows(MessageManager::GetMessage(MessageID::FreeAutoTicketAcquisitionCanceled, most - 3, most)));
}

TEST_F(MissionTest, ThousandsOpenAndScrollLikeTen) {
  auto rows = MissionMaster::Load();
  for (int32_t i = 0; i < 5000; ++i)
    rows.push_back(
      {.Category = 3, .MissionId = 100 + i, .MissionType = 1, .Description = "歌う", .TargetNum = 1 + i, .RewardType = 3, .RewardNum = 1});
  MissionMaster::Provide(rows);
  // Targets run from 1 to 5000, so 3000 lives complete the first 3000 of the new missions, and
  // each pays at least one.
  Sing(1, 3000);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  Go("Mission", Scene::Mission);
  Tap("Picture#3", 2);
  // Nodes exist for the rows in view and not for each mission, so their number stays small however
  // long the list is.
  EXPECT_LT(Lists().ScrollList().NodeInstances().size(), 15u);
  auto money = ::Player::Instance().UserStatus.money;
  Tap("ReceiveAll", 3);
  EXPECT_GE(::Player::Instance().UserStatus.money, money + 3000);
}
