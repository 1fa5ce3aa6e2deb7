#pragma once
// The ways out in a scene's header: back, and home.
#include "Basics.h"
#include "engine/scene/ui/Button.h"

class NewReturner : public Component {
  DECLARE_COMPONENT(NewReturner, Component)
  FIELD(backButton, OptionalRef<Button>);
  FIELD(showBackButton, bool) = true;
  FIELD(showBackButtonInTutorial, bool) = true;          // false on the road of the tutorial, which only leads on
  FIELD(myPageButton, OptionalRef<Button>);
  FIELD(showMyPageButton, bool) = true;
  FIELD(showMyPageButtonInTutorial, bool) = false;
  RECORD_END
public:
  void SetBackAction(std::function<void()> action);        // for the next tap alone
  void SetBackActionFix(std::function<void()> action) { backAction = std::move(action); }
  void ResetBackAction();                                  // to the scene before
  // Asked on either way out: whoever may leave is let go by calling `leave`.
  void AskFirst(std::function<void(std::function<void()> leave)> newQuestion) { question = std::move(newQuestion); }
  void OnCreate() override;

private:
  void Leave(std::function<void()> action) {
    if (auto asked = question) asked(std::move(action));
    else action();
  }
  std::function<void()> backAction;
  std::function<void(std::function<void()> leave)> question;
};
