#pragma once
// What the player's state asks of the folders below it.
#include "Gauges.h"
#include "engine/core/OrderedMap.h"
#include "foundation/Hook.h"

class RewardData;

namespace Hooks {

// The current event's stamina; none while the event has none.
inline Hook<std::optional<IGaugeModel>()> eventGauge;

// Names and pictures of rewards whose tables lie further down: songs and episodes.
struct RewardLook {
  std::string name, iconFileName;
};
inline HookFor<RewardType, std::optional<RewardLook>(int64_t id)> rewardLook;

// Popups
inline HookFor<RewardType, void(const RewardData& reward)> showRewardDetail;       // of kinds that have one of their own
// Where it is sold. True: the player is on the way; who is asked first may rather stay.
inline Hook<Engine::Task<bool>(RewardType type, int64_t id)> openShop = SayNotOpenYet;
// Whether to spend so much premium coin; who has too little may buy some first.
inline Hook<Engine::Task<bool>(int32_t price, std::string text)> confirmCoin;

// What a reply opened in the story, by scenario id.
inline Hook<void(const Engine::OrderedMap<int64_t, int32_t>& scenarios)> updateScenarios;

}
