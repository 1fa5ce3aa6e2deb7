// Lives that a room plays together.
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "net/messages/CoopLive.h"
#include "server/Rooms.h"
#include <numeric>

namespace Server::CoopLives {

using namespace NetworkModel;

// Leads a room through a shared live: joining, matching, starting, reporting during the song,
// finishing, and the event points at the end. The handlers share one Room in the player's state,
// whose flags tell how far it has come: isOpen, isPaid, beginsAt and isFinished. Joining only
// checks the stamina, and PayEntry takes it later, so leaving before the song can give it back.
// During play each report updates the player's standing, and missions reached are gathered in the
// room until TellTogether turns them into points and closes it.
static constexpr int64_t seats = 8, fewest = 4, mostRate = 5;
static constexpr size_t mateCount = 5;          // the client fills the other seats with its own

static const Event& TheEvent() { return EventOf(OpenEventType::CoopLive); }

static Room& OpenRoom(Call& call) {
  auto& room = call.State<Rooms>().together;
  if (!room.isOpen) throw Refusal{RoomIsClosed};
  return room;
}

// Whoever comes to the top while her room still plays was cut off from it.
static const EventDetails together(OpenEventType::CoopLive, {.top = [](Call& call, ResEventTop& answer) {
  answer.achievedMeteorsMissionIdList = CatchUp(call, TheEvent()).missions;
  // LeaveTogether may give stamina back, so it has to run before the event's info is read for the
  // answer.
  if (auto notice = LeaveTogether(call)) answer.disconnectionInfo = DisconnectionInfo{notice->title, notice->description};
  answer.eventInfo->cpInfo = InfoOf(call, TheEvent()).cpInfo;        // with what has come back
}});

OPERATION(ResCoopLiveJoin) {
  NeedOpen(call, TheEvent());
  if (asked.cpConsumeRate < 1 || asked.cpConsumeRate > mostRate) throw Refusal{CannotBoost};
  NeedStamina(call, TheEvent(), asked.cpConsumeRate);
  auto& room = call.State<Rooms>().together;
  room.Open(call, "coop", {mateCount});
  // The amount is only noted here. PayEntry, GiveBackEntry and the points at the end all work with
  // this rate.
  room.rate = asked.cpConsumeRate;
  room.Welcome(call, seats, fewest, answer);
}

OPERATION(ResCoopLiveMember) {
  auto& room = OpenRoom(call);
  answer.matchingEndTime = room.openedAt + Room::matchingSeconds;
  IntroduceMe(answer.memberList.emplace_back(), call);
  for (auto* mate : room.Present(call)) mate->Who().Introduce(answer.memberList.emplace_back(), call.Now());
  answer.canMoveNextAction = room.IsComplete(call);
}

// Once for each room, at the latest when the live begins.
static void PayEntry(Call& call, Room& room) {
  // The exchange sets the flag and returns its old value, so a second call takes nothing. Both
  // ResCoopLiveMatched and ResCoopLiveStart call this, whichever comes first pays.
  if (!std::exchange(room.isPaid, true)) PayStamina(call, TheEvent(), room.rate);
}
// Whoever has gone before the song began has had nothing for it.
static bool GiveBackEntry(Call& call, Room& room) {
  // The test of beginsAt comes first, so isPaid is left alone once a start time is set. True is
  // returned only when stamina really went back, and LeaveTogether chooses its words by that.
  if (room.beginsAt || !std::exchange(room.isPaid, false)) return false;
  if (auto& playing = call.State<Songs>().playing; playing == room.playId) playing = 0;        // nor will there be a result
  CatchUp(call, TheEvent()).stamina += room.rate;
  return true;
}

OPERATION(ResCoopLiveLeave) {
  auto& room = call.State<Rooms>().together;
  // Closing by exchange makes a second leave do nothing.
  if (std::exchange(room.isOpen, false)) GiveBackEntry(call, room);
}

OPERATION(ResCoopLiveMatched) {
  auto& room = OpenRoom(call);
  auto songs = OfferedSongs(call.Now(), ChartCategory::CoopLive);
  if (songs.empty()) throw Refusal{RoomHasNoSongs};
  // Chosen once and then kept, so asking again gives the same song. With 10 songs, a room opened
  // at 1003 takes the one at index 3. The check for an empty list above also keeps the remainder
  // from dividing by 0.
  if (!room.musicId) room.musicId = songs[room.openedAt % songs.size()];
  PayEntry(call, room);
  // Read after PayEntry, so the client sees the stamina that is left.
  answer.eventCp = InfoOf(call, TheEvent()).cpInfo;
  answer.music = OfferedCharts(call, room.musicId, ChartCategory::CoopLive);
}

OPERATION(ResCoopLiveItem) { RefillStamina(call, TheEvent(), ItemEffectType::MeteorsEnergy, asked, answer); }

// ---- playing

OPERATION(ResCoopLiveStart) {
  auto& room = OpenRoom(call);
  PayEntry(call, room);
  room.Begin(call, asked.chartId, asked.unitId, ChartCategory::CoopLive);
  answer.playId = room.playId;
  // As many as will fill their gauge, or one more: then it takes the player.
  room.needNum = std::max<int64_t>(std::ranges::count_if(room.mates, &Mate::FillsGauge) + (room.openedAt % 3 != 1), 1);
}

OPERATION(ResCoopLiveWait) {
  auto& room = OpenRoom(call);
  answer.canMoveNextAction = room.Starts(call.Now());
  answer.readyMemberCount = room.ReadyCount(call.Now());
  answer.liveStartTime = room.beginsAt;
  // Set at the start: with 3 mates who fill their gauge it is 4, or 3 if openedAt leaves 1 when
  // divided by 3. It is at least 1.
  answer.meteorsTimeNeedNum = room.needNum;
}

static std::vector<LiveStanding> Everybody(const Room& room, int64_t now) {
  // The player comes first, then the mates as they stand at that moment. Seats that the client
  // fills itself are not in the list, so they add nothing to missions.
  std::vector<LiveStanding> all{room.own};
  for (auto& mate : room.mates) all.push_back(room.Of(mate, now));
  return all;
}

static int64_t ClearNum(const std::vector<LiveStanding>& all) { return std::ranges::count(all, true, &LiveStanding::isSynchroClear); }

// Judges one mission from the standings of everybody. Kinds that use sum compare a total of the
// whole room, while those that use reached count members: Param1 100 and Param2 3 in
// MaxComboClearNum ask for three members with a combo of 100 or more.
static bool IsAchieved(const CoopliveMissionMaster& mission, const Room& room, const std::vector<LiveStanding>& all) {
  using enum CoopliveMissionMaster::MeteorsMissionCategory;
  auto sum = [&](auto value) {
    int64_t total = 0;
    for (auto& one : all) total += value(one);
    return total;
  };
  auto reached = [&](auto holds) { return std::ranges::count_if(all, holds) >= mission.Param2; };
  auto steps = LiveRewardMaster::GetRewardListDictionary(room.musicId, ChartUtility::GetDifficultyByChartId(room.chart))[0];
  switch (static_cast<CoopliveMissionMaster::MeteorsMissionCategory>(mission.Category)) {
    case TotalScore: return sum([](auto& one) { return one.score; }) >= mission.Param1;
    case ScoreClearNum: return reached([&](auto& one) { return one.score >= mission.Param1; });
    case TotalMaxCombo: return sum([](auto& one) { return one.combo; }) >= mission.Param1;
    case MaxComboClearNum: return reached([&](auto& one) { return one.combo >= mission.Param1; });
    // Tension waits until Finish has set isFinished. Achieve doesn't take a mission back, so a
    // value from the middle of the song must not decide it.
    case TotalTension: return room.isFinished && sum([](auto& one) { return one.tension; }) >= mission.Param1;
    case TensionClearNum: return room.isFinished && reached([&](auto& one) { return one.tension >= mission.Param1; });
    case NoteTapNum: return mission.Param1 == 5 && sum([](auto& one) { return one.skillTaps; }) >= mission.Param2;
    case EvaluationNum: {
      // Tells how many of the leading note counts are added up: Param1 2 takes the first two. The
      // clamp keeps the range between one and five entries.
      auto worst = static_cast<size_t>(std::clamp(mission.Param1, 1, 5));
      return sum([&](auto& one) {
        return std::accumulate(one.notes.begin(), one.notes.begin() + static_cast<ptrdiff_t>(worst), int64_t{0});
      }) >= mission.Param2;
    }
    case SkillActivationNum: return sum([](auto& one) { return one.skillTaps; }) >= mission.Param1;
    case ScoreRankClearNum: {
      auto step = std::ranges::find(steps, mission.Param1, [](auto* row) { return row->Rank; });
      // A rank that the song's reward list lacks can't be reached; the test for the end also
      // guards the access to Border.
      return step != steps.end() && reached([&](auto& one) { return one.score >= (*step)->Border; });
    }
    case MeteorsTimeClear: {
      auto zone = CoopliveSynchroZoneMaster::GetByPK(room.musicId);
      return zone && ClearNum(all) >= room.needNum && std::ranges::all_of(all, &LiveStanding::isSynchroOver);
    }
  }
  return false;
}

static void Achieve(Room& room, const std::vector<LiveStanding>& all) {
  for (auto& mission : CoopliveMissionMaster::Load())
    if (mission.MusicId == room.musicId && std::ranges::find(room.missions, mission.CoopliveMissionId) == room.missions.end() &&
      IsAchieved(mission, room, all))
      room.missions.push_back(mission.CoopliveMissionId);
}

OPERATION(ResCoopLiveStatus) {
  auto& room = OpenRoom(call);
  // The report must be read before the standings are gathered, or missions would be judged by the
  // player's previous numbers.
  room.Read(asked);
  auto all = Everybody(room, call.Now());
  Achieve(room, all);
  answer.achievedMissionIdList = room.missions;
  answer.synchroZoneClearNum = ClearNum(all);
  answer.isFinishAllSynchroZone = std::ranges::all_of(all, &LiveStanding::isSynchroOver);
  answer.canMeteorsTime = answer.synchroZoneClearNum >= room.needNum;
}

static std::vector<CoopLiveMemberResultStatus> Results(Call& call, const Room& room) {
  std::vector<CoopLiveMemberResultStatus> list;
  auto& me = list.emplace_back();
  IntroduceMe(me, call);
  me.score = room.own.score;
  me.relationType = static_cast<int64_t>(RelationType::Myself);
  if (!room.AllFinished(call.Now())) return list;
  for (auto& mate : room.mates) {
    auto& one = list.emplace_back();
    mate.Who().Introduce(one, call.Now());
    one.score = room.Of(mate, call.Now()).score;
    one.relationType = static_cast<int64_t>(Friends::Of(call).RelationTo(mate.userId));
  }
  // Those whom the client has put on the seats that were left.
  for (int64_t number = 1; std::ssize(list) < seats; ++number)
    list.push_back({.score = room.Of({.skill = 0}, call.Now()).score, .dummyId = number});
  // TellTogether reads the rank from this order. Equal scores may stand either way round.
  std::ranges::sort(list, std::greater(), &CoopLiveMemberResultStatus::score);
  return list;
}

static void Finish(Call& call, Room& room, const ReqLiveResult& told) {
  // Set before Achieve, which otherwise would still pass over the tension missions.
  room.isFinished = true;
  room.Read(told);
  Achieve(room, Everybody(room, call.Now()));
}

OPERATION(ResCoopLiveFinish) {
  auto& room = call.State<Rooms>().together;
  // The first test keeps a room that has no play yet from matching a request with play 0.
  if (!room.playId || asked.play != room.playId) throw Refusal{LiveIsOver};
  Finish(call, room, asked);
  answer.canMoveNextAction = room.AllFinished(call.Now());
  answer.memberList = Results(call, room);
  room.Cheer(call);
}

}

