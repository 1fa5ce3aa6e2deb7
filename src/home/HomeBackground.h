/*
 * Splits the background into a model that settles the file, the cover and the kind of picture when
 * it is built, a view that shows these, and a presenter that joins the two. A changed choice
 * therefore needs a new model, which InitializeAsync() makes on each call.
 */
#pragma once
// What lies behind the idol of the home screen.
#include "BackgroundInfoModel.h"
#include "ui/widgets/BackgroundChanger.h"

class HomeBackgroundModel {
public:
  explicit HomeBackgroundModel(const ovo::Home::BackgroundInfoModel& info);
  std::string BackgroundFileName;                    // empty: the game's own pattern
  // The constructor sets IsShowIllust in every case, so it has no default. IsShowCover stays false
  // when the choice has neither an idol nor an illustration.
  bool IsShowIllust, IsShowCover = false;
};

class HomeBackgroundView : public Component {
  DECLARE_COMPONENT(HomeBackgroundView, Component)
  FIELD(commonBackgroundView, Ref<CommonBackgroundView>);
  FIELD(coverObject, Ref<Object>);
  FIELD(holoConObject, Ref<Object>);
  RECORD_END
public:
  void Initialize(const HomeBackgroundModel& model);
  Task<> SetBackgroundImageAsync(HomeBackgroundModel model);
};

class HomeBackgroundPresenter : public Component {
  DECLARE_COMPONENT(HomeBackgroundPresenter, Component)
  FIELD(backgroundView, Ref<HomeBackgroundView>);
  RECORD_END
public:
  Task<> InitializeAsync(std::optional<ovo::Home::BackgroundInfoModel> info);
};
