#pragma once
// Who stands where in an event, and what the places bring.
#include "Events.h"
#include "live/stage/Chart.h"

namespace Server {

struct Neighbour;

void KeepRecord(Call& call, const Event& event, int64_t result, int64_t song = 0);
EventRecord RecordOf(Call& call, const Event& event, int64_t song);          // the player's own
std::vector<int64_t> RankedSongs(const Event& event, int32_t nth);           // 0: all together
Difficulty RankedDifficulty(int32_t nth);       // in which they count

int64_t RankIn(Call& call, const Event& event, Ranking ranking, int64_t target = 0);             // a song or a boss. 0: not in it
int64_t RankAmongFans(Call& call, const Event& event, int32_t idol);         // by points
int64_t RankAtEnd(const Event& event, Ranking ranking, int32_t nth, int64_t result, int64_t target);           // of a round that is over
int64_t ResultAt(Call& call, const Event& event, Ranking ranking, int64_t place);                // of whoever is there, or the last one

struct Standing {
  int64_t userId, score;
  const Neighbour* who;                         // none: the player
};
std::vector<Standing> StandingsIn(Call& call, const Event& event, Ranking ranking, int64_t target);            // the best first
int64_t PlaceOf(const std::vector<Standing>& standings, int64_t userId);      // 0: not among them
std::vector<int64_t> ResultOf(Call& call, const Event& event, Ranking ranking, const Standing& standing);      // as the rankings show it

// Of a rare guest in the damage race, from 1: as much damage can be done to her, and nobody whom the computer plays does.
int64_t HpOfGuest(int64_t guest, int32_t nth);

// Of a round that is over; told at home for some days. When she has played on since the last time, what her places bring more.
void RewardPlaces(Call& call, const Event& event, EventProgress& last);
std::optional<NetworkModel::ForcePopupInfoNetworkModel> TellResults(Call& call);
// The number of the list that tells what records bring; none where they bring nothing.
std::optional<int64_t> RecordRewardsOf(const Event& event);

}
