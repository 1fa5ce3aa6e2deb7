/*
 * Plays a real film, made once with ffmpeg, both as a full-screen movie and as a song's video,
 * with music running beside it. Each test gets a fresh Program and fresh hooks, while the folder
 * of films and sounds is shared by the suite. Time passes only through App::Play and its like, and
 * the checks compare how far film, music and clock have moved.
 */
#include "../engine/sound/Sounds.h"
#include "device/Hooks.h"
#include "device/movie/MoviePlayer.h"
#include "device/movie/MovieTexturePlayer.h"
#include "device/sound/SoundManager.h"
#include "engine/Walk.h"
#include "foundation/GameUtility.h"
#include "foundation/Hooks.h"
#include "storage/LocalPath.h"
#include <gtest/gtest.h>

using OvoSystem::Resource::LocalPath;

class MoviePlayerTest : public testing::Test {
protected:
  static void SetUpTestSuite() {
    folder.emplace();
    auto files = *folder / "data/download/";
    std::filesystem::create_directories(files);
    // The film lasts 12 seconds at 30 frames each, the numbers on which the times below rest. It
    // needs an ffmpeg with libx264 on the machine; otherwise the suite stops here.
    ASSERT_EQ(0,
      std::system(
        fmt::format("ffmpeg -v error -f lavfi -i testsrc2=s=320x180:r=30:d=12 -c:v libx264 -pix_fmt yuv420p -g 30 -f mp4 {}M001.enc", files)
          .c_str()));
    // This file exists but holds no film, unlike "missing.enc", which is never written.
    std::ofstream(files + "broken.enc") << "no movie";
    Sounds::WriteWave(*folder / "song.wav", 30, Sounds::Tone(500));
    WriteCueSheet({{"song", *folder / "song.wav"}}, files + "song.acb");
  }
  static void TearDownTestSuite() { folder.reset(); }
  void SetUp() override {
    // Paths and hooks outlive a test, so they are reset before they are set up again. The hooks
    // are cleared before AtStart::Run; the first test calls Hooks::playMovie without setting it
    // itself.
    running.emplace(ProgramOptions{.headless = true, .layouts = {"src"}});
    LocalPath::Reset();
    LocalPath::Initialize(*folder / "data", *folder / "", *folder / "cache").Cancel();
    AnyHook::ResetAll();
    AtStart::Run();
    SoundManager::Instance().PlayBGM("song");
    App::Play(1);
  }
  void TearDown() override {
    running.reset();
    Layouts::Forget();
    LocalPath::Reset();
  }
  static inline std::optional<Sounds::Folder> folder;
  std::optional<Program> running;
};

TEST_F(MoviePlayerTest, PlaysOverEverythingUntilItEndsOrIsSkipped) {
  std::string idol;
  Hooks::stopHomeVoice = [&] { idol += "quiet "; };
  Hooks::playHomeVoice = [&] { idol += "speaks "; };
  auto& sound = SoundManager::Instance();
  struct Case {
    const char* file;
    bool skip;
    double seconds;
  };
  // The skipped film ends after about 2 + 0.5 seconds, which the wider tolerance of 1 around 3
  // allows for. Files that cannot be played have to finish at once.
  for (auto [file, skip, seconds] :
    {Case{"M001.enc", false, 12}, {"M001.enc", true, 3}, {"broken.enc", false, 0}, {"missing.enc", false, 0}}) {
    SCOPED_TRACE(fmt::format("{} {}", file, skip ? "skipped" : ""));
    idol.clear();
    // Noted before the film and compared after it: the music must pause and not run on silently
    // for up to 12 seconds.
    float music = sound.Time();
    double start = Time::Seconds();
    auto task = Hooks::playMovie(file);
    if (seconds > 0) {
      App::Play(2);
      EXPECT_FALSE(sound.IsPlayingBgm());
      if (skip) {
        Walks::Tap(*running, "Screen");
        App::Play(0.5);
        Walks::Tap(*running, "Skip");
      }
    }
    EXPECT_TRUE(App::PlayUntil([&] { return task.IsDone(); }, 20));
    // A missing file is noticed before the idol is silenced. A broken one is noticed later, so her
    // voice has to be started again.
    EXPECT_EQ(file == std::string("missing.enc") ? "" : "quiet speaks ", idol);
    EXPECT_NEAR(seconds, Time::Seconds() - start, skip ? 1 : 0.2);
    App::Frame(0.01);
    EXPECT_EQ(nullptr, ObjectWorld::Find<MoviePlayer>(InactiveToo));
    EXPECT_TRUE(sound.IsPlayingBgm());
    EXPECT_NEAR(music, sound.Time(), 0.2) << "the music goes on where it was";
  }
}

