/*
 * Lets written-down fingers play tiny charts and compares the evaluations that come out, their
 * number included. Judge turns the acts into touches frame by frame and collects what the play
 * reports; the table of cases runs through it at three frame rates, which must not make a
 * difference. The last test goes without Judge, because it needs a pause between the frames.
 * Nearly all charts put their note at second 2, so a case's times show directly how early or late
 * a finger is.
 */
#include "Stage.h"
#include <gmock/gmock.h>

using testing::ElementsAreArray;
using enum World::ChartNoteType;
using E = Evaluation;

namespace {

// What one finger does: at a time, in seconds, on a place in lanes and parts of the height.
struct Act {
  enum Kind { Down, Move, Up } kind;
  // Lanes are counted from the middle, while a chart counts from the left: place 3 of a chart is 0
  // here, 0 is -3 and 5 is 2. The usual height lies on the ground, and sky notes need a higher
  // one.
  float time, lane = 0, height = -0.3f;
  int finger = 1;
};
using enum Act::Kind;

// The evaluations in the order in which they came, whatever the speed of the screen.
std::vector<E> Judge(const World::Chart& chart, const std::vector<Act>& acts, int framesPerSecond) {
  // An act reaches the first frame that is not before it, together with its age there. At 30
  // frames a touch at 2.04 arrives with frame 62, at 2.067, as 0.027 old, so it can be judged by
  // its own time and not by the frame's.
  Live::Play play({.Chart = Read(chart), .Atk = 1000, .Tension = 300});
  std::vector<E> seen;
  auto subscription = play.OnJudged.Subscribe([&](const Live::Play::Judged& judged) { seen.push_back(judged.Evaluation); });
  Engine::Touches fingers;
  // Runs on across the frames, so the acts have to be sorted by time: one out of order would hold
  // up those behind it.
  size_t next = 0;
  for (int frame = 1; frame <= 4 * framesPerSecond; ++frame) {
    float time = static_cast<float>(frame) / static_cast<float>(framesPerSecond);
    for (; next < acts.size() && acts[next].time <= time; ++next) {
      auto& act = acts[next];
      auto pixel = play.Settings().Screen.ToPixel({act.lane, act.height});
      if (act.kind == Down) fingers.Down(act.finger, pixel, time - act.time);
      if (act.kind == Move) fingers.Move(act.finger, pixel);
      if (act.kind == Up) fingers.Up(act.finger, pixel, time - act.time);
    }
    // Called in every frame, also without a new act: a resting finger has to be seen on its hold,
    // and missed notes need the time to pass.
    play.Update(time, fingers.NextFrame(1.f / static_cast<float>(framesPerSecond)));
  }
  return seen;
}

// A beat is half a second at 192 ticks a measure and tempo 120.
constexpr int at2s = 4 * beat, at3s = 6 * beat;
// A hold in the middle lane from second 2 to second 3.
World::Chart LongNote(World::ChartNoteType start, World::ChartNoteType end) { return {192, {{at2s, start, 3}, {at3s, end, 3}}}; }

}

