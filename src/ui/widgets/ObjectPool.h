#pragma once
// Copies of a template that are used again instead of made anew. What was returned first comes first.
//
//   pool.Initialize(*template);
//   auto& star = pool.Get(parent);  …  pool.Return(star);
#include "foundation/Basics.h"
#include <deque>

template<class T> class ObjectPool {
public:
  using Hook = std::function<void(T&)>;
  // Only the first call counts.
  void Initialize(T& base, Hook get = {}, Hook give = {}, Hook create = {}) {
    if (baseObject) return;
    baseObject = &base;
    onGet = std::move(get);
    onReturn = std::move(give);
    onCreate = std::move(create);
  }
  bool IsReady() const { return static_cast<bool>(baseObject); }
  T& Get(Object* parent = nullptr) {
    T* element = nullptr;
    while (!element && !free.empty()) {
      element = free.front().Get();
      free.pop_front();
    }
    if (!element) {
      element = baseObject->Host().Clone(parent)->template Get<T>();
      ++created;
      if (onCreate) onCreate(*element);
    }
    used.push_back(element);
    element->Host().SetActive(true);
    if (onGet) onGet(*element);
    return *element;
  }
  void Return(T& element) {
    if (std::erase(used, Ref<T>(&element)) == 0) return;
    free.push_back(&element);
    element.Host().SetActive(false);
    if (onReturn) onReturn(element);
  }
  void ReturnAll() {
    for (auto& element : std::vector(used))
      if (element) Return(*element);
    used.clear();                            // what was destroyed elsewhere
  }
  const std::vector<Ref<T>>& Used() const { return used; }     // in the order in which they were taken
  int CreatedCount() const { return created; }

private:
  Ref<T> baseObject;
  std::deque<Ref<T>> free;
  std::vector<Ref<T>> used;
  Hook onGet, onReturn, onCreate;
  int created = 0;
};
