#pragma once
// The events that one can take part in, each for two weeks and then anew: points and what they bring, a stamina of its
// own, where the player stands among the others. The last day is for spending what was won: nothing is played then. What a kind of event adds to the common answers stands beside its
// operations:
//
//   static const EventDetails raid(OpenEventType::Raid, {.top = [](Call& call, ResEventTop& answer) { … }});
#include "Calendar.h"
#include "State.h"
#include "events/core/StatusBonus.h"
#include "live/stage/LiveTypes.h"
#include "net/messages/EventRanking.h"
#include "net/messages/EventTop.h"
#include "net/messages/Home.h"
#include "net/messages/Sync.h"

namespace Server {

struct EventRecord {
  RECORD(EventRecord, Engine::NoBase)
  FIELD(best, int64_t) = 0;
  FIELD(count, int64_t) = 0;  // how often it was reached
  RECORD_END
};
struct EventProgress {
  RECORD(EventProgress, Engine::NoBase)
  FIELD(nth, int32_t) = 0;  // the round to which all this belongs
  FIELD(points, int64_t) = 0;
  FIELD(pointsAt, int64_t) = 0;  // when the last of them came
  FIELD(purse, int64_t) = 0;  // what is left of them to pay with
  FIELD(stamina, int64_t) = 0;
  FIELD(staminaTime, int64_t) = 0;  // from when recovery counts
  FIELD(box, std::vector<int32_t>);  // how often each of its rewards has been drawn
  FIELD(boxes, int64_t) = 0;  // emptied or given back before
  FIELD(hasSeenBox, bool) = false;  // in this round
  FIELD(titleInBox, int64_t) = 0;  // that is its great prize; 0: a card is
  FIELD(records, Engine::OrderedMap<int64_t, EventRecord>);  // by song; 0: whatever was sung
  FIELD(missions, std::vector<int32_t>);  // that rooms have achieved together
  FIELD(vote, int32_t) = 0;  // for the idol who leads the next round
  FIELD(lastVote, int32_t) = 0;  // in the round before
  FIELD(star, int32_t) = 0;  // who leads this one
  FIELD(lastStar, int32_t) = 0;
  FIELD(isRewarded, bool) = false;  // for its places, as far as it has been played
  FIELD(rewards, std::vector<NetworkModel::RewardItem>);  // that they have brought
  FIELD(before, std::vector<EventProgress>);
  // Scores, where the event ranks by ratings; ratings, where it ranks by scores.
  static constexpr int64_t OtherRecord = -1;
  RECORD_END
};
struct Events {
  RECORD(Events, Engine::NoBase)
  FIELD(progress, Engine::OrderedMap<int32_t, EventProgress>);  // by event id
  FIELD(shown, int64_t) = 0;  // whose top the player has seen last
  FIELD(explained, std::vector<int32_t>);  // whose rules she has been shown
  FIELD(results, std::vector<std::string>);  // of rounds that are over, still to be told
  FIELD(told, std::string);
  FIELD(toldAt, int64_t) = 0;
  RECORD_END
};

// As requests number them.
ENUMERATION(Ranking, int32_t, Points = 0, Voltage = 1, HighScore = 2, Rating = 6, Damage = 7)

struct Event {
  RECORD(Event, Engine::NoBase)
  FIELD(type, OpenEventType) = OpenEventType::None;
  FIELD(week, int32_t) = 0;  // 1: it begins a week after the others, so that there is always one to play
  FIELD(name, std::string);
  FIELD(stamina, int64_t) = 0;  // the most of it; 0: it is played with charisma
  FIELD(songs, ChartCategory) = ChartCategory::None;  // if it has any
  FIELD(records, Ranking) = Ranking::Points;  // what else it ranks by
  RECORD_END
  int32_t Id() const { return static_cast<int32_t>(type); }
};
// Event 0 is the one whose top is asked for without a number. Refuses when there is none.
const Event& FindEvent(int64_t eventId);
inline const Event& EventOf(OpenEventType type) { return FindEvent(static_cast<int64_t>(type)); }
// The media jack's menus and whoever comes back from a live ask without a number: they mean the event that they stand in.
const Event& AskedFor(Call& call, int64_t eventId);

// From whose top the player has come; None from the home screen, and when it is over.
OpenEventType EventAround(Call& call);

struct EventRound {
  int32_t nth;
  int64_t start, end, next;  // end: of playing; next: when the next one begins
};
EventRound RoundAt(const Event& event, int64_t now);
inline bool IsOver(const Event& event, int64_t now) { return now >= RoundAt(event, now).end; }

// What is kept of an event belongs to its round `nth`. With a clock that is set ahead or back another one comes, and then this one
// again: so the last ones stay in `before`.
template<class Kept> Kept* FindRound(Kept& kept, int32_t nth) {
  if (kept.nth == nth) return &kept;
  auto found = std::ranges::find(kept.before, nth, &Kept::nth);
  return found == kept.before.end() ? nullptr : &*found;
}
// True when it begins: all but its number is empty.
template<class Kept> bool GoToRound(Kept& kept, int32_t nth) {
  if (kept.nth == nth) return false;
  auto before = std::exchange(kept.before, {});
  if (kept.nth) before.push_back(std::exchange(kept, {}));
  kept.nth = nth;
  auto known = std::ranges::find(before, nth, &Kept::nth);
  bool isNew = known == before.end();
  if (!isNew) {
    kept = std::move(*known);
    before.erase(known);
  }
  if (before.size() > rememberedPeriods) before.erase(before.begin());
  kept.before = std::move(before);
  return isNew;
}

void NeedOpen(const Call& call, const Event& event);  // refuses what is only for those who play
// Brings the player's progress up to now and returns it: pays for the rounds that are over, begins the new one, lets stamina recover.
EventProgress& CatchUp(Call& call, const Event& event);
void EndRounds(Call& call);  // of all events that the player has taken part in
NetworkModel::EventInfo InfoOf(Call& call, const Event& event);
void ShowTop(Call& call, const Event& event, NetworkModel::ResEventTop& answer);
NetworkModel::ParallelEventInfoNetworkModel Beside(OpenEventType type, bool isMain);  // as another event's top tells of it
// Idols who are stronger in the battles of this round.
NetworkModel::StatusBonusNetworkModel StatusBonusAt(int64_t now);
inline ovo::Event::StatusBonusModel StatusBonus(Call& call) { return ovo::Event::StatusBonusModel(StatusBonusAt(call.Now())); }
std::vector<NetworkModel::EventBannerInfoNetworkModel> EventBanners(int64_t now);  // those that are over come last

// What a play has won. All that is added counts from the basic points.
struct EventGain {
  int64_t basic = 0;
  int64_t boosts = 0;  // items, each of which brings them once more
  std::optional<int64_t> bonus{};  // in percent; none: that of the cards which the round favours
  bool isTold = true;  // the next screen shows the rewards; else they lie in the present box, where they are read of
};
// Points won, and the rewards on the way there. Returns them, and tells `info` of both.
std::vector<NetworkModel::RewardItem> GivePoints(
  Call& call, const Event& event, EventGain gain, NetworkModel::EventInfo& info, NetworkModel::Acquisition& gains);
void GiveOwedPoints(Call& call, const Event& event, EventProgress& last);  // at the end of a round
void NeedStamina(Call& call, const Event& event, int64_t count);  // refuses when there is less
void PayStamina(Call& call, const Event& event, int64_t count);
void PayPoints(Call& call, const Event& event, int64_t count);  // for the box and the exchange; the ranking keeps them
// An item that fills the stamina: the whole answer of the kind's "item" operation.
void RefillStamina(
  Call& call, const Event& event, ItemEffectType effect, const NetworkModel::ReqUseItem& asked, NetworkModel::ResLiveItemBase& answer);

inline constexpr int64_t staminaInterval = 1800;  // seconds for one point
inline constexpr int64_t boxPrice = 100;  // points for one draw from the box
// What beating a rare boss for the first time brings, once for each boss.
inline constexpr int64_t rareBossCoins = 10;

struct EventDetails {
  struct Parts {
    std::function<void(Call&, NetworkModel::ResEventTop&)> top;
    std::function<void(Call&, NetworkModel::ResEventStatus&)> status;
    std::function<bool(Call&, int64_t boss)> hasBeaten;
    std::function<int64_t(Call&)> waiting;  // for the box: won, and still to be collected
    std::function<int64_t(Call&, int32_t nth)> owed;  // points that the player has won in that round and not been told of
    std::function<int64_t(Call&, int32_t nth)> idol;  // whom the player stood for then, and who is seen on the title
  };
  EventDetails(OpenEventType type, Parts parts);
  static const Parts& Of(const Event& event);
};
bool IsHelpWantedInRaid(Call& call, bool byFriendsOnly = false);  // by others, of a player who has been there

}
