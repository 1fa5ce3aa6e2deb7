// What is done to owned cards at the server: trained, moved, sold, placed in units.
#include "tests/support/AtServer.h"
#include "net/messages/Account.h"
#include "net/messages/BadgeIconType.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Home.h"
#include "net/messages/Lesson.h"
#include "net/messages/Medley.h"
#include "net/messages/Mission.h"
#include "net/messages/UnitEdit.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "engine/files/Files.h"
#include "server/ContentBuilder.h"
#include "server/Presents.h"
#include "units/UnitPriceMaster.h"

using namespace NetworkModel;

// Sends lesson, room, unit, title, tutorial and library requests to a test server, and compares
// each answer, the stored state or the reason of a refusal with worked numbers. The constructor
// first provides small master tables, then gives one player five cards, nine of each stock card,
// items, money and a first unit. Ask takes requests that succeed and Refused those that must fail,
// while State and StockLeft show what the server kept. Requests within a test build on each other:
// each sees the levels, stock and coins that the earlier ones left, so moving or adding one
// changes the numbers after it.
struct TrainingTest : AtServer {
  TrainingTest() {
    auto cards = CardMaster::Load();
    std::vector<CardMaster> all(cards.begin(), cards.end());
    // The lesson checks tell these four stock cards apart by their role, so each number must keep
    // the same role here and in the CardStockMaster rows below.
    for (auto [id, role] : {std::pair(105, CardRole::SparkleJoker), {106, CardRole::SpecialLessonJoker}, {107, CardRole::GroupLessonJoker},
           {108, CardRole::StarLessonPartner}}) {
      all.push_back(Stock(id));
      all.back().Role = static_cast<int>(role);
    }
    CardMaster::Provide(all);
    // This is the sole evolution rule: 101 with another 101 becomes 102. That is why 103 fails as
    // a partner, and why a card that is already 102 cannot evolve again.
    EvolutionMaster::Provide({{.EvolutionId = 1, .BaseCardId = 101, .MaterialCardId = 101, .EvolutionCardId = 102}});
    // Required is the number that one use takes: a single 106 is refused and two are accepted. Exp
    // is what each copy gives, so three of 107 make 3000 points.
    CardStockMaster::Provide({{.Role = 1, .CardId = 105, .Target = 3, .Required = 1, .Exp = 300},
      {.Role = 2, .CardId = 106, .Target = 5, .Required = 2}, {.Role = 3, .CardId = 107, .Required = 1, .Exp = 1000},
      {.Role = 4, .CardId = 108, .Target = 5, .CharacterRestriction = 12, .Required = 1}});
    // Gauges 1 to 3 each have one row, but gauge 4 has two, and both are charged together: 5000
    // money and one of item 92.
    CardPotentialResourceMaster::Provide({{.GaugeId = 1, .ResourceType = 2, .ResourceId = 6, .ResourceNum = 1},
      {.GaugeId = 2, .ResourceType = 2, .ResourceId = 6, .ResourceNum = 1},
      {.GaugeId = 3, .ResourceType = 2, .ResourceId = 6, .ResourceNum = 1}, {.GaugeId = 4, .ResourceType = 3, .ResourceNum = 5000},
      {.GaugeId = 4, .ResourceType = 2, .ResourceId = 92, .ResourceNum = 1}});
    CardSkillMaster::Provide({{.CardId = 101, .Type = 1, .SkillId = 31}, {.CardId = 101, .Type = 1, .SkillId = 32}});
    std::vector<SkillLeaderMaster> skills(2);
    skills[0].LeaderSkillId = 31;
    skills[1].LeaderSkillId = 32;
    SkillLeaderMaster::Provide(skills);
    // Effect is the points that one item gives, three for both. Items 6 and 7 differ in
    // EffectType, and so they fit different gauges; item 92 has no effect and serves as a price.
    ItemMaster::Provide({{.ItemId = 6, .ItemName = "クッキー", .ItemCategory = 2, .EffectType = 1, .Effect = 3},
      {.ItemId = 7, .ItemName = "あめ", .ItemCategory = 2, .EffectType = 4, .Effect = 3}, {.ItemId = 92, .ItemName = "券"}});
    HonorMaster::Provide({{.HonorId = 1}, {.HonorId = 2}, {.HonorId = 3}});
    SystemConfigMaster::Provide({{.Type = 5, .Id = 18, .Value = "100"}});
    // Bought as the second unit, a unit costs 50, which takes the player from 500 coins to 450.
    UnitPriceMaster::Provide({{.UnitCount = 2, .Price = 50}});

    auto& me = *server.players.Find(id);
    auto& owned = me.Get<Server::Cards>();
    // The numbers follow the order of adding: 1, 2 and 5 are copies of card 101, while 3 and 4 are
    // copies of card 103. The tests rely on these numbers throughout.
    for (int card : {101, 101, 103, 103, 101}) owned.Add(card, now);         // 1 to 5
    // The order matters, because StockLeft finds a stock card by its place: 105 is at 0 and 108 at
    // 3.
    for (int stock : {105, 106, 107, 108}) owned.stock.emplace_back(stock, 9);
    // Free coins are part of the coins and not an addition to them: a room for 300 takes 500 to
    // 200 and 450 to 150.
    me.Get<UserStatus>().coin = 500, me.Get<UserStatus>().freeCoin = 450, me.Get<UserStatus>().money = 6000;
    me.Get<Server::Items>().Change(6, 100);
    me.Get<Server::Items>().Change(7, 100);
    me.Get<Server::Items>().Change(92, 1);
    auto& unit = me.Get<Server::Units>().units.emplace_back();
    unit.userUnitId = 1;
    // Seven sets the three lowest bits, so unit 1 starts with every role that the tests hand on to
    // unit 2.
    unit.unitFlg = 7;
  }
  using Counts = Engine::OrderedMap<int64_t, int64_t>;           // counts, by card
  static ReqLesson Lesson(int64_t card, const Counts& stock) {
    return {.baseUserCardId = card, .useUserStockCardInfo = UserStockCardRequestParameter(stock)};
  }
  static ReqLessonPotential Feed(int64_t card, std::vector<PotentialGaugeConsumeInfoBase> used) {
    return {.userCardId = card, .consumeInfo = PotentialGaugeRequestParameter{std::move(used)}};
  }
  // The index in the list is the position in the unit, so place 0 stays unused and 1 to 9 count. A
  // zero leaves a position empty, and resizing fills up short lists with zeros.
  static ReqUnitEditResult Unit(std::vector<int64_t> cards, int flags, int64_t unit = 1) {
    cards.resize(10);
    return {.userUnitId = unit, .unitName = "花と月", .unitFlg = flags, .position = std::move(cards)};
  }
  int64_t StockLeft(int64_t card) { return Server::Cards(State<Server::Cards>()).stock[card - 105].num; }
};

