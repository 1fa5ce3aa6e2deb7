/*
 * Shares ornaments out greedily. PoolOf gathers those the idols wear and the free ones, Ranked
 * orders them by the best they could give, and AttachAll hands them out from the front. One with
 * bonus characters is first offered to these; if none has room, it queues again at its plain
 * value. Whatever is worn but finds no place comes off at the end.
 */
#include "AttachAll.h"
#include <algorithm>
#include <deque>

namespace Ornament {

// An ornament that waits for its idol. Nobody among them whom it suits: it counts like any other.
struct Candidate {
  View ornament;
  const AuraOrnamentMaster* master;
  bool isForSomebody;

  static int ValueOf(OrnamentSortType type, int atk, int hp) {
    return type == OrnamentSortType::Atk ? atk : type == OrnamentSortType::Hp ? hp : atk + hp;
  }
  int Value(OrnamentSortType type) const { return ValueOf(type, master->Atk, master->Hp); }
  // Ranks as if the right idol wore it: with Atk 10 and BonusAtk 15 the value by Atk is 10, the
  // best 15.
  int Best(OrnamentSortType type) const { return std::max(Value(type), ValueOf(type, master->BonusAtk, master->BonusHp)); }
  // For Atk or Hp either value is enough, so an ornament with Hp alone may still fill a slot when
  // sorting by Atk.
  bool Helps(OrnamentSortType type) const {
    return type == OrnamentSortType::Balance ? Value(type) > 0 : master->Atk > 0 || master->Hp > 0;
  }
};

static std::vector<View> PoolOf(const std::vector<OrnamentSlots>& idols) {
  std::vector<View> pool;
  auto add = [&](int64_t characterId) {
    std::ranges::copy(OrnamentRepository::Instance().GetByCharacterId(characterId), std::back_inserter(pool));
  };
  for (auto& idol : idols) add(idol.CharacterId);
  // Free ornaments are filed under 0.
  add(0);
  return pool;
}

bool HasAttachable(const std::vector<OrnamentSlots>& idols) { return !PoolOf(idols).empty(); }

static std::deque<Candidate> Ranked(OrnamentSortType type, const std::vector<View>& pool) {
  std::deque<Candidate> ranked;
  for (auto& ornament : pool)
    if (auto master = ornament->Master()) ranked.push_back({ornament, master, !master->BonusCharacterIds.empty()});
  auto second = type == OrnamentSortType::Atk ? OrnamentSortType::Hp : OrnamentSortType::Atk;
  // Negated for descending order. The ids settle ties, so equal ornaments come out in the same
  // order each time.
  std::ranges::sort(ranked, {},
    [=](auto& one) { return std::tuple(-one.Best(type), -one.Best(second), one.ornament->OrnamentId, one.ornament->UserOrnamentId); });
  return ranked;
}

std::vector<View> AttachAll(OrnamentSortType type, std::vector<OrnamentSlots> idols) {
  auto pool = PoolOf(idols);
  auto ranked = Ranked(type, pool);
  // Has to precede `filled`, which runs parallel to `idols` by index.
  std::erase_if(idols, [](auto& idol) { return idol.Slot <= 0; });
  std::vector<int64_t> filled(idols.size());
  std::vector<View> places;
  // The first idol with room whom `fits` accepts gets it.
  auto give = [&](const Candidate& one, auto fits) {
    for (size_t i = 0; i < idols.size(); ++i)
      if (filled[i] < idols[i].Slot && fits(idols[i].CharacterId)) {
        // Slots count from 0, and a place is taken by the same step.
        places.push_back(Placed(*one.ornament, idols[i].CharacterId, filled[i]++));
        return true;
      }
    return false;
  };
  while (!ranked.empty()) {
    auto one = ranked.front();
    ranked.pop_front();
    if (!one.isForSomebody) {
      if (one.Helps(type)) give(one, [](int64_t) { return true; });
    } else if (!give(one, [&](int64_t id) { return std::ranges::count(one.master->BonusCharacterIds, id) > 0; })) {
      one.isForSomebody = false;
      // Goes in front of the first plain ornament with less value: the one worth 15 for its idol
      // returns as 10, behind a plain 12 and before a plain 8. Without its mark it can't come back
      // again, so the loop ends.
      auto weaker = std::ranges::find_if(ranked, [&](auto& other) { return !other.isForSomebody && other.Value(type) < one.Value(type); });
      ranked.insert(weaker, one);
    }
  }
  // Free ornaments left over need no entry, since nothing changes for them.
  for (auto& ornament : pool)
    if (ornament->CharacterId && !std::ranges::count(places, ornament->UserOrnamentId, [](auto& place) { return place->UserOrnamentId; }))
      places.push_back(Detached(*ornament));
  return places;
}

}
