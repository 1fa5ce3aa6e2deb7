/*
 * Checks how cards are put in order and picked out for a list, and how those choices are kept from
 * one visit to the next. Cards are built by hand and handed to the model services, a sort and a
 * filter model are set, and Shown() gives back the ids that SortAndFilter lets through, in their
 * order. The later tests go through SaveManager: one model writes its choice, and another built
 * for the same place has to read it back. Old, foreign and unreadable entries are written there
 * directly, before a model loads them.
 */
#include "tests/support/CardTables.h"
#include "cards/sorting/CardGroups.h"
#include "cards/sorting/UserCardSortFilterModel.h"
#include "player/Player.h"
#include <gtest/gtest.h>

using NetworkModel::UserCardNetworkModel;
namespace Cards = ovo::UserCardModelService;
using Ids = std::vector<int64_t>;
using Slot = SortFilterSlotSaveKey;

struct SortingTest : testing::Test, CardTables {
  // Adds to what is owned or replaces the card with the same id. The first test owns four cards,
  // sends card 2 again alone, and still sorts four.
  void Own(const std::vector<UserCardNetworkModel>& cards) { Cards::BulkUpdateUserCardModelList(cards); }
  // Gives the ids of the owned cards, not of their masters, so two copies of card 103 can be told
  // apart.
  static Ids Shown(const UserCardSortModel& sort, const UserCardFilterModel& filter) {
    Ids ids;
    for (auto& card : SortAndFilter(Cards::GetUserCards(), sort, filter)) ids.push_back(card->UserCardId());
    return ids;
  }
  // Gives the ids of the options that are switched on, in the order in which the model holds them;
  // the expected lists rely on that order.
  static std::vector<int32_t> On(const CheckBoxFilterModel& filter) {
    std::vector<int32_t> ids;
    for (auto& option : filter.Options.ToggleModels())
      if (option.IsOn) ids.push_back(option.Index);
    return ids;
  }
};

// Equal cards stand as by card id, and that turns with the direction: 1 and 3 are both at 30, so
// Lv puts 3 (card 101) before 1 (card 103) going up and after it going down. Copies of one card
// keep their order both ways, which is why Rarity going down ends in 3, 4 and not in 4, 3.
TEST_F(SortingTest, CardsStandInTheOrderOfTheChosenItem) {
  CharacterMaster::Provide({{.CharacterId = 12, .SortName = "がく"}, {.CharacterId = 13, .SortName = "カキ"}});     // か before が
  Own({Owned(1, 103, 30), Owned(2, 102, 10), Owned(3, 101, 30), Owned(4, 101, 40)});
  // Only group 70 gets a value. Card 1, a 103, stands outside that group and comes first going up;
  // the other three are equal and fall back to the card id.
  ovo::IntimateModelService::UpdateIntimateRepositoryModels({{.cardGroupId = 70, .intimateGaugeList = {{11, 30}}}});
  auto sparkling = Owned(2, 102, 10);
  sparkling.sparkleExpList = {0, 0, 0, 100};
  Own({sparkling});
  UserCardSortModel sort(false, Slot::IdolSelect);
  UserCardFilterModel filter(Slot::IdolSelect);
  struct Case {
    UserCardSortItem item;
    Ids up, down;
  };
  using enum UserCardSortItem;
  for (auto& [item, up, down] : {Case{GetDate, {1, 2, 3, 4}, {4, 3, 2, 1}}, Case{Rarity, {3, 4, 1, 2}, {2, 1, 3, 4}},
         Case{IdolName, {1, 3, 4, 2}, {2, 3, 4, 1}}, Case{Lv, {2, 3, 1, 4}, {4, 1, 3, 2}}, Case{Atk, {2, 1, 3, 4}, {4, 3, 1, 2}},
         Case{Intimate, {1, 3, 4, 2}, {2, 3, 4, 1}}, Case{SparkleCount, {3, 4, 1, 2}, {2, 1, 3, 4}}}) {
    // Choosing an item takes the choice away from the one before; nothing has to be switched off
    // by hand between two rounds.
    sort.SortGroupModel.Update(item, true);
    sort.AscDescModel.Update(AscDescType::Asc, true);
    EXPECT_EQ(Shown(sort, filter), up) << sort.CurrentStateText();
    sort.AscDescModel.Update(AscDescType::Desc, true);
    EXPECT_EQ(Shown(sort, filter), down) << sort.CurrentStateText();
  }
  // The loop ends on SparkleCount going down. The direction stays like that for the bonus check
  // below, so front() is the strongest card there.
  EXPECT_EQ(sort.CurrentStateText(), "SPARKLE回数▼");

  // The idol's own bonus turns the order round.
  Character::CharacterRepository::Instance().Update({{.characterId = 13, .auraLevelBonusAtk = 50}});
  sort.SortGroupModel.Update(Atk, true);
  EXPECT_EQ(Shown(sort, filter).front(), 4);
  // Card 1 is of idol 13, who has the bonus of 50. The bonus is known from the update above, but
  // it counts in the order only once this switch is on.
  sort.UpdateUseAuraEffect(true);
  EXPECT_EQ(Shown(sort, filter).front(), 1);
}

