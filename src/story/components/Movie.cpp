/*
 * Plays a page's movies: one that fills the screen by itself, or one inside the story's picture.
 * For the latter PrepareAsync readies the file and, on failure, leaves the player stopped, which
 * tells PlayAsync that there is nothing to show. A blocking movie then runs in a loop that updates
 * the menu's seek bar each frame until the movie ends or is skipped. The menu in turn keeps voice
 * and music in step with the picture when it is paused and resumed.
 */
#include "Movie.h"
#include "device/Device.h"
#include "device/movie/MoviePlayer.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Adv {

void KeepScreenOn(AdvPlayMode mode) {
  if (mode == AdvPlayMode::Normal) SleepTimeManager::SystemSetting();
  else SleepTimeManager::NeverSleep();
}

// ---- the menu

void InlineMovieMenuAnimation::Initialize() {
  skipButtonFadeAnimator->ResetAnimation();
  underMenuFadeAnimator->ResetAnimation();
}
Task<> InlineMovieMenuAnimation::PlayAsync(bool isShow) {
  // Held over both fades, so that no tap reverses the menu halfway.
  InputBlock block;
  auto play = [isShow](auto& animator) { return isShow ? animator->PlayFadeAsync() : animator->PlayReverseFadeAsync(); };
  auto skip = play(skipButtonFadeAnimator);
  co_await play(underMenuFadeAnimator);
  co_await skip;
}

void InlineMovieMenu::OnCreate() {
  screenButton->Clicked().Subscribe(*this, [this] {
    isDisplayingMenu = !isDisplayingMenu;
    Forget(menuAnimation->PlayAsync(isDisplayingMenu));
  });
  skipButton->Clicked().Subscribe(*this, [this] {
    SoundManager::Instance().StopVoice();
    didSkip = true;
  });
  bar->OnPauseMovie = [this] {
    SoundManager::Instance().Pause();
    if (!videoVoiceName.empty()) SoundManager::Instance().PauseVoice();
    if (bgm) bgm->OnPauseMovie();
  };
  bar->OnResumeMovie = [this](double time) {
    if (bgm) bgm->OnResumeMovie(time);
    // Only a flag, since the voice has to start where the picture is: UpdateSeekBar plays it from
    // the time the bar reports, say 12.5 seconds.
    isWaitPlaySound = true;
  };
}

// Borrows `video` and `music`; Hide has to run before the caller lets them go.
void InlineMovieMenu::Initialize(Engine::Movie& video, std::string voiceName, MovieBgm* music) {
  videoVoiceName = std::move(voiceName);
  bgm = music;
  // A skip left over from the last movie would end this one at once.
  isDisplayingMenu = isWaitPlaySound = didSkip = false;
  bar->SetMovie(&video);
  menuAnimation->Initialize();
}

void InlineMovieMenu::Show() {
  Host().SetActive(true);
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*screenButton);
}
void InlineMovieMenu::Hide() {
  Host().SetActive(false);
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*screenButton);
  bar->SetMovie(nullptr);
  bgm = nullptr;
}

// Sound goes on with the first new picture after a pause.
void InlineMovieMenu::UpdateSeekBar() {
  auto time = bar->UpdateSeekBar();
  if (!time) return;
  if (std::exchange(isWaitPlaySound, false)) {
    SoundManager::Instance().Unpause();
    if (!videoVoiceName.empty()) SoundManager::Instance().PlayVoice(videoVoiceName, static_cast<float>(*time), {});
  }
  if (bgm) bgm->UpdateTime(*time);
}

void InlineMovieMenu::OnPause(bool paused) {
  if (paused) bar->PauseMovie();
}

// ---- the movies

// Under its hidden name, or the playable one that an earlier version gave it.
static std::string StoredName(const std::string& movie) {
  auto stored = ResourceManager::GetHashedMp4FileName(movie, false), playable = ResourceManager::GetHashedMp4FileName(movie, true);
  return !ResourceManager::Instance().FileExists(stored) && ResourceManager::Instance().FileExists(playable) ? playable : stored;
}

void Movie::Hide() {
  // Without a size OnLateUpdate does not put the picture back.
  movieImage->Host().SetSize({});
  movieImage->SetTexture(nullptr);
  player.Stop();
  player.SetFile("");
  normalUiObjects->SetActive(true);
}

