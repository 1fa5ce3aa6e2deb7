#pragma once
#include "Pools.h"
#include "ui/widgets/ToggleMenu.h"

class TogglePool : public ComponentPool<TapSEAttachedToggle> {
  DECLARE_COMPONENT(TogglePool, ComponentPool<TapSEAttachedToggle>)
  RECORD_END
};