// Types, rarities and skills start switched on, and switching one off hides its cards. The options
// of the other filter start switched off, and switching one on narrows the list. The expected ids
// rise because the sort model is left at its default, the order of acquisition.
TEST_F(SortingTest, CardsPassWhatIsChosen) {
  // Type 77 goes to card 106, which stays in both skill cases: a skill that is foreign to the
  // filter does not hide its card.
  LiveSkillMemberMaster::Provide({{.LiveMemberSkillId = 1, .Type = 2}, {.LiveMemberSkillId = 2, .Type = 3},
    {.LiveMemberSkillId = 3, .Type = 5, .Params = {2, 1}}, {.LiveMemberSkillId = 4, .Type = 77}});
  auto with = [](CardMaster card, int skill) {
    card.LiveMemberSkillId = skill;
    return card;
  };
  // Type 7 counts as a superior form of type 2. Switching off VarietyIdol hides the copies of 103
  // (type 2) and card 105 (type 7) together, while RemoveUpperType hides 105 alone.
  auto superior = MakeCard(105, 105, 5, 7, 13), foreign = MakeCard(106, 106, 5, 0, 13);
  CardMaster::Provide({with(MakeCard(101, 70, 5, 1, 12), 1), with(MakeCard(102, 70, 9, 1, 12), 2), with(MakeCard(103, 103, 5, 2, 13), 3),
    superior, with(foreign, 4)});
  auto locked = Owned(2, 102, 1);
  locked.isLocked = true;
  // Card 7 points to master card 999, which is not provided above, so even the untouched filter
  // leaves it out. Cards 3 and 4 are the two copies of 103.
  Own({Owned(1, 101, 80), locked, Owned(3, 103, 1), Owned(4, 103, 1), Owned(5, 105, 1), Owned(6, 106, 1), Owned(7, 999, 1)});
  Player::Instance().UpdateUnitList({});
  NetworkModel::UserUnitNetworkModel unit;
  // The unit names the owned card, not the master: 3 is in it and its copy 4 is not.
  unit.unitCardList = {{.group = 1, .position = 1, .userCardId = 3}};
  Player::Instance().UpdateUnitList({unit});
  UserCardSortModel sort(false, Slot::IdolMove);

  struct Case {
    std::string what;
    std::function<void(UserCardFilterModel&)> choose;
    Ids shown;
  };
  // The function that is returned runs after this call is over, so it keeps the item by value.
  auto other = [](
                 OtherFilterItem item) { return [=](UserCardFilterModel& filter) { filter.OtherFilterModel.Options.Update(item, true); }; };
  // The member pointer says which of the checkbox filters is meant. The item is auto because its
  // enum differs from filter to filter.
  auto without = [](CheckBoxFilterModel UserCardFilterModel::* which, auto item) {
    return [=](UserCardFilterModel& filter) { (filter.*which).Options.Update(item, false); };
  };
  using enum OtherFilterItem;
  using Skill = LiveSkillFilterItem;
  // A combined skill has an option of its own: the copies of 103 stay when TensionUp is off and go
  // when TensionUpAndScoreUp is off. Card 1 is missing from those that may still grow because 80
  // is the highest level of card 101.
  for (auto& [what, choose, shown] : {Case{"everything known", [](auto&) {}, {1, 2, 3, 4, 5, 6}},
         Case{"superior types go with their bases", without(&UserCardFilterModel::MainTypeFilterModel, CardType::VarietyIdol), {1, 2, 6}},
         Case{"a rarity", without(&UserCardFilterModel::RarityFilterModel, Rarity::Platinum), {1, 3, 4, 5, 6}},
         Case{"a skill of two is neither", without(&UserCardFilterModel::LiveSkillFilterModel, Skill::TensionUp), {1, 3, 4, 5, 6}},
         Case{"but both", without(&UserCardFilterModel::LiveSkillFilterModel, Skill::TensionUpAndScoreUp), {1, 2, 5, 6}},
         Case{"doubles", other(Duplicate), {3, 4}}, Case{"no superior types", other(RemoveUpperType), {1, 2, 3, 4, 6}},
         Case{"unlocked", other(RemoveProtect), {1, 3, 4, 5, 6}}, Case{"can evolve", other(NotEvolved), {1}},
         Case{"has evolved", other(HasEvolved), {}}, Case{"may still grow", other(RemoveLevelMax), {2, 3, 4, 5, 6}},
         Case{"in a unit", other(IsUsedInUnit), {3}}, Case{"in none", other(IsNotUsedInUnit), {1, 2, 4, 5, 6}},
         Case{"can become a star", other(IsNotAlreadyStarLesson), {1}}, Case{"is a star", other(IsAlreadyStarLesson), {}},
         Case{"two that contradict each other",
           [&](auto& filter) {
             // Options of this filter are joined by "and": the first leaves card 3, the second
             // leaves the others, and no card meets both.
             other(IsUsedInUnit)(filter);
             other(IsNotUsedInUnit)(filter);
           },
           {}}}) {
    // Built anew in each round, so that the choice of one case does not reach the next.
    UserCardFilterModel filter(Slot::IdolMove);
    choose(filter);
    EXPECT_EQ(Shown(sort, filter), shown) << what;
  }

  UserCardFilterModel filter(Slot::IdolMove);
  other(Duplicate)(filter);
  // Doubles are looked for in this list and not among the cards shown. With 3 alone in it, neither
  // 3 nor its copy 4 has a partner.
  filter.UpdateDuplicateJudgementList(std::vector{Cards::GetUserCard(3)});     // a list that holds only one of the two
  EXPECT_EQ(Shown(sort, filter), Ids{});
}

