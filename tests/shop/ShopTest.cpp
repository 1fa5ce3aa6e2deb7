// Buying, selling and trading things, as a player does it.
#include "tests/support/AtScreen.h"
#include "cards/OwnedCounts.h"
#include "foundation/text/NumberExtension.h"
#include "home/Hooks.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "server/Shops.h"
#include "shop/ShopActions.h"
#include "shop/PrizeShopScene.h"
#include "shop/ShopModels.h"
#include "player/FreeAutoTicket.h"
#include "storage/SystemConfigMaster.h"
#include "ui/lists/GridScrollList.h"
#include <fmt/format.h>

namespace Shops {

using namespace ovo::Shop;
using NetworkModel::ResourceInfo, NetworkModel::ResShopMain;

// Plays the shop, the prize shop and the item box by taps, then compares what the screen shows,
// what the server has and what the client holds. Status and Items read the server; Give changes
// it, and comes before the scene opens so that the client starts from the new number. Other tests
// ask ShopTopModel, PrizeTrade and CheckReceiveFreeAutoTicket directly. Two put thousands on sale,
// to see that few nodes are made for them.
struct ShopTest : AtScreen {
  NetworkModel::UserStatus Status() { return State<NetworkModel::UserStatus>(); }
  int64_t Items(int64_t id) { return State<Server::Items>().Count(id); }
  void Give(int64_t item, int64_t count) {
    server.players.Find(id)->Get<Server::Items>().Change(item, count);
    server.players.Save();
  }
  static bool IsFree() { return !InputBlocker::Instance().IsBlocking(); }
};

TEST_F(ShopTest, WhatIsBoughtIsThereAndTheShelfStaysWhereItWas) {
  constexpr int64_t stars = 5;
  server.players.Find(id)->Get<Server::Cards>().points = {{.id = stars, .ownNum = 500}};
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Shop));
  App::Play(1);
  Shot("shop");
  auto coins = Status().coin, lemonades = Items(4);
  Tap("Product#2");
  Shot("shop-buy");
  Tap("Stepper/Plus");
  Tap("Stepper/Plus");
  // The stepper begins at 1, so two taps make three, at 30 each.
  EXPECT_TRUE(Walks::Shows("90"));
  Tap("ShopBuyConfirmPopup/Buy", 1.5);
  Shot("shop-bought");
  Tap("ShopBuyCompletePopup/OK", 1);
  EXPECT_EQ(Status().coin, coins - 90);
  EXPECT_EQ(Items(4), lemonades + 3);
  EXPECT_EQ(Player::Instance().GetItemNum(4), lemonades + 3);
  EXPECT_EQ(Player::Instance().UserStatus.coin, coins - 90);
  EXPECT_FALSE(Walks::Has("Shelves/New"));      // she has seen them
  Tap("Tabs/\"おトクなセット\"", 1);
  Shot("shop-packs");
  EXPECT_TRUE(Walks::Has("Shelves/New"));
  Tap("Pack/Info", 1);
  Shot("shop-pack");
  Tap("ShopPackProductInfoPopup/OK");
  Tap("Pack#2");                                // for coins that she would have to buy first
  Shot("shop-short");
  EXPECT_TRUE(Walks::Shows("コインを\n購入"));
  Tap("ShopBuyConfirmPopup/Cancel");
  Tap("Tabs/\"対バン！\"", 1);
  Tap("Product#1");                             // for points, which are counted down here
  Tap("Stepper/Plus");
  Tap("Stepper/Plus");
  Tap("ShopBuyConfirmPopup/Buy", 1.5);
  Tap("ShopBuyCompletePopup/OK", 1);
  // Three at 50 each leave 350 of 500, on the server and in the client.
  EXPECT_EQ(State<Server::Cards>().points[0].ownNum, 350);
  EXPECT_EQ(ovo::UserPointRepositoryModelService::GetOwnNum(stars), 350);
  EXPECT_TRUE(IsFree());
}

