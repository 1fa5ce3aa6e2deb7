/*
 * Checks how a card's level, HP, ATK, type and pictures are worked out from master tables and the
 * records a server sends, and how the stores behind them take updates. The tables come from
 * CardTables; a test makes a record with Owned, passes it through Store and asks the card that
 * comes back. Potential, intimacy, idols and ornaments have shared stores of their own that feed
 * into these values. A card holds on to the potential and intimacy it has read, so after a change
 * there it must be fetched or stored again. The last tests add cards up into units and teams.
 */
#include "tests/support/CardTables.h"
#include "cards/Hooks.h"
#include "cards/PlayerInfoUnitUserCardModel.h"
#include "cards/detail/CardDetailModels.h"
#include "net/messages/Unit.h"
#include "units/Types.h"
#include <gtest/gtest.h>

namespace ovo {
using NetworkModel::UserCardNetworkModel;
namespace Cards = ovo::UserCardModelService;

struct CardsTest : testing::Test, CardTables {
  // Writes the record and reads the card back through the service, as opposed to building a
  // UserCard by hand, which some tests do for cards of others. Call it again after changing a
  // record.
  static std::shared_ptr<Card::UserCard> Store(UserCardNetworkModel record) {
    Cards::UpdateUserCardModel(record.userCardId, record);
    return Cards::GetUserCard(record.userCardId);
  }
};

TEST_F(CardsTest, StatusesFollowTheirCurves) {
  // Changes one value at a time; the defaults describe a card with 80 normal levels and 20 above
  // them.
  auto hp = [](int grow, int64_t level, int breakMax = 6000, int maxLevel = 80, int breakMaxLevel = 100) {
    auto card = MakeCard(1, 1, 5, 1, 12);
    card.HpGrowType = grow;
    card.BreakMaxHp = breakMax;
    card.MaxLevel = maxLevel;
    card.BreakMaxLevel = breakMaxLevel;
    return card.CalculateHp(level);
  };
  constexpr int levels[] = {1, 20, 40, 60, 80, 81, 85, 90, 100};
  // Type 1 is a straight line: at level 20 it is 1000 + 4000 * 19 / 79, rounded down to 1962. Type
  // 2 rises early and type 3 late, yet they meet at level 80. From there on all three go up
  // evenly, by 50 a level to 6000 at 100.
  constexpr int64_t curves[][9] = {{1000, 1962, 2974, 3987, 5000, 5050, 5250, 5500, 6000},
    {1000, 2419, 3641, 4463, 5000, 5050, 5250, 5500, 6000}, {1000, 1504, 2308, 3511, 5000, 5050, 5250, 5500, 6000}};
  for (int grow : {1, 2, 3})
    for (size_t i = 0; i < std::size(levels); ++i) EXPECT_EQ(hp(grow, levels[i]), curves[grow - 1][i]) << grow << " at " << levels[i];
  // 5000 + 1003 * 10 / 20 is 5501.5, rounded down.
  EXPECT_EQ(hp(1, 90, 6003), 5501);
  EXPECT_EQ(hp(1, 90, 6000, 80, 80), 5000);      // no levels above the last
  // With the first level also the last there is no span to divide by, and the value at level 1 is
  // used.
  EXPECT_EQ(hp(2, 1, 6000, 1, 1), 1000);         // only one level
}

TEST_F(CardsTest, LevelsComeFromExperience) {
  // Each 100 points are a level and nothing goes below 1. This function does not hold the level at
  // 80; the card does that, as seen below.
  for (auto [exp, level] : {std::pair(0, 1), {-5, 1}, {99, 1}, {100, 2}, {7900, 80}, {8000, 81}})
    EXPECT_EQ(CardStatusUtility::GetCardLevel(101, exp), level) << exp;
  auto record = Owned(1, 101, 90);
  auto card = Store(record);
  EXPECT_EQ(card->BasicStatusModel().Level, 80);  // held at the cap
  EXPECT_TRUE(card->IsLevelMax());
  // At the cap there is no next level, so the bar is shown full.
  EXPECT_EQ(card->GetExpProgress(), 1);
  record.sparkleExpList = {120, 999, 50};         // 2 bronze levels, none of silver in this rarity, 1 of gold
  card = Store(record);
  EXPECT_EQ(card->CurrentMaxLevel(), 83);
  // 80 + 2 + 1, now that the experience for level 90 has more room.
  EXPECT_EQ(card->BasicStatusModel().Level, 83);
  EXPECT_FALSE(card->IsBreakLevelMax());
  // 3 of the 20 levels above 80.
  EXPECT_EQ(UserCardUtility::GetSimpleStatusText(*card, 9), "3/20");
  record = Owned(1, 101, 10);
  // 25 of the 100 points that lead to the next level.
  record.exp += 25;
  card = Store(record);
  EXPECT_EQ(card->GetExpProgress(), 0.25f);
  EXPECT_EQ(CardStatusUtility::CalculateNextLevelExpProgress(101, 10, record.exp), 0.25f);
}

TEST_F(CardsTest, RaritiesAndTypesConvert) {
  using namespace CardRarityExtention;
  // Without telling the plus apart GoldPlusS ranks like GoldS at 60, and the star adds 1. With it,
  // which is the default, the rank is 80 + 1.
  EXPECT_EQ(GetOrder(Rarity::GoldPlusS, {.isStarRarity = true, .isDistinguishPlus = false}), 61);
  EXPECT_EQ(GetOrder(Rarity::GoldPlusS, {.isStarRarity = true}), 81);
  EXPECT_EQ(GetOrder(Rarity::GoldS, {.isDistinguishPlus = false}), 60);
  // The ids 1 to 10 go through the five types twice, so 6 is 1 again; what lies outside gives 0.
  for (auto [id, live] : {std::pair(1, 1), {5, 5}, {6, 1}, {10, 5}, {11, 0}, {0, 0}})
    EXPECT_EQ(CardTypeUtility::CardTypeIdToLiveCardType(id), static_cast<LiveCardType>(live)) << id;
  Hooks::autoLockBorder = [] { return 6; };
  EXPECT_FALSE(IsAutoLockTarget(Rarity::GoldS));
  EXPECT_TRUE(IsAutoLockTarget(Rarity::GoldPlus));
  EXPECT_EQ(IdolSegmentTypeExtensions::FromCharacterMasterSegment(CharacterMaster::Segment::Others), IdolSegmentType::Other);
  // There is no such segment among the masters, so it throws instead of returning a wrong one.
  EXPECT_THROW(IdolSegmentTypeExtensions::ToCharacterMasterSegment(IdolSegmentType::Groves), std::invalid_argument);
}

// Base ATK 1000, intimacy 1.5, 30 ATK of full gauges, 4 % of the idol: (30 + 1500) * 104 / 100.
TEST_F(CardsTest, EveryEffectHasItsPlaceInAStatus) {
  auto record = Owned(1, 102, 1);
  auto plain = Store(record);
  EXPECT_EQ(plain->GetAtk(), 1000);
  // Gauge 1 at 10 points gives the 30 ATK of the sum above.
  PotentialModelService::UpdatePotentialModel({{.cardGroupId = 70, .potentialList = {{.gaugeId = 1, .potential = 10}}}});
  // Both gauges of the group are filled, which brings the factor of 1.5.
  IntimateModelService::UpdateIntimateRepositoryModels({{.cardGroupId = 70,
    .intimateGaugeList = {{.intimateGaugeId = 11, .intimatePoint = 40}, {.intimateGaugeId = 12, .intimatePoint = 60}}}});
  Character::CharacterRepository::Instance().Update({{.characterId = 12, .auraLevelBonusAtk = 4}});
  EXPECT_EQ(plain->GetAtk({.useAuraEffect = false}), 1000);   // keeps what it worked out
  // Here the card reads potential and intimacy again; without it the sum below would still lack
  // them.
  plain->FetchMyUserCardModel();
  EXPECT_EQ(plain->GetAtk(), 1591);
  EXPECT_EQ(plain->GetAtk({.useAuraEffect = false, .useIntimateEffect = false, .usePotentialEffect = false}), 1000);
  EXPECT_EQ(plain->GetAuraOnlyAtk(), 61);              // 4 % of 1530
  // The same sum without the idol's share: 1000 * 1.5 + 30. The last argument lists the potential
  // gauges that are full.
  EXPECT_EQ(UserCardStatusUtility::GetAtkAddEffect(102, 1, plain->IntimateModel().IntimateGaugeModelList, {1}), 1530);

  // The bonus is a percentage of the base value: 10.5 % of 1000 is 105.
  Hooks::eventAtkBonusPercentage = [](auto& card, bool) { return card.CardId == 103 ? 10.5f : 0; };
  auto event = Store(Owned(2, 103, 1));
  EXPECT_EQ(event->GetEventAtkBonus(), 105);
  EXPECT_EQ(plain->GetEventAtkBonus(), 0);
  // Hooks are shared by the whole program, so this one is taken away before anything else is
  // asked.
  AnyHook::ResetAll();

  // Card 999 is not in the tables. It must still be usable: values of 0, no type, and a file name
  // to load.
  Card::UserCard unknown(Owned(3, 999, 5), std::nullopt, true);
  EXPECT_EQ(unknown.GetAtk() + unknown.GetHP() + unknown.GetEventHpBonus(), 0);
  EXPECT_EQ(unknown.CardTypeModel().MainTypeModel.Type, CardType::None);
  EXPECT_TRUE(unknown.CardImageModel().CardFileName().ends_with(".jpg"));
}

TEST_F(CardsTest, PotentialRaisesAndAddsTypes) {
  struct Case {
    int level;
    int64_t superior, sub;
    CardType main;
    float vocal, player, dancer;
  };
  // Gauge 3 at 20 points and level 20 together raise the main type, and the first two cases each
  // miss one of them by 1. Gauge 2 at 20 points adds the second type, but not yet at level 20; at
  // 60 it is there.
  for (auto [level, superior, sub, main, vocal, player, dancer] :
    {Case{19, 20, 0, CardType::Vocalist, 1.6f, 1, 1}, Case{20, 19, 0, CardType::Vocalist, 1.6f, 1, 1},
      Case{20, 20, 20, CardType::GrandVoice, 1.7f, 1, 1}, Case{60, 20, 20, CardType::GrandVoice, 1.7f, 1.5f, 1}}) {
    PotentialModelService::UpdatePotentialModel(
      {{.cardGroupId = 70, .potentialList = {{.gaugeId = 3, .potential = superior}, {.gaugeId = 2, .potential = sub}}}});
    auto card = Store(Owned(1, 101, level));
    auto& type = card->CardTypeModel();
    EXPECT_EQ(type.MainTypeModel.Type, main) << level;
    EXPECT_EQ(type.GetMatchTypeRate(LiveCardType::Vocal), vocal);
    EXPECT_EQ(type.GetMatchTypeRate(LiveCardType::Player), player);
    EXPECT_EQ(type.GetMatchTypeRate(LiveCardType::Dancer), dancer);
    EXPECT_EQ(type.GetMatchTypeRate(LiveCardType::NoType), 1);
  }
  // The gauges still hold the points of the last case above.
  auto card = Store(Owned(1, 101, 80));
  EXPECT_EQ(card->CardImageModel().TypeRarityIconFileName(), "icon_card_type_rarity_06_05.png");
  EXPECT_EQ(card->CardImageModel().CharaNameImageFileName(), "character_name_12_01.png");
  PotentialModelService::UpdatePotentialModel({{.cardGroupId = 70, .potentialList = {{.gaugeId = 4, .potential = 5}}}});
  EXPECT_EQ(PotentialModelService::GetMaxedGaugeIds(101), (std::vector<int64_t>{2, 3, 4}));     // the others kept their points
  // The card was stored before gauge 4 was filled, so it has to read its potential again to get
  // the star.
  card->FetchMyUserCardModel();
  EXPECT_TRUE(card->IsStarRarity());
  EXPECT_TRUE(card->CardImageModel().TypeRarityIconFileName().ends_with("_star.png"));
  // The star needs level 80 besides the full gauge. At 79 the lesson counts as done, but the star
  // is not shown.
  EXPECT_FALSE(Store(Owned(1, 101, 79))->IsStarRarity());
  EXPECT_TRUE(Store(Owned(1, 101, 79))->IsAlreadyStarLesson());
  EXPECT_FALSE(Card::UserCard(Owned(1, 101, 80), {}, false).IsStarRarity());             // another player's
}

TEST_F(CardsTest, IntimacyIsKeptByGroup) {
  // Asks the store anew on each call, so the same card can be compared before and after an update.
  auto points = [](int64_t cardId) {
    std::vector<std::pair<int64_t, int64_t>> gauges;
    for (auto& gauge : IntimateModelService::GetIntimateModel(CardMaster::GetByPK(cardId)).IntimateGaugeModelList)
      gauges.emplace_back(gauge.GaugeId, gauge.IntimatePoint);
    return gauges;
  };
  using Points = std::vector<std::pair<int64_t, int64_t>>;
  EXPECT_EQ(points(102), (Points{{11, 0}, {12, 0}}));
  IntimateModelService::UpdateIntimateRepositoryModel(70, {{11, 40}});
  IntimateModelService::UpdateIntimateRepositoryModel(70, {{12, 5}});          // the other gauge keeps its points
  EXPECT_EQ(points(102), (Points{{11, 40}, {12, 5}}));
  EXPECT_EQ(points(101), (Points{{11, 40}}));                                  // not special: one gauge
  auto special = CardMaster::GetByPK(102), normal = CardMaster::GetByPK(101);
  // Both cards share the 40 points in gauge 11. That fills the normal card, while the special one
  // has just 5 of 60 in its second gauge.
  EXPECT_TRUE(normal->IsMyRarityIntimateMax());
  EXPECT_FALSE(special->IsMyRarityIntimateMax());
  EXPECT_EQ(normal->GetIntimateFraction(40, false), "40/40");
  EXPECT_EQ(normal->GetIntimateFraction(40, true), "MAX");
  // An unknown card has no gauges, and asking for them is no error.
  EXPECT_EQ(points(999), Points{});

  // Another player's card brings its own; without them it has the usual gauges at 0.
  auto others = Owned(5, 102, 1);
  // The store holds 40 and 5 points for this very group, but they are the player's own and must
  // not show on a card of someone else.
  EXPECT_EQ(Card::UserCard(others).IntimateModel().CurrentIntimate, 0);
  others.intimate = {.cardGroupId = 70, .intimateGaugeList = {{.intimateGaugeId = 11, .intimatePoint = 3}}};
  Card::UserCard card(
    others, NetworkModel::PotentialNetworkModel{.cardGroupId = 70, .potentialList = {{.gaugeId = 1, .potential = 9}}}, false);
  EXPECT_EQ(card.IntimateModel().CurrentIntimate, 3);
  // The record names gauge 11 alone; gauge 12 is added at 0.
  EXPECT_EQ(card.IntimateModel().IntimateGaugeModelList.size(), 2);
  EXPECT_EQ(card.PotentialModel().GetGauge(1)->CurrentPotentialNum, 9);
}

TEST_F(CardsTest, StoresKeepTheirOrderAndOldViews) {
  Cards::BulkUpdateUserCardModelList({Owned(1, 101, 1), Owned(2, 103, 1), Owned(3, 103, 1)});
  auto ids = [] {
    std::vector<int64_t> list;
    for (auto& card : Cards::GetUserCardModelList()) list.push_back(card->UserCardId);
    return list;
  };
  // Both the model and the list are taken before the update, and must keep what they held then.
  auto old = Cards::GetUserCardModel(1);
  auto all = Cards::GetUserCardModelList();
  Cards::BulkUpdateUserCardModelList({Owned(1, 101, 7)});
  EXPECT_EQ(old->Level, 1);
  EXPECT_EQ(Cards::GetUserCardModel(1)->Level, 7);
  // Updating card 1 leaves it in its place instead of moving it to the end.
  EXPECT_EQ(ids(), (std::vector<int64_t>{1, 2, 3}));
  // The entry for 2 gives way to 9, so no card is left under the old id.
  Cards::UpdateUserCardModel(2, Owned(9, 103, 1));                             // another id than asked for
  // 77 is not there, which must not keep 1 from being removed.
  Cards::RemoveUserCards({1, 77});
  EXPECT_EQ(ids(), (std::vector<int64_t>{3, 9}));
  EXPECT_EQ(all.size(), 3);
  EXPECT_EQ(UserCardUtility::GetOwnNum(103), 2);
  EXPECT_FALSE(Cards::GetUserCard(1));

  UserStockCardModelService::BulkUpdateUserStockCardModelList({{104, 2}});
  UserStockCardModelService::DecrementUserStockCardsOwnedNum({{104, 2}});
  // With none left the card can still be found by its id, but the list leaves it out.
  EXPECT_TRUE(UserStockCardModelService::GetUserStockCardModel(104));
  EXPECT_TRUE(UserStockCardModelService::GetUserStockCardModelList().empty());
  Card::UserCard stock(*UserStockCardModelService::GetUserStockCardModel(104));
  EXPECT_TRUE(stock.UserCardModel().IsStockCard());
  EXPECT_EQ(stock.BasicStatusModel().Level, 1);
  // 102 is the evolved form of 101. Having it answers the question about the evolved card, but
  // does not make 101 itself acquired.
  UserAcquiredCardModelService::UpdateUserAcquiredCardModel(102, 0);
  EXPECT_TRUE(UserAcquiredCardModelService::IsAcquiredEvolvedCard(101));
  EXPECT_FALSE(UserAcquiredCardModelService::IsAcquiredCard(101));
}

// Login names an idol and her variant in either order; both have one character level.
TEST_F(CardsTest, IdolsMergeWhatRepliesSay) {
  auto& idols = Character::CharacterRepository::Instance();
  using Record = NetworkModel::CharacterNetworkModel;
  for (auto order : {std::pair(12, 13), {13, 12}}) {
    // Without this the second pass would find both idols as the first one left them, and the order
    // would no longer matter.
    idols.Clear();
    idols.Update({Record{.characterId = order.first}});                        // no counterpart yet
    // The record names one idol, but both are checked below: whichever comes second, the level has
    // to reach the other one too.
    idols.Update({Record{.characterId = order.second, .auraPoint = 15, .auraLevel = 1, .episodes = 4}});
    for (int id : {12, 13}) {
      auto idol = idols.Get(id);
      EXPECT_EQ(idol->AuraLevel, 1) << id;
      EXPECT_EQ(idol->NextLevelNecessaryPoint, 15) << id;
      EXPECT_EQ(idol->NormalizedNextLevelNecessaryPoint, 0.25f) << id;
    }
  }
  auto idol = idols.Get(12);
  idols.Update({Record{.characterId = 12, .slot = 3, .auraPoint = 70, .auraLevel = 3}});
  EXPECT_EQ(idol->Episodes, 4);                                                // changed in place, what is absent stays
  // With no further level to reach, nothing is missing and the bar is full.
  EXPECT_EQ(idol->NextLevelNecessaryPoint, 0);
  EXPECT_EQ(idol->NormalizedNextLevelNecessaryPoint, 1);
  idols.UpdateAuraStatus({.totalLevel = 1, .totalPoint = 150});
  EXPECT_EQ(idols.AuraNextTotalLevelNecessaryPoint, 150);
  idols.UpdateAuraStatus({.totalLevel = 2, .totalPoint = 900});
  EXPECT_EQ(idols.AuraNextTotalLevelNecessaryPoint, 0);                        // never below

  auto& ornaments = Ornament::OrnamentRepository::Instance();
  NetworkModel::UserOrnament ornament;
  ornament.ornamentId = 7;
  ornament.userOrnamentId = 1;
  ornament.characterId = 12;
  // The repository gets just the ornament; the idol already held in hand has the bonus at once.
  ornaments.Add({ornament});
  EXPECT_EQ(idol->AtkBonus(), 4);
  // Moves the ornament from 12 to 13, so the first loses what the second gains.
  ornaments.Update(1, 0, 13);
  EXPECT_EQ(idol->AtkBonus(), 0);
  EXPECT_EQ(idols.Get(13)->HpBonus(), 2);
  EXPECT_EQ(Character::CharacterModel::GetDisplayString(5, 30), "+5<size=30>%</size>");
  // A bonus of 0 goes without the plus sign.
  EXPECT_EQ(Character::CharacterModel::GetDisplayString(0, 24), "0<size=24>%</size>");
  EXPECT_EQ(CharacterMaster::GetByPK(13)->CharacterNameWithModifier(), "月[Future]");
  // Unknown idols land in a category as well, instead of causing an error.
  EXPECT_EQ(CharacterUtility::GetIdolSegmentCategory(99), IdolSegmentCategoryType::Age4);
}

// An ornament is put on where one card of an idol is looked at: her others, and whoever wore it, are stronger or weaker as well.
TEST_F(CardsTest, PagesFollowWhatIdolsWearNow) {
  Character::CharacterRepository::Instance().Update({NetworkModel::CharacterNetworkModel{.characterId = 13}});
  // Two copies of one card, so the page has somewhere to go and come back from.
  Popup::CardDetail::CardDetailPopupModel page({Store(Owned(1, 103, 80)), Store(Owned(2, 103, 80))}, 0, false);
  page.IsActiveAuraBonus = true;
  EXPECT_EQ(page.CurrentAtk(), 5000);
  // The ornament is put on while the other card is shown. Coming back must work the ATK out again:
  // 5000 and 1 % make 5050.
  page.AddIndex(1);
  NetworkModel::UserOrnament ornament;
  ornament.ornamentId = 7;
  ornament.userOrnamentId = 1;
  ornament.characterId = 13;
  Ornament::OrnamentRepository::Instance().Add({ornament});
  page.AddIndex(-1);
  EXPECT_EQ(page.CurrentAtk(), 5050);
}

TEST_F(CardsTest, TheWholeUnitIsSummed) {
  Cards::BulkUpdateUserCardModelList({Owned(1, 103, 80), Owned(2, 101, 80)});
  NetworkModel::UserUnitNetworkModel unit;
  // A userCardId of 0 is an empty place, so there is no leader and nothing to add up.
  unit.unitCardList = {{.group = 1, .position = 1, .userCardId = 0}};
  EXPECT_EQ(unit.CalculateTension(), 0);
  EXPECT_FALSE(unit.GetLeader(UnitGroupId::First));
  unit.unitCardList = {{.group = 1, .position = 1, .userCardId = 1}};
  EXPECT_EQ(unit.CalculateTension(), 278);
  EXPECT_EQ(unit.GetTotalHp(true), 5000);
  // All nine places are returned, though a single one is filled.
  EXPECT_EQ(unit.GetUserCardList().size(), 9);
  // Groups without a leader are left out instead of being listed with a 0.
  EXPECT_EQ(unit.GetGroupLeaderCharacterIdList(), std::vector<int32_t>{13});
  EXPECT_TRUE(unit.HasCardId(103));
  EXPECT_FALSE(unit.HasFaceId(101));
  // On profiles: others bring their card and its potential along.
  EXPECT_EQ(Card::PlayerInfoUnitUserCardModel(unit.unitCardList[0]).UserCard->UserCardId(), 1);
  NetworkModel::PlayerInfoOtherUnitCardNetworkModel others;
  // Assigns just the base part of the message, so a card made by Owned can be used for another
  // player's as well.
  static_cast<NetworkModel::UserCardNetworkModel&>(others) = Owned(9, 101, 80);
  // The potentials of several groups come in one list, and the one for the card's own group, 70,
  // has to be picked: 10 points in gauge 1 give 30 ATK.
  Card::PlayerInfoUnitUserCardModel shown(others, {{.cardGroupId = 103}, {.cardGroupId = 70, .potentialList = {{1, 10}}}});
  EXPECT_EQ(shown.UserCard->PotentialModel().GetTotalBonusAtk(80), 30);
  // For an unknown card no UserCard is made here, so a profile has to check for it.
  others.cardId = 999;
  EXPECT_FALSE(Card::PlayerInfoUnitUserCardModel(others, {}).UserCard);
  NetworkModel::UserMedleyTeamNetworkModel team;
  // The same cards as above, but a medley team reckons its tension differently, hence 288 and not
  // 278.
  team.unitCardList = unit.unitCardList;
  EXPECT_EQ(team.CalculateTension(), 288);
  auto medley = NetworkModel::UserMedleyUnitNetworkModel::CreateDummy();
  EXPECT_EQ(medley.CalculateTension(), 0);
  // The third team is the one that is filled, so sum and leaders must not stop at the empty ones
  // before it.
  medley.teamList[2] = team;
  EXPECT_EQ(medley.CalculateTension(), 288);
  EXPECT_EQ(medley.GetGroupLeaderCharacterIdList(), std::vector<int32_t>{13});
}

}
