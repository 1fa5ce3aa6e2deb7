#pragma once
// Which episodes the player may read, has read and was rewarded for.
#include "State.h"

namespace Server {

struct Episode {
  int64_t id;
  int64_t keys;                                 // it costs to open; 0: open from the start
  int64_t coins;                                // for reading it the first time
  int64_t eventPoints = 0;                      // that open it instead of keys
  int64_t clears = 0;                           // of songs, that open it without keys
};
const std::vector<Episode>& Episodes();

struct Stories {
  enum Status { Open = 1, Read = 2, Rewarded = 4 };
  RECORD(Stories, Engine::NoBase)
  FIELD(status, Engine::OrderedMap<int64_t, int32_t>);   // by episode: what has changed since the start
  FIELD(bookmarks, std::vector<NetworkModel::UserBookmarkNetworkModel>);
  FIELD(lastBookmark, int64_t) = 0;
  FIELD(shared, std::vector<int64_t>);
  RECORD_END

  int32_t StatusOf(const Episode& episode) const;
};

}
