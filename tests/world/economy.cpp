// A month of twenty minutes a day at the server, with what the world has: there is always something to go on with, and nothing comes
// from nothing.
#include "tests/support/EveryDay.h"
#include "tests/support/NewPlayer.h"
#include "cards/CardGrowthMasters.h"
#include "live/stage/Chart.h"
#include "events/core/track/PointRewards.h"
#include "idols/characters/AuraRewardMaster.h"
#include "map/MapMasters.h"
#include "map/ReleaseConditionMaster.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Gacha.h"
#include "net/messages/Home.h"
#include "net/messages/Lesson.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Mission.h"
#include "net/messages/Present.h"
#include "net/messages/Shop.h"
#include "player/ItemMaster.h"
#include "presents/LoginBonusMaster.h"
#include "presents/MissionMaster.h"
#include "presents/RewardSellMaster.h"
#include "server/Calendar.h"
#include "shop/PrizeshopItemMaster.h"
#include <map>
#include <set>

using namespace NetworkModel;

struct WorldEconomy : NewPlayer {
  using Kind = std::pair<int64_t, int64_t>;      // a RewardType and its id

  Server::Player& Player() { return *server.players.Find(id); }
  // Spends all group lesson cards in stock on one card and returns the experience it has
  // afterwards. With nothing to spend it returns 0, so a caller that expects more than before
  // fails even for a card without experience.
  int64_t Teach(int64_t userCardId) {
    Engine::OrderedMap<int64_t, int64_t> used;
    for (auto& card : Player().Get<Server::Cards>().stock)
      if (card.num && EveryDay::TeachesInGroups(card.cardId)) used[card.cardId] = card.num;
    if (used.empty()) return 0;
    return Ask<ResLessonLevel>({.baseUserCardId = userCardId, .useUserStockCardInfo = UserStockCardRequestParameter(used)}).userCard->exp;
  }
};

TEST_F(WorldEconomy, WhoeverIsDrawnTodayIsTrainedWithinAWeek) {
  // Each week starts with another card (1205, 1105, 1005, 905) and no lesson cards in stock, so
  // the card can only grow by what its own seven days bring in.
  for (int week = 0; week < 4; ++week) {
    for (auto& card : Player().Get<Server::Cards>().stock)
      if (EveryDay::TeachesInGroups(card.cardId)) card.num = 0;            // others have learned from what there was
    auto drawn = Player().Get<Server::Cards>().Add(1205 - week * 100, time).userCardId;
    // The clock moves in the loop's head, so the continue below for a fully trained card still
    // lets the day pass and the next one is played as usual.
    for (int day = 0; day < 7; ++day, time += 86400) {
      EXPECT_TRUE(EveryDay::Play(*this));
      auto had = Player().Get<Server::Cards>().Find(drawn)->exp;
      if (Card::UserCard(*Player().Get<Server::Cards>().Find(drawn)).IsLevelMax()) continue;
      EXPECT_GT(Teach(drawn), had) << "nothing to train with on day " << week * 7 + day;
    }
    EXPECT_TRUE(Card::UserCard(*Player().Get<Server::Cards>().Find(drawn)).IsLevelMax()) << week;
  }
}

// What everything that can be bought or exchanged for costs, in each currency; shops are visited in the evenings of a month.
struct WorldPrices : WorldEconomy {
  // The cost pays for the whole bundle, not for each thing in it; the number beside a thing is how
  // many of it the bundle holds.
  struct Offer {
    Kind price;
    int64_t cost;
    std::vector<std::pair<Kind, int64_t>> things;
  };
  static constexpr int64_t money = static_cast<int64_t>(RewardType::Money), item = static_cast<int64_t>(RewardType::Item),
                           card = static_cast<int64_t>(RewardType::Card), point = static_cast<int64_t>(RewardType::UserPoint);