TEST_F(TrainingTest, LessonsUseUpWhatTheyAreGiven) {
  // Ten levels a book, up to level 80.
  EXPECT_EQ(Ask<ResLessonLevel>(Lesson(1, {{107, 3}})).userCard->level, 31);
  EXPECT_EQ(StockLeft(107), 6);
  // Six are left of nine, so seven are too many. The refusals that follow must take nothing
  // either, since all six are still needed for the last lesson.
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(1, {{107, 7}})), NotEnough);
  // A negative count has to be refused as such: subtracted from the stock, it would add cards.
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(1, {{107, -1}})), CardIsNoMaterial);
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(1, {{105, 1}})), CardIsNoMaterial);
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(1, {})), LessonNeedsCards);
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(77, {{107, 1}})), PupilIsMissing);
  // Nine books in all would make 9000 points, but level 80 is reached at 7900 (79 levels of 100
  // points above the first), and the rest is lost.
  EXPECT_EQ(Ask<ResLessonLevel>(Lesson(1, {{107, 6}})).userCard->exp, 7900);
  // No book is left by now, yet the answer is LevelIsFull, so the level is checked before the
  // stock.
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(1, {{107, 1}})), LevelIsFull);

  // Sparkle opens ten more levels, once.
  EXPECT_EQ(Ask<ResLessonSparkle>(Lesson(1, {{105, 2}})).userCard->sparkleExpList, (std::vector<int64_t>{0, 0, 500, 0}));
  EXPECT_EQ(Refused<ResLessonSparkle>(Lesson(1, {{105, 1}})), SparkleIsFull);
  EXPECT_EQ(StockLeft(105), 7);

  // Partners: another copy, which leaves its units, or the letters.
  auto with = [](int64_t card, int64_t partner) {
    return ReqLessonEvolution{.baseUserCardId = card, .useUserCardId = std::vector{partner}};
  };
  auto withLetters = [](int64_t count) {
    return ReqLessonEvolution{.baseUserCardId = 2, .useUserStockCardInfo = UserStockCardRequestParameter(Counts{{106, count}})};
  };
  // Card 5 goes into a unit and into a medley team before it is used up, so that the evolution has
  // something to clear in both.
  Ask<ResUnitEditResult>(Unit({0, 5, 2}, 0));
  ReqMedleyUnitEdit medley{.atkPositions = {0, 1, 5}, .tensionPositions = {0}, .skillPositions = {0}};
  for (auto team : {&medley.atkPositions, &medley.tensionPositions, &medley.skillPositions}) team->resize(13);
  Ask<ResMedleyUnitEdit>(medley);
  // Card 1 cannot be its own partner, and card 3 is a 103, which the evolution rule does not
  // accept.
  for (int64_t partner : {1, 3}) EXPECT_EQ(Refused<ResLessonEvolution>(with(1, partner)), PartnerIsMissing);
  server.players.Find(id)->Get<Server::Cards>().Find(5)->isLocked = true;
  EXPECT_EQ(Refused<ResLessonEvolution>(with(1, 5)), PartnerIsLocked);
  server.players.Find(id)->Get<Server::Cards>().Find(5)->isLocked = false;
  auto evolved = Ask<ResLessonEvolution>(with(1, 5));
  auto units = State<Server::Units>();
  // Position 1 is left empty and card 2 stays in position 2: the others do not move up when a
  // partner disappears.
  EXPECT_EQ(units.units[0].GetCardFromPosition(1, 1), nullptr);
  EXPECT_EQ(units.units[0].GetCardFromPosition(1, 2)->userCardId, 2);
  // The attack team held cards 1 and 5. Card 1 keeps its number and its place through the
  // evolution, so one active card remains.
  EXPECT_EQ(std::ranges::distance(units.medley->at(0).teamList.at(1).ActiveList()), 1);
  EXPECT_EQ(evolved.userCard->userCardId, 1);
  EXPECT_EQ(evolved.userCard->cardId, 102);
  EXPECT_TRUE(evolved.acquisition->acquiredCardList.contains(102));
  EXPECT_FALSE(State<Server::Cards>().Find(5));
  EXPECT_EQ(std::ranges::count(State<Server::Units>().units[0].unitCardList, 5, &UnitCardNetworkModel::userCardId), 0);
  EXPECT_EQ(Refused<ResLessonEvolution>(with(1, 2)), CardCannotEvolve);
  EXPECT_EQ(Refused<ResLessonEvolution>(withLetters(1)), CardIsNoMaterial);
  EXPECT_EQ(Ask<ResLessonEvolution>(withLetters(2)).userCard->cardId, 102);
  EXPECT_EQ(StockLeft(106), 7);

  // Either picture may be shown, by those that have two.
  EXPECT_EQ(Ask<ResCardSurface>({.userCardId = 1}).userCard->surfaceCardId, 101);
  EXPECT_EQ(Ask<ResCardSurface>({.userCardId = 1}).userCard->surfaceCardId, 102);
  EXPECT_EQ(Refused<ResCardSurface>({.userCardId = 3}), CardHasOneSurface);
}

