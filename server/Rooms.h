#pragma once
// Rooms of players who play a song together. Whoever opens one plays with players of the computer's: they arrive one after
// the other, get ready, hit their notes and say hello by stamp, all by the server's clock.
#include "Events.h"
#include "People.h"
#include "Songs.h"
#include "live/stage/Chart.h"
#include "net/ResponseTop.h"
#include "net/messages/CoopLive.h"

namespace Server {

// How far somebody has got in the song.
struct LiveStanding {
  RECORD(LiveStanding, Engine::NoBase)
  FIELD(score, int64_t) = 0;
  FIELD(combo, int64_t) = 0;
  FIELD(notes, std::vector<int64_t>) = std::vector<int64_t>(5);        // by Evaluation
  FIELD(tension, int64_t) = 0;
  FIELD(skillTaps, int64_t) = 0;
  FIELD(isSynchroClear, bool) = false;
  FIELD(isSynchroOver, bool) = false;
  RECORD_END
};

struct Mate {
  RECORD(Mate, Engine::NoBase)
  FIELD(userId, int64_t) = 0;                   // one of the Neighbours; 0: a seat that stayed empty, where the computer plays
  FIELD(skill, float) = 0;                      // of this day, from 0 to 1
  FIELD(musicId, int32_t) = 0;                  // the song wished for; 0: any
  FIELD(rivalAtk, int64_t) = 0;                 // of the unit that she has taken against the player's; 0: her usual one
  RECORD_END
  const Neighbour& Who() const;
  int32_t LeaderCard(int64_t now) const;
  bool IsComputers() const { return userId == 0; }
  int64_t Attack() const { return rivalAtk ? rivalAtk : IsComputers() ? 25'000 : Who().Attack(); }
  // From 0 to 1: who has played long is at home in hard charts, too.
  float Mastery(int32_t difficulty) const;
  bool FillsGauge() const { return skill >= 0.35f; }
};

struct Room {
  RECORD(Room, Engine::NoBase)
  FIELD(isOpen, bool) = false;
  FIELD(name, std::string);                     // of its chat
  FIELD(openedAt, int64_t) = 0;
  FIELD(rate, int64_t) = 1;                     // how often the price is paid
  FIELD(boost, int64_t) = 0;
  FIELD(isPaid, bool) = false;
  FIELD(mates, std::vector<Mate>);
  FIELD(greeted, int32_t) = 0;                  // of them, how many have sent their stamp
  FIELD(hasCheered, bool) = false;
  FIELD(musicId, int32_t) = 0;                  // 0: nothing has been decided
  FIELD(wish, int32_t) = 0;                     // the player's own
  FIELD(chart, int64_t) = 0;
  FIELD(unit, int64_t) = 0;                     // that plays it
  FIELD(playId, int64_t) = 0;
  FIELD(readyAt, int64_t) = 0;                  // when the player was
  FIELD(beginsAt, int64_t) = 0;                 // when everybody's song begins; 0: not all are ready
  FIELD(needNum, int64_t) = 0;                  // synchro clears for the meteors' time
  FIELD(missions, std::vector<int64_t>);        // achieved together
  FIELD(own, LiveStanding);
  FIELD(atk, int64_t) = 0;
  FIELD(isFinished, bool) = false;              // the player's song is over
  FIELD(place, int32_t) = 0;                    // among the others, once all have played
  FIELD(score, int64_t) = 0;                    // with which the player has it
  FIELD(lost, int32_t) = 0;                     // of her voltage, for having left it
  FIELD(isCounted, bool) = false;               // as a live in which she came last, then
  RECORD_END

  static constexpr int64_t matchingSeconds = 20;
  struct Guests {
    size_t count, emptySeats = 0;
    bool areEquals = false;                     // have played about as long as the player
  };
  void Open(Call& call, const char* kind, Guests guests);
  template<class Joined> void Welcome(const Call& call, int64_t most, int64_t fewest, Joined& answer) const;
  // Those who are there; they greet once they are.
  std::vector<const Mate*> Present(Call& call);
  bool IsComplete(Call& call);
  void Begin(Call& call, int64_t chartId, int64_t unitId, ChartCategory category);          // the player is ready
  int64_t ReadyCount(int64_t now) const;        // the player included
  bool Starts(int64_t now);                     // everybody is ready; says so once and for all
  void Read(const NetworkModel::ReqCoopLiveStatus& told);             // what the player reports
  void Read(const NetworkModel::ReqLiveResult& told);
  // Whose connection was lost before the others had finished sends no more than her result.
  bool IsCutOff(const NetworkModel::ReqLiveResult& told) const;
  LiveStanding Of(const Mate& mate, int64_t now) const;
  float SongTime(int64_t now) const;            // as everybody hears it, about
  bool AllFinished(int64_t now) const;
  bool Leave();                                 // true: it has been paid for, and the player's song is not over
  int32_t NoticeId() const { return static_cast<int32_t>(openedAt); }  // of what is told about it; the world's own have small ones
  void Cheer(Call& call);  // once all have played: a stamp from everybody
};

struct Rooms {
  RECORD(Rooms, Engine::NoBase)
  FIELD(together, Room);
  FIELD(against, Room);
  RECORD_END
};

// The player, as the others see one.
int32_t LeaderCardOf(Call& call, const Room& room);  // of the unit that plays there
std::string UnitNameOf(Call& call, const Room& room);
std::string ChatAddress(const Call& call);  // under which the client came
template<class Joined> void Room::Welcome(const Call& call, int64_t most, int64_t fewest, Joined& answer) const {
  answer.matchingEndTime = openedAt + matchingSeconds;
  answer.stampServer = ChatAddress(call);
  answer.roomName = name;
  answer.maxMemberNum = most;
  answer.minMemberNum = fewest;
}
// The song of the room with its charts, as the song lists tell them.
Engine::OrderedMap<int32_t, Engine::OrderedMap<int32_t, NetworkModel::SongSelectMusicInfoNetworkModel>> OfferedCharts(
  Call& call, int32_t musicId, ChartCategory category);
std::vector<int32_t> OfferedSongs(int64_t now, ChartCategory category);
// "live/result" of a live in a room tells how the room did, and gives its event's points.
void TellTogether(Call& call, const NetworkModel::ReqLiveResult& asked, NetworkModel::ResLiveResult& answer);
void TellAgainst(Call& call, const NetworkModel::ReqLiveResult& asked, NetworkModel::ResLiveResult& answer);
// Whoever is elsewhere while her room still plays was cut off from it, or has ended the game: it is over for her, and she is told.
std::optional<NetworkModel::ForcePopupInfoNetworkModel> LeaveTogether(Call& call);
std::optional<NetworkModel::ForcePopupInfoNetworkModel> LeaveAgainst(Call& call);
bool HasPointsAgainst(int64_t now);             // lives against others bring the event's points in this round

}
