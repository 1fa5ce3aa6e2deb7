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

// Without a long pause or a clock that was set: from the first to the last request that is not remembered any more.
struct ForgottenSpan {
  RECORD(ForgottenSpan, Engine::NoBase)
  FIELD(from, int64_t) = 0;
  FIELD(to, int64_t) = 0;
  RECORD_END
};

struct Answered {
  RECORD(Answered, Engine::NoBase)
  FIELD(requests, std::vector<AnsweredRequest>);       // that have changed something, as they came
  FIELD(forgotten, std::vector<ForgottenSpan>);        // the oldest of them as one
  FIELD(run, int64_t) = 0;                     // see Server::Options
  RECORD_END

  const AnsweredRequest* Find(std::string_view signature) const;
  // Whether an unknown one was made among those that are forgotten.
  bool IsClosed(int64_t time, int64_t now) const;
  void Add(std::string signature, int64_t time, std::string answer);
};

}
