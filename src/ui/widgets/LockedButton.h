#pragma once
// Lies over the button of something that is not open yet. When it opens, the next visit plays the lock's last animation once.
//
//   co_await cover->InitializeAsync(SaveKey::ShowedBattleOpen, [] { return IsOpen(); }, [] { SayWhy(); }, ClearMessageType::BattleOpen);
//   …
//   co_await cover->PlayIfCanAsync(true);
#include "AnimationUtility.h"
#include "ClearMessage.h"
#include "engine/scene/ui/Button.h"
#include "storage/SaveKey.h"

class LockIcon : public Component {
  DECLARE_COMPONENT(LockIcon, Component)
  FIELD(unlockAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void Close();                                  // after it was opened
  Task<> PlayUnlockAnimationAsync(bool canSkip) { return AnimationExtension::PlayAsync(unlockAnimation, 0, canSkip); }
  void playUnlockSe() { PlaySE(CueName::Unlock); }
  void playUnlockShortSe() { PlaySE(CueName::UnlockShort); }
  CALLABLE(playUnlockSe)                     // by the animation
  CALLABLE(playUnlockShortSe)
};

class LockedButton : public Component {
  DECLARE_COMPONENT(LockedButton, Component)
  FIELD(lockedButton, Ref<Button>);
  FIELD(black, Ref<Graphic>);
  FIELD(lockIcon, Ref<LockIcon>);
  RECORD_END
public:
  // Remembers under the key whether the opening was shown.
  Task<> InitializeAsync(SaveKey openKey, std::function<bool()> condition, std::function<void()> showLockedMessage,
    std::optional<ClearMessageType> messageType = {});
  Task<> PlayIfCanAsync(bool canSkip);
  // Without remembering anything.
  void Initialize(const std::function<bool()>& condition, std::function<void()> showLockedMessage);
  Task<> PlayUnlockedAnimation(bool canSkip);

private:
  bool IsFirstTransition() const;
  bool CanPlayAnimation() const;
  void FadeAway();
  SaveKey key{};
  std::function<bool()> openCondition;
  Ref<ClearMessage> message;
};
