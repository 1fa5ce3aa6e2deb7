// What is drawn, bought, won, worn and given at the server, with the tables of the world.
#include "tests/support/AtServer.h"
#include "cards/Ornament.h"
#include "engine/crypt/Encoding.h"
#include "net/messages/Account.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Gacha.h"
#include "net/messages/Home.h"
#include "net/messages/LiveResult.h"
#include "net/messages/Mission.h"
#include "net/messages/PrizeShop.h"
#include "net/messages/Scenario.h"
#include "net/messages/Shop.h"
#include "net/messages/UnitEdit.h"
#include "events/core/EventDataStore.h"
#include "player/ItemMaster.h"
#include "player/UserLevel.h"
#include "presents/LoginBonusMaster.h"
#include "presents/MissionMaster.h"
#include "server/Calendar.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/Growth.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include "server/Songs.h"
#include "server/Stories.h"
#include "server/WorldTable.h"
#include "shop/PracticeStore.h"
#include "shop/PrizeshopItemMaster.h"
#include "storage/crypt/Manager.h"
#include "wardrobe/ShopDressMaster.h"
#include "world/art/Art.h"
#include "world/build/Tables.h"
#include <numeric>
#include <regex>

using namespace NetworkModel;

// Each test has a new player in a world whose tables are built in memory. Status() and Get reach
// straight into the player to prepare a situation, while Ask and Refused send requests. Refused
// gives 0 if the request was accepted, and then it has also been carried out.
struct ShopTest : AtServer {
  ShopTest() {
    World::Tables tables("world");
    World::AddIdols(tables);
    World::AddCards(tables);
    World::AddPlayerTables(tables);
    World::AddShops(tables);
    World::AddLoginBonuses(tables);
    CardNftMaster::Provide({});
    auto& player = server.players.Create(World::MakeNewPlayer(tables));
    id = player.id;
    // Does by hand what the two setup requests would do, so that the player can send requests at
    // once.
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    time = now - 1000;
  }
  // The tables are shared by the whole process; the next test must not find these.
  ~ShopTest() override { MasterCache::Clear(); }

  UserStatus& Status() { return server.players.Find(id)->Get<UserStatus>(); }
  int64_t Item(int64_t item) { return State<Server::Items>().Count(item); }
  int64_t Cards() { return std::ssize(State<Server::Cards>().owned); }
  // Cards of this kind are kept as a number for each card, not one by one in owned, so the numbers
  // are added up.
  int64_t Stock() {
    auto stock = State<Server::Cards>().stock;
    return std::accumulate(stock.begin(), stock.end(), int64_t{0}, [](int64_t sum, auto& card) { return sum + card.num; });
  }
  // Mind the order: the button comes before the amount, and the step, though it stands early in
  // the request, is last.
  static ReqGachaLottery Order(int32_t gacha, int32_t button, int32_t amount = 1, int32_t selected = 0, int32_t step = 0) {
    return {.gacha = gacha, .step = step, .button = button, .amount = amount, .selected = selected};
  }
  static ReqShopPurchase Buy(int64_t product, int64_t amount = 1) { return {.id = product, .amount = amount}; }
};

