/*
 * Checks the sound manager against a silent device: the clock that live stages follow, music,
 * voices, effects and the cue sheets they come from. The cue sheets are written once for all
 * tests, and each test starts the app anew and lets it run in steps of its own choosing. The
 * manager decides what plays and reads its time from the device, which moves on with each frame. A
 * downloaded sheet stays loaded only while something holds it, so several tests keep or drop the
 * result of LoadCueSheet on purpose.
 */
#include "../engine/sound/Sounds.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "foundation/Hooks.h"
#include "storage/LocalPath.h"
#include <gtest/gtest.h>

using OvoSystem::Resource::LocalPath;

class SoundManagerTest : public testing::Test {
protected:
  static void SetUpTestSuite() {
    folder.emplace();
    auto sound = *folder / "sound.wav";
    // Every cue plays this one wave. It is two seconds long, which the times expected below rely
    // on.
    Sounds::WriteWave(sound, 2, Sounds::Tone(500));
    std::filesystem::create_directories(*folder / "data/download");
    // The sheet that ships with the app lies outside the download folder and stays loaded
    // throughout.
    WriteCueSheet({{"bgm_title_default", sound, -1, "", 1, 0, 2}, {"se_001", sound}}, *folder / "BuiltIn.acb", *folder / "BuiltIn.awb");
    for (std::string name : {"bgm_003", "song", "vo_1"}) WriteCueSheet({{name, sound}}, *folder / ("data/download/" + name + ".acb"));
    // Has a cue of the same name as the sheet before, for the test of which one is heard.
    WriteCueSheet({{"song", sound}}, *folder / "data/download/song2.acb");
    WriteCueSheet({{"se_004", sound}, {"TapPerfect", sound}}, *folder / "data/download/LiveSE_012.acb");
  }
  static void TearDownTestSuite() { folder.reset(); }
  void SetUp() override {
    App::Start({.stepped = true});
    LocalPath::Reset();
    LocalPath::Initialize(*folder / "data", *folder / "", *folder / "cache").Cancel();
    AnyHook::ResetAll();
    AtStart::Run();
    // The device moves with the frames of the test, so App::Play(0.5) is half a second of sound,
    // however long it really takes. The time is unscaled because sound doesn't follow the speed of
    // the game.
    steps = App::At(FrameStep::Input, [this] { device.Update(Time::UnscaledDelta()); });
  }
  void TearDown() override {
    App::End();
    LocalPath::Reset();
  }
  static SoundManager& Manager() { return SoundManager::Instance(); }
  static inline std::optional<Sounds::Folder> folder;
  SoundDevice device{SoundOutput::Silent};
  // Declared after the device and therefore destroyed before it, so no step can reach a device
  // that is gone.
  Subscription steps;
};

TEST_F(SoundManagerTest, ClockNeverGoesBackAndStandsStillInPause) {
  auto& sound = Manager();
  double reported = 0;
  // Lets the test say what the device reports, in milliseconds; the manager's clock is in seconds.
  // A negative value means that the position isn't known.
  device.reportedTime = [&](double) { return reported; };
  sound.PlayLiveBGM("song");
  EXPECT_EQ(0, sound.Time());
  enum Event { None, Pause, Unpause, Stop, Restart, Latency100, Latency0 };
  struct Step {
    double reported;
    Event event;
    double expected;
    const char* what;
  };
  // With a latency of 100 ms a report of 120 would give 0.02, less than the 0.05 already told, so
  // the clock waits; at 200 it goes on with 0.1. The pause at 300 holds 0.2 even though the device
  // reports 900 meanwhile. Without latency 400 is 0.4 again. Once the music has stopped the clock
  // is 0, and a restart may begin at 0.04, below what the former song had reached.
  for (auto [next, event, expected, what] : std::vector<Step>{{-1, None, 0, "not known yet"}, {16, None, 0.016, "runs"},
         {33, None, 0.033, "runs"}, {30, None, 0.033, "jitter backwards"}, {50, None, 0.05, "runs"},
         {50, Latency100, 0.05, "latency takes nothing back"}, {120, None, 0.05, "still behind"}, {200, None, 0.1, "less the latency"},
         {300, Pause, 0.2, "stops here"}, {900, None, 0.2, "frozen"}, {300, Unpause, 0.2, "goes on"}, {400, Latency0, 0.4, "no latency"},
         {500, Stop, 0, "no music"}, {600, None, 0, "no music"}, {40, Restart, 0.04, "anew"}, {-1, None, 0, "unknown again"}}) {
    SCOPED_TRACE(fmt::format("{} at {} ms", what, next));
    // A new frame has to begin before the next report, since the time is read once per frame.
    App::Frame(0.001);
    reported = next;
    if (event == Pause) sound.Pause();
    if (event == Unpause) sound.Unpause();
    if (event == Stop) sound.StopBGM();
    if (event == Restart) sound.PlayLiveBGM("song");
    if (event == Latency100) sound.SetUserLatency(0.1f);
    if (event == Latency0) sound.SetUserLatency(0);
    EXPECT_NEAR(expected, sound.Time(), 1e-6);
    // The report changes in the middle of the frame, but the answer must not: notes and judgement
    // within one frame need the same time.
    reported = 5000;
    EXPECT_NEAR(expected, sound.Time(), 1e-6) << "one value a frame";
  }
}

