// The lessons of the sample world, taken at the server: every card can come all the way, with what the world has.
#include "tests/support/AtServer.h"
#include "net/messages/Lesson.h"
#include "player/ProduceItems.h"
#include "server/Events.h"
#include "server/People.h"
#include "world/build/Tables.h"

using namespace NetworkModel;

// The server reads its tables from the sample world. Own must come first in a test, because the
// other helpers work on the first owned card and pay from the stock that Own fills.
struct WorldLessons : AtServer {
  WorldLessons() { World::AddAll(tables); }
  // The cached tables are shared beyond this fixture; left in place, they would reach the next
  // test.
  ~WorldLessons() override { MasterCache::Clear(); }

  Server::Player& Player() { return *server.players.Find(id); }
  UserCardNetworkModel& Card() { return Player().Get<Server::Cards>().owned[0]; }
  // Builds a new view of the card at each call. One that was kept from before a lesson doesn't
  // show what the lesson changed, so the helpers ask again after each step.
  Card::UserCard Seen() {
    auto& potentials = Player().Get<Server::Cards>().potentials;
    return Card::UserCard(Card(), potentials.empty() ? std::nullopt : std::optional(potentials[0]));
  }
  template<class Lesson> void Use(int64_t stockCard, int64_t count) {
    Ask<Lesson>({.baseUserCardId = Card().userCardId,
      .useUserStockCardInfo = UserStockCardRequestParameter(Engine::OrderedMap<int64_t, int64_t>{{stockCard, count}})});
  }
  void Feed(PotentialGaugeConsumeInfoBase used) {
    Ask<ResLessonPotential>({.userCardId = Card().userCardId, .consumeInfo = PotentialGaugeRequestParameter{{used}}});
  }
  void LevelUp() {
    auto strongest =
      std::ranges::max(CardStockMaster::GetSpecifiedRoleCardStockMasters(CardRole::GroupLessonJoker), {}, &CardStockMaster::Exp);
    if (!Seen().IsLevelMax()) Use<ResLessonLevel>(strongest->CardId, 1000);
  }
  // Brings the card to the end of everything except the star: levels, sparkle gauges, levels
  // again, then the potentials fed with items.
  void TrainFully() {
    LevelUp();
    for (auto row : ovo::StockCardUtility::GetIdolSparkleMaterialCardList(CardMaster::GetByPK(Card().cardId)->Rarity()))
      if (!Seen().SparkleModel().SparkleLevelModelMap.at(static_cast<SparkleGaugeId>(row->Target))->IsLevelMax())
        Use<ResLessonSparkle>(row->CardId, 1000);
    // Has an effect only where the sparkle lessons have raised the highest level; otherwise
    // LevelUp finds the card at its limit and does nothing.
    LevelUp();
    auto model = Seen();
    for (auto gauge : model.PotentialModel().ItemProducePotentialList())
      if (!gauge->IsMaxCurrentPotential()) {
        // Takes the last item offered for the gauge and uses as many as the gauge's full number.
        auto items = ovo::Idol::ItemProduceLessonUtility::GetProduceItemList(Card().cardId, gauge->GaugeId);
        ASSERT_FALSE(items.empty());
        Feed({gauge->GaugeId, items.back()->ItemId, {}, gauge->MaxPotentialNum});
      }
  }
  void Own(int card) {
    auto& cards = Player().Get<Server::Cards>();
    // Throws away all cards of the player, so that the new one is at index 0, where Card and Seen
    // look.
    cards = {};
    cards.Add(card, now);
    for (auto& row : CardStockMaster::Load())
      if (std::ranges::find(cards.stock, row.CardId, &UserStockCardNetworkModel::cardId) == cards.stock.end())
        cards.stock.emplace_back(row.CardId, 1'000'000);
    for (int item : {92, 101, 102, 103, 104, 105}) Player().Get<Server::Items>().Change(item, 1000);
    Player().Get<UserStatus>().money = 1'000'000;
  }
  void Evolve() {
    auto letters = ovo::StockCardUtility::GetSpecialLessonMaterialCardList(Card().cardId);
    ASSERT_FALSE(letters.empty());
    Use<ResLessonEvolution>(letters[0]->CardId, letters[0]->Required);
  }
  // Needs a card with a star gauge; without one the first access below would go through null. The
  // lesson is paid with the partner card for the same rarity and character, in the number its row
  // requires.
  void BecomeStar() {
    auto master = CardMaster::GetByPK(Card().cardId);
    auto partner = CardStockMaster::GetStarLessonCard(master->Rarity(), master->CharacterId);
    ASSERT_TRUE(partner);
    Feed({Seen().PotentialModel().StarRarityPotential()->GaugeId, {}, partner->CardId, partner->Required});
  }
  World::Tables tables{"world"};
};

