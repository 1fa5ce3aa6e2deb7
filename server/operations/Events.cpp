// What all events have in common: their top, rewards, rankings, and the box from which points buy rewards.
#include "server/Events.h"
#include "cards/CardMaster.h"
#include "events/core/EventDataStore.h"
#include "events/core/track/PointRewards.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "live/stage/Chart.h"
#include "live/stage/LiveRecord.h"
#include "net/messages/EventBox.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "presents/MissionMaster.h"
#include "server/EventLives.h"
#include "server/Gachas.h"
#include "server/HelpPlan.h"
#include "server/Luck.h"
#include "server/Missions.h"
#include "server/Pages.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Rooms.h"
#include "server/Songs.h"
#include "server/WorldTable.h"
#include "storage/SystemConfigMaster.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

static constexpr int64_t week = 7 * 86400, firstRound = 1'735'916'400;     // 2025-01-04 in Japan, a Saturday
static constexpr int64_t staminaInterval = 1800;

// For the kinds of events that have no table of their own.
struct EventPrize {
  RECORD(EventPrize, Engine::NoBase)
  FIELD(border, int64_t) = 0;
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  RECORD_END
};

struct EventBox {
  RECORD(EventBox, Engine::NoBase)
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  FIELD(stock, int32_t) = 0;
  RECORD_END
};

const Event& FindEvent(int64_t eventId) {
  if (eventId == 0) eventId = static_cast<int64_t>(OpenEventType::CoopLive);
  for (auto& event : TableOf<Event>())
    if (event.Id() == eventId) return event;
  throw Refusal{EventIsNotHeld};
}