TEST_F(TrainingTest, PotentialBelongsToTheGroup) {
  auto skill = [&](int64_t card, int number) { return ReqCardSkill{.userCardId = card, .skillId = number}; };
  EXPECT_EQ(Refused<ResCardSkill>(skill(1, 32)), SkillIsLocked);
  auto fed = Ask<ResLessonPotential>(Feed(1, {{1, 6, {}, 4}, {2, 7, {}, 2}}));
  ASSERT_EQ(fed.userCardPotential.at(0).potentialList.size(), 2);
  EXPECT_EQ(fed.userCardPotential[0].cardGroupId, 70);
  EXPECT_EQ(fed.userCardPotential[0].potentialList[0].potential, 10);        // 12 points, of which it takes 10
  EXPECT_EQ(fed.userCardPotential[0].potentialList[1].potential, 6);
  // All four items are gone, though the gauge had room for ten of their twelve points: what is too
  // much is not given back.
  EXPECT_EQ(fed.userItemList.at(0).itemNum, 96);
  // The full gauge comes second on purpose, after an entry that would be accepted alone. One bad
  // entry refuses the whole request.
  EXPECT_EQ(Refused<ResLessonPotential>(Feed(1, {{2, 7, {}, 1}, {1, 6, {}, 1}})), PotentialIsFull);
  // Item 92 is no food at all, and item 6 is refused for gauge 2, which takes item 7.
  for (int item : {92, 6}) EXPECT_EQ(Refused<ResLessonPotential>(Feed(1, {{2, item, {}, 1}})), ItemIsNoMaterial);
  EXPECT_EQ(Refused<ResLessonPotential>(Feed(3, {{2, 6, {}, 1}})), PotentialIsUnknown);
  EXPECT_EQ(Refused<ResLessonPotential>(Feed(1, {{2, 7, {}, 99}})), NotEnough);
  // Card 5 was never fed itself. It is another copy of 101 and shares the potential that card 1
  // gained, and the skill is reported for the card kind.
  EXPECT_EQ(Ask<ResCardSkill>(skill(5, 32)).acquiredCardList.at(101).leaderSkillId, 32);
  EXPECT_EQ(Refused<ResCardSkill>(skill(5, 33)), SkillIsLocked);

  // The star comes last of all.
  auto star = Feed(1, {{4, {}, 108, 1}});
  EXPECT_EQ(Refused<ResLessonPotential>(star), StarLessonIsLocked);
  Ask<ResLessonPotential>(Feed(1, {{2, 7, {}, 9}, {3, 6, {}, 9}}));
  // The level and the sparkle are set directly in the server's card, which saves many lessons. At
  // 100 points a level, 9900 is level 100.
  auto& card = *server.players.Find(id)->Get<Server::Cards>().Find(1);
  card.exp = 9900;
  card.sparkleExpList = {500, 0, 500, 0};
  auto shone = Ask<ResLessonPotential>(star);
  // The two prices of gauge 4 are visible here: 6000 less 5000 money, and the one item 92 that
  // there was.
  EXPECT_EQ(shone.userStatus->money, 1000);
  EXPECT_EQ(shone.userItemList.at(0).itemNum, 0);
  EXPECT_EQ(StockLeft(108), 8);
}

