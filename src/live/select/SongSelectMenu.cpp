/*
 * Runs the side menu: its buttons open the tutorial film, the replay log and the rewards, and its
 * handle folds it, with the open state kept in SaveManager.
 */
#include "SongSelectMenu.h"
#include "foundation/GameUtility.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

static Task<> OfferTutorialMovieAsync() {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::TutorialMovie)))
    GameUtility::PlayMovie("live_tutorial.mp4");
}

// Open until the player has folded it once.
static bool IsLeftOpen() { return SaveManager::GetBool(SaveKey::SongSelectSideMenuOpen, true); }

void SongSelectMenu::Initialize(const LiveRewardPopup::Rewards& rewards) {
  liveLog->Initialize();
  toggleButton->Clicked().Subscribe(*this, [this] { Toggle(); });
  tutorialMovieButton->Clicked().Subscribe(*this, [] { Forget(OfferTutorialMovieAsync()); });
  liveLogButton->Clicked().Subscribe(*this, [this] { Forget(liveLog->ShowAsync()); });
  rewardButton->Clicked().Subscribe(*this, [rewards] { Forget(LiveRewardPopup::ShowAndWaitHideAsync(rewards)); });
}

Task<> SongSelectMenu::EnterAsync() {
  co_await Delay(0.3);
  size->Host().SetActive(true);
  if (IsLeftOpen()) Turn(true);
}

void SongSelectMenu::Toggle() {
  // A press during the animation is dropped whole, so the saved state and the panel stay in step.
  if (size->IsPlaying()) return;
  bool opens = !IsLeftOpen();
  SaveManager::SetBool(SaveKey::SongSelectSideMenuOpen, opens);
  Turn(opens);
}

void SongSelectMenu::Turn(bool opens) {
  PlaySE(SE::Flick);
  // Carries no direction: the animation alternates, so Turn may be called just when the state
  // changes.
  size->PlayAnimation();
  toggleButton->Select(opens);
}

DEFINE_COMPONENT(SongSelectMenu)
