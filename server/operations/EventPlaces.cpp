// What the places in an event's rankings bring: rewards and titles.
#include "live/stage/MusicMasters.h"
#include "player/HonorMaster.h"
#include "player/Types.h"
#include "server/EventRankings.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include <fmt/format.h>
#include <ranges>

namespace Server {

using namespace NetworkModel;

// Turns the results of an event's round into places, and the places into rewards, a title and a
// line of news. RewardPlaces ranks the points and the records that count, adds up what the
// matching EventPlace rows bring, sends presents and leaves a line in the Events state.
// TellResults later makes a popup of the waiting lines. The operation at the end shows the same
// table to the client through the same RewardsOf and TitleFor, so what is announced matches what
// is given.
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
    // A count of zero adds no entry, so tickets drop out of record rankings, and so do coins whose
    // tenth rounds down to zero, as 9 / 10 does.
    if (count) rewards.push_back({.rewardType = static_cast<int64_t>(type), .rewardId = id, .rewardNum = count});
  };
  bool isForPoints = ranking == Ranking::Points;
  add(RewardType::ZenithCoin, 0, isForPoints ? place.coins : place.coins / 10);
  add(RewardType::Item, static_cast<int64_t>(ItemID::StarTicketP), isForPoints ? place.tickets : 0);
  return rewards;
}

// Who is among the best ten of an event bears its title, which tells the place. One that has a number is won in that round alone.
static HonorInfoNetworkModel TitleFor(Call& call, const Event& event, int32_t nth, Ranking ranking, int64_t place) {
  int64_t id = 10200 + event.Id();
  // The title for a single round sits fifty above the usual one: event 3 has 10203 and also looks
  // for 10253, which is taken only when its EventNum is this round.
  if (auto once = HonorMaster::GetByPK(id + 50); once && once->EventNum == nth) id = once->HonorId;
  // An honorId of 0 means no title, and the callers test for it. This lookup is also what lets
  // RewardPlaces use GetByPK's result unchecked.
  if (ranking != Ranking::Points || place > 10 || !HonorMaster::GetByPK(id)) return {};
  auto& idol = EventDetails::Of(event).idol;
  return {.honorId = id, .rank = place, .characterId = idol ? idol(call, nth) : 0};
}
static void Bestow(Call& call, const HonorInfoNetworkModel& title) {
  if (!title.honorId) return;
  auto& held = call.State<Items>().honors;
  auto same = std::ranges::find(held, title.honorId, &HonorInfoNetworkModel::honorId);
  // A title is held once per honorId. The smaller rank is the better place, so 3 replaces 5 but
  // not the reverse; an equal rank overwrites too and renews the characterId.
  if (same == held.end()) held.push_back(title);
  else if (title.rank <= same->rank) *same = title;
}

static std::string NameOf(Ranking ranking, int64_t song) {
  if (ranking == Ranking::Points) return "イベントpt";
  if (ranking == Ranking::Voltage) return "ボルテージ";
  if (ranking == Ranking::Rating) return "レート";
  if (ranking == Ranking::Damage) return "ダメージ";
  auto music = song ? LiveMusicMaster::GetByPK(song) : nullptr;
  return music ? fmt::format("「{}」", music->MusicName) : "ハイスコア";
}

