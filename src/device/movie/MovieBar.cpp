/*
 * Ties a movie to its pause toggle, seek bar and time texts. The owner hands over the movie and
 * calls UpdateSeekBar each frame to move the bar along; the player's touches go the other way and
 * pause, seek and resume. What the code sets itself is set silently, so it does not come back as a
 * touch.
 */
#include "MovieBar.h"
#include "foundation/text/Format.h"

void SeekBar::OnPointerDown(const PointerEvent& event) {
  Slider::OnPointerDown(event);
  if (OnPause) OnPause();
}
void SeekBar::OnPointerUp(const PointerEvent& event) {
  Slider::OnPointerUp(event);
  if (OnResume) OnResume();
}

void MovieBar::OnCreate() {
  pauseToggle->onValueChanged.Add([this](bool isOn) {
    // Keeps the player's own pause apart from the one while a finger holds the bar: a movie paused
    // by the toggle stays paused when the bar is let go.
    isKeepPausing = isOn;
    if (isOn) PauseMovie();
    else ResumeMovie();
  });
  seekBar->onValueChanged.Add([this](float value) {
    if (!movie) return;
    movie->SeekSeconds(SeekTime(value));
    ShowCurrentTime(SeekTime(value));
  });
  seekBar->OnPause = [this] {
    if (!isKeepPausing) PauseMovie();
  };
  seekBar->OnResume = [this] {
    if (!isKeepPausing) ResumeMovie();
  };
}

static std::string MinutesAndSeconds(double time) {
  auto seconds = static_cast<int64_t>(time);
  return Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
}

void MovieBar::SetMovie(Movie* video) {
  movie = video;
  isKeepPausing = false;
  // No frame or second is -1, so the first update of a new movie writes its time.
  prevFrame = prevSecond = -1;
  pauseToggle->SetSilently(false);
  if (movie) totalTime->SetText(MinutesAndSeconds(movie->Info().Length()));
}

std::optional<double> MovieBar::UpdateSeekBar() {
  if (!movie) return {};
  auto frame = movie->Frame();
  if (std::exchange(prevFrame, frame) == frame) return {};
  double time = movie->Seconds(), length = movie->Info().Length();
  if (length > 0) seekBar->MoveSeekBar(static_cast<float>(time / length));
  ShowCurrentTime(time);
  return time;
}

void MovieBar::ShowCurrentTime(double time) {
  if (std::exchange(prevSecond, static_cast<int>(time)) != static_cast<int>(time)) currentTime->SetText(MinutesAndSeconds(time));
}

double MovieBar::SeekTime(float value) const {
  // Keeps a tenth of a second from both ends: in a movie of 60 seconds, 0 leads to 0.1, 0.5 to 30
  // and 1 to 59.9.
  constexpr double edge = 0.1;
  auto length = movie->Info().Length();
  return value >= 1 ? std::max(0.0, length - edge) : value <= 0 ? edge : length * value;
}

void MovieBar::PauseMovie() {
  if (!movie) return;
  pauseToggle->SetSilently(true);
  movie->SetPaused(true);
  if (OnPauseMovie) OnPauseMovie();
}

void MovieBar::ResumeMovie() {
  if (!movie) return;
  pauseToggle->SetSilently(false);
  // Told before the movie runs on, so that what is heard beside it can be set to the same time
  // first.
  if (OnResumeMovie) OnResumeMovie(SeekTime(seekBar->Value()));
  movie->SetPaused(false);
}

DEFINE_COMPONENT(SeekBar)
DEFINE_COMPONENT(MovieBar)