TEST_F(WorldLessons, EveryCardCanBecomeAStar) {
  int stars = 0;
  for (auto& card : tables.cast.cards) {
    SCOPED_TRACE(card.id);
    Own(card.id);
    TrainFully();
    // The evolved form is trained a second time, as it is the one that has to become a star.
    if (EvolutionMaster::CanEvolveCard(card.id)) {
      ASSERT_NO_FATAL_FAILURE(Evolve());
      TrainFully();
    }
    EXPECT_TRUE(Seen().IsBreakLevelMax());
    if (!Seen().PotentialModel().StarRarityPotential()) continue;
    ASSERT_NO_FATAL_FAILURE(BecomeStar());
    EXPECT_TRUE(Seen().IsStarRarity());
    // The level that the star asks for is exactly the one that full training reaches: a higher one
    // would lock the star out, a lower one would allow it early.
    EXPECT_EQ(Seen().PotentialModel().StarRarityPotential()->NecessaryLevel, Card().level);    // not before
    ++stars;
    if (HasFailure()) break;
  }
  // Cards without a star gauge are skipped above, so this makes sure that enough were really
  // tried.
  EXPECT_GT(stars, 30);
}

// Evolving takes the star away but keeps the memory of the lesson. Full training of the next form
// then brings the star back, without a second partner card.
TEST_F(WorldLessons, AStarComesBackWithTheHighestLevelOfTheNextForm) {
  Own(EvolutionMaster::Load().front().BaseCardId);
  TrainFully();
  ASSERT_NO_FATAL_FAILURE(BecomeStar());
  EXPECT_TRUE(Seen().IsStarRarity());
  ASSERT_NO_FATAL_FAILURE(Evolve());
  EXPECT_FALSE(Seen().IsStarRarity());
  EXPECT_TRUE(Seen().IsAlreadyStarLesson());
  TrainFully();
  EXPECT_TRUE(Seen().IsStarRarity());
}

TEST_F(WorldLessons, OtherPlayersHaveMadeStarsOfTheirFavourites) {
  int stars = 0;
  for (auto& person : Server::Neighbours()) {
    auto card = person.Cards(now).at(0);
    Card::UserCard favourite(card, person.At(now).PotentialOf(card), false);
    // The level worked out from the card's data must agree with the one stored beside it.
    EXPECT_EQ(favourite.BasicStatusModel().Level, card.level) << person.name;
    stars += favourite.IsStarRarity();
  }
  EXPECT_GT(stars, 5);
}

TEST_F(WorldLessons, NoLessonTakesAnEventsBonusAway) {
  ovo::Event::StatusBonusModel bonus(Server::StatusBonusAt(now));
  int raised = 0;
  for (auto& lesson : EvolutionMaster::Load()) {
    auto &before = *CardMaster::GetByPK(lesson.BaseCardId), &after = *CardMaster::GetByPK(lesson.EvolutionCardId);
    float atk = bonus.GetEventAtkBonusPercentage(before, false);
    // Counts the cards that get more than the bonus for their character alone. If there were none,
    // the comparisons below could not show that an evolved card keeps the additional part.
    raised += atk > bonus.CharacterBonus.AtkBonus;
    EXPECT_EQ(bonus.GetEventAtkBonusPercentage(before, true), atk) << before.CardName;
    for (bool isStar : {false, true}) EXPECT_EQ(bonus.GetEventAtkBonusPercentage(after, isStar), atk) << after.CardName;
  }
  EXPECT_GT(raised, 0);
}
