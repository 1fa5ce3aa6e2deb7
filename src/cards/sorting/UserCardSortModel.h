#pragma once
// How a list of the player's cards is ordered.
#include "cards/UserCard.h"
#include "ui/sorting/SortModel.h"

ENUMERATION(UserCardSortItem, int32_t, GetDate = 2, Rarity = 3, IdolName = 4, Atk = 5, Hp = 6, Lv = 7, Intimate = 8, SparkleCount = 9)

class UserCardSortModel : public SortModelBase {
public:
  static constexpr int32_t IntimateSortPriority = 10000;
  UserCardSortModel(bool useAuraEffect, SortFilterSlotSaveKey slot);
  UserCardSortItem SelectedItem() const { return static_cast<UserCardSortItem>(SortGroupModel.SelectedValue()); }
  SortKey GetSortKey(const Card::UserCard& card) const;
  bool IsByAmount() const { return SelectedItem() != UserCardSortItem::GetDate && SelectedItem() != UserCardSortItem::IdolName; }
  bool UseAuraEffect() const { return useAuraEffect; }           // whether ATK and HP count the idol's own bonus
  void UpdateUseAuraEffect(bool value) { useAuraEffect = value; }
  void LoadOlder(const std::string& key);       // as former versions kept it: the item, below 0 when it went down

private:
  bool useAuraEffect;
};
