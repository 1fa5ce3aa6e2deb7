#pragma once
// What the game asks of the device it runs on. Each entry has a harmless default; ConnectDevice() fills in what a desktop
// can do, and tests put their own in its place.
#include "engine/core/Enumeration.h"
#include "engine/core/Task.h"
#include <cstdint>
#include <functional>
#include <string>

ENUMERATION(ScreenOrientation, int32_t, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5)

struct DeviceServices {
  static DeviceServices& Get() { static DeviceServices services; return services; }

  std::function<void(ScreenOrientation orientation)> orient = [](auto) {};
  std::function<void(bool awake)> keepAwake = [](auto) {};
  std::function<void()> openStore = [] {};
  // True once the player has sent it.
  std::function<Engine::Task<bool>(std::string message, std::string image)> share = [](auto, auto) -> Engine::Task<bool> { co_return false; };
};