TEST_F(SortingTest, EachPlaceRemembersItsChoice) {
  {
    // This model ends with the braces, so whatever is seen after them has come out of SaveManager.
    UserCardSortFilterModel model(false, Slot::UnitEdit);
    EXPECT_EQ(model.SortModel.CurrentStateText(), "入手順▲");
    EXPECT_EQ(model.FilterModel.CurrentStateText(), "絞り込み");
    model.SortModel.SortGroupModel.Update(UserCardSortItem::Hp, true);
    model.SortModel.AscDescModel.Update(AscDescType::Desc, true);
    model.FilterModel.MainTypeFilterModel.Options.UpdateAll(false);
    EXPECT_TRUE(model.IsChanged());
    EXPECT_EQ(model.FilterModel.CurrentStateText(), "絞り込み中");
    EXPECT_EQ(UserCardSortModel(false, Slot::UnitEdit).SelectedItem(), UserCardSortItem::GetDate);     // not decided yet
    model.Save();
  }
  // The numbers are those of the enums, 6 for Hp and 2 for going down, under keys that end in the
  // name of the place. Changing the enum values would change the meaning of stored settings.
  EXPECT_EQ(SaveManager::GetInt("Sort_UserCard_sortValue_UnitEdit", 0), 6);
  EXPECT_EQ(SaveManager::GetInt("Sort_UserCard_ascDescValue_UnitEdit", 0), 2);
  // Options are stored with their ids and not by position. Only the beginning is compared, so
  // options further back do not matter here.
  EXPECT_TRUE(SaveManager::GetString("Filter_MainTypeUserCardUnitEdit", "").starts_with(R"({"Values":[{"FilterItemId":1,"IsOn":false},)"));
  UserCardSortFilterModel here(false, Slot::UnitEdit), elsewhere(false, Slot::IdolSell);
  EXPECT_EQ(here.SortModel.CurrentStateText(), "HP▼");
  EXPECT_EQ(On(here.FilterModel.MainTypeFilterModel), std::vector<int32_t>{});
  EXPECT_TRUE(elsewhere.FilterModel.IsDefault() && elsewhere.SortModel.IsDefault());
  // Reset() changes the model but not the storage. That is why the model then counts as changed,
  // and why loading brings HP▼ back.
  here.Reset();
  EXPECT_TRUE(here.IsChanged() && here.SortModel.IsDefault());
  here.LoadSaveData();
  EXPECT_FALSE(here.IsChanged());
  EXPECT_EQ(here.SortModel.CurrentStateText(), "HP▼");
}

