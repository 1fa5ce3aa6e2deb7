#pragma once
// The lists of all objects and components, for those who keep them.
#include "Object.h"
#include "../core/Log.h"

namespace Engine {

struct ObjectWorld::State {
  std::vector<Object*> roots;
  std::vector<Object*> ended;              // destroyed in this frame
  std::vector<Component*> removed;
  std::vector<Component*> starting;
  std::vector<Component*> hooks[3];        // update, animate, late update
  bool holes[3] = {};
  std::vector<Ref<Object>> staleLayouts, resized;
  bool arranging = false;
  Vec2 screen{1136, 640}, canvasLimit{INFINITY, INFINITY};
  int currentScene = 0;

  void Hook(Component& component, int slot) {
    if (component.slots[slot] >= 0) return;
    component.slots[slot] = static_cast<int>(hooks[slot].size());
    hooks[slot].push_back(&component);
  }
  void Unhook(Component& component, int slot) {
    if (component.slots[slot] < 0) return;
    hooks[slot][component.slots[slot]] = nullptr;
    component.slots[slot] = -1;
    holes[slot] = true;
  }
  void Close(int slot) {
    if (!std::exchange(holes[slot], false)) return;
    auto& list = hooks[slot];
    size_t kept = 0;
    for (auto component : list)
      if (component) {
        component->slots[slot] = static_cast<int>(kept);
        list[kept++] = component;
      }
    list.resize(kept);
  }
};

// A failing hook is an error of its component; the frame goes on.
template<class Hook> void Call(Component& component, const char* name, Hook hook) {
  auto report = [&](const char* what) {
    WriteLog(LogLevel::Error, fmt::format("{}::{} failed: {}", component.GetComponentType().name, name, what), component.Host().Path());
  };
  try {
    hook();
  } catch (const ObjectGone& error) { report(error.what()); } catch (const QuietEnd&) {
  } catch (const std::exception& error) { report(error.what()); }
}

}
