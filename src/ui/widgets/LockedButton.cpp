/*
 * Covers a locked feature and plays the opening of its lock once. InitializeAsync ties the lock to
 * a saved key: missing means never seen, false means seen locked, true means opening done.
 * PlayIfCanAsync relies on that key and condition, so it comes afterwards. Initialize and
 * PlayUnlockedAnimation work without a key and leave it to the caller when to play.
 */
#include "LockedButton.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "storage/SaveManager.h"

void LockIcon::Close() {
  Host().SetScale(1);
  Host().SetRotation(0);
  Get<Graphic>()->SetAlpha(1);
}

bool LockedButton::IsFirstTransition() const { return !SaveManager::HasKey(key); }
bool LockedButton::CanPlayAnimation() const { return !IsFirstTransition() && !SaveManager::GetBool(key, false) && openCondition(); }

Task<> LockedButton::InitializeAsync(
  SaveKey openKey, std::function<bool()> condition, std::function<void()> showLockedMessage, std::optional<ClearMessageType> messageType) {
  lockedButton->Clicked().Subscribe(*this, std::move(showLockedMessage));
  key = openKey;
  openCondition = std::move(condition);
  Host().SetActive(IsFirstTransition() ? !openCondition() : !SaveManager::GetBool(key, false));
  if (IsFirstTransition()) {
    // A lock that is already open at first sight is saved as done, so its opening is not played
    // later.
    SaveManager::SetBool(key, openCondition());
    SaveManager::Save();
  }
  if (CanPlayAnimation() && messageType) message = co_await ClearMessage::CreateInstanceAsync(*messageType);
}

void LockedButton::FadeAway() {
  // Nobody waits for this fade; in PlayIfCanAsync the banner starts while it still runs.
  Tween::Alpha(*black, 0, 0.5f).OnComplete([this] { Host().SetActive(false); });
}

// What was shown counts as shown, whatever becomes of the banner; touches come back in any case.
Task<> LockedButton::PlayIfCanAsync(bool canSkip) {
  if (!CanPlayAnimation()) co_return;
  InputBlock block;
  struct Shown {
    SaveKey key;
    ~Shown() {
      SaveManager::SetBool(key, true);
      SaveManager::Save();
    }
  };
  co_await lockIcon->PlayUnlockAnimationAsync(canSkip);
  // Made only after the lock has opened: if that animation is broken off, the key stays false and
  // it can play another time. From here on, leaving the coroutine in any way saves it as done.
  Shown shown{key};
  FadeAway();
  if (message) co_await message->ShowAsync(3, true);
}

void LockedButton::Initialize(const std::function<bool()>& condition, std::function<void()> showLockedMessage) {
  lockedButton->Clicked().Subscribe(*this, std::move(showLockedMessage));
  Host().SetActive(!condition());
}

Task<> LockedButton::PlayUnlockedAnimation(bool canSkip) {
  InputBlock block;
  co_await lockIcon->PlayUnlockAnimationAsync(canSkip);
  FadeAway();
}

DEFINE_COMPONENT(LockIcon)
DEFINE_COMPONENT(LockedButton)
