/*
 * Supplies the waits behind cutting tasks short: one tells a shared source when its condition
 * holds, the other ends on a tap or a deadline fixed at the call.
 */
#include "TaskExtensions.h"
#include "engine/core/Clock.h"
#include "engine/scene/ui/Input.h"

namespace TaskExtensions {

bool WasTapped() { return Input::PointerWentDown(); }

Task<> Parts::Watch(std::function<bool()> condition, TaskSource<bool> first) {
  co_await WaitUntil(std::move(condition));
  first.Set(true);
}

}

Engine::WaitUntil WaitForInputOrSeconds(float seconds) {
  return Engine::WaitUntil(
    [end = Engine::Time::Seconds() + seconds] { return TaskExtensions::WasTapped() || Engine::Time::Seconds() >= end; });
}
