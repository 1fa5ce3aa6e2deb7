#pragma once
// Effects that are downloaded: each is a file of its own, named after the template in it, and a layout like any other.
//
//   auto fireworks = co_await BundleManager::Instance().LoadSceneObjectAsync("live_fx_001");
//   if (fireworks) fireworks.Create(stage);                // as often as needed
#include "foundation/SingletonComponent.h"

class BundleObject {
public:
  BundleObject() = default;
  explicit BundleObject(Layouts::Maker make) : make(std::move(make)) {}
  explicit operator bool() const { return make != nullptr; }
  Object* Create(Object* parent = nullptr) const { return make(parent); }
  // None when the template has no T.
  template<class T> T* Create(Object* parent = nullptr) const {
    auto object = Create(parent);
    if (auto found = object->template Get<T>()) return found;
    object->Destroy();
    return nullptr;
  }

private:
  Layouts::Maker make;
};

class BundleManager : public Orrery::Common::SingletonComponent<BundleManager> {
  DECLARE_COMPONENT(BundleManager, Component)
  RECORD_END
public:
  static std::string GetAssetBundleExtension() { return ".and"; }
  // None when the file is not in the download directory, or holds nothing of that name.
  Task<BundleObject> LoadSceneObjectAsync(std::string name);
  // Not called for a file that is not there.
  void LoadTemplate(std::string name, std::function<void(BundleObject)> callback);
};
