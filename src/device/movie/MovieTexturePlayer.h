#pragma once
// A song's video behind the song list: begins where the preview begins and keeps pace with the music.
#include "engine/movie/Movie.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

class MovieTexturePlayer : public Component {
  DECLARE_COMPONENT(MovieTexturePlayer, Component)
  FIELD(mvImage, Ref<RawImage>);
  FIELD(fadeSec, float) = 0.5f;              // in which the picture appears once it moves
  RECORD_END
public:
  static constexpr float AdjustIntervalSec = 2;      // of music between two corrections of the speed

  // Ends when the movie stands at its start time, or when there is none. A newer call cancels it.
  Task<> InitializeAsync(std::string fileName, float startTimeSec, CancelToken token);
  // Without a prepared movie none of these does anything.
  Task<> PlayAsync();
  void UpdatePlaySpeed();                    // each frame
  void Stop();                               // a preparation under way, too
  void Pause() {
    if (initialized) movie.SetPaused(true);
  }
  void Resume() {
    if (initialized) movie.SetPaused(false);
  }
  MovieState Status() const { return movie.State(); }
  const Movie& GetMovie() const { return movie; }

  // How fast the movie must run to meet the music again.
  static float SpeedFor(double musicSec, double movieSec) { return std::max(0.f, static_cast<float>(1 + 0.5 * (musicSec - movieSec))); }

  void OnLateUpdate() override;

private:
  void Hide();
  Movie movie;
  bool initialized = false;
  float lastMusicTimeSec = 0;
  CancelSource initializeCancellation;
};
