/*
 * Shows either a still picture or a video behind the lane. The video mode prepares its file, seeks
 * to the start of the play and falls back to the still picture if that fails; isReady records the
 * outcome and governs Play and OnUpdate. While it runs, the playing speed is adjusted at intervals
 * to follow the music's clock. The next song of a medley goes through the same preparation again.
 */
#include "PictureModes.h"
#include "device/movie/MovieTexturePlayer.h"
#include "device/sound/SoundManager.h"
#include "storage/resources/ResourceManager.h"

static void SetColors(Hall& hall, const std::vector<Color>& colors) {
  // The first colour and the middle one: of five singers numbers 0 and 2, of a single one the same
  // colour twice.
  if (!colors.empty()) hall.SetColors(colors[0], colors[colors.size() / 2]);
}
// Both parameters are taken by value, as the coroutine still needs them after its caller has
// returned.
static Task<> ShowPictureAsync(Ref<Hall> hall, std::string name) {
  hall->SetPicture(co_await ResourceManager::Instance().LoadTextureAsync(name + ".jpg", {.useDummy = false}));
}

// ---- the still image

Task<> LiveStageSimpleModeManager::InitializeAsync(LiveStageModeModel modeModel, CancelToken) {
  SetColors(*image, modeModel.Colors);
  image->isLonely = modeModel.Situation == LiveSituation::Advlive;
  return ShowPictureAsync(image, modeModel.Situation == LiveSituation::CoopLive ? "Coop" : modeModel.MusicIdStr);
}
Task<> LiveStageSimpleModeManager::PrepareForNextMedleyMusicAsync(std::string musicIdStr, float, CancelToken) {
  return ShowPictureAsync(image, std::move(musicIdStr));
}

// ---- the video

Task<> LiveStageMVModeManager::InitializeAsync(LiveStageModeModel modeModel, CancelToken token) {
  SetColors(*stillImage, modeModel.Colors);
  if (auto& colors = modeModel.Colors; !colors.empty()) {
    audience->show.color = colors[0];
    audience->show.otherColor = colors[colors.size() / 2];
  }
  return PrepareAsync(modeModel.MusicIdStr, modeModel.MusicStartTime, std::move(token));
}
Task<> LiveStageMVModeManager::PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) {
  controller.Stop();
  return PrepareAsync(std::move(musicIdStr), musicStartTime, std::move(token));
}

Task<> LiveStageMVModeManager::PrepareAsync(std::string musicIdStr, float startTime, CancelToken token) {
  // Counts as the last correction, so the first real one waits a full interval from the starting
  // point.
  lastMusicDuration = startTime;
  // Cleared before the wait below, so that OnUpdate leaves the player alone until the new file has
  // settled.
  isReady = false;
  controller.SetFile(ResourceManager::Instance().GetFilePath(musicIdStr + ".enc"));
  controller.SetSpeed(1);
  if (!controller.File().empty()) {
    controller.Prepare();
    double limit = Time::Seconds() + PreparationLimit;
    // Ends on success, on failure or at the time limit, so a video that never settles cannot hold
    // up the live for good.
    co_await WaitUntil([this, limit] { return controller.HasSettled() || Time::Seconds() > limit; }, token);
    isReady = controller.State() == MovieState::Ready;
  }
  // Seconds into frames: a start at 90 s with 30 frames a second seeks frame 2700.
  if (isReady) controller.SeekFrame(static_cast<int64_t>(startTime * controller.Info().Rate()));
  else LogWarning("the video of {} cannot be shown", musicIdStr);
  // Video and still image exclude each other, and the audience appears with the video only. The
  // picture is loaded just when it is needed.
  mvImage->Host().SetActive(isReady);
  stillImage->Host().SetActive(!isReady);
  audience->Host().SetActive(isReady);
  if (!isReady) co_await ShowPictureAsync(stillImage, musicIdStr);
}

void LiveStageMVModeManager::Play() {
  if (isReady) controller.Play();
  if (fadeoutTweener) fadeoutTweener->PlayAnimation();
}
void LiveStageMVModeManager::PlayFinale(bool isLost) {
  // A lost live tints the video dark over 0.8 seconds.
  if (isLost) Tween::Color(*mvImage, Color::Hex(0x2c2a5c), 0.8f);
  else audience->SeeWhole();
}
void LiveStageMVModeManager::OnPause() {
  isPausing = true;
  controller.SetPaused(true);
  if (fadeoutTweener) fadeoutTweener->PauseAnimation();
}
void LiveStageMVModeManager::OnResume() {
  controller.SetPaused(false);
  isPausing = false;
  if (fadeoutTweener) fadeoutTweener->UnpauseAnimation();
}

void LiveStageMVModeManager::OnUpdate() {
  if (!isReady) return;
  // Comes before the test for a pause, so that the picture still fits the screen while the video
  // stands still.
  ShowScreen();
  if (isPausing || controller.IsPaused()) return;
  float music = SoundManager::Instance().Time();
  if (music - lastMusicDuration < CorrectionInterval) return;
  // Drift is evened out through the speed, from the music's time and the video's, without a seek
  // in mid-play.
  controller.SetSpeed(MovieTexturePlayer::SpeedFor(music, controller.Seconds()));
  lastMusicDuration = music;
}

// Covers the screen and keeps its shape.
void LiveStageMVModeManager::ShowScreen() {
  auto screen = controller.Screen();
  if (!screen) return;
  mvImage->SetTexture(screen);
  Vec2 all = ObjectWorld::ScreenSize();
  // The larger ratio leaves no gap: a 400 x 300 video on a 1000 x 500 screen is scaled by 2.5 to
  // 1000 x 750 and exceeds the height by 250.
  float scale = std::max(all.x / static_cast<float>(screen->Width()), all.y / static_cast<float>(screen->Height()));
  mvImage->Host().SetSize({static_cast<float>(screen->Width()) * scale, static_cast<float>(screen->Height()) * scale});
}

DEFINE_COMPONENT(LiveStageSimpleModeManager)
DEFINE_COMPONENT(LiveStageMVModeManager)