EventRound RoundAt(const Event& event, int64_t now) {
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

// ---- the others

// They gather points as the round goes on; their records stand from the beginning.
static int64_t ScoreOf(const Neighbour& other, const Event& event, Ranking ranking, int32_t nth, double gone, int64_t target = 0) {
  static const std::map<Ranking, double> best{
    {Ranking::Points, 45'000}, {Ranking::Voltage, 3'000}, {Ranking::Rating, 16}, {Ranking::Damage, 400'000}};
  auto mood = (other.id * 7919 + nth * 104'729 + event.Id() * 31 + target * 53) % 100;  // some play this event more than that
  if (ranking == Ranking::HighScore) return other.Attack() * (18 + mood / 20);
  auto found = best.find(ranking);
  if (found == best.end()) return 0;
  double scale = ranking == Ranking::Points ? gone : ranking == Ranking::Rating ? RatingNumber::Magnification() : 1;
  return static_cast<int64_t>(found->second * scale * static_cast<double>(other.level + mood) / 200);
}

struct EventPlace {
  RECORD(EventPlace, Engine::NoBase)
  FIELD(top, int64_t) = 0;
  FIELD(bottom, int64_t) = 0;
  FIELD(coins, int64_t) = 0;
  FIELD(tickets, int64_t) = 0;
  RECORD_END
};

// Records bring less than points do.
static std::vector<RewardItem> RewardsOf(const EventPlace& place, Ranking ranking) {
  std::vector<RewardItem> rewards;
  auto add = [&](RewardType type, int64_t id, int64_t count) {
    if (count) rewards.push_back({.rewardType = static_cast<int64_t>(type), .rewardId = id, .rewardNum = count});
  };
  bool isForPoints = ranking == Ranking::Points;
  add(RewardType::ZenithCoin, 0, isForPoints ? place.coins : place.coins / 10);
  add(RewardType::Item, static_cast<int64_t>(ItemID::StarTicketP), isForPoints ? place.tickets : 0);
  return rewards;
}

// Three songs of each round have a ranking; medleys have one together.
static std::vector<int64_t> RankedSongs(const Event& event, int32_t nth) {
  if (event.type == OpenEventType::Medlive) return {0};
  auto& all = LiveMusicMaster::Load();
  std::vector<int64_t> songs;
  for (size_t i = 0; i < std::min<size_t>(all.size(), 3); ++i)
    songs.push_back(all[(static_cast<size_t>(nth) * 3 + i) % all.size()].MusicId);
  return songs;
}

// Who is among the best ten of an event bears its title, which tells the place.
static HonorInfoNetworkModel TitleFor(const Event& event, Ranking ranking, int64_t place) {
  int64_t id = 10200 + event.Id();
  return {.honorId = ranking == Ranking::Points && place <= 10 && HonorMaster::GetByPK(id) ? id : 0, .rank = place};
}
static void Bestow(Call& call, const HonorInfoNetworkModel& title) {
  if (!title.honorId) return;
  auto& held = call.State<Items>().honors;
  auto same = std::ranges::find(held, title.honorId, &HonorInfoNetworkModel::honorId);
  if (same == held.end()) held.push_back(title);
  else same->rank = std::min(same->rank, title.rank);
}

static std::string NameOf(Ranking ranking, int64_t song) {
  if (ranking == Ranking::Points) return "累計ポイント";
  if (ranking == Ranking::Voltage) return "ボルテージ";
  if (ranking == Ranking::Rating) return "レート";
  if (ranking == Ranking::Damage) return "ダメージ";
  auto music = song ? LiveMusicMaster::GetByPK(song) : nullptr;
  return music ? fmt::format("「{}」", music->MusicName) : "ハイスコア";
}

// All that the places of one event bring comes together, and is told at home.
static void RewardPlaces(Call& call, const Event& event, const EventProgress& last) {
  std::string places;
  std::map<Ranking, int64_t> best;
  std::vector<RewardItem> rewards;
  auto reward = [&](Ranking ranking, int64_t result, int64_t song = 0) {
    if (result == 0) return;
    auto place =
      1 + std::ranges::count_if(Neighbours(), [&](auto& other) { return ScoreOf(other, event, ranking, last.nth, 1, song) > result; });
    auto& rewarded = TableOf<EventPlace>();
    auto found = std::ranges::find_if(rewarded, [=](auto& places) { return place <= places.bottom; });
    if (found == rewarded.end()) return;
    places += fmt::format("{}{} {}位", places.empty() ? "" : "、", NameOf(ranking, song), place);
    if (auto& kept = best[ranking]; !kept || place < kept) kept = place;
    for (auto& item : RewardsOf(*found, ranking)) {
      auto same =
        std::ranges::find_if(rewards, [&](auto& known) { return known.rewardType == item.rewardType && known.rewardId == item.rewardId; });
      if (same == rewards.end()) rewards.push_back(item);
      else same->rewardNum += item.rewardNum;
    }
    Bestow(call, TitleFor(event, ranking, place));
  };
  reward(Ranking::Points, last.points);
  auto ranked = RankedSongs(event, last.nth);
  for (auto& [target, record] : last.records) {
    bool counts = event.records == Ranking::HighScore ? std::ranges::count(ranked, target) > 0
      : event.records == Ranking::Damage              ? target > 0
                                                      : target == 0;
    if (counts) reward(event.records, record.best, target);
  }
  if (places.empty()) return;
  for (auto& item : rewards)
    SendPresent(call, static_cast<RewardType>(item.rewardType), item.rewardId, item.rewardNum,
      fmt::format("第{}回「{}」の順位の報酬です。{}", last.nth, event.name, places));
  auto& line = call.State<Events>().results.emplace_back(event.name);
  for (auto [ranking, place] : best) line += fmt::format("　{} {}位", NameOf(ranking, 0), place);
}

std::optional<ForcePopupInfoNetworkModel> TellResults(Call& call) {
  auto& events = call.State<Events>();
  if (!events.results.empty()) {
    events.told.clear();
    for (auto& line : std::exchange(events.results, {})) events.told += line + "\n";
    events.toldAt = call.Now();
  }
  if (call.Now() - events.toldAt > week) return std::nullopt;
  return ForcePopupInfoNetworkModel{.id = static_cast<int32_t>(events.toldAt),
    .title = "イベントの結果",
    .description = events.told + "報酬は、プレゼントBOXに届いています。",
    .sceneName = "Present",
    .label = "プレゼントへ"};
}

// ---- what the kinds add

static std::map<OpenEventType, EventDetails::Parts>& Details() {
  static std::map<OpenEventType, EventDetails::Parts> all;
  return all;
}
EventDetails::EventDetails(OpenEventType type, Parts parts) { Details()[type] = std::move(parts); }

// ---- the player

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
  std::erase_if(reached, [&](auto& prize) { return prize.border <= before || prize.border > progress.points; });
  return reached;
}

static std::string PrizeMessage(const Event& event) { return fmt::format("「{}」のポイント報酬です。", event.name); }

static void EndRound(Call& call, const Event& event, EventProgress& last) {
  if (auto& owed = Details()[event.type].owed)
    for (auto& prize : AddPoints(call, event, last, owed(call, last.nth)))
      SendPresent(call, static_cast<RewardType>(prize.rewardType), prize.rewardId, prize.rewardNum, PrizeMessage(event));
  RewardPlaces(call, event, last);
}

EventProgress& ProgressIn(Call& call, const Event& event) {
  auto& progress = call.State<Events>().progress[event.Id()];
  if (int32_t nth = RoundAt(event, call.Now()).nth; progress.nth != nth) {
    EndRound(call, event, progress);
    bool wasHere = progress.nth == nth - 1;
    progress = {.nth = nth, .stamina = event.stamina, .lastVote = wasHere ? progress.vote : 0, .lastStar = wasHere ? progress.star : 0};
    int64_t title = 10300 + event.Id();
    if (HonorMaster::GetByPK(title) && !std::ranges::count(call.State<Items>().honors, title, &HonorInfoNetworkModel::honorId))
      progress.titleInBox = title;
  }
  if (progress.stamina >= event.stamina || progress.staminaTime > call.Now()) progress.staminaTime = call.Now();
  else {
    int64_t back = std::min((call.Now() - progress.staminaTime) / staminaInterval, event.stamina - progress.stamina);
    progress.stamina += back;
    progress.staminaTime += back * staminaInterval;
  }
  return progress;
}

void EndRounds(Call& call) {
  for (auto& event : TableOf<Event>())
    if (call.State<Events>().progress.contains(event.Id())) ProgressIn(call, event);
}

static EventPointInfoNetworkModel PointsOf(Call& call, const Event& event) {
  EventPointInfoNetworkModel points{.total = ProgressIn(call, event).points};
  for (auto& prize : PrizesOf(event))
    if (prize.border > points.total) {
      points.nextReward = prize;
      break;
    }
  return points;
}

// ---- whom a round favours

static constexpr int32_t idols = 12;

// The rarer her card, the more points it brings.
static bool HasPointBonus(const Event& event) { return event.songs != ChartCategory::None || event.type == OpenEventType::Dmgrace; }
static EventBonusNetworkModel PointBonusOf(Call& call, const Event& event) {
  EventBonusNetworkModel bonus{.max = 50};
  auto& owned = call.State<Cards>().owned;
  int32_t first = event.type == OpenEventType::Galalive ? StarOfGala(call) - 1 : RoundAt(event, call.Now()).nth + event.Id();
  for (auto [number, effect] : {std::pair(5, 20), {4, 10}, {3, 5}})
    for (int32_t i = 0; i < 3; ++i) {
      int32_t id = ((first + i * 4) % idols + 1) * 100 + number;
      bool has = std::ranges::count(owned, id, &UserCardNetworkModel::cardId) > 0;
      if (CardMaster::GetByPK(id)) bonus.buffers.push_back({.cardId = id, .effect = effect, .has = has});
      if (has) bonus.total += effect;
    }
  return bonus;
}

StatusBonusNetworkModel StatusBonusAt(int64_t now) {
  StatusBonusNetworkModel bonus{.character = CharacterStatusBonusInfoNetworkModel{.atk = 20, .hp = 10}};
  int32_t nth = RoundAt(EventOf(OpenEventType::Raid), now).nth;        // which all events with battles share
  for (int32_t i = 0; i < 3; ++i) {
    int32_t id = (nth * 5 + i * 4) % idols + 1;
    bonus.character->idList.push_back(id);
    bonus.card[id * 100 + 5] = {.atk = 30, .hp = 15};
  }
  for (auto [rarity, atk] : {std::pair(Rarity::Gold, 5.f), {Rarity::GoldPlus, 7.5f}, {Rarity::Platinum, 10.f}})
    bonus.rarity.push_back({.rarityId = static_cast<int32_t>(rarity), .atk = atk});
  return bonus;
}

EventInfo InfoOf(Call& call, const Event& event) {
  auto round = RoundAt(event, call.Now());
  auto& progress = ProgressIn(call, event);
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
  auto& progress = ProgressIn(call, event);
  int64_t bonus = gain.bonus.value_or(0);
  if (!gain.bonus && HasPointBonus(event)) {
    auto cards = PointBonusOf(call, event);
    bonus = std::min(cards.total, cards.max);
  }
  auto share = [&](int64_t rate) {
    return rate > 0 ? std::optional(BonusPointInfo{.rate = rate, .point = gain.basic * rate / 100}) : std::nullopt;
  };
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
  info.eventPointInfo = PointsOf(call, event);
  info.eventPointInfo->earned = info.eventPointInfo->myEarned = points;
  info.eventPointInfo->basic = gain.basic;
  info.eventPointInfo->buff = buff;
  info.eventPointInfo->boost = boost;
  return reached;
}

void NeedStamina(Call& call, const Event& event, int64_t count) {
  if (count >= 0 && ProgressIn(call, event).stamina >= count) return;
  throw Refusal{NotEnoughEventCp, MessageManager::GetRawMessage(OpenEventTypeExtension::GetEventCpName(event.type))};
}
void PayStamina(Call& call, const Event& event, int64_t count) {
  NeedStamina(call, event, count);
  ProgressIn(call, event).stamina -= count;
}

void PayPoints(Call& call, const Event& event, int64_t count) {
  auto& progress = ProgressIn(call, event);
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
  auto& progress = ProgressIn(call, event);
  int64_t one = item->EffectKind == static_cast<int32_t>(ItemEffectKind::Percentage) ? event.stamina * item->Effect / 100 : item->Effect;
  progress.stamina =
    std::min<int64_t>(progress.stamina + one * count, std::max<int64_t>(GetValue(ConfigEvent::MaxOverflowEventCp), event.stamina));
  answer.eventInfo = InfoOf(call, event);
  answer.userItem = UserItem{.itemId = id, .itemNum = call.State<Items>().Count(id)};
}

// ---- who stands where

// none: the player
struct Standing {
  int64_t userId, score;
  const Neighbour* who;
};

static EventRecord RecordOf(Call& call, const Event& event, int64_t song) {
  auto& records = ProgressIn(call, event).records;
  auto found = records.find(song);
  return found == records.end() ? EventRecord() : found->second;
}

void KeepRecord(Call& call, const Event& event, int64_t result, int64_t song) {
  auto& record = ProgressIn(call, event).records[song];
  if (result > record.best) record = {.best = result};
  if (result == record.best) ++record.count;
}

static int64_t OwnScore(Call& call, const Event& event, Ranking ranking, int64_t target) {
  if (ranking == Ranking::Points) return ProgressIn(call, event).points;
  if (ranking == event.records) return RecordOf(call, event, target).best;
  if (ranking == Ranking::HighScore || ranking == Ranking::Rating) return RecordOf(call, event, EventProgress::OtherRecord).best;
  return 0;
}

// The best first.
static std::vector<Standing> StandingsIn(Call& call, const Event& event, Ranking ranking, int64_t target) {
  auto round = RoundAt(event, call.Now());
  double gone = std::min(static_cast<double>(call.Now() - round.start) / static_cast<double>(round.end - round.start), 1.);
  std::vector<Standing> list;
  if (int64_t mine = OwnScore(call, event, ranking, target)) list.push_back({call.Me().id, mine, nullptr});
  for (auto& other : Neighbours()) {
    if (auto score = ScoreOf(other, event, ranking, round.nth, gone, target)) list.push_back({other.id, score, &other});
  }
  std::ranges::sort(list, std::greater(), [](auto& standing) { return std::pair(standing.score, !standing.who); });
  return list;
}

int64_t RankIn(Call& call, const Event& event, Ranking ranking, int64_t target) {
  auto list = StandingsIn(call, event, ranking, target);
  auto me = std::ranges::find(list, call.Me().id, &Standing::userId);
  return me == list.end() ? 0 : me - list.begin() + 1;
}

int64_t RankAmongFans(Call& call, const Event& event, int32_t idol) {
  int64_t rank = 1;
  for (auto& standing : StandingsIn(call, event, Ranking::Points, 0)) {
    if (!standing.who) return rank;
    rank += standing.who->idol == idol;
  }
  return 0;
}

// The media jack's menus and whoever comes back from a live ask without a number: they mean the event that they stand in.
static const Event& AskedFor(Call& call, int64_t eventId) { return FindEvent(eventId ? eventId : call.State<Events>().shown); }

// How often a rating was reached, only the player's own is known for.
static std::vector<int64_t> ResultOf(Call& call, const Event& event, Ranking ranking, const Standing& standing) {
  std::vector<int64_t> numbers{standing.score};
  if (ranking == Ranking::Rating)
    numbers.push_back(
      standing.who ? 1 + standing.userId % 3 : RecordOf(call, event, ranking == event.records ? 0 : EventProgress::OtherRecord).count);
  return numbers;
}

OPERATION(ResEventRankingUser) {
  auto& event = AskedFor(call, asked.eventId);
  auto ranking = static_cast<Ranking>(asked.rankingType);
  auto everybody = StandingsIn(call, event, ranking, asked.bossId.value_or(asked.musicId.value_or(0))), list = everybody;
  if (asked.isFriend)
    std::erase_if(list, [&](auto& one) { return one.who && Friends::Of(call).RelationTo(one.userId) != RelationType::Friend; });
  auto results = [&](const Standing& standing) { return ResultOf(call, event, ranking, standing); };
  int64_t size = std::max(GetValue(ConfigDefinition::MaxUserRankingListNum), 1), count = std::ssize(list);

  // The page with whom the client looks for, else the one that it names. Friends are few: their list has no pages to name.
  int64_t place = asked.isFriend ? 0 : std::clamp<int64_t>(asked.maxRank - 1, 0, std::max<int64_t>(count - 1, 0));
  auto wanted = std::ranges::find(list, asked.pickupUserId, &Standing::userId);
  if (wanted != list.end()) place = wanted - list.begin();
  int64_t first = place / size * size, end = std::min(first + size, count);
  if (wanted != list.end()) answer.pickupId = place - first;
  answer.maxRank = first + 1;
  answer.existPreviousPage = first > 0;
  answer.existNextPage = end < count;

  auto& page = answer.userRanking.emplace().eventParticipants;
  for (int64_t i = first; i < end; ++i) {
    auto& standing = list[i];
    auto& participant = page.emplace_back();
    if (standing.who) standing.who->Introduce(participant, call.Now());
    else IntroduceMe(participant, call);
    participant.rank = i + 1;
    participant.score = results(standing);
    participant.updateTime = DateText(standing.who ? standing.who->LastVisit(call.Now()) : ProgressIn(call, event).pointsAt);
  }
  // They lead to their places among everybody.
  for (int64_t i = 0; i < std::ssize(everybody); ++i) {
    auto& standing = everybody[i];
    if (!standing.who || i == 0 || i == 4 || i == 9)
      answer.borderList.push_back({.borderRank = i + 1, .border = results(standing), .isMyRank = !standing.who});
  }
}

OPERATION(ResEventRankingParadematch) {}  // no event is held for such teams
OPERATION(ResEventRewardGcard) {}

// ---- the top of an event

std::vector<EventBannerInfoNetworkModel> EventBanners(int64_t now) {
  std::vector<EventBannerInfoNetworkModel> banners;
  for (auto& event : TableOf<Event>())
    banners.push_back({.eventId = event.Id(),
      .eventType = event.Id(),
      .eventImgPath = fmt::format("home_banner_event_{:03}.jpg", event.Id()),
      .endTime = RoundAt(event, now).end});
  std::ranges::stable_partition(banners, [=](auto& banner) { return now < banner.endTime; });
  return banners;
}

// Who comes for the first time reads the rules before anything else.
static bool IsNewTo(Call& call, const Event& event) {
  auto& explained = call.State<Events>().explained;
  if (std::ranges::count(explained, event.Id())) return false;
  explained.push_back(event.Id());
  return true;
}

static std::vector<int32_t> SongsOf(const Event& event, int64_t now) {
  if (event.type != OpenEventType::Galalive) return OfferedSongs(now, event.songs);
  auto songs = OfferedSongs(now, ChartCategory::Normal);
  std::erase_if(songs, [](auto id) { return !IsNewInGala(id); });
  return songs;
}
PAGE(EventSongs, "webview/event/songs") {
  auto& event = FindEvent(StringExtension::ToLong(call.request.Text("eventId")).value_or(0));
  std::string lines, ranked;
  for (auto id : SongsOf(event, call.Now())) {
    auto& song = LiveMusicMaster::Of(id);
    lines += fmt::format("<h2>{}</h2><p>{}</p>", song.MusicName, song.SongArtistName());
  }
  if (event.records == Ranking::HighScore)
    for (auto id : RankedSongs(event, RoundAt(event, call.Now()).nth))
      if (auto song = LiveMusicMaster::GetByPK(id)) ranked += "<li>" + song->MusicName;
  if (!ranked.empty()) lines = "<p>今回のハイスコアランキングは、この曲で競います。</p><ul>" + ranked + "</ul>" + lines;
  return Html(fmt::format("{}の曲", event.name), lines + "<a href='game:close:'>ゲームに戻る</a>");
}

// Where else the menu of its top leads.
static void ShowWays(Call& call, const Event& event, ResEventTop& answer) {
  bool isTogether = event.type == OpenEventType::CoopLive;
  answer.hasUnreceivedEventMissionReward = HasMissionToTake(call, isTogether ? MissionCategory::CoopLive : MissionCategory::EventDaily);
  if (!SongsOf(event, call.Now()).empty()) answer.musicIntroductionUrl = fmt::format("webview/event/songs?eventId={}", event.Id());
  if (!event.stamina) answer.shopInfo = ShopDestinationNetworkModel{.shopId = 1, .tabId = 11};     // it sells charisma
}

void ShowTop(Call& call, const Event& event, ResEventTop& answer) {
  call.State<Events>().shown = event.Id();
  answer.isMain = true;
  call.State<Songs>().BeginDay(call.Now());
  answer.remainingAutoCount = call.State<Songs>().AutoLeft();
  answer.eventInfo = InfoOf(call, event);
  answer.numRule = HelpPlan::Read(call.server.content).rulePages[event.Id()];
  answer.isShowRule = answer.numRule && IsNewTo(call, event);
  answer.eventTopBgm = std::string(BgmIDExtension::GetBgmName(BgmID::MyPage));
  answer.rankingInfo.emplace().eventPoint =
    EventPointRankingNetworkModel{.totalPoint = ProgressIn(call, event).points, .rank = RankIn(call, event, Ranking::Points)};
  if (event.songs != ChartCategory::None)
    answer.liveResourceInfoList[static_cast<int32_t>(event.songs)] = {
      .type = event.stamina ? 2 : 1, .unit = event.stamina ? 1 : 10, .rate = event.stamina ? 3 : 1};
  answer.eventGachaInfo = EventGachaInfo{.gachaPoint = ProgressIn(call, event).purse, .price = boxPrice};
  if (IsOver(event, call.Now())) {              // until the next round the points can be spent
    auto round = RoundAt(event, call.Now());
    answer.termInfo = TermInfoNetworkModel{.latestEndTime = round.end, .nextStartTime = round.next};
  }
  auto record = RecordOf(call, event, 0), other = RecordOf(call, event, EventProgress::OtherRecord);
  if (event.records == Ranking::Voltage)
    answer.rankingInfo->maxVoltage = {.voltage = static_cast<int32_t>(record.best), .rank = RankIn(call, event, event.records)};
  else if (event.records == Ranking::HighScore) {
    auto& best = answer.rankingInfo->highscore.emplace();      // where the player stands best
    for (auto song : RankedSongs(event, RoundAt(event, call.Now()).nth))
      if (auto rank = RankIn(call, event, event.records, song); rank && (!best.rank || rank < best.rank))
        best = {.highscore = RecordOf(call, event, song).best, .rank = rank};
    answer.rankingInfo->rating = {.rating = other.best, .rank = RankIn(call, event, Ranking::Rating), .count = other.count};
  } else if (event.records == Ranking::Rating)
    answer.rankingInfo->rating = {.rating = record.best, .rank = RankIn(call, event, event.records), .count = record.count};
  answer.isGachaReady = answer.eventGachaInfo->gachaPoint >= boxPrice;
  ShowWays(call, event, answer);
  if (auto& top = Details()[event.type].top) top(call, answer);
}
ParallelEventInfoNetworkModel Beside(OpenEventType type, bool isMain) {
  int32_t id = EventOf(type).Id();
  return {.eventId = id, .eventType = id, .isMain = isMain, .imgPath = fmt::format("event_logo_{:03}.png", id)};
}
OPERATION(ResEventTop) { ShowTop(call, AskedFor(call, asked.eventId), answer); }

int64_t ResultAt(Call& call, const Event& event, Ranking ranking, int64_t place) {
  auto list = StandingsIn(call, event, ranking, 0);
  return list.empty() ? 0 : list[std::min(static_cast<size_t>(place), list.size()) - 1].score;
}

// The numbers of the lists that tell what records bring.
static const std::map<Ranking, int64_t> recordRewards{
  {Ranking::Voltage, 3}, {Ranking::HighScore, 6}, {Ranking::Rating, 9}, {Ranking::Damage, 10}};

static void ShowRecords(Call& call, const Event& event, ResEventStatus& answer) {
  if (!recordRewards.contains(event.records)) return;
  answer.rankingCategories.push_back(static_cast<int64_t>(event.records));
  answer.rewardCategories.push_back(recordRewards.at(event.records));
  auto tellRating = [&](const EventRecord& record) {
    answer.ratingRanking.push_back({.rating = record.best, .count = record.count, .rank = RankIn(call, event, Ranking::Rating)});
  };
  auto record = RecordOf(call, event, 0);
  if (event.records == Ranking::Voltage) {
    answer.maxVoltage = record.best;
    answer.maxVoltageRank = RankIn(call, event, event.records);
  } else if (event.records == Ranking::Rating) tellRating(record);
  else if (event.records == Ranking::HighScore)
    for (auto song : RankedSongs(event, RoundAt(event, call.Now()).nth))
      answer.highScoreRanking.push_back(
        {.musicId = song, .rank = RankIn(call, event, event.records, song), .highScore = RecordOf(call, event, song).best});
  if (event.type != OpenEventType::QstLive) return;
  answer.rankingCategories.push_back(static_cast<int64_t>(Ranking::Rating));             // its top tells of that one, too
  tellRating(RecordOf(call, event, EventProgress::OtherRecord));
}

OPERATION(ResEventStatus) {
  auto& event = AskedFor(call, asked.eventId);
  answer.totalPoint = ProgressIn(call, event).points;
  answer.totalPointRank = RankIn(call, event, Ranking::Points);
  answer.rewardCategories = {0, 2};  // for points, and for the place that they lead to
  answer.rankingCategories = {static_cast<int64_t>(Ranking::Points)};
  ShowRecords(call, event, answer);
  if (auto& status = Details()[event.type].status) status(call, answer);
}

OPERATION(ResEventRewardNormal) {
  auto& event = AskedFor(call, asked.eventId);
  auto& list = answer.eventRewardList.emplace().eventRewardItemList;
  if (asked.eventRewardType != 0) {
    auto& reward = list.emplace_back();
    reward.rewardType = static_cast<int64_t>(RewardType::ZenithCoin);
    reward.rewardNum = rareBossCoins;
    reward.achieveLine = reward.max = 1;
    auto& hasBeaten = Details()[event.type].hasBeaten;
    reward.remnant = !hasBeaten || !hasBeaten(call, asked.bossId.value_or(0));
    return;
  }
  for (auto& prize : PrizesOf(event)) {
    auto& reward = list.emplace_back();
    Engine::CopyFields(reward, prize);
    reward.achieveLine = prize.border;
    reward.max = 1;
    reward.remnant = prize.border > ProgressIn(call, event).points;
  }
}

OPERATION(ResEventRewardRanking) {
  auto& event = AskedFor(call, asked.eventId);
  auto& list = answer.eventRankingRewardList.emplace().eventRewards;
  auto rewarded = recordRewards.find(event.records);
  bool isForPoints = asked.eventRewardType == 2;
  if (!isForPoints && (rewarded == recordRewards.end() || rewarded->second != asked.eventRewardType)) return;
  auto ranking = isForPoints ? Ranking::Points : event.records;
  auto standings = StandingsIn(call, event, ranking, asked.bossId.value_or(asked.musicId.value_or(0)));
  for (auto& place : TableOf<EventPlace>()) {
    auto& shown = list.emplace_back();
    shown.rankTop = place.top;
    shown.rankBottom = place.bottom;
    // What it takes at present; with fewer players than places anything does.
    if (place.bottom <= std::ssize(standings)) shown.border = ResultOf(call, event, ranking, standings[place.bottom - 1]);
    if (auto title = TitleFor(event, ranking, place.top); title.honorId)
      static_cast<HonorInfoNetworkModel&>(shown.honorInfoList.emplace_back()) = title;
    for (auto& reward : RewardsOf(place, ranking)) Engine::CopyFields(shown.eventRewardItemList.emplace_back(), reward);
  }
}

// ---- the box

// An idol's cards, another's in each event; in place of the great one the event's own title, for those who do not have it.
static std::vector<EventBox> ContentOf(const Event& event, const EventProgress& progress) {
  auto content = TableOf<EventBox>();
  int64_t cards = (event.Id() % 12 + 1) * 100;
  if (progress.titleInBox) content.front() = {RewardType::Honor, progress.titleInBox, 1, content.front().stock};
  else if (CardMaster::GetByPK(cards + 4)) content.front() = {RewardType::Card, cards + 4, 1, content.front().stock};
  if (CardMaster::GetByPK(cards + 2)) content.back() = {RewardType::Card, cards + 2, 1, content.back().stock};
  return content;
}

static void RefillBox(EventProgress& progress) {
  progress.box.clear();
  progress.titleInBox = 0;
  ++progress.boxes;
}

static int64_t StockOf(const EventProgress& progress) {
  auto& content = TableOf<EventBox>();
  int64_t stock = 0;
  for (size_t i = 0; i < content.size(); ++i) stock += content[i].stock - (i < progress.box.size() ? progress.box[i] : 0);
  return stock;
}

static EventBoxDetailNetworkModel BoxOf(const Call& call, const Event& event, const EventProgress& progress) {
  EventBoxDetailNetworkModel box{.unitPrice = boxPrice,
    .banner = fmt::format("home_banner_event_{:03}.jpg", event.Id()),
    .url = fmt::format("webview/event/box?eventId={}", event.Id()),
    .loop = progress.boxes + 1,
    .currentStock = StockOf(progress),
    .maxStock = StockOf({})};
  auto best = ContentOf(event, progress)[0];
  box.marked.emplace() = {.rewardType = static_cast<int64_t>(best.type), .rewardId = best.id, .rewardNum = best.count, .rareFlg = true};
  box.resetTarget = box.marked;
  box.canReset = !progress.box.empty() && progress.box[0] >= best.stock;
  box.endTime = RoundAt(event, call.Now()).next;
  return box;
}

OPERATION(ResEventBoxMain) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = ProgressIn(call, event);
  answer.eventTopBgm = std::string(BgmIDExtension::GetBgmName(BgmID::MyPage));
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

PAGE(BoxLineup, "webview/event/box") {
  auto& event = FindEvent(StringExtension::ToLong(call.request.Text("eventId")).value_or(0));
  auto& progress = ProgressIn(call, event);
  std::string lines;
  auto contents = ContentOf(event, progress);
  for (size_t i = 0; i < contents.size(); ++i) {
    auto& [type, id, count, stock] = contents[i];
    lines += fmt::format("<li>{} × {}　のこり {}/{}", RewardData(type, id, count).Name(), count,
      stock - (i < progress.box.size() ? progress.box[i] : 0), stock);
  }
  return Html("BOXの中身", "<ul>" + lines + "</ul><a href='game:close:'>ゲームに戻る</a>");
}

OPERATION(ResEventBoxReset) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = ProgressIn(call, event);
  if (!BoxOf(call, event, progress).canReset) throw Refusal{BoxStays};
  RefillBox(progress);
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

OPERATION(ResEventBoxResult) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = ProgressIn(call, event);
  auto count = asked.continueNum;
  if (count <= 0 || count > StockOf(progress)) throw Refusal{NotEnoughInBox};
  PayPoints(call, event, count * boxPrice);
  auto contents = ContentOf(event, progress);
  progress.box.resize(contents.size());
  auto& gains = answer.acquisition.emplace();
  for (int64_t i = 0; i < count; ++i) {
    auto place = Luck().Range(int64_t{0}, StockOf(progress));
    size_t drawn = 0;
    while (place >= contents[drawn].stock - progress.box[drawn]) {
      place -= contents[drawn].stock - progress.box[drawn];
      ++drawn;
    }
    ++progress.box[drawn];
    auto& content = contents[drawn];
    bool isNew = content.type == RewardType::Card && !call.State<Cards>().acquired.contains(static_cast<int32_t>(content.id));
    auto card = content.type == RewardType::Card ? CardMaster::GetByPK(content.id) : nullptr;
    auto money = card ? SellAtOnce(call, *card, gains) : -1;
    if (money < 0) GiveOrSend(call, content.type, content.id, content.count, gains, "BOXの賞品です。");
    answer.getRewardList.push_back({.rewardType = static_cast<int64_t>(content.type),
      .rewardId = content.id,
      .rewardNum = content.count,
      .money = money,
      .newFlg = isNew});
    if (drawn == 0) answer.getMarked = ResetTargetNetworkModel{static_cast<int64_t>(content.type), content.id, content.count};
  }
  if (StockOf(progress) == 0) RefillBox(progress);
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

}
