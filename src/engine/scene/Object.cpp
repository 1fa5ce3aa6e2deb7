/*
 * Keeps the tree of objects: who hangs below whom, which components are awake, how trees are
 * copied, and where everything stands. Attaching, switching and ending lead to ApplyActive, which
 * compares the wanted activity with the present one and passes creating, enabling or disabling
 * down the tree. Sizes and world placements are cached; a change only marks them stale, and Size()
 * and World() compute them when read, after settling queued layouts. ObjectWorld holds the shared
 * state, such as the roots and the queues of layouts, resizes and ended objects. Callbacks may
 * change the tree, so the loops that make them walk components and children by index.
 */
#include "ObjectWorldState.h"

namespace Engine {

// ---- making and ending

Object::~Object() {
  // Components and children are owned here. No callback runs and the parent's list is not touched,
  // so EndTree and Detach have to come first.
  for (auto component : components) delete component;
  for (auto child : children) delete child;
}

Object* Object::Create(std::string name, Object* parent) {
  auto object = new Object;
  object->name = std::move(name);
  // With a parent this already activates the object. Without one SetParent leaves it neither child
  // nor root, so the block below enters it among the roots before ApplyActive, which would
  // otherwise find it inactive.
  object->SetParent(parent);
  if (!parent) {
    auto& world = ObjectWorld::Get();
    world.roots.push_back(object);
    object->isRoot = true;
    object->scene = world.currentScene;
    object->ApplyActive();
  }
  return object;
}

void Object::ShapeChanged() const {
  // Only the nearest object with a drawnState, this one included, is marked as changed; if none is
  // found up to the root, the canvas version rises instead.
  for (auto at = this; at; at = at->parent)
    if (at->drawnState) {
      *at->drawnState = 0xff;
      return;
    }
  ++ObjectWorld::canvasVersion;
}

// Leaves the object neither child nor root. ApplyActive counts that state as inactive, but it is
// not called here: the caller must do so once the new place is settled.
void Object::Detach() {
  if (parent) {
    std::erase(parent->children, this);
    parent->MarkLayout();
    parent->ShapeChanged();
    parent = nullptr;
  } else if (std::exchange(isRoot, false)) {
    std::erase(ObjectWorld::Get().roots, this);
    ++ObjectWorld::canvasVersion;
  }
}

void Object::Destroy() {
  if (destroyed) return;
  // Set before ApplyActive, which then finds the object inactive and disables the tree. Detach has
  // run by then, so OnDisable sees an object without a parent. The memory is not released here;
  // the object waits in world.ended.
  destroyed = true;
  Detach();
  ApplyActive();
  ObjectWorld::Get().ended.push_back(this);
}

void Object::DestroyNow() {
  // Does nothing if Destroy was called earlier; EndTree then still ends the tree at once instead
  // of later.
  Destroy();
  EndTree();
}

void Object::DestroyChildren() {
  while (!children.empty()) children.back()->Destroy();
}

void Object::EndTree() {
  if (!IsAlive()) return;
  destroyed = true;
  // OnDestroy goes to the whole tree, parents first, before this object's own routines, tasks and
  // subscriptions end. Components that were never created get no OnDestroy, and the ended flag
  // keeps it from coming twice.
  for (size_t i = 0; i < components.size(); ++i) {
    auto component = components[i];
    if (component->created && !std::exchange(component->ended, true)) Call(*component, "OnDestroy", [&] { component->OnDestroy(); });
  }
  for (size_t i = 0; i < children.size(); ++i) children[i]->EndTree();
  for (auto component : components) {
    component->StopRoutines();
    component->EndTasks();
    component->EndSubscriptions();
    component->EndLife();
  }
  EndLife();
}

void Object::KeepAcrossScenes() {
  if (parent) SetParent(nullptr, KeepWorldPlacement);
  // Must follow SetParent, which gives a new root the current scene.
  scene = 0;
}

// ---- the tree

void Object::SetParent(Object* next, Placed placed) {
  // An object without a parent that is not a root either passes this test, as a fresh or detached
  // one must still get its activity and placement updated.
  if (next == parent && (next || isRoot)) return;
  // IsBelow counts the object itself, so hanging it below itself throws too.
  if (next && next->IsBelow(*this)) throw std::logic_error("an object cannot hang below itself: " + Path());
  // A copy taken before Detach, because World() returns the cached placement, which changes with
  // the new parent.
  auto before = placed == KeepWorldPlacement ? World() : Placement{};
  bool wasRoot = isRoot, hadParent = parent;
  Detach();
  parent = next;
  if (next) {
    next->children.push_back(this);
    next->MarkLayout();
    next->ShapeChanged();
  } else if (hadParent || wasRoot) {
    isRoot = true;
    scene = ObjectWorld::Get().currentScene;
    ObjectWorld::Get().roots.push_back(this);
  }
  SizeChanged();
  PlacementChanged();
  if (placed == KeepWorldPlacement) {
    // Scale and rotation are worked out again relative to the new parent: a world x axis of length
    // 2 below a parent's of length 4 gives a scale of 0.5. An outer axis of length 0 gives 1
    // rather than a division by zero. The angle is only carried over for objects turned about z
    // alone.
    auto length = [](Vec3 axis) { return axis.Length(); };
    auto& outer = next ? next->World() : Placement{};
    auto ratio = [&](Vec3 mine, Vec3 theirs) { return length(theirs) > 0 ? length(mine) / length(theirs) : 1.f; };
    auto angle = [](const Placement& p) { return std::atan2(p.x.y, p.x.x) * 180 / pi; };
    scale = {ratio(before.x, outer.x), ratio(before.y, outer.y), ratio(before.z, outer.z)};
    if (rotation.x == 0 && rotation.y == 0) rotation.z = angle(before) - angle(outer);
    PlacementChanged();
    // Comes last, as it turns the old world origin into an anchored position below the new parent.
    SetWorldPosition(before.origin);
    if (next) next->MarkLayout();                // whoever arranges its children has the last word
  }
  ApplyActive();
}

int Object::Index() const {
  auto& list = parent ? parent->children : ObjectWorld::Get().roots;
  // An object in neither list gets the list's length.
  return static_cast<int>(std::ranges::find(list, this) - list.begin());
}

void Object::SetIndex(int index) {
  auto& list = parent ? parent->children : ObjectWorld::Get().roots;
  auto at = std::ranges::find(list, this);
  if (at == list.end()) return;
  list.erase(at);
  // The index counts in the list without this object: in A, B, C, SetIndex(2) on A leaves B, C and
  // inserts at 2, giving B, C, A. Negative values mean first, too large ones last, which MoveLast
  // relies on.
  list.insert(list.begin() + std::clamp(index, 0, static_cast<int>(list.size())), this);
  if (parent) {
    parent->MarkLayout();
    parent->ShapeChanged();
  } else ++ObjectWorld::canvasVersion;
}

void Object::MoveLast() { SetIndex(std::numeric_limits<int>::max()); }

Object& Object::Root() {
  auto at = this;
  while (at->parent) at = at->parent;
  return *at;
}

bool Object::IsBelow(const Object& other) const {
  for (auto at = this; at; at = at->parent)
    if (at == &other) return true;
  return false;
}

Object* Object::FindChild(std::string_view path) const {
  auto at = this;
  // Takes one part per round: "Box/../Title" goes to Box, back here, then to Title. An empty path
  // gives the object itself; a missing name, or ".." above the root, gives null. Among children of
  // the same name the first wins.
  while (at && !path.empty()) {
    auto end = std::min(path.find('/'), path.size());
    auto part = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    if (part == ".") continue;
    if (part == "..") {
      at = at->parent;
      continue;
    }
    auto found = std::ranges::find(at->children, part, &Object::name);
    at = found == at->children.end() ? nullptr : *found;
  }
  return const_cast<Object*>(at);
}

Object* Object::FindBelow(std::string_view wanted, Among among) const {
  // Searches level by level, so the nearest match wins over a deeper one that stands earlier in
  // the tree. The object itself is not tested, and ActiveOnly skips an inactive child with all
  // that is below it.
  std::vector<const Object*> level{this}, next;
  while (!level.empty()) {
    for (auto object : level)
      for (auto child : object->children) {
        if (among == ActiveOnly && !child->active) continue;
        if (child->name == wanted) return child;
        next.push_back(child);
      }
    level.swap(next);
    next.clear();
  }
  return nullptr;
}

std::string Object::Path() const { return parent ? parent->Path() + "/" + name : name; }

// ---- activity

void Object::SetActive(bool value) {
  if (activeSelf == value) return;
  activeSelf = value;
  if (parent) parent->MarkLayout();
  ApplyActive();
}

void Object::ApplyActive() {
  // An object is active only if it is switched on itself and hangs below an active parent or is a
  // root. Detached clones therefore stay asleep until they are placed.
  bool now = activeSelf && !destroyed && (parent ? parent->active : isRoot);
  if (now == active) return;
  if (parent) parent->ShapeChanged();
  else if (isRoot) ++ObjectWorld::canvasVersion;
  if (now) {
    CreateComponents();
    if (active) EnableComponents();     // creating may have switched it off again
  } else DisableComponents();
}

// All creations of a tree come before its first enabling.
void Object::CreateComponents() {
  // Set before the callbacks, so that a child created inside OnCreate finds an active parent and
  // wakes at once; the loop over the children then passes it by. If a callback switches the object
  // off, the rest stays uncreated until the next activation.
  active = true;
  for (size_t i = 0; i < components.size(); ++i) {
    auto component = components[i];
    if (component->created || !component->enabled || component->removed) continue;
    component->created = true;
    Call(*component, "OnCreate", [&] { component->OnCreate(); });
    if (!active) return;
  }
  for (size_t i = 0; i < children.size(); ++i)
    if (children[i]->activeSelf && !children[i]->active) children[i]->CreateComponents();
}

void Object::EnableComponents() {
  auto& world = ObjectWorld::Get();
  for (size_t i = 0; i < components.size() && active; ++i) {
    auto component = components[i];
    if (component->running || !component->enabled || component->removed || !component->created) continue;
    // Set before OnEnable, so that a nested call of EnableComponents does not enable the component
    // a second time.
    component->running = true;
    auto& type = component->GetComponentType();
    if (type.hooks.update) world.Hook(*component, 0);
    if (type.hooks.animate) world.Hook(*component, 1);
    if (type.hooks.lateUpdate) world.Hook(*component, 2);
    if (!component->started) world.starting.push_back(component);
    Call(*component, "OnEnable", [&] { component->OnEnable(); });
  }
  for (size_t i = 0; i < children.size() && active; ++i)
    if (children[i]->active) children[i]->EnableComponents();
}

// Ends the activity of what should not be active: of this object, or of single components of it.
void Object::DisableComponents() {
  // Worked out anew because the object may stay active while single components were disabled; then
  // only those stop and the children are left alone.
  active = activeSelf && !destroyed && (parent ? parent->active : isRoot);
  auto& world = ObjectWorld::Get();
  for (size_t i = 0; i < components.size(); ++i) {
    auto component = components[i];
    if (!component->running || (active && component->enabled)) continue;
    component->running = false;
    for (int slot = 0; slot < 3; ++slot) world.Unhook(*component, slot);
    Call(*component, "OnDisable", [&] { component->OnDisable(); });
    component->StopRoutines();
  }
  if (!active)
    for (size_t i = 0; i < children.size(); ++i)
      if (children[i]->active) children[i]->DisableComponents();
}

Component* Object::Add(const ComponentType& type) {
  if (!type.make) throw std::logic_error(fmt::format("{} is only a base of other components", type.name));
  auto component = type.make();
  // The object has to be known before OnAdded. If this object is inactive, OnCreate and OnEnable
  // wait for its activation; otherwise both passes below run over all components and skip those
  // already created or running.
  component->object = this;
  components.push_back(component);
  if (type.hooks.resize) resizeHooks = true;
  if (dynamic_cast<ILayoutGroup*>(component)) ++layoutGroups;
  component->OnAdded();
  MarkLayout();
  if (active) {
    ShapeChanged();
    CreateComponents();
    EnableComponents();
  }
  return component;
}

// ---- cloning

Object* Object::CopyTree(std::vector<const Mortal*>& originals) const {
  // Makes a sleeping copy: no scene, no root, no callbacks, not even OnAdded. Each original's twin
  // points at its copy afterwards, and originals lists them so that CloneDetached can clear the
  // twins again.
  auto copy = new Object;
  copy->name = name;
  copy->tag = tag;
  copy->layer = layer;
  copy->activeSelf = activeSelf;
  copy->anchored = anchored;
  copy->rotation = rotation;
  copy->scale = scale;
  copy->anchorMin = anchorMin;
  copy->anchorMax = anchorMax;
  copy->pivot = pivot;
  copy->sizeDelta = sizeDelta;
  copy->layoutGroups = layoutGroups;
  copy->resizeHooks = resizeHooks;
  twin = copy;
  originals.push_back(this);
  copy->components.reserve(components.size());
  for (auto component : components) {
    if (component->removed) continue;
    auto& type = component->GetComponentType();
    auto made = type.make();
    made->object = copy;
    made->enabled = component->enabled;
    // Fields are found from the start of the complete component, hence the dynamic_cast to void.
    // Types without a copy function keep what make() gave them.
    for (auto& field : type.record().fields)
      if (auto& fieldType = field.type(); fieldType.copy)
        fieldType.copy(field.In(dynamic_cast<void*>(made)), field.In(dynamic_cast<const void*>(component)));
    copy->components.push_back(made);
    component->twin = made;
    originals.push_back(component);
  }
  copy->children.reserve(children.size());
  for (auto child : children) {
    auto made = child->CopyTree(originals);
    made->parent = copy;
    copy->children.push_back(made);
  }
  return copy;
}

// References into the tree that was copied aim at the copy; others stay.
void Object::AimReferences(const TypeInfo& type, void* value) {
  switch (type.kind) {
    case Kind::Reference: {
      auto target = static_cast<Mortal*>(type.referred(value));
      // Only originals of the running copy have a twin. Lists, maps, optionals and records are
      // searched down to the references they hold; map keys are left as they are.
      if (target && target->twin) type.refer(value, target->twin);
      break;
    }
    case Kind::List:
    case Kind::Map: type.Each(value, [&](const void*, const void* item) { AimReferences(type.element(), const_cast<void*>(item)); }); break;
    case Kind::Optional:
      if (auto held = type.get(value)) AimReferences(type.element(), const_cast<void*>(held));
      break;
    case Kind::Record:
      for (auto& field : type.record().fields) AimReferences(field.type(), field.In(value));
      break;
    default: break;
  }
}

Object* Object::CloneDetached() const {
  std::vector<const Mortal*> originals;
  auto copy = CopyTree(originals);
  // Needs the whole tree copied first, since a reference may point at an object that is copied
  // later than its holder.
  for (auto original : originals) {
    auto component = dynamic_cast<Component*>(original->twin);
    if (!component) continue;
    for (auto& field : component->GetComponentType().record().fields) AimReferences(field.type(), field.In(dynamic_cast<void*>(component)));
  }
  std::vector<Component*> cloned;
  for (auto original : originals) {
    if (auto component = dynamic_cast<Component*>(original->twin)) cloned.push_back(component);
    // Twins are cleared before any OnCloned runs, so a clone made inside that callback does not
    // aim references at this copy.
    original->twin = nullptr;
  }
  for (auto component : cloned) Call(*component, "OnCloned", [&] { component->OnCloned(); });
  return copy;
}

Object* Object::Clone(Object* next) const {
  auto copy = CloneDetached();
  if (next) copy->SetParent(next);
  else {
    auto& world = ObjectWorld::Get();
    // SetParent(nullptr) does not make a root of an object that was neither root nor child, so it
    // is done by hand as in Create.
    copy->isRoot = true;
    copy->scene = world.currentScene;
    world.roots.push_back(copy);
    copy->ApplyActive();
  }
  return copy;
}

// ---- placement

void Object::PlacementChanged() const {
  // Stopping here relies on a rule: below a stale placement all are stale. It holds because
  // World() brings the parents up to date before a child counts as computed.
  if (placementStale) return;
  placementStale = true;
  for (auto child : children) child->PlacementChanged();
}

void Object::SizeChanged() const {
  auto self = const_cast<Object*>(this);
  if (resizeHooks && !resizeQueued) {
    self->resizeQueued = true;
    ObjectWorld::Get().resized.push_back(self);
  }
  sizeStale = true;
  for (auto child : children) {
    // Only stretched children change their size with this one, but all of them move, since their
    // anchors are measured in its bounds.
    if (child->anchorMin != child->anchorMax && !child->sizeStale) child->SizeChanged();
    child->PlacementChanged();
  }
  if (layoutGroups) self->MarkLayout();
}

void Object::RectChanged() {
  SizeChanged();
  PlacementChanged();
  // Not while arranging: a group that places its children would otherwise queue itself again each
  // round.
  if (parent && parent->layoutGroups && !ObjectWorld::Get().arranging) parent->MarkLayout();
}

static Rect BoundsOf(Vec2 size, Vec2 pivot) { return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}; }

