#pragma once
// Rewards of the kind Random: one out of a table.
#include "Luck.h"
#include "net/messages/Reward.h"
#include "player/Types.h"

namespace Server {

struct Surprise {
  RewardType type;
  int64_t id, count;
  int weight;
  bool isRare = false;
  NetworkModel::RewardItem AsReward() const;
};

const std::vector<Surprise>& SurprisesOf(int64_t table);         // empty: there is no such table

}
