/*
 * Declares the story menu and the animation that opens and closes it. The presenter changes the
 * mode in the model it shares with the player, and passes other wishes on as NotifyType values for
 * a subscriber of OnNotify to carry out.
 */
#pragma once
// How the player steers a story: a button that opens a column of others.
#include "AdvPlayerModel.h"
#include "engine/anim/Clip.h"
#include "engine/scene/ui/Button.h"
#include "ui/widgets/TweenAnimators.h"

namespace ovo::Adv {

class AdvPlayerMenuAnimation : public Engine::Component {
  DECLARE_COMPONENT(AdvPlayerMenuAnimation, Component)
  FIELD(menuButtonAnimation, Ref<ClipPlayer>);                 // "ShowMenu" and "HideMenu"
  FIELD(optionButtonFadeAnimator, Ref<ovo::Component::Animation::TweenFadeAnimator>);
  RECORD_END
public:
  // The presenter calls this once while it is set up, and only where there is a menu.
  void Initialize() { optionButtonFadeAnimator->ResetAnimation(); }
  void Play(bool isOpen);
};

class AdvPlayerMenuPresenter : public Engine::Component {
  DECLARE_COMPONENT(AdvPlayerMenuPresenter, Component)
  FIELD(menuObj, Ref<Object>);
  FIELD(menuButton, Ref<Button>);
  FIELD(skipButton, Ref<Button>);
  FIELD(autoButton, Ref<Button>);
  FIELD(fastForwardButton, Ref<Button>);
  FIELD(logButton, Ref<Button>);
  FIELD(hideAllButton, Ref<Button>);
  FIELD(optionButton, Ref<Button>);
  FIELD(interruptButton, Ref<Button>);
  FIELD(menuAnimation, Ref<AdvPlayerMenuAnimation>);
  RECORD_END
public:
  MEMBER_ENUMERATION(NotifyType, int32_t, Skip = 0, ShowLog = 1, HideAll = 2, ShowOption = 3, Interrupt = 4)
  void Initialize(std::shared_ptr<AdvPlayerModel> model);
  Stream<NotifyType> OnNotify() { return menuSubject; }        // the story goes on page by page from here

private:
  void Notify(NotifyType type);
  void ChangeMode(AdvPlayMode mode);
  void OpenOrClose();
  // Null until Initialize has run, and used without a check by each notification and mode change.
  std::shared_ptr<AdvPlayerModel> advPlayerModel;
  Subject<NotifyType> menuSubject;
  // The menu counts as closed at first, so the first toggle plays "ShowMenu".
  bool isOpeningMenu = false;
};

}