Vec2 Object::Size() const {
  if (!ObjectWorld::Get().staleLayouts.empty()) ObjectWorld::ArrangeLayouts();
  if (sizeStale) {
    sizeStale = false;
    // Anchors that coincide make the size equal to sizeDelta. Anchors 0 and 1 across a parent 600
    // wide with a sizeDelta of -20 give 580. Roots stretch over the canvas.
    Vec2 outer = anchorMin == anchorMax ? Vec2{} : parent ? parent->Size() : ObjectWorld::CanvasSize();
    size = sizeDelta + outer * (anchorMax - anchorMin);
  }
  return size;
}

Rect Object::Bounds() const { return BoundsOf(Size(), pivot); }

Vec2 Object::ParentReference() const {
  auto outer = parent ? parent->Bounds() : BoundsOf(ObjectWorld::CanvasSize(), {0.5f, 0.5f});
  // The point between the anchors, weighted by the pivot, in the parent's space. In a 600 by 320
  // parent with a centred pivot, both anchors at (0.5, 1) give (0, 160), the middle of the top
  // edge.
  auto at = anchorMin + (anchorMax - anchorMin) * pivot;
  return {outer.x + outer.width * at.x, outer.y + outer.height * at.y};
}

Vec3 Object::LocalPosition() const { return Vec3(ParentReference()) + anchored; }
void Object::SetLocalPosition(Vec3 position) { SetAnchoredPosition(position - Vec3(ParentReference())); }