TEST_F(ShopTest, WhatIsDrawnIsPaidForAndStays) {
  // The free coins are part of coin, not added to it: 50,000 with 40,000 free ones leave 10,000
  // that were paid for. A usual draw lowers both numbers by its price.
  Status().coin = 50'000;
  Status().freeCoin = 40'000;
  Status().friendPoint = 10'000;
  server.players.Find(id)->Get<Server::Items>().Change(54, 1);
  server.players.Find(id)->Get<Server::Items>().Change(63, 5);
  // The order matters. Gacha 2 goes through its four steps and begins again, button 302 uses the
  // only item 54, and the draws of buttons 104 and 601 are used up for the day. The refusals
  // further down rest on this.
  struct {
    int32_t gacha, button, amount = 1, selected = 0, step = 0;
    int64_t coins = 0, friendPoints = 0, item = 0, cards = 1;
  } cases[]{
    {.gacha = 1, .button = 101, .coins = 250},
    {.gacha = 1, .button = 102, .coins = 2500, .cards = 11},
    {.gacha = 1, .button = 103, .amount = 4, .item = 63, .cards = 4},
    {.gacha = 1, .button = 104, .coins = 60},
    {.gacha = 2, .button = 201, .step = 1, .coins = 800, .cards = 5},
    {.gacha = 2, .button = 202, .step = 2, .coins = 2000, .cards = 11},
    {.gacha = 2, .button = 203, .step = 3, .coins = 2500, .cards = 11},
    {.gacha = 2, .button = 204, .step = 4, .coins = 500},
    {.gacha = 2, .button = 201, .step = 1, .coins = 800, .cards = 5},
    {.gacha = 3, .button = 301, .selected = 605, .coins = 5000, .cards = 11},
    {.gacha = 3, .button = 302, .item = 54},
    {.gacha = 5, .button = 501, .amount = 70, .friendPoints = 7000, .cards = 70},
    {.gacha = 6, .button = 601},
  };
  for (auto& wanted : cases) {
    SCOPED_TRACE(wanted.button);
    // A copy, to be compared with the state after the draw.
    auto before = Status();
    auto owned = Cards() + Stock(), items = Item(wanted.item);
    std::set<int64_t> possible;
    for (auto& [step, parts] : Ask<ResGachaDetail>({.gacha = wanted.gacha}).rateInfo)
      for (auto& part : parts) {
        int64_t all = 0, single = 0;
        for (auto& [rarity, rates] : part.rates) {
          all += rates.rate;
          for (auto& card : rates.details) {
            single += card.rate;
            possible.insert(card.cardId);
          }
        }
        // Rates are counted in thousandths of a percent, so 100,000 is the whole. The rarities and
        // the single cards must each add up to it, in every part of a draw.
        EXPECT_EQ(all, 100'000);
        EXPECT_EQ(single, 100'000);
      }
    auto draw = Ask<ResGachaLottery>(Order(wanted.gacha, wanted.button, wanted.amount, wanted.selected, wanted.step));
    // Asserted, because back() below needs at least one card.
    ASSERT_EQ(std::ssize(draw.winnings), wanted.cards);
    // The chosen card may come without standing in the list of rates.
    for (auto& won : draw.winnings) EXPECT_TRUE(possible.contains(won.cardId) || won.cardId == wanted.selected) << won.cardId;
    if (wanted.selected) EXPECT_EQ(draw.winnings.back().cardId, wanted.selected);
    // What is promised for the last card: platinum at three of the buttons, gold in any other draw
    // of eleven, and otherwise the lowest rarity, which promises nothing.
    auto lowest = wanted.button == 203 || wanted.button == 204 || wanted.button == 302 ? Rarity::Platinum
      : wanted.cards == 11                                                             ? Rarity::Gold
                                                                                       : Rarity::Bronze;
    EXPECT_GE(CardMaster::GetByPK(draw.winnings.back().cardId)->Rarity(), lowest);
    // A card goes either to the owned ones or to the stock, so only the sum is sure to grow by the
    // number drawn.
    EXPECT_EQ(Cards() + Stock(), owned + wanted.cards);
    EXPECT_EQ(before.coin - Status().coin, wanted.coins);
    // Button 104 takes coins that were paid for: coin falls by 60 and the free ones stay.
    EXPECT_EQ(before.freeCoin - Status().freeCoin, wanted.button == 104 ? 0 : wanted.coins);
    EXPECT_EQ(before.friendPoint - Status().friendPoint, wanted.friendPoints);
    if (wanted.item) {
      EXPECT_EQ(items - Item(wanted.item), wanted.amount);
      EXPECT_EQ(std::ranges::count(draw.acquisition->userItemList, wanted.item, &UserItem::itemId), 0);  // counted down by the client
    }
    EXPECT_EQ(draw.acquisition->userStatus->coin, Status().coin);
  }
  struct Wrong {
    Reason reason;
    int64_t gacha, button, amount = 1, selected = 0, step = 0;
  };
  // Gacha 2 stands at step 2 after the draws above, so step 1 is outdated. Of item 63 one is left,
  // and yet eleven draws are refused for their number and not for want of tickets: the amount is
  // looked at first.
  for (auto& wrong : {Wrong{TimeOverExceptionCode, 99, 101}, {GachaHasChanged, 1, 201}, {GachaHasChanged, 2, 201, 1, 0, 1},
         {GachaHasChanged, 1, 109, 1, 105}, {CannotDrawSoMany, 1, 101, 0}, {CannotDrawSoMany, 1, 101, -5}, {CannotDrawSoMany, 1, 103, 11},
         {DrawnToday, 1, 104}, {DrawnToday, 6, 601}, {NoIdolIsChosen, 3, 301}, {NoIdolIsChosen, 3, 301, 1, 106}, {NotEnough, 3, 302}})
    EXPECT_EQ(Refused<ResGachaLottery>(Order(wrong.gacha, wrong.button, wrong.amount, wrong.selected, wrong.step)), wrong.reason)
      << wrong.button;
  // Room for ten when eleven would come: the draw is refused as a whole.
  Status().maxCardNum = Cards() + 10;
  EXPECT_EQ(Refused<ResGachaLottery>(Order(1, 102)), RosterIsFull);
  // A day later the free draw is there again.
  time += 86400;
  EXPECT_EQ(Ask<ResGachaLottery>(Order(6, 601)).winnings.size(), 1u);
}

TEST_F(ShopTest, TheFirstDrawBringsTenIdols) {
  server.players.Find(id)->Get<Server::Account>().tutorialStep = 50;
  // Chance decides here, so the promise is tried twenty times.
  for (int i = 0; i < 20; ++i) {
    auto draw = Ask<ResGachaLottery>(Order(7, 701));
    std::set<int32_t> idols;
    for (auto& won : draw.winnings) idols.insert(CardMaster::GetByPK(won.cardId)->CharacterId);
    // Compared by idol, not by card: two cards of the same idol would count once and fail.
    EXPECT_EQ(idols.size(), 10u);
    EXPECT_TRUE(std::ranges::all_of(draw.winnings, &AcquiredCardNetworkModel::newFlg));         // none whom she has
    EXPECT_EQ(CardMaster::GetByPK(draw.winnings.back().cardId)->Rarity(), Rarity::Platinum);
  }
}

// Three days before it and three after: there, and nowhere else, one meets the card of that birthday, and no other one.
TEST_F(ShopTest, BirthdaysHaveAnAuditionOfTheirOwn) {
  // StartOfDay takes the number of days since 1970, which is just what a date of this kind counts.
  auto at = [&](int month, int day) {
    std::chrono::sys_days date(std::chrono::year(2027) / month / day);
    time = Server::StartOfDay(date.time_since_epoch().count());
  };
  // In this world the numbers above 100 belong to the birthdays.
  auto parties = [&] {
    std::vector<int64_t> ids;
    for (auto& gacha : Ask<ResGachaTop>().gachaList)
      if (gacha.gachaId > 100) ids.push_back(gacha.gachaId);
    return ids;
  };
  at(12, 20);
  EXPECT_TRUE(parties().empty());
  EXPECT_EQ(Refused<ResGachaLottery>(Order(112, 801)), TimeOverExceptionCode);
  // The first and the last day, three before the 24th and three after. The 20th and the 28th are
  // the nearest days outside and show nothing.
  for (int day : {21, 27}) {
    at(12, day);
    EXPECT_EQ(parties(), std::vector<int64_t>{112});
    EXPECT_EQ(Ask<ResGachaTop>().gachaList.at(1).gachaId, 112);
    // Of all gachas shown only this one has an end.
    for (auto& gacha : Ask<ResGachaTop>().gachaList) EXPECT_EQ(gacha.endTime.has_value(), gacha.gachaId == 112) << gacha.gachaId;
  }
  Status().coin = Status().freeCoin = 250;
  EXPECT_EQ(Ask<ResGachaLottery>(Order(112, 801)).winnings.size(), 1u);
  for (auto& [step, parts] : Ask<ResGachaDetail>({.gacha = 112}).rateInfo)
    for (auto& part : parts) {
      // Its rarity has a single card in each part of the draw, so nobody else's birthday card can
      // come.
      ASSERT_EQ(part.rates[static_cast<int32_t>(Rarity::Birthday)].details.size(), 1u);
      auto& card = part.rates[static_cast<int32_t>(Rarity::Birthday)].details[0];
      EXPECT_EQ(card.cardId, 1207);
      EXPECT_TRUE(card.tag & 2);                 // limited
    }
  at(12, 28);
  EXPECT_TRUE(parties().empty());
}

TEST_F(ShopTest, TheFirstDrawsBringWhomSheHasNotMet) {
  server.players.Find(id)->Get<Server::Items>().Change(63, 6);
  EXPECT_TRUE(Ask<ResGachaDetail>({.gacha = 1}).caution);
  // Two and then three draws use five of the six tickets, and each card has to be a new one.
  for (int amount : {2, 3})
    for (auto& won : Ask<ResGachaLottery>(Order(1, 103, amount)).winnings) EXPECT_TRUE(won.newFlg) << won.cardId;
  EXPECT_TRUE(Ask<ResGachaDetail>({.gacha = 1}).caution);
  // Of these eleven at least six must still be new. The caution is gone afterwards, so the help
  // ends within this draw.
  EXPECT_GE(std::ranges::count(Ask<ResGachaLottery>(Order(1, 102)).winnings, true, &AcquiredCardNetworkModel::newFlg), 6);
  EXPECT_FALSE(Ask<ResGachaDetail>({.gacha = 1}).caution);
}

// A hundred thousand times: everybody comes as often as the list of rates says, usually and while a chance is running.
TEST_F(ShopTest, GachasDrawByTheRatesThatTheyShow) {
  auto shown = Ask<ResGachaDetail>({.gacha = 1}).rateInfo[1];
  ASSERT_EQ(shown.size(), 2u);                   // the first ten, and the last one
  for (auto& [rarity, rates] : shown[0].rates) {                         // half of a rarity belongs to whom it is about
    // For each rarity that has one of the three featured cards, these together get half. The
    // margin of 3 allows for shares that were rounded.
    int64_t all = 0, featured = 0;
    for (auto& card : rates.details) {
      all += card.rate;
      if (std::ranges::count(std::array{105, 505, 905}, card.cardId)) featured += card.rate;
    }
    if (featured) EXPECT_NEAR(featured, all / 2, 3);
  }
  constexpr int64_t times = 10'000;
  for (bool isLucky : {false, true}) {
    SCOPED_TRACE(isLucky);
    std::map<int64_t, double> expected, drawn;
    // The first part counts tenfold, for ten cards come from it and one from the last. A card with
    // a rate of 1,000 in the first part is expected 1,000 * 10,000 * 10 / 100,000 = 1,000 times.
    for (size_t part = 0; part < shown.size(); ++part)
      for (auto& [rarity, rates] : shown[part].rates)
        for (auto& card : rates.details)
          expected[card.cardId] += static_cast<double>((isLucky ? card.chanceRate : card.rate) * times * (part == 0 ? 10 : 1)) / 100'000;
    // Draws without a player or a price, so that only the rates are at work.
    for (auto card : Server::DrawGacha(1, 1, times, isLucky)) ++drawn[card];
    for (auto& [card, count] : drawn) EXPECT_TRUE(expected.contains(card)) << card;
    // Asking drawn for a card that never came gives 0, so a missing card is noticed too. The
    // margin is six times the usual deviation: for 1,000 expected about 191 more or less, which
    // chance practically never exceeds.
    for (auto& [card, count] : expected) EXPECT_NEAR(drawn[card], count, 6 * std::sqrt(count) + 1) << card;
  }
  // The draws that are paid for are these. The chance is there all Sunday, whatever one has drawn.
  Status().coin = Status().freeCoin = 5'000;
  EXPECT_FALSE(Ask<ResGachaLottery>(Order(1, 102)).chanceEndTime);
  EXPECT_FALSE(Ask<ResGachaTop>().gachaList.at(0).chanceEndTime);
  // The week begins on Monday, so six days later is its Sunday. The chance ends a day after that
  // Sunday's beginning.
  time = Server::StartOfDay(Server::BeginOf(Server::Period::Week, time) + 6);
  EXPECT_EQ(Ask<ResGachaTop>().gachaList.at(0).chanceEndTime, time + 86400);
  EXPECT_EQ(Ask<ResGachaLottery>(Order(1, 102)).chanceEndTime, time + 86400);
  time += 86400;
  EXPECT_FALSE(Ask<ResGachaTop>().gachaList.at(0).chanceEndTime);
}

TEST_F(ShopTest, GachasRememberTheirGuests) {
  Status().coin = Status().freeCoin = 50'000;
  ResGachaLottery draw;
  for (int i = 1; i <= 10; ++i) {
    draw = Ask<ResGachaLottery>(Order(1, 102));
    // Each draw adds eleven to the gauge: 99 after nine of them, and the tenth is shown as 100,
    // not 110. Then an idol may be chosen.
    EXPECT_EQ(draw.gachaInfo->dreamInfo->current, std::min(i * 11, 100));
    EXPECT_EQ(draw.gachaInfo->select.has_value(), i == 10);
  }
  // As long as the choice is open, the usual draw is refused.
  EXPECT_EQ(Refused<ResGachaLottery>(Order(1, 102)), GachaHasChanged);
  auto coins = Status().coin;
  draw = Ask<ResGachaLottery>(Order(1, 109, 1, 505));
  EXPECT_EQ(draw.winnings.at(0).cardId, 505);
  EXPECT_EQ(Status().coin, coins);
  // The choice costs no coins but 100 of the gauge. The ten points above 100 weren't shown, yet
  // they were kept.
  EXPECT_EQ(draw.gachaInfo->dreamInfo->current, 10);
  EXPECT_TRUE(draw.gachaInfo->normal);
  Status().coin = Status().freeCoin = 50'000;
  Status().maxCardNum = 1000;
  // From 10 on, eight draws bring 98. One single draw makes 99, the second 100, and only then the
  // choice is there again.
  for (int i = 0; i < 8; ++i) Ask<ResGachaLottery>(Order(1, 102));
  for (int i = 1; i <= 2; ++i) EXPECT_EQ(Ask<ResGachaLottery>(Order(1, 101)).gachaInfo->select.has_value(), i == 2);
  Ask<ResGachaLottery>(Order(1, 109, 1, 505));

  // Three steps with a stamp each, one more without, and again from the first.
  for (int step = 1; step <= 4; ++step) {
    draw = Ask<ResGachaLottery>(Order(2, 200 + step, 1, 0, step));
    EXPECT_EQ(draw.bonusBoxInfo.size(), step < 4 ? 1u : 0u);
    // After step 1 comes 2, after 3 comes 4, and after 4 the remainder is 0, which leads back to
    // 1.
    EXPECT_EQ(draw.gachaInfo->step->current, step % 4 + 1);
  }
  // What is free once a day stands alone until it has been taken.
  auto isAlone = [&] { return Ask<ResGachaTop>().gachaList.back().caravan->isUnion; };
  EXPECT_TRUE(isAlone());
  EXPECT_EQ(Ask<ResGachaLottery>(Order(5, 502)).winnings.size(), 5u);
  // Once the free draw has been taken, the others stand beside it.
  EXPECT_FALSE(isAlone());
  EXPECT_EQ(Refused<ResGachaLottery>(Order(5, 502)), DrawnToday);
  // For an hour from noon on it costs half.
  auto price = [&] { return Ask<ResGachaTop>().gachaList.back().caravan->button.at(0).detail->amount; };
  // A day begins at four in the morning in Japan, so eight hours later it is noon.
  time = Server::StartOfDay(Server::DayOf(time)) + 8 * 3600;
  EXPECT_EQ(price(), 50);
  time += 3600;
  EXPECT_EQ(price(), 100);
  // The button of the cheap hour is refused as soon as the hour is over, even by a client that
  // still shows it.
  EXPECT_EQ(Refused<ResGachaLottery>(Order(5, 503)), GachaHasChanged);

  std::set<int32_t> won;
  // Each of the first four draws wins something at the roulette that the later draws bring as
  // well, hence 0, 1, 2, 3 and 4 extras. The fifth has all four and no roulette, and with it the
  // round is over: the list is empty again.
  for (size_t i = 1; i <= 5; ++i) {
    draw = Ask<ResGachaLottery>(Order(4, 401));
    EXPECT_EQ(draw.buffFreebies.size(), i - 1);
    EXPECT_EQ(draw.rouletteResult.has_value(), i < 5);
    if (draw.rouletteResult) won.insert(*draw.rouletteResult);
  }
  // Four different ones, so none is won twice in a round.
  EXPECT_EQ(won.size(), 4u);
  EXPECT_TRUE(draw.gachaInfo->roulette->info->buffIds.empty());

  // Those that the player lets go at once.
  Ask<ResOptionResult>({.json = Engine::ToBase64(Engine::AsBytes(R"({"Version":5,"Game":{"AutoSell":2}})")), .userName = "花"});
  Status().maxCardNum = Cards() + 11;
  auto money = Status().money;
  draw = Ask<ResGachaLottery>(Order(1, 102));
  int64_t earned = 0;
  for (auto& card : draw.winnings) {
    // A card that was let go carries its price, any other one a negative number. This is why the
    // sum below counts negative prices as nothing.
    EXPECT_EQ(card.money >= 0, CardMaster::GetByPK(card.cardId)->Rarity() < Rarity::Gold);
    earned += std::max<int64_t>(card.money, 0);
  }
  EXPECT_EQ(Status().money, money + earned);
}

TEST_F(ShopTest, PresentsWaitUntilThereIsRoom) {
  // The numbers of 1000 say that the client knows all presents so far, more than this test can
  // reach.
  auto take = [&](std::vector<int64_t> ids, bool isWaiting = false, bool isSold = false, int64_t room = 0) {
    return Ask<ResPresentResult>({.userPresentId = ids,
      .latestUserPresentId = 1000,
      .latestInterimUserPresentId = 1000,
      .sceneType = isWaiting,
      .cardDestinationId = room,
      .sellFlg = isSold});
  };
  auto box = Ask<ResPresentBox>({.destinationDormitoryId = 0}).userPresentList;
  ASSERT_EQ(box.size(), 6u);
  // The same present twice and one that doesn't exist: the first is given once, the rest passed
  // over without a refusal.
  EXPECT_EQ(take({box[0].userPresentId, box[0].userPresentId, 77}).userPresentIdList, std::vector{box[0].userPresentId});
  EXPECT_EQ(Status().freeCoin, 3500);
  auto trained = take({box[5].userPresentId}).acquisition->userCardList.at(0);  // by whoever sent it
  EXPECT_EQ(State<Server::Cards>().owned.back().level, 20);
  EXPECT_EQ(Card::UserCard(trained).SparkleModel().CurrentSparkleCount(), 3);

  // More than the box holds, and cards without a place to sleep.
  Server::Request request;
  // A call made by hand lets the test use the server's functions without sending anything.
  Server::Call call(server, request, server.players.Find(id));
  for (int i = 0; i < 300; ++i) Server::SendPresent(call, RewardType::Card, 103, 1, "花");
  Status().maxCardNum = Cards() + 1;
  auto full = Ask<ResPresentBox>({.destinationDormitoryId = 0});
  // Of the first six presents two are taken. The four others and the 300 cards make 304: the box
  // shows 300, and four wait outside it.
  EXPECT_EQ(full.userPresentList.size(), 300u);
  ASSERT_EQ(full.interimPresentList.size(), 4u);
  auto last = full.userPresentList.back().userPresentId;
  auto taken = take({last, last - 1});
  // There is room for one card, so the first of the two is given and the other stays, with a
  // message that says so.
  EXPECT_EQ(taken.userPresentIdList, std::vector{last});
  EXPECT_NE(taken.resultMessage, "");
  ASSERT_EQ(taken.movedPresentList.size(), 1u);
  // The place that became free goes to the first of those waiting, which leaves three.
  EXPECT_EQ(taken.movedPresentList[0].interimUserPresentId, full.interimPresentList[0].userPresentId);
  EXPECT_EQ(taken.interimPresentNum, 3);

  auto money = Status().money;
  // Selling out of the box needs no room: the roster is full here.
  EXPECT_EQ(take({last - 1}, false, true).userPresentIdList.size(), 1u);
  EXPECT_EQ(Status().money, money + CardRarityMaster::GetByPK(5)->SalesPrice);
  // A dormitory with a single place: of the two cards sent there one gets in.
  server.players.Find(id)->Get<Server::Dormitories>().list.push_back({.id = 1, .maxNum = 1});
  auto moved = take({last - 2, last - 3}, false, false, 1);
  EXPECT_EQ(moved.acquisition->dormitoryUserCardList.size(), 1u);
  EXPECT_EQ(State<Server::Dormitories>().list[0].cards.size(), 1u);

  // A clock that is a month ahead for a day takes nothing away.
  auto waiting = [&] { return Ask<ResPresentBox>().interimPresentList.size(); };
  auto left = waiting();
  ASSERT_GT(left, 0u);
  // Steps of the clock, each with what is seen. Day 31 shows nothing, back at day 0 all is there;
  // days 33 and 32, seen backwards, are undone in the same way. Only day 31 followed by day 32 is
  // final: back at day 0 nothing is left.
  for (auto [days, seen] : {std::pair{31, size_t{0}}, {-31, left}, {33, 0}, {-1, 0}, {-32, left}, {31, 0}, {1, 0}, {-32, 0}}) {
    time += days * 86400;
    EXPECT_EQ(waiting(), seen) << days;
  }
}

TEST_F(ShopTest, NothingIsBoughtThatCannotBeHad) {
  constexpr int64_t candy = 6;
  Status().money = 10'000'600;
  auto first = Item(candy);
  Server::Request request;
  Server::Call call(server, request, server.players.Find(id));
  Server::SendPresent(call, RewardType::Item, candy, 5000, "花");
  // More than the hand holds, so the rest goes to the present box instead of being lost or
  // refused.
  EXPECT_TRUE(Ask<ResShopPurchase>(Buy(1202, 10'000)).isPresentBox);
  EXPECT_EQ(Item(candy), 999);
  int64_t used = 0;
  // Down to 50, each visit has room for 949 more. For 15,000 that takes sixteen visits, so thirty
  // are enough.
  for (int visit = 0; visit < 30; ++visit) {    // she always keeps some
    auto use = Item(candy) - 50;
    server.players.Find(id)->Get<Server::Items>().Change(candy, -use);
    used += use;
    std::vector<int64_t> all;
    for (auto& present : Ask<ResPresentBox>().userPresentList)
      if (present.presentId == candy) all.push_back(present.userPresentId);
    if (!all.empty()) Ask<ResPresentResult>({.userPresentId = all});
    EXPECT_LE(Item(candy), 999);
  }
  // What was used and what is left must be what she had, 5,000 given and 10,000 bought: nothing
  // vanishes at the limit of 999.
  EXPECT_EQ(used + Item(candy), first + 15'000);
}

// What a sale brings beyond that is one present, and whoever sells out of the box reads of it at once.
TEST_F(ShopTest, SalesFillThePurse) {
  constexpr int64_t most = 999'999'999, sold = 5;
  Server::Request request;
  Acquisition gains;
  {
    // A block of its own, so that the call is over before requests are sent.
    Server::Call call(server, request, server.players.Find(id));
    Server::Give(call, RewardType::Item, 4, sold, gains);
    Server::Give(call, RewardType::Ornament, 1, sold, gains);
    Server::Give(call, RewardType::Card, 103, sold, gains);
    for (int64_t i = 0; i < sold; ++i) Server::SendPresent(call, RewardType::Card, 103, 1, "花");
  }
  JoinedNumbers ornaments;
  std::vector<int64_t> cards, presents;
  for (auto& ornament : gains.userOrnamentList) ornaments.push_back(ornament.userOrnamentId);
  for (auto& card : gains.userCardList) {
    cards.push_back(card.userCardId);
    // The lock is taken off, so that the sale may have the card.
    server.players.Find(id)->Get<Server::Cards>().Find(card.userCardId)->isLocked = false;
  }
  auto box = Ask<ResPresentBox>().userPresentList;
  // The message tells these presents from those that a new player finds in the box.
  for (auto& present : box)
    if (present.message == "花") presents.push_back(present.userPresentId);
  auto price = CardRarityMaster::GetByPK(5)->SalesPrice;
  // Noted before any sale, so what is newer than this is news to the client at the end.
  auto latest = box.back().userPresentId;
  // Selling cards also brings points; there may be no entry for them before the first sale.
  auto stars = [&] {
    auto& points = server.players.Find(id)->Get<Server::Cards>().points;
    auto held = std::ranges::find(points, CardRarityMaster::GetByPK(5)->SellPointId, &UserPointNetworkModel::id);
    return held == points.end() ? 0 : held->ownNum;
  };
  // Each with the worth of one piece. Five of them are sold, for instance five items at 200, which
  // make 1,000.
  const std::pair<int64_t, std::function<void()>> sales[] = {{200, [&] { Ask<ResItemSell>({.itemId = 4, .useNum = sold}); }},
    {500, [&] { Ask<ResOrnamentSell>({.targets = ornaments}); }},
    {price,
      [&] {
        auto before = stars();
        Ask<ResCardSell>({.useUserCardId = cards});
        EXPECT_EQ(stars() - before, sold * CardRarityMaster::GetByPK(5)->SellPointAmount);
      }},
    {price, [&] {
       auto told = Ask<ResPresentResult>({.userPresentId = presents, .latestUserPresentId = latest, .sellFlg = 1}).additionalPresentList;
       // The three sales before this one have each left a present, and this sale adds its own:
       // four in all that are newer than latest.
       ASSERT_EQ(told.size(), 4u);
       EXPECT_EQ(told.back().presentNum, sold * price - 100);
     }}};
  for (auto& [worth, sell] : sales) {
    SCOPED_TRACE(worth);
    // Room for 100 only. Of 1,000 earned, 100 fill the purse and 900 come as one present.
    Status().money = most - 100;
    auto before = State<Server::Presents>().lastId;
    sell();
    auto kept = State<Server::Presents>();
    EXPECT_EQ(Status().money, most);
    EXPECT_EQ(kept.lastId, before + 1);
    EXPECT_EQ(kept.box.back().presentNum, sold * worth - 100);
  }
}

// A point every three minutes, however often one looks, and all of it with a new level.
TEST_F(ShopTest, CharismaComesBack) {
  auto& status = Status();
  status.charisma = 10;
  status.charismaRecoveryTime = time;
  // After two minutes nothing, after four one point, after six the second. The minute left over at
  // the second look has to be kept, or the third would find only two minutes.
  for (int minutes : {2, 4, 6}) Server::Recover(status, time + minutes * 60);
  EXPECT_EQ(status.charisma, 12);
  Server::Request request;
  Server::Call call(server, request, server.players.Find(id));
  Acquisition gains;
  // Exactly what is missing to the next level. The old twelve stay, and the full measure of the
  // new level is added to them.
  Server::Give(call, RewardType::Exp, 0, UserLevelMaster::GetByPK(status.level + 1)->AccumulateExp - status.exp, gains);
  EXPECT_EQ(status.charisma, 12 + status.maxCharisma);
  Server::Recover(status, time + 3600);
  EXPECT_EQ(status.charisma, 12 + status.maxCharisma);           // what is more than that stays
}

// Also whoever has as many of them as she can hold is given what she has paid for.
TEST_F(ShopTest, NeighboursForWhomThereIsNoRoomWaitInTheBox) {
  Status().friendPoint = 10'000;
  auto& stock = server.players.Find(id)->Get<Server::Cards>().stock;
  // She already holds as many as allowed of each card that is kept as stock, so that each further
  // one has to go to the box.
  stock.clear();
  for (auto& card : CardMaster::Load())
    if (card.IsStock()) stock.emplace_back(card.CardId, GetValue(ConfigDefinition::MaxStockCardNum));
  // Without this the presents for new players would stand among those counted.
  server.players.Find(id)->Get<Server::Presents>().isWelcomed = true;
  auto drawn = Ask<ResGachaLottery>(Order(5, 501, 100)).winnings;
  std::map<int64_t, int64_t> won, sent;
  for (auto& one : drawn)
    if (CardMaster::GetByPK(one.cardId)->IsStock()) ++won[one.cardId];
  // A second present with the same card would fail here: several of one kind must come as one
  // present with their number.
  for (auto& present : State<Server::Presents>().box) EXPECT_TRUE(sent.emplace(present.presentId, present.presentNum).second);
  // With a single kind the comparison would say little.
  EXPECT_GT(won.size(), 1u);
  EXPECT_EQ(sent, won);
}

TEST_F(ShopTest, WhoIsAsCloseAsCanBeGivesOnce) {
  auto gifts = [&] {
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    ResLiveResult result;
    result.acquisition.emplace();
    // So much at once that a second live can add nothing.
    Server::GrowInLive(call, 1, 200, result);    // enough for every gauge
    size_t count = 0;
    for (auto& idol : result.intimate) count += idol.getRewardList.size();
    return count;
  };
  // The rewards are counted over all idols: nine the first time, none the second.
  EXPECT_EQ(gifts(), 9u);
  EXPECT_EQ(gifts(), 0u);
}

// Whoever has done a mission has its title, also when it had another one then.
TEST_F(ShopTest, MissionsChangeTheirTitlesForEverybody) {
  constexpr int64_t mission = 5007, before = 10005, now = 10009;
  // Written into the record directly, as if thirty lives had been sung together.
  server.players.Find(id)->Get<Server::Deeds>().livesTogether = 30;
  Ask<ResMissionResult>({.userMissionId = {mission}});
  auto titles = [&] {
    std::vector<int64_t> ids;
    for (auto& honor : State<Server::Items>().honors) ids.push_back(honor.honorId);
    return ids;
  };
  auto all = titles();
  EXPECT_EQ(all.back(), now);
  // Looking again at login must not give the title twice.
  Ask<ResLoginIndex>();
  EXPECT_EQ(titles(), all);
  // Makes it so that the mission had given the older title when it was rewarded. At the next login
  // the present one is added, and the older one stays.
  server.players.Find(id)->Get<Server::Items>().honors.back().honorId = all.back() = before;
  Ask<ResLoginIndex>();
  all.push_back(now);
  EXPECT_EQ(titles(), all);
}

TEST_F(ShopTest, MissionsCountWhatWasDone) {
  // Looks through all tabs. A mission that isn't shown comes back as an empty one, so that the
  // expectations fail instead of the search.
  auto find = [&](int64_t mission) {
    for (auto& tab : Ask<ResMissionMain>().missionList)
      for (auto& one : tab.userMissionList)
        if (one.userMissionId == mission) return one;
    return UserMission{};
  };
  auto take = [](std::vector<int64_t> ids) { return ReqMissionResult{.userMissionId = std::move(ids)}; };
  // Raises the number of finished lives without singing any; the missions count from these
  // records.
  auto sing = [&](int64_t song, int lives) {
    server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(song, 1)].clear += lives;
  };
  // Home first, so that the day has begun before anything is sung.
  Ask<ResHome>();
  sing(1, 2);
  EXPECT_TRUE(find(1001).achieved);
  EXPECT_EQ(find(1003).achievedNum, 2);
  // 1002 is done and 1003 is not: the request is refused as a whole. That 1002 can still be
  // claimed below shows that nothing was given.
  EXPECT_EQ(Refused<ResMissionResult>(take({1002, 1003})), MissionsAreNew);
  EXPECT_EQ(Refused<ResMissionResult>(take({1002, 1002})), MissionsAreNew);
  EXPECT_EQ(Refused<ResMissionResult>(take({999'001})), MissionsAreNew);
  auto stock = Stock();
  // Among the rewards is one card that goes to the stock.
  Ask<ResMissionResult>(take({1001, 1002, 3001}));
  EXPECT_EQ(Stock(), stock + 1);
  EXPECT_TRUE(find(1002).rewardReceived);
  EXPECT_EQ(find(1005).achievedNum, 2);
  EXPECT_GT(*find(1002).endTime, time);

  time += 86400;  // what was done yesterday counts for the week alone
  auto home = Ask<ResHome>();
  EXPECT_EQ(home.beginnerMission->missionId, 2);  // the first one's reward waits in the present box
  EXPECT_EQ(home.badgeIdAmountMap.at(115), 7);
  EXPECT_EQ(home.badgeIdAmountMap.at(106), 1);
  EXPECT_FALSE(find(1002).rewardReceived);
  EXPECT_EQ(find(1002).achievedNum, 0);
  // The mission of the week still has both of yesterday's lives, while that of the day is back at
  // 0.
  EXPECT_EQ(find(2002).achievedNum, 2);
  sing(1, 1);
  // One live today, and only that one counts.
  EXPECT_EQ(find(1003).achievedNum, 1);
  // A mission that is there once stays rewarded on the next day.
  EXPECT_TRUE(find(3001).rewardReceived);
  EXPECT_EQ(Refused<ResMissionBeginnerResult>(), MissionHasNoReward);

  auto goal = [](int menu, int group, int mission) {
    return ReqChallengeReceive{.campaign = 1, .menu = menu, .group = group, .mission = mission};
  };
  // No menu or mission is named, which claims whatever is ready in the campaign.
  ReqChallengeReceive all{.campaign = 1};
  auto badge = Ask<ResScenarioMain>().challenge->badge;
  EXPECT_EQ(Refused<ResChallengeReceive>(goal(1, 1, 2)), NoRewardIsWaiting);
  // The answer names what was given as menu, group and mission.
  EXPECT_EQ(Ask<ResChallengeReceive>(goal(1, 1, 1)).received, std::vector<std::string>{"1_1_1"});
  // One reward fewer is waiting, and the badge says so.
  EXPECT_EQ(Ask<ResScenarioMain>().challenge->badge, badge - 1);
  sing(2, 20);
  sing(3, 1);
  EXPECT_EQ(Refused<ResChallengeReceive>(goal(2, 1, 1)), NoRewardIsWaiting);  // its menu is not open yet
  auto later = Ask<ResChallenge>({.campaign = 1}).menus.at(2);
  EXPECT_TRUE(later.locked);
  EXPECT_EQ(later.groups.at(1).missions.at(1).achieved, 0);     // nothing is promised behind a lock
  Status().friendPoint = 1000;
  Status().coin = 5000;
  // Ten draws for the 1,000 points fulfil the second of the beginner's missions, whose reward is
  // fetched next.
  Ask<ResGachaLottery>(Order(5, 501, 10));
  EXPECT_EQ(Ask<ResMissionBeginnerResult>().beginnerMission->missionId, 3);
  // From here on each deed opens the way to one reward. Without it the next request is refused, as
  // the one before the episode is read.
  server.players.Find(id)->Get<Server::Deeds>().unitChanges = 1;
  EXPECT_EQ(Ask<ResMissionBeginnerResult>().beginnerMission->missionId, 22);     // to read the first episode
  EXPECT_EQ(Refused<ResMissionBeginnerResult>(), MissionHasNoReward);
  server.players.Find(id)->Get<Server::Stories>().status[1001] = Server::Stories::Read;
  EXPECT_EQ(Ask<ResMissionBeginnerResult>().beginnerMission->missionId, 4);
  server.players.Find(id)->Get<Server::Idols>().mails.at(0).unread = false;
  // Naming an entry is enough to create it in the map, so this makes forty kinds of cards
  // acquired.
  for (int card = 0; card < 40; ++card) server.players.Find(id)->Get<Server::Cards>().acquired[9900 + card];
  Ask<ResChallengeReceive>(all);
  // The first claim finishes the first menu and opens the second, so the reward behind the lock is
  // there for the next claim and not for the same one.
  EXPECT_EQ(Ask<ResChallengeReceive>(all).received, std::vector<std::string>{"2_1_1"});
  EXPECT_FALSE(Ask<ResChallenge>({.campaign = 1}).menus.at(2).locked);
  EXPECT_EQ(Refused<ResChallenge>({.campaign = 5}), CampaignIsOver);

  // When all of it is done, the way leads to that of the week.
  for (int song = 4; song <= 6; ++song) sing(song, 1);
  Status().level = 10;
  // Done is not yet enough: the way leads to the next campaign only after the rewards have been
  // fetched.
  EXPECT_EQ(Ask<ResScenarioMain>().challenge->id, 1);
  Ask<ResChallengeReceive>(all);
  EXPECT_EQ(Ask<ResScenarioMain>().challenge->id, 2);
}

TEST_F(ShopTest, WhatWasDoneInTimeIsRewardedAllWeek) {
  constexpr int64_t day = 86400, monday = 20'003;
  // Lives in time, lives after it, whether she looked in on the first day too late, and what must
  // be counted in the end.
  struct Case {
    int before, after;                          // lives, and whether she was there on the day on which the time was over
    bool wasThere;
    int64_t achieved;
  };
  for (int64_t week = 0;
    auto& [before, after, wasThere, achieved] : {Case{3, 0, true, 3}, {3, 0, false, 3}, {2, 5, true, 2}, {2, 5, false, 2}}) {
    auto sing = [&](int lives) { server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)].clear += lives; };
    // Comes at midday of a weekday, 0 being Monday, goes home first and returns what the mission
    // has counted.
    auto come = [&](int64_t weekday) {
      time = Server::StartOfDay(monday + week * 7 + weekday) + day / 2;
      Ask<ResHome>();
      return Ask<ResChallenge>({.campaign = 2}).menus.at(1).groups.at(1).missions.at(1).achieved;
    };
    come(0);
    sing(before);
    EXPECT_EQ(come(2), before);
    // The time is over on Thursday. Either she comes on that day, or on Friday for the first time,
    // and neither may change what was done before.
    if (wasThere) EXPECT_EQ(come(3), before);
    else come(4);
    sing(after);
    // Three lives are asked for. With three in time and none later it is 3; with two in time and
    // five later it stays at 2, and so there is no reward.
    EXPECT_EQ(come(5), achieved);
    auto taken = Refused<ResChallengeReceive>({.campaign = 2, .menu = 1, .group = 1, .mission = 1});
    EXPECT_EQ(taken, achieved < 3 ? NoRewardIsWaiting : 0);
    // Each case has a week of its own, or the lives of one would count for the next.
    ++week;
  }
}

TEST_F(ShopTest, CampaignsSayWhatCannotBeHeld) {
  Ask<ResHome>();
  ++server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)].clear;
  // The purse is full, so a reward in money has no room and the claim is refused.
  Status().money = GetValue(ConfigDefinition::MaxGold);
  EXPECT_EQ(Refused<ResChallengeReceive>({.campaign = 1}), CannotHoldMore);
}

// An event rests for a day between two rounds: what is done there alone is not asked for meanwhile, but rewarded.
TEST_F(ShopTest, WhateverAMissionAsksForCanBeDoneToday) {
  // A way that ends in the scene and number of an event is open as long as the event is. Any other
  // way is open, but for Home.
  auto isOpen = [&](std::string_view way) {
    for (auto& event : Server::TableOf<Server::Event>()) {
      auto top = fmt::format("{},{}", NameOf(OpenEventTypeExtension::GetEventTopScene(event.type)), event.Id());
      if (way.ends_with(top)) return !Server::IsOver(event, time);
    }
    return !way.ends_with("Home");              // she comes from there
  };
  // A beginner who has done all but the events has these before her.
  Ask<ResHome>();
  auto& player = *server.players.Find(id);
  // One of each deed, which leaves the events as the only thing undone.
  player.Get<Server::Deeds>() = {.draws = 1, .purchases = 1, .gifts = 1, .unitChanges = 1, .presents = 1};
  player.Get<Server::Stories>().status[1001] = Server::Stories::Read;
  player.Get<Server::Idols>().mails.at(0).unread = false;
  for (int song = 1; song <= 8; ++song) player.Get<Server::Songs>().records[Server::Songs::KeyOf(song, 1)].clear = 1;
  Status().level = 10;
  // Two weeks and a day, so that each weekday comes and the days between two rounds as well.
  for (int day = 0; day < 15; ++day, time += 86400) {
    Ask<ResHome>();
    for (auto& tab : Ask<ResMissionMain>().missionList)
      for (auto& mission : tab.userMissionList) EXPECT_TRUE(isOpen(mission.sceneName)) << mission.description << " on day " << day;
    for (auto& [number, menu] : Ask<ResChallenge>({.campaign = 2}).menus)
      for (auto& [id, group] : menu.groups)
        for (auto& [key, mission] : group.missions) EXPECT_TRUE(isOpen(mission.link)) << mission.description << " on day " << day;
    auto next = Ask<ResHome>().beginnerMission;
    ASSERT_TRUE(next);
    // Asserted above, for it is read here: she must have a next mission on each of these days.
    EXPECT_TRUE(isOpen(MissionMaster::GetByPK(MissionCategory::Beginner, next->missionId)->TargetScene)) << next->missionId;
  }
  // A minute after the end of the round, when the event rests.
  time = Server::RoundAt(Server::EventOf(OpenEventType::CoopLive), time).end + 60;
  Ask<ResHome>();
  // Done once, the mission for singing together once is shown for its reward. Those that ask for
  // more can't be done now and stay hidden.
  player.Get<Server::Deeds>().livesTogether += 1;
  std::set<std::string> rewarded;
  for (auto& tab : Ask<ResMissionMain>().missionList)
    for (auto& mission : tab.userMissionList)
      if (mission.sceneName.starts_with("CoopLive")) rewarded.insert(mission.description);
  EXPECT_EQ(rewarded, std::set<std::string>{"みんなで1回うたう"});
}

// Each title is worth having because there is one way to it.
TEST_F(ShopTest, NoTitleIsBothSoldAndWon) {
  // Compared by kind and number of the reward, not by name.
  for (auto& prize : PrizeshopItemMaster::Load())
    if (prize.PrizeType == static_cast<int32_t>(RewardType::Honor))
      EXPECT_FALSE(
        MissionMaster::Find([&](auto& mission) { return mission.RewardType == prize.PrizeType && mission.RewardId == prize.PrizeId; }))
        << prize.PrizeName;
}

TEST_F(ShopTest, WhoChangesPlacesIsNoNewFace) {
  auto unit = State<Server::Units>().units.front();
  // Puts two cards into a unit of ten places, the others empty, and returns how often the unit is
  // said to have changed.
  auto edit = [&](int64_t first, int64_t second) {
    std::vector<int64_t> places(10);
    places[1] = first;
    places[2] = second;
    Ask<ResUnitEditResult>({.userUnitId = unit.userUnitId, .position = places});
    return State<Server::Deeds>().unitChanges;
  };
  auto cards = State<Server::Cards>().owned;
  auto before = edit(cards[0].userCardId, cards[1].userCardId);
  // The same two in each other's place don't count. One new card among them does, though the other
  // stays.
  EXPECT_EQ(edit(cards[1].userCardId, cards[0].userCardId), before);
  EXPECT_EQ(edit(cards[1].userCardId, cards[2].userCardId), before + 1);
}

// Four in the morning in Japan is another day elsewhere.
TEST_F(ShopTest, ShelvesSayWhenTheyAreFilledByTheClockHere) {
  constexpr int weekly = 1301, monthly = 1302;
  // The timing of one product in the first shop, or -1 if it isn't on the shelves, which no case
  // expects.
  auto timingOf = [&](int64_t id) {
    for (auto& tab : Ask<ResShopMain>().shopList.at(0).tabs)
      for (auto& product : tab.products)
        if (product.id == id) return product.resetInfo->timing;
    return -1;
  };
  // Five in the morning in Japan, one hour into the new week. In UTC it is still eight in the
  // evening of Sunday the 13th.
  time = Server::StartOfDay(20'010) + 3600;       // the 14th of October 2024
  struct Case {
    const char* zone;
    int week, month;
  };
  // The shelf is filled on Monday and on the first of the month at four in Japan. In UTC that is
  // seven in the evening before: Sunday, which is 6 when Monday is 0, and the 31st of October.
  for (auto [zone, week, month] : {Case{"Asia/Tokyo", 0, 1}, {"UTC", 6, 31}}) {
    SCOPED_TRACE(zone);
    Engine::Time::SetZone(zone);
    EXPECT_EQ(timingOf(weekly), week);
    EXPECT_EQ(timingOf(monthly), month);
  }
  // The zone holds for the whole process and has to be put back.
  Engine::Time::SetZone(nullptr);
}

TEST_F(ShopTest, ADayBeginsAtFourInTheMorningWithTheNextGift) {
  const int64_t hour = 3600, monday = Server::StartOfDay(20'003);            // 4:00 in Japan
  auto reached = [&](int64_t mission) {
    for (auto& tab : Ask<ResMissionMain>().missionList)
      for (auto& one : tab.userMissionList)
        if (one.userMissionId == mission) return one.achievedNum;
    return int64_t{-1};
  };
  auto sing = [&] { ++server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)].clear; };
  // Three in the morning of Monday, which still belongs to Sunday and to the week before.
  time = monday - hour;
  auto money = Status().money;
  auto first = Ask<ResHome>();
  ASSERT_EQ(first.loginBonusList.size(), 1u);
  EXPECT_EQ(first.loginBonusList[0].loginCount, 1);
  EXPECT_EQ(first.acquisition->userStatus->money, money + 2000);
  EXPECT_TRUE(Ask<ResHome>().loginBonusList.empty());                          // once
  sing();
  EXPECT_EQ(reached(1003), 1);
  EXPECT_EQ(reached(2002), 1);

  // One second before four: no new gift, and the week's mission has kept its live.
  time = monday - 1;
  EXPECT_TRUE(Ask<ResHome>().loginBonusList.empty());
  EXPECT_EQ(reached(2002), 1);
  time = monday;                                  // whatever the player does first: the new day counts it
  // She changes a unit before she goes home. If the day began only at home, this and the live
  // after it would count for yesterday.
  Ask<ResUnitEditResult>({.userUnitId = 1, .position = std::vector<int64_t>(10)});
  sing();
  EXPECT_EQ(reached(1003), 1);
  EXPECT_EQ(reached(1006), 1);
  // The new week starts from nothing as well: 1 and not 2.
  EXPECT_EQ(reached(2002), 1);
  // The gift still waits at home, though the day was begun by another request.
  EXPECT_EQ(Ask<ResHome>().loginBonusList.at(0).loginCount, 2);
  time += 24 * hour;
  EXPECT_EQ(reached(1003), 0);
  // Tuesday: the day's count is back at 0, the week's goes on.
  EXPECT_EQ(reached(2002), 1);

  for (int day = 3; day <= 8; ++day, time += 24 * hour) {
    auto bonus = Ask<ResHome>().loginBonusList.at(0);
    // The seventh day completes the bonus, and the eighth begins the one with number 2.
    EXPECT_EQ(bonus.isComplete, day == 7);
    EXPECT_EQ(bonus.loginBonusId, day == 8 ? 2 : 1);                             // the next idol has her turn
  }
}

// The clock may be wrong, and is set right again; what a day brings comes once all the same.
TEST_F(ShopTest, ADayThatHasBeenDoesNotBeginAnew) {
  Status().maxCardNum = Cards() + 10;
  int gifts = 0, draws = 0;
  // Counts the days that brought a gift and the free draws that were accepted; an accepted one has
  // really been drawn.
  auto come = [&](int day) {
    time = now + day * 86400;
    gifts += !Ask<ResHome>().loginBonusList.empty();
    draws += Refused<ResGachaLottery>(Order(6, 601)) == 0;
  };
  come(9);
  come(0);
  Status().charisma = 0;
  for (int day : {9, 0, 9, 0}) come(day);
  // Day 9 and day 0 together brought one gift and two draws. Going to and fro between them adds
  // nothing, and charisma, set to 0, isn't filled again.
  EXPECT_EQ(std::tuple(gifts, draws, Status().charisma), std::tuple(1, 2, 0));
  // Day 1 hasn't been yet, although day 9 has: gift, draw and full charisma come once more.
  come(1);
  EXPECT_EQ(std::tuple(gifts, draws, Status().charisma), std::tuple(2, 3, Status().maxCharisma));
}

TEST_F(ShopTest, BirthdaysAreCelebratedWithoutAnyOtherBonus) {
  Server::HomePlan plan;
  // Moves the usual bonuses to another date, so that none of them runs on the two days tried here.
  for (auto& day : LoginBonusCoordinateMaster::Load()) plan.loginWeeks[day.LoginBonusId] = {.date = "4/12"};
  plan.loginWeeks[105] = {.name = "誕生日", .date = "6/1"};
  // Greets directly with the plan above, without a request, at nine in the morning in Japan of the
  // given day.
  auto greet = [&](std::chrono::sys_days day) {
    time = day.time_since_epoch().count() * 86400;
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    ResHome home;
    Server::GreetOnNewDay(call, plan, home);
    return home.loginBonusList;
  };
  using namespace std::chrono;
  // On the eve there is nothing; on the day itself the birthday's bonus comes, and it alone.
  EXPECT_TRUE(greet(2030y / 5 / 31).empty());
  auto bonuses = greet(2030y / 6 / 1);
  ASSERT_EQ(bonuses.size(), 1u);
  EXPECT_EQ(bonuses[0].loginBonusName, "誕生日");
}

TEST_F(ShopTest, ShopsSellWhatTheyShow) {
  Status().coin = 5000;
  Status().freeCoin = 4000;
  Status().money = 900'000;
  Status().friendPoint = 5000;
  // Points to pay with, of each kind that selling cards brings.
  server.players.Find(id)->Get<Server::Cards>().points = {
    {.id = 1, .ownNum = 10}, {.id = 2, .ownNum = 5}, {.id = 3, .ownNum = 2}, {.id = 4, .ownNum = 20}, {.id = 5, .ownNum = 1000}};
  std::set<int64_t> tabs, products;
  for (auto& shop : Ask<ResShopMain>().shopList)
    for (auto& tab : shop.tabs) {
      // Numbers of tabs are unique across the shops, and 0 is none.
      EXPECT_TRUE(tabs.insert(tab.tabId).second && tab.tabId);
      for (auto& product : tab.products) {
        SCOPED_TRACE(product.id);
        EXPECT_TRUE(products.insert(product.id).second);
        // Within one tab either all products are packs or none is.
        EXPECT_EQ(product.packInfo.has_value(), tab.products[0].packInfo.has_value());
        auto& price = *product.price;
        auto type = static_cast<RewardType>(price.type);
        Server::Request request;
        Server::Call call(server, request, server.players.Find(id));
        // Prices are in coins, money, items or points; Owned counts any of them. The difference
        // must be the price exactly.
        auto before = Server::Owned(call, type, price.id);
        auto bought = Ask<ResShopPurchase>(Buy(product.id));
        EXPECT_EQ(before - Server::Owned(call, type, price.id), *price.amount);
        for (auto& after : bought.shopList)
          for (auto& page : after.tabs)
            for (auto& left : page.products)
              if (left.id == product.id && product.remain) EXPECT_EQ(left.remain, *product.remain - 1);
        // Of five shown one has just been bought, so five more are one too many.
        if (product.remain) EXPECT_EQ(Refused<ResShopPurchase>(Buy(product.id, *product.remain)), CannotBuySoMany);
        // Buys up the rest if she can pay for it, and then a single one more is refused. A product
        // without a limit has no number left, and an empty one isn't greater than 2.
        if (product.remain > 2 && Refused<ResShopPurchase>(Buy(product.id, *product.remain - 1)) == 0)
          EXPECT_EQ(Refused<ResShopPurchase>(Buy(product.id)), CannotBuySoMany);
      }
    }
  EXPECT_EQ(tabs.size(), 7u);
  EXPECT_EQ(Status().maxCardNum, 305);  // a page more in the album
  // This one belongs to the shop that opens in the evening.
  EXPECT_EQ(Refused<ResShopPurchase>(Buy(3101)), ProductIsGone);
  // None, fewer than none, and more than can be counted sensibly are refused as an amount, not for
  // the price.
  for (auto amount : {0, -3, 1'000'000'000}) EXPECT_EQ(Refused<ResShopPurchase>(Buy(1101, amount)), CannotBuySoMany);
  EXPECT_EQ(Refused<ResShopPurchase>(Buy(1101, 999)), NotEnough);
  Status().coin = Status().freeCoin = 100'000;
  EXPECT_TRUE(Ask<ResShopPurchase>(Buy(1101, 1000)).isPresentBox);           // more than she may hold
  // Returns a copy of the products, since the answer they come from is gone after the line.
  auto lineUp = [](const IShopResponse& answer) { return answer.shopList.at(1).tabs.at(0).products; };
  // Sold out by the purchases above; shuffling puts new goods on the shelf.
  EXPECT_EQ(*lineUp(Ask<ResShopMain>())[0].remain, 0);
  EXPECT_EQ(*lineUp(Ask<ResShopShuffle>({.tabId = 21}))[0].remain, 1);
  // The thousand pieces and the shuffle have cost 50,030 together.
  EXPECT_EQ(Status().coin, 49'970);
  EXPECT_EQ(Refused<ResShopShuffle>({.tabId = 11}), ShelvesStay);

  time += 8 * 3600;  // in the evening
  EXPECT_EQ(Ask<ResShopMain>().shopList.size(), 3u);
  Ask<ResShopPurchase>(Buy(3101));
  // Only the shop that comes and goes can be sent away; then two are left until the next evening.
  EXPECT_EQ(Refused<ResShopClose>({.shopId = 1}), ShopStaysOpen);
  EXPECT_EQ(Ask<ResShopClose>({.shopId = 3}).shopList.size(), 2u);
  constexpr int64_t tickets = 1104;              // five a day
  // Some were bought above, so five are too many for today. A day later the shelf is full, and 0
  // means that the purchase went through.
  EXPECT_EQ(Refused<ResShopPurchase>(Buy(tickets, 5)), CannotBuySoMany);
  time += 86400;
  EXPECT_EQ(Ask<ResShopMain>().shopList.size(), 3u);
  EXPECT_EQ(Refused<ResShopPurchase>(Buy(tickets, 5)), 0);
}

TEST_F(ShopTest, ReceiptsAreCreditedOnce) {
  // Makes a receipt as the store would: written as JSON, signed, then encoded for the way. A
  // signature that is passed in takes the place of the right one.
  auto hand = [](const std::string& order, const std::string& product, int state = 0, std::string signature = "") {
    auto receipt = Engine::Json::Stringify(PracticeStore::Receipt{.orderId = order, .productId = product, .purchaseState = state});
    if (signature.empty()) signature = PracticeStore::Sign(receipt);
    return ReqVerifyReceiptResult{.receipt = Engine::ToBase64(Engine::AsBytes(receipt)), .receiptSignature = Engine::EscapeUrl(signature)};
  };
  EXPECT_EQ(Ask<ResVerifyReceiptResult>(hand("a", "pomoro.coin.320")).userStatus->coin, 3320);
  EXPECT_EQ(Refused<ResVerifyReceiptResult>(hand("a", "pomoro.coin.320")), AlreadyPurchasedErrorCode);
  // Requests are sent for the player in id, so changing it makes another one ask. The order is
  // known there too: it counts for all players, not for each.
  auto buyer = std::exchange(id, server.players.Create().id);    // the same device, another player
  server.players.Find(id)->Get<Server::Account>() = {.uuid = "secret", .isActive = true};
  EXPECT_EQ(Refused<ResVerifyReceiptResult>(hand("a", "pomoro.coin.320")), AlreadyPurchasedErrorCode);
  id = buyer;
  EXPECT_EQ(Refused<ResVerifyReceiptResult>(hand("b", "pomoro.coin.320", 1)), CanceledPurchaseErrorCode);
  EXPECT_EQ(Refused<ResVerifyReceiptResult>(hand("c", "pomoro.coin.320", 0, "forged")), PurchaseIsUnproven);
  // Signed properly, but the product isn't sold.
  EXPECT_EQ(Refused<ResVerifyReceiptResult>(hand("d", "gold")), PurchaseIsUnproven);
  auto store = Ask<ResZenithCoinMain>();
  // The 3,000 she began with aren't counted, for they were free.
  EXPECT_EQ(store.ownCoin->paid, 320);
  EXPECT_TRUE(store.saleBoxList.at(0).canBuy);

  // Seven days' lemonade, that of missed days in one present. So it is when the clock was a year ahead on the day of the
  // purchase, or on one after it.
  using Presents = std::pair<int, int64_t>;     // how many, and how much in all
  // How many presents the delivery has made and what they hold together, told by the start of
  // their message.
  auto lemonade = [&] {
    Presents sum;
    for (auto& present : State<Server::Presents>().box)
      if (present.message.starts_with("レモネード便") && present.presentType == static_cast<int64_t>(RewardType::Item))
        sum = {sum.first + 1, sum.second + present.presentNum};
    return sum;
  };
  auto homeIn = [&](int days) {
    time += days * 86400;
    Ask<ResHome>();
    return lemonade();
  };
  auto canBuy = [&] { return Ask<ResZenithCoinMain>().saleBoxList.at(0).canBuy; };
  auto buy = [&](const char* order) { Ask<ResVerifyReceiptResult>(hand(order, store.saleBoxList[0].productId)); };
  Ask<ResHome>();
  buy("e");
  EXPECT_EQ(lemonade(), Presents(1, 1));
  EXPECT_FALSE(canBuy());
  // Three days missed come as one present of three, after the one on the day of purchase: two
  // presents, four in all.
  EXPECT_EQ(homeIn(3), Presents(2, 4));
  // Only three of the seven are still due, however many days have passed, and a year later there
  // are none.
  EXPECT_EQ(homeIn(30), Presents(3, 7));
  EXPECT_EQ(homeIn(365), Presents(3, 7));
  // Bought while the clock is a year ahead. Set back, the remaining days run from the right date:
  // one at once, four after four days, and the last a day later, which makes seven.
  buy("f");
  EXPECT_EQ(homeIn(-365), Presents(5, 9));
  EXPECT_EQ(homeIn(4), Presents(6, 13));
  EXPECT_FALSE(canBuy());
  EXPECT_EQ(homeIn(1), Presents(7, 14));
  EXPECT_EQ(homeIn(1), Presents(7, 14));
  EXPECT_TRUE(canBuy());
  buy("g");
  // Bought on the right day and visited a year later: the six outstanding come at once, and
  // turning the clock back doesn't bring them again.
  EXPECT_EQ(homeIn(365), Presents(9, 21));
  EXPECT_EQ(homeIn(-365), Presents(9, 21));
  EXPECT_TRUE(canBuy());
  buy("h");
  time += 8 * 86400;                              // and she hasn't been home since
  buy("i");
  // The purchase "h" brings one; buying "i" eight days later first pays its outstanding six and
  // then its own first: three presents and eight pieces more than the 9 and 21 before.
  EXPECT_EQ(lemonade(), Presents(12, 29));
}

// Those that wait in the present box have their place already.
TEST_F(ShopTest, NoMorePagesAreSoldThanTheAlbumHolds) {
  constexpr int64_t page = 30, product = 1103;
  auto most = GetValue(ConfigDefinition::MaxTamselNum);
  Status().coin = 5000;
  // Room for five pages, of which two are waiting in the box. So four more are refused, and three
  // are allowed.
  Status().maxCardNum = most - 5 * ItemMaster::GetByPK(page)->Effect;
  server.players.Find(id)->Get<Server::Presents>() = {
    .box = {{.userPresentId = 1, .presentType = static_cast<int64_t>(RewardType::Item), .presentId = page, .presentNum = 2}},
    .lastId = 1,
    .isWelcomed = true};
  EXPECT_EQ(Refused<ResShopPurchase>(Buy(product, 4)), CannotBuySoMany);
  auto shops = Ask<ResShopPurchase>(Buy(product, 3)).shopList;
  // After that the shelf shows that none can be had.
  for (auto& shown : shops.at(0).tabs.at(0).products)
    if (shown.id == product) EXPECT_EQ(shown.remain, 0);
  // The two from the box still fit and fill the album exactly to its limit.
  EXPECT_EQ(Ask<ResPresentResult>({.userPresentId = {1}}).userPresentIdList.size(), 1u);
  EXPECT_EQ(Status().maxCardNum, most);
}

TEST_F(ShopTest, PrizesAndDressesAreTraded) {
  server.players.Find(id)->Get<Server::Items>().Change(64, 500);
  server.players.Find(id)->Get<Server::Items>().Change(54, 1);
  auto trade = [](int64_t prize, int64_t count) { return ReqPrizeShopResult{.shopPrizeId = prize, .prizeNum = count}; };
  auto shop = Ask<ResPrizeShopMain>({.itemType = 2, .itemId = 64});
  EXPECT_EQ(shop.prizeCategoryList.size(), 3u);
  // Three cost fifteen of the 500 and leave two, so that another three are too many.
  EXPECT_EQ(Ask<ResPrizeShopResult>(trade(1, 3)).prizeCategoryList.at(0).prizeItemList.at(0).supplyCount, 2);
  EXPECT_EQ(Item(64), 485);
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(1, 3)), CannotTradeSoMany);
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(1, 0)), CannotTradeSoMany);
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(777, 1)), PrizeIsGone);
  server.players.Find(id)->Get<Server::Items>().honors.push_back({.honorId = 10005});
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(13, 1)), CannotTradeSoMany);          // a title that she has already
  // Here there would be enough prizes, but not enough to pay with.
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(6, 500)), NotEnough);
  // Such a prize is drawn anew for each piece: two pieces, two results.
  EXPECT_EQ(Ask<ResPrizeShopResult>(trade(11, 2)).randomReward.size(), 2u);
  EXPECT_EQ(Ask<ResRandomRewardMain>({.rewardTableId = 1}).rewardList.size(), 6u);
  server.players.Find(id)->Get<Server::Cards>().Add(106, time);       // that idol, after her special lesson
  for (auto& tab : Ask<ResPrizeShopMain>({.itemType = 2, .itemId = 54}).prizeCategoryList)
    for (auto& prize : tab.prizeItemList)
      if (prize.shopPrizeId == 125) {
        ASSERT_EQ(prize.userItemInfoList.size(), 2u);
        EXPECT_EQ(prize.userItemInfoList[1].itemCount, 1);
      }
  // No room for the card, so it goes to the box; the ticket is spent nevertheless, as the refusal
  // afterwards shows.
  Status().maxCardNum = Cards();
  EXPECT_TRUE(Ask<ResPrizeShopResult>(trade(125, 1)).isPresentBox);
  EXPECT_EQ(State<Server::Presents>().box.back().presentType, 1);
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(125, 1)), NotEnough);

  // The media jack's takes the points of the event.
  auto& jack = server.players.Find(id)->Get<Server::Events>().progress[7];
  auto round = Server::RoundAt(Server::EventOf(OpenEventType::Jack), time);
  // The points are entered for the round that is running now.
  jack.nth = round.nth;
  jack.purse = 700;
  auto points = Ask<ResPrizeShopMain>({.itemType = 8, .itemId = 7});
  EXPECT_EQ(points.userStatus->consumableEventPoint, 700);
  EXPECT_EQ(points.prizeCategoryList.at(0).prizeItemList.at(0).tradeTimeLimit, round.next);
  // Two at 300 each leave 100 of 700, which is too little for another.
  EXPECT_EQ(Ask<ResPrizeShopResult>(trade(201, 2)).consumableEventPoint, 100);
  EXPECT_EQ(Refused<ResPrizeShopResult>(trade(201, 1)), NotEnoughPoints);

  auto dress = [](int64_t entry, int64_t count) { return ReqDressShopResult{.shopDressId = entry, .num = count}; };
  Status().costumeTicket = 200;
  EXPECT_EQ(Ask<ResDressShopResult>(dress(1, 2)).userDressList.at(0).num, 5);
  EXPECT_EQ(Ask<ResDressShopResult>(dress(11, 1)).userDressList.size(), 3u);
  // The dress twice and the set once have cost 54 together.
  EXPECT_EQ(Status().costumeTicket, 146);
  EXPECT_EQ(Refused<ResDressShopResult>(dress(1, 10)), CannotHoldMore);
  EXPECT_EQ(Refused<ResDressShopResult>(dress(1, -1)), CannotTradeSoManyAtOnce);
  EXPECT_EQ(Refused<ResDressShopResult>(dress(11, 9)), NotEnough);
}

