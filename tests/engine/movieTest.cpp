/*
 * Makes two short movies with ffmpeg and checks that the picture on the screen and the sound
 * belong to the movie's time. Pictures carry their own number as a grey, which Shown turns back
 * into a frame number, so seeks, pauses, speeds and loops can be checked by arithmetic. Stepped
 * runs are compared at once after a frame; live ones go through Wait, since their results may come
 * later. The movie files are shared by the whole suite, while the app is started in the test and
 * ended in TearDown.
 */
#include "engine/movie/Movie.h"
#include "sound/Sounds.h"
#include <gtest/gtest.h>
#include <chrono>

using namespace Engine;

namespace {

// Three seconds at 30000/1001 frames a second; the grey of each picture tells its number. A tone of 500 Hz from 1 s on.
class MovieTest : public testing::Test {
protected:
  static void SetUpTestSuite() {
    folder.emplace();
    auto make = [&](const char* name, const char* format, const char* sound) {
      // The greys run from 20 for picture 0 to 198 for picture 89, and the low qp keeps them close
      // to that. A key picture comes at least every 25 pictures, with up to two B-frames in a row,
      // so seeks have to decode from an earlier picture and in another order than shown.
      auto command = fmt::format("ffmpeg -v error -f lavfi -i \"nullsrc=s=64x48:r=30000/1001:d=3,format=gray,geq=lum='20+2*N'\" {} "
                                 "-c:v libx264 -pix_fmt yuv420p -qp 4 -g 25 -bf 2 -f {} '{}'",
        sound, format, *folder / name);
      ASSERT_EQ(0, std::system(command.c_str()));
    };
    make("silent.enc", "mp4", "");
    // adelay counts in milliseconds: a second of silence, then the tone of 2 s, which fills the 3
    // s of the pictures.
    make("tone.acb", "matroska", "-f lavfi -i \"sine=500:d=2,volume=8,adelay=1000\" -c:a aac");
  }
  static void TearDownTestSuite() { folder.reset(); }
  void TearDown() override { App::End(); }
  void Start(bool stepped) { App::Start({.stepped = stepped}); }

  // The number of the picture on the screen.
  static int Shown(Movie& movie) {
    movie.Screen()->BeforeDraw();
    auto* picture = movie.Screen()->Pixels();
    EXPECT_EQ(64, picture->width);
    // Allows for a grey that came out one too dark: picture 30 was drawn with 80, and both 79 and
    // 80 give 30.
    return (picture->At(32, 24)[0] - 19) / 2;
  }
  // Frames without time, for as long as another thread may need.
  static bool Wait(const std::function<bool()>& condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      App::Frame(0);
    }
    return true;
  }
  static inline std::optional<Sounds::Folder> folder;
};

}

TEST_F(MovieTest, ShowsExactlyThePictureOfItsTime) {
  Start(true);
  Movie movie;
  movie.SetFile(*folder / "silent.enc");
  movie.Prepare();
  EXPECT_EQ(MovieState::Preparing, movie.State());
  App::Frame(0.02);
  ASSERT_EQ(MovieState::Ready, movie.State());
  EXPECT_EQ(30000, movie.Info().rateNumerator);
  EXPECT_EQ(1001, movie.Info().rateDenominator);
  // 3 s × 30000/1001 is 89.9, so the last, shortened picture counts too and the numbers run from 0
  // to 89.
  EXPECT_EQ(90, movie.Info().frames);
  EXPECT_FALSE(movie.Info().hasSound);
  // Goes over the key picture distance of 25, far ahead, back again, and past the end, where 500
  // is held at 89.
  for (int frame : {0, 1, 2, 24, 25, 26, 80, 3, 89, 500}) {
    movie.SeekFrame(frame);
    EXPECT_EQ(std::min(frame, 89), movie.Frame());
    EXPECT_EQ(std::min(frame, 89), Shown(movie));
  }
  movie.SeekFrame(30);
  movie.Play();
  App::Play(0.5, 1 / 60.0);
  // Picture 30 begins at 30 × 1001/30000 = 1.001 s, and half a second is added. 1.501 s × 29.97 is
  // 44.98, so picture 44 still stands.
  EXPECT_NEAR(1'501'000, movie.Microseconds(), 1000);
  EXPECT_EQ(44, Shown(movie));
  movie.SetPaused(true);
  App::Play(1);
  EXPECT_EQ(44, Shown(movie));
  movie.SeekSeconds(2);              // the bar can be moved while it stands
  App::Play(1);
  EXPECT_EQ(59, Shown(movie));
  movie.SetPaused(false);
  movie.SetSpeed(0.5f);
  App::Play(0.6);
  // Seeking to 2 s landed on the beginning of picture 59, at 1.9686 s. Half speed adds 0.3 s,
  // which is just short of picture 68 at 2.2689 s.
  EXPECT_EQ(67, Shown(movie));
  movie.SetSpeed(0);
  App::Play(5);
  EXPECT_EQ(MovieState::Playing, movie.State());
  movie.SetSpeed(1);
  App::Play(1);
  EXPECT_EQ(MovieState::Ended, movie.State());
  EXPECT_EQ(89, Shown(movie));
  movie.SetLoop(true);
  movie.Play();                      // from the beginning
  App::Play(4);
  EXPECT_EQ(MovieState::Playing, movie.State());
  EXPECT_EQ(28, Shown(movie));
  auto kept = movie.Screen();
  movie.Stop();
  EXPECT_EQ(MovieState::Stopped, movie.State());
  kept->BeforeDraw();                // whoever still shows it keeps the last picture
}

