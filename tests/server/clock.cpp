// A clock that is wrong for a while, and set right again: what the player has done stays hers, and nothing is paid twice.
#include "tests/support/NewPlayer.h"
#include "events/board/JackMasters.h"
#include "events/board/RaidMasters.h"
#include "net/messages/DamageRace.h"
#include "net/messages/EventBox.h"
#include "net/messages/Home.h"
#include "net/messages/Jack.h"
#include "net/messages/Mission.h"
#include "net/messages/QuestLive.h"
#include "net/messages/Raid.h"
#include "server/Calendar.h"
#include "server/EventRankings.h"
#include "server/Missions.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Songs.h"
#include "server/WorldTable.h"

using namespace NetworkModel;

// Moves the server's clock forward and back, sets it right, and compares what the player is told
// before and after. The fixture can put a new player into `id`, give her points and records in the
// events of the server's table, and join what the events answer about her into one string that is
// compared whole. The tests assign `time` and mostly ask for the home answer next, so that the
// server meets the new date as it would when she comes back. Win reads the round from `time` and
// the player from `id`, so both have to be set before it. Rewards for places are added up from the
// present box, where a second payment would show as a larger number.
struct ClockTest : NewPlayer {
  static constexpr int64_t day = 86400;

  void BeginAnew() {
    auto& player = server.players.Create(World::MakeNewPlayer(tables));
    id = player.id;
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    // The quest that the test skips is paid with this one ticket.
    player.Get<Server::Items>().Change(69, 1);
  }
  // In each event, as if she had played it for some days.
  void Win(int64_t points, int64_t record) {
    Server::Request request;
    // The call stands on an empty request, because the points and records are given by the
    // server's own functions and not through a message.
    Server::Call call(server, request, server.players.Find(id));
    for (auto& event : Server::TableOf<Server::Event>()) {
      EventInfo info;
      Acquisition gains;
      Server::GivePoints(call, event, {.basic = points, .bonus = 0}, info, gains);
      // First a record for each ranked song of the round that runs at `time`, then one for the
      // event without a song.
      for (auto song : Server::RankedSongs(event, Server::RoundAt(event, time).nth)) Server::KeepRecord(call, event, record, song);
      Server::KeepRecord(call, event, record);
    }
  }
  // All that the events tell her of herself.
  std::string Standing() {
    std::string answers;
    auto add = [&](const auto& answer) { answers += Engine::Json::Stringify(answer) + "\n"; };
    for (auto& event : Server::TableOf<Server::Event>()) {
      add(Ask<ResEventTop>({.eventId = event.Id()}));
      add(Ask<ResEventStatus>({.eventId = event.Id()}));
      add(Ask<ResEventBoxMain>({.eventId = event.Id()}));
    }
    add(Ask<ResRaidMap>());
    add(Ask<ResJackMap>());
    add(Ask<ResQstliveList>());
    std::ranges::replace(answers, ',', '\n');     // to read what differs
    return answers;
  }
  using Rewards = std::map<std::pair<int64_t, int64_t>, int64_t>;
  Rewards ForPlaces() {
    Rewards rewards;
    // Amounts are added under type and id: a reward of 5 that is paid twice reads 10 and no longer
    // equals the usual one.
    for (auto& present : Ask<ResPresentBox>().userPresentList)
      if (present.message.contains("順位の報酬")) rewards[{present.presentType, present.presentId}] += present.presentNum;
    return rewards;
  }
};

