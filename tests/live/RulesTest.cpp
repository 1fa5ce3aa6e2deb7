/*
 * Checks the rules of a live without a scene: what skills do, how score, tension and combo move,
 * and how whole plays are judged. The first tests work on single models, with Skills tying a unit,
 * a clock and the tension to one SkillManager; the later ones step a Live::Play by hand, with
 * fingers, with none or with the automatic player. Skill rows go into a global table, so they have
 * to be provided before a manager or a play looks them up.
 */
#include "Stage.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/TapTimingModel.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using enum LiveSkillType;
using Evaluation::Perfect, Evaluation::Great, Evaluation::Good, Evaluation::Bad, Evaluation::Miss;

namespace {

// Nine cards; each test gives some of them a skill.
struct Unit {
  // The list holds addresses of elements of cards, so cards must not grow afterwards, and a copied
  // Unit would still point to the cards of the first. Card i + 1 has skill i + 1 and character i +
  // 11. Artist 1 is complete with 11 and 12, while artist 2 also needs 99, whom no card has.
  Unit() : cards(9) {
    for (int i = 0; i < 9; ++i) cards[i] = {.CardId = i + 1, .LiveMemberSkillId = i + 1, .CharacterId = i + 11};
    for (auto& card : cards) list.push_back(&card);
    LiveArtistMaster::Provide({{.ArtistId = 1}, {.ArtistId = 2}});
    LiveArtistMemberMaster::Provide({{.ArtistId = 1, .CharacterId = 12}, {.ArtistId = 1, .CharacterId = 11},
      {.ArtistId = 2, .CharacterId = 11}, {.ArtistId = 2, .CharacterId = 99}});
  }
  static LiveSkillMemberMaster Skill(int id, LiveSkillType type, std::vector<int32_t> params, float time = 5) {
    return {.LiveMemberSkillId = id, .Type = static_cast<int32_t>(type), .Params = std::move(params), .Time = time};
  }
  std::vector<CardMaster> cards;
  std::vector<const CardMaster*> list;
};

// The manager is built with the clock and the tension of this struct, so both are declared before
// it: members are made in the order of their declaration. The parameter hp hides the member, hence
// this->hp.
struct Skills {
  explicit Skills(std::vector<LiveSkillMemberMaster> rows, int32_t hp = 300) : hp(hp, hp), manager(clock, this->hp) {
    LiveSkillMemberMaster::Provide(std::move(rows));
    manager.Initialize(unit.list);
  }
  // The position counts from 0, so Activate(0) sets off skill 1 of card 1.
  void Activate(int position) { manager.ActivateSkill(unit.cards[position]); }
  // Moving the clock alone ends no effect; UpdateStatus has to follow it.
  void At(float time) {
    clock.Time = time;
    manager.UpdateStatus();
  }
  Unit unit;
  LiveStage::Clock clock;
  LiveStage::HpModel hp;
  SkillManager manager;
};

}

TEST(Skills, ALaterOneReplacesTheValueAndNeverShortens) {
  Skills skills({Unit::Skill(1, ScoreUp, {30}, 10), Unit::Skill(2, ScoreUp, {20}, 2), Unit::Skill(3, Multiple, {1, 4}),
    Unit::Skill(4, TensionUp, {50})});
  skills.At(100);
  skills.Activate(0);
  skills.At(101);
  // The first skill lasts until 110. The second would end at 103, so it sets the value to 20 but
  // leaves the end at 110.
  skills.Activate(1);
  EXPECT_EQ(skills.manager.GetEffect(ScoreUp), 20);
  skills.manager.PauseSkillEffect();              // nine seconds are left for the next song of a medley
  skills.At(5);
  // The clock now counts the time of another song. From 20 the nine seconds reach to 29, and at
  // exactly 29 the effect is over.
  skills.manager.ResumeSkillEffect(20);
  skills.At(28.9f);
  EXPECT_TRUE(skills.manager.IsActivating(ScoreUp));
  skills.At(29);
  EXPECT_FALSE(skills.manager.IsActivating(ScoreUp));
  // The parameters of Multiple are the ids of other skills, here 1 and 4. The tension rises to
  // 350, above the 300 it began with.
  skills.Activate(2);                             // both of its parts
  EXPECT_EQ(skills.manager.GetEffect(ScoreUp), 30);
  EXPECT_EQ(skills.hp.CurrentHp(), 350);
}

