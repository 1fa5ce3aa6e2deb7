/*
 * Plays a room by the clock alone: it stores when the room was opened, when the player was ready
 * and when the song begins, and computes from these at each call who is there and how far
 * everybody has got. Open fills the seats, Begin checks the chart and starts the play in Songs
 * too, and Starts fixes the common beginning. From then on Read takes the player's numbers and Of
 * makes up those of the others. The last functions list the songs and charts for the client.
 */
#include "Rooms.h"
#include "engine/core/Random.h"
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Encoding.h"
#include "live/stage/LiveStageConfig.h"

namespace Server {

using namespace NetworkModel;

static constexpr int64_t countIn = 3;           // seconds between the start and the music

// Everything from the room before is dropped first, so rate, price and the like must be set after
// this call.
void Room::Open(Call& call, const char* kind, Guests guests) {
  *this = {};
  isOpen = true;
  openedAt = call.Now();
  name = fmt::format("{}-{}", kind, Engine::ToHex(Engine::RandomBytes(8)));      // nobody else finds its chat
  Engine::Random random(static_cast<uint64_t>(openedAt * 31 + call.Me().id));
  std::vector<const Neighbour*> who;
  for (auto& neighbour : Neighbours()) who.push_back(&neighbour);
  // The nearest levels are picked before the shuffle, so chance decides only among these twelve.
  if (constexpr size_t choice = 12; guests.areEquals && who.size() > choice) {
    auto distance = [level = call.State<UserStatus>().level](auto* one) { return std::abs(one->level - level); };
    std::ranges::stable_sort(who, {}, distance);
    who.resize(choice);
  }
  random.Shuffle(who);
  for (size_t i = 0; i < std::min(guests.count, who.size()); ++i) mates.push_back({.userId = who[i]->id, .skill = random.Value()});
  // Empty seats come last, with user 0. Their skill of 0.3 is below what FillsGauge asks.
  mates.resize(mates.size() + guests.emptySeats, {.skill = 0.3f});
}

// An id that is not found gives the first neighbour, so the list must not be empty.
const Neighbour& Mate::Who() const {
  auto found = FindNeighbour(userId);
  return found ? *found : Neighbours().front();
}
float Mate::Mastery(int32_t difficulty) const {
  auto level = static_cast<float>(IsComputers() ? 20 : Who().level);
  // Skill 0.5, level 50 and difficulty 3 give 0.15 + 0.7 * 0.85, about 0.75.
  return 0.3f * skill + 0.7f * std::clamp(1.1f + level / 100 - 0.25f * static_cast<float>(difficulty), 0.f, 1.f);
}
int32_t Mate::LeaderCard(int64_t now) const {
  auto cards = Who().Cards(now);
  return cards.empty() ? 0 : static_cast<int32_t>(cards[0].cardId);
}

// Before one was chosen there: her first.
static const UserUnitNetworkModel* UnitIn(Call& call, const Room& room) {
  auto& units = call.State<Units>().units;
  auto unit = std::ranges::find(units, room.unit, &UserUnitNetworkModel::userUnitId);
  return unit != units.end() ? &*unit : units.empty() ? nullptr : &units.front();
}
std::string UnitNameOf(Call& call, const Room& room) {
  auto unit = UnitIn(call, room);
  return unit ? unit->unitName : std::string();
}
int32_t LeaderCardOf(Call& call, const Room& room) {
  // Without a chosen unit the profile card is shown, not the first unit's leader as UnitIn would
  // have it.
  auto unit = room.unit ? UnitIn(call, room) : nullptr;
  auto leader = unit ? unit->GetCardFromPosition(1, 1) : nullptr;
  auto card = leader ? FindCard(call, leader->userCardId) : nullptr;
  return static_cast<int32_t>(card ? card->cardId : call.State<UserStatus>().profileCardId);
}
std::string ChatAddress(const Call& call) {
  auto& address = call.request.address;
  // Only four letters are exchanged, so "https" becomes "wss".
  return address.starts_with("http") ? "ws" + address.substr(4) : address;
}

std::vector<const Mate*> Room::Present(Call& call) {
  openedAt = std::min(openedAt, call.Now());     // the clock may be set back
  std::vector<const Mate*> present;
  // The whole division lets two arrive per second: the first two after one second, the next two
  // after two.
  for (auto& mate : mates)
    if (!mate.IsComputers() && call.Now() > openedAt + std::ssize(present) / 2) present.push_back(&mate);
  // `greeted` outlives the call, so nobody greets twice however often the client asks.
  for (; greeted < std::ssize(present); ++greeted) call.server.chat.SendStamp(name, present[greeted]->userId, 1 + greeted % 4);
  return present;
}

bool Room::IsComplete(Call& call) {
  // Present must run first, as it may move openedAt. Four mates are complete after four seconds;
  // empty seats lengthen the wait but are not waited for.
  return std::ssize(Present(call)) == std::ranges::count(mates, false, &Mate::IsComputers) &&
    call.Now() > openedAt + std::ssize(mates) / 2 + 1;
}

void Room::Begin(Call& call, int64_t id, int64_t unitId, ChartCategory category) {
  auto music = ChartUtility::GetMusicIdByChartId(id);
  // Once the room's song is decided, other charts of it still pass, but no other song.
  if (!LiveMusicDifficultyMaster::GetByPK(music, ChartUtility::GetDifficultyByChartId(id)) ||
    ChartUtility::GetCategoryByChartId(id) != category || !IsOffered(id, call.Now()) || (musicId && music != musicId))
    throw Refusal{SongIsNotOffered};
  unit = unitId;
  auto& units = call.State<Units>().units;
  if (unit && std::ranges::find(units, unit, &UserUnitNetworkModel::userUnitId) == units.end()) throw Refusal{UnitIsUnknown};
  auto& songs = call.State<Songs>();
  musicId = music;
  chart = id;
  // Both times are set anew, so the others get ready again for this song.
  readyAt = call.Now();
  beginsAt = 0;
  own = {};
  isFinished = false;
  // Room and Songs keep the same number for this live. It is raised first, because 0 means that
  // none is running.
  playId = songs.playing = ++songs.lastPlay;
  songs.startedAt = call.Now();
  songs.chart = id;
  songs.mode = static_cast<int64_t>(LivePlayMode::Normal);
  songs.rate = rate;
  songs.unit = unit;
  songs.guest = songs.event = 0;
  songs.boost = songs.ticket = 0;
}

// Two mates get ready per second: with four of them it tells 1, 3 and 5 after 0, 1 and 2 seconds.
int64_t Room::ReadyCount(int64_t now) const { return readyAt ? 1 + std::clamp<int64_t>((now - readyAt) * 2, 0, std::ssize(mates)) : 0; }

bool Room::Starts(int64_t now) {
  // readyAt may move only until the beginning is fixed. Later SongTime knows a clock that was set
  // back by its being ahead of now.
  if (!beginsAt) readyAt = std::min(readyAt, now);
  if (!beginsAt && readyAt && ReadyCount(now) > std::ssize(mates)) beginsAt = now + 3;
  return beginsAt;
}

template<class Told> static void ReadCounts(LiveStanding& own, const Told& told) {
  own.score = Reached(told.score);
  own.combo = Reached(told.combo);
  auto notes = Reached(told.notes);
  own.notes.assign(notes.begin(), notes.end());
  // Once cleared stays cleared, even if a later report does not say so; the numbers above are
  // replaced.
  own.isSynchroClear |= told.isClearSynchroZone == 1;
}
void Room::Read(const ReqCoopLiveStatus& told) {
  ReadCounts(own, told);
  own.skillTaps = Reached(told.skillTapCount);
  own.isSynchroOver |= told.isFinishSynchroZone == 1;
}
void Room::Read(const ReqLiveResult& told) {
  ReadCounts(own, told);
  // A result without this count keeps the one from the last status.
  own.skillTaps = Reached(told.skillTapCount.value_or(own.skillTaps));
  own.tension = Reached(told.tension);
}

// The order matters: a finished room stays open, an unpaid one is closed but gives false, and a
// second call gives false too.
bool Room::Leave() { return !isFinished && std::exchange(isOpen, false) && isPaid; }

bool Room::IsCutOff(const ReqLiveResult& told) const {
  return beginsAt && !isFinished && told.result != static_cast<int64_t>(LiveResultType::Stop);
}

// After a clock that was set back the others have played to the end.
float Room::SongTime(int64_t now) const {
  if (!beginsAt) return -1;
  // If Starts fixes the beginning at 100, beginsAt is 103 and the music's second 0 is 106; before
  // that the time is negative.
  return now < readyAt ? std::numeric_limits<float>::max() : static_cast<float>(now - beginsAt - countIn);
}

static const LiveMusicMaster* SongOf(const Room& room) { return LiveMusicMaster::GetByPK(room.musicId); }

// All play the chart that the player chose, each as well as she can.
LiveStanding Room::Of(const Mate& mate, int64_t now) const {
  LiveStanding standing;
  auto song = SongOf(*this);
  auto difficulty = ChartUtility::GetDifficultyByChartId(chart);
  auto master = LiveMusicDifficultyMaster::GetByPK(musicId, difficulty);
  if (!song || !master || !beginsAt) return standing;
  // The share of the song that has been played. The limits also catch the count-in and the huge
  // time after a clock that was set back.
  float part = std::clamp(SongTime(now) / static_cast<float>(std::max(song->Length, 1)), 0.f, 1.f);
  auto notes = static_cast<float>(master->Notes) * part;
  auto count = [&](float share) { return static_cast<int64_t>(notes * share); };
  float mastery = mate.Mastery(difficulty), perfect = 0.55f + 0.43f * mastery, great = 0.25f - 0.23f * mastery;
  standing.score = static_cast<int64_t>(LiveStageConfig::ScoreMagnification * static_cast<float>(mate.Attack()) *
    (perfect + LiveStageConfig::EvaluationScoreRates[1] * great) * part);
  standing.combo = count(0.35f + 0.65f * mastery);
  standing.notes = {count(perfect), count(great), count(0.08f - 0.08f * mastery), 0, 0};
  // The last judgement takes what is left, so that the five add up to the notes so far: 500 notes
  // at mastery 0 give 275, 125, 40, 0 and 60.
  standing.notes[4] = static_cast<int64_t>(notes) - standing.notes[0] - standing.notes[1] - standing.notes[2];
  standing.tension = static_cast<int64_t>(200 + 400 * mate.skill);
  standing.skillTaps = count(0.04f);
  if (auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId)) {
    float length = zone->ZoneEndTime - zone->ZoneStartTime;
    // A zone of 20 seconds and skill 0.5 give 20 * 0.95 * 0.9, so the gauge is full after 17.1
    // seconds. The lowest skill that fills it needs 0.936 of the zone, so this comes before its
    // end.
    standing.isSynchroClear = mate.FillsGauge() && SongTime(now) > zone->ZoneStartTime + length * (1.25f - 0.6f * mate.skill) * 0.9f;
    standing.isSynchroOver = SongTime(now) > zone->ZoneEndTime;
  }
  return standing;
}

