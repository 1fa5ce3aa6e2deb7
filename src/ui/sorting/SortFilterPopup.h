#pragma once
// Where the player chooses how a list is sorted and what it shows. OK keeps it and answers true; every other way out takes it
// back. A list derives its own popup, whose layout has one view for each group of options:
//
//   popup->Edit(model, {&model.Sort.SortGroupModel, &model.Sort.AscDescModel, &model.Filter.Type.Options}, tab);
//   if (co_await popup->ShowAndWaitHidePopupAsync()) ShowList();
#include "ListSetting.h"
#include "ToggleGroupView.h"
#include "ui/popups/PopupBase.h"

ENUMERATION(SortFilterTab, int32_t, Sort = 0, Filter = 1)

class SortFilterPopup : public ValuePopupBase<SortFilterPopup, bool> {
  DECLARE_COMPONENT(SortFilterPopup, ValuePopupBase<SortFilterPopup, bool>)
protected:
  FIELD(okButton, Ref<Button>);
  FIELD(resetButton, Ref<Button>);
  FIELD(tabs, std::vector<Ref<Toggle>>);        // one for each page, where there are several
  FIELD(pages, std::vector<Ref<Object>>);
  FIELD(groups, std::vector<Ref<ovo::Component::ToggleGroupView>>);
  RECORD_END
public:
  void Edit(ListSetting& settings, const std::vector<ToggleGroupModel*>& models, SortFilterTab tab = SortFilterTab::Sort);

protected:
  void initialize() override;
  void onTapBackground() override { Forget(DiscardAsync()); }
  virtual bool AsksBeforeDiscarding() const { return settings->IsChanged(); }
  virtual void Reset() { settings->Reset(); }
  virtual void Render();                        // whatever is chosen now
  SortFilterTab Tab() const { return tab; }

private:
  Task<> DiscardAsync();
  void ShowPage(SortFilterTab page);
  ListSetting* settings = nullptr;
  SortFilterTab tab = SortFilterTab::Sort;
};
