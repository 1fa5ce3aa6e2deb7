#pragma once
// Lets a tap, or anything else, cut an awaited task short:
//
//   CancelSource skip;
//   co_await TaskExtensions::ToCanForceCompleteByTap(PlayStarsAsync(skip), skip, [this] { ShowAllStars(); });
#include "engine/core/Task.h"
#include <utility>

namespace TaskExtensions {

using namespace Engine;

bool WasTapped();          // the first finger went down in this frame

namespace Parts {
Task<> Watch(std::function<bool()> condition, TaskSource<bool> first);
template<class T> Task<T> Run(Task<T> task, TaskSource<bool> first) {
  struct Tell {
    TaskSource<bool> first;
    ~Tell() { first.Set(false); }
  } tell{first};
  co_return co_await task;
}
}

// When the condition holds first, cancels the source and calls back. A task with a value is still waited for and may yet
// give it; one without winds down by itself.
template<class T> Task<T> ToCanForceComplete(
  Task<T> task, std::function<bool()> condition, CancelSource source, std::function<void()> onForceComplete = {}) {
  TaskSource<bool> first;
  auto run = Parts::Run(std::move(task), first);
  auto watch = Parts::Watch(std::move(condition), first);
  bool forced = co_await first;
  watch.Cancel();
  if (forced) {
    source.Cancel();
    if (onForceComplete) onForceComplete();
    if constexpr (std::is_void_v<T>) {
      Forget(std::move(run));
      co_return;
    }
  }
  co_return co_await run;
}

template<class T> Task<T> ToCanForceCompleteByTap(Task<T> task, CancelSource source, std::function<void()> onForceComplete = {}) {
  return ToCanForceComplete(std::move(task), WasTapped, std::move(source), std::move(onForceComplete));
}

}

// Real seconds, or the next tap.
Engine::WaitUntil WaitForInputOrSeconds(float seconds);