TEST_F(TrainingTest, RoomsAreBoughtFilledAndEmptied) {
  auto move = [](int64_t from, int64_t to, std::vector<int64_t> cards) {
    return ReqDormitoryMove{.from = from, .to = to, .userCardId = std::move(cards)};
  };
  // Room 0 is there from the start, and it is where cards are before they move. Room 1 has to be
  // bought first.
  EXPECT_EQ(Ask<ResDormitoryList>().dormitoryInfoList.at(0).userDormitoryId, 0);
  EXPECT_EQ(Refused<ResDormitoryMove>(move(0, 1, {3})), DormitoryIsLocked);
  auto bought = Ask<ResDormitoryAdd>();
  EXPECT_EQ(bought.userStatus->coin, 200);
  EXPECT_EQ(bought.userStatus->freeCoin, 150);
  // The first room cost 300, and the 200 coins left do not pay for another.
  EXPECT_EQ(Refused<ResDormitoryAdd>(), NotEnough);
  auto extended = Ask<ResDormitoryExtend>({.userDormitoryId = 1});
  EXPECT_EQ(extended.maxNum, 100);
  EXPECT_EQ(extended.price, 0);
  EXPECT_EQ(Refused<ResDormitoryExtend>({.userDormitoryId = 1}), DormitoryIsLargest);
  Ask<ResDormitoryRename>({.userDormitoryId = 1, .name = "ねこの間"});

  Ask<ResUnitEditResult>(Unit({0, 1}, 0));
  // Card 1 stands in the unit, so card 3 may not go either. The next move takes 3 from room 0,
  // which needs it to be there still.
  EXPECT_EQ(Refused<ResDormitoryMove>(move(0, 1, {3, 1})), CardIsInUnit);
  // Cards in other rooms do not count for cardNum: five less two are three.
  EXPECT_EQ(Ask<ResDormitoryMove>(move(0, 1, {3, 5})).userStatus->cardNum, 3);
  auto inside = Ask<ResDormitoryMain>({.userDormitoryId = 1});
  EXPECT_EQ(inside.name, "ねこの間");
  EXPECT_EQ(inside.dormitoryCardList.size(), 2);
  // New numbers must take account of the cards in all rooms. Counting room 0 alone would give out
  // a number that is already in use.
  EXPECT_EQ(State<Server::Cards>().Add(103, now).userCardId, 6);             // 5 still lives here

  // Who lives there can be sold, but not trained.
  EXPECT_EQ(Refused<ResLessonLevel>(Lesson(5, {{107, 1}})), PupilIsMissing);
  // Card 1 is in a unit, and this stops the sale of card 5 too, which is locked and sold further
  // down.
  EXPECT_EQ(Refused<ResCardSell>({.useUserCardId = std::vector<int64_t>{5, 1}}), CardIsStillNeeded);
  using Locks = std::vector<std::pair<int64_t, bool>>;
  EXPECT_TRUE(Ask<ResCardLock>({.json = CardLockStateRequestData(Locks{{5, true}})}).userCardList.at(0).isLocked);
  EXPECT_EQ(Refused<ResCardSell>({.useUserCardId = std::vector<int64_t>{5}}), CardIsStillNeeded);
  Ask<ResCardLock>({.json = CardLockStateRequestData(Locks{{5, false}})});
  EXPECT_EQ(Ask<ResCardSell>({.useUserCardId = std::vector<int64_t>{5}}).acquisition->userStatus->money, 6500);
  EXPECT_EQ(Refused<ResCardSell>({.useUserCardId = std::vector<int64_t>{5}}), CardIsGone);
  EXPECT_EQ(Ask<ResDormitoryMove>(move(1, 0, {3})).userCardList.at(0).userCardId, 3);
  // Stock cards are sold by count: two for 500 each lift the money from 6500 to 7500.
  EXPECT_EQ(
    Ask<ResCardSell>({.useUserStockCardInfo = UserStockCardRequestParameter(Counts{{105, 2}})}).acquisition->userStatus->money, 7500);
  EXPECT_EQ(StockLeft(105), 7);
}