TEST(Skills, BonusesDependOnTheUnit) {
  // Cards 1 to 6: the artist whose members are here, one with a member missing, and leaders at the places 0, 3.
  Skills skills({Unit::Skill(1, ScoreUpWithUnitBonus, {10, 5, 1}), Unit::Skill(2, ScoreUpWithUnitBonus, {10, 5, 2}),
    Unit::Skill(3, ScoreUpWithLeaderBonus, {10, 5}), Unit::Skill(4, ScoreUpWithLeaderBonus, {10, 5}),
    Unit::Skill(5, ScoreFrenzy, {200, 40, 15, 100})});
  std::vector<int32_t> effects;
  // The bonus is already in the effect before anything is activated: 10 + 5 for the complete
  // artist 1 and for the leader at place 3, plain 10 for the other two.
  for (size_t i = 0; i < 4; ++i) effects.push_back(skills.manager.SkillsOf(skills.unit.cards[i])[0].Effect);
  EXPECT_THAT(effects, ElementsAre(15, 10, 10, 15));

  skills.hp.SetHp(200);                           // exactly at the threshold: it pays
  skills.Activate(4);
  EXPECT_EQ(skills.manager.GetEffect(ScoreFrenzy), 40);
  EXPECT_EQ(skills.hp.CurrentHp(), 100);
  // With 100 left, less than the threshold of 200, the skill still acts, but with 15 instead of
  // 40, and it takes nothing.
  skills.Activate(4);
  EXPECT_EQ(skills.manager.GetEffect(ScoreFrenzy), 15);
  EXPECT_EQ(skills.hp.CurrentHp(), 100);
}

// A skill note in the first lane, then taps that are hit 0.18 late or 0.09 late.
TEST(Skills, ChangeHowNotesAreJudged) {
  using World::ChartNoteType;
  // Plays one skill note at 1 second and four taps from 2 to 3.5 seconds, and returns the counts
  // from Perfect to Miss with the tension that is left. The skill lasts 100 seconds, so it covers
  // all the taps once its note is hit.
  auto play = [](LiveSkillType type, float late, bool isSkillHit = true) {
    Unit unit;
    LiveSkillMemberMaster::Provide({Unit::Skill(1, type, {2}, 100)});
    World::Chart chart{192, {{2 * beat, ChartNoteType::Skill, 3}}};
    for (int i = 0; i < 4; ++i) chart.notes.push_back({(4 + i) * beat, ChartNoteType::Tap, 3});
    Live::Play live({.Difficulty = Difficulty::Hard, .Chart = Read(chart), .Unit = unit.list, .Atk = 1000, .Tension = 300});
    Engine::Touches fingers;
    auto middle = live.Settings().Screen.ToPixel({0, -0.3f});
    for (float time = 0.05f; time < 0.5f; time += 0.05f) live.Update(time, {});
    for (auto& note : live.Notes.AllNotes()) {
      float time = note.Time + (note.SkillCard ? 0 : late);
      // The frame just before has no touch, so the touch begins in the frame of the note's own
      // moment. The finger is lifted a frame later, or it couldn't go down anew for the next note.
      live.Update(time - 0.01f, {});
      if (note.SkillCard && !isSkillHit) continue;
      fingers.Down(1, middle);
      live.Update(time, fingers.NextFrame(0.01f));
      fingers.Up(1, middle);
      live.Update(time + 0.01f, fingers.NextFrame(0.01f));
    }
    return std::pair(live.RootModel.ComboModel.Evaluations(), live.RootModel.HpModel.CurrentHp());
  };
  EXPECT_EQ(play(ScoreUp, 0.18f), std::pair(std::array{1, 0, 0, 4, 0}, 300 - 4 * 15));
  // The two charges turn two Bad into Good, which costs nothing; the other two cost 15 each.
  EXPECT_EQ(play(ComboContinue, 0.18f), std::pair(std::array{1, 0, 2, 2, 0}, 300 - 2 * 15));     // two charges
  // 0.09 late is a Great, as the ScoreUpPerfect row shows; the wider window makes it a Perfect.
  EXPECT_EQ(play(EvaluationExpand, 0.09f), std::pair(std::array{5, 0, 0, 0, 0}, 300));
  EXPECT_EQ(play(DamageGuard, 0.18f), std::pair(std::array{1, 0, 0, 4, 0}, 300));
  // The missed skill note costs 30 itself and leaves the taps without their guard.
  EXPECT_EQ(play(DamageGuard, 0.18f, false), std::pair(std::array{0, 0, 0, 4, 1}, 300 - 4 * 15 - 30));
  EXPECT_EQ(play(ScoreUpPerfect, 0.09f), std::pair(std::array{1, 4, 0, 0, 0}, 300 - 4 * 30));    // nothing but Perfect is forgiven
}