// All that the places of one event bring comes together, and is told at home.
void RewardPlaces(Call& call, const Event& event, EventProgress& last) {
  std::string places, titleName;
  std::map<Ranking, int64_t> best;
  std::vector<RewardItem> rewards;
  auto sameIn = [](std::vector<RewardItem>& list, const RewardItem& item) {
    return std::ranges::find_if(list, [&](auto& one) { return one.rewardType == item.rewardType && one.rewardId == item.rewardId; });
  };
  auto reward = [&](Ranking ranking, int64_t result, int64_t song = 0) {
    if (result == 0) return;
    auto place = RankAtEnd(event, ranking, last.nth, result, song);
    auto& rewarded = TableOf<EventPlace>();
    // Takes the first row whose bottom reaches the place, so the rows must stand in rising order;
    // top is not looked at. With bottoms 10, 100 and 1000, place 57 takes the second row and place
    // 1001 brings nothing.
    auto found = std::ranges::find_if(rewarded, [=](auto& places) { return place <= places.bottom; });
    if (found == rewarded.end()) return;
    places += fmt::format("{}{} {}位", places.empty() ? "" : "、", NameOf(ranking, song), place);
    if (auto& kept = best[ranking]; !kept || place < kept) kept = place;
    for (auto& item : RewardsOf(*found, ranking)) {
      if (auto same = sameIn(rewards, item); same == rewards.end()) rewards.push_back(item);
      else same->rewardNum += item.rewardNum;
    }
    auto title = TitleFor(call, event, last.nth, ranking, place);
    Bestow(call, title);
    if (title.honorId) titleName = HonorMaster::GetByPK(title.honorId)->GetName(title.rank);
  };
  reward(Ranking::Points, last.points);
  auto ranked = RankedSongs(event, last.nth);
  for (auto& [target, record] : last.records) {
    // What the key means depends on the ranking: a ranked song for high scores, a positive target
    // for damage, 0 for the others. Entries that don't fit bring nothing.
    bool counts = event.records == Ranking::HighScore ? std::ranges::count(ranked, target) > 0
      : event.records == Ranking::Damage              ? target > 0
                                                      : target == 0;
    if (counts) reward(event.records, record.best, target);
  }
  // The full totals are stored before the subtraction, so that a repeated call sends only the
  // increase: with 500 coins noted earlier and 700 now, 200 go out.
  auto before = std::exchange(last.rewards, rewards);
  for (auto& item : before)
    if (auto same = sameIn(rewards, item); same != rewards.end()) same->rewardNum -= item.rewardNum;
  // Nothing is taken back when a difference is negative. If no reward is left, there is neither a
  // present nor a line of news, though a title has already been bestowed above.
  std::erase_if(rewards, [](auto& item) { return item.rewardNum <= 0; });
  if (rewards.empty()) return;
  for (auto& item : rewards)
    SendPresent(call, static_cast<RewardType>(item.rewardType), item.rewardId, item.rewardNum,
      fmt::format("第{}回「{}」の順位の報酬です。{}", last.nth, event.name, places));
  auto& line = call.State<Events>().results.emplace_back(fmt::format("【第{}回　{}】", last.nth, event.name));
  for (auto separator = "\n"; auto [ranking, place] : best)
    line += fmt::format("{}{} {}位", std::exchange(separator, "　"), NameOf(ranking, 0), place);
  if (!titleName.empty()) line += fmt::format("{}称号「{}」", best.size() > 1 ? "\n" : "　", titleName);
}

std::optional<ForcePopupInfoNetworkModel> TellResults(Call& call) {
  auto& events = call.State<Events>();
  // New lines replace the told text and restart its time. Without new ones the old text is
  // repeated until more than seven days have passed, under the same id, since the id is that time.
  if (!events.results.empty()) {
    events.told.clear();
    constexpr size_t most = 3;                   // on the screen; the presents tell of all
    auto results = std::exchange(events.results, {});
    // Dropping from the front keeps the latest lines: of five results, two are dropped and only
    // counted.
    auto others = results.size() - std::min(results.size(), most);
    for (auto& line : results | std::views::drop(others)) events.told += line + "\n";
    if (others) events.told += fmt::format("ほか{}件\n", others);
    events.toldAt = call.Now();
  }
  if (call.Now() - events.toldAt > 7 * 86400) return std::nullopt;
  return ForcePopupInfoNetworkModel{.id = static_cast<int32_t>(events.toldAt),
    .title = "イベントの結果",
    .description = events.told + "報酬は、プレゼントBOXに届いています。",
    .sceneName = "Present",
    .label = "プレゼントへ"};
}

std::optional<int64_t> RecordRewardsOf(const Event& event) {
  static const std::map<Ranking, int64_t> lists{
    {Ranking::Voltage, 3}, {Ranking::HighScore, 6}, {Ranking::Rating, 9}, {Ranking::Damage, 10}};
  auto list = lists.find(event.records);
  return list == lists.end() ? std::nullopt : std::optional(list->second);
}

OPERATION(ResEventRewardRanking) {
  auto& event = AskedFor(call, asked.eventId);
  auto& list = answer.eventRankingRewardList.emplace().eventRewards;
  bool isForPoints = asked.eventRewardType == 2;
  if (!isForPoints && RecordRewardsOf(event) != asked.eventRewardType) return;
  auto ranking = isForPoints ? Ranking::Points : event.records;
  auto standings = StandingsIn(call, event, ranking, asked.bossId.value_or(asked.musicId.value_or(0)));
  auto nth = RoundAt(event, call.Now()).nth;
  for (auto& place : TableOf<EventPlace>()) {
    auto& shown = list.emplace_back();
    shown.rankTop = place.top;
    shown.rankBottom = place.bottom;
    // What it takes at present; with fewer players than places anything does.
    if (place.bottom <= std::ssize(standings)) shown.border = ResultOf(call, event, ranking, standings[place.bottom - 1]);
    // The title is that of the row's top place, so a row for 4 to 10 shows place 4, and rows that
    // begin below tenth place show none.
    if (auto title = TitleFor(call, event, nth, ranking, place.top); title.honorId)
      static_cast<HonorInfoNetworkModel&>(shown.honorInfoList.emplace_back()) = title;
    for (auto& reward : RewardsOf(place, ranking)) Engine::CopyFields(shown.eventRewardItemList.emplace_back(), reward);
  }
}

}