std::optional<NetworkModel::ForcePopupInfoNetworkModel> Server::LeaveTogether(Call& call) {
  auto& room = call.State<Rooms>().together;
  if (!room.Leave()) return std::nullopt;
  // This choice also does the giving back: GiveBackEntry changes the stamina and its answer picks
  // the sentence.
  auto price = CoopLives::GiveBackEntry(call, room) ? "曲が始まる前だったので、メテオエナジー（{}）は戻りました。"
                                                    : "使ったメテオエナジー（{}）は、戻りません。";
  return NetworkModel::ForcePopupInfoNetworkModel{.id = room.NoticeId(),
    .title = "ルームとの接続が切れました",
    .description =
      "さっきのルームには、戻れません。\n" + fmt::format(fmt::runtime(price), room.rate) + "\nまた、いっしょにうたいましょう！",
    .sceneName = fmt::format("CoopLiveTop,{}", CoopLives::TheEvent().Id()),
    .label = "みんなでステージへ"};
}

void Server::TellTogether(Call& call, const NetworkModel::ReqLiveResult& asked, NetworkModel::ResLiveResult& answer) {
  using namespace CoopLives;
  auto& room = call.State<Rooms>().together;
  // A player who was cut off has her result taken over here, so that her missions still count
  // below.
  if (room.IsCutOff(asked)) Finish(call, room, asked);
  auto& event = answer.eventInfo.emplace();
  // Fills only the base part of the event, so the room's own info has to be added separately.
  static_cast<EventInfo&>(event) = InfoOf(call, TheEvent());
  auto& info = event.coopInfo.emplace();
  info.memberList = Results(call, room);
  info.achievedMissionIdList.assign(room.missions.begin(), room.missions.end());
  info.rank = 1 +
    std::ranges::find(info.memberList, static_cast<int64_t>(RelationType::Myself), &CoopLiveMemberResultStatus::relationType) -
    info.memberList.begin();
  // The player's share is fixed and missions add the rest. With missions worth 250 and rate 2, the
  // total is (100 + 250) * 2 = 700, of which 200 are her own and 500 come from the room.
  int64_t own = 100, points = own;
  auto& known = CatchUp(call, TheEvent()).missions;
  for (auto id : info.achievedMissionIdList) {
    if (auto mission = CoopliveMissionMaster::GetByPK(id)) points += mission->Point;
    // The event's list outlives the room and holds each id once, but a mission reached again in
    // another room still brings its points.
    if (!std::ranges::count(known, id)) known.push_back(id);
  }
  if (room.isFinished && answer.acquisition) {
    GivePoints(call, TheEvent(), {.basic = points * room.rate}, event, *answer.acquisition);
    event.eventPointInfo->myEarned = own * room.rate;
    event.eventPointInfo->coopEarned = (points - own) * room.rate;
    answer.transition.push_back(LiveResultTransitionId::EventReward);
  }
  // From here on OpenRoom refuses, so a later request can't go on with this room.
  room.isOpen = false;
}