TEST(Score, GrowsWithTheComboAndReachesTheBorders) {
  Skills skills({Unit::Skill(1, ScoreHarmony, {50})});
  LiveStage::ScoreModel score(0, 20'000);
  LiveStage::Main::ScorePresenter presenter(score, skills.manager, 1000, 100);
  // Each note weighs 1 + 0.001 * combo, and 5050 is the sum of the combos 1 to 100, so the weights
  // add up to 105.05. A full combo of Perfect thus comes to 1000 * 20 = 20'000, the border of S. A
  // Great at combo 10 gives 9.52 * 0.8 * 1.01 * 20, rounded to 154.
  float base = 1000 / (0.001f * 5050 + 100);
  EXPECT_EQ(presenter.calculateDelta(Great, 10), std::nearbyint(base * 0.8f * 1.01f * 20));
  for (int combo = 1; combo <= 100; ++combo) {
    presenter.AddEvaluation(Perfect, combo);
    presenter.AddEvaluation(Bad, 0);
    // Forty notes make about 7770 points and forty-two about 8170; the border of C lies between
    // them.
    if (combo == 40) EXPECT_EQ(score.CurrentRank(), ScoreRank::D);
    if (combo == 42) EXPECT_EQ(score.CurrentRank(), ScoreRank::C);
  }
  // Each Perfect is rounded to a whole number and can be off by half a point, which makes at most
  // 50 over a hundred notes.
  EXPECT_NEAR(score.CurrentScore(), 20'000, 50);
  EXPECT_EQ(LiveStage::ScoreModel(9000, 20'000).CurrentRank(), ScoreRank::C);     // a live that goes on
  EXPECT_EQ(LiveStage::ScoreModel(20'000, 20'000).CurrentRank(), ScoreRank::S);
  // The bonus for the combo stops growing at 1000 at the latest.
  EXPECT_EQ(presenter.calculateDelta(Perfect, 1500), presenter.calculateDelta(Perfect, 1000));
  auto alone = presenter.calculateDelta(Perfect, 10);
  skills.Activate(0);
  // 192 points become about 288.
  EXPECT_NEAR(presenter.calculateDelta(Perfect, 10), alone * 1.5, 1);
  score.AddScore(-100'000);
  EXPECT_EQ(score.CurrentScore(), 0);
}

TEST(Tension, CostsByDifficulty) {
  Skills skills({});
  struct {
    Difficulty difficulty;
    int bad, miss;
  } rows[]{{Difficulty::Easy, 5, 10}, {Difficulty::Normal, 10, 20}, {Difficulty::Hard, 15, 30}, {Difficulty::Expert, 20, 40},
    {Difficulty::Legend, 20, 40}, {Difficulty::Another, 15, 30}, {Difficulty::Variety, 15, 30}};
  for (auto& row : rows) {
    LiveStage::HpModel hp(100, 100);
    LiveStage::Main::HpPresenter presenter(hp, skills.manager, row.difficulty);
    for (auto evaluation : {Perfect, Great, Good, Bad}) presenter.UpdateHp(evaluation, LiveSituation::Normal);
    EXPECT_EQ(hp.CurrentHp(), 100 - row.bad);
    presenter.UpdateHp(Miss, LiveSituation::Normal);
    // Under LiveSituation::Test a miss costs nothing, so the sum below holds one miss and not two.
    presenter.UpdateHp(Miss, LiveSituation::Test);
    EXPECT_EQ(hp.CurrentHp(), 100 - row.bad - row.miss);
    // Twenty more misses cost at least 200, even on Easy, so the tension reaches zero in each row
    // and stays there.
    for (int i = 0; i < 20; ++i) presenter.UpdateHp(Miss, LiveSituation::Normal);
    EXPECT_TRUE(hp.IsZero());
  }
}

TEST(Tension, IsGuardedAndHealedWhileThereIsSome) {
  Skills skills({Unit::Skill(1, DamageGuard, {}), Unit::Skill(2, TensionUp, {50})}, 100);
  LiveStage::Main::HpPresenter presenter(skills.hp, skills.manager, Difficulty::Hard);
  skills.Activate(0);
  for (auto evaluation : {Bad, Miss}) presenter.UpdateHp(evaluation, LiveSituation::Normal);
  EXPECT_EQ(skills.hp.CurrentHp(), 100);
  // Once the tension is gone, healing doesn't bring it back.
  skills.hp.SetHp(0);
  skills.Activate(1);
  EXPECT_TRUE(skills.hp.IsZero());
}

TEST(Combo, WhatTheLiveCanStillBecome) {
  LiveStage::ComboModel combo({}, 4);
  std::vector<ComboStatus> seen;
  for (auto evaluation : {Perfect, Good, Bad, Perfect}) {
    combo.AddEvaluation(evaluation);
    seen.push_back(combo.CurrentComboStatus());
  }
  EXPECT_THAT(seen, ElementsAre(ComboStatus::FullPerfect, ComboStatus::FullCombo, ComboStatus::Normal, ComboStatus::Normal));
  EXPECT_EQ(std::pair(combo.CurrentCombo(), combo.MaxCombo()), std::pair(1, 2));
  // One Perfect and one Great are restored: the Great rules out FullPerfect, but the combo is
  // whole.
  EXPECT_EQ(LiveStage::ComboModel({2, 2, {1, 1}}, 4).CurrentComboStatus(), ComboStatus::FullCombo);      // a live that goes on
}

TEST(TapTiming, FifteenBinsInThreeKinds) {
  float gaps[]{-0.2f, -0.05f, 0, 0.01f, 0.02f, 0.2f, 1.5f, 0.3f};       // one on a border, one outside
  LiveStage::TapTimingModel model(gaps);
  // 1.5 falls into no bin, yet it counts in the total: 2, 3 and 2 of 8 give 25, 37.5 and 25
  // percent, which don't add up to 100.
  EXPECT_THAT(model.GapCountList(), ElementsAre(1, 0, 0, 0, 1, 0, 0, 2, 1, 0, 0, 0, 0, 0, 2));
  using enum TapTimingCategory;
  EXPECT_THAT(
    (std::array{model.Percentage(Slow), model.Percentage(Just), model.Percentage(Fast)}), ElementsAre(25, 38, 25));  // 37.5 to the even one
  EXPECT_EQ(LiveStage::TapTimingModel::FullPerfect().Percentage(Just), 100);
}

TEST(Play, WhoeverHasLeftFindsThePause) {
  World::Chart chart;
  for (int i = 0; i < 100; ++i) chart.notes.push_back({i * beat, World::ChartNoteType::Tap, 3});
  Live::Play play({.Chart = Read(chart), .Atk = 1, .Tension = 1, .IsMonitorLeft = true});
  float time = 0;
  while (!play.RootModel.PauseModel.IsPausing.Value() && time < 60) play.Update(time += 0.02f, {});
  // The pause comes by itself after ten misses in a row. The single point of tension is gone by
  // then, and the notes were judged all the same.
  EXPECT_EQ(play.RootModel.ComboModel.Evaluations()[4], 10);
  EXPECT_TRUE(play.RootModel.IsGameOver());
}

TEST(Play, AutomaticPlayNeedsNoFinger) {
  using enum World::ChartNoteType;
  World::Chart chart{192,
    {{beat, Tap, 3}, {2 * beat, LongStart, 0}, {3 * beat, LongMiddle, 2}, {4 * beat, LongEndFlick, 2}, {5 * beat, Flick, 1},
      {6 * beat, SkyLongStart, 1}, {7 * beat, SkyLongMiddle, 4}, {8 * beat, SkyLongEnd, 4}}};
  Live::Play play({.PlayMode = LivePlayMode::Auto, .Chart = Read(chart), .Atk = 1, .Tension = 1});
  // Five seconds reach beyond the last note, which comes after eight beats, at 4 seconds.
  for (float time = 0; time < 5; time += 0.016f) play.Update(time, {});
  EXPECT_TRUE(play.RootModel.ComboModel.IsFullPerfect());
}

// Whoever misses the beginning has lost the end, however well she lets go.
TEST(Play, ABrokenHoldIsLostToItsEnd) {
  using enum World::ChartNoteType;
  World::Chart chart{192, {{4 * beat, LongStart, 3}, {8 * beat, LongEnd, 3}}};
  Live::Play play({.Chart = Read(chart), .Atk = 1, .Tension = 100});
  Engine::Touches fingers;
  auto middle = play.Settings().Screen.ToPixel({0, -0.3f});
  float end = play.Notes.AllNotes()[1].Time;
  for (float time = 0; time < end + 1; time += 0.02f) {
    // The hold begins at 2 seconds and ends at 4, but the finger comes at 3.5. The tolerance of
    // 0.01 is half a step, which picks the frame nearest to the moment.
    if (std::abs(time - end + 0.5f) < 0.01f) fingers.Down(1, middle);
    if (std::abs(time - end) < 0.01f) fingers.Up(1, middle);
    play.Update(time, fingers.NextFrame(0.02f));
  }
  // A hold that is lost at its start counts as one Miss, not as one for each of its two notes.
  EXPECT_THAT(play.RootModel.ComboModel.Evaluations(), ElementsAre(0, 0, 0, 0, 1));
  EXPECT_TRUE(play.Notes.AllNotes()[1].isThurough);  // it passes by in grey
}

// The same fingers give the same live, and a worse player a worse one.
TEST(Play, IsTheSameTwice) {
  World::Chart chart;
  // A note every 24 ticks is one every quarter of a second, so the last comes at 74.75 seconds,
  // before the 80 played. The lanes go 0, 2, 4, 6, 1, 3, 5.
  for (int i = 0; i < 300; ++i) chart.notes.push_back({i * 24, World::ChartNoteType::Tap, i * 2 % 7});
  auto score = [&](float accuracy, uint64_t seed) {
    Stage stage({.Chart = Read(chart), .Atk = 10'000, .Tension = 300}, accuracy, seed);
    stage.PlayUntil(80);
    return stage.play.RootModel.ScoreModel.CurrentScore();
  };
  EXPECT_EQ(score(0.8f, 3), score(0.8f, 3));
  EXPECT_NE(score(0.8f, 3), score(0.8f, 4));
  EXPECT_GT(score(0.95f, 1), score(0.5f, 1));
}
