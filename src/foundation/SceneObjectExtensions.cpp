/*
 * Gathers objects by walking down from a parent or from the roots, parents before their children,
 * and copies or marks them. Both the search by tag and GetChildren rest on Collect. The layout
 * element at the end copies the size of its target when asked, and does not follow it by itself.
 */
#include "SceneObjectExtensions.h"

namespace SceneObjectExtensions {

static void Collect(const Object& from, bool includeInactive, std::vector<Object*>& found) {
  for (auto child : from.Children()) {
    // An inactive child is left out with all below it, even what is active itself.
    if (!includeInactive && !child->IsActive()) continue;
    found.push_back(child);
    Collect(*child, includeInactive, found);
  }
}
std::vector<Object*> GetChildren(const Object& obj, bool includeInactive) {
  std::vector<Object*> found;
  Collect(obj, includeInactive, found);
  return found;
}

std::vector<Object*> FindSceneObjectsWithTag(std::string_view tag, const std::function<bool(Object&)>& condition) {
  std::vector<Object*> all;
  for (auto root : ObjectWorld::Roots())
    if (root->IsActive()) {
      all.push_back(root);
      Collect(*root, false, all);
    }
  // An empty condition lets every object with the tag through.
  std::erase_if(all, [&](Object* object) { return object->tag != tag || (condition && !condition(*object)); });
  return all;
}
Object* FindSceneObjectWithTag(std::string_view tag, const std::function<bool(Object&)>& condition) {
  auto found = FindSceneObjectsWithTag(tag, condition);
  return found.empty() ? nullptr : found.front();
}

Object* Instantiate(const Object& source, Vec3 position, float rotation) {
  auto copy = source.Clone();
  copy->SetWorldPosition(position);
  copy->SetRotation(rotation);
  return copy;
}

void SetTagRecursively(Object& obj, std::string_view tag) {
  obj.tag = tag;
  for (auto child : obj.Children()) child->tag = tag;
}
void SetLayerRecursively(Object& obj, int layer) {
  obj.layer = layer;
  for (auto child : obj.Children()) child->layer = layer;
}

}

Vec2 PointerEventDataExtension::GetFlickDistance(const PointerEvent& event) {
  // The press point is converted first, so that both points are in pixels.
  return event.pixel - Pointer::ToPixel(event.press, event.touched);
}

Task<> ovo::Component::RestrictionLayoutElement::Update(bool width, bool height) {
  // The size is read a frame later, so what the caller changes in this frame still counts.
  co_await NextFrame();
  auto target = targetRectTransform->SizeDelta();
  // With maxHeight 300, a target 450 high gives 300 and one 120 high gives 120. Minimum and
  // preferred are equal, and the other axis keeps its values.
  if (height) minimum.y = preferred.y = std::min(target.y, maxHeight);
  if (width) minimum.x = preferred.x = std::min(target.x, maxWidth);
  Host().MarkLayout();
}

DEFINE_COMPONENT(ovo::Component::RestrictionLayoutElement)
