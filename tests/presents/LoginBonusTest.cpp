// The gift of the day, from the first screen of a day to the home screen.
#include "tests/support/AtScreen.h"
#include "player/Player.h"
#include "presents/LoginBonusMaster.h"
#include "presents/loginbonus/LoginBonusScene.h"

// Rewrites the player's visits on the test's server, starts the game as that player and taps
// through the bonus scene until home is reached. Tests of the daily gift call Come first; the
// visit they then see is one more than the number they gave it. Stamps reads the progress off the
// scene, and the short waits decide which stage of the animation the next check or tap meets. The
// last test takes another way in: it hands a list of bonuses straight to the scene.
struct LoginBonusTest : AtScreen {
  void Come(int64_t visitsBefore) {
    auto& deeds = server.players.Find(id)->Get<Server::Deeds>();
    // With no last day on record the coming visit is a new day: Come(4) opens on four stamps, and
    // the fifth lands while the scene plays.
    deeds.lastDay = 0;
    deeds.days = visitsBefore;
    Startup::Begin({.server = "http://local/", .data = directory + "/", .scene = "Home"});
    SaveManager::SetLong("pid", id);
    SaveManager::SetString("id", "secret");
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::LoginBonus); }, 10));
  }
  static size_t Stamps() {
    size_t stamps = 0;
    for (auto stamp : ObjectWorld::FindAll<ClipPlayer>()) stamps += stamp->Has("Land") && stamp->Host().IsActive();
    return stamps;
  }
};

TEST_F(LoginBonusTest, TheStampLandsTheGiftIsThereAndHomeFollows) {
  ASSERT_NO_FATAL_FAILURE(Come(4));
  EXPECT_EQ(Stamps(), 4u);
  App::Play(1.3);
  EXPECT_EQ(Stamps(), 5u);
  App::Play(1.2);
  Shot("gift");
  auto gift = RewardData(*LoginBonusDetailMaster::OfDay(1, 5).front());
  EXPECT_TRUE(Walks::Shows(gift.Name()));
  EXPECT_EQ(::Player::Instance().GetItemNum(gift.Id), server.players.Find(id)->Get<Server::Items>().Count(gift.Id));
  Tap("OK", 1);
  EXPECT_TRUE(Walks::Shows("あした"));
  Tap("Next", 0.1);
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home); }, 10));
}

// A tap at each stage takes the player one further, and never past the gift.
TEST_F(LoginBonusTest, TapsShortenTheLastDayWithoutLosingTheGift) {
  ASSERT_NO_FATAL_FAILURE(Come(6));
  App::Play(1.1);
  Tap("Next", 0.3);                               // the stamp
  EXPECT_TRUE(Walks::Shows("コンプリート！"));
  Tap("Next", 0.3);
  EXPECT_FALSE(Walks::Shows("コンプリート！"));
  Shot("last");
  auto gifts = LoginBonusDetailMaster::FindAll([](auto& row) { return row.LoginBonusId == 1; });
  size_t seen = 0;                              // of the whole week, also where a day brings two
  for (auto icon : ObjectWorld::FindAll<RewardIconWithAmount>()) seen += icon->Host().IsActive() && icon->Host().name == "Gift";
  EXPECT_EQ(seen, gifts.size());
  Tap("OK", 1);
  EXPECT_FALSE(Walks::Shows("あした"));
}

TEST_F(LoginBonusTest, ANewDayThatBeganMeanwhileBringsItsOwn) {
  ASSERT_NO_FATAL_FAILURE(Come(2));
  App::Play(3);
  Tap("OK", 1);
  // The day turns while the scene is still open. The third visit has been received by now, so
  // leaving leads to the fourth instead of home.
  time += 24 * 3600;
  Tap("Next", 5);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::LoginBonus));
  EXPECT_EQ(Stamps(), 4u);
  Tap("OK", 1);
  Tap("Next", 0.1);
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home); }, 10));
}

TEST_F(LoginBonusTest, OneBonusAfterAnotherAndNoneThatNobodyKnows) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  // No tap in the loop is meant for number 77 in the middle: if it were shown, the wait for the
  // second name would run out.
  std::vector<NetworkModel::LoginBonus> bonuses{{.loginBonusName = "ひとつめ", .loginBonusId = 2, .loginCount = 1, .deadline = "あすまで"},
    {.loginBonusId = 77, .loginCount = 1}, {.loginBonusName = "ふたつめ", .loginBonusId = 3, .loginCount = 2}};
  SceneManager::Instance().LoadScene(Scene::LoginBonus, std::make_shared<LoginBonusLoadParameter>(bonuses, false));
  for (auto name : {"ひとつめ", "ふたつめ"}) {
    ASSERT_TRUE(App::PlayUntil([&] { return Walks::Shows(name); }, 10)) << name;
    EXPECT_FALSE(Walks::Shows("あすまで"));
    App::Play(0.5);
    Tap("OK", 1);
    // One side is made a std::string so that text is compared and not two pointers.
    EXPECT_EQ(Walks::Shows("あすまで"), name == std::string("ひとつめ"));
    Tap("Next", 0.1);
  }
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home); }, 10));
}
