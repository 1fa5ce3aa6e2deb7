// What all events have in common: their rounds, and how far the player has come in each.
#include "server/Events.h"
#include "events/core/EventDataStore.h"
#include "foundation/text/MessageManager.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "server/EventRankings.h"
#include "server/WorldTable.h"
#include "storage/SystemConfigMaster.h"
#include <fmt/format.h>
#include <map>

namespace Server {

using namespace NetworkModel;

// Derives the round of an event from the clock alone and brings a player's stored progress in line
// with it when somebody asks. CatchUp is the centre: it moves the progress to the present round,
// pays for earlier ones, lets stamina grow back and returns the stored progress itself, so changes
// made through it last. Whatever spends or refills stamina or points goes through it first. What a
// single kind of event adds is registered with EventDetails and looked up by type.
static constexpr int64_t week = 7 * 86400, firstRound = 1'735'916'400;     // 2025-01-04 in Japan, a Saturday

const Event& FindEvent(int64_t eventId) {
  if (eventId == 0) eventId = static_cast<int64_t>(OpenEventType::CoopLive);
  for (auto& event : TableOf<Event>())
    if (event.Id() == eventId) return event;
  throw Refusal{EventIsNotHeld};
}

EventRound RoundAt(const Event& event, int64_t now) {
  // Rounds last two weeks, shifted by the event's own week. With event.week 1 and a moment three
  // and a half weeks after firstRound, first lies at week 1, number is 1, and this is the second
  // round: start at week 3, next at week 5. A time before the first round counts as round 1,
  // because max keeps number from falling below 0.
  int64_t first = firstRound + event.week * week, number = std::max<int64_t>((now - first) / (2 * week), 0);
  int64_t start = first + number * 2 * week, next = start + 2 * week;
  return {static_cast<int32_t>(number) + 1, start, next - 86400, next};
}

void NeedOpen(const Call& call, const Event& event) {
  if (!IsOver(event, call.Now())) return;
  Refusal isOver{EventIsOver};
  isOver.toScene = fmt::format("{},{}", NameOf(OpenEventTypeExtension::GetEventTopScene(event.type)), event.Id());
  throw isOver;
}

OpenEventType EventAround(Call& call) {
  auto shown = call.State<Events>().shown;
  return shown && !IsOver(FindEvent(shown), call.Now()) ? static_cast<OpenEventType>(shown) : OpenEventType::None;
}

// What the kinds add.
static std::map<OpenEventType, EventDetails::Parts>& Details() {
  // Built at first use, so an EventDetails constructed during static initialization finds the map
  // ready, in whatever order the files are initialized.
  static std::map<OpenEventType, EventDetails::Parts> all;
  return all;
}
EventDetails::EventDetails(OpenEventType type, Parts parts) { Details()[type] = std::move(parts); }
// For a kind that registered nothing, operator[] makes empty Parts; callers therefore test a part
// before they call it.
const EventDetails::Parts& EventDetails::Of(const Event& event) { return Details()[event.type]; }

static void Begin(Call& call, const Event& event, EventProgress& progress) {
  progress.stamina = event.stamina;
  if (auto last = FindRound(progress, progress.nth - 1)) {
    progress.lastVote = last->vote;
    progress.lastStar = last->star;
  }
  int64_t title = 10300 + event.Id();
  if (HonorMaster::GetByPK(title) && !std::ranges::count(call.State<Items>().honors, title, &HonorInfoNetworkModel::honorId))
    progress.titleInBox = title;
}

static void PayForRoundsBefore(Call& call, const Event& event, EventProgress& progress) {
  for (auto& last : progress.before) {
    // Marked as paid before paying, so a round is paid once. A round with a later number than the
    // present one is skipped without the mark and can still be paid later.
    if (last.nth > progress.nth || std::exchange(last.isRewarded, true)) continue;
    GiveOwedPoints(call, event, last);
    RewardPlaces(call, event, last);
  }
}

static void RecoverStamina(const Event& event, EventProgress& progress, int64_t now) {
  // At the full amount or above, the clock is held at now, so recovery counts from the moment when
  // stamina is next spent.
  if (progress.stamina >= event.stamina || progress.staminaTime > now) progress.staminaTime = now;
  else {
    // staminaTime moves on by whole intervals and keeps the rest: after two and a half intervals,
    // 1 of 5 becomes 3, and half an interval already counts towards the next.
    int64_t back = std::min((now - progress.staminaTime) / staminaInterval, event.stamina - progress.stamina);
    progress.stamina += back;
    progress.staminaTime += back * staminaInterval;
  }
}

EventProgress& CatchUp(Call& call, const Event& event) {
  auto& progress = call.State<Events>().progress[event.Id()];
  if (int32_t nth = RoundAt(event, call.Now()).nth; progress.nth != nth) {
    if (GoToRound(progress, nth)) Begin(call, event, progress);
    progress.isRewarded = false;
    PayForRoundsBefore(call, event, progress);
  }
  RecoverStamina(event, progress, call.Now());
  return progress;
}

// The latest comes last.
void EndRounds(Call& call) {
  // Sorted by the week in which the stored round began, before CatchUp changes the numbers: round
  // 2 with week 1 gives 5 and precedes round 3 with week 0, which gives 6. Events without progress
  // are left out, so none is created for them.
  std::multimap<int64_t, const Event*> rounds;
  for (auto& event : TableOf<Event>())
    if (auto known = call.State<Events>().progress.find(event.Id()); known != call.State<Events>().progress.end())
      rounds.emplace(2 * known->second.nth + event.week, &event);
  for (auto& [week, event] : rounds) CatchUp(call, *event);
}

void NeedStamina(Call& call, const Event& event, int64_t count) {
  // A negative count is refused like one that is too high, since subtracting it in PayStamina
  // would add stamina.
  if (count >= 0 && CatchUp(call, event).stamina >= count) return;
  throw Refusal{NotEnoughEventCp, MessageManager::GetRawMessage(OpenEventTypeExtension::GetEventCpName(event.type))};
}
void PayStamina(Call& call, const Event& event, int64_t count) {
  NeedStamina(call, event, count);
  CatchUp(call, event).stamina -= count;
}

void PayPoints(Call& call, const Event& event, int64_t count) {
  auto& progress = CatchUp(call, event);
  if (count < 0 || progress.purse < count) throw Refusal{NotEnoughPoints};
  progress.purse -= count;
}

void RefillStamina(Call& call, const Event& event, ItemEffectType effect, const ReqUseItem& asked, ResLiveItemBase& answer) {
  NeedOpen(call, event);
  auto id = asked.itemId, count = asked.itemNum;
  auto item = ItemMaster::GetByPK(id);
  if (!item || item->ItemCategory != static_cast<int32_t>(ItemCategory::EventItem) || item->EffectType != static_cast<int32_t>(effect) ||
    count <= 0)
    throw Refusal{ItemHasNoUseHere};
  Pay(call, RewardType::Item, id, count);
  auto& progress = CatchUp(call, event);
  // A percentage is taken of the event's full stamina, rounded down: 50 percent of 5 is 2. The sum
  // is then cut off at the configured overflow limit or the full amount, whichever is higher; what
  // goes beyond is lost.
  int64_t one = item->EffectKind == static_cast<int32_t>(ItemEffectKind::Percentage) ? event.stamina * item->Effect / 100 : item->Effect;
  progress.stamina =
    std::min<int64_t>(progress.stamina + one * count, std::max<int64_t>(GetValue(ConfigEvent::MaxOverflowEventCp), event.stamina));
  answer.eventInfo = InfoOf(call, event);
  answer.userItem = UserItem{.itemId = id, .itemNum = call.State<Items>().Count(id)};
}

const Event& AskedFor(Call& call, int64_t eventId) { return FindEvent(eventId ? eventId : call.State<Events>().shown); }

std::vector<EventBannerInfoNetworkModel> EventBanners(int64_t now) {
  std::vector<EventBannerInfoNetworkModel> banners;
  for (auto& event : TableOf<Event>())
    banners.push_back({.eventId = event.Id(),
      .eventType = event.Id(),
      .eventImgPath = fmt::format("home_banner_event_{:03}.jpg", event.Id()),
      .endTime = RoundAt(event, now).end});
  // Running events move to the front, and the table's order stays within both groups.
  std::ranges::stable_partition(banners, [=](auto& banner) { return now < banner.endTime; });
  return banners;
}

}
