/*
 * Plays cues through players on a device that is moved on by hand, and checks states, times and
 * loudness after a known number of frames. The fixture collects the left channel in its listener;
 * Pass empties that store, then lets frames of 20 ms go by, and ExpectHeard measures the two test
 * tones in what came in. Changes such as pauses and volumes are given a frame of their own before
 * anything is measured, because they do not take hold at one sample. Recorder and output clock are
 * tested at the end without the fixture.
 */
#include "Sounds.h"
#include "engine/sound/SoundRecorder.h"
#include "engine/sound/SpectrumAnalyzer.h"
#include <gtest/gtest.h>
#include <random>

using namespace Engine;
using namespace Sounds;

// Every behaviour holds for what is really rendered and for the silent device of stepped runs.
class SoundDeviceTest : public testing::TestWithParam<SoundOutput> {
protected:
  static void SetUpTestSuite() {
    folder.emplace();
    auto low = *folder / "low.wav", high = *folder / "high.wav", both = *folder / "long.wav";
    WriteWave(low, 0.5, Tone(500));
    WriteWave(high, 0.5, Tone(2000));
    WriteWave(both, 8, [](double t) { return t < 4 ? Tone(500)(t) : Tone(2000)(t); });
    WriteCueSheet(
      {{"low", low, 1, "se"}, {"long", both}, {"loop", low, -1, "", 1, 0.1, 0.4}, {"quiet", low, -1, "se", 0.25f}}, *folder / "first.acb");
    // "low" is in both sheets, but here with the tone of 2000 Hz, so the pitch heard tells which
    // sheet was used.
    WriteCueSheet({{"high", high}, {"low", high}}, *folder / "second.acb");
  }
  static void TearDownTestSuite() { folder.reset(); }
  SoundDeviceTest() : device(GetParam()) {
    device.listener = [this](std::span<const float> pcm) {
      for (size_t i = 0; i < pcm.size(); i += 2) {
        // Compares with the sample before, also across two calls, since last outlives the call.
        steepest = std::max(steepest, std::abs(pcm[i] - std::exchange(last, pcm[i])));
        heard.push_back(pcm[i]);
      }
    };
    first = device.AddSheet(*folder / "first.acb");
  }
  // Passes time in frames, and keeps what was heard meanwhile.
  void Pass(int frames) {
    // Emptied first, so a Pass(1) ahead of another Pass throws away a moment of change. A frame is
    // 960 samples, 10 whole waves of 500 Hz, which keeps the measured levels exact.
    heard.clear();
    for (int i = 0; i < frames; ++i) device.Update(1 / 50.0);
  }
  // The silent device hears nothing, and need not.
  void ExpectHeard(double low, double high, const char* what) {
    if (GetParam() == SoundOutput::Silent) return;
    EXPECT_NEAR(low, LevelOf(500, heard), 0.03) << what;
    EXPECT_NEAR(high, LevelOf(2000, heard), 0.03) << what;
  }
  static inline std::optional<Folder> folder;
  SoundDevice device;
  std::shared_ptr<const CueSheet> first;
  std::vector<float> heard;
  float last = 0, steepest = 0;                // between two samples; a click is steep
};
INSTANTIATE_TEST_SUITE_P(, SoundDeviceTest, testing::Values(SoundOutput::Silent, SoundOutput::Loopback),
  [](auto& info) { return info.param == SoundOutput::Silent ? "Silent" : "Loopback"; });

