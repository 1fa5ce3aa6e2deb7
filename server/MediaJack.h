#pragma once
// What the media jack keeps of a player.
#include "Calendar.h"
#include "GameServer.h"

namespace Server::JackEvent {

struct JackDeed {
  RECORD(JackDeed, Engine::NoBase)
  FIELD(site, int64_t) = 0;
  FIELD(round, int64_t) = 0;
  FIELD(period, int64_t) = 0;
  FIELD(points, int64_t) = 0;
  RECORD_END
};
// A battle that has been paid for and not been fought. It goes along to whatever site the player looks at.
struct JackChallenge {
  RECORD(JackChallenge, Engine::NoBase)
  FIELD(site, int64_t) = 0;
  FIELD(rate, int64_t) = 1;
  FIELD(isBoss, bool) = false;
  FIELD(opponent, int64_t) = 0;                // the other player
  FIELD(match, int64_t) = 0;                   // how strong she is to be, in percent of the player
  FIELD(handicap, int64_t) = 0;                // percent that she holds back for it; below 0 she outdoes herself
  FIELD(changes, int64_t) = 3;                 // that are left
  RECORD_END
};
struct MediaJack {
  RECORD(MediaJack, Engine::NoBase)
  FIELD(nth, int32_t) = 0;                     // the event's round, not the jack's own
  FIELD(character, int32_t) = 0;               // whose team the player has joined; 0: none yet
  FIELD(round, int64_t) = 0;                   // the last one that the player was told of
  FIELD(deeds, std::vector<JackDeed>);
  FIELD(guerrilla, int64_t) = 0;
  FIELD(streak, int64_t) = 0;
  FIELD(bestStreak, int64_t) = 0;
  FIELD(challenges, std::vector<JackChallenge>);  // one against another player, one against a boss
  FIELD(drinks, Tally);                        // won in battles
  FIELD(rewarded, Engine::OrderedMap<int64_t, int64_t>);         // points that the sites held in each round have brought
  FIELD(before, std::vector<MediaJack>);
  RECORD_END
};

// Leads from home to the results, once, whoever has a team.
std::optional<NetworkModel::ForcePopupInfoNetworkModel> AnnounceResults(Call& call);

}
