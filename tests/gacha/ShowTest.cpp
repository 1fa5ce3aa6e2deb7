// What follows a draw: letters that may pretend, idols one by one, the caravan's cards, and the result behind all of it.
#include "tests/gacha/AtDraw.h"
#include "device/sound/SoundManager.h"
#include "gacha/audition/ZenithAuditionScene.h"
#include <map>

using namespace ovo::Gacha;

struct ShowTest : AtDraw {
  void TapAnywhere() {
    auto& fingers = program.GetWindow().Fingers();
    fingers.Down(0, {300, 300});
    App::Frame(1 / 60.);
    fingers.Up(0, {300, 300});
    App::Frame(1 / 60.);
  }
  void ExpectResult(double within) {
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::GachaResult); }, within));
    EXPECT_EQ(SceneManager::Instance().LoadParameter(), parameter);
    App::Play(3);                                 // nothing of the show runs on
    EXPECT_EQ(SoundManager::Instance().CurrentBgm(), "bgm_008");
    EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::GachaResult));
  }
};

// How often a letter pretends, and that it never shows less than it may.
TEST(Letter, PretendsAsOftenAsItShouldAndNeverTooMuch) {
  using enum Rarity;
  constexpr int draws = 60'000;
  Random chance(5);
  struct Case {
    Rarity rarity, lowest;
    std::map<Rarity, double> shown;
  };
  for (auto& [rarity, lowest, expected] :
    {Case{Platinum, Bronze, {{Platinum, 2 / 3.}, {Silver, 1 / 6.}, {Gold, 7 / 66.}, {GoldPlus, 4 / 66.}}},
      {Birthday, SilverS, {{Birthday, 2 / 3.}, {Silver, 1 / 6.}, {Gold, 7 / 66.}, {GoldPlus, 4 / 66.}}},
      {Platinum, GoldS, {{Platinum, 2 / 3.}, {Gold, 7 / 33.}, {GoldPlus, 4 / 33.}}},
      {PlatinumS, GoldPlus, {{PlatinumS, 2 / 3.}, {GoldPlus, 1 / 3.}}}, {Platinum, Platinum, {{Platinum, 1}}},
      {Platinum, None, {{Platinum, 1}}}, {Gold, Silver, {{Gold, 13 / 22.}, {Silver, 9 / 22.}}}, {GoldPlusS, Gold, {{GoldPlusS, 1}}},
      {Silver, Bronze, {{Silver, 1}}}}) {
    std::map<Rarity, int> shown;
    for (int i = 0; i < draws; ++i) {
      auto disguise = DisguiseOf(rarity, lowest, chance);
      ++shown[disguise.shown];
      // It rises step by step, up to what it is.
      auto steps = disguise.raises;
      steps.push_back(disguise.shown);
      ASSERT_TRUE(std::ranges::is_sorted(steps, std::greater())) << NameOf(rarity);
      ASSERT_EQ(steps.front(), rarity);
    }
    for (auto& [look, count] : shown) {
      ASSERT_TRUE(expected.contains(look)) << NameOf(rarity) << " as " << NameOf(look);
      EXPECT_NEAR(count / double{draws}, expected.at(look), 0.01) << NameOf(rarity) << " as " << NameOf(look);
    }
    EXPECT_EQ(shown.size(), expected.size()) << NameOf(rarity);
  }
}

TEST_F(ShowTest, SignsSayTheTruth) {
  auto many = [](
                const std::vector<int64_t>& cards) { return ZenithAuditionScene::existManyRareCards(Drawn(cards)->ResultModel->GetCards); };
  std::vector<int64_t> four{101, 101, 101, 101, 101, 101, 101, 101, 103, 203, 304};      // two gold, one gold plus
  EXPECT_FALSE(many(four));
  four[0] = 303;
  EXPECT_TRUE(many(four));
  EXPECT_FALSE(many({107}));                      // a birthday is another matter

  auto evolvable = [](const std::vector<int64_t>& cards) {
    return ZenithAuditionScene::existEvolvableCard(Drawn(cards)->ResultModel->GetCards, {});
  };
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  EXPECT_FALSE(evolvable({105}));
  EXPECT_TRUE(evolvable({105, 205, 105}));
  EXPECT_FALSE(evolvable({101, 101}));            // has no other form
}