TEST_F(ShopTest, OrnamentsAreWornAndSold) {
  auto& items = server.players.Find(id)->Get<Server::Items>();
  // Three are kept, so that the sale of two at the end leaves one.
  items.ornaments.resize(3);
  auto wear = [](int64_t ornament, int64_t slot) {
    return ReqOrnamentUpdate{.updated = std::vector<Ornament::SerializableOrnamentModel>{{2, ornament, slot}}};
  };
  Ask<ResOrnamentUpdate>(wear(1, 0));
  EXPECT_EQ(State<Server::Idols>().list.at(2).ornamentBonusAtk, 2);
  // A request without changes is accepted and does nothing.
  Ask<ResOrnamentUpdate>();
  // The second ornament in the place of the first, in a slot that isn't for it, and one that she
  // doesn't have.
  for (auto [ornament, slot, reason] : {std::tuple(2, 0, OrnamentsShareAPlace), {2, 1, OrnamentDoesNotFit}, {9, 0, OrnamentIsGone}})
    EXPECT_EQ(Refused<ResOrnamentUpdate>(wear(ornament, slot)), reason);
  auto money = Status().money;
  // One named twice and one that isn't there. The whole sale is refused, for the next one still
  // finds the first ornament and pays in full.
  for (auto& wrong : {JoinedNumbers{1, 1}, {1, 9}}) EXPECT_EQ(Refused<ResOrnamentSell>({.targets = wrong}), OrnamentIsGone);
  EXPECT_EQ(Refused<ResOrnamentSell>(), NoOrnamentIsChosen);
  EXPECT_EQ(Ask<ResOrnamentSell>({.targets = {1, 3}}).userStatus->money, money + 1000);
  EXPECT_EQ(State<Server::Items>().ornaments.size(), 1u);
  // The first was being worn; with it the idol loses its bonus.
  EXPECT_EQ(State<Server::Idols>().list.at(2).ornamentBonusAtk, 0);
}

