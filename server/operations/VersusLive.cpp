// Lives in which the players of a room play against each other.
#include "cards/CardMaster.h"
#include "cards/OwnedCounts.h"
#include "events/multiplayer/versus/VsliveMasters.h"
#include "net/messages/VersusLive.h"
#include "server/Calendar.h"
#include "server/EventRankings.h"
#include "server/Luck.h"
#include "server/Presents.h"
#include "server/Rooms.h"
#include "storage/SystemConfigMaster.h"

namespace Server::VersusLives {

using namespace NetworkModel;

// The cost in charisma is for a rate of 1, so an entry costs between 10 and 50.
static constexpr int64_t seats = 4, fewest = 2, cost = 10, mostRate = 5, mostBoost = 3;
static constexpr int32_t richLives = 3;         // a day bring twice the blitz points
static constexpr auto blitzPoint = static_cast<int64_t>(ovo::UserPointDefinition::PointType::Blitz);

// How good the player is at it, in this round of the event.
struct VersusRecord {
  // The counters belong to round nth. They are to be reached through VersusRecordOf, which first
  // brings the record to the present round.
  RECORD(VersusRecord, Engine::NoBase)
  FIELD(nth, int32_t) = 0;
  // Never below zero; CountVoltage stops it there.
  FIELD(voltage, int32_t) = 0;
  // Counted up by CountVoltage at the end of a live, so during a live it is the number of those
  // before. The boss therefore comes at 0, 3, 6 and so on.
  FIELD(lives, int32_t) = 0;
  FIELD(today, Tally);
  FIELD(before, std::vector<VersusRecord>);
  RECORD_END
  int32_t RichLivesLeft(int64_t now) const { return static_cast<int32_t>(std::max<int64_t>(richLives - today.In(Period::Day, now), 0)); }
  // Each fourth time it is held beside the quests: it brings no points then but those for the shop.
  bool IsAside() const { return nth % 4 == 0; }
  // At the first of each three lives.
  bool MeetsBoss() const { return lives % 3 == 0 && !IsAside(); }
};
static const Event& TheEvent() { return EventOf(OpenEventType::Vslive); }
// GoToRound comes before every use, so that nobody reads or changes the numbers of an earlier
// round.
static VersusRecord& VersusRecordOf(Call& call) {
  auto& record = call.State<VersusRecord>();
  GoToRound(record, RoundAt(TheEvent(), call.Now()).nth);
  return record;
}

// For the first two hours of a day nobody is let in.
static TermInfoNetworkModel TermAt(int64_t now) {
  // At 01:00 the end lies at the midnight just past and the next start at 02:00 today. From 02:00
  // on, both belong to the next day. An end that is not after now therefore means closed, which is
  // how ResVsliveJoin reads it.
  constexpr int64_t closed = 2 * 3600;
  auto day = DayOf(now);
  if (now >= StartOfDay(day) + closed) ++day;
  return {.latestEndTime = StartOfDay(day), .nextStartTime = StartOfDay(day) + closed};
}

static VoltageInfo VoltageOf(int32_t voltage) {
  VoltageInfo info{.current = voltage, .rank = 1};
  // The highest rank whose border is reached wins, in whatever order the rows come; below all
  // borders it is rank 1.
  for (auto& row : VsliveVoltageMaster::Load())
    if (voltage >= row.Border) info.rank = std::max(info.rank, row.Rank);
  return info;
}

// Whose points count.
static const Event& MainEvent(Call& call) { return VersusRecordOf(call).IsAside() ? EventOf(OpenEventType::QstLive) : TheEvent(); }

// eventInfo and rankingInfo are used without a check, so the caller must have filled them in
// before.
static void ShowVersusTop(Call& call, ResEventTop& answer) {
  answer.eventInfo->voltageInfo = VoltageOf(VersusRecordOf(call).voltage);
  bool isAside = VersusRecordOf(call).IsAside();
  answer.isMain = !isAside;
  if (!IsOver(TheEvent(), call.Now())) answer.termInfo = TermAt(call.Now());
  // The same limit that ResVsliveJoin holds to: no boosts in a round beside the quests.
  answer.eventInfo->boostItemLimit = isAside ? 0 : mostBoost;
  answer.eventInfo->blitzPointInfo = BlitzPointInfoNetworkModel{.remain = VersusRecordOf(call).RichLivesLeft(call.Now()), .max = richLives};
  answer.shopInfo = ShopDestinationNetworkModel{.shopId = 1, .tabId = 16};  // where they are spent
  answer.parallelEventInfo = Beside(OpenEventType::QstLive, isAside);
  answer.liveResourceInfoList[static_cast<int32_t>(ChartCategory::Vslive)].rate = mostRate;
  if (!isAside) return;
  // From here on only for a round beside the quests: total and rank are those of the quest event,
  // and buffs and gacha are taken out.
  auto& main = MainEvent(call);
  answer.rankingInfo->eventPoint = {.totalPoint = CatchUp(call, main).points, .rank = RankIn(call, main, Ranking::Points)};
  answer.eventInfo->buffInfo.reset();
  answer.eventGachaInfo.reset();
}

static const EventDetails versusEvent(
  OpenEventType::Vslive, {.top = ShowVersusTop, .status = [](Call& call, ResEventStatus& answer) {
                            // Beside the quests this event gives no points, so their ranking and
                            // two reward categories go; the other rankings stay.
                            if (!VersusRecordOf(call).IsAside()) return;
                            std::erase_if(answer.rewardCategories, [](auto category) { return category == 0 || category == 2; });
                            std::erase(answer.rankingCategories, static_cast<int64_t>(Ranking::Points));
                          }});

// A legend comes to the stage.
static constexpr int32_t bossScore = 900'000;
static constexpr const char* bossName = "夜を切り裂く彗星";
static std::string BossImage() { return CardMaster::GetStandUpIllustFileName(505); }

// For the steps between joining and finishing. ResVsliveFinish and TellAgainst take the room
// directly, because they may still need it after it has closed.
static Room& OpenRoom(Call& call) {
  auto& room = call.State<Rooms>().against;
  if (!room.isOpen) throw Refusal{RoomIsClosed};
  return room;
}
static int32_t RelationTo(Call& call, const Mate& mate) { return static_cast<int32_t>(Friends::Of(call).RelationTo(mate.userId)); }
static constexpr auto myself = static_cast<int32_t>(RelationType::Myself);
static constexpr auto boostItem = static_cast<int64_t>(ItemID::VslivePointBoost);

OPERATION(ResVsliveMusics) {
  answer.musicList = answer.opened = OfferedSongs(call.Now(), ChartCategory::Vslive);
  OpenSongs(call);
  // Taken out of opened only: musicList still holds the locked songs. The list of locked songs is
  // read after OpenSongs has run.
  std::erase_if(answer.opened, [&](int32_t song) { return std::ranges::count(call.State<Songs>().locked, song) > 0; });
}

// Only checks and takes nothing; PayEntry takes it later. Recover runs first, so that the charisma
// compared is the present one. A rate of 3 needs 30.
static void NeedPrice(Call& call, int64_t rate, int64_t boost) {
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  if (status.charisma < cost * rate) throw Refusal{NotEnoughCharisma};
  if (call.State<Items>().Count(boostItem) < boost) throw Refusal{NotEnoughItems};
}

// Once for each room, at the latest when the live begins.
static void PayEntry(Call& call, Room& room) {
  // The flag is set and its old value returned in one step. ResVsliveMatched and ResVsliveStart
  // both come here, and whichever is first pays.
  if (std::exchange(room.isPaid, true)) return;
  PayCharisma(call, cost * room.rate);
  Pay(call, RewardType::Item, boostItem, room.boost);
}
// Whoever has gone before the song began has had nothing for it.
static bool GiveBackEntry(Call& call, Room& room) {
  // Once the live has begun, isPaid is not touched and nothing is returned. Before that the flag
  // is cleared along with the refund, so a second call gives nothing.
  if (room.beginsAt || !std::exchange(room.isPaid, false)) return false;
  if (auto& playing = call.State<Songs>().playing; playing == room.playId) playing = 0;        // nor will there be a result
  call.State<UserStatus>().charisma += cost * room.rate;
  if (room.boost) SendPresent(call, RewardType::Item, boostItem, room.boost, "始まらなかった対バンで使った分です。");
  return true;
}
static void LeaveRoom(Call& call, Room& room) {
  // Only the first call on an open room does anything.
  if (std::exchange(room.isOpen, false)) GiveBackEntry(call, room);
}
OPERATION(ResVsliveLeave) { LeaveRoom(call, call.State<Rooms>().against); }

OPERATION(ResVsliveJoin) {
  NeedOpen(call, TheEvent());
  // In the closed hours the end is the start of this same day, so it has already passed.
  if (TermAt(call.Now()).latestEndTime <= call.Now()) throw Refusal{VersusIsClosed};
  auto rate = asked.cpConsumeRate, boost = asked.boost, wish = asked.selectedMusicId;
  if (rate < 1 || rate > mostRate || boost < 0 || boost > (VersusRecordOf(call).IsAside() ? 0 : mostBoost)) throw Refusal{CannotBoost};
  auto& room = call.State<Rooms>().against;
  // This has to come before NeedPrice, so that charisma given back for the old room can pay for
  // the new one, and before Open, which uses the same room again.
  LeaveRoom(call, room);                        // of whose leaving nobody has heard
  NeedPrice(call, rate, boost);
  auto songs = OfferedSongs(call.Now(), ChartCategory::Vslive);
  // The comparison yields 1 or 0. At a time divisible by three one seat stays empty and two mates
  // are asked for, otherwise three; the player herself takes the fourth seat.
  size_t empty = call.Now() % 3 == 0;           // not always does everybody come
  room.Open(call, "vs", {.count = seats - 1 - empty, .emptySeats = empty, .areEquals = true});
  room.rate = rate;
  room.boost = boost;
  // A wish that is not on offer is dropped without a refusal.
  if (!asked.isRandom && std::ranges::find(songs, wish) != songs.end()) room.wish = static_cast<int32_t>(wish);
  // Computer players and mates with a skill of 0.25 or less wish for nothing. The others' songs
  // follow from the opening time: with 1000 and seven songs, the three mates get indexes 6, 2 and
  // 5.
  for (size_t i = 0; i < room.mates.size() && !songs.empty(); ++i)
    if (!room.mates[i].IsComputers() && room.mates[i].skill > 0.25f)
      room.mates[i].musicId = songs[(static_cast<size_t>(room.openedAt) + i * 3) % songs.size()];
  room.Welcome(call, seats, fewest, answer);
}

OPERATION(ResVsliveMember) {
  auto& room = OpenRoom(call);
  auto& me = answer.memberList.emplace_back();
  IntroduceMe(me, call);
  me.relationType = myself;
  me.unitName = UnitNameOf(call, room);
  // Only the mates present by now are listed, so the list can grow from one call to the next until
  // the room is complete.
  for (auto* mate : room.Present(call)) {
    auto& one = answer.memberList.emplace_back();
    mate->Who().Introduce(one, call.Now());
    one.relationType = RelationTo(call, *mate);
    one.unitName = mate->Who().unit;
  }
  answer.canMoveNextAction = room.IsComplete(call);
}

OPERATION(ResVsliveMatched) {
  auto& room = OpenRoom(call);
  auto& status = call.State<UserStatus>();
  auto songs = OfferedSongs(call.Now(), ChartCategory::Vslive);
  // Refused before PayEntry, so nothing is taken, and the remainder by songs.size() below never
  // divides by zero.
  if (songs.empty()) throw Refusal{RoomHasNoSongs};
  PayEntry(call, room);
  auto& mine = answer.memberMusic.emplace_back();
  mine.userName = status.userName;
  mine.relationType = myself;
  // musicId stays unset for whoever has no wish, here and for the mates below.
  if (room.wish) mine.musicId = room.wish;
  for (auto& mate : room.mates) {
    if (mate.IsComputers()) continue;
    auto& one = answer.memberMusic.emplace_back();
    one.userName = mate.Who().name;
    one.relationType = RelationTo(call, mate);
    if (mate.musicId) one.musicId = mate.musicId;
  }
  // The opening time does not change, so asking again picks the same entry: 1001 with three
  // entries picks index 2. The list holds at least the player, so there is something to pick.
  auto& chosen = answer.memberMusic[room.openedAt % answer.memberMusic.size()];
  chosen.hit = true;
  // The song is settled once and kept in the room. If the chosen member has no wish, the offer
  // supplies one, again by the opening time.
  if (!room.musicId) room.musicId = chosen.musicId.value_or(songs[room.openedAt % songs.size()]);
  answer.music = OfferedCharts(call, room.musicId, ChartCategory::Vslive);
  // Copied after PayEntry, so the client sees the charisma that is left; the same goes for the
  // items below.
  Engine::CopyFields(answer.userStatus.emplace(), status);
  if (room.boost) answer.userItem = UserItem{.itemId = boostItem, .itemNum = call.State<Items>().Count(boostItem)};
}

OPERATION(ResVsliveStart) {
  auto& room = OpenRoom(call);
  // Does nothing if ResVsliveMatched has already taken the price.
  PayEntry(call, room);
  room.Begin(call, asked.chartId, asked.unitId, ChartCategory::Vslive);
  room.atk = Reached(asked.atk);
  // Each mate draws separately, in percent of the player's own value: for 50000, a draw of 90
  // gives 45000.
  for (auto& mate : room.mates) mate.rivalAtk = room.atk * Luck().Range(int64_t{80}, int64_t{106}) / 100;
  room.own.tension = Reached(asked.tension);
  answer.playId = room.playId;
}

OPERATION(ResVsliveWait) {
  auto& room = OpenRoom(call);
  auto& status = call.State<UserStatus>();
  int32_t difficulty = ChartUtility::GetDifficultyByChartId(room.chart);
  auto& me = answer.memberList.emplace_back();
  me.userId = call.Me().id;
  me.userName = status.userName;
  me.level = static_cast<int32_t>(status.level);
  me.unitLeaderCardId = LeaderCardOf(call, room);
  me.relationType = myself;
  me.unitName = UnitNameOf(call, room);
  me.voltageInfo = VoltageOf(VersusRecordOf(call).voltage);
  me.eventPointRank = RankIn(call, MainEvent(call), Ranking::Points);
  me.prepared = true;
  me.difficulty = difficulty;
  // Both standings are fetched once for all mates. The points are those of the event that counts
  // in this round, the voltage is that of this event in every round.
  auto points = StandingsIn(call, MainEvent(call), Ranking::Points, 0), voltages = StandingsIn(call, TheEvent(), Ranking::Voltage, 0);
  for (auto& mate : room.mates) {
    auto& one = answer.memberList.emplace_back();
    one.difficulty = difficulty;
    // A computer player's entry carries the difficulty and nothing else.
    if (mate.IsComputers()) continue;
    one.userId = mate.userId;
    one.userName = mate.Who().name;
    one.level = mate.Who().At(call.Now()).level;
    one.unitLeaderCardId = mate.LeaderCard(call.Now());
    one.relationType = RelationTo(call, mate);
    one.unitName = mate.Who().unit;
    auto voltage = std::ranges::find(voltages, mate.userId, &Standing::userId);
    // A mate without a standing counts as having voltage 0, which is shown as rank 1 at least.
    one.voltageInfo = VoltageOf(voltage == voltages.end() ? 0 : static_cast<int32_t>(voltage->score));
    one.eventPointRank = PlaceOf(points, mate.userId);
    // The list already holds this mate, so its length is her place in it: the second entry is
    // prepared once two are ready, the third once three are.
    one.prepared = room.ReadyCount(call.Now()) >= std::ssize(answer.memberList);
  }
  answer.canMoveNextAction = room.Starts(call.Now());
  if (VersusRecordOf(call).MeetsBoss()) answer.rareBossInfo = EncounterBossInfoNetworkModel{.score = bossScore, .bossImage = BossImage()};
}

// In percent: harder charts count for more.
static constexpr int32_t difficultyBonus[]{0, 0, 5, 10, 20, 30};

static int32_t BonusOf(const Room& room) {
  // The clamp keeps the index inside the table. Difficulty 4 gives 20 percent.
  return difficultyBonus[std::clamp<int32_t>(ChartUtility::GetDifficultyByChartId(room.chart), 0, 5)];
}
static int64_t WithBonus(const Room& room, int64_t score) {
  // Worked out in 64 bits and capped, because the score is sent as a 32-bit number. 100000 with 20
  // percent becomes 120000.
  return std::min<int64_t>(score * (100 + BonusOf(room)) / 100, std::numeric_limits<int32_t>::max());
}
static void Judge(Room& room, int64_t now) {
  // Only a strictly higher score pushes the player down, so equals share the better place: with
  // 500 against 600, 500 and 300 she is second. Both sides carry the bonus.
  auto isBetter = [&](auto& mate) { return WithBonus(room, room.Of(mate, now).score) > WithBonus(room, room.own.score); };
  // Never 0 once judged; TellAgainst takes a place of 0 to mean that nobody has judged yet.
  room.place = 1 + static_cast<int32_t>(std::ranges::count_if(room.mates, isBetter));
  room.score = WithBonus(room, room.own.score);
}

OPERATION(ResVsliveFinish) {
  auto& room = call.State<Rooms>().against;
  // It goes by the play id and not by isOpen, so the client can ask again while the others still
  // play, and also after the room has closed.
  if (!room.playId || asked.play != room.playId) throw Refusal{LiveIsOver};
  room.isFinished = true;
  room.Read(asked);
  int32_t difficulty = ChartUtility::GetDifficultyByChartId(room.chart), bonus = BonusOf(room);
  auto fill = [&](VsliveFinishMemberNetworkModel& member, const LiveStanding& standing) {
    auto number = [&](size_t i) { return static_cast<int32_t>(standing.notes[i]); };
    member.difficulty = difficulty;
    member.tension = static_cast<int32_t>(standing.tension);
    // The bonus is turned from percent into parts of EventRatePrecision: 20 becomes a fifth of it.
    member.result = VsliveFinishResult{.score = static_cast<int32_t>(WithBonus(room, standing.score)),
      .difficultyBonus = bonus * GetValue(ConfigLiveStage::EventRatePrecision) / 100,
      .combo = VsliveFinishCombo{static_cast<int32_t>(standing.combo), number(0), number(1), number(2), number(3), number(4)}};
  };
  auto& me = answer.memberList.emplace_back();
  IntroduceMe(me, call);
  me.unitLeaderCardId = LeaderCardOf(call, room);
  me.unitName = UnitNameOf(call, room);
  me.relationType = myself;
  me.atk = static_cast<int32_t>(room.atk);
  fill(me, room.own);
  room.Cheer(call);
  // Until all have finished, the answer holds the player alone, without leave to go on, and
  // nothing is judged.
  if (!room.AllFinished(call.Now())) return;
  answer.canMoveNextAction = true;
  for (auto& mate : room.mates) {
    auto& one = answer.memberList.emplace_back();
    // Filled before computer players are skipped, because the ranking below reads the result of
    // every entry.
    fill(one, room.Of(mate, call.Now()));
    if (mate.IsComputers()) continue;
    mate.Who().Introduce(one, call.Now());
    one.unitName = mate.Who().unit;
    one.unitLeaderCardId = mate.LeaderCard(call.Now());
    one.relationType = RelationTo(call, mate);
    one.atk = static_cast<int32_t>(mate.Attack());
  }
  // One more than the number of strictly higher scores, so equal scores share a rank, as in Judge.
  for (auto& one : answer.memberList)
    one.result->rank = 1 +
      static_cast<int32_t>(std::ranges::count_if(answer.memberList, [&](auto& other) { return other.result->score > one.result->score; }));
  Judge(room, call.Now());
  // The rewards come later, through TellAgainst, which needs the place and score just set.
  room.isOpen = false;
}

// In which place the player has come. Returns by how much that has changed her voltage.
static int32_t CountVoltage(Call& call, int32_t place) {
  // By place, first to fourth; the clamp keeps any other number inside the table.
  static constexpr int32_t steps[]{90, 40, -10, -40};
  auto& record = VersusRecordOf(call);
  int32_t before = record.voltage;
  // The voltage stops at zero, so the change returned can be smaller than the step: from 30, a
  // fourth place returns -30 and not -40. LeaveAgainst relies on that to know what was really
  // lost.
  record.voltage = std::max(before + steps[std::clamp(place, 1, 4) - 1], 0);
  KeepRecord(call, TheEvent(), record.voltage);
  ++record.lives;
  return record.voltage - before;
}

}

