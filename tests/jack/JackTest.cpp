// The media jack: its rules as tables, and the way of a player through it.
#include "events/board/jack/JackMapPopup.h"
#include "events/board/jack/JackMapViews.h"
#include "events/board/jack/JackSceneBase.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "server/Events.h"
#include "server/MediaJack.h"
#include "tests/support/AtScreen.h"
#include <gmock/gmock.h>

using namespace NetworkModel;
using testing::ElementsAre;

// ---- rules

TEST(JackRules, ATeamStandsAsItsPopularitySays) {
  using enum JackMapSite::BattleStatus;
  struct Case {
    std::vector<JackPopular> teams;
    int64_t holder;
    std::optional<JackMapSite::BattleStatus> expected;
  };
  // The team asked about is 1. The lead is small while the weaker side has 95 percent of the
  // stronger: 96 to 100 is a little advantage, 94 a full one, and 95 and 94 do the same from
  // behind. A tie goes to the holder, and without one team 1 counts as slightly behind. The order
  // of the teams does not matter. With no rival, without team 1 or with no teams there is no
  // status.
  for (auto& [teams, holder, expected] : std::vector<Case>{{{{1, 100}, {2, 96}}, 0, LittleAdvantage}, {{{2, 94}, {1, 100}}, 0, Advantage},
         {{{1, 95}, {2, 100}}, 0, LittleDisadvantage}, {{{1, 94}, {2, 100}}, 0, Disadvantage}, {{{2, 50}, {1, 50}}, 1, LittleAdvantage},
         {{{2, 50}, {1, 50}}, 2, LittleDisadvantage}, {{{2, 0}, {3, 0}, {1, 0}}, 0, LittleDisadvantage}, {{{1, 5}}, 1, std::nullopt},
         {{{2, 5}, {3, 4}}, 1, std::nullopt}, {{}, 0, std::nullopt}})
    EXPECT_EQ(JackMapSite::CalculateBattleStatus(teams, 1, holder), expected) << testing::PrintToString(teams.size());
}

TEST(JackRules, BarsAndTheirScaleFollowTheTop) {
  // The heights fit 18 steps of 7, at least one step high. 8000 of 12345 is 11.7 steps, so 12 and
  // 84; 300 is 0.4 and is raised to one step. 7 of 36 is 3.5 steps, which goes to 4 and 28.
  EXPECT_EQ(JackGraph::HeightOf(12345, 12345), 126);
  EXPECT_EQ(JackGraph::HeightOf(8000, 12345), 84);
  EXPECT_EQ(JackGraph::HeightOf(300, 12345), 7);
  EXPECT_EQ(JackGraph::HeightOf(5, 36), 14);                   // 2.5 steps: to the even one
  EXPECT_EQ(JackGraph::HeightOf(7, 36), 28);
  EXPECT_EQ(JackGraph::HeightOf(0, 0), 7);

  auto scale = [](int64_t top) { return JackGraphManager::Scale::Of(top)->Text; };
  // The line stands at the largest power of ten not above the top: 10000 / 12345 of the full
  // height of 126 is 102.06.
  EXPECT_NEAR(JackGraphManager::Scale::Of(12345)->Y, 102.06f, 0.01f);
  EXPECT_EQ(scale(12345), "10k");
  EXPECT_EQ(scale(999), "100 ");
  EXPECT_EQ(scale(1000), "1k");
  EXPECT_EQ(scale(INT64_MAX), "1E");
  EXPECT_FALSE(JackGraphManager::Scale::Of(0));                // at the start of an event
}

TEST(JackRules, EqualTeamsShareTheirRank) {
  std::vector<std::pair<int64_t, int64_t>> ranks;
  // Each entry is the team with its score before and after. The gains are 30, 50 and 50, so teams
  // 2 and 3 share rank 0, and team 1 gets 2 because rank 1 is used up by the tie.
  for (auto& team : JackTeamScore::OfGains({{1, 10, 40}, {2, 0, 50}, {3, 20, 70}})) ranks.emplace_back(team.TeamId, team.Rank);
  EXPECT_THAT(ranks, ElementsAre(std::pair(2, 0), std::pair(3, 0), std::pair(1, 2)));
}

