/*
 * Sorts and filters cards by their master data alone, without needing an owned card. CardSortGroup
 * turns the chosen item into a key by which the caller sorts. CardFilterGroup builds four filters,
 * loads their saved choice, and CanDisplay then lets a card through if it gets past the four of
 * them. Lists for selling differ in the last filter: its options, its settings key and its bit
 * layout.
 */
#include "CardGroups.h"
#include "cards/CharacterMaster.h"
#include "engine/text/ReadingOrder.h"

CardSortGroup::CardSortGroup(const std::string& saveKey)
  : AbstractSortGroup(saveKey,
      {{SortItem::GetDate, "入手順"}, {SortItem::Rarity, "レア度"}, {SortItem::Name, "アイドル名"}, {SortItem::Atk, "ATK"},
        {SortItem::Hp, "HP"}, {SortItem::Count, "個数"}},
      SortItem::GetDate, AscDescType::Desc) {}

SortKey CardSortGroup::GetSortKey(const CardMaster& card) const {
  switch (SelectedItem()) {
    using enum SortItem;
    case Rarity: return int64_t{CardRarityExtention::GetOrder(card.Rarity())};
    case Name: return Engine::ReadingOrder(card.CharacterMaster() ? card.CharacterMaster()->SortName : "");
    case Atk: return int64_t{card.DefaultAttack};
    case Hp: return int64_t{card.DefaultHp};
    // GetDate and Count end here as well, so without keys from the caller these two orders go by
    // CardId.
    default: return int64_t{card.CardId};
  }
}

namespace CardGroups {

static CardFilters::Options Others(bool isForSale) {
  auto options = CardFilters::Others();
  std::erase_if(options, [](auto& option) {
    using enum OtherFilterItem;
    auto item = static_cast<OtherFilterItem>(option.Index);
    return item != NotEvolved && item != HasEvolved && item != HasIntimateReward && item != IntimateRewardCleared;
  });
  if (isForSale)
    options.insert(
      options.begin(), {{OtherFilterItem::TrainerCard, "育成専用カード"}, {OtherFilterItem::NonTrainerCard, "育成専用カードを除く"}});
  return options;
}
static int SellOtherBit(int option) {
  // Packs the options of a sale into bits 0 to 5, as 100 would be no valid shift for an int:
  // TrainerCard gives 100 - 100 = 0, NonTrainerCard 1, NotEvolved 3 - 3 + 2 = 2,
  // IntimateRewardCleared 6 - 3 + 2 = 5.
  auto trainer = static_cast<int>(OtherFilterItem::TrainerCard);
  return option >= trainer ? option - trainer : option - static_cast<int>(OtherFilterItem::NotEvolved) + 2;
}

}

CardFilterGroup::CardFilterGroup(const std::string& keyStart, const std::string& keyEnd, bool isForSale)
  : FilterModelBase({&TypeFilter, &RarityFilter, &LiveSkillFilter, &OtherFilter}),
    TypeFilter(keyStart + "CardTypeFilter" + keyEnd, CardFilters::MainTypes(), CardFilters::TypeBit),
    RarityFilter(keyStart + "CardRarityFilter" + keyEnd, CardFilters::Rarities(), CardFilters::RarityBit),
    LiveSkillFilter(keyStart + "CardLiveSkillFilter" + keyEnd, CardFilters::LiveSkills(), CardFilters::SkillBit),
    OtherFilter(keyStart + (isForSale ? "SellOtherFilter" : "CardOtherFilter") + keyEnd, CardGroups::Others(isForSale),
      isForSale ? CardGroups::SellOtherBit : CardFilters::OtherBit) {
  // Has to wait for the body: the base is built before the filters and gets no more than their
  // addresses.
  LoadSaveData();
}

bool CardFilterGroup::CanDisplay(const CardMaster& card) const {
  auto skill = CardFilters::SkillItemOf(card);
  // A superior type is judged as its inferior one. A card whose skill has no filter item passes
  // the skill filter whatever is on.
  return TypeFilter.Passes(ovo::CardTypeUtility::ToInferiorTypeIfSuperiorType(card.Type())) && RarityFilter.IsOn(card.Rarity()) &&
    (!skill || LiveSkillFilter.IsOn(*skill)) && std::ranges::all_of(OtherFilter.Options.ToggleModels(), [&](auto& option) {
      return !option.IsOn || CardFilters::Meets(card, static_cast<OtherFilterItem>(option.Index));
    });
}