TEST_F(ShopTest, WarnsOfWhatCannotBeHeldBeforeItIsPaid) {
  // Leaves room for exactly one more: the first fits, and the second brings the warning.
  Give(4, ItemMaster::GetByPK(4)->MaxNum - 1 - Items(4));
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Shop));
  App::Play(1);
  Tap("Product#2", 1);
  EXPECT_FALSE(Walks::Shows("持ちきれない"));
  Tap("Stepper/Plus");
  EXPECT_TRUE(Walks::Shows("持ちきれない"));
  Tap("Stepper/Minus");
  EXPECT_FALSE(Walks::Shows("持ちきれない"));
}

// The clock moves on while she looks at it.
TEST_F(ShopTest, AShopThatClosesMeanwhileSaysSoAndTheOthersStay) {
  Server::Request request;
  Server::Call call(server, request, server.players.Find(id));
  // The first call brings no shop, the second one does. Its result gives the id to open and the
  // end to go past.
  EXPECT_FALSE(Server::BringLimitedShop(call));
  auto stall = Server::BringLimitedShop(call);
  ASSERT_TRUE(stall);
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Shop));
  // The shop is the current scene already, so it takes forceReload to open it anew, now at the
  // limited one.
  SceneManager::Instance().LoadScene(
    Scene::Shop, std::make_shared<ShopLoadParameter>(static_cast<int32_t>(stall->shopId), 0), {.forceReload = true});
  App::Play(2);
  Shot("shop-limited");
  EXPECT_TRUE(Walks::Shows("本日の出現回数 1/3"));
  Tap("Product#1");                              // just deciding how many
  // One past its end. The fixture's time and the game's clock are moved together, while the popup
  // for the amount is still open.
  time = stall->endTime + 1;
  Orrery::Common::Utility::SetUnixTime(time, time);
  App::Play(3);
  EXPECT_TRUE(Walks::Shows("ショップの内容が新しくなりました。"));
  Tap("DevuPopup/\"OK\"", 3);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Shop));
  EXPECT_FALSE(Walks::Shows("本日の出現回数"));
  EXPECT_TRUE(IsFree());
}

// Without remain a product counts as available, while 0 means sold out. Reward type 2 is an item:
// the search by RewardType::Item below finds it.
static NetworkModel::ShopProductNetworkModel Product(int64_t id, std::optional<int64_t> remain = {}, int64_t item = 4) {
  NetworkModel::ShopProductNetworkModel product{.id = id, .price = ResourceInfo{.type = 3, .amount = 10}, .remain = remain};
  product.items = {{.rewardType = 2, .rewardId = item, .rewardNum = 1}};
  return product;
}

