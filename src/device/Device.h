#pragma once
// The device that the game runs on.
#include "Hooks.h"

namespace UniDeviceInfo::DeviceInfo {
const Hooks::DeviceFacts& Get();
bool HasMuchMemory();                            // else large pictures are loaded smaller
}
namespace UniStorage {
int32_t StorageAvailableMb();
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
  bool HasImage() const;

private:
  std::string message, imageUrl;
};
namespace UniTwitter {
Engine::Task<bool> ShareAsync(std::string message, std::string image = {});
void Share(std::string message, std::string image = {}, std::function<void()> onTweeted = {}, std::function<void()> onCanceled = {});
}
