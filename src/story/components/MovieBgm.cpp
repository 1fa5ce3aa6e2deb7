/*
 * Turns a list of pieces with start, end and fade times into a timetable of changes, and carries
 * out those that the movie's clock has passed. A pause silences the music and empties the
 * timetable; a resume, perhaps at another time, fills it again and starts afresh whatever should
 * be sounding there. UpdateTime expects the time of the movie in seconds, while entries and
 * timetable count in milliseconds.
 */
#include "MovieBgm.h"

namespace ovo::Adv {

MovieBgm::MovieBgm(std::shared_ptr<AdvBgm> music, std::vector<AdvBgmInMovieJsonModel> entries)
  : bgm(std::move(music)), bgmsInMovie(std::move(entries)) {
  for (auto& entry : bgmsInMovie) {
    sheets.push_back(CueSheetUtility::GetOrAddAcb(entry.BgmFileName));
    bgmChangeTimeList.push_back({entry.BgmFileName, entry.StartTimeMilSec, entry.FadeInTimeMilSec, true});
    if (entry.EndTimeMilSec)
      bgmChangeTimeList.push_back(
        {entry.BgmFileName, entry.MaxVolumeEndTime(), std::min(entry.FadeOutTimeMilSec, *entry.EndTimeMilSec), false});
  }
  Observe(0);
}

// What lies before that time is over.
void MovieBgm::Observe(double time) {
  waiting = bgmChangeTimeList;
  // Strictly earlier, so that a piece starting at 0 is still waiting after Observe(0).
  std::erase_if(waiting, [now = static_cast<int64_t>(time * 1000)](auto& change) { return change.FadeStartTimeMs < now; });
}

void MovieBgm::Change(const BgmChangeTime& change) {
  if (change.IsFadeIn) bgm->PlayWithFade(change.BgmFileName, 0, change.FadeTimeMs, 0, 1);
  else bgm->StopWithFade(change.BgmFileName, change.FadeTimeMs);
}

void MovieBgm::UpdateTime(double time) {
  auto isDue = [now = time * 1000](auto& change) { return now > change.FadeStartTimeMs; };
  for (auto& change : waiting)
    if (isDue(change)) Change(change);
  std::erase_if(waiting, isDue);
}

void MovieBgm::OnPauseMovie() {
  bgm->StopAll();
  // Otherwise UpdateTime could start music during the pause.
  waiting.clear();
}

// Each piece as loud as it would be had the movie run to here.
void MovieBgm::OnResumeMovie(double time) {
  Observe(time);
  auto now = static_cast<int64_t>(time * 1000);
  for (auto& entry : bgmsInMovie) {
    int64_t start = entry.StartTimeMilSec, loudFrom = entry.MaxVolumeStartTime(), loudTo = entry.MaxVolumeEndTime();
    if (now < start || (entry.EndTimeMilSec && now >= *entry.EndTimeMilSec)) continue;
    auto play = [&](int64_t fadeMs, int64_t partOfFade, int64_t wholeFade, float end) {
      float volume = wholeFade > 0 ? static_cast<float>(partOfFade) / static_cast<float>(wholeFade) : end;
      bgm->PlayWithFadeWithoutStop(entry.BgmFileName, now - start, static_cast<uint32_t>(fadeMs), volume, end);
    };
    // Start 1000, fade-in 2000 and loudFrom 3000: at 2000 it plays from 1000 ms into the piece at
    // volume 1000/2000 = 0.5, and reaches 1 in the 1000 ms left.
    if (now < loudFrom && now <= loudTo) play(loudFrom - now, now - start, entry.FadeInTimeMilSec, 1);
    else if (now <= loudTo) play(0, 0, 0, 1);
    else play(*entry.EndTimeMilSec - now, *entry.EndTimeMilSec - now, *entry.EndTimeMilSec - loudTo, 0);
  }
}

void MovieBgm::OnMovieEnd() {
  bgmsInMovie.clear();
  bgmChangeTimeList.clear();
  waiting.clear();
}

}