TEST_F(MoviePlayerTest, ABarPausesTheMovieAndLeaps) {
  GameUtility::PlayMovie("M001.enc");
  App::Play(2);
  Walks::Tap(*running, "Screen");
  App::Play(0.5);
  Walks::Tap(*running, "Pause");
  // Longer than the whole film, so without the pause it would have ended. It was paused after
  // about 2.5 seconds, hence 00:02.
  App::Play(20);
  EXPECT_TRUE(Walks::Shows("00:02"));
  EXPECT_TRUE(Walks::Shows("00:12"));
  // The tap meets the bar in its middle, half of 12 seconds. The film stays paused at 00:06 until
  // Pause is tapped again, and then 6 seconds remain.
  Walks::Tap(*running, "Bar/Bar");
  App::Play(20);
  EXPECT_TRUE(Walks::Shows("00:06"));
  Walks::Tap(*running, "Pause");
  double start = Time::Seconds();
  EXPECT_TRUE(App::PlayUntil([] { return !ObjectWorld::Find<MoviePlayer>(InactiveToo); }, 20));
  EXPECT_NEAR(6, Time::Seconds() - start, 0.3);
}

TEST_F(MoviePlayerTest, SongVideoKeepsPaceWithTheMusic) {
  // Music 0.3 seconds ahead of the film gives 0.15 more than normal speed. With the film 3 seconds
  // ahead the speed stops at 0 and does not turn negative.
  EXPECT_FLOAT_EQ(1.15f, MovieTexturePlayer::SpeedFor(5.5, 5.2));
  EXPECT_EQ(0, MovieTexturePlayer::SpeedFor(5, 8));

  auto object = Layouts::CreateFromText(R"(<template name="Video"><RawImage/><MovieTexturePlayer mvImage="."/></template>)");
  auto& player = *object->Get<MovieTexturePlayer>();
  auto& image = *object->Get<RawImage>();
  // All three calls come before any film is loaded and have to be harmless.
  Forget(player.PlayAsync());
  player.UpdatePlaySpeed();
  player.Stop();
  EXPECT_EQ(MovieState::Stopped, player.Status());

  // The second call overtakes the first. Both tasks must finish, and the later start counts: 4.01
  // × 30 gives frame 120.
  auto first = player.InitializeAsync("M001.enc", 1, {});
  auto second = player.InitializeAsync("M001.enc", 4.01f, {});
  App::Play(0.1);
  EXPECT_TRUE(first.IsDone() && second.IsDone());
  EXPECT_EQ(MovieState::Ready, player.Status());
  EXPECT_EQ(120, player.GetMovie().Frame());

  // The music begins late, and the movie waits for it.
  auto& sound = SoundManager::Instance();
  Forget(player.PlayAsync());
  App::Play(0.6);
  EXPECT_EQ(1, image.GetColor().a);
  sound.StopBGM();
  // The film has played for 0.6 seconds from 4 when the music starts at 4, so it is 0.6 ahead.
  // That gap is still there after one second and has to be gone after six.
  sound.PlayBGM("song", {.startTime = 4, .loadCue = false});
  double apart = 0;
  for (int i = 0; i < 6 * 30; ++i) {
    App::Frame(1 / 30.0);
    player.UpdatePlaySpeed();
    apart = player.GetMovie().Seconds() - sound.Time();
    if (i == 30) EXPECT_NEAR(0.6, apart, 0.05);
  }
  EXPECT_NEAR(0, apart, 0.05);

  for (auto* file : {"broken.enc", "missing.enc"}) {
    auto none = player.InitializeAsync(file, 0, {});
    App::Play(0.1);
    EXPECT_TRUE(none.IsDone()) << file;
    // A film that cannot be loaded leaves the image transparent, though it was visible with the
    // one before.
    EXPECT_EQ(0, image.GetColor().a);
  }
}