Vec2 Object::OffsetMin() const { return Vec2(anchored) - sizeDelta * pivot; }
void Object::SetOffsets(Vec2 min, Vec2 max) {
  // Size first, because the next line reads the new sizeDelta. Offsets of (10, 10) and (-10, -10)
  // with a centred pivot give a sizeDelta of (-20, -20) and an anchored position of 0.
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + sizeDelta * pivot);
}

// By the difference, which is exact: a size that missed by a hair would be set anew for ever.
void Object::SetSize(Vec2 wanted) { SetSizeDelta(sizeDelta + (wanted - Size())); }

const Placement& Object::World() const {
  if (!ObjectWorld::Get().staleLayouts.empty()) ObjectWorld::ArrangeLayouts();
  if (placementStale || sizeStale) {
    // Called for its effect: it clears sizeStale, which would otherwise force a new computation at
    // each read.
    Size();
    placementStale = false;
    ++version;
    auto local = Placement::Make(LocalPosition(), rotation, scale);
    world = parent ? parent->World() * local : local;
  }
  return world;
}

void Object::SetWorldPosition(Vec3 position) {
  if (!parent) return SetLocalPosition(position);
  auto& outer = parent->World();
  // Depth follows the parent's z axis alone: origin 10, axis 2 and a wanted 30 give 10. A
  // flattened axis gives 0 instead of dividing by zero.
  float depth = outer.z.z != 0 ? (position.z - outer.origin.z) / outer.z.z : 0;
  SetLocalPosition(Vec3(outer.InvertFlat(position), depth));
}