TEST_F(ShopTest, OpensWhereItIsAskedTo) {
  ResShopMain reply;
  reply.shopList = {
    {.shopId = 3, .tabs = {{.tabId = 7, .products = {Product(1, 0), Product(2), Product(3, 3), Product(4, 0)}}, {.tabId = 8}}},
    {.shopId = 5, .tabs = {{.tabId = 9, .products = {Product(5, {}, 20)}}, {.tabId = 10, .products = {Product(6, {}, 20)}}}}};
  struct Case {
    std::optional<ShopLoadParameter> parameter;
    std::optional<int64_t> tab;
    int64_t shopShown, tabShown;
  };
  // With nothing asked, the first tab of the first shop opens. Tab 10 alone leads to its shop 5.
  // Shop 9 does not exist: with tab 10 it still leads to shop 5, but to its first tab 9, and with
  // tab 99 to the start. A known shop with an unknown tab opens its first tab. Item 20 is in tabs
  // 9 and 10, and the first wins; card 20 is nowhere, although an item has that number.
  for (auto& wanted : std::vector<Case>{{{}, {}, 3, 7}, {{}, 10, 5, 10}, {ShopLoadParameter(5, 10), {}, 5, 10},
         {ShopLoadParameter(9, 10), {}, 5, 9}, {ShopLoadParameter(9, 99), {}, 3, 7}, {ShopLoadParameter(5, 99), {}, 5, 9},
         {ShopLoadParameter(RewardType::Item, 20), {}, 5, 9}, {ShopLoadParameter(RewardType::Card, 20), {}, 3, 7}}) {
    ShopTopModel top(reply, wanted.parameter ? &*wanted.parameter : nullptr, wanted.tab);
    EXPECT_EQ(top.CurrentShop()->ShopId, wanted.shopShown);
    EXPECT_EQ(top.CurrentTab()->TabId, wanted.tabShown);
  }
  ShopTopModel top(reply, nullptr, {});
  std::vector<int64_t> order;
  for (auto& product : top.CurrentTab()->Products) order.push_back(product->Info.id);
  EXPECT_EQ(order, (std::vector<int64_t>{2, 3, 1, 4}));          // what is sold out comes last
  EXPECT_TRUE(top.CurrentTab()->IsNew());
  top.SaveAndUpdateLastDisplayedTimes();
  // A model built anew from the same reply knows what was seen, so the times are kept outside the
  // model.
  EXPECT_FALSE(ShopTopModel(reply, nullptr, {}).CurrentTab()->IsNew());
  reply.shopList[0].tabs[0].products[1].startTime = now * 2;     // it comes again
  EXPECT_TRUE(ShopTopModel(reply, nullptr, {}).CurrentTab()->IsNew());
  // A reply without shops gives no current shop, so callers have to test for it.
  EXPECT_FALSE(ShopTopModel({}, nullptr, {}).CurrentShop());
}

// One shelf with everything there is.
static void SellThousands(Server::Call&, const ResShopMain::Takes&, ResShopMain& answer) {
  auto& shop = answer.shopList.emplace_back(NetworkModel::ShopInfo{.shopId = 1, .tabs = {{.tabId = 7}}});
  for (int64_t id = 1; id <= 5000; ++id) shop.tabs[0].products.push_back(Product(id));
}

TEST_F(ShopTest, ThousandsOpenAndScrollLikeTen) {
  auto& main = const_cast<Server::Operation&>(*Server::FindOperation(ResShopMain::ApiName));
  // The server answers with the long shelf only while the scene opens. The usual operation goes
  // back right after, as the shelf has its products by then.
  auto usual = std::exchange(main, Server::MakeOperation<ResShopMain>(&SellThousands));
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Shop));
  main = usual;
  App::Play(1);
  auto shelf = Walks::Find("Shelves/Normal").GetBelow<GridScrollList>();
  EXPECT_EQ(shelf->ListData().Count(), 5000);
  shelf->SetRectPosition(60'000);
  App::Play(0.5);
  Tap("Product/Price", 1);
  EXPECT_TRUE(Walks::Shows("お会計"));
  // The list knows all 5000, even after the jump far down, but one node for each would break this
  // limit.
  EXPECT_LT(shelf->CreatedNodeCount(), 40);
}

TEST_F(ShopTest, ThousandsOfPrizesToo) {
  std::vector<PrizeshopItemMaster> prizes;
  // 64 is the category of the prizes, the parameter of the scene and the item that pays: all three
  // have to agree.
  for (int32_t id = 1; id <= 5000; ++id)
    prizes.push_back({.ShopPrizeId = id,
      .ShopCategory = 64,
      .Category = 1,
      .PrizeType = 3,
      .PrizeNum = 1,
      .PrizeName = "マネー",
      .Price = 1,
      .Priority = id});
  PrizeshopItemMaster::Provide(prizes);
  Give(64, 500);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  SceneManager::Instance().LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(64));
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::PrizeShop) && IsFree(); }));
  App::Play(1);
  Tap("Prize#1");
  Tap("PrizeTradePopup/Trade", 1.5);
  Tap("PrizeTradePopup/\"OK\"", 1);
  EXPECT_EQ(Items(64), 499);
  EXPECT_LT(ObjectWorld::Find<PrizeShop::PrizeShopScene>()->GetBelow<GridScrollList>()->CreatedNodeCount(), 40);
}

