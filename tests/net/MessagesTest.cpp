/*
 * Checks the message types without a network: that they survive being written and read, and that
 * their small calculations hold. The first test needs no list of fields. It goes through the type
 * descriptions of all registered messages, fills each with Fill, and compares the JSON before and
 * after reading. The other tests build single messages by hand or from JSON and ask their methods
 * for results. Only the jack event keeps something between calls, a static last state, which its
 * test clears at the end.
 */
#include "net/messages/Acquisition.h"
#include "net/messages/BattleResult.h"
#include "net/messages/Jack.h"
#include "net/messages/LiveResult.h"
#include "net/messages/Mission.h"
#include "net/messages/Unit.h"
#include "net/messages/UserStatus.h"
#include <gtest/gtest.h>

using namespace NetworkModel;
using Engine::Json;
using Engine::Kind;
using Engine::TypeInfo;

namespace {

// Gives every field another value than its default and its neighbours'.
void Fill(const TypeInfo& type, void* value, int& next) {
  // The counter is passed by reference through the whole recursion: a record of a number and a
  // text gets 1 and "歌2". Bools and enumerations cannot follow it and take true and their last
  // item.
  switch (type.kind) {
    case Kind::Bool: return type.SetInteger(value, 1);
    case Kind::Integer:
    case Kind::Unsigned: return type.SetInteger(value, ++next);
    case Kind::Enumeration: return type.SetInteger(value, type.enumeration().Items().back().value);
    // A half is exact in binary, so writing and reading cannot round it.
    case Kind::Float: return type.SetFloat(value, ++next + 0.5);
    case Kind::Text: *static_cast<std::string*>(value) = "歌" + std::to_string(++next); return;
    // The optional is given a value first; left empty, its content would not be tested.
    case Kind::Optional: return Fill(type.element(), type.emplace(value), next);
    case Kind::List:
      // Two elements show that a list keeps its length and order. A list has no key, hence the
      // null.
      for (int i = 0; i < 2; ++i) Fill(type.element(), type.add(value, nullptr), next);
      return;
    case Kind::Map: {
      // The key type is known only at run time, so the key is built by hand in this buffer. It has
      // to fit in 64 bytes, and it must be destroyed after the map has used it.
      alignas(16) char key[64];
      type.key().construct(key);
      Fill(type.key(), key, next);
      Fill(type.element(), type.add(value, key), next);
      return type.key().destroy(key);
    }
    case Kind::Record:
      for (auto& field : type.record().fields) Fill(field.type(), field.In(value), next);
      return;
    default: ADD_FAILURE() << type.name;
  }
}

// Makes a value of a type known only by its description. The deleter keeps a reference to that
// description, which therefore has to outlive the pointer.
std::shared_ptr<void> Make(const TypeInfo& type) {
  auto place = ::operator new(type.size);
  type.construct(place);
  return {place, [&type](void* made) {
            type.destroy(made);
            ::operator delete(made);
          }};
}

}

TEST(Messages, AreWrittenAsTheyAreRead) {
  std::set<std::string_view> paths, keys;
  for (auto& message : Messages()) {
    EXPECT_TRUE(paths.insert(message.apiName).second) << message.apiName;
    EXPECT_TRUE(keys.insert(message.replyKey).second) << message.replyKey;
    auto& type = message.type();
    // The second value starts with its defaults. A field that reading passes over keeps them and
    // so differs in the text written below.
    auto filled = Make(type), read = Make(type);
    int next = 0;
    Fill(type, filled.get(), next);
    auto text = Json::Write(type, filled.get());
    ASSERT_TRUE(Json::Read(text, type, read.get())) << message.apiName;
    EXPECT_EQ(Json::Write(type, read.get()), text) << message.apiName;
  }
  EXPECT_FALSE(FindMessage("no/such/path"));
  // These reply keys cannot be derived from their paths, so the table has to name them.
  for (auto [path, key] :
    {std::pair{"live/main", "liveStageMain"}, {"shop/coin/main", "zenithCoinMain"}, {"ondemand/download/info", "onDemandDownloadInfo"}})
    EXPECT_EQ(FindMessage(path)->replyKey, key);
}

