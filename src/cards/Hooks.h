#pragma once
// What cards and idols ask of the folders below them.
#include "foundation/Hook.h"
#include "player/Types.h"

struct CardMaster;

namespace Hooks {

// The player's options
inline Hook<int()> autoLockBorder = [] { return 4; };   // rarities above it are locked when they are obtained
inline Hook<bool()> isLiveStartVoiceOn = [] { return true; };

// The current event and what it adds to a card, in percent
inline Hook<OpenEventType()> eventType;
inline Hook<float(const CardMaster& card, bool isStarRarity)> eventAtkBonusPercentage;
inline Hook<float(const CardMaster& card, bool isStarRarity)> eventHpBonusPercentage;

}
