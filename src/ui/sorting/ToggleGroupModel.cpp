/*
 * Keeps which options are on, each looked up by its stored number. Select sets a radio group from
 * storage and clears the change flag, while Tap and Reset raise it. Update drops unknown numbers
 * and unchanged states before Tap, so the Tap methods can count on finding the option.
 */
#include "ToggleGroupModel.h"
#include <algorithm>

using ovo::Component::IndexedToggleModel;

const IndexedToggleModel* ToggleGroupModel::Find(int32_t id) const {
  auto found = std::ranges::find(toggles, id, &IndexedToggleModel::Index);
  return found == toggles.end() ? nullptr : &*found;
}
bool ToggleGroupModel::IsAnyOn() const { return std::ranges::any_of(toggles, &IndexedToggleModel::IsOn); }
bool ToggleGroupModel::IsDefault() const {
  return std::ranges::all_of(toggles, [](auto& toggle) { return toggle.IsOn == toggle.IsOnByDefault; });
}
void ToggleGroupModel::Reset() {
  for (auto& toggle : toggles) toggle.IsOn = toggle.IsOnByDefault;
  isChanged = true;
}

const IndexedToggleModel& RadioButtonGroupModel::Selected() const { return *std::ranges::find_if(toggles, &IndexedToggleModel::IsOn); }
void RadioButtonGroupModel::Select(int32_t id) {
  // A number no option has, say 9 among 1 and 2, puts the default back on.
  for (bool isKnown = Has(id); auto& toggle : toggles) toggle.IsOn = isKnown ? toggle.Index == id : toggle.IsOnByDefault;
  isChanged = false;
}
void RadioButtonGroupModel::Tap(int32_t id, bool isOn) {
  if (!isOn) return;                            // the chosen one stays so until there is another
  Select(id);
  // Has to follow Select, which has just cleared the flag.
  isChanged = true;
}

void CheckBoxGroupModel::Tap(int32_t id, bool isOn) {
  std::ranges::find(toggles, id, &IndexedToggleModel::Index)->IsOn = isOn;
  isChanged = true;
}