void Server::TellAgainst(Call& call, const NetworkModel::ReqLiveResult& asked, NetworkModel::ResLiveResult& answer) {
  using namespace VersusLives;
  auto& room = call.State<Rooms>().against;
  // A finished room is judged here only if ResVsliveFinish never came to it; an unfinished one
  // only if IsCutOff says so.
  if (room.isFinished ? !room.place : room.IsCutOff(asked)) {
    room.Read(asked);
    Judge(room, std::numeric_limits<int32_t>::max());          // by what the others will have in the end
  }
  auto& event = answer.eventInfo.emplace();
  static_cast<NetworkModel::EventInfo&>(event) = InfoOf(call, TheEvent());
  room.isOpen = false;
  // Without a place nothing is given or counted, but the event info already stands in the answer.
  if (!room.place || !answer.acquisition) return;

  auto& record = VersusRecordOf(call);
  // Her result has come after all: she has not come in last for leaving.
  int32_t lost = std::exchange(room.lost, 0), counted = std::exchange(room.isCounted, false);
  // Takes back what LeaveAgainst counted, before the real place is counted below. From voltage 100
  // leaving made 60 with 40 lost; a first place then makes 60 + 40 + 90 = 190. If the room is from
  // an earlier round, the record has started anew and is left alone.
  if (room.openedAt >= RoundAt(TheEvent(), call.Now()).start) {
    record.voltage += lost;
    record.lives -= counted;
  }
  if (!record.IsAside()) {
    // At rate 1 the places bring 400, 300, 200 and 100; second place at rate 3 brings 900.
    GivePoints(call, TheEvent(), {.basic = (500 - 100 * room.place) * room.rate, .boosts = room.boost}, event, *answer.acquisition);
    answer.transition.push_back(LiveResultTransitionId::VsliveResult);
  }
  // Has to come before CountVoltage, which raises the count of lives that MeetsBoss looks at.
  if (record.MeetsBoss()) {
    auto& boss = event.rareBossInfo.emplace();
    boss = {.bossName = bossName, .bossImage = BossImage(), .score = bossScore};
    // The score includes the difficulty bonus, and equalling the boss is not enough. The boss is
    // shown either way, the coins only after a win.
    if (room.score > bossScore) {
      GiveOrSend(call, RewardType::ZenithCoin, 0, rareBossCoins, *answer.acquisition, "レアボスに勝ったごほうびです。");
      boss.rewards = {{.rewardType = static_cast<int64_t>(RewardType::ZenithCoin), .rewardNum = rareBossCoins}};
    }
  }
  // The places bring 40, 30, 20 and 10 times the rate. First place at rate 2 makes 80, and 160
  // while a rich live is left. This is read before today is counted up, so the third live of a day
  // is still doubled.
  auto rate = static_cast<int32_t>(room.rate), points = (50 - 10 * room.place) * rate,
       bonus = record.RichLivesLeft(call.Now()) ? points : 0;
  record.today.Add(Period::Day, call.Now());
  event.blitzPointInfo = BlitzPointInfoNetworkModel{.diff = points + bonus,
    .remain = record.RichLivesLeft(call.Now()),
    .max = richLives,
    .bonus = bonus,
    .bonusRate = GetValue(ConfigLiveStage::EventRatePrecision)};
  // Also given in a round beside the quests, when there are no event points.
  Give(call, RewardType::UserPoint, blitzPoint, points + bonus, *answer.acquisition);

  int32_t change = CountVoltage(call, room.place);
  event.voltageInfo = VoltageOf(record.voltage);
  // Taking the change off again gives the voltage from before, and with it the earlier rank.
  event.voltageInfo->prevRank = VoltageOf(record.voltage - change).rank;
  event.voltageInfo->diff = change;
  event.voltageInfo->liveResultRank = room.place;
  for (int32_t place : {1, 10})
    event.voltageInfo->rankingBorder[place] = static_cast<int32_t>(ResultAt(call, TheEvent(), Ranking::Voltage, place));
  answer.transition.push_back(LiveResultTransitionId::VsliveBlitzResult);
}