TEST(Judgement, OfEveryKindOfNote) {
  // The notes of the pair are 4 ticks or 0.042 seconds apart, close enough for one touch at 2.03
  // to suit both. It may take only one.
  World::Chart tap{192, {{at2s, Tap, 3}}}, flick{192, {{at2s, Flick, 3}}}, pair{192, {{at2s, Tap, 3}, {at2s + 4, Tap, 3}}};
  // The hold goes from the leftmost place to place 5 within half a second and stays there, so a
  // finger has to be at 2 by second 2.5.
  World::Chart bend{192, {{at2s, LongStart, 0}, {5 * beat, LongMiddle, 5}, {at3s, LongEnd, 5}}};
  auto hold = LongNote(LongStart, LongEnd), sky = LongNote(SkyLongStart, SkyLongEnd), thrown = LongNote(LongStart, LongEndFlick);
  constexpr float high = 0.1f;
  // The cases enclose the limits: a tap 0.18 off is still Bad and 0.22 off is a Miss, while a sky
  // note has no Bad and is missed at 0.16. One evaluation is expected for each judged note, so a
  // hold whose start is broken gives a single one: its end is not judged any more.
  struct {
    const char* what;
    World::Chart chart;
    std::vector<Act> acts;
    std::vector<E> expected;
  } cases[]{
    {"late by 0.04", tap, {{Down, 2.04f}, {Up, 2.1f}}, {E::Perfect}},
    {"early by 0.09", tap, {{Down, 1.91f}, {Up, 2}}, {E::Great}},
    {"late by 0.14", tap, {{Down, 2.14f}, {Up, 2.2f}}, {E::Good}},
    {"early by 0.18", tap, {{Down, 1.82f}, {Up, 2}}, {E::Bad}},
    {"too early", tap, {{Down, 1.78f}, {Up, 2}}, {E::Miss}},
    {"a lane beside", tap, {{Down, 2, 0.9f}, {Up, 2.1f}}, {E::Perfect}},
    {"more than a lane beside", tap, {{Down, 2, 1.1f}, {Up, 2.1f}}, {E::Miss}},
    {"one touch, two notes", pair, {{Down, 2.03f}, {Up, 2.1f}}, {E::Perfect, E::Miss}},
    {"a second finger takes the other", pair, {{Down, 2.03f}, {Down, 2.035f, 0, -0.3f, 2}, {Up, 2.1f}, {Up, 2.1f, 0, -0.3f, 2}},
      {E::Perfect, E::Perfect}},

    {"let go in time", hold, {{Down, 2}, {Up, 3.05f}}, {E::Perfect, E::Perfect}},
    {"let go 0.1 early", hold, {{Down, 2}, {Up, 2.9f}}, {E::Perfect, E::Great}},
    {"let go 0.25 early", hold, {{Down, 2}, {Up, 2.75f}}, {E::Perfect, E::Miss}},
    {"held on", hold, {{Down, 2}, {Up, 3.5f}}, {E::Perfect, E::Miss}},
    {"a broken start takes the hold along", hold, {{Down, 1.82f}, {Up, 3}}, {E::Bad}},
    {"along a bend", bend, {{Down, 2, -3}, {Move, 2.45f, 2}, {Up, 3, 2}}, {E::Perfect, E::Perfect, E::Perfect}},
    {"off the bend", bend, {{Down, 2, -3}, {Up, 3, -3}}, {E::Perfect, E::Miss}},

    {"sky: 0.16 off is not hit at all", sky, {{Down, 1.84f, 0, high}, {Up, 3, 0, high}}, {E::Miss}},
    {"sky: pulled down", sky, {{Down, 2, 0, high}, {Move, 3, 0, -0.3f}, {Up, 3.1f, 0, -0.3f}}, {E::Perfect, E::Perfect}},
    {"sky: let go 0.1 early", sky, {{Down, 2, 0, high}, {Up, 2.9f, 0, high}}, {E::Perfect, E::Good}},
    {"sky: let go 0.16 early", sky, {{Down, 2, 0, high}, {Up, 2.84f, 0, high}}, {E::Perfect, E::Miss}},

    {"thrown", thrown, {{Down, 2}, {Move, 3, 0, 0}, {Up, 3.1f, 0, 0}}, {E::Perfect, E::Perfect}},
    {"lifted in place of thrown", thrown, {{Down, 2}, {Up, 3}}, {E::Perfect, E::Good}},
    {"flicked", flick, {{Down, 2}, {Move, 2.01f, 0, 0}, {Up, 2.1f, 0, 0}}, {E::Perfect}},
    {"flicked and lifted within a frame", flick, {{Down, 1.96f}, {Move, 2.002f, 0, 0}, {Up, 2.005f, 0, 0}}, {E::Perfect}},
    {"touched and lifted", flick, {{Down, 2}, {Up, 2.1f}}, {E::Good}},
    {"rested on", flick, {{Down, 2}, {Up, 2.5f}}, {E::Good}},
  };
  // Fast and slow screens must agree on each case. With 30 frames a whole flick can fall between
  // two of them, with 144 it is spread over several.
  for (auto& one : cases)
    for (int frames : {30, 60, 144})
      EXPECT_THAT(Judge(one.chart, one.acts, frames), ElementsAreArray(one.expected)) << one.what << " at " << frames;
}

TEST(Judgement, AFingerLiftedInThePauseLetsGoAfterIt) {
  Live::Play play({.Chart = Read(LongNote(LongStart, LongEnd)), .Atk = 1000, .Tension = 300});
  Engine::Touches fingers;
  auto pixel = play.Settings().Screen.ToPixel({0, -0.3f});
  play.Update(1, {});
  fingers.Down(1, pixel);
  play.Update(2, fingers.NextFrame(0.016f));
  // Just before the end the finger still holds, and the sound of the hold must be on.
  play.Update(2.95f, fingers.NextFrame(0.016f));
  EXPECT_TRUE(play.IsHoldSounding.Value());
  play.Pause(fingers.NextFrame(0.016f));
  fingers.Up(1, pixel);
  // This frame is taken and thrown away: the play does not hear of the lifted finger. After Resume
  // it has to notice by itself that the finger is no longer there.
  fingers.NextFrame(0.016f);
  play.Resume();
  play.Update(2.96f, fingers.NextFrame(0.016f));
  // Both ends of the hold count in the first class: the start was hit at second 2, and letting go
  // is noticed at 2.96, only 0.04 early.
  EXPECT_EQ(play.RootModel.ComboModel.Evaluations()[0], 2);
  EXPECT_FALSE(play.IsHoldSounding.Value());
}
