#pragma once
// What fingers do on an object, as streams. Of(object) adds it where it is missing.
#include "Basics.h"
#include "engine/scene/ui/Pointer.h"

class PointerTrigger : public Component, public IPointerDown, public IPointerUp, public IPointerExit {
  COMPONENT(PointerTrigger, Component)
  RECORD_END
public:
  Subject<PointerEvent> Down, Up, Exit;
  static PointerTrigger& Of(const Component& component) { return *component.Host().GetOrAdd<PointerTrigger>(); }

  void OnPointerDown(const PointerEvent& event) override { Down.Publish(event); }
  void OnPointerUp(const PointerEvent& event) override { Up.Publish(event); }
  void OnPointerExit(const PointerEvent& event) override { Exit.Publish(event); }
};
