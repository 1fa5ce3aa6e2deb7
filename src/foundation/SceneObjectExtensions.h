/*
 * Offers searches that filter objects by tag, type or condition, and small helpers for copies,
 * vectors and pointer events. The searches return plain pointers, which own nothing, and those for
 * a single object return null when nothing fits. The layout element takes over another element's
 * size each time one of its update tasks is run.
 */
#pragma once
// Finding, copying and marking objects.
#include "Basics.h"
#include "engine/scene/ui/Groups.h"
#include "engine/scene/ui/Pointer.h"

namespace SceneObjectExtensions {

std::vector<Object*> GetChildren(const Object& obj, bool includeInactive = false);      // at any depth, without itself
std::vector<Object*> FindSceneObjectsWithTag(std::string_view tag, const std::function<bool(Object&)>& condition = {});
Object* FindSceneObjectWithTag(std::string_view tag, const std::function<bool(Object&)>& condition = {});
Object* Instantiate(const Object& source, Vec3 position, float rotation = 0);           // in the world
// Of itself and its direct children.
void SetTagRecursively(Object& obj, std::string_view tag);
void SetLayerRecursively(Object& obj, int layer);

// The condition gets a reference to the component, and what it refuses is dropped from the result.
template<class T, class Condition> std::vector<T*> FindObjectsOfType(Condition condition) {
  auto found = ObjectWorld::FindAll<T>();
  std::erase_if(found, [&](T* item) { return !condition(*item); });
  return found;
}
// Tests all of them before it takes the first, so the condition should have no side effects.
template<class T, class Condition> T* FindObjectOfType(Condition condition) {
  auto found = FindObjectsOfType<T>(condition);
  return found.empty() ? nullptr : found.front();
}
// Copies the whole object that carries the component, with its children, and returns the component
// of the copy.
template<class T> T* Instantiate(const T& source, Vec3 position, float rotation = 0) {
  return Instantiate(source.Host(), position, rotation)->template Get<T>();
}

}

namespace ComponentExtensions {
inline std::vector<Object*> GetChildren(const Component& component, bool includeInactive = false) {
  return SceneObjectExtensions::GetChildren(component.Host(), includeInactive);
}
}

namespace VectorExtension {
inline Vec3 ToVector3(Vec2 v, float z = 0) { return {v, z}; }
// Adds the same number to both parts: (1, 2) and 3 give (4, 5).
inline Vec2 Add(Vec2 v, float f) { return {v.x + f, v.y + f}; }
}

namespace PointerEventDataExtension {
Vec2 GetFlickDistance(const PointerEvent& event);            // since it went down, in pixels
}

namespace ovo::Component {

// As large as another element, up to a limit.
class RestrictionLayoutElement : public LayoutElement {
  DECLARE_COMPONENT(RestrictionLayoutElement, LayoutElement)
  FIELD(maxHeight, float) = 300;
  FIELD(maxWidth, float) = 600;
  // Must be set before an update is asked for, as its size is read without a test.
  FIELD(targetRectTransform, Ref<Object>);
  RECORD_END
public:
  // The limits are applied when the task runs, so a change of the target needs another call.
  Task<> UpdateHeightAsync() { return Update(false, true); }
  Task<> UpdateWidthAsync() { return Update(true, false); }
  Task<> UpdateSizeAsync() { return Update(true, true); }

private:
  Task<> Update(bool width, bool height);
};

}
