#pragma once
// What a player's last requests have brought. One that comes again acts no second time, however late that is.
#include "engine/core/Record.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Server {

struct AnsweredRequest {
  RECORD(AnsweredRequest, Engine::NoBase)
  FIELD(signature, std::string);
  FIELD(time, int64_t) = 0;                    // when the client made it
  FIELD(answer, std::string);                  // nobody waits for those of older ones any more: empty
  RECORD_END
};

struct Answered {
  RECORD(Answered, Engine::NoBase)
  FIELD(requests, std::vector<AnsweredRequest>);       // that have changed something
  FIELD(closed, int64_t) = 0;                  // what was made before and is not among them comes too late
  FIELD(run, int64_t) = 0;                     // see Server::Options
  RECORD_END

  const AnsweredRequest* Find(std::string_view signature) const;
  // The clock may have been set back since: then nobody can tell.
  bool IsClosed(int64_t time, int64_t now) const { return time < closed && closed <= now; }
  void Add(std::string signature, int64_t time, std::string answer);
};

}
