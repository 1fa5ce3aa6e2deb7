#pragma once
// What idols write to the player once something has happened. The built world brings their letters in "letters.json".
#include "State.h"

namespace Server {

ENUMERATION(LetterOccasion, int32_t, Start = 0, Live = 1, Level = 2, Birthday = 3)

struct Letter {
  RECORD(Letter, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(idol, int32_t) = 0;
  FIELD(occasion, LetterOccasion) = LetterOccasion::Start;
  FIELD(level, int32_t) = 0;                    // of the idol
  FIELD(subject, std::string);
  FIELD(body, std::string);
  RECORD_END

  NetworkModel::MailNetworkModel Sent(int64_t now) const;
};
struct Letters {
  RECORD(Letters, Engine::NoBase)
  FIELD(list, std::vector<Letter>);
  RECORD_END
};

// Brings those whose time has come, and counts how many each idol will have written.
void BringLetters(Call& call);

}
