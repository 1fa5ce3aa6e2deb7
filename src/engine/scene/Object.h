#pragma once
// The tree of scene objects. Each has a name, a rectangle, a placement and components; children are drawn in order,
// later ones above.
//
// A rectangle hangs between two anchors of its parent's: `anchorMin` and `anchorMax` are fractions of the parent's size,
// `sizeDelta` is what it is larger than the distance between them, `pivot` the fraction of itself that stands at the
// anchors plus `anchoredPosition`. x runs right, y up, z away from the eye.
#include "Component.h"
#include "../core/Math.h"
#include <memory>
#include <string>

namespace Engine {

class Canvas;

class Object final : public Mortal {
public:
  // ---- making and ending
  static Object* Create(std::string name, Object* parent = nullptr);     // at the root without a parent
  Object* Clone(Object* parent = nullptr) const;                         // as the parent's last child, keeping its local placement
  void Destroy();             // out of its parent and inactive at once; hooks and memory at the end of the frame
  void DestroyNow();          // hooks at once too
  bool IsDestroyed() const { return destroyed; }
  void DestroyChildren();
  void KeepAcrossScenes();    // becomes a root that belongs to no scene

  std::string name;
  std::string tag;
  int layer = 0;

  // ---- the tree
  Object* Parent() const { return parent; }
  const std::vector<Object*>& Children() const { return children; }      // changes while you change the tree
  void SetParent(Object* parent, Placed placed = KeepLocalPlacement);
  int Index() const;                                                     // among its siblings
  void SetIndex(int index);
  void MoveFirst() { SetIndex(0); }
  void MoveLast();
  Object& Root();
  bool IsBelow(const Object& other) const;                               // itself included
  Object* FindChild(std::string_view path) const;                        // direct children by name, "Frame/Label"
  Object* FindBelow(std::string_view name, Among among = InactiveToo) const;  // nearest levels first
  std::string Path() const;                                              // for messages

  bool IsActiveSelf() const { return activeSelf; }
  bool IsActive() const { return active; }                               // together with its parents
  void SetActive(bool active);

  // ---- components
  const std::vector<Component*>& Components() const { return components; }
  Component* Add(const ComponentType& type);
  template<class T> T* Add() { return static_cast<T*>(Add(T::ThisType())); }
  template<class T> T* Get() const {
    for (auto component : components)
      if (!component->removed)
        if (auto found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template<class T> T* GetOrAdd() {
    auto found = Get<T>();
    return found ? found : Add<T>();
  }
  template<class T> T* GetAbove() const {
    for (auto at = this; at; at = at->parent)
      if (auto found = at->Get<T>()) return found;
    return nullptr;
  }
  template<class T> T* GetBelow(Among among = ActiveOnly) const {
    if (among == ActiveOnly && !active) return nullptr;
    if (auto found = Get<T>()) return found;
    for (auto child : children)
      if (auto found = child->GetBelow<T>(among)) return found;
    return nullptr;
  }
  template<class T> void CollectBelow(std::vector<T*>& found, Among among = ActiveOnly) const {
    if (among == ActiveOnly && !active) return;
    for (auto component : components)
      if (!component->removed)
        if (auto fitting = dynamic_cast<T*>(component)) found.push_back(fitting);
    for (auto child : children) child->CollectBelow(found, among);
  }
  template<class T> std::vector<T*> GetAllBelow(Among among = ActiveOnly) const {
    std::vector<T*> found;
    CollectBelow(found, among);
    return found;
  }

  // ---- placement, relative to the parent
  Vec3 LocalPosition() const;                       // of the pivot, from the parent's pivot
  void SetLocalPosition(Vec3 position);
  Vec3 AnchoredPosition() const { return anchored; }
  void SetAnchoredPosition(Vec3 position) { Change(anchored, position); }
  void SetAnchoredPosition(Vec2 position) { Change(anchored, Vec3(position, anchored.z)); }
  Vec3 Rotation() const { return rotation; }        // Euler degrees, as last set
  void SetRotation(Vec3 degrees) { Change(rotation, degrees); }
  void SetRotation(float degrees) { Change(rotation, Vec3(rotation.x, rotation.y, degrees)); }
  Vec3 Scale() const { return scale; }
  void SetScale(Vec3 value) { Change(scale, value); }
  void SetScale(float value) { Change(scale, Vec3(value, value, value)); }

  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max) {
    if (min != anchorMin || max != anchorMax) {
      anchorMin = min;
      anchorMax = max;
      RectChanged();
    }
  }
  Vec2 Pivot() const { return pivot; }
  void SetPivot(Vec2 value) {
    if (value != pivot) {
      pivot = value;
      RectChanged();
    }
  }
  Vec2 SizeDelta() const { return sizeDelta; }
  void SetSizeDelta(Vec2 value) {
    if (value != sizeDelta) {
      sizeDelta = value;
      RectChanged();
    }
  }
  Vec2 OffsetMin() const;                           // lower left corner from the lower left anchor
  void SetOffsets(Vec2 min, Vec2 max);

  // ---- what comes of it; reading lays out first whatever is stale
  Vec2 Size() const;
  void SetSize(Vec2 size);                          // under any anchors
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }
  Rect Bounds() const;                              // around the pivot, in its own units
  const Placement& World() const;
  Vec3 WorldPosition() const { return World().origin; }
  void SetWorldPosition(Vec3 position);
  Vec3 ToWorld(Vec3 local) const { return World().Apply(local); }
  Vec2 ToLocal(Vec2 world) const { return World().InvertFlat(world); }
  void WorldCorners(Vec3 corners[4]) const;         // lower left, upper left, upper right, lower right

