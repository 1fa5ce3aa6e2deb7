// What units are worth, and how the game puts them together, over cards of all kinds.
#include "tests/support/CardTables.h"
#include "engine/core/Random.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "units/Types.h"
#include "units/edit/UnitCardUtilities.h"
#include "units/edit/UnitCombos.h"
#include "units/stage/StageFormation.h"
#include <gtest/gtest.h>

namespace Cards = ovo::UserCardModelService;

// The end is left out: Between(random, 0, 16) picks among sixteen idols, Between(random, 0, 2)
// gives 0 or 1.
static int Between(Engine::Random& random, int64_t start, int64_t end) { return static_cast<int>(random.Range(start, end)); }

struct UnitTest : testing::Test, CardTables {
  // Cards of all types with leaders who call louder or less loud; some can do more than one thing.
  void Own(size_t count, int kinds) {
    // Fills the master tables with random rows, then hands out count cards that draw their kind
    // from them. With fewer kinds than cards, duplicates are certain.
    std::vector<CardMaster> rows;
    std::vector<CardPotentialContentMaster> contents;
    for (int id = 1; id <= kinds; ++id) {
      auto row = MakeCard(id, id, Between(random, 0, 2) ? 5 : 9, Between(random, 1, 11), 12 + Between(random, 0, 2));
      row.MaxAttack = Between(random, 1500, 6000);
      row.MaxHp = Between(random, 1500, 6000);
      row.LiveLeaderSkillId = Between(random, 1, 5);
      rows.push_back(row);
      if (Between(random, 0, 3) == 0) contents.push_back({.CardId = id, .GaugeId = 1, .Type = 2, .SubType = Between(random, 1, 6)});
    }
    CardMaster::Provide(rows);
    CardPotentialContentMaster::Provide(contents);
    CardPotentialGaugeMaster::Provide({{.GaugeId = 1, .NecessaryPoint = 0, .NecessaryLevel = 1, .BonusAtk = 30}});
    LiveSkillLeaderMaster::Provide({{.LiveLeaderSkillId = 1, .Effect = 10}, {.LiveLeaderSkillId = 2, .Effect = 25},
      {.LiveLeaderSkillId = 3, .Effect = 40}, {.LiveLeaderSkillId = 4, .Effect = 65}});
    Character::CharacterRepository::Instance().Update({{.characterId = 12, .auraLevelBonusHp = 3, .auraLevelBonusAtk = 7},
      {.characterId = 13, .auraLevelBonusHp = 13, .auraLevelBonusAtk = 1}});
    // Own may run many times in one test; cards cached in an earlier round were built on that
    // round's rows, so they go before new ones are added.
    Cards::ClearCache();
    std::vector<NetworkModel::UserCardNetworkModel> owned;
    for (size_t i = 1; i <= count; ++i)
      owned.push_back(Owned(static_cast<int64_t>(i), Between(random, 1, kinds + 1), Between(random, 1, 80)));
    Cards::BulkUpdateUserCardModelList(owned);
  }
  // gtest makes a new fixture for each test, so the random numbers start from the same seed each
  // time and a failure comes back on the next run.
  Engine::Random random{7};
};