  // Visits the shops once a day, always at the same hour and after two lives, and gathers whatever
  // is on sale in any of the thirty days. A product seen again replaces its earlier entry, so each
  // counts once, with its latest price.
  WorldPrices() {
    time = Server::StartOfDay(Server::DayOf(time)) + 15 * 3600;
    for (int day = 0; day < 30; ++day, time += 86400) {
      EveryDay::Live(*this);
      EveryDay::Live(*this);
      for (auto& shop : Ask<ResShopMain>().shopList)
        for (auto& tab : shop.tabs)
          for (auto& product : tab.products) {
            auto& offer = offers[product.id] = {{product.price->type, product.price->id}, *product.price->amount, {}};
            for (auto& thing : product.items) offer.things.push_back({{thing.rewardType, thing.rewardId}, thing.rewardNum});
          }
    }
    // Prizes are entered under their negated id, so that a prize and a product with the same
    // number don't overwrite each other.
    for (auto& prize : PrizeshopItemMaster::Load())
      offers[-prize.ShopPrizeId] = {{prize.PaidWithEvent() ? static_cast<int64_t>(RewardType::EventPoint) : item, prize.ShopCategory},
        prize.Price, {{{prize.PrizeType, prize.PrizeId}, prize.PrizeNum}}};
  }
  // In money and points.
  std::map<Kind, int64_t> Sell(Kind thing) {
    // Gives the player one of the thing, sells it at the server and reads what came in. It changes
    // the player's money, points and cards on the way, so nothing else may count on them
    // afterwards.
    auto& cards = Player().Get<Server::Cards>();
    auto& status = Player().Get<UserStatus>();
    // Both start from nothing, so whatever is there after the sale is the gain.
    status.money = 0;
    cards.points.clear();
    if (thing.first == item) {
      Player().Get<Server::Items>().Change(thing.second, 1);
      if (RewardSellMaster::GetRewardMasterBySellId(thing.second)) Ask<ResItemSell>({.itemId = thing.second, .useNum = 1});
    } else if (auto row = thing.first == card ? CardMaster::GetByPK(thing.second) : nullptr; row && row->IsStock()) {
      // Cards kept in stock are sold by card id and number, the others below by the id of the
      // single owned card.
      cards.stock = {{thing.second, 1}};
      Ask<ResCardSell>({.useUserStockCardInfo = UserStockCardRequestParameter(Engine::OrderedMap<int64_t, int64_t>{{thing.second, 1}})});
    } else if (row) {
      Ask<ResCardSell>({.useUserCardId = std::vector{cards.Add(thing.second, time).userCardId}});
    }
    // Money is listed even when it is 0, as for a thing that can't be sold.
    std::map<Kind, int64_t> gains{{{money, 0}, Player().Get<UserStatus>().money}};
    for (auto& one : Player().Get<Server::Cards>().points) gains[{point, one.id}] = one.ownNum;
    return gains;
  }
  std::map<int64_t, Offer> offers;
};

// Treats every purchase and sale as a rate between two kinds, then looks for the best chain of
// trades that leads back to where it began. If 100 money buys two things that sell for 30 each,
// the rates are 0.02 and 30, and the way round gives 0.6: a loss, as it must be.
TEST_F(WorldPrices, MakeNothingFromNothing) {
  // So many of the second for one of the first.
  std::map<Kind, std::map<Kind, double>> rates;
  auto trade = [&](Kind from, Kind to, double rate) { rates[from][to] = std::max(rates[from][to], rate); };
  for (auto& [id, offer] : offers) {
    // Sums up a bundle's sales, since its things are paid for together. Two different things for
    // 100 that sell for 60 each give only 0.6 one by one, but 1.2 as a bundle.
    std::map<Kind, double> sold;
    for (auto& [thing, count] : offer.things) {
      trade(offer.price, thing, static_cast<double>(count) / static_cast<double>(offer.cost));
      for (auto& [gain, amount] : Sell(thing)) {
        trade(thing, gain, static_cast<double>(amount));
        sold[gain] += static_cast<double>(amount * count);
      }
    }
    for (auto& [gain, amount] : sold) trade(offer.price, gain, amount / static_cast<double>(offer.cost));
  }
  auto all = rates;
  // The kind in the middle must be the outer loop. After each of its rounds, every rate is the
  // best one over chains through the middles seen so far; with the loops swapped, longer chains
  // could be missed.
  for (auto& [middle, onwards] : all)
    for (auto& [from, there] : all) {
      auto first = there.find(middle);
      if (first == there.end()) continue;
      // Where from and middle are the same kind, there and onwards are one map, so the loop reads
      // from a copy while it writes.
      for (auto [to, rate] : std::map(onwards)) there[to] = std::max(there[to], first->second * rate);
    }
  // A kind with no way back gets a rate of 0 here and passes.
  for (auto& [kind, back] : all) EXPECT_LT(back[kind], 1) << "kind " << kind.first << ", " << kind.second;
  // Without this, empty shops would pass too.
  EXPECT_GT(offers.size(), 80u);
}

