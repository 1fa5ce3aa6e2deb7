#pragma once
// Messages that the server sends to the device itself. After each login it learns where this player is reached; what comes
// while the game is in front runs through the ticker instead.
#include <string>

namespace NotificationManager {
void Initialize();
void OnReceivedNotification(const std::string& text);
}
