#pragma once
// Lets its object glide in and appear whenever it becomes active, and once more when its scene enters.
//
//   <Entrance from="0,-24"/>            this object
//   <Entrance from="40,0" each="true"/>  its children, staggered; of those with a "Face" only that, so that rows of a
//                                        layout group can take part
#include "engine/anim/Tween.h"
#include "foundation/SceneBase.h"

class Entrance : public Engine::Component, public IEntryTween {
  DECLARE_COMPONENT(Entrance, Component)
public:
  FIELD(from, Engine::Vec2);               // how far from its place
  FIELD(scale, float) = 1;                 // how large, to begin with
  FIELD(delay, float) = 0;
  FIELD(each, bool) = false;
  FIELD(step, float) = 0.045f;             // between one child and the next
  FIELD(seconds, float) = 0.36f;
  FIELD(ease, Engine::Ease) = Engine::Ease::OutBack;
  FIELD(fades, bool) = true;
  RECORD_END
  void PlayEntry() override;
  void OnEnable() override { PlayEntry(); }
  void OnDisable() override;

private:
  struct Part {
    Engine::Ref<Engine::Object> object;
    float start;
    Engine::Vec2 place, shown;             // where it belongs, and where it was last put; elsewhere: it was moved meanwhile
    Engine::Vec3 size;
  };
  void Add(Engine::Object& object);
  void Show(Part& part, float progress);
  void ShowAll(float time);
  std::vector<Part> parts;
};

// Stays where it was when its parent jumps, and follows softly: the knob of a switch.
class Glide : public Engine::Component {
  DECLARE_COMPONENT(Glide, Component)
public:
  FIELD(seconds, float) = 0.06f;           // until half of the way is left
  RECORD_END
  void OnEnable() override;
  void OnAnimate() override;

private:
  Engine::Vec2 place, behind;
};
