#pragma once
// What the game asks of the device it runs on. Each entry has a harmless default; ConnectDevice() fills in what a desktop
// can do, and tests put their own in its place.
#include "engine/core/Enumeration.h"
#include "engine/core/Task.h"
#include <functional>
#include <string>

ENUMERATION(ScreenOrientation, int32_t, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5)

struct DeviceServices {
  static DeviceServices& Get() {
    static DeviceServices services;
    return services;
  }

  struct Facts {
    std::string os, osVersion, version, buildVersion, deviceName, deviceModel, deviceId;
  };
  std::function<Facts()> facts = [] { return Facts(); };                       // asked once
  std::function<void(ScreenOrientation orientation)> orient = [](auto) {};
  std::function<void(bool awake)> keepAwake = [](auto) {};
  std::function<void()> openStore = [] {};
  // True once the player has shared it. The picture is a file or an address, or empty.
  std::function<Engine::Task<bool>(std::string message, std::string image)> share = [](auto, auto) -> Engine::Task<bool> {
    co_return false;
  };
};

namespace UniDeviceInfo::DeviceInfo {
const DeviceServices::Facts& Get();
}
namespace UniStorage {
int32_t StorageAvailableMb();
}
namespace UniStoreOpener {
inline void OpenStore() { DeviceServices::Get().openStore(); }
}

// While somebody plays without touching, the screen stays on.
namespace SleepTimeManager {
void NeverSleep();
void SystemSetting();
}

// What a reward or a page offers to tell others.
class ShareInfoModel {
public:
  ShareInfoModel(std::string message, std::string imageUrl) : message(std::move(message)), imageUrl(std::move(imageUrl)) {}
  const std::string& Message() const { return message; }
  const std::string& ImageUrl() const { return imageUrl; }
  bool HasImage() const { return imageUrl.find_first_not_of(" \t\r\n") != std::string::npos; }

private:
  std::string message, imageUrl;
};
namespace UniTwitter {
Engine::Task<bool> ShareAsync(std::string message, std::string image = {});
void Share(std::string message, std::string image = {}, std::function<void()> onTweeted = {}, std::function<void()> onCanceled = {});
}

void ConnectDevice();