// What was seen last decides what is told on the way in.
TEST(JackRules, OnlyANewMapIsPlayed) {
  SaveManager::Open("");
  // This state is shared by the whole program, so it is emptied here and again at the end, lest
  // other tests find it.
  auto& last = JackEventInfoBase::LastState();
  last.reset();
  auto info = [](int64_t round, int64_t period) { return JackEventInfoBase{.roundId = round, .period = period}; };
  EXPECT_TRUE(info(4, 3).IsFirst());
  // With nothing remembered there is no older map to start from, so neither an animation nor an
  // update is reported.
  EXPECT_FALSE(info(4, 3).ShouldPlayAnimation() || info(4, 3).IsMapUpdated());
  info(4, 2).UpdateLastState();
  EXPECT_TRUE(info(4, 3).ShouldPlayAnimation() && info(4, 3).IsMapUpdated());
  // A new round is an update too, but it has no animation, since that only leads from one period
  // to the next within a round.
  EXPECT_TRUE(!info(5, 1).ShouldPlayAnimation() && info(5, 1).IsMapUpdated());
  last.reset();
  JackEventInfoBase::Load();
  // The memory was emptied before loading, so round 4, period 2 can only be known from what
  // UpdateLastState saved.
  EXPECT_FALSE(info(4, 2).IsFirst() || info(4, 2).IsMapUpdated());
  last.reset();
}

// ---- the player's way

struct Jack : AtScreen {
  // Clears the remembered map before each test and after it, as the state outlives the fixture.
  Jack() { JackEventInfoBase::LastState().reset(); }
  ~Jack() { JackEventInfoBase::LastState().reset(); }
  bool WaitFor(Scene scene, double seconds = 10) {
    // The scene alone is not enough: it can be current while input is still held back, and a tap
    // would then be lost.
    return App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, seconds);
  }
  // There are no stories here: each is told to be missing, and what comes after it follows.
  void PassStories() {
    // Takes at most three notices and stops at the first wait of three seconds in which none
    // appears, so it also works where no story is due.
    for (int i = 0; i < 3 && App::PlayUntil([] { return Walks::Has("OK") && Startup::IsInputFree(); }, 3); ++i) Tap("OK", 1);
  }
  // A failed ASSERT only leaves this function, not the test. Callers therefore wrap it in
  // ASSERT_NO_FATAL_FAILURE, as they do with GoToMap and Prepare.
  void Join() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::JackTop));
    App::Play(1);
    Tap("Entry");
    PassStories();
    ASSERT_TRUE(WaitFor(Scene::JackCharacterSelect)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    Tap("Character#2", 1);
    Tap("OK", 1);
    ASSERT_TRUE(WaitFor(Scene::JackTop));
    App::Play(1);
  }
  void GoToMap() {
    Tap("Start");
    ASSERT_TRUE(WaitFor(Scene::JackMap));
    PassStories();
    App::Play(2);
  }
  // A site that the player's team can fight for.
  Ref<JackMapSite> FindContested(int64_t exceptId = 0) {
    // Type 1 keeps the boss sites out, which are type 2. The result is null when no site fits, so
    // Prepare checks it first.
    for (auto site : ObjectWorld::FindAll<JackMapSite>())
      if (site->IsActive() && site->SiteType() == 1 && site->Site->CanAttack(1) && site->Site->siteId != exceptId) return site;
    return nullptr;
  }
  void Prepare(int64_t exceptSite = 0) {
    auto site = FindContested(exceptSite);
    ASSERT_TRUE(site);
    // Pressed through the button instead of a tap, so it does not matter where on the map the site
    // lies.
    site->Get<Button>()->Press();
    App::Play(1.5);
    Tap("JackMapPopup/Fight");
    ASSERT_TRUE(WaitFor(Scene::JackBattlePreparation)) << testing::PrintToString(Walks::Texts());
    App::Play(2);
  }
};

