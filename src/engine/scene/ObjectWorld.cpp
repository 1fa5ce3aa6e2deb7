// A frame of all objects, in its order.
#include "ObjectWorldState.h"

namespace Engine {

// Made on the first call and never deleted, so code that runs while the program shuts down can
// still reach the lists.
ObjectWorld::State& ObjectWorld::Get() {
  static auto state = new State;
  return *state;
}

const std::vector<Object*>& ObjectWorld::Roots() { return Get().roots; }
Vec2 ObjectWorld::ScreenSize() { return Get().screen; }
// Each axis is limited on its own: a screen of 1136 by 640 under a limit of 1000 by INFINITY gives
// 1000 by 640.
Vec2 ObjectWorld::CanvasSize() {
  auto& world = Get();
  return {std::min(world.screen.x, world.canvasLimit.x), std::min(world.screen.y, world.canvasLimit.y)};
}

void ObjectWorld::Resize(Vec2& size, Vec2 newSize) {
  // The new value is stored before the comparison, so the roots below already see it when they are
  // marked. An equal size marks nothing.
  if (std::exchange(size, newSize) == newSize) return;
  for (auto root : Get().roots) {
    root->SizeChanged();
    root->PlacementChanged();
  }
}
void ObjectWorld::SetScreenSize(Vec2 size) { Resize(Get().screen, size); }
void ObjectWorld::SetCanvasLimit(Vec2 size) { Resize(Get().canvasLimit, size); }

int ObjectWorld::SetCurrentScene(int scene) { return std::exchange(Get().currentScene, scene); }
int ObjectWorld::SceneOf(const Object& object) { return const_cast<Object&>(object).Root().scene; }

void ObjectWorld::StartNew() {
  auto& world = Get();
  // Goes by index and reads the size each turn, because OnStart may append to the list; what it
  // adds is started in this same pass.
  for (size_t i = 0; i < world.starting.size(); ++i) {
    auto component = world.starting[i];
    if (!component->running || component->started) continue;      // switched off again before its first frame
    // Set before the hook runs, so an OnStart that throws is not tried again.
    component->started = true;
    Call(*component, "OnStart", [&] { component->OnStart(); });
  }
  world.starting.clear();
}

template<class Hook> static void RunHooks(std::vector<Component*>& list, const char* name, Hook hook) {
  auto count = list.size();            // what becomes active meanwhile has its turn in the next frame
  // Unhook leaves a null in place of a component instead of erasing it, so the positions stay
  // valid while hooks switch each other off.
  for (size_t i = 0; i < count; ++i)
    if (auto component = list[i]) Call(*component, name, [&] { hook(*component); });
}
void ObjectWorld::Update() {
  // Closing the gaps moves components to new slots, so it has to happen before the loop and not
  // during it.
  Get().Close(0);
  RunHooks(Get().hooks[0], "OnUpdate", [](auto& component) { component.OnUpdate(); });
}
void ObjectWorld::Animate() {
  Get().Close(1);
  RunHooks(Get().hooks[1], "OnAnimate", [](auto& component) { component.OnAnimate(); });
}
void ObjectWorld::LateUpdate() {
  Get().Close(2);
  RunHooks(Get().hooks[2], "OnLateUpdate", [](auto& component) { component.OnLateUpdate(); });
}

void ObjectWorld::RemoveDestroyed() {
  auto& world = Get();
  for (size_t i = 0; i < world.removed.size(); ++i) {
    auto component = world.removed[i];
    if (!component->IsAlive()) continue;                           // went with its object
    // The exchange lets OnDestroy run once at most, and a component that was not created gets
    // none.
    if (component->created && !std::exchange(component->ended, true)) Call(*component, "OnDestroy", [&] { component->OnDestroy(); });
    std::erase(component->object->components, component);
    if (dynamic_cast<ILayoutGroup*>(component)) --component->object->layoutGroups;
    component->StopRoutines();
    component->EndTasks();
    component->EndSubscriptions();
    // One that is removed before its first frame may still wait here, and StartNew would then read
    // freed memory.
    std::erase(world.starting, component);
    delete component;
  }
  world.removed.clear();
  for (size_t i = 0; i < world.ended.size(); ++i) {     // hooks and ending tasks may destroy more
    world.ended[i]->EndTree();
    Scheduler::Reap();
  }
  auto ended = std::move(world.ended);
  world.ended.clear();
  // Asks the components themselves, so it has to come before the objects are deleted.
  std::erase_if(world.starting, [](auto component) { return !component->IsAlive(); });
  for (auto object : ended) delete object;
}

template<class Hook> static void TellAll(const char* name, Hook hook) {
  // FindAll returns a list of its own, so hooks may change the tree meanwhile. By its default it
  // takes in active objects only, and an earlier hook may have ended a later component, hence the
  // check.
  for (auto component : ObjectWorld::FindAll<Component>())
    if (component->IsAlive()) Call(*component, name, [&] { hook(*component); });
}
void ObjectWorld::Pause(bool paused) {
  TellAll("OnPause", [paused](auto& component) { component.OnPause(paused); });
}
void ObjectWorld::Leave() {
  TellAll("OnLeave", [](auto& component) { component.OnLeave(); });
}
void ObjectWorld::Quit() {
  TellAll("OnQuit", [](auto& component) { component.OnQuit(); });
}

void ObjectWorld::Clear() {
  auto& world = Get();
  // Hooks that run in RemoveDestroyed may create new roots, so this repeats until none are left.
  while (!world.roots.empty()) {
    while (!world.roots.empty()) world.roots.back()->Destroy();
    RemoveDestroyed();
  }
  // Needed when there were no roots to begin with: the loop is skipped then, but destroyed objects
  // may still be waiting.
  RemoveDestroyed();
  world.staleLayouts.clear();
  world.resized.clear();
  world.currentScene = 0;
}

Object* ObjectWorld::FindObject(std::string_view name, Among among) {
  // Goes root by root, so a match deep below an earlier root wins over a later root of that name.
  for (auto root : Get().roots) {
    if (among == ActiveOnly && !root->active) continue;
    if (root->name == name) return root;
    if (auto found = root->FindBelow(name, among)) return found;
  }
  return nullptr;
}

}
