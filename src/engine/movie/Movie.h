#pragma once
// A movie on a texture. It moves by itself with the frames of the app.
//
//   Movie movie;
//   movie.SetFile(path);
//   movie.SeekSeconds(12.5);
//   movie.Prepare();                         // → Preparing → Ready: stands at the time sought
//   co_await WaitUntil([&] { return movie.HasSettled(); });
//   image->SetTexture(movie.Screen());
//   movie.Play();
//
// Live, another thread decodes ahead. In a stepped run only pictures that are drawn are decoded, each exactly.
#include "../App.h"
#include "../core/Enumeration.h"
#include "../draw/Texture.h"
#include "../sound/SoundDevice.h"
#include "MovieFile.h"

namespace Engine {

ENUMERATION(MovieState, int32_t, Stopped, Preparing, Ready, Playing, Ended, Error)

class Movie {
public:
  Movie();
  ~Movie();
  Movie(const Movie&) = delete;

  void SetFile(std::string path);             // stops what was there
  const std::string& File() const { return path; }
  void Prepare();
  void Play();                                // prepares first where that is still to be done
  void SetPaused(bool paused);
  void Stop();                                // back to the beginning, unprepared

  MovieState State() const { return state; }
  bool HasSettled() const { return state != MovieState::Preparing; }
  bool IsPaused() const { return paused; }

  void SetLoop(bool value) { loop = value; }
  void SetSpeed(float value);                 // from 0 up; sound is heard at speed 1 only
  void SetSound(bool value) { withSound = value; }          // off at first; from the next start on
  void SetVolume(float value) { sound.SetVolume(value); }

  // At any time, also while paused; before the file is open the wish is kept.
  void SeekFrame(int64_t frame);
  void SeekSeconds(double seconds);

  const MovieInfo& Info() const { return info; }            // known from Ready on
  double Seconds() const { return time; }
  int64_t Microseconds() const { return static_cast<int64_t>(time * 1'000'000); }
  int64_t Frame() const;
  TextureRef Screen() const;                  // none before Ready

private:
  class ScreenTexture;
  class Reader;
  void Update();
  void Open();
  void Move(double seconds);
  void StartSound();
  void ShowPicture();
  void Sought();

  std::string path;
  MovieInfo info;
  MovieState state = MovieState::Stopped;
  bool paused = false, loop = false, withSound = false, playWhenReady = false;
  float speed = 1;
  double time = 0;
  std::optional<int64_t> wishedFrame;
  int64_t round = 0;                          // how often it has begun anew since the last seek
  SoundPlayer sound;
  Playback playback;
  double soundStart = 0;
  std::shared_ptr<ScreenTexture> screen;
  std::unique_ptr<Reader> reader;             // live
  std::unique_ptr<MovieFile> file;            // stepped
  int64_t shownFrame = -1;
  Subscription frames;
};

}
