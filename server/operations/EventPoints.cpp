// The points of an event: who brings more of them, and what they bring.
#include "cards/CardMaster.h"
#include "events/core/track/PointRewards.h"
#include "server/EventLives.h"
#include "server/Events.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// For the kinds of events that have no table of their own.
struct EventPrize {
  RECORD(EventPrize, Engine::NoBase)
  FIELD(border, int64_t) = 0;
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  RECORD_END
};

// The rewards of the event's type come first; the shared table serves only when there are none.
// The order by rising border matters, because PointsOf stops at the first prize above the total.
static std::vector<EventRewardNetworkModel> PrizesOf(const Event& event) {
  std::vector<EventRewardNetworkModel> list;
  auto add = [&](int64_t border, int64_t type, int64_t id, int64_t count) {
    auto& prize = list.emplace_back();
    prize.border = border;
    prize.rewardType = type;
    prize.rewardId = id;
    prize.rewardNum = count;
  };
  for (auto& reward : EventPointRewardMaster::GetAllRewards(event.type))
    add(reward.Border, static_cast<int64_t>(reward.RewardData.Type), reward.RewardData.Id, reward.RewardData.Num);
  if (list.empty())
    for (auto& prize : TableOf<EventPrize>()) add(prize.border, static_cast<int64_t>(prize.type), prize.id, prize.count);
  std::ranges::sort(list, {}, &EventRewardNetworkModel::border);
  return list;
}

// Returns the prizes on the way there.
static std::vector<EventRewardNetworkModel> AddPoints(Call& call, const Event& event, EventProgress& progress, int64_t points) {
  int64_t before = std::exchange(progress.points, progress.points + points);
  call.State<Deeds>().eventPoints += points;
  call.State<Deeds>().pointsOf[static_cast<int32_t>(event.type)] += points;
  auto reached = PrizesOf(event);
  // Keeps the borders above the old total and up to the new one, so that no prize comes twice:
  // going from 900 to 1100 reaches 1000 and 1100, while 900 was reached before.
  std::erase_if(reached, [&](auto& prize) { return prize.border <= before || prize.border > progress.points; });
  return reached;
}

static std::string PrizeMessage(const Event& event) { return fmt::format("「{}」のポイント報酬です。", event.name); }

// Does nothing for events without an owed function. What that function returns for the round is
// added like other points, and the prizes reached on the way are sent as presents.
void GiveOwedPoints(Call& call, const Event& event, EventProgress& last) {
  if (auto& owed = EventDetails::Of(event).owed)
    for (auto& prize : AddPoints(call, event, last, owed(call, last.nth)))
      SendPresent(call, static_cast<RewardType>(prize.rewardType), prize.rewardId, prize.rewardNum, PrizeMessage(event));
}

static EventPointInfoNetworkModel PointsOf(Call& call, const Event& event) {
  EventPointInfoNetworkModel points{.total = CatchUp(call, event).points};
  for (auto& prize : PrizesOf(event))
    if (prize.border > points.total) {
      // Stays unset once the total has reached the last border.
      points.nextReward = prize;
      break;
    }
  return points;
}

static constexpr int32_t idols = 12;

// Before her special lesson or after it, at the agency or in a dormitory.
static bool OwnsEitherSide(Call& call, int64_t cardId) {
  auto other = EvolutionMaster::GetAnotherSurfaceCardId(cardId);
  auto isAmong = [&](auto& cards) {
    return std::ranges::any_of(cards, [&](auto& card) { return card.cardId == cardId || card.cardId == other; });
  };
  return isAmong(call.State<Cards>().owned) ||
    std::ranges::any_of(call.State<Dormitories>().list, [&](auto& room) { return isAmong(room.cards); });
}

// The rarer her card, the more points it brings.
static bool HasPointBonus(const Event& event) { return event.songs != ChartCategory::None || event.type == OpenEventType::Dmgrace; }
static EventBonusNetworkModel PointBonusOf(Call& call, const Event& event) {
  EventBonusNetworkModel bonus{.max = 50};
  // Counts from zero, hence the 1 taken off: the gala's first idol is then the very one that
  // StarOfGala names. For other events the start moves on by one with nth, and the event's id
  // shifts it between events.
  int32_t first = event.type == OpenEventType::Galalive ? StarOfGala(call) - 1 : RoundAt(event, call.Now()).nth + event.Id();
  for (auto [number, effect] : {std::pair(5, 20), {4, 10}, {3, 5}})
    for (int32_t i = 0; i < 3; ++i) {
      // Steps of four pick three different idols out of twelve, and the card id is the idol times
      // 100 plus the number. With first at 7 the idols are 8, 12 and 4, so the first pass looks
      // for cards 805, 1205 and 405.
      int32_t id = ((first + i * 4) % idols + 1) * 100 + number;
      bool has = OwnsEitherSide(call, id);
      if (CardMaster::GetByPK(id)) bonus.buffers.push_back({.cardId = id, .effect = effect, .has = has});
      // Owning all nine would make 3 * 20 + 3 * 10 + 3 * 5 = 105, but the total stops at 50.
      if (has) bonus.total = std::min(bonus.total + effect, bonus.max);
    }
  return bonus;
}

