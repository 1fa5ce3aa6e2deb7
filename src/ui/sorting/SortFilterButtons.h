#pragma once
// The two buttons above a list that tell how it is sorted and whether it is filtered. A tap opens the popup on that page.
#include "FilterModels.h"
#include "SortFilterPopup.h"
#include "SortModel.h"

class SortFilterButtons : public Component {
  ABSTRACT_COMPONENT(SortFilterButtons, Component)
  FIELD(sortButton, Ref<Button>);
  FIELD(filterButton, Ref<Button>);             // marked while something is filtered
  FIELD(sortLabel, Ref<Text>);
  FIELD(filterLabel, Ref<Text>);
  RECORD_END
public:
  Stream<> OnFilterChanged() { return onFilterChanged.AsStream(); }            // the list is to be made anew
  void OnCreate() override;
  void OnDestroy() override { onFilterChanged.Complete(); }

protected:
  virtual Task<bool> EditAsync(SortFilterTab tab) = 0;           // true: there is another choice
  virtual const SortModelBase& Sort() const = 0;
  virtual const FilterModelBase& Filter() const = 0;
  void Render();
  void Changed();

private:
  Task<> OpenAsync(SortFilterTab tab);
  Subject<> onFilterChanged;
};
