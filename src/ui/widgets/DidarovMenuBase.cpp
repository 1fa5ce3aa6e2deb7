/*
 * Chains backdrop fade, device clip and contents into one coroutine for opening and one for
 * closing.
 */
#include "DidarovMenuBase.h"
#include "AnimationUtility.h"
#include "foundation/TransformExtension.h"

void DidarovMenuBase::Show() { Forget(ShowAsync()); }
void DidarovMenuBase::Hide() { Forget(HideAsync()); }

Task<> DidarovMenuBase::ShowAsync() {
  InputBlock whole;
  OnStart();                                 // it may be shown in the frame that made it
  TransformExtension::SetLocalPositionY(Host(), 0);
  outside->Host().SetActive(true);
  // Not awaited: the clip starts while the fade still runs.
  Fade(0, fadeAlpha, [this] { OnShow.Invoke(); });
  co_await AnimationExtension::PlayAsync(baseFrameAnime);
  co_await EnterAsync();
  OnShowComplete.Invoke();
}

Task<> DidarovMenuBase::HideAsync() {
  InputBlock whole;
  co_await LeaveAsync();
  co_await AnimationExtension::PlayReverseAsync(baseFrameAnime);
  // The fade reports through a callback; the TaskSource makes that awaitable, so the menu moves to
  // HideY only once faded.
  TaskSource<> faded;
  Fade(fadeAlpha, 0, [faded]() mutable { faded.Set(); });
  co_await faded;
  TransformExtension::SetLocalPositionY(Host(), HideY);
  OnHide.Invoke();
  OnHideComplete.Invoke();
}