bool Room::AllFinished(int64_t now) const {
  auto song = SongOf(*this);
  return isFinished && (!song || SongTime(now) > static_cast<float>(song->Length));
}

void Room::Cheer(Call& call) {
  // hasCheered is set only when all have finished, so earlier calls do not use up the cheer.
  if (!AllFinished(call.Now()) || std::exchange(hasCheered, true)) return;
  for (auto& mate : mates)
    if (!mate.IsComputers()) call.server.chat.SendStamp(name, mate.userId, 5 + mate.userId % 4);
}

// ---- songs

std::vector<int32_t> OfferedSongs(int64_t now, ChartCategory category) {
  std::vector<int32_t> songs;
  for (auto& row : LiveMusicContentsMaster::Load()) {
    // A song has a row per difficulty but is listed once, at its first offered row.
    if (row.Category == static_cast<int32_t>(category) && IsOffered(row, now) && std::ranges::find(songs, row.MusicId) == songs.end())
      songs.push_back(row.MusicId);
  }
  return songs;
}

Engine::OrderedMap<int32_t, Engine::OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>> OfferedCharts(
  Call& call, int32_t musicId, ChartCategory category) {
  Engine::OrderedMap<int32_t, Engine::OrderedMap<int32_t, SongSelectMusicInfoNetworkModel>> music;
  auto& songs = call.State<Songs>();
  for (auto& row : LiveMusicContentsMaster::Load()) {
    // Rows are chosen by song and category, not by time.
    if (row.MusicId != musicId || row.Category != static_cast<int32_t>(category)) continue;
    auto& record = songs.records[Songs::KeyOf(row.MusicId, row.Difficulty)];
    music[row.MusicId][row.Difficulty] = {
      .record = record.Best(), .reward = record.Rewards(), .rating = static_cast<uint32_t>(record.rating), .categories = {row.Category}};
  }
  return music;
}

}
