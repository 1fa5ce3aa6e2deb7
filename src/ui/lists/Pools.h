#pragma once
// Copies of a template that are used again instead of made anew. Which one fits:
//
//   ObjectPool       for lists: what was returned first comes first
//   ComponentPool    the same as a component of its own
//   SimplePool       whoever hides a copy gives it back
//   Orrery::Datas::Pool   for effects: found by its template, with a limit, and shrinks again
#include "foundation/Basics.h"
#include "engine/scene/ui/Button.h"
#include <deque>

namespace Pools {
// Forgets what was destroyed; the first that is hidden, or none.
template<class T> T* FirstHidden(std::vector<Ref<T>>& copies) {
  std::erase_if(copies, [](auto& copy) { return !copy; });
  for (auto& copy : copies) {
    Object* object;
    if constexpr (std::is_same_v<T, Object>) object = copy.Get();
    else object = &copy->Host();
    if (!object->IsActiveSelf()) return copy.Get();
  }
  return nullptr;
}
}

template<class T> class ObjectPool {
public:
  using Hook = std::function<void(T&)>;
  virtual ~ObjectPool() = default;
  // Only the first call counts.
  virtual void Initialize(T& base, Hook get = {}, Hook give = {}, Hook create = {}) {
    if (baseObject) return;
    baseObject = &base;
    onGet = std::move(get);
    onReturn = std::move(give);
    onCreate = std::move(create);
  }
  bool IsReady() const { return static_cast<bool>(baseObject); }
  T& Get(Object* parent = nullptr) {
    T* element = nullptr;
    while (!element && !queue.empty()) {
      element = queue.front().Get();
      queue.pop_front();
    }
    if (!element) {
      element = baseObject->Host().Clone(parent)->template Get<T>();
      ++created;
      if (onCreate) onCreate(*element);
    }
    element->Host().SetActive(true);
    if (onGet) onGet(*element);
    return *element;
  }
  void Return(T& element) {
    queue.push_back(&element);
    element.Host().SetActive(false);
    if (onReturn) onReturn(element);
  }
  int CreatedCount() const { return created; }

private:
  std::deque<Ref<T>> queue;
  Ref<T> baseObject;
  Hook onGet, onReturn, onCreate;
  int created = 0;
};

template<class T> class SimplePool {
public:
  SimplePool(T& baseObject, int defaultInstanceNum) : SimplePool(baseObject, baseObject.Host().Parent(), defaultInstanceNum) {}
  SimplePool(T& baseObject, Object* parent, int defaultInstanceNum) : BaseObject(&baseObject), parent(parent) {
    for (int i = 0; i < defaultInstanceNum; ++i) Make();
  }
  Ref<T> BaseObject;
  T& GetInstance() {
    auto instance = Pools::FirstHidden(objects);
    if (!instance) instance = &Make();
    instance->Host().SetActive(true);
    return *instance;
  }
  void Clear() {
    for (auto& object : objects)
      if (object) object->Host().SetActive(false);
  }

private:
  T& Make() {
    auto copy = BaseObject->Host().Clone(parent.Get());
    auto made = copy->template Get<T>();
    objects.push_back(made);
    copy->name = BaseObject->Host().name + std::to_string(objects.size());
    return *made;
  }
  std::vector<Ref<T>> objects;
  Ref<Object> parent;
};

template<class T> class ComponentPool : public Component {
  ABSTRACT_COMPONENT(ComponentPool, Component)
  RECORD_END
public:
  virtual void Initialize(T& baseObject, std::function<void(T&)> onGet = {}, std::function<void(T&)> onReturn = {}) {
    if (!pool.IsReady()) Host().SetActive(false);
    pool.Initialize(baseObject, std::move(onGet), std::move(onReturn));
  }
  T& Get() { return pool.Get(); }
  void Return(T& element) { pool.Return(element); }

private:
  ObjectPool<T> pool;
};

namespace Orrery::Datas {

class Pool : public Component {
  DECLARE_COMPONENT(Pool, Component)
  FIELD_AS(baseObject, "template", OptionalRef<Object>);
  FIELD(maxCount, int) = 32;                 // -1: as many as are asked for
  FIELD(prepareCount, int) = 16;             // so many stay when it shrinks
  FIELD(interval, int) = 1;                  // seconds between
  RECORD_END
public:
  static Pool& GetObjectPool(Object& obj);
  // Shown and below the parent. A full pool gives an empty object that soon goes: the caller's effect is just not seen.
  Object& GetInstance() { return GetInstance(Host()); }
  Object& GetInstance(Object& parent);
  int Interval() const { return interval; }
  void SetInterval(int seconds);
  const std::vector<Ref<Object>>& PooledObjectList() const { return pooledObjectList; }
  void OnEnable() override { Trim(); }
  void OnDestroy() override;

private:
  void Trim() {
    if (interval > 0 && IsActive()) StartRoutine(TrimRoutine());
  }
  Task<> TrimRoutine();
  void removeObject(int max);
  static inline Ref<Object> poolAttachedObject;
  std::vector<Ref<Object>> pooledObjectList;
};

}
