// The damage race, from its top to the result, and the rare guest who steps in after three battles.
#include "player/Player.h"
#include "server/Events.h"
#include "tests/support/AtBattle.h"

struct DamageRaceTest : AtBattle {
  // Read from the server's own record and not from the client, so it shows what was really
  // credited.
  int64_t Points() { return Me().Get<Server::Events>().progress[static_cast<int32_t>(OpenEventType::Dmgrace)].points; }
};

TEST_F(DamageRaceTest, LeadsThroughAllScreensOfTheResult) {
  Open(Scene::DmgraceTop);
  App::Play(1);
  Tap("Start");
  ASSERT_TRUE(WaitFor(Scene::DmgracePreBattle));
  EXPECT_FALSE(Walks::Has("Escape"));           // of rare guests only
  // This is a copy, so it keeps the values from before the battle while the Player's own go on
  // changing.
  auto before = Player::Instance().UserStatus;
  ASSERT_NO_FATAL_FAILURE(Fight());
  EXPECT_GT(Points(), 0);
  EXPECT_TRUE(Walks::Shows("与えたダメージ"));
  EXPECT_FALSE(Walks::Has("Continue"));
  EXPECT_FALSE(Walks::Has("Buttons/Back"));

  Tap("OK", 1);
  Touch(2);
  EXPECT_TRUE(Walks::Shows("手に入れた報酬"));
  auto after = Player::Instance().UserStatus;
  EXPECT_LT(after.charisma, before.charisma);
  // The client must end with the same experience as the server holds, after the screens have shown
  // it growing.
  EXPECT_EQ(after.exp, State<NetworkModel::UserStatus>().exp);
  Tap("Buttons/Back", 1);                       // seen again, and nothing is given twice
  Touch(2);
  EXPECT_TRUE(Walks::Shows("与えたダメージ"));
  Tap("Skip", 2);
  EXPECT_TRUE(Walks::Has("Continue"));
  EXPECT_FALSE(Walks::Has("OK"));
  EXPECT_EQ(Player::Instance().UserStatus.exp, after.exp);
  Tap("Continue");
  EXPECT_TRUE(WaitFor(Scene::DmgracePreBattle));
}

TEST_F(DamageRaceTest, ARareGuestIsMetAndLetGo) {
  // Each battle costs charisma, so the server's record gets enough for three before the scene is
  // opened.
  Me().Get<NetworkModel::UserStatus>().charisma = 200;
  Open(Scene::DmgracePreBattle);
  for (int i = 0; i < 3; ++i) {
    ASSERT_NO_FATAL_FAILURE(Fight());
    Tap("Fastest", 2);
    // Only the third battle leads to the guest. Her entrance takes some seconds more before the
    // scene changes.
    if (i == 2) {
      EXPECT_TRUE(Walks::Shows("RARE BOSS"));
      App::Play(6);
    }
    ASSERT_TRUE(WaitFor(Scene::DmgracePreBattle));
  }
  EXPECT_TRUE(Walks::Has("Boosted"));
  EXPECT_TRUE(Walks::Shows("100"));             // percent more points
  // Leaving asks first, and only the yes lets her go. The next start then finds an ordinary
  // opponent, whose screen has no Escape.
  Tap("Escape", 1);
  Tap("\"はい\"");
  ASSERT_TRUE(WaitFor(Scene::DmgraceTop));
  App::Play(1);
  Tap("Start");
  ASSERT_TRUE(WaitFor(Scene::DmgracePreBattle));
  EXPECT_FALSE(Walks::Has("Escape"));
}

// Nothing begins before the server has answered; then it is paid once.
TEST_F(DamageRaceTest, ABattleWhoseAnswerIsLostIsAskedForAgain) {
  Open(Scene::DmgracePreBattle);
  // The request reaches the server and is carried out, and only its reply is lost. That is why
  // points are there already while the client still stands before the battle.
  server.faults.Add("dmgrace/result", Server::Fault::Lost);
  Tap("Fight", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::DmgracePreBattle));
  auto points = Points();
  EXPECT_GT(points, 0);
  Tap("OK", 1);
  EXPECT_TRUE(WaitFor(Scene::Battle));
  // Asking again must bring the first answer back and not credit the battle a second time.
  EXPECT_EQ(Points(), points);
}
