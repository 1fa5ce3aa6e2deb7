// The rankings of an event: records of the player's, and of those whom the computer plays.
#include "server/EventRankings.h"
#include "live/stage/LiveRecord.h"
#include "live/stage/MusicMasters.h"
#include "server/People.h"
#include "storage/SystemConfigMaster.h"
#include <cmath>

namespace Server {

using namespace NetworkModel;

// They gather points as the round goes on; their records stand from the beginning.
static int64_t ScoreOf(const Neighbour& other, const Event& event, Ranking ranking, int32_t nth, double gone, int64_t target = 0) {
  // Ratings are as high as the charts: medleys have an EXPERT of 20, single songs a LEGEND of 24.
  std::map<Ranking, double> best{{Ranking::Points, 45'000}, {Ranking::Voltage, 3'000}, {Ranking::Rating, 21}};
  if (event.type == OpenEventType::QstLive) best[Ranking::Rating] = 25;
  if (event.type == OpenEventType::Eplive) best[Ranking::Points] = 15'000;        // ordinary songs bring a third of an event's own
  auto mood = (other.id * 7919 + nth * 104'729 + event.Id() * 31 + target * 53) % 100;  // some play this event more than that
  if (ranking == Ranking::HighScore) return other.Attack() * (18 + mood / 20);
  double part = static_cast<double>(other.level + mood) / 200;
  // Whoever has played for longer has stronger cards, and closer idols too.
  if (ranking == Ranking::Damage) return static_cast<int64_t>(static_cast<double>(HpOfGuest(target, nth)) * std::pow(part, 1.35));
  auto found = best.find(ranking);
  if (found == best.end()) return 0;
  double scale = ranking == Ranking::Points ? gone : ranking == Ranking::Rating ? RatingNumber::Magnification() : 1;
  auto score = static_cast<int64_t>(found->second * scale * part);
  int64_t one = ranking == Ranking::Points ? 90 + other.id % 7 * 35 : 1;          // points come with whole lives
  return score / one * one;
}

// Three songs of each round have a ranking; medleys have one together.
std::vector<int64_t> RankedSongs(const Event& event, int32_t nth) {
  if (event.type == OpenEventType::Medlive) return {0};
  auto& all = LiveMusicMaster::Load();
  std::vector<int64_t> songs;
  for (size_t i = 0; i < std::min<size_t>(all.size(), 3); ++i)
    songs.push_back(all[(static_cast<size_t>(nth) * 3 + i) % all.size()].MusicId);
  return songs;
}

// Each round is for other players.
Difficulty RankedDifficulty(int32_t nth) {
  static constexpr Difficulty all[]{Difficulty::Normal, Difficulty::Hard, Difficulty::Expert};
  return all[static_cast<size_t>(nth) % std::size(all)];
}

EventRecord RecordOf(Call& call, const Event& event, int64_t song) {
  auto& records = CatchUp(call, event).records;
  auto found = records.find(song);
  return found == records.end() ? EventRecord() : found->second;
}

void KeepRecord(Call& call, const Event& event, int64_t result, int64_t song) {
  auto& record = CatchUp(call, event).records[song];
  if (result > record.best) record = {.best = result};
  if (result == record.best) ++record.count;
}

static int64_t OwnScore(Call& call, const Event& event, Ranking ranking, int64_t target) {
  if (ranking == Ranking::Points) return CatchUp(call, event).points;
  if (ranking == event.records) return RecordOf(call, event, target).best;
  if (ranking == Ranking::HighScore || ranking == Ranking::Rating) return RecordOf(call, event, EventProgress::OtherRecord).best;
  return 0;
}

std::vector<Standing> StandingsIn(Call& call, const Event& event, Ranking ranking, int64_t target) {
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

int64_t PlaceOf(const std::vector<Standing>& standings, int64_t userId) {
  auto found = std::ranges::find(standings, userId, &Standing::userId);
  return found == standings.end() ? 0 : found - standings.begin() + 1;
}

int64_t RankIn(Call& call, const Event& event, Ranking ranking, int64_t target) {
  return PlaceOf(StandingsIn(call, event, ranking, target), call.Me().id);
}

int64_t RankAtEnd(const Event& event, Ranking ranking, int32_t nth, int64_t result, int64_t target) {
  return 1 + std::ranges::count_if(Neighbours(), [&](auto& other) { return ScoreOf(other, event, ranking, nth, 1, target) > result; });
}

int64_t RankAmongFans(Call& call, const Event& event, int32_t idol) {
  int64_t rank = 1;
  for (auto& standing : StandingsIn(call, event, Ranking::Points, 0)) {
    if (!standing.who) return rank;
    rank += standing.who->idol == idol;
  }
  return 0;
}

int64_t ResultAt(Call& call, const Event& event, Ranking ranking, int64_t place) {
  auto list = StandingsIn(call, event, ranking, 0);
  return list.empty() ? 0 : list[std::min(static_cast<size_t>(place), list.size()) - 1].score;
}

// How often a rating was reached, only the player's own is known for.
std::vector<int64_t> ResultOf(Call& call, const Event& event, Ranking ranking, const Standing& standing) {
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

  // The page with whom the client looks for, else the one that it names. From far down among everybody one comes to the first
  // of the friends.
  int64_t place = asked.isFriend && asked.maxRank > count ? 0 : std::clamp<int64_t>(asked.maxRank - 1, 0, std::max<int64_t>(count - 1, 0));
  auto wanted = std::ranges::find(list, asked.pickupUserId, &Standing::userId);
  if (wanted != list.end()) place = wanted - list.begin();
  int64_t first = place / size * size, end = std::min(first + size, count);
  if (wanted != list.end()) answer.pickupId = place - first;
  answer.maxRank = first + 1;
  answer.existPreviousPage = first > 0;
  answer.existNextPage = end < count;

  auto round = RoundAt(event, call.Now());
  auto within = [&](int64_t time) { return std::clamp(time, round.start, std::min(call.Now(), round.end)); };
  auto& page = answer.userRanking.emplace().eventParticipants;
  for (int64_t i = first; i < end; ++i) {
    auto& standing = list[i];
    auto& participant = page.emplace_back();
    if (standing.who) standing.who->Introduce(participant, call.Now());
    else IntroduceMe(participant, call);
    participant.rank = i + 1;
    participant.score = results(standing);
    participant.updateTime = DateText(within(standing.who ? standing.who->LastVisit(call.Now()) : CatchUp(call, event).pointsAt));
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

}