TEST_F(Jack, ATeamIsJoinedAndASiteFoughtFor) {
  ASSERT_NO_FATAL_FAILURE(Join());
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  auto before = Player::Instance().UserStatus;
  ASSERT_NO_FATAL_FAILURE(Prepare());
  EXPECT_EQ(Player::Instance().UserStatus.charisma, before.charisma - 10);
  // From the moment the battle is paid for it is kept in the save, so that it can be taken up
  // again later.
  EXPECT_TRUE(SaveManager::HasKey(SaveKey::JackBattleStatus));
  Tap("Gimmicks/Open", 1);
  Tap("Atk/Thing#1", 0.5);
  Tap("OK", 1);
  EXPECT_TRUE(Walks::Shows("+5%"));
  auto& jack = Me().Get<Server::JackEvent::MediaJack>();
  // The challenge exists only since Prepare, which is why the server's record cannot be changed
  // any earlier.
  jack.challenges.back().handicap = 90;
  jack.streak = 2;                                             // the third victory brings something to drink
  Tap("Fight", 1);
  Tap("Free");
  ASSERT_TRUE(WaitFor(Scene::Battle));
  // Once the battle has begun there is nothing left to resume.
  EXPECT_FALSE(SaveManager::HasKey(SaveKey::JackBattleStatus));
  for (int tap = 0; tap < 2; ++tap) {
    auto& fingers = program.GetWindow().Fingers();
    App::Play(1);
    fingers.Down(1, {500, 300});
    App::Play(0.1);
    fingers.Up(1, {500, 300});
  }
  ASSERT_TRUE(WaitFor(Scene::JackBattleResult));
  App::Play(4);
  Tap("Tap", 1.2);
  EXPECT_TRUE(Walks::Shows("手に入れた報酬") && !Walks::Shows("今回はありません"));          // it is still on its way
  App::Play(2.8);
  EXPECT_EQ(Player::Instance().UserStatus.money, State<UserStatus>().money);
  Tap("Tap");
  ASSERT_TRUE(WaitFor(Scene::JackMap));
  App::Play(2);
  EXPECT_TRUE(Walks::Has("JackMapPopup"));                     // back where it was fought
}

// Whoever leaves before the battle meets the same opponent the next time, wherever that is.
TEST_F(Jack, ABattleThatWasPaidForWaits) {
  ASSERT_NO_FATAL_FAILURE(Join());
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  ASSERT_NO_FATAL_FAILURE(Prepare());
  // Both the server's and the player's copy are set, or they would disagree about what the change
  // of opponent leaves: 5000 - 1000 = 4000.
  Me().Get<UserStatus>().money = Player::Instance().UserStatus.money = 5000;
  Tap("Change", 1);
  Tap("OK", 2.5);
  // Holds on to the parameter beyond the scene, as the site and the opponent are compared after
  // leaving it.
  auto kept = SceneManager::Instance().LoadParameter<JackBattleLoadParameter>();
  EXPECT_EQ(Player::Instance().UserStatus.money, 4000);
  auto type = LoadParameterType::Find("JackBattleLoadParameter");
  // Reads the save the way a resumed battle would. It must already hold the new opponent and the
  // changes that remain, not those from before the change.
  auto resumed = std::dynamic_pointer_cast<JackBattleLoadParameter>(type->read(SaveManager::GetString(SaveKey::JackBattleStatus, "")));
  ASSERT_TRUE(resumed && resumed->IsValid());
  EXPECT_EQ(resumed->EnemyInfo().enemyUnitInfo->name, kept->EnemyInfo().enemyUnitInfo->name);
  EXPECT_EQ(resumed->EnemyInfo().userInfo->changeCondition->remainNum, 2);

  Tap("Header/Plate/Back");
  ASSERT_TRUE(WaitFor(Scene::JackMap));
  App::Play(2);
  // A new battle costs 10, so with 3 the preparation can only succeed if the paid one is taken up,
  // even from another site.
  Me().Get<UserStatus>().charisma = Player::Instance().UserStatus.charisma = 3;        // not enough for another one
  ASSERT_NO_FATAL_FAILURE(Prepare(kept->Asked.siteId));
  EXPECT_EQ(State<UserStatus>().charisma, 3);
  EXPECT_TRUE(Walks::Shows(resumed->EnemyInfo().enemyUnitInfo->name));
}

TEST_F(Jack, ABattleThatIsOverIsNotResumedAgain) {
  ASSERT_NO_FATAL_FAILURE(Join());
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  ASSERT_NO_FATAL_FAILURE(Prepare());
  // Ends the battle on the server alone; the player's save still offers it, and only the refusal
  // removes it.
  Me().Get<Server::JackEvent::MediaJack>().challenges.clear();
  Tap("Fight", 1);
  Tap("Free", 2);
  EXPECT_TRUE(Walks::Shows("このバトルは、もう終わっています。"));
  Tap("OK");
  EXPECT_TRUE(WaitFor(Scene::JackTop));
  EXPECT_FALSE(SaveManager::HasKey(SaveKey::JackBattleStatus));
}

TEST_F(Jack, AFailedPreparationCostsNothing) {
  ASSERT_NO_FATAL_FAILURE(Join());
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  server.faults.Add("jack/battle/user/preparation", Server::Fault::Status);
  auto before = Player::Instance().UserStatus.charisma;
  FindContested()->Get<Button>()->Press();
  App::Play(1.5);
  Tap("JackMapPopup/Fight", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::JackMap));
  // The charisma may go down only after the server has agreed, and nothing may be saved for
  // resuming.
  EXPECT_EQ(Player::Instance().UserStatus.charisma, before);
  EXPECT_FALSE(SaveManager::HasKey(SaveKey::JackBattleStatus));
}

