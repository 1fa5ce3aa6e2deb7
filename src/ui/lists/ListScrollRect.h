/*
 * Scroll views that add to ScrollView what lists need: ListScrollRect can refuse drags and
 * remembers whether one is under way, its subclass enlarges small bar handles after each late
 * update, and another view publishes its drags. Each passes the event on to ScrollView, which does
 * the scrolling itself.
 */
#pragma once
// The scroll views of the lists.
#include "foundation/Basics.h"
#include "engine/scene/ui/ScrollView.h"

class ListScrollRect : public ScrollView {
  DECLARE_COMPONENT(ListScrollRect, ScrollView)
  RECORD_END
public:
  // While this is set, ListNodeCore takes no taps, so a drag that begins on a row does not select
  // it.
  bool IsDragged = false;
  bool CanDrag = true;
  // Stops movement too, since content set going earlier could otherwise glide on with dragging
  // off.
  void DisableDrag() {
    CanDrag = false;
    StopMovement();
  }
  void EnableDrag() { CanDrag = true; }
  bool OnWheel(Vec2 turned) override { return CanDrag && ScrollView::OnWheel(turned); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override {
    if (CanDrag) ScrollView::OnDrag(event);
  }
  void OnDragEnd(const PointerEvent& event) override;
};

// Its handles stay large enough for a finger, however long the content is.
class ScrollbarSizeRoundUpScrollRect : public ListScrollRect {
  DECLARE_COMPONENT(ScrollbarSizeRoundUpScrollRect, ListScrollRect)
  FIELD(roundUpVerticalSliderSize, bool) = false;
  // With 0.1 a handle that would take 0.02 of the bar is drawn at a tenth of it.
  FIELD(minVerticalSliderSize, float) = 0;              // parts of the bar
  FIELD(roundUpHorizontalSliderSize, bool) = false;
  FIELD(minHorizontalSliderSize, float) = 0;
  RECORD_END
public:
  void OnLateUpdate() override;
};

namespace ovo {
// Tells of its drags.
class ScrollRectWithCallback : public ScrollView {
  DECLARE_COMPONENT(ScrollRectWithCallback, ScrollView)
  RECORD_END
public:
  Subject<PointerEvent> OnBeginDragSubject, OnDragSubject, OnEndDragSubject;
  void OnDragBegin(const PointerEvent& event) override {
    // Published before the base handles it, so subscribers still see the state from before this
    // event.
    OnBeginDragSubject.Publish(event);
    ScrollView::OnDragBegin(event);
  }
  void OnDrag(const PointerEvent& event) override {
    OnDragSubject.Publish(event);
    ScrollView::OnDrag(event);
  }
  void OnDragEnd(const PointerEvent& event) override {
    OnEndDragSubject.Publish(event);
    ScrollView::OnDragEnd(event);
  }
  // Completes the streams, so that subscribers learn that no more drags will come.
  void OnDestroy() override {
    for (auto subject : {&OnBeginDragSubject, &OnDragSubject, &OnEndDragSubject}) subject->Complete();
  }
};
}

namespace ScrollRectExtension {
bool IsContentSizeOverViewPort(const ScrollView& view);
}

// Tells that its object has another size.
class ResizeNotice : public Component {
  DECLARE_COMPONENT(ResizeNotice, Component)
  RECORD_END
public:
  EventList<> onResized;
  void OnResize() override { onResized.Invoke(); }
};