TEST_F(ShopTest, ItemsAreSoldFromTheirBox) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  App::Play(1);
  Shot("items");
  auto money = Status().money;
  // The sum of all five, so that it does not matter which kind is tapped. The label with owned / 5
  // is found only if she has that many of one kind.
  auto drops = [this] { return Items(101) + Items(102) + Items(103) + Items(104) + Items(105); };
  auto owned = drops();
  Tap("Column/\"売却\"", 1);
  Shot("items-sale");
  Tap("Items/\"所持数 " + std::to_string(owned / 5) + "\"", 1);              // one of the five drops
  // From 1 to 11 in one tap, which brings 11 * 300 = 3300.
  Tap("Plus10");
  Shot("item-sell");
  Tap("ItemSellConfirmPopup/Yes", 1.5);
  Shot("item-sold");
  Tap("ItemSellResultPopup/OK", 1);
  EXPECT_EQ(drops(), owned - 11);
  EXPECT_EQ(Status().money, money + 11 * 300);
  auto left = "所持数 " + std::to_string(owned / 5 - 11);
  EXPECT_TRUE(Walks::Shows(left));

  // More than the purse holds goes to the present box, and she knows it before.
  int64_t most = GetValue(ConfigDefinition::MaxGold);
  // Client and server get the same sum, with room for 100. One drop brings 300: 100 fill the
  // purse, and the other 200 are what the popup announces for the present box.
  Player::Instance().UserStatus.money = server.players.Find(id)->Get<NetworkModel::UserStatus>().money = most - 100;
  Tap("Items/\"" + left + "\"", 1);
  Shot("item-sell-full");
  EXPECT_TRUE(Walks::Shows("プレゼントBOXに送られます"));
  Tap("ItemSellConfirmPopup/Yes", 1.5);
  EXPECT_TRUE(Walks::Shows(NumberExtension::ToCommaString(most - 100)));
  EXPECT_EQ(Status().money, most);
}

TEST_F(ShopTest, PrizesAreTradedForMedals) {
  Give(64, 500);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  SceneManager::Instance().LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(64));
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::PrizeShop) && IsFree(); }));
  App::Play(1);
  Shot("prizes");
  auto lemonades = Items(4);
  Tap("Prize#1");
  // Two at 5 medals each take 10.
  Tap("Stepper/Plus");
  Shot("prize-trade");
  Tap("PrizeTradePopup/Trade", 1.5);
  Shot("prize-traded");
  EXPECT_TRUE(Walks::Shows("490"));             // of 500
  Tap("PrizeTradePopup/\"OK\"", 1);
  EXPECT_EQ(Items(4), lemonades + 2);
  EXPECT_EQ(Items(64), 490);
  EXPECT_EQ(Player::Instance().GetItemNum(64), 490);

  Tap("Column/Picture#3", 1);                   // surprises
  Tap("Prize#2", 1);
  Shot("prize-content");
  Tap("PrizeContentPopup/Trade", 1);
  Tap("PrizeTradePopup/Trade", 4);
  Shot("prize-card");
  Tap("SingleGachaAnimation/Cover", 1);
  Shot("prize-drawn");
  Tap("AcquiredRewardsPopup/OK", 1);
  // The surprise took 40 of the 490.
  EXPECT_EQ(Items(64), 450);
  EXPECT_TRUE(IsFree());
}

