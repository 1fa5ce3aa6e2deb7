#pragma once
// Touches on their way to objects. A finger belongs to the object it went down on until it is lifted. Handlers are found
// from the touched object upwards; all handlers of the object that has one are called, in the order of its components.
#include "../Object.h"

namespace Engine {

struct PointerEvent {
  int finger = 0;
  Vec2 press;              // where the finger went down, in world units
  Vec2 position;
  Vec2 delta;              // since the last event, in world units
  Vec2 pixel;              // of the game's screen, from the lower left
  Object* touched = nullptr;     // the drawn object under the press
  bool dragging = false;         // moved beyond the threshold: no click any more
};

struct IPointerDown {
  virtual ~IPointerDown() = default;
  virtual void OnPointerDown(const PointerEvent& event) = 0;
};
// wherever it is lifted
struct IPointerUp {
  virtual ~IPointerUp() = default;
  virtual void OnPointerUp(const PointerEvent& event) = 0;
};
struct IPointerExit {
  virtual ~IPointerExit() = default;
  virtual void OnPointerExit(const PointerEvent& event) = 0;
};
struct IPointerEnter {
  virtual ~IPointerEnter() = default;
  virtual void OnPointerEnter(const PointerEvent& event) = 0;
};
struct IPointerClick {
  virtual ~IPointerClick() = default;
  virtual void OnPointerClick(const PointerEvent& event) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  virtual void OnDragBegin(const PointerEvent& event) {}
  virtual void OnDrag(const PointerEvent& event) {}
  virtual void OnDragEnd(const PointerEvent& event) {}
};

// The mouse's wheel: 1 for each notch, upwards or to the right.
struct IWheelHandler {
  virtual ~IWheelHandler() = default;
  virtual bool OnWheel(Vec2 turned) = 0;                // false: it is for whoever is around this one
};

// What the hit test asks of components. Graphics are targets; masks and canvas groups are filters for all below them.
struct IHitTarget {
  virtual ~IHitTarget() = default;
  virtual bool IsHit(Vec2 world) const = 0;
};
struct IHitFilter {
  virtual ~IHitFilter() = default;
  virtual bool LetsThrough(Vec2 world) const = 0;
};
// A canvas: its children are drawn together, over those of lower orders.
struct IHitLayer {
  virtual ~IHitLayer() = default;
  virtual int64_t HitOrder() const = 0;                 // cameras first, then sorting orders
  virtual Vec2 PixelToWorld(Vec2 pixel) const = 0;      // on the plane z = 0
};

namespace Pointer {
float DragThreshold();                                  // in pixels of the game's screen
// What a touch at this pixel would meet, topmost first found; none when it falls through.
Object* HitTest(Vec2 pixel);
Vec2 ToWorld(Vec2 pixel, const Object* near = nullptr); // as the canvas of that object sees it
Vec2 ToPixel(Vec2 world, const Object* near = nullptr);
// Sends one finger's event on its way. The app feeds the touches of each frame; tests may tap by hand.
void Down(int finger, Vec2 pixel);
void Move(int finger, Vec2 pixel);
void Up(int finger, Vec2 pixel, bool canceled = false);
void CancelAll();
void Turn(Vec2 pixel, Vec2 wheel);                      // the wheel, over this pixel
// Hands a running drag over: from here on `handler` gets it, and the former one is told that it ended.
void ForwardDrag(const PointerEvent& event, Object& handler);
}

}
