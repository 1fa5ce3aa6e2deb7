// Rooms whose players sing against each other: whatever fails there leads out once, and who is shown when.
#include "tests/support/AtScreen.h"
#include "events/multiplayer/versus/VsliveFinish.h"
#include "events/multiplayer/versus/VsliveMusicSelectPopup.h"
#include "events/multiplayer/versus/VsliveWaitingMember.h"
#include "live/stage/Chart.h"
#include "player/Player.h"
#include "server/Rooms.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "storage/Session.h"
#include <gmock/gmock.h>

namespace Versus {

using namespace ovo::Event::Vslive;
using Server::Fault;
using testing::ElementsAre;

// Plays whole rooms against the tests' server and looks at what the player is shown. A test opens
// a scene, sets its faults, enters a room and lets time pass until a text, popup or scene appears;
// then the counted requests to leave tell whether she was led out once. The rules at the end hand
// values to models directly.
struct VersusTest : AtScreen {
  VersusTest() {
    server.onRequest = [this](auto& request) { leaves += request.path.ends_with("/leave"); };
  }
  // The server's clock goes with the game's: a room fills with time.
  bool PlayUntil(const std::function<bool()>& condition, double seconds) {
    // The distance between the clocks is fixed per call: with the server at 1000 and the game at
    // 12.7 seconds, start is 988, and at 15.2 the server reads 1003.
    return App::PlayUntil(
      [&, start = time - static_cast<int64_t>(Time::Seconds())] {
        time = start + static_cast<int64_t>(Time::Seconds());
        return condition();
      },
      seconds);
  }
  // An ASSERT in here ends only this method, so callers wrap it in ASSERT_NO_FATAL_FAILURE to stop
  // as well.
  void Arrive(Scene scene) {
    ASSERT_TRUE(PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 60))
      << NameOf(scene) << testing::PrintToString(Walks::Texts());
  }
  // The count restarts before the scene loads, so a test sees the leaving of this room alone.
  void EnterRoom(Scene room = Scene::VsliveWaitingMember) {
    leaves = 0;
    Session::Set(SessionKey::PreviousTransitionEventId, static_cast<int32_t>(OpenEventType::Vslive));
    SceneManager::Instance().LoadScene(room, std::make_shared<VsliveWaitingMemberLoadParameter>());
    Arrive(room);
  }
  int leaves = 0;
};

// Nobody touches anything: songs and units are chosen when the time is over.
TEST_F(VersusTest, WhateverFailsIsToldOnceAndLeadsToTheTop) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  bool isTimeSeen = false;
  for (auto [path, times] : {std::pair("vslive/member", 11), {"vslive/matched", 1}, {"vslive/start", 1}, {"vslive/wait", 11}}) {
    SCOPED_TRACE(path);
    server.faults.Add(path, Fault::Status, times);
    ASSERT_NO_FATAL_FAILURE(EnterRoom());
    // Besides looking for the error, each check notes whether the choice of songs showed its
    // remaining time. The note is kept across rounds, as one of them reaching it is enough.
    auto fails = [&] {
      isTimeSeen |= SceneManager::Instance().IsCurrentScene(Scene::VsliveMusicAndDifficultySelect) && Walks::Has("Time/Seconds");
      return Walks::Shows("通信エラー");
    };
    ASSERT_TRUE(PlayUntil(fails, 90)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    // No request to leave may go out while the message still waits for its OK.
    EXPECT_EQ(leaves, 0);
    Tap("OK", 0.5);
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::VsliveTop));
    EXPECT_EQ(Player::Instance().UserStatus.charisma, State<NetworkModel::UserStatus>().charisma);      // what was paid has come back
    App::Play(1);
    // Only start and wait expect the notice that 10 CP came back. The path is a const char*, so
    // the std::string makes this compare letters and not addresses.
    bool wasPaid = path != std::string("vslive/member") && path != std::string("vslive/matched");
    EXPECT_EQ(Walks::Shows("CPが10戻りました"), wasPaid) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    EXPECT_FALSE(Walks::Has("DevuPopup"));
    EXPECT_EQ(leaves, 1);
    EXPECT_FALSE(SceneManager::Instance().CanBackToScene(Scene::VsliveTop));   // the way back leads out of it
  }
  EXPECT_TRUE(isTimeSeen);                       // while she chooses the difficulty
}

TEST_F(VersusTest, WhoThinksBetterOfItIsAtTheTopAgain) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  ASSERT_NO_FATAL_FAILURE(EnterRoom());
  App::Play(1);
  Tap("Back", 0.5);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::VsliveTop));
  EXPECT_EQ(leaves, 1);
  App::Play(5);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::VsliveTop));    // no answer of the room comes after her
}

