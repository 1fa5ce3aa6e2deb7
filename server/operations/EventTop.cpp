// The top of an event, and how the player stands there.
#include "foundation/Sounds.h"
#include "foundation/text/StringExtension.h"
#include "live/stage/MusicMasters.h"
#include "presents/MissionMaster.h"
#include "server/EventLives.h"
#include "server/EventRankings.h"
#include "server/HelpPlan.h"
#include "server/Missions.h"
#include "server/Pages.h"
#include "server/Rooms.h"
#include "server/Songs.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// Who comes for the first time reads the rules before anything else.
static bool IsNewTo(Call& call, const Event& event) {
  // Asking is also marking: the first call for an event adds its id and returns true, a later one
  // finds it and returns false. So call this just when the rules are really going to be shown.
  auto& explained = call.State<Events>().explained;
  if (std::ranges::count(explained, event.Id())) return false;
  explained.push_back(event.Id());
  return true;
}

static std::vector<int32_t> SongsOf(const Event& event, int64_t now) {
  return OfferedSongs(now, event.type == OpenEventType::Galalive ? ChartCategory::Normal : event.songs);
}
PAGE(EventSongs, "webview/event/songs") {
  // A missing or unreadable eventId becomes 0, which FindEvent turns into CoopLive; an id that no
  // event has is refused there.
  auto& event = FindEvent(StringExtension::ToLong(call.request.Text("eventId")).value_or(0));
  std::string lines, ranked;
  for (auto id : SongsOf(event, call.Now())) {
    auto& song = LiveMusicMaster::Of(id);
    bool isNew = event.type == OpenEventType::Galalive && IsNewInGala(id);
    lines += fmt::format("<h2>{}{}</h2><p>{}</p>", song.MusicName, isNew ? "（新曲）" : "", song.SongArtistName());
  }
  auto nth = RoundAt(event, call.Now()).nth;
  // Ids without a song in the master are passed over, so ranked may stay empty, and then the
  // paragraph about the ranking is left out as a whole.
  if (event.records == Ranking::HighScore)
    for (auto id : RankedSongs(event, nth))
      if (auto song = LiveMusicMaster::GetByPK(id)) ranked += "<li>" + song->MusicName;
  if (!ranked.empty())
    lines = fmt::format("<p>今回のハイスコアランキングは、この曲の{}で競います。</p><ul>{}</ul>{}",
      ChartUtility::GetDifficultyText(RankedDifficulty(nth)), ranked, lines);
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
  // Kept for later requests: AskedFor falls back on it when the client sends no event id, and
  // EventAround asks whether this event is still running.
  call.State<Events>().shown = event.Id();
  answer.isMain = true;
  call.State<Songs>().BeginDay(call.Now());
  answer.remainingAutoCount = call.State<Songs>().AutoLeft();
  answer.eventInfo = InfoOf(call, event);
  answer.numRule = HelpPlan::Read(call.server.content).rulePages[event.Id()];
  // A numRule of 0 ends the test before IsNewTo is called, so an event without rule pages isn't
  // noted as explained.
  answer.isShowRule = answer.numRule && IsNewTo(call, event);
  answer.eventTopBgm = std::string(BgmIDExtension::GetBgmName(BgmID::MyPage));
  // Braces are evaluated from left to right: CatchUp brings the progress to the present round
  // before RankIn looks up the place.
  answer.rankingInfo.emplace().eventPoint =
    EventPointRankingNetworkModel{.totalPoint = CatchUp(call, event).points, .rank = RankIn(call, event, Ranking::Points)};
  if (event.songs != ChartCategory::None)
    answer.liveResourceInfoList[static_cast<int32_t>(event.songs)] = {
      .type = event.stamina ? 2 : 1, .unit = event.stamina ? 1 : 10, .rate = event.stamina ? 3 : 1};
  answer.eventGachaInfo = EventGachaInfo{.gachaPoint = CatchUp(call, event).purse, .price = boxPrice};
  if (IsOver(event, call.Now())) {              // until the next round the points can be spent
    // The number of a round changes at next, not at end, so this is still the round that has just
    // been played, and next is at most a day away.
    auto round = RoundAt(event, call.Now());
    answer.termInfo = TermInfoNetworkModel{.latestEndTime = round.end, .nextStartTime = round.next};
  }
  auto record = RecordOf(call, event, 0), other = RecordOf(call, event, EventProgress::OtherRecord);
  if (event.records == Ranking::Voltage)
    answer.rankingInfo->maxVoltage = {.voltage = static_cast<int32_t>(record.best), .rank = RankIn(call, event, event.records)};
  else if (event.records == Ranking::HighScore) {
    // Starts without a rank, takes the first song that has one and after that just smaller ones.
    // With ranks none, 40 and 12 it ends at 12; on a tie the earlier song stays.
    auto& best = answer.rankingInfo->highscore.emplace();      // where the player stands best
    for (auto song : RankedSongs(event, RoundAt(event, call.Now()).nth))
      if (auto rank = RankIn(call, event, event.records, song); rank && (!best.rank || rank < best.rank))
        best = {.highscore = RecordOf(call, event, song).best, .rank = rank};
    answer.rankingInfo->rating = {.rating = other.best, .rank = RankIn(call, event, Ranking::Rating), .count = other.count};
  } else if (event.records == Ranking::Rating)
    answer.rankingInfo->rating = {.rating = record.best, .rank = RankIn(call, event, event.records), .count = record.count};
  answer.isGachaReady = answer.eventGachaInfo->gachaPoint >= boxPrice;
  ShowWays(call, event, answer);
  // The part that a kind adds runs last, so it finds the answer filled in and can still change it.
  // Kinds without one leave it empty.
  if (auto& top = EventDetails::Of(event).top) top(call, answer);
}
ParallelEventInfoNetworkModel Beside(OpenEventType type, bool isMain) {
  int32_t id = EventOf(type).Id();
  return {.eventId = id, .eventType = id, .isMain = isMain, .imgPath = fmt::format("event_logo_{:03}.png", id)};
}
OPERATION(ResEventTop) { ShowTop(call, AskedFor(call, asked.eventId), answer); }

