/*
 * Turns tweens into tasks, one of which a tap can finish early.
 */
#include "TweenExtension.h"
#include "foundation/TaskExtensions.h"

namespace TweenExtension {

using namespace Engine;

Task<Tween> ToTask(Tween tween) {
  co_await tween;
  co_return tween;
}

static Task<> End(Tween tween) { co_await tween; }
static Task<> Tap() {
  co_await NextFrame();                                   // not the touch that started it all
  co_await WaitUntil(TaskExtensions::WasTapped);
}

Task<Tween> ToCanSkip(Tween tween, std::function<void()> onSkip) {
  // WhenAny gives the index of the first to end, so 1 means the tap. The tween is completed before
  // onSkip runs.
  if (co_await WhenAny(End(tween), Tap()) == 1) {
    tween.Complete();
    if (onSkip) onSkip();
  }
  co_return tween;
}

}