TEST_F(ClockTest, EventsGoOnWhereTheyWereAndTheirPlacesAreRewardedOnce) {
  const auto today = Server::RoundAt(Server::EventOf(OpenEventType::Raid), now).start + 3 * day;           // all of them are open
  Rewards usual;
  // The empty list has to stay first: it is the run without a wrong date, and fills `usual` for
  // the others to be compared with. The last list goes from one wrong date to the next without
  // coming home in between.
  for (auto& wrong : std::vector<std::vector<int64_t>>{{}, {14}, {366}, {-3100}, {-14, 14, 366, -3100, 731}}) {
    SCOPED_TRACE(testing::PrintToString(wrong));
    BeginAnew();
    time = today;
    Ask<ResHome>();
    Ask<ResRaidBoardNextStep>({.boardId = RaidBoardMaster::Load()[0].BoardId, .userSquareId = 1});
    Ask<ResJackCharacterSelect>({.selectCharacterId = JackCharacterMaster::Load()[0].CharacterId});
    Ask<ResQstliveSkip>({.category = 1, .missionId = "1111"});
    Ask<ResDmgraceResult>();
    Win(2'000, 300);
    // Asking can itself change what is kept, so the first round of answers is thrown away and the
    // second is the one compared.
    Standing();                                  // has been everywhere
    auto before = Standing();
    for (auto days : wrong) {
      time = today + days * day;
      Ask<ResHome>();
      // On a wrong date she has no points in an event, though Win has just given her 2,000; they
      // have to be back once the date is.
      for (auto& event : Server::TableOf<Server::Event>()) EXPECT_EQ(Ask<ResEventStatus>({.eventId = event.Id()}).totalPoint, 0);
    }
    time = today;
    Ask<ResHome>();
    EXPECT_EQ(Standing(), before);
    Win(100'000, 1'000'000'000);
    time = today + 14 * day;
    // The second visit, a day later, would bring the rewards again if the first had not been
    // remembered.
    for (int i = 0; i < 2; ++i, time += day) Ask<ResHome>();
    if (wrong.empty()) usual = ForPlaces();
    EXPECT_EQ(ForPlaces(), usual);
  }
  // Without this, two empty maps would pass as equal.
  EXPECT_EQ(usual.size(), 2u);
}

TEST_F(ClockTest, WeeksAndMonthsGoOnWhereTheyWere) {
  const auto today = time = Server::StartOfDay(20'798);                          // a Friday in the middle of its month
  Ask<ResHome>();
  auto& me = *server.players.Find(id);
  me.Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)].clear = 7;
  me.Get<Server::Deeds>().eventPoints = 500;
  me.Get<Server::Items>().Change(68, 3);         // tickets that are good until the end of the month
  // Lives stay at -1 if mission 2002 is not in the answer, so a missing mission is not taken for
  // one without progress.
  auto held = [this] {
    int64_t lives = -1;
    for (auto& tab : Ask<ResMissionMain>().missionList)
      for (auto& mission : tab.userMissionList)
        if (mission.userMissionId == 2002) lives = mission.achievedNum;
    return std::pair(lives, State<Server::Items>().Count(68));
  };
  auto takeWeekly = [this] { return Refused<ResChallengeReceive>({.campaign = 2, .menu = 1, .group = 1, .mission = 3}); };
  EXPECT_EQ(takeWeekly(), 0);
  // 35 days are five whole weeks: still a Friday, but in another week and another month.
  for (int64_t days : {35, 366, -3100}) {
    SCOPED_TRACE(days);
    for (auto wrong : {days, int64_t{0}}) {
      time = today + wrong * day;
      Ask<ResHome>();
      EXPECT_EQ(held(), wrong ? std::pair(int64_t{0}, int64_t{0}) : std::pair(int64_t{7}, int64_t{3}));
      // Refused on both dates: in the other week nothing was achieved, and in her own the reward
      // has been taken already.
      EXPECT_EQ(takeWeekly(), NoRewardIsWaiting);
    }
  }
  // Three days after a Friday is a Monday: the lives of the week start from 0, while the month
  // goes on and leaves the 3 tickets.
  time = today + 3 * day;
  Ask<ResHome>();
  EXPECT_EQ(held(), std::pair(int64_t{0}, int64_t{3}));
  EXPECT_EQ(takeWeekly(), NoRewardIsWaiting);
  server.players.Find(id)->Get<Server::Deeds>().eventPoints += 500;
  EXPECT_EQ(takeWeekly(), 0);                    // a new week's
  // A greeting from these three days shows that the neighbours did not fall silent after the clock
  // had been far ahead.
  EXPECT_TRUE(
    std::ranges::any_of(State<Server::Friends>().greetings, [&](auto& greeting) { return greeting.at > today && greeting.at <= time; }));
  time = today + 60 * day;
  EXPECT_EQ(held().second, 0);
}
