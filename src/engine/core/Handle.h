#pragma once
// Checked references: a Ref to something that has been destroyed reads as none.
#include "List.h"
#include <exception>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace Engine {

// Ends a task without anybody being told: it was cancelled, its object is gone, or the player already knows.
struct QuietEnd : std::exception {
  const char* what() const noexcept override { return "ended"; }
};
// Using a reference whose object is gone. Tasks end quietly by it; elsewhere it is an error like any other.
struct ObjectGone : QuietEnd {
  const char* what() const noexcept override { return "the object is gone"; }
};
struct NoObject : std::logic_error {
  using std::logic_error::logic_error;
};
[[noreturn]] void ThrowNoObject(const std::type_info& target);      // says to what, and who used it

class Object;

// Base of what can be referred to by Ref.
class Mortal {
public:
  Mortal() = default;
  Mortal(const Mortal&) {}
  Mortal& operator=(const Mortal&) { return *this; }
  virtual ~Mortal() {
    EndLife();
    Release(life);
  }
  bool IsAlive() const { return !over; }

protected:
  // From here on every Ref reads as none, though the memory may stay for the rest of the frame.
  void EndLife() {
    over = true;
    if (life) life->self = nullptr;
  }

private:
  friend class Object;
  template<class> friend class Ref;
  struct Life {
    Mortal* self;
    int holders;
  };
  static void Release(Life* life) {
    if (life && --life->holders == 0) delete life;
  }
  Life* Share() const {
    if (!life) life = new Life{over ? nullptr : const_cast<Mortal*>(this), 1};
    ++life->holders;
    return life;
  }
  mutable Life* life = nullptr;
  mutable Mortal* twin = nullptr;    // while a tree is being cloned: the copy of this one
  bool over = false;
};

template<class T> T* FindComponentOf(Mortal* mortal);   // Component.h

// In layouts a Ref field must be wired, an OptionalRef may stay empty.
template<class T> class Ref {
public:
  using ReferenceTarget = T;
  static constexpr bool optionalReference = false;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) { Set(target); }
  Ref(const Ref& other) : life(other.life), pointer(other.pointer) {
    if (life) ++life->holders;
  }
  Ref(Ref&& other) noexcept : life(std::exchange(other.life, nullptr)), pointer(std::exchange(other.pointer, nullptr)) {}
  template<class U>
    requires std::is_convertible_v<U*, T*> && (!std::is_same_v<U, T>)
  Ref(const Ref<U>& other) {
    Set(other.Get());
  }
  ~Ref() { Mortal::Release(life); }
  Ref& operator=(Ref other) noexcept {
    std::swap(life, other.life);
    std::swap(pointer, other.pointer);
    return *this;
  }

  T* Get() const { return life && life->self ? pointer : nullptr; }
  explicit operator bool() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!life) ThrowNoObject(typeid(T));
    if (!life->self) throw ObjectGone{};
    return *pointer;
  }
  bool WasSet() const { return life; }
  template<class U> friend bool operator==(const Ref& a, const Ref<U>& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }

  // For layouts and cloning: takes a component, or the first fitting one of an object.
  static bool Refer(void* ref, void* mortal) {
    auto target = FindComponentOf<T>(static_cast<Mortal*>(mortal));
    *static_cast<Ref*>(ref) = target;
    return target;
  }
  static void* Referred(const void* ref) {
    auto& self = *static_cast<const Ref*>(ref);
    return self.life ? self.life->self : nullptr;
  }

private:
  void Set(T* target) {
    if (!target) return;
    pointer = target;
    if constexpr (std::is_base_of_v<Mortal, T>) life = target->Share();
    else life = dynamic_cast<const Mortal*>(target)->Share();   // an interface of a component
  }
  Mortal::Life* life = nullptr;
  T* pointer = nullptr;
};

template<class T> class OptionalRef : public Ref<T> {
public:
  using Ref<T>::Ref;
  OptionalRef(const Ref<T>& other) : Ref<T>(other) {}
  static constexpr bool optionalReference = true;
};

}