bool Server::HasPointsAgainst(int64_t now) {
  using namespace VersusLives;
  // A bare record with only the round filled in is enough to ask, so no player is needed. Rounds 4
  // and 8 give false.
  return !VersusRecord{.nth = RoundAt(TheEvent(), now).nth}.IsAside();
}

std::optional<NetworkModel::ForcePopupInfoNetworkModel> Server::LeaveAgainst(Call& call) {
  using namespace VersusLives;
  auto& room = call.State<Rooms>().against;
  if (!room.Leave()) return std::nullopt;
  // Done before the round is looked at, so an entry from an earlier round is given back too,
  // though without a notice.
  bool isBack = GiveBackEntry(call, room);
  if (room.openedAt < RoundAt(TheEvent(), call.Now()).start) return std::nullopt;          // she has no voltage to lose in a new round
  if (!isBack) {
    // Counts as a fourth place and keeps the loss as a positive number, for TellAgainst to undo if
    // a result still arrives. At voltage 0 nothing is lost, yet the live was counted; hence the
    // separate flag.
    room.lost = -CountVoltage(call, seats);
    room.isCounted = true;
  }
  return NetworkModel::ForcePopupInfoNetworkModel{.id = room.NoticeId(),
    .title = "対バンが途中で終わりました",
    .description = "さっきのルームには、戻れません。\n" +
      (isBack         ? "曲が始まる前だったので、使った分は戻りました。"
          : room.lost ? fmt::format("4位になって、ボルテージが{}下がりました。", room.lost)
                      : "4位の扱いになりました。"),
    .sceneName = fmt::format("VsliveTop,{}", TheEvent().Id()),
    .label = "対バン！へ"};
}
