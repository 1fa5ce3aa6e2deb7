/*
 * Checks the missions of a quest event, from the model to the popup that a player taps. The first
 * tests build replies by hand, give them to QstLiveMissionModel or to the small classes around it,
 * and compare states, order, rewards and tickets. The QuestTest ones run the game against a server
 * whose items and money they set, and compare what both sides hold after a skip or a shuffle. A
 * mission goes from Open to New when it is achieved, and to Done once that was shown.
 */
#include "events/live/quest/QstLiveMissionModel.h"
#include "events/live/quest/QstLiveMissionViews.h"
#include "live/select/EventBoost.h"
#include "player/Player.h"
#include "server/Events.h"
#include "tests/support/AtScreen.h"
#include <gmock/gmock.h>

using namespace ovo::Event::QstLive;
using testing::ElementsAre;

namespace {

// These numbers are sent as the status and come back as State, so they have to agree with both.
enum : int64_t { Open, Done, New };

// One number for each kind of mission; behind those whose number is above 10 another mission waits.
NetworkModel::ResQstliveMainMissionInfo Levels(const std::vector<std::vector<int64_t>>& levels, int64_t first = 1) {
  NetworkModel::ResQstliveMainMissionInfo info;
  for (auto& states : levels) {
    auto& status = info.statuses[first++];
    for (int64_t genre = 1; genre <= std::ssize(states); ++genre) {
      // The level was already counted up above, so the first kind of the first level is "21" and
      // its follower "21+". Only Done and New can have a follower: New + 10 is 12, which gives
      // status 2 and a next id, but Open + 10 is just 10 and gives none.
      auto id = std::to_string(first * 10 + genre), next = id + "+";
      info.missions[id].genreId = info.missions[next].genreId = genre;
      auto state = states[genre - 1];
      status.statuses[genre] = {.currentId = id, .status = state % 10, .nextId = state > 10 ? next : ""};
    }
  }
  return info;
}

QstLiveMissionModel Model(std::vector<std::vector<int64_t>> levels) {
  NetworkModel::ResQstliveList reply;
  // Without levels the reply has no main part at all, which is not the same as an empty one.
  if (!levels.empty()) reply.main = Levels(levels);
  return {reply, {14, true}};
}

}

TEST(QuestMissions, DifficultiesOpenInTurn) {
  using enum MissionDifficulty;
  struct Case {
    std::vector<std::vector<int64_t>> levels;
    MissionDifficulty current;
    bool isLockedRandom, isLockedMaster;
  } cases[]{{{}, None, true, true}, {{{Open, Done}, {Open}, {Open}}, Easy, true, true}, {{{Done, New}, {Open}, {Open}}, Easy, true, true},
    {{{Done, Done}, {Done}, {Open}}, Hard, false, true}, {{{Done}, {New}, {Open}}, Normal, true, true},
    {{{Done}, {Done}, {New}}, Hard, false, true}, {{{Done}, {Done}, {Done}}, Hard, false, false},
    {{{Done}, {}, {Open}}, Normal, true, true}};
  // A level is passed when all its missions are Done; New is not enough, and a level without
  // missions does not count as passed. Random missions open after the second level, master after
  // the third: {Done}, {Done}, {New} gives Hard with random open and master locked.
  for (auto& [levels, current, isLockedRandom, isLockedMaster] : cases) {
    SCOPED_TRACE(testing::PrintToString(levels));
    QstLiveMissionPopupModel popup(Model(levels));
    EXPECT_EQ(popup.MainCurrentDifficulty, current);
    EXPECT_EQ(popup.IsLockedRandom, isLockedRandom);
    EXPECT_EQ(popup.IsLockedMaster, isLockedMaster);
  }
}

TEST(QuestMissions, WhatWasShownMovesOn) {
  auto main = ovo::Event::QstLive::MissionCategory::Main;
  auto easy = MissionDifficulty::Easy;
  auto missions = Model({{New + 10, New, Done, Open}, {Open}});
  EXPECT_TRUE(missions.CheckAnyMissionAchievedNow());
  // A New mission with a follower becomes that follower, Open; one without becomes Done. So 12, 2,
  // 1, 0 turn into 0, 1, 1, 0, and the two that are Open keep the level from being complete.
  missions.UpdateMissionAchievedStatus(main, easy);
  std::vector<int64_t> states;
  for (auto& mission : missions.GetMissions(main, easy)) states.push_back(static_cast<int64_t>(mission->State));
  EXPECT_THAT(states, ElementsAre(Open, Done, Done, Open));
  EXPECT_EQ(missions.GetMissions(main, easy)[0]->CurrentMissionData->MissionIdStr, "21+");
  EXPECT_FALSE(missions.CheckAnyMissionAchievedNow());
  EXPECT_FALSE(missions.CheckMissionCompletedNow(main, easy));

  // The answer to a skip changes the missions that are on the screen, and may tell of more than before.
  auto shown = missions.GetMissions(main, easy)[3];
  NetworkModel::ResQstliveList reply;
  reply.main = Levels({{Done, Done, Done, New, New}, {Open}});
  missions.UpdateModel(reply);
  // The mission was fetched before the update, so this holds only if the update changes that same
  // object instead of putting another in its place.
  EXPECT_TRUE(shown->IsAchievedNow());
  EXPECT_EQ(missions.GetMissions(main, easy).size(), 5u);
  EXPECT_TRUE(missions.CheckMissionCompletedNow(main, easy));
  EXPECT_FALSE(missions.MainMissionInfo.IsOpened(MissionDifficulty::Normal));
  // The order matters: New does not open the next level, so the missions are first moved on to
  // Done, and then the levels are worked out again.
  missions.UpdateMissionAchievedStatus(main, easy);
  missions.UpdateDifficultyStateList();
  EXPECT_TRUE(missions.MainMissionInfo.IsOpened(MissionDifficulty::Normal));
}

