#pragma once
// The players whom the computer plays, and who of them the player knows.
#include "State.h"
#include "net/messages/Friend.h"

namespace Server {

ENUMERATION(Manner, int32_t, Open, Secretive, Shy, Popular)

struct Neighbour {
  RECORD(Neighbour, Engine::NoBase)
  FIELD(name, std::string);
  FIELD(unit, std::string);
  FIELD(comment, std::string);
  FIELD(level, int32_t) = 1;
  FIELD(idol, int32_t) = 0;                     // her favourite, who leads her unit
  FIELD(hours, std::vector<int32_t>);           // at which she comes, from four on; none: always there
  FIELD(everyDays, int32_t) = 1;                // comes each day, or each second one
  FIELD(honors, std::vector<int32_t>);
  FIELD(manner, Manner) = Manner::Open;
  FIELD(welcome, std::string);                  // what she writes to whom she has become a friend of
  FIELD(answer, std::string);                   // back to a greeting
  FIELD(hello, std::string);                    // by herself
  FIELD(other, std::string);
  RECORD_END
  int64_t id = 0;                               // by the place in the list

  bool IsSecretive() const { return manner == Manner::Secretive; }  // hides whatever can be hidden
  bool IsShy() const { return manner == Manner::Shy; }  // wants no friends
  int64_t MaxFriends() const { return 20 + level / 2; }
  int64_t Attack() const { return 20'000 + 300 * level; }        // of her unit
  int64_t FriendCount() const { return manner == Manner::Popular ? MaxFriends() : level / 3; }

  Neighbour At(int64_t now) const;              // she has played on since her place in the list was written

  int64_t LastVisit(int64_t now) const;
  int64_t NextVisit(int64_t now) const;
  int64_t AnswersAt(int64_t asked) const;       // at once while she is there
  uint32_t Whim(int64_t about) const;           // by chance, but always the same

  // The nine of the unit, group after group. The others change every day.
  std::vector<NetworkModel::UserCardNetworkModel> Cards(int64_t now) const;
  NetworkModel::PotentialNetworkModel PotentialOf(const NetworkModel::UserCardNetworkModel& card) const;
  void Introduce(NetworkModel::PlayerProfileNetworkModelBase& profile, int64_t now) const;

private:
  static constexpr int64_t alwaysThere = 900;
  std::vector<int64_t> VisitsOn(int64_t day) const;
};
const std::vector<Neighbour>& Neighbours();
void IntroduceMe(NetworkModel::PlayerProfileNetworkModelBase& profile, Call& call);
// The live that somebody shows to others.
std::optional<NetworkModel::ReplayInformation> ShownReplay(Call& call);
std::optional<NetworkModel::ReplayInformation> ShownReplay(Call& call, const Neighbour& person);
std::string DateText(int64_t time);             // as the clock here shows it, like every date in the game
const Neighbour* FindNeighbour(int64_t userId);

struct Friendship {
  RECORD(Friendship, Engine::NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(requestId, int64_t) = 0;                // of a request that waits
  FIELD(since, int64_t) = 0;
  FIELD(isFavorite, bool) = false;
  FIELD(isNews, bool) = false;                  // she has accepted, and the player has not seen it yet
  RECORD_END
};

struct Greeting : NetworkModel::History {
  RECORD(Greeting, NetworkModel::History)
  FIELD(at, int64_t) = 0;                       // may still be to come
  RECORD_END
};

struct Friends {
  RECORD(Friends, Engine::NoBase)
  FIELD(friends, std::vector<Friendship>);
  FIELD(asked, std::vector<Friendship>);        // by the player
  FIELD(asking, std::vector<Friendship>);
  FIELD(parted, std::vector<int64_t>);          // will not ask her again
  FIELD(greetings, std::vector<Greeting>);      // the latest first
  FIELD(lastId, int64_t) = 0;                   // of requests and greetings; 0: a new player
  FIELD(until, int64_t) = 0;                    // the others have thought of her until then
  FIELD(seen, int64_t) = 0;                     // when she last read the greetings
  FIELD(told, int64_t) = 0;                     // and when she last was at home, where she hears of them
  RECORD_END

  static Friends& Of(Call& call);               // as they are now
  RelationType RelationTo(int64_t userId) const;
  const Friendship* Find(int64_t userId) const;
  int64_t Unread() const;                       // greetings
  int64_t News() const;                         // all that waits for her
  std::vector<Orrery::Network::TickerInfo> Tell();                              // the last greetings, once
};

}
