/*
 * Holds the moves and turns that need an object's parents or its rectangle.
 */
#include "TransformExtension.h"

namespace TransformExtension {

void AddLocalPosition(Object& object, float x, float y, float z) {
  Placement turned;
  // Joins the rotations from the object up to the root at unit scale, so scaled parents do not
  // stretch the move.
  for (auto at = &object; at; at = at->Parent()) turned = Placement::Make({}, at->Rotation(), {1, 1, 1}) * turned;
  AddPosition(object, turned.ApplyDirection({x, y, z}));
}

void SetEulerAnglesZ(Object& object, float z) {
  for (auto parent = object.Parent(); parent; parent = parent->Parent()) z -= parent->Rotation().z;
  object.SetRotation(z);
}

void SetPivot(Object& element, Vec2 newValue) {
  // Moving the pivot from 0 to 0.5 on a width of 100 shifts the anchored position by 50, which
  // cancels the jump.
  auto move = (newValue - element.Pivot()) * element.SizeDelta();
  element.SetPivot(newValue);
  element.SetAnchoredPosition(Vec2(element.AnchoredPosition()) + move);
}

void SetPivotFromWorldPosition(Object& element, Vec3 worldPosition) {
  Vec3 corners[4];
  element.WorldCorners(corners);
  auto size = element.SizeDelta() * element.Scale().x;
  SetPivot(element, {(worldPosition.x - corners[0].x) / size.x, (worldPosition.y - corners[0].y) / size.y});
}

}
