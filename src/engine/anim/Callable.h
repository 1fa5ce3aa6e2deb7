#pragma once
// Methods that authored animations call by their name. In a component, after its fields:
//
//   void ShowNext();
//   CALLABLE(ShowNext)
#include "../scene/Object.h"

namespace Engine {

class CallableMethod {
public:
  using Call = bool (*)(Component& component);         // false when the component has no such method
  CallableMethod(std::string_view name, Call call);
  // Calls it on every component of the object that has it. False when there is none.
  static bool Invoke(Object& object, std::string_view name);
};

namespace Detail {
template<class Call> bool CallAny(Call call) {
  if constexpr (std::is_void_v<decltype(call())>) call();
  else Forget(call());
  return true;
}
}

}

#define CALLABLE(Method)                                                                                                                   \
private:                                                                                                                                   \
  static bool CallByName##Method(::Engine::Component& component) {                                                                         \
    auto self = dynamic_cast<Self*>(&component);                                                                                           \
    return self && ::Engine::Detail::CallAny([self] { return self->Method(); });                                                           \
  }                                                                                                                                        \
  static inline const ::Engine::CallableMethod callable##Method{#Method, &Self::CallByName##Method};                                       \
public:
