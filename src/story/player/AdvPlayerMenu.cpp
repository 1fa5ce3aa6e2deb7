/*
 * Turns presses on the story menu into notifications and mode changes. Most buttons put the shared
 * model back to normal mode and then publish what was asked; the two speed buttons set their mode
 * and toggle the menu. Initialize has to come first, since it supplies the model.
 */
#include "AdvPlayerMenu.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/AndroidBackButton.h"
#include "net/TutorialManager.h"

namespace ovo::Adv {

void AdvPlayerMenuAnimation::Play(bool isOpen) {
  menuButtonAnimation->Play(isOpen ? "ShowMenu" : "HideMenu");
  // The fade is not waited for and runs beside the clip.
  Forget(isOpen ? optionButtonFadeAnimator->PlayFadeAsync() : optionButtonFadeAnimator->PlayReverseFadeAsync());
}

void AdvPlayerMenuPresenter::Initialize(std::shared_ptr<AdvPlayerModel> model) {
  advPlayerModel = std::move(model);
  bool hasMenu = !advPlayerModel->Option->ShowSkipOnly;
  menuObj->SetActive(hasMenu);
  // Binds one button: the action runs first, then its code is reported, unless that is empty. The
  // handler keeps only a view of the code, so the text must outlive it, as a literal does.
  auto answer = [this](Button& button, auto act, std::string_view code) {
    button.Clicked().Subscribe(*this, [act, code] {
      act();
      if (!code.empty()) AttributionUseCase::SendAdvPlayerMenu(code);
    });
  };
  using enum NotifyType;
  answer(*optionButton, [this] { Notify(ShowOption); }, "");
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*menuButton);      // so that nothing below hears the key, menu or not
  if (!hasMenu) return;
  answer(*menuButton, [this] { OpenOrClose(); }, "Menu");
  answer(*fastForwardButton, [this] { ChangeMode(AdvPlayMode::FastForward); }, "Fast");
  answer(*autoButton, [this] { ChangeMode(AdvPlayMode::Auto); }, "Auto");
  answer(*skipButton, [this] { Notify(Skip); }, "Skip");
  answer(*logButton, [this] { Notify(ShowLog); }, "Log");
  answer(*hideAllButton, [this] { Notify(HideAll); }, "Hidden");
  answer(*interruptButton, [this] { Notify(Interrupt); }, "");
  menuAnimation->Initialize();
  // Only an episode can be gone on with.
  interruptButton->SetInteractable(!TutorialManager::Instance().InTutorial() && advPlayerModel->CurrentEpisode->ScenarioMaster);
}

void AdvPlayerMenuPresenter::Notify(NotifyType type) {
  // Before publishing, so that automatic or fast play has stopped when a subscriber acts.
  advPlayerModel->ChangeCurrentMode(AdvPlayMode::Normal);
  menuSubject.Publish(type);
}

void AdvPlayerMenuPresenter::ChangeMode(AdvPlayMode mode) {
  advPlayerModel->ChangeCurrentMode(mode);
  // Toggles the flag, which closes the menu that the speed was chosen from.
  OpenOrClose();
}

void AdvPlayerMenuPresenter::OpenOrClose() {
  isOpeningMenu = !isOpeningMenu;
  menuAnimation->Play(isOpeningMenu);
}

DEFINE_COMPONENT(AdvPlayerMenuAnimation)
DEFINE_COMPONENT(AdvPlayerMenuPresenter)

}
