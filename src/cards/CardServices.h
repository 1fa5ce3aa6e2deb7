#pragma once
// What cards and idols ask of the folders above them. Every entry is harmless until its owner fills it in at start.
#include "player/Types.h"
#include <functional>

struct CardMaster;

struct CardServices {
  static CardServices& Get() {
    static CardServices services;
    return services;
  }

  // The player's option: rarities above it are locked when they are obtained.
  std::function<int()> autoLockBorder = [] { return 4; };
  std::function<bool()> isLiveStartVoiceOn = [] { return true; };

  // The current event and what it adds to a card, in percent.
  std::function<OpenEventType()> eventType = [] { return OpenEventType::None; };
  std::function<float(const CardMaster& card, bool isStarRarity)> eventAtkBonusPercentage = [](auto&, bool) { return 0.f; };
  std::function<float(const CardMaster& card, bool isStarRarity)> eventHpBonusPercentage = [](auto&, bool) { return 0.f; };
};
