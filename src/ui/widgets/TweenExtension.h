#pragma once
// A running tween as a task, cut short by a tap where the player may:
//
//   co_await TweenExtension::ToCanSkip(banner->PlayAnimation());
//
// A tween can be awaited as it is, too. Whoever waits for one that is killed ends quietly.
#include "engine/anim/Tween.h"

namespace TweenExtension {

using Engine::Task;
using Engine::Tween;

Task<Tween> ToTask(Tween tween);
// A tap shows the end at once.
Task<Tween> ToCanSkip(Tween tween, std::function<void()> onSkip = {});
inline void Forget(const Tween&) {}                       // it runs on by itself
inline Tween OnComplete(Tween tween, std::function<void()> action) { return tween.OnComplete(std::move(action)); }
inline Tween OnStepComplete(Tween tween, std::function<void()> action) { return tween.OnStep(std::move(action)); }

}
