/*
 * Changes anchors without moving the element, and fits an element to the canvas or its safe area.
 */
#include "RectTransformExtensions.h"
#include "ScreenUtility.h"

namespace RectTransformExtensions {

// Works out how far each anchor moves and takes that out of size and position. Stretched over a
// parent 100 wide with size delta 0, moving to the centre gives toMin 50 and toMax -50, so the
// size delta becomes 100. The old anchors must be read before SetAnchors, and without a parent
// nothing happens.
void SetAnchorWithKeepingPosition(Object& element, LayoutAlignment anchor) {
  if (!element.Parent()) return;
  auto point = getAnchorVector(anchor), size = element.Parent()->Size(), pivot = element.Pivot();
  auto toMin = (point - element.AnchorMin()) * size, toMax = (point - element.AnchorMax()) * size;
  element.SetAnchors(point, point);
  element.SetSizeDelta(element.SizeDelta() + toMin - toMax);
  element.SetAnchoredPosition(Vec2(element.AnchoredPosition()) - (toMax * pivot + toMin * (Vec2{1, 1} - pivot)));
}

void AdjustToFitScreenSize(Object& element, bool isAdjustSafeArea) {
  if (element.AnchorMin() != element.AnchorMax()) SetAnchor(element, LayoutAlignment::MiddleCenter);  // its size is its own from here on
  auto& safe = ScreenUtility::GetSafeAreaModel();
  element.SetSizeDelta(ScreenUtility::GetCanvasSize());
  if (!isAdjustSafeArea || !safe.HasSafeArea) return;
  element.SetScale(Vec3{safe.SafeAreaScale, safe.SafeAreaScale, 1});
  // The offset is added to whatever position the element already has.
  AddAnchoredPosition(element, safe.SafeAreaCenterPosition.x, safe.SafeAreaCenterPosition.y, 0);
  element.SetSizeDelta(safe.SafeAreaCanvasSize);
}

}
