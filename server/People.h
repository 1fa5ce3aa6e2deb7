#pragma once
// The players whom the computer plays, and who of them the player knows.
#include "State.h"
#include "net/messages/Friend.h"

namespace Server {

struct Neighbour {
  const char *name, *unit, *comment;
  int32_t level;
  int32_t hoursAway;                            // since the last login
  std::vector<int32_t> honors{};
  bool isSecretive = false;                     // hides whatever can be hidden
  int64_t id = 0;                               // by the place in the list

  int64_t FriendCount() const { return level / 3; }
  int64_t MaxFriends() const { return 20 + level / 2; }
  // The nine of the unit, group after group. They change their minds every day.
  std::vector<NetworkModel::UserCardNetworkModel> Cards(int64_t now) const;
  void Introduce(NetworkModel::PlayerProfileNetworkModelBase& profile, int64_t now) const;
};
const std::vector<Neighbour>& Neighbours();
void IntroduceMe(NetworkModel::PlayerProfileNetworkModelBase& profile, Call& call);
std::string DateText(int64_t time);             // in Japan, as lists of people show it
const Neighbour* FindNeighbour(int64_t userId);

struct Friendship {
  RECORD(Friendship, Engine::NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(requestId, int64_t) = 0;                // of a request that waits
  FIELD(since, int64_t) = 0;
  FIELD(isFavorite, bool) = false;
  RECORD_END
};

struct Friends {
  RECORD(Friends, Engine::NoBase)
  FIELD(friends, std::vector<Friendship>);
  FIELD(asked, std::vector<Friendship>);        // by the player
  FIELD(asking, std::vector<Friendship>);
  FIELD(greetings, std::vector<NetworkModel::History>);
  FIELD(lastId, int64_t) = 0;                   // of requests and greetings; 0: a new player
  FIELD(day, int64_t) = 0;                      // until which the others have thought of the player
  RECORD_END

  static Friends& Of(Call& call);               // as they are now
  RelationType RelationTo(int64_t userId) const;
  const Friendship* Find(int64_t userId) const;
};

}
