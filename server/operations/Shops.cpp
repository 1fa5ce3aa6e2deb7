// The shops and the coin store. What they sell stands in the tables below.
#include "server/Shops.h"
#include "net/messages/Account.h"
#include "net/messages/Shop.h"
#include "server/Luck.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "cards/CardMaster.h"
#include "engine/files/Files.h"
#include "player/RewardData.h"
#include "shop/PracticeStore.h"
#include <algorithm>
#include <fmt/format.h>

namespace Server::ShopOffers {

using namespace NetworkModel;
using enum RewardType;

struct Product {
  int64_t id;
  Thing price;
  std::vector<Thing> things;
  int64_t limit = 0;                            // 0: none
  Period renewed = Period::Ever;
  const char *pack = nullptr, *picture = nullptr;              // of several things together
};
struct Tab {
  int64_t id;
  const char* name;
  std::vector<Product> products;
  size_t shown = 0;                             // so many of them, others every day; 0: all
  int64_t shufflePrice = 0;
};
struct Shop {
  int64_t id;
  const char *banner, *background;
  std::vector<Tab> tabs;
  int from = 0, to = 24;                        // hours in Japan
  bool canClose = false;
  bool comesAfterLives = false;                 // for a short time
};

const std::vector<Shop> shops{
  {1, "shop_banner_001.jpg", "bg_010.jpg",
    {{11, "アイテム",
       {{1101, {ZenithCoin, 0, 50}, {{Item, 3, 1}}}, {1102, {ZenithCoin, 0, 30}, {{Item, 4, 1}}},
         {1103, {ZenithCoin, 0, 100}, {{Item, 30, 1}}, 20}, {1104, {ZenithCoin, 0, 150}, {{Item, 63, 1}}, 5, Period::Day},
         {1105, {ZenithCoin, 0, 40}, {{Item, 69, 1}}}, {1106, {ZenithCoin, 0, 60}, {{Item, 76, 1}}, 3, Period::Day}}},
      {12, "マネー",
        {{1201, {Money, 0, 1000}, {{Item, 14, 1}}}, {1202, {Money, 0, 1000}, {{Item, 6, 1}}}, {1203, {Money, 0, 1000}, {{Item, 18, 1}}},
          {1204, {Money, 0, 1000}, {{Item, 22, 1}}}, {1205, {Money, 0, 3000}, {{Item, 10, 1}}},
          {1206, {Money, 0, 3000}, {{Card, 9023, 1}}, 5, Period::Week},
          {1207, {Money, 0, 20'000}, {{CostumeTicket, 0, 5}}, 1, Period::Week}}},
      {13, "おトクなセット",
        {{1301, {ZenithCoin, 0, 500}, {{Card, 9024, 2}, {Card, 9002, 5}, {Money, 0, 10'000}}, 1, Period::Week, "もりもりレッスンセット",
           "shop_pack_001.jpg"},
          {1302, {PaidCoin, 0, 500}, {{Card, 9015, 1}, {Item, 63, 5}, {Item, 3, 3}}, 1, Period::Month, "月に一度の応援セット",
            "shop_pack_002.jpg"}}},
      {14, "イベント",
        {{1401, {Money, 0, 1500}, {{Item, 50, 1}}}, {1402, {Money, 0, 1500}, {{Item, 51, 1}}}, {1403, {Money, 0, 1500}, {{Item, 52, 1}}},
          {1404, {Money, 0, 1500}, {{Item, 71, 1}}}, {1405, {Money, 0, 1500}, {{Item, 74, 1}}}, {1406, {Money, 0, 1000}, {{Item, 73, 1}}},
          {1407, {Money, 0, 2000}, {{Item, 29, 1}}}, {1408, {Money, 0, 2000}, {{Item, 72, 1}}}, {1409, {Money, 0, 2000}, {{Item, 2121, 1}}},
          {1410, {Money, 0, 2000}, {{Item, 2143, 1}}}, {1411, {Money, 0, 2000}, {{Item, 2151, 1}}},
          {1412, {Money, 0, 2000}, {{Item, 2161, 1}}}}},
      // BP, and what cards bring when they are sold: each kind for what suits it.
      {15, "ポイント",
        {{1601, {UserPoint, 1, 10}, {{Card, 9023, 1}}}, {1602, {UserPoint, 2, 5}, {{Card, 9024, 1}}},
          {1603, {UserPoint, 3, 2}, {{Card, 9014, 1}}}, {1604, {UserPoint, 4, 20}, {{Card, 9004, 2}}},
          {1501, {UserPoint, 5, 50}, {{Item, 2151, 1}}}, {1502, {UserPoint, 5, 80}, {{Item, 4, 1}}, 3, Period::Day},
          {1503, {UserPoint, 5, 200}, {{Item, 3, 1}}, 1, Period::Day},
          {1504, {UserPoint, 5, 400}, {{ZenithCoin, 0, 50}}, 1, Period::Week}}}}},
  {2, "shop_banner_002.jpg", "bg_008.jpg",
    {{21, "日がわりワゴン",
      {{2101, {Money, 0, 2000}, {{Item, 4, 1}}, 1, Period::Day}, {2102, {Money, 0, 1500}, {{Card, 9001, 3}}, 1, Period::Day},
        {2103, {Money, 0, 6000}, {{Card, 9002, 2}}, 1, Period::Day}, {2104, {Money, 0, 12'000}, {{Card, 9003, 1}}, 1, Period::Day},
        {2105, {Money, 0, 3000}, {{Item, 101, 2}}, 1, Period::Day}, {2106, {Money, 0, 3000}, {{Item, 102, 2}}, 1, Period::Day},
        {2107, {Money, 0, 3000}, {{Item, 103, 2}}, 1, Period::Day}, {2108, {Money, 0, 3000}, {{Item, 104, 2}}, 1, Period::Day},
        {2109, {Money, 0, 3000}, {{Item, 105, 2}}, 1, Period::Day}, {2110, {Money, 0, 8000}, {{Ornament, 4, 1}}, 1, Period::Day},
        {2111, {Money, 0, 8000}, {{Ornament, 6, 1}}, 1, Period::Day}, {2112, {Money, 0, 15'000}, {{Item, 63, 1}}, 1, Period::Day},
        {2113, {Money, 0, 4000}, {{Card, 9023, 2}}, 1, Period::Day}},
      6, 30}}},
  {3, "shop_banner_003.jpg", "bg_011.jpg",
    {{31, "夜市",
      {{3101, {FriendPoint, 0, 300}, {{Item, 4, 1}}, 3, Period::Day}, {3102, {FriendPoint, 0, 500}, {{Money, 0, 3000}}, 3, Period::Day},
        {3103, {FriendPoint, 0, 1000}, {{Item, 64, 10}}, 1, Period::Day}}}},
    18, 24, true},
  {4, "shop_banner_004.jpg", "bg_010.jpg",
    {{41, "通りすがりの屋台",
      {{4101, {Money, 0, 800}, {{Item, 4, 1}}, 2, Period::Day}, {4102, {Money, 0, 4000}, {{Item, 3, 1}}, 1, Period::Day},
        {4103, {Money, 0, 5000}, {{Item, 69, 1}}, 2, Period::Day}, {4104, {Money, 0, 9000}, {{Card, 9003, 1}}, 1, Period::Day},
        {4105, {Money, 0, 2500}, {{Item, 6, 3}}, 1, Period::Day}, {4106, {Money, 0, 12'000}, {{Item, 63, 1}}, 1, Period::Day}}}},
    0, 24, true, true}};
constexpr int stallVisits = 3;                  // a day
constexpr int64_t stallSeconds = 30 * 60;

struct ShopState {
  RECORD(ShopState, Engine::NoBase)
  using Tallies = Engine::OrderedMap<int64_t, Tally>;
  using LineUps = Engine::OrderedMap<int64_t, std::vector<int64_t>>;
  FIELD(bought, Tallies);                       // by product
  FIELD(lineUps, LineUps);                      // by tab
  FIELD(lineUpDay, int64_t) = 0;
  FIELD(closed, Tallies);                       // by shop
  FIELD(lives, Tally);                          // that may have brought the stall
  FIELD(visits, Tally);                         // of the stall
  FIELD(stallUntil, int64_t) = 0;
  FIELD(lastVisit, int64_t) = 0;                // a day
  RECORD_END
};

int64_t MidnightOf(int64_t now) { return now - (now + 9 * 3600) % 86400; }       // in Japan
bool IsOpen(Call& call, const Shop& shop) {
  if (shop.comesAfterLives) return call.Now() < call.State<ShopState>().stallUntil;
  auto hour = (call.Now() - MidnightOf(call.Now())) / 3600;
  return hour >= shop.from && hour < shop.to && !call.State<ShopState>().closed[shop.id].In(Period::Day, call.Now());
}

std::vector<int64_t> PickLineUp(const Tab& tab) {
  std::vector<int64_t> ids;
  for (auto& product : tab.products) ids.push_back(product.id);
  Luck().Shuffle(ids);
  ids.resize(std::min(ids.size(), tab.shown));
  return ids;
}

std::vector<const Product*> Offered(Call& call, const Tab& tab) {
  std::vector<const Product*> offered;
  auto& state = call.State<ShopState>();
  if (auto today = DayOf(call.Now()); state.lineUpDay != today) {
    state.lineUpDay = today;
    state.lineUps.clear();
  }
  if (tab.shown && !state.lineUps.contains(tab.id)) state.lineUps[tab.id] = PickLineUp(tab);
  for (auto& product : tab.products)
    if (!tab.shown || std::ranges::count(state.lineUps[tab.id], product.id)) offered.push_back(&product);
  return offered;
}

int64_t Remaining(Call& call, const Product& product) {
  return std::max<int64_t>(product.limit - call.State<ShopState>().bought[product.id].In(product.renewed, call.Now()), 0);
}

ResourceInfo AsResource(const Thing& thing) { return {.type = static_cast<int64_t>(thing.type), .id = thing.id, .amount = thing.count}; }

// How many of this idol the player has, before and after her special lesson.
void CountOwned(Call& call, int64_t cardId, Engine::OrderedMap<int32_t, int32_t>& byRarity) {
  auto other = EvolutionMaster::GetAnotherSurfaceCardId(cardId);
  for (auto id : {cardId, other.value_or(0)})
    if (auto card = CardMaster::GetByPK(id)) byRarity[card->RarityId] = static_cast<int32_t>(Owned(call, Card, id));
}

ShopProductNetworkModel Describe(Call& call, const Product& product, int64_t since) {
  ShopProductNetworkModel shown{.id = product.id, .price = AsResource(product.price), .startTime = since};
  for (auto& thing : product.things)
    shown.items.push_back({.rewardType = static_cast<int64_t>(thing.type), .rewardId = thing.id, .rewardNum = thing.count});
  if (!product.pack && product.things[0].type == Card) CountOwned(call, product.things[0].id, shown.cardCount);
  if (product.limit) shown.remain = Remaining(call, product);
  if (product.renewed != Period::Ever)
    shown.resetInfo = ResetInfo{
      .type = static_cast<int32_t>(product.renewed), .timing = product.renewed == Period::Day ? 4 : product.renewed == Period::Month};
  if (product.pack) shown.packInfo = ShopPackInfo{.name = product.pack, .background = product.picture};
  return shown;
}

ShopAppearanceCountNetworkModel StallVisits(Call& call) {
  auto done = static_cast<int32_t>(call.State<ShopState>().visits.In(Period::Day, call.Now()));
  return {.max = stallVisits, .remain = stallVisits - done};
}

// Every answer brings all shops as they are now.
void Describe(Call& call, IShopResponse& answer) {
  AddHolding(call, answer.ownResources, static_cast<int64_t>(Money), 0);         // the first one that a tab takes stands above it
  for (auto& shop : shops)
    if (IsOpen(call, shop)) {
      auto& shown = answer.shopList.emplace_back();
      shown.shopId = shop.id;
      shown.banner = shop.banner;
      shown.background = shop.background;
      shown.canClose = shop.canClose;
      if (shop.to - shop.from < 24) shown.endTime = MidnightOf(call.Now()) + shop.to * 3600;
      if (shop.comesAfterLives) {
        shown.endTime = call.State<ShopState>().stallUntil;
        shown.appearance = StallVisits(call);
      }
      for (auto& tab : shop.tabs) {
        ShopTab page{.tabId = tab.id, .name = tab.name};
        if (tab.shown) {
          page.shuffleResource = AsResource({ZenithCoin, 0, tab.shufflePrice});
          page.shuffleTime = EndOf(Period::Day, call.Now());
        }
        for (auto* product : Offered(call, tab)) {
          AddHolding(call, page.useResources, static_cast<int64_t>(product->price.type), product->price.id);
          page.products.push_back(Describe(call, *product, tab.shown ? StartOfDay(DayOf(call.Now())) : 1));
        }
        if (tab.shown) AddHolding(call, page.useResources, static_cast<int64_t>(ZenithCoin), 0);
        for (auto& used : page.useResources) AddHolding(call, answer.ownResources, used.type, used.id);
        shown.tabs.push_back(std::move(page));
      }
    }
  for (auto type : {ZenithCoin, PaidCoin}) AddHolding(call, answer.ownResources, static_cast<int64_t>(type), 0);
}

OPERATION(ResShopMain) {
  call.State<ShopState>().lastVisit = DayOf(call.Now());
  Describe(call, answer);
}

OPERATION(ResShopPurchase) {
  const Product* wanted = nullptr;
  for (auto& shop : shops)
    if (IsOpen(call, shop))
      for (auto& tab : shop.tabs)
        for (auto* product : Offered(call, tab))
          if (product->id == asked.id) wanted = product;
  if (!wanted) throw Refusal{ProductIsGone};      // a page from before the shelves were changed
  auto amount = asked.amount;
  if (amount < 1 || amount > 1'000'000 || (wanted->limit && amount > Remaining(call, *wanted))) throw Refusal{CannotBuySoMany};
  // The client takes an item that pays out of its own list.
  Pay(call, wanted->price.type, wanted->price.id, wanted->price.count * amount);
  auto& gains = answer.acquisition.emplace();
  Tell(call, gains);
  for (auto& thing : wanted->things)
    answer.isPresentBox |= !GiveOrSend(call, thing.type, thing.id, thing.count * amount, gains, "ショップで買ったものです。");
  call.State<ShopState>().bought[wanted->id].Add(wanted->renewed, call.Now(), amount);
  ++call.State<Deeds>().purchases;
  Describe(call, answer);
}

OPERATION(ResShopShuffle) {
  const Tab* wanted = nullptr;
  for (auto& shop : shops)
    if (IsOpen(call, shop))
      for (auto& tab : shop.tabs)
        if (tab.id == asked.tabId && tab.shown) wanted = &tab;
  if (!wanted) throw Refusal{ShelvesStay};
  Pay(call, ZenithCoin, 0, wanted->shufflePrice);
  Offered(call, *wanted);
  auto& state = call.State<ShopState>();
  state.lineUps[wanted->id] = PickLineUp(*wanted);
  for (auto& product : wanted->products) state.bought[product.id] = {};     // new things on the shelf
  Describe(call, answer);
}

OPERATION(ResShopClose) {
  auto shop = std::ranges::find(shops, asked.shopId, &Shop::id);
  if (shop == shops.end() || !shop->canClose || !IsOpen(call, *shop)) throw Refusal{ShopStaysOpen};
  if (shop->comesAfterLives) call.State<ShopState>().stallUntil = 0;
  else call.State<ShopState>().closed[shop->id].Add(Period::Day, call.Now());
  Describe(call, answer);
}

// ---- the coin store

struct Sale {
  int64_t id;
  const char* product;                          // at the store, which also has its name and price
  int64_t coins;
  const char* text;
  int64_t days = 0;                             // on which something arrives in the present box
  std::vector<Thing> daily{};
  int64_t limit = 0;                            // so often; 0: as often as one likes
  const PracticeStore::Article& Article() const { return *PracticeStore::Find(product); }
};
const std::vector<Sale> sales{{5, "pomoro.coin.first", 500, "1回だけの特別価格！", 0, {}, 1},
  {1, "pomoro.coin.60", 60, "ちょっとほしいときに"}, {2, "pomoro.coin.320", 320, "おまけ20枚つき！"},
  {3, "pomoro.coin.1100", 1100, "おまけ100枚つき！"}, {4, "pomoro.coin.3400", 3400, "おまけ400枚つき！"},
  {11, "pomoro.box.lemonade", 300, "買った日に、コイン300枚", 7, {{Item, 4, 1}, {ZenithCoin, 0, 30}}},
  {21, "pomoro.pass.month", 0, "", 30, {{Item, 69, 1}, {FriendPoint, 0, 100}}}};

struct Delivery {
  RECORD(Delivery, Engine::NoBase)
  FIELD(next, int64_t) = 0;                     // days
  FIELD(end, int64_t) = 0;
  RECORD_END
};
struct Orders {
  RECORD(Orders, Engine::NoBase)
  using Deliveries = Engine::OrderedMap<std::string, Delivery>;
  using Counts = Engine::OrderedMap<std::string, int64_t>;
  FIELD(credited, std::vector<std::string>);    // the store's order ids
  FIELD(deliveries, Deliveries);                // by product
  FIELD(bought, Counts);                        // how often, by product
  RECORD_END
};

int64_t DaysLeft(Call& call, const Sale& sale) {
  return std::max<int64_t>(call.State<Orders>().deliveries[sale.product].end - DayOf(call.Now()), 0);
}

OPERATION(ResZenithCoinMain) {
  auto& status = call.State<UserStatus>();
  answer.ownCoin = OwnCoinNetworkModel{.paid = status.PaidCoin(), .free = status.freeCoin};
  for (int category = 1; category <= 3; ++category)
    answer.banners[category] = {
      .activeBanner = fmt::format("coin_menu_{:02}_active.png", category), .deactiveBanner = fmt::format("coin_menu_{:02}.png", category)};
  for (auto& sale : sales) {
    auto left = DaysLeft(call, sale);
    auto& [articleId, name, price, isPass] = sale.Article();
    auto remaining = sale.limit - call.State<Orders>().bought[sale.product];
    if (sale.limit && remaining <= 0) continue;
    if (isPass) {
      auto& pass = answer.salePassList.emplace_back();
      pass.id = sale.id;
      pass.productId = sale.product;
      pass.name = name;
      pass.price = price;
      pass.bannerPath = "store_pass_001.jpg";
      pass.url = "webview/store";
      if (left) pass.expireTime = StartOfDay(DayOf(call.Now()) + left);
    } else if (sale.days) {
      auto& box = answer.saleBoxList.emplace_back();
      box.saleBoxId = sale.id;
      box.productId = sale.product;
      box.saleBoxName = name;
      box.price = price;
      box.bannerPath = "store_box_001.jpg";
      box.url = "webview/store";
      box.canBuy = left == 0;
      box.receivedDaysDescription = fmt::format("{}日間、毎日お届け", sale.days);
      if (left) box.remainingDaysDescription = fmt::format("あと{}日", left);
    } else {
      auto& coin = answer.saleCoinList.emplace_back();
      coin.saleCoinId = sale.id, coin.productId = sale.product, coin.saleCoinName = name, coin.saleCoinNum = sale.coins, coin.price = price,
      coin.description = sale.text;
      coin.isSale = sale.limit > 0;
      if (sale.limit) coin.remainNum = remaining;
    }
  }
  answer.policiesUrl = call.request.address + "webview/store";
}

// Another player may have handed in the receipt before.
bool IsMine(Call& call, const std::string& order) {
  try {
    return call.server.orders.Belongs(order, call.Me().id);
  } catch (const Engine::FileError& error) {
    Engine::LogError("{}", error.what());
    throw Refusal{PurchaseIsNotSaved};
  }
}

OPERATION(ResVerifyReceiptResult) {
  auto receipt = Engine::FromBase64(asked.receipt);
  auto text = receipt ? Engine::AsText(*receipt) : std::string_view();
  // The signature comes escaped once more.
  auto signature = Engine::UnescapeUrl(asked.receiptSignature, true);
  if (text.empty() || !Engine::EqualSecrets(Engine::AsBytes(signature), Engine::AsBytes(PracticeStore::Sign(text))))
    throw Refusal{PurchaseIsUnproven};
  auto order = Engine::Json::ParseIfFits<PracticeStore::Receipt>(text);
  auto sale = order ? std::ranges::find_if(sales, [&](auto& one) { return one.product == order->productId; }) : sales.end();
  if (sale == sales.end() || order->orderId.empty()) throw Refusal{PurchaseIsUnproven};
  auto& orders = call.State<Orders>();
  if (std::ranges::count(orders.credited, order->orderId) || !IsMine(call, order->orderId)) throw Refusal{AlreadyPurchasedErrorCode};
  if (order->purchaseState == 1) throw Refusal{CanceledPurchaseErrorCode};

  orders.credited.push_back(order->orderId);
  ++orders.bought[sale->product];
  call.State<UserStatus>().coin += sale->coins;
  if (sale->days) {
    auto today = DayOf(call.Now());
    auto& delivery = orders.deliveries[sale->product];
    if (delivery.end <= today) delivery.next = delivery.end = today;
    delivery.end += sale->days;
    DeliverOrders(call);
  }
  answer.userStatus = UserStatusForZenithCoinMain{.coin = call.State<UserStatus>().coin, .freeCoin = call.State<UserStatus>().freeCoin};
}

PAGE(StorePolicies, "webview/store") {
  std::string list;
  for (auto& sale : sales) {
    list += fmt::format("<h2>{}　{}円</h2><p>{}</p><ul>", sale.Article().name, sale.Article().price, sale.text);
    for (auto& thing : sale.daily)
      list += fmt::format("<li>{}日間、毎日 {} ×{}", sale.days, RewardData(thing.type, thing.id, thing.count).Name(), thing.count);
    list += "</ul>";
  }
  return "<!doctype html><html lang=ja><meta charset=utf-8><title>コインの購入について</title><body style='font:1.1em/1.8 sans-serif;margin:2em 3em;color:#4a3556'><h1 style='color:#c2307c'>コインの購入について</h1>"
         "<p>ここは練習用のお店です。お金はかかりません。</p>" +
    list + "</html>";
}

}

void Server::DeliverOrders(Call& call) {
  using namespace ShopOffers;
  auto& deliveries = call.State<Orders>().deliveries;
  auto today = DayOf(call.Now());
  for (auto& sale : sales)
    if (auto found = deliveries.find(sale.product); found != deliveries.end())
      for (auto& [next, end] = found->second; next < end && next <= today; ++next)
        for (auto& thing : sale.daily)
          SendPresent(call, thing.type, thing.id, thing.count, fmt::format("{}のお届けです。", sale.Article().name));
}

std::vector<NetworkModel::ShopRewardNetworkModel> Server::OnSale(Call& call) {
  using namespace ShopOffers;
  std::vector<ShopRewardNetworkModel> rewards;
  for (auto& shop : shops)
    if (IsOpen(call, shop))
      for (auto& tab : shop.tabs)
        for (auto* product : Offered(call, tab))
          if (!product->pack)
            rewards.push_back(
              {.rewardType = static_cast<int32_t>(product->things[0].type), .rewardId = static_cast<int32_t>(product->things[0].id)});
  return rewards;
}

bool Server::HasNewGoods(Call& call) { return call.State<ShopOffers::ShopState>().lastVisit < DayOf(call.Now()); }
bool Server::HasFirstOffer(Call& call) {
  using namespace ShopOffers;
  auto first = std::ranges::find(sales, 1, &Sale::limit);
  return first != sales.end() && !call.State<Orders>().bought[first->product];
}

// A stall passes by after the second live of a day, then after every third, and is gone again soon.
std::optional<NetworkModel::LimitedShopNetworkModel> Server::BringLimitedShop(Call& call) {
  using namespace ShopOffers;
  auto& state = call.State<ShopState>();
  auto now = call.Now();
  state.lives.Add(Period::Day, now);
  if (now < state.stallUntil || state.lives.count % 3 != 2 || state.visits.In(Period::Day, now) >= stallVisits) return {};
  state.visits.Add(Period::Day, now);
  state.stallUntil = now + stallSeconds;
  auto stall = std::ranges::find(shops, true, &Shop::comesAfterLives);
  return NetworkModel::LimitedShopNetworkModel{.shopId = stall->id, .endTime = state.stallUntil, .appearance = StallVisits(call)};
}