void Object::WorldCorners(Vec3 corners[4]) const {
  auto rect = Bounds();
  auto& placed = World();
  corners[0] = placed.Apply({rect.x, rect.y, 0});
  corners[1] = placed.Apply({rect.x, rect.Top(), 0});
  corners[2] = placed.Apply({rect.Right(), rect.Top(), 0});
  corners[3] = placed.Apply({rect.Right(), rect.y, 0});
}

// ---- layout

void Object::MarkLayout() {
  // Up through the groups that surround it: their own size may depend on what stands inside.
  for (auto at = this; at; at = at->parent) {
    // The object itself may lack a group, but the first ancestor without one ends the walk. Groups
    // already queued are passed, not queued twice.
    if (!at->layoutGroups) {
      if (at != this) break;
      continue;
    }
    if (!std::exchange(at->layoutQueued, true)) ObjectWorld::Get().staleLayouts.push_back(at);
  }
}

LayoutSizes MeasureLayout(const Object& object) {
  LayoutSizes sizes{{0, 0}, {0, 0}, {0, 0}};
  int priorities[6] = {-1, -1, -1, -1, -1, -1};
  auto take = [&](float value, float& into, int priority, int& best) {
    // A negative value means the element has no say. Higher priority replaces, equal priority
    // keeps the larger: 100 at priority 0, then 80 and 120 at priority 1, give 120.
    if (value < 0 || priority < best) return;
    into = priority == best ? std::max(into, value) : value;
    best = priority;
  };
  for (auto component : object.Components()) {
    auto element = component->IsEnabled() ? dynamic_cast<ILayoutElement*>(component) : nullptr;
    if (!element) continue;
    sizes.ignored |= element->IgnoresLayout();
    int priority = element->LayoutPriority();
    auto minimum = element->MinimumSize(), preferred = element->PreferredSize(), flexible = element->FlexibleSize();
    take(minimum.x, sizes.minimum.x, priority, priorities[0]);
    take(minimum.y, sizes.minimum.y, priority, priorities[1]);
    take(preferred.x, sizes.preferred.x, priority, priorities[2]);
    take(preferred.y, sizes.preferred.y, priority, priorities[3]);
    take(flexible.x, sizes.flexible.x, priority, priorities[4]);
    take(flexible.y, sizes.flexible.y, priority, priorities[5]);
  }
  sizes.preferred = {std::max(sizes.preferred.x, sizes.minimum.x), std::max(sizes.preferred.y, sizes.minimum.y)};
  return sizes;
}

