// Rooms that play together and against each other, as the game's screens ask for them.
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "net/messages/CoopLive.h"
#include "net/messages/Home.h"
#include "net/messages/VersusLive.h"
#include "player/ItemMaster.h"
#include "presents/MissionMaster.h"
#include "server/Calendar.h"
#include "server/Rooms.h"
#include "tests/support/AtServer.h"
#include <gmock/gmock.h>

using namespace NetworkModel;
using testing::Contains;
using testing::ElementsAre;

struct RoomTest : AtServer {
  RoomTest() {
    LiveMusicMaster::Provide({{.MusicId = 1, .MusicName = "歌", .Length = 60}});
    LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 2, .Level = 8, .Notes = 200}});
    LiveMusicContentsMaster::Provide({{.Category = 10, .MusicId = 1, .Difficulty = 2}, {.Category = 13, .MusicId = 1, .Difficulty = 2}});
    LiveRewardMaster::Provide({});
    CoopliveSynchroZoneMaster::Provide({{.MusicId = 1, .ZoneStartTime = 10, .ZoneEndTime = 20, .MeteorsTimeStartTime = 30}});
    CoopliveMissionMaster::Provide(
      {{.CoopliveMissionId = 101, .MusicId = 1, .Category = 1, .Param1 = 100}, {.CoopliveMissionId = 102, .MusicId = 1, .Category = 11},
        {.CoopliveMissionId = 103, .MusicId = 1, .Category = 1, .Param1 = 1 << 30}});
    server.chat.Enter([this](auto& text) { stamps += text.find("resStamp") != text.npos; });
  }
  // Asks once a second, as the game does, until everybody may move on.
  template<class T> T Poll(const typename T::Takes& asked = {}) {
    for (int i = 0; i < 200; ++i, ++time)
      if (auto answer = Ask<T>(asked); answer.canMoveNextAction) return answer;
    ADD_FAILURE() << T::ApiName << " never ends";
    return {};
  }
  static ReqLiveResult Result(int64_t play) {
    return {.play = play, .result = 1, .score = 123456, .combo = 150, .notes = {180, 10, 5, 2, 3}, .tension = 300, .totalNotes = 200};
  }
  ResEventTop Versus() { return Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::Vslive)}); }
  ResLiveResult SingAgainst(int64_t score = 123456) {
    Ask<ResVsliveJoin>({.cpConsumeRate = 1});
    Poll<ResVsliveMember>();
    auto result = Result(Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15}).playId);
    result.score = score;
    Poll<ResVsliveWait>();
    Poll<ResVsliveFinish>(result);
    return Ask<ResLiveResult>(result);
  }
  int stamps = 0;
};

