#pragma once
// Music that comes and goes at given times of a movie, and follows its pauses and leaps. Times are seconds of the movie.
#include "Sound.h"

namespace ovo::Adv {

class MovieBgm {
public:
  MovieBgm(std::shared_ptr<AdvBgm> bgm, std::vector<AdvBgmInMovieJsonModel> bgmsInMovie);
  void UpdateTime(double time);
  void OnPauseMovie();
  void OnResumeMovie(double time);
  void OnMovieEnd();

private:
  struct BgmChangeTime {
    std::string BgmFileName;
    uint32_t FadeStartTimeMs, FadeTimeMs;
    bool IsFadeIn;
  };
  void Observe(double time);
  void Change(const BgmChangeTime& change);
  std::shared_ptr<AdvBgm> bgm;
  std::vector<AdvBgmInMovieJsonModel> bgmsInMovie;
  std::vector<BgmChangeTime> bgmChangeTimeList, waiting;
  std::vector<SoundManager::Sheet> sheets;       // at hand when their time comes
};

}
