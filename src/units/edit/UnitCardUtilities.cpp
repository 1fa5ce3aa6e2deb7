/*
 * Puts a unit together from the cards a player owns. GetUnit takes them from StrongestFirst, one
 * for each face, and for a live hands them to SortForLive. That goes through the possible sets of
 * leaders, has Follow divide the cards among them and lays out the best division. In between,
 * cards are indexes into the candidates; in the result an empty place is null.
 */
#include "UnitCardUtilities.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include <bit>
#include <set>

namespace UnitCardUtilities {
namespace {

// What a leader calls to her group: cards of that class follow, and gain so much.
struct Candidate {
  std::shared_ptr<Card::UserCard> card;
  int64_t key;
  LiveStageAttackCalculator::Leader leader;      // should she be one
  // With a key of 1000 and a rate of 0.2 she is worth 1200 under a leader of her class, and 1000
  // under others.
  double WorthUnder(const Candidate& other) const {
    bool follows = card->CardTypeModel().IsOwnSameClassType(other.leader.type);
    return static_cast<double>(key) * (follows ? 1 + double{other.leader.rate} : 1);
  }
};

struct Way {
  // Below zero means not reached, so keys must not be negative.
  double worth = -1;
  uint64_t groups = 0;                           // where each card stands: a digit for each, the last card's lowest
};

// The best that these leaders can have behind them. Card by card it keeps the best way to every filling of their groups.
Way Follow(const std::vector<std::vector<double>>& worths, const std::vector<size_t>& leaders, size_t positions) {
  // A filling has a digit to the base of positions for each group, counting its followers: with 3
  // positions, 5 is two in the first group and one in the second.
  size_t fillings = 1;
  for (size_t i = 0; i < leaders.size(); ++i) fillings *= positions;
  std::vector<Way> reached(fillings);
  reached[0].worth = 0;
  for (size_t card = 0; card < worths.size(); ++card) {
    std::vector<Way> next(fillings);
    bool leads = std::ranges::count(leaders, card) > 0;
    for (size_t filling = 0; filling < fillings; ++filling) {
      if (reached[filling].worth < 0) continue;
      for (size_t group = 0, one = 1; group < leaders.size(); ++group, one *= positions) {
        // A leader stands in her own group alone. A follower needs one with fewer than positions -
        // 1 followers, as the last place is kept for the leader; that is why a leader changes no
        // digit below.
        if (leads ? leaders[group] != card : filling / one % positions + 1 == positions) continue;
        Way way{reached[filling].worth + worths[card][leaders[group]], reached[filling].groups * leaders.size() + group};
        auto& best = next[filling + (leads ? 0 : one)];
        if (way.worth > best.worth) best = way;
      }
    }
    reached = std::move(next);
  }
  // If the cards don't fit into the groups this is still -1, and SortForLive passes over it.
  return std::ranges::max(reached, {}, &Way::worth);
}

}

UnitCards SortForLive(const UnitCards& cards, const Key& key, size_t groupCount, size_t positionCount) {
  std::vector<Candidate> candidates;
  for (auto& card : cards)
    if (card && candidates.size() < groupCount * positionCount)
      candidates.push_back({card, key(*card), LiveStageAttackCalculator::Leader(card.get())});
  std::vector<std::vector<double>> worths(candidates.size());    // of each card under each
  for (size_t i = 0; i < candidates.size(); ++i)
    for (auto& leader : candidates) worths[i].push_back(candidates[i].WorthUnder(leader));

  Way best;
  std::vector<size_t> leaders;
  // Each bit is a candidate who leads: 5 means 0 and 2. The shift needs fewer than 32 candidates.
  for (uint32_t choice = 1; choice < 1u << candidates.size(); ++choice) {
    if (static_cast<size_t>(std::popcount(choice)) > groupCount) continue;
    std::vector<size_t> chosen;
    for (size_t i = 0; i < candidates.size(); ++i)
      if (choice >> i & 1) chosen.push_back(i);
    double hope = 0;                             // if everybody heard whom she likes best
    for (auto& worth : worths) hope += worth[std::ranges::max(chosen, {}, [&](size_t leader) { return worth[leader]; })];
    // Hope ignores how many places a group has, so Follow can't exceed it and nothing is lost by
    // skipping.
    if (hope <= best.worth) continue;
    if (auto way = Follow(worths, chosen, positionCount); way.worth > best.worth) {
      best = way;
      leaders = std::move(chosen);
    }
  }

  // The strongest group first, in each its leader, then who is stronger.
  std::vector<std::pair<int64_t, std::vector<size_t>>> groups(leaders.size());
  // Reads the digits from the last card back: with two leaders, 5 puts cards 2 and 0 into group 1
  // and card 1 into group 0.
  for (size_t card = candidates.size(); card-- > 0; best.groups /= leaders.size()) {
    auto& [sum, members] = groups[best.groups % leaders.size()];
    sum += candidates[card].key;
    members.push_back(card);
  }
  // These sums are of the plain keys, without what leaders add.
  std::ranges::stable_sort(groups, std::greater(), [](auto& group) { return group.first; });
  UnitCards unit(groupCount * positionCount);
  for (size_t i = 0; i < groups.size(); ++i) {
    auto& members = groups[i].second;
    std::ranges::sort(
      members, std::greater(), [&](size_t card) { return std::pair(std::ranges::count(leaders, card), candidates[card].key); });
    for (size_t k = 0; k < members.size(); ++k) unit[i * positionCount + k] = candidates[members[k]].card;
  }
  return unit;
}

UnitCards StrongestFirst(const UnitCards& owned, const Key& key) {
  std::vector<std::pair<int64_t, size_t>> order;
  // Negated, so that the ascending sort puts the strongest first and equal ones stay in the order
  // they are owned. Cards without a table row are left out, which GetUnit relies on.
  for (size_t i = 0; i < owned.size(); ++i)
    if (owned[i] && owned[i]->CardMaster()) order.emplace_back(-key(*owned[i]), i);
  std::ranges::sort(order);
  UnitCards sorted;
  for (auto& [strength, place] : order) sorted.push_back(owned[place]);
  return sorted;
}

UnitCards GetUnit(const UnitCards& owned, const Key& key, bool isLive) {
  constexpr size_t groups = 3, places = groups * UnitFigures::GroupSize;
  UnitCards unit;
  // As the strongest come first, each face is represented by its best card.
  std::set<int32_t> faces;
  for (auto& card : StrongestFirst(owned, key))
    if (unit.size() < places && faces.insert(card->CardMaster()->FacialImageId).second) unit.push_back(card);
  if (isLive) return SortForLive(unit, key, groups, UnitFigures::GroupSize);
  unit.resize(places);
  return unit;
}

}
