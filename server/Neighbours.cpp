// When the computer's players play, and with whom.
#include "People.h"
#include "Calendar.h"
#include "WorldTable.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "cards/Sparkle.h"
#include "player/HonorMaster.h"
#include <algorithm>
#include <fmt/chrono.h>

namespace Server {

using namespace NetworkModel;

// The list is read once and kept for good, so pointers into it stay valid. Ids follow the place in
// the list, from 9000001 on. A new person belongs at the end: one put in between would shift the
// ids after it, and friendships are kept by id.
const std::vector<Neighbour>& Neighbours() {
  static const auto all = [] {
    auto people = TableOf<Neighbour>();
    for (int64_t id = 9'000'001; auto& person : people) person.id = id++;
    return people;
  }();
  return all;
}

const Neighbour* FindNeighbour(int64_t userId) {
  auto found = std::ranges::find(Neighbours(), userId, &Neighbour::id);
  return found == Neighbours().end() ? nullptr : &*found;
}

std::string DateText(int64_t time) { return fmt::format("{:%Y/%m/%d %H:%M}", fmt::gmtime(time + Engine::Time::LocalOffsetSeconds(time))); }

// Fast at first, and never quite at the top.
Neighbour Neighbour::At(int64_t now) const {
  using namespace std::chrono;
  // She gains days / (days + 730) of the way to 120. From level 20, 73 days add 100 * 73 / 803 =
  // 9, and 730 days add half the way, 50. Whoever begins at 120 or above stays there.
  constexpr int64_t top = 120, halfWay = 730;
  auto days = std::max<int64_t>((DateOf(now) - sys_days(2026y / December / 1)).count(), 0);
  auto grown = *this;
  grown.level += static_cast<int32_t>(std::max<int64_t>(top - level, 0) * days / (days + halfWay));
  return grown;
}

// ---- when they play

uint32_t Neighbour::Whim(int64_t about) const { return static_cast<uint32_t>(about * 31 + id) * 2654435761u >> 8; }

// Everybody has her hours, and is never quite on time.
std::vector<int64_t> Neighbour::VisitsOn(int64_t day) const {
  std::vector<int64_t> visits;
  // With everyDays 2 she comes when day + id is even, so people next to each other in the list
  // take turns. It must not be 0.
  if ((day + id) % everyDays) return visits;
  for (int32_t hour : hours) {
    // Hours count from four: 4 becomes 0, 23 becomes 19 and 3 becomes 23. The delay stays below 50
    // minutes, so a visit never leaves its day, and the visits keep the order of `hours`, on which
    // LastVisit and NextVisit rely.
    auto begin = StartOfDay(day) + (hour + 20) % 24 * 3600;
    visits.push_back(begin + Whim(begin) % 3000);
  }
  return visits;
}

int64_t Neighbour::LastVisit(int64_t now) const {
  // The quarter hour that has begun counts as her visit. It is at most 899 seconds old, less than
  // the stay in AnswersAt, so she answers at once.
  if (hours.empty()) return now - now % alwaysThere;
  for (auto day = DayOf(now);; --day)
    for (auto visit : VisitsOn(day) | std::views::reverse)
      if (visit <= now) return visit;
}

int64_t Neighbour::NextVisit(int64_t now) const {
  if (hours.empty()) return now - now % alwaysThere + alwaysThere;
  for (auto day = DayOf(now);; ++day)
    for (auto visit : VisitsOn(day))
      if (visit > now) return visit;
}

int64_t Neighbour::AnswersAt(int64_t asked) const {
  static constexpr int64_t stay = 1800;
  bool isThere = asked - LastVisit(asked) < stay;
  return (isThere ? asked : NextVisit(asked)) + 8 + Whim(asked) % 20;
}

// ---- with whom

static constexpr int32_t skilled = 40, expert = 70;

// She has every sparkle, and her highest level.
static void Perfect(UserCardNetworkModel& card, const CardMaster& row) {
  card.level = row.BreakMaxLevel;
  for (auto& [gauge, sparkle] : ovo::Idol::IdolSparkleModel(row.Rarity(), {}).SparkleLevelModelMap) {
    auto place = static_cast<size_t>(gauge);
    card.sparkleExpList.resize(std::max(card.sparkleExpList.size(), place));
    card.sparkleExpList[place - 1] = sparkle->MaxAccumulateSparkleExp;
  }
}

std::vector<UserCardNetworkModel> Neighbour::Cards(int64_t now) const {
  auto reached = At(now).level;
  auto known = CardMaster::FindAll(
    [](auto& card) { return card.CharacterId > 0 && card.CardId != CardMaster::ZeroProfileCardID && card.MaxAttack > 0; });
  auto place = [&](const CardMaster* card) {
    bool leads = card->CharacterId == idol;
    // False sorts before true, so the cards of her favourite come first. Their key leaves out the
    // day, which keeps the leader from changing overnight; the others are shuffled anew.
    return std::pair(!leads, static_cast<uint32_t>(card->CardId + id * 31 + (leads ? 0 : DayOf(now) * 7)) * 2654435761u);
  };
  std::ranges::sort(known, {}, place);
  std::vector<UserCardNetworkModel> cards;
  std::vector<int64_t> idols;
  for (auto* card : known) {                    // nobody stands on a stage twice
    if (std::ranges::find(idols, card->CharacterId) != idols.end()) continue;
    idols.push_back(card->CharacterId);
    auto& mine = cards.emplace_back();
    // Ten times her id plus 1 to 9, such as 90000011 for the first card of 9000001, so no two
    // neighbours share a number.
    mine.userCardId = id * 10 + std::ssize(cards);
    mine.cardId = card->CardId;
    mine.level = std::clamp<int64_t>(reached, 1, card->MaxLevel);
    // This replaces the clamped level, and has to come before the search for exp, which must match
    // the final level.
    if (card->CharacterId == idol && reached >= expert) Perfect(mine, *card);
    for (auto* row : ovo::CardStatusUtility::GetCardLevelMasters(card->CardId))
      if (row->Level == mine.level) mine.exp = row->AccumulateExp;
    if (cards.size() == 9) break;
  }
  return cards;
}

// Whoever has played for long has brought out what her cards can do, and made a star of her favourite.
PotentialNetworkModel Neighbour::PotentialOf(const UserCardNetworkModel& card) const {
  PotentialNetworkModel potential{.cardGroupId = ovo::CardUtility::GetGroupIdByCardId(card.cardId)};
  if (level < skilled) return potential;
  for (auto content : CardPotentialContentMaster::GetByCardId(card.cardId)) {
    auto gauge = CardPotentialGaugeMaster::GetByPK(content->GaugeId);
    bool isStar = content->GaugeType() == PotentialGaugeType::StarRarity;
    // At level 55 she has filled the gauges that the card's level reaches, but no star ones. From
    // 70 on those are filled too, on cards of her favourite alone.
    if (!gauge || gauge->NecessaryLevel > card.level ||
      (isStar && (level < expert || CardMaster::GetByPK(card.cardId)->CharacterId != idol)))
      continue;
    potential.potentialList.push_back({.gaugeId = gauge->GaugeId, .potential = gauge->NecessaryPoint});
  }
  return potential;
}

void Neighbour::Introduce(PlayerProfileNetworkModelBase& profile, int64_t now) const {
  profile.userId = id;
  profile.userName = name;
  auto grown = At(now);
  profile.level = grown.level;
  profile.currentFriendNum = grown.FriendCount();
  profile.maxFriendNum = grown.MaxFriends();
  for (int32_t honor : honors)
    if (HonorMaster::GetByPK(honor)) profile.honorInfoList.emplace_back().honorId = honor;
  // Asked of the entry in the list, because Cards calls At itself and would let `grown` grow
  // twice. PotentialOf does not, so it needs `grown`.
  if (auto cards = Cards(now); !cards.empty()) {
    profile.profileCardId = cards[0].cardId;
    profile.userCardPotential = {grown.PotentialOf(cards[0])};
  }
}

}
