/*
 * Opens the editor on the tapped page and, only if it answers true, renders both buttons before
 * telling the subscribers.
 */
#include "SortFilterButtons.h"

void SortFilterButtons::OnCreate() {
  sortButton->Clicked().Subscribe(*this, [this] { Forget(OpenAsync(SortFilterTab::Sort)); });
  filterButton->Clicked().Subscribe(*this, [this] { Forget(OpenAsync(SortFilterTab::Filter)); });
}

Task<> SortFilterButtons::OpenAsync(SortFilterTab tab) {
  if (co_await EditAsync(tab)) Changed();
}

void SortFilterButtons::Render() {
  sortLabel->SetText(Sort().CurrentStateText());
  filterLabel->SetText(Filter().CurrentStateText());
  filterButton->Select(!Filter().IsDefault());
}

void SortFilterButtons::Changed() {
  Render();
  onFilterChanged.Publish();
}
