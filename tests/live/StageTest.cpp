#include "OneSong.h"
#include "engine/Walk.h"
#include "live/stage/AutoPlayer.h"
#include "live/stage/DirectLive.h"
#include "live/stage/LaneKeys.h"
#include "live/stage/LiveStageManager.h"
#include "live/view/AlternateFade.h"
#include "ui/widgets/SmallWidgets.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

struct StageTest : testing::Test, OneSong {
  ~StageTest() override { LiveStageManager::direct = {}; }
};

TEST_F(StageTest, ASongFromTheCountInToItsResult) {
  WriteMusic();
  auto effect = Layouts::Create<TouchSwipeEffect>("TouchSwipeEffect");
  effect->Host().KeepAcrossScenes();
  effect->Show();                                // outside of lives only one finger counts
  ASSERT_TRUE(DirectLive::Start(musicId, 3));
  std::array<int32_t, 5> counts{};
  int notes = 0;
  LiveStageManager::direct.showResult = [&](auto&, const Live::Play& play) {
    counts = play.RootModel.ComboModel.Evaluations();
    notes = play.Notes.TotalCombo();
    return Task<>();
  };
  auto& sound = SoundManager::Instance();
  ASSERT_TRUE(App::PlayUntil([&] { return sound.Time() > 0.6f; }));

  // In the pause everything stands still, until it has been counted in again.
  Walks::Tap(program, "Pause");
  float time = sound.Time();
  App::Play(5);
  EXPECT_EQ(sound.Time(), time);
  EXPECT_TRUE(Walks::Shows("ライブを再開しますか？"));
  Walks::Tap(program, "再開");
  App::Play(2);
  EXPECT_EQ(sound.Time(), time);
  App::Play(2);
  EXPECT_GT(sound.Time(), time);

  Live::Perform(program.GetWindow().Fingers(), 1);
  EXPECT_TRUE(App::PlayUntil([&] { return notes > 0; }));
  EXPECT_THAT(counts, ElementsAre(notes, 0, 0, 0, 0));
  EXPECT_EQ(Time::Scale(), 1);
}

// Nobody stays in a stage without music.
TEST_F(StageTest, AMissingSongLeadsAway) {
  ASSERT_TRUE(DirectLive::Start(musicId, 3));
  EXPECT_TRUE(App::PlayUntil([] { return !LiveStageManager::direct.back; }));
  EXPECT_FALSE(DirectLive::Start(99, 1));
}

TEST(LaneKeys, PlayEveryKindOfNote) {
  using enum TouchPhase;
  LiveStage::Main::TouchScreen screen{{1136, 640}};
  LiveStage::Main::LaneKeys keys;
  auto frame = [&](std::vector<KeyEvent> events) {
    std::vector<std::tuple<int, TouchPhase, int>> seen;
    for (auto& touch : keys.AddTo({}, events, screen, 1 / 60.f)) seen.emplace_back(std::lround(screen.ToLane(touch.position).x), touch.phase, touch.delta.y > 0 ? 1 : touch.delta.y < 0 ? -1 : 0);
    return seen;
  };
  EXPECT_THAT(frame({{.key = Key::S}, {.key = Key::L}, {.key = Key::Q}}), ElementsAre(std::tuple(-3, Began, 0), std::tuple(3, Began, 0)));
  EXPECT_THAT(frame({{.key = Key::L, .down = false}}), ElementsAre(std::tuple(-3, Moved, 1), std::tuple(3, Moved, 1)));           // flicks up
  EXPECT_THAT(frame({{.key = Key::S, .repeated = true}}), ElementsAre(std::tuple(-3, Stationary, 0), std::tuple(3, Moved, -1)));  // and down when it is let go
  EXPECT_THAT(frame({}), ElementsAre(std::tuple(-3, Stationary, 0), std::tuple(3, Ended, 0)));
  EXPECT_THAT(frame({}), ElementsAre(std::tuple(-3, Stationary, 0)));
}

TEST(AlternateFade, GivesEachTwoSecondsOfSix) {
  App::Start({.stepped = true});
  auto make = [] { return Object::Create("Group")->Add<CanvasGroup>(); };
  auto first = make(), second = make();
  AlternateFade fade(*first, *second, 0.5f, 2);
  std::vector<std::pair<int, int>> seen;
  for (int i = 0; i < 12; ++i) {
    App::Play(1);
    if (i % 3 == 1) seen.emplace_back(std::lround(first->Alpha()), std::lround(second->Alpha()));
  }
  EXPECT_THAT(seen, ElementsAre(std::pair(0, 1), std::pair(1, 0), std::pair(0, 1), std::pair(1, 0)));
  App::End();
}
