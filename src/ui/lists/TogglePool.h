/*
 * Gives ComponentPool of Toggle a component type with its own name.
 */
#pragma once
#include "Pools.h"
#include "ui/widgets/ToggleMenu.h"

class TogglePool : public ComponentPool<Toggle> {
  DECLARE_COMPONENT(TogglePool, ComponentPool<Toggle>)
  RECORD_END
};
