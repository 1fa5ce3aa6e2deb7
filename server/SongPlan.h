#pragma once
// What the idols tell about their songs: "songs.json" beside the built world's files.
#include "Content.h"

namespace Server {

struct SongTalk {
  RECORD(SongTalk, Engine::NoBase)
  FIELD(idol, int32_t) = 0;
  FIELD(words, std::string);
  RECORD_END
};

struct SongPlan {
  RECORD(SongPlan, Engine::NoBase)
  FIELD(talk, Engine::OrderedMap<int32_t, std::vector<SongTalk>>);           // by song
  RECORD_END

  static SongPlan Read(const Content& content) { return content.ReadAs<SongPlan>("songs.json"); }
};

}
