#pragma once
// What a control calls when something happens to it: listeners in the order in which they were added.
#include "../../core/Stream.h"

namespace Engine {

template<class... Args> class EventList {
public:
  using Function = std::function<void(Args...)>;
  // Whoever adds with the same key again moves to the end and is called once.
  void Add(Function listener, const void* key = nullptr) {
    if (key) Remove(key);
    listeners.push_back(std::make_shared<Listener>(Listener{std::move(listener), key}));
  }
  void Add(LinkOwner& owner, Function listener) { owner.Keep(Subscribe(std::move(listener))); }
  [[nodiscard]] Subscription Subscribe(Function listener) {
    auto added = std::make_shared<Listener>(Listener{std::move(listener), nullptr});
    listeners.push_back(added);
    return Subscription([added] { added->ended = true; });
  }
  void Remove(const void* key) {
    for (auto& listener : listeners)
      if (listener->key == key) listener->ended = true;
    Sweep();
  }
  void Clear() {
    for (auto& listener : listeners) listener->ended = true;
    listeners.clear();
  }
  bool IsEmpty() const {
    for (auto& listener : listeners)
      if (!listener->ended) return false;
    return true;
  }
  // Listeners may be added and removed meanwhile: added ones have their turn next time, removed ones have none.
  void Invoke(Args... args) {
    Sweep();
    auto round = listeners;
    for (auto& listener : round)
      if (!listener->ended) listener->call(args...);
  }

private:
  struct Listener {
    Function call;
    const void* key;
    bool ended = false;
  };
  void Sweep() {
    std::erase_if(listeners, [](auto& listener) { return listener->ended; });
  }
  std::vector<std::shared_ptr<Listener>> listeners;
};

// The same as a stream, as long as the event list lives.
inline Stream<> StreamOf(EventList<>& list) {
  return Stream<>([&list](Observer<Nothing> to) { return list.Subscribe([next = std::move(to.next)] { next({}); }); });
}
template<class T> Stream<T> StreamOf(EventList<T>& list) {
  return Stream<T>([&list](Observer<T> to) { return list.Subscribe([next = std::move(to.next)](T value) { next(value); }); });
}

}