  // ---- layout
  // Asks the layout groups around this object to arrange their children again, before the next draw or read of a size.
  void MarkLayout();
  // Increases with every change of this object's own placement or size; who caches geometry compares it.
  uint32_t PlacementVersion() const {
    World();
    return version;
  }

private:
  friend class ObjectWorld;
  friend class Component;
  friend class LayoutReader;
  friend class CanvasDrawer;
  Object() = default;
  ~Object() override;
  template<class T> void Change(T& field, T value) {
    if (field != value) {
      field = value;
      PlacementChanged();
    }
  }
  void PlacementChanged() const;
  void RectChanged();
  void SizeChanged() const;
  Vec2 ParentReference() const;
  void ApplyActive();
  void CreateComponents();
  void EnableComponents();
  void DisableComponents();
  void Detach();
  void ShapeChanged() const;             // something appeared, left or changed places here: drawn anew
  void EndTree();
  Object* CopyTree(std::vector<const Mortal*>& originals) const;
  Object* CloneDetached() const;         // outside the world
  static void AimReferences(const TypeInfo& type, void* value);

  Object* parent = nullptr;
  std::vector<Object*> children;
  std::vector<Component*> components;
  Vec3 anchored, rotation, scale{1, 1, 1};
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, sizeDelta;
  mutable Placement world;
  mutable Vec2 size;
  mutable uint32_t version = 0;
  mutable bool placementStale = true;
  mutable bool sizeStale = true;
  bool activeSelf = true;
  bool active = false;
  bool destroyed = false;
  bool isRoot = false;           // in the world without a parent; a prototype for cloning is neither
  bool resizeQueued = false;
  bool layoutQueued = false;
  bool resizeHooks = false;
  int layoutGroups = 0;
  uint8_t* drawnState = nullptr;         // of the canvas that begins here, see CanvasDrawer
  int scene = 0;                 // of a root: the loaded scene it belongs to, 0 for none
};

// Arranges its children, and says how large it would like to be. Layout groups implement it.
class ILayoutGroup {
public:
  virtual ~ILayoutGroup() = default;
  virtual void Arrange() = 0;
};
// Tells how much room it needs: texts, images, layout groups, explicit layout elements. A value below 0: no opinion.
class ILayoutElement {
public:
  virtual ~ILayoutElement() = default;
  virtual Vec2 MinimumSize() { return {-1, -1}; }
  virtual Vec2 PreferredSize() { return {-1, -1}; }
  virtual Vec2 FlexibleSize() { return {-1, -1}; }
  virtual int LayoutPriority() { return 0; }       // the highest that has an opinion decides
  virtual bool IgnoresLayout() { return false; }
};
struct LayoutSizes {
  Vec2 minimum, preferred, flexible;
  bool ignored = false;
};
LayoutSizes MeasureLayout(const Object& object);

// All objects there are. The app runs its phases; nobody else needs it.
class ObjectWorld {
public:
  static const std::vector<Object*>& Roots();
  static void StartNew();
  static void Update();
  static void Animate();
  static void LateUpdate();
  static void ArrangeLayouts();
  static void RemoveDestroyed();
  static void Pause(bool paused);
  static void Leave();
  static void Quit();
  static void Clear();                       // destroys everything, persistent objects too
  static void SetScreenSize(Vec2 size);
  static Vec2 ScreenSize();
  static void SetCanvasLimit(Vec2 size);     // of a screen larger than this, the middle is used
  static Vec2 CanvasSize();                  // the rectangle that roots with stretched anchors fill
  // The first component of a type in the loaded tree, or all.
  template<class T> static T* Find(Among among = ActiveOnly) {
    for (auto root : Roots())
      if (auto found = root->GetBelow<T>(among)) return found;
    return nullptr;
  }
  template<class T> static std::vector<T*> FindAll(Among among = ActiveOnly) {
    std::vector<T*> found;
    for (auto root : Roots()) root->CollectBelow(found, among);
    return found;
  }
  static Object* FindObject(std::string_view name, Among among = ActiveOnly);

  static inline uint32_t canvasVersion = 0;  // counts up when canvases, cameras or roots come, go or change places

  // Roots made from here on belong to this scene; 0 for none. Scenes.h uses it.
  static int SetCurrentScene(int scene);
  static int SceneOf(const Object& object);

private:
  static void Resize(Vec2& size, Vec2 newSize);
  friend class Object;
  friend class Component;
  friend class LayoutReader;
  struct State;
  static State& Get();
};

template<class T> T* Component::Get() const { return object->Get<T>(); }
template<class T> T* Component::GetAbove() const { return object->GetAbove<T>(); }
template<class T> T* Component::GetBelow(Among among) const { return object->GetBelow<T>(among); }
template<class T> std::vector<T*> Component::GetAllBelow(Among among) const { return object->GetAllBelow<T>(among); }

template<class T> T* FindComponentOf(Mortal* mortal) {
  if constexpr (std::is_same_v<T, Object>) {
    if (auto object = dynamic_cast<Object*>(mortal)) return object;
    auto component = dynamic_cast<Component*>(mortal);
    return component ? &component->Host() : nullptr;
  } else {
    if (auto fitting = dynamic_cast<T*>(mortal)) return fitting;
    auto object = dynamic_cast<Object*>(mortal);
    return object ? object->Get<T>() : nullptr;
  }
}

}
