// Lives in which the players of a room play against each other.
#include "net/messages/VersusLive.h"
#include "server/Rooms.h"

namespace Server::VersusLives {

using namespace NetworkModel;

static constexpr int64_t seats = 4, fewest = 2, cost = 10, mostRate = 10, mostBoost = 10;

static Room& OpenRoom(Call& call) {
  auto& room = call.State<Rooms>().against;
  if (!room.isOpen) throw Refusal{1320, "ルームはすでに閉じています。"};
  return room;
}
static int32_t RelationTo(Call& call, const Mate& mate) { return static_cast<int32_t>(Friends::Of(call).RelationTo(mate.userId)); }
static constexpr auto myself = static_cast<int32_t>(RelationType::Myself);
static constexpr auto boostItem = static_cast<int64_t>(ItemID::VslivePointBoost);

OPERATION(ResVsliveMusics) { answer.musicList = answer.opened = OfferedSongs(call.Now(), ChartCategory::Vslive); }

static void NeedPrice(Call& call, int64_t rate, int64_t boost) {
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  if (status.charisma < cost * rate) throw Refusal{1303, "CPが足りません。"};
  if (call.State<Items>().Count(boostItem) < boost) throw Refusal{1101, "アイテムが足りません。"};
}

OPERATION(ResVsliveJoin) {
  auto rate = asked.cpConsumeRate, boost = asked.boost, wish = asked.selectedMusicId;
  if (rate < 1 || rate > mostRate || boost < 0 || boost > mostBoost) throw Refusal{1302, "このブーストは使えません。"};
  NeedPrice(call, rate, boost);
  auto songs = OfferedSongs(call.Now(), ChartCategory::Vslive);
  auto& room = call.State<Rooms>().against;
  room.Open(call, "vs", seats - 1);
  room.rate = rate;
  room.boost = boost;
  if (!asked.isRandom && std::ranges::find(songs, wish) != songs.end()) room.wish = static_cast<int32_t>(wish);
  for (size_t i = 0; i < room.mates.size() && !songs.empty(); ++i)
    if (room.mates[i].skill > 0.25f) room.mates[i].musicId = songs[(static_cast<size_t>(room.openedAt) + i * 3) % songs.size()];
  answer.matchingEndTime = room.openedAt + Room::matchingSeconds;
  answer.stampServer = ChatAddress(call);
  answer.roomName = room.name;
  answer.maxMemberNum = seats;
  answer.minMemberNum = fewest;
}

OPERATION(ResVsliveMember) {
  auto& room = OpenRoom(call);
  auto& me = answer.memberList.emplace_back();
  IntroduceMe(me, call);
  me.relationType = myself;
  for (auto* mate : room.Present(call)) {
    auto& one = answer.memberList.emplace_back();
    mate->Who().Introduce(one, call.Now());
    one.relationType = RelationTo(call, *mate);
    one.unitName = mate->Who().unit;
  }
  answer.canMoveNextAction = room.IsComplete(call);
}

OPERATION(ResVsliveLeave) { call.State<Rooms>().against.isOpen = false; }

// Once for each room, at the latest when the live begins.
static void PayEntry(Call& call, Room& room) {
  if (std::exchange(room.isPaid, true)) return;
  PayCharisma(call, cost * room.rate);
  Pay(call, RewardType::Item, boostItem, room.boost);
}

OPERATION(ResVsliveMatched) {
  auto& room = OpenRoom(call);
  auto& status = call.State<UserStatus>();
  auto songs = OfferedSongs(call.Now(), ChartCategory::Vslive);
  if (songs.empty()) throw Refusal{1322, "いまはライブできる曲がありません。"};
  PayEntry(call, room);
  auto& mine = answer.memberMusic.emplace_back();
  mine.userName = status.userName;
  mine.relationType = myself;
  if (room.wish) mine.musicId = room.wish;
  for (auto& mate : room.mates) {
    auto& one = answer.memberMusic.emplace_back();
    one.userName = mate.Who().name;
    one.relationType = RelationTo(call, mate);
    if (mate.musicId) one.musicId = mate.musicId;
  }
  auto& chosen = answer.memberMusic[room.openedAt % answer.memberMusic.size()];
  chosen.hit = true;
  if (!room.musicId) room.musicId = chosen.musicId.value_or(songs[room.openedAt % songs.size()]);
  answer.music = OfferedCharts(call, room.musicId, ChartCategory::Vslive);
  Engine::CopyFields(answer.userStatus.emplace(), status);
  if (room.boost) answer.userItem = UserItem{.itemId = boostItem, .itemNum = call.State<Items>().Count(boostItem)};
}

OPERATION(ResVsliveStart) {
  auto& room = OpenRoom(call);
  PayEntry(call, room);
  room.Begin(call, asked.chartId, asked.unitId, ChartCategory::Vslive);
  room.atk = Reached(asked.atk);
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
  me.prepared = true;
  me.difficulty = difficulty;
  for (auto& mate : room.mates) {
    auto& one = answer.memberList.emplace_back();
    one.userId = mate.userId;
    one.userName = mate.Who().name;
    one.level = mate.Who().level;
    one.unitLeaderCardId = mate.LeaderCard(call.Now());
    one.relationType = RelationTo(call, mate);
    one.unitName = mate.Who().unit;
    one.difficulty = difficulty;
    one.prepared = room.ReadyCount(call.Now()) >= std::ssize(answer.memberList);
  }
  answer.canMoveNextAction = room.Starts(call.Now());
}

// In percent: harder charts count for more.
static constexpr int32_t difficultyBonus[]{0, 0, 5, 10, 20, 30};

OPERATION(ResVsliveFinish) {
  auto& room = call.State<Rooms>().against;
  if (!room.playId || asked.play != room.playId) throw Refusal{1310, "このライブはすでに終わっています。", "Home"};
  room.isFinished = true;
  room.Read(asked);
  int32_t difficulty = ChartUtility::GetDifficultyByChartId(room.chart), bonus = difficultyBonus[std::clamp(difficulty, 0, 5)];
  auto fill = [&](VsliveFinishMemberNetworkModel& member, const LiveStanding& standing) {
    auto number = [&](size_t i) { return static_cast<int32_t>(standing.notes[i]); };
    member.difficulty = difficulty;
    member.tension = static_cast<int32_t>(standing.tension);
    member.result = VsliveFinishResult{
      .score = static_cast<int32_t>(std::min<int64_t>(standing.score * (100 + bonus) / 100, std::numeric_limits<int32_t>::max())),
      .difficultyBonus = bonus,
      .combo = VsliveFinishCombo{static_cast<int32_t>(standing.combo), number(0), number(1), number(2), number(3), number(4)}};
  };
  auto& me = answer.memberList.emplace_back();
  IntroduceMe(me, call);
  me.unitLeaderCardId = LeaderCardOf(call, room);
  me.relationType = myself;
  me.atk = static_cast<int32_t>(room.atk);
  fill(me, room.own);
  room.Cheer(call);
  if (!room.AllFinished(call.Now())) return;
  answer.canMoveNextAction = true;
  for (auto& mate : room.mates) {
    auto& one = answer.memberList.emplace_back();
    mate.Who().Introduce(one, call.Now());
    one.unitName = mate.Who().unit;
    one.unitLeaderCardId = mate.LeaderCard(call.Now());
    one.relationType = RelationTo(call, mate);
    one.atk = static_cast<int32_t>(15'000 + 15'000 * mate.skill);
    fill(one, room.Of(mate, call.Now()));
  }
  for (auto& one : answer.memberList)
    one.result->rank = 1 +
      static_cast<int32_t>(std::ranges::count_if(answer.memberList, [&](auto& other) { return other.result->score > one.result->score; }));
  room.place = answer.memberList[0].result->rank;
  room.isOpen = false;
}

}

void Server::TellAgainst(Call& call, NetworkModel::ResLiveResult& answer) {
  auto& room = call.State<Rooms>().against;
  auto& versus = EventOf(OpenEventType::Vslive);
  auto& event = answer.eventInfo.emplace();
  static_cast<NetworkModel::EventInfo&>(event) = InfoOf(call, versus);
  room.isOpen = false;
  if (room.place && answer.acquisition)
    GivePoints(call, versus, (500 - 100 * room.place) * room.rate * (1 + room.boost), event, *answer.acquisition);
}