TEST_F(TrainingTest, UnitsHaveEachRoleOnce) {
  auto added = Ask<ResAddUnit>();
  EXPECT_EQ(added.userUnit->userUnitId, 2);
  EXPECT_EQ(added.userStatus->coin, 450);
  EXPECT_EQ(added.userUnit->unitCardList.size(), 9);
  // Flag 2 hands one role to unit 2, and the main role stays with unit 1, because a role moves
  // only when its own flag is sent.
  auto edited = Ask<ResUnitEditResult>(Unit({0, 3, 0, 1}, 2, 2));
  EXPECT_EQ(edited.mainUnitId, 1);
  EXPECT_EQ(edited.appealUnitId, 2);
  EXPECT_EQ(edited.userUnit->GetCardFromPosition(1, 3)->userCardId, 1);
  EXPECT_EQ(Refused<ResUnitEditResult>(Unit({0, 3, 3}, 0)), UnitHasCardTwice);
  EXPECT_EQ(Refused<ResUnitEditResult>(Unit({0, 99}, 0)), UnitHasUnknownCard);
  EXPECT_EQ(Refused<ResUnitEditResult>(Unit({0, 3}, 0, 5)), UnitIsUnknown);
  // Making unit 2 the main one must also take the mark from unit 1, or two units would go into
  // battle.
  Ask<ResMainUnitChange>({.userUnitId = 2});
  EXPECT_TRUE(State<Server::Units>().units[1].IsBattle());
  EXPECT_FALSE(State<Server::Units>().units[0].IsBattle());

  auto dressed = [](std::vector<int64_t> who, std::vector<int64_t> dresses, int firstTwin) {
    return ReqUnitDress{.userUnitId = 2, .characterIds = std::move(who), .dressIds = std::move(dresses), .firstTwinPosition = firstTwin};
  };
  // Index 0 is unused here too, so three idols are sent. Character 48 stands at 1 and 3, and the
  // first twin is said to be at 3: position 3 gets sub number 0 and position 1 gets 1.
  auto line = Ask<ResUnitDress>(dressed({0, 48, 12, 48}, {0, 0, 0, 0}, 3)).characterDressList;
  ASSERT_EQ(line.size(), 3);
  EXPECT_EQ(line[0].characterSubId, 1);
  EXPECT_EQ(line[2].characterSubId, 0);
  EXPECT_EQ(Refused<ResUnitDress>(dressed({0, 12}, {0, 7}, 0)), NotEnoughDresses);

  auto medley = [](std::vector<int64_t> first, std::vector<int64_t> second) {
    first.resize(13);
    second.resize(13);
    return ReqMedleyUnitEdit{.atkPositions = first, .tensionPositions = second, .skillPositions = std::vector<int64_t>(13)};
  };
  EXPECT_TRUE(Ask<ResMedleyUnit>({.userId = id}).userMedleyUnitList.empty());
  // Card 1 is once in each of two teams. The teams of a medley are checked together, not one by
  // one.
  EXPECT_EQ(Refused<ResMedleyUnitEdit>(medley({0, 1}, {0, 1})), UnitHasCardTwice);
  Ask<ResMedleyUnitEdit>(medley({0, 1}, {0, 0, 0, 0, 4}));
  auto seen = Ask<ResMedleyUnit>({.userId = id}).userMedleyUnitList.at(0);
  // Teams are numbered from 1, so the tension team is 2. Its rows hold three cards, which makes
  // position 4 the first of the second row.
  EXPECT_EQ(seen.teamList.at(2).GetCardFromPosition(2, 1)->userCard->cardId, 103);
}

