#pragma once
// Messages that the server sends to the device itself. After each login it learns where this player is reached; what comes
// while the game is in front runs through the ticker instead.
#include <functional>
#include <string>

// The services behind it. A desktop has none.
struct PushServices {
  static PushServices& Get() {
    static PushServices services;
    return services;
  }
  std::function<void(std::function<void(std::string advertisingId)> answer)> requestAdvertisingId = [](auto) {};
  std::function<std::string()> attributionId = [] { return std::string(); };
  // `onState`: this device has another id with the service.
  std::function<void(std::function<void(std::string playerId)> onState, std::function<void(std::string text)> onReceived)> start =
    [](auto, auto) {};
  std::function<void(std::string_view key, std::string value)> tag = [](auto, auto) {};
};

namespace NotificationManager {
void Initialize();
void OnReceivedNotification(const std::string& text);
}