StatusBonusNetworkModel StatusBonusAt(int64_t now) {
  StatusBonusNetworkModel bonus{.character = CharacterStatusBonusInfoNetworkModel{.atk = 20, .hp = 10}};
  int32_t nth = RoundAt(EventOf(OpenEventType::Raid), now).nth;        // which all events with battles share
  for (int32_t i = 0; i < 3; ++i) {
    // Round 3 gives idols 4, 8 and 12, round 4 gives 9, 1 and 5. Neighbouring rounds share no
    // idol, and the same three return after four rounds.
    int32_t id = (nth * 5 + i * 4) % idols + 1;
    bonus.character->idList.push_back(id);
    // The loop below adds the other sides of these cards to the same map, which is why it walks
    // over a copy of the entries.
    bonus.card[id * 100 + 5] = {.atk = 30, .hp = 15};
  }
  // No lesson makes her weaker.
  for (auto [cardId, raised] : std::vector(bonus.card.begin(), bonus.card.end()))
    if (auto other = EvolutionMaster::GetAnotherSurfaceCardId(cardId)) bonus.card[static_cast<int32_t>(*other)] = raised;
  for (auto [rarity, atk] : {std::pair(Rarity::Gold, 5.f), {Rarity::GoldPlus, 7.5f}, {Rarity::Platinum, 10.f}, {Rarity::PlatinumS, 10.f},
         {Rarity::Birthday, 10.f}, {Rarity::BirthdayS, 10.f}})
    for (bool isStar : {false, true}) bonus.rarity.push_back({.rarityId = static_cast<int32_t>(rarity), .star = isStar, .atk = atk});
  return bonus;
}

EventInfo InfoOf(Call& call, const Event& event) {
  auto round = RoundAt(event, call.Now());
  auto& progress = CatchUp(call, event);
  EventInfo info{.eventId = event.Id(),
    .eventType = event.Id(),
    .eventName = event.name,
    .nth = round.nth,
    .imgPath = fmt::format("event_logo_{:03}.png", event.Id())};
  if (event.stamina)
    info.cpInfo = EventCpNetworkModel{
      .current = progress.stamina, .max = event.stamina, .recoveryTime = progress.staminaTime, .interval = staminaInterval};
  info.eventPointInfo = PointsOf(call, event);
  if (HasPointBonus(event)) info.buffInfo = PointBonusOf(call, event);
  info.boostItemLimit = 1;
  info.endTime = round.end;
  return info;
}

std::vector<RewardItem> GivePoints(Call& call, const Event& event, EventGain gain, EventInfo& info, Acquisition& gains) {
  auto& progress = CatchUp(call, event);
  // A bonus that comes with the gain is used even when it is zero; only without one do the
  // player's cards decide.
  int64_t bonus = gain.bonus ? *gain.bonus : HasPointBonus(event) ? PointBonusOf(call, event).total : 0;
  auto share = [&](int64_t rate) {
    // The division rounds down: 333 points at 35 percent bring 116. A rate of zero gives no entry
    // at all instead of one with zero points.
    return rate > 0 ? std::optional(BonusPointInfo{.rate = rate, .point = gain.basic * rate / 100}) : std::nullopt;
  };
  // One boost is worth 100 percent, and both shares are taken from the basic points, not from each
  // other: 1000 with a bonus of 30 and one boost makes 1000 + 300 + 1000 = 2300.
  auto buff = share(bonus), boost = share(gain.boosts * 100);
  int64_t points = gain.basic + (buff ? buff->point : 0) + (boost ? boost->point : 0);
  call.State<Deeds>().livesTogether += event.type == OpenEventType::CoopLive;
  progress.pointsAt = call.Now();
  if (event.type != OpenEventType::Raid) progress.purse += points;  // the raid's box asks for points of another kind
  std::vector<RewardItem> reached;
  for (auto& prize : AddPoints(call, event, progress, points)) {
    auto type = static_cast<RewardType>(prize.rewardType);
    if (gain.isTold) GiveOrSend(call, type, prize.rewardId, prize.rewardNum, gains, PrizeMessage(event));
    else SendPresent(call, type, prize.rewardId, prize.rewardNum, PrizeMessage(event));
    reached.push_back(prize);
  }
  // Has to come after AddPoints, to show the new total and the next prize. It replaces the whole
  // object, so the fields below can only be filled in afterwards.
  info.eventPointInfo = PointsOf(call, event);
  info.eventPointInfo->earned = info.eventPointInfo->myEarned = points;
  info.eventPointInfo->basic = gain.basic;
  info.eventPointInfo->buff = buff;
  info.eventPointInfo->boost = boost;
  return reached;
}

OPERATION(ResEventRewardNormal) {
  auto& event = AskedFor(call, asked.eventId);
  auto& list = answer.eventRewardList.emplace().eventRewardItemList;
  // Any type but 0 is answered with a single prize of coins for a boss. It counts as still to be
  // won if the event has no hasBeaten function or that function denies it.
  if (asked.eventRewardType != 0) {
    auto& reward = list.emplace_back();
    reward.rewardType = static_cast<int64_t>(RewardType::ZenithCoin);
    reward.rewardNum = rareBossCoins;
    reward.achieveLine = reward.max = 1;
    auto& hasBeaten = EventDetails::Of(event).hasBeaten;
    reward.remnant = !hasBeaten || !hasBeaten(call, asked.bossId.value_or(0));
    return;
  }
  for (auto& prize : PrizesOf(event)) {
    auto& reward = list.emplace_back();
    Engine::CopyFields(reward, prize);
    reward.achieveLine = prize.border;
    reward.max = 1;
    // Agrees with AddPoints: a border equal to the total is already reached, so nothing of that
    // prize remains.
    reward.remnant = prize.border > CatchUp(call, event).points;
  }
}

}