static void ShowRecords(Call& call, const Event& event, ResEventStatus& answer) {
  auto rewards = RecordRewardsOf(event);
  if (!rewards) return;
  answer.rankingCategories.push_back(static_cast<int64_t>(event.records));
  answer.rewardCategories.push_back(*rewards);
  auto tellRating = [&](const EventRecord& record) {
    // The rank is asked for Ranking::Rating and not for event.records, because this also tells the
    // second record of a QstLive.
    answer.ratingRanking.push_back({.rating = record.best, .count = record.count, .rank = RankIn(call, event, Ranking::Rating)});
  };
  auto record = RecordOf(call, event, 0);
  // Voltage and rating have one record, kept under song 0. A high score has one for each ranked
  // song, and here they are all listed, while the top shows the best alone.
  if (event.records == Ranking::Voltage) {
    answer.maxVoltage = record.best;
    answer.maxVoltageRank = RankIn(call, event, event.records);
  } else if (event.records == Ranking::Rating) tellRating(record);
  else if (event.records == Ranking::HighScore)
    for (auto nth = RoundAt(event, call.Now()).nth; auto song : RankedSongs(event, nth))
      answer.highScoreRanking.push_back({.musicId = song,
        .difficulty = static_cast<int64_t>(song ? RankedDifficulty(nth) : Difficulty::None),
        .rank = RankIn(call, event, event.records, song),
        .highScore = RecordOf(call, event, song).best});
  if (event.type != OpenEventType::QstLive) return;
  answer.rankingCategories.push_back(static_cast<int64_t>(Ranking::Rating));             // its top tells of that one, too
  tellRating(RecordOf(call, event, EventProgress::OtherRecord));
}

OPERATION(ResEventStatus) {
  auto& event = AskedFor(call, asked.eventId);
  answer.totalPoint = CatchUp(call, event).points;
  answer.totalPointRank = RankIn(call, event, Ranking::Points);
  answer.rewardCategories = {0, 2};  // for points, and for the place that they lead to
  // ShowRecords appends to both lists, so they have to be set before it runs; assigned afterwards
  // they would lose what it adds.
  answer.rankingCategories = {static_cast<int64_t>(Ranking::Points)};
  ShowRecords(call, event, answer);
  if (auto& status = EventDetails::Of(event).status) status(call, answer);
}

}
