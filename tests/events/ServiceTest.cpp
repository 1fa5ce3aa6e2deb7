// What event screens ask the server, and the state that stays on this device.
#include "tests/support/AtClient.h"
#include "events/board/JackMasters.h"
#include "events/core/EventDataStore.h"
#include "events/core/award/EventAwardCategory.h"
#include "map/MapMasters.h"
#include "net/EventNetworkService.h"
#include "net/messages/Home.h"
#include "net/messages/Jack.h"
#include "player/ItemMaster.h"
#include "player/Hooks.h"
#include "cards/Hooks.h"
#include "presents/LoginBonusMaster.h"
#include "server/Events.h"

using namespace NetworkModel;
namespace Service = ovo::Network::EventNetworkService;

// Turns each request into one line of text, its path and then its own fields, so that a test can
// compare it as a whole. Fields that every request carries are learned once in the constructor and
// left out from then on.
struct EventServiceTest : AtClient {
  EventServiceTest() {
    // While common is still empty every field is written down, which is what the constructor
    // relies on to learn the names.
    server.onRequest = [this](auto& request) {
      sent = request.path;
      for (auto& field : request.fields)
        if (std::ranges::find(common, field.name) == common.end()) sent += " " + field.name + "=" + field.value;
    };
    EventDataStore::Instance().UpdateEventData({}, {.forceUpdate = true});
    // What every request carries.
    Finish(Service::ConnectEventRewardGcardAsync());
    // The path ends at the first space. Of each field behind it only the name before the = is
    // kept, because values may change from request to request.
    std::istringstream fields(sent.substr(sent.find(' ') + 1));
    for (std::string field; fields >> field;) common.push_back(field.substr(0, field.find('=')));
  }
  // Runs the task to its end and wants both a reply and exactly this request. As sent holds only
  // the latest one, a task that asks twice is judged by its last request.
  template<class T> void expect(Task<std::optional<T>> task, const char* request) {
    EXPECT_TRUE(Finish(std::move(task))) << request;
    EXPECT_EQ(sent, request);
  }
  std::string sent;
  std::vector<std::string> common;
};

TEST_F(EventServiceTest, EveryListIsAskedForByItsNumber) {
  expect(Service::ConnectEventStatusAsync(16), "event/status eventId=16");
  expect(Service::ConnectEventRankingParadeMatchAsync(), "event/ranking/team/tb");
  expect(Service::ConnectEventRankingJackTeamAsync(), "event/ranking/team/jack");

  using namespace ovo::Event;
  ResEventStatus reply;
  // Two songs are offered and Selected = 1 picks the second, so the requests below carry musicId=7
  // and difficulty=4.
  reply.highScoreRanking = {{.musicId = 3, .difficulty = 2}, {.musicId = 7, .difficulty = 4}};
  reply.ratingRanking = {{.musicId = 7, .difficulty = 4}};
  reply.damageRanking = {{.bossId = 1}};
  reply.rareBossInfo = {{.bossId = 1}};
  auto status = std::make_shared<EventStatusModel>(reply);
  status->HighScoreRanking->Selected = 1;
  // One number gives one category, hence at(0). The category brings the path and what is selected,
  // and the option brings rank, friends and pickup.
  auto list = [&](EventAwardSceneType tab, int64_t number, int32_t event, EventRankingOptionModel option, const char* request) {
    expect(FetchListAsync(MakeCategories(tab, {number}, event, status).at(0), option), request);
  };
  using enum EventAwardSceneType;
  EventRankingOptionModel first, friends = first.Friends(), pickup{.PickupUserId = 5};
  // The reward type chooses the path: 0 and 7 ask for normal rewards, the others here for ranking
  // rewards. It also chooses what goes with it: a boss for 7 and 10, a song for 6 and 9, and
  // nothing more for 2 and 3.
  list(Rewards, 0, 16, first, "event/reward/normal eventId=16 eventRewardType=0");
  list(Rewards, 7, 16, first, "event/reward/normal eventId=16 eventRewardType=7 bossId=1");
  list(Rewards, 2, 16, first, "event/reward/ranking eventId=16 eventRewardType=2");
  list(Rewards, 3, 15, first, "event/reward/ranking eventId=15 eventRewardType=3");
  list(Rewards, 6, 12, first, "event/reward/ranking eventId=12 eventRewardType=6 musicId=7 difficulty=4");
  list(Rewards, 9, 12, first, "event/reward/ranking eventId=12 eventRewardType=9 musicId=7 difficulty=4");
  list(Rewards, 10, 16, first, "event/reward/ranking eventId=16 eventRewardType=10 bossId=1");
  // Rankings add the option's fields behind those of the category. Friends() changes a copy, so
  // first still asks with friend=0 in the next line.
  list(Ranking, 0, 16, friends, "event/ranking/user eventId=16 rankingType=0 maxRank=1 pickupUserId=0 friend=1");
  list(Ranking, 1, 15, first, "event/ranking/user eventId=15 rankingType=1 maxRank=1 pickupUserId=0 friend=0");
  list(Ranking, 2, 12, pickup, "event/ranking/user eventId=12 rankingType=2 musicId=7 difficulty=4 maxRank=1 pickupUserId=5 friend=0");
  list(Ranking, 6, 12, pickup, "event/ranking/user eventId=12 rankingType=6 musicId=7 difficulty=4 maxRank=1 pickupUserId=5 friend=0");
  list(Ranking, 7, 16, pickup, "event/ranking/user eventId=16 rankingType=7 bossId=1 maxRank=1 pickupUserId=5 friend=0");
}

