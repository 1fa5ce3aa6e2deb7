/*
 * Gives the card sort and filter buttons their model, which has to exist before Render or any
 * accessor reads it, then hands it to the popup and waits until that is hidden.
 */
#include "UserCardSortFilterStatus.h"
#include "UserCardSortFilterPopup.h"
#include "ui/popups/PopupCreator.h"

void UserCardSortFilterStatus::Initialize(bool useAuraEffect, SortFilterSlotSaveKey slot) {
  model = std::make_unique<UserCardSortFilterModel>(useAuraEffect, slot);
  Render();
}

Task<bool> UserCardSortFilterStatus::EditAsync(SortFilterTab tab) {
  auto popup = co_await PopupCreator::CreatePopupAsync<UserCardSortFilterPopup>();
  popup->Edit(*model, tab);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(UserCardSortFilterStatus)
