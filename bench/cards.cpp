// What a player with many cards waits for: the login that brings them, and a list sorted anew.
#include "cards/lists/CardIconList.h"
#include "engine/App.h"
#include "net/ResponseTop.h"
#include "player/Player.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "units/edit/UnitCardUtilities.h"
#include <benchmark/benchmark.h>

using namespace NetworkModel;
namespace Cards = ovo::UserCardModelService;

// 1,500 cards of 60 idols in the tables, 3,000 of them owned.
struct World : CardTables {
  // Fills the master tables and the two replies, sync with the cards and other with the rest, once
  // for all benchmarks here. Values follow from remainders of the ids, so each run sorts and
  // filters the same mixture, ties included.
  World() {
    std::vector<CardMaster> cards;
    std::vector<CardPotentialContentMaster> potentials;
    for (int id = 1; id <= 1500; ++id) {
      // Two neighbours share (id + 1) / 2: cards 1 and 2 give 1, cards 1499 and 1500 give 750.
      // That is why the records by group further down run to 750.
      cards.push_back(MakeCard(id, (id + 1) / 2, id % 2 ? 5 : 9, id % 5 + 1, id % 60 + 1));
      for (int gauge = 1; gauge <= 4; ++gauge)
        potentials.push_back({.CardId = id, .GaugeId = gauge, .Type = gauge, .SubType = gauge == 2 ? 4 : 0});
    }
    // Stays within 1 to 5, the ids of the leader skills provided below.
    for (auto& card : cards) card.LiveLeaderSkillId = card.CardId % 5 + 1;
    CardMaster::Provide(cards);
    CardPotentialContentMaster::Provide(potentials);
    std::vector<LiveSkillLeaderMaster> calls;
    for (int id = 1; id <= 5; ++id) calls.push_back({.LiveLeaderSkillId = id, .Effect = id * 10});
    LiveSkillLeaderMaster::Provide(calls);
    std::vector<CharacterMaster> idols;
    // Sixty idols share 17 sort names, so sorting by name has to settle many ties.
    for (int id = 1; id <= 60; ++id)
      idols.push_back(
        {.CharacterId = id, .CharacterName = "花", .SortName = "はな" + std::to_string(id % 17), .EpisodeSortId = id, .SegmentId = 1});
    CharacterMaster::Provide(idols);
    // Every card is owned twice, 1500 apart and at different levels: i = 0 and i = 1500 are both
    // card 1, at levels 1 and 61. The filter for duplicates has something to find this way.
    for (int64_t i = 0; i < 3000; ++i) {
      auto card = Owned(i + 1, i % 1500 + 1, static_cast<int>(i % 80) + 1);
      card.sparkleExpList = {i % 400, 0, i % 300, i % 200};
      sync.userCardList.push_back(card);
    }
    for (int group = 1; group <= 750; ++group) {
      other.userCardIntimate.push_back({.cardGroupId = group, .intimateGaugeList = {{11, group % 40}, {12, group % 60}}});
      other.userCardPotential.push_back({.cardGroupId = group, .potentialList = {{1, 10}, {2, group % 20}, {3, 20}, {4, group % 6}}});
    }
    for (int id = 1; id <= 60; ++id)
      other.auraCharacterList.push_back({.characterId = id, .auraPoint = 15, .auraLevel = 1, .auraLevelBonusAtk = id % 5});
    for (int id = 1; id <= 200; ++id) other.userItemList.push_back({.itemId = id, .itemNum = id});
    other.userStatus.emplace();
  }
  ResSyncCard sync;
  ResSyncOther other;
};
// Made at the first call and kept to the end of the program. Callers fetch it ahead of their
// loops, so making it isn't timed.
static World& TheWorld() {
  static World world;
  return world;
}

static void Login(benchmark::State& state) {
  auto& world = TheWorld();
  // The texts are written before the loop; a round only reads them and fills the stores.
  std::string other = Engine::Json::Stringify(world.other), cards = Engine::Json::Stringify(world.sync);
  for (auto _ : state) {
    // Emptied in each round, so that cards are always added to empty stores and never just brought
    // up to date. Its time counts too.
    CardTables::ClearStores();
    Player::Instance().Create(*Engine::Json::Parse<ResSyncOther>(other), std::nullopt);
    Character::CharacterRepository::Instance().Update(world.other.auraCharacterList);
    Cards::BulkUpdateUserCardModelList(Engine::Json::Parse<ResSyncCard>(cards)->userCardList);
  }
  state.SetLabel(std::to_string(ovo::UserCardUtility::GetUserCardNum()) + " cards");
}
BENCHMARK(Login)->Unit(benchmark::kMillisecond);

