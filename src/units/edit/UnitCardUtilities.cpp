#include "UnitCardUtilities.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include <map>
#include <numeric>
#include <set>

namespace UnitCardUtilities {
namespace {

// What a leader calls to her group: cards of that class follow, and gain so much.
struct Call {
  int32_t type;
  float rate;
  auto operator<=>(const Call&) const = default;
};

struct Candidate {
  std::shared_ptr<Card::UserCard> card;
  int64_t key;
  size_t number;                                 // as the player's cards are kept: whoever comes first is taken among equals
  size_t person;                                 // nobody stands in two places
  Call call;                                     // hers, should she lead
  uint32_t follows;                              // a bit for each class
  double Worth(const Call& heard) const { return static_cast<double>(key) * (follows >> heard.type & 1 ? 1 + double{heard.rate} : 1); }
};

Candidate Describe(const std::shared_ptr<Card::UserCard>& card, int64_t key, size_t number, size_t person) {
  using namespace ovo::CardTypeUtility;
  LiveStageAttackCalculator::Leader leader(card.get());
  uint32_t follows = 0;
  for (auto type : {CardType::Vocalist, CardType::VarietyIdol, CardType::Model, CardType::Player, CardType::Dancer})
    if (card->CardTypeModel().IsOwnSameClassType(type)) follows |= 1u << static_cast<int>(type);
  return {card, key, number, person, {static_cast<int32_t>(ToInferiorTypeIfSuperiorType(leader.type)), leader.rate}, follows};
}

// With `isFaceOnce` cards that show the same face are one person, else each is somebody of her own.
std::vector<Candidate> ByKey(const UnitCards& cards, const Key& key, bool isFaceOnce) {
  std::vector<Candidate> sorted;
  for (auto& card : cards) {
    if (!card || !card->CardMaster()) continue;
    auto number = sorted.size(), face = static_cast<size_t>(card->CardMaster()->FacialImageId);
    sorted.push_back(Describe(card, key(*card), number, isFaceOnce ? face : number));
  }
  std::ranges::sort(sorted, {}, [](auto& candidate) { return std::pair(-candidate.key, candidate.number); });
  return sorted;
}

// Of cards that are alike but for their keys no more can be needed than there are places.
template<class Kind> std::vector<Candidate> Strongest(const std::vector<Candidate>& sorted, size_t places, Kind kindOf) {
  std::map<decltype(kindOf(sorted.front())), std::set<size_t>> people;
  std::vector<Candidate> kept;
  for (auto& candidate : sorted)
    if (auto& known = people[kindOf(candidate)]; known.size() < places && known.insert(candidate.person).second) kept.push_back(candidate);
  return kept;
}

// For given calls, one for each group: who stands where. Goes through the people one by one and keeps the best way to every
// filling of the groups; a group is filled so far, and has somebody with its call among its cards or not.
class Filling {
public:
  Filling(const std::vector<Candidate>& sorted, std::vector<Call> groupCalls, size_t positionCount)
    : calls(std::move(groupCalls)), positions(positionCount) {
    candidates = Strongest(sorted, calls.size() * positions, [this](auto& candidate) {
      uint32_t kind = 0;
      for (auto& call : calls) kind = kind << 2 | (candidate.follows >> call.type & 1) << 1 | (candidate.call == call);
      return kind;
    });
    std::ranges::sort(candidates, {}, [](auto& candidate) { return std::pair(candidate.person, candidate.number); });
    Run();
  }
  double Worth() const { return worth; }
  std::vector<std::vector<Candidate>> Groups() const;

private:
  struct Step {
    int32_t from = -1, candidate = -1, group = 0;
  };
  size_t Radix() const { return 2 * positions + 1; }             // none, then each number without and with a leader
  void Run();
  bool IsLed(size_t filling) const;
  std::vector<Call> calls;
  std::vector<Candidate> candidates;
  std::vector<std::vector<Step>> steps;          // after each person, by filling
  size_t positions, best = 0;
  double worth = 0;
};

bool Filling::IsLed(size_t filling) const {
  for (size_t group = 0; group < calls.size(); ++group, filling /= Radix())
    if (filling % Radix() % 2) return false;
  return true;
}

void Filling::Run() {
  size_t count = 1;
  for (size_t group = 0; group < calls.size(); ++group) count *= Radix();
  std::vector<double> reached(count, -1);
  reached[0] = 0;
  for (size_t first = 0, next; first < candidates.size(); first = next) {
    for (next = first; next < candidates.size() && candidates[next].person == candidates[first].person;) ++next;
    auto before = reached;
    auto& step = steps.emplace_back(count);
    for (size_t filling = 0; filling < count; ++filling) {
      if (before[filling] < 0) continue;
      for (size_t unit = 1, group = 0; group < calls.size(); ++group, unit *= Radix()) {
        size_t digit = filling / unit % Radix(), number = (digit + 1) / 2;
        if (number == positions) continue;
        for (size_t i = first; i < next; ++i) {
          bool led = (digit && digit % 2 == 0) || candidates[i].call == calls[group];
          size_t to = filling + (2 * number + 1 + led - digit) * unit;
          double sum = before[filling] + candidates[i].Worth(calls[group]);
          if (sum <= reached[to]) continue;
          reached[to] = sum;
          step[to] = {static_cast<int32_t>(filling), static_cast<int32_t>(i), static_cast<int32_t>(group)};
        }
      }
    }
  }
  for (size_t filling = 0; filling < count; ++filling) {
    if (reached[filling] <= worth || !IsLed(filling)) continue;
    best = filling;
    worth = reached[filling];
  }
}

// The leader first, and the strongest group.
std::vector<std::vector<Candidate>> Filling::Groups() const {
  std::vector<std::vector<Candidate>> groups(calls.size());
  auto filling = best;
  for (size_t i = steps.size(); i-- > 0;)
    if (auto& step = steps[i][filling]; step.candidate >= 0) {
      groups[step.group].push_back(candidates[step.candidate]);
      filling = static_cast<size_t>(step.from);
    }
  for (size_t i = 0; i < groups.size(); ++i)
    std::ranges::sort(groups[i], std::greater(), [&](auto& candidate) { return std::pair(candidate.call == calls[i], candidate.key); });
  auto sum = [](auto& group) {
    int64_t all = 0;
    for (auto& candidate : group) all += candidate.key;
    return all;
  };
  std::ranges::sort(groups, std::greater(), sum);
  return groups;
}

// What these calls could reach if every card heard the one that suits her best.
double Hope(const std::vector<Candidate>& candidates, const std::vector<Call>& calls, size_t places, std::vector<double>& worths) {
  worths.clear();
  for (auto& candidate : candidates) {
    double most = 0;
    for (auto& call : calls) most = std::max(most, candidate.Worth(call));
    worths.push_back(most);
  }
  auto end = worths.begin() + static_cast<std::ptrdiff_t>(std::min(places, worths.size()));
  std::ranges::partial_sort(worths, end, std::greater());
  return std::accumulate(worths.begin(), end, 0.0);
}

// Every choice of so many calls, whatever their order.
std::vector<std::vector<Call>> Combinations(const std::set<Call>& calls, size_t count) {
  std::vector<std::vector<Call>> all{{}};
  for (size_t i = 0; i < count; ++i) {
    std::vector<std::vector<Call>> longer;
    for (auto& chosen : all)
      for (auto& call : calls)
        if (chosen.empty() || !(call < chosen.back())) {
          longer.push_back(chosen);
          longer.back().push_back(call);
        }
    all = std::move(longer);
  }
  return all;
}

// The groups whose keys, raised by their leaders, are the highest in all.
UnitCards Arrange(std::vector<Candidate> sorted, size_t groupCount, size_t positionCount) {
  size_t places = groupCount * positionCount;
  UnitCards unit(places);
  if (sorted.empty()) return unit;
  sorted = Strongest(sorted, places, [](auto& candidate) { return std::pair(candidate.call, candidate.follows); });
  std::set<Call> calls;
  for (auto& candidate : sorted) calls.insert(candidate.call);

  std::vector<std::pair<double, std::vector<Call>>> hopes;
  std::vector<double> worths;
  for (auto& combination : Combinations(calls, groupCount)) {
    double hope = Hope(sorted, combination, places, worths);
    hopes.emplace_back(hope, std::move(combination));
  }
  std::ranges::sort(hopes, std::greater(), [](auto& entry) { return entry.first; });
  std::optional<Filling> best;
  for (auto& [hope, combination] : hopes) {
    if (best && hope <= best->Worth()) break;
    Filling filling(sorted, combination, positionCount);
    if (!best || filling.Worth() > best->Worth()) best = std::move(filling);
  }
  auto groups = best->Groups();
  for (size_t group = 0; group < groups.size(); ++group)
    for (size_t i = 0; i < groups[group].size(); ++i) unit[group * positionCount + i] = groups[group][i].card;
  return unit;
}

}

UnitCards SortForLive(const UnitCards& cards, const Key& key, size_t groupCount, size_t positionCount) {
  auto unit = Arrange(ByKey(cards, key, false), groupCount, positionCount);
  for (auto& card : cards) {                     // whoever adds nothing has a place, too
    auto free = std::ranges::find(unit, nullptr);
    if (free != unit.end() && !std::ranges::count(unit, card)) *free = card;
  }
  return unit;
}

UnitCards GetUnit(UnitCards owned, const Key& key, bool isLive) {
  constexpr size_t groups = 3, places = groups * UnitFigures::GroupSize;
  auto sorted = ByKey(owned, key, true);
  if (isLive) return Arrange(std::move(sorted), groups, UnitFigures::GroupSize);
  UnitCards unit;
  for (auto& candidate : Strongest(sorted, places, [](auto&) { return 0; })) unit.push_back(candidate.card);
  unit.resize(places);
  return unit;
}

}
