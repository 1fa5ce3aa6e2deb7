// The shops and the coin store.
#include "server/Shops.h"
#include "net/messages/Account.h"
#include "net/messages/Shop.h"
#include "server/Campaigns.h"
#include "server/Luck.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include "cards/CardMaster.h"
#include "engine/files/Files.h"
#include "foundation/text/StringExtension.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "shop/PracticeStore.h"
#include <algorithm>
#include <fmt/format.h>

namespace Server::ShopOffers {

using namespace NetworkModel;
using enum RewardType;

// Sells goods for what the player owns and coins through the practice store, and works out from
// the clock what is on offer. Shops, shelves and products are fixed tables joined once by Shops,
// while ShopState and Orders hold what one player bought, drew or closed. Requests that change
// something look up their target in the shops open now, pay, book the result, and finish with
// Describe, which sends the shops afresh. Coins take another way: a signed receipt is checked and
// credited once, and DeliverOrders sends the daily goods of longer offers as presents, catching up
// on missed days.
struct ShopProduct {
  RECORD(ShopProduct, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(shelf, int64_t) = 0;
  FIELD(price, Thing);
  FIELD(things, std::vector<Thing>);
  // Counts within the period of renewed: 3 with Period::Day means three a day, with Period::Ever
  // three in total.
  FIELD(limit, int64_t) = 0;                    // 0: none
  FIELD(renewed, Period) = Period::Ever;
  FIELD(pack, std::string);                     // of several things together
  FIELD(picture, std::string);
  RECORD_END
};
// Products are not part of the record; Shops fills them in from their own table by the shelf's id.
struct ShopShelf {
  RECORD(ShopShelf, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(shop, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(shown, size_t) = 0;                     // so many of them, others every day; 0: all
  FIELD(shufflePrice, int64_t) = 0;
  FIELD(weekend, bool) = false;                 // only then
  RECORD_END
  std::vector<ShopProduct> products;
};
struct Shop {
  RECORD(Shop, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(banner, std::string);
  FIELD(background, std::string);
  // The first hour belongs to the opening time and the last does not: from 10 to 14 ends at 13:59.
  // As the hour runs from 0 to 23, times across midnight cannot be written this way.
  FIELD(from, int) = 0;                         // hours in Japan
  FIELD(to, int) = 24;
  FIELD(canClose, bool) = false;
  FIELD(comesAfterLives, bool) = false;         // for a short time
  RECORD_END
  std::vector<ShopShelf> shelves;
};

// Built at the first call and unchanged afterwards, so pointers to shelves and products, as
// Offered returns them, stay good.
const std::vector<Shop>& Shops() {
  static const auto shops = [] {
    auto all = TableOf<Shop>();
    for (auto& shop : all) {
      std::ranges::copy_if(TableOf<ShopShelf>(), std::back_inserter(shop.shelves), [&](auto& shelf) { return shelf.shop == shop.id; });
      for (auto& shelf : shop.shelves)
        std::ranges::copy_if(
          TableOf<ShopProduct>(), std::back_inserter(shelf.products), [&](auto& product) { return product.shelf == shelf.id; });
    }
    return all;
  }();
  return shops;
}
constexpr int stallVisits = 3;                  // a day
constexpr int64_t stallSeconds = 30 * 60;

// One player's dealings with the shops. Tallies are read through In with a period, so counts for a
// day need no clearing by hand. The line-ups do: they belong to lineUpDay and are dropped together
// on the next day.
struct ShopState {
  RECORD(ShopState, Engine::NoBase)
  using Tallies = Engine::OrderedMap<int64_t, Tally>;
  using LineUps = Engine::OrderedMap<int64_t, std::vector<int64_t>>;
  FIELD(bought, Tallies);                       // by product
  FIELD(lineUps, LineUps);                      // by shelf
  FIELD(lineUpDay, int64_t) = 0;
  FIELD(closed, Tallies);                       // by shop
  FIELD(lives, Tally);                          // that may have brought the stall
  FIELD(visits, Tally);                         // of the stall
  FIELD(stallUntil, int64_t) = 0;
  FIELD(lastVisit, int64_t) = 0;                // a day
  RECORD_END
};

// Shifting by nine hours puts Japan's midnight on a multiple of 86400. For 90000, which is 10:00
// there, the remainder is 36000 and the result 54000.
int64_t MidnightOf(int64_t now) { return now - (now + 9 * 3600) % 86400; }       // in Japan
bool IsOpen(Call& call, const Shop& shop) {
  // The stall knows neither opening hours nor the closing tally; only its own end counts.
  if (shop.comesAfterLives) return call.Now() < call.State<ShopState>().stallUntil;
  auto hour = (call.Now() - MidnightOf(call.Now())) / 3600;
  return hour >= shop.from && hour < shop.to && !call.State<ShopState>().closed[shop.id].In(Period::Day, call.Now());
}

std::vector<int64_t> PickLineUp(const ShopShelf& shelf) {
  std::vector<int64_t> ids;
  for (auto& product : shelf.products) ids.push_back(product.id);
  Luck().Shuffle(ids);
  // A shelf with fewer products than places shows what it has; growing the list would add products
  // numbered 0.
  ids.resize(std::min(ids.size(), shelf.shown));
  return ids;
}

// Not a mere look: the first call on a new day drops the line-ups of yesterday, and a shelf that
// changes draws its own when it has none. Later calls that day give the same products, in the
// order of the table and not of the draw. A weekend shelf gives an empty list on other days.
std::vector<const ShopProduct*> Offered(Call& call, const ShopShelf& shelf) {
  std::vector<const ShopProduct*> offered;
  if (shelf.weekend && !IsWeekend(call.Now())) return offered;
  auto& state = call.State<ShopState>();
  if (auto today = DayOf(call.Now()); state.lineUpDay != today) {
    state.lineUpDay = today;
    state.lineUps.clear();
  }
  if (shelf.shown && !state.lineUps.contains(shelf.id)) state.lineUps[shelf.id] = PickLineUp(shelf);
  for (auto& product : shelf.products)
    if (!shelf.shown || std::ranges::count(state.lineUps[shelf.id], product.id)) offered.push_back(&product);
  return offered;
}

// Pages beyond what an album can hold would never leave the present box. Those that wait there are as good as in it.
std::optional<int64_t> RoomForPages(Call& call, const Thing& thing) {
  auto item = thing.type == Item ? ItemMaster::GetByPK(thing.id) : nullptr;
  if (!item || !item->Is(ItemCategory::Other, ItemEffectType::CardExtend)) return std::nullopt;
  auto room = RoomFor(call, thing.type, thing.id);
  auto count = [&](auto& list) {
    for (auto& present : list)
      if (present.presentType == static_cast<int64_t>(Item) && present.presentId == thing.id) room -= present.presentNum;
  };
  count(call.State<Presents>().box);
  count(call.State<Presents>().waiting);
  return std::max<int64_t>(room / thing.count, 0);
}

// None: as many as she can pay for.
std::optional<int64_t> Remaining(Call& call, const ShopProduct& product) {
  std::optional<int64_t> left;
  // The smaller of what the limit and the album allow: a limit of 5 with 3 bought leaves 2, and
  // room for a single one makes it 1.
  if (product.limit)
    left = std::max<int64_t>(product.limit - call.State<ShopState>().bought[product.id].In(product.renewed, call.Now()), 0);
  for (auto& thing : product.things)
    if (auto room = RoomForPages(call, thing)) left = std::min(left.value_or(*room), *room);
  return left;
}

ResourceInfo AsResource(const Thing& thing) { return {.type = static_cast<int64_t>(thing.type), .id = thing.id, .amount = thing.count}; }

// When something is sold anew, by the clock here: the hour, the day from Monday on, or that of the month.
int32_t TimingOf(Period period, int64_t now) {
  using namespace std::chrono;
  auto begin = EndOf(period, now);
  auto here = begin + Engine::Time::LocalOffsetSeconds(begin);
  sys_days date(days(here / 86400));
  if (period == Period::Day) return static_cast<int32_t>(here / 3600 % 24);
  if (period == Period::Week) return static_cast<int32_t>(weekday(date).iso_encoding()) - 1;
  return static_cast<int32_t>(static_cast<unsigned>(year_month_day(date).day()));
}

ShopProductNetworkModel Describe(Call& call, const ShopProduct& product, int64_t since) {
  ShopProductNetworkModel shown{.id = product.id, .price = AsResource(product.price), .startTime = since};
  for (auto& thing : product.things)
    shown.items.push_back({.rewardType = static_cast<int64_t>(thing.type), .rewardId = thing.id, .rewardNum = thing.count});
  // Packs are left out, since the counts describe a single card.
  if (product.pack.empty() && product.things[0].type == Card) shown.cardCount = OwnedByRarity(call, product.things[0].id);
  shown.remain = Remaining(call, product);
  if (product.renewed != Period::Ever)
    shown.resetInfo = ResetInfo{.type = static_cast<int32_t>(product.renewed), .timing = TimingOf(product.renewed, call.Now())};
  if (!product.pack.empty()) shown.packInfo = ShopPackInfo{.name = product.pack, .background = product.picture};
  return shown;
}

ShopAppearanceCountNetworkModel StallVisits(Call& call) {
  auto done = static_cast<int32_t>(call.State<ShopState>().visits.In(Period::Day, call.Now()));
  return {.max = stallVisits, .remain = stallVisits - done};
}

// Every answer brings all shops as they are now.
void Describe(Call& call, IShopResponse& answer) {
  AddHolding(call, answer.ownResources, static_cast<int64_t>(Money), 0);         // the first one that a shelf takes stands above it
  for (auto& shop : Shops())
    if (IsOpen(call, shop)) {
      auto& shown = answer.shopList.emplace_back();
      shown.shopId = shop.id;
      shown.banner = shop.banner;
      shown.background = shop.background;
      shown.canClose = shop.canClose;
      // Only shops that shut during the day have an end to show. The stall's own end replaces it
      // just below.
      if (shop.to - shop.from < 24) shown.endTime = MidnightOf(call.Now()) + shop.to * 3600;
      if (shop.comesAfterLives) {
        shown.endTime = call.State<ShopState>().stallUntil;
        shown.appearance = StallVisits(call);
      }
      for (auto& shelf : shop.shelves) {
        auto offered = Offered(call, shelf);
        // Leaves out the tab, as for a weekend shelf on a weekday.
        if (offered.empty()) continue;
        ShopTab page{.tabId = shelf.id, .name = shelf.name};
        if (shelf.shown) {
          page.shuffleResource = AsResource({ZenithCoin, 0, shelf.shufflePrice});
          page.shuffleTime = EndOf(Period::Day, call.Now());
        }
        for (auto* product : offered) {
          AddHolding(call, page.useResources, static_cast<int64_t>(product->price.type), product->price.id);
          auto& shownProduct = page.products.emplace_back(Describe(call, *product, shelf.shown ? StartOfDay(DayOf(call.Now())) : 1));
          // The rest is for weekend shelves alone, whose goods start and end with the weekend.
          if (!shelf.weekend) continue;
          shownProduct.startTime = StartOfWeekend(call.Now());
          shownProduct.endTime = EndOf(Period::Week, call.Now());
        }
        if (shelf.shown) AddHolding(call, page.useResources, static_cast<int64_t>(ZenithCoin), 0);
        // What the page uses is added to the resources of the whole answer, so balances for its
        // prices and its shuffle are at hand.
        for (auto& used : page.useResources) AddHolding(call, answer.ownResources, used.type, used.id);
        shown.tabs.push_back(std::move(page));
      }
    }
  for (auto type : {ZenithCoin, PaidCoin}) AddHolding(call, answer.ownResources, static_cast<int64_t>(type), 0);
}

OPERATION(ResShopMain) {
  // HasNewGoods compares with this day, so opening the shops puts out its sign until tomorrow.
  call.State<ShopState>().lastVisit = DayOf(call.Now());
  Describe(call, answer);
}

OPERATION(ResShopPurchase) {
  // Searched among what is on offer at this moment, by the same rules as the display, so closed
  // shops, other days and undrawn products drop out.
  const ShopProduct* wanted = nullptr;
  for (auto& shop : Shops())
    if (IsOpen(call, shop))
      for (auto& shelf : shop.shelves)
        for (auto* product : Offered(call, shelf))
          if (product->id == asked.id) wanted = product;
  if (!wanted) throw Refusal{ProductIsGone};      // a page from before the shelves were changed
  auto amount = asked.amount;
  // Before anything is paid. Where neither limit nor room applies, a million is the most; that
  // also bounds the products of price and amount below. Sold out means 0 and refuses even one.
  if (amount < 1 || amount > Remaining(call, *wanted).value_or(1'000'000)) throw Refusal{CannotBuySoMany};
  // The client takes an item that pays out of its own list.
  Pay(call, wanted->price.type, wanted->price.id, wanted->price.count * amount);
  auto& gains = answer.acquisition.emplace();
  Tell(call, gains);
  for (auto& thing : wanted->things)
    answer.isPresentBox |= !GiveOrSend(call, thing.type, thing.id, thing.count * amount, gains, "ショップで買ったものです。");
  // Booked after the purchase but before Describe, which shows what remains and would otherwise
  // offer the old number.
  call.State<ShopState>().bought[wanted->id].Add(wanted->renewed, call.Now(), amount);
  ++call.State<Deeds>().purchases;
  Describe(call, answer);
}

OPERATION(ResShopShuffle) {
  const ShopShelf* wanted = nullptr;
  for (auto& shop : Shops())
    if (IsOpen(call, shop))
      for (auto& shelf : shop.shelves)
        if (shelf.id == asked.tabId && shelf.shown) wanted = &shelf;
  if (!wanted) throw Refusal{ShelvesStay};
  Pay(call, ZenithCoin, 0, wanted->shufflePrice);
  // Called for what it does to the state, not for its result: it turns the day over if need be.
  // Without it, an old lineUpDay would make the next look at a shelf throw away the line-up just
  // paid for.
  Offered(call, *wanted);
  auto& state = call.State<ShopState>();
  state.lineUps[wanted->id] = PickLineUp(*wanted);
  // Limits start over for the whole shelf, also for products that were not drawn this time.
  for (auto& product : wanted->products) state.bought[product.id] = {};     // new things on the shelf
  Describe(call, answer);
}

OPERATION(ResShopClose) {
  auto shop = std::ranges::find(Shops(), asked.shopId, &Shop::id);
  if (shop == Shops().end() || !shop->canClose || !IsOpen(call, *shop)) throw Refusal{ShopStaysOpen};
  // The stall just ends, and a later live may bring it again. Other shops stay shut until the day
  // is over.
  if (shop->comesAfterLives) call.State<ShopState>().stallUntil = 0;
  else call.State<ShopState>().closed[shop->id].Add(Period::Day, call.Now());
  Describe(call, answer);
}

// ---- the coin store

struct CoinSale {
  RECORD(CoinSale, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(product, std::string);                  // at the store, which also has its name and price
  FIELD(coins, int64_t) = 0;
  FIELD(text, std::string);
  FIELD(days, int64_t) = 0;                     // on which something arrives in the present box
  FIELD(daily, std::vector<Thing>);
  FIELD(limit, int64_t) = 0;                    // so often; 0: as often as one likes
  FIELD(weekend, bool) = false;                 // only then
  RECORD_END
  const PracticeStore::Article& Article() const {
    if (auto article = PracticeStore::Find(product)) return *article;
    throw std::runtime_error("the store doesn't have " + product);
  }
};

// Half-open: next is the first day not yet delivered, end the day after the last. With next equal
// to end nothing is owed, which is also true of a fresh entry with two zeros.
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
  FIELD(hasSeenSale, bool) = false;
  RECORD_END
};

// Today counts: 30 days bought today show 30, and on the last day 1. The lookup may add an empty
// entry, from which DeliverOrders sends nothing.
int64_t DaysLeft(Call& call, const CoinSale& sale) {
  return std::max<int64_t>(call.State<Orders>().deliveries[sale.product].end - DayOf(call.Now()), 0);
}

OPERATION(ResZenithCoinMain) {
  // Seeing the store once is enough to end HasFirstOffer, bought or not.
  call.State<Orders>().hasSeenSale = true;
  auto& status = call.State<UserStatus>();
  answer.ownCoin = OwnCoinNetworkModel{.paid = status.PaidCoin(), .free = status.freeCoin};
  for (int category = 1; category <= 3; ++category)
    answer.banners[category] = {
      .activeBanner = fmt::format("coin_menu_{:02}_active.png", category), .deactiveBanner = fmt::format("coin_menu_{:02}.png", category)};
  for (auto& sale : TableOf<CoinSale>()) {
    auto left = DaysLeft(call, sale);
    auto& [articleId, name, price, isPass] = sale.Article();
    auto remaining = sale.limit - call.State<Orders>().bought[sale.product];
    // Used up limits and weekend offers on other days are left out, so remaining is above 0
    // wherever it is shown below.
    if ((sale.limit && remaining <= 0) || (sale.weekend && !IsWeekend(call.Now()))) continue;
    // The store's article decides about a pass first; what is not one is a box if it runs for
    // days, and plain coins otherwise.
    if (isPass) {
      auto& pass = answer.salePassList.emplace_back();
      pass.id = sale.id;
      pass.productId = sale.product;
      pass.name = name;
      pass.price = price;
      pass.bannerPath = "store_pass_001.jpg";
      pass.url = fmt::format("webview/store/{}", sale.id);
      if (left) pass.expireTime = StartOfDay(DayOf(call.Now()) + left);
    } else if (sale.days) {
      auto& box = answer.saleBoxList.emplace_back();
      box.saleBoxId = sale.id;
      box.productId = sale.product;
      box.saleBoxName = name;
      box.price = price;
      box.bannerPath = "store_box_001.jpg";
      box.url = fmt::format("webview/store/{}", sale.id);
      // A box can be bought again only when the last one has run out, while a pass carries no such
      // mark.
      box.canBuy = left == 0;
      box.receivedDaysDescription = fmt::format("{}日間、毎日お届け", sale.days);
      if (left) box.remainingDaysDescription = fmt::format("あと{}日", left);
    } else {
      auto& coin = answer.saleCoinList.emplace_back();
      coin.saleCoinId = sale.id, coin.productId = sale.product, coin.saleCoinName = name, coin.saleCoinNum = sale.coins, coin.price = price,
      coin.description = sale.text;
      coin.isSale = sale.limit > 0 || sale.weekend;
      if (sale.weekend) coin.limitTime = EndOf(Period::Week, call.Now());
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
    // If the book of orders cannot be read or written, the purchase is refused with a code of its
    // own, and nothing has been credited yet.
    Engine::LogError("{}", error.what());
    throw Refusal{PurchaseIsNotSaved};
  }
}

OPERATION(ResVerifyReceiptResult) {
  auto receipt = Engine::FromBase64(asked.receipt);
  auto text = receipt ? Engine::AsText(*receipt) : std::string_view();
  // The signature comes escaped once more.
  auto signature = Engine::UnescapeUrl(asked.receiptSignature, true);
  // The signature covers the decoded text, so it is checked before the text is parsed and any
  // field of it is used.
  if (text.empty() || !Engine::EqualSecrets(Engine::AsBytes(signature), Engine::AsBytes(PracticeStore::Sign(text))))
    throw Refusal{PurchaseIsUnproven};
  auto order = Engine::Json::ParseIfFits<PracticeStore::Receipt>(text);
  auto& sales = TableOf<CoinSale>();
  auto sale = order ? std::ranges::find_if(sales, [&](auto& one) { return one.product == order->productId; }) : sales.end();
  // The order matters: without a parsed receipt sale is the end, and orderId is not touched.
  if (sale == sales.end() || order->orderId.empty()) throw Refusal{PurchaseIsUnproven};
  auto& orders = call.State<Orders>();
  // A receipt counts once: the player's own list catches repeats, the server's book those that
  // belong to somebody else.
  if (std::ranges::count(orders.credited, order->orderId) || !IsMine(call, order->orderId)) throw Refusal{AlreadyPurchasedErrorCode};
  if (order->purchaseState == 1) throw Refusal{CanceledPurchaseErrorCode};

  orders.credited.push_back(order->orderId);
  ++orders.bought[sale->product];
  call.State<UserStatus>().coin += sale->coins;
  if (sale->days) {
    // Needed before next is moved: with next 98, end 100 and today 105, two days are still owed,
    // and setting both to 105 would lose them.
    DeliverOrders(call);                         // what the last one still owes
    auto today = DayOf(call.Now());
    auto& delivery = orders.deliveries[sale->product];
    // An expired delivery starts afresh today. One still running keeps its next day and is only
    // made longer: an end of 110 becomes 140 with 30 more days.
    if (delivery.end <= today) delivery.next = delivery.end = today;
    delivery.end += sale->days;
    // Once more, so that the first day's goods arrive with the purchase.
    DeliverOrders(call);
  }
  answer.userStatus = UserStatusForZenithCoinMain{.coin = call.State<UserStatus>().coin, .freeCoin = call.State<UserStatus>().freeCoin};
}

// All that is sold, or the article whose number ends the address.
PAGE(StorePolicies, "webview/store") {
  std::string list;
  // The path's last part. If it is no number, as in the plain address, wanted is empty and the
  // list stays whole.
  auto wanted = StringExtension::ToInt(call.request.path.substr(call.request.path.rfind('/') + 1));
  for (auto& sale : TableOf<CoinSale>()) {
    if (wanted && sale.id != *wanted) continue;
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
  for (auto& sale : TableOf<CoinSale>())
    if (auto found = deliveries.find(sale.product); found != deliveries.end()) {
      auto& [next, end] = found->second;
      // After today's delivery next is tomorrow, so only more than that shows a clock set back.
      // With next 121, end 150 and today 100, both move by 21 to 100 and 129, and the 29 days
      // still owed remain.
      if (next > today + 1) {                    // the clock was ahead: what is still to come begins today
        end -= next - today;
        next = today;
      }
      // Today included, but not past the end: next 98, end 130 and today 100 give 3 days, and next
      // becomes 101. A second call on the same day finds 0, so it may be called as often as one
      // likes.
      auto days = std::min(today + 1, end) - next;
      if (days <= 0) continue;
      next += days;
      // Missed days come as one present with the amount multiplied, not as one for each day.
      for (auto& thing : sale.daily)
        SendPresent(call, thing.type, thing.id, thing.count * days, fmt::format("{}のお届けです。", sale.Article().name));
    }
}

std::vector<NetworkModel::ShopRewardNetworkModel> Server::OnSale(Call& call) {
  using namespace ShopOffers;
  std::vector<ShopRewardNetworkModel> rewards;
  for (auto& shop : Shops())
    if (IsOpen(call, shop))
      for (auto& shelf : shop.shelves)
        for (auto* product : Offered(call, shelf))
          if (product->pack.empty())
            rewards.push_back(
              {.rewardType = static_cast<int32_t>(product->things[0].type), .rewardId = static_cast<int32_t>(product->things[0].id)});
  return rewards;
}

Engine::OrderedMap<int32_t, int32_t> Server::OwnedByRarity(Call& call, int64_t cardId) {
  Engine::OrderedMap<int32_t, int32_t> counts;
  // A card and its other surface are counted apart, by the rarity of either. Without another
  // surface the id is 0, and an id that has no card is skipped.
  for (auto id : {cardId, EvolutionMaster::GetAnotherSurfaceCardId(cardId).value_or(0)})
    if (auto card = CardMaster::GetByPK(id)) counts[card->RarityId] = static_cast<int32_t>(Owned(call, RewardType::Card, id));
  return counts;
}

bool Server::HasNewGoods(Call& call) { return call.State<ShopOffers::ShopState>().lastVisit < DayOf(call.Now()); }
bool Server::HasFirstOffer(Call& call) {
  using namespace ShopOffers;
  if (call.State<Orders>().hasSeenSale) return false;
  auto& sales = TableOf<CoinSale>();
  // The first offer is the first sale in the table that can be bought just once; it no longer
  // counts after that purchase.
  auto first = std::ranges::find(sales, 1, &CoinSale::limit);
  return first != sales.end() && !call.State<Orders>().bought[first->product];
}

// A stall passes by after the second live of a day, then after every third, and is gone again soon.
std::optional<NetworkModel::LimitedShopNetworkModel> Server::BringLimitedShop(Call& call) {
  using namespace ShopOffers;
  auto& state = call.State<ShopState>();
  auto now = call.Now();
  // Counted before the conditions, so lives without a stall move the rhythm on too. It also brings
  // the tally to today, which is why count can be read directly below.
  state.lives.Add(Period::Day, now);
  auto stall = std::ranges::find(Shops(), true, &Shop::comesAfterLives);
  // Due after lives 2, 5 and 8, at most three times a day. If the last stall is still there at the
  // fifth, that turn is skipped and the next is the eighth.
  if (stall == Shops().end() || now < state.stallUntil || state.lives.count % 3 != 2 || state.visits.In(Period::Day, now) >= stallVisits)
    return {};
  // Before StallVisits is called for the answer: the first visit of a day reports 2 that remain.
  state.visits.Add(Period::Day, now);
  state.stallUntil = now + stallSeconds;
  return NetworkModel::LimitedShopNetworkModel{.shopId = stall->id, .endTime = state.stallUntil, .appearance = StallVisits(call)};
}