TEST_P(SoundDeviceTest, PlaysToTheEnd) {
  SoundPlayer player;
  EXPECT_EQ(SoundStatus::Stopped, player.Status());
  auto sound = player.Play("low");
  // Play by itself passes no time; the sound begins with the next update of the device.
  EXPECT_EQ(SoundStatus::Preparing, player.Status());
  EXPECT_EQ(0, sound.Milliseconds());
  Pass(10);
  EXPECT_EQ(SoundStatus::Playing, player.Status());
  EXPECT_NEAR(200, sound.Milliseconds(), 1);
  ExpectHeard(0.5, 0, "the whole sound");
  // 24 frames are 480 ms of a sound of 500 ms; two more go beyond its end.
  Pass(14);
  EXPECT_TRUE(player.IsSounding());
  Pass(2);
  EXPECT_EQ(SoundStatus::Ended, player.Status());
  // Once over, the player remembers that it ended, while the handle of the single sound has
  // nothing left to tell: stopped, and a negative time.
  EXPECT_EQ(SoundStatus::Stopped, sound.Status());
  EXPECT_LT(sound.Milliseconds(), 0);
  Pass(2);
  ExpectHeard(0, 0, "silence behind it");

  // Time counts from the place in the sound, not from the call. 100 ms are left, which is 5
  // frames, so after 6 it is over. A start at 600 ms lies behind the end, and the first update
  // finishes it.
  player.SetStartTime(400);
  sound = player.Play("low");
  EXPECT_EQ(400, sound.Milliseconds());
  Pass(6);
  EXPECT_FALSE(player.IsSounding());
  player.SetStartTime(600);
  player.Play("low");
  Pass(1);
  EXPECT_EQ(SoundStatus::Ended, player.Status());
  EXPECT_FALSE(player.Play("no such cue"));
}

TEST_P(SoundDeviceTest, StreamsLongSoundsAndCountsLoopsOn) {
  SoundPlayer music;
  // The pitch changes at 4 s. Four frames lead to 3980 ms, the next two cross the change and are
  // thrown away, and the 100 after them hold the high tone alone.
  music.SetStartTime(3900);
  auto sound = music.Play("long");
  Pass(4);
  ExpectHeard(0.5, 0, "before the change");
  Pass(2);
  Pass(100);
  ExpectHeard(0, 0.5, "behind it");
  EXPECT_NEAR(3900 + 106 * 20, sound.Milliseconds(), 1);
  // Frame 207 since the start: 3900 + 4140 ms is past the 8 s of the sound.
  Pass(101);
  EXPECT_EQ(SoundStatus::Ended, music.Status());

  music.SetStartTime(0);
  sound = music.Play("loop");
  // The time goes on to 4000 ms although the file is 500 ms long: it is not set back at the loop.
  Pass(200);
  ExpectHeard(0.5, 0, "the loop");
  EXPECT_NEAR(4000, sound.Milliseconds(), 1);
  // Makes "low", which has no loop of its own, go on as well. The first sound plays along
  // undisturbed: a second Play on the same player does not end it.
  music.SetLoop(true);
  auto other = music.Play("low");
  Pass(100);
  EXPECT_NEAR(2000, other.Milliseconds(), 1);
  EXPECT_NEAR(6000, sound.Milliseconds(), 1);
}

TEST_P(SoundDeviceTest, StandsStillWhilePaused) {
  SoundPlayer player;
  auto sound = player.Play("long");
  Pass(10);
  // The same must hold whether the player, the one sound or the whole device is halted.
  auto pauses = {std::function([&](bool paused) { player.SetPaused(paused); }),
    std::function([&](bool paused) { sound.SetPaused(paused); }), std::function([&](bool paused) { device.SetSuspended(paused); })};
  double time = 200;
  for (auto& pause : pauses) {
    // A quarter of a wave of 2 ms. Here the sample is at its highest, so a hard cut would make the
    // steepest step.
    device.Update(0.0005);                       // to the top of a wave
    time += 0.5;
    pause(true);
    // The sound may fade out in this frame; the 50 after it must be silent, and the time must not
    // have moved.
    Pass(1);
    Pass(50);
    ExpectHeard(0, 0, "paused");
    EXPECT_NEAR(time, sound.Milliseconds(), 1);
    EXPECT_TRUE(player.IsSounding());
    pause(false);
    Pass(1);
    Pass(5);
    ExpectHeard(0.5, 0, "resumed");
    // 6 frames of 20 ms have passed since the pause ended, and the sum is carried into the next
    // round.
    EXPECT_NEAR(time += 120, sound.Milliseconds(), 1);
  }
  // What starts on a paused player waits as well.
  player.SetPaused(true);
  auto next = player.Play("low");
  Pass(50);
  EXPECT_EQ(0, next.Milliseconds());
  player.SetPaused(false);
  Pass(5);
  EXPECT_NEAR(100, next.Milliseconds(), 1);
  player.Stop();
  EXPECT_EQ(SoundStatus::Stopped, player.Status());
  Pass(1);
  Pass(5);
  ExpectHeard(0, 0, "stopped");
  // A tone of 500 Hz at 0.5 climbs by at most 0.033 from sample to sample, two together by 0.065.
  // A cut at the top of the wave would be a step of about 0.5.
  EXPECT_LT(steepest, 0.07f) << "no clicks";
}