TEST_F(ShowTest, ElevenLettersAndOneMoreAreReadByThemselves) {
  ASSERT_NO_FATAL_FAILURE(Show(Scene::ZenithAudition, Drawn({101, 202, 303, 404, 505, 607, 701, 801, 901, 1001, 1101, 1205})));
  App::Play(5);
  TapAnywhere();                                  // the way there is known
  App::Play(1);
  Tap("Auto");
  ExpectResult(120);
}

// The light in which the first one left does not lie over the eyes of the next.
TEST_F(ShowTest, EverySilenceIsSeen) {
  ASSERT_NO_FATAL_FAILURE(Show(Scene::ZenithAudition, Drawn({505, 605})));
  App::Play(5);
  TapAnywhere();
  App::Play(1);
  Tap("Auto");
  int silences = 0;
  for (bool isShown = false; !SceneManager::Instance().IsCurrentScene(Scene::GachaResult); App::Frame(1 / 30.)) {
    auto silence = ObjectWorld::FindObject("Silence");
    bool isNow = silence && silence->IsActive();
    if (isNow && !std::exchange(isShown, true)) {
      ++silences;
      EXPECT_FALSE(silence->Parent()->FindChild("Cover")->IsActive());
    }
    isShown = isNow;
    ASSERT_LT(Time::Seconds(), 200);
  }
  EXPECT_EQ(silences, 2);
}

// Whenever she has seen enough: in the dark, while letters come, while one rises, while an idol speaks.
TEST_F(ShowTest, TheShowCanBeLeftAtEveryMoment) {
  for (double seconds : {0., 0.8, 4.5, 8., 10., 11.3, 13.5, 17.}) {
    SCOPED_TRACE(seconds);
    ASSERT_NO_FATAL_FAILURE(Show(Scene::ZenithAudition, Drawn({505})));
    App::Play(seconds);
    App::PlayUntil(Startup::IsInputFree, 5);      // pictures that are missing here are asked for in vain
    if (seconds > 11) Tap("Open", 0);
    Tap("Skip", 0);
    ASSERT_NO_FATAL_FAILURE(ExpectResult(10));
  }
}

TEST_F(ShowTest, TheCaravanTurnsOverEveryCard) {
  ASSERT_NO_FATAL_FAILURE(Show(Scene::ScoutCaravan, Drawn({101, 202, 303}, true)));
  App::Play(9);
  EXPECT_EQ(ObjectWorld::FindObject("Seen")->Children().size(), 3u);     // the first two, and the pattern
  ExpectResult(20);
}

TEST_F(ShowTest, ATapEndsTheCaravan) {
  std::vector<int64_t> cards(12, 101);            // more than there are places
  ASSERT_NO_FATAL_FAILURE(Show(Scene::ScoutCaravan, Drawn(cards, true)));
  App::Play(0.5);
  TapAnywhere();
  ExpectResult(10);
}

TEST_F(ShowTest, NewsWaitForTheResult) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  static int told;
  told = 0;
  Hooks::showForcedPopups = [] { ++told; };
  ASSERT_NO_FATAL_FAILURE(Show(Scene::ScoutCaravan, Drawn({101}, true)));
  EXPECT_EQ(told, 0);
  ExpectResult(20);
  EXPECT_EQ(told, 1);
}

TEST_F(ShowTest, NothingDrawnIsNoShow) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  parameter = Drawn({999999});
  SceneManager::Instance().LoadScene(Scene::ZenithAudition, parameter);
  ExpectResult(10);
}
