#pragma once
// How cards are sorted and filtered that the player does not have yet, as in a present box.
#include "CardFilterOptions.h"
#include "cards/CardMaster.h"
#include "ui/sorting/FilterModels.h"
#include "ui/sorting/SortModel.h"

class CardSortGroup : public AbstractSortGroup {
public:
  MEMBER_ENUMERATION(
    SortItem, int32_t, Id = 1, GetDate = 2, Rarity = 3, Name = 4, Atk = 5, Hp = 6, Lv = 7, Intimate = 8, SparkleCount = 9, Count = 101)
  explicit CardSortGroup(const std::string& saveKey);            // newest first
  SortItem SelectedItem() const { return static_cast<SortItem>(SortGroupModel.SelectedValue()); }
  // Dates and numbers are not the card's: whoever lists them has their keys.
  SortKey GetSortKey(const CardMaster& card) const;
};

class CardFilterGroup : public FilterModelBase {
public:
  // `keyStart` and `keyEnd` stand around the filters' names in the settings.
  CardFilterGroup(const std::string& keyStart, const std::string& keyEnd, bool isForSale);
  AbstractFilterGroup TypeFilter, RarityFilter, LiveSkillFilter, OtherFilter;
  bool CanDisplay(const CardMaster& card) const;
};