// An answer may name the second kind alone. After a change there are no others.
TEST(QuestMissions, WhatAnAnswerDoesNotNameStays) {
  NetworkModel::ResQstliveList reply;
  auto levels = Levels({{Open, Open, Open}});
  reply.main = levels;
  reply.random = {.missions = levels.missions, .statuses = levels.statuses[1].statuses};
  QstLiveMissionModel missions(reply, {});
  auto statesOf = [](const MissionList& list) {
    std::string states;
    for (auto& mission : list) states += std::to_string(static_cast<int>(mission->State));
    return states;
  };
  NetworkModel::ResQstliveMissionStatus achieved{.currentId = "22", .status = Done};
  // Both parts now name kind 2 alone, mission "22" of the first level. The others keep their 0,
  // hence "010".
  reply.main->statuses[1].statuses = reply.random->statuses = {{2, achieved}};
  missions.UpdateModel(reply);
  EXPECT_EQ(statesOf(missions.GetMissions(ovo::Event::QstLive::MissionCategory::Main, MissionDifficulty::Easy)), "010");
  EXPECT_EQ(statesOf(missions.RandomMissionInfo.MissionDataList), "010");
  missions.UpdateRandomModel({.missions = levels.missions, .statuses = {{2, achieved}}});
  EXPECT_EQ(statesOf(missions.RandomMissionInfo.MissionDataList), "1");
}

// Whatever the missions are called.
TEST(QuestMissions, ASkippedChainBringsTheRewardsOfItsSteps) {
  auto mission = [](int64_t genre, int64_t step, int64_t money) {
    return NetworkModel::ResQstliveMission{
      .genreId = genre, .reward = NetworkModel::RewardItem{.rewardType = 3, .rewardNum = money}, .step = step, .maxStep = 3};
  };
  NetworkModel::ResQstliveMainMissionInfo reply;
  // Each reward is another power of two, so the sum tells which missions were taken. From "better"
  // on these are 2 and 4; the step before, the other kind and the second level stay out. The
  // missions carry no level: only the statuses below tie "harder" and "harder still" to the second
  // one.
  reply.missions = {{"good", mission(1, 1, 1)}, {"better", mission(1, 2, 2)}, {"best", mission(1, 3, 4)}, {"other kind", mission(2, 3, 8)},
    {"harder", mission(1, 2, 16)}, {"harder still", mission(1, 3, 32)}};
  reply.statuses[1].statuses[1].currentId = "best";
  reply.statuses[2].statuses[1] = {.currentId = "harder", .nextId = "harder still"};
  QstLiveMissionListData target;
  target.CurrentMissionData.emplace(reply.missions["better"], "better");
  int64_t money = 0;
  for (auto& reward : QstLiveMissionSkipModel(target, true).RewardsIn(reply, MissionDifficulty::Easy)) money += reward.Num;
  EXPECT_EQ(money, 2 + 4);
}

TEST(QuestMissions, ChallengesStandInTheirOrder) {
  NetworkModel::ResQstliveList reply;
  auto& info = reply.challenge.emplace();
  for (auto id : {"a", "b", "c", "d"}) info.missions[id] = {};
  // Those named here come first, the rest follow: d, b, then a, c. Newly achieved outweighs
  // achieved, so b is 2 while a is 1.
  info.order = {"d", "b"};
  info.achievedIds = {"a", "b"};
  info.newlyAchievedIds = {"b"};
  QstLiveMissionModel missions(reply, {});
  std::string order;
  for (auto& mission : missions.ChallengeMissionInfo.MissionDataList)
    order += mission->CurrentMissionData->MissionIdStr + std::to_string(static_cast<int>(mission->State));
  EXPECT_EQ(order, "d0b2a1c0");
}

TEST(QuestMissions, FreeTicketsGoFirst) {
  struct Case {
    int64_t free, paid, steps, usedFree, usedPaid;
    bool canSkip;
  } cases[]{{3, 5, 1, 1, 0, true}, {1, 5, 3, 1, 2, true}, {1, 0, 3, 1, 2, true}, {0, 5, 3, 0, 3, true}, {0, 0, 3, 0, 0, false}};
  // One free ticket and five paid ones for three steps make 1 and 2. With neither kind in hand
  // nothing is used, whatever the steps.
  for (auto& [free, paid, steps, usedFree, usedPaid, canSkip] : cases) {
    SkipTickets tickets(free, paid, steps);
    EXPECT_EQ(std::tuple(tickets.UsedFree, tickets.UsedPaid, tickets.CanSkip()), std::tuple(usedFree, usedPaid, canSkip));
  }
}

