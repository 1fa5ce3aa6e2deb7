#pragma once
// The lives of a player: records by chart, what is opened, and the live that is being played.
#include "Calendar.h"
#include "State.h"
#include "live/stage/Chart.h"
#include "live/stage/LiveResourceInfo.h"
#include "net/messages/LiveResult.h"

namespace Server {

inline constexpr int32_t liveCost = 10;         // in charisma
inline constexpr int32_t maxBoost = 3;          // so many times over it can be paid, and brings
inline constexpr int32_t maxSkipRate = 5;
inline constexpr NetworkModel::LiveResourceInfoNetworkModel skipPrice{.type = static_cast<int32_t>(LiveResourceType::NormalCp),
  .unit = liveCost,
  .rate = maxSkipRate};

struct SongRecord {
  RECORD(SongRecord, Engine::NoBase)
  FIELD(score, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  FIELD(clear, int32_t) = 0;
  FIELD(scoreRank, int32_t) = 0;                // up to which the rewards have been given
  FIELD(comboRank, int32_t) = 0;
  FIELD(clearRank, int32_t) = 0;
  FIELD(rating, int64_t) = 0;
  RECORD_END
  NetworkModel::ChartBestRecordNetworkModel Best() const { return {.score = score, .combo = combo, .clear = clear}; }
  NetworkModel::ChartBestRewardNetworkModel Rewards() const { return {.score = scoreRank, .combo = comboRank, .clear = clearRank}; }
  NetworkModel::LiveResultLiveRecordNetworkModel ForResult() const {
    return {.record = Best(), .reward = Rewards(), .rating = static_cast<uint32_t>(rating)};
  }
};

struct Songs {
  RECORD(Songs, Engine::NoBase)
  FIELD(records, Engine::OrderedMap<int64_t, SongRecord>);       // by KeyOf
  FIELD(medleys, int64_t) = 0;                  // cleared; they have no records
  FIELD(lastPlay, int64_t) = 0;
  FIELD(playing, int64_t) = 0;                  // 0: no live is running
  FIELD(startedAt, int64_t) = 0;
  FIELD(chart, int64_t) = 0;
  FIELD(mode, int64_t) = 0;
  FIELD(rate, int64_t) = 1;
  FIELD(guest, int64_t) = 0;
  FIELD(unit, int64_t) = 0;                     // 0: the medley unit
  FIELD(event, int32_t) = 0;                    // OpenEventType: who gets the points
  FIELD(boost, int64_t) = 0;                    // items used for more of them
  FIELD(ticket, int64_t) = 0;                   // the item that paid for playing by itself
  FIELD(day, int64_t) = 0;                      // to which the three below belong
  FIELD(daysBefore, std::vector<int64_t>);
  FIELD(autoLives, int64_t) = 0;
  FIELD(legendLives, int64_t) = 0;
  FIELD(skips, int64_t) = 0;
  FIELD(locked, std::vector<int32_t>);          // songs that wait for what opens them
  FIELD(rewardedRating, int64_t) = 0;           // the highest total rate whose steps have been paid out
  RECORD_END

  static int64_t KeyOf(int64_t musicId, int64_t difficulty) { return musicId * 10 + difficulty; }
  void BeginDay(int64_t now);
  int64_t AutoLeft() const;
  int64_t LegendLeft() const;
  bool HasCleared() const {                     // any song: what can be skipped
    return std::ranges::any_of(records, [](auto& record) { return record.second.clear > 0; });
  }
  int64_t SkipsLeft() const { return 5 - skips; }
  int64_t TotalRating() const;                  // of the best charts
};

void OpenSongs(Call& call);                     // those that have waited for nothing but what is done now
// The song lists show it now.
bool IsOffered(const LiveMusicContentsMaster& row, int64_t now);
bool IsOffered(int64_t chartId, int64_t now);

// What the client says that the player has reached: a count, and the notes by their judgement. Nobody reaches more.
int64_t Reached(int64_t told);
std::array<int64_t, 5> Reached(const NetworkModel::JoinedNumbers& notes);

}
