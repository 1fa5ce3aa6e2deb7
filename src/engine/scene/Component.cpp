/*
 * Keeps the table by which component types are found by name, and switches single components on,
 * off and out of the game. Registration objects fill the table while the program starts, and Find
 * reads it later. Remove goes through SetEnabled first, then puts the component on the
 * ObjectWorld's list.
 */
#include "ObjectWorldState.h"
#include <unordered_map>

namespace Engine {

// Made on first use, since registrations in different source files run in no fixed order at the
// start.
static std::unordered_multimap<std::string_view, const ComponentType*>& Types() {
  static std::unordered_multimap<std::string_view, const ComponentType*> types;
  return types;
}

ComponentType::Registration::Registration(const ComponentType& (*type)()) {
  auto& made = type();
  // A type that registers twice must still count once, or Find would call its name ambiguous.
  for (auto [at, end] = Types().equal_range(made.name); at != end; ++at)
    if (at->second == &made) return;
  Types().emplace(made.name, &made);
  if (made.fullName != made.name) Types().emplace(made.fullName, &made);
}

const ComponentType* ComponentType::Find(std::string_view name) {
  auto [first, end] = Types().equal_range(name);
  if (first == end) return nullptr;
  if (std::next(first) != end)
    throw std::runtime_error(
      fmt::format("there are several {}: write {} or {}", name, first->second->fullName, std::next(first)->second->fullName));
  return first->second;
}

Component::~Component() = default;

void Component::SetEnabled(bool value) {
  if (enabled == value) return;
  enabled = value;
  if (!object->active) return;
  object->ShapeChanged();
  if (value) {
    object->CreateComponents();
    object->EnableComponents();
  } else object->DisableComponents();
}

void Component::Remove() {
  if (removed) return;
  SetEnabled(false);
  removed = true;
  ObjectWorld::Get().removed.push_back(this);
}

void Component::StartRoutine(Task<> routine) {
  if (!running) return;       // dropped, and ended by that
  std::erase_if(routines, [](auto& old) { return old.IsDone(); });
  if (routine.IsRunning()) routines.push_back(std::move(routine));
  else Forget(std::move(routine));
}

void Component::StopRoutines() {
  // Routines are ended from a local list, so the component's own is already empty while they end.
  auto ending = std::move(routines);
  routines.clear();
}

}