Task<> Movie::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  if (!page.InlineMovie || page.InlineMovie->FileName.empty()) co_return Hide();
  auto path = ResourceManager::Instance().GetFilePath(StoredName(page.InlineMovie->FileName));
  if (player.File() == path && player.State() == MovieState::Playing) co_return;       // goes on from the page before
  if (path.empty()) {
    LogWarning("there is no movie {}", page.InlineMovie->FileName);
    co_return Hide();
  }
  player.SetFile(path);
  player.SetLoop(page.InlineMovie->IsLoop);
  player.SetPaused(false);
  player.Prepare();
  // The deadline is fixed once, when the lambda is made; a file that has not settled by then ends
  // in Hide.
  co_await WaitUntil([this, end = Time::Seconds() + LongestPreparation] { return player.HasSettled() || Time::Seconds() > end; });
  if (player.State() != MovieState::Ready) Hide();
}

Task<> Movie::PlayFullScreenAsync(const AdvPageJsonModel& page) {
  if (Mode == AdvPlayMode::FastForward || !page.Movie || page.Movie->FileName.empty()) co_return;
  co_await MoviePlayer::PlayAndWaitFinishAsync(StoredName(page.Movie->FileName), {.withBar = true});
  KeepScreenOn(Mode);
}

Task<> Movie::PlayAsync(const AdvPageJsonModel& page, const AdvOption& option) {
  if (!page.InlineMovie || player.State() == MovieState::Stopped) co_return;
  auto& movie = *page.InlineMovie;
  if (movie.IsBlocking && Mode == AdvPlayMode::FastForward) co_return Hide();
  // They stay visible only for a loop that does not block; any other movie played here hides them
  // until Hide.
  normalUiObjects->SetActive(movie.IsLoop && !movie.IsBlocking);
  player.Play();
  co_await NextFrame();
  movieImage->Host().SetSize(playSize);
  if (movie.IsBlocking) co_await PlayBlockingAsync(movie, option);
}

Task<> Movie::PlayBlockingAsync(const AdvInlineMovieJsonModel& movie, const AdvOption& option) {
  // Whatever ends it, sound and screen are as they were.
  struct Showing {
    Ref<Movie> own;
    std::unique_ptr<MovieBgm> music;
    ~Showing() {
      auto sounds = SoundManager::Existing();
      if (!own || !sounds || !own->inlineMovieMenu) return;        // all of it goes
      KeepScreenOn(own->Mode);
      sounds->StopVoice();
      sounds->Unpause();
      // Drops the menu's bare pointer to the music before `music` itself is destroyed, which
      // happens right after this body.
      own->inlineMovieMenu->Hide();
    }
  } showing{this, bgm && !movie.BgmInfo.empty() ? std::make_unique<MovieBgm>(bgm, movie.BgmInfo) : nullptr};
  SleepTimeManager::NeverSleep();
  // Without a cue sheet the name stays empty, which also keeps the menu from pausing or restarting
  // a voice.
  auto voice = option.CueSheetName.empty() ? "" : movie.VideoVoiceFileName;
  inlineMovieMenu->Show();
  inlineMovieMenu->Initialize(player, voice, showing.music.get());
  if (!voice.empty()) SoundManager::Instance().PlayVoice(voice, 0, {});
  // A movie held by the bar is not over, so pausing must not end the loop.
  while (!inlineMovieMenu->DidSkip() && (player.State() == MovieState::Playing || inlineMovieMenu->IsPausing())) {
    inlineMovieMenu->UpdateSeekBar();
    co_await NextFrame();
  }
  if (showing.music) showing.music->OnMovieEnd();
  // Stopped, so that a next page with the same file prepares it anew instead of taking it for one
  // that goes on.
  player.Stop();
}

void Movie::OnLateUpdate() {
  // Waits for a size, which PlayAsync gives a frame after the start and Hide takes away.
  if (player.Screen() && movieImage->GetTexture() != player.Screen() && movieImage->Host().Size().x > 0)
    movieImage->SetTexture(player.Screen());
}

DEFINE_COMPONENT(InlineMovieMenuAnimation)
DEFINE_COMPONENT(InlineMovieMenu)
DEFINE_COMPONENT(Movie)

}