TEST_F(MovieTest, DecodesAheadWhenLive) {
  Start(false);
  Movie movie;
  movie.SetFile(*folder / "silent.enc");
  // Asked for before the file is open; the movie has to remember the place until it can go there.
  movie.SeekSeconds(1.4);
  movie.SetLoop(true);
  movie.Play();
  ASSERT_TRUE(Wait([&] { return movie.HasSettled(); }));
  ASSERT_EQ(MovieState::Playing, movie.State());
  auto reaches = [&](int frame) { return Wait([&] { return Shown(movie) == frame; }); };
  EXPECT_TRUE(reaches(41));
  // From the beginning of picture 41, at 1.368 s, to 2.378 s, which lies in picture 71.
  App::Frame(1.01);
  EXPECT_TRUE(reaches(71));
  // 3.388 s is past the length of 3.003 s; the 0.385 s left over lie in picture 11.
  App::Frame(1.01);                   // into the next round
  EXPECT_TRUE(reaches(11));
  movie.SetPaused(true);
  movie.SeekFrame(50);
  EXPECT_TRUE(reaches(50));
  movie.SeekFrame(20);
  EXPECT_TRUE(reaches(20));
}

TEST_F(MovieTest, RefusesWhatIsNoMovie) {
  std::ofstream(*folder / "text.mp4") << "no movie at all";
  // A playlist that names a real movie: it must not lead the decoder on to the other file.
  std::ofstream(*folder / "list.mp4") << "ffconcat version 1.0\nfile silent.enc\n";
  for (bool stepped : {true, false})
    for (auto* name : {"missing.mp4", "text.mp4", "list.mp4", "."}) {
      SCOPED_TRACE(name);
      Start(stepped);
      Movie movie;
      movie.SetFile(*folder / name);
      movie.SeekSeconds(1);
      movie.Play();
      ASSERT_TRUE(Wait([&] { return movie.HasSettled(); }));
      EXPECT_EQ(MovieState::Error, movie.State());
      EXPECT_FALSE(movie.Screen());
    }
}

TEST_F(MovieTest, SoundLeadsThePictures) {
  Start(true);
  SoundDevice device(SoundOutput::Loopback);
  std::vector<float> heard;
  device.listener = [&](std::span<const float> pcm) {
    for (size_t i = 0; i < pcm.size(); i += 2) heard.push_back(pcm[i]);
  };
  // The device is moved on by the frame's own time, so movie and sound pass through the same
  // stepped seconds.
  auto sound = App::At(FrameStep::Input, [&] { device.Update(Time::UnscaledDelta()); });
  Movie movie;
  movie.SetFile(*folder / "tone.acb");
  movie.SetSound(true);
  movie.SeekSeconds(0.5);
  movie.Play();
  App::Frame(0.02);
  // Read back rather than taken as 0.5, since a seek lands on the beginning of a picture and a
  // frame has passed.
  double start = movie.Seconds();
  App::Play(0.4, 0.02);
  EXPECT_NEAR(start + 0.4, movie.Seconds(), 0.002);
  EXPECT_LT(Sounds::LevelOf(500, heard), 0.01);
  heard.clear();
  App::Play(0.4, 0.02);
  // The tone began when the movie was at 1 s.
  double silence = std::ranges::find_if(heard, [](float sample) { return std::abs(sample) > 0.05; }) - heard.begin();
  // Listening began anew at start + 0.4, so the silence must last for what remains until 1 s. With
  // a start of 0.5 that would be 0.1 s, or 4800 samples.
  EXPECT_NEAR(1 - start - 0.4, silence / 48000, 0.01);
  movie.SetPaused(true);
  // What still sounds while the pause sets in falls into this frame and is thrown away.
  App::Play(0.02, 0.02);
  heard.clear();
  App::Play(1);
  EXPECT_LT(Sounds::LevelOf(500, heard), 0.01);
  EXPECT_NEAR(start + 0.8, movie.Seconds(), 0.01);
  movie.SetPaused(false);
  App::Play(3);
  EXPECT_EQ(MovieState::Ended, movie.State());
}
