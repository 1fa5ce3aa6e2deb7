#pragma once
// A downloaded movie over everything else. A tap shows the button that ends it.
#include "engine/movie/Movie.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

class MoviePlayer : public Component {
  DECLARE_COMPONENT(MoviePlayer, Component)
  FIELD(screenImage, Ref<RawImage>);
  FIELD(screenButton, Ref<Button>);         // all over the screen
  FIELD(skipButton, Ref<Button>);
  FIELD(skipButtonGroup, Ref<CanvasGroup>);
  RECORD_END
public:
  // Ends with the movie, when the player skips it, or at once when there is no such movie.
  static Task<> PlayAndWaitFinishAsync(std::string fileName);

  void OnCreate() override;
  void OnLateUpdate() override;

private:
  bool IsOver() const { return skipped || movie.State() == MovieState::Ended || movie.State() == MovieState::Error; }
  Task<> ToggleSkipButton();
  Movie movie;
  bool isDisplayingSkipButton = false, skipped = false;
};
