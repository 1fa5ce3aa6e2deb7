#pragma once
// The ways out in a scene's header: back, and home.
#include "Basics.h"
#include "engine/scene/ui/Button.h"

class NewReturner : public Component {
  DECLARE_COMPONENT(NewReturner, Component)
  FIELD(backButton, OptionalRef<Button>);
  FIELD(showBackButton, bool) = true;
  FIELD(showBackButtonInTutorial, bool) = false;
  FIELD(myPageButton, OptionalRef<Button>);
  FIELD(showMyPageButton, bool) = true;
  FIELD(showMyPageButtonInTutorial, bool) = false;
  RECORD_END
public:
  void SetBackAction(std::function<void()> action);        // for the next tap alone
  void SetBackActionFix(std::function<void()> action) { backAction = std::move(action); }
  void ResetBackAction();                                  // to the scene before
  void OnCreate() override;

private:
  std::function<void()> backAction;
};
