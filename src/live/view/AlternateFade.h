/*
 * Fades two canvas groups in turn with one endless tween sequence, which the constructor builds
 * and the other methods steer.
 */
#pragma once
// Two groups that take turns without end: while one is there the other is gone.
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Graphic.h"

namespace ovo {

class AlternateFade {
public:
  AlternateFade(Engine::CanvasGroup& first, Engine::CanvasGroup& second, float fadeTime, float waitTime) : first(&first), second(&second) {
    using Engine::Tween;
    Initialize();
    sequence = Tween::Sequence();
    // Steps run one after another, so the first group is gone before the second appears. Fades of
    // 0.5 and waits of 3 make a round of 8 seconds.
    sequence.Append(Tween::Alpha(first, 0, fadeTime))
      .Append(Tween::Alpha(second, 1, fadeTime))
      .Wait(waitTime)
      .Append(Tween::Alpha(second, 0, fadeTime))
      .Append(Tween::Alpha(first, 1, fadeTime))
      .Wait(waitTime)
      .SetLoops(-1)
      .SetTarget(first);
  }
  // This is also the state in which a round ends, so the loop has no jump.
  void Initialize() {
    first->SetAlpha(1);
    second->SetAlpha(0);
  }
  void Play() { sequence.Play(); }
  void Pause() { sequence.Pause(); }
  void Restart() { sequence.Restart(); }
  void Finish() { sequence.Kill(); }

private:
  Engine::Ref<Engine::CanvasGroup> first, second;
  Engine::Tween sequence;
};

}
