#pragma once
// Voices of episodes and videos of songs are fetched when the player asks for them, and can go again to make room.
#include "engine/core/Enumeration.h"
#include <functional>
#include <string>
#include <vector>

namespace AdditionalDownloader {

ENUMERATION(ResourceType, int32_t, Voice = 0, MV = 1)

struct Item {
  std::string fileName;
  int64_t size = 0;                             // bytes
};

struct Callbacks {
  std::function<void()> onDelete{}, willDelete{}, onDownloaded{};
  std::function<void()> onDeclined{};           // the download
};
// Offers to fetch what is missing, or to delete everything when nothing is. Files named twice count once.
void ShowConfirmPopup(ResourceType type, const std::vector<Item>& items, std::string title, Callbacks callbacks = {});

std::string GetTimeString(double seconds);      // "20秒", "1分"

}