TEST_F(WorldPrices, EverythingHasASourceAndAUse) {
  std::set<Kind> given, taken;
  for (auto& [id, offer] : offers) {
    taken.insert(offer.price);
    for (auto& [thing, count] : offer.things) given.insert(thing);
  }
  // Works for any table whose rows have RewardType and RewardId.
  auto add = [&](const auto& rows) {
    for (auto& row : rows) given.emplace(row.RewardType, row.RewardId);
  };
  add(MissionMaster::Load());
  add(LoginBonusDetailMaster::Load());
  add(AuraRewardMaster::Load());
  add(RewardLotteryTableMaster::Load());
  for (int type = 1; type <= 16; ++type)
    for (auto& reward : EventPointRewardMaster::GetAllRewards(static_cast<OpenEventType>(type)))
      given.emplace(static_cast<int64_t>(reward.RewardData.Type), reward.RewardData.Id);
  for (auto& resource : Ask<ResGachaTop>().resourceList) taken.emplace(resource.type, resource.id);
  for (auto& condition : ReleaseConditionMaster::Load())
    if (condition.ConditionType == ConditionType::Item) taken.emplace(item, condition.ConditionId);

  constexpr int cake = 110;                     // is bought where it is given
  for (auto& row : ItemMaster::Load()) {
    if (row.ItemId == cake) continue;
    EXPECT_TRUE(given.contains({item, row.ItemId})) << row.ItemName << " comes from nowhere";
    // Every item but the cake needs a source, but only tickets must also be accepted somewhere, as
    // a price, by the gacha or by a release condition.
    bool isTicket =
      row.ItemCategory == static_cast<int32_t>(ItemCategory::Ticket) || row.Is(ItemCategory::Other, ItemEffectType::ExchangeTicket);
    if (isTicket) EXPECT_TRUE(taken.contains({item, row.ItemId})) << "nobody takes " << row.ItemName;
  }
  for (auto& row : CardRarityMaster::Load())
    EXPECT_TRUE(taken.contains({point, row.SellPointId})) << "nobody takes point " << row.SellPointId;
  EXPECT_TRUE(taken.contains({point, RewardSellMaster::GStarPointId}));
  for (auto& row : CardStockMaster::Load())
    if (row.Role == static_cast<int32_t>(CardRole::SpecialLessonJoker))
      EXPECT_TRUE(EvolutionMaster::Find([&](auto& lesson) { return CardMaster::GetByPK(lesson.BaseCardId)->RarityId == row.Target; }))
        << "no lesson takes " << CardMaster::GetByPK(row.CardId)->CardName;
}

// The device's clock was ahead for one visit.
TEST_F(WorldEconomy, ALookAtTomorrowCostsNothing) {
  // The visit ahead leaves times in the player's data that lie a month after the clock is set
  // back.
  time += 30 * 86400;
  Ask<ResHome>();
  EveryDay::Live(*this);
  time -= 30 * 86400;
  Ask<ResHome>();
  EveryDay::Live(*this);
  auto left = Player().Get<UserStatus>().charisma;
  time += 3600;
  EveryDay::Live(*this);
  // An hour's recovery less the 10 that the live costs. If recovery waited for the clock to reach
  // the visit ahead, only the 10 would be gone.
  EXPECT_EQ(Player().Get<UserStatus>().charisma, left + 3600 / Server::charismaRecoverySeconds - 10);
  time += 86400;
  EXPECT_FALSE(Ask<ResHome>().loginBonusList.empty());
  // The day has changed and no live was played since, so neither yesterday's lives nor the one
  // ahead may count.
  for (auto& mission : Ask<ResMissionMain>().missionList.at(0).userMissionList)
    if (mission.sceneName == "SongSelect") EXPECT_EQ(mission.achievedNum, 0) << mission.description;
}
