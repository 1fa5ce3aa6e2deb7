#pragma once
// Where the player stands in an event: what is written above each list of its awards, and of which song or boss.
#include "live/stage/LiveTypes.h"
#include "net/messages/EventTop.h"

ENUMERATION(IdolClass, int32_t, S = 1, A = 2, B = 3, C = 4, D = 5, E = 6, F = 7)

namespace ovo::Event {

// What has a ranking of its own: a song with its difficulty, a medley, or a boss.
struct RankingTarget {
  std::vector<int64_t> MusicIds;                // of a medley, or one
  bool IsMedley = false;
  ::Difficulty Difficulty = ::Difficulty::None;
  int32_t RareBossId = 0;
  std::string RareBossName, RareBossImage;

  std::string Name() const;
  template<class Request> void AskIn(Request& request) const {
    if (!MusicIds.empty()) {
      request.musicId = IsMedley ? 0 : static_cast<int32_t>(MusicIds.front());
      request.difficulty = static_cast<int32_t>(Difficulty);
    }
    if (RareBossId) request.bossId = RareBossId;
  }
};

struct EventStanding {
  struct Entry {
    RankingTarget Target;
    std::string TopValue, BottomValue;
  };
  std::string TopLabel, BottomLabel;            // without them nothing is written above the list
  std::vector<Entry> Entries;                   // never empty
  size_t Selected = 0;
  std::string SelectTitle;
  std::string FixedLabel;                       // in place of a selection: for whom the player stands

  Entry& Current() { return Entries[Selected]; }
  bool IsExistsMultiple() const { return Entries.size() > 1; }
  std::string SelectButtonLabel() const { return IsExistsMultiple() ? Entries[Selected].Target.Name() : FixedLabel; }  // empty: no button
  void UpdateRank(int64_t rank);
};

// All that the server tells of it. None where the event has nothing of the kind.
struct EventStatusModel {
  explicit EventStatusModel(const NetworkModel::ResEventStatus& reply);
  using Standing = std::shared_ptr<EventStanding>;
  int64_t TotalEventPoint;
  Standing TotalEventPointRanking, HighScoreRanking, RatingRanking, MaxVoltageRanking, WinningStreakStatus, JackRanking,
    ParadeMatchTeamRanking, RareBossInfo, DamageRanking;
};

}
