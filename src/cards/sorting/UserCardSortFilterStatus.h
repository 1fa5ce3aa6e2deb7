#pragma once
// The sort and filter buttons above a list of the player's cards:
//
//   <use template="Card/SortFilter" name="Sorting"/>
//   sorting->Initialize(false, SortFilterSlotSaveKey::IdolSelect);
//   sorting->OnFilterChanged().Subscribe(*this, [this] { list->MakeList(sorting->Apply(cards)); });
#include "UserCardSortFilterModel.h"
#include "ui/sorting/SortFilterButtons.h"

class UserCardSortFilterStatus : public SortFilterButtons {
  DECLARE_COMPONENT(UserCardSortFilterStatus, SortFilterButtons)
  RECORD_END
public:
  void Initialize(bool useAuraEffect, SortFilterSlotSaveKey slot);
  const UserCardSortModel& SortModel() const { return model->SortModel; }
  bool IsDefaultFilter() const { return model->FilterModel.IsDefault(); }
  // The cards that pass, in their order; `cardOf(item)` gives the card of whatever is listed.
  template<class Item, class CardOf = std::identity> std::vector<Item> Apply(std::vector<Item> items, CardOf cardOf = {}) const {
    return SortAndFilter(std::move(items), model->SortModel, model->FilterModel, std::move(cardOf));
  }
  // Of lists that show only some of the cards.
  template<class Cards> void UpdateDuplicateJudgmentList(const Cards& cards) {
    model->FilterModel.UpdateDuplicateJudgementList(cards);
    Changed();
  }
  void UpdateUseAuraEffect(bool useAuraEffect) { model->SortModel.UpdateUseAuraEffect(useAuraEffect); }

protected:
  Task<bool> EditAsync(SortFilterTab tab) override;
  const SortModelBase& Sort() const override { return model->SortModel; }
  const FilterModelBase& Filter() const override { return model->FilterModel; }

private:
  std::unique_ptr<UserCardSortFilterModel> model;
};