TEST(EventLives, PointsGrowWithAllThatIsSpent) {
  // Both results fit first × (100 + second + third × fourth): 2 × (100 + 10 + 2 × 15) is 280, and
  // 1 × (100 + 0 + 0 × 100) is 100.
  EXPECT_EQ(EventBoostSelectPopup::TotalEffect(2, 10, 2, 15), 280);
  EXPECT_EQ(EventBoostSelectPopup::TotalEffect(1, 0, 0, 100), 100);
}

struct QuestTest : AtScreen {
  void OpenMissions() {
    server.players.Find(id)->Get<Server::Events>().shown = 14;
    Open(Scene::QstLiveTop);
    App::Play(1);
    Tap("Missions", 2);
  }
  void Answer(std::string_view button) {
    // If the button does not come, this leaves only the helper: nothing is tapped, and the test
    // itself goes on.
    ASSERT_TRUE(App::PlayUntil([&] { return Walks::Has(button) && Startup::IsInputFree(); }, 30)) << testing::PrintToString(Walks::Texts());
    Tap(button, 1);
  }
  // Both kinds together, so that a test need not know which of them a skip takes.
  int64_t Tickets() { return State<Server::Items>().Count(68) + State<Server::Items>().Count(69); }
};

// A whole chain costs three tickets and brings what all of its steps promise, once, also when the answer is lost.
TEST_F(QuestTest, AMissionIsSkipped) {
  OpenMissions();
  auto money = State<NetworkModel::UserStatus>().money, tickets = Tickets();
  Tap("SkipAll");
  EXPECT_TRUE(Walks::Shows("ミッションを3つスキップしますか？"));
  // Added before the skip is confirmed, so it meets that very request. The plain OK below answers
  // the message about it; without a fault the rewards follow at once.
  server.faults.Add("qstlive/skip", Server::Fault::Lost);
  Answer("はい");
  Answer("OK");
  Answer("AcquiredRewardsPopup/OK");
  EXPECT_EQ(Tickets(), tickets - 3);
  EXPECT_EQ(State<NetworkModel::UserStatus>().money, money + 3000);
  EXPECT_TRUE(Walks::Shows("3 / 12"));
}

// With the last mission of the second level come the third one, and missions that are changed for money.
TEST_F(QuestTest, ALevelThatIsDoneOpensWhatComesNext) {
  auto& me = *server.players.Find(id);
  me.Get<Server::Items>().Change(68, 60);
  me.Get<NetworkModel::UserStatus>().money = 5000;
  // Asked of the server directly, to leave one chain of the second level for the taps below. Until
  // that is done the random tab only tells what is needed.
  for (auto mission : {"1111", "1121", "1131", "1141", "1211", "1221", "1231"})
    Ask<NetworkModel::ResQstliveSkip>({.category = 1, .missionId = mission, .skipAll = 1});
  OpenMissions();
  Tap("RandomTab");
  EXPECT_TRUE(Walks::Shows("中級をクリアすると挑戦できます。"));
  Answer("OK");
  Tap("SkipAll");
  Answer("はい");
  Answer("AcquiredRewardsPopup/OK");
  Tap("Hard");
  Shot("quest-hard");
  EXPECT_TRUE(Walks::Shows("1回のライブで、350コンボ以上"));
  Tap("RandomTab");
  // Read only now, since the skips before have brought money too.
  auto money = Player::Instance().UserStatus.money;
  Tap("Shuffle");
  Answer("はい");
  EXPECT_EQ(Player::Instance().UserStatus.money, money - 1000);
  EXPECT_TRUE(Walks::Shows("2,000"));
}

TEST_F(QuestTest, ASkipThatIsRefusedLeavesEverything) {
  OpenMissions();
  // Taken away only after the popup is open: the game still counts the tickets it was told of and
  // offers the skip, so it is the server that refuses.
  auto& items = server.players.Find(id)->Get<Server::Items>();
  for (int ticket : {68, 69}) items.Change(ticket, -items.Count(ticket));            // spent on another device
  auto tickets = Tickets();
  Tap("Skip");
  Answer("はい");
  Answer("OK");
  EXPECT_EQ(Tickets(), tickets);
  EXPECT_TRUE(Walks::Shows("0 / 12"));
  EXPECT_FALSE(Walks::Has("AcquiredRewardsPopup"));
  // After the refusal the popup still has to change tabs and close.
  Tap("ChallengeTab");
  EXPECT_TRUE(Walks::Shows("すべてPERFECT"));
  Tap("Window/CloseButton", 1);
  EXPECT_FALSE(Walks::Has("QstLiveMissionPopup"));
}