TEST_F(VersusTest, ThoseWhoSingTogetherComeBackTheSameWay) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  SceneManager::Instance().LoadScene(Scene::CoopLiveTop);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::CoopLiveTop));
  // The round with count 0 has no fault: there the player goes back by herself, and it must end
  // like the two that fail.
  for (auto [path, times] : {std::pair("", 0), {"cooplive/member", 11}, {"cooplive/matched", 1}}) {
    SCOPED_TRACE(path);
    if (times) server.faults.Add(path, Fault::Status, times);
    ASSERT_NO_FATAL_FAILURE(EnterRoom(Scene::CoopLiveWaitingMember));
    if (times) ASSERT_TRUE(PlayUntil([] { return Walks::Has("DevuPopup"); }, 90)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    Tap(times ? "OK" : "Back", 0.5);
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::CoopLiveTop));
    EXPECT_EQ(leaves, 1);
    EXPECT_FALSE(SceneManager::Instance().CanBackToScene(Scene::CoopLiveTop));
  }
}

// Tops lead to one another, and each needs its own stamina.
TEST_F(VersusTest, TheEventWhoseTopIsSeenIsTheCurrentOne) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  // Versus comes twice, so that a type kept from an earlier top would be noticed.
  for (auto type : {OpenEventType::Vslive, OpenEventType::QstLive, OpenEventType::Vslive}) {
    auto top = OpenEventTypeExtension::GetEventTopScene(type);
    SceneManager::Instance().LoadScene(top, OpenEventTypeExtension::GetEventTopLoadParameter(type, static_cast<int32_t>(type), false));
    ASSERT_NO_FATAL_FAILURE(Arrive(top));
    EXPECT_EQ(EventDataStore::Instance().EventType(), type);
  }
}

// The quests beside it have the missions then.
TEST_F(VersusTest, EveryFourthTimeItIsHeldWithoutMissions) {
  time += 23 * 86400;
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  auto event = OpenEventTypeExtension::GetEventTopLoadParameter(OpenEventType::Vslive, static_cast<int32_t>(OpenEventType::Vslive), false);
  SceneManager::Instance().LoadScene(Scene::VsliveTop, event);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::VsliveTop));
  EXPECT_FALSE(Walks::Shows("ミッション"));
}

// Somebody whose game ended in the middle of it.
TEST_F(VersusTest, WhoWasCutOffFromARoomIsTold) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  // A reference into the server's state, not a copy: the test opens the room here and sees below
  // that visiting the top has closed it.
  auto& room = server.players.Find(id)->Get<Server::Rooms>().together;
  room.isOpen = room.isPaid = true;
  SceneManager::Instance().LoadScene(Scene::CoopLiveTop);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::CoopLiveTop));
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("ルームとの接続が切れました"));
  EXPECT_FALSE(room.isOpen);
}

// This device has no chart of the song.
TEST_F(VersusTest, ARoomIsLeftWhenItsStageCannotOpen) {
  expectedError = "LiveStage cannot be opened";
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  for (auto [room, top] : {std::pair(Scene::VsliveWaitingMember, Scene::VsliveTop), {Scene::CoopLiveWaitingMember, Scene::CoopLiveTop}}) {
    SCOPED_TRACE(NameOf(room));
    ASSERT_NO_FATAL_FAILURE(EnterRoom(room));
    ASSERT_TRUE(PlayUntil([] { return Walks::Shows("画面を開けませんでした。"); }, 120)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    // A second OK would mean that both messages are up at once.
    EXPECT_FALSE(Walks::Has("OK#2"));
    Tap("OK", 1);                                // then she is told that the room is lost
    EXPECT_TRUE(Walks::Has("DevuPopup"));
    Tap("OK", 0.5);
    ASSERT_NO_FATAL_FAILURE(Arrive(top));
    EXPECT_EQ(leaves, 1);
  }
}

TEST_F(VersusTest, ARoomThatCannotBeEnteredIsNotLeft) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  server.faults.Add("vslive/join", Fault::Status);
  // EnterRoom would wait for a room that must not open, so the scene is loaded directly.
  SceneManager::Instance().LoadScene(Scene::VsliveWaitingMember, std::make_shared<VsliveWaitingMemberLoadParameter>());
  App::Play(2);
  Tap("OK", 1);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Item) && Startup::IsInputFree());
  EXPECT_EQ(leaves, 0);
}

// ---- rules

