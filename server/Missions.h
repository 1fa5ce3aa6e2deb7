#pragma once
// What the player has done, for missions and campaigns to count.
#include "Calendar.h"
#include "GameServer.h"
#include "HomePlan.h"
#include "net/messages/Home.h"
#include "net/messages/Scenario.h"

enum class MissionCategory : int32_t;

namespace Server {

struct Deeds {
  RECORD(Deeds, Engine::NoBase)
  FIELD(draws, int64_t) = 0;                    // cards out of gachas
  FIELD(purchases, int64_t) = 0;
  FIELD(gifts, int64_t) = 0;
  FIELD(unitChanges, int64_t) = 0;
  FIELD(presents, int64_t) = 0;                 // taken out of the box
  using Points = Engine::OrderedMap<int32_t, int64_t>;
  FIELD(eventPoints, int64_t) = 0;              // of all events
  FIELD(pointsOf, Points);                      // each of them
  FIELD(livesTogether, int64_t) = 0;
  FIELD(days, int64_t) = 0;                     // on which the player was here
  FIELD(lastDay, int64_t) = 0;
  FIELD(daysBefore, std::vector<int64_t>);
  RECORD_END
};

// Before anything that a player asks for: what happens from four in the morning on counts for the new day.
void TurnCalendar(Call& call);
// The first home screen of a day brings the login bonus, and what was ordered for several days.
void GreetOnNewDay(Call& call, const HomePlan& plan, NetworkModel::ResHome& answer);
int32_t MissionsToTake(Call& call);             // done, and not yet rewarded
bool HasMissionToTake(Call& call, MissionCategory category);
void GiveMissionTitles(Call& call);             // once more: a mission may have had another one when its reward was taken
// The beginners' campaign until all of it is done, then that of the week, and how many of its rewards are waiting.
NetworkModel::ResChallengeCampaignInfo RunningCampaign(Call& call);
std::optional<int64_t> EndOfCampaign(int64_t campaign, int64_t now);
bool IsCampaignDone(Call& call, int64_t campaign);          // for good: all that it brings has been taken
// Rewards what is done and moves on.
std::optional<NetworkModel::BeginnerMissionNetworkModel> NextBeginnerMission(Call& call);

}