TEST_F(UnitTest, IsWorthTheSameEverywhere) {
  for (int round = 0; round < 50; ++round) {
    Own(12, 10);
    NetworkModel::UserUnitNetworkModel unit;                     // as the server keeps it
    // Twelve cards for nine places: after the shuffle three are left out, and about one place in
    // four stays empty with id 0.
    std::vector<int64_t> ids{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
    random.Shuffle(ids);
    for (int64_t place = 0; place < 9; ++place)
      unit.unitCardList.push_back(
        {.group = place / 3 + 1, .position = place % 3 + 1, .userCardId = Between(random, 0, 4) ? ids[place] : 0});
    // Figures worked out from the bare card list must agree with what the server-shaped unit works
    // out itself, with the flag on and off.
    UnitFigures edited(unit.GetUserCardList(), true);
    ASSERT_EQ(edited.Atk, unit.GetTotalAtk(true));
    ASSERT_EQ(edited.Hp, unit.GetTotalHp(true));
    ASSERT_EQ(edited.Tension, unit.CalculateTension());
    for (auto type : {MusicType::Vocal, MusicType::Variety, MusicType::Model, MusicType::Player, MusicType::Dancer})
      if (!edited.IsEmpty)
        ASSERT_EQ(edited.LiveAtk[static_cast<size_t>(LiveStageAttackCalculator::TargetOf(type))],
          LiveStageAttackCalculator::GetTotalAtk(unit, type));
    ASSERT_EQ(UnitFigures(unit.GetUserCardList(), false).Atk, unit.GetTotalAtk(false));
  }
  UnitFigures none(UnitCards(9), true);
  EXPECT_EQ(none.Tension, 0);
  EXPECT_EQ(none.LiveAtk[1], 1350);
}

// ---- put together by the game

// The best that hands could do: every choice and order of the cards.
struct ByHand {
  // Both are references, so cards and key must outlive the search. groups and positions have to
  // stand above unit, whose size is made from them.
  const UnitCards& cards;
  const UnitCardUtilities::Key& key;
  size_t groups, positions;
  UnitCards unit = UnitCards(groups * positions);
  double best = 0;
  static double Worth(const UnitCards& unit, const UnitCardUtilities::Key& key, size_t positions) {
    double sum = 0;
    for (size_t i = 0; i < unit.size(); ++i) {
      if (!unit[i]) continue;
      // The leader sits in the first seat of the group: with 3 positions, place 5 gives 5 / 3 * 3
      // = 3. Cards of her class count 1 + rate, so a key of 1000 at a rate of 0.25 adds 1250, and
      // others count plain.
      LiveStageAttackCalculator::Leader leader(unit[i / positions * positions].get());
      sum += static_cast<double>(key(*unit[i])) * (unit[i]->CardTypeModel().IsOwnSameClassType(leader.type) ? 1 + double{leader.rate} : 1);
    }
    return sum;
  }
  // Goes place by place, trying each one empty and then with each card not yet seated, and
  // compares Worth when all are decided. The work grows fast: 6 cards on 6 places already make
  // 13,327 arrangements, so the numbers must stay small.
  void Try(size_t place = 0) {
    if (place == unit.size()) {
      best = std::max(best, Worth(unit, key, positions));
      return;
    }
    Try(place + 1);
    for (auto& card : cards) {
      if (std::ranges::count(unit, card)) continue;
      unit[place] = card;
      Try(place + 1);
      unit[place] = nullptr;
    }
  }
};

TEST_F(UnitTest, NobodyCouldBetterItByHand) {
  for (int round = 0; round < 24; ++round) {
    auto [groups, positions, count] =
      std::array{std::tuple(2, 3, 6), std::tuple(2, 2, 4), std::tuple(3, 2, 6), std::tuple(3, 3, 5)}[round % 4];
    Own(static_cast<size_t>(count), round % 2 ? 20 : 6);
    auto cards = Cards::GetUserCards();
    auto type = static_cast<LiveCardType>(Between(random, 1, 6));
    // The type rate is made a whole number of hundredths first: a rate of 1.3 and an attack of
    // 2000 give 130 * 2000 = 260000.
    UnitCardUtilities::Key key = [=](auto& card) { return std::lround(card.CardTypeModel().GetMatchTypeRate(type) * 100) * card.GetAtk(); };
    ByHand hand{cards, key, static_cast<size_t>(groups), static_cast<size_t>(positions)};
    hand.Try();
    auto made = UnitCardUtilities::SortForLive(cards, key, hand.groups, hand.positions);
    ASSERT_NEAR(ByHand::Worth(made, key, hand.positions), hand.best, 0.01) << round;
  }
}

TEST_F(UnitTest, HoldsEachFaceOnceStrongestFirst) {
  Own(40, 12);
  auto atk = [](auto& card) { return card.GetAtk(); };
  auto owned = Cards::GetUserCards();
  auto strongest = UnitCardUtilities::GetUnit(owned, atk, false);
  for (bool isLive : {false, true}) {
    auto unit = UnitCardUtilities::GetUnit(owned, atk, isLive);
    ASSERT_EQ(unit.size(), 9u);
    EXPECT_TRUE(std::ranges::is_permutation(unit, strongest));   // leaders arrange them, and bring nobody in
    // insert reports false for a face already there, so the check below fails on a repeated face
    // as well as on an empty place.
    std::set<int32_t> faces;
    for (auto& card : unit) EXPECT_TRUE(card && faces.insert(card->CardMaster()->FacialImageId).second);
    if (!isLive) EXPECT_TRUE(std::ranges::is_sorted(unit, std::greater(), [&](auto& card) { return atk(*card); }));
  }
  Own(5, 3);                                     // whoever has few gets all of them
  auto faces = std::set<int64_t>();
  // Five cards of at most three kinds hold at least two duplicates, so the unit has one card per
  // kind and null in the rest.
  for (auto& card : Cards::GetUserCards()) faces.insert(card->UserCardModel().CardId);
  for (bool isLive : {false, true}) {
    auto unit = UnitCardUtilities::GetUnit(Cards::GetUserCards(), atk, isLive);
    EXPECT_EQ(std::ranges::count_if(unit, [](auto& card) { return card != nullptr; }), std::ssize(faces));
  }
}

// A team of twelve that was chosen already: whoever is in it keeps a place, also beside another card of herself.
TEST_F(UnitTest, LeavesNobodyOutOfAChosenTeam) {
  for (int round = 0; round < 20; ++round) {
    Own(12, round % 2 ? 4 : 12);
    auto cards = Cards::GetUserCards();
    auto key = [&](auto& card) { return card.UserCardId() == 5 ? 0 : card.GetAtk(); };
    auto team = UnitCardUtilities::SortForLive(cards, key, 4, 3);
    // Sorted by pointer on both sides, since only who is there matters and not the seating.
    std::ranges::sort(team);
    std::ranges::sort(cards);
    ASSERT_EQ(team, cards);
  }
}

// ---- combos

TEST_F(UnitTest, CombosWantTheRightNumberOfCards) {
  auto rows = std::vector{MakeCard(1, 1, 5, 1, 12), MakeCard(2, 2, 5, 1, 12), MakeCard(3, 3, 5, 1, 12), MakeCard(4, 4, 5, 1, 12)};
  for (auto& row : rows) row.ComboIds = {7, 0, 9};
  // Card 1 names combo 8 twice, which counts as two and fulfils it alone; 99 has no master row and
  // 0 is no combo, and neither may turn up.
  rows[0].ComboIds = {7, 8, 8, 99};
  CardMaster::Provide(rows);
  // CardNum1 is the least and CardNum2 the most: combo 7 holds with 2 or 3 cards and fails with 1
  // or 4.
  ComboMaster::Provide({{.ComboId = 9, .CardNum1 = 1, .CardNum2 = 1}, {.ComboId = 8, .CardNum1 = 2, .CardNum2 = 2},
    {.ComboId = 7, .CardNum1 = 2, .CardNum2 = 3}});
  Cards::BulkUpdateUserCardModelList({Owned(1, 1, 1), Owned(2, 2, 1), Owned(3, 3, 1), Owned(4, 4, 1)});
  auto found = [](std::vector<int64_t> ids) {
    UnitCards cards;
    for (int64_t id : ids) cards.push_back(id ? Cards::GetUserCard(id) : nullptr);
    std::vector<int32_t> combos;
    for (auto& combo : FindCombos(cards)) combos.push_back(combo.Master->ComboId);
    return combos;
  };
  using Ids = std::vector<int32_t>;
  EXPECT_EQ(found({0, 0, 0}), Ids{});
  EXPECT_EQ(found({1, 0, 0}), Ids{8});
  EXPECT_EQ(found({0, 2, 1}), (Ids{9, 8, 7}));
  EXPECT_EQ(found({2, 3, 4}), Ids{7});
  EXPECT_EQ(found({1, 2, 3, 4}), Ids{8});
}

// ---- the stage

TEST(StageTest, TwinsStandOppositeEachOtherWhateverMoves) {
  Engine::Random random(3);
  std::vector<StagePlace> idols(16);
  idols[0].Twin = &idols[1];
  idols[1].Twin = &idols[0];
  StageFormation formation;
  for (auto& idol : idols) formation.All.push_back(&idol);
  for (int step = 0; step < 5000; ++step) {
    auto& one = idols[Between(random, 0, 16)];
    auto& other = idols[Between(random, 0, 16)];
    // One random step: enter if there is room, leave one time in three, or change places. Unequal
    // positions rule out two idols who are both off the stage, since both have 0.
    if (!one.Position && formation.HasRoomFor(one)) formation.Add(one);
    else if (Between(random, 0, 3) == 0 && one.Position) formation.Remove(one);
    else if (&one != &other && one.Position != other.Position && formation.CanSwap(one, other)) formation.Swap(one, other);
    auto standing = formation.OnStage();
    ASSERT_LE(standing.size(), 12u);
    // Positions run from 1 without gaps, in the order OnStage returns.
    for (size_t i = 0; i < standing.size(); ++i) ASSERT_EQ(standing[i]->Position, static_cast<int64_t>(i) + 1) << step;
    ASSERT_EQ(!idols[0].Position, !idols[1].Position) << step;
    // Pairs are 1 and 2, 3 and 4, and so on: (3 + 1) / 2 and (4 + 1) / 2 are both 2, while 2 and 3
    // give 1 and 2.
    if (idols[0].Position) ASSERT_EQ((idols[0].Position + 1) / 2, (idols[1].Position + 1) / 2) << step;
  }
}

TEST(StageTest, ElevenLeaveRoomForOne) {
  std::vector<StagePlace> idols(13);
  idols[11].Twin = &idols[12];
  idols[12].Twin = &idols[11];
  StageFormation formation;
  for (auto& idol : idols) formation.All.push_back(&idol);
  for (size_t i = 0; i < 11; ++i) formation.Add(idols[i]);
  // Twins enter together and need two places, while eleven of twelve are taken; a single idol
  // still fits.
  EXPECT_FALSE(formation.HasRoomFor(idols[11]));
  StagePlace single;
  EXPECT_TRUE(formation.HasRoomFor(single));
  formation.Remove(idols[2]);                    // the last one takes her place
  EXPECT_EQ(idols[10].Position, 3);
  EXPECT_EQ(formation.UseCount(), 10);
}