TEST_F(RoomTest, ARoomPlaysTogether) {
  EXPECT_EQ(Refused<ResCoopLiveMember>(), RoomIsClosed);
  for (int rate : {0, -3, 6}) EXPECT_EQ(Refused<ResCoopLiveJoin>({.cpConsumeRate = rate}), CannotBoost);
  auto room = Ask<ResCoopLiveJoin>({.cpConsumeRate = 2});
  EXPECT_EQ(room.stampServer, "ws://local/");
  server.chat.Receive(1, R"({"type":"reqJoin","data":{"roomName":")" + room.roomName + R"(","userId":1}})");
  auto members = Poll<ResCoopLiveMember>().memberList;
  EXPECT_EQ(members.size(), 6u);
  EXPECT_EQ(stamps, 5);                          // everybody says hello
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Ask<ResCoopLiveMatched>().eventCp->current, 3);          // paid once
  EXPECT_EQ(Refused<ResCoopLiveStart>({.chartId = 99210, .unitId = 0}), SongIsNotOffered);
  EXPECT_EQ(Refused<ResCoopLiveStart>({.chartId = 1210, .unitId = 77}), UnitIsUnknown);
  auto play = Ask<ResCoopLiveStart>({.chartId = 1210, .unitId = 0}).playId;

  auto wait = Poll<ResCoopLiveWait>();
  EXPECT_EQ(wait.readyMemberCount, 6);
  EXPECT_EQ(wait.liveStartTime, time + 3);
  EXPECT_GT(wait.meteorsTimeNeedNum, 0);
  auto tell = [&](int isClear, int isOver) {
    return Ask<ResCoopLiveStatus>({.notes = {9, 0, 0, 0, 0},
      .score = 900,
      .combo = 9,
      .skillTapCount = 1,
      .isClearSynchroZone = isClear,
      .isFinishSynchroZone = isOver});
  };
  auto before = tell(0, 0);
  EXPECT_EQ(std::tuple(before.canMoveNextAction, before.synchroZoneClearNum, before.canMeteorsTime), std::tuple(false, 0, false));
  time += 30;
  EXPECT_FALSE(tell(1, 0).isFinishAllSynchroZone);         // the player's own zone is not over
  auto after = tell(1, 1);
  EXPECT_TRUE(after.isFinishAllSynchroZone);
  EXPECT_TRUE(after.canMeteorsTime);                       // the player always makes it possible
  EXPECT_THAT(after.achievedMissionIdList, ElementsAre(101, 102));

  EXPECT_EQ(Refused<ResCoopLiveFinish>(Result(play + 1)), LiveIsOver);
  EXPECT_EQ(Ask<ResCoopLiveFinish>(Result(play)).memberList.size(), 1u);
  auto results = Poll<ResCoopLiveFinish>(Result(play)).memberList;
  ASSERT_EQ(results.size(), 8u);
  EXPECT_EQ(std::ranges::count_if(results, [](auto& one) { return one.dummyId.has_value(); }), 2);
  EXPECT_EQ(stamps, 10);                         // and is glad
  EXPECT_TRUE(std::ranges::is_sorted(results, std::greater(), &CoopLiveMemberResultStatus::score));
  auto info = Ask<ResLiveResult>(Result(play)).eventInfo->coopInfo;
  EXPECT_EQ(info->memberList.at(info->rank - 1).relationType, 4);
  EXPECT_EQ(Refused<ResLiveResult>(Result(play)), LiveIsOver);
  EXPECT_EQ(State<Server::Events>().progress.begin()->second.points, 200);
  EXPECT_EQ(State<Server::Songs>().records.begin()->second.score, 123456);

  // The top knows what rooms have achieved, and who has lost hers.
  auto top = [&] { return Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::CoopLive)}); };
  EXPECT_THAT(top().achievedMeteorsMissionIdList, ElementsAre(101, 102));
  EXPECT_FALSE(top().disconnectionInfo);
  Ask<ResCoopLiveJoin>({.cpConsumeRate = 1});
  Poll<ResCoopLiveMember>();
  Ask<ResCoopLiveMatched>();
  auto told = top();
  EXPECT_TRUE(told.disconnectionInfo);
  EXPECT_EQ(told.eventInfo->cpInfo->current, 3) << "with what has come back";
  EXPECT_FALSE(top().disconnectionInfo);
  EXPECT_EQ(Refused<ResCoopLiveMember>(), RoomIsClosed);
}

// Neither those who gather, nor those who get ready, nor those who sing wait for a clock that was set back.
TEST_F(RoomTest, AClockThatIsSetBackHoldsNobodyUp) {
  auto setBack = [this] { time -= 7200; };
  Ask<ResCoopLiveJoin>({.cpConsumeRate = 1});
  setBack();
  Poll<ResCoopLiveMember>();
  auto play = Ask<ResCoopLiveStart>({.chartId = 1210}).playId;
  setBack();
  Poll<ResCoopLiveWait>();
  setBack();
  auto results = Poll<ResCoopLiveFinish>(Result(play)).memberList;
  EXPECT_EQ(results.size(), 8u);
  for (auto& one : results) EXPECT_GT(one.score, 0);
}

