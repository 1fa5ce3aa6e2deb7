#pragma once
// Lets its object glide in and appear whenever it becomes active, and once more when its scene enters. Siblings come one
// after the other. The object must not be placed by a layout group: then this belongs on what is inside it.
//
//   <Entrance from="0,-24" step="0.04"/>
#include "engine/anim/Tween.h"
#include "foundation/SceneBase.h"

class Entrance : public Engine::Component, public IEntryTween {
  DECLARE_COMPONENT(Entrance, Component)
public:
  FIELD(from, Engine::Vec2);               // how far from its place
  FIELD(scale, float) = 1;                 // how large, to begin with
  FIELD(delay, float) = 0;
  FIELD(step, float) = 0;                  // more for each sibling before it; of its parent's where it is alone
  FIELD(seconds, float) = 0.36f;
  FIELD(ease, Engine::Ease) = Engine::Ease::OutBack;
  FIELD(fades, bool) = true;
  RECORD_END
  void PlayEntry() override;
  void OnEnable() override { PlayEntry(); }
  void OnDisable() override;

private:
  void Show(float progress);
  Engine::Vec2 shift;                      // what the place holds of the way at present
  float shown = 1;
};
