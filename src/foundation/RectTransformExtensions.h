/*
 * Inline helpers that read a layout value, change one part of it and write it back, so the other
 * parts survive. Size delta is the size beyond the span of the anchors: with both anchors on one
 * point it is the size itself, and with stretched anchors it is added to the parent's size. The
 * anchor helpers change only the anchors, and the pivot on request; SetAnchorWithKeepingPosition
 * also corrects size and position.
 */
#pragma once
// Placing and sizing elements by one component at a time. The nine anchor points are numbered row by row from the upper left.
#include "Basics.h"
#include "engine/scene/ui/Groups.h"

namespace RectTransformExtensions {

inline void SetSizeDelta(Object& element, float x, float y) { element.SetSizeDelta({x, y}); }
inline void SetSizeDeltaX(Object& element, float x) { element.SetSizeDelta({x, element.SizeDelta().y}); }
inline void SetSizeDeltaY(Object& element, float y) { element.SetSizeDelta({element.SizeDelta().x, y}); }
inline void AddSizeDeltaX(Object& element, float x) { element.SetSizeDelta(element.SizeDelta() + Vec2{x, 0}); }
inline void AddSizeDeltaY(Object& element, float y) { element.SetSizeDelta(element.SizeDelta() + Vec2{0, y}); }

inline void SetAnchoredPosition(Object& element, float x, float y, float z) { element.SetAnchoredPosition(Vec3{x, y, z}); }
inline void SetAnchoredPosition(Object& element, float x, float y) { element.SetAnchoredPosition(Vec2{x, y}); }
// The position is read with all three components, so y and z are written back as they were.
inline void SetAnchoredPositionX(Object& element, float x) {
  auto at = element.AnchoredPosition();
  at.x = x;
  element.SetAnchoredPosition(at);
}
inline void SetAnchoredPositionY(Object& element, float y) {
  auto at = element.AnchoredPosition();
  at.y = y;
  element.SetAnchoredPosition(at);
}
inline void SetAnchoredPositionZ(Object& element, float z) {
  auto at = element.AnchoredPosition();
  at.z = z;
  element.SetAnchoredPosition(at);
}
inline void AddAnchoredPosition(Object& element, float x, float y, float z) {
  element.SetAnchoredPosition(element.AnchoredPosition() + Vec3{x, y, z});
}
inline void AddAnchoredPositionX(Object& element, float x) { AddAnchoredPosition(element, x, 0, 0); }
inline void AddAnchoredPositionY(Object& element, float y) { AddAnchoredPosition(element, 0, y, 0); }
inline void AddAnchoredPositionZ(Object& element, float z) { AddAnchoredPosition(element, 0, 0, z); }

// Only the horizontal anchors change, while the size delta stays. An element with a size delta of
// 100 in a parent 300 wide becomes 400 wide; for an exact fit set the size delta to 0 as well.
inline void SetStretchX(Object& element) { element.SetAnchors({0, element.AnchorMin().y}, {1, element.AnchorMax().y}); }
inline void SetStretchY(Object& element) { element.SetAnchors({element.AnchorMin().x, 0}, {element.AnchorMax().x, 1}); }
inline void SetStretchXY(Object& element) { element.SetAnchors({0, 0}, {1, 1}); }
// Compares exactly, which holds for anchors set by SetStretchX; an anchor at 0.999 does not count
// as stretched.
inline bool IsStretchedX(const Object& element) { return element.AnchorMin().x == 0 && element.AnchorMax().x == 1; }
inline bool IsStretchedY(const Object& element) { return element.AnchorMin().y == 0 && element.AnchorMax().y == 1; }
inline bool IsStretchedXY(const Object& element) { return IsStretchedX(element) && IsStretchedY(element); }

// The column is the remainder by 3 and the row the quotient, with y counted from the bottom. 0
// gives (0, 1), the upper left; 5 gives column 2 and row 1, so (1, 0.5), the middle of the right
// edge.
inline Vec2 getAnchorVector(LayoutAlignment anchor) {
  int n = static_cast<int>(anchor);
  return {static_cast<float>(n % 3) * 0.5f, 1 - static_cast<float>(n / 3) * 0.5f};
}
// Size delta and anchored position are not corrected, so the element generally moves, and one that
// was stretched changes its size too.
inline void SetAnchor(Object& element, LayoutAlignment anchor, bool changePivot = false) {
  auto point = getAnchorVector(anchor);
  element.SetAnchors(point, point);
  if (changePivot) element.SetPivot(point);
}
// The rectangle stays where it is and as large as it is.
void SetAnchorWithKeepingPosition(Object& element, LayoutAlignment anchor);
// A canvas in the middle of the screen; see ScreenUtility.
void AdjustToFitScreenSize(Object& element, bool isAdjustSafeArea);

}
