#pragma once
// For what must not begin a second time while it runs, such as a payment:
//
//   if (isStarting) co_return;
//   Busy starting(*this, isStarting);          // until the task ends, however it does
#include "engine/scene/Component.h"

class Busy {
public:
  Busy(Engine::Component& newOwner, bool& newFlag) : owner(&newOwner), flag(newFlag) { flag = true; }
  ~Busy() {
    if (owner) flag = false;
  }
  Busy(const Busy&) = delete;

private:
  Engine::Ref<Engine::Component> owner;
  bool& flag;
};