TEST_P(SoundDeviceTest, FindsTheLastSheetFirstAndMixesVolumes) {
  SoundPlayer player, other;
  auto second = device.AddSheet(*folder / "second.acb");
  player.Play("low");
  Pass(10);
  ExpectHeard(0, 0.5, "from the second sheet");
  // A sheet added later is searched first; this brings the older one to the front again. What is
  // already playing stays with the sheet it came from.
  device.PreferSheet(first);
  player.Play("low");
  Pass(10);
  ExpectHeard(0.5, 0.5, "both at once");
  player.Stop();
  device.RemoveSheet(second);
  EXPECT_EQ(nullptr, device.AddSheet(*folder / "missing.acb"));
  EXPECT_EQ(first, device.Find("low").sheet);
  EXPECT_EQ(nullptr, device.Find("high").cue);

  auto sound = player.Play("low");
  // The first frame after a change is not measured. The four levels on the first sound take 12
  // frames, 240 ms, so it does not end in between.
  auto level = [&](double expected, const char* what) {
    Pass(1);
    Pass(2);
    ExpectHeard(expected, 0, what);
  };
  level(0.5, "all");
  player.SetVolume(0.5f);
  level(0.25, "player");
  sound.SetVolume(0.5f);
  // The factors multiply: 0.5 of the wave × 0.5 of the player × 0.5 of the playback.
  level(0.125, "playback");
  device.SetCategoryVolume("se", 0);
  level(0, "category");
  device.SetCategoryVolume("se", 1);
  player.Stop();
  player.SetVolume(1);
  player.Play("quiet");
  // With the player back at 1, the cue's own 0.25 times the wave's 0.5 remains.
  level(0.125, "cue");
}

TEST_P(SoundDeviceTest, TooMuchAtOnceTakesTheLeastImportant) {
  SoundPlayer effects, music;
  music.SetPriority(200);
  auto song = music.Play("long");
  auto oldest = effects.Play("low");
  // The device is not updated in between, so no sound can end by itself: if the oldest is gone, it
  // had to give way. The song is older still and is kept by its priority.
  for (int i = 0; i < 300; ++i) EXPECT_TRUE(effects.Play("low"));
  EXPECT_TRUE(song);
  EXPECT_FALSE(oldest);
}

TEST_P(SoundDeviceTest, SpectrumFollowsTheMusic) {
  SoundPlayer music;
  SpectrumAnalyzer spectrum(music, 16);
  auto loudest = [&] {
    auto levels = spectrum.Levels();
    return std::ranges::max_element(levels) - levels.begin();
  };
  EXPECT_EQ(0, spectrum.Levels()[0]);
  music.Play("long");
  Pass(20);
  // The band of 500 Hz. It must stay the same over the next frames, wherever in the wave they
  // happen to end.
  auto low = loudest();
  EXPECT_GT(spectrum.Levels()[low], 100);
  for (int i = 0; i < 10; ++i) {
    Pass(1);
    EXPECT_EQ(low, loudest());
  }
  // 230 frames in all, or 4.6 s, so the high tone has taken over.
  Pass(200);
  EXPECT_EQ(low + 4, loudest());              // 4 × 500 Hz: 4 of 16 bands over a factor of 400
  music.Stop();
  // Asked without another update: the bands fall to zero as soon as nothing plays.
  EXPECT_EQ(0, *std::ranges::max_element(spectrum.Levels()));
}

