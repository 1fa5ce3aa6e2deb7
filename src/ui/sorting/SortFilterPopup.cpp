/*
 * Edits the settings of a list in place. Edit has to come before any tap, since the handlers work
 * through the pointer it sets. OK saves and answers true; a tap on the background loads the stored
 * choice again and answers false.
 */
#include "SortFilterPopup.h"
#include "foundation/text/MessageManager.h"
#include "ui/popups/DevuPopupCreator.h"

void SortFilterPopup::Edit(ListSetting& edited, const std::vector<ToggleGroupModel*>& models, SortFilterTab firstTab) {
  settings = &edited;
  if (AsksBeforeDiscarding()) settings->LoadSaveData();          // what was changed and kept the last time is no change any more
  // Views and models are matched by position, and at() throws if there are fewer models than
  // views.
  for (size_t i = 0; i < groups.size(); ++i) groups[i]->Show(*models.at(i));
  ShowPage(firstTab);
}

void SortFilterPopup::initialize() {
  okButton->Clicked().Subscribe(*this, [this] {
    settings->Save();
    setResultValue(true);
  });
  resetButton->Clicked().Subscribe(*this, [this] {
    Reset();
    Render();
  });
  for (size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->onValueChanged.Add([this, i](bool isOn) {
      if (isOn) ShowPage(static_cast<SortFilterTab>(i));
    });
}

void SortFilterPopup::ShowPage(SortFilterTab page) {
  tab = page;
  for (size_t i = 0; i < tabs.size(); ++i) {
    // Set silently, because the handler of a tab calls ShowPage itself. Tab and page share an
    // index.
    tabs[i]->SetSilently(i == static_cast<size_t>(page));
    pages[i]->SetActive(tabs[i]->IsOn());
  }
}

void SortFilterPopup::Render() {
  for (auto& group : groups) group->Render();
}

Task<> SortFilterPopup::DiscardAsync() {
  // A no returns before any result is set, and the changes stay as they are.
  if (AsksBeforeDiscarding() && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::PresetCancelConfirm)))
    co_return;
  settings->LoadSaveData();
  setResultValue(false);
}

DEFINE_COMPONENT(SortFilterPopup)
