/*
 * Checks the store that holds the current event: which replies may replace it, whether its points
 * can still refill in time, and how its bonuses strengthen cards. The store is a single instance
 * shared by the whole program, so the fixture empties it by a forced update before each test and
 * resets the hooks after it.
 */
#include "tests/support/CardTables.h"
#include "events/core/EventDataStore.h"
#include "cards/Hooks.h"
#include "player/Hooks.h"
#include <gtest/gtest.h>

using namespace NetworkModel;

struct EventDataTest : testing::Test, CardTables {
  EventDataTest() {
    AtStart::Run();
    store.UpdateEventData({}, {.forceUpdate = true});
  }
  ~EventDataTest() override { AnyHook::ResetAll(); }
  EventDataStore& store = EventDataStore::Instance();
};

// Only the home screen's reply goes from one event to another.
TEST_F(EventDataTest, OneEventRunsAtATime) {
  EventInfo raid{.eventId = 5, .eventType = 2, .boostItemLimit = 3, .endTime = now + 3600}, other{.eventId = 6, .eventType = 15};
  store.UpdateEventData(raid);
  EXPECT_EQ(store.EventType(), OpenEventType::Raid);
  // Without forceUpdate neither another event nor an empty one takes the place of the running
  // raid.
  store.UpdateEventData(other);
  store.UpdateEventData({});
  // Two values are checked in one number: event 5 with limit 3 gives 53. After the forced change
  // it is 60, so nothing of the raid's limit stays behind.
  EXPECT_EQ(store.EventId() * 10 + store.BoostItemLimit(), 53);
  store.UpdateEventData(other, {.forceUpdate = true});
  EXPECT_EQ(store.EventId() * 10 + store.BoostItemLimit(), 60);
  store.UpdateEventData({}, {.forceUpdate = true});
  EXPECT_EQ(store.EventType(), OpenEventType::None);
  EXPECT_FALSE(store.EventEndTime());

  raid.cpInfo = EventCpNetworkModel{.current = 8, .max = 10, .recoveryTime = now, .interval = 1800};
  // Two points at 1800 seconds each need 3600 seconds. An event that ends at that very second is
  // too early, and one second more is enough.
  for (auto [left, inTime] : {std::pair(3600, false), {3601, true}}) {       // two points are missing
    raid.endTime = now + left;
    store.UpdateEventData(raid, {.forceUpdate = true});
    EXPECT_EQ(store.CanEventCpFullRecovery(), inTime);
  }
  EXPECT_EQ(GaugeUtility::GetCurrentRecoveryPoint(GaugeUtility::CreateGaugeModel(GaugeType::Event)), 8);
}

TEST_F(EventDataTest, BonusIdolsAndCardsAreStronger) {
  StatusBonusNetworkModel bonus;
  bonus.character = CharacterStatusBonusInfoNetworkModel{.idList = {12}, .atk = 20};
  bonus.card = {{103, {.atk = 10.5f}}, {102, {.atk = 1, .hp = 3}}};
  // Of two rows for the same rarity and star the first counts, so the 99 is never used.
  bonus.rarity = {
    {.rarityId = 5, .star = false, .atk = 5}, {.rarityId = 5, .star = false, .atk = 99}, {.rarityId = 9, .star = true, .atk = 5}};
  store.Update({.eventType = 2, .statusBonusInfo = bonus});
  // The parts are added up. Card 101 gets 20 for its idol and 5 for its rarity, but with a star no
  // rarity row fits and 20 remain. Card 102 with a star gets 20 + 1 + 5 = 26.
  auto atk = [&](int id, bool isStar) { return store.StatusBonus().GetEventAtkBonusPercentage(*CardMaster::GetByPK(id), isStar); };
  EXPECT_EQ(atk(101, false), 25);
  EXPECT_EQ(atk(101, true), 20);
  EXPECT_EQ(atk(102, true), 26);
  EXPECT_EQ(atk(103, false), 10.5f);             // no bonus idol: the rarity does not count
  // The percentage becomes points of the card's own value: 10.5 % of 1000 are 105, and below 3 %
  // are 30.
  EXPECT_EQ(Card::UserCard(Owned(1, 103, 1), std::nullopt, true).GetEventAtkBonus(), 105);
  EXPECT_EQ(Card::UserCard(Owned(1, 102, 1), std::nullopt, true).GetEventHpBonus(), 30);
  store.Update({});
  EXPECT_FALSE(store.StatusBonus().IsExistsStatusBonus());
}