void ObjectWorld::ArrangeLayouts() {
  auto& world = Get();
  // Size() and World() call this while groups arrange; they must then go on with what is there
  // instead of starting over.
  if (world.arranging) return;
  world.arranging = true;
  // Arranging one group may resize another; a layout that never settles is left as it is after a few rounds.
  for (int round = 0; round < 16 && !(world.staleLayouts.empty() && world.resized.empty()); ++round) {
    // Taken out of the queue, so that whatever is marked during this round waits for the next.
    // What is left after the last round stays queued for the next call.
    auto stale = std::move(world.staleLayouts);
    world.staleLayouts.clear();
    // Outer ones first: they decide how large the inner ones are.
    std::vector<std::pair<int, Object*>> order;
    for (auto& ref : stale)
      if (auto object = ref.Get()) {
        // Cleared before Arrange, so that the group can be queued again by its own effects.
        object->layoutQueued = false;
        int depth = 0;
        for (auto at = object; at; at = at->parent) ++depth;
        order.push_back({depth, object});
      }
    std::ranges::sort(order, {}, &std::pair<int, Object*>::first);
    for (auto [depth, object] : order)
      for (size_t i = 0; i < object->components.size(); ++i)
        if (auto component = object->components[i]; component->enabled && !component->removed)
          if (auto group = dynamic_cast<ILayoutGroup*>(component)) Call(*component, "Arrange", [&] { group->Arrange(); });
    // OnResize comes after the groups of this round and may mark layouts again, which the next
    // round takes up. Inactive objects lose their entry without a call.
    auto resized = std::move(world.resized);
    world.resized.clear();
    for (auto& ref : resized)
      if (auto object = ref.Get()) {
        object->resizeQueued = false;
        if (!object->active) continue;
        for (size_t i = 0; i < object->components.size(); ++i)
          if (auto component = object->components[i]; component->running) Call(*component, "OnResize", [&] { component->OnResize(); });
      }
  }
  world.arranging = false;
}

}