// What cannot be read, or was never there, is as by default; a new option does not upset the others.
TEST_F(SortingTest, ForeignSettingsEndInTheDefault) {
  // The item and the direction are judged separately: 77 is no item and gives way to the order of
  // acquisition, while 2 is still read as going down. The shared item key is gone afterwards.
  SaveManager::SetInt("Sort_UserCard_sortValue", 77);            // where all places had one
  SaveManager::SetInt("Sort_UserCard_ascDescValue", 2);
  SaveManager::SetString("Filter_OtherUserCardIdolMove", R"({"Values":[{"FilterItemId":900,"IsOn":true},{"FilterItemId":2,"IsOn":true}]})");
  // This is proper JSON of the wrong shape, and the next entry is no JSON at all; both leave their
  // filter at its default.
  SaveManager::SetString("Filter_RarityUserCardIdolMove", R"({"Values":"all"})");
  SaveManager::SetString("Filter_LiveSkillUserCardIdolMove", "{{");
  UserCardSortFilterModel model(false, Slot::IdolMove);
  EXPECT_EQ(model.SortModel.CurrentStateText(), "入手順▼");
  EXPECT_FALSE(SaveManager::HasKey("Sort_UserCard_sortValue"));
  EXPECT_EQ(On(model.FilterModel.OtherFilterModel), std::vector<int32_t>{2});
  EXPECT_TRUE(model.FilterModel.RarityFilterModel.IsDefault() && model.FilterModel.LiveSkillFilterModel.IsDefault());
}

// The older number holds both choices: its size is the item and its sign the direction, negative
// for going down. So -5 becomes ATK▼ and 8 becomes 親密度▲. The smallest int is among the cases
// because its size does not fit into an int, so simply negating it would overflow.
TEST_F(SortingTest, FormerSettingsBecomeNewOnes) {
  struct Case {
    int older;
    std::string text;
  };
  for (auto& [older, text] : {Case{-5, "ATK▼"}, Case{8, "親密度▲"}, Case{1, "入手順▲"}, Case{-101, "入手順▼"}, Case{0, "入手順▼"},
         Case{std::numeric_limits<int>::min(), "入手順▼"}}) {
    // From the second round on, newer settings from the round before exist as well; the older key
    // still has to win over them.
    SaveManager::SetInt("IdolSellCardSortGroup", older);
    EXPECT_EQ(UserCardSortModel(false, Slot::IdolSell).CurrentStateText(), text) << older;
    EXPECT_FALSE(SaveManager::HasKey("IdolSellCardSortGroup"));
    // The older key is gone by now, so this model can only repeat what the first one stored in the
    // new form.
    EXPECT_EQ(UserCardSortModel(false, Slot::IdolSell).CurrentStateText(), text);
  }

  // Bits become option ids. Types 1, 2, 3 and 5 keep their numbers, but bit 12 becomes option 9
  // among the skills and option 4 in the other filter.
  SaveManager::SetInt("IdolSellCardTypeFilter", 0b101110);
  SaveManager::SetInt("IdolSellCardLiveSkillFilter", 1 << 12);
  SaveManager::SetInt("IdolSellCardOtherFilter", 1 << 0 | 1 << 8 | 1 << 12);   // the first two are no more
  // The first round converts the older numbers, the second reads the result of that conversion.
  for (int time : {1, 2}) {
    UserCardFilterModel filter(Slot::IdolSell);
    EXPECT_EQ(On(filter.MainTypeFilterModel), (std::vector<int32_t>{1, 2, 3, 5})) << time;
    EXPECT_TRUE(filter.RarityFilterModel.IsDefault());
    EXPECT_EQ(On(filter.LiveSkillFilterModel), std::vector<int32_t>{9});
    EXPECT_EQ(On(filter.OtherFilterModel), std::vector<int32_t>{4});
  }
  EXPECT_FALSE(SaveManager::HasKey("IdolSellCardOtherFilter"));
}

