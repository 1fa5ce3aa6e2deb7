#pragma once
// A check-in at the place where the player is: asked for, found once, sent, rewarded.
#include "engine/core/Enumeration.h"
#include "engine/core/Task.h"
#include <functional>
#include <optional>

ENUMERATION(LocationPermission, int32_t, Permitted = 0, Denied = 1, NeverShowAgain = 2)
ENUMERATION(LocationStatus, int32_t, Stopped = 0, Initializing = 1, Running = 2, Failed = 3)

// The device's location service. A desktop has none: there it is switched off.
struct LocationServices {
  static LocationServices& Get() {
    static LocationServices services;
    return services;
  }
  struct Place {
    float latitude = 0, longitude = 0;
  };
  std::function<bool()> isPermitted = [] { return true; };
  std::function<Engine::Task<LocationPermission>()> requestPermission = []() -> Engine::Task<LocationPermission> {
    co_return LocationPermission::Permitted;
  };
  std::function<bool()> isEnabledByUser = [] { return false; };
  std::function<void()> start = [] {};
  std::function<void()> stop = [] {};
  std::function<LocationStatus()> status = [] { return LocationStatus::Failed; };
  std::function<Place()> lastPlace = [] { return Place(); };
};

namespace GeolocationManager {
inline constexpr int TimeoutSecond = 10;
// True when the server has accepted it. Whatever went wrong has been explained.
Engine::Task<bool> BeginAsync();
}