// However long they are, they end above the buttons: the last row can be scrolled to.
TEST_F(ShopTest, ListsOfWhatIsInsideEndWithinTheirPopups) {
  Give(64, 500);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  SceneManager::Instance().LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(64));
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::PrizeShop) && IsFree(); }));
  App::Play(1);
  // Compares lower edges in world coordinates, where y grows upwards. The list may not reach below
  // the content around it, nor the window down to -320.
  auto endsAbove = [](std::string popup) {
    auto lowest = [&](std::string_view name) {
      auto& object = Walks::Find(popup + std::string(name));
      return object.ToWorld({0, object.Bounds().y, 0}).y;
    };
    return lowest("/List") >= lowest("/Content") && lowest("/Window") > -320;
  };
  Tap("Column/Picture#3", 1);
  Tap("Prize#2", 1);
  Shot("prize-inside");
  EXPECT_TRUE(endsAbove("PrizeContentPopup"));
  Tap("PrizeContentPopup/Cancel");
  auto pack = Product(1);
  for (int64_t item : {4, 14, 64, 69, 63, 3}) pack.items.push_back({.rewardType = 2, .rewardId = item, .rewardNum = 1});
  pack.packInfo = NetworkModel::ShopPackInfo{.name = "セット"};
  // Shown without the shop around it, and not waited for, so that it is still open when it is
  // measured.
  Forget(ShopPackProductInfoPopup::ShowAsync(std::make_shared<ShopProductModel>(pack)));
  App::Play(1);
  Shot("pack-inside");
  EXPECT_TRUE(endsAbove("ShopPackProductInfoPopup"));
}

TEST_F(ShopTest, TradesStayWithinWhatFits) {
  auto& player = Player::Instance();
  // Both have room for 2 more, but only item 5 is held to it below: five of item 6 may be traded.
  ItemMaster::Provide({{.ItemId = 5, .MaxNum = 10, .ItemCategory = 99, .EffectType = 2}, {.ItemId = 6, .MaxNum = 10, .ItemCategory = 1}});
  player.UpdateItemAll({{.itemId = 5, .itemNum = 8}, {.itemId = 6, .itemNum = 8}});
  player.UserStatus.nextLvExp = 1200;
  struct Case {
    RewardData reward;
    int64_t price, supply, owned, most;
  };
  // The smallest limit wins: 1000 / 300 pays for 3, a supply of 2 cuts that to 2, and -1 sets no
  // limit. At a price of 0 the supply of 4 decides alone, even with nothing owned. Exp rounds up:
  // 1200 to the next level take 3 at 500 each, though 50 could be paid.
  for (auto& wanted : {Case{{RewardType::Money, 0, 1}, 300, 2, 1000, 2}, {{RewardType::Money, 0, 1}, 300, -1, 1000, 3},
         {{RewardType::Money, 0, 1}, 1, -1, 5000, 5000}, {{RewardType::Money, 0, 1}, 0, 4, 0, 4}, {{RewardType::Item, 5, 1}, 1, -1, 5, 2},
         {{RewardType::Item, 6, 1}, 1, -1, 5, 5}, {{RewardType::Exp, 0, 500}, 1, -1, 50, 3}})
    EXPECT_EQ(PrizeTrade::GetMaxPrizeNum({wanted.reward, "", wanted.price, wanted.supply}, wanted.owned), wanted.most);
  // Two times 3 would make 14 of at most 10: it counts as full, and After stays at the 8 she has.
  auto full = PrizeTrade::PossessionAfter({RewardType::Item, 6, 3}, 2);
  EXPECT_TRUE(full.IsFull);
  EXPECT_EQ(full.After, 8);

  ItemMaster::Provide({{.ItemId = 68, .MaxNum = 10}});
  player.UpdateItemAll({{.itemId = 68, .itemNum = 8}});
  using ReceiveRewardUseCase::CheckReceiveFreeAutoTicket, ReceiveRewardUseCase::MessageType;
  // 8 + 2 just reaches the 10 she may hold, 8 + 3 goes over. The card passes even with 30, since
  // the limit of item 68 is not applied to it.
  EXPECT_TRUE(CheckReceiveFreeAutoTicket({RewardType::Item, 68, 2}, MessageType::Purchased));
  EXPECT_FALSE(CheckReceiveFreeAutoTicket({RewardType::Item, 68, 3}, MessageType::Purchased));
  EXPECT_TRUE(CheckReceiveFreeAutoTicket({RewardType::Card, 68, 30}, MessageType::Purchased));
}

}
