#pragma once
// Pauses a movie and leaps in it.
#include "engine/movie/Movie.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

// The movie stands still while a finger holds it.
class SeekBar : public Slider {
  DECLARE_COMPONENT(SeekBar, Slider)
  RECORD_END
public:
  std::function<void()> OnPause, OnResume;
  void MoveSeekBar(float value) { SetSilently(value); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
};

class MovieBar : public Component {
  DECLARE_COMPONENT(MovieBar, Component)
  FIELD(pauseToggle, Ref<Toggle>);
  FIELD(seekBar, Ref<SeekBar>);
  FIELD(currentTime, Ref<Text>);
  FIELD(totalTime, Ref<Text>);
  RECORD_END
public:
  // For what is heard beside the movie.
  std::function<void()> OnPauseMovie;
  std::function<void(double time)> OnResumeMovie;

  void SetMovie(Movie* movie);                   // a running one, which stays until it is taken away with none
  std::optional<double> UpdateSeekBar();         // each frame; tells the time of a new picture
  void PauseMovie();
  bool IsPausing() const { return pauseToggle->IsOn(); }
  void OnCreate() override;

private:
  void ResumeMovie();
  void ShowCurrentTime(double time);
  double SeekTime(float value) const;
  Movie* movie = nullptr;
  bool isKeepPausing = false;
  int64_t prevFrame = -1;
  int prevSecond = -1;
};