// Nothing is to be gained by giving up at once, nor by leaving out what costs something: each live is paid for.
TEST_F(RoomTest, AStartedLiveGivesNothingBack) {
  constexpr int64_t together = 1210, against = 1213;               // charts
  auto stop = [&](int64_t play) { Ask<ResLiveResult>({.play = play, .result = 3}); };
  Ask<ResCoopLiveJoin>({.cpConsumeRate = 5});
  EXPECT_EQ(Refused<ResCoopLiveStart>({.chartId = against}), SongIsNotOffered);
  stop(Ask<ResCoopLiveStart>({.chartId = together}).playId);
  EXPECT_EQ(State<UserStatus>().charisma, 100);
  EXPECT_EQ(Refused<ResCoopLiveStart>({.chartId = together}), RoomIsClosed);
  EXPECT_EQ(Refused<ResCoopLiveJoin>({.cpConsumeRate = 1}), NotEnoughEventCp);

  Ask<ResVsliveJoin>({.cpConsumeRate = 2});
  stop(Ask<ResVsliveStart>({.chartId = against}).playId);
  EXPECT_EQ(State<UserStatus>().charisma, 80);
  EXPECT_EQ(Refused<ResVsliveStart>({.chartId = against}), RoomIsClosed);
}

// Nobody has heard that she has left: then the next room gives back what the last one cost, unless its song has begun.
TEST_F(RoomTest, WhoComesAgainHasPaidForOneRoom) {
  for (bool begins : {false, true}) {
    server.players.Find(id)->Get<UserStatus>().charisma = 10;
    Ask<ResVsliveJoin>({.cpConsumeRate = 1});
    Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15});
    if (begins) Poll<ResVsliveWait>();
    EXPECT_EQ(Refused<ResVsliveJoin>({.cpConsumeRate = 1}), begins ? NotEnoughCharisma : 0);
  }
}

TEST_F(RoomTest, ARoomPlaysAgainstEachOther) {
  auto join = [](int rate, int boost) { return ReqVsliveJoin{.cpConsumeRate = rate, .boost = boost, .selectedMusicId = 1}; };
  EXPECT_EQ(Refused<ResVsliveJoin>(join(1, 2)), NotEnoughItems);
  EXPECT_EQ(Refused<ResVsliveJoin>(join(1, -2)), CannotBoost);
  EXPECT_THAT(Ask<ResVsliveMusics>().musicList, ElementsAre(1));
  time += 3 - time % 3 + 1;                      // when everybody comes
  Ask<ResVsliveJoin>(join(3, 0));
  EXPECT_EQ(Poll<ResVsliveMember>().memberList.size(), 4u);
  for (int i = 0; i < 2; ++i) {
    auto matched = Ask<ResVsliveMatched>();
    EXPECT_EQ(matched.userStatus->charisma, 70);
    EXPECT_EQ(std::ranges::count(matched.memberMusic, true, &VsliveMemberMusicNetworkModel::hit), 1);
    EXPECT_EQ(matched.music.begin()->first, 1);
  }
  auto play = Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15, .atk = 9000, .tension = 500}).playId;
  auto ready = Poll<ResVsliveWait>().memberList;
  for (auto& member : ready) {
    EXPECT_TRUE(member.prepared);
    EXPECT_EQ(member.eventPointRank > 0, &member != &ready.front());       // she has won no points yet
  }
  auto members = Poll<ResVsliveFinish>(Result(play)).memberList;
  for (auto& member : members) EXPECT_NEAR(member.atk, 9000, 9000 / 5);          // they are about as strong as she is
  std::vector<int> ranks;
  for (auto& member : members) ranks.push_back(member.result->rank);
  EXPECT_THAT(ranks, testing::UnorderedElementsAre(1, 2, 3, 4));
  EXPECT_EQ(members[0].result->score, 123456 * 105 / 100);
  EXPECT_TRUE(Ask<ResLiveResult>(Result(play)).score);
}

