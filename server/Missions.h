#pragma once
// What the player has done, for missions and campaigns to count.
#include "Calendar.h"
#include "GameServer.h"
#include "net/messages/Home.h"

namespace Server {

struct Deeds {
  RECORD(Deeds, Engine::NoBase)
  FIELD(draws, int64_t) = 0;                    // cards out of gachas
  FIELD(purchases, int64_t) = 0;
  FIELD(gifts, int64_t) = 0;
  FIELD(days, int64_t) = 0;                     // on which the player was here
  FIELD(lastDay, int64_t) = 0;
  RECORD_END
};

// The first thing that a home screen does: on a new day, missions begin anew and what was ordered arrives.
void BeginDay(Call& call);
int32_t MissionsToTake(Call& call);             // done, and not yet rewarded
// Rewards what is done and moves on.
std::optional<NetworkModel::BeginnerMissionNetworkModel> NextBeginnerMission(Call& call);

}
