#pragma once
// What the events make of a live: what it costs, and what it brings them.
#include "Songs.h"
#include "live/stage/LiveResourceInfo.h"
#include "live/stage/LiveTypes.h"
#include "net/messages/LiveStart.h"
#include <numeric>

namespace Server {

OpenEventType EventOfSongs(ChartCategory category);              // None: they are everybody's
// From the player's own list, whatever event they are sung for. Some are only lent.
constexpr bool IsOrdinary(ChartCategory category) { return category == ChartCategory::Normal || category == ChartCategory::Limited; }
bool IsNewInGala(int32_t musicId);

struct LivePrice {
  LiveResourceType with;
  int64_t unit, maxRate;
};
LivePrice PriceOfLive(OpenEventType event, ChartCategory category);
NetworkModel::LiveResourceInfoNetworkModel Told(const LivePrice& price);
// What there is to tell of an event with lives that are sung alone.
std::optional<NetworkModel::EventInfo> LivesOf(Call& call, OpenEventType event);
// Ordinary songs that are chosen or skipped at home count for the event that the player has taken part in last, if it has any use for them.
OpenEventType EventAtHome(Call& call);
// Refuses when the event has ended for whose lives the player chose a song: it would be paid, and bring none of what she was told.
void NeedEventOfChoice(Call& call);
void ShowEventSongs(Call& call, NetworkModel::ResLiveStageMain& answer);
// From the event's own purse. Below 0: it comes back.
void PayForEventLive(Call& call, const Songs& live, int64_t count);
// Takes so many of the items that raise the points of the live that begins.
int64_t UseBoost(Call& call, OpenEventType event, int64_t count, Engine::OrderedMap<int32_t, int32_t>& newCounts);
int64_t BoostItemOf(OpenEventType event);  // 0: there is none
// The medley that has been drawn, as a chart id without a song.
int64_t MedleyChart(Call& call, OpenEventType event, int32_t difficulty);

// The idol whom most have chosen to lead this gala: her cards bring points.
int32_t StarOfGala(Call& call);

struct LiveOutcome {
  bool isCleared = false, isGivenUp = false;
  int64_t score = 0, combo = 0, tension = 0;
  std::array<int64_t, 5> notes{};  // from perfect to missed
  int64_t NoteCount() const { return std::accumulate(notes.begin(), notes.end(), int64_t{0}); }
  bool IsUntouched() const { return notes.back() > 0 && notes.back() == NoteCount(); }
};
// Points, and whatever else the event counts. `level` is that of the chart, `rating` how well it was sung.
void EndEventLive(
  Call& call, const Songs& live, const LiveOutcome& outcome, int32_t level, int64_t rating, NetworkModel::ResLiveResult& answer);

// Whoever has fought in the damage race gets points for it with ordinary songs, too.
void SingInRace(Call& call, int64_t rate, NetworkModel::ResLiveResult& answer);

void EndQuestLive(Call& call, const LiveOutcome& outcome, NetworkModel::ResLiveResult& answer);

// The start of any live; the events have paths of their own for it.
void StartLive(Call& call, OpenEventType event, const NetworkModel::ReqLiveStageStart& asked, NetworkModel::ResLiveStageStart& answer);

}
