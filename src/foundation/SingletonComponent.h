#pragma once
// A component of which there is one for the whole process:
//
//   class SoundManager : public Orrery::Common::SingletonComponent<SoundManager> {
//     COMPONENT(SoundManager, Component)
//     …
//   SoundManager::Instance().PlayBGM(BgmID::Title);
//
// The first use finds it in the loaded scenes or makes it: from the template of its name where there is one.
#include "Basics.h"
#include "engine/scene/Layout.h"

namespace Orrery::Common {

template<class T, class Base = Component> class SingletonComponent : public Base {
public:
  static T& Instance() {
    if (auto known = instance.Get()) return *known;
    auto found = ObjectWorld::Find<T>(InactiveToo);
    if (!found) {
      auto& type = T::ThisType();
      // Outside of whatever scene is being built.
      auto scene = ObjectWorld::SetCurrentScene(0);
      struct Back {
        int scene;
        ~Back() { ObjectWorld::SetCurrentScene(scene); }
      } back{scene};
      auto object = Layouts::Has(type.name) ? Layouts::Create(type.name) : Object::Create(std::string(type.fullName));
      found = object->template GetOrAdd<T>();
      object->KeepAcrossScenes();
    }
    instance = found;
    return *found;
  }
  // Without making one.
  static T* Existing() { return instance ? instance.Get() : ObjectWorld::Find<T>(InactiveToo); }

private:
  static inline Ref<T> instance;
};

}
