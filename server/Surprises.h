#pragma once
// Rewards of the kind Random: one out of a table.
#include "Luck.h"
#include "net/messages/Reward.h"
#include "player/Types.h"

namespace Server {

struct Surprise {
  RECORD(Surprise, Engine::NoBase)
  FIELD(table, int64_t) = 0;
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  FIELD(weight, int) = 0;
  FIELD(isRare, bool) = false;
  RECORD_END
  NetworkModel::RewardItem AsReward() const;
};

std::vector<Surprise> SurprisesOf(int64_t table);         // empty: there is no such table

}
