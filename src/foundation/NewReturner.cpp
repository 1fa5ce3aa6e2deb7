/*
 * Sets up the back and home buttons of a header and what they do. A tap goes through Leave, which
 * may put a question first, and then runs the back action or loads the home scene. OnCreate sets
 * the default back action before it connects the buttons.
 */
#include "NewReturner.h"
#include "AndroidBackButton.h"
#include "SceneManager.h"
#include "Hooks.h"

using ButtonExtensionForAndroidBackButton::SetAndroidBackButton;

void NewReturner::ResetBackAction() {
  backAction = [] { SceneManager::Instance().Back(); };
}

// Calls stack up: after setting A and then B, the first tap runs B, the second A, and the third
// whatever was there before.
void NewReturner::SetBackAction(std::function<void()> action) {
  backAction = [this, action = std::move(action), before = backAction] {
    auto next = before;          // this function goes when the other one takes its place
    action();
    backAction = std::move(next);
  };
}

void NewReturner::OnCreate() {
  ResetBackAction();
  bool tutorial = Hooks::inTutorial();
  if (tutorial && backButton && !showBackButtonInTutorial) backButton->Host().SetActive(false);
  if (tutorial && myPageButton && !showMyPageButtonInTutorial) myPageButton->Host().SetActive(false);
  if (backButton && showBackButton && (!tutorial || showBackButtonInTutorial)) {
    backButton->Host().SetActive(true);
    // backAction is read at the moment of the tap, so an action set after OnCreate still counts.
    // If the question is not answered with leave, a one-time action is not used up.
    backButton->Clicked().Subscribe(*this, [this] { Leave(backAction); });
    SetAndroidBackButton(*backButton);
  }
  if (myPageButton && showMyPageButton && (!tutorial || showMyPageButtonInTutorial)) {
    myPageButton->Host().SetActive(true);
    myPageButton->Clicked().Subscribe(*this, [this] { Leave([] { SceneManager::Instance().LoadScene(Scene::Home); }); });
    myPageButton->SetInteractable(!Hooks::isMyPageButtonDisabled());
    // The Android back button goes to the home button only when no back button is showing.
    if (!backButton || !backButton->Host().IsActiveSelf()) SetAndroidBackButton(*myPageButton);
  }
}

DEFINE_COMPONENT(NewReturner)
