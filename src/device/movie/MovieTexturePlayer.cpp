/*
 * Shows a movie as a texture that follows the music's clock. InitializeAsync opens and seeks the
 * file and sets `initialized` only at its very end; playing, pausing and speed control do nothing
 * until then. OnLateUpdate hands the movie's picture to the image, which stays transparent until
 * PlayAsync fades it in.
 */
#include "MovieTexturePlayer.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "storage/LocalPath.h"
#include "storage/resources/Loader.h"
#include <utility>

using OvoSystem::Resource::LocalPath;

void MovieTexturePlayer::Hide() {
  Tween::KillAll(*mvImage);
  mvImage->SetAlpha(0);
}

Task<> MovieTexturePlayer::InitializeAsync(std::string fileName, float startTimeSec, CancelToken token) {
  initialized = false;
  lastMusicTimeSec = startTimeSec;
  Hide();
  // Ends the wait of an earlier call before the shared movie gets another file.
  initializeCancellation.Cancel();
  initializeCancellation = CancelSource(token);
  CancelToken own = initializeCancellation;
  own.ThrowIfCanceled();

  movie.SetFile(LocalPath::IsInitialized() ? LocalPath::Instance().GetResourceFilePath(fileName) : std::string());
  movie.SetSpeed(1);
  if (movie.File().empty()) co_return;
  OvoSystem::Resource::Loader::MendForNextTime(fileName);
  movie.Prepare();
  co_await WaitUntil([this] { return movie.HasSettled(); }, own);
  if (movie.State() != MovieState::Ready) co_return;       // a damaged file: the still background stays
  movie.SeekFrame(static_cast<int64_t>(startTimeSec * movie.Info().Rate()));
  initialized = true;
}

Task<> MovieTexturePlayer::PlayAsync() {
  if (!initialized) co_return;
  movie.Play();
  co_await NextFrame();
  // Checked again, since Stop may have run during that frame.
  if (initialized) Tween::Alpha(*mvImage, 1, fadeSec);
}

void MovieTexturePlayer::OnLateUpdate() {
  if (movie.Screen()) mvImage->SetTexture(movie.Screen());
}

void MovieTexturePlayer::UpdatePlaySpeed() {
  if (!initialized) return;
  float music = SoundManager::Instance().Time();
  if (music - lastMusicTimeSec < AdjustIntervalSec) return;
  // Music at 12 s and movie at 11.6 s give 1 + 0.5 * 0.4 = 1.2, which makes up the 0.4 s in 2 s.
  movie.SetSpeed(SpeedFor(music, static_cast<double>(movie.Microseconds()) / 1'000'000));
  lastMusicTimeSec = music;
}

void MovieTexturePlayer::Stop() {
  initializeCancellation.Cancel();
  if (std::exchange(initialized, false)) movie.Stop();
  Hide();
}

DEFINE_COMPONENT(MovieTexturePlayer)