// Whoever still looks at the old one sees it change before she can go anywhere.
TEST_F(Jack, TheMapIsDrawnAnewEveryHour) {
  ASSERT_NO_FATAL_FAILURE(Join());
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  EXPECT_TRUE(Walks::Has("City/Border"));
  // Moves the server's clock one hour on, to the next period, while the old map stays on the
  // screen until something is pressed.
  time += 3600;
  FindContested()->Get<Button>()->Press();
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Has("OK") && Startup::IsInputFree(); }, 5));
  Tap("OK", 1);
  Shot("jack-update");
  EXPECT_FALSE(Walks::Has("City/Border"));
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Has("City/Border") && Startup::IsInputFree(); }, 20));
  // The press on the old site must not be carried over to the new map.
  EXPECT_FALSE(Walks::Has("JackMapPopup"));
  App::Play(1);
  Shot("jack-updated");
}

TEST_F(Jack, BossesAreChosenByDifficulty) {
  ASSERT_NO_FATAL_FAILURE(Join());
  Me().Get<Server::JackEvent::MediaJack>().guerrilla = 25;
  time += 7 * 3600;                             // in the evening
  ASSERT_NO_FATAL_FAILURE(GoToMap());
  auto sites = ObjectWorld::FindAll<JackMapSite>();
  auto boss = std::ranges::find_if(sites, [](auto site) { return site->IsActive() && site->SiteType() == 2; });
  ASSERT_TRUE((*boss)->Get<Button>()->IsInteractable());
  (*boss)->Get<Button>()->Press();
  App::Play(1.5);
  Shot("jack-boss-site");
  Tap("Level#3", 0.5);
  Tap("JackMapPopup/Fight");
  ASSERT_TRUE(WaitFor(Scene::JackBattlePreparation)) << testing::PrintToString(Walks::Texts());
  App::Play(2);
  Shot("jack-boss");
  EXPECT_TRUE(Walks::Shows("上級"));
  // A boss fight is paid from this count instead: 25 - 10 = 15.
  EXPECT_EQ(State<Server::JackEvent::MediaJack>().guerrilla, 15);
  Tap("Difficulty", 1);
  Shot("jack-difficulty");
  Tap("JackDifficultySelectPopup/Level#1", 2.5);
  EXPECT_TRUE(Walks::Shows("初級"));
  // The levels on the screen count from 1, the enemies from 0, so the first level is index 0.
  EXPECT_EQ(SceneManager::Instance().LoadParameter<JackBattleLoadParameter>()->EnemyIndex, 0);
}

TEST_F(Jack, HowItEndsIsShownOnce) {
  ASSERT_NO_FATAL_FAILURE(Join());
  time = Server::RoundAt(Server::EventOf(OpenEventType::Jack), time).end;        // the day of the results
  auto& scenes = SceneManager::Instance();
  // The top scene is already open, so without forcing it the way in would not be played again.
  scenes.LoadScene(Scene::JackTop, {}, {.forceReload = true});
  auto canGoOn = [] { return Walks::Has("Tap") && Startup::IsInputFree(); };
  ASSERT_TRUE(App::PlayUntil(canGoOn, 20)) << testing::PrintToString(Walks::Texts());
  App::Play(1);
  Shot("jack-round-end");
  Tap("Tap", 1);
  Tap("OK", 1);                                 // the sums
  PassStories();
  // The first pass goes on from the round's end. The second enters anew without having tapped
  // further, and the overall ranking must return, but not the round's end before it.
  for (bool hasLeft : {false, true}) {          // before she has seen all: it comes again
    SCOPED_TRACE(hasLeft);
    if (hasLeft) scenes.LoadScene(Scene::JackTop, {}, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil(canGoOn, 20)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    EXPECT_TRUE(Walks::Shows("総合順位"));
  }
  Shot("jack-end-own");
  Tap("Tap", 2);
  EXPECT_TRUE(Walks::Shows("FINAL RANKING"));
  Shot("jack-end-teams");
  Tap("Tap", 1);
  PassStories();
  EXPECT_FALSE(Walks::Has("Tap"));
  scenes.LoadScene(Scene::JackTop, {}, {.forceReload = true});
  App::Play(4);
  // The four seconds give the ending time to appear if it were still due. Having seen the final
  // ranking settles it.
  EXPECT_FALSE(Walks::Has("Tap"));
}
