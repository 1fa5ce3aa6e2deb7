#pragma once
// A window onto a larger content, moved by hand with inertia and elastic ends.
#include "Button.h"

namespace Engine {

ENUMERATION(ScrollMovement, int32_t, Unrestricted, Elastic, Clamped)

class ScrollBar : public Selectable, public IDragHandler {
  DECLARE_COMPONENT(ScrollBar, Selectable)
public:
  FIELD(handle, Ref<Object>);
  FIELD(vertical, bool) = true;
  RECORD_END
  EventList<float> onValueChanged;           // 0 at the left or bottom, 1 at the right or top
  float Value() const { return value; }
  float HandleSize() const { return size; }
  void Set(float value, float size);         // shown as told, nobody is called
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override { Follow(event); }

private:
  void Follow(const PointerEvent& event);
  float value = 0, size = 1;
};

class ScrollView : public Component, public IDragHandler, public IPointerDown, public IWheelHandler {
  DECLARE_COMPONENT(ScrollView, Component)
public:
  FIELD(content, Ref<Object>);
  FIELD(viewport, OptionalRef<Object>);      // this object when missing
  FIELD(horizontal, bool) = false;
  FIELD(vertical, bool) = true;
  FIELD(movement, ScrollMovement) = ScrollMovement::Elastic;
  FIELD(inertia, bool) = true;
  FIELD(deceleration, float) = 0.135f;       // what is left of the speed after a second
  FIELD(elasticity, float) = 0.1f;
  FIELD(wheelSpeed, float) = 90;             // units for each notch of the mouse's wheel
  FIELD(horizontalBar, OptionalRef<ScrollBar>);
  FIELD(verticalBar, OptionalRef<ScrollBar>);
  RECORD_END

  // Once a frame after any change of the content's place, by hand, inertia or code: 0,0 is the lower left end.
  EventList<Vec2> onValueChanged;
  EventList<const PointerEvent&> onDragBegin, onDragEnd;

  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  Vec2 Velocity() const { return velocity; }
  void StopMovement() { velocity = rolling = {}; }
  bool IsDragging() const { return dragging; }
  Object& Viewport() const { return viewport ? *viewport : Host(); }

  void OnStart() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void OnPointerDown(const PointerEvent&) override { StopMovement(); }
  bool OnWheel(Vec2 turned) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

protected:
  virtual void SetContentPosition(Vec2 position);

private:
  Vec2 Overshoot(Vec2 move) const;           // how far the content would stand beyond its ends
  void ShowBars();
  void ShowMore();                           // where the content goes on it fades away
  void ConnectBar(ScrollBar* bar, bool vertical);
  Vec2 rolling;                              // what the wheel has yet to move
  Vec2 velocity, dragStart, contentStart, lastPosition;
  std::pair<Vec2, Vec2> shownSizes;          // of window and content, as the bars tell them
  bool dragging = false, told = false;
};

}