// Who ends the game in the middle of it comes in last, and reads so at home.
TEST_F(RoomTest, LeavingARoomIsLosing) {
  auto isTold = [this](const char* words) { return Post(ResHome::ApiName, {}).body.contains(words); };
  SingAgainst(2'000'000);
  EXPECT_EQ(Versus().eventInfo->voltageInfo->current, 90);
  EXPECT_FALSE(isTold("対バンが途中で終わりました"));
  Ask<ResVsliveJoin>({.cpConsumeRate = 1});
  Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15});
  EXPECT_TRUE(isTold("使った分は戻りました"));                  // its song had not begun
  EXPECT_EQ(State<UserStatus>().charisma, 90);
  EXPECT_EQ(Versus().eventInfo->voltageInfo->current, 90);
  Ask<ResVsliveJoin>({.cpConsumeRate = 1});
  Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15});
  Poll<ResVsliveWait>();
  EXPECT_TRUE(isTold("ボルテージが40下がりました"));
  EXPECT_EQ(State<UserStatus>().charisma, 80);
  EXPECT_EQ(Versus().eventInfo->voltageInfo->current, 50);
  EXPECT_FALSE(isTold("対バンが途中で終わりました"));
  EXPECT_EQ(Refused<ResVsliveMember>(), RoomIsClosed);
  for (int64_t days : {366, -366}) {             // the clock was wrong
    time += days * 86400;
    EXPECT_EQ(Versus().eventInfo->voltageInfo->current, days > 0 ? 0 : 50);
  }

  // Once it has begun, the price is gone; whoever says that she leaves gets it back before.
  for (bool begins : {false, true}) {
    auto stamina = [&] { return Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::CoopLive)}).eventInfo->cpInfo->current; };
    auto before = stamina();
    Ask<ResCoopLiveJoin>({.cpConsumeRate = 2});
    auto play = Ask<ResCoopLiveStart>({.chartId = 1210}).playId;
    if (begins) Poll<ResCoopLiveWait>();
    Ask<ResCoopLiveLeave>();
    Ask<ResCoopLiveLeave>();
    if (!begins) EXPECT_EQ(Refused<ResLiveResult>(Result(play)), LiveIsOver) << "it has not been paid for";
    EXPECT_EQ(stamina(), before - (begins ? 2 : 0));
    if (!begins) EXPECT_EQ(Refused<ResLiveResult>(Result(play)), LiveIsOver) << "and it has brought nothing";
  }

  // Who comes home only in the event's next round has nothing left to lose, and gets it back as well.
  Ask<ResVsliveJoin>({.cpConsumeRate = 1});
  Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15});
  time += 30 * 86400;
  EXPECT_FALSE(isTold("対バンが途中で終わりました"));
  EXPECT_EQ(State<UserStatus>().charisma, 110) << "beside what has recovered since";
}

TEST_F(RoomTest, ALegendComesToTheFirstOfEachThreeLives) {
  ItemMaster::Provide({{.ItemId = 4}});          // that the event's points bring
  std::vector<std::string> met;
  for (int64_t score : {2'000'000, 2'000'000, 2'000'000, 800'000}) {
    auto legend = SingAgainst(score).eventInfo->rareBossInfo;
    met.push_back(!legend ? "" : legend->rewards ? "beaten" : "better");
  }
  EXPECT_THAT(met, ElementsAre("beaten", "", "", "better"));
  EXPECT_EQ(State<UserStatus>().coin, Server::rareBossCoins);
}

// Whoever was told at home that she has come in last, and whose result then comes after all, has sung once, and for what she was told.
TEST_F(RoomTest, AResultThatComesLateCountsOnce) {
  for (bool isInNextRound : {false, true}) {
    Ask<ResVsliveJoin>({.cpConsumeRate = 1});
    Poll<ResVsliveMember>();
    auto result = Result(Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15}).playId);
    result.score = 2'000'000;
    EXPECT_EQ(Poll<ResVsliveWait>().rareBossInfo.has_value(), !isInNextRound);
    Post(ResHome::ApiName, {});
    if (isInNextRound) time += 14 * 86400;
    auto event = *Ask<ResLiveResult>(result).eventInfo;
    EXPECT_TRUE(event.rareBossInfo);
    EXPECT_EQ(event.voltageInfo->current, 90);
  }
}

