#include "Stage.h"
#include "engine/App.h"
#include "world/charts/Charts.h"
#include <gmock/gmock.h>

using testing::Each;
using testing::FloatNear;

static Live::Setup SetupFor(const World::Chart& chart, int bpm, int difficulty = 2) {
  return {.Difficulty = static_cast<Difficulty>(difficulty),
    .Chart = Read(chart, bpm),
    .Atk = 20'000,
    .Tension = 300,
    .ScoreRankSBorder = 400'000};
}

// What every song of the game promises: whoever is always on time gets everything, at any speed of the screen.
TEST(WholeSongs, APerfectPlayerGetsEverything) {
  int frames[]{30, 60, 144}, turn = 0;
  for (auto& song : World::MakeCharts("world"))
    for (auto& chart : song.charts) {
      int rate = frames[turn++ % 3];
      SCOPED_TRACE(song.song.About("title") + " " + std::to_string(static_cast<int>(chart.difficulty)) + " at " + std::to_string(rate));
      Stage stage(SetupFor(chart.chart, song.song.tempo, static_cast<int>(chart.difficulty)));
      stage.PlayUntil(song.seconds, rate);
      auto& combo = stage.play.RootModel.ComboModel;
      EXPECT_EQ(stage.Counts()[0], chart.notes)
        << stage.Counts()[1] << " " << stage.Counts()[2] << " " << stage.Counts()[3] << " " << stage.Counts()[4];
      EXPECT_TRUE(combo.IsFullPerfect());
      EXPECT_THAT(stage.play.Input->GapList(), Each(FloatNear(0, 0.001f)));
      EXPECT_NEAR(stage.play.RootModel.ScoreModel.CurrentScore(), 400'000, chart.notes);
    }
}

// Early and late touches are judged by their own time, not by that of the frame that brings them. Only how far a finger has
// slid is seen once a frame.
TEST(WholeSongs, TheScreensSpeedChangesNoJudgement) {
  auto songs = World::MakeCharts("world");
  auto& song = songs[0];
  auto& chart = song.charts[3];
  std::vector<std::array<int32_t, 5>> counts;
  std::vector<std::vector<float>> gaps;
  for (int rate : {30, 60, 144}) {
    Stage stage(SetupFor(chart.chart, song.song.tempo, 4), 0.7f);
    stage.PlayUntil(song.seconds, rate);
    counts.push_back(stage.Counts());
    auto& list = stage.play.Input->GapList();
    gaps.emplace_back(list.begin(), list.end());
  }
  EXPECT_GT(counts[0][1], 0);
  for (auto& other : counts)
    for (size_t i = 0; i < other.size(); ++i) EXPECT_NEAR(other[i], counts[0][i], 0.01 * chart.notes);
  for (auto& other : gaps) EXPECT_THAT(other, testing::Pointwise(FloatNear(0.001f), gaps[0]));
}

// What a walk does: through the app, on the live that is on the stage.
TEST(Perform, PlaysTheLiveOnTheStage) {
  Engine::App::Start({.stepped = true});
  Engine::Touches fingers;
  EXPECT_THROW(Live::Perform(fingers, 1), std::runtime_error);
  Live::Play play(
    {.Chart = Read({192, {{4 * beat, World::ChartNoteType::Tap, 3}, {8 * beat, World::ChartNoteType::Flick, 2}}}), .Atk = 1, .Tension = 1});
  auto frames = Engine::EveryFrame().Subscribe([&] { play.Update(play.Time() + 1 / 60.f, fingers.NextFrame(1 / 60.f)); });
  Live::Perform(fingers, 1, 3);                  // the first note, then on
  EXPECT_EQ(play.RootModel.ComboModel.CurrentCombo(), 1);
  Live::Perform(fingers, 1);
  EXPECT_TRUE(play.RootModel.ComboModel.IsFullPerfect());
  Live::Play next({.Chart = Read({192, {{4 * beat, World::ChartNoteType::Tap, 3}}}), .Atk = 1, .Tension = 1});
  EXPECT_THROW(Live::Perform(fingers, 1), std::runtime_error);       // nobody plays its music
  Engine::App::End();
}