TEST_F(VersusTest, OthersShowThemselvesWhenTheRoomIsComplete) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  NetworkModel::VsliveMemberNetworkModel me, other;
  me.userId = Player::Instance().UserStatus.userId;
  me.userName = "わたし";
  me.relationType = static_cast<int64_t>(RelationType::Myself);
  other.userId = 7;
  other.userName = "あのこ";
  VsliveWaitingMemberModel room(3);
  // Writes each seat as name, relation and a mark if it is animated; an empty seat has no name,
  // hence the leading space.
  auto look = [&](std::vector<NetworkModel::VsliveMemberNetworkModel> members, bool isComplete) {
    std::vector<std::string> seats;
    for (auto& seat : room.Update(members, isComplete))
      seats.push_back(seat->MemberInfo.UserName + " " + seat->MemberInfo.Relation.Name + (seat->DoAnimation ? "!" : ""));
    return seats;
  };
  auto outline = [&] { return room.MemberListDataList()[1]->MemberInfo.CharaImageFileName; };
  EXPECT_THAT(look({me}, false), ElementsAre("わたし YOU!", " RIVAL!", " RIVAL!"));
  EXPECT_THAT(look({me, other}, false), ElementsAre("わたし YOU", "?\?? ?\?\?!", " RIVAL"));
  auto before = outline();
  // Updates with the same members must neither animate anything again nor change the outline of
  // the hidden one.
  for (int i = 0; i < 5; ++i) EXPECT_THAT(look({me, other}, false), ElementsAre("わたし YOU", "??? ???", " RIVAL"));
  EXPECT_EQ(outline(), before);
  // Now the name appears and the seat nobody took goes to the ghost, both animated; the player's
  // own seat stays still.
  EXPECT_THAT(look({me, other}, true), ElementsAre("わたし YOU", "あのこ RIVAL!", VslivePersonModel::Ghost().UserName + " RIVAL!"));
  EXPECT_TRUE(room.MemberListDataList()[2]->MemberInfo.IsGhost());
}

TEST_F(VersusTest, SongsThatOneCanAskForAreMarkedOnce) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  std::vector<std::tuple<int, bool, bool>> songs;
  // Song 3 is in all three lists and gives one row. 99'999 is dropped, and so is 8, which only the
  // last list has. Songs of the second list are opened and come before 1, which is selected but
  // not opened.
  for (auto& song : VsliveMusicSelectPopupModel({3, 1, 2, 99'999}, {2, 3}, {1, 3, 8}).DataList)
    songs.emplace_back(song->MusicMaster->MusicId, song->IsOpened, song->IsSelected);
  EXPECT_THAT(songs, ElementsAre(std::tuple(2, true, false), std::tuple(3, true, true), std::tuple(1, false, true)));
}

// Percentages come out whole, also those that a float would cut.
TEST_F(VersusTest, ResultsAreMeasuredAgainstTheOwnChart) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  int32_t notes = LiveMusicDifficultyMaster::GetByPK(1, 2)->Notes;
  LiveStagePlayStatus::Start({.Chart = NetworkModel::Chart::Create(1413)}, LiveSituation::Vslive, 0, ConsumeResourceType::Charisma);
  NetworkModel::VsliveFinishMemberNetworkModel member;
  member.userId = 7;
  member.difficulty = 2;
  for (auto [bonus, percent] : {std::pair(10'500, 105), {12'345, 123}, {0, 0}}) {
    // As long a combo as the chart has notes, but one perfect fewer: full combo without full
    // perfect. The bonus is divided by 100 and loses the rest, so 12'345 gives 123.
    member.result = {.rank = 1, .difficultyBonus = bonus, .combo = {{.num = notes, .perfect = notes - 1}}};
    VsliveFinishMemberModel shown(member);
    EXPECT_EQ(shown.DifficultyBonus, percent);
    EXPECT_TRUE(shown.IsFullCombo && !shown.IsFullPerfect);
  }
  // The user id 0 alone makes a ghost, whatever result is still filled in.
  member.userId = 0;
  VsliveFinishMemberModel ghost(member);
  EXPECT_EQ(std::tuple(ghost.UnitName, ghost.Atk, ghost.LevelText), std::tuple("-", std::nullopt, ""));
}

// The pair holds the outcome for the first score, then for the second.
TEST(VersusRules, ScoresAreJudgedFromBothSides) {
  using enum WinOrLoseType;
  EXPECT_EQ(RareBossResultModel::judge(900'000, 899'999), std::pair(Win, Lose));
  EXPECT_EQ(RareBossResultModel::judge(1, 2), std::pair(Lose, Win));
  EXPECT_EQ(RareBossResultModel::judge(5, 5), std::pair(Draw, Draw));
}

TEST(VersusRules, RanksEndOnBothSides) {
  using enum VoltageRank;
  // One variable goes through all three calls. After the first it holds D_Minus, so finding S_Plus
  // next proves that a call returning false still writes the rank it was given.
  auto rank = None;
  EXPECT_TRUE(VoltageRankExtensions::TryGetNextRank(E_Plus, rank) && rank == D_Minus);
  EXPECT_TRUE(!VoltageRankExtensions::TryGetNextRank(S_Plus, rank) && rank == S_Plus);
  EXPECT_TRUE(!VoltageRankExtensions::TryGetPrevRank(E_Minus, rank) && rank == E_Minus);
}

}