TEST_F(SortingTest, PresetsAreSharedByAllPlaces) {
  UserCardSortFilterModel model(false, Slot::UnitEdit), other(false, Slot::IdolMove);
  model.SortModel.SortGroupModel.Update(UserCardSortItem::Lv, true);
  model.FilterModel.RarityFilterModel.Options.Update(Rarity::Bronze, false);
  // The number of the preset stands in the key where the name of the place would be. The place's
  // own settings are not touched by this.
  model.SavePreset(3);
  EXPECT_EQ(SaveManager::GetInt("Sort_UserCard_sortValue3", 0), 7);
  EXPECT_EQ(SaveManager::GetInt("PresetScriptVersionIndex3", 0), 1);
  EXPECT_TRUE(SaveManager::HasKey("Filter_RarityUserCard3") && !SaveManager::HasKey("Filter_RarityUserCardUnitEdit"));
  other.LoadPreset(3);
  EXPECT_EQ(other.SortModel.CurrentStateText(), "レベル▲");
  EXPECT_FALSE(other.FilterModel.RarityFilterModel.IsOn(Rarity::Bronze));
  // A loaded preset is a choice like one made by hand: it is not yet saved for this place.
  EXPECT_TRUE(other.IsChanged());

  // Loading it also clears away what preset 3 had set, the missing Bronze included.
  other.LoadPreset(4);                           // never saved: newest first
  EXPECT_EQ(other.SortModel.CurrentStateText(), "入手順▼");
  EXPECT_TRUE(other.FilterModel.IsDefault());
  SaveManager::SetInt("CardPresetGroup5Sort", 7);                // by a former version
  // Bit 0 does not keep its number as the other types do: it becomes option 11.
  SaveManager::SetInt("CardPresetGroup5CardTypeFilter", 1);
  other.LoadPreset(5);
  EXPECT_EQ(other.SortModel.CurrentStateText(), "レベル▲");
  EXPECT_EQ(On(other.FilterModel.MainTypeFilterModel), std::vector<int32_t>{11});
  // SavePreset() writes version 1. A preset with a higher one ends in the defaults.
  SaveManager::SetInt("PresetScriptVersionIndex6", 9);           // by one to come
  SaveManager::SetString("Filter_OtherUserCard6", "[]");
  other.LoadPreset(6);
  EXPECT_TRUE(other.SortModel.IsDefault() && other.FilterModel.IsDefault());
}

// Cards that are not owned yet, as in a present box. The choice is one number; the default is not kept.
TEST_F(SortingTest, PresentsHaveTheirOwnChoice) {
  CardSortGroup sort("PresentPresentCardSortGroup0");
  EXPECT_EQ(sort.CurrentStateText(), "入手順▼");
  sort.SortGroupModel.Update(CardSortGroup::SortItem::Rarity, true);
  sort.Save();
  // Item and direction share one number: 3 for Rarity, negative for going down.
  EXPECT_EQ(SaveManager::GetInt("PresentPresentCardSortGroup0", 0), -3);
  EXPECT_EQ(CardSortGroup("PresentPresentCardSortGroup0").CurrentStateText(), "レア度▼");
  EXPECT_EQ(sort.GetSortKey(*CardMaster::GetByPK(102)), SortKey(int64_t{90}));
  sort.Reset();
  sort.Save();
  EXPECT_FALSE(SaveManager::HasKey("PresentPresentCardSortGroup0"));

  auto shown = [](const CardFilterGroup& filter) {
    Ids ids;
    for (auto& card : CardMaster::Load())
      if (filter.CanDisplay(card)) ids.push_back(card.CardId);
    return ids;
  };
  // With true, the other filter is stored under SellOtherFilter instead of CardOtherFilter; the
  // type filter has the same form of key for both.
  CardFilterGroup box("Present", "0", false), sale("Present", "0sell", true);
  EXPECT_EQ(shown(box), (Ids{101, 102, 103, 104}));
  box.OtherFilter.Options.Update(OtherFilterItem::NotEvolved, true);
  EXPECT_EQ(shown(box), Ids{101});
  sale.OtherFilter.Options.Update(OtherFilterItem::TrainerCard, true);
  EXPECT_EQ(shown(sale), Ids{104});
  // 104 has no type, so this takes away the one card that the trainer option had left.
  sale.TypeFilter.Options.Update(CardType::NoType, false);
  EXPECT_EQ(shown(sale), Ids{});
  box.Save();
  sale.Save();
  // The number has one bit for each option that is on: NotEvolved is bit 5 and TrainerCard bit 0.
  // In the type number below, bit 0 is cleared for NoType and bits 1 to 5 stay set.
  EXPECT_EQ(SaveManager::GetInt("PresentCardOtherFilter0", 0), 1 << 5);
  EXPECT_EQ(SaveManager::GetInt("PresentSellOtherFilter0sell", 0), 1);
  EXPECT_EQ(SaveManager::GetInt("PresentCardTypeFilter0sell", 0), 0b111110);
  EXPECT_EQ(shown(CardFilterGroup("Present", "0", false)), Ids{101});

  SaveManager::SetInt("PresentCardTypeFilter0", 1);              // stored when the bits still meant something else
  SaveManager::SetInt(SaveKey::FilterSaveVersion, 0);
  // Version 0 makes the box drop the stored type number, while the choice of the other filter
  // survives and still leaves 101. The box after it shows that the dropped number does not come
  // back.
  EXPECT_TRUE(CardFilterGroup("Present", "0", false).TypeFilter.IsDefault());
  EXPECT_EQ(shown(CardFilterGroup("Present", "0", false)), Ids{101});
  EXPECT_EQ(SaveManager::GetInt(SaveKey::FilterSaveVersion, 0), 1);
}