TEST_F(TrainingTest, TwoTitlesAreWorn) {
  for (int honor : {1, 2, 3}) server.players.Find(id)->Get<Server::Items>().honors.push_back({.honorId = honor});
  auto wear = [](int honor, HonorSlotType slot) { return ReqHonorSet{.honorId = honor, .honorSlotType = static_cast<int>(slot)}; };
  auto isMarked = [&] { return Ask<ResHome>().badgeIdAmountMap.contains(static_cast<int32_t>(BadgeIconType::PlayerInfo)); };
  EXPECT_TRUE(isMarked());
  // Reading the list is what clears the mark: this first answer still says new, and after it the
  // badge is gone from the home page.
  EXPECT_TRUE(Ask<ResHonorMain>().userHonorList.at(0).isNew);
  EXPECT_FALSE(isMarked());
  EXPECT_EQ(Refused<ResHonorSet>(wear(9, HonorSlotType::Main)), HonorIsNotOwned);
  struct Step {
    int honor;
    HonorSlotType slot;
    std::vector<int64_t> worn;
  };
  // A title for the second slot takes the first while that is empty, so 1 comes first and 2 after
  // it. Choosing 2 as main then swaps the two, and 3, which was not worn, replaces 2.
  for (auto& step : {Step{1, HonorSlotType::Sub, {1}}, {2, HonorSlotType::Sub, {1, 2}}, {2, HonorSlotType::Main, {2, 1}},
         {3, HonorSlotType::Main, {3, 1}}}) {
    Ask<ResHonorSet>(wear(step.honor, step.slot));
    EXPECT_EQ(Ask<ResHonorMain>().setHonorIdList, step.worn);
  }
  EXPECT_FALSE(Ask<ResHonorMain>().userHonorList.at(0).isNew);
}

