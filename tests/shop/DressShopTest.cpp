// The dress shop: who tries a dress on, what can still be bought, and what the player has afterwards.
#include "tests/support/AtScreen.h"
#include "cards/CardMaster.h"
#include "player/Player.h"
#include "wardrobe/DressShopScene.h"

using namespace DressShop;

// Plays the shop by taps and compares what the server has afterwards with what the client's Player
// holds. Start writes the tickets into the server's record before the scene opens; Tickets and
// Dresses read from the server. The last test opens no scene: it fills the tables itself and asks
// EntriesAt, TabsFor and Sort directly.
struct DressShopTest : AtScreen {
  void Start(int64_t tickets) {
    server.players.Find(id)->Get<NetworkModel::UserStatus>().costumeTicket = tickets;
    server.players.Save();
    ASSERT_NO_FATAL_FAILURE(Open(Scene::DressShop));
    App::Play(1);
  }
  int64_t Tickets() { return State<NetworkModel::UserStatus>().costumeTicket; }
  // A dress without an entry counts as 0. The list is kept in a local, so that the iterator has
  // something to point into.
  int64_t Dresses(int64_t dress) {
    auto owned = State<Server::Items>().dresses;
    auto found = std::ranges::find(owned, dress, &NetworkModel::UserDress::dressId);
    return found == owned.end() ? 0 : found->num;
  }
  static DressCharacter& InTheRoom() { return *Walks::Find("Room/Idol").Get<DressCharacter>(); }
  static constexpr std::string_view ciderDays = "Column/Picture#4";
};

TEST_F(DressShopTest, WhatAnIdolHasTriedOnIsBought) {
  ASSERT_NO_FATAL_FAILURE(Start(100));
  auto before = Dresses(1);
  Tap("Detail#1", 1);
  Shot("dress-shop-set");
  Tap("DressSetDetailPopup/OK", 1);
  Tap("Buy#1", 1);
  Tap("\"はい\"", 2);
  // The set costs 34 and brings dresses 1 and 3 together.
  EXPECT_EQ(Dresses(1), before + 1);
  EXPECT_EQ(Dresses(3), 1);
  EXPECT_EQ(Tickets(), 66);
  Tap("DevuPopup/\"OK\"", 1);

  Tap(ciderDays, 1);
  Tap("Dresses/Dress#2", 1.5);
  EXPECT_EQ(InTheRoom().CharacterId, CardMaster::GetByPK(Player::Instance().UserStatus.profileCardId)->CharacterId);
  EXPECT_EQ(InTheRoom().DressId, 1);
  Shot("dress-shop");
  Tap("Buy#2", 1);
  Tap("Stepper/Plus");
  Shot("dress-shop-buy");
  Tap("PrizeTradePopup/Trade", 2);
  // One from the set and two from here, as the stepper begins at 1. The two cost 66 - 46 = 20.
  EXPECT_EQ(Dresses(1), before + 3);
  EXPECT_EQ(Player::Instance().GetDressNum(1), before + 3);
  EXPECT_EQ(Tickets(), 46);
  EXPECT_EQ(Player::Instance().UserStatus.costumeTicket, 46);
}

TEST_F(DressShopTest, NobodyBuysWithoutTickets) {
  // One short of the 10 that this dress costs.
  ASSERT_NO_FATAL_FAILURE(Start(9));
  Tap(ciderDays, 1);
  Tap("Buy#2", 1);
  EXPECT_TRUE(Walks::Shows("コスチケが足りません。"));
  Tap("DevuPopup/\"OK\"", 1);
  EXPECT_EQ(Tickets(), 9);
}

