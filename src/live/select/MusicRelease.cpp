/*
 * Opens a locked song and plays the celebration for it. The release asks the player first and the
 * server second. The animation borrows the song's own jacket, moves it to a layer of its own and
 * puts it back at the end, so the list finds it where it was.
 */
#include "MusicRelease.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "map/Hooks.h"

Task<bool> ReleaseMusicUseCase::ReleaseAsync(int64_t musicId) {
  // A refusal ends here, and the server is not asked.
  if (!co_await Hooks::showReleaseConditions(ReleaseType::Music, static_cast<int32_t>(musicId))) co_return false;
  co_return co_await LiveStageNetworkService::ConnectReleaseMusicAsync(musicId);
}

Task<> SongSelectMusicReleaseAnimation::PlayAnimationAsync() {
  InputBlock block;
  // Created before anything moves, so that loading it cannot stall the animation.
  auto banner = co_await ClearMessage::CreateInstanceAsync(ClearMessageType::MusicRelease);
  Host().SetActive(true);
  overlay->SetAlpha(0);
  Tween::Alpha(*overlay, 0.72f, 0.3f);
  auto home = mainJacket->Parent();
  auto place = mainJacket->AnchoredPosition();
  mainJacket->SetParent(&*animationParent, KeepWorldPlacement);
  // Read only after the change of parent, because the way back is measured inside animationParent.
  auto from = mainJacket->LocalPosition();
  // Its middle to a height above the screen's.
  auto move = [this](float height, float scale, float seconds) {
    auto half = mainJacket->Size() * (scale / 2);
    Tween::Scale(*mainJacket, scale, seconds).SetEase(Ease::OutCubic);
    return Tween::Position(*mainJacket, {-half.x, height + half.y, 0}, seconds).SetEase(Ease::OutCubic);
  };
  PlaySE(CueName::SongSelectReleaseSong);
  co_await move(0, 1.35f, 0.45f);
  co_await lockIcon->PlayUnlockAnimationAsync(false);
  Tween::Alpha(*veil, 0, 0.3f);
  sparks->SetActive(true);
  co_await Delay(0.8f);
  // Not awaited, so the jacket rises while the banner comes in.
  move(206, 0.74f, 0.35f);
  co_await banner->ShowAsync(2, false);

  Tween::Alpha(*overlay, 0, 0.3f);
  Tween::Scale(*mainJacket, 1, 0.3f);
  // The three tweens last equally long, so waiting for this one covers them all.
  co_await Tween::Position(*mainJacket, from, 0.3f).SetEase(Ease::InOutCubic);
  mainJacket->SetParent(home, KeepWorldPlacement);
  mainJacket->SetAnchoredPosition(place);
  sparks->SetActive(false);
  Host().SetActive(false);
}

DEFINE_COMPONENT(SongSelectMusicReleaseAnimation)