TEST_F(TrainingTest, NewCardsAreLockedFromTheChosenRarityOn) {
  auto isLocked = [&](int64_t card) {
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    Acquisition gains;
    Server::Give(call, RewardType::Card, card, 1, gains);
    // The answer and the stored card must agree on the lock, or the client would show something
    // else until it loads its cards again.
    return gains.userCardList.at(0).isLocked && State<Server::Cards>().owned.back().isLocked;
  };
  constexpr int64_t gold = 103, platinum = 102;
  EXPECT_TRUE(isLocked(gold));                   // nothing was chosen yet
  // The border 8 lies above the rarity of card 103, but not above that of card 102.
  Ask<ResOptionResult>({.json = R"({"Version":5,"Game":{"AutoLockBorder":8}})"});
  EXPECT_FALSE(isLocked(gold));
  EXPECT_TRUE(isLocked(platinum));
}

TEST_F(TrainingTest, TheFirstDrawBecomesTheFirstUnit) {
  EXPECT_EQ(Refused<ResTutorialGacha>(), FirstDrawIsOver);
  server.players.Find(id)->Get<Server::Account>().tutorialStep = 50;
  // The right step is not enough: without drawn cards there is nothing to keep, and the request is
  // refused as if it were over.
  EXPECT_EQ(Refused<ResTutorialGacha>(), FirstDrawIsOver);                              // nothing was drawn
  server.players.Find(id)->Get<Server::TutorialDraw>().cards = {103, 102};
  auto kept = Ask<ResTutorialGacha>();
  EXPECT_EQ(kept.acquisition->userCardList.size(), 2);
  EXPECT_EQ(kept.userUnit->unitCardList.size(), 2);                          // of two idols
  // The fixture already had a unit. The drawn cards do not add a second one beside it.
  EXPECT_EQ(State<Server::Units>().units.size(), 1);
  EXPECT_EQ(Refused<ResTutorialGacha>(), FirstDrawIsOver);
}

TEST_F(TrainingTest, EachRequestEndsItsOwnStepOfTheTutorial) {
  // The return type is written out so that the lambda gives a reference. With plain auto deduction
  // it would return a copy, and setting the step would not reach the server.
  auto account = [&]() -> Server::Account& { return server.players.Find(id)->Get<Server::Account>(); };
  account().tutorialStep = 10;
  Ask<ResTutorialDownload>();
  EXPECT_EQ(account().tutorialStep, 20);
  Ask<ResTutorialPlayerName>({.content = "あなた"});
  EXPECT_EQ(account().tutorialStep, 30);
  Ask<ResTutorialDownload>();                                                // sent twice, it ends no other step
  EXPECT_EQ(account().tutorialStep, 30);
  for (int i = 0; i < 2; ++i) Ask<ResTutorialSkip>();                        // nobody skips the rest of the files
  EXPECT_EQ(account().tutorialStep, 100);
  Ask<ResTutorialDownload>();
  EXPECT_EQ(account().tutorialStep, 0);
  // The same download ended the tutorial at step 100 for the earlier account, but takes this one
  // to 110, where one more request has to end it.
  account() = {.uuid = "secret", .isActive = true, .tutorialStep = 100};
  Ask<ResTutorialDownload>();
  EXPECT_EQ(account().tutorialStep, 110);
  Ask<ResTutorialEnd>();
  EXPECT_EQ(account().tutorialStep, 0);
  Ask<ResTutorialSkip>();
  auto presents = State<Server::Presents>();
  // The account was replaced but the presents were not, so whatever both runs and the last skip
  // gave is in this sum.
  EXPECT_EQ(presents.box.size() + presents.waiting.size(), 10);              // her first idols, once
}