TEST_F(SoundManagerTest, MusicGoesOnWhileItIsTheSame) {
  auto& sound = Manager();
  sound.PlayBGM(BgmID::Title);
  App::Play(5);                                // beyond its length: it loops by itself
  EXPECT_NEAR(5, sound.Time(), 0.04);
  sound.PlayBGM(BgmID::None);
  // The ending is ignored, so this is the music already playing. It goes on at 5 seconds without
  // jumping to 1, but the new setting is remembered.
  sound.PlayBGM("bgm_title_default.caf", {.startTime = 1});
  EXPECT_NEAR(5, sound.Time(), 0.04);
  EXPECT_EQ("bgm_title_default", sound.CurrentBgm());
  EXPECT_EQ(1, sound.BgmSetting().startTime);

  // Starts at 0.5 without a loop. The clock shows 0 until the device has taken a step, and after
  // half a second it stands at 1.
  Hooks::playBgm({"bgm_003", false, 0.5f});
  EXPECT_TRUE(device.Find("bgm_003").cue);
  EXPECT_EQ(0, sound.Time());
  App::Play(0.5);
  EXPECT_NEAR(1, sound.Time(), 0.04);
  EXPECT_FALSE(sound.IsFinished());
  // One second of the two is left, so the end must come within 1.1.
  EXPECT_TRUE(App::PlayUntil([&] { return sound.Time() > 0 && sound.IsFinished(); }, 1.1));
  App::Play(1);
  EXPECT_NEAR(2, sound.Time(), 0.04) << "the end does not take the clock back";
  sound.PlayBGM(BgmID::MyPage);                // has ended, so it plays again
  App::Play(0.5);
  EXPECT_NEAR(0.5, sound.Time(), 0.04);
  sound.PlayBGM(BgmID::Title);
  EXPECT_FALSE(device.Find("bgm_003").cue) << "its sheet went with it";

  EXPECT_FLOAT_EQ(2, sound.PlayLiveBgmGetInfo("song").BgmLengthSecond);
  // A song that can't be found has no length and doesn't start, so the clock stays at 0 even a
  // second later.
  EXPECT_EQ(0, sound.PlayLiveBgmGetInfo("no such song").BgmLengthSecond);
  App::Play(1);
  EXPECT_EQ(0, sound.Time());
  EXPECT_TRUE(device.Find("se_001").cue) << "what ships with the app stays";
}

TEST_F(SoundManagerTest, VoicesTellWhenTheyAreOver) {
  auto& sound = Manager();
  std::string told;
  // Takes the name by value, as the callback may be called long after the argument is gone.
  auto tell = [&](std::string name) { return [&told, name] { told += name; }; };
  sound.PlayVoice("", 0, tell("none "));
  sound.PlayVoice("no such cue", 0, tell("unknown "));
  // Whoever waits for a voice would wait for ever if one that can't be played didn't report its
  // end at once.
  EXPECT_EQ("none unknown ", told);
  // Held until the end of the test, because the voice is found only while its sheet is loaded.
  auto sheet = sound.LoadCueSheet("vo_1");
  // Starts one second into the two, so the end falls between the checks at 0.9 and 1.1.
  sound.PlayVoice("vo_1", 1, tell("end "));
  App::Play(0.9);
  EXPECT_TRUE(sound.IsPlayingVoice());
  EXPECT_EQ("none unknown ", told);
  App::Play(0.2);
  EXPECT_EQ("none unknown end ", told);
  // A stopped voice is over as well: somebody may hold the screen for it. Music fading meanwhile goes on.
  bool faded = false;
  sound.PlayBGM(BgmID::MyPage);
  // Takes half a second: not over when the voice stops after 0.3, over after 0.6.
  sound.FadeBGM(0.5f, 0, 1, [&] { faded = true; });
  sound.PlayVoice("vo_1", 0, tell("stopped "));
  App::Play(0.3);
  sound.StopVoice();
  EXPECT_EQ("none unknown end stopped ", told);
  EXPECT_FALSE(faded);
  App::Play(0.3);
  EXPECT_TRUE(faded);
}