TEST_F(ShopTest, SomeItemsAreSoldSomeUsedSomeNeither) {
  auto use = [](int64_t item, int64_t count) { return ReqUseItem{.itemId = item, .itemNum = count}; };
  auto stamina = Status().charisma, money = Status().money;
  // Fifty for each, also above her usual measure.
  EXPECT_EQ(Ask<ResUseItem>(use(4, 2)).userStatus->charisma, stamina + 100);
  EXPECT_EQ(Ask<ResItemSell>({.itemId = 4, .useNum = 2}).acquisition->userStatus->money, money + 400);
  server.players.Find(id)->Get<Server::Items>().Change(76, 1);
  // With 100 more this would be 10,050.
  Status().charisma = 9'950;
  EXPECT_EQ(Ask<ResUseItem>(use(4, 2)).userStatus->charisma, 9'999);         // nobody holds more
  // She is at the most now, so one more is refused instead of being wasted. Numbers above what she
  // has and below zero are refused as well.
  for (auto [item, count, reason] : {std::tuple(43, 1, ItemHasNoUseHere), {76, 1, LegendLivesAreFull}, {4, 1, CharismaIsFull},
         {4, 99, NotEnoughItems}, {4, -1, NotEnoughItems}})
    EXPECT_EQ(Refused<ResUseItem>(use(item, count)), reason);
  EXPECT_EQ(Refused<ResItemSell>({.itemId = 64, .useNum = 1}), ItemCannotBeSold);
}

// Each gift brings something in return. The last one is for the idol's birthday.
TEST_F(ShopTest, AnIdolsHallTakesFiveGifts) {
  ReqGiftHall hall{.hallId = 7};
  auto& host = *CharacterMaster::GetByPK(7);
  // At least thirty days ahead, so that twenty days before the birthday still lies in the future.
  auto birthday = Server::NextAnniversary(host.BirthMonth, host.Birthday, time + 30 * 86400).time_since_epoch().count();
  auto money = Status().money;
  std::vector<int64_t> said;
  // Gives on one day from gift number from up to to, and then expects the hall to take no more:
  // four on an ordinary day, the fifth on the birthday only.
  auto give = [&](int64_t day, int from, int to) {
    time = Server::StartOfDay(day) + 3600;
    for (int i = from; i < to; ++i) {
      EXPECT_EQ(Ask<ResGiftHallIndex>(hall).giftInfo->current, i);
      auto thanks = Ask<ResGiftHallGift>(hall);
      EXPECT_EQ(thanks.rewards.size(), i < 4 ? 1u : 2u);                          // a secret title at last
      // She doesn't thank with the same words twice in a row.
      EXPECT_TRUE(said.empty() || said.back() != thanks.thanksVoiceId);
      said.push_back(thanks.thanksVoiceId.value());
    }
    EXPECT_FALSE(Ask<ResGiftHallIndex>(hall).giftInfo);
    EXPECT_EQ(Refused<ResGiftHallGift>(hall), EnoughGifts);
  };
  give(birthday - 20, 0, 4);
  give(birthday, 4, 5);
  EXPECT_EQ(std::ranges::count(said, said[0]), 1);                  // she is surprised only once
  EXPECT_EQ(Refused<ResGiftHallIndex>({.hallId = 99}), GiftHallIsClosed);
  EXPECT_EQ(Status().money, money - 5 * 2000);
  EXPECT_EQ(Ask<ResGiftHallIndex>({.hallId = 8}).giftInfo->current, 0);      // another idol's
  // The next birthday, a year later: the gifts begin anew and all five can be given at once, as
  // the four usual ones were not given before.
  time = Server::StartOfDay(Server::NextAnniversary(host.BirthMonth, host.Birthday, time + 86400).time_since_epoch().count()) + 3600;
  for (int i = 0; i < 5; ++i) EXPECT_EQ(Ask<ResGiftHallGift>(hall).rewards.size(), 1u);          // she has the title
}

TEST_F(ShopTest, TheMissionOfGiftsLeadsWhereOneIsTaken) {
  constexpr int64_t giver = 5'003;
  auto way = [this] {
    for (auto& tab : Ask<ResMissionMain>().missionList)
      for (auto& mission : tab.userMissionList)
        if (mission.userMissionId == giver) return mission.sceneName;
    return std::string();
  };
  // When the first idol has had her four gifts, the link must lead to the second, whose hall still
  // takes some.
  for (uint64_t hall : {1, 2}) {
    // The link carries its parameters as escaped JSON, so the backslashes belong to the text. In
    // the pattern the doubled brace stands for a single one.
    EXPECT_TRUE(way().contains(fmt::format(R"(\"HallId\":{}}})", hall))) << way();
    for (int i = 0; i < 4; ++i) Ask<ResGiftHallGift>({.hallId = hall});
  }
}

// Each month one of these costs half.
TEST_F(ShopTest, ASetOfDressesCostsLessThanItsParts) {
  auto& offers = ShopDressMaster::Load();
  // The lowest price at which a dress is sold singly at that time. One that can't be had singly
  // counts as the largest number, so a set with it is cheaper in any case.
  auto priceOf = [&](int32_t dress, int32_t at) {
    int64_t least = std::numeric_limits<int32_t>::max();
    for (auto& one : offers)
      if (!one.IsSet() && one.DetailId == dress && one.StartTime <= at && at <= one.EndTime) least = std::min<int64_t>(least, one.Price);
    return least;
  };
  // Prices fall only when an offer begins, so the beginnings of all offers are the moments to try.
  for (auto& month : offers)
    for (auto& set : offers) {
      if (!set.IsSet()) continue;
      int64_t parts = 0;
      for (auto* part : ShopDressDetailMaster::AllBy<&ShopDressDetailMaster::DetailId>(set.DetailId))
        parts += priceOf(part->DressId, month.StartTime) * part->Num;
      EXPECT_LT(set.Price, parts) << set.Name << ", " << month.Name;
    }
}

// The twins come from time to time: whoever has their card can sing with them, but they live elsewhere.
TEST_F(ShopTest, GuestsComeToEverybody) {
  constexpr int32_t twins = 48, goldTicket = 149;
  EXPECT_FALSE(State<Server::Idols>().list.contains(twins));       // as of players who began before them
  // They are listed all the same, with no card of theirs so far; at() would throw if they were
  // missing.
  EXPECT_EQ(Ask<ResCharacter>().list.at(twins).acquiredCardKinds, 0);
  server.players.Find(id)->Get<Server::Items>().Change(53, 1);
  // Buys their card with the one ticket.
  Ask<ResPrizeShopResult>({.shopPrizeId = goldTicket, .prizeNum = 1});
  EXPECT_EQ(Ask<ResCharacter>().list.at(twins).acquiredCardKinds, 1);
  EXPECT_TRUE(Ask<ResCharacter>().list.at(twins).isLock);           // no level of their own: behind all others
  EXPECT_EQ(Refused<ResGiftHallIndex>({.hallId = twins}), GiftHallIsClosed);
  // They have no birthday audition either, asked for on a day in June 2026.
  EXPECT_FALSE(Server::BirthdayPartyOf(*CharacterMaster::GetByPK(twins), Server::StartOfDay(20'610) + 1));       // 2026-06-06
}

// Whatever the answers name is in the world.
TEST_F(ShopTest, EveryPictureIsPainted) {
  auto names = World::PictureNames("world");
  std::set<std::string> painted(names.begin(), names.end());
  std::string answers;
  auto add = [&](const auto& answer) { answers += Engine::Json::Stringify(answer); };
  // In the evening, when the third shop is open and its pictures are named as well.
  time += 8 * 3600;
  add(Ask<ResGachaTop>());
  add(Ask<ResShopMain>());
  add(Ask<ResZenithCoinMain>());
  add(Ask<ResChallenge>({.campaign = 1}));
  for (uint64_t idol = 1; idol <= 12; ++idol) add(Ask<ResGiftHallIndex>({.hallId = idol}));
  for (int item : {53, 54, 64, 65}) add(Ask<ResPrizeShopMain>({.itemType = 2, .itemId = item}));
  // The page names its pictures by address in single quotes. Cut down to the bare name in double
  // quotes, they are found by the same pattern as the others.
  answers += std::regex_replace(OpenPage("webview/comic/backnumber"), std::regex("'[^']*/share/([^']*)'"), "\"$1\"");
  // Anything in double quotes that ends as a picture does, with or without the mark of an
  // enciphered file; the name is the first group.
  std::regex picture(R"re("([^"]+\.(png|jpg)[.enc]*)")re");
  int count = 0;
  for (std::sregex_iterator found(answers.begin(), answers.end(), picture), end; found != end; ++found, ++count) {
    namespace Crypt = Orrery::Crypt::Manager;
    // An answer may give the enciphered name, the list has the plain ones. So each is turned back
    // before it is looked up.
    auto name = (*found)[1].str();
    EXPECT_TRUE(painted.contains(Crypt::ConvertFileName(name, Crypt::IdentifyEncVersion(name), Orrery::Crypt::EncVersion::NoEnc))) << name;
  }
  // Without this the test would pass if the pattern found nothing.
  EXPECT_GT(count, 50);
}