TEST_F(TrainingTest, IdolsAreMetWithTheirFirstCard) {
  auto& me = *server.players.Find(id);
  // Being in the list does not make an idol met: the library still counts none of them.
  for (int idol : {12, 13}) me.Get<Server::Idols>().list[idol].characterId = idol;
  EXPECT_EQ(Ask<ResLibraryMain>().userLibraryNum, 0);
  Acquisition gains;
  Server::Request request;
  Server::Call call(server, request, &me);
  // The same card is given twice: two owned cards, but one new kind for the idol.
  for (int i = 0; i < 2; ++i) Server::Give(call, RewardType::Card, 102, 1, gains);
  EXPECT_EQ(gains.characters.at(12).acquiredCardKinds, 2);       // with the one that she had
  EXPECT_EQ(gains.userCardList.size(), 2);
  Server::Pay(call, RewardType::Card, 105, 9);                  // used up, but not forgotten
  EXPECT_TRUE(me.Get<Server::Cards>().acquired.contains(105));
  auto met = Ask<ResLibraryMain>();
  EXPECT_EQ(met.libraryCharacterList.at(0).characterId, 12);
  EXPECT_EQ(met.totalLibraryNum, 2);

  me.Get<UserStatus>().profileCardId = 103;
  // The idol of the profile card receives the player: card 103 belongs to 13, and so her number is
  // in the file name.
  EXPECT_EQ(Ask<ResIdolTop>().characterImage, "adv_chara_013_04-guide.png");
  EXPECT_EQ(Ask<ResHome>().backgroundInfo->charaInfo->cardId, 103);
  auto kinds = Ask<ResCharacter>().list.at(12).cardKinds;
  auto cards = CardMaster::Load();
  // The last argument is the idol. This card belongs to 12 and would raise her number of kinds if
  // it were counted; the next one belongs to nobody.
  cards.push_back(MakeCard(CardMaster::ZeroProfileCardID, 346, 5, 1, 12));
  cards.push_back(MakeCard(110, 110, 5, 1, 0));
  CardMaster::Provide(cards);
  EXPECT_EQ(Ask<ResCharacter>().list.at(12).cardKinds, kinds);      // nobody can have that one
  me.Get<UserStatus>().profileCardId = 110;      // a thing receives nobody
  EXPECT_EQ(Ask<ResIdolTop>().characterImage, "adv_chara_012_04-guide.png");
  EXPECT_EQ(Ask<ResHome>().backgroundInfo->charaInfo->cardId, CardMaster::ZeroProfileCardID);

  // The large picture lies where the answer says.
  char name[] = "/tmp/pomoro-world-XXXXXX";
  auto world = std::string(mkdtemp(name)) + "/";
  Server::ContentBuilder(world).AddImage("card_l_00103.jpg", Engine::AsBytes("picture"));
  auto path = Ask<ResImage>({.cardId = 103}).imgPath;
  ASSERT_TRUE(path.starts_with("http://local/content/"));
  // The prefix checked above has 21 characters, 7 for the scheme, 5 for the host and 9 for the
  // folder. What remains is the path by which the content is read.
  EXPECT_TRUE(Server::Content(world).Read(path.substr(21)));
  Engine::Files::DeleteDirectory(world);
  EXPECT_EQ(Refused<ResImage>({.cardId = 999}), CardIsUnknown);
}