TEST(SoundRecorder, WritesAWaveFileWithLabels) {
  Folder folder;
  WriteWave(folder / "low.wav", 0.5, Tone(500));
  WriteCueSheet({{"low", folder / "low.wav"}}, folder / "sheet.acb");
  {
    // The block ends both before the file is read. The recorder is declared second and so goes
    // first, while its device still exists.
    SoundDevice device(SoundOutput::Loopback);
    SoundRecorder recorder(device, folder / "heard.wav");
    device.AddSheet(folder / "sheet.acb");
    SoundPlayer player;
    player.SetVolume(0.5f);
    device.Update(0.25);
    player.Play("low");
    device.Update(0.25);
  }
  // Any reader of wave files will do: here the one that makes cue sheets.
  WriteCueSheet({{"heard", folder / "heard.wav"}}, folder / "heard.acb");
  auto sheet = CueSheet::Load(folder / "heard.acb");
  ASSERT_TRUE(sheet);
  // A quarter of a second of silence is recorded as well as the quarter with the sound. The level
  // below is then taken from the second half: 0.5 of the wave × 0.5 of the player.
  EXPECT_EQ(sheet->Find("heard")->length, soundRate / 2);
  auto heard = ReadLeft(*OpenCue(sheet, *sheet->Find("heard"), soundRate / 4), soundRate / 4);
  EXPECT_NEAR(LevelOf(500, heard), 0.25, 0.02);
  std::string label;
  std::getline(std::ifstream(folder / "heard.txt"), label);
  EXPECT_EQ(label, "0.2500\t0.2500\tlow 0.500");
}

TEST(OutputClock, RunsEvenlyOverSteppedReports) {
  struct Case {
    const char* name;
    double step, jitter, frame;
  };
  for (auto [name, step, jitter, frame] : {Case{"exact", 0, 0, 1 / 60.0}, {"buffers of 21 ms", 1024 / 48000.0, 0, 1 / 60.0},
         {"uneven reports", 0.01, 0.003, 1 / 60.0}, {"30 frames a second", 1024 / 44100.0, 0.002, 1 / 30.0}}) {
    SCOPED_TRACE(name);
    std::mt19937 random(1);
    OutputClock clock;
    clock.Start();
    double before = 0, latency = 0.06;
    for (int i = 1; i < 1200; ++i) {
      // The device's report moves in steps, lags by the latency and is shaken by up to jitter to
      // either side. With buffers of 1024 at 48000 it stands still for 21.3 ms and then jumps.
      double now = i * frame,
             reported = (step > 0 ? std::floor(now / step) * step : now) - latency + jitter * (random() % 2000 / 1000.0 - 1);
      double time = clock.Follow(reported, frame);
      ASSERT_GE(time, before);
      // The first second is left to the clock to settle; that it never runs backwards must hold
      // from the start.
      if (now > 1) {
        ASSERT_NEAR(frame, time - before, 0.002) << now;
        // A report rounded down to whole steps is late by half a step on average, 10.7 ms for
        // steps of 21.3 ms, and the clock follows that average.
        ASSERT_NEAR(now - latency - step / 2, time, 0.006) << now;
      }
      before = time;
    }
  }
}

TEST(OutputClock, NeverGoesBack) {
  OutputClock clock;
  clock.Start();
  double time = 0, reported = -0.05;
  // Stuck for half a second, then a jump back, then far ahead.
  for (int i = 0; i < 300; ++i) {
    // Stands still for 29 frames, drops by 0.4 s at 150 and leaps by 1 s at 200. The 99 frames
    // after that, 1.65 s, must be enough to catch up.
    reported += i > 100 && i < 130 ? 0 : i == 150 ? -0.4 : i == 200 ? 1 : 1 / 60.0;
    double next = clock.Follow(reported, 1 / 60.0);
    ASSERT_GE(next, time) << i;
    time = next;
  }
  EXPECT_NEAR(reported, time, 0.01);
}
