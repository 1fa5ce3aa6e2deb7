#pragma once
// A downloaded movie over everything else. A tap shows the button that ends it, and the bar where there is one.
#include "MovieBar.h"
#include "engine/scene/graphics/Image.h"

struct MovieOptions {
  bool withBar = false;                     // to pause it and to leap
};

class MoviePlayer : public Component {
  DECLARE_COMPONENT(MoviePlayer, Component)
  FIELD(screenImage, Ref<RawImage>);
  FIELD(screenButton, Ref<Button>);         // all over the screen
  FIELD(skipButton, Ref<Button>);
  FIELD(menu, Ref<CanvasGroup>);
  FIELD(bar, Ref<MovieBar>);
  RECORD_END
public:
  // Ends with the movie, when the player skips it, or at once when there is no such movie.
  static Task<> PlayAndWaitFinishAsync(std::string fileName, MovieOptions options = {});

  void OnCreate() override;
  void OnLateUpdate() override;

private:
  bool IsOver() const { return skipped || movie.State() == MovieState::Ended || movie.State() == MovieState::Error; }
  Task<> ToggleMenu();
  Movie movie;
  bool isDisplayingMenu = false, skipped = false;
};