// Whose top is opened becomes the current event: all of them run side by side.
TEST_F(EventServiceTest, TheOpenedEventIsTheCurrentOne) {
  auto& store = EventDataStore::Instance();
  auto top = Finish(Service::ConnectEventTopAsync(7, false));
  ASSERT_TRUE(top);
  EXPECT_EQ(store.EventType(), OpenEventType::Jack);
  EXPECT_EQ(store.EventEndTime(), top->eventInfo->endTime);
  EXPECT_EQ(store.EventCp()->Max, 5);
  // Opening another top replaces the current event although the first still runs, which a plain
  // update of the store would not do.
  Finish(Service::ConnectEventTopAsync(2, false));
  EXPECT_EQ(store.EventType(), OpenEventType::Raid);
}

TEST_F(EventServiceTest, TheMapSeenLastIsRemembered) {
  // The last state is shared by everything that shows the map, so it is cleared before the test
  // and again after its part.
  auto& last = JackEventInfoBase::LastState();
  JackEventInfo seen, now;
  seen.roundId = now.roundId = 3;
  seen.period = 1;
  now.period = 2;
  last.reset();
  // Text that holds no state must load as none, and the map then counts as seen for the first
  // time.
  for (auto text : {"", "nonsense", "[1]"}) {
    SaveManager::SetString(SaveKey::JackEventInfo, text);
    JackEventInfoBase::Load();
    EXPECT_TRUE(now.IsFirst()) << text;
  }
  // This also writes the state to the save, since Load finds it again after the reset. Both infos
  // are of round 3, but now is a period later, so it has something to animate and seen has not.
  seen.UpdateLastState();
  last.reset();
  JackEventInfoBase::Load();
  EXPECT_TRUE(now.ShouldPlayAnimation());
  EXPECT_FALSE(seen.IsMapUpdated());
  last.reset();

  JackSiteMaster::Provide({{.SiteId = 8, .Type = 2}});
  // The name is made from the site's type and its number. A site without a row in the table has no
  // master at all.
  EXPECT_EQ(SiteInfo{.siteId = 8}.Master()->Name(), "ボスサイト8");
  EXPECT_FALSE(SiteInfo{.siteId = 9}.Master());

  Player::Instance().UserStatus.userName = "みお";
  ovo::UserCardModelService::BulkUpdateUserCardModelList({Owned(1, 101, 1), Owned(2, 103, 80)});
  UserUnitNetworkModel unit;
  // Places 1 and 2 hold the user cards of the same numbers. The one shown is the card at place 1,
  // which is 101.
  for (int place : {1, 2}) {
    unit.unitCardList.emplace_back().group = 1;
    unit.unitCardList.back().position = place;
    unit.unitCardList.back().userCardId = place;
  }
  auto shown = JackUnitInfo::CreateFromUserUnit(unit);
  EXPECT_EQ(std::tuple(shown.name, shown.cardId, shown.hp, shown.teamId), std::tuple("みお", 101, 6000, 0));
  // A unit without cards must give 0 and not reach for a first card that is not there.
  EXPECT_EQ(JackUnitInfo::CreateFromUserUnit({}).cardId, 0);
}

TEST_F(EventServiceTest, RepliesFindTheirTables) {
  MapMaster::Provide({{.Id = 1}, {.Id = 2, .IsFinal = true}});
  MapSquareMaster::Provide({{.MapId = 1, .Step = 5, .IsFinal = true}, {.MapId = 2, .Step = 4}, {.MapId = 2, .Step = 9, .IsFinal = true}});
  // The free map is in every reply here, so what is chosen depends on the episode map alone.
  MapProgressResponseModel progress{.freeMap = CurrentMapResponseModel{.step = 3, .clearCount = 0}};
  // The free map comes only after the last square of the last map. Step 9 is past the end of map
  // 1, but that map is not the final one. Step 8 of map 2 is one short of its final square at 9.
  for (auto [map, step, isFree] : {std::tuple(1, 9, false), {2, 8, false}, {2, 9, true}}) {
    progress.episodeMap = CurrentMapResponseModel{.mapId = map, .step = step};
    EXPECT_EQ(progress.GetCurrentMap()->IsFree(), isFree) << map << " " << step;
  }
  // The number is filled up to three digits and the sheet to two. A longer number like 1234 is not
  // cut, and without a row in the table the sheet is 00.
  LoginBonusCoordinateMaster::Provide({{.LoginBonusId = 7, .BonusDay = 2, .SheetId = 3}});
  EXPECT_EQ((LoginBonus{.loginBonusId = 7, .loginCount = 2}.GetFileName()), "login_bonus_007_03.jpg.enc");
  EXPECT_EQ((LoginBonus{.loginBonusId = 1234, .loginCount = 2}.GetFileName()), "login_bonus_1234_00.jpg.enc");
}
