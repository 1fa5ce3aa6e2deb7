/*
 * Finds or makes the pool of a template, hands out hidden copies or new ones, and shrinks at
 * intervals. Being hidden is what marks a copy as free, so users give one back by deactivating it.
 */
#include "TogglePool.h"

namespace Orrery::Datas {

static Task<> Vanish(Ref<Object> object) {
  co_await Delay(0.1);
  object->Destroy();
}

Pool& Pool::GetObjectPool(Object& obj) {
  if (!poolAttachedObject) poolAttachedObject = ObjectWorld::FindObject("ObjectPool", true);
  if (!poolAttachedObject) poolAttachedObject = Object::Create("ObjectPool");
  auto find = [&](Object& below) -> Pool* {
    for (auto pool : below.GetAllBelow<Pool>(true))
      if (pool->baseObject == &obj) return pool;
    return nullptr;
  };
  if (auto pool = find(*poolAttachedObject)) return *pool;
  // A pool elsewhere in the world with the same template serves too, with its own limits.
  for (auto root : ObjectWorld::Roots())
    if (auto pool = find(*root)) return *pool;
  auto pool = poolAttachedObject->Add<Pool>();
  pool->baseObject = &obj;
  return *pool;
}

Object& Pool::GetInstance(Object& parent) {
  auto instance = Pools::FirstHidden(pooledObjectList);
  if (!instance) {
    if (maxCount == -1 || static_cast<int>(pooledObjectList.size()) < maxCount) {
      instance = baseObject->Clone(&parent);
      pooledObjectList.push_back(instance);
    } else {
      // Not added to pooledObjectList, so it is never handed out again.
      instance = Object::Create("dummy", &parent);
      Forget(Vanish(instance));
    }
  }
  instance->SetParent(&parent);
  instance->SetActive(true);
  return *instance;
}

void Pool::SetInterval(int seconds) {
  if (seconds == interval) return;
  interval = seconds;
  // The old routine must end first, or two would trim side by side.
  StopRoutines();
  Trim();
}

Task<> Pool::TrimRoutine() {
  for (;;) {
    removeObject(prepareCount);
    co_await Delay(interval, {}, Phase::Routines);
  }
}

// Shown copies stay: with 20 copies, max 16 and 3 hidden, 3 go and 17 remain.
void Pool::removeObject(int max) {
  int excess = static_cast<int>(pooledObjectList.size()) - max;
  std::erase_if(pooledObjectList, [&](auto& object) {
    if (excess <= 0 || (object && object->IsActiveSelf())) return false;
    --excess;
    if (object) object->Destroy();
    return true;
  });
}

void Pool::OnDestroy() {
  // Copies may sit below other parents and would outlive the pool.
  for (auto& object : pooledObjectList)
    if (object) object->Destroy();
  pooledObjectList.clear();
}

}

DEFINE_COMPONENT(Orrery::Datas::Pool)
DEFINE_COMPONENT(TogglePool)