// The same three steps as in Login, from the records themselves and without JSON, for benchmarks
// that only need a player who is there.
static void LogIn() {
  Player::Instance().Create(TheWorld().other, std::nullopt);
  Character::CharacterRepository::Instance().Update(TheWorld().other.auraCharacterList);
  Cards::BulkUpdateUserCardModelList(TheWorld().sync.userCardList);
}

// A list of all cards made anew: what passes, in its order. Every filter is on, and the cards have worked out nothing yet.
static void SortAndFilter(benchmark::State& state, UserCardSortItem item) {
  LogIn();
  NetworkModel::UserUnitNetworkModel unit;
  // Nine places in three groups of three: card 5 gets group (5 + 2) / 3 = 2 and position 4 % 3 + 1
  // = 2.
  for (int64_t i = 1; i <= 9; ++i) unit.unitCardList.push_back({.group = (i + 2) / 3, .position = (i - 1) % 3 + 1, .userCardId = i});
  // Thirty units with the same nine cards, 270 places in all, give the filter for unused cards
  // something to look through.
  Player::Instance().UpdateUnitList(std::vector(30, unit));
  UserCardSortModel sort(true, SortFilterSlotSaveKey::UnitEdit);
  sort.SortGroupModel.Update(item, true);
  UserCardFilterModel filter(SortFilterSlotSaveKey::UnitEdit);
  filter.MainTypeFilterModel.Options.Update(CardType::NoType, false);
  filter.LiveSkillFilterModel.Options.Update(LiveSkillFilterItem::ScoreFrenzy, false);
  for (auto condition : {OtherFilterItem::Duplicate, OtherFilterItem::RemoveProtect, OtherFilterItem::IsNotUsedInUnit})
    filter.OtherFilterModel.Options.Update(condition, true);
  size_t shown = 0;
  // Three arguments pick the game's own function and not this benchmark of the same name.
  for (auto _ : state) shown = SortAndFilter(Cards::GetUserCards(), sort, filter).size();
  state.SetLabel(std::to_string(shown) + " cards");
}
// The item serves as name and as value: SORT(Hp) registers SortAndFilter/Hp with
// UserCardSortItem::Hp. The semicolon is part of the macro, so the lines below go without.
#define SORT(item) BENCHMARK_CAPTURE(SortAndFilter, item, UserCardSortItem::item)->Unit(benchmark::kMillisecond);
SORT(GetDate)
SORT(Rarity)
SORT(IdolName)
SORT(Atk)
SORT(Hp)
SORT(Lv)
SORT(Intimate)
SORT(SparkleCount)

// The same on the screen, from the records to the frame that shows them.
static void ShowAll(benchmark::State& state, UserCardSortItem item) {
  LogIn();
  Pictures screen;
  auto root = Layouts::CreateFromText(
    R"(<template name="T" anchor="stretch"><Canvas/><use template="Card/List" name="Cards" anchor="stretch" size="0,0"/></template>)");
  UserCardSortModel sort(false, SortFilterSlotSaveKey::IdolMove);
  sort.SortGroupModel.Update(item, true);
  // Saved before SetUp, which is given the same key: the key is all that links this choice to the
  // list.
  sort.Save();
  auto list = root->GetBelow<CardIconList>();
  list->SetUp(SortFilterSlotSaveKey::IdolMove);
  for (auto _ : state) {
    list->MakeList(CardIconListData::OfAllCards());
    // The frame belongs to the measurement, since making the list alone shows nothing yet.
    App::Frame(1 / 60.0);
  }
  state.SetLabel(std::to_string(list->ListData().Count()) + " cards, " + std::to_string(list->CreatedNodeCount()) + " nodes");
}
#define SHOW(item) BENCHMARK_CAPTURE(ShowAll, item, UserCardSortItem::item)->Unit(benchmark::kMillisecond);
SHOW(GetDate)
SHOW(Rarity)
SHOW(IdolName)
SHOW(Atk)
SHOW(Hp)
SHOW(Lv)
SHOW(Intimate)
SHOW(SparkleCount)

// The best unit for songs of one type, of all choices and orders.
static void PutUnitTogether(benchmark::State& state) {
  LogIn();
  // Whole numbers to compare by: a rate of 1.3 and an attack of 2000 give 130 * 2000 = 260,000.
  // Rounding keeps 1.15 at 115 even if the product falls just short of it.
  auto key = [](auto& card) { return std::lround(card.CardTypeModel().GetMatchTypeRate(LiveCardType::Vocal) * 100) * card.GetAtk(); };
  for (auto _ : state) benchmark::DoNotOptimize(UnitCardUtilities::GetUnit(Cards::GetUserCards(), key, true));
}
BENCHMARK(PutUnitTogether)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
