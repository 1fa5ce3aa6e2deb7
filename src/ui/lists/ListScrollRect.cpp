/*
 * Drags that can be switched off, scroll bar handles with a minimum size, and a test for content
 * larger than its window.
 */
#include "ListScrollRect.h"

void ListScrollRect::OnDragBegin(const PointerEvent& event) {
  if (!CanDrag) return;
  ScrollView::OnDragBegin(event);
  IsDragged = true;
}
void ListScrollRect::OnDragEnd(const PointerEvent& event) {
  // Not held back by CanDrag: a drag under way when DisableDrag comes must still end, or IsDragged
  // would stay set and rows would ignore taps.
  ScrollView::OnDragEnd(event);
  IsDragged = false;
}

void ScrollbarSizeRoundUpScrollRect::OnLateUpdate() {
  ScrollView::OnLateUpdate();
  auto roundUp = [](ScrollBar* bar, bool wanted, float minimum) {
    if (bar && wanted && bar->HandleSize() < minimum) bar->Set(bar->Value(), minimum);
  };
  roundUp(verticalBar.Get(), roundUpVerticalSliderSize, minVerticalSliderSize);
  roundUp(horizontalBar.Get(), roundUpHorizontalSliderSize, minHorizontalSliderSize);
}

bool ScrollRectExtension::IsContentSizeOverViewPort(const ScrollView& view) {
  if (!view.content) return false;
  auto content = view.content->Size(), window = view.Viewport().Size();
  // One axis decides: with horizontal set, only the width counts.
  return view.horizontal ? content.x > window.x : content.y > window.y;
}

DEFINE_COMPONENT(ListScrollRect)
DEFINE_COMPONENT(ScrollbarSizeRoundUpScrollRect)
DEFINE_COMPONENT(ovo::ScrollRectWithCallback)
DEFINE_COMPONENT(ResizeNotice)