// Nobody loses in a room; but a song that nobody has touched is not cleared.
TEST_F(RoomTest, WhoOnlyStandsThereHasNotSung) {
  auto before = State<UserStatus>();
  Ask<ResVsliveJoin>({.cpConsumeRate = 1});
  auto told = Result(Ask<ResVsliveStart>({.chartId = 1213, .eventType = 15}).playId);
  told.score = told.combo = 0;
  told.notes = {0, 0, 0, 0, 100};
  Poll<ResVsliveWait>();
  Poll<ResVsliveFinish>(told);
  auto result = Ask<ResLiveResult>(told);
  EXPECT_FALSE(result.reward);
  EXPECT_EQ(result.eventInfo->voltageInfo->liveResultRank, 4);
  EXPECT_EQ(State<UserStatus>().exp, before.exp);
}

// Days begin at four, not at midnight.
TEST_F(RoomTest, RichLivesAreCountedByTheDay) {
  auto left = [this] { return Versus().eventInfo->blitzPointInfo->remain; };
  auto midnight = Server::StartOfDay(Server::DayOf(time) + 1) - 4 * 3600;
  time = midnight - 1800;
  EXPECT_EQ(left(), 3);
  SingAgainst();
  EXPECT_EQ(left(), 2);
  time = midnight + 600;
  EXPECT_EQ(left(), 2);
  time = midnight + 5 * 3600;
  EXPECT_EQ(left(), 3);

  EXPECT_EQ(Refused<ResVsliveJoin>({.cpConsumeRate = 1}), VersusIsClosed);     // early in the morning nobody is let in
  time = Versus().termInfo->nextStartTime;
  Ask<ResVsliveJoin>({.cpConsumeRate = 1});

  // Once it is over, its points last until the next one begins.
  auto round = Server::RoundAt(Server::EventOf(OpenEventType::Vslive), time);
  time = round.end;
  EXPECT_EQ(Versus().termInfo->nextStartTime, round.next);
}

// Each fourth time the quests are the main event, and lives against others bring nothing but points for the shop.
TEST_F(RoomTest, SometimesItIsHeldBesideAnotherEvent) {
  constexpr auto beginner = static_cast<int32_t>(MissionCategory::Beginner);
  MissionMaster::Provide(
    {{.Category = beginner, .MissionId = 1, .MissionType = 13, .EventType = static_cast<int32_t>(OpenEventType::Vslive), .TargetNum = 500},
      {.Category = beginner, .MissionId = 2, .MissionType = 1, .TargetNum = 100}});
  EXPECT_TRUE(Versus().isMain);
  EXPECT_EQ(Ask<ResHome>().beginnerMission->missionId, 1);
  while (Versus().eventInfo->nth.value() % 4) time += 14 * 86400;
  EXPECT_FALSE(Versus().isMain);
  EXPECT_TRUE(Versus().parallelEventInfo->isMain);
  EXPECT_EQ(Ask<ResHome>().beginnerMission->missionId, 2);      // which can be fulfilled
  EXPECT_FALSE(Versus().eventInfo->buffInfo || Versus().eventGachaInfo);
  auto status = Ask<ResEventStatus>({.eventId = static_cast<int64_t>(OpenEventType::Vslive)});
  EXPECT_THAT(status.rewardCategories, ElementsAre(3));
  EXPECT_THAT(status.rankingCategories, ElementsAre(1));
  EXPECT_EQ(Refused<ResVsliveJoin>({.cpConsumeRate = 1, .boost = 1}), CannotBoost);
  auto result = SingAgainst();
  EXPECT_EQ(result.transition.back(), LiveResultTransitionId::VsliveBlitzResult);
  EXPECT_THAT(result.transition, testing::Not(Contains(LiveResultTransitionId::VsliveResult)));
  EXPECT_GT(result.eventInfo->blitzPointInfo->diff, 0);
  EXPECT_EQ(State<Server::Events>().progress[static_cast<int32_t>(OpenEventType::Vslive)].points, 0);
}
