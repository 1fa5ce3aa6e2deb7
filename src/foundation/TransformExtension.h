/*
 * Gives short names to changes of a single component of an object's position, scale or rotation.
 * The setters for one axis read the whole vector, replace one part and write it back, so the other
 * two keep their values. The Add functions build on the current value and therefore pile up when
 * called again. Pivot changes and the search for a named component among the children stand at the
 * end.
 */
#pragma once
// Moving, turning and scaling objects by one component at a time.
#include "Basics.h"

namespace TransformExtension {

inline void SetPosition(Object& object, float x, float y, float z) { object.SetWorldPosition({x, y, z}); }
inline void SetPositionX(Object& object, float x) {
  auto at = object.WorldPosition();
  at.x = x;
  object.SetWorldPosition(at);
}
inline void SetPositionY(Object& object, float y) {
  auto at = object.WorldPosition();
  at.y = y;
  object.SetWorldPosition(at);
}
inline void SetPositionZ(Object& object, float z) {
  auto at = object.WorldPosition();
  at.z = z;
  object.SetWorldPosition(at);
}
inline void AddPosition(Object& object, Vec3 move) { object.SetWorldPosition(object.WorldPosition() + move); }
// Moves along the world's y axis, whatever way the object is turned; AddLocalPositionY follows the
// object's own axis.
inline void AddPositionY(Object& object, float y) { AddPosition(object, {0, y, 0}); }

inline void SetLocalPosition(Object& object, float x, float y, float z) { object.SetLocalPosition({x, y, z}); }
// Without a z the object keeps the depth it has.
inline void SetLocalPosition(Object& object, float x, float y) { object.SetLocalPosition({x, y, object.LocalPosition().z}); }
inline void SetLocalPositionX(Object& object, float x) {
  auto at = object.LocalPosition();
  at.x = x;
  object.SetLocalPosition(at);
}
inline void SetLocalPositionY(Object& object, float y) {
  auto at = object.LocalPosition();
  at.y = y;
  object.SetLocalPosition(at);
}
inline void SetLocalPositionZ(Object& object, float z) {
  auto at = object.LocalPosition();
  at.z = z;
  object.SetLocalPosition(at);
}
// Along the object's own axes, in world units.
void AddLocalPosition(Object& object, float x, float y, float z);
inline void AddLocalPositionX(Object& object, float x) { AddLocalPosition(object, x, 0, 0); }
inline void AddLocalPositionY(Object& object, float y) { AddLocalPosition(object, 0, y, 0); }

inline void SetLocalScale(Object& object, float x, float y, float z) { object.SetScale({x, y, z}); }
inline void SetLocalScale(Object& object, float val) { object.SetScale(val); }
inline void SetLocalScaleX(Object& object, float x) {
  auto scale = object.Scale();
  scale.x = x;
  object.SetScale(scale);
}
inline void SetLocalScaleY(Object& object, float y) {
  auto scale = object.Scale();
  scale.y = y;
  object.SetScale(scale);
}
inline void SetLocalScaleZ(Object& object, float z) {
  auto scale = object.Scale();
  scale.z = z;
  object.SetScale(scale);
}
// Adds to the factors, while ScaleLocalScale multiplies them: from a scale of 2, adding 0.5 gives
// 2.5 and scaling by 0.5 gives 1.
inline void AddLocalScale(Object& object, float x, float y, float z) { object.SetScale(object.Scale() + Vec3{x, y, z}); }
inline void AddLocalScaleX(Object& object, float x) { AddLocalScale(object, x, 0, 0); }
inline void AddLocalScaleY(Object& object, float y) { AddLocalScale(object, 0, y, 0); }
inline void ScaleLocalScale(Object& object, float x, float y, float z) {
  auto s = object.Scale();
  object.SetScale({s.x * x, s.y * y, s.z * z});
}
// The ones leave x and z as they are.
inline void ScaleLocalScaleY(Object& object, float y) { ScaleLocalScale(object, 1, y, 1); }

// World angles: parents turn about z alone.
void SetEulerAnglesZ(Object& object, float z);
// Needs no look at the parents: their angles are a fixed share of the world angle, so adding to
// the object's own z turns both by the same amount. Setting a world angle does need them.
inline void AddEulerAnglesZ(Object& object, float z) { object.SetRotation(object.Rotation().z + z); }
inline void SetLocalEulerAngles(Object& object, float x, float y, float z) { object.SetRotation({x, y, z}); }
inline void SetLocalEulerAnglesX(Object& object, float x) {
  auto angles = object.Rotation();
  angles.x = x;
  object.SetRotation(angles);
}
inline void SetLocalEulerAnglesY(Object& object, float y) {
  auto angles = object.Rotation();
  angles.y = y;
  object.SetRotation(angles);
}
inline void SetLocalEulerAnglesZ(Object& object, float z) { object.SetRotation(z); }
inline void AddLocalEulerAnglesZ(Object& object, float z) { object.SetRotation(object.Rotation().z + z); }

// The rectangle stays where it is; scale and stretched anchors are not looked at.
void SetPivot(Object& element, Vec2 newValue);
// The point becomes a fraction of the size, counted from the first world corner: with that corner
// at x 100 and a width of 200 at scale 1, a point at x 150 gives a pivot of 0.25. SetPivot then
// makes the change.
void SetPivotFromWorldPosition(Object& element, Vec3 worldPosition);

// Of the active objects below, this one included, that bear the name.
template<class S> S* getComponentInChildren(const Object& object, std::string_view name) {
  // An inactive object hides everything below it from the search, even children that are active
  // themselves.
  if (!object.IsActive()) return nullptr;
  // A matching name without the component does not end the search; it goes on among the children.
  if (object.name == name)
    if (auto found = object.Get<S>()) return found;
  // Goes depth first, so a match deep under an early child wins over a later child one level down.
  for (auto child : object.Children())
    if (auto found = getComponentInChildren<S>(*child, name)) return found;
  return nullptr;
}

}