TEST(Messages, StatusRecordsAreCopiedByName) {
  UserStatus player;
  player.userName = "みお";
  player.maxCardNum = 90;
  auto gain = *Json::Parse<UserStatusForAcquisition>(R"({"coin":100,"freeCoin":30,"nextLvExp":12,"cardNum":5,"maxCardNum":95})");
  // The JSON names five fields, yet 14 are copied: what counts is which names both records have.
  // The user name is not among them and stays.
  EXPECT_EQ(Engine::CopyFields(player, gain), 14);
  EXPECT_EQ(player.userName, "みお");
  // Paid coins are the rest after the free ones: 100 - 30.
  EXPECT_EQ(player.PaidCoin(), 70);
  EXPECT_EQ(player.nextLvExp, 12);
  EXPECT_EQ(player.maxCardNum, 95);
  EXPECT_FALSE(Json::Parse(Json::Stringify(player)).Has("nextLvExp"));

  // This is 2^53 + 1, which a double cannot hold. Taken through one, it would become equal to the
  // lower value offered next, and the best would lose its last digit.
  UserAchieve best(0, 9'007'199'254'740'993, 1);
  best.UpdateValue(9'007'199'254'740'992);
  EXPECT_EQ(best.highValue, 9'007'199'254'740'993);
}

TEST(Messages, RequestParametersTravelAsBase64) {
  Base64Document<UserStockCardRequestParameter> stock(UserStockCardRequestParameter({{1001, 2}, {1005, 1}}));
  EXPECT_EQ(stock.ToText(), "eyJ1c2VyU3RvY2tDYXJkTGlzdCI6W3siY2FyZElkIjoxMDAxLCJ1c2VOdW0iOjJ9LHsiY2FyZElkIjoxMDA1LCJ1c2VOdW0iOjF9XX0=");
  PotentialGaugeRequestParameter potential;
  potential.consumeInfo = {PotentialItemConsumeInfo(1, 2, 3)};
  // The card id was not given and is written as null, not left out.
  EXPECT_EQ(Json::Stringify(potential), R"({"consumeInfo":[{"gaugeId":1,"itemId":2,"cardId":null,"useNum":3}]})");
}

TEST(Messages, RatingsChangeByShownSteps) {
  struct Case {
    int64_t rating, diff;
    float expected;
  };
  // Only whole steps of 100,000 count, each shown as 0.01. From 12,345,678 to 12,389,999 none is
  // crossed, though 44,321 were gained; from 12,399,999 a single point crosses one.
  for (auto& c : {Case{12'389'999, 44'321, 0}, Case{12'400'000, 1, 0.01f}, Case{0, 0, 0}}) {
    RatingInfo info{.rating = c.rating, .ratingDiff = c.diff, .totalRating = c.rating, .totalRatingDiff = c.diff};
    EXPECT_EQ(info.RatingDiff(), c.expected);
    EXPECT_EQ(info.TotalRatingDiff(), c.expected);
    EXPECT_EQ(info.BeforeTotalRating(), c.rating - c.diff);
  }
  EXPECT_EQ(RatingInfo{.rating = 500'000}.RatingDiff(), 0);
}

TEST(Messages, UnitsKnowTheirPlaces) {
  auto unit = *Json::Parse<UserUnitNetworkModel>(
    R"({"unitFlg":5,"unitCardList":[{"group":1,"position":1,"userCardId":0},{"group":1,"position":1,"userCardId":7},{"group":2,"position":3,"userCardId":8}]})");
  EXPECT_EQ(unit.MaxCount(), 9);
  EXPECT_TRUE(unit.IsBattle() && unit.IsDefense() && !unit.IsAppeal());
  // Two entries claim this place. The one with card id 0 stands for nobody and is passed over.
  EXPECT_EQ(unit.GetCardFromPosition(1, 1)->userCardId, 7);
  EXPECT_FALSE(unit.GetCardFromPosition(3, 1));

  auto medley = UserMedleyUnitNetworkModel::CreateDummy();
  EXPECT_FALSE(medley.CanLiveStart());
  EXPECT_EQ(medley.CalculateTension(), 0);
  EXPECT_EQ(medley.GetUserCardList(static_cast<MedleyTeamType>(2)).size(), 12u);
  EXPECT_EQ(medley.Leaders(), std::vector<const UnitCardNetworkModel*>(3, nullptr));
  // Teams are numbered from 1 here but from 0 in GetMedleyTeam. The third gets the card of group
  // 2, position 3: enough to start, but it leaves the leader's place empty.
  for (auto& [number, team] : medley.teamList) team.unitCardList.push_back(unit.unitCardList[number == 3 ? 2 : 1]);
  EXPECT_TRUE(medley.CanLiveStart());
  EXPECT_EQ(medley.GetMedleyTeam(1), &medley.teamList[2]);
  EXPECT_FALSE(medley.Leaders()[2]);
}

TEST(Messages, BattleUnitsAddTheirEffects) {
  UnitNetworkModel unit{.baseHp = 100, .baseAtk = 10};
  std::vector<TypeEffect> effects(2);
  effects[0].effectList = {{.hp = 1, .atk = 2}, {.hp = 3}};
  effects[1].effectList = {{.hp = 5}};
  // All effects of all types are summed: 100 + 1 + 3 + 5, and for attack 10 + 2.
  EXPECT_EQ(unit.GetBonusAffectedHp(effects), 109);
  EXPECT_EQ(unit.GetBonusAffectedAtk(effects), 12);
  for (auto [type, icon] : {std::pair{5, 5}, {7, 2}, {10, 5}, {11, 11}})
    EXPECT_EQ(UnitNetworkModel{.cardTypeId = type}.TypeIconNumber(), icon);
  EXPECT_EQ((Mission{.category = 5}.MenuPath()), "mission_menu_05.png");
  EXPECT_EQ((Mission{.category = 123}.MenuPath()), "mission_menu_123.png");
}

TEST(Messages, SitesAreJackedTogether) {
  SiteInfo site{.nowTeam = 1}, held{.nowTeam = 1}, other{.nowTeam = 2}, free{};
  EXPECT_TRUE(site.IsJacked());
  EXPECT_FALSE(site.CanAttack(1));
  // Linked sites count as one. With teams 1 and 2 both holding a part nobody has jacked it, and
  // these two may attack, but team 3, which holds none, may not.
  site.linkedSites = {&held, &other};
  EXPECT_FALSE(site.IsJacked());
  EXPECT_TRUE(site.CanAttack(1) && site.CanAttack(2));
  EXPECT_FALSE(site.CanAttack(3));
  EXPECT_FALSE(free.IsJacked());
  EXPECT_TRUE(free.CanAttack(3));

  JackEventInfoBase now{.roundId = 3, .period = 2};
  // Without a last state nothing can have changed. Later a new period in the same round is
  // animated, while a new round only updates the map.
  EXPECT_TRUE(now.IsFirst() && !now.IsMapUpdated() && !now.ShouldPlayAnimation());
  JackEventInfoBase::LastState() = JackEventInfoBase{.roundId = 3, .period = 1};
  EXPECT_TRUE(!now.IsFirst() && now.IsMapUpdated() && now.ShouldPlayAnimation());
  now = {.roundId = 4, .period = 2};
  EXPECT_TRUE(now.IsMapUpdated() && !now.ShouldPlayAnimation());
  // The state is static and would otherwise reach the tests that follow.
  JackEventInfoBase::LastState().reset();
}
