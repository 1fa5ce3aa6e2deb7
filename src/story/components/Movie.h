#pragma once
// Movies of a story: over everything before a page, or within it, behind the people or instead of them.
#include "MovieBgm.h"
#include "device/movie/MovieBar.h"
#include "ui/widgets/TweenAnimators.h"

namespace ovo::Adv {

class InlineMovieMenuAnimation : public Engine::Component {
  DECLARE_COMPONENT(InlineMovieMenuAnimation, Component)
  FIELD(skipButtonFadeAnimator, Ref<ovo::Component::Animation::TweenFadeAnimator>);
  FIELD(underMenuFadeAnimator, Ref<ovo::Component::Animation::TweenFadeAnimator>);
  RECORD_END
public:
  void Initialize();
  Task<> PlayAsync(bool isShow);
};

// Pause, leap and skip, for movies that the story waits for.
class InlineMovieMenu : public Engine::Component {
  DECLARE_COMPONENT(InlineMovieMenu, Component)
  FIELD(screenButton, Ref<Button>);              // over the whole movie: shows the rest
  FIELD(skipButton, Ref<Button>);
  FIELD(bar, Ref<MovieBar>);
  FIELD(menuAnimation, Ref<InlineMovieMenuAnimation>);
  RECORD_END
public:
  void Initialize(Engine::Movie& video, std::string videoVoiceName, MovieBgm* bgm);    // both stay until Hide
  void Show();
  void Hide();
  void UpdateSeekBar();                          // each frame
  bool IsPausing() const { return bar->IsPausing(); }
  bool DidSkip() const { return didSkip; }
  void OnCreate() override;
  void OnPause(bool paused) override;            // the game has left the screen: the movie waits for the player

private:
  MovieBgm* bgm = nullptr;
  std::string videoVoiceName;
  bool isDisplayingMenu = false, isWaitPlaySound = false, didSkip = false;
};

class Movie : public ComponentBase {
  DECLARE_COMPONENT(Movie, ComponentBase)
  FIELD(movieImage, Ref<RawImage>);
  FIELD(normalUiObjects, Ref<Object>);
  FIELD(inlineMovieMenu, Ref<InlineMovieMenu>);
  RECORD_END
public:
  static constexpr Vec2 playSize{1138, 640};
  static constexpr double LongestPreparation = 8;              // seconds; then the story goes on without it
  AdvPlayMode Mode = AdvPlayMode::Normal;

  void Initialize(std::shared_ptr<AdvBgm> music) { bgm = std::move(music); }
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  Task<> PlayFullScreenAsync(const AdvPageJsonModel& page);
  Task<> PlayAsync(const AdvPageJsonModel& page, const AdvOption& option);
  void OnLateUpdate() override;

private:
  Task<> PlayBlockingAsync(const AdvInlineMovieJsonModel& movie, const AdvOption& option);
  void Hide();
  Engine::Movie player;
  std::shared_ptr<AdvBgm> bgm;
};

// The screen stays on while nobody touches it, but not for somebody who reads page by page.
void KeepScreenOn(AdvPlayMode mode);

}
