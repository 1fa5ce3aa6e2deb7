#pragma once
// What the player's state asks of the folders above it. Every entry is harmless until its owner fills it in at start.
#include "Gauges.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Task.h"
#include <functional>
#include <string>

namespace NetworkModel {
struct EventInfo;
}

class RewardData;

struct PlayerServices {
  static PlayerServices& Get() {
    static PlayerServices services;
    return services;
  }

  // The current event's stamina; none while the event has none.
  std::function<std::optional<IGaugeModel>()> eventGauge = [] { return std::nullopt; };
  std::function<void(const NetworkModel::EventInfo& event)> updateEvent = [](auto&) {};       // from a reply that carries it

  // Names and pictures of rewards whose tables lie higher: songs and episodes.
  struct RewardLook {
    std::string name, iconFileName;
  };
  std::function<std::optional<RewardLook>(RewardType type, int64_t id)> rewardLook = [](auto, auto) { return std::nullopt; };

  // Popups
  Engine::OrderedMap<RewardType, std::function<void(const RewardData& reward)>> rewardDetails;  // kinds with a detail popup of their own
  std::function<void(RewardType type, int64_t id)> openShop;  // where it is sold; none: there is no shop
  // Whether to spend so much premium coin; who has too little may buy some first. None: a plain question.
  std::function<Engine::Task<bool>(int32_t price, std::string text)> confirmCoin;

  // What a reply opened in the story, by scenario id.
  std::function<void(const Engine::OrderedMap<int64_t, int32_t>& scenarios)> updateScenarios = [](auto&) {};
};
