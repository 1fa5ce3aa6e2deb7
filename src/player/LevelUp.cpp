/*
 * Plays the level-up letters over the screen, then shows a popup comparing old and new figures.
 * The old figures come from the caller and the new ones from Player, unless they are given too, so
 * Player must already be up to date at the call. ShowPopupAsync fills the popup, waits for the
 * animation, shows the popup and then waits until it is hidden, with the two callbacks run after
 * the last two steps.
 */
#include "LevelUp.h"
#include "Gauges.h"
#include "Player.h"
#include "device/analytics/Analytics.h"
#include "device/sound/SoundManager.h"
#include "foundation/InputBlocker.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "engine/anim/Tween.h"
#include "ui/popups/PopupCreator.h"

using namespace Engine;

LevelUpAfter LevelUpAfter::OfPlayer() {
  auto& player = Player::Instance();
  return {player.UserStatus.level, GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()), player.UserStatus.maxCharisma,
    player.GetMaxFriendCount()};
}

static Task<> AnimateAsync(int64_t level, bool isMaxLevel) {
  // The destructor removes the animation however the coroutine ends, also by an exception. The
  // check covers a reference that is already empty.
  struct Shown {
    Ref<LevelUpAnimation> animation = Layouts::Create<LevelUpAnimation>("Player/LevelUp");
    ~Shown() {
      if (animation) animation->Host().Destroy();
    }
  } shown;
  InputBlock block;
  SoundManager::Instance().PlaySE(SE::LevelUp, {.stopPrev = true});
  co_await shown.animation->PlayAsync(level, isMaxLevel);
}

Task<> LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel before, std::function<void()> onLevelUp, std::function<void()> onClose) {
  // Not a coroutine, so OfPlayer reads Player during the call. Changes made while the letters play
  // do not alter the figures.
  return ShowPopupAsync(before, LevelUpAfter::OfPlayer(), std::move(onLevelUp), std::move(onClose));
}

Task<> LevelUpUseCase::ShowPopupAsync(
  LevelUpInfoModel before, LevelUpAfter after, std::function<void()> onLevelUp, std::function<void()> onClose) {
  EventTracker::SendEventToInstallTracker(Format("UserLevel{0}", Player::Instance().UserStatus.level));
  // Created and filled before the letters play, so it can be shown as soon as they are gone.
  auto popup = co_await PopupCreator::CreatePopupAsync<LevelUpPopup>();
  popup->SetData(before, after);
  co_await AnimateAsync(after.Level, after.Level >= UserLevelMaster::GetMaxLevel());
  co_await popup->ShowAsync();
  if (onLevelUp) onLevelUp();
  co_await popup->WaitHidePopupAsync();
  if (onClose) onClose();
}

// ---- the letters

Task<> LevelUpAnimation::PlayAsync(int64_t newLevel, bool isMaxLevel) {
  if (isMaxLevel) title->SetText("LEVEL MAX!");
  level->SetText("Lv." + std::to_string(newLevel));
  // The opacity set in the layout is the target of the fade, so it is read before being set to 0.
  float shadow = shade->GetAlpha();
  shade->SetAlpha(0);
  letters->SetAlpha(0);
  letters->Host().SetScale(2.2f);
  rays->SetScale(0.2f);
  Tween::Alpha(*shade, shadow, 0.2f);
  Tween::Scale(*rays, 1, 0.5f).SetEase(Ease::OutCubic);
  Tween::Rotation(*rays, {0, 0, -40}, 2.2f, RotateMode::FastBeyond360);
  Tween::Alpha(*letters, 1, 0.15f);
  // Only this tween is awaited; the others run alongside. The rays turn for 2.2 s, longer than the
  // 0.4 + 1.1 + 0.25 = 1.75 s of the whole sequence, so they are still turning as they shrink.
  co_await Tween::Scale(letters->Host(), 1, 0.4f).SetEase(Ease::OutBack);
  co_await WaitForInputOrSeconds(1.1f);
  Tween::Alpha(*shade, 0, 0.25f);
  Tween::Scale(*rays, 0, 0.25f).SetEase(Ease::InCubic);
  // All three closing tweens last 0.25 s, so waiting for one covers them. AnimateAsync destroys
  // the object after this.
  co_await Tween::Alpha(*letters, 0, 0.25f);
}

// ---- the figures

void LevelUpLine::SetData(int64_t beforeValue, int64_t afterValue) {
  int64_t more = afterValue - beforeValue;
  before->SetText(std::to_string(beforeValue));
  after->SetText(std::to_string(afterValue));
  // A negative number brings its own sign, so only the others get a plus: 50 to 55 gives "+5", no
  // change gives "+0".
  increment->SetText(Format("{0}{1}", more < 0 ? "" : "+", more));
  risen->SetEnabled(more > 0);
  if (more <= 0) increment->SetColor(before->GetColor());
}

void LevelUpPopup::SetData(const LevelUpInfoModel& was, const LevelUpAfter& is) {
  // True only if the level was at the maximum before. With a maximum of 100, going from 99 to 100
  // plays the "LEVEL MAX!" letters but shows no note here; starting from 100 shows both.
  bool isCompletedAgain = was.BeforeLevel == UserLevelMaster::GetMaxLevel();
  maxLevelNote->SetActive(isCompletedAgain);
  if (isCompletedAgain) title->SetText(std::string(MessageManager::GetRawMessage(MessageID::SubExpMaxPopupTitle)));
  level->SetData(was.BeforeLevel, is.Level);
  charisma->SetData(was.BeforeCharisma, is.Charisma);
  maxCharisma->SetData(was.BeforeMaxCharisma, is.MaxCharisma);
  friends->SetData(was.BeforeMaxFriend, is.FriendCount);
}

DEFINE_COMPONENT(LevelUpAnimation)
DEFINE_COMPONENT(LevelUpLine)
DEFINE_COMPONENT(LevelUpPopup)