TEST_F(DressShopTest, TheShelvesFollowTheClockAndWhatSheHas) {
  LiveDressMaster::Provide(
    {{.DressId = 1, .DressName = "い", .Rarity = 1, .LimitNum = 5}, {.DressId = 2, .DressName = "あ", .Rarity = 3, .LimitNum = 5}});
  ShopDressDetailMaster::Provide({{.DetailId = 7, .DressId = 1, .Num = 1}, {.DetailId = 7, .DressId = 2, .Num = 2}});
  ShopDressTickerMaster::Provide({{.MenuCategory = 3, .Order = 1}, {.MenuCategory = 1, .Order = 2}, {.MenuCategory = 2, .Order = 2}});
  ShopDressMaster::Provide(
    {{.ShopDressId = 3, .Price = 9, .MenuCategory = 4, .ShopType = 1, .DetailId = 1, .StartTime = 1, .EndTime = 9000},
      {.ShopDressId = 2, .Name = "う", .Price = 9, .MenuCategory = 2, .ShopType = 1, .DetailId = 2, .StartTime = 1000, .EndTime = 2000},
      {.ShopDressId = 1, .MenuCategory = 1, .ShopType = 2, .DetailId = 7, .EndTime = 9000}});
  auto& owned = Player::Instance().UserDressList;
  struct Case {
    int64_t ownsFirst, ownsSecond, first, set;
  };
  // What is left is LimitNum less what she has, but not below 0: 5 - 1 = 4, and 5 - 7 gives 0. The
  // set needs one of dress 1 and two of dress 2, and the scarcer decides: owning 1 and 0 gives
  // min(4 / 1, 5 / 2) = 2. What is sold out keeps its place in the list.
  for (auto [ownsFirst, ownsSecond, first, set] : {Case{1, 0, 4, 2}, {0, 4, 5, 0}, {5, 0, 0, 0}, {7, 0, 0, 0}}) {
    owned = {{.dressId = 1, .num = ownsFirst}, {.dressId = 2, .num = ownsSecond}};
    auto entries = EntriesAt(1500);
    EXPECT_EQ(entries.at(0)->SupplyCount, first);
    EXPECT_EQ(entries.at(2)->SupplyCount, set);
  }
  owned.clear();
  // Both ends belong to the sale: offer 2 is there at 1000 and still at 2000.
  for (auto [when, count] : {std::pair(999, 2u), {1000, 3u}, {2000, 3u}, {2001, 2u}}) EXPECT_EQ(EntriesAt(when).size(), count) << when;

  using enum DressShopCategory;
  EXPECT_EQ(TabsFor(EntriesAt(2001)), (std::vector{All, Set, Tamsel, Legend, Rival1, Rival2, Everyone}));
  EXPECT_EQ(TabsFor(EntriesAt(1500)), (std::vector{All, Set, Limited, Tamsel, Legend, Rival1, Rival2, Everyone}));

  using enum DressShopOrder;
  // Both cost 9, and offer 2 leads in either direction though 3 came in first. By name 3 leads
  // going up, as offer 2 counts with its own う and not with the あ of its dress.
  for (auto [order, first] : {std::pair(PriceDesc, 2), {PriceAsc, 2}, {ReleaseDateDesc, 2}, {ReleaseDateAsc, 3}, {NameAsc, 3},
         {NameDesc, 2}, {RarityDesc, 2}, {RarityAsc, 3}}) {
    auto entries = EntriesAt(1500);
    entries.pop_back();
    Sort(entries, order);
    EXPECT_EQ(entries.front()->Master.ShopDressId, first) << NameOf(order);
  }

  // Half the price for a while: nobody finds the full one beside it, and afterwards it is where it was.
  ShopDressMaster::Provide({{.ShopDressId = 1, .Price = 18, .ShopType = 1, .DetailId = 2, .EndTime = 9000},
    {.ShopDressId = 2, .Price = 9, .ShopType = 1, .DetailId = 2, .StartTime = 1000, .EndTime = 2000}});
  // At 1500 both offers for dress 2 are open, and only the one for 9 is listed.
  for (auto [when, price] : {std::pair(999, 18), {1500, 9}, {2001, 18}}) {
    auto entries = EntriesAt(when);
    ASSERT_EQ(entries.size(), 1) << when;
    EXPECT_EQ(entries[0]->Price, price) << when;
  }
}