TEST_F(SoundManagerTest, SheetStaysWhileAnybodyNeedsIt) {
  auto& sound = Manager();
  // A number below 0 adds nothing to the name; others are written with three digits.
  EXPECT_EQ("SE", SoundManager::SheetName(CueSheetType::SE, -1));
  EXPECT_EQ("Stamp_005", SoundManager::SheetName(CueSheetType::Stamp, 5));
  EXPECT_FALSE(sound.LoadCueSheet(CueSheetType::LiveSE, 13));
  // A name may not lead out of the download folder.
  EXPECT_FALSE(sound.LoadCueSheet("../BuiltIn"));
  // Stops everything first: an effect still playing would count as heard, and the same one asked
  // for twice in a moment wouldn't start again.
  auto isHeard = [&] {
    sound.StopSE();
    sound.PlaySE(SE::Flick);
    return sound.IsPlayingSe();
  };
  auto before = sound.LoadCueSheet(CueSheetType::LiveSE, 12), after = sound.LoadCueSheet(CueSheetType::LiveSE, 12);
  ASSERT_TRUE(before);
  before = nullptr;                            // the screen that is being left goes last
  EXPECT_TRUE(isHeard());
  // Gives a new sheet while the old one is still held. Dropping the old must not take the effects
  // along; they fall silent only with the last holder.
  auto renewed = sound.LoadCueSheet(CueSheetType::LiveSE, 12, {.forceReload = true});
  EXPECT_NE(after, renewed);
  after = nullptr;
  EXPECT_TRUE(isHeard());
  renewed = nullptr;
  EXPECT_FALSE(isHeard());
}

// Sets of sounds name them alike.
TEST_F(SoundManagerTest, SheetAskedForLastIsHeard) {
  auto& sound = Manager();
  auto first = sound.LoadCueSheet("song"), second = sound.LoadCueSheet("song2");
  EXPECT_EQ(second.get(), device.Find("song").sheet.get());
  // Asking again for a sheet that is already loaded puts it in front, so the order of asking
  // counts and not that of loading.
  first = sound.LoadCueSheet("song");
  EXPECT_EQ(first.get(), device.Find("song").sheet.get());
}

TEST_F(SoundManagerTest, SameEffectIsHeardOnceInAMoment) {
  auto& sound = Manager();
  int started = 0;
  device.onStart = [&](auto*, float) { ++started; };
  // All three fall into one frame. Even stopPrev doesn't start the effect anew, which would only
  // make it louder or cut it off at its beginning.
  for (int i = 0; i < 3; ++i) sound.PlaySE(SE::ButtonTap, {.stopPrev = true});
  EXPECT_EQ(1, started);
  EXPECT_TRUE(sound.IsPlayingSe());
  sound.StopSE();
  sound.PlaySE(SE::ButtonTap);
  EXPECT_EQ(2, started) << "what was stopped may begin anew";
  App::Frame(0.03);
  sound.PlaySE(SE::ButtonTap);
  EXPECT_EQ(3, started);
}

TEST_F(SoundManagerTest, MissingSoundIsToldOnce) {
  auto& sound = Manager();
  std::vector<std::string> told;
  LogListener listener([&](auto& entry) { told.push_back(entry.message); });
  for (int i = 0; i < 2; ++i) {
    sound.PlaySE("no such effect");
    // Without a frame in between, the second call could be dropped as a repetition and would prove
    // nothing about the log.
    App::Frame(0.03);
  }
  // An empty name and SE::None ask for no sound, so there is nothing to report as missing.
  sound.PlayVoice("", 0, {});
  sound.PlaySE(SE::None);
  EXPECT_EQ(std::vector<std::string>{"there is no cue no such effect"}, told);
}
